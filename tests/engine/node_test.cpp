/*
 * Checks the tree of nodes: when components hear of their life, how places pass through parents,
 * how nodes are found and moved, how scenes change and in which order a frame runs. Most tests
 * hang Tellers into the tree, which write their calls into the shared string story; Tell() hands
 * that text over and empties it, so a comparison covers just what happened since the one before.
 * The last test makes random changes and compares the steps taken with a plain walk over the tree.
 */
#include "engine/game.h"
#include "engine/log.h"

#include <gtest/gtest.h>

namespace {

std::string story;

// Writes the calls it gets into story, each as its node's name, a word and a semicolon. The random
// test splits the text at the semicolons, so names must not contain one.
class Teller : public Component {
public:
	void Made() override { story += GetNode()->name + " made;"; }
	void Started() override { story += GetNode()->name + " started;"; }
	void Shown() override { story += GetNode()->name + " shown;"; }
	void Hidden() override { story += GetNode()->name + " hidden;"; }
	void Step() override { story += GetNode()->name + " step;"; }
	void Destroyed() override { story += GetNode()->name + " destroyed;"; }
	// Rest spares a component its steps until Wake. The flag is kept beside it so that the random
	// test can tell whom to expect.
	void SetAwake(bool on) {
		awake = on;
		on ? Wake() : Rest();
	}

	bool awake = true;
};

class NodeTest : public testing::Test {
protected:
	// story outlives the game of a test, so whatever the test before left in it has to go.
	NodeTest() { story.clear(); }

	std::string Tell() { return std::exchange(story, {}); }

	Game game;
	Node& root = *game.Root();
};

void ExpectNear(Vector3 value, Vector3 wanted) {
	EXPECT_NEAR(value.x, wanted.x, 0.001f);
	EXPECT_NEAR(value.y, wanted.y, 0.001f);
	EXPECT_NEAR(value.z, wanted.z, 0.001f);
}

} // namespace

TEST_F(NodeTest, TellsComponentsOfTheirLife) {
	Node* parent = root.AddChild("parent");
	// Under an inactive parent a component is made at once but neither shown nor started until the
	// parent is switched on.
	parent->SetActive(false);
	Node* child = parent->AddChild("child");
	child->Add<Teller>();
	EXPECT_EQ(Tell(), "child made;");
	game.Step(0.01f);
	EXPECT_EQ(Tell(), "");

	parent->SetActive(true);
	game.Step(0.01f);
	game.Step(0.01f);
	// Started comes once, right before the first step, and after Shown.
	EXPECT_EQ(Tell(), "child shown;child started;child step;child step;");

	// Off and on again without a frame between is still told in full; the two do not cancel out.
	// The disabled component then gets no step.
	parent->SetActive(false);
	parent->SetActive(true);
	child->Get<Teller>()->SetEnabled(false);
	game.Step(0.01f);
	EXPECT_EQ(Tell(), "child hidden;child shown;child hidden;");

	child->Get<Teller>()->SetEnabled(true);
	// Destroy waits for the end of the frame: the child can still be found, takes one more step,
	// and is then hidden before it is destroyed. It was started earlier, so showing it again does
	// not bring a second "started".
	Destroy(child);
	EXPECT_EQ(parent->Child("child"), child);
	game.Step(0.01f);
	EXPECT_EQ(Tell(), "child shown;child step;child hidden;child destroyed;");
	EXPECT_EQ(parent->Child("child"), nullptr);
}

TEST_F(NodeTest, MakesAllBeforeAnyIsShown) {
	{
		// While this object lives, Made and Shown are held back. Its end first makes everything,
		// parents before children, and then shows it, so Shown can count on components further
		// down being made.
		const Building building(root);
		Node* first = root.AddChild("first");
		first->Add<Teller>();
		first->AddChild("second")->Add<Teller>();
		EXPECT_EQ(Tell(), "");
	}
	EXPECT_EQ(Tell(), "first made;second made;first shown;second shown;");
}

TEST_F(NodeTest, ADyingComponentIsNoLongerFound) {
	Node* node = root.AddChild("node");
	Teller* old = node->Add<Teller>();
	// The component leaves the tree with the next frame, but Get passes over it from now on. That
	// lets a new one of the same type take its place at once.
	Destroy(old);
	EXPECT_EQ(node->Get<Teller>(), nullptr);
	Teller* fresh = node->Add<Teller>();
	game.Step(0.01f);
	EXPECT_EQ(node->Get<Teller>(), fresh);
	EXPECT_EQ(node->Components().size(), 1u);
}

TEST_F(NodeTest, ConvertsPlaces) {
	Node* parent = root.AddChild("parent");
	parent->SetPosition({10, 0, 0});
	parent->SetScale(2);
	parent->SetAngles({0, 0, 90});
	Node* child = parent->AddChild("child");
	child->SetPosition({1, 0, 0});
	// From the inside out: (1, 0, 0) times 2 is (2, 0, 0), turned by 90 degrees (0, 2, 0), moved
	// by the parent (10, 2, 0). ToLocal goes the other way: (10, 4, 0) is (2, 0, 0) for the parent
	// and (1, 0, 0) from the child.
	ExpectNear(child->WorldPosition(), {10, 2, 0});
	ExpectNear(child->ToLocal({10, 4, 0}), {1, 0, 0});
	ExpectNear(child->Right(), {0, 1, 0});

	Node* other = root.AddChild("other");
	// SetParent keeps the place in the world, so the child takes over the scale of 2 and the turn
	// it had from its parent. SetParentAndReset drops its own place, and it lands on the parent.
	child->SetParent(other);
	ExpectNear(child->WorldPosition(), {10, 2, 0});
	ExpectNear(child->WorldScale(), {2, 2, 2});
	ExpectNear(child->Right(), {0, 1, 0});
	child->SetParentAndReset(parent);
	ExpectNear(child->WorldPosition(), {10, 0, 0});

	// A scale of 0 cannot be divided out again. The result may be any number, but not NaN, which
	// would spread to whatever is computed from it.
	parent->SetScale({0, 1, 1});
	const Vector3 flat = child->ToLocal({3, 7, 0});
	EXPECT_FALSE(std::isnan(flat.x) || std::isnan(flat.y));
}

TEST_F(NodeTest, FindsByPathAndKeepsOrder) {
	Node* a = root.AddChild("UI Root");
	Node* b = a->AddChild("Windows");
	a->AddChild("Menus");
	// A leading slash starts at the root, whose own name is not part of the path; without one the
	// search starts at the node itself.
	EXPECT_EQ(b->Find("/UI Root/Windows"), b);
	EXPECT_EQ(a->Find("Windows/None"), nullptr);
	EXPECT_EQ(b->Path(), "/UI Root/Windows");
	b->SetSiblingIndex(1);
	EXPECT_EQ(a->Child(size_t(1)), b);
	EXPECT_EQ(b->SiblingIndex(), 1);
	// b stands below a, so this would close a ring and cut both off from the root.
	EXPECT_THROW(a->SetParent(b), std::logic_error);
}

TEST_F(NodeTest, StepsOverAPartOfTheTreeThatSleeps) {
	Node* first = root.AddChild("first");
	first->Add<Teller>();
	Node* moved = root.AddChild("moved");
	moved->AddChild("deep")->Add<Teller>();
	// Moves a node without components of its own, with a Teller beneath it. The Teller must step
	// once, at its new position after first.
	moved->SetParent(first);
	game.Step(0.01f);
	// Throws away what the first frame tells of making, showing and starting, so that only steps
	// are compared.
	Tell();
	game.Step(0.01f);
	EXPECT_EQ(Tell(), "first step;deep step;");
}

TEST_F(NodeTest, ChangesScenesAndKeepsWhatLasts) {
	game.AddScene("Start", [&] { root.AddChild("start"); });
	game.AddScene("Game", [&] { root.AddChild("game"); });
	game.LoadScene("Start");
	game.Run(0.1f);
	root.AddChild("manager")->KeepAcrossScenes();
	auto load = game.LoadScene("Game");
	// Holds the loaded scene back: until this is true again the old scene stays and keeps its
	// name. The change then removes "start" but spares the node marked with KeepAcrossScenes.
	load->allowActivation = false;
	game.Run(0.1f);
	EXPECT_EQ(game.SceneName(), "Start");
	load->allowActivation = true;
	game.Run(0.1f);
	EXPECT_TRUE(load->done);
	EXPECT_EQ(game.SceneName(), "Game");
	EXPECT_EQ(root.Child("start"), nullptr);
	EXPECT_NE(root.Child("manager"), nullptr);
	EXPECT_NE(root.Child("game"), nullptr);
}

TEST_F(NodeTest, AFrameRunsInItsOrder) {
	class Order : public Component {
	public:
		// FrameTime reads as the fixed 0.02 s in here, whatever the length of the frame.
		void FixedStep() override { story += FrameTime() == 0.02f ? "F" : "?"; }
		void Step() override { story += "S"; }
		void ClipStep() override { story += "C"; }
		void LateStep() override { story += "L"; }
		void Due() { story += "D"; }
	};
	Order* order = root.AddChild("order")->Add<Order>();
	Call(order, 0, &Order::Due);
	game.Step(0.05f);
	// 0.05 s holds two whole fixed steps of 0.02 s, hence "FF", with 0.01 s left over. The call
	// with a delay of 0 comes due in the same frame, between ClipStep and LateStep.
	EXPECT_EQ(Tell(), "FFSCDL");
	EXPECT_EQ(game.FrameNumber(), 1);
}

TEST_F(NodeTest, OnlySleepPausesTheGame) {
	game.clock.MoveByHand(0);
	// Gives the clock a first reading, from which the next frames measure their gaps.
	game.Frame();
	Node* owner = root.AddChild("owner");
	game.paused.Connect(owner, [](bool pause) { story += pause ? "paused;" : "resumed;"; });
	game.clock.Advance(9);
	game.Frame();
	EXPECT_EQ(Tell(), "");
	// A gap of 9 s passes without a word, one of 11 s counts as sleep. Both signals come within
	// the one frame after it, and the time handed to the game is cut to 0.1 s so that nothing
	// leaps ahead.
	game.clock.Advance(11);
	game.Frame();
	EXPECT_EQ(Tell(), "paused;resumed;");
	EXPECT_EQ(game.FrameTime(), 0.1f);
}

TEST_F(NodeTest, AnErrorEndsOnlyItsStep) {
	class Broken : public Component {
	public:
		// Using an empty Ref throws. The error must end this step alone, so "fine", which comes
		// later in the tree, still takes its own.
		void Step() override { Ref<Node>()->SetActive(false); }
	};
	Log::SetPrinting(false);
	std::vector<std::string> traces;
	const int listener = Log::Listen([&](const Log::Line& line) { traces.push_back(line.trace); });
	root.AddChild("broken")->Add<Broken>();
	root.AddChild("fine")->Add<Teller>();
	game.Step(0.01f);
	EXPECT_EQ(Tell(), "fine made;fine shown;fine started;fine step;");
	ASSERT_EQ(traces.size(), 1u);
	EXPECT_NE(traces[0].find("/broken"), std::string::npos);
	Log::Unlisten(listener);
	Log::SetPrinting(true);
}

TEST_F(NodeTest, MakesWhatAnotherHasMovedAwayMeanwhile) {
	class Mover : public Component {
	public:
		// Runs while the Building ends and takes a node that is still to be made to "shelf", which
		// stands earlier among the children of the root. A walk that simply goes on from here
		// would miss it; it must be made and shown exactly once.
		void Made() override { GetNode()->Child("moved")->SetParentAndReset(GetNode()->Parent()->Child("shelf")); }
	};
	root.AddChild("shelf");
	{
		const Building building(root);
		Node* mover = root.AddChild("mover");
		mover->Add<Mover>();
		mover->AddChild("moved")->Add<Teller>();
	}
	EXPECT_EQ(Tell(), "moved made;moved shown;");
}

// Whoever steps is remembered until something changes, and the end of a building looks only at what is new.
TEST_F(NodeTest, TheSameStepAsStandInTheTreeWhateverChanges) {
	std::vector<Node*> nodes{&root};
	// Lists parents before their children and siblings in their order, which is the order steps
	// are expected in. It gets itself as a parameter because a lambda has no name to call itself
	// by.
	const auto collect = [&](const auto& self, Node& node) -> void {
		nodes.push_back(&node);
		for (const auto& child : node.Children())
			self(self, *child);
	};
	// Climbs until it runs out of parents; null at the end means that the node and all above it
	// are switched on.
	const auto isOn = [](const Node* node) {
		while (node && node->ActiveSelf())
			node = node->Parent();
		return !node;
	};
	// The fixed seed makes each run take the same changes, so a failing round can be repeated.
	Random random(1);
	const auto change = [&] {
		Node& node = *nodes[size_t(random.Range(0, int(nodes.size())))];
		Node& other = *nodes[size_t(random.Range(0, int(nodes.size())))];
		Teller* const teller = node.Get<Teller>();
		// Range leaves out its upper end, so this is 0 to 13: 0 to 4 adds a child, 5 and 6 switch
		// the node, 7 and 8 its Teller, 9 reorders, 10 moves, 11 destroys the Teller, 12 and 13
		// wake or rest it. A case that cannot be done, such as 7 without a Teller, falls through
		// to the next that fits. The root always gets a child, so it stays on and in place.
		const int what = &node == &root ? 0 : random.Range(0, 14);
		if (what < 5)
			nodes.push_back(node.AddChild(std::to_string(nodes.size())));
		if (what < 5)
			nodes.back()->Add<Teller>();
		else if (what < 7)
			node.SetActive(!node.ActiveSelf());
		else if (what < 9 && teller)
			teller->SetEnabled(!teller->Enabled());
		else if (what < 10)
			node.SetSiblingIndex(random.Range(0, 4));
		else if (what < 11 && !other.IsBelow(&node))
			node.SetParent(&other);
		else if (what < 12)
			Destroy(teller);
		else if (teller)
			teller->SetAwake(!teller->awake);
	};
	for (int round = 0; round < 400; round++) {
		// Even rounds make three changes inside one Building, odd rounds a single change without
		// one, so both ways of bringing the remembered steps up to date are used.
		if (round % 2 == 0) {
			const Building building(root);
			for (int i = 0; i < 3; i++)
				change();
		} else {
			change();
		}
		Tell();
		game.Step(0.01f);
		// Gathered anew after the step, when destroyed nodes have left the tree.
		nodes.clear();
		collect(collect, root);
		std::string expected;
		for (const Node* node : nodes)
			if (const Teller* teller = node->Get<Teller>(); teller && teller->Enabled() && teller->awake && isOn(node))
				expected += node->name + " step;";
		std::string steps;
		for (std::istringstream all(Tell()); all;) {
			std::string part;
			std::getline(all, part, ';');
			// Frames also tell of starting or being destroyed; only the steps and their order
			// count here.
			if (part.ends_with("step"))
				steps += part + ';';
		}
		ASSERT_EQ(steps, expected) << "round " << round;
		if (round % 40 < 39)
			continue;
		// Comes in rounds 39, 79 and so on and keeps the tree from growing without end. The list
		// is filled again afterwards, since it would still point at the destroyed nodes.
		Destroy(root.Child(size_t(0)));
		game.Step(0.01f);
		nodes.clear();
		collect(collect, root);
	}
}

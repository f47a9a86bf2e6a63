#include "engine/camera.h"
#include "engine/clip.h"
#include "engine/controls.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>
#include <malloc.h>

namespace {

// What has been handed out and not given back. It stands still at 0 in a build with the memory checks, which look for
// lost objects themselves.
size_t UsedMemory() {
	return mallinfo2().uordblks;
}

// What a day of play does to the memory: the first rounds fill what is kept for later, the others add nothing.
template<class F>
void ExpectNoGrowth(int rounds, const F& round) {
	const int first = rounds / 10;
	for (int i = 0; i < first; i++)
		round(i);
	const size_t before = UsedMemory();
	for (int i = first; i < rounds; i++)
		round(i);
	EXPECT_LT(UsedMemory(), before + 20'000);
}

// Belongs to others in every way there is.
class Visitor : public Component {
public:
	void Made() override {
		Game::Current().quit.Connect(this, &Visitor::Leave);
		Call(this, 100, &Visitor::Leave);
		Wait();
	}
	void Leave() { Destroy(GetNode()); }
	Task<> Wait() {
		const std::string name = GetNode()->name + " waits for something that never comes";
		co_await Until([&] { return name.empty(); });
	}
	Ref<Node> host;
};

} // namespace

TEST(Endurance, AHundredThousandObjectsLeaveNothingBehind) {
	Game game;
	ExpectNoGrowth(100, [&](int) {
		for (int i = 0; i < 250; i++) {
			Node* node = game.Root()->AddChild("visitor");
			node->Add<Visitor>()->host = game.Root();
			node->Add<WorldSprite>();
			node->Add<ClipPlayer>()->Play("NewArcher3Idle");
			node->AddChild("name")->Add<Label>()->SetText("visitor");
			node->AddChild("button")->Add<Button>();
			Effects::Current().Make("FireballFlash", node)->Play();
		}
		game.Step(0.1f);
		DestroyChildren(game.Root());
		game.Step(0.1f);
	});
	EXPECT_EQ(game.Root()->ChildCount(), 0);
}

TEST(Endurance, TenThousandWindowsLeaveNothingBehind) {
	Game game;
	Node* root = game.Root()->AddChild("UI Root");
	root->Add<ScreenRoot>();
	MessageBoxManager* windows = root->AddChild("Windows")->Add<MessageBoxManager>();
	ExpectNoGrowth(10'000, [&](int i) {
		i % 2 ? Open::SimpleOK(nullptr, std::to_string(i)) : Open::SimpleConfirm(nullptr, std::to_string(i));
		game.Step(0.1f);
		windows->CloseMessageBox();
		game.Step(0.1f);
	});
	EXPECT_FALSE(windows->IsActiveMessageBox());
}

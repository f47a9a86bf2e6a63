/*
 * Checks the reuse of pooled objects at three levels: the pool itself, copies grouped by their
 * owner, and a list that takes its cells from the pool. A template is registered under a type and
 * a name, and objects built from it go out, come back and go out again. Comparing addresses shows
 * whether an object was really reused.
 */
#include "data/pooling_manager.h"
#include "engine/log.h"
#include "engine/signal.h"
#include "ui/cell_list.h"
#include "ui/copied_objects.h"

#include <gtest/gtest.h>

namespace {

class Worker : public Component {
public:
	void Later() { done++; }
	Task<> Work() {
		co_await Seconds(0.1f);
		done++;
	}
	int done = 0;
};

// The worker sits in a child node, so a return has to reach work below the top node as well.
const bool registered = Templates::Register(eGamePrefabType::CombatText, "TestCell",
                                            [](Node* node) { node->AddChild("inner")->Add<Worker>(); });

} // namespace

TEST(PoolingTest, HandsOutReturnedObjectsWithoutTheirOldWork) {
	Game game;
	ASSERT_TRUE(registered);
	PoolingManager& pools = PoolingManager::Instance();
	PoolingObjectInfo* first = pools.GetPoolingObject(eGamePrefabType::CombatText, "TestCell");
	first->Init(game.Root()->AddChild("parent"));
	Worker* worker = first->go->GetInChildren<Worker>();
	worker->Work();
	// Both jobs are due after 0.1 s, and the object is active again before any time passes. If the
	// return merely paused them, they would count during the 0.5 s run below.
	Call(worker, 0.1f, &Worker::Later);
	first->DoReturn();
	EXPECT_FALSE(first->go->Active());
	PoolingObjectInfo* again = pools.GetPoolingObject(eGamePrefabType::CombatText, "TestCell");
	EXPECT_EQ(again, first);
	EXPECT_TRUE(again->go->Active());
	game.Run(0.5f);
	EXPECT_EQ(worker->done, 0);

	Log::SetPrinting(false);
	int errors = 0;
	const int listener = Log::Listen([&](const Log::Line&) { errors++; });
	again->DoReturn();
	// Returning an object that already waits must log an error, as a second entry would let two
	// users get the same object.
	again->DoReturn();
	EXPECT_EQ(errors, 1);
	// The pool still holds the entry of a node that is now gone. The next request has to pass over
	// it, log a second error and supply another object.
	Destroy(again->go.Get());
	game.Run(0.05f);
	PoolingObjectInfo* other = pools.GetPoolingObject(eGamePrefabType::CombatText, "TestCell");
	EXPECT_TRUE(other && other != again && other->go);
	EXPECT_EQ(errors, 2);
	EXPECT_EQ(pools.GetPoolingObject(eGamePrefabType::UI, "NoSuchCell"), nullptr);
	// The listener refers to the local counter, so it has to go before the test ends.
	Log::Unlisten(listener);
	Log::SetPrinting(true);
}

TEST(PoolingTest, AllCopiesOfAnOwnerGoBackAtOnce) {
	Game game;
	Templates::Register(eGamePrefabType::UI, "TestCopy", [](Node*) {});
	CopiedObjectManager& copies = CopiedObjectManager::Instance();
	Node* const mine = game.Root()->AddChild();
	Node* const other = game.Root()->AddChild();
	PoolingObjectInfo* const first = copies.GetCopiedObject(mine, "TestCopy");
	PoolingObjectInfo* const second = copies.GetCopiedObject(mine, "TestCopy");
	PoolingObjectInfo* const kept = copies.GetCopiedObject(other, "TestCopy");
	copies.DoDestroy(mine);
	// The owner has nothing left by now, and a repeat must change nothing.
	copies.DoDestroy(mine);
	EXPECT_TRUE(first->waiting && second->waiting && !kept->waiting);
	// Of two waiting copies, the one returned first goes out first.
	EXPECT_EQ(PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "TestCopy"), first);
}

namespace {

class NumberCell : public Component {
public:
	void Forget() { clicked.DisconnectAll(); }
	int number = 0;
	Signal<> clicked;
};

} // namespace

TEST(PoolingTest, AListKeepsTheCellsThatItStillNeeds) {
	Game game;
	Templates::Register(eGamePrefabType::UI, "NumberCell", [](Node* node) { node->Add<NumberCell>(); });
	Node* const parent = game.Root()->AddChild();
	CellList<NumberCell> list("NumberCell");
	int clicks = 0;
	const auto show = [&](const std::vector<int>& numbers) {
		list.Show(parent, numbers, [&](NumberCell& cell, int number) {
			cell.number = number;
			// A reused cell may still carry the connection of an earlier Show, and one click would
			// then count twice.
			cell.clicked.DisconnectAll();
			cell.clicked.Connect(parent, [&] { clicks++; });
		});
		std::string shown;
		for (const auto& child : parent->Children())
			shown += std::to_string(child->Get<NumberCell>()->number) + ' ';
		return shown;
	};
	EXPECT_EQ(show({1, 2, 3}), "1 2 3 ");
	NumberCell& first = list[0];
	NumberCell& last = list[2];
	EXPECT_EQ(show({4, 5}), "4 5 ");
	EXPECT_EQ(&list[0], &first);
	// The list of two left this cell over, so its signal must no longer reach the handler.
	last.clicked();
	EXPECT_EQ(clicks, 0) << "it waits for another list";
	EXPECT_EQ(show({6, 7, 8}), "6 7 8 ");
	EXPECT_EQ(&list[2], &last);
	list.Clear();
	EXPECT_EQ(list.size(), 0u);
	// Lists of three, two and three cells needed just three objects, and Clear() keeps them in the
	// pool.
	EXPECT_EQ(PoolingManager::Instance().GetObjectCount(), 3u);
}

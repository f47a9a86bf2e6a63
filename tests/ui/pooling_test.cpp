#include "data/pooling_manager.h"
#include "engine/log.h"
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
	again->DoReturn();
	EXPECT_EQ(errors, 1);
	Destroy(again->go.Get());
	game.Run(0.05f);
	PoolingObjectInfo* other = pools.GetPoolingObject(eGamePrefabType::CombatText, "TestCell");
	EXPECT_TRUE(other && other != again && other->go);
	EXPECT_EQ(errors, 2);
	EXPECT_EQ(pools.GetPoolingObject(eGamePrefabType::UI, "NoSuchCell"), nullptr);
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
	copies.DoDestroy(mine);
	EXPECT_TRUE(first->waiting && second->waiting && !kept->waiting);
	EXPECT_EQ(PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "TestCopy"), first);
}

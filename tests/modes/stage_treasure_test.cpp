/*
 * Rolls the stage treasure often enough to see the ends of its ranges, and then plays its life
 * from a won stage to the catch or the flight. The treasure listens to the game flow after Join
 * and inited, so wins and changes of mode are simply signalled there. The seed is fixed, which
 * keeps the rolls repeatable.
 */
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "modes/stage_treasure.h"
#include "tests/data/test_link.h"

#include <gtest/gtest.h>

#include <map>

namespace {

struct StageTreasureTest : testing::Test {
	StageTreasureTest() {
		game.random.Seed(5);
		saves.Init();
		link.AnswerAll();
	}
	StageTreasure& treasure() { return saves.userData->Get<StageTreasure>(); }

	Game game;
	TestLink link;
	DataManager& saves = DataManager::Instance();
};

TEST_F(StageTreasureTest, WhatIsInItFollowsTheStage) {
	struct Ends {
		int64_t least, most;
	};
	const auto check = [this](int32_t stage, const std::map<eAssetType, Ends>& expected) {
		std::map<eAssetType, Ends> found;
		for (int i = 0; i < 5000; i++) {
			const AssetInfoClass reward = treasure().Roll(game.random, stage);
			// The first reward of a kind sets both ends; later ones can only widen them.
			auto& [least, most] = found.try_emplace(reward.assetType, Ends{reward.amount, reward.amount}).first->second;
			least = std::min(least, reward.amount);
			most = std::max(most, reward.amount);
		}
		ASSERT_EQ(found.size(), expected.size());
		for (const auto& [type, ends] : expected) {
			EXPECT_EQ(found[type].least, ends.least) << stage << " " << EnumName(type);
			EXPECT_EQ(found[type].most, ends.most) << stage << " " << EnumName(type);
		}
	};
	using enum eAssetType;
	check(1, {{Jewel, {5, 9}}, {Gold, {1, 1}}, {Silver, {1, 2}}});
	check(1000, {{Jewel, {5, 9}}, {Gold, {600, 980}}, {Silver, {1000, 1990}}});
	// Half as much gold again. At the last stage both ends are equal, as the amounts have reached
	// their limits.
	treasure().plusGold.Fill("Store", [] { return 0.5f; });
	check(10'000'000, {{Jewel, {5, 9}}, {Gold, {4500, 4500}}, {Silver, {5'000'000, 5'000'000}}});
}

TEST_F(StageTreasureTest, ItIsCaughtOnceOrFliesAway) {
	GameFlow& flow = GameFlow::Current();
	StageTreasure::Join(flow);
	flow.inited();
	int sent = 0, left = 0;
	treasure().sent.Connect(&link, [&] { sent++; });
	treasure().left.Connect(&link, [&] { left++; });
	const auto win = [&](int32_t stage) {
		// A treasure comes by chance, so one win would prove nothing.
		for (int i = 0; i < 100; i++)
			flow.stageWon(stage);
	};
	win(5);
	EXPECT_EQ(sent, 0) << "beginners get none";
	EXPECT_EQ(treasure().Catch().outcome, eOutcome::NotNow);
	win(6);
	EXPECT_EQ(sent, 1) << "one at a time";
	const AssetInfoClass reward = treasure().Catch().reward;
	EXPECT_GT(reward.amount, 0);
	EXPECT_FALSE(treasure().Catch().outcome);
	win(6);
	// Leaving the stages sends an uncaught treasure away.
	flow.SetCurrentGameType(eGameType::Dungeon);
	EXPECT_EQ(left, 1);
	EXPECT_FALSE(treasure().IsFlying());
}

} // namespace

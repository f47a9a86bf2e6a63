/*
 * Drives the mines by hand, in frames of a chosen length, and checks the trip of a miner and the
 * pieces that drop on a floor. A placed miner walks to the rock, strikes it, pauses and carries
 * one load back, which arrives through a signal that the fixture records. Pieces drop by chance,
 * so the draws are scripted; once swept up, they fly for a while before they are paid.
 */
#include "mining/mines.h"

#include "tests/mining/test_village.h"

#include <cmath>

using enum eMineType;
using enum eMinerID;

namespace {

struct MinesTest : VillageTest {
	MinesTest() {
		Record(eStageMode::Forest) = 5000;
		MiningSignals::Current().loadDelivered.Connect(
		    &player, [this](eMineType, const MineItemInfo& load) { loads.push_back(load); });
	}

	UserMinerInfo& Place(eMinerID id, eMineType mine, int32_t grade = 1) {
		UserMinerInfo& miner = *miners.GetMiner(id);
		miner.GetCard()->IncreaseCount(1);
		miner.grade = grade;
		EXPECT_TRUE(miners.PlaceMiner(miner, mine));
		return miner;
	}
	// Until so many loads more have come; returns the seconds.
	float WorkUntilLoads(size_t count, float frame = 1.0f / 60) {
		const size_t before = loads.size();
		float seconds = 0;
		// The limit of 1,000 seconds ends the loop when no load comes. Time is counted in whole
		// frames, so a result may exceed the true time by up to one frame.
		for (; loads.size() < before + count && seconds < 1000; seconds += frame)
			mines.Step(frame);
		return seconds;
	}
	// Every draw brings this one of its results.
	void Draw(uint64_t result) {
		game.random.Script([result](uint64_t count) { return std::min(result, count - 1); });
	}
	void Fill(MineFloor& floor) {
		Draw(0);
		for (size_t i = 0; i < MineFloor::mostPieces + 5; i++)
			floor.DoDropAsset();
	}

	// Members are set up in this order and before the constructor's body: the first floor needs
	// the mines, and the signal's handler needs the list.
	Mines& mines = player.Get<Mines>();
	MineFloor& first = *mines.floors[0];
	std::vector<MineItemInfo> loads;
};

TEST_F(MinesTest, ATripBringsOneLoad) {
	int32_t blows = 0;
	MiningSignals::Current().minerStruck.Connect(&player, [&](eMineType) { blows++; });
	UserMinerInfo& miner = Place(Miner1C, Mine1);
	const int32_t ore = village.GetItemCount(eMineOreID::Ore1);
	mines.Step(0.1f);
	EXPECT_EQ(first.GetState(), eMineUnitState::MOVE);
	EXPECT_TRUE(first.FacesRock());
	while (first.GetState() == eMineUnitState::MOVE)
		mines.Step(1.0f / 60);
	EXPECT_EQ(first.GetState(), eMineUnitState::WORKING);
	EXPECT_NEAR(first.GetPlace(), 70, 8);
	while (!first.IsLaden())
		mines.Step(1.0f / 60);
	EXPECT_EQ(blows, MineFloor::blowsOfATrip);
	EXPECT_EQ(first.GetState(), eMineUnitState::PAUSE);
	WorkUntilLoads(1);
	EXPECT_EQ(loads, (std::vector<MineItemInfo>{{eMineOreID::Ore1, miner.GetMiningAmount(Mine1)}}));
	EXPECT_EQ(village.GetItemCount(eMineOreID::Ore1), ore + loads[0].count);
	EXPECT_EQ(miner.GetExp(Mine1), miner.GetIncreaseExpAmount());
	EXPECT_FALSE(first.IsLaden());
	EXPECT_NEAR(WorkUntilLoads(1), 20, 1.5f) << "of a new miner";
}

TEST_F(MinesTest, LongFramesChangeNothing) {
	Place(Miner1C, Mine1);
	WorkUntilLoads(1);
	const float usual = WorkUntilLoads(10);
	EXPECT_NEAR(WorkUntilLoads(10, 0.1f), usual, 0.3f);
	// With frames of 7 seconds a delivery is seen up to 7 seconds late, hence the wide tolerance.
	EXPECT_NEAR(WorkUntilLoads(10, 7), usual, 7.5f) << "several blows within a frame";
}

TEST_F(MinesTest, SkilledMinersAreFaster) {
	Place(Miner1C, Mine1);
	WorkUntilLoads(1);
	const float slow = WorkUntilLoads(5);
	Place(Miner1A, Mine1, 35);
	// The first trip after the change is left out of the measurement. With 15 blows of 0.8 s, a
	// trip saves 12 x (1.073 - 0.556) = 6.2 s, together with the 0.55 s about 6.8 s, and five
	// trips about 34 s.
	WorkUntilLoads(1);
	// Blows at 1.8 instead of 0.93 of the clip's rate.
	EXPECT_NEAR(slow - WorkUntilLoads(5), 5 * (15 * 0.8f * (1 / 0.932f - 1 / 1.8f) + 0.55f), 1.5f);
}

TEST_F(MinesTest, ANewMinerBeginsAnew) {
	Place(Miner1C, Mine1);
	while (!first.IsLaden())
		mines.Step(0.1f);
	Place(Miner2C, Mine1);
	mines.Step(0.01f);
	EXPECT_FALSE(first.IsLaden());
	EXPECT_EQ(first.clip.sheet, "Miner2C");
	EXPECT_GT(WorkUntilLoads(1), 10);
	EXPECT_EQ(loads.size(), 1u);
}

TEST_F(MinesTest, NobodyWorksInALockedMine) {
	Place(Miner1C, Mine2);
	// Locking the mine again leaves the placement alone: once the record is at 10, the miner works
	// on without being placed anew.
	Record(eStageMode::Forest) = 9;
	mines.Step(100);
	EXPECT_TRUE(loads.empty());
	EXPECT_FALSE(mines.floors[1]->GetMiner());
	Record(eStageMode::Forest) = 10;
	mines.Step(100);
	EXPECT_FALSE(loads.empty());
}

TEST_F(MinesTest, TierGradeAndMineMakeTheChanceOfAPiece) {
	const auto drops = [this](MineFloor& floor, uint64_t result) {
		const size_t before = floor.GetPieces().size();
		Draw(result);
		floor.DoDropAsset();
		return floor.GetPieces().size() > before;
	};
	EXPECT_FALSE(drops(first, 0)) << "without a miner";
	Place(Miner1C, Mine1);
	// 21 is the highest draw that still brings a piece here, and 22 fails. For the other miner the
	// limit is 30 + 7 + 10 = 47, with his grade as the 7.
	EXPECT_TRUE(drops(first, 21));
	EXPECT_FALSE(drops(first, 22));
	Place(Miner1A, Mine6, 7);
	EXPECT_TRUE(drops(*mines.floors[5], 30 + 7 + 10));
	EXPECT_FALSE(drops(*mines.floors[5], 30 + 7 + 11));
	EXPECT_EQ(first.GetPieces()[0].type, eAssetType::Gold);
}

TEST_F(MinesTest, PiecesStayOnTheirFloor) {
	Place(Miner1C, Mine1);
	Fill(first);
	for (int frame = 0; frame < 40; frame++) {
		for (const MinePiece& piece : first.GetPieces()) {
			EXPECT_GE(piece.GetPlace().x, 0);
			EXPECT_LE(piece.GetPlace().x, MineFloor::wagon);
			EXPECT_LE(piece.GetPlace().y, 120);
		}
		mines.Step(0.05f);
	}
	EXPECT_NEAR(first.GetPieces()[0].GetPlace().y, first.GetPieces()[0].rest.y, 0.01f);
}

TEST_F(MinesTest, AFloorHoldsThirtyPieces) {
	// Floors without a miner don't count, so with nobody at work the floors pass as full although
	// they are empty.
	EXPECT_TRUE(mines.IsFullDroppedAssetAllFloor());
	EXPECT_FALSE(mines.IsFullDroppedAssetSigleFloor());
	Place(Miner1C, Mine1);
	Place(Miner2C, Mine2);
	Fill(first);
	EXPECT_EQ(first.GetPieces().size(), 30u);
	EXPECT_TRUE(mines.IsFullDroppedAssetSigleFloor());
	EXPECT_FALSE(mines.IsFullDroppedAssetAllFloor());
	Fill(*mines.floors[1]);
	EXPECT_TRUE(mines.IsFullDroppedAssetAllFloor());
}

TEST_F(MinesTest, WhatIsSweptUpIsPaidOnce) {
	Place(Miner1C, Mine1);
	Fill(first); // silver, by the lowest draw
	// The piece is taken twice but brings its 1,000 once, after a flight of at most 1.6 s. The
	// other 29 then raise the sum to 30,000.
	first.TakePiece(3);
	first.TakePiece(3);
	Run(0.5f);
	EXPECT_LT(player.GetAssetAmount(eAssetType::Silver), 50) << "it still flies";
	Run(1.1f);
	EXPECT_NEAR(player.GetAssetAmount(eAssetType::Silver), 1000, 50) << "quests bring some, too";
	EXPECT_EQ(first.GetPieces().size(), 29u);
	mines.SweepPieces();
	mines.SweepPieces();
	Run(1.6f);
	EXPECT_NEAR(player.GetAssetAmount(eAssetType::Silver), 30'000, 90);
	EXPECT_FALSE(mines.HasPieces());
}

TEST_F(MinesTest, AnAbsenceScattersPieces) {
	Place(Miner1C, Mine1);
	const std::tuple<int32_t, size_t, size_t> cases[] = {{10, 2, 4}, {50, 1, 8}, {600, 30, 30}};
	for (const auto& [minutes, least, most] : cases) {
		// The number of tries is drawn first; then each one succeeds.
		for (const bool highest : {false, true}) {
			// The exchange below returns the old value, so just the first draw can be the highest;
			// later ones are 0 and succeed. Sweeping and waiting then empties the floor for the
			// next case.
			bool drawn = false;
			game.random.Script([&](uint64_t count) { return !std::exchange(drawn, true) && highest ? count - 1 : 0; });
			mines.ScatterPieces(minutes);
			EXPECT_EQ(first.GetPieces().size(), highest ? most : least) << minutes;
			mines.SweepPieces();
			Run(1.6f);
		}
	}
	EXPECT_TRUE(mines.floors[1]->GetPieces().empty());
}

} // namespace

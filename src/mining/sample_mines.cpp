/*
 * Registers a function that prepares a sample player: it places six miners, readies six more
 * without placing them, then lets the floors run. Placing comes before the steps, so that the
 * floors have somebody to move.
 */
#include "data/sample_player.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "heroes/card_data.h"
#include "mining/mines.h"
#include "mining/user_miner_data.h"

// A miner on each floor, in the middle of his work.
static const bool known = SamplePlayer::Add("Mines", [](UserData& player) {
	int32_t& record = player.userSaveData.rs[size_t(eStageMode::Forest)];
	record = std::max(record, 620);
	UserMinerData& miners = player.Get<UserMinerData>();
	constexpr eMinerID workers[] = {eMinerID::Miner1A, eMinerID::Miner2B, eMinerID::Miner3C,
	                                eMinerID::Miner4B, eMinerID::Miner1C, eMinerID::Miner2A};
	int32_t mine = 0;
	for (const eMinerID id : workers) {
		UserMinerInfo& miner = *miners.GetMiner(id);
		miner.GetCard()->SetCount(24 + 7 * mine);
		miner.purchased = 1;
		miner.grade = 10 - mine;
		for (int32_t other = 0; other < 6; other++) {
			// Each is best at his own mine and loses 3 levels for each mine away, but never falls
			// below 1: the third has 10 at his own, 7 beside it and 1 at the last.
			miner.mineLevel[size_t(other)] = std::max(12 - mine - 3 * std::abs(other - mine), 1);
			miner.SetExp(eMineType(other), UserMinerInfo::GetNeedMineExpForLevelUp(eMineType(other), 10 - 2 * other));
		}
		if (!miner.IsAllocated())
			miners.PlaceMiner(miner, eMineType(mine));
		mine++;
	}
	constexpr eMinerID free[] = {eMinerID::Miner3A, eMinerID::Miner4A, eMinerID::Miner1B,
	                             eMinerID::Miner3B, eMinerID::Miner2C, eMinerID::Miner4C};
	// The counter goes on from 6, which gives grades 9 to 4 and levels 6 to 11 at the first mine.
	for (const eMinerID id : free) {
		UserMinerInfo& miner = *miners.GetMiner(id);
		miner.GetCard()->SetCount(9 + 5 * mine);
		miner.purchased = 1;
		miner.grade = 15 - mine;
		miner.mineLevel[0] = mine++;
	}
	Mines& mines = player.Get<Mines>();
	for (size_t floor = 0; floor < mines.floors.size(); floor++) {
		// Different times keep the miners out of step: 3 seconds, 7.5, 12 and so on.
		mines.floors[floor]->Step(3 + 4.5f * float(floor));
		// Drops come by chance, so the tries are limited.
		for (int32_t i = 0; i < 40 && mines.floors[floor]->GetPieces().size() < 9; i++)
			mines.floors[floor]->DoDropAsset();
		mines.floors[floor]->Step(2);
	}
});

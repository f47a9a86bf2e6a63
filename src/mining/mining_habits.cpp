// What the player of --headless does with mines and village.

#include "data/ad_delays.h"
#include "data/common_definition.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "heroes/card_data.h"
#include "mining/mines.h"
#include "mining/mining_signals.h"
#include "mining/refinery_boosts.h"
#include "mining/user_miner_data.h"
#include "mining/user_village_data.h"

#include <algorithm>
#include <utility>

namespace {

// Every open mine gets a miner; cards are summoned until there are enough of them. What lies on the floors is swept up.
class MineHabit : public Habit, public Object {
public:
	MineHabit() { MiningSignals::Current().loadDelivered.Connect(this, &MineHabit::OnLoad); }
	~MineHabit() override { Leave(); }

	void Play(UserData& player) override {
		UserMinerData& miners = player.Get<UserMinerData>();
		for (const EnumNames::Entry& entry : NamesOf(eMineType()).Entries()) {
			const eMineType mine = eMineType(entry.value);
			if (!Util::IsMineOpen(player, mine))
				continue;
			if (UserMinerInfo* const miner = miners.GetAllocatedMiner(mine)) {
				miners.LevelUpMine(*miner, mine);
				continue;
			}
			if (miners.GetAllocatableMiners().empty())
				player.Get<MinerCardData>().DoRecall(CommonDefinition::SUMMON_A_COUNT, eRecallPayment::Jewel);
			if (const std::vector<UserMinerInfo*> free = miners.GetAllocatableMiners(mine); !free.empty())
				miners.PlaceMiner(*free.front(), mine);
		}
		player.Get<Mines>().SweepPieces();
	}

	std::string Tell(const UserData&) const override { return Format("loads {0}", loads); }

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const auto& miner : player.Get<UserMinerData>().minerList)
			text += Util::Serialize<UserMinerInfoClass>(*miner) + '\n';
		return text;
	}

private:
	void OnLoad(eMineType, const MineItemInfo&) { loads++; }

	int32_t loads = 0;
};

// All ore goes into the refinery. When its queue is full it gets another place, and an advert makes it faster.
class VillageHabit : public Habit {
public:
	void Play(UserData& player) override {
		UserVillageData& village = player.Get<UserVillageData>();
		if (!village.IsAllEmptyRefiningSlots() && Util::CanShowAD(Util::refinerySpeedUpAD) && Util::WatchAD(player)) {
			Util::SetADDelay(Util::refinerySpeedUpAD);
			village.SpeedUpForAD();
		}
		for (const MineItemInfo& ore : village.GetMineItemList())
			while (village.RefineOre(ore.id)) {
			}
		village.BuyRefinery();
		if (!village.IsExistSlotForRefine())
			village.BuyPendingSlot();
	}

	std::string Tell(const UserData& player) const override {
		const UserVillageData& village = player.Get<UserVillageData>();
		int32_t ingots = 0;
		for (const MineItemInfo& stack : village.GetMineItemList())
			ingots += stack.IsRefined() ? stack.count : 0;
		return Format("ingots {0}, soul {1}", ingots, village.GetSoulCount());
	}

	std::string Describe(const UserData& player) const override {
		const UserVillageData& village = player.Get<UserVillageData>();
		std::string text = Format("refinery {0} {1}, smithy {2}, soul {3}\n", village.GetRefineryLevel(),
		                          village.GetRefineryExp(), village.GetSmithyLevel(), village.GetSoulCount());
		text += Format("forged {0}, smithy {1}, places {2} {3}\n", village.GetTotalProductCount(),
		               village.GetSmithyExp(), village.GetOpenedRefineryCount(), village.GetOpenedPendingSlotCount());
		for (const MineItemInfo& stack : village.GetMineItemList())
			text += Format("{0} {1}\n", EnumName(stack.id), stack.count);
		for (const MineItemInfo& batch : village.GetRefineItemList())
			text += Format("waiting {0} {1}\n", EnumName(batch.id), batch.count);
		for (size_t machine = 0; machine < village.GetRefiningItems().size(); machine++)
			text += Format("machine {0} {1}\n", machine, village.GetTimeToFinishForRefine(int32_t(machine)));
		return text;
	}
};

// Raises the refinery, then the smithy. A level costs more than he ever has at once, because each later habit spends
// what it finds: so he puts a part aside until it is enough.
class BuildingHabit : public Habit {
public:
	void Play(UserData& player) override {
		UserVillageData& village = player.Get<UserVillageData>();
		if (village.FindObstacleToRefineryLevelUp()) {
			if (SaveUp(player, village.GetNeedAmountJewelForRefineryLevelUp(),
			           village.GetNeedAmountGoldForRefineryLevelUp()))
				village.LevelUpRefinery();
		} else if (village.FindObstacleToSmithyLevelUp()) {
			if (SaveUp(player, village.GetNeedAmountJewelForSmithyLevelUp(),
			           village.GetNeedAmountGoldForSmithyLevelUp()))
				village.LevelUpSmithy();
		}
	}

	std::string Tell(const UserData& player) const override {
		const UserVillageData& village = player.Get<UserVillageData>();
		return Format("refinery {0}, smithy {1}", village.GetRefineryLevel(), village.GetSmithyLevel());
	}

private:
	// Tells whether he has enough, and then has it at hand.
	bool SaveUp(UserData& player, int64_t needJewels, int64_t needGold) {
		auto& assets = player.userSaveData.asset;
		PutAside(assets[size_t(eAssetType::Jewel)], jewels, needJewels);
		PutAside(assets[size_t(eAssetType::Gold)], gold, needGold);
		if (jewels < needJewels || gold < needGold)
			return false;
		assets[size_t(eAssetType::Jewel)] += std::exchange(jewels, 0);
		assets[size_t(eAssetType::Gold)] += std::exchange(gold, 0);
		return true;
	}
	static void PutAside(int64_t& owned, int64_t& saved, int64_t need) {
		constexpr int64_t share = 5; // one part of so many, each minute
		const int64_t part = std::clamp<int64_t>(need - saved, 0, owned / share);
		owned -= part;
		saved += part;
	}

	int64_t jewels = 0, gold = 0; // put aside
};

const bool mines = Habit::Add<MineHabit>("Mines", 40);
const bool village = Habit::Add<VillageHabit>("Village", 50);
const bool buildings = Habit::Add<BuildingHabit>("Buildings", 12); // when he has what the minute brought

} // namespace

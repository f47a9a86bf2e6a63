/*
 * Checks, pays for and settles dungeon fights and sweeps. A fight runs from Fight, which pays
 * during the mode change and remembers dungeon and level, through SetUpBattle, which hands both to
 * the battle, to Finish, which settles the rewards. A sweep pays and rewards in one call, without
 * a battle. The gold dungeon leaves its waiting time and its payout to GoldHunt, while the others
 * roll items by level.
 */
#include "modes/dungeon_fights.h"

#include "battle/battle_state.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/mail_data.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "modes/dungeon_data.h"
#include "modes/gold_hunt.h"

#include <algorithm>
#include <cmath>

using enum eDungeonType;

static const RegisterPart<DungeonFights> part;

DungeonInfo& DungeonFights::Find(eDungeonType dungeon) const {
	return owner.Get<DungeonData>().GetDungeon(dungeon);
}

// -- the way in

static Outcome TellWait(int64_t seconds) {
	return {
	    eOutcome::NotNow,
	    Format(
	        "{0}\r\n\r\n{1}: {2}",
	        Locale::Text(
	            "12시간 마다 입장이 가능하며, 전투 중 누적된 골드는 전투를 취소하거나 종료 시 우편으로 지급 됩니다."),
	        Locale::Text("던전 입장 가능까지 남은 시간"), Util::GetRemainTimeInfoTextType2(seconds))};
}

// The guide leads into a first dungeon. It is free, so that no beginner who has spent his tickets waits for it.
bool DungeonFights::IsFree(eDungeonType dungeon) const {
	return dungeon != GoldDungeon && owner.IsMyData() &&
	       GuideState::Current().currentMission == eMissionID::DungeonClear;
}

// Changes nothing, so Sweep and PayTickets can both ask it before they take anything.
Outcome DungeonFights::CanStart(eDungeonType dungeon) const {
	if (!Find(dungeon).IsDungeon())
		return eOutcome::NotOffered;
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	if (const int64_t wait = GoldHunt::GetWaitSec(eGoldHunt::Dungeon); dungeon == GoldDungeon && wait > 0)
		return TellWait(wait);
	if (const int32_t need = GetNeedTicketCount(dungeon);
	    !IsFree(dungeon) && !owner.IsEnoughAsset(eAssetType::DungeonTicket, need))
		return NotEnough(eAssetType::DungeonTicket, need);
	return eOutcome::Done;
}

// True without a payment when the dungeon is free, so true means that the fight may go on, not
// that tickets are gone.
bool DungeonFights::PayTickets(eDungeonType dungeon) {
	if (!CanStart(dungeon))
		return false;
	if (IsFree(dungeon))
		return true;
	if (owner.IsMyData())
		Util::SetLastAction("Dungeon");
	return owner.ConsumeAsset(eAssetType::DungeonTicket, GetNeedTicketCount(dungeon));
}

Task<bool> DungeonFights::Fight(eDungeonType dungeon) {
	return GameFlow::Current().modes->Enter(eGameType::Dungeon, int32_t(dungeon), [this, dungeon] {
		// Asked again at this point, since tickets or the waiting time may have changed before
		// Enter runs this.
		if (!PayTickets(dungeon))
			return false;
		current = dungeon;
		currentLevel = dungeon == GoldDungeon ? 1 : Find(dungeon).GetMaxClearedLevel();
		if (dungeon == GoldDungeon)
			owner.Get<GoldHunt>().Begin(eGoldHunt::Dungeon);
		// One save after both the payment and Begin, so that the tickets and the used half of the
		// day are stored together.
		owner.Save(SaveNeed::High);
		return true;
	});
}

void DungeonFights::SetUpBattle() const {
	BattleState& battle = BattleState::Current();
	battle.bosses = {Find(current).GetBoss()};
	battle.dungeonID = int32_t(current);
	battle.dungeonLevel = currentLevel;
}

// -- the way out

void DungeonFights::Finish(eBattleResult result) {
	// After a lost fight the list stays empty instead of showing the rewards of an earlier one.
	rewards.clear();
	// Gold is paid whatever the result, since it was earned by damage and not by a victory.
	if (current == GoldDungeon) {
		rewards = owner.Get<GoldHunt>().Finish(eGoldHunt::Dungeon);
	} else if (result == eBattleResult::Win) {
		Find(current).IncreaseClearDungeonLevel(currentLevel, true);
		Reward(currentLevel);
	}
}

Outcome DungeonFights::Sweep(eDungeonType dungeon, int32_t level) {
	// The highest open level has to be fought: with 8 open, levels 1 to 7 can be swept.
	if (dungeon == GoldDungeon || level < 1 || level >= Find(dungeon).GetMaxClearedLevel())
		return eOutcome::NotOffered;
	if (const Outcome possible = CanStart(dungeon); !possible)
		return possible;
	PayTickets(dungeon);
	// Reward and RollRewards read the dungeon from here, so it is set before them.
	current = dungeon;
	Reward(level);
	owner.Save();
	return eOutcome::Done;
}

Outcome DungeonFights::LevelDown(eDungeonType dungeon) {
	DungeonInfo& info = Find(dungeon);
	if (info.mcl <= 1)
		return eOutcome::AtMaximum;
	// From 25 down to 15, but from 6 only to 1.
	info.mcl = std::max(info.mcl - levelsDown, 1);
	return eOutcome::Done;
}

// -- what a level gives

std::vector<AssetInfoClass> DungeonFights::RollRewards(int32_t level) const {
	const DungeonInfo& dungeon = Find(current);
	// 1000 gold a level, which stops growing at level 50.
	std::vector<AssetInfoClass> list{
	    {.assetType = eAssetType::Gold, .amount = Util::Clamp(int64_t(level) * 1000, 0, 50'000)}};
	const auto add = [&](eItemQuality quality, int32_t index, int32_t count) {
		list.push_back({.assetType = eAssetType::Item,
		                .amount = count,
		                .itemID = int32_t(dungeon.GetDropItemID(quality, index)),
		                .itemQuility = int32_t(quality)});
	};
	const auto draw = [](int32_t rate) { return Game::Current().random.Range(0, 1000) <= rate; };
	// Rates are compared in thousandths: 0.125 becomes 125.
	const auto rateOf = [level](eItemQuality quality) {
		return Util::ToWhole<int32_t>(std::floor(DungeonInfo::GetDropRate(quality, level) * 1000));
	};
	using enum eItemQuality;
	add(B, 0, DungeonInfo::GetDropCount(B, level));
	if (draw(rateOf(A)))
		add(A, 0, DungeonInfo::GetDropCount(A, level));
	const int32_t best = rateOf(S);
	if (draw(best))
		add(S, 0, DungeonInfo::GetDropCount(S, level));
	// The second S item has half the rate of the first, at most 50: 60 gives 30, 200 gives 50. Its
	// count is halved too, but stays at least 1.
	if (draw(std::min(best / 2, 50)))
		add(S, 1, std::max(DungeonInfo::GetDropCount(S, level) / 2, 1));
	return list;
}

void DungeonFights::Reward(int32_t level) {
	rewards = RollRewards(level);
	Util::SendMails(owner, Locale::Text("던전 클리어 보상"), rewards);
	if (owner.IsMyData())
		GuideState::Current().taskDone(eMissionID::DungeonClear);
	constexpr eQuestID quests[] = {eQuestID::ClearDungeon1, eQuestID::ClearDungeon2, eQuestID::ClearDungeon3};
	// The dungeon is the index, so it must be below 3. Finish and Sweep keep GoldDungeon away from
	// here.
	owner.Tell(&PlayerSignals::questCounted, quests[size_t(current)], 1);
}

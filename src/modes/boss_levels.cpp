/*
 * Runs two ladders of boss levels, one with changing trios of bosses and one with dragons, on
 * shared code that differs by a table of rules and a few overrides. The highest open level goes
 * through Fight, SetUpBattle and Finish, a lower one straight through Sweep. Both ways end in
 * Reward, which makes one roll, keeps the list for GetRewards and mails it. The kept record holds
 * the open and the locked level, so Init has to mend it before the other methods rely on it.
 */
#include "modes/boss_levels.h"

#include "battle/battle_state.h"
#include "battle/fighters.h"
#include "data/game_flow.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "items/artifact_data.h"
#include "items/item_rewards.h"
#include "items/random_items.h"
#include "items/user_artifact_data.h"
#include "modes/raid_lucky_points.h"
#include "modes/ticket_manager.h"

#include <algorithm>
#include <cmath>

using enum eItemID;

namespace {

const RegisterPart<WorldBossManager> bossPart;
const RegisterPart<PersonalRaidManager> raidPart;

constexpr int64_t jewelsOfVictory = 50;
constexpr int32_t talismanDropRate = 300;
// Armour is addressed as firstArmor plus 0 to 19, so the item ids of a set have to be consecutive.
constexpr int32_t armorPieces = 20;

// Both equipment rates are upper bounds for the same draw, so the armour rate includes the
// weapon's: 0 to 50 gives a weapon, 51 to 150 armour. The land is drawn from 0 to 2.
constexpr BossLevels::Rules bossRules{
    .mode = eGameType::PersonalBoss,
    .ticket = eTicketType::PersonalBoss,
    .land = 0,
    .lands = 3,
    .record = "PersonalBossData",
    .mailTitle = "랜덤 보스전 클리어 보상",
    .weapons = {DaggerBoss, SwordBoss, BowBoss, GunBoss, StaffBoss, HarpBoss},
    .firstArmor = DungeonClothHat,
    .weaponDropRate = 50,
    .armorDropRate = 150,
};

// Here draws of 0 to 5 give a weapon, 6 to 40 armour. With a single land the fight takes place in
// 10 each time.
constexpr BossLevels::Rules raidRules{
    .mode = eGameType::PersonalRaid,
    .ticket = eTicketType::PersonalRaid,
    .land = 10,
    .lands = 1,
    .record = "PersonalRaidData",
    .mailTitle = "개인 레이드 클리어 보상",
    .weapons = {DaggerRaid, SwordRaid, BowRaid, GunRaid, StaffRaid, HarpRaid},
    .firstArmor = RaidClothHat,
    .weaponDropRate = 5,
    .armorDropRate = 40,
};

AssetInfoClass MakeItem(eItemID itemID) {
	return {
	    .assetType = eAssetType::Item, .amount = 1, .itemID = int32_t(itemID), .itemQuility = int32_t(eItemQuality::S)};
}

} // namespace

// A rate of 5 is 0.5 percent and needs its decimal; from 10 percent on, as with 150 giving 15, the
// number is written without a fixed decimal.
std::string SpecialDungeonRewardInfo::GetDropPercentage() const {
	const float percentage = float(dropRate) / 10;
	return percentage < 10 ? ExtensionMethods::ToDecimalPointFormat(percentage, 1) : Format("{0}", percentage);
}

void BossLevels::Init() {
	data.Load({}, [](WorldBossData& stored) {
		// Has to come before the clamp, which uses this level as its upper bound and needs one
		// that is not below 0.
		stored.maxClearLevel = std::max(stored.maxClearLevel, 1);
		stored.lockedLevel = std::clamp(stored.lockedLevel, 0, stored.maxClearLevel);
	});
	selectLevel = IsLocked() ? data->lockedLevel : data->maxClearLevel;
}

// -- the level

Outcome BossLevels::SetSelectLevel(int32_t level) {
	if (level < 1 || level > GetMaxClearLevel())
		return eOutcome::NotOffered;
	selectLevel = level;
	data->lockedLevel = 0;
	changed();
	return eOutcome::Done;
}

void BossLevels::UpdateLock() {
	// Copies the shown level first, so that it stays the same whether the lock is put on or taken
	// off below.
	selectLevel = GetSelectLevel();
	data->lockedLevel = IsLocked() ? 0 : selectLevel;
	changed();
}

// -- fights and sweeps

Outcome BossLevels::CanStart() const {
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	if (!owner.Get<TicketManager>().IsEnoughTicket(rules.ticket, 1))
		return {eOutcome::NotNow, Locale::Text("티켓이 부족합니다.")};
	return eOutcome::Done;
}

// Checks once more, because Fight runs this during the entry, when the network or the ticket may
// be gone since the player asked.
bool BossLevels::PayTicket() {
	if (!CanStart())
		return false;
	owner.Get<TicketManager>().ConsumeTicket(rules.ticket, 1);
	return true;
}

Task<bool> BossLevels::Fight() {
	const int32_t land = rules.land + Game::Current().random.Range(0, rules.lands);
	// The condition is judged during the entry, not here. With level 5 as the highest open one, a
	// chosen 5 may be fought, while 4 can be swept and is refused before a ticket is taken.
	return GameFlow::Current().modes->Enter(rules.mode, land, [this] { return !CanSweep() && PayTicket(); });
}

void BossLevels::SetUpBattle() const {
	BattleState& battle = BattleState::Current();
	const int32_t level = GetSelectLevel();
	battle.bosses = GetBossList(level);
	// The dragons take the level of their skills from the bosses.
	battle.personalBossLevel = battle.personalRaidLevel = level;
}

void BossLevels::Finish(eBattleResult result) {
	// Emptied before the result is looked at, so that a defeat doesn't show the rewards of an
	// earlier victory.
	rewards.clear();
	if (result == eBattleResult::Win) {
		// Opens one level but leaves the chosen one alone: after a win on 5, level 6 is open and 5
		// can be swept. At the largest number it stops instead of overflowing.
		if (data->maxClearLevel < std::numeric_limits<int32_t>::max())
			data->maxClearLevel++;
		Reward();
	}
	owner.Save(SaveNeed::High);
	changed();
}

Outcome BossLevels::Sweep() {
	if (!CanSweep())
		return eOutcome::NotOffered;
	if (const Outcome possible = CanStart(); !possible)
		return possible;
	// The result can be ignored, as CanStart has just passed and nothing happened in between.
	PayTicket();
	Reward();
	owner.Save(SaveNeed::High);
	return eOutcome::Done;
}

// -- rewards

void BossLevels::Reward() {
	rewards = RollRewards();
	Util::SendMail(owner, std::string(rules.mailTitle), rewards);
}

// The artifact's value is a fraction that is added in thousandths and rounded up: 0.0625 gives
// 62.5, so 63, and a rate of 363.
int32_t BossLevels::GetTalismanRate() const {
	const float more = owner.Get<UserArtifactData>().GetAllocatedAbilityValue(eArtifactAbilityType::AncientVinegar);
	return talismanDropRate + Util::ToWhole<int32_t>(std::ceil(more * 1000));
}

// Lists 28 entries: jewels, which are certain at 1000 of 1000, the talisman with the player's own
// rate, 6 weapons and 20 pieces of armour.
std::vector<SpecialDungeonRewardInfo> BossLevels::GetRewardTable() const {
	std::vector<SpecialDungeonRewardInfo> table{{{.assetType = eAssetType::Jewel, .amount = jewelsOfVictory}, 1000},
	                                            {MakeItem(TalisManRandom), GetTalismanRate()}};
	for (const eItemID weapon : rules.weapons)
		table.push_back({MakeItem(weapon), rules.weaponDropRate});
	for (int32_t i = 0; i < armorPieces; i++)
		table.push_back({MakeItem(eItemID(int32_t(rules.firstArmor) + i)), rules.armorDropRate});
	return table;
}

// One draw decides it all, so equipment never comes without a talisman.
std::vector<AssetInfoClass> BossLevels::RollRewards() {
	Random& random = Game::Current().random;
	std::vector<AssetInfoClass> list{{.assetType = eAssetType::Jewel, .amount = jewelsOfVictory}};
	const int32_t draw = random.Range(0, 1000);
	// The weapon has to be tested first, since its draws also lie below the armour rate. The upper
	// end of Range is excluded, so the index stays inside the array.
	if (draw <= rules.weaponDropRate)
		list.push_back(MakeItem(rules.weapons[size_t(random.Range(0, int32_t(rules.weapons.size())))]));
	else if (draw <= rules.armorDropRate)
		list.push_back(MakeItem(eItemID(int32_t(rules.firstArmor) + random.Range(0, armorPieces))));
	// Has to stand before the talisman is added: at this point a second entry can only be
	// equipment.
	OnRolled(list.size() > 1);
	if (draw <= GetTalismanRate()) {
		// That of raids follows the level of the bosses, too.
		const int32_t level = owner.Get<WorldBossManager>().GetSelectLevel();
		AssetInfoClass talisman = Util::ToReward(ItemData::GetNewTalismanItem(random, level));
		talisman.itemQuility = int32_t(eItemQuality::S);
		talisman.binded = random.Range(0, 2);
		list.push_back(talisman);
	}
	return list;
}

// -- the bosses

WorldBossManager::WorldBossManager(UserData& owner) : BossLevels(owner, bossRules) {}

void WorldBossManager::Join(GameFlow& flow) {
	flow.start.Fill("WorldBossManager", OfPlayer<WorldBossManager>(&WorldBossManager::Init));
}

// Exists for its initialiser, which hands Join to GameFlow at program start.
static const bool bossesJoin = GameFlow::Add("WorldBossManager", &WorldBossManager::Join);

// Levels repeat every 7 rows: 1 gives row 0, 7 gives row 6, 8 is row 0 again. Levels below 1 count
// as 1, since a negative remainder would index outside the table. The 7 has to match the number of
// rows in GetBossList.
int32_t WorldBossManager::GetBossRow(int32_t level) {
	return (std::max(level, 1) - 1) % 7;
}

std::vector<eUnitID> WorldBossManager::GetBossList(int32_t level) const {
	using enum eUnitID;
	static constexpr std::array<eUnitID, 3> rows[] = {
	    {Gargantuanclam, Forager, Unicorn},    {Warriortt, Eldercactosewose, Xxcrab}, {Golem, Hunternewx, Sylphxx},
	    {Greateogre, Xoverlordbow, Tyrserker}, {Armouredtroll, Brazierimp, Maiden},   {Major, Marksmanewx, White},
	    {Bloodwarrior, Horsearcher, Cleric},
	};
	const std::array<eUnitID, 3>& row = rows[GetBossRow(level)];
	return {row.begin(), row.end()};
}

// Builds a throwaway unit for each boss to get its power at this level; the sum stops at the limit
// instead of overflowing.
int64_t WorldBossManager::GetBattlePower(int32_t level) const {
	int64_t power = 0;
	for (const eUnitID boss : GetBossList(level)) {
		Melee unit;
		unit.unitID = boss;
		unit.SetPersonalBossStat(level);
		power = Util::SaturatedAdd(power, unit.GetBattlePower());
	}
	return power;
}

// -- the dragons

PersonalRaidManager::PersonalRaidManager(UserData& owner) : BossLevels(owner, raidRules) {}

void PersonalRaidManager::Join(GameFlow& flow) {
	flow.start.Fill("PersonalRaidManager", OfPlayer<PersonalRaidManager>(&PersonalRaidManager::Init));
}

static const bool raidsJoin = GameFlow::Add("PersonalRaidManager", &PersonalRaidManager::Join);

// The lucky points are started along with the raid, since OnRolled reports to them after each
// roll.
void PersonalRaidManager::Init() {
	BossLevels::Init();
	owner.Get<RaidLuckyPoints>().Init();
}

std::vector<eUnitID> PersonalRaidManager::GetBossList(int32_t) const {
	return {eUnitID::StageIceDragon, eUnitID::StageGreenDragon, eUnitID::StageGoldDragon};
}

// Counts one dragon three times, which relies on the three being equally strong.
int64_t PersonalRaidManager::GetBattlePower(int32_t level) const {
	Melee dragon;
	dragon.unitID = eUnitID::StageIceDragon;
	dragon.SetPersonalRaidStat(level);
	return Util::SaturatedMultiply(dragon.GetBattlePower(), 3);
}

// Reached from victories and sweeps alike, also when no equipment came.
void PersonalRaidManager::OnRolled(bool equipment) {
	owner.Get<RaidLuckyPoints>().OnRaidRewarded(equipment);
}

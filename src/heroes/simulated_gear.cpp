/*
 * Makes up a player's team and gear from a stage number and a seed. MakeSimulatedTeam reads the
 * levels for the stage from teamRows, picks the heroes and calls DressSimulatedPlayer with the
 * gear stage of that row. There one Outfitter dresses each owned hero in turn and then adds runes
 * and artifacts. It turns the stage into steps once and draws every piece from one Random, so a
 * draw that is added, dropped or moved changes all that is drawn after it.
 */
#include "heroes/simulated_gear.h"

#include "data/common_definition.h"
#include "data/user_data.h"
#include "engine/random.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"
#include "items/item_data.h"
#include "items/random_items.h"
#include "items/soul_item_info.h"
#include "items/user_artifact_data.h"
#include "items/user_rune_inventory_data.h"

#include <algorithm>
#include <cmath>

namespace {

// How far equipment has come by a stage, in steps: ten levels and a promotion in each quality up to A, then the levels
// of S. Heroes who wear it are a match for the enemies there.
struct Milestone {
	// Has to rise from row to row, as StepsAt searches it, and to begin at 1, so that a row stands
	// before every stage from 1 on.
	int32_t stage;
	int32_t steps;
};
constexpr Milestone milestones[] = {{1, 0},    {20, 6},    {50, 12},   {100, 22},  {300, 31},
                                    {500, 36}, {1000, 63}, {2000, 85}, {5000, 103}};
constexpr int32_t stepsOfQuality = 11;
constexpr int32_t stepsToS = 3 * stepsOfQuality;

int32_t StepsAt(int32_t stage) {
	// The first milestone beyond the stage. From 5000 on there is none, and the 103 steps of the
	// last row hold.
	const Milestone* const next = std::ranges::upper_bound(milestones, stage, {}, &Milestone::stage);
	if (next == std::end(milestones))
		return next[-1].steps;
	const Milestone &from = next[-1], to = *next;
	// With logarithms equal ratios of stages count alike. Stage 200 between 100 and 300 has the
	// share ln 2 / ln 3 = 0.63, which makes 22 + int(0.63 * 9) = 27 steps.
	const double share = std::log(double(stage) / from.stage) / std::log(double(to.stage) / from.stage);
	return from.steps + int32_t(share * (to.steps - from.steps));
}

// What a team is made of that just wins a stage. Between two rows all of it grows evenly with the stage's logarithm.
struct TeamRow {
	float stage;
	float heroes, tier, silverLevel, reinforceLevel, grade, skillLevel;
	float gearStage; // the gear of the stage itself would be too good
};
constexpr TeamRow teamRows[] = {
    // stage, heroes, tier, silver, reinforce, grade, skills, gear
    {1, 4, 1, 1, 0, 1, 1, 1},
    {50, 4.4f, 1.2f, 21, 2, 2, 4, 9},
    {100, 5.5f, 1.7f, 74, 7, 3, 11, 30},
    {130, 6, 2, 98, 10, 4, 15, 39},
    {400, 6.9f, 2.9f, 197, 34, 7, 35, 179},
    {700, 7.6f, 3.6f, 275, 54, 9, 51, 292},
    {1500, 8.7f, 4.7f, 383, 81, 13, 73, 447},
    {3000, 9, 5, 477, 111, 15, 92, 747},
    {7500, 9, 5, 771, 217, 21, 153, 2013},
    {15000, 9, 5, 1463, 531, 30, 293, 3926},
    {27000, 9, 5, 4000, 5900, 35, 600, 5000},
    {45000, 9, 5, 8000, 14800, 35, 600, 5000},
};

TeamRow TeamAt(int32_t stage) {
	const TeamRow* const next = std::ranges::upper_bound(teamRows, float(stage), {}, &TeamRow::stage);
	if (next == std::end(teamRows))
		return next[-1];
	const TeamRow &from = next[-1], &to = *next;
	// Stage 200 between the rows of 130 and 400 has a share of 0.38, which gives 6.3 heroes, tier
	// 2.3, silver level 136 and gear stage 92.7. MakeSimulatedTeam turns these into whole numbers.
	const float share = std::log(float(stage) / from.stage) / std::log(to.stage / from.stage);
	const auto between = [&](float TeamRow::*value) { return std::lerp(from.*value, to.*value, share); };
	return {float(stage),
	        between(&TeamRow::heroes),
	        between(&TeamRow::tier),
	        between(&TeamRow::silverLevel),
	        between(&TeamRow::reinforceLevel),
	        between(&TeamRow::grade),
	        between(&TeamRow::skillLevel),
	        between(&TeamRow::gearStage)};
}

// Who can be in a team. The first of them are in every one.
constexpr eUnitJob jobsOfTeam[] = {eUnitJob::Tank,      eUnitJob::Healer,   eUnitJob::Archer, eUnitJob::WhiteMage,
                                   eUnitJob::Berserker, eUnitJob::Assassin, eUnitJob::Gunner, eUnitJob::Paladin,
                                   eUnitJob::DarkMage,  eUnitJob::Buffer,   eUnitJob::Bard};
constexpr size_t jobsInEveryTeam = 2;

// Draws the gear of one player.
class Outfitter {
public:
	// The member stage has to be declared before steps, which are worked out from it. It is raised
	// to 1 because StepsAt has no row below that.
	Outfitter(UserData& player, uint64_t seed, int32_t stage)
	    : player(player), random(seed), stage(std::max(stage, 1)), steps(StepsAt(this->stage)) {}

	void Dress(UserCharacterInfo& hero) {
		for (eEquipSlotType slot = {}; slot != eEquipSlotType::Max; slot = eEquipSlotType(int32_t(slot) + 1))
			if (std::optional<ItemInfo> item = MakeEquipment(hero, slot))
				(void)hero.EquipItem(std::move(*item), slot);
		AddTalismans(hero);
		for (eSoulItemEquipSlotType slot = {}; slot != eSoulItemEquipSlotType::Max;
		     slot = eSoulItemEquipSlotType(int32_t(slot) + 1))
			AddSoulItem(hero, slot);
	}

	void AddRunes() {
		UserRuneInventoryData& runes = player.Get<UserRuneInventoryData>();
		// The count is halved after each column: stage 1000 starts with 4, then 2, then 1, and
		// gives three columns. Below 250 there are none.
		for (int32_t bought = stage / 250; bought > 0 && runes.CanExpand(); bought /= 2)
			runes.AddCol();
		while (runes.GetEmptySlotCount() > 0) {
			const Work work = DrawWork();
			if (work.quality == eItemQuality::C)
				break;
			ItemInfo rune = ItemData::GetRandomRune(random, work.quality);
			SetLevel(rune, work.level);
			// A rune that was refused fills no slot, so without this stop the loop might not end.
			if (!runes.AddItem(std::move(rune)))
				break;
		}
	}

	void AddArtifacts(std::span<UserCharacterInfo* const> heroes) {
		UserArtifactData& artifacts = player.Get<UserArtifactData>();
		for (int32_t bought = std::min(stage / 500, 10); bought > 0; bought--)
			artifacts.AddSlot();
		UserArtifactData::ArtifactList offered;
		for (UserArtifactInfo& artifact : artifacts.artifactList)
			if (CanOwn(*artifact.row, heroes))
				offered.push_back(&artifact);
		while (!offered.empty() && artifacts.CanAllocateArtifact()) {
			const auto drawn = offered.begin() + random.Range(0, int32_t(offered.size()));
			// Taken before the erase, which makes the iterator invalid. The artifact itself stays
			// where it is, in artifactList.
			UserArtifactInfo& artifact = **drawn;
			offered.erase(drawn);
			artifact.DoPurchase();
			// DrawSteps runs once for each artifact. A maxLevel of 30 and 103 steps give 30 * 103
			// / 150 = 20 levels.
			for (int32_t levels = artifact.row->maxLevel * DrawSteps() / 150; levels > 0 && artifact.CanLevelUp();
			     levels--)
				artifact.IncreaseLevel();
			artifacts.SetAllocated(artifact);
		}
	}

private:
	struct Work {
		eItemQuality quality;
		int32_t level;
	};

	// Some pieces lag behind.
	int32_t DrawSteps() { return random.Range(steps * 3 / 4, steps + 1); }

	// With 36 steps the draw lies between 27 and 36. 27 is 2 * 11 + 5, so quality number 2 at
	// level 5; 36 is S at level 3, since S begins at 33. The qualities below S must therefore be
	// numbered 0 to 2.
	Work DrawWork() {
		const int32_t drawn = DrawSteps();
		if (drawn >= stepsToS)
			return {eItemQuality::S, drawn - stepsToS};
		return {eItemQuality(drawn / stepsOfQuality), drawn % stepsOfQuality};
	}

	static void SetLevel(ItemInfo& item, int32_t level) {
		item.reinforceLevel = std::min(level, item.GetReinforceMaxLevelForUpgrade());
	}

	// Bosses and raids open with the stages, and give the best quality alone.
	eLootWhere DrawOrigin(const Work& work) {
		if (work.quality != eItemQuality::S)
			return eLootWhere::All;
		// The level is the chance in percent. Once raids and bosses are both open, an S piece of
		// level 40 comes from a raid in 40 of 100 cases, and the other 60 are split evenly between
		// the last two origins.
		if (stage >= CommonDefinition::CAN_ENTER_PERSONAL_RAID_CLEAR_STAGE && random.Range(0, 100) < work.level)
			return eLootWhere::Raid;
		const bool knowsBoss = stage >= CommonDefinition::CAN_ENTER_PERSONAL_BOSS_CLEAR_STAGE;
		return knowsBoss && random.Range(0, 2) == 0 ? eLootWhere::WorldMapDungeon : eLootWhere::All;
	}

	// In the material that suits the job best.
	std::optional<ItemInfo> MakeEquipment(const UserCharacterInfo& hero, eEquipSlotType slot) {
		const Work work = DrawWork();
		const eLootWhere origin = slot < eEquipSlotType::Necklace ? DrawOrigin(work) : eLootWhere::All;
		std::vector<const ItemInfo*> fitting;
		for (const ItemInfo& item : ItemData::GetItemList())
			if (item.itemQuality == work.quality && item.row->lootWhere == origin && item.CanEquipItemOnSlot(slot) &&
			    hero.CanEquipmentItem(item) &&
			    (!item.IsArmor() || item.row->armorType == Util::GetArmorType(hero.GetJob())))
				fitting.push_back(&item);
		// Dress then leaves the slot as it is.
		if (fitting.empty())
			return std::nullopt;
		ItemInfo item = *fitting[size_t(random.Range(0, int32_t(fitting.size())))];
		if (item.IsRaidItem())
			item = ItemData::GetNewRaidItem(random, item.row->itemID);
		// Comes after the raid item has replaced the copy, which would lose the level, and before
		// AddGem, which reads it.
		SetLevel(item, work.level);
		if (work.quality >= eItemQuality::A)
			AddGem(item);
		return item;
	}

	void AddGem(ItemInfo& item) {
		item.DoMakeSocket();
		if (!item.HasSocket())
			return;
		std::optional<ItemInfo> gem;
		// Draws again until the gem fits: one for weapons is refused by all other pieces.
		while (!gem || (gem->IsJewelForWeapon() && !item.IsWeapon()))
			gem = ItemData::GetRandomJewel(random, item.itemQuality);
		SetLevel(*gem, random.Range(0, item.reinforceLevel + 1));
		item.SetSocketItem(*gem);
	}

	// Personal bosses leave them, and each of them that a player beats is a little harder than the last.
	void AddTalismans(UserCharacterInfo& hero) {
		for (auto& colors : hero.talismanSlots)
			colors = Util::GetRandomTalismanFrameColors(random);
		if (stage < CommonDefinition::CAN_ENTER_PERSONAL_BOSS_CLEAR_STAGE)
			return;
		constexpr int found = 12;
		// The upper end is left out, so stage 400 draws from 1 to 5.
		for (int i = 0; i < found; i++)
			hero.EquipTalismanItem(ItemData::GetNewTalismanItem(random, random.Range(1, stage / 80 + 1)));
	}

	// A better smithy, which opens with the stages, forges better grades.
	void AddSoulItem(UserCharacterInfo& hero, eSoulItemEquipSlotType slot) {
		using enum eVillageItemQuality;
		// The highest stage has to come first, because the first row that the stage reaches is
		// taken. Stage 350 gets E or, by the draw below, the quality one lower.
		constexpr std::pair<int32_t, eVillageItemQuality> bestFrom[] = {{500, L}, {300, E}, {100, A}, {10, B}};
		const auto best = std::ranges::find_if(bestFrom, [this](const auto& smithy) { return stage >= smithy.first; });
		if (best == std::end(bestFrom))
			return;
		const auto quality = eVillageItemQuality(int32_t(best->second) - random.Range(0, 2));
		// Stage 400 gives 1 + (5 to 10), so a level from 6 to 11.
		const int32_t level = 1 + random.Range(stage / 80, stage / 40 + 1);
		hero.soulItemList[size_t(slot)].maxLevel[size_t(quality)] = level;
		hero.EquipSoulItem(SoulItemInfo(slot, quality, level).ToRecord(), slot);
	}

	bool CanOwn(const ArtifactRow& row, std::span<UserCharacterInfo* const> heroes) const {
		if (!row.IsExploration())
			return true;
		// Stage 700 opens three areas, if the maximum allows it, and offers artifacts of exactly
		// two stars. Those with fewer stars are no longer among them.
		const int32_t openAreas = std::min(stage / 300 + 1, CommonDefinition::MAX_OPEN_EXPLORATION_AREA);
		const int32_t stars = stage < 300 ? 1 : stage < 1000 ? 2 : 3;
		return stage >= CommonDefinition::CAN_EXPLORATION_STAGE && row.areaLevel <= openAreas &&
		       row.GetStarCount() == stars &&
		       (row.needJob == eUnitJob::Max || std::ranges::any_of(heroes, [&](const UserCharacterInfo* hero) {
			        return hero->GetJob() == row.needJob;
		        }));
	}

	UserData& player;
	Random random;
	const int32_t stage;
	const int32_t steps;
};

} // namespace

void Util::DressSimulatedPlayer(UserData& player, uint64_t seed, int32_t highestStage) {
	const auto heroes = player.Get<UserCharacterData>().GetPurchasedCharacterList();
	Outfitter outfitter(player, seed, highestStage);
	for (UserCharacterInfo* hero : heroes)
		outfitter.Dress(*hero);
	outfitter.AddRunes();
	outfitter.AddArtifacts(heroes);
}

void Util::MakeSimulatedTeam(UserData& player, uint64_t seed, int32_t highestStage) {
	const TeamRow row = TeamAt(std::max(highestStage, 1));
	Random random(seed);
	std::vector<eUnitJob> jobs(std::begin(jobsOfTeam), std::end(jobsOfTeam));
	// Shuffles only the places after the first two, so Tank and Healer stay whatever the team's
	// size.
	for (size_t place = jobsInEveryTeam; place < jobs.size(); place++)
		std::swap(jobs[place], jobs[size_t(random.Range(int32_t(place), int32_t(jobs.size())))]);
	jobs.resize(size_t(std::lround(row.heroes)));
	// Melee heroes stand in front of all others.
	std::ranges::stable_sort(jobs, {}, [](eUnitJob job) { return GetUnitClass(job) != eUnitClass::Melee; });

	UserCharacterData& heroes = player.Get<UserCharacterData>();
	const auto firstHeroes = heroes.GetPurchasedCharacterList();
	// Taken from the player for now, so that DressSimulatedPlayer finds the new team alone. One of
	// them who is drawn again below is bought again there.
	for (UserCharacterInfo* hero : firstHeroes) {
		hero->position = {};
		hero->SetPurchased(false);
	}
	for (size_t place = 0; place < jobs.size(); place++) {
		const auto tier = eCardQuality(std::lround(row.tier) - 1);
		// The list must hold a hero for each job in each tier, as the result is used without a
		// check.
		UserCharacterInfo& hero = *std::ranges::find_if(heroes.characterList, [&](const UserCharacterInfo& one) {
			return one.unitJob == jobs[place] && one.quality == tier;
		});
		hero.SetPurchased(true);
		std::fill_n(hero.position.begin(), int32_t(eFormation::Island), eUnitPosition(place + 1));
		// Some lag behind.
		const float share = random.Range(0.9f, 1.0f);
		// One share serves all levels of a hero, so he lags evenly. Silver level 129 needs the
		// maximum 129 / 100 + 1 = 2.
		hero.silverLevel = std::max(int32_t(row.silverLevel * share), 1);
		hero.silverMaxLevel = hero.silverLevel / 100 + 1;
		hero.reinforceLevel = int32_t(row.reinforceLevel * share);
		hero.reinforceMaxLevel = hero.reinforceLevel / 50 + 1;
		hero.grade = std::max(int32_t(row.grade * share), 1);
		for (const std::unique_ptr<SkillData>& skill : hero.skillDataList)
			skill->SetSkillLevel(std::max(int32_t(row.skillLevel * share), 1));
	}
	DressSimulatedPlayer(player, seed, int32_t(row.gearStage));
	// Nobody loses those with whom he began. They stay as they were.
	for (UserCharacterInfo* hero : firstHeroes)
		if (!hero->IsPurchased()) {
			hero->SetPurchased(true);
			for (auto& colors : hero->talismanSlots)
				colors = GetRandomTalismanFrameColors(random);
		}
}

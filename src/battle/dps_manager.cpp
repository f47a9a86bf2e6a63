/*
 * Counts the damage of heroes in one bucket per damageMeter, split into physical and magic.
 * AddDamage raises the sums of the hero and the bucket and marks that bucket as changed; SetUpdate
 * hands out a sorted copy and closes canUpdate, which FixedStep opens again after a second. Heroes
 * have to be listed through AddHero or DoClear before their damage counts.
 */
#include "battle/dps_manager.h"

#include "data/data_manager.h"
#include "data/game_mode.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "heroes/user_character_data.h"

#include <algorithm>

static constexpr std::string_view shownKey = "DPS_On";

eGameType DPSManager::GetGameTypeForDPS(eGameType gameType) {
	// The order must match the values of damageMeter, which serve as the index here and for the
	// buckets.
	constexpr eGameType families[] = {eGameType::Stage, eGameType::PvP, eGameType::Dungeon, eGameType::GuildRepBattle};
	return families[size_t(GameMode::Of(gameType).damageMeter)];
}

std::vector<UserCharacterInfo*> DPSManager::GetHeroes(eGameType gameType) {
	const DataManager& data = DataManager::Instance();
	std::vector<UserCharacterInfo*> heroes;
	const auto add = [&heroes](const std::unique_ptr<UserData>& player) {
		if (player)
			std::ranges::copy(player->Get<UserCharacterData>().GetAllocatedCharacterList(-1),
			                  std::back_inserter(heroes));
	};
	// A watched battle is fought by other players' heroes, so both of their data sets are used; a
	// missing one is skipped.
	if (GameMode::Of(gameType).watched) {
		add(data.otherUserData);
		add(data.otherUserData2);
	} else {
		add(data.userData);
	}
	return heroes;
}

static size_t PlaceOf(eGameType gameType) {
	return size_t(GameMode::Of(gameType).damageMeter);
}

DPSManager::Bucket& DPSManager::Find(eGameType gameType) {
	return buckets[PlaceOf(gameType)];
}

static DPSInfo* FindHero(std::vector<DPSInfo>& heroes, const UserCharacterInfo* hero) {
	const auto found =
	    std::find_if(heroes.begin(), heroes.end(), [&](const DPSInfo& info) { return info.hero == hero; });
	// A null hero finds nothing, even if an entry has an empty hero.
	return hero && found != heroes.end() ? &*found : nullptr;
}

// Enters the hero in all buckets, and keeps the sums where it is already listed.
void DPSManager::AddHero(UserCharacterInfo& hero) {
	for (Bucket& bucket : buckets)
		if (!FindHero(bucket.heroes, &hero))
			bucket.heroes.push_back({.hero = &hero});
}

void DPSManager::AddDamage(eGameType gameType, UserCharacterInfo* hero, eDamageType damageType, int64_t damage) {
	// Set even if the hero turns out not to be listed, in which case nothing is added to the
	// totals either.
	needUpdate[PlaceOf(gameType)] = true;
	Bucket& bucket = Find(gameType);
	DPSInfo* const info = FindHero(bucket.heroes, hero);
	if (!info)
		return;
	const auto add = [damage](int64_t& own, int64_t& total, float& ratio) {
		own = Util::SaturatedAdd(own, damage);
		total = Util::SaturatedAdd(total, damage);
		// 300 of a total of 1200 gives 0.25; the test avoids dividing by zero.
		ratio = total == 0 ? 0 : float(double(own) / double(total));
	};
	if (damageType == eDamageType::MagicDamage)
		add(info->magicDamage, bucket.magicDamage, info->magicDamageRatio);
	else if (damageType == eDamageType::PhysicsDamage)
		add(info->physicsDamage, bucket.physicsDamage, info->physicsDamageRatio);
	info->totalDamage = Util::SaturatedAdd(info->physicsDamage, info->magicDamage);
}

int64_t DPSManager::GetTotalDamage(eGameType gameType) {
	const Bucket& bucket = Find(gameType);
	return Util::SaturatedAdd(bucket.physicsDamage, bucket.magicDamage);
}

UserCharacterInfo* DPSManager::GetStrongest(eGameType gameType) {
	const std::vector<DPSInfo>& heroes = Find(gameType).heroes;
	const auto strongest = std::max_element(
	    heroes.begin(), heroes.end(), [](const DPSInfo& a, const DPSInfo& b) { return a.totalDamage < b.totalDamage; });
	// Null as long as nobody has done damage, instead of an arbitrary first hero.
	return strongest == heroes.end() || strongest->totalDamage == 0 ? nullptr : strongest->hero.Get();
}

void DPSManager::Made() {
	shown = Preferences::GetInt(shownKey, 1) != 0;
	PlayerSignals::Current().teamApplied.Connect(this, [this](int32_t) {
		// In this order, because DoReset would empty the list that DoClear fills.
		DoReset();
		DoClear(eGameType::Stage);
	});
}

// -- Starting anew

void DPSManager::DoClear(eGameType gameType) {
	// Builds the list anew from the current data, whereas the overload without a game type keeps
	// the heroes and only zeroes their sums.
	Find(gameType) = {};
	for (UserCharacterInfo* hero : GetHeroes(gameType))
		AddHero(*hero);
	needUpdate[PlaceOf(gameType)] = true;
	// A cleared stage gets its full 300 seconds again.
	if (gameType == eGameType::Stage)
		sumTimeForClearDPS = 0;
}

void DPSManager::DoClear() {
	for (Bucket& bucket : buckets) {
		for (DPSInfo& info : bucket.heroes)
			info = {.hero = info.hero};
		bucket.physicsDamage = bucket.magicDamage = 0;
	}
	SetNeedUpdate();
}

void DPSManager::DoReset() {
	// The guild battle is left out; DoResetGuildData empties it.
	for (const eGameType gameType : {eGameType::Stage, eGameType::PvP, eGameType::Dungeon})
		Find(gameType) = {};
}

void DPSManager::DoResetGuildData() {
	Find(eGameType::GuildRepBattle) = {};
}

// -- For the windows

void DPSManager::SetNeedUpdate() {
	canUpdate = true;
	needUpdate.fill(true);
}

bool DPSManager::IsNeedUpdate(eGameType gameType) const {
	return needUpdate[PlaceOf(gameType)];
}

std::vector<DPSInfo> DPSManager::SetUpdate(eGameType gameType) {
	canUpdate = false;
	needUpdate[PlaceOf(gameType)] = false;
	std::vector<DPSInfo> list = Find(gameType).heroes;
	// Strongest first; heroes with equal damage keep their order in the list.
	std::stable_sort(list.begin(), list.end(),
	                 [](const DPSInfo& a, const DPSInfo& b) { return a.totalDamage > b.totalDamage; });
	return list;
}

void DPSManager::SetShown(bool show) {
	shown = show;
	Preferences::SetInt(shownKey, show);
}

void DPSManager::FixedStep() {
	// Both clocks stand still until SetUpdate has taken the last update, so the 300 seconds count
	// only the time spent waiting for the next one.
	if (GameState::Current().powerSaving || canUpdate)
		return;
	const float step = FrameTime();
	sumTime += step;
	if (sumTime >= 1) {
		sumTime = 0;
		canUpdate = true;
	}
	sumTimeForClearDPS += step;
	if (sumTimeForClearDPS >= 300) {
		sumTimeForClearDPS = 0;
		DoClear(eGameType::Stage);
	}
}

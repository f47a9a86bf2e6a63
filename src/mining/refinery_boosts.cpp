/*
 * Keeps the end of each boost as a time in text and works out what is left from the present time
 * at each call, so nothing has to count down. Both boosts share the same helpers and differ by
 * key. Automatic refining also needs a switch, kept per server in the preferences.
 */
#include "mining/refinery_boosts.h"

#include "data/server_prefab_data.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"

#include <algorithm>

namespace {

constexpr const char* speedUp = "RefinerySpeedUp";
constexpr const char* autoRefine = "AutoRefine";

int64_t GetRemainSecs(const char* key) {
	const std::optional<DateTime> end = Util::TryDateTimeParse(ServerPrefabData::GetString(key));
	return end ? std::max<int64_t>(Util::GetDiffSec(*end, Util::GetNowDateTime()), 0) : 0;
}

void AddMinutes(const char* key, int32_t minutes) {
	// Time left is kept: with 90 seconds to go, 10 minutes more put the end 690 seconds from now.
	ServerPrefabData::SetStringWithGoods(key, Util::GetAddTime(GetRemainSecs(key) + int64_t(minutes) * 60));
}

std::string GetSwitchKey() {
	return Util::GetServerUniqueKey("EnabledAutoRefine");
}

} // namespace

bool Util::IsEnabledSpeedUpRefinener() {
	return GetRemainSecs(speedUp) > 0;
}

int64_t Util::GetRemainSecsOfRefinerySpeedUp() {
	return GetRemainSecs(speedUp);
}

void Util::AddRefinerySpeedUp(int32_t minutes) {
	AddMinutes(speedUp, minutes);
}

bool Util::IsEnabledAutoRefine() {
	return GetRemainSecs(autoRefine) > 0;
}

int64_t Util::GetRemainSecsOfAutoRefine() {
	return GetRemainSecs(autoRefine);
}

void Util::AddAutoRefine(int32_t minutes) {
	AddMinutes(autoRefine, minutes);
	SwitchOnAutoRefineAtFirst();
}

bool Util::IsAutoRefineSwitchedOn() {
	return Preferences::GetInt(GetSwitchKey()) != 0;
}

void Util::SwitchAutoRefine(bool on) {
	Preferences::SetInt(GetSwitchKey(), on ? 1 : 0);
}

void Util::SwitchOnAutoRefineAtFirst() {
	// The default of -1 tells a switch never touched from one set to 0, so the player's own "off"
	// survives further purchases.
	if (Preferences::GetInt(GetSwitchKey(), -1) < 0)
		SwitchAutoRefine(true);
}

void Util::BringBackRefineryBoosts(int64_t ahead) {
	for (const char* key : {speedUp, autoRefine})
		if (const int64_t left = GetRemainSecs(key); left > 0)
			ServerPrefabData::SetStringWithGoods(key, GetAddTime(left - ahead));
}

bool Util::IsAllEnabledAutoRefine() {
	return IsEnabledAutoRefine() && IsAutoRefineSwitchedOn();
}

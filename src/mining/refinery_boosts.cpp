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

} // namespace

bool Util::IsEnabledSpeedUpRefinener() {
	return GetRemainSecs(speedUp) > 0;
}

int64_t Util::GetRemainSecsOfRefinerySpeedUp() {
	return GetRemainSecs(speedUp);
}

void Util::AddRefinerySpeedUp(int32_t minutes) {
	ServerPrefabData::SetString(speedUp, GetAddTime(GetRemainSecs(speedUp) + int64_t(minutes) * 60), true);
}

bool Util::IsEnabledAutoRefine() {
	return GetRemainSecs(autoRefine) > 0;
}

bool Util::IsAllEnabledAutoRefine() {
	return IsEnabledAutoRefine() && Preferences::GetInt(GetServerUniqueKey("EnabledAutoRefine")) != 0;
}

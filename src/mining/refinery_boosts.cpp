#include "mining/refinery_boosts.h"

#include "data/server_prefab_data.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"

#include <algorithm>

namespace {

constexpr const char* speedUp = "RefinerySpeedUp";
constexpr const char* autoRefine = "AutoRefine";

// The key of a boost that is over is emptied.
int64_t GetRemainSecs(const char* key) {
	const std::string end = ServerPrefabData::GetString(key);
	if (end.empty())
		return 0;
	const int64_t left = Util::GetDiffSec(Util::TryDateTimeParse(end).value_or(DateTime()), Util::GetNowDateTime());
	if (left <= 0)
		ServerPrefabData::SetString(key, {}, true);
	return std::max<int64_t>(left, 0);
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

#include "data/ad_delays.h"

#include "data/server_prefab_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"

#include <algorithm>

static int64_t GetRemainSec(std::string_view key) {
	const std::optional<DateTime> end = Util::TryDateTimeParse(ServerPrefabData::GetString(key));
	return end ? std::clamp<int64_t>(Util::GetDiffSec(*end, Util::GetNowDateTime()), 0, Util::secondsBetweenADs) : 0;
}

bool Util::CanShowAD(std::string_view key) {
	return GetRemainSec(key) == 0;
}

float Util::GetProgressForAD(std::string_view key) {
	return 1 - float(GetRemainSec(key)) / float(secondsBetweenADs);
}

std::string Util::GetRemainTimeInfoForSummonAD(std::string_view key) {
	const int64_t left = GetRemainSec(key);
	return left > 0 ? GetRemainTimeInfoShortText(left) : "-";
}

std::string Util::GetDelayTimeInfoForSummonAD(std::string_view key) {
	return Format(Locale::Text("{0} 후에 광고 시청이 가능합니다."), GetRemainTimeInfoForSummonAD(key));
}

void Util::SetADDelay(std::string_view key) {
	ServerPrefabData::SetString(key, GetAddTime(secondsBetweenADs), true);
}

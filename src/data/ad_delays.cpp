/*
 * Two kinds of wait between adverts are kept here: one under a key of each feature, stored as the
 * time it ends, and one for all features, stored as the time of the last advert. Each kind has a
 * helper that turns it into seconds left, and the checks, progress values and texts are built on
 * that number. WatchAD combines the common wait with the skip tickets.
 */
#include "data/ad_delays.h"

#include "data/server_prefab_data.h"
#include "data/user_data.h"
#include "data/wrong_clock.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"

// -- of a feature

static int64_t GetRemainSec(std::string_view key) {
	return Util::GetSecUntil(ServerPrefabData::GetString(key), Util::secondsBetweenADs);
}

bool Util::CanShowAD(std::string_view key) {
	return GetRemainSec(key) == 0;
}

float Util::GetProgressForAD(std::string_view key) {
	// The casts matter, since whole-number division would give 0 until the full wait is left. With
	// 450 of 1800 seconds left this is 1 - 0.25 = 0.75.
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
	ServerPrefabData::SetStringWithGoods(key, GetAddTime(secondsBetweenADs));
}

// -- of all

static std::string GetDelayKey() {
	return Util::GetServerUniqueKey("ADDelay");
}

static int64_t GetRemainSecOfADDelay() {
	const std::string last = Preferences::GetText(GetDelayKey());
	// Stored text that does not parse as a time counts as no wait.
	return Util::TryDateTimeParse(last)
	           ? Util::GetSecUntil(Util::GetAddTime(last, Util::secondsAfterAD), Util::secondsAfterAD)
	           : 0;
}

bool Util::CanShowAD() {
	return GetRemainSecOfADDelay() == 0;
}

float Util::GetADDelayProgress() {
	return 1 - float(GetRemainSecOfADDelay()) / float(secondsAfterAD);
}

std::string Util::GetRemainTimeShortInfoForADDelay() {
	return GetRemainTimeInfoShortText(GetRemainSecOfADDelay());
}

std::string Util::GetRemainTimeInfoForADDelay() {
	return Format(Locale::Text("{0} 후에 광고 시청이 가능 합니다."), GetRemainTimeInfoText(GetRemainSecOfADDelay()));
}

void Util::SetADDelay() {
	Preferences::SetText(GetDelayKey(), Now());
}

bool Util::WatchAD(UserData& player) {
	// The ticket is tried first; if one is taken, the common wait is neither checked nor started.
	if (player.ConsumeAsset(eAssetType::AdSkipTicket, 1))
		return true;
	if (!CanShowAD())
		return false;
	SetADDelay();
	return true;
}

/*
 * Decides when the player is challenged, keeps count of the wrong answers and turns many of them
 * into a wait. The times of the last challenge and the last mistake lie in the device's
 * preferences; the count, the two alarm ends and the rebirth place lie in the player's key/value
 * list. The two `Take...` methods write this state, and `IsMacroCheckNeeded` and `GetMacroDelay`
 * read it. `SetRebirthPos` works apart from them and ends in a flag of the save.
 */
#include "data/macro_check.h"

#include "data/server_prefab_data.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/packed_text.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"

#include <algorithm>

namespace {

constexpr const char* mistakes = "MacroMismatchCount";
constexpr const char* shortAlarm = "ShortMacroAlertFinishDate";
constexpr const char* longAlarm = "MacroAlertFinishDate";
constexpr const char* rebirthPlace = "RibirthPos"; // a text, and how often in a row it was the same
constexpr const char* rebirthTime = "RibirthPosTime";
constexpr const char* lastMistake = "MacroConfirmMismatchDate";

std::string LastCheckKey() {
	return Util::GetServerUniqueKey("LastMacroCheckedDateV2");
}

constexpr int64_t hour = 3600;

// Seconds since then; nothing for a text without a time.
std::optional<int64_t> GetAge(const std::string& date) {
	const std::optional<DateTime> time = Util::TryDateTimeParse(date);
	return time ? std::optional(Util::GetDiffSec(Util::GetNowDateTime(), *time)) : std::nullopt;
}

std::optional<int64_t> GetAgeOfLastCheck() {
	std::string date;
	// A stored text that cannot be unpacked leaves `date` empty, so it counts as no challenge at
	// all.
	Log::Guard(
	    [&] {
		    if (const std::string packed = Preferences::GetText(LastCheckKey()); !packed.empty())
			    date = ExtensionMethods::ToUnZip(packed);
	    },
	    [] { return "the time of the last challenge"; });
	return GetAge(date);
}

// Whether an end that was set has come; it is forgotten then.
enum class Alarm { None, Running, Over };
// A negative age means that the end is still ahead: one set for five hours from now has the age
// -18000 and is `Running`. Asking also wipes an end that has passed, so the caller has to act on
// `Over` at once.
Alarm GetAlarm(const char* key) {
	const std::optional<int64_t> age = GetAge(ServerPrefabData::GetString(key));
	if (!age)
		return Alarm::None;
	if (*age < 0 && *age >= -24 * hour) // one further ahead was set by a clock that was wrong
		return Alarm::Running;
	ServerPrefabData::SetString(key, "", true);
	return Alarm::Over;
}

} // namespace

// The order of the tests matters. A mistake in the last three hours asks again even right after a
// correct answer, because that answer does not clear `lastMistake`. A missing date gets the limit
// itself as its age and so counts as long ago.
bool Util::IsMacroCheckNeeded(const UserData& player) {
	constexpr int32_t firstStage = 201;
	constexpr int64_t strictFor = 180 * 60, trustedFor = 31 * 60;
	if (player.GetRealMaxStage(eStageMode::Forest) < firstStage)
		return false;
	if (GetAge(Preferences::GetText(lastMistake)).value_or(strictFor) < strictFor)
		return true;
	if (GetAgeOfLastCheck().value_or(trustedFor) < trustedFor)
		return false;
	return Game::Current().random.Range(0, 4) == 3;
}

void Util::SetMacroCheckedDate() {
	Preferences::SetText(LastCheckKey(), ExtensionMethods::ToZip(Now()));
}

void Util::TakeRightMacroAnswer() {
	SetMacroCheckedDate();
	// While the long alarm runs, right answers don't lower the count. Once it is over, the first
	// one clears the count; without a long alarm each takes off one, unless the short alarm still
	// runs.
	switch (GetAlarm(longAlarm)) {
	case Alarm::Running:
		return;
	case Alarm::Over:
		return ServerPrefabData::SetInt(mistakes, 0);
	case Alarm::None:
		if (GetAlarm(shortAlarm) != Alarm::Running)
			ServerPrefabData::SetInt(mistakes, std::clamp(ServerPrefabData::GetInt(mistakes) - 1, 0, 9999));
	}
}

void Util::TakeWrongMacroAnswer() {
	const int32_t before = ServerPrefabData::GetInt(mistakes);
	Preferences::SetText(lastMistake, Now());
	ServerPrefabData::SetInt(mistakes, before + 1);
	ServerPrefabData::SetString(shortAlarm, GetAddTime(5 * hour), true);
	// `before` excludes this mistake, so the fourth is the first to start the long alarm.
	if (before > 2)
		ServerPrefabData::SetString(longAlarm, GetAddTime(24 * hour), true);
}

int32_t Util::GetMacroDelay() {
	// Whole steps of three mistakes: 4 give 30 seconds, 7 give 60, and from 27 on it stays at 270.
	return GetAlarm(longAlarm) == Alarm::Running ? 30 * std::clamp(ServerPrefabData::GetInt(mistakes) / 3, 1, 9) : 0;
}

void Util::SetRebirthPos(UserData& player, Vector2 place) {
	constexpr int64_t halfDay = 12 * 3600 + 1;
	constexpr int32_t suspicious = 3;
	if (place == Vector2())
		return;
	const std::string before = ServerPrefabData::GetString(rebirthPlace);
	const std::string now = Format("({0:F2}, {1:F2})", place.x, place.y);
	ServerPrefabData::SetString(rebirthPlace, now, true);
	if (before.empty())
		return;
	const int32_t count = ServerPrefabData::GetInt(rebirthPlace);
	// Compared as text with two decimals, so tiny differences still count as the same point. From
	// a count of 0, the first touch only stores the place and the fourth at that point reaches 3
	// and sets the mark.
	if (before == now) {
		ServerPrefabData::SetInt(rebirthPlace, count + 1);
		ServerPrefabData::SetString(rebirthTime, Now(), true);
		if (count + 1 >= suspicious)
			player.userSaveData.needToCheckMacroByDetector = true;
	} else if (GetAge(ServerPrefabData::GetString(rebirthTime)).value_or(0) >= halfDay) {
		// Another place lowers the count only when the last repeat is half a day old, and then by
		// one each time. The old count decides about the mark: 3 becomes 2 and clears it, 5
		// becomes 4 and leaves it.
		ServerPrefabData::SetInt(rebirthPlace, std::clamp(count - 1, 0, 10));
		if (count <= suspicious)
			player.userSaveData.needToCheckMacroByDetector = false;
	}
}

/*
 * Keeps the server's time and does the game's arithmetic with dates. ServerClock::Set pairs a
 * server time with the tick count, and Now adds the ticks passed since; the functions that need
 * the present take it from there. Times travel as texts of 19 characters: TryDateTimeParse reads
 * them, ToTimeText writes them, and the GetAdd functions end in Sum. Spans are seconds, which
 * GetRemainTimeInfo splits into units for the functions that word them.
 */
#include "foundation/time.h"

#include "engine/game.h"
#include "engine/log.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/system_popup.h"

#include <algorithm>
#include <limits>

using namespace std::chrono;

namespace {

// The bounds keep the year within the four digits that ToTimeText writes.
constexpr DateTime firstTime = sys_days(year(1) / January / 1);
constexpr DateTime lastTime = sys_days(year(9999) / December / 31) + days(1) - seconds(1);

std::string_view Trim(std::string_view text) {
	constexpr std::string_view blanks = " \t\r\n\v\f";
	const size_t first = text.find_first_not_of(blanks);
	// Without this a blank text would call substr with npos, which throws.
	if (first == text.npos)
		return {};
	return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

// The number that the text has at this place, or -1.
int ReadDigits(std::string_view text, size_t from, size_t count) {
	int number = 0;
	// A sign is no digit either, so a negative result can only mean a failure.
	for (const char digit : text.substr(from, count)) {
		if (digit < '0' || digit > '9')
			return -1;
		number = number * 10 + digit - '0';
	}
	return number;
}

void WriteDigits(std::string& text, size_t from, size_t count, unsigned number) {
	// Fills from the right and pads with zeros: 7 in two places gives "07".
	for (size_t i = from + count; i-- > from; number /= 10)
		text[i] = char('0' + number % 10);
}

hh_mm_ss<seconds> TimeOfDay(DateTime time) {
	// floor goes to the earlier midnight, so the time of day is not negative before 1970 either.
	return hh_mm_ss(time - floor<days>(time));
}

std::string Sum(DateTime time, int64_t sec) {
	constexpr int64_t most = (lastTime - firstTime).count();
	// The inner clamp keeps the addition from overflowing, the outer one keeps the result within
	// the years 1 to 9999.
	return Util::ToTimeText(std::clamp(time + seconds(std::clamp(sec, -most, most)), firstTime, lastTime));
}

int64_t FloorDivide(int64_t number, int64_t by) {
	// Plain division rounds towards zero. Here -1 by 3600 gives -1, not 0.
	return number / by - (number % by < 0);
}

// Takes the whole units out of the seconds; nothing when there are none.
int64_t TakeUnits(int64_t& seconds, int64_t length) {
	// A negative span is not reduced: -1 second gives -1 for days, hours, minutes and seconds
	// alike. The texts look for a unit of at least 1, so they show such a span as "-".
	const int64_t units = FloorDivide(seconds, length);
	if (units > 0)
		seconds -= units * length;
	return units;
}

std::string Unit(int64_t number, std::string_view word) {
	return std::to_string(number) + Locale::Text(word);
}

// Which units stand beside the largest one.
enum class Second { Never, BesideOne, Always, NotOfMinutes };

std::string DurationText(int64_t seconds, Second second) {
	const RemainTimeInfo info = Util::GetRemainTimeInfo(seconds);
	// The empty fifth entry lets the loop look one past the seconds.
	const std::pair<int64_t, std::string_view> units[] = {
	    {info.day, "일"}, {info.hour, "시"}, {info.min, "분"}, {info.sec, "초"}, {0, ""}};
	for (size_t i = 0; i < 4; i++) {
		const auto& [number, word] = units[i];
		if (number < 1)
			continue;
		const auto& [nextNumber, nextWord] = units[i + 1];
		// Only the directly following unit can stand beside the first: one day and five minutes
		// shows just the day, as its hours are 0. With BesideOne, 90000 seconds show a day and an
		// hour, but two days and an hour show only the days. NotOfMinutes stops at i < 2, so
		// minutes stand without their seconds.
		const bool both = nextNumber > 0 && ((second == Second::BesideOne && number == 1) || second == Second::Always ||
		                                     (second == Second::NotOfMinutes && i < 2));
		return both ? Unit(number, word) + " " + Unit(nextNumber, nextWord) : Unit(number, word);
	}
	return "-";
}

std::string DaysAgo(int64_t days) {
	// Anything longer reads as 7 days.
	return Format(Locale::Text("{0}일 전"), std::min<int64_t>(days, 7));
}

bool JustNow(const RemainTimeInfo& passed) {
	// Does not look at the days, so callers have to deal with those first.
	return passed.hour < 1 && passed.min < 21;
}

} // namespace

ServerClock& ServerClock::Current() {
	return Game::Current().Slot<ServerClock>();
}

void ServerClock::Set(DateTime newServerTime) {
	serverTime = newServerTime;
	// Taken together with the time, as Now counts from this tick.
	ticks = Game::Current().clock.Ticks();
}

DateTime ServerClock::Now() const {
	// The division drops the started second.
	return serverTime + seconds((Game::Current().clock.Ticks() - ticks) / Clock::ticksPerSecond);
}

std::string Util::Now() {
	return ToTimeText(GetNowDateTime());
}

DateTime Util::GetNowDateTime() {
	return ServerClock::Current().Now();
}

int32_t Util::GetNowMonth() {
	return int32_t(unsigned(year_month_day(floor<days>(GetNowDateTime())).month()));
}

int32_t Util::GetNowHour() {
	return int32_t(TimeOfDay(GetNowDateTime()).hours().count());
}

int32_t Util::GetNowMin() {
	return int32_t(TimeOfDay(GetNowDateTime()).minutes().count());
}

DateTime Util::DateTimeParse(std::string_view text) {
	// The result is a time in every case. A text that cannot be read is logged and raises a
	// critical popup, a blank one passes quietly, and both give the game clock's UTC time instead
	// of the server's.
	if (const auto time = TryDateTimeParse(text))
		return *time;
	if (const std::string_view trimmed = Trim(text); !trimmed.empty()) {
		Log::Error("Invalid DateTime format: " + std::string(trimmed));
		SystemPopupNeeded()({eSystemPopupType::CriticalError});
	}
	return DateTime(seconds(Game::Current().clock.UtcSeconds()));
}

void Util::DropUnreadableTime(std::string& text) {
	// An emptied text later counts as no time: GetDiffSec gives 0 for it and DateTimeParse raises
	// no popup.
	if (!TryDateTimeParse(text))
		text.clear();
}

std::optional<DateTime> Util::TryDateTimeParse(std::string_view text) {
	text = Trim(text);
	// Old times have points in the time of day.
	const auto isColon = [&](size_t at) { return text[at] == ':' || text[at] == '.'; };
	// The length comes first, since the other tests index into the text.
	if (text.size() != 19 || text[4] != '-' || text[7] != '-' || text[10] != ' ' || !isColon(13) || !isColon(16))
		return {};
	const int yearNumber = ReadDigits(text, 0, 4);
	const int monthNumber = ReadDigits(text, 5, 2);
	const int dayNumber = ReadDigits(text, 8, 2);
	const int hour = ReadDigits(text, 11, 2);
	const int minute = ReadDigits(text, 14, 2);
	const int second = ReadDigits(text, 17, 2);
	// Also catches the -1 of ReadDigits before a date is built from it. Days such as February 30
	// are left to ok().
	if (yearNumber < 1 || monthNumber < 1 || dayNumber < 1)
		return {};
	const year_month_day date = year(yearNumber) / monthNumber / dayNumber;
	if (!date.ok())
		return {};
	// Midnight at the end of a day becomes its last second: "2024-01-31 24:00:00" reads as
	// 23:59:59 on the 31st. This has to come before the test that refuses hours above 23.
	if (hour == 24 && minute == 0 && second == 0)
		return sys_days(date) + days(1) - seconds(1);
	if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
		return {};
	return sys_days(date) + hours(hour) + minutes(minute) + seconds(second);
}

std::string Util::ToTimeText(DateTime time) {
	const year_month_day date(floor<days>(time));
	const hh_mm_ss<seconds> clock = TimeOfDay(time);
	// The pattern brings the separators; only the digits are overwritten. With its fixed width the
	// result can be read back by TryDateTimeParse.
	std::string text = "0000-00-00 00:00:00";
	WriteDigits(text, 0, 4, unsigned(int(date.year())));
	WriteDigits(text, 5, 2, unsigned(date.month()));
	WriteDigits(text, 8, 2, unsigned(date.day()));
	WriteDigits(text, 11, 2, unsigned(clock.hours().count()));
	WriteDigits(text, 14, 2, unsigned(clock.minutes().count()));
	WriteDigits(text, 17, 2, unsigned(clock.seconds().count()));
	return text;
}

std::string Util::GetAddTime(int64_t sec) {
	return Sum(GetNowDateTime(), sec);
}

std::string Util::GetAddTime(std::string_view baseTime, int64_t sec) {
	return Sum(DateTimeParse(baseTime), sec);
}

std::string Util::GetAddDayTime(int32_t plusDay) {
	// Widened before multiplying, as 32 bits would overflow from 24856 days on.
	return GetAddTime(int64_t(plusDay) * 86400);
}

std::string Util::GetAddDayTime(std::string_view baseTime, int32_t plusDay) {
	return GetAddTime(baseTime, int64_t(plusDay) * 86400);
}

std::string Util::GetAddHourTime(std::string_view time, int32_t plusHour) {
	return GetAddTime(time, int64_t(plusHour) * 3600);
}

std::string Util::GetAddMinTime(int32_t plusMin) {
	return GetAddTime(int64_t(plusMin) * 60);
}

std::string Util::GetAddMinTime(std::string_view time, int32_t plusMin) {
	return GetAddTime(time, int64_t(plusMin) * 60);
}

std::string Util::GetAddSecTime(int32_t plusSec) {
	return GetAddTime(plusSec);
}

std::string Util::GetAddSecTime(std::string_view time, int32_t plusSec) {
	return GetAddTime(time, plusSec);
}

std::string Util::NowOnTime(int32_t plusDay) {
	// Keeps the date's 10 characters and sets midnight, so plusDay 1 gives the start of tomorrow.
	return GetAddDayTime(plusDay).substr(0, 10) + " 00:00:00";
}

int32_t Util::GetDiffDay(std::string_view currentTime, std::string_view pastTime) {
	// Counts full spans of 24 hours, not dates: from 23:00 to 01:00 the next day is 0.
	return int32_t(GetDiffSec(currentTime, pastTime) / 86400);
}

int32_t Util::GetDiffHour(std::string_view currentTime, std::string_view pastTime) {
	return int32_t(GetDiffSec(currentTime, pastTime) / 3600);
}

int32_t Util::GetDiffMin(std::string_view currentTime, std::string_view pastTime) {
	// Parses without the popup that GetDiffSec could raise; a time that cannot be read gives 0.
	const auto current = TryDateTimeParse(currentTime), past = TryDateTimeParse(pastTime);
	if (!current || !past)
		return 0;
	constexpr int64_t most = std::numeric_limits<int32_t>::max();
	// Minutes between the years 1 and 9999 can pass 5 billion, more than 32 bits hold.
	return int32_t(std::clamp(GetDiffSec(*current, *past) / 60, -most, most));
}

int64_t Util::GetDiffSec(std::string_view currentTime, std::string_view pastTime) {
	// Without this an empty text would be parsed as the present time.
	if (currentTime.empty() || pastTime.empty())
		return 0;
	return GetDiffSec(DateTimeParse(currentTime), DateTimeParse(pastTime));
}

int64_t Util::GetDiffSec(DateTime currentTime, DateTime pastTime) {
	return (currentTime - pastTime).count();
}

RemainTimeInfo Util::GetRemainTimeInfo(int64_t seconds) {
	RemainTimeInfo info;
	// Each call leaves its rest to the next, so the order matters: 93784 seconds give 1 day, 2
	// hours, 3 minutes and 4 seconds.
	info.day = TakeUnits(seconds, 86400);
	info.hour = TakeUnits(seconds, 3600);
	info.min = TakeUnits(seconds, 60);
	info.sec = seconds;
	return info;
}

RemainTimeInfo Util::GetRemainTimeMinInfo(int64_t seconds) {
	RemainTimeInfo info;
	// Minutes may pass 59 here: 3725 seconds give 62 minutes and 5 seconds.
	info.min = TakeUnits(seconds, 60);
	info.sec = seconds;
	return info;
}

std::string Util::GetRemainTimeInfoText(int64_t seconds) {
	return DurationText(seconds, Second::BesideOne);
}

std::string Util::GetRemainTimeInfoTextType2(int64_t seconds) {
	return DurationText(seconds, Second::Always);
}

std::string Util::GetRemainTimeInfoTextType3(int64_t seconds) {
	return DurationText(seconds, Second::NotOfMinutes);
}

std::string Util::GetRemainTimeInfoShortText(int64_t seconds) {
	return DurationText(seconds, Second::Never);
}

std::string Util::GetRemainTimeInfoShortText2(int64_t seconds, bool showDash) {
	const RemainTimeInfo info = GetRemainTimeInfo(seconds);
	const std::pair<int64_t, char> units[] = {{info.day, 'd'}, {info.hour, 'h'}, {info.min, 'm'}, {info.sec, 's'}};
	// Shows the largest unit alone, with letters that are not translated: 90000 seconds give "1d".
	for (const auto& [number, letter] : units)
		if (number >= 1)
			return std::to_string(number) + letter;
	return showDash ? "-" : "";
}

std::string Util::GetRecentlyConnectTime(std::string_view time) {
	const RemainTimeInfo passed = GetRemainTimeInfo(GetDiffSec(Now(), time));
	// Days are full 24 hours since that time, so the last text below can also stand for yesterday
	// evening. An empty time counts as 0 seconds and reads as online.
	if (passed.day >= 2)
		return DaysAgo(passed.day);
	if (passed.day == 1)
		return Locale::Text("어제");
	return Locale::Text(JustNow(passed) ? "온라인" : "오늘");
}

std::string Util::GetRecentlyTime(std::string_view time) {
	const RemainTimeInfo passed = GetRemainTimeInfo(GetDiffSec(Now(), time));
	if (passed.day >= 1)
		return DaysAgo(passed.day);
	if (passed.hour >= 1)
		return Format(Locale::Text("{0}시간 전"), passed.hour);
	// JustNow covers the first 20 minutes, so the minutes shown run from 21 to 59.
	return JustNow(passed) ? Locale::Text("방금") : Format(Locale::Text("{0}분 전"), passed.min);
}

std::string Util::GetTimeLeft(std::string_view endTime) {
	const int64_t seconds = GetDiffSec(endTime, Now());
	const int64_t hours = seconds / 3600;
	if (seconds < 1)
		return "-";
	// Steps for the time left: "48h" from 24 hours on, however many there are, "24h" from 12 and
	// "12h" from 6. Below that the full hours show, so 3 and a half give "~3h", and less than 2
	// gives "1h~".
	if (hours >= 24)
		return "48h";
	if (hours >= 6)
		return hours >= 12 ? "24h" : "12h";
	return hours >= 2 ? '~' + std::to_string(hours) + 'h' : "1h~";
}

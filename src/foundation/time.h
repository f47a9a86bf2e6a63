#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A point in time as the server counts it, exact to the second. Records hold it as the text "yyyy-MM-dd HH:mm:ss".
using DateTime = std::chrono::sys_seconds;

// The server's time: what the server said last, and the steady time since. The link sets it, and so do tests.
class ServerClock {
public:
	static ServerClock& Current();

	void Set(DateTime newServerTime);
	DateTime Now() const;

private:
	DateTime serverTime{};
	int64_t ticks = 0;
};

// A duration in whole units. Of a negative one every unit is rounded down by itself, which all texts show as "-".
struct RemainTimeInfo {
	int64_t day = 0;
	int64_t hour = 0;
	int64_t min = 0;
	int64_t sec = 0;
};

namespace Util {

// -- now

std::string Now();
DateTime GetNowDateTime();
int32_t GetNowMonth();
int32_t GetNowHour();
int32_t GetNowMin();

// -- texts

// Reads one of the game's own times. An unreadable one opens the popup that ends the game; the device's time stands in
// for it, as it does for an empty text.
DateTime DateTimeParse(std::string_view text);
// Reads a time that came from outside.
std::optional<DateTime> TryDateTimeParse(std::string_view text);
std::string ToTimeText(DateTime time);
// Empties one from outside that cannot be read.
void DropUnreadableTime(std::string& text);

// -- sums; the results stay within the years 1 to 9999

std::string GetAddTime(int64_t sec);
std::string GetAddTime(std::string_view baseTime, int64_t sec);
std::string GetAddDayTime(int32_t plusDay);
std::string GetAddDayTime(std::string_view baseTime, int32_t plusDay);
std::string GetAddHourTime(std::string_view time, int32_t plusHour);
std::string GetAddMinTime(int32_t plusMin);
std::string GetAddMinTime(std::string_view time, int32_t plusMin);
std::string GetAddSecTime(int32_t plusSec);
std::string GetAddSecTime(std::string_view time, int32_t plusSec);
// The start of the day that many days from now.
std::string NowOnTime(int32_t plusDay);

// -- differences, cut off toward zero; 0 when a text is empty

int32_t GetDiffDay(std::string_view currentTime, std::string_view pastTime);
int32_t GetDiffHour(std::string_view currentTime, std::string_view pastTime);
int32_t GetDiffMin(std::string_view currentTime, std::string_view pastTime);
int64_t GetDiffSec(std::string_view currentTime, std::string_view pastTime);
int64_t GetDiffSec(DateTime currentTime, DateTime pastTime);

// -- durations

RemainTimeInfo GetRemainTimeInfo(int64_t seconds);
// Minutes and seconds alone; the minutes may exceed 59.
RemainTimeInfo GetRemainTimeMinInfo(int64_t seconds);

// "1d 5h", "3d", "1m 20s", "40s": the second unit shows only beside a single first one.
std::string GetRemainTimeInfoText(int64_t seconds);
// "3d 5h", "2m 20s": always the two largest units.
std::string GetRemainTimeInfoTextType2(int64_t seconds);
// The same, but minutes stand alone.
std::string GetRemainTimeInfoTextType3(int64_t seconds);
// The largest unit alone.
std::string GetRemainTimeInfoShortText(int64_t seconds);
// The largest unit alone, with Latin letters in every language.
std::string GetRemainTimeInfoShortText2(int64_t seconds, bool showDash);

// How long something is still offered, in coarse steps: "48h", "24h", "12h", "~3h", "1h~", "-" when it is over.
std::string GetTimeLeft(std::string_view endTime);

// -- how long ago; nothing is older than 7 days

// "온라인", "오늘", "어제", "3일 전"
std::string GetRecentlyConnectTime(std::string_view time);
// "방금", "40분 전", "5시간 전", "3일 전"
std::string GetRecentlyTime(std::string_view time);

} // namespace Util

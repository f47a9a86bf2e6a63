/*
 * Derives how much of the day has passed from the seconds left to the next midnight: at 18:00
 * these are 21600, a share of 0.75.
 */
#include "foundation/day.h"

#include "foundation/time.h"

using namespace std::chrono;

int64_t Util::GetSecToMidnight() {
	const DateTime now = GetNowDateTime();
	return GetDiffSec(floor<days>(now) + days(1), now);
}

float Util::GetPassedShareOfDay() {
	return 1 - float(GetSecToMidnight()) / 86400;
}

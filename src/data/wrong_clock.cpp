/*
 * Judges noted times against the current clock; an end further off than can be counts as over.
 */
#include "data/wrong_clock.h"

#include "foundation/time.h"

int64_t Util::GetSecUntil(const std::string& end, int64_t longest) {
	const std::optional<DateTime> time = TryDateTimeParse(end);
	const int64_t left = time ? GetDiffSec(*time, GetNowDateTime()) : 0;
	return left > 0 && left <= longest ? left : 0;
}

bool Util::IsLaterDay(const std::string& noted) {
	const std::optional<DateTime> day = TryDateTimeParse(noted);
	const DateTime today = std::chrono::floor<std::chrono::days>(GetNowDateTime());
	// With today the 10th, midnights of the 10th and 11th give false, unreadable notes true.
	return !day || *day < today || *day > today + std::chrono::days(1);
}

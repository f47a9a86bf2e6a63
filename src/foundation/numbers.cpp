/*
 * Turns floating-point numbers into whole ones without the undefined cast of a value beyond 64
 * bits: each conversion checks the range first and then rounds through ToWhole, and the text
 * helpers below read and print whole numbers.
 */
#include "foundation/numbers.h"

#include "foundation/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

constexpr double end = 9223372036854775808.0; // the first number above 64 bits

// Not-a-number fails both comparisons and so does not fit.
bool Fits(double value) {
	return value >= -end && value < end;
}

} // namespace

int64_t Util::ToWhole(double value) {
	if (Fits(value))
		return int64_t(std::nearbyint(value));
	return value > 0 ? INT64_MAX : value < 0 ? INT64_MIN : 0;
}

int64_t Util::ToLong(float val) {
	return Fits(val) ? ToWhole(val) : INT64_MAX;
}

int64_t Util::ToLong(double val) {
	return Fits(val) ? ToWhole(val) : 0;
}

int64_t Util::ToLongMulti(int64_t val, float f) {
	return ToWhole(std::trunc(float(val) * f));
}

float Util::Power(float base, float exponent) {
	return float(std::pow(double(base), double(exponent)));
}

int32_t Util::ToWeight(float rate) {
	// Not-a-number and negative rates give 0; 0.25 gives 2500.
	return std::max(ToWhole<int32_t>(rate * 10000), 0);
}

bool Util::IsInteger(std::string_view v) {
	int32_t number;
	const auto [end, error] = std::from_chars(v.data(), v.data() + v.size(), number);
	return error == std::errc() && end == v.data() + v.size();
}

std::string Util::GetNumberFormat(int64_t number) {
	return Format("{0:n0}", number);
}

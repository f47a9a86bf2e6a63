#pragma once

#include <concepts>
#include <cstdint>
#include <limits>
#include <string>

namespace Util {

// The one way from a float to a whole number: the nearest, halves to the even one. Beyond the range it gives the end
// of the range, and 0 for not-a-number. For a number cut off or rounded down, pass std::trunc or std::floor of it.
int64_t ToWhole(double value);

// The larger of value and min, then the smaller of that and max: with crossed ends max wins.
constexpr int64_t Clamp(int64_t val, int64_t min, int64_t max) {
	const int64_t raised = val < min ? min : val;
	return raised > max ? max : raised;
}

template<std::signed_integral T>
T ToWhole(double value) {
	return T(Clamp(ToWhole(value), std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}

} // namespace Util

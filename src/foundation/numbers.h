#pragma once

#include <concepts>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

namespace Util {

// The larger of value and min, then the smaller of that and max: with crossed ends max wins.
constexpr int64_t Clamp(int64_t val, int64_t min, int64_t max) {
	const int64_t raised = val < min ? min : val;
	return raised > max ? max : raised;
}

// The sum of two amounts, held to the range: nobody gets poor by earning too much.
constexpr int64_t SaturatedAdd(int64_t a, int64_t b) {
	int64_t sum = 0;
	if (__builtin_add_overflow(a, b, &sum))
		return a < 0 ? std::numeric_limits<int64_t>::min() : std::numeric_limits<int64_t>::max();
	return sum;
}

constexpr int64_t SaturatedMultiply(int64_t a, int64_t b) {
	int64_t product = 0;
	if (__builtin_mul_overflow(a, b, &product))
		return (a < 0) != (b < 0) ? std::numeric_limits<int64_t>::min() : std::numeric_limits<int64_t>::max();
	return product;
}

// The one way from a float to a whole number: the nearest, halves to the even one. Beyond the range it gives the end
// of the range, and 0 for not-a-number. For a number cut off or rounded down, pass std::trunc or std::floor of it.
int64_t ToWhole(double value);
template<std::signed_integral T>
T ToWhole(double value) {
	return T(Clamp(ToWhole(value), std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}

// Stats, prices and damage round like ToWhole, but have ends of their own: whatever is out of range or not a number
// gives the largest value here, and 0 for a double.
int64_t ToLong(float val);
int64_t ToLong(double val);
template<std::integral T>
constexpr int64_t ToLong(T val) {
	return val;
}
// The product in single precision, cut off toward zero.
int64_t ToLongMulti(int64_t val, float f);
// Computed in double precision: that gives the same last digits everywhere.
float Power(float base, float exponent);
// A chance as a weight out of 10,000.
int32_t ToWeight(float rate);

// Whether a decimal number's text reads as a 32-bit integer; "5.0" does not.
bool IsInteger(std::string_view v);

// "1,234,567"
std::string GetNumberFormat(int64_t number);

} // namespace Util

#include "foundation/numbers.h"

#include <cmath>

int64_t Util::ToWhole(double value) {
	constexpr double end = 9223372036854775808.0;
	if (std::isnan(value))
		return 0;
	if (value >= end)
		return INT64_MAX;
	return value < -end ? INT64_MIN : int64_t(std::nearbyint(value));
}

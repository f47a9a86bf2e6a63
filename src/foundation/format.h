#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

class Bi;

// One value that a pattern shows.
class FormatArgument {
public:
	template<class T>
	requires(std::is_integral_v<T> || std::is_enum_v<T>) FormatArgument(T value) : kind(Whole), whole(int64_t(value)) {}
	FormatArgument(bool value) : kind(Text), text(value ? "True" : "False") {}
	FormatArgument(float value) : kind(Real), real(value) {}
	FormatArgument(double value) : kind(Long), real(value) {}
	FormatArgument(std::string_view value) : kind(Text), text(value) {}
	FormatArgument(const std::string& value) : kind(Text), text(value) {}
	FormatArgument(const char* value) : kind(Text), text(value) {}
	FormatArgument(const Bi& value) : kind(Amount), amount(&value) {}

	void Write(std::string& out, char form, int digits) const;

private:
	enum { Whole, Real, Long, Text, Amount } kind;
	union {
		int64_t whole;
		double real;
		std::string_view text;
		const Bi* amount;
	};
};

std::string FormatList(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

// Fills the places "{0}", "{1}" of a pattern. "{0:n0}" groups the digits, "{0:F2}" gives two decimals, "{0:D2}" two
// digits at least. A place without an argument stays as written, so a bad translation shows and breaks nothing.
template<class... T>
std::string Format(std::string_view pattern, const T&... arguments) {
	return FormatList(pattern, {arguments...});
}

namespace Util {

// The decimals asked for, halves away from zero, and never "-0"; `grouped` puts a comma between thousands.
std::string DecimalText(float value, int decimals, bool grouped = false);
std::string DecimalText(double value, int decimals, bool grouped = false);

} // namespace Util

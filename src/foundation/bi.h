#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

struct BigNumber;

// Every integer type; a flag is no number.
template<class T>
concept WholeNumber = std::integral<T> && !std::same_as<T, bool>;

// An amount of any size: gold, prices, rewards and their factors. It counts exactly up to 675 digits, and throws a
// std::exception instead of leaving that range. What fits 64 bits costs hardly more than a plain integer.
class Bi {
public:
	Bi() = default;
	template<WholeNumber T>
	Bi(T value) : low(int64_t(value)) {
		if (std::unsigned_integral<T> && low < 0)
			MakeUnsigned();
	}
	explicit Bi(std::string_view decimal) { SetV(decimal); }

	Bi(const Bi& other) : low(other.low), big(other.big ? Copy(other.big) : nullptr) {}
	Bi(Bi&& other) noexcept : low(other.low), big(other.big) { other.big = nullptr; }
	Bi& operator=(Bi other) noexcept {
		low = other.low;
		const BigNumber* mine = big;
		big = other.big;
		other.big = mine;
		return *this;
	}
	~Bi() {
		if (big)
			Free(big);
	}

	// Replaces the value with what the text says; a text that is no number leaves it as it was.
	void SetV(std::string_view text, int radix = 10);
	std::string ToString(int radix = 10) const;

	// The low bits alone, whatever the value.
	int32_t ToInt() const { return int32_t(low); }
	int64_t ToLong() const { return low; }
	// The value held to a range, for records that come from outside.
	template<WholeNumber T>
	T Clamp(T min, T max) const {
		return *this < min ? min : *this > max ? max : T(low);
	}

	int32_t GetHashCode() const;

	friend Bi operator+(const Bi& a, const Bi& b) {
		int64_t sum;
		return a.big || b.big || __builtin_add_overflow(a.low, b.low, &sum) ? AddBig(a, b) : Bi(sum);
	}
	friend Bi operator-(const Bi& a, const Bi& b) {
		int64_t difference;
		return a.big || b.big || __builtin_sub_overflow(a.low, b.low, &difference) ? SubtractBig(a, b) : Bi(difference);
	}
	friend Bi operator*(const Bi& a, const Bi& b) {
		int64_t product;
		return a.big || b.big || __builtin_mul_overflow(a.low, b.low, &product) ? MultiplyBig(a, b) : Bi(product);
	}
	// For rates such as a tax of 5 %. Amounts of two digits take the rate with one decimal, larger ones with two.
	template<std::same_as<float> T>
	friend Bi operator*(const Bi& amount, T rate) {
		return amount.MultiplyRate(rate);
	}
	// Cut off toward zero; the remainder has the sign of the dividend. Division by zero gives 0, and leaves 0.
	friend Bi operator/(Bi a, const Bi& b) {
		a.DivideBy(b);
		return a;
	}
	friend Bi operator%(Bi a, const Bi& b) { return a.DivideBy(b); }
	Bi operator-() const;

	Bi& operator++();
	Bi& operator+=(const Bi& other) { return *this = *this + other; }
	Bi& operator-=(const Bi& other) { return *this = *this - other; }
	Bi& operator*=(const Bi& other) { return *this = *this * other; }
	Bi& operator/=(const Bi& other) { return *this = *this / other; }

	friend bool operator==(const Bi& a, const Bi& b) {
		return a.low == b.low && (a.big || b.big ? a.CompareBig(b) == 0 : true);
	}
	friend std::strong_ordering operator<=>(const Bi& a, const Bi& b) {
		return a.big || b.big ? a.CompareBig(b) : a.low <=> b.low;
	}

private:
	friend BigNumber;

	void MakeUnsigned();
	static const BigNumber* Copy(const BigNumber* number);
	static void Free(const BigNumber* number);
	static Bi AddBig(const Bi& a, const Bi& b);
	static Bi SubtractBig(const Bi& a, const Bi& b);
	static Bi MultiplyBig(const Bi& a, const Bi& b);
	Bi MultiplyRate(float rate) const;
	// Leaves the quotient and returns the remainder.
	Bi DivideBy(const Bi& divisor);
	std::strong_ordering CompareBig(const Bi& other) const;

	int64_t low = 0;                // the low 64 bits of the value
	const BigNumber* big = nullptr; // the whole value, only when it is beyond 64 bits
};

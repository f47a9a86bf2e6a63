/*
 * Does the arithmetic of Bi for which 64 bits are not enough, and its conversion from and to text.
 * For sums, products and quotients the operands are widened into BigNumber, computed there, and
 * brought back by ToBi, which checks the range and allocates only for values that do not fit an
 * int64_t. This keeps a rule on which the comparisons rest: a value that fits 64 bits has no big.
 * The magnitude methods ignore signs, which their callers settle, and count on trimmed operands
 * with zeros above the count.
 */
#include "foundation/bi.h"

#include "foundation/numbers.h"
#include "foundation/text_hash.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace {

constexpr char outOfRange[] = "Overflow or underflow in the arithmetic operation.";
constexpr char productOutOfRange[] = "Multiplication overflow.";
constexpr char negationOutOfRange[] = "Overflow in negation.\n";

int DigitOf(char sign) {
	if (sign >= '0' && sign <= '9')
		return sign - '0';
	if (sign >= 'A' && sign <= 'Z')
		return sign - 'A' + 10;
	// INT32_MAX is above every radix, so one comparison in SetV rejects both foreign signs and
	// digits too large for the radix.
	return sign >= 'a' && sign <= 'z' ? sign - 'a' + 10 : INT32_MAX;
}

} // namespace

// The whole of an amount: sign and magnitude, the least significant word first. Words above the count are zero.
struct BigNumber {
	// -2^2239 to 2^2239 - 1. Sums and products may need one word more before they are found to be too large.
	static constexpr int capacity = 70;

	bool negative = false;
	int count = 0;
	// The extra word takes the carry of a sum of two full numbers.
	uint32_t words[capacity + 1] = {};

	BigNumber() = default;
	explicit BigNumber(uint64_t magnitude) : words{uint32_t(magnitude), uint32_t(magnitude >> 32)} { Trim(2); }
	explicit BigNumber(const Bi& value) : BigNumber(value.low < 0 ? 0 - uint64_t(value.low) : uint64_t(value.low)) {
		negative = value.low < 0;
		if (value.big)
			*this = *value.big;
	}

	Bi ToBi(const char* rangeError) const {
		// As in two's complement, the negative side reaches one further: with the top bit set,
		// only -2^2239 itself is in range.
		const bool lowest = negative && count == capacity && words[capacity - 1] == 0x80000000 &&
		                    std::all_of(words, words + capacity - 1, [](uint32_t word) { return word == 0; });
		if (count > capacity || (words[capacity - 1] >= 0x80000000 && !lowest))
			throw std::overflow_error(rangeError);
		const uint64_t magnitude = uint64_t(words[1]) << 32 | words[0];
		Bi value(int64_t(negative ? 0 - magnitude : magnitude));
		// Two words can still be too much for an int64_t: 2^63 turns low negative although the
		// value is positive, so it needs big, while -2^63 fits. A zero loses any minus sign here.
		if (count > 2 || (magnitude != 0 && (value.low < 0) != negative))
			value.big = new BigNumber(*this);
		return value;
	}

	void Trim(int top);
	int CompareMagnitude(const BigNumber& other) const;
	void AddMagnitude(const BigNumber& other);
	void SubtractMagnitude(const BigNumber& smaller);
	BigNumber operator+(const BigNumber& other) const;
	BigNumber operator*(const BigNumber& other) const;
	void MultiplyMagnitude(uint32_t factor, uint32_t added);
	// Leaves the quotient and returns the remainder.
	uint32_t DivideMagnitude(uint32_t divisor);
	BigNumber DivideMagnitude(const BigNumber& divisor);
};

void BigNumber::Trim(int top) {
	count = top;
	while (count > 0 && words[count - 1] == 0)
		count--;
}

int BigNumber::CompareMagnitude(const BigNumber& other) const {
	// Trimmed counts make this valid: the number with more words is the larger one.
	if (count != other.count)
		return count < other.count ? -1 : 1;
	for (int i = count - 1; i >= 0; i--)
		if (words[i] != other.words[i])
			return words[i] < other.words[i] ? -1 : 1;
	return 0;
}

void BigNumber::AddMagnitude(const BigNumber& other) {
	const int top = std::max(count, other.count);
	uint64_t carry = 0;
	for (int i = 0; i < top; i++) {
		carry += uint64_t(words[i]) + other.words[i];
		words[i] = uint32_t(carry);
		carry >>= 32;
	}
	words[top] = uint32_t(carry);
	Trim(top + 1);
}

// Needs a magnitude no larger than its own, or a last borrow would be lost. A difference below
// zero wraps around and sets bit 63, which becomes the borrow for the next word.
void BigNumber::SubtractMagnitude(const BigNumber& smaller) {
	uint64_t borrow = 0;
	for (int i = 0; i < count; i++) {
		const uint64_t difference = uint64_t(words[i]) - smaller.words[i] - borrow;
		words[i] = uint32_t(difference);
		borrow = difference >> 63;
	}
	Trim(count);
}

BigNumber BigNumber::operator+(const BigNumber& other) const {
	// The larger magnitude goes first, so the subtraction cannot run below zero and the copied
	// sign is already that of the result: 3 + -5 becomes -5 + 3 = -2.
	if (CompareMagnitude(other) < 0)
		return other + *this;
	BigNumber sum = *this;
	if (negative == other.negative)
		sum.AddMagnitude(other);
	else
		sum.SubtractMagnitude(other);
	return sum;
}

BigNumber BigNumber::operator*(const BigNumber& other) const {
	// A product has at most one word less than both counts together, so from 72 on it cannot fit
	// 70 words. A total of 71 may still fit and is left to ToBi; it also just fills the array.
	if (count + other.count > capacity + 1)
		throw std::overflow_error(productOutOfRange);
	BigNumber product;
	product.negative = negative != other.negative;
	for (int i = 0; i < count; i++) {
		uint64_t carry = 0;
		for (int j = 0; j < other.count; j++) {
			// Cannot overflow: the largest product of two words plus two more full words is
			// exactly 2^64 - 1.
			carry += uint64_t(words[i]) * other.words[j] + product.words[i + j];
			product.words[i + j] = uint32_t(carry);
			carry >>= 32;
		}
		product.words[i + other.count] = uint32_t(carry);
	}
	product.Trim(count + other.count);
	return product;
}

// Multiplies in place and adds one word, which is how SetV appends a group of digits. It does not
// check for room; the length limit in SetV provides it.
void BigNumber::MultiplyMagnitude(uint32_t factor, uint32_t added) {
	uint64_t carry = added;
	for (int i = 0; i < count; i++) {
		carry += uint64_t(words[i]) * factor;
		words[i] = uint32_t(carry);
		carry >>= 32;
	}
	if (carry)
		words[count++] = uint32_t(carry);
}

uint32_t BigNumber::DivideMagnitude(uint32_t divisor) {
	uint64_t remainder = 0;
	for (int i = count - 1; i >= 0; i--) {
		// The remainder is below the divisor, so each partial quotient fits one word. The divisor
		// must not be zero.
		remainder = remainder << 32 | words[i];
		words[i] = uint32_t(remainder / divisor);
		remainder %= divisor;
	}
	Trim(count);
	return uint32_t(remainder);
}

// Long division in base 2^32: each word of the quotient is guessed from the leading words and corrected.
BigNumber BigNumber::DivideMagnitude(const BigNumber& divisor) {
	// A smaller dividend is itself the remainder and leaves 0 as quotient.
	if (CompareMagnitude(divisor) < 0)
		return std::exchange(*this, BigNumber());
	if (divisor.count == 1)
		return BigNumber(uint64_t(DivideMagnitude(divisor.words[0])));

	// With the divisor's top bit set, a guess is hardly ever too high, and then by one.
	const int size = divisor.count;
	// Scaling both numbers leaves the quotient unchanged and only multiplies the remainder, which
	// is divided by the scale again at the end. A leading word of 1 gives a scale of 2^31.
	const uint32_t scale = 1u << std::countl_zero(divisor.words[size - 1]);
	const BigNumber by = divisor * BigNumber(uint64_t(scale));
	const uint64_t lead = by.words[size - 1];
	BigNumber rest = *this * BigNumber(uint64_t(scale));
	BigNumber quotient;
	for (int i = count - size; i >= 0; i--) {
		uint32_t* window = rest.words + i;
		const uint64_t top = uint64_t(window[size]) << 32 | window[size - 1];
		uint64_t guess = std::min<uint64_t>(top / lead, UINT32_MAX);
		uint64_t left = top - guess * lead;
		// The second word of the divisor corrects the guess; it exists because one-word divisors
		// were handled above. Once left exceeds one word the test cannot hold any more, and the
		// shift would lose bits.
		while (left <= UINT32_MAX && guess * by.words[size - 2] > (left << 32 | window[size - 2])) {
			guess--;
			left += lead;
		}
		uint64_t owed = 0;
		// Subtracts guess times the divisor from the window. The round at size meets a zero word
		// of the divisor and takes the last carry off the top word.
		for (int j = 0; j <= size; j++) {
			owed += guess * by.words[j];
			const uint32_t word = uint32_t(owed);
			owed = (owed >> 32) + (window[j] < word);
			window[j] -= word;
		}
		// Something still owed means the guess was one too high, so the divisor is added back
		// once. The final carry cancels the borrow and is dropped.
		if (owed) {
			guess--;
			uint64_t carry = 0;
			for (int j = 0; j <= size; j++) {
				carry += uint64_t(window[j]) + by.words[j];
				window[j] = uint32_t(carry);
				carry >>= 32;
			}
		}
		quotient.words[i] = uint32_t(guess);
	}
	quotient.Trim(count - size + 1);
	rest.Trim(size);
	rest.DivideMagnitude(scale);
	*this = quotient;
	return rest;
}

const BigNumber* Bi::Copy(const BigNumber* number) {
	// Allocation and deletion stand here because the header knows BigNumber only by name.
	return new BigNumber(*number);
}

void Bi::Free(const BigNumber* number) {
	delete number;
}

void Bi::MakeUnsigned() {
	// Called when an unsigned value has its top bit set: low looks negative then, and big holds
	// the true positive value.
	big = new BigNumber(uint64_t(low));
}

void Bi::SetV(std::string_view text, int radix) {
	const size_t first = text.find_first_not_of(" \t\r\n\v\f");
	if (first == text.npos)
		throw std::out_of_range("Empty text in constructor.");
	text = text.substr(first, text.find_last_not_of(" \t\r\n\v\f") + 1 - first);

	const bool negative = text[0] == '-';
	text.remove_prefix(negative);
	if (std::any_of(text.begin(), text.end(), [&](char sign) { return DigitOf(sign) >= radix; }))
		throw std::invalid_argument("Invalid string in constructor.");
	// Even a zero has no place beyond the range.
	if (double(text.size()) > 1 + (32 * BigNumber::capacity - 1) / std::log2(radix))
		throw std::overflow_error(productOutOfRange);

	// As many digits at a time as fit one word.
	BigNumber value;
	uint32_t digits = 0, scale = 1;
	for (const char sign : text) {
		// For radix 10 the scale stops at 10^9, so nine digits go in at a time: "12345678901"
		// becomes 123456789 * 100 + 1.
		if (uint64_t(scale) * radix > UINT32_MAX) {
			value.MultiplyMagnitude(scale, digits);
			digits = 0;
			scale = 1;
		}
		digits = digits * radix + DigitOf(sign);
		scale *= radix;
	}
	value.MultiplyMagnitude(scale, digits);
	// Rejects "-0" and also a lone "-", which has no digits to fail the test above.
	if (negative && value.count == 0)
		throw std::invalid_argument("Negative underflow in constructor.");
	value.negative = negative;
	*this = value.ToBi(outOfRange);
}

std::string Bi::ToString(int radix) const {
	if (radix < 2 || radix > 36)
		throw std::invalid_argument("Radix must be >= 2 and <= 36");
	// Zero must leave here for every radix, since the loop below would write nothing for it.
	if (!big && (radix == 10 || low == 0))
		return std::to_string(low);

	uint32_t chunk = radix;
	int chunkDigits = 1;
	for (; uint64_t(chunk) * radix <= UINT32_MAX; chunkDigits++)
		chunk *= radix;

	std::string text;
	BigNumber rest(*this);
	while (rest.count > 0) {
		uint32_t digits = rest.DivideMagnitude(chunk);
		// Zeros inside the number must be written, those in front must not: a remainder of 7 gives
		// 000000007 in radix 10 while words are left, but just 7 in the last round.
		for (int i = 0; i < chunkDigits && (digits > 0 || rest.count > 0); i++) {
			text += "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ"[digits % radix];
			digits /= radix;
		}
	}
	if (rest.negative)
		text += '-';
	std::reverse(text.begin(), text.end());
	return text;
}

int32_t Bi::GetHashCode() const {
	if (big)
		return TextHash(ToString());
	// Just enough for the longest value, -2^63, with its sign and 19 digits. Hashing the decimal
	// text on both paths gives equal values equal hashes.
	char digits[20];
	return TextHash({digits, std::to_chars(digits, std::end(digits), low).ptr});
}

Bi Bi::AddBig(const Bi& a, const Bi& b) {
	return (BigNumber(a) + BigNumber(b)).ToBi(outOfRange);
}

Bi Bi::SubtractBig(const Bi& a, const Bi& b) {
	BigNumber subtracted(b);
	// The sign is flipped on the BigNumber, where no range is checked: the negation of -2^2239
	// does not fit a Bi, though the difference may.
	subtracted.negative = !subtracted.negative;
	return (BigNumber(a) + subtracted).ToBi(outOfRange);
}

Bi Bi::MultiplyBig(const Bi& a, const Bi& b) {
	return (BigNumber(a) * BigNumber(b)).ToBi(productOutOfRange);
}

Bi Bi::MultiplyRate(float rate) const {
	if (!big && low < 10)
		return Util::ToWhole(float(low) * rate);
	// The rate becomes a whole number, so the amount itself never passes through a float: 250 at
	// 0.05 is 250 * 5 / 100 = 12. Dividing last keeps the fraction until the end.
	const int steps = !big && low < 100 ? 10 : 100;
	return *this * Util::ToWhole(rate * float(steps)) / steps;
}

Bi Bi::operator-() const {
	BigNumber negated(*this);
	negated.negative = !negated.negative;
	return negated.ToBi(negationOutOfRange);
}

Bi& Bi::operator++() {
	return *this = (BigNumber(*this) + BigNumber(uint64_t(1))).ToBi("Overflow in ++.");
}

Bi Bi::DivideBy(const Bi& divisor) {
	if (divisor == 0) {
		*this = 0;
		return 0;
	}
	// A divisor of -1 takes the long way because -2^63 / -1 = 2^63 overflows an int64_t.
	if (!big && !divisor.big && divisor.low != -1) {
		const int64_t remainder = low % divisor.low;
		low /= divisor.low;
		return remainder;
	}
	const bool negative = *this < 0;
	const bool opposed = negative != (divisor < 0);
	BigNumber quotient(negative ? -*this : *this);
	BigNumber remainder = quotient.DivideMagnitude(BigNumber(divisor < 0 ? -divisor : divisor));
	// The magnitudes were divided without signs; setting them afterwards cuts toward zero, as the
	// 64-bit path does: -7 / 2 is -3 with remainder -1.
	quotient.negative = opposed;
	remainder.negative = negative;
	*this = quotient.ToBi(outOfRange);
	return remainder.ToBi(outOfRange);
}

std::strong_ordering Bi::CompareBig(const Bi& other) const {
	// At least one side must have big, as the operators ensure; two plain values would come out
	// equal. Among negatives the larger magnitude is the smaller value, so the order is turned
	// round.
	if (big && other.big && big->negative == other.big->negative) {
		const int order = big->CompareMagnitude(*other.big);
		return (big->negative ? -order : order) <=> 0;
	}
	// What outgrew 64 bits lies beyond everything that has not.
	const int side = big ? (big->negative ? -1 : 1) : 0;
	const int otherSide = other.big ? (other.big->negative ? -1 : 1) : 0;
	return side <=> otherSide;
}

/*
 * Compares Bi, a signed whole number of fixed width, with the GMP library. An Operand holds one
 * value in both forms, and both results are compared as text, with errors turned into text as
 * well. Pairs come from a list of border values and from a random generator with a fixed seed, so
 * a failure can be repeated. The tests after that cover conversions, reading of text, rates and
 * copies.
 */
#include "foundation/bi.h"

#include <gmpxx.h>
#include <gtest/gtest.h>

namespace {

// The range is that of 2240 bits in two's complement, so the lowest value has no positive
// counterpart.
const mpz_class highest = (mpz_class(1) << 2239) - 1;
const mpz_class lowest = -highest - 1;

struct Operand {
	mpz_class exact;
	Bi amount;

	// Not explicit, so that a GMP value turns into an Operand by itself, as in Next. The Bi is
	// read from decimal text, which makes every comparison depend on SetV or the constructor
	// reading correctly.
	Operand(const mpz_class& value) : exact(value), amount(value.get_str()) {}
};

// Numbers around the borders of words, of 64 bits and of the whole range.
std::vector<Operand> BorderOperands() {
	std::vector<Operand> operands;
	for (const mpz_class& value : {mpz_class(0), highest, lowest, mpz_class(lowest + 1), mpz_class(1000)})
		operands.emplace_back(value);
	// Each power is taken with its neighbours and both signs, and 2^2238 + 1 still fits. The bits
	// around 1120 are half the width: 2^1119 squared fits, 2^1119 times 2^1120 is one too many.
	for (int bits : {0, 1, 31, 32, 63, 64, 96, 1119, 1120, 2207, 2208, 2238})
		for (int beside : {-1, 0, 1})
			for (int sign : {-1, 1})
				operands.emplace_back(sign * ((mpz_class(1) << bits) + beside));
	return operands;
}

// Draws numbers of every length, with the long runs of equal bits that carries and guesses stumble over.
class RandomOperands {
public:
	explicit RandomOperands(unsigned seed) {
		gmp_randinit_default(state);
		gmp_randseed_ui(state, seed);
	}
	// Frees what gmp_randinit_default has set up. A copied object would free the same state twice,
	// so it is used in place.
	~RandomOperands() { gmp_randclear(state); }

	Operand Next() {
		mpz_class value;
		// The length is 0 to 2239 bits, so the magnitude is at most "highest" and the negated
		// value fits too.
		mpz_rrandomb(value.get_mpz_t(), state, gmp_urandomm_ui(state, 2240));
		return gmp_urandomb_ui(state, 1) ? mpz_class(-value) : value;
	}

private:
	gmp_randstate_t state;
};

// Returns the digits or the message of the exception, so one comparison covers both a right result
// and the right refusal.
template<class Operation>
std::string Outcome(Operation operation) {
	try {
		return Bi(operation()).ToString();
	} catch (const std::exception& error) {
		return error.what();
	}
}

std::string Expected(const mpz_class& exact, const char* rangeError) {
	return exact < lowest || exact > highest ? rangeError : exact.get_str();
}

// An ASSERT leaves just this function. Callers wrap it in ASSERT_NO_FATAL_FAILURE to stop their
// loops as well.
void CheckAgainstSecondLibrary(const Operand& a, const Operand& b) {
	SCOPED_TRACE(a.exact.get_str() + " and " + b.exact.get_str());
	const char* sumError = "Overflow or underflow in the arithmetic operation.";
	ASSERT_EQ(Outcome([&] { return a.amount + b.amount; }), Expected(a.exact + b.exact, sumError));
	ASSERT_EQ(Outcome([&] { return a.amount - b.amount; }), Expected(a.exact - b.exact, sumError));
	ASSERT_EQ(Outcome([&] { return a.amount * b.amount; }), Expected(a.exact * b.exact, "Multiplication overflow."));

	// Dividing by zero throws nothing and gives 0, for the remainder too.
	std::string quotient = "0", remainder = "0";
	if (b.exact != 0) {
		// The lowest value has no magnitude to divide with.
		const bool divides = a.exact != lowest && b.exact != lowest;
		// Both sides cut towards zero, and the remainder takes the sign of the first number: -7 /
		// 2 is -3 with remainder -1.
		quotient = divides ? mpz_class(a.exact / b.exact).get_str() : "Overflow in negation.\n";
		remainder = divides ? mpz_class(a.exact % b.exact).get_str() : "Overflow in negation.\n";
	}
	ASSERT_EQ(Outcome([&] { return a.amount / b.amount; }), quotient);
	ASSERT_EQ(Outcome([&] { return a.amount % b.amount; }), remainder);

	const int order = cmp(a.exact, b.exact);
	ASSERT_EQ(a.amount == b.amount, order == 0);
	ASSERT_EQ(a.amount < b.amount, order < 0);
	ASSERT_EQ(a.amount >= b.amount, order >= 0);
}

} // namespace

TEST(Bi, CountsLikeTheSecondLibraryAtEveryBorder) {
	const std::vector<Operand> operands = BorderOperands();
	for (const Operand& a : operands)
		for (const Operand& b : operands)
			ASSERT_NO_FATAL_FAILURE(CheckAgainstSecondLibrary(a, b));
}

TEST(Bi, CountsLikeTheSecondLibraryWithRandomNumbers) {
	RandomOperands random(20240229);
	for (int i = 0; i < 1000; i++)
		ASSERT_NO_FATAL_FAILURE(CheckAgainstSecondLibrary(random.Next(), random.Next()));
}

TEST(Bi, ConvertsEveryBorder) {
	for (const Operand& operand : BorderOperands()) {
		const auto& [exact, amount] = operand;
		SCOPED_TRACE(exact.get_str());
		// GMP treats a negative number as two's complement here, so -1 gives 64 set bits, the same
		// that ToLong has to return.
		const mpz_class lowBits = exact & mpz_class("FFFFFFFFFFFFFFFF", 16);
		EXPECT_EQ(uint64_t(amount.ToLong()), lowBits.get_ui());
		EXPECT_EQ(uint32_t(amount.ToInt()), uint32_t(lowBits.get_ui()));
		EXPECT_EQ(amount.Clamp(-5, 4000), exact < -5 ? -5 : exact > 4000 ? 4000 : exact.get_si());

		EXPECT_EQ(Outcome([&] { return -amount; }), Expected(-exact, "Overflow in negation.\n"));
		// Works on a copy, as the operand is constant. It fails for the highest value, as the
		// negation above fails for the lowest.
		EXPECT_EQ(Outcome([&] { return ++Bi(amount); }), Expected(exact + 1, "Overflow in ++."));
		for (int radix : {2, 10, 16, 36}) {
			std::string digits = exact.get_str(radix);
			// A negative radix makes GMP write capital letters, which is what ToString gives. The
			// digits read below are in small letters, so reading has to accept those.
			EXPECT_EQ(Bi(amount).ToString(radix), exact.get_str(-radix));
			Bi read;
			read.SetV(digits, radix);
			EXPECT_EQ(read, amount);
			EXPECT_EQ(read.GetHashCode(), amount.GetHashCode());
		}
	}
	EXPECT_EQ(Bi(UINT64_MAX).ToString(), "18446744073709551615");
	// An unsigned value must not be widened as a negative one, which would give -1.
	EXPECT_EQ(Bi(UINT32_MAX), 4294967295);
}

TEST(Bi, ReadsOnlyNumbers) {
	EXPECT_EQ(Bi(" -45\t"), -45);
	EXPECT_EQ(Bi("007"), 7);

	// The highest value has 675 digits. This text is one longer and is refused for its length,
	// though it is worth 0.
	const std::string zeros(676, '0');
	const struct {
		std::string text;
		const char* error;
	} cases[] = {
	    {"+5", "Invalid string in constructor."},
	    {"1,000", "Invalid string in constructor."},
	    {"1 000", "Invalid string in constructor."},
	    {"--5", "Invalid string in constructor."},
	    {"ABC", "Invalid string in constructor."},
	    {"만", "Invalid string in constructor."},
	    {"-", "Negative underflow in constructor."},
	    {"-0", "Negative underflow in constructor."},
	    {zeros, "Multiplication overflow."},
	    {highest.get_str(), nullptr},
	    {lowest.get_str(), nullptr},
	    {mpz_class(highest + 1).get_str(), "Overflow or underflow in the arithmetic operation."},
	    {mpz_class(lowest - 1).get_str(), "Overflow or underflow in the arithmetic operation."},
	};
	for (const auto& [text, error] : cases) {
		Bi amount = 77;
		EXPECT_EQ(Outcome([&] { return amount.SetV(text), amount; }), error ? error : text);
		// A text that is refused leaves the old 77 in place. No valid text in the table is worth
		// 77, so the comparison is clear both ways.
		EXPECT_EQ(amount == 77, error != nullptr) << text;
	}
	// A text without any character to read raises another kind of exception than a wrong
	// character.
	EXPECT_THROW(Bi(""), std::out_of_range);
	EXPECT_THROW(Bi("  "), std::out_of_range);
	// The smallest radix is 2 and the largest 36, so 1 and 37 lie just outside.
	EXPECT_THROW(Bi(5).ToString(1), std::invalid_argument);
	EXPECT_THROW(Bi(5).ToString(37), std::invalid_argument);
}

TEST(Bi, TakesRatesWithFewDecimals) {
	// How many decimals of the rate count depends on the amount: 0.05 is lost for 50 but kept for
	// 200, which gives 10. The two large amounts lie beyond 64 bits and must still come out exact.
	const struct {
		Bi amount;
		float rate;
		Bi result;
	} cases[] = {
	    {7, 0.5f, 4}, // 3.5 and 2.5 go to the even neighbour
	    {5, 0.5f, 2},
	    {-7, 0.5f, -4},
	    {30, 0.15f, 6}, // 0.15 counts as 0.2
	    {50, 0.05f, 0}, // 0.05 counts as 0.0
	    {200, 0.05f, 10},
	    {199, 0.015f, 3}, // 0.015 counts as 0.01 or 0.02, then the rest is cut off
	    {-5000000000, 0.5f, -2500000000},
	    {Bi("1000000000000000000000"), 1.25f, Bi("1250000000000000000000")},
	    {Bi("-1000000000000000000000"), 1.25f, Bi("-1250000000000000000000")},
	    {1000, 1e8f, 100000000000},
	};
	for (const auto& [amount, rate, result] : cases)
		EXPECT_EQ((amount * rate).ToString(), result.ToString()) << amount.ToString() << " * " << rate;
}

TEST(Bi, CopiesAreIndependent) {
	const Bi large("123456789012345678901234567890");
	Bi copy = large;
	copy += 1;
	EXPECT_EQ(copy - large, 1);
	// Assigning a number to itself must keep its value, which the comparison with "large" below
	// relies on.
	copy = copy;
	Bi moved = std::move(copy);
	moved -= 1;
	EXPECT_EQ(moved, large);
	moved = 5;
	EXPECT_EQ(moved, 5);
	// "large" is unchanged after all the arithmetic on its copies.
	EXPECT_NE(moved, large);
}

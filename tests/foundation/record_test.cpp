/*
 * Checks how records are turned into JSON, read back, compared and hashed. The structs below list
 * their members once in FIELDS, and Serialize, Deserialize, GetHashCode and comparison all follow
 * that list. Exact texts are compared because the place of a member in the list decides its key.
 * Reading is lenient about missing, unknown and some oddly written values, but throws a JsonError
 * for the wrong kind or broken JSON. SafeList is the exception: it keeps entries it cannot read
 * and writes them back.
 */
#include "foundation/record.h"

#include "engine/log.h"
#include "foundation/bi.h"
#include "foundation/enum.h"
#include "foundation/text_hash.h"

#include <gtest/gtest.h>

#include <cfloat>
#include <cmath>

// Rare is 5, not 1, so a written 5 shows that the value is stored and not the place in the list.
ENUM(eTestGrade, Common, Rare = 5)

namespace {

struct TestGem {
	int32_t id = 0;
	bool bound = false;
	// Keys are counted from 0, so id is "0" and bound is "1", written as 0 or 1 instead of false
	// or true.
	FIELDS(TestGem, id, BoolToInt(bound))
};

// Adds what is never written; is written as the record.
struct TestLiveGem : TestGem {
	std::string icon = "gem";
};

// The fifteen members get the keys "0" to "14" in the order of FIELDS, so a member put between
// others would move the keys of all that follow. Several start values are not zero, which lets the
// tests tell a member left alone from one that was cleared.
struct TestChest {
	std::string name = "wood";
	Bi gold;
	std::vector<TestLiveGem> gems;
	std::array<int32_t, 3> counts{7, 8, 9};
	std::optional<std::string> note;
	std::array<std::unique_ptr<TestGem>, 2> sockets;
	std::map<std::string, int64_t> seen;
	std::map<eTestGrade, TestGem> best;
	eTestGrade grade = eTestGrade::Rare;
	float rate = 0.5f;
	double weight = 0;
	int32_t level = 1;
	std::array<uint8_t, 2> ranks{1, 2};
	bool open = false;
	bool claimed = false;
	FIELDS(TestChest, name, gold, gems, counts, note, sockets, seen, best, grade, rate, weight, AsBi(level),
	       AsBi(ranks), open, BoolToInt(claimed))
};

struct TestForms {
	int32_t a = 1, b = 2, c = 3, d = 4, e = 5, f = 6;
	// Only a and d use up numbers, "1" and "2". HashOnly leaves b out of the JSON, JsonOnly leaves
	// d out of the hash, and Key gives c its own key without taking a number. After KeysByName the
	// key is the member's name, unless Key overrules it.
	FIELDS(TestForms, KeysFrom(1), a, HashOnly(b), Key("x,y", c), JsonOnly(d), KeysByName(), e, Key("7", AsBi(f)))
};

struct TestOrder {
	int32_t id = 1, saved = 2, live = 3;
	// What stands before HashOrder is written; what follows it is hashed, in that order. So live
	// is hashed but not written, saved is written but not hashed, and id is both.
	FIELDS(TestOrder, id, saved, HashOrder(), live, id)
};

struct TestBag {
	SafeList<TestChest> chests;
	int32_t size = 0;
	FIELDS(TestBag, chests, size)
};

template<class T>
std::string ErrorOf(std::string_view text) {
	try {
		Util::Deserialize<T>(text);
	} catch (const JsonError& error) {
		return error.what();
	}
	return "";
}

} // namespace

TEST(Record, IsWrittenInItsExactForm) {
	TestChest chest;
	EXPECT_EQ(Util::Serialize(chest),
	          R"({"0":"wood","1":{"o":"0"},"2":[],"3":[7,8,9],"4":null,"5":[null,null],"6":{},"7":{},"8":5,"9":0.5,)"
	          R"("10":0,"11":{"o":"1"},"12":[{"o":"1"},{"o":"2"}],"13":false,"14":0})");
	chest.name = "일";
	chest.gold = Bi("-123456789012345678901234567890");
	// The gem's icon does not appear in the text below, since only the fields of TestGem are
	// written.
	chest.gems.emplace_back().bound = true;
	chest.note = "";
	chest.sockets[1] = std::make_unique<TestGem>();
	// Map entries come out in the order of their keys, so a is written before b. In best the key
	// is the number of the grade, "5".
	chest.seen = {{"b", 2}, {"a", INT64_MIN}};
	chest.best[eTestGrade::Rare].id = -1;
	chest.open = chest.claimed = true;
	EXPECT_EQ(Util::Serialize(chest),
	          R"({"0":"\uc77c","1":{"o":"-123456789012345678901234567890"},"2":[{"0":0,"1":1}],"3":[7,8,9],"4":"",)"
	          R"("5":[null,{"0":0,"1":0}],"6":{"a":-9223372036854775808,"b":2},"7":{"5":{"0":-1,"1":0}},"8":5,"9":0.5,)"
	          R"("10":0,"11":{"o":"1"},"12":[{"o":"1"},{"o":"2"}],"13":true,"14":1})");
	// The socket read back is another object at another address, so the comparison has to look at
	// what the pointers hold.
	EXPECT_EQ(Util::Deserialize<TestChest>(Util::Serialize(chest)), chest);
}

TEST(Record, EscapesTexts) {
	const std::pair<std::string_view, std::string_view> cases[] = {
	    {"\"\\/'", R"("\"\\/'")"},
	    {"\b\t\n\f\r\x01\x1F", R"("\b\t\n\f\r\u0001\u001f")"},
	    {"\x7F", "\"\x7F\""},
	    {"\u0080é힣\uFFFF", R"("\u0080\u00e9\ud7a3\uffff")"},
	    {"😀", R"("\ud83d\ude00")"},
	    {"a\xFF"
	     "b\xED\xA0\x80",
	     R"("a\ufffdb\ufffd\ufffd\ufffd")"},
	};
	for (const auto& [text, json] : cases)
		EXPECT_EQ(Util::Serialize(std::string(text)), json);
}

TEST(Record, WritesFloatsThatReadBack) {
	// The shortest digits that give the same float are written. NAN has no form in JSON and
	// becomes 0.
	const std::pair<float, std::string_view> cases[] = {
	    {0.1f, "0.1"}, {16777216, "16777216"}, {1e-20f, "1e-20"}, {-0.0f, "-0"}, {NAN, "0"}, {1 / 3.0f, "0.33333334"},
	};
	for (const auto& [value, text] : cases)
		EXPECT_EQ(Util::Serialize(value), text);
	// Infinity is written as a number too, and comes back as the largest float.
	EXPECT_EQ(Util::Deserialize<float>(Util::Serialize(INFINITY)), FLT_MAX);
	// Rounded to a double first, this one would lie in the middle between two floats.
	EXPECT_EQ(Util::Deserialize<float>("1.00000005960464477540"), std::nextafter(1.0f, 2.0f));
}

TEST(Record, SaysItsExceptionsInOneLine) {
	TestForms forms;
	EXPECT_EQ(Util::Serialize(forms), R"({"1":1,"x,y":3,"2":4,"e":5,"7":{"o":"6"}})");
	// The 4 of d is absent, while the 2 of b, which is not in the JSON, is counted.
	EXPECT_EQ(forms.GetHashCode(), Util::CombineHashCodes({1, 2, 3, 5, 6}));
	EXPECT_EQ(TestOrder().GetHashCode(), Util::CombineHashCodes({3, 1}));
	EXPECT_EQ(Util::Serialize(TestOrder()), R"({"0":1,"1":2})");
	TestOrder order;
	order.live++;
	// Comparison sees live although the JSON does not hold it.
	EXPECT_NE(order, TestOrder());
}

TEST(Record, ReadsWhatIsThere) {
	// Absent members keep their start value, unknown ones are skipped with all they hold.
	std::optional<TestChest> chest =
	    Util::Deserialize<TestChest>(R"( {"99":{"0":[{}]}, "3":[1], "2":[{"0":3}, null], "9":7, "8":"-3",
		"11":{"o":"99999999999999999999"}, "12":[{"o":"-1"},{"o":"9"},{"o":"9"}], "13":1, "14":2, "1":5,
		"5":[{"0":4}], "0":null} )");
	ASSERT_TRUE(chest);
	// A shorter list replaces only the first places of an array; 8 and 9 are the start values.
	EXPECT_EQ(chest->counts, (std::array<int32_t, 3>{1, 8, 9}));
	// The null in the list becomes an entry with start values and is not dropped.
	ASSERT_EQ(chest->gems.size(), 2u);
	EXPECT_EQ(chest->gems[0].id, 3);
	EXPECT_EQ(chest->gems[0].icon, "gem");
	EXPECT_EQ(chest->rate, 7);
	// A number in quotes is accepted, and so is one that has no name in the enum.
	EXPECT_EQ(int32_t(chest->grade), -3);
	EXPECT_EQ(chest->level, INT32_MAX) << "held to the range";
	// Through AsBi, -1 is held to 0, and the third entry is ignored because the array has two
	// places.
	EXPECT_EQ(chest->ranks, (std::array<uint8_t, 2>{0, 9}));
	// A plain bool takes the number 1 as true.
	EXPECT_TRUE(chest->open);
	EXPECT_FALSE(chest->claimed) << "only 1 is true";
	// Bi is written as an object, but a bare number is read as well.
	EXPECT_EQ(chest->gold, 5);
	EXPECT_EQ(chest->sockets[0]->id, 4);
	EXPECT_FALSE(chest->sockets[1]);
	// An explicit null empties the text, whereas a missing key would have left "wood".
	EXPECT_EQ(chest->name, "");
	EXPECT_EQ(chest->weight, 0);

	// A text without a value gives no record at all, which differs from {}, a record of start
	// values.
	for (const char* nothing : {"", " \r\n", "null"})
		EXPECT_FALSE(Util::Deserialize<TestChest>(nothing)) << nothing;
	EXPECT_TRUE(Util::Deserialize<TestChest>("{}"));
	EXPECT_EQ(Util::Deserialize<std::vector<int>>("[1,2]"), (std::vector{1, 2}));
}

TEST(Record, ReadsBrokenTexts) {
	// Half a surrogate pair becomes U+FFFD, but the next half may still start a good pair, as in
	// the third row. A letter cut short, EC 9D, gives one sign, while bytes that cannot begin or
	// continue a letter give one each: C0 AF and F4 90 80 80 make six.
	const std::pair<std::string_view, std::string_view> cases[] = {
	    {R"("\ud83d\ude00\uc77c\/")", "😀일/"},
	    {R"("a\ud83db\ude00c")", "a\uFFFDb\uFFFDc"},
	    {R"("\ud83d\ud83d\ude00")", "\uFFFD😀"},
	    {R"("\\ud83d")", "\\ud83d"},
	    {"\"\xFF\xEC\x9D\"", "\uFFFD\uFFFD"},
	    {"\"일\xED\xA0\x80\uFFFD\"", "일\uFFFD\uFFFD\uFFFD\uFFFD"},
	    {"\"\xC0\xAF\xF4\x90\x80\x80\"", "\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD"},
	};
	for (const auto& [json, text] : cases)
		EXPECT_EQ(Util::Deserialize<std::string>(json), text) << json;
}

TEST(Record, RefusesWhatIsOfTheWrongKind) {
	// The message ends with the record and member where reading stopped, and for nested records it
	// names the innermost, TestGem.id. BoolToInt insists on an integer and refuses even "1",
	// although the enum takes numbers in quotes. Integers outside 32 bits are refused here; only
	// AsBi holds them to the range.
	const std::pair<std::string_view, std::string_view> cases[] = {
	    {R"({"14":true})", "Expected integer token for bool conversion at TestChest.claimed"},
	    {R"({"14":"1"})", "Expected integer token for bool conversion at TestChest.claimed"},
	    {R"({"14":null})", "Expected integer token for bool conversion at TestChest.claimed"},
	    {R"({"14":2147483648})", "A number out of range at TestChest.claimed"},
	    {R"({"8":"five"})", "Unexpected text at TestChest.grade"},
	    {R"({"8":""})", "Unexpected text at TestChest.grade"},
	    {R"({"8":{"o":"5"}})", "Unexpected object at TestChest.grade"},
	    {R"({"8":2147483648})", "A number out of range at TestChest.grade"},
	    {R"({"8":1.5})", "Unexpected fraction at TestChest.grade"},
	    {R"({"8":null})", "Unexpected null at TestChest.grade"},
	    {R"({"9":1e39})", "A number out of range at TestChest.rate"},
	    {R"({"9":"1,5"})", "Unexpected text at TestChest.rate"},
	    {R"({"0":[]})", "Unexpected list at TestChest.name"},
	    {R"({"2":{}})", "Unexpected object at TestChest.gems"},
	    {R"({"12":{"o":"5"}})", "Unexpected object at TestChest.ranks"},
	    {R"({"2":[{"0":1},{"0":false}]})", "Unexpected bool at TestGem.id"},
	    {R"({"6":[]})", "Unexpected list at TestChest.seen"},
	    {R"({"7":{"Rare":{}}})", "The key of a map is no number"},
	    {R"({"1":{"o":"12x"}})", "Invalid string in constructor. at TestChest.gold"},
	    {R"({"1":{"o":[]}})", "Unexpected list at TestChest.gold"},
	    {R"([])", "Unexpected list"},
	};
	for (const auto& [json, error] : cases)
		EXPECT_EQ(ErrorOf<TestChest>(json), error) << json;
}

TEST(Record, RefusesWhatIsNoJson) {
	const std::string whole = R"({"0":"a","2":[{"0":1}]})";
	// Length 0 is left out because an empty text is no error but the absence of a record.
	for (size_t length = 1; length < whole.size(); length++)
		EXPECT_NE(ErrorOf<TestChest>(whole.substr(0, length)), "") << length;
	for (const char* json : {"{}{}", "{} x", "{'0':1}", "{0:1}", "{\"8\":1,}", "{\"8\":01}", "{\"8\":+1}", "{\"9\":.5}",
	                         "{\"0\":\"\n\"}", "{\"0\":\"\\x\"}", "{\"0\":\"\\u12\"}", "\\", "nul", "// {}"})
		EXPECT_NE(ErrorOf<TestChest>(json), "") << json;

	const auto nested = [](size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
	// The outer object is a level too, so 99 lists inside it make 100 and one more is refused.
	EXPECT_EQ(ErrorOf<TestChest>("{\"99\":" + nested(99) + "}"), "");
	EXPECT_EQ(ErrorOf<TestChest>("{\"99\":" + nested(100) + "}"), "JSON of more than 100 levels");
	// The limit must stop the reader on the way down, long before it could miss the closing
	// brackets.
	EXPECT_EQ(ErrorOf<TestChest>("{\"99\":" + std::string(10'000'000, '[')), "JSON of more than 100 levels");
	// The two quotes take the text just over 64 MB.
	EXPECT_EQ(ErrorOf<std::string>('"' + std::string(64 << 20, 'x') + '"'), "JSON of more than 64 MB");
}

TEST(Record, KeepsDamagedEntriesOfASafeList) {
	std::vector<std::string> reports;
	Log::SetPrinting(false);
	const int listener = Log::Listen([&](const Log::Line& line) { reports.push_back(line.text); });
	// Of the eight entries only "a" and "c" are whole chests. The second fails at its grade, key
	// "8", and the last one inside its gems.
	const std::string text =
	    R"({"0":[{"0":"a"}, {"0":"일","8":"x", "2":[{"0":[1]}]} ,5 ,"b",{"0":"c"},[1, 2], -1.5e3 ,)"
	    R"({"2":[{"0":"x"}]}],"1":9})";
	const std::optional<TestBag> bag = Util::Deserialize<TestBag>(text);
	// Listening ends before the first ASSERT, which may leave the test while the listener still
	// refers to reports.
	Log::Unlisten(listener);
	Log::SetPrinting(true);

	ASSERT_TRUE(bag);
	EXPECT_EQ(bag->size, 9);
	ASSERT_EQ(bag->chests.size(), 2u);
	EXPECT_EQ(bag->chests[1].name, "c");
	// Entries are kept with their own spacing and number format, but 일 is stored in its escaped
	// form.
	EXPECT_EQ(bag->chests.unread, (std::vector<std::string>{R"({"0":"\uc77c","8":"x", "2":[{"0":[1]}]})", "5", "\"b\"",
	                                                        "[1, 2]", "-1.5e3", R"({"2":[{"0":"x"}]})"}));
	// There is one report for the whole list, with the count and the first error.
	EXPECT_EQ(reports,
	          std::vector<std::string>{"Entries of a list kept unread: 6. Unexpected text at TestChest.grade"});
	// Unread entries are written after the read ones, so "c" now stands before them.
	EXPECT_TRUE(Util::Serialize(*bag).ends_with(
	    R"(,{"0":"\uc77c","8":"x", "2":[{"0":[1]}]},5,"b",[1, 2],-1.5e3,{"2":[{"0":"x"}]}],"1":9})"));

	// What is no JSON at all still fails as a whole, and so does a list that is none.
	EXPECT_NE(ErrorOf<TestBag>(R"({"0":[{"0":1]})"), "");
	EXPECT_EQ(ErrorOf<TestBag>(R"({"0":{}})"), "Unexpected object at TestBag.chests");
}

TEST(Record, CombinesHashes) {
	// Starting from 17, each value is added after multiplying by 31: {0} gives 17 * 31 = 527, and
	// {1, 2} gives (527 + 1) * 31 + 2 = 16370.
	EXPECT_EQ(Util::CombineHashCodes({}), 17);
	EXPECT_EQ(Util::CombineHashCodes({0}), 527);
	EXPECT_EQ(Util::CombineHashCodes({1, 2}), 16370);
	EXPECT_EQ(Util::GetHashCode(std::vector<int32_t>()), 0);
	std::vector<int32_t> numbers;
	std::vector<int64_t> wideNumbers;
	int32_t fold = 0;
	// Ten numbers run across the step from INT32_MAX to INT32_MIN. The addition is done unsigned
	// because signed overflow is undefined.
	for (int32_t number = INT32_MAX - 4; number != INT32_MIN + 5; number = int32_t(uint32_t(number) + 1)) {
		numbers.push_back(number);
		// As uint32_t the upper half is zero, so the 64-bit number must hash like the 32-bit one.
		wideNumbers.push_back(uint32_t(number));
		fold = Util::CombineHashCodes({fold, number});
		EXPECT_EQ(Util::GetHashCode(numbers), fold);
		EXPECT_EQ(Util::GetHashCode(wideNumbers), fold);
	}
	// The two halves are joined by exclusive or: 5 ^ 3 = 6, and for -1 equal halves give 0.
	EXPECT_EQ(Util::GetHashCode(int64_t(0x500000003)), 6);
	EXPECT_EQ(Util::GetHashCode(int64_t(-1)), 0);
	EXPECT_EQ(Util::GetHashCode(1.0f), 0x3F800000);
	// -0 equals 0, so both need the same hash although their bits differ.
	EXPECT_EQ(Util::GetHashCode(-0.0f), 0);
	EXPECT_EQ(Util::GetHashCode(true), 1);
	EXPECT_EQ(Util::GetHashCode(std::string("일")), TextHash("일"));
	EXPECT_EQ(Util::GetHashCode(Bi(7)), Bi(7).GetHashCode());
}

#include "foundation/record.h"

#include "foundation/bi.h"

#include <gtest/gtest.h>

namespace {

struct Gem {
	int32_t id = 0;
	bool bound = false;
	FIELDS(Gem, id, BoolToInt(bound))
};

struct Chest {
	std::string name;
	Bi gold;
	std::vector<Gem> gems;
	std::array<int32_t, 3> counts{7, 8, 9};
	std::optional<std::string> note;
	float rate = 0;
	int32_t level = 1;
	int64_t seen = 0;
	FIELDS(Chest, name, gold, gems, counts, note, Key("r", rate), AsBi(level), HashOnly(seen))
};

} // namespace

TEST(Record, IsWrittenAndRead) {
	Chest chest{"일\"", 1234, {{1, true}, {2, false}}, {1, 2, 3}, {}, 0.1f, 40, 5};
	const std::string text = Util::Serialize(chest);
	EXPECT_EQ(text, R"({"0":"\uc77c\"","1":{"o":"1234"},"2":[{"0":1,"1":1},{"0":2,"1":0}],"3":[1,2,3],"4":null,)"
	                R"("r":0.1,"5":{"o":"40"}})");
	const std::optional<Chest> read = Util::Deserialize<Chest>(text);
	ASSERT_TRUE(read);
	EXPECT_NE(*read, chest);
	chest.seen = 0;
	EXPECT_EQ(*read, chest);
	EXPECT_EQ(read->GetHashCode(), chest.GetHashCode());
}

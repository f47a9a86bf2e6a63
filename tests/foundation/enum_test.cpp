/*
 * Checks that names and values of an ENUM are found in both directions, and which declarations are
 * refused.
 */
#include "foundation/enum.h"

#include <gtest/gtest.h>

// Pet follows Miner and is 6. Same repeats that value, so 6 has two names and EnumName gives the
// first.
ENUM(eTestKind, None, Hero, Miner = 5, Pet, Last = -3, Same = Pet, Hex = 0x10)

TEST(Enum, KnowsItsNamesBothWays) {
	EXPECT_EQ(EnumName(eTestKind::Pet), "Pet");
	EXPECT_EQ(EnumName(eTestKind::Hex), "Hex");
	EXPECT_EQ(EnumName(eTestKind(3)), "");
	EXPECT_EQ(EnumValue<eTestKind>("Last"), eTestKind::Last);
	EXPECT_EQ(EnumValue<eTestKind>("Same"), eTestKind::Pet);
	EXPECT_EQ(EnumValue<eTestKind>("hero"), std::nullopt);
	for (const EnumNames::Entry& entry : NamesOf(eTestKind()).Entries())
		EXPECT_EQ(int32_t(*EnumValue<eTestKind>(entry.name)), entry.value);
}

TEST(Enum, RefusesValuesThatItCannotRead) {
	// Sums, unknown names and character literals are refused, while an earlier name, as in "Same =
	// Pet", is accepted.
	for (const char* declaration : {"A = 1 + 1", "A = B", "A = 'a'"})
		EXPECT_THROW(EnumNames("eTest", declaration), std::logic_error) << declaration;
}

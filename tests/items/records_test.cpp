#include "items/item_record.h"
#include "items/soul_item_record.h"

#include <gtest/gtest.h>

// These texts lie in stored saves and go to the server.
TEST(ItemRecords, KeepTheirStoredForm) {
	EXPECT_EQ(Util::Serialize(ItemInfoClass()).substr(0, 46), R"({"0":{"0":{"o":"0"},"1":[{"o":"0"},{"o":"0"},{)");

	HeroSoulItemInfoClass slot;
	EXPECT_EQ(Util::Serialize(slot).substr(0, 24), R"({"0":null,"1":[{"o":"1"})");
	slot.item.emplace().i2.a = {1, 2, 3};
	EXPECT_EQ(Util::Serialize(slot).substr(0, 49), R"({"0":{"0":{"0":[{"o":"1"},{"o":"2"},{"o":"3"}]}},)");
}

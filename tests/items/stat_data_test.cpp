/*
 * Checks how stat values turn into text: limits, number of decimals, haste as seconds and short
 * forms of large numbers. StatData takes either a bare value or a StatOwner, and the source of the
 * limits differs between the two. The owner here is a stub with fixed answers, so each expected
 * text follows from its constants.
 */
#include "items/stat_data.h"

#include "data/data_manager.h"
#include "data/my_player.h"
#include "engine/game.h"

#include <gtest/gtest.h>

namespace {

struct Hero : StatOwner {
	int64_t GetStatLongValue(eStatType, eCharacterStatType share) const override {
		// The sum of all shares is large enough to be shortened, while a single share stands
		// exactly at ten thousand.
		return share == eCharacterStatType::All ? 123456 : 10000;
	}
	float GetStatFloatValue(eStatType, eCharacterStatType) const override { return 95; }
	// Limits are fractions here while the values are percentages, so 0.05 raises a limit by five
	// points.
	float GetStatCapBonus(eStatType) const override { return 0.05f; }
};

} // namespace

TEST(StatData, PercentagesShowCappedAndWithFewDecimals) {
	Game game;
	// Decimals get fewer as the number grows, and Resist stops at 80. Haste shortens a time of
	// 3.00 seconds: 50 leaves 1.50, and 99 is held at 95, which leaves 3.00 x 0.05 = 0.15. Below
	// zero it counts as 0.
	const std::tuple<eStatType, float, const char*> rows[] = {
	    {eStatType::Hit, 0, "0%"},
	    {eStatType::Hit, 0.005f, "0%"},
	    {eStatType::Hit, 5.25f, "5.25%"},
	    {eStatType::Hit, 12.5f, "12.5%"},
	    {eStatType::Resist, 95, "80.0%"},
	    {eStatType::Resist, -3, "0%"},
	    {eStatType::CriticalDamage, 250, "250%"},
	    {eStatType::CriticalDamage, 5, "5.0%"},
	    {eStatType::CriticalDamage, 0.5f, "0.50%"},
	    {eStatType::Haste, 50, "1.50초"},
	    {eStatType::Haste, 99, "0.15초"},
	    {eStatType::Haste, -10, "3.00초"},
	};
	for (const auto& [stat, value, text] : rows)
		EXPECT_EQ(StatData::GetStatValueToString(stat, value, false, true), text) << value;

	EXPECT_EQ(StatData::GetStatValueToString(eStatType::Haste, 25.0f, true, false), "[00FF00]-25.0%[-]");
	// The last argument adds the seconds: 25% of 3.00 is 0.75, rounded to 0.8. Hit has no such
	// time, so its text has only the percentage.
	EXPECT_EQ(StatData::GetStatValueToString(eStatType::Haste, 25.0f, true, true), "[00FF00]25.0%(-0.8초)[-]");
	EXPECT_EQ(StatData::GetStatValueToString(eStatType::Hit, 12.5f, true, true), "[00FF00]12.5%[-]");
}

TEST(StatData, TheOwnerDecidesTheCaps) {
	Game game;
	const Hero hero;
	// The stub's 95 is cut to the usual 80 plus its own bonus of 5.
	EXPECT_EQ(StatData::GetStatString(eStatType::Cooltime, hero, false), "85.0%");
	EXPECT_EQ(StatData::GetStatValueToString(eStatType::Cooltime, 95.0f, false, true), "80.0%");
	DataManager::Instance().userData = std::make_unique<UserData>();
	// A bare value takes its limit from the player in DataManager, and first place in this ranking
	// raises it from 80 to 87. Before the player existed, the same call gave 80.
	MyPlayer().userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 1;
	EXPECT_EQ(StatData::GetStatValueToString(eStatType::Cooltime, 95.0f, false, true), "87.0%");
}

TEST(StatData, HeroesShowShortNumbersAboveTenThousand) {
	Game game;
	const Hero hero;
	const auto text = [&](eStatType stat, eCharacterStatType share, bool abb) {
		return StatData::GetStatString(stat, hero, share, false, abb);
	};
	// The Korean unit stands for 10,000: 123456 / 10000 = 12.3456, shown with two decimals.
	EXPECT_EQ(text(eStatType::Attack, eCharacterStatType::All, true), "12.35만");
	EXPECT_EQ(text(eStatType::Attack, eCharacterStatType::All, false), "123,456");
	EXPECT_EQ(text(eStatType::Attack, eCharacterStatType::HeroAbility, true), "10,000");
	// The full critical damage includes a base of 200, so 95 shows as 295; the share of a single
	// source is shown without it.
	EXPECT_EQ(text(eStatType::CriticalDamage, eCharacterStatType::All, true), "295%");
	EXPECT_EQ(text(eStatType::CriticalDamage, eCharacterStatType::HeroAbility, true), "95%");
}

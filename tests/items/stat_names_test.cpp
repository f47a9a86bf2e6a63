/*
 * Checks the Korean names, values and descriptions of stats, and that each soul slot has an icon
 * and an equipment kind. The texts are compared word for word, while the icons are looked up in
 * the real art.
 */
#include "engine/art.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "items/soul_slots.h"
#include "items/stat_names.h"

#include <gtest/gtest.h>

using namespace Util;

TEST(StatNames, ReadAsPlayersKnowThem) {
	const Game game;
	// The calls run while this list is built, so Game must exist before it. The name of Attack
	// depends on the job or weapon: bard and harp use the word for spells, the gun the one for
	// physical attacks. The last argument of GetStatValueInDetail tells whether the value is
	// already a percentage, so 0.25 with false and 25 with true read the same. A tiny value such
	// as 0.004% shows as 0.01%, not as zero.
	const std::pair<std::string, std::string> cases[] = {
	    {GetStatName(eStatType::Attack, true), "공격력(주문력)"},
	    {GetStatName(eStatType::Attack, eUnitJob::Bard), "주문력"},
	    {GetStatName(eStatType::Attack, eItemID::HarpRaid), "주문력"},
	    {GetStatName(eStatType::Attack, eItemID::GunRaid), "공격력"},
	    {GetStatName(eStatType::Hit, eItemID::GunRaid), "적중율"},
	    {GetStatNameInDetail(eStatType::Attack), "공격력/주문력"},
	    {GetStatName(eStatType::Max, true), ""},
	    {GetStatValueInDetail(eStatType::Haste, 0.25f, false), "25.0%(-0.75초)"},
	    {GetStatValueInDetail(eStatType::Haste, 25, true), "25.0%(-0.75초)"},
	    {GetStatValueInDetail(eStatType::Critical, 0.004f, true), "0.01%"},
	    {GetStatValueInDetail(eStatType::Critical, 1.5f, false), "150%"},
	    {GetStatDescription(eStatType(15)), ""},
	};
	for (const auto& [text, expected] : cases)
		EXPECT_EQ(text, expected);
	// Only the stats 0, 2 and 3 have a list of points below their description.
	for (int32_t stat = 0; stat < int32_t(eStatType::Max); stat++)
		EXPECT_EQ(GetStatDescription(eStatType(stat)).find("\r\n\r\n* ") != std::string::npos,
		          stat == 0 || stat == 2 || stat == 3);
}

TEST(SoulSlots, HaveIconsAndKinds) {
	const Game game;
	Art art;
	art.Load(Folders::Assets() / "art");
	// The range starts below the first slot and goes up to 14, so that numbers which name no slot
	// must also give an icon that exists.
	for (int32_t slot = -1; slot < 15; slot++)
		art.Picture("uiIcon", GetEquipmentSlotTypeIcon(eSoulItemEquipSlotType(slot)));
	art.Picture(GetSoulAtlas(), GetSoulIcon());
	EXPECT_EQ(art.Unknown(), std::vector<std::string>());

	EXPECT_EQ(GetEquipmentType(eSoulItemEquipSlotType::Shield), eSoulItemEquipmentType::Shield);
	EXPECT_EQ(GetEquipmentType(eSoulItemEquipSlotType::Ring2), eSoulItemEquipmentType::Ring);
	// Max is no slot of its own and falls back to Weapon.
	EXPECT_EQ(GetEquipmentType(eSoulItemEquipSlotType::Max), eSoulItemEquipmentType::Weapon);
}

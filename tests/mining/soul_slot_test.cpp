/*
 * Taps a hero's item slot and reads the tool tip. An empty slot tells the highest level for the
 * grades that the smithy knows; a filled one explains something else and shows its item's level.
 */
#include "engine/camera.h"
#include "engine/layouts.h"
#include "heroes/user_character_data.h"
#include "items/soul_item_info.h"
#include "mining/screens/hero_soul_item_slot.h"
#include "tests/mining/test_village.h"
#include "ui/tool_tip.h"

namespace {

struct SoulSlot : VillageTest {
	// What a tap explains, in lines.
	std::vector<std::string> Tap() {
		slot.OnClick_Item();
		const std::string text = ToolTip::Instance().GetNode()->FindBelow("text")->Get<Label>()->Text();
		std::vector<std::string> lines;
		// When no break is left, the end is the text's size and the next start lies behind it, so
		// the loop stops after the last line. An empty text gives one empty line.
		for (size_t from = 0, end; from <= text.size(); from = end + 2) {
			end = std::min(text.find("\r\n", from), text.size());
			lines.push_back(text.substr(from, end - from));
		}
		return lines;
	}

	HeroSoulItemSlot& slot = *Layouts::Load("HeroSoulItemSlot", game.Root())->Get<HeroSoulItemSlot>();
	UserCharacterInfo& hero = player.Get<UserCharacterData>().characterList[0];
};

TEST_F(SoulSlot, TellsUpToWhichLevelTheSmithyForges) {
	hero.soulItemList[1].maxLevel = {4, 3, 1, 1, 1, 1};
	slot.Init(hero, eSoulItemEquipSlotType::Shield);
	const std::vector<std::string> lines = Tap();
	ASSERT_EQ(lines.size(), 3u) << "a new smithy knows two grades";
	EXPECT_EQ(lines[0], "[b]방패[/b]");
	EXPECT_EQ(lines[1], "[FFFFFF]일반 등급 최대 레벨[-]: 4 레벨");
	EXPECT_EQ(lines[2], "[00FF00]고급 등급 최대 레벨[-]: 3 레벨");

	hero.EquipSoulItem(SoulItemInfo(eSoulItemEquipSlotType::Shield, eVillageItemQuality::B, 9).ToRecord(),
	                   eSoulItemEquipSlotType::Shield);
	// Set up again, since the slot is to show the item just put on.
	slot.Init(hero, eSoulItemEquipSlotType::Shield);
	EXPECT_NE(Tap().front(), lines[0]);
	EXPECT_EQ(slot.GetNode()->FindBelow("itemLevel")->Get<Label>()->Text(), "9 Lv");
}

} // namespace

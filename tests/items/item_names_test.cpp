/*
 * Checks the names, icons, colours and descriptions that items show to the player. One test walks
 * the whole item list and asks for a name and pictures of each entry; the others pin exact texts
 * for chosen ids, qualities and abilities. Items are mostly built straight from an id and a
 * quality, while talismans go through a helper because their name and text hang on the ability and
 * its rolled value. The expected strings hold colour tags such as [00FF00]...[-], so a changed tag
 * fails as well as a changed word.
 */
#include "items/item_names.h"

#include "engine/art.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "items/ability_texts.h"
#include "items/item_data.h"

#include <gtest/gtest.h>

using namespace Util;

namespace {

struct ItemNames : testing::Test {
	Game game;
};

// The id stays the same for every ability, so a difference in the result can come from the ability
// alone. The value goes into randomSeed, and SetData runs last, when both are in place.
ItemInfo Talisman(eItemSpecialAbility ability, int32_t value = 5) {
	ItemInfo item(eItemID::TalisMan1Aqua);
	item.itemSpecialAbility = ability;
	item.randomSeed = value;
	item.SetData();
	return item;
}

} // namespace

TEST_F(ItemNames, EveryItemHasANameAndAPicture) {
	Art art;
	art.Load(Folders::Assets() / "art");
	// Ids are gathered instead of asserted one by one, so a single comparison shows all the items
	// that fall short.
	std::string nameless, invisible;
	for (const ItemInfo& item : ItemData::GetItemList()) {
		const std::string id = std::to_string(int32_t(item.row->itemID)) + ' ';
		if (GetItemName(item).empty())
			nameless += id;
		if (GetSprite(item).empty())
			invisible += id;
		EXPECT_FALSE(GetItemTypeString(item).empty());
		// The returned pictures are dropped here. The calls matter because Unknown() must still be
		// empty after them.
		art.Picture(GetAtlas(item), GetSprite(item));
		art.Picture(GetAtlas(item), GetTransparentSprite(item));
	}
	// What a talisman is called depends on its ability.
	std::string talismans;
	// The end is exclusive, so the random talisman needs a name of its own. The strings are
	// compared whole, so the item list must also hold these ids in rising order.
	for (int32_t id = int32_t(eItemID::TalisMan1Aqua); id < int32_t(eItemID::TalisManRandom); id++)
		talismans += std::to_string(id) + ' ';
	EXPECT_EQ(nameless, talismans);
	// Exactly these two ids go without a sprite. One more, or a picture given to either, breaks
	// the comparison.
	EXPECT_EQ(invisible, "252 254 ");
	EXPECT_EQ(art.Unknown(), std::vector<std::string>());
	const ItemInfo bead(eItemID::OblivionBead);
	EXPECT_EQ(art.Picture(GetAtlas(bead), GetTransparentSprite(bead)).shade,
	          art.Picture(GetAtlas(bead), GetSprite(bead)).shade)
	    << "the same thing in every window";
}

TEST_F(ItemNames, NamesFollowQualityStatAndAbility) {
	using enum eItemQuality;
	using enum eItemSpecialAbility;
	const auto jewel = [](int32_t id) { return GetItemName(ItemInfo(eItemID(id))); };
	EXPECT_EQ(GetItemName(ItemInfo(eItemID::Essence, B)), "빛나는 정수");
	EXPECT_EQ(GetItemName(ItemInfo(eItemID::PromotionStone, A)), "찬란한 승급석");
	EXPECT_EQ(GetItemName(ItemInfo(eItemID::JewelPiece, S)), "다이아몬드 조각");
	EXPECT_EQ(GetItemName(ItemInfo(eItemID::RaidPlateGlove)), "티타늄 장갑");
	EXPECT_EQ(GetItemName(ItemInfo(eItemID(2013))), "룬");
	EXPECT_EQ(jewel(3006), "파괴의 보석");
	// This is id 4078. Its name is that of 3006 with one more word in front.
	EXPECT_EQ(jewel(4000 + 6 * 13), "상급 파괴의 보석");
	const std::pair<eItemSpecialAbility, const char*> talismans[] = {
	    {PlusAttack, "파워의 부적"},    {IncreaseMDamageReduce, "천사의 부적"},
	    {KnightSkill3, "기사의 부적"},  {WarriorTankerAllSkill, "탱커의 부적"},
	    {AllSkillLevel, "초월의 부적"}, {ReinforceHelmet, "가면의 부적"},
	    {ReinforceAll, "종말의 부적"},
	};
	for (const auto& [ability, name] : talismans)
		EXPECT_EQ(GetItemName(Talisman(ability)), name);

	// The title takes the colour of the quality, and the description follows after a line break.
	// The sword below has no description, so nothing may trail its closing tag.
	EXPECT_EQ(GetItemTooltipWithTitle(ItemInfo(eItemID::Metal, S)), "[BD00FF]티타늄 주괴[-]\r\n무기 강화 재료 입니다.");
	EXPECT_EQ(GetItemTooltipWithTitle(ItemInfo(eItemID::Sword)), "[FFFFFF]성기사의 검[-]");
	EXPECT_EQ(GetRuneStatString(ItemInfo(eItemID(2213))), "마법 데미지 감소,공격력(주문력)");
	EXPECT_EQ(GetEquipmentTypeString(eEquipSlotType::Ring2), "반지");
}

TEST_F(ItemNames, IconsFollowQualityAndStat) {
	// The number at the end of a sprite can't be worked out from the quality alone: at S, id 19
	// ends in 4 and id 86 in 5.
	const std::tuple<int32_t, eItemQuality, const char*> rows[] = {
	    {1, eItemQuality::C, "shopIcon dagger_01"},
	    {6, eItemQuality::S, "itemIcon2 sword5"},
	    {19, eItemQuality::S, "itemIcon2 Mage Hat4"},
	    {86, eItemQuality::S, "itemIcon2 metal glove5"},
	    {92, eItemQuality::S, "itemIcon2 raid_leather_armor"},
	    {105, eItemQuality::S, "itemIcon2 Heavy Glove_5"},
	    {204, eItemQuality::B, "itemIcon2 necklace_dealer2"},
	    {255, eItemQuality::A, "itemIcon2 essence_a"},
	    {273, eItemQuality::S, "shopIcon ForestStone"},
	    {2400, eItemQuality::S, "itemIcon2 Ruin Stone_03"},
	    {4000, eItemQuality::S, "shopIcon 2jewel5"},
	    {4176, eItemQuality::S, "itemIcon2 dimondpiece"},
	    {11005, eItemQuality::S, "shopIcon Charm_icon02_red"},
	    {11015, eItemQuality::S, "shopIcon Charm_icon04_purple"},
	};
	for (const auto& [id, quality, icon] : rows) {
		const ItemInfo item(eItemID(id), quality);
		EXPECT_EQ(GetAtlas(item) + ' ' + GetSprite(item), icon);
	}
	EXPECT_EQ(GetTransparentSprite(ItemInfo(eItemID(4000 + 5 * 13))), "2jewel8_a");
	EXPECT_EQ(GetTransparentSprite(ItemInfo(eItemID::OblivionBead)), "oblivion_bead");
	// 219 is DB in hexadecimal, so this is the FFDB00 of the text tags as fractions of one.
	EXPECT_EQ(GetItemColor(ItemInfo(eItemID::Sword, eItemQuality::A)), (Color{1, 219 / 255.0f, 0}));
}

TEST_F(ItemNames, AbilitiesTellWhatTheyDo) {
	using enum eItemSpecialAbility;
	ItemInfo hat(eItemID::RaidClothHat);
	EXPECT_EQ(GetItemSpecialAbilityInfo(hat), "");
	hat.itemSpecialAbility = HPRecoveryWhenDamaged;
	// On the hat the ability reads randomSeed2, and 7 becomes a 7% chance. A talisman reads
	// randomSeed, which is where the +5 further down comes from.
	hat.randomSeed2 = 7;
	EXPECT_EQ(GetItemSpecialAbilityInfo(hat),
	          "피해를 입을 시 [00FF00]7%[-] 확률로 내 남은 생명력의 [00FF00]3%[-] 회복(회복 확률 및 회복량 각각 최대 "
	          "[00FF00]10%[-] 제한)");
	hat.itemSpecialAbility = AllSkillLevelIncrease;
	EXPECT_EQ(GetItemSpecialAbilityInfo(hat), "모든 스킬 레벨 [00FF00]+7[-] 증가");
	EXPECT_EQ(GetItemSpecialAbilityInfo(Talisman(KnightSkill3)), "전장의 함성 스킬 레벨 [00FF00]+5[-] 증가");
	EXPECT_EQ(GetItemSpecialAbilityInfo(Talisman(BardAllSkill)), "바드 모든 스킬 레벨 [00FF00]+5[-] 증가");
	EXPECT_EQ(GetItemSpecialAbilityInfo(Talisman(ReinforceGlove)), "글러브 강화 레벨 [00FF00]+5[-] 증가");

	const std::string help = GetRaidAbilityDesc();
	// The line breaks on both sides make sure that the sentence has a line to itself.
	EXPECT_NE(help.find("\r\n스테이지에서 골드 획득 [00FF00]1%[-] ~ [00FF00]10%[-] 증가\r\n"), help.npos) << help;
	EXPECT_EQ(std::ranges::count(help, '\n'), 24);

	EXPECT_EQ(GetItemAbilityColor(eItemAbility::Frozen3) + GetItemAbilityName(eItemAbility::Frozen3),
	          "[BD00FF]빙결(상급)");
	EXPECT_EQ(GetItemAbilityDesc(eItemAbility::Frozen3),
	          "일반 공격 시 대상의 1.5 반경 공격 속도 및 시전 속도 60% 감소(3초 동안), 주문력 증가 60%");
	// The joined text is empty only when both the name and the description are.
	EXPECT_EQ(GetItemAbilityName(eItemAbility::None) + GetItemAbilityDesc(eItemAbility::None), "");
}

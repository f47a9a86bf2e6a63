/*
 * Compares whole tooltips, reward looks and auction lines with the text a player reads. The tests
 * change one item step by step and ask again, which shows the part that each change adds, replaces
 * or removes. Stats come from the item itself, while the number owned comes from the bag of the
 * current player, so the fixture gives every test new user data.
 */
#include "items/item_tooltip.h"

#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/reward_look.h"
#include "engine/game.h"
#include "items/ability_texts.h"
#include "items/inventory_manager.h"
#include "items/item_info.h"
#include "items/soul_item_info.h"

#include <gtest/gtest.h>

using Util::GetItemToolTip;

namespace {

struct ItemToolTip : testing::Test {
	// Members are built before this body runs, so the Game already exists when the user data is
	// replaced.
	ItemToolTip() { DataManager::Instance().userData = std::make_unique<UserData>(); }

	Game game;
};

} // namespace

TEST_F(ItemToolTip, TellsAllOfAWeapon) {
	ItemInfo sword(eItemID::Sword, eItemQuality::B);
	sword.reinforceLevel = 2;
	sword.itemAbility = eItemAbility::Piercing;
	// Kept apart from the enchantment because the socket text has to land between the two.
	const std::string head = "[00FF00]성기사의 검[-]\r\n무기-도검\r\n강화 레벨: +2\r\n공격력: [00FF00]1,125[-]\r\n"
	                         "적중율: [00FF00]0.05%[-]";
	const std::string enchantment =
	    "\r\n\r\n마법 부여: [00FF00]피어싱(하급)[-]\r\n일반 공격 시 20% 확률로 대상 관통, 공격력 증가 20%";
	EXPECT_EQ(GetItemToolTip(sword), head + enchantment);

	ItemInfo gem(eItemID(3001));
	gem.randomSeed = 5;
	gem.SetData();
	sword.SetSocketItem(gem);
	const std::string socket = "\r\n\r\n소켓: [FFDB00]티탄의 보석[-]\r\n체력: [00FF00]6,680[-] [9F9F9F](등급: 9.5)[-]";
	EXPECT_EQ(GetItemToolTip(sword), head + socket + enchantment);

	sword.itemAbility = eItemAbility::None;
	sword.SetEmptySocketItem();
	sword.itemCount = 2;
	// The level is still 2 here, yet its line disappears along with the stats once the count is
	// above one.
	EXPECT_EQ(GetItemToolTip(sword), "[00FF00]성기사의 검[-]") << "of several only the name";
}

TEST_F(ItemToolTip, TellsWhereItComesFromAndWhatIsOpen) {
	const std::string hat = GetItemToolTip(ItemInfo(eItemID::RaidClothHat));
	EXPECT_NE(hat.find("체력: [00FF00]랜덤("), hat.npos);
	// A non-breaking space follows the star, and an ordinary one would not match.
	EXPECT_TRUE(hat.ends_with("\r\n[00FF00]추가 랜덤 속성[-]\r\n[sub]*\u00A0레이드 클리어 보상[/sub]")) << hat;

	ItemInfo talisman(eItemID::TalisMan1Red);
	talisman.itemSpecialAbility = eItemSpecialAbility::IncreaseAttack;
	// As a stat, 25 reads as 2.5%. With the skill ability below, the same seed reads as 25 whole
	// levels.
	talisman.randomSeed = 25;
	talisman.SetData();
	EXPECT_EQ(GetItemToolTip(talisman), "[BD00FF]파워의 부적[-]\r\n착용 시 귀속됨\r\n부적 슬롯 색상: "
	                                    "[FF0029]빨간색[-]\r\n\r\n공격력: [00FF00]+2.5%[-]");
	talisman.itemSpecialAbility = eItemSpecialAbility::GunnerSkill2;
	talisman.isBinded = true;
	// Needed again because the ability has changed since the last call.
	talisman.SetData();
	EXPECT_EQ(GetItemToolTip(talisman), "[BD00FF]거너의 부적[-]\r\n귀속 아이템\r\n부적 슬롯 색상: [FF0029]빨간색[-]\r\n"
	                                    "거너 전용\r\n\r\n헤드샷 스킬 레벨 [00FF00]+25[-] 증가");
	EXPECT_TRUE(GetItemToolTip(ItemInfo(eItemID::TalisManRandom)).starts_with("[BD00FF]랜덤 부적[-]\r\n\r\n드랍 시"));
}

TEST_F(ItemToolTip, RewardsShowAsTheItem) {
	// Quality 2 is A, counting from C as 0.
	AssetInfoClass reward{
	    .assetType = eAssetType::Item, .amount = 1200, .itemID = int32_t(eItemID::Essence), .itemQuility = 2};
	// Seven in the bag against 1200 in the reward shows that the tooltip counts what is owned, not
	// what is given.
	Mine<InventoryManager>().AddItem(ItemInfo(eItemID::Essence, eItemQuality::A), 7);
	const RewardLook look = Util::GetRewardLook(reward);
	EXPECT_EQ(look.atlas + ' ' + look.icon + ' ' + look.name + ' ' + look.amount,
	          "itemIcon2 essence_a 찬란한 정수 x1200");
	EXPECT_EQ(look.frame, "quality_g") << "golden, as in the bag";
	EXPECT_EQ(look.tooltip, "[FFDB00]찬란한 정수[-]\r\n장비 강화 재료 입니다.\r\n\r\n보유 갯수: 7개");
	EXPECT_TRUE(GetItemToolTip(SoulItemInfo(eSoulItemEquipSlotType::Weapon, eVillageItemQuality::B, 3))
	                .starts_with("영혼의 검\r\n[00FF00]고급 등급[-]\r\n3 레벨\r\n공격력"));
	// An id without an item must give an empty icon and not fail.
	reward.itemID = 999;
	EXPECT_EQ(Util::GetRewardLook(reward).icon, "");
}

TEST_F(ItemToolTip, ListsShowTheStatsInOneLine) {
	ItemInfo gem(eItemID(3001));
	gem.randomSeed = 5;
	gem.SetData();
	// The tooltip above adds a rating to this same gem, but the list leaves it out.
	EXPECT_EQ(Util::GetAuctionItemStats(gem), "체력: [00FF00]6,680[-]");

	const ItemInfo bow(eItemID::BowBoss, eItemQuality::A);
	// Attack appears twice, once as an amount and once as a percentage.
	EXPECT_EQ(Util::GetAuctionItemStats(bow),
	          "공격력: [00FF00]3,375[-], 공격력: [00FF00]+2%[-], 공격속도: [00FF00]-0.03%[-]");

	ItemInfo talisman(eItemID::TalisMan1Red);
	talisman.itemSpecialAbility = eItemSpecialAbility::IncreaseAttack;
	talisman.randomSeed = 25;
	talisman.SetData();
	EXPECT_EQ(Util::GetAuctionItemStats(talisman), "공격력: [00FF00]+2.5%[-]");
	talisman.itemSpecialAbility = eItemSpecialAbility::GunnerSkill2;
	talisman.SetData();
	// A skill talisman has no stat to list, so its ability sentence takes that place.
	EXPECT_EQ(Util::GetAuctionItemStats(talisman), Util::GetItemSpecialAbilityInfo(talisman));
}

/*
 * Saves heroes to text, loads them into a new player and checks what survives, what is written
 * again and what is put right on the way. A save names only heroes that have changed since the
 * last one the server confirmed, so the tests compare the list of units in it. Loading completes
 * records that lack something and must neither lose what it cannot read nor overwrite it on the
 * server. Most tests therefore build a record, change it by hand, load it and save once more.
 * Heroes received from another player take a different path and stay as they came.
 */
#include "data/mail_data.h"
#include "engine/log.h"
#include "heroes/skill_data.h"
#include "items/item_data.h"
#include "items/user_inventory_data.h"
#include "tests/heroes/test_heroes.h"

using enum eUnitID;

namespace {

struct HeroSaveTest : HeroTest {
	// What a save holds of the heroes; the server gets it unless told otherwise.
	std::string Save(UserData& of, bool arrives = true) {
		// Each save gets a number of its own, and SetSavedData with that number confirms it.
		// Without the confirmation its changes still count as unsaved, and the next save has to
		// carry them again.
		const auto bundle = of.ToBundle(++number);
		if (arrives)
			of.SetSavedData(number);
		return bundle.parts[1];
	}

	// The player after a restart.
	UserData& Load(const std::string& text) {
		SaveDataClass bundle;
		bundle.parts[0] = Util::Serialize(UserSaveDataOrgClass{});
		bundle.parts[1] = text;
		// The new player takes the old one's place in DataManager before the data is read. The
		// assignment destroys the player held there, so references to its heroes must not be used
		// afterwards.
		UserData& loaded = *(DataManager::Instance().userData = std::make_unique<UserData>());
		loaded.JsonToData(bundle);
		return loaded;
	}

	static UserCharacterInfo& HeroOf(UserData& player, eUnitID unitID) {
		return *player.Get<UserCharacterData>().GetHero(unitID);
	}

	int64_t number = 0;
};

// Keeps the order of the save, which the comparisons rely on. Text that cannot be read gives an
// empty list.
std::vector<eUnitID> UnitsIn(const std::string& text) {
	std::vector<eUnitID> units;
	for (const UserCharacterInfoClass& hero :
	     Util::Deserialize<std::vector<UserCharacterInfoClass>>(text).value_or(std::vector<UserCharacterInfoClass>()))
		units.push_back(hero.unitID);
	return units;
}

using Units = std::vector<eUnitID>;

} // namespace

TEST_F(HeroSaveTest, EverythingOfAHeroSurvivesARestart) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	hero.grade = 15;
	hero.silverLevel = 140;
	hero.silverMaxLevel = 2;
	hero.reinforceLevel = 7;
	hero.position = {eUnitPosition::A, eUnitPosition::B, eUnitPosition::C, eUnitPosition::None};
	hero.getSoulItemCount = 11;
	hero.skillDataList[2]->skillLevel = 25;
	hero.EquipSoulItem({{{int32_t(eSoulItemID::Sword), 2, 1}}}, eSoulItemEquipSlotType::Weapon);

	ItemInfo sword(eItemID::SwordRaid, eItemQuality::S);
	sword.uniqueID = 77; // from the bag
	sword.reinforceLevel = 30;
	sword.itemSpecialAbility = eItemSpecialAbility::AttackRateIncrease;
	sword.randomSeed = 25;
	sword.randomSeed2 = 12;
	sword.DoMakeSocket();
	ItemInfo gem(eItemID(3000), eItemQuality::A);
	gem.randomSeed = 77;
	sword.SetSocketItem(gem);
	sword.SetData();
	EXPECT_FALSE(hero.EquipItem(sword, eEquipSlotType::Weapon));
	// The sword stays in the first set and the talisman goes into the second, so the save has to
	// keep both apart.
	hero.SetActiveSlotIndex(1);
	ItemInfo talisman(eItemID::TalisMan1Red);
	talisman.itemSpecialAbility = eItemSpecialAbility::PlusAttack;
	talisman.randomSeed = 500;
	talisman.SetData();
	hero.talismanSlots[1][0] = talisman.GetTalismanColor();
	EXPECT_TRUE(hero.EquipTalismanItem(talisman));

	const UserCharacterInfoClass before = hero.ToRecord();
	EXPECT_EQ(before.characterItemList[0][0]->i1.h, 0);
	const std::string text = Save(player);
	EXPECT_EQ(UnitsIn(text).size(), 6u);
	UserData& loaded = Load(text);
	EXPECT_EQ(HeroOf(loaded, NewTanker1).ToRecord(), before);
	// Compared by itself, since a change of this count alone does not get a hero written.
	EXPECT_EQ(HeroOf(loaded, NewTanker1).getSoulItemCount, 11);
	EXPECT_EQ(Save(loaded), "") << "nothing changed";
}

TEST_F(HeroSaveTest, OnlyChangedHeroesAreWrittenUntilTheServerHasThem) {
	EXPECT_EQ(UnitsIn(Save(player)).size(), 6u);
	Hero(NewBard1).silverLevel++;
	Hero(NewArcher1).silverLevel++; // of whom the player has nothing
	// This save is not confirmed, so NewBard1 remains due and is named again by the next one. Once
	// that has arrived, there is nothing left to write.
	EXPECT_EQ(UnitsIn(Save(player, false)), Units{NewBard1});
	Hero(NewBard1).silverLevel++;
	EXPECT_EQ(UnitsIn(Save(player)), Units{NewBard1});
	EXPECT_EQ(Save(player), "");
	Hero(NewBard1).getSoulItemCount++;
	EXPECT_EQ(Save(player), "");
}

// Else the team of a new player would be gone after the first save of a single hero.
TEST_F(HeroSaveTest, OwnedHeroesThatTheSaveDoesNotNameAreWritten) {
	UserData& loaded = Load(Util::Serialize(std::vector{Hero(NewBard1).ToRecord()}));
	EXPECT_EQ(HeroOf(loaded, NewTanker1).position[0], eUnitPosition::None);
	// NewBard1 is left out because the save already holds him as he is. The other five of the
	// starting team are owned but not named there, so they are written.
	EXPECT_EQ(UnitsIn(Save(loaded)), (Units{NewAssasin1, NewTanker1, NewMagician1, NewBuffer1, NewGunner1}));
}

TEST_F(HeroSaveTest, OldSavesAreCompletedAndOnlyTheirHeroesWritten) {
	UserCharacterInfoClass highSoul = Hero(NewTanker1).ToRecord();
	highSoul.soulItemList[3].item = {{{int32_t(eSoulItemID::Armor), 1, 7}}};
	// The worn item has level 7 but the recorded ceiling for its quality is 5; loading lifts the
	// ceiling to the item's level.
	highSoul.soulItemList[3].maxLevel[1] = 5;

	UserCharacterInfoClass noColors = Hero(NewBard1).ToRecord();
	// Slots without colours get new ones on loading, which need not suit the talisman worn in
	// them. It is therefore taken out and has to turn up in the mail or in the bag.
	noColors.talismanSlots = {};
	noColors.talismanItemList[0][0] = ItemInfo(eItemID::TalisMan1Red).ToRecord();

	UserCharacterInfoClass noRoll = Hero(NewGunner1).ToRecord();
	noRoll.characterItemList[0][0] = ItemInfo(eItemID::GunRaid).ToRecord();

	std::vector<UserCharacterInfoClass> all{highSoul, noColors, noRoll};
	// The rest of the team is named unchanged. Otherwise these three would be written as owned
	// heroes that the save lacks, and the last check could not single out the completed ones.
	for (const eUnitID unit : {NewAssasin1, NewMagician1, NewBuffer1})
		all.push_back(Hero(unit).ToRecord());
	UserData& loaded = Load(Util::Serialize(all));

	EXPECT_EQ(HeroOf(loaded, NewTanker1)
	              .GetEquippedSoulItemSlotMaxLevel(eSoulItemEquipSlotType::Armor, eVillageItemQuality::B),
	          7);
	UserCharacterInfo& bard = HeroOf(loaded, NewBard1);
	for (const auto& colors : bard.talismanSlots)
		for (int32_t color = 0; color < 4; color++)
			EXPECT_NE(std::ranges::count(colors, eTalismanColorType(color)), 0);
	EXPECT_FALSE(bard.GetActiveSlotTalismanItemList()[0]);
	const auto mails = loaded.Get<MailData>().GetSortedMailList();
	ASSERT_EQ(mails.size() + loaded.Get<UserInventoryData>().inventoryItemList.size(), 1u)
	    << "the talisman is not lost";
	const ItemInfo& gun = *HeroOf(loaded, NewGunner1).GetItem(eEquipSlotType::Weapon);
	EXPECT_NE(gun.randomSeed, 0);
	EXPECT_NE(gun.itemSpecialAbility, eItemSpecialAbility::None);
	EXPECT_EQ(UnitsIn(Save(loaded)), (Units{NewTanker1, NewBard1, NewGunner1}));
}

TEST_F(HeroSaveTest, AnUnknownItemLeavesItsPlaceFreeAndIsNotLost) {
	Log::SetPrinting(false);
	ItemInfoClass unknown;
	unknown.i1.a[0] = 9999;
	UserCharacterInfoClass record = Hero(NewTanker1).ToRecord();
	record.characterItemList[0][1] = unknown;
	UserData& loaded = Load(Util::Serialize(std::vector{record}));
	UserCharacterInfo& hero = HeroOf(loaded, NewTanker1);
	EXPECT_FALSE(hero.GetItem(eEquipSlotType::Helmet));
	EXPECT_EQ(hero.ToRecord().characterItemList[0][1], unknown);

	// The unknown item held the place only in the record, so the hat goes on and nothing is handed
	// back. The record itself moves from the hero to the bag's part of the save.
	EXPECT_FALSE(hero.EquipItem(ItemInfo(eItemID::PlateHat), eEquipSlotType::Helmet));
	EXPECT_NE(hero.ToRecord().characterItemList[0][1], unknown);
	const auto bundle = loaded.ToBundle(9);
	EXPECT_NE(bundle.parts[2].find("9999"), std::string::npos) << "the bag's save holds it";
}

TEST_F(HeroSaveTest, WhatMakesNoSenseChangesNothingElse) {
	Log::SetPrinting(false);
	UserCharacterInfoClass wild = Hero(NewTanker1).ToRecord();
	wild.grade = 99;
	wild.silverLevel = -5;
	wild.activeSlotIndex = 7;
	wild.position = {eUnitPosition(55), eUnitPosition(-1), eUnitPosition::Max, eUnitPosition::A};
	wild.talismanSlots[0][0] = eTalismanColorType(9);
	wild.totalAbsorbRate = -1;
	wild.soulItemList[0].item = {{{int32_t(eSoulItemID::Sword), 50, -3}}};
	wild.skillDataList.push_back({eSkillID(900), 3});
	wild.skillDataList[0].skillLevel = 0;
	UserCharacterInfoClass knight = wild;
	knight.unitID = NewKnight1;
	std::string text = Util::Serialize(std::vector{wild, knight});
	// Opens the finished JSON array again to add entries that no record would produce: a null, one
	// with text where a list belongs, and one with a number alone.
	text.back() = ',';
	text += R"(null,{"0":31,"10":"no list"},{"0":62}])";
	std::string reported;
	const int listener = Log::Listen([&](const Log::Line& line) { reported += line.text; });
	UserData& loaded = Load(text);
	Log::Unlisten(listener);
	EXPECT_NE(reported.find("1 items"), std::string::npos) << "the soul item";
	const UserCharacterInfo& hero = HeroOf(loaded, NewTanker1);
	EXPECT_GE(hero.silverLevel, 1);
	EXPECT_LE(hero.grade, 35);
	EXPECT_EQ(hero.GetUnitPosition(0), eUnitPosition::None);
	EXPECT_FALSE(hero.GetSoulItem(eSoulItemEquipSlotType::Weapon));
	EXPECT_EQ(hero.ToRecord().soulItemList[0].item, wild.soulItemList[0].item) << "it is written back as it came";
	EXPECT_EQ(hero.skillDataList[0]->skillLevel, 1);
	EXPECT_GE(hero.GetTotalBattlePower(), 1);
	// An owned hero whom a save does not name is normally written. Owning NewBerserk1 therefore
	// makes the check below depend on his unreadable entry and not on his being unowned.
	HeroOf(loaded, NewBerserk1).SetPurchased(true);
	for (const eUnitID unit : UnitsIn(Save(loaded)))
		EXPECT_NE(unit, NewBerserk1) << "the server keeps what this client cannot read";
}

TEST_F(HeroSaveTest, ATeamThatCannotBeReadIsNotOverwritten) {
	Log::SetPrinting(false);
	UserData& loaded = Load(R"([{"0":61,"10":"no list"}])");
	for (const eUnitID unit : UnitsIn(Save(loaded)))
		EXPECT_NE(unit, NewTanker1);
	// The unreadable entry is kept from being overwritten, yet the player still gets the starting
	// team of six to play with.
	EXPECT_EQ(loaded.Get<UserCharacterData>().GetAllocatedCharacterList(-1).size(), 6u) << "somebody has to fight";
}

TEST_F(HeroSaveTest, AReceivedHeroStaysAsItCame) {
	UserCharacterInfoClass record = Hero(NewTanker4).ToRecord();
	record.purchased = 1;
	record.totalAbsorbRate = 2.5f;
	record.talismanSlots = {};
	record.position[0] = eUnitPosition::E;
	SaveDataClass bundle;
	bundle.parts[0] = Util::Serialize(UserSaveDataOrgClass{});
	bundle.parts[1] = Util::Serialize(std::vector{record});
	// Built straight from the bundle and not put into DataManager, so its heroes are not the
	// player's own. Empty talisman colours stay empty here, while loading one's own save would
	// fill them in.
	UserData other(bundle);
	const UserCharacterInfo& hero = *other.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	EXPECT_EQ(hero.unitID, NewTanker4);
	EXPECT_EQ(hero.totalAbsorbRate, 2.5f);
	EXPECT_EQ(hero.talismanSlots, record.talismanSlots);
	EXPECT_FALSE(hero.IsMine());
	// The record names a single hero, so the role of head hero falls to her alone.
	EXPECT_EQ(other.Get<UserCharacterData>().GetHeadHero(), &hero);
}

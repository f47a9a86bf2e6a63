/*
 * Checks what the player's hero list answers: which heroes exist and are owned, how the lists are
 * filtered and sorted, and which hero stands for the player. Each test starts from the fixture's
 * fresh player, whose six starters stand in team 0, changes hero fields or the save data directly,
 * and reads the lists back. IdsOf turns the returned pointers into unit IDs, so the comparisons
 * cover the order as well as the content. The team index in the save data is shared state: it
 * decides which team several of the lists treat as the current one.
 */
#include "data/server_prefab_data.h"
#include "heroes/skill_data.h"
#include "tests/heroes/test_heroes.h"

#include <set>

using enum eUnitID;

namespace {

using Ids = std::vector<eUnitID>;

Ids IdsOf(const UserCharacterData::HeroList& list) {
	Ids ids;
	for (const UserCharacterInfo* hero : list)
		ids.push_back(hero->unitID);
	return ids;
}

} // namespace

TEST_F(HeroTest, ANewPlayerHasAPlacedTeamOfStarters) {
	EXPECT_EQ(heroes.characterList.size(), 77u);
	EXPECT_EQ(IdsOf(heroes.GetAllocatedCharacterList(0)),
	          (Ids{NewTanker1, NewGunner1, NewAssasin1, NewBuffer1, NewBard1, NewMagician1}));
	EXPECT_EQ(heroes.GetPurchasedCharacterList().size(), 6u);
	// Emplace reports false for a pair that is already there, so no two heroes may share both job
	// and quality.
	std::set<std::pair<eUnitJob, eCardQuality>> kinds;
	for (const UserCharacterInfo& hero : heroes.characterList) {
		EXPECT_TRUE(kinds.emplace(hero.unitJob, hero.quality).second);
		// The last digit of the unit name gives the quality: NewTanker1 yields '1' - '1' = 0, the
		// number of quality C.
		EXPECT_EQ(int32_t(hero.quality), EnumName(hero.unitID).back() - '1');
		EXPECT_NE(hero.unitJob, eUnitJob::Knight);
		EXPECT_EQ(hero.skillDataList.size(), 5u);
	}
	EXPECT_EQ(heroes.GetHero(NewKnight1), nullptr);
	EXPECT_EQ(heroes.GetHero(eUnitJob::Tank, eCardQuality::C), &Hero(NewTanker1));
	EXPECT_EQ(heroes.GetHero(eUnitJob::Tank, eCardQuality::M), nullptr) << "it has no cards";
}

TEST_F(HeroTest, ACardMakesAHeroOwned) {
	UserCharacterInfo& hero = Hero(NewHealer3);
	EXPECT_FALSE(hero.IsPurchased());
	Card(NewHealer3).SetCount(1);
	EXPECT_TRUE(hero.IsPurchased());
	// The card count alone makes the hero owned and the field stays 0, so ownership has to be
	// asked through IsPurchased.
	EXPECT_EQ(hero.purchased, 0);
}

TEST_F(HeroTest, AHeroHasNamesAndPictures) {
	player.userSaveData.server = 12;
	player.userSaveData.no = 345;
	// Server, player number and unit name are joined without separators. A hero made outside a
	// player's list, as below, gets the bare name.
	EXPECT_EQ(Hero(NewTanker1).GetHeroKey(), "12345NewTanker1");
	EXPECT_EQ(UserCharacterInfo(NewTanker1).GetHeroKey(), "NewTanker1");
	const std::tuple<eUnitID, std::string, std::string> looks[] = {
	    {NewAssasin1, "NewAssasin1", "Assasin1"},
	    {NewAssasin3, "NewAssasin2", "Assasin2"},
	    {NewAssasin5, "NewAssasin5", "Assasin4"},
	    {NewAssasin7, "NewAssasin5", "Assasin4"},
	};
	for (const auto& [unit, clip, portrait] : looks) {
		EXPECT_EQ(Hero(unit).GetAniName(), clip);
		EXPECT_EQ(Hero(unit).GetPortrait(), portrait);
	}
}

TEST_F(HeroTest, ListsFollowTheFormationOfTheOwner) {
	player.userSaveData.teamFormatinoIndex = 1;
	Hero(NewHealer2).SetPurchased(true);
	Hero(NewHealer2).position[1] = eUnitPosition::C;
	Hero(NewArcher2).SetPurchased(true);
	Hero(NewArcher2).position[3] = eUnitPosition::A;
	Hero(NewArcher3).SetPurchased(true);

	// Index -1 means the current team, here team 1, while 3 names the island directly.
	EXPECT_EQ(IdsOf(heroes.GetAllocatedCharacterList(-1)), Ids{NewHealer2});
	EXPECT_EQ(IdsOf(heroes.GetAllocatedCharacterList(3)), Ids{NewArcher2});
	// The team, heroes of another one, and those without.
	EXPECT_EQ(IdsOf(heroes.GetPurchasedCharacterList(true, 1)),
	          (Ids{NewHealer2, NewAssasin1, NewTanker1, NewMagician1, NewBuffer1, NewBard1, NewGunner1, NewArcher3}));
	// The starters of team 0 and the healer of team 1 are missing here; only the unplaced archer
	// and the island's own one remain.
	EXPECT_EQ(IdsOf(heroes.GetPurchasedCharacterList(true, 3)), (Ids{NewArcher3, NewArcher2}));
	// In the bag the island comes before the other teams.
	EXPECT_EQ(IdsOf(heroes.GetAllPurchasedCharacterListForCharacterInventory(true, false)),
	          (Ids{NewHealer2, NewArcher2, NewAssasin1, NewTanker1, NewMagician1, NewBuffer1, NewBard1, NewGunner1,
	               NewArcher3}));
	EXPECT_EQ(IdsOf(heroes.GetAllPurchasedCharacterListForCharacterInventoryUI()), Ids{NewHealer2});
	// Nine heroes are owned: six starters, NewHealer2 and two archers. The first switch shows all
	// but NewArcher2 on the island, hence eight, and the second adds that one.
	ServerPrefabData::SetInt("ShowUnplacedHero", 1);
	EXPECT_EQ(heroes.GetAllPurchasedCharacterListForCharacterInventoryUI().size(), 8u);
	ServerPrefabData::SetInt("ShowIslandHero", 1);
	EXPECT_EQ(heroes.GetAllPurchasedCharacterListForCharacterInventoryUI().size(), 9u);
	ServerPrefabData::SetInt("ShowUnplacedHero", 0);
	player.userSaveData.teamFormatinoIndex = 3;
	EXPECT_EQ(heroes.GetAllPurchasedCharacterListForCharacterInventoryUI().size(), 9u);
}

TEST_F(HeroTest, TheTeamEditorListsTheTeamAndThenTheStrongest) {
	for (const eUnitID unit : {NewArcher2, NewHealer2, NewHealer4, NewBard4, NewPaladin4})
		Hero(unit).SetPurchased(true);
	Hero(NewHealer2).grade = 3;
	Hero(NewBard4).reinforceLevel = 7;
	Hero(NewPaladin4).position[3] = eUnitPosition::A;
	const Ids list = IdsOf(heroes.GetPurchasedCharacterListOrderByGrade(0));
	// The first six entries are the placed team, so the comparison starts behind them.
	// NewPaladin4, the only one of the five with a place on the island, comes last.
	EXPECT_EQ(Ids(list.begin() + 6, list.end()), (Ids{NewBard4, NewHealer4, NewHealer2, NewArcher2, NewPaladin4}));
	EXPECT_EQ(list[0], NewTanker1) << "jobs order equals";
	EXPECT_EQ(IdsOf(heroes.GetHeroListForTransfer(Hero(NewHealer2))), Ids{NewHealer4});
	EXPECT_EQ(heroes.GetAllHeroList().size(), 55u);
	EXPECT_EQ(heroes.GetAllCharacterList(eUnitJob::Bard).size(), 5u);
	EXPECT_EQ(heroes.GetInitHero(eUnitPosition::G), &Hero(NewBuffer1));
}

TEST_F(HeroTest, OneHeroOfTheTeamStandsForThePlayer) {
	// The save names a place, not a hero. NewBard1 stands on H of team 0, and Saving derives the
	// hero ID from that.
	player.userSaveData.representationHeroIndex = int32_t(eUnitPosition::H);
	EXPECT_EQ(heroes.GetHeadHeroID(), NewBard1);
	heroes.Saving();
	EXPECT_EQ(player.userSaveData.representationHeroID, int32_t(NewBard1));

	// Who left the team is replaced by the first of it.
	Hero(NewBard1).position[0] = eUnitPosition::None;
	heroes.Saving();
	EXPECT_EQ(player.userSaveData.representationHeroID, int32_t(NewTanker1));
	EXPECT_EQ(player.userSaveData.representationHeroIndex, int32_t(eUnitPosition::B));

	player.userSaveData.teamFormatinoIndex = 2;
	heroes.Saving();
	EXPECT_EQ(player.userSaveData.teamFormatinoIndex, 0) << "an empty team is no team";
	EXPECT_EQ(player.userSaveData.representationHeroID, int32_t(NewTanker1));
}

TEST_F(HeroTest, SkillsOpenWithTheGrade) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	// Pairs of grade and open skills. The third skill opens at grade 3, the fourth at 5 and the
	// fifth at 8; grades 2, 4 and 7 check that none opens early.
	const std::pair<int32_t, size_t> steps[] = {{1, 2}, {2, 2}, {3, 3}, {4, 3}, {5, 4}, {7, 4}, {8, 5}, {35, 5}};
	for (const auto& [grade, open] : steps) {
		hero.grade = grade;
		EXPECT_EQ(hero.GetSkillList().size(), open) << grade;
	}
	EXPECT_EQ(hero.GetSkillList()[1]->skillID, eSkillID::ShieldHit);
}

/*
 * Checks the editing of a team: TeamFormation holds a draft of nine places, and Apply carries it
 * over to the heroes and the save data. SetPosition loads the draft of one team from the heroes,
 * and placing, exchanging or emptying changes nothing but the draft until it is applied. The
 * fixture listens to the player's signals and collects applied teams and new head heroes, so the
 * tests can compare announcements with the stored state. The last test leaves the draft aside and
 * covers the server request that changes the head hero.
 */
#include "heroes/team_formation.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "engine/random.h"
#include "tests/data/test_link.h"
#include "tests/heroes/test_heroes.h"

using enum eUnitID;
using enum eUnitPosition;

namespace {

struct TeamTest : HeroTest {
	TeamTest() {
		PlayerSignals::Current().teamApplied.Connect(&player, [this](int32_t team) { applied.push_back(team); });
		PlayerSignals::Current().headHeroChanged.Connect(&player, [this](eUnitID hero) { heads.push_back(hero); });
		team.SetPosition(0);
	}

	// The player owns these and nobody else; they stand nowhere.
	void Own(std::initializer_list<eUnitID> owned) {
		for (UserCharacterInfo& hero : heroes.characterList) {
			// This takes the starters away too, so a test sees only the heroes it names.
			hero.SetPurchased(false);
			hero.position = {};
		}
		for (const eUnitID hero : owned)
			Hero(hero).SetPurchased(true);
	}
	// As the plan of this number fills it.
	void PlaceByPlan(uint64_t plan) {
		// Each draw returns the number of the plan, which makes the choice repeatable: 0 is the
		// first plan and 3 the fourth.
		game.random.Script([plan](uint64_t) { return plan; });
		team.SetAutoPosition(game.random);
	}
	std::string Taken() const {
		std::string places;
		for (int32_t place = 1; place <= 9; place++)
			if (team.GetHero(eUnitPosition(place)))
				places += std::to_string(place);
		return places;
	}

	TeamFormation team{heroes};
	std::vector<int32_t> applied;
	std::vector<eUnitID> heads;
	// A reference into the save data, so assigning to it switches the player's current team.
	int32_t& current = player.userSaveData.teamFormatinoIndex;
};

TEST_F(TeamTest, EachNumberOfHeroesHasItsPlaces) {
	// Each round adds the next of these heroes, so the count is also the index into the expected
	// places.
	constexpr eUnitID firstPlan[] = {NewPaladin1, NewTanker1, NewBerserk1, NewAssasin1, NewArcher1,
	                                 NewGunner1,  NewBuffer1, NewBard1,    NewMagician1};
	// The sets are not nested: one hero stands on 5, two stand on 2 and 8. A further hero can
	// therefore move those already placed.
	const char* const places[] = {"", "5", "28", "246", "2468", "24679", "246789", "2456789", "13456789", "123456789"};
	Own({});
	for (size_t count = 0; count < std::size(places); count++) {
		if (count > 0)
			Hero(firstPlan[count - 1]).SetPurchased(true);
		PlaceByPlan(0);
		EXPECT_EQ(Taken(), places[count]);
		EXPECT_EQ(team.CanApply(), count > 0);
	}
	EXPECT_EQ(team.GetHero(A), &Hero(NewPaladin1));
	EXPECT_EQ(team.GetHero(I), &Hero(NewMagician1));
	PlaceByPlan(3);
	EXPECT_EQ(Taken(), "123456789") << "the fourth plan would leave two of them at home";

	// A team that no plan gives: two of the same job.
	Hero(NewMagician1).silverLevel = 500;
	Hero(NewMagician2).silverLevel = 400;
	Hero(NewMagician2).SetPurchased(true);
	team.Place(Hero(NewMagician2), A);
	const int64_t power = team.GetBattlePower();
	PlaceByPlan(0);
	EXPECT_EQ(team.GetBattlePower(), power);
}

TEST_F(TeamTest, TheStrongestOfEachJobIsPlaced) {
	Own({NewArcher1, NewArcher2, NewArcher3, NewTanker1, NewTanker3});
	// Silver level and grade lift the tier 1 tanker above tier 3, while the archers are left alone
	// and the higher tier wins.
	Hero(NewTanker1).silverLevel = 300;
	Hero(NewTanker1).grade = 5;
	PlaceByPlan(0);
	EXPECT_EQ(team.GetAllocatedHeroList(), (TeamFormation::HeroList{&Hero(NewTanker1), &Hero(NewArcher3)}))
	    << "a higher tier helps only where it is stronger";

	Own({NewArcher1, NewArcher2, NewArcher3});
	// The best archer is busy on the island, so team 0 gets the next one. For the island's own
	// draft further down he is available again.
	Hero(NewArcher3).position[int(eFormation::Island)] = A;
	PlaceByPlan(0);
	EXPECT_EQ(team.GetAllocatedHeroList(), TeamFormation::HeroList{&Hero(NewArcher2)});
	team.SetPosition(int32_t(eFormation::Island));
	Hero(NewArcher2).position[1] = A;
	PlaceByPlan(0);
	EXPECT_EQ(team.GetHero(E), &Hero(NewArcher3));
}

TEST_F(TeamTest, AHeroStandsOnOnePlace) {
	// The tanker leaves B and takes D from the gunner, who drops out of the draft.
	team.Place(Hero(NewTanker1), D);
	EXPECT_FALSE(team.GetHero(B));
	EXPECT_FALSE(team.IsHeroInPosition(Hero(NewGunner1)));
	// A is empty, so the exchange is a plain move and leaves D empty.
	team.Exchange(D, A);
	EXPECT_EQ(team.GetHero(A), &Hero(NewTanker1));
	EXPECT_FALSE(team.GetHero(D));
	// Nobody has moved yet.
	EXPECT_EQ(Hero(NewTanker1).position[0], B);
	// Loading the team again discards the draft that was not applied.
	team.SetPosition(0);
	EXPECT_EQ(team.GetHero(B), &Hero(NewTanker1));
}

TEST_F(TeamTest, AppliedHeroesFight) {
	Hero(NewArcher1).SetPurchased(true);
	std::vector<eMissionID> tasks;
	GuideState::Current().taskDone.Connect(&player, [&](eMissionID task) { tasks.push_back(task); });
	team.SetPosition(1);
	EXPECT_FALSE(team.Apply());
	EXPECT_TRUE(applied.empty());

	team.Place(Hero(NewArcher1), C);
	// The tanker keeps B in team 0 as well: ordinary teams may share a hero, each with a place of
	// its own.
	team.Place(Hero(NewTanker1), I);
	EXPECT_TRUE(team.Apply());
	EXPECT_EQ(current, 1);
	EXPECT_EQ(Hero(NewArcher1).position[1], C);
	EXPECT_EQ(Hero(NewTanker1).position[1], I);
	EXPECT_EQ(Hero(NewTanker1).position[0], B);
	EXPECT_EQ(applied, std::vector{1});
	EXPECT_EQ(tasks, std::vector{eMissionID::PlacingHero});

	// Whoever is missing from the draft loses his place in this team when it is applied.
	team.SetEmpty(I);
	EXPECT_TRUE(team.Apply());
	EXPECT_FALSE(Hero(NewTanker1).IsInFormation(1));
}

TEST_F(TeamTest, SomebodyOfTheTeamStandsForThePlayer) {
	UserSaveData& save = player.userSaveData;
	Hero(NewBard1).grade = 7;
	Hero(NewGunner1).reinforceLevel = 3;
	EXPECT_TRUE(team.Apply());
	EXPECT_EQ(save.representationHeroID, int32_t(NewGunner1));
	EXPECT_EQ(save.representationHeroIndex, int32_t(D));
	// He stays as long as he is in the team, wherever he stands.
	Hero(NewGunner1).reinforceLevel = 0;
	team.Exchange(D, A);
	EXPECT_TRUE(team.Apply());
	EXPECT_EQ(save.representationHeroIndex, int32_t(A));
	team.SetEmpty(A);
	EXPECT_TRUE(team.Apply());
	// Three applied teams, but two announcements: the move from D to A changed the stored place
	// and not the hero.
	EXPECT_EQ(heads, (std::vector{NewGunner1, NewBard1}));
}

TEST_F(TeamTest, TheIslandTakesHeroesFromTheTeamsThatRest) {
	// One place for each of the teams 0 to 3. The current team 0 does not need him, so moving to
	// the island clears A in team 1 and B in team 2.
	Hero(NewTanker1).position = {None, A, B, None};
	current = 0;
	const int32_t head = player.userSaveData.representationHeroID;
	team.SetPosition(int32_t(eFormation::Island));
	team.Place(Hero(NewTanker1), F);
	EXPECT_TRUE(team.Apply());
	EXPECT_EQ(Hero(NewTanker1).position, (std::array{None, None, None, F}));
	EXPECT_EQ(current, 0);
	EXPECT_EQ(player.userSaveData.representationHeroID, head);
	EXPECT_EQ(applied, std::vector{3});
}

TEST_F(TeamTest, TheServerHearsFirstWhoStandsForThePlayer) {
	TestLink link;
	// Returns what the callback was told, or false if it was never called.
	const auto choose = [&](TestLink::Fate fate) {
		bool done = false;
		heroes.ChooseHeadHero(Hero(NewGunner1), [&](bool answer) { done = answer; });
		if (!link.waiting.empty())
			link.Answer(fate);
		return done;
	};
	link.replies[eServerAPIType::RequestChangeRepresentationHero] = "";
	// A lost or refused request has to leave the save data as it was; only an accepted one writes
	// the hero and his place.
	const int32_t before = player.userSaveData.representationHeroID;
	EXPECT_FALSE(choose(TestLink::Fate::Lost));
	link.refuses = true;
	EXPECT_FALSE(choose(TestLink::Fate::Answered));
	link.refuses = false;
	EXPECT_EQ(player.userSaveData.representationHeroID, before);
	EXPECT_TRUE(choose(TestLink::Fate::Answered));
	EXPECT_EQ(player.userSaveData.representationHeroID, int32_t(NewGunner1));
	EXPECT_EQ(player.userSaveData.representationHeroIndex, int32_t(D));
}

} // namespace

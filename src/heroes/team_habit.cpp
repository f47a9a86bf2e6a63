#include "data/habit.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "heroes/team_formation.h"

namespace {

// Has a team placed now and then, takes the highest tier of each job into it, and trains it with the silver that the
// present one leaves. He uses it when it is so much stronger that a new begin of the stage pays.
class TeamHabit : public Habit {
public:
	void Play(UserData& player) override {
		UserCharacterData& heroes = player.Get<UserCharacterData>();
		TeamFormation team(heroes);
		team.SetPosition(player.userSaveData.teamFormatinoIndex);
		const int64_t power = team.GetBattlePower();
		team.SetAutoPosition(Game::Current().random);
		for (eUnitPosition place = eUnitPosition::A; place < eUnitPosition::Max; place = eUnitPosition(int(place) + 1))
			if (const UserCharacterInfo* const hero = team.GetHero(place))
				if (const auto others = heroes.GetHeroListForTransfer(*hero);
				    !others.empty() && others.front()->quality > hero->quality)
					team.Place(*others.front(), place);
		for (UserCharacterInfo* const hero : team.GetAllocatedHeroList())
			while (hero->BuyLevels(1)) {
			}
		if (GameState::Current().InStages() && team.GetBattlePower() - power > power / 10)
			team.Apply();
	}

	std::string Tell(const UserData& player) const override {
		return "team power " + ExtensionMethods::ToAbbFormat(player.Get<UserCharacterData>().GetTotalBattlePower(-1));
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList)
			for (const EnumNames::Entry& team : NamesOf(eFormation()).Entries())
				if (hero.IsInFormation(team.value))
					text += Format("{0} {1} {2}\n", EnumName(hero.unitID), team.name,
					               EnumName(hero.GetUnitPosition(team.value)));
		return text;
	}
};

const bool teams = Habit::Add<TeamHabit>("Team", 61);

} // namespace

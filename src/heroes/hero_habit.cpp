#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "heroes/user_character_data.h"

namespace {

// Gives everybody levels in turn, as long as silver and rebirth points last. Where they end, cards and gold go into a
// higher cap.
class HeroHabit : public Habit {
public:
	void Play(UserData& player) override {
		for (bool bought = true; bought;) {
			bought = false;
			for (UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList) {
				if (!hero.purchased || !hero.IsInFormation(0))
					continue;
				if (hero.silverLevel >= hero.GetLimitSilverMaxLevel())
					hero.BuySilverMaxLevel();
				if (hero.reinforceLevel >= hero.GetLimitReinforceMaxLevel())
					hero.BuyReinforceMaxLevel();
				bought |= hero.BuyLevels(1) == eOutcome::Done;
				bought |= hero.BuyReinforceLevels(1) == eOutcome::Done;
			}
		}
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList)
			if (hero.purchased)
				text += Format("{0} {1}/{2} {3}/{4} {5}\n", EnumName(hero.unitID), hero.silverLevel,
				               hero.GetLimitSilverMaxLevel(), hero.reinforceLevel, hero.GetLimitReinforceMaxLevel(),
				               hero.grade);
		return text;
	}
};

const bool heroes = Habit::Add<HeroHabit>("Heroes", 60);

} // namespace

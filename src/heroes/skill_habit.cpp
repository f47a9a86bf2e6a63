/*
 * Plays the skill upgrades for a player and reports on them. Play gathers the skills that can
 * still rise, then buys one level at a time until the list is empty, the price is too high or a
 * purchase fails. Tell and Describe only read the skill levels.
 */
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"

#include <algorithm>

namespace {

// Raises the cheapest skill of the team as long as it takes but a tenth of the gold: there is more to buy.
class SkillHabit : public Habit {
public:
	void Play(UserData& player) override {
		std::vector<SkillData*> skills;
		for (UserCharacterInfo* const hero : player.Get<UserCharacterData>().GetAllocatedCharacterList(-1))
			for (const std::unique_ptr<SkillData>& skill : hero->GetSkillList())
				if (skill->CanLevelUp(1))
					skills.push_back(skill.get());
		const auto price = [](const SkillData* skill) { return skill->GetLevelUpCost(1); };
		while (!skills.empty()) {
			const auto cheapest = std::ranges::min_element(skills, {}, price);
			// Gold is read anew each round: with 1000, a price of 100 still passes and 101 ends
			// the turn. A failed purchase must also return, or the same skill could be picked
			// forever.
			if (price(*cheapest) > player.GetAssetAmount(eAssetType::Gold) / 10 || !(*cheapest)->BuyLevels(1))
				return;
			// The erase invalidates iterators, so the cheapest is searched again each round.
			if (!(*cheapest)->CanLevelUp(1))
				skills.erase(cheapest);
		}
	}

	std::string Tell(const UserData& player) const override {
		// Stays 0 without any skills.
		int32_t highest = 0;
		for (const UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList)
			for (const std::unique_ptr<SkillData>& skill : hero.skillDataList)
				highest = std::max(highest, skill->skillLevel);
		return Format("highest skill {0}", highest);
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList)
			for (const std::unique_ptr<SkillData>& skill : hero.skillDataList)
				if (skill->skillLevel > 1)
					text += Format("{0} {1} {2}\n", EnumName(hero.unitID), EnumName(skill->skillID), skill->skillLevel);
		return text;
	}
};

// Initializing this constant is what registers the habit.
const bool skills = Habit::Add<SkillHabit>("Skills", 70);

} // namespace

// What the player of --headless does with the smithy.

#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "heroes/user_character_data.h"
#include "mining/soul_smithy.h"
#include "mining/user_village_data.h"

namespace {

// The heroes of the team get a set each, in turn, and wear what is better. The last free items are too few for a set,
// and before they are gone none is sold: he forges them one by one.
class SmithyHabit : public Habit {
public:
	void Play(UserData& player) override {
		SoulSmithy& smithy = player.Get<SoulSmithy>();
		const std::vector<UserCharacterInfo*> team = player.Get<UserCharacterData>().GetAllocatedCharacterList(-1);
		if (!team.empty()) {
			UserCharacterInfo& hero = *team[next % team.size()];
			if (smithy.ForgeSet(hero))
				next++;
			else if (player.Get<UserVillageData>().IsBeginnerMode())
				(void)smithy.ForgeOne(hero);
		}
		while (!smithy.GetOpenItems().empty()) {
			const ForgedItems items = smithy.GetOpenItems()[0];
			smithy.Decide(items, smithy.Recommend(items));
		}
	}

	std::string Tell(const UserData& player) const override {
		return Format("forged {0}", player.Get<UserVillageData>().GetTotalProductCount());
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const ForgedItems& items : player.Get<SoulSmithy>().GetOpenItems())
			text += "on the anvil " + Util::Serialize(items) + '\n';
		return text;
	}

private:
	size_t next = 0;
};

const bool known = Habit::Add<SmithyHabit>("Smithy", 55);

} // namespace

/*
 * Searches for an opponent in one call of Play and fights him in a later one, because the answer
 * comes by signal. OnSearched keeps the answer in found until the stages run again.
 */
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "modes/pvp_matches.h"

namespace {

// Spends each ticket on a match, of another kind every time. The opponent waits while another mode runs.
class MatchHabit : public Habit, public Object {
public:
	~MatchHabit() override { Leave(); }

	void Play(UserData& player) override {
		PvPMatches& matches = player.Get<PvPMatches>();
		matches.searched.Connect(this, &MatchHabit::OnSearched);
		if (!GameState::Current().InStages())
			return;
		if (found) {
			matches.Fight();
			found = false;
			return;
		}
		for (size_t i = 0; i < PvPMatches::offered.size(); i++) {
			// Moves on before searching, so the next search begins with the following kind. Each
			// kind is tried at most once a call.
			last = (last + 1) % PvPMatches::offered.size();
			if (matches.Search(PvPMatches::offered[last]))
				return;
		}
	}

	std::string Tell(const UserData& player) const override {
		const MyPvPInfoClass& standing = player.userSaveData.myPvPInfo;
		return Format("opponents {0}, matches won {1} lost {2}", opponents, standing.totalBattleWin,
		              standing.totalBattleLose);
	}

private:
	void OnSearched(bool isFound) {
		found = isFound;
		// Adds 1 for an opponent and 0 for a failed search.
		opponents += isFound;
	}

	size_t last = 0;
	bool found = false;
	int32_t opponents = 0;
};

const bool matches = Habit::Add<MatchHabit>("Matches", 85);

} // namespace

#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "modes/offline_battle_manager.h"
#include "modes/stage_treasure.h"

namespace {

// Catches the chests of the stages, and takes what absences have brought.
class TreasureHabit : public Habit {
public:
	void Play(UserData& player) override {
		if (player.Get<StageTreasure>().Catch().outcome)
			chests++;
		player.Get<OfflineBattleManager>().ClaimAssets();
		player.Get<OfflineBattleManager>().ClaimItems();
	}

	std::string Tell(const UserData&) const override { return Format("chests {0}", chests); }

private:
	int32_t chests = 0;
};

const bool treasures = Habit::Add<TreasureHabit>("Treasure", 10);

} // namespace

/*
 * Plays guild battles and, when Search starts none, predicts the fights of others in steps that
 * wait for answers. Play asks for the players, OnLoaded chooses a pair, and OnTeamsLoaded starts
 * its fight. Each step needs the one before it, and predictions must be set before the first
 * answer arrives.
 */
#include "battle/battle_kinds.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "guild/guild_battle_manager.h"
#include "guild/user_guild_data.h"
#include "modes/victory_predictions.h"

#include <algorithm>

namespace {

// Fights for the guild as long as there are tickets, and then predicts the day's fights of others.
class GuildBattleHabit : public Habit, public Object {
public:
	~GuildBattleHabit() override { Leave(); }

	void Play(UserData& player) override {
		if (!GameState::Current().InStages() || !player.Get<UserGuildData>().IsJoinedGuild() ||
		    player.Get<GuildBattleManager>().Search())
			return;
		predictions = &player.Get<GuildPredictions>();
		// Play runs again and again; without this each answer would be handled once for every
		// earlier Play.
		for (Signal<bool>* const signal : {&predictions->loaded, &predictions->teamsLoaded})
			signal->Disconnect(this);
		predictions->loaded.Connect(this, &GuildBattleHabit::OnLoaded);
		predictions->teamsLoaded.Connect(this, &GuildBattleHabit::OnTeamsLoaded);
		predictions->BeginDay();
		if (predictions->GetCount() > 0)
			predictions->LoadPlayers();
	}

	std::string Tell(const UserData& player) const override {
		const GuildBattleManager& battles = player.Get<GuildBattleManager>();
		return Format("guild battles won {0} lost {1}, predicted {2}", battles.GetWins(), battles.GetLosses(),
		              predicted);
	}

private:
	void OnLoaded(bool done) {
		const std::vector<VictoryPredictions::Pair> pairs = predictions->GetPairs();
		// The first pair not played yet is taken; when all are played, nothing more happens until
		// the next Play.
		const auto open = std::ranges::find_if(pairs, [](const auto& pair) { return !pair.IsPlayed(); });
		if (done && open != pairs.end())
			predictions->Choose(open->left, open->right);
	}
	void OnTeamsLoaded(bool done) {
		// The player may have entered another mode while the teams were loading.
		if (!done || !GameState::Current().InStages())
			return;
		predictions->Fight();
		predicted++;
	}

	Ref<GuildPredictions> predictions;
	int32_t predicted = 0;
};

const bool known = Habit::Add<GuildBattleHabit>("GuildBattles", 86);

} // namespace

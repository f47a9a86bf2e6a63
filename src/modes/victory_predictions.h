#pragma once

#include "data/asset_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "modes/pvp_requests.h"

#include <optional>
#include <string>
#include <vector>

enum class eBattleResult : int32_t;

// The server keeps it beside the save, so that no fight can be tried again by an older save.
struct PvPVictoryPredictionData {
	std::string t; // the day that it belongs to
	std::optional<RequestTopPlayersDataClass> players;
	FIELDS(PvPVictoryPredictionData, KeysByName(), t, players)
};

// Each day the player guesses who wins in a few fights between the best players.
class VictoryPredictions : public UserPart {
public:
	using UserPart::UserPart;
	~VictoryPredictions() override { Leave(); }

	using Player = RequestTopPlayerDataInfoClass;
	struct Pair {
		Player left, right;
		bool IsPlayed() const { return left.result != 0 || right.result != 0; }
		bool IsRight() const { return left.result == 2; }
	};

	Outcome CanEnter() const;
	// After midnight the players of the day before are forgotten.
	void BeginDay();
	int32_t GetCount() const; // of the predictions that are left
	static int64_t GetRemainSeconds();

	// -- The players of the day

	// Once they are there, or cannot be had, `loaded` tells it.
	void LoadPlayers();
	Signal<bool> loaded;
	// The same all day.
	std::vector<Pair> GetPairs() const;

	// -- The fight

	// Asks for both teams; `teamsLoaded` tells whether they can fight.
	bool Choose(const Player& chosen, const Player& other);
	Signal<bool> teamsLoaded;
	// The prediction is spent as soon as the fight begins.
	Task<bool> Fight();
	std::vector<AssetInfoClass> Finish(eBattleResult result);

private:
	void Read();
	void Store();
	bool SetResult(int32_t result);
	void TakePlayers(const RequestTopPlayersDataClass* players);
	void TakeTeams(const SearchPvPResultClass* teams);

	PvPVictoryPredictionData data;
	bool read = false;
	RequestTopPlayersDataClass fighters; // the chosen one first
};

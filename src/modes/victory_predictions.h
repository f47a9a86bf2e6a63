#pragma once

#include "data/asset_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "guild/guild_battle_records.h"
#include "modes/pvp_requests.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class eBattleResult : int32_t;

// Each day the player guesses who wins in a few fights between the best: players in the one kind, guilds in the other.
class VictoryPredictions : public UserPart {
public:
	using UserPart::UserPart;
	~VictoryPredictions() override { Leave(); }

	using Player = RequestTopPlayerDataInfoClass; // of a guild it has the number, the name and the mark
	struct Pair {
		Player left, right;
		bool IsPlayed() const { return left.result != 0 || right.result != 0; }
		bool IsRight() const { return left.result == 2; }
	};

	virtual Outcome CanEnter() const { return eOutcome::Done; }
	// After midnight the players of the day before are forgotten.
	void BeginDay();
	int32_t GetCount() const; // of the predictions that are left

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

protected:
	// The server keeps it beside the save, so that no fight can be tried again by an older save.
	struct Day {
		std::string t;
		std::optional<std::vector<Player>> players;
	};

	virtual std::string_view GetKey() const = 0;
	virtual Day Read(const std::string& stored) const = 0;
	virtual std::string Write(const Day& day) const = 0;
	virtual bool AskForPlayers() = 0; // `TakePlayers` has the answer
	virtual bool AskForTeams() = 0;   // `teamsLoaded` has it
	virtual Task<bool> Enter(std::function<bool()> begin) = 0;
	virtual ePvPType GetMatch() const = 0;

	void TakePlayers(std::optional<std::vector<Player>> players);

	Player chosen;
	Player other;

private:
	void Store();
	bool SetResult(int32_t result);

	Day day;
	bool read = false;
};

// Who of two top players wins.
class PvPPredictions : public VictoryPredictions {
public:
	using VictoryPredictions::VictoryPredictions;
	Outcome CanEnter() const override;

protected:
	std::string_view GetKey() const override { return "PvPVictoryPredictionData"; }
	Day Read(const std::string& stored) const override;
	std::string Write(const Day& day) const override;
	bool AskForPlayers() override;
	bool AskForTeams() override;
	Task<bool> Enter(std::function<bool()> begin) override;
	ePvPType GetMatch() const override { return ePvPType::TopPlayerPvP; }

private:
	void TakeTeams(const SearchPvPResultClass* teams);
};

// Which of two top guilds wins.
class GuildPredictions : public VictoryPredictions {
public:
	using VictoryPredictions::VictoryPredictions;

protected:
	std::string_view GetKey() const override { return "GuildBattleVictoryPredictionData"; }
	Day Read(const std::string& stored) const override;
	std::string Write(const Day& day) const override;
	bool AskForPlayers() override;
	bool AskForTeams() override;
	Task<bool> Enter(std::function<bool()> begin) override;
	ePvPType GetMatch() const override { return ePvPType::TopGuildBattle; }

private:
	TopGuildBattleResultClass teams;
};

// As they are stored.
struct PvPVictoryPredictionData {
	std::string t; // the day that it belongs to
	std::optional<RequestTopPlayersDataClass> players;
	FIELDS(PvPVictoryPredictionData, KeysByName(), t, players)
};
struct GuildBattleVictoryPredictionData {
	std::string t;
	std::optional<RequestTopGuildsDataClass> guilds;
	FIELDS(GuildBattleVictoryPredictionData, KeysByName(), t, guilds)
};

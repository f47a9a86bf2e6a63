#pragma once

#include "data/outcome.h"
#include "data/player_key.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "guild/guild_battle_records.h"
#include "net/repeated_report.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

enum class eBattleResult : int32_t;
class UserCharacterInfo;

// The hero that a member brings into the guild's battles.
struct GuildBattleHeroInfo {
	PlayerKey member;
	std::string nickname;
	UserCharacterInfo* hero = nullptr;
};

// The members of a guild as they fight. Their models are made when somebody first wants them.
class GuildTeam {
public:
	using Positions = std::vector<std::optional<GuildBasicUserInfoClass>>; // by place; free ones are empty

	// A formation with fewer places taken than `fewest` does not count.
	void Set(SafeList<SaveDataClass> bundles, Positions positions = {}, size_t fewest = 1);
	std::vector<UserData*> GetMembers() const;
	// Those of the formation in its order; all when there is none.
	std::vector<UserData*> GetFighters() const;

private:
	Positions formation;
	size_t fewestPlaced = 1;
	mutable SafeList<SaveDataClass> waiting;
	mutable std::vector<std::unique_ptr<UserData>> members;
};

// The battles of the player's guild: who fights on its side, the search for another guild, and what an end brings. The
// seasons stand in `CommonData`.
class GuildBattleManager : public UserPart {
public:
	using Positions = GuildTeam::Positions;

	explicit GuildBattleManager(UserData& owner);
	~GuildBattleManager() override { Leave(); }

	// -- The own side

	void UpdateAllyData();                      // asks for it anew
	std::vector<UserData*> GetAllyList() const; // the player first
	std::vector<GuildBattleHeroInfo> GetAllyHeroList() const;
	const Positions& GetDefaultDefencePosition() const { return army.guildDefaultDefencePosition.positionList; }
	const Positions& GetAllyPosition() const { return army.position.positionList; }
	static Outcome CheckPosition(const Positions& positions);
	// By the guild's master. The server hears of it; nobody waits for its answer.
	Outcome SetDefaultDefencePosition(Positions positions);
	void SetPosition(Positions positions);
	Signal<> armyChanged;

	// -- Its standing, by `eGuildBattleType`

	void RefreshCurrentBattleInfo(); // `refreshed` tells whether it came
	const std::optional<GuildCurrentBattleInfoClass>& GetCurrentBattleInfo() const { return standing; }
	Signal<bool> refreshed;

	// -- The way into a battle. Once begun, `searched` tells how it went; after a yes the fight starts by itself.

	Outcome CanSearch() const;
	Outcome Search(); // the server takes a ticket
	// Against a guild of choice, and nothing of it counts. The player pays `testPrice` jewels once the fight begins.
	static constexpr int64_t testPrice = 20;
	Outcome Test(int32_t guildNo);
	bool IsSearching() const { return searching; }
	Signal<const Outcome&> searched;

	// -- Two other guilds, whom the player watches

	// `begin` has the last word when the land is there.
	Task<bool> Watch(const TopGuildBattleResultClass& teams, const RequestTopGuildDataInfoClass& chosen,
	                 const RequestTopGuildDataInfoClass& other, std::function<bool()> begin);

	// -- The running battle

	struct Guild {
		int32_t guildNo = 0;
		int32_t guildMark = 0;
		std::string guildName;
	};
	const Guild& GetOwnSide() const { return first; } // or the first of two that are watched
	const Guild& GetOpponent() const { return opponent; }
	std::vector<UserData*> GetEnemyList() const { return enemies.GetFighters(); }
	void CreateTeams() const;
	void Finish(eBattleResult result);
	void DismissOpponents();                // once nobody of them is on the field any more
	int32_t GetWins() const { return won; } // of this run, as the next
	int32_t GetLosses() const { return lost; }

	RepeatedReport wins;

	void Loaded() override;
	void Update() override;

private:
	void TakeArmy(const GuildArmyInfoClass* reply);
	void BeginSearch();
	void AskToFight();
	void TakeCheck(const ReplyUnread* reply);
	void TakeOpponent(const SearchGuildBattleResultClass* reply);
	void TakeTicket(const ReplyUnread* reply);
	void TakeTest(const SearchGuildBattleResultClass* reply);
	void SetOpponent(const SearchGuildBattleResultClass& found);
	void EndSearch(const Outcome& outcome);
	Task<> Fight();

	GuildArmyInfoClass army; // its bundles are in `allies`
	GuildTeam allies;
	int32_t armyGuild = 0; // whose army it is
	bool hasArmy = false;
	bool requesting = false; // the army
	float sumTime = 0;
	std::optional<GuildCurrentBattleInfoClass> standing;

	bool searching = false;
	bool searchWaits = false; // for the army
	bool isTest = false;
	int32_t testedGuild = 0;
	int32_t pvpNo = 0;
	Guild first;
	Guild opponent;
	GuildTeam firstTeam; // of the two that are watched
	GuildTeam enemies;
	int32_t won = 0;
	int32_t lost = 0;
};

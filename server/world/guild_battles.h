#pragma once

#include "guild/guild_battle_records.h"
#include "server/world/guilds.h"

#include <cstdint>

// The battles of a guild against others. Only wins are told, as in the matches of players.
class GuildBattles {
public:
	GuildBattles(const Request& request, Guilds& guilds);

	// What nobody told to be won is lost.
	void Settle(Guild& guild);

	int32_t TicketsOf(int32_t member) const;
	bool MayFight(const Guild& guild) const;

	SearchGuildBattleResultClass Search(const Guild& guild);
	// The last one that was searched begins.
	bool Begin(const Guild& guild);
	void Win(Guild& guild, int32_t battle);

	SearchGuildBattleResultClass Against(const Guild& opponent) const;
	SafeList<SaveDataClass> TeamOf(const Guild& guild, int32_t without = 0) const;
	// In which its members stand until the master arranges them.
	static GuildArmyPositionInfoClass PositionsOf(const Guild& guild, const std::vector<int32_t>& places);

	SafeList<GuildBattleLogInfoClass> Log(const Guild& guild, bool attacked) const;

private:
	const Request& request;
	Guilds& guilds;
	const int64_t now;
};

#pragma once

#include "server/request.h"
#include "server/world/guild.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

struct MailInfoClass;

// All guilds. The server made up the first ones, who are not stored; those with players are. The latter live on
// together whenever somebody looks.
class Guilds {
public:
	static constexpr int32_t madeUp = 120;

	explicit Guilds(const Request& request);

	// Of the player who asks: null without one, or refused.
	Guild* Joined();
	Guild& Own();
	Guild& AsMaster();

	const Guild* Find(int32_t number);
	// A guild that will change.
	Guild& Store(int32_t number);
	Guild& Found(const std::string& name);
	// Writes what changed. To be called at the end of each request that changes a guild.
	void Keep();
	// The clock was so many seconds ahead, and is right again.
	void Return(int64_t ahead);

	bool IsNameTaken(const std::string& name) const;
	std::vector<int32_t> Numbers() const;

	// -- Members

	// When the player joined his guild or left his last one. An old date for one who never was in any.
	int64_t LastChange();
	bool MayJoin();
	// Whether it wants somebody who came so far. Players take everybody.
	bool Takes(const Guild& guild, int32_t stage) const;
	std::optional<int32_t> DrawNewcomer(const Guild& guild, int64_t time, uint64_t seed) const;
	GuildMember& Join(Guild& guild, int32_t member, int64_t time);
	void Leave(Guild& guild, int32_t member, int64_t time);
	// The title of the mail to a player who did not leave by himself.
	static constexpr const char* lostPlace = "길드에서 제외되었습니다.";

	// -- Ladders

	struct Place {
		int32_t score = 0;
		int32_t number = 0;
	};
	std::vector<Place> LadderOf(eGuildBattleType type, int32_t season);
	static eRankGrade GradeOf(eGuildBattleType type, int32_t score);
	// What its members can do together, by how far they came.
	double PowerOf(int32_t guild) const;

private:
	struct Event;

	void Load();
	void CatchUp();
	void Advance(Guild& guild, int64_t to);
	void Happen(Guild& guild, const Event& event);
	void FinishResearches(Guild& guild, int64_t to);
	void PaySeasons(int64_t now);
	void DecideOnApplicants();
	bool IsMember(int32_t number) const;

	const Request& request;
	const int64_t now;
	std::map<int32_t, Guild> stored;
	std::map<int32_t, std::string> texts; // as they are in the database
	std::map<int32_t, Guild> made;
};

// Which guild somebody is in, as profiles show it.
struct GuildBadge {
	int32_t number = 0;
	std::string name{};
	int32_t mark = 0;
};
GuildBadge GuildBadgeOf(const Request& request, int32_t member);

#pragma once

#include "data/mail_record.h"
#include "data/pvp_record.h"
#include "modes/pvp_requests.h"
#include "server/request.h"
#include "server/world/profiles.h"

#include <cstdint>
#include <optional>

// The matches against others of the player who asks. Only wins are ever told: a match is lost when the player could
// have begun the next one, until he tells that he won it.
class Matches {
public:
	// The results of fights as they are stored, and how many seconds these take. Guilds have the same.
	static constexpr int32_t open = 0, won = 1, lost = 2;
	static constexpr int64_t shortestFight = 15, latestReport = 1'800;

	explicit Matches(const Request& request);

	// How he stands everywhere. Keeps it in his save record, where others see it.
	MyPvPInfoClass Standing();
	// Does that when it has changed: others go on from hour to hour, and the player at any time.
	void RefreshStanding();

	// Nothing when he may not take part.
	std::optional<SearchPvPResultClass> Search(ePvPType type);
	void Win(int32_t match);

	SafeList<BattleLogInfoClass> Log(eBattleLogType type);

private:
	struct Fight {
		int32_t id = 0;
		ePvPType type{};
		int32_t season = 0;
		int64_t time = 0;
		int32_t result = 0;
		int32_t change = 0;
	};

	bool MayTakePart(ePvPType type) const;
	int32_t ChooseOpponent(ePvPType type) const;
	void Finish(const Fight& fight, int32_t result);
	void WorkOutAttacks();

	const Request& request;
	const int64_t now;
	const Person player;
	MyPvPInfoClass record;
};

// The rewards of ended seasons in which the player who asks fought.
bool HasPvPReward(const Request& request);
SafeList<MailInfoClass> TakePvPRewards(const Request& request);

#pragma once

#include "data/place_names.h"
#include "data/pvp_record.h"
#include "foundation/time.h"
#include "modes/season_records.h"

#include <cstdint>
#include <limits>
#include <optional>
#include <string>

struct Request;

// The time in which places are fought for. One without an end is number 1.
struct Season {
	int32_t number = 1;
	DateTime start{};
	std::optional<DateTime> end{};

	std::string EndText() const { return end ? Util::ToTimeText(*end) : ""; }
	// The last moment of it that has been.
	DateTime Latest(DateTime now) const { return end ? std::min(*end - std::chrono::seconds(1), now) : now; }
};

// What all ladders of players and guilds have in common.
struct Contest {
	int32_t days = 0; // that a season lasts; 0 without seasons
	int32_t jewels = 0;
	int32_t points = 0; // of honour, or for the guild

	static constexpr int32_t tiers = 10;
	static constexpr int32_t seasonsBefore = 5; // that can be asked for

	Season SeasonAt(DateTime time) const;
	Season SeasonWithNumber(int32_t number) const;
	// The current one for a number that nobody can ask for.
	int32_t AskedSeason(int32_t number, DateTime now) const;
	bool HasReward() const { return jewels > 0; }
	// What the first tier gets is twenty times that of the last.
	static int32_t AmountFor(int32_t tier, int32_t amount);
};

struct PvPContest : Contest {
	enum Scope { NotOffered, MainServer, World };

	Scope scope = NotOffered;
	int32_t firstStage = 0, endStage = std::numeric_limits<int32_t>::max(); // of those who may take part
	int32_t mostDays = std::numeric_limits<int32_t>::max();                 // that their accounts are old

	static constexpr int32_t worldGroups = 4; // of the world's seasons

	static const PvPContest& Of(ePvPType type);

	bool IsOpenTo(int32_t stage, int32_t accountDays) const {
		return stage >= firstStage && stage < endStage && accountDays <= mostDays;
	}
	static int32_t TierOf(int32_t place);
	PvPRewardAsset RewardOf(int32_t tier) const;
};

struct GuildContest : Contest {
	static const GuildContest& Of(eGuildBattleType type);
	static int32_t TierOf(int32_t place);
	GuildBattleRewardAsset RewardOf(int32_t tier) const;
};

#pragma once

#include "data/asset_record.h"
#include "data/outcome.h"
#include "data/pvp_record.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "modes/pvp_requests.h"
#include "net/repeated_report.h"

#include <array>
#include <cstdint>
#include <vector>

enum class eBattleResult : int32_t;

// The player's matches against others: who may take part in which, the search for an opponent, and what an end brings.
class PvPMatches : public UserPart {
public:
	explicit PvPMatches(UserData& owner);
	~PvPMatches() override { Leave(); }

	// All kinds that are offered, in the order in which they are shown.
	static constexpr std::array offered = {ePvPType::WorldNormal,
	                                       ePvPType::WorldBeginnerDaily,
	                                       ePvPType::WorldSeasonPvP,
	                                       ePvPType::Normal,
	                                       ePvPType::Season,
	                                       ePvPType::BeginnerDaily,
	                                       ePvPType::IntermediateDaily,
	                                       ePvPType::ExpertDaily,
	                                       ePvPType::MasterDaily,
	                                       ePvPType::ProDaily};

	// Not those that the player has grown out of.
	bool IsShown(ePvPType type) const;
	// Whether the player may take part now.
	bool IsOpen(ePvPType type) const;
	int32_t GetRemainBeginnerDays() const;

	// -- The search, which costs nothing

	Outcome CanSearch(ePvPType type) const;
	// Once done, `searched` tells whether there is an opponent. His model is that of the other player then.
	Outcome Search(ePvPType type);
	bool IsSearching() const { return searching; }
	// Without a readable record or a team there is nobody to fight.
	static bool HasTeam(const SaveDataClass& bundle, const UserData& model);
	Signal<bool> searched;

	// -- The fight against the one who was found

	Task<bool> Fight();
	void Begin(); // takes the ticket
	// Reports a win, and gives the reward.
	std::vector<AssetInfoClass> Finish(eBattleResult result);
	ePvPType GetType() const { return type; }
	// What the end of a match gives at once, also of one that was only watched.
	std::vector<AssetInfoClass> Reward(ePvPType match, eBattleResult result);
	RepeatedReport wins;

	// -- The player's places

	// Asks for them and for the seasons anew. Does nothing while that is on its way.
	void Refresh();
	Signal<bool> refreshed;

private:
	void TakeOpponent(const SearchPvPResultClass* found);

	ePvPType type = ePvPType::Normal;
	int32_t pvpNo = 0;
	bool searching = false;
	bool refreshing = false;
};

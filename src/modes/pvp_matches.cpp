/*
 * Runs a match against another player from the search to the reward. `Search` sends the request
 * and starts a timer, and both end in `TakeOpponent`, which acts on whichever comes first, loads
 * the opponent into `DataManager` and fires `searched`. Then `Fight` enters the battle mode,
 * `Begin` takes the ticket and `Finish` reports a win and pays. `type` and `pvpNo` are set by the
 * search and still needed at the end, so a new search in between would change what `Finish`
 * reports.
 */
#include "modes/pvp_matches.h"

#include "battle/battle_kinds.h"
#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "heroes/user_character_data.h"
#include "modes/common_data.h"

#include <limits>
#include <utility>

using namespace CommonDefinition;
using enum ePvPType;

static const RegisterPart<PvPMatches> part;

static constexpr float longestSearch = 30; // as long as the player waits

// After a win the standing is asked for only once the server has received the report. A lost match
// has no report, so `Finish` asks at once.
PvPMatches::PvPMatches(UserData& owner) : UserPart(owner) {
	wins.received.Connect(this, [this] { this->owner.userSaveData.UpdateMyPvPInfo(); });
}

// -- who may take part

namespace {

// `end` itself is no longer part of the range. The defaults set no limit on either side.
struct Stages {
	int32_t first = 0;
	int32_t end = std::numeric_limits<int32_t>::max();
};

// The highest stage ever reached in the first region decides.
Stages StagesFor(ePvPType type) {
	// The end of one ladder is the start of the next, so a player at exactly `BEGINNER_MAX_STAGE`
	// has left the first and belongs to the second.
	switch (type) {
	case BeginnerDaily:
		return {0, BEGINNER_MAX_STAGE};
	case IntermediateDaily:
		return {BEGINNER_MAX_STAGE, INTERMEDIATE_MAX_STAGE};
	case ExpertDaily:
		return {INTERMEDIATE_MAX_STAGE, EXPERT_MAX_STAGE};
	case MasterDaily:
		return {EXPERT_MAX_STAGE, MASTER_MAX_STAGE};
	case ProDaily:
		return {MASTER_MAX_STAGE};
	default:
		return {};
	}
}

} // namespace

// Zero once the days are used up, and never more than the full number, even if the elapsed days
// were negative.
int32_t PvPMatches::GetRemainBeginnerDays() const {
	return std::clamp(CAN_ENTER_WORLD_BEGINNER_DAYS - owner.GetElapsedCreateDay(), 0, CAN_ENTER_WORLD_BEGINNER_DAYS);
}

// Only the upper end is checked, so ladders that the player has not reached yet are shown though
// `IsOpen` refuses them.
bool PvPMatches::IsShown(ePvPType match) const {
	return owner.GetRealMaxStage(eStageMode::Forest) < StagesFor(match).end &&
	       (match != WorldBeginnerDaily || GetRemainBeginnerDays() > 0);
}

bool PvPMatches::IsOpen(ePvPType match) const {
	const Stages stages = StagesFor(match);
	// A ladder with a limit on either side counts as daily: the beginners' has only an end, the
	// professionals' only a start. Only these depend on the remaining time of the season.
	const bool daily = stages.first > 0 || stages.end < Stages().end;
	return IsShown(match) && owner.GetRealMaxStage(eStageMode::Forest) >= stages.first &&
	       (!daily || CommonData::Instance().pvpInfo.IsRemainTime(match));
}

// -- the search

Outcome PvPMatches::CanSearch(ePvPType match) const {
	if (!IsOpen(match) || searching)
		return eOutcome::NotOffered;
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	if (!owner.IsEnoughAsset(eAssetType::PvPTicket, 1))
		return NotEnough(eAssetType::PvPTicket, 1);
	return eOutcome::Done;
}

Outcome PvPMatches::Search(ePvPType match) {
	if (const Outcome possible = CanSearch(match); !possible)
		return possible;
	// Kept for `TakeOpponent`, which counts the quest by it, and for `Finish`, which pays by it.
	type = match;
	// False when the request could not be sent. No timer is started then, and `searched` does not
	// fire.
	searching = Requests::Send(this, RequestSearchPvPClass{Util::GetUserID(), match}, &PvPMatches::TakeOpponent);
	if (!searching)
		return eOutcome::NoNetwork;
	// When time runs out, the search ends the same way as with an empty answer. The cast gives the
	// null the pointer type that the method takes.
	Call(this, longestSearch, &PvPMatches::TakeOpponent, static_cast<const SearchPvPResultClass*>(nullptr));
	return eOutcome::Done;
}

bool PvPMatches::HasTeam(const SaveDataClass& bundle, const UserData& model) {
	return !bundle.parts[0].empty() && !model.userSaveData.IsUnreadable() &&
	       !model.Get<UserCharacterData>().GetAllocatedCharacterList(-1).empty();
}

// Replaces the model of the other player even if it turns out to have no team. `TakeOpponent`
// therefore calls it last in its condition, after the check that no fight is going on.
static bool SetOpponent(const SaveDataClass& bundle) {
	DataManager& data = DataManager::Instance();
	data.SetOtherUserData(bundle);
	return PvPMatches::HasTeam(bundle, *data.otherUserData);
}

void PvPMatches::TakeOpponent(const SearchPvPResultClass* found) {
	// Clears the flag and tests it in one step, so of answer and timer only the first gets
	// through.
	if (!std::exchange(searching, false))
		return; // the answer comes too late
	// Otherwise the timer of this search could end the next one early.
	Cancel(this, &PvPMatches::TakeOpponent);
	// The search alone counts, whatever it brings.
	if (owner.IsMyData())
		GuideState::Current().taskDone(eMissionID::BeginnerPvP);
	if (type == Normal || type == WorldNormal)
		owner.Tell(&PlayerSignals::questCounted, eQuestID::PvPNormal, 1);
	else if (type == Season || type == WorldSeasonPvP)
		owner.Tell(&PlayerSignals::questCounted, eQuestID::PvPSeason, 1);
	// Zero when nobody was found, so no number of an earlier match is left over.
	pvpNo = found ? found->pvpNo : 0;
	// An answer that comes in the middle of a fight must not take away who fights there.
	searched(found && GameState::Current().InStages() && SetOpponent(found->opponent));
}

// -- the fight

Task<bool> PvPMatches::Fight() {
	// The ticket is only checked here; `Begin` takes it. The opponent's model must be loaded as
	// well.
	return GameFlow::Current().modes->Enter(eGameType::PvP, 0, [this] {
		return owner.IsEnoughAsset(eAssetType::PvPTicket, 1) && DataManager::Instance().otherUserData;
	});
}

void PvPMatches::Begin() {
	if (owner.ConsumeAsset(eAssetType::PvPTicket, 1))
		owner.Save(SaveNeed::Low);
}

// Uses the `type` and `pvpNo` of the last search, so it must follow the match that this search
// found.
std::vector<AssetInfoClass> PvPMatches::Finish(eBattleResult result) {
	if (result == eBattleResult::Win) {
		wins.Send(RequestSendPvPWinClass::api, Util::Serialize(RequestSendPvPWinClass{Util::GetUserID(), pvpNo}));
	} else {
		owner.userSaveData.UpdateMyPvPInfo();
	}
	return Reward(type, result);
}

// Takes the kind as an argument instead of using `type`, since a watched match does not come from
// `Search`.
std::vector<AssetInfoClass> PvPMatches::Reward(ePvPType match, eBattleResult result) {
	const bool won = result == eBattleResult::Win;
	// These two pay jewels for either result, only in different amounts.
	if (match == TopPlayerPvP || match == TopGuildBattle) {
		const int64_t jewels = won ? TOP_PLAYERS_PVP_WIN_JEWEL_AMOUNT : TOP_PLAYERS_PVP_LOSE_JEWEL_AMOUNT;
		owner.IncreaseAsset(
		    eAssetType::Jewel, jewels,
		    Format(won ? "PvP Win Reward: {0}({1})" : "PvP Lose Reward: {0}({1})", EnumName(match), jewels));
		owner.Save(SaveNeed::High);
		return {{.assetType = eAssetType::Jewel, .amount = jewels}};
	}
	// Of the other kinds only a win in the two normal ones pays at once. The rest return an empty
	// list.
	if (!won || (match != Normal && match != WorldNormal))
		return {};
	owner.IncreaseAsset(eAssetType::Gold, NORMAL_PVP_WIN_GOLD_AMOUNT);
	return {{.assetType = eAssetType::Gold, .amount = NORMAL_PVP_WIN_GOLD_AMOUNT}};
}

// -- the places

void PvPMatches::Refresh() {
	if (refreshing)
		return;
	CommonData::Instance().pvpInfo.UpdatePvPInfo();
	// Stays false if nothing could be sent, so the next call can try again.
	refreshing = Requests::Send<RequestRefreshMyPvPInfo>(this, {}, [this](const MyPvPInfoClass* reply) {
		// Cleared before `refreshed` fires, so a listener may ask anew. Without a reply the old
		// standing is kept.
		refreshing = false;
		if (reply)
			owner.userSaveData.myPvPInfo = *reply;
		refreshed(reply != nullptr);
	});
}

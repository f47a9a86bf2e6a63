/*
 * Runs artifact explorations from the entry test to the rewards. Fight takes a key and stores the
 * spot and its difficulty, SetUpBattle turns these into a battle level, and Finish pays out after
 * a win. Sweep gives the same kinds of reward at once, without a battle. Both ways pass through
 * CanStart and Reward, and the rewards list holds what the latest run gave.
 */
#include "modes/artifact_explorations.h"

#include "battle/battle_state.h"
#include "data/event_record.h"
#include "data/game_flow.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "guild/user_guild_data.h"
#include "items/artifact_data.h"
#include "items/user_artifact_map_data.h"
#include "modes/ticket_manager.h"

#include <algorithm>
#include <cmath>

static const RegisterPart<ArtifactExplorations> part;

// -- the way in

int32_t ArtifactExplorations::GetOpenAreaCount() const {
	return std::min(owner.Get<UserArtifactMapData>().GetClearedAreaLevel() + 1, lastArea);
}

bool ArtifactExplorations::IsOpen(const UserArtifactMapInfo& spot) const {
	const UserArtifactMapData& map = owner.Get<UserArtifactMapData>();
	// Compares addresses, so the spot must be the element of the map's list itself, not a copy.
	// Places count from 0: a cleared level of 3 opens the first four, if their area is open too.
	const auto place = std::ranges::find_if(map.list, [&](const UserArtifactMapInfo& one) { return &one == &spot; }) -
	                   map.list.begin();
	return spot.area <= GetOpenAreaCount() && place <= map.GetArtifactMapAreaClearedLevel();
}

Outcome ArtifactExplorations::CanStart(const UserArtifactMapInfo& spot) const {
	// The first obstacle found is the one reported. Nothing is taken here, so this can be asked
	// freely before a start.
	if (!IsOpen(spot))
		return eOutcome::NotOffered;
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	if (owner.GetRealMaxStage(eStageMode::Forest) < firstStage)
		return {eOutcome::NotReached,
		        Format(Locale::Text("{0} 스테이지를 클리어해야 모험 컨텐츠 이용이 가능합니다."), firstStage)};
	if (!owner.Get<TicketManager>().IsEnoughTicket(eTicketType::Expolration, 1))
		return {eOutcome::NotEnoughAsset, Locale::Text("탐색 열쇠가 부족합니다.")};
	return eOutcome::Done;
}

Task<bool> ArtifactExplorations::Fight(Ref<UserArtifactMapInfo> spot) {
	return GameFlow::Current().modes->Enter(eGameType::ArtifactExploration, int32_t(spot->bgThemeType), [this, spot] {
		// The test stands right before the payment, so the key is taken only if the start is still
		// possible at that moment.
		if (!CanStart(*spot))
			return false;
		owner.Get<TicketManager>().ConsumeTicket(eTicketType::Expolration, 1);
		current = spot;
		// The difficulty is copied, so that rewards, clear count and event all refer to the level
		// that was fought, even if the spot's maxLevel moves.
		currentLevel = spot->maxLevel;
		owner.Save(SaveNeed::High);
		return true;
	});
}

void ArtifactExplorations::SetUpBattle() const {
	constexpr int32_t ofArea = 20, ofSpot = 3;
	// Needs the spot that Fight has stored. The subtraction makes area 1, level 1, difficulty 1
	// come out as 1; area 2, level 3, difficulty 4 gives 40 + 9 + 4 - 23 = 30.
	BattleState::Current().explorationLevel =
	    current->area * ofArea + current->level * ofSpot + currentLevel - (ofArea + ofSpot);
}

// -- the way out

void ArtifactExplorations::Finish(eBattleResult result) {
	// Cleared before the result is looked at, so a lost battle shows no old rewards. The quest
	// counts the battle either way.
	rewards.clear();
	owner.Tell(&PlayerSignals::questCounted, eQuestID::ArtifactMapBattle, 1);
	if (result != eBattleResult::Win)
		return;
	Reward(*current, currentLevel);
	current->IncreaseClearedCount(currentLevel);
	RequestSendEventInfo event;
	event.eventType = eEventType::Exploration;
	event.eventValue = currentLevel;
	event.stageLevel = current->area;
	event.spotLevel = current->level;
	Util::SendEvent(event);
	owner.Save(SaveNeed::High);
}

Outcome ArtifactExplorations::Sweep(UserArtifactMapInfo& spot, int32_t difficulty) {
	// Only difficulties below the highest can be swept: with a maxLevel of 5 these are 1 to 4, and
	// 5 has to be fought.
	if (difficulty < 1 || difficulty >= spot.maxLevel)
		return eOutcome::NotOffered;
	if (const Outcome possible = CanStart(spot); !possible)
		return possible;
	owner.Get<TicketManager>().ConsumeTicket(eTicketType::Expolration, 1);
	Reward(spot, difficulty);
	owner.Save(SaveNeed::High);
	return eOutcome::Done;
}

// -- what a clear gives

std::vector<AssetInfoClass> ArtifactExplorations::GetFixedRewards() const {
	const auto plus = [](float rate, int64_t amount) { return Util::ToWhole(std::ceil(rate * float(amount))); };
	const float artifact =
	    owner.Get<UserArtifactData>().GetAllocatedAbilityValue(eArtifactAbilityType::LavaCrystalFortune);
	// A player without guild data simply gets no guild bonus.
	const UserGuildData* const guild = owner.Find<UserGuildData>();
	const float guildGold = guild ? guild->guildInfo.GetArtifactMapBattleGoldGain() : 0;
	std::vector<AssetInfoClass> list = UserArtifactMapInfo::GetRewardList();
	for (AssetInfoClass& reward : list) {
		const int64_t plain = reward.amount;
		// The guild's share is added on top of the artifact's: 1,000 gold with rates of 0.5 and
		// 0.25 becomes 1,500, then 1,875.
		reward.amount += plus(artifact, reward.amount);
		if (reward.assetType == eAssetType::Gold)
			reward.amount += plus(guildGold, reward.amount);
		// The bonus is already inside amount, 875 in that case, so it must not be added again.
		reward.plusAmount = reward.amount - plain;
	}
	return list;
}

void ArtifactExplorations::Reward(UserArtifactMapInfo& spot, int32_t difficulty) {
	rewards.clear();
	for (const RandomArtifactInfo& drop : spot.GetRandomArtifactList(Game::Current().random, difficulty)) {
		// Artifacts are added to their own count, while the fixed rewards go through
		// IncreaseAsset. Both end up in the list.
		drop.artifactInfo->DoIncreaseCount(drop.amount);
		rewards.push_back({.assetType = eAssetType::Artifact,
		                   .amount = drop.amount,
		                   .artifactType = int32_t(drop.artifactInfo->row->artifactType)});
	}
	// These depend on neither spot nor difficulty; only the artifact drops do.
	for (const AssetInfoClass& reward : GetFixedRewards()) {
		owner.IncreaseAsset(reward.assetType, reward.amount, Format("SetClearArtifactExploration: {0}", reward.amount));
		rewards.push_back(reward);
	}
}

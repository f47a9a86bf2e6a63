#include "modes/victory_predictions.h"

#include "battle/battle_kinds.h"
#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/place_names.h"
#include "data/server_prefab_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/seeded_random.h"
#include "foundation/text_hash.h"
#include "foundation/time.h"
#include "modes/pvp_matches.h"
#include "net/requests.h"

#include <algorithm>

using namespace CommonDefinition;

static const RegisterPart<VictoryPredictions> part;

static constexpr std::string_view key = "PvPVictoryPredictionData";

Outcome VictoryPredictions::CanEnter() const {
	constexpr int32_t neededStage = 200;
	if (owner.GetRealMaxStage(eStageMode::Forest) >= neededStage)
		return eOutcome::Done;
	return {eOutcome::NotReached, Format(Locale::Text("{0} 스테이지({1})를 클리어해야 이용 가능 합니다."), neededStage,
	                                     Util::GetStageModeTitle(eStageMode::Forest))};
}

// -- the day

void VictoryPredictions::Read() {
	if (read || !ServerPrefabData::Instance().inited)
		return;
	read = true;
	try {
		data = Util::Deserialize<PvPVictoryPredictionData>(ServerPrefabData::GetString(key)).value_or(data);
	} catch (const JsonError&) {
		data = {};
	}
}

void VictoryPredictions::Store() {
	ServerPrefabData::SetString(key, Util::Serialize(data), true);
	owner.Save(SaveNeed::High);
}

void VictoryPredictions::BeginDay() {
	Read();
	const std::string today = Util::NowOnTime(0);
	if (!read || data.t == today)
		return;
	data = {today, {}};
	Store();
}

int32_t VictoryPredictions::GetCount() const {
	if (!data.players)
		return MAX_PVP_VICTORY_PREDICTION_TICKET;
	return int32_t(std::ranges::count(data.players->data, 0, &Player::result) / 2);
}

int64_t VictoryPredictions::GetRemainSeconds() {
	return Util::GetDiffSec(Util::NowOnTime(1), Util::Now());
}

// -- the players

void VictoryPredictions::LoadPlayers() {
	BeginDay();
	if (data.players)
		loaded(true);
	else if (!read || !Requests::Send(this, RequestTopPlayersClass(), &VictoryPredictions::TakePlayers))
		loaded(false);
}

void VictoryPredictions::TakePlayers(const RequestTopPlayersDataClass* players) {
	if (players) {
		data.players = *players;
		Store();
	}
	loaded(players != nullptr);
}

std::vector<VictoryPredictions::Pair> VictoryPredictions::GetPairs() const {
	if (!data.players)
		return {};
	std::vector<Player> players = data.players->data;
	Util::Shuffle(players, TextHash(Format("{0}{1}", data.t, Util::GetUserNo())));
	std::vector<Pair> pairs;
	for (size_t i = 0; i + 1 < players.size(); i += 2)
		pairs.push_back({players[i], players[i + 1]});
	return pairs;
}

// -- the fight

bool VictoryPredictions::Choose(const Player& chosen, const Player& other) {
	fighters.data = {{chosen.userServer, chosen.userNo, {}, 0, 0}, {other.userServer, other.userNo, {}, 0, 0}};
	return Requests::Send(this, fighters, &VictoryPredictions::TakeTeams);
}

void VictoryPredictions::TakeTeams(const SearchPvPResultClass* teams) {
	if (!teams || !teams->opponent2) {
		teamsLoaded(false);
		return;
	}
	DataManager& models = DataManager::Instance();
	models.SetOtherUserData(teams->opponent);
	models.SetOtherUserData2(*teams->opponent2);
	teamsLoaded(PvPMatches::HasTeam(teams->opponent, *models.otherUserData) &&
	            PvPMatches::HasTeam(*teams->opponent2, *models.otherUserData2));
}

Task<bool> VictoryPredictions::Fight() {
	return GameFlow::Current().modes->Enter(eGameType::TopPlayerPvP, 0, [this] {
		const DataManager& models = DataManager::Instance();
		return models.otherUserData && models.otherUserData2 && SetResult(1);
	});
}

// Tells whether both belong to the day.
bool VictoryPredictions::SetResult(int32_t result) {
	int found = 0;
	if (data.players)
		for (Player& player : data.players->data)
			for (const Player& fighter : fighters.data)
				if (player.userServer == fighter.userServer && player.userNo == fighter.userNo) {
					player.result = result;
					found++;
				}
	if (found > 0)
		Store();
	return found == 2;
}

std::vector<AssetInfoClass> VictoryPredictions::Finish(eBattleResult result) {
	if (result == eBattleResult::Win)
		SetResult(2);
	return owner.Get<PvPMatches>().Reward(ePvPType::TopPlayerPvP, result);
}

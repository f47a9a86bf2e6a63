/*
 * Keeps the day's contestants, pairs them up and records how the player's guesses went. The base
 * class holds the day's record and the order of steps, while the two derived classes supply the
 * stored format, the requests and the way into the fight. A list that is missing is asked for,
 * stored, and then paired the same way on every call. A fight needs a choice first, then the
 * answer with both teams, then the entry, and at last the result. In the record 0 means not yet
 * played, 1 a fight that was begun, and 2 a right guess.
 */
#include "modes/victory_predictions.h"

#include "battle/battle_kinds.h"
#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/place_names.h"
#include "data/server_prefab_data.h"
#include "data/wrong_clock.h"
#include "engine/log.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/seeded_random.h"
#include "foundation/text_hash.h"
#include "foundation/time.h"
#include "guild/guild_battle_manager.h"
#include "modes/pvp_matches.h"
#include "net/requests.h"

#include <algorithm>

using namespace CommonDefinition;

static const RegisterPart<PvPPredictions> ofPlayers;
static const RegisterPart<GuildPredictions> ofGuilds;

// -- the day

// A stored text that makes no sense stays until there is a new one.
void VictoryPredictions::BeginDay() {
	if (!ServerPrefabData::Instance().inited)
		return;
	// The flag is raised before the reading, so the stored text is read once per object, even when
	// that fails.
	if (!std::exchange(read, true))
		Log::Guard([this] { day = Read(ServerPrefabData::GetString(GetKey())); },
		           [] { return "the predictions of the day"; });
	// The new day has no list at all, which makes LoadPlayers ask for one. Nothing is stored until
	// that list arrives.
	if (Util::IsLaterDay(day.t))
		day = {Util::NowOnTime(0), {}};
}

void VictoryPredictions::Store() {
	ServerPrefabData::SetString(GetKey(), Write(day), true);
	owner.Save(SaveNeed::High);
}

int32_t VictoryPredictions::GetCount() const {
	if (!day.players)
		return MAX_PVP_VICTORY_PREDICTION_TICKET;
	// Each prediction uses up two contestants: of ten with four already marked, six are left,
	// which makes three predictions.
	return int32_t(std::ranges::count(*day.players, 0, &Player::result) / 2);
}

// -- the players

void VictoryPredictions::LoadPlayers() {
	BeginDay();
	// With a list at hand the signal fires inside this call, so listeners must be connected before
	// it. Otherwise TakePlayers fires it later, or the last branch does at once when no answer
	// will come.
	if (day.players)
		loaded(true);
	else if (!read || !AskForPlayers())
		loaded(false);
}

void VictoryPredictions::TakePlayers(std::optional<std::vector<Player>> players) {
	// An empty list counts as a failure and is not stored, so the next LoadPlayers asks again.
	const bool isThere = players && !players->empty();
	if (isThere) {
		day.players = std::move(players);
		Store();
	}
	loaded(isThere);
}

// The pairs are not stored but worked out anew from a shuffled copy. The seed is made of the day's
// text and the user number, so the order holds only as long as both and the order of the stored
// list stay the same. With five players there are two pairs and the last player is left out.
std::vector<VictoryPredictions::Pair> VictoryPredictions::GetPairs() const {
	if (!day.players)
		return {};
	std::vector<Player> players = *day.players;
	Util::Shuffle(players, TextHash(Format("{0}{1}", day.t, Util::GetUserNo())));
	std::vector<Pair> pairs;
	for (size_t i = 0; i + 1 < players.size(); i += 2)
		pairs.push_back({players[i], players[i + 1]});
	return pairs;
}

// -- the fight

bool VictoryPredictions::Choose(const Player& first, const Player& second) {
	chosen = first;
	other = second;
	return AskForTeams();
}

Task<bool> VictoryPredictions::Fight() {
	// The 1 is written before the fight starts, so a fight that is broken off still counts as
	// played. If one of the two is no longer in the day's list, the callback returns false.
	return Enter([this] { return SetResult(1); });
}

// Tells whether both belong to the day.
bool VictoryPredictions::SetResult(int32_t result) {
	// Contestants are found by server and number, because the chosen ones are copies and not
	// places in the list. Both get the same result, and even a single match is stored.
	int found = 0;
	if (day.players)
		for (Player& player : *day.players)
			for (const Player* fighter : {&chosen, &other})
				if (player.userServer == fighter->userServer && player.userNo == fighter->userNo) {
					player.result = result;
					found++;
				}
	if (found > 0)
		Store();
	return found == 2;
}

std::vector<AssetInfoClass> VictoryPredictions::Finish(eBattleResult result) {
	// After a loss the 1 from the start of the fight remains, which counts as played but not as
	// right.
	if (result == eBattleResult::Win)
		SetResult(2);
	return owner.Get<PvPMatches>().Reward(GetMatch(), result);
}

// -- of players

Outcome PvPPredictions::CanEnter() const {
	constexpr int32_t neededStage = 200;
	if (owner.GetRealMaxStage(eStageMode::Forest) >= neededStage)
		return eOutcome::Done;
	return {eOutcome::NotReached, Format(Locale::Text("{0} 스테이지({1})를 클리어해야 이용 가능 합니다."), neededStage,
	                                     Util::GetStageModeTitle(eStageMode::Forest))};
}

VictoryPredictions::Day PvPPredictions::Read(const std::string& stored) const {
	const auto data = Util::Deserialize<PvPVictoryPredictionData>(stored).value_or(PvPVictoryPredictionData());
	// A day without a list and a day with an empty one are kept apart, since only the missing one
	// makes LoadPlayers ask.
	return {data.t, data.players ? std::optional<std::vector<Player>>(data.players->data) : std::nullopt};
}

std::string PvPPredictions::Write(const Day& day) const {
	PvPVictoryPredictionData data{day.t, {}};
	if (day.players)
		data.players.emplace().data.assign(day.players->begin(), day.players->end());
	return Util::Serialize(data);
}

bool PvPPredictions::AskForPlayers() {
	return Requests::Send(this, RequestTopPlayersClass(), [this](const RequestTopPlayersDataClass* players) {
		TakePlayers(players ? std::optional<std::vector<Player>>(players->data) : std::nullopt);
	});
}

bool PvPPredictions::AskForTeams() {
	RequestTopPlayersDataClass request;
	// Only the server and the number say who is meant; the other values are left blank.
	request.data = {{chosen.userServer, chosen.userNo, {}, 0, 0}, {other.userServer, other.userNo, {}, 0, 0}};
	return Requests::Send(this, request, &PvPPredictions::TakeTeams);
}

void PvPPredictions::TakeTeams(const SearchPvPResultClass* teams) {
	if (!teams || !teams->opponent2 || !GameState::Current().InStages()) { // else it would replace who fights now
		teamsLoaded(false);
		return;
	}
	DataManager& models = DataManager::Instance();
	models.SetOtherUserData(teams->opponent);
	models.SetOtherUserData2(*teams->opponent2);
	// Both teams are put into the DataManager first, because the check compares each answer with
	// what was made of it there.
	teamsLoaded(PvPMatches::HasTeam(teams->opponent, *models.otherUserData) &&
	            PvPMatches::HasTeam(*teams->opponent2, *models.otherUserData2));
}

Task<bool> PvPPredictions::Enter(std::function<bool()> begin) {
	return GameFlow::Current().modes->Enter(eGameType::TopPlayerPvP, 0, [begin = std::move(begin)] {
		const DataManager& models = DataManager::Instance();
		// The order matters: begin marks the prediction as played, so it may run only once both
		// teams are known to be there.
		return models.otherUserData && models.otherUserData2 && begin();
	});
}

// -- of guilds

static RequestTopGuildDataInfoClass ToGuild(const VictoryPredictions::Player& guild) {
	return {guild.userNo, guild.nickName, guild.portrait, guild.result};
}

// Guilds travel through the base class as players with server 0. The comparison of servers in
// SetResult thus holds for each guild, and the guild number alone decides.
static std::vector<VictoryPredictions::Player> ToPlayers(const RequestTopGuildsDataClass& guilds) {
	std::vector<VictoryPredictions::Player> players;
	for (const RequestTopGuildDataInfoClass& guild : guilds.data)
		players.push_back({0, guild.guildNo, guild.guildName, guild.portrait, guild.result});
	return players;
}

VictoryPredictions::Day GuildPredictions::Read(const std::string& stored) const {
	const auto data =
	    Util::Deserialize<GuildBattleVictoryPredictionData>(stored).value_or(GuildBattleVictoryPredictionData());
	return {data.t, data.guilds ? std::optional(ToPlayers(*data.guilds)) : std::nullopt};
}

std::string GuildPredictions::Write(const Day& day) const {
	GuildBattleVictoryPredictionData data{day.t, {}};
	if (day.players)
		std::ranges::transform(*day.players, std::back_inserter(data.guilds.emplace().data), &ToGuild);
	return Util::Serialize(data);
}

bool GuildPredictions::AskForPlayers() {
	return Requests::Send(this, RequestTopGuildsClass(), [this](const RequestTopGuildsDataClass* guilds) {
		TakePlayers(guilds ? std::optional(ToPlayers(*guilds)) : std::nullopt);
	});
}

bool GuildPredictions::AskForTeams() {
	RequestTopGuildsDataClass request;
	request.data = {{chosen.userNo, {}, 0, 0}, {other.userNo, {}, 0, 0}};
	return Requests::Send(this, request, [this](const TopGuildBattleResultClass* reply) {
		// A failed request empties the teams, so those of an earlier choice cannot be taken for
		// the present one.
		teams = reply ? *reply : TopGuildBattleResultClass();
		teamsLoaded(!teams.ally.empty() && !teams.opponent.empty());
	});
}

Task<bool> GuildPredictions::Enter(std::function<bool()> begin) {
	// The base class's begin is handed on, so the guild battle manager decides when the prediction
	// is marked as played.
	return owner.Get<GuildBattleManager>().Watch(teams, ToGuild(chosen), ToGuild(other), std::move(begin));
}

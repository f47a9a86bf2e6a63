/*
 * Fetches the army of the player's guild, searches for an opponent and leads both sides into
 * battle. UpdateAllyData asks for the army and TakeArmy stores it. A search goes from BeginSearch
 * to AskToFight and on through TakeCheck, TakeOpponent and TakeTicket, or through TakeTest alone,
 * to Fight; EndSearch closes it and tells the listeners. When a request of this chain cannot be
 * sent, its Take method is called with nullptr, so that it ends like one without a reply. Outside
 * the stages a fetched army is not replaced, because its members may be fighting.
 */
#include "guild/guild_battle_manager.h"

#include "battle/battle_kinds.h"
#include "battle/unit_manager.h"
#include "data/common_definition.h"
#include "data/game_flow.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "guild/user_guild_data.h"
#include "heroes/user_character_data.h"

#include <algorithm>

namespace {

const RegisterPart<GuildBattleManager> part;

constexpr float secondsBetweenArmies = 3600;
constexpr int32_t widestLand = 10;
constexpr size_t fewestInFormation = 5; // below that all fight, wherever they stand
constexpr size_t mostMembers = CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT;

Outcome Told(const char* notice) {
	return {eOutcome::NotNow, Locale::Text(notice)};
}

PlayerKey KeyOf(const UserData& member) {
	return {int32_t(member.userSaveData.server), member.userSaveData.no};
}

} // namespace

// -- a team

void GuildTeam::Set(SafeList<SaveDataClass> bundles, Positions positions, size_t fewest) {
	// Destroys the old models, so pointers that GetMembers or GetFighters gave out before are
	// invalid from here on. The new bundles just wait until GetMembers unpacks them.
	members.clear();
	formation = std::move(positions);
	fewestPlaced = fewest;
	waiting = std::move(bundles);
	// The min lets resize only shorten the list; a short one is not filled up with empty bundles.
	waiting.resize(std::min(waiting.size(), mostMembers));
}

std::vector<UserData*> GuildTeam::GetMembers() const {
	// The exchange empties the waiting list before the loop, so each bundle is unpacked once and
	// later calls return the same models. The team keeps owning them.
	for (const SaveDataClass& bundle : std::exchange(waiting, {}))
		Log::Guard(
		    [&] {
			    auto member = std::make_unique<UserData>(bundle);
			    // Who has no hero cannot fight.
			    if (!bundle.parts[0].empty() && !member->userSaveData.IsUnreadable() &&
			        !member->Get<UserCharacterData>().GetAllocatedCharacterList(-1).empty())
				    members.push_back(std::move(member));
		    },
		    [] { return "a member of a guild"; });
	std::vector<UserData*> list;
	for (const std::unique_ptr<UserData>& member : members)
		list.push_back(member.get());
	return list;
}

std::vector<UserData*> GuildTeam::GetFighters() const {
	const std::vector<UserData*> all = GetMembers();
	std::vector<UserData*> placed;
	// Going by place gives the fighters in the order of the formation. A free place, somebody who
	// is not among the members and a second place for the same member add nothing.
	for (const std::optional<GuildBasicUserInfoClass>& place : formation) {
		const auto member = std::ranges::find_if(all, [&](const UserData* one) {
			return place && KeyOf(*one) == PlayerKey{place->userServer, place->userNo};
		});
		if (member != all.end() && std::ranges::find(placed, *member) == placed.end())
			placed.push_back(*member);
	}
	// What counts is how many were found, not how many places were taken. If five are needed and
	// one of five placed members is missing, all members fight. An empty formation has the same
	// result, since the smallest demand by default is 1.
	return placed.size() < fewestPlaced ? all : placed;
}

// -- the own side

GuildBattleManager::GuildBattleManager(UserData& owner) : UserPart(owner) {}

void GuildBattleManager::Loaded() {
	owner.Get<UserGuildData>().alliesChanged.Connect(this, &GuildBattleManager::UpdateAllyData);
}

void GuildBattleManager::Update() {
	const GameState& game = GameState::Current();
	// The hour between two armies is thus one spent in the stages, without pauses.
	if (armyGuild == 0 || game.IsPause() || !game.InStages())
		return;
	sumTime += FrameTime();
	if (sumTime > secondsBetweenArmies)
		UpdateAllyData();
}

void GuildBattleManager::UpdateAllyData() {
	// Who fights now stays to the end, also when the player has lost his guild meanwhile.
	if (armyGuild != 0 && !GameState::Current().InStages()) {
		// Lets Update ask for the army in its first running frame back in the stages, because the
		// time of that frame lifts the sum above the limit.
		sumTime = secondsBetweenArmies;
		return;
	}
	sumTime = 0;
	const int32_t guild = owner.Get<UserGuildData>().guildInfo.guildNo;
	// Members of another guild never fight for this one.
	if (std::exchange(armyGuild, guild) != guild) {
		// The old army and its positions go at once, before a new one has come. If the player has
		// left his guild, it stays at that.
		hasArmy = false;
		army = {};
		allies.Set({});
		armyChanged();
	}
	if (guild == 0 || requesting)
		return;
	// If nothing could be sent, TakeArmy still has to run, or a search that waits for the army
	// would never end.
	requesting = Requests::Send(this, RequestGuildArmyClass{guild}, &GuildBattleManager::TakeArmy);
	if (!requesting)
		TakeArmy(nullptr);
}

void GuildBattleManager::TakeArmy(const GuildArmyInfoClass* reply) {
	requesting = false;
	// Who fights now stays to the end. Then all are asked for anew.
	const bool fights = !GameState::Current().InStages();
	// A reply that arrives outside the stages is dropped, and the full sum makes Update ask again
	// after the return. Without a reply, an army fetched earlier for this guild stays in use.
	if (fights)
		sumTime = secondsBetweenArmies;
	if (reply && !fights) {
		hasArmy = true;
		army = *reply;
		// The bundles move on to the team, and army keeps just the positions.
		allies.Set(std::exchange(army.ally, {}));
		armyChanged();
	}
	// Clearing the flag here keeps the next hourly army from starting the same search again.
	if (std::exchange(searchWaits, false))
		hasArmy ? AskToFight() : EndSearch(Told("에러가 발생했습니다."));
}

std::vector<UserData*> GuildBattleManager::GetAllyList() const {
	std::vector<UserData*> list{&owner};
	// The player is already at the front, so his own entry in the guild's list is passed over. He
	// counts towards the limit: if the list is full without him, its last member stays out.
	for (UserData* member : allies.GetMembers())
		if (!Util::IsMe(KeyOf(*member)) && list.size() < mostMembers)
			list.push_back(member);
	return list;
}

std::vector<GuildBattleHeroInfo> GuildBattleManager::GetAllyHeroList() const {
	std::vector<GuildBattleHeroInfo> list;
	for (UserData* member : GetAllyList()) {
		UserCharacterInfo* const hero = member->Get<UserCharacterData>().GetHeadHero();
		hero->userNickname = member->userSaveData.nickName;
		const PlayerKey key = member == &owner ? PlayerKey{Util::GetMainServerNo(), Util::GetUserNo()} : KeyOf(*member);
		list.push_back({key, member->userSaveData.nickName, hero});
	}
	return list;
}

Outcome GuildBattleManager::CheckPosition(const Positions& positions) {
	constexpr int32_t fewest = CommonDefinition::MINMUM_GUILD_MEMBER_COUNT_FOR_BATTLE;
	if (std::ranges::count_if(positions, [](const auto& place) { return place.has_value(); }) >= fewest)
		return eOutcome::Done;
	return {eOutcome::NotNow, Format(Locale::Text("길드원 {0}명 이상이 필요합니다."), fewest)};
}

Outcome GuildBattleManager::SetDefaultDefencePosition(Positions positions) {
	if (!owner.Get<UserGuildData>().IsImMaster())
		return Told("길드 마스터만 적용이 가능합니다.");
	// Both checks come before the change, so a refused formation leaves the old one as it was.
	if (const Outcome possible = CheckPosition(positions); !possible)
		return possible;
	army.guildDefaultDefencePosition.positionList = std::move(positions);
	Requests::Send(SaveGuildDefaultBattlePosition{army.guildDefaultDefencePosition});
	return eOutcome::Done;
}

// Unlike SetDefaultDefencePosition this checks neither the player's rank nor the number of places
// taken. A caller who needs the minimum has to ask CheckPosition first.
void GuildBattleManager::SetPosition(Positions positions) {
	army.position.positionList = std::move(positions);
	Requests::Send(SaveGuildBattlePosition{army.position});
}

// -- its standing

void GuildBattleManager::RefreshCurrentBattleInfo() {
	RequestGuildCurrentBattleInfo request;
	request.guildNo = owner.Get<UserGuildData>().guildInfo.guildNo;
	const auto take = [this](const GuildCurrentBattleInfoClass* reply) {
		// Without a reply the last known standing stays, and listeners learn from the false that
		// it is not new.
		if (reply)
			standing = *reply;
		refreshed(reply != nullptr);
	};
	if (!Requests::Send<RequestGuildCurrentBattleInfo>(this, request, take))
		refreshed(false);
}

// -- the search

Outcome GuildBattleManager::CanSearch() const {
	const UserGuildInfo& guild = owner.Get<UserGuildData>().guildInfo;
	constexpr int32_t fewest = CommonDefinition::MINMUM_GUILD_MEMBER_COUNT_FOR_BATTLE;
	// The first obstacle in this order is the one the player is told. Refusing while a search runs
	// keeps a second chain of requests from mixing with the first.
	if (guild.guildNo == 0 || searching)
		return eOutcome::NotOffered;
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	if (std::ssize(guild.guildMemerList) < fewest)
		return {eOutcome::NotNow, Format(Locale::Text("길드원 {0}명 이상이 필요합니다."), fewest)};
	if (guild.battleTicketCount < 1)
		return Told("길드 전투 참여 티켓이 없습니다.");
	return eOutcome::Done;
}

Outcome GuildBattleManager::Search() {
	if (const Outcome possible = CanSearch(); !possible)
		return possible;
	isTest = false;
	BeginSearch();
	return eOutcome::Done;
}

// A ticket without an own side would buy a lost fight, so the search waits for that.
void GuildBattleManager::BeginSearch() {
	searching = true;
	// Has to be set before UpdateAllyData, which calls TakeArmy at once when the request cannot be
	// sent. TakeArmy ends the search only if it finds this flag.
	searchWaits = !hasArmy;
	if (hasArmy)
		AskToFight();
	else
		UpdateAllyData();
}

void GuildBattleManager::AskToFight() {
	// A test needs neither the check nor a ticket, so it asks for its opponent directly.
	if (!isTest) {
		if (!Requests::Send(this, CheckDoGuildBattle(), &GuildBattleManager::TakeCheck))
			TakeCheck(nullptr);
		return;
	}
	RequestTestGuildBattle request;
	request.battleType = eGuildBattleType::RepresentativeHero;
	request.guildNo = testedGuild;
	if (!Requests::Send(this, request, &GuildBattleManager::TakeTest))
		TakeTest(nullptr);
}

void GuildBattleManager::TakeCheck(const ReplyUnread* reply) {
	if (!reply)
		return EndSearch(Told("길드 배틀 티켓이 없습니다."));
	const RequestSearchGuildBattleClass request{eGuildBattleType::RepresentativeHero,
	                                            owner.Get<UserGuildData>().guildInfo.guildNo};
	if (!Requests::Send(this, request, &GuildBattleManager::TakeOpponent))
		TakeOpponent(nullptr);
}

void GuildBattleManager::TakeOpponent(const SearchGuildBattleResultClass* reply) {
	// Both special values stand in pvpNo in place of a battle's number, so they are sorted out
	// before SetOpponent would keep them.
	if (reply && reply->pvpNo == SearchGuildBattleResultClass::noneFought)
		return EndSearch(Told("이번 시즌 전투에 참여한 길드가 아직 없습니다."));
	if (!reply || reply->pvpNo == SearchGuildBattleResultClass::noneNear)
		return EndSearch(Told("점수가 너무 높거나 낮아 상대 길드를 찾을 수 없습니다."));
	if (Game::Current().Quitting() || !GameState::Current().InStages()) // no fight would follow the ticket
		return EndSearch(eOutcome::NotNow);
	// The opponent is kept now, because the answer about the ticket tells nothing of him. If the
	// ticket is refused, Fight is not reached.
	SetOpponent(*reply);
	if (!Requests::Send(this, ConsumeGuildBattleTicket(), &GuildBattleManager::TakeTicket))
		TakeTicket(nullptr);
}

// The server has the last word about tickets.
void GuildBattleManager::TakeTicket(const ReplyUnread* reply) {
	if (!reply)
		return EndSearch(Told("에러가 발생했습니다."));
	(void)owner.Get<UserGuildData>().ConsumeBattleTicket();
	Fight();
}

Outcome GuildBattleManager::Test(int32_t guildNo) {
	// CanSearch is not asked, as a test uses no ticket. A guild is needed all the same, since the
	// search waits for its army.
	if (searching || !GameState::Current().InStages() || !owner.Get<UserGuildData>().IsJoinedGuild())
		return eOutcome::NotOffered;
	isTest = true;
	testedGuild = guildNo;
	BeginSearch();
	return eOutcome::Done;
}

void GuildBattleManager::TakeTest(const SearchGuildBattleResultClass* reply) {
	if (!reply)
		return EndSearch(Told("에러가 발생했습니다."));
	SetOpponent(*reply);
	Fight();
}

void GuildBattleManager::SetOpponent(const SearchGuildBattleResultClass& found) {
	// Finish sends this number with the report of a win.
	pvpNo = found.pvpNo;
	const UserGuildInfo& own = owner.Get<UserGuildData>().guildInfo;
	first = {own.guildNo, own.guildMark, own.guildName};
	opponent = {found.guildNo, found.guildMark, found.guildName};
	// If fewer than five of the formation are found among the enemies, it does not count and their
	// whole team fights: with four found of a guild of twelve, all twelve.
	enemies.Set(found.opponent, found.opponentPosition.positionList, fewestInFormation);
}

void GuildBattleManager::EndSearch(const Outcome& outcome) {
	// Cleared before the signal, so that a listener can begin the next search right away.
	searching = false;
	searched(outcome);
}

// -- the battle

Task<> GuildBattleManager::Fight() {
	ModeControl* const modes = GameFlow::Current().modes;
	// The jewels for a test are taken inside this callback and not before Enter, and a payment
	// that fails answers false. A normal search has already used its ticket and just agrees.
	const bool fights = co_await modes->Enter(eGameType::GuildRepBattle, widestLand, [this] {
		return !isTest || owner.ConsumeAsset(eAssetType::Jewel, testPrice);
	});
	const Outcome outcome = fights ? Outcome(eOutcome::Done) : Told("에러가 발생했습니다.");
	EndSearch(outcome);
}

Task<bool> GuildBattleManager::Watch(const TopGuildBattleResultClass& teams, const RequestTopGuildDataInfoClass& chosen,
                                     const RequestTopGuildDataInfoClass& other, std::function<bool()> begin) {
	// The watched side goes into firstTeam and not into allies, so the army of the player's own
	// guild is untouched. Both formations count from one found member on, by the default of Set.
	firstTeam.Set(teams.ally, teams.allyPosition.positionList);
	enemies.Set(teams.opponent, teams.opponentPosition.positionList);
	first = {chosen.guildNo, chosen.portrait, chosen.guildName};
	opponent = {other.guildNo, other.portrait, other.guildName};
	return GameFlow::Current().modes->Enter(eGameType::TopGuildBattle, widestLand, std::move(begin));
}

void GuildBattleManager::CreateTeams() const {
	// In a battle of his own the player fights with the list that he heads; when he watches, the
	// first team comes in its formation instead.
	const bool watches = GameState::Current().gameType == eGameType::TopGuildBattle;
	UnitManager::Instance().CreateTeams(watches ? firstTeam.GetFighters() : GetAllyList(), GetEnemyList());
}

// Emptying the teams destroys their models, so no unit may still use one. The allies stay, as they
// belong to the army and serve the next battle.
void GuildBattleManager::DismissOpponents() {
	firstTeam.Set({});
	enemies.Set({});
}

void GuildBattleManager::Finish(eBattleResult result) {
	const bool isWin = result == eBattleResult::Win;
	// A test changes neither the counts nor the server's record.
	if (isTest)
		return;
	(isWin ? won : lost)++;
	// Any result other than a win has been counted as a loss, and a loss is not reported. The
	// report uses the number kept by SetOpponent, so it has to go out before another opponent
	// replaces it.
	if (isWin)
		wins.Send(RequestSendGuildBattleWinClass::api,
		          Util::Serialize(RequestSendGuildBattleWinClass{owner.Get<UserGuildData>().guildInfo.guildNo, pvpNo}));
}

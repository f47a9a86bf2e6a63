/*
 * Keeps the player's guild and its research in step with the server. Update asks at intervals, and
 * a usable reply goes through SetGuildInfo, which limits the values, copies some into the save and
 * the link state, and then asks for the research. Changes made by the player are entered here
 * directly, without waiting for the next round. The signal changed follows new data, while
 * alliesChanged is kept for the members.
 */
#include "guild/user_guild_data.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "guild/guild_requests.h"
#include "net/requests.h"
#include "net/signals.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace {

const RegisterPart<UserGuildData> part;

constexpr int32_t hoursBetweenGuilds = 10;
constexpr size_t mostMembers = CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT;
constexpr int32_t mostBattleTickets = 3;

// Only a member gains gold.
const UserGuildData* GetJoinedGuild() {
	const UserData* const player = DataManager::Instance().userData.get();
	const UserGuildData* const guild = player ? player->Find<UserGuildData>() : nullptr;
	return guild && guild->IsJoinedGuild() ? guild : nullptr;
}

} // namespace

UserGuildData::UserGuildData(UserData& owner)
    : UserPart(owner), masterResearchList(MakeMasterResearches()), userResearchList(MakeUserResearches()) {}

void UserGuildData::Join(GameFlow& flow) {
	// The sources look the guild up at each call and capture nothing, so they stay right when the
	// player's data is replaced. Without a guild they give 0.
	flow.stageGold.Fill("Guild", [] {
		const UserGuildData* const guild = GetJoinedGuild();
		return guild ? guild->guildInfo.GetStageGoldGain() : 0;
	});
	flow.stageGold.Fill("GuildMaster", [] {
		const UserGuildData* const guild = GetJoinedGuild();
		return guild ? guild->GetMasterEffectValue(eMasterResearchType::StageGoldIncrease) : 0;
	});
}

static const bool joins = GameFlow::Add("UserGuildData", &UserGuildData::Join);

// -- the server's answers

void UserGuildData::Loaded() {
	RequestGuildInfo(true);
}

// Nobody in no guild is asked about; but a lost first answer must not cost a member the guild.
void UserGuildData::Update() {
	if (!GameState::Current().inited || (known && !IsJoinedGuild()))
		return;
	if (sumTime < RELOAD_DELAY) {
		sumTime += FrameTime();
		return;
	}
	// The update is forced as long as no answer has been stored. Sending sets the timer back, so a
	// lost request is repeated after the usual delay.
	RequestGuildInfo(!known);
	// Sent once in a round if at least one research is finished, not once for each of them.
	if (std::ranges::any_of(userResearchList, [](const auto& research) { return research->IsFinished(); }))
		LinkSignals::Current().researchFinished();
}

void UserGuildData::RequestGuildInfo(bool needToForceUpdate) {
	sumTime = 0;
	Requests::Send(this, RequestGuildInfoClass{Util::GetUserID(), 0, needToForceUpdate}, &UserGuildData::TakeGuildInfo);
}

void UserGuildData::TakeGuildInfo(const UserGuildInfoClass* reply) {
	// The delay counts anew from the answer, even a failed one, which leaves the old data in
	// place.
	sumTime = 0;
	if (!reply)
		return;
	// Has to be read before SetGuildInfo, which sets known and the guild's number.
	const bool isFirst = !known || !IsJoinedGuild();
	SetGuildInfo({*reply});
	if (!IsJoinedGuild())
		return;
	const size_t members = guildInfo.guildMemerList.size();
	// The exchange stands first so that the stored count is renewed even when isFirst alone would
	// be enough.
	if (std::exchange(prevGuildMember, members) != members || isFirst)
		alliesChanged();
}

void UserGuildData::UpdateGuildInfo(UserGuildInfo info) {
	sumTime = 0;
	SetGuildInfo(std::move(info));
	prevGuildMember = guildInfo.guildMemerList.size();
	alliesChanged();
}

// Makes Update ask 10 seconds from now. Clearing known lets it pass although no guild is stored
// yet, and also forces the update.
void UserGuildData::SetEntered() {
	constexpr float soon = 10;
	known = false;
	sumTime = RELOAD_DELAY - soon;
}

void UserGuildData::SetLeftGuild() {
	UserGuildInfo none;
	// The time of leaving takes the place of the joining time, so GetRemainHour counts the wait
	// from now.
	none.joinOrCreateTime = Util::Now();
	SetGuildInfo(std::move(none));
}

void UserGuildData::SetSettings(const RequestChangeGuildClass& settings) {
	guildInfo.guildWelcome = settings.guildWelcome;
	guildInfo.guildMessage = settings.guildMessage;
	guildInfo.guildMark = settings.guildMark;
	guildInfo.guildManualJoin = settings.joinManual;
	// The save holds a copy of the mark, which has to follow here as it does in SetGuildInfo.
	owner.userSaveData.guildMark = guildInfo.guildMark;
	changed();
}

void UserGuildData::RemoveMember(const PlayerKey& member) {
	std::erase_if(guildInfo.guildMemerList, [&](const GuildUserInfo& info) {
		return PlayerKey{info.userServer, info.userNo} == member;
	});
	// Renewed here, so that the next reply with the same number of members does not announce the
	// allies again.
	prevGuildMember = guildInfo.guildMemerList.size();
	alliesChanged();
	changed();
}

void UserGuildData::SetMaster(const PlayerKey& member) {
	guildInfo.guildMasterServer = member.server;
	guildInfo.guildMasterNo = member.no;
	changed();
}

void UserGuildData::SetGuildInfo(UserGuildInfo info) {
	known = true;
	// Brings the values into range before they are stored: a guild number of -1 becomes 0, and
	// members beyond mostMembers are cut off the end.
	info.guildNo = std::max(info.guildNo, 0);
	info.guildExperience = std::max<int64_t>(info.guildExperience, 0);
	Util::DropUnreadableTime(info.joinOrCreateTime);
	if (info.guildMemerList.size() > mostMembers)
		info.guildMemerList.resize(mostMembers);
	for (GuildUserInfo& member : info.guildMemerList)
		Util::DropUnreadableTime(member.lastSaveTime);

	// What one guild has researched helps no member of another.
	if (std::exchange(guildInfo, std::move(info)).guildNo != guildInfo.guildNo) {
		for (const auto& research : masterResearchList)
			research->SetLevel(0);
		for (const auto& research : userResearchList)
			research->Set({});
	}
	LinkState::Current().guildNo = guildInfo.guildNo;
	owner.userSaveData.guildNo = guildInfo.guildNo;
	owner.userSaveData.guildName = guildInfo.guildName;
	owner.userSaveData.guildMark = guildInfo.guildMark;
	// The research comes in a reply of its own, which sends changed a second time.
	RequestGuildResearchInfo();
	changed();
}

void UserGuildData::RequestGuildResearchInfo() {
	if (IsJoinedGuild())
		Requests::Send(this, RequestGuildResearchInfoClass{{Util::GetUserID(), guildInfo.guildNo}},
		               &UserGuildData::TakeResearchInfo);
}

void UserGuildData::TakeResearchInfo(const UserGuildResearchInfoClass* reply) {
	// An answer that arrives after the player has left the guild is dropped.
	if (!reply || !IsJoinedGuild())
		return;
	// Entries may come in any order or be missing, since each names its place. An index of -1
	// becomes a huge size_t and fails the test, as does one past the end.
	for (const UserGuildResearchMasterInfoClass& entry : reply->masterResearchList)
		if (size_t(entry.index) < masterResearchList.size())
			masterResearchList[size_t(entry.index)]->SetLevel(entry.level);
	for (const UserGuildResearchUserInfoClass& entry : reply->userResearchList)
		if (size_t(entry.index) < userResearchList.size())
			userResearchList[size_t(entry.index)]->Set(entry);
	changed();
}

// -- membership

int32_t UserGuildData::GetRemainHour() const {
	// Three hours after joining or leaving 7 remain, after twelve the result is -2. Zero or less
	// means that the wait is over.
	return hoursBetweenGuilds - Util::GetDiffHour(Util::Now(), guildInfo.joinOrCreateTime);
}

// Counts the members ahead of the player and adds one; equal times are settled by the index. If
// the player is not in the list, lastRanking is returned.
int32_t UserGuildData::GetMyResarchRanking() const {
	const GuildUserInfo* const me = guildInfo.GetMemberInfo(Util::GetMainServerNo(), Util::GetUserNo());
	if (!me)
		return lastRanking;
	const auto place = [](const GuildUserInfo& member) {
		return std::tuple(-int64_t(member.totalResearchTime), member.index);
	};
	return 1 + int32_t(std::ranges::count_if(guildInfo.guildMemerList,
	                                         [&](const GuildUserInfo& member) { return place(member) < place(*me); }));
}

int32_t UserGuildData::GetMyAllyPenalty() const {
	if (!IsJoinedGuild())
		return 0;
	const auto ranking = float(GetMyResarchRanking()), members = float(guildInfo.guildMemerList.size());
	// The limits are rounded up and do not belong to the better group. With 12 members they are 3
	// and 5: places 1 and 2 give 0, places 3 and 4 give 5, and the rest 10.
	return ranking < std::ceil(0.2f * members) ? 0 : ranking < std::ceil(0.4f * members) ? 5 : 10;
}

bool UserGuildData::ConsumeBattleTicket() {
	if (guildInfo.battleTicketCount < 1)
		return false;
	// A count above the most is cut before one is taken, so 5 becomes 2. With none left, nothing
	// is changed or saved.
	guildInfo.battleTicketCount = std::min(guildInfo.battleTicketCount, mostBattleTickets) - 1;
	owner.Save();
	return true;
}

void UserGuildData::RenewBattleTickets() {
	guildInfo.battleTicketCount = mostBattleTickets;
}

bool UserGuildData::CanEliteBattle() const {
	return IsImMaster() || std::ranges::find(guildInfo.eliteSquad, Util::GetUserNo()) != guildInfo.eliteSquad.end();
}

// -- research

float UserGuildData::GetMasterEffectValue(eMasterResearchType type) const {
	// The type is the index in the list, so the order of the enum has to match it; at() throws
	// outside.
	return masterResearchList.at(size_t(type))->GetEffectValue();
}

int32_t UserGuildData::GetUserResearchValue(eUserResearchType type) const {
	return userResearchList.at(size_t(type))->GetValue();
}

bool UserGuildData::ResearchingNow() {
	return std::ranges::any_of(userResearchList, [](const auto& research) { return research->IsResearchingNow(); });
}

void UserGuildData::SetCompletedMyResearch() {
	for (const auto& research : userResearchList)
		research->SetCompletedNow();
}

// The other members see the player's representative.
void UserGuildData::Saving() {
	for (GuildUserInfo& member : guildInfo.guildMemerList)
		if (Util::IsMe(member.userServer, member.userNo))
			member.representationHeroID = owner.userSaveData.representationHeroID;
}

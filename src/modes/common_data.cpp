/*
 * Keeps the seasons and ranking rewards of players and guilds as the server last told them, and
 * answers questions about them. CommonData asks for all four pieces when loading is asked for; the
 * guild season is asked for again while the game runs. Each reply passes through Take to the Read
 * of its piece, which parses and mends a local copy before replacing the old values. The getters
 * look up a type's entry through the shared helpers, which supply a default when it is missing.
 */
#include "modes/common_data.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/system_popup.h"
#include "foundation/time.h"
#include "net/link.h"

#include <algorithm>

namespace {

constexpr float secondsToNextFetch = 30;
constexpr int32_t lastTier = 10;

// What a list holds for the type; nothing when it is too short, or the type has no place in it.
template<class List, class Type>
const typename List::value_type* Of(const List& list, Type type) {
	// Types count from 1, so type 1 is at place 0. Type 0 wraps around to a huge number and fails
	// the size check like a list that is too short.
	const size_t place = size_t(type) - 1;
	return place < list.size() ? &list[place] : nullptr;
}

template<class List, class Type>
int32_t CountOf(const List& seasons, Type type) {
	// A missing place and an empty value both end as 0.
	const auto* const count = Of(seasons, type);
	return count ? count->value_or(0) : 0;
}

template<class List, class Type>
std::string DateOf(const List& dates, Type type) {
	const auto* const date = Of(dates, type);
	return date ? date->value_or("") : "";
}

// A date that is missing in a reply, or makes no sense, means that there is no season. Before the first reply it is
// just unknown.
template<class List>
void MendDates(List& dates) {
	for (std::optional<std::string>& date : dates)
		if (!date || !Util::TryDateTimeParse(*date))
			date = "";
}

// Seconds until the end; nothing without a season.
template<class List, class Type>
std::optional<int64_t> SecondsLeft(const List& dates, Type type) {
	// Three cases: no place or an empty text is no season, a missing value is unknown and counts
	// as 0 seconds, and the rest is parsed. Parsing relies on MendDates having replaced unreadable
	// dates.
	const auto* const date = Of(dates, type);
	if (!date || (*date && (*date)->empty()))
		return std::nullopt;
	return *date ? Util::GetDiffSec(**date, Util::Now()) : 0;
}

std::string RemainText(std::optional<int64_t> seconds) {
	if (!seconds)
		return "-";
	if (*seconds < 0)
		return Locale::Text("500010");
	return *seconds == 0 ? Format("{0}{1}", 0, Locale::Text("초")) : Util::GetRemainTimeInfoTextType3(*seconds);
}

// Drops a whole reward when its tier is outside 1 to 10 or one of its assets has no name here, so
// a newer server can't bring in kinds this game doesn't know.
template<class Ranking>
void DropUnknownRewards(std::vector<Ranking>& rankingList) {
	for (Ranking& ranking : rankingList)
		std::erase_if(ranking.rewardItem, [](const auto& reward) {
			return reward.tier < 1 || reward.tier > lastTier ||
			       std::ranges::any_of(reward.asset, [](eAssetType asset) { return EnumName(asset).empty(); });
		});
}

template<class Ranking, class Type>
const Ranking& RankingOf(const std::vector<Ranking>& rankingList, Type type) {
	// Shared and empty, so that a reference can be returned even without an entry. A found one
	// lies inside the list, so callers must not hold it across the next reply.
	static const Ranking none;
	const Ranking* const ranking = Of(rankingList, type);
	return ranking ? *ranking : none;
}

} // namespace

void CommonInfo::Fetch() {
	// The flag takes what Send returns, so a request that could not be sent leaves the way open
	// for the next try.
	if (!request)
		request = Link::Send(api, {}, this, &CommonInfo::Take);
}

void CommonInfo::Take(const WWWResult& reply) {
	// Has to be cleared before Read, which may throw; otherwise Fetch would stay blocked for good.
	request = false;
	if (reply)
		Read(reply.data);
	else
		Util::SystemPopupNeeded()({eSystemPopupType::RetryConnectToServer});
}

// -- players

void PvPInfo::Read(const std::string& reply) {
	PvPInfoClass info = Util::Deserialize<PvPInfoClass>(reply).value();
	MendDates(info.seasonFinishDate);
	info.maxServerGroup = std::max(info.maxServerGroup, 0);
	// Assigns just the record part, after everything that can fail on a bad reply, so the old
	// values survive an exception and the request state is untouched.
	static_cast<PvPInfoClass&>(*this) = std::move(info);
}

int32_t PvPInfo::GetCurrentSeasonCount(ePvPType type) const {
	return CountOf(seasonCount, type);
}

std::string PvPInfo::GetCurrentSeasonFinishDate(ePvPType type) const {
	return DateOf(seasonFinishDate, type);
}

bool PvPInfo::IsRemainTime(ePvPType type) const {
	// Turns false only for a date that has passed, once the game state is inited; at exactly 0
	// seconds the season still runs.
	return !GameState::Current().inited || SecondsLeft(seasonFinishDate, type).value_or(0) >= 0;
}

std::string PvPInfo::GetRemainTime(ePvPType type) const {
	// Before the game state is inited this shows "-", as it does without a season.
	return RemainText(GameState::Current().inited ? SecondsLeft(seasonFinishDate, type) : std::nullopt);
}

void PvPRewardInfo::Read(const std::string& reply) {
	PvPRewardInfoClass info = Util::Deserialize<PvPRewardInfoClass>(reply).value();
	DropUnknownRewards(info.rankingList);
	rankingList = std::move(info.rankingList);
}

const PvPRewardRanking& PvPRewardInfo::GetRankingList(ePvPType type) const {
	return RankingOf(rankingList, type);
}

// -- guilds

void GuildBattleInfo::Read(const std::string& reply) {
	GuildBattleInfoClass info = Util::Deserialize<GuildBattleInfoClass>(reply).value();
	MendDates(info.seasonFinishDate);
	static_cast<GuildBattleInfoClass&>(*this) = std::move(info);
}

void GuildBattleInfo::Update() {
	if (!GameState::Current().inited)
		return;
	// Time adds up until it exceeds 30 s, and the next frame sends the request. Counting starts at
	// 0, so the first one from here comes about 30 s after the state is inited. If a request is
	// still under way, the next chance is a full round later.
	if (sumTime <= secondsToNextFetch) {
		sumTime += FrameTime();
		return;
	}
	sumTime = 0;
	UpdateGuildBattleInfo();
}

int32_t GuildBattleInfo::GetCurrentSeasonCount(eGuildBattleType type) const {
	return CountOf(seasonCount, type);
}

std::string GuildBattleInfo::GetCurrentSeasonFinishDate(eGuildBattleType type) const {
	return DateOf(seasonFinishDate, type);
}

std::string GuildBattleInfo::GetRemainTime(eGuildBattleType type) const {
	return RemainText(SecondsLeft(seasonFinishDate, type));
}

void GuildBattleRewardInfo::Read(const std::string& reply) {
	GuildBattleRewardInfoClass info = Util::Deserialize<GuildBattleRewardInfoClass>(reply).value();
	DropUnknownRewards(info.rankingList);
	for (GuildBattleRewardRanking& ranking : info.rankingList)
		for (GuildBattleRewardAsset& reward : ranking.rewardItem)
			reward.amount.resize(reward.asset.size());
	rankingList = std::move(info.rankingList);
}

const GuildBattleRewardRanking& GuildBattleRewardInfo::GetRankingList(eGuildBattleType type) const {
	return RankingOf(rankingList, type);
}

// -- all of it

void CommonData::Join(GameFlow& flow) {
	DataManager::Instance().loadingAsked.Connect(&Instance(), &CommonData::Fetch);
	// Without a network the frame is skipped, so the guild timer stands still, too.
	flow.frame.Fill("CommonData", [] {
		if (Util::IsNetworkReachable(false))
			Instance().Update();
	});
}

static const bool joins = GameFlow::Add("CommonData", &CommonData::Join);

// Each piece has its own request flag, so a slow or failed reply doesn't hold up the others.
void CommonData::Fetch() {
	pvpInfo.UpdatePvPInfo();
	pvpRewardInfo.UpdatePvPRewardInfo();
	guildBattleInfo.UpdateGuildBattleInfo();
	guildBattleRewardInfo.UpdateGuildBattleRewardInfo();
}

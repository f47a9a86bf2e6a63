/*
 * Lives through a player's days by sending requests to the server and checking the replies against
 * each other. SignIn comes first, as it brings the record and the save token. During a day,
 * matches, guild, research and market note what the server will owe him in due and offers; LookIn
 * collects what has arrived, and Count strikes it off. At the end both have to be empty. Collect
 * also keeps the news whose server time the guild needs, and LiveInGuild sets the guild that Talk
 * writes to. Whatever does not fit throws through Fail.
 */
#include "tools/online_run.h"

#include "data/common_definition.h"
#include "data/event_record.h"
#include "data/mail_record.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "guild/guild_battle_records.h"
#include "guild/guild_membership.h"
#include "guild/guild_requests.h"
#include "heroes/simulated_gear.h"
#include "heroes/user_character_data.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "modes/pvp_requests.h"
#include "modes/season_records.h"
#include "net/server_address.h"
#include "net/www_manager.h"
#include "social/chat_requests.h"
#include "social/profile_record.h"
#include "social/ranking_records.h"
#include "tools/server_control.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace {

constexpr int mainServer = 22;
// In seconds, as MoveClock takes them here.
constexpr int64_t hour = 3'600, day = 24 * hour;
constexpr int daysAway = 7, daysOfLastOffer = 15;
// Each has to be a day that is played. In a long run Play jumps from day 12 to day 20, so a value
// from 13 to 19 would never match.
constexpr int dayOfClockAhead = 20, dayOfClockBehind = 25, dayBeforeSpring = 30;
constexpr int64_t year = 365 * day;
// He lives through a New Year, and then through a 29 February.
constexpr const char *firstDay = "2027-12-27 09:00:00", *firstDayOfSpring = "2028-02-25 09:00:00";

void SetDate(const char* date) {
	// The date goes into the JSON as it is, so it must not contain a quote.
	ServerControl::Do("clock", std::string(R"({"time": ")") + date + "\"}");
}

[[noreturn]] void Fail(const std::string& what) {
	throw std::runtime_error(what);
}

// The list itself, which has to have something in it. One that nobody else keeps is handed over.
template<class List>
List NotEmpty(List&& list, std::string_view what) {
	// For a variable, List is a reference and the caller's own list comes back, so its iterators
	// stay comparable. For a temporary it is a value, moved out, so a range-for over the result
	// has something that lives as long as the loop.
	if (list.empty())
		Fail(Format("{0}: nobody and nothing is there", what));
	return std::forward<List>(list);
}

// Somebody's team, as a bundle of the server brings it.
int64_t PowerOf(const SaveDataClass& bundle) {
	// Also a check in itself: some callers drop the figure and want only the failure for a bundle
	// that cannot be read or holds no team.
	UserData player(bundle);
	UserCharacterData& heroes = player.Get<UserCharacterData>();
	if (player.HasUnreadableParts() || heroes.GetAllocatedCharacterList(-1).empty())
		Fail("the bundle of " + player.userSaveData.nickName + " makes no team");
	return heroes.GetTotalBattlePower(player.userSaveData.teamFormatinoIndex);
}

} // namespace

// -- the way to the server

std::string OnlineRun::Send(eServerAPIType api, std::string data) {
	const auto answer = std::make_shared<std::optional<WWWResult>>();
	Link::Send(api, std::move(data), [answer](const WWWResult& result) { *answer = result; });
	// The replies arrive while the game runs, so it is run until one is there. The first star asks
	// whether there is an answer, the second whether it is a good one.
	while (!*answer)
		Game::Current().Run(1.0f / 60);
	if (!**answer)
		Fail("the server refuses " + std::string(EnumName(api)));
	return (**answer).data;
}

template<class Reply>
Reply OnlineRun::Ask(eServerAPIType api, std::string data) {
	auto reply = Util::Deserialize<Reply>(Send(api, std::move(data)));
	if (!reply)
		Fail("the reply to " + std::string(EnumName(api)) + " is empty");
	return std::move(*reply);
}

template<class Request>
typename Request::Reply OnlineRun::Ask(const Request& request) {
	std::string data;
	// A request with a record name is sent as its own text, one without goes out with empty data.
	if constexpr (requires { Request::recordName; })
		data = Util::Serialize(request);
	// Of such a reply nothing is parsed, but Send still throws when the server refuses.
	if constexpr (std::is_same_v<typename Request::Reply, ReplyUnread>) {
		Send(Request::api, std::move(data));
		return {};
	} else
		return Ask<typename Request::Reply>(Request::api, std::move(data));
}

// -- his days

void OnlineRun::Play(int days) {
	ServerAddress& address = ServerAddress::Current();
	address.SetServerURL(address.BASE_SERVER_URL + "/s" + std::to_string(mainServer));
	WWWManager::Instance();
	SetDate(firstDay);
	SignIn();
	for (int today = 1; today <= days; today++) {
		PlayDay(today);
		PrintDay(today);
		if (today == dayOfClockAhead)
			PlayWithWrongClock(today, year);
		if (today == dayOfClockBehind)
			PlayWithWrongClock(today, -year);
		if (today == dayBeforeSpring)
			SetDate(firstDayOfSpring);
		// Day 12 becomes 19 here and the loop makes it 20, so the days between pass without a
		// visit. Near the end of the run there is no jump, as it would leave no day to play after
		// it.
		if (today % 30 == 12 && today + daysAway < days) {
			ServerControl::MoveClock(daysAway * day);
			today += daysAway;
		}
	}
	CheckThatAllCame();
}

// What he did since his last save is forgotten, as after the end of a game.
void OnlineRun::SignIn() {
	// The old token goes before the request, and the one in the reply takes its place. Only the
	// record is read back: stage, heroes and the lists of what is owed stay as this object has
	// them.
	LinkState::Current().saveToken.clear();
	RequestUserDataClass request;
	request.userID = Util::GetUserID();
	const auto bundle = Ask<SaveDataClass>(eServerAPIType::LoadUserData, Util::Serialize(request));
	record = Util::Deserialize<UserSaveDataOrgClass>(bundle.parts[0]).value();
	LinkState::Current().saveToken = record.saveToken;
}

void OnlineRun::PlayDay(int today) {
	LookIn(today % 5 == 0);
	// A twentieth more each day, but at least 5: stage 80 goes to 85, stage 200 to 210.
	stage += std::max(stage / 20, 5);
	Save();
	NotEmpty(Ask<EventDataClass>(eServerAPIType::GetEventListEx).eventInfoList, "events");
	FightOthers();
	if (today % 3 == 1)
		LookAtLadders();
	LiveInGuild(today);
	Trade(today);
	Talk(today);
	Predict();
	Save();
	ServerControl::MoveClock(10 * hour);
	LookIn(false);
	Talk(today);
	// With the 10 hours above this is 600 seconds short of a day. The five matches have moved the
	// clock by 300 seconds and each guild battle by 40, so a day stays close to 24 hours.
	ServerControl::MoveClock(14 * hour - 10 * 60);
}

void OnlineRun::PlayWithWrongClock(int today, int64_t ahead) {
	const int32_t guild = ownGuild.guildNo;
	ServerControl::MoveClock(ahead);
	SignIn();
	LookIn(false);
	LiveInGuild(today);
	// The price is the key in offers and depends on the day, so this sale needs another number
	// than the one PlayDay made today: day 20 gives 800,020 there and 1,120 here.
	Trade(today + 1000);
	Talk(today);
	Save();
	// Takes the error back and adds one day. For a year ahead that is 31,536,000 seconds forward,
	// then 31,449,600 back, which leaves 86,400.
	ServerControl::MoveClock(day - ahead);
	SignIn();
	// Asked from the server anew, after the clock is right again. A 0 means that he had no guild
	// to lose.
	if (guild != 0 && Ask(RequestGuildInfoClass()).guildNo != guild)
		Fail("a wrong clock took the player's guild");
	puts(ahead > 0 ? "        The clock was a year ahead for a day."
	               : "        The clock was a year behind for a day.");
}

void OnlineRun::PrintDay(int today) const {
	const auto place = [&](ePvPType type) { return standing.ranking[size_t(type)]; };
	puts(Format("day {0}: stage {1}, places {2} of the server, {3} of the week, {4} of the world, matches won {5} lost "
	            "{6}",
	            today, stage, place(ePvPType::Normal), place(ePvPType::Season), place(ePvPType::WorldStage),
	            standing.totalBattleWin, standing.totalBattleLose)
	         .c_str());
	printf("%s\n",
	       Format("        guild \"{0}\" of {1} with {2} points, battles won {3} of {4}, researches {5}, offers {6}, "
	              "sold {7}, returned {8}, bought {9}, lines heard {10}",
	              ownGuild.guildName, ownGuild.guildMemerList.size(), ownGuild.guildPoint, battlesWon, battles,
	              researches, listed, sold, returned, bought, linesHeard)
	           .c_str());
	printf("%s\n", Format("        mails {0} with gold {1} and jewels {2}", mails, gold, jewels).c_str());
	fflush(stdout);
}

// His heroes grow with his stages.
void OnlineRun::Save() {
	SaveDataClass bundle;
	// The heroes of the last save are the ground on which the new team is built, and the grown
	// ones are kept for the next save.
	bundle.parts[1] = heroes;
	UserData player(bundle);
	Util::MakeSimulatedTeam(player, 5, stage);
	power = player.Get<UserCharacterData>().GetTotalBattlePower(0);
	bundle = player.ToBundle(1);
	heroes = bundle.parts[1];
	record.rs[0] = stage;
	record.representationHeroID = player.userSaveData.representationHeroID;
	// Put in after ToBundle, so the server gets the record from the sign-in with the new stage and
	// hero, not the one that the simulated player made. The save token stays in it that way.
	bundle.parts[0] = Util::Serialize(record);
	Send(eServerAPIType::SaveUserData, Util::Serialize(bundle));
}

// -- what others owe him

// What he took is his once he saved it. When his game dies before that, all of it waits for him again.
void OnlineRun::LookIn(bool diesFirst) {
	const std::vector<Goods> goods = Collect();
	if (diesFirst) {
		SignIn();
		// Collect sorts its goods, so the two lists compare equal whatever order the server sends
		// them in.
		if (Collect() != goods)
			Fail("goods that were not saved came back otherwise");
	}
	Save();
	// Counted after the save and from the first list only, so goods collected twice because of a
	// lost game count once.
	Count(goods);
	if (!Collect().empty())
		Fail("goods that were saved came again");
}

std::vector<OnlineRun::Goods> OnlineRun::Collect() {
	RequestCheckConnectClass heartbeat;
	heartbeat.lang = eSupportLanguage::English;
	// Tells what waits. Each flag that is set leads to one claim below, and a claim that then
	// brings nothing is a failure. Mails are asked for in any case.
	news = Ask<CheckConnectClass>(eServerAPIType::CheckConnect, Util::Serialize(heartbeat));
	std::vector<Goods> goods;
	const auto add = [&](const std::string& what, const MailInfoClass& mail) {
		for (const AssetInfoClass& asset : mail.assetList)
			goods.push_back({Format("{0} {1}", what, EnumName(asset.assetType)), asset.amount});
	};
	if (news.isExistPvPReward)
		for (const MailInfoClass& mail :
		     NotEmpty(Ask<MailDataClass>(eServerAPIType::RequestPvPReward).mailList, "rewards"))
			add("season " + mail.date, mail);
	if (news.lastSoldAuctionNo > 0)
		for (const AssetInfoClass& asset :
		     NotEmpty(Ask<AssetDataInfoClass>(eServerAPIType::RequestClaimMySoldAuctionProfit).assets, "proceeds"))
			goods.push_back({"sale", asset.amount});
	if (news.isAuctionItemAvailableForReturn)
		for (const std::string& item : NotEmpty(
		         Ask<MyAuctionReturnItemClass>(eServerAPIType::RequestReturnMyAuctionItem).items, "returned items"))
			goods.push_back({item});
	// Deleting them is not final until he saves: when LookIn signs in again without a save, it
	// expects the same mails once more.
	const auto waiting = Util::Deserialize<SafeList<MailInfoClass>>(Send(eServerAPIType::CheckMail)).value();
	for (const MailInfoClass& mail : waiting)
		add(mail.title, mail);
	if (!waiting.empty())
		Send(eServerAPIType::DeleteMail);
	std::ranges::sort(goods);
	return goods;
}

void OnlineRun::Count(const std::vector<Goods>& goods) {
	// A sale is matched by its price, a returned item by its text, which begins with a brace, and
	// the rest by name and amount in due. Season rewards are looked up with 0 as their amount,
	// since it is not known beforehand. Guild battle rewards are let through even when none is
	// due; any other surprise fails.
	for (const auto& [what, amount] : goods) {
		mails++;
		if (what.ends_with("Gold"))
			gold += amount;
		if (what == "sale" || what.ends_with("Jewel"))
			jewels += amount;
		if (what == "sale" || what.starts_with('{')) {
			const auto offer = std::ranges::find_if(offers, [&](const auto& one) {
				return what == "sale" ? one.first == amount : one.second.itemData == what;
			});
			if (offer == offers.end())
				Fail(Format("an offer came to an end twice: {0} {1}", what, amount));
			(what == "sale" ? sold : returned)++;
			// Gone from here on, so the same offer ending a second time finds no match and fails.
			offers.erase(offer);
		} else if (const std::string key = Format("{0} {1}", what, what.starts_with("season") ? 0 : amount);
		           due.contains(key))
			due.erase(due.find(key));
		else if (!what.starts_with("길드전 보상"))
			Fail(Format("{0} {1} came without a reason", what, amount));
	}
}

// The last seasons end, and nobody buys the last offers.
void OnlineRun::CheckThatAllCame() {
	// Longer than the 72 hours that an offer of Trade lasts, so the unsold ones come back too.
	ServerControl::MoveClock(daysOfLastOffer * day);
	LookIn(true);
	if (!due.empty())
		Fail(*due.begin() + " never came");
	if (!offers.empty())
		Fail(Format("the offer for {0} jewels never came to an end", offers.begin()->first));
	puts("Everything came once.");
}

void OnlineRun::CheckProfile(int32_t server, int32_t number, const std::string& nickname, int32_t portrait,
                             const std::string& guild) {
	const SaveDataClass bundle = Ask(RequestUserInfoClass{server, number});
	// Only for its check that the bundle makes a team. An empty guild name means that the caller's
	// list shows none, and it is not compared.
	PowerOf(bundle);
	const auto profile = Util::Deserialize<UserSaveDataOrgClass>(bundle.parts[0]).value();
	if (profile.nickName != nickname || profile.portraitIndex != portrait ||
	    (!guild.empty() && profile.guildName != guild))
		Fail("a list shows " + nickname + " otherwise than his profile");
	// The record is of the type that brings him his own token in SignIn; in somebody else's, both
	// fields have to be blank.
	if (!profile.userID.empty() || !profile.saveToken.empty())
		Fail("the profile of " + nickname + " tells too much");
}

// -- matches and ladders

void OnlineRun::FightOthers() {
	using enum ePvPType;
	using namespace CommonDefinition;
	// The limits belong to the next bracket: a stage equal to BEGINNER_MAX_STAGE is already
	// intermediate.
	const ePvPType bracket = stage < BEGINNER_MAX_STAGE       ? BeginnerDaily
	                         : stage < INTERMEDIATE_MAX_STAGE ? IntermediateDaily
	                         : stage < EXPERT_MAX_STAGE       ? ExpertDaily
	                         : stage < MASTER_MAX_STAGE       ? MasterDaily
	                                                          : ProDaily;
	const auto info = Ask<PvPInfoClass>(eServerAPIType::GetPvPInfo);
	for (const ePvPType type : {Normal, Season, WorldNormal, WorldSeasonPvP, bracket}) {
		const SearchPvPResultClass match = Ask(RequestSearchPvPClass{"", type});
		// He beats anybody with less than 1.2 times his power: with 100,000 he wins against
		// 119,000 and loses against 130,000. Only a win is sent.
		if (double(PowerOf(match.opponent)) < 1.2 * double(power))
			Ask(RequestSendPvPWinClass{"", match.pvpNo});
		ServerControl::MoveClock(60);
		// Normal is left out before the index is taken; the others find their date at their number
		// less one.
		const std::string end = type == Normal ? "" : info.seasonFinishDate[size_t(type) - 1].value_or("");
		// The emplace succeeds only for a season not seen before, so its two rewards are due once,
		// however many matches he plays in it. The 0 stands where Count puts it for seasons.
		if (!end.empty() && seasons.emplace(type, end).second)
			for (const char* asset : {"Jewel", "HonorPoint"})
				due.insert(Format("season {0} {1} 0", end, asset));
	}
	standing = Ask(RequestRefreshMyPvPInfo());
	for (const eBattleLogType type : {eBattleLogType::Attack, eBattleLogType::Defence})
		Ask(RequestBattleLogClass{"", type});
}

void OnlineRun::LookAtLadders() {
	// Max is included on purpose: it stands for the ladder of stages, which has a request of its
	// own.
	for (int32_t i = 0; i <= int32_t(ePvPType::Max); i++) {
		RequestRankingClass request;
		request.pvpType = ePvPType(i);
		if (request.pvpType == ePvPType::TotalServerPvP)
			continue;
		const auto page = Ask<RankingDataClass>(request.pvpType == ePvPType::Max ? eServerAPIType::StageClearRankingList
		                                                                         : eServerAPIType::RankingList,
		                                        Util::Serialize(request));
		// The first and the last row are opened. The braces are evaluated from left to right, so
		// NotEmpty has looked at the list before back() is called.
		for (const RankingInfoClass& row :
		     {NotEmpty(page.rankingList, EnumName(request.pvpType)).front(), page.rankingList.back()})
			CheckProfile(row.mainServer, row.userNo, row.nickName, row.portraitIndex);
	}
}

// -- the guild

// He joins one, and founds his own after some days.
void OnlineRun::LiveInGuild(int today) {
	// On days 1 to 3 he joins a guild if he has none, on day 4 he leaves it, and later he founds
	// his own as soon as the wait is over.
	ownGuild = Ask(RequestGuildInfoClass());
	if (ownGuild.guildNo != 0 && today == 4) {
		Ask(RequestLeaveGuild());
		ownGuild = {};
	} else if (ownGuild.guildNo == 0 && today < 4) {
		const auto list = Ask(RequestGuildListClass{"", eSupportLanguage::English}).guildList;
		// The first guild that does not ask for a master's consent, so the join has to succeed at
		// once.
		const auto open = std::ranges::find(NotEmpty(list, "guilds"), false, &GuildListInfoClass::guildManualJoin);
		if (open == list.end() ||
		    Ask(RequestGuildJoinClass{"", open->no}).result != eRequestGuildJoinResult::SuccessJoinImmediately)
			Fail("no guild takes the player");
	} else if (ownGuild.guildNo == 0) {
		// Others lead the guild of a master who was away for a week. He has to wait for his next one.
		const auto left = Util::TryDateTimeParse(ownGuild.joinOrCreateTime).value();
		// The server's time is from the last Collect, so LookIn has to come before this.
		if (*Util::TryDateTimeParse(news.serverTime) - left <
		    std::chrono::hours(CommonDefinition::GUILD_REJOIN_DELAY_HOUR))
			return;
		RequestCreateGuildClass request;
		request.guildName = "Builders" + std::to_string(today);
		// The remainder plus one keeps the mark between 1 and the number of marks.
		request.guildMark = today % GuildMembership::marks + 1;
		// Others have to apply to this guild, and he accepts all of them further down, where he is
		// the master.
		request.joinManual = true;
		Ask(request);
		Save();
		ServerControl::MoveClock(600);
	}
	// Also on the day he joins, leaves or founds one: the guild is not asked for again until the
	// next call, so its life begins then.
	if (ownGuild.guildNo == 0)
		return;

	const GuildUserInfo& member = ownGuild.guildMemerList.back();
	CheckProfile(member.userServer, member.userNo, member.userNickName, member.portraitIndex, ownGuild.guildName);
	NotEmpty(Ask(RequestGuildExperienceLogClass()).logList, "the guild's log");
	NotEmpty(Ask(RequestGuildAttendanceInfo()).attendance, "the guild's attendance");
	for (const eGuildBattleType type :
	     {eGuildBattleType::Normal, eGuildBattleType::RepresentativeHero, eGuildBattleType::GuildExperience}) {
		RequestGuildRankingClass request;
		request.battleType = type;
		NotEmpty(Ask(request).rankingList, "guild ladder");
	}
	const auto applicants = Ask(RequestGuildRequestJoinListClass()).userList;
	if (ownGuild.guildMasterNo == record.no)
		for (const GuildUserInfo& applicant : applicants)
			Ask(RequestGuildRequestJoinDecisionClass{ownGuild.guildNo, applicant.userServer, applicant.userNo, true});
	Research(ownGuild);
	FightGuilds(ownGuild);
}

void OnlineRun::Research(const UserGuildInfoClass& guild) {
	RequestGuildResearchLevelUpClass request;
	request.researchType = eResearchType::Master;
	// Only a master enters the loop, which ends with index 6. Its answers are not looked at, so a
	// level that cannot be raised does not end the run.
	for (; guild.guildMasterNo == record.no && request.researchIndex < 7; request.researchIndex++)
		Ask(request);
	Ask<RequestIntClass>(eServerAPIType::CheckMyResearch);
	Send(eServerAPIType::SetComfirmedResearch);
	request.researchType = eResearchType::User;
	request.researchIndex = 0;
	if (Ask(request).result != eResultLevelUpResult::Ok)
		return;
	researches++;
	const UserGuildResearchInfoClass running = Ask(RequestGuildResearchInfoClass());
	for (const UserGuildResearchUserLogInfoClass& log : running.userResearchList.at(0).logList)
		if (log.userNo == record.no) {
			// Each hour of research is worth 100,000 gold: from start to finish in 8 hours,
			// 800,000 are due. The text has to be the mail's title exactly, as Count looks for it
			// by name.
			const auto hours =
			    (*Util::TryDateTimeParse(log.finishResearchTime) - *Util::TryDateTimeParse(log.startResearchTime)) /
			    std::chrono::hours(1);
			due.insert(Format("길드 연구 Gold {0}", hours * 100'000)); // as is
		}
}

void OnlineRun::FightGuilds(const UserGuildInfoClass& guild) {
	if (guild.guildMemerList.size() < 3)
		return;
	int64_t own = power;
	for (const SaveDataClass& ally : NotEmpty(Ask(RequestGuildArmyClass()).ally, "the guild's army"))
		own += PowerOf(ally);
	for (int32_t ticket = guild.battleTicketCount; ticket > 0; ticket--) {
		Ask(CheckDoGuildBattle());
		RequestSearchGuildBattleClass search;
		search.battleType = eGuildBattleType::RepresentativeHero;
		const SearchGuildBattleResultClass battle = Ask(search);
		int64_t others = 0;
		for (const SaveDataClass& opponent : NotEmpty(battle.opponent, "the other guild's army"))
			others += PowerOf(opponent);
		Ask(ConsumeGuildBattleTicket());
		// Due before the outcome is known, so a lost battle brings it as well.
		due.insert("길드전 보상 Gold 20000"); // as is
		ServerControl::MoveClock(40);
		battles++;
		// Equal armies count as won. Of a loss the server hears no more than the ticket.
		if (others > own)
			continue;
		battlesWon++;
		Ask(RequestSendGuildBattleWinClass{guild.guildNo, battle.pvpNo});
	}
	NotEmpty(Ask(RequestGuildBattleLogClass()).battleLogList, "the guild's battles");
}

// -- the market

void OnlineRun::Trade(int today) {
	const auto market = Ask(RequestAuctionDataClass()).auctionDataList;
	for (const AuctionInfoClass& offer : NotEmpty(market, "the market"))
		if (!ItemInfo(Util::Deserialize<ItemInfoClass>(offer.itemData).value()).IsJewel() &&
		    offer.itemType == eItemTypeForAuction::Jewel)
			Fail("the market sells something else than it says");
	if (today % 3 == 0) {
		// Bought from the list fetched above, so the price paid can be held against the price
		// shown.
		const RequestAuctionResultClass purchase =
		    Ask(RequestAuctionClass{eRequestAuctionStateType::Purchase, market[0].no});
		if (purchase.resultAuctionState != eResultAuctionStateType::Ok || purchase.assetAmount != market[0].assetAmount)
			Fail("the market does not sell what it shows");
		bought++;
	}
	// Some sell at once, some after days, and some never.
	constexpr int32_t prices[] = {100, 1'000, 800'000};
	RequestAddAuctionDataClass offer;
	const ItemInfo gem = ItemData::GetRandomJewel(Game::Current().random, eItemQuality::S);
	offer.itemType = gem.GetItemTypeForAuction();
	offer.itemData = Util::Serialize(gem.ToRecord());
	offer.durationHour = 72;
	// Adding the day keeps the prices apart, and they have to be, as a sale comes back with
	// nothing but its amount: day 3 asks 103, day 4 asks 1,004, day 5 asks 800,005.
	offer.assetAmount = prices[today % 3] + today;
	if (Ask(offer).result != eAddAuctionResultType::AddSuccess)
		Fail("the market refuses a gem");
	listed++;
	offers[offer.assetAmount].itemData = offer.itemData;
	// The server may have fewer, since an ended offer stays in offers until Count meets its goods,
	// but never more.
	if (Ask(RequestAuctionDataClass{0, true}).auctionDataList.size() > offers.size())
		Fail("the market has offers that nobody made");

	RequestAuctionReviewSalesCompletedDataClass trades;
	trades.duration = 7;
	const auto completed = Ask(trades).dataList;
	NotEmpty(Ask(RequestAuctionVendors()).auctionReviewDataList, "sellers");
	NotEmpty(Ask(RequestAuctionBuyers()).auctionReviewDataList, "buyers");
	// NotEmpty covers the back() for the report below too.
	const AuctionReviewSoldItemInfoClass& trade = NotEmpty(completed, "trades").front();
	if (Ask(RequestAuctionItemInfoClass{trade.no}).sellerUserNo != trade.sellerUserNo)
		Fail("a trade has another seller than its row");
	if (today % 7 == 0)
		Report(completed.back().no);
}

void OnlineRun::Report(int64_t trade) {
	Ask(ReportAuctionItemInfoClass{trade, eReportAuctionReasonType::Etc, "Please look at this one"});
	const auto reports = Ask(RequestAuctionReportDataClass()).dataList;
	for (const AuctionReportItemInfoClass& report : NotEmpty(reports, "reports")) {
		RequestReportAuctionItemInfo request;
		request.no = report.no;
		// Asked for each report, as he may vote only where the server lets him.
		if (Ask(request).canVote)
			Ask(RequestAuctionReportItemAgreeClass{report.no, 0, true});
	}
}

// -- talk and predictions

void OnlineRun::Talk(int today) {
	const auto read = [&](const std::string& channel, const SafeList<ChatInfo>& lines) {
		int32_t& last = lastLines[channel];
		linesHeard += int32_t(std::ranges::count_if(
		    lines, [&](const ChatInfo& line) { return line.chatNo > last && line.userNo != record.no; }));
		if (NotEmpty(lines, "chat").back().chatNo < last)
			Fail("the chat goes back");
		last = lines.back().chatNo;
	};
	for (const eChatType type : {eChatType::Normal, eChatType::World})
		for (const char* language : {"EN", "KR"}) {
			RequestChatListClass request;
			request.chatType = type;
			request.communityLang = language;
			read(std::string(EnumName(type)) + language, Ask(request).chatList);
		}
	SendChatMessageInfoClass line;
	line.language = "EN";
	line.message = Format("Stage {0} on day {1}", stage, today);
	Ask(line);
	if (ownGuild.guildNo != 0) {
		// Sent before the list is read, so even a new guild's chat has a line in it.
		Ask(RequestGuildChatSendClass{"", ownGuild.guildNo, line.message});
		read(Format("guild {0}", ownGuild.guildNo), Ask(RequestGuildChatListClass()).chatList);
	}
	RequestNewChatClass request;
	request.communityLang = "EN";
	Ask(request);
}

void OnlineRun::Predict() {
	RequestTopPlayersDataClass players = Ask(RequestTopPlayersClass());
	NotEmpty(players.data, "top players");
	// The reply is itself the next request: cut down to its first two, it asks for the match
	// between them. The guilds below go the same way.
	players.data.resize(2);
	const SearchPvPResultClass match = Ask(players);
	PowerOf(match.opponent);
	PowerOf(match.opponent2.value());
	RequestTopGuildsDataClass guilds = Ask(RequestTopGuildsClass());
	NotEmpty(guilds.data, "top guilds");
	guilds.data.resize(2);
	const TopGuildBattleResultClass battle = Ask(guilds);
	for (const SaveDataClass& member : NotEmpty(battle.ally, "a top guild"))
		PowerOf(member);
}

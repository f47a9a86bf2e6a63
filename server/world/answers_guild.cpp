/*
 * Answers the requests about guilds: finding, founding and joining one, the master's decisions,
 * the ranking, attendance and research. A handler usually makes a Guilds for its request and takes
 * a guild from it by number, as a member or as the master. Those that change it check the request
 * first, work on that object and then call Keep(). People in the replies are looked up with
 * FindAnybody, which covers players and made-up persons alike. The two functions at the end are
 * entered in lists at the start of the program, so that other requests bring along attendance,
 * finished research and mails.
 */
#include "engine/random.h"
#include "engine/utf8.h"
#include "foundation/names.h"
#include "guild/guild_membership.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_info.h"
#include "heroes/hero_record.h"
#include "server/handlers.h"
#include "server/heartbeat.h"
#include "server/saved_parts.h"
#include "server/world/contests.h"
#include "server/world/guild_battles.h"
#include "server/world/guilds.h"
#include "server/world/mails.h"
#include "server/world/profiles.h"

#include <algorithm>

using enum eServerAPIType;

namespace {

constexpr size_t listedGuilds = 50;
constexpr int32_t rowsOfPage = 30;
constexpr int32_t longestName = 40, longestText = 500;
// The printed width from Util::GetPrintedWidth, while the lengths above are numbers of characters.
// A name has to satisfy both.
constexpr int32_t narrowestName = 20, widestName = 114;
constexpr int64_t slowestDecision = 600; // of a made-up master

// Marks count from 1 to GuildMembership::marks. The handlers call this before they touch a guild,
// so a refused text changes nothing.
void CheckTexts(const std::string& welcome, const std::string& message, int32_t mark) {
	if (Utf8::Count(welcome) > longestText || Utf8::Count(message) > longestText || mark < 1 ||
	    mark > GuildMembership::marks)
		throw Refusal{Refusal::unreadable};
}

bool IsGuildName(const std::string& name) {
	const int32_t width = Util::GetPrintedWidth(name);
	// Besides the special characters, spaces and control characters are refused. Without the cast
	// to uint8_t, the bytes of a Korean letter could be negative and would count as smaller than a
	// space.
	return width >= narrowestName && width <= widestName && !Util::CheckingSpecialText(name) &&
	       std::ranges::none_of(name, [](char letter) { return uint8_t(letter) <= ' '; });
}

GuildUserInfo RowOf(const Request& request, int32_t number) {
	GuildUserInfo row;
	const auto person = FindAnybody(request, number);
	// Somebody who cannot be found still gets a row, with its initial values, so the callers need
	// no check.
	if (!person)
		return row;
	row.userServer = person->server;
	row.userNo = number;
	row.userNickName = person->nickname;
	row.portraitIndex = person->portrait;
	row.representationHeroID = HeadHeroOf(request, number);
	row.location = person->country;
	row.realMaxClearStage = person->stage;
	// A player's time is in his saved data, where it is kept as serialized text; if it cannot be
	// read, the row has an empty time. For a made-up person the population works it out.
	row.lastSaveTime = Population::IsPlayersNumber(number)
	                       ? Util::Deserialize<std::string>(
	                             SavedParts(request.database, number).Member(&UserSaveDataOrgClass::lastSaveTime))
	                             .value_or("")
	                       : Util::ToTimeText(Population(request).LastPlayed(number));
	return row;
}

// The master stands first.
SafeList<GuildUserInfo> MembersOf(const Request& request, const Guild& guild) {
	SafeList<GuildUserInfo> rows;
	// The hours of a member count for the month noted beside them. Those of an earlier month are
	// shown as 0 without being changed here.
	const int32_t month = MonthOf(request.Seconds());
	for (const GuildMember& member : guild.members) {
		GuildUserInfo row = RowOf(request, member.number);
		// The place in guild.members, not in the reply: a master who is stored fourth comes first
		// but keeps the index 3. The loop must go by reference, as the index is the distance
		// between two addresses.
		row.index = int32_t(&member - guild.members.data());
		row.totalResearchTime = member.month == month ? member.hours : 0;
		rows.insert(member.number == guild.master ? rows.begin() : rows.end(), std::move(row));
	}
	return rows;
}

SafeList<UserGuildResearchMasterInfoClass> MasterResearchOf(const Guild& guild) {
	SafeList<UserGuildResearchMasterInfoClass> list;
	for (size_t i = 0; i < guild.masterLevels.size(); i++)
		list.push_back({int32_t(i), guild.masterLevels[i]});
	return list;
}

// With those who research now.
SafeList<UserGuildResearchUserInfoClass> UserResearchOf(const Request& request, const Guild& guild) {
	SafeList<UserGuildResearchUserInfoClass> list;
	// One entry for each research has to exist before the members are gone through, since they are
	// sorted in by using their research as the index.
	for (size_t i = 0; i < guild.userExperience.size(); i++)
		list.push_back({int32_t(i), guild.userExperience[i], "", {}});
	for (const GuildMember& member : guild.members) {
		// noResearch is not an index into the list.
		if (member.research == GuildMember::noResearch)
			continue;
		if (const auto person = FindAnybody(request, member.number))
			list[size_t(member.research)].logList.push_back(
			    {person->server, member.number, person->nickname, person->portrait, member.research,
			     TimeText(member.researchStart), TimeText(member.researchEnd)});
	}
	return list;
}

} // namespace

// -- finding, founding and joining

const Handler requestGuildList(RequestGuildList, [](Request& request) {
	const auto wanted = request.Data<RequestGuildListClass>();
	// Checked before the search text is compared with the name of every guild.
	if (Utf8::Count(wanted.search) > longestName)
		throw Refusal{Refusal::unreadable};
	// The names go through NameKey too, so both sides are compared in the same form.
	const std::string search = NameKey(wanted.search);
	Guilds guilds(request);
	// Who may not join yet sees what awaits him. The button to join tells him how far he has to get.
	const int32_t stage =
	    std::max(FindAnybody(request, request.account.number)->stage, CommonDefinition::CAN_JOIN_GUILD_CLEAR_STAGE);
	std::vector<const Guild*> found;
	for (const int32_t number : guilds.Numbers()) {
		const Guild* const guild = guilds.Find(number);
		// Without a search text these are suggestions, so full guilds are left out. Somebody who
		// searches for a name finds a full guild too. In both cases the guild has to take a player
		// of this stage.
		if ((search.empty() ? !guild->IsFull() : NameKey(guild->name).find(search) != std::string::npos) &&
		    guilds.Takes(*guild, stage))
			found.push_back(guild);
	}
	// Guilds of the wanted language move to the front and the others stay behind them, each group
	// in its old order. This has to come before the cut to 50, or guilds of that language could be
	// lost to others.
	std::ranges::stable_partition(found, [&](const Guild* guild) { return guild->language == wanted.language; });
	// Without the minimum, a short list would be filled up with null pointers, which the loop
	// below would follow.
	found.resize(std::min(found.size(), listedGuilds));
	GuildListDataClass reply;
	for (const Guild* guild : found) {
		const auto master = FindAnybody(request, guild->master);
		reply.guildList.push_back({guild->number, guild->name, guild->mark, Util::GetGuildLevel(guild->experience),
		                           master ? master->nickname : "", guild->welcome, int32_t(guild->experience),
		                           int32_t(guild->members.size()), guild->manualJoin,
		                           Population::ServerOf(guild->master), guild->master});
	}
	return Util::Serialize(reply);
});

const Handler checkGuildName(CheckGuildName, [](Request& request) {
	// Answers "1" for a name that is taken and "0" for a free one.
	return Guilds(request).IsNameTaken(request.Data<RequestCheckGuildName>().s) ? "1" : "0";
});

const Handler createGuild(CreateGuild, Handler::Changes, [](Request& request) {
	const auto wanted = request.Data<RequestCreateGuildClass>();
	CheckTexts(wanted.guildWelcome, "", wanted.guildMark);
	if (Utf8::Count(wanted.guildName) > longestName)
		throw Refusal{Refusal::unreadable};
	Guilds guilds(request);
	// All checks come before Found, so a refusal leaves no half-made guild behind. A text that is
	// too long counts as unreadable; a name that breaks the rules or is taken, and a player who
	// may not join, are forbidden.
	if (!guilds.MayJoin() || !IsGuildName(wanted.guildName) || guilds.IsNameTaken(wanted.guildName))
		throw Refusal{Refusal::forbidden};
	Guild& guild = guilds.Found(wanted.guildName);
	guild.welcome = wanted.guildWelcome;
	guild.mark = wanted.guildMark;
	guild.manualJoin = wanted.joinManual;
	guild.language = wanted.language;
	// The guild starts with the points that the first master research asks for its next level.
	guild.points = guild.Researches().master[0]->GetAmountForLevelUp();
	guilds.Join(guild, request.account.number, request.Seconds());
	guilds.Keep();
	return "";
});

const Handler requestGuildJoin(RequestGuildJoin, Handler::Changes, [](Request& request) {
	const int32_t number = request.Data<RequestGuildJoinClass>().guildNo;
	Guilds guilds(request);
	const Guild* const guild = guilds.Find(number);
	if (!guild)
		throw Refusal{Refusal::notFound};
	// What stands in the way of joining is told as a result in the reply, while an unknown guild
	// is a refusal.
	const auto answer = [](eRequestGuildJoinResult result) {
		return Util::Serialize(RequestGuildJoinResultClass{result});
	};
	if (guild->IsFull() || !guilds.MayJoin() ||
	    !guilds.Takes(*guild, FindAnybody(request, request.account.number)->stage))
		return answer(eRequestGuildJoinResult::Error);
	if (guild->manualJoin) {
		// With a player as master the time is 0, as he decides himself. A made-up master takes 60
		// + (0 to 539) s, so between 60 and 599 s. WriteMailsOfGuild looks for times from 1 on and
		// therefore passes over the 0.
		const int64_t due = Population::IsPlayersNumber(guild->master)
		                        ? 0
		                        : request.Seconds() + 60 + int64_t(request.server.chance()) % (slowestDecision - 60);
		// The player is both applicant and account, hence ?2 twice. If he has already applied and
		// the table allows him only one row, OR IGNORE keeps the old one with its time, so asking
		// again does not start the wait anew.
		request.database.Do("INSERT OR IGNORE INTO guild_application VALUES (?1, ?2, ?2, ?3)", number,
		                    request.account.number, due);
		return answer(eRequestGuildJoinResult::SuccessRequestJoin);
	}
	// Find gave a guild that cannot be changed; Store gives the one that Join can work on.
	guilds.Join(guilds.Store(number), request.account.number, request.Seconds());
	guilds.Keep();
	return answer(eRequestGuildJoinResult::SuccessJoinImmediately);
});

const Handler requestGuildRequestJoinList(RequestGuildRequestJoinList, [](Request& request) {
	Guilds guilds(request);
	GuildRequestJoinListClass reply;
	Rows rows = request.database.Read("SELECT applicant FROM guild_application WHERE guild = ?", guilds.Own().number);
	while (rows.Next())
		reply.userList.push_back(RowOf(request, int32_t(rows.Number(0))));
	return Util::Serialize(reply);
});

const Handler requestGuildRequestJoinDecision(RequestGuildRequestJoinDecision, Handler::Changes, [](Request& request) {
	using enum eRequestGuildRequestJoinDecisionResult;
	const auto decision = request.Data<RequestGuildRequestJoinDecisionClass>();
	Guilds guilds(request);
	Guild& guild = guilds.AsMaster();
	Database& database = request.database;
	// Remains the answer if there is no such application, perhaps because it was already decided,
	// or if the guild is full. In the latter case the application stays, and the master can accept
	// it once there is room.
	auto result = Error;
	if (database.ReadNumber("SELECT COUNT(*) FROM guild_application WHERE guild = ? AND applicant = ?", guild.number,
	                        decision.userNo) > 0 &&
	    !(decision.accept && guild.IsFull())) {
		// Goes away with either decision, so that the same application cannot be decided twice.
		database.Do("DELETE FROM guild_application WHERE guild = ? AND applicant = ?", guild.number, decision.userNo);
		result = SuccessDenial;
		if (decision.accept) {
			guilds.Join(guild, decision.userNo, request.Seconds());
			// A made-up applicant gets no mail.
			if (Population::IsPlayersNumber(decision.userNo))
				SendMail(request, decision.userNo, "길드 가입이 완료되었습니다.", request.now, {});
			result = SuccessAccept;
		}
	}
	guilds.Keep();
	return Util::Serialize(RequestGuildRequestJoinDecisionResultClass{result});
});

const Handler requestLeaveGuild(RequestLeaveGuild, Handler::Changes, [](Request& request) {
	const auto wanted = request.Data<struct RequestLeaveGuild>();
	const bool isOther = wanted.leaveGuildType == eLeaveGuildType::Banishment;
	// Any other type is refused here, so that below everything but a banishment is the player's
	// own leaving.
	if (!isOther && wanted.leaveGuildType != eLeaveGuildType::Self)
		throw Refusal{Refusal::unreadable};
	Guilds guilds(request);
	// Only the master may send somebody away, while any member may leave.
	Guild& guild = isOther ? guilds.AsMaster() : guilds.Own();
	// The number in the request counts only for a banishment. Somebody who leaves is always the
	// sender himself.
	const int32_t member = isOther ? wanted.userNo : request.account.number;
	// The master cannot banish himself; for him that is the same as naming somebody who is not a
	// member.
	if (!guild.Find(member) || (isOther && member == request.account.number))
		throw Refusal{Refusal::notFound};
	guilds.Leave(guild, member, request.Seconds());
	// Who leaves by himself knows it already, so only a banished player is written to.
	if (isOther && Population::IsPlayersNumber(member))
		SendMail(request, member, Guilds::lostPlace, request.now, {});
	guilds.Keep();
	return "";
});

// -- the guild

const Handler requestGuildInfo(RequestGuildInfo, [](Request& request) {
	Guilds guilds(request);
	UserGuildInfoClass reply;
	// Told without a guild too. The other fields then keep their initial values, which is the
	// answer for a player who has none.
	reply.joinOrCreateTime = TimeText(guilds.LastChange());
	if (Guild* const guild = guilds.Joined()) {
		// Battles are settled before anything is copied into the reply, so that it shows the guild
		// as it is afterwards.
		GuildBattles(request, guilds).Settle(*guild);
		guilds.Keep();
		reply.guildNo = guild->number;
		reply.guildMark = guild->mark;
		reply.guildName = guild->name;
		reply.guildMessage = guild->message;
		reply.guildWelcome = guild->welcome;
		reply.guildMasterNo = guild->master;
		reply.guildMasterServer = Population::ServerOf(guild->master);
		reply.guildExperience = guild->experience;
		reply.guildPoint = guild->points;
		reply.guildManualJoin = guild->manualJoin;
		reply.guildMemerList = MembersOf(request, *guild);
		reply.masterResearchLevel.assign(guild->masterLevels.begin(), guild->masterLevels.end());
		reply.battleTicketCount = GuildBattles(request, guilds).TicketsOf(request.account.number);
	}
	return Util::Serialize(reply);
});

const Handler requestGuildDetailInfo(RequestGuildDetailInfo, [](Request& request) {
	Guilds guilds(request);
	// Any guild can be asked for, not just the own one. Its points and its message to the members
	// are not part of the reply.
	const Guild* const guild = guilds.Find(request.Data<RequestGuildDetailInfoClass>().guildNo);
	if (!guild)
		throw Refusal{Refusal::notFound};
	GuildDetailInfoClass reply;
	reply.guildName = guild->name;
	reply.guildMark = guild->mark;
	reply.guildMasterServer = Population::ServerOf(guild->master);
	reply.guildMasterNo = guild->master;
	reply.guildExp = int32_t(guild->experience);
	reply.memberList = MembersOf(request, *guild);
	reply.masterResearchList = MasterResearchOf(*guild);
	reply.userResearchList = UserResearchOf(request, *guild);
	reply.guildManualJoin = guild->manualJoin;
	return Util::Serialize(reply);
});

const Handler changeGuild(ChangeGuild, Handler::Changes, [](Request& request) {
	const auto wanted = request.Data<RequestChangeGuildClass>();
	CheckTexts(wanted.guildWelcome, wanted.guildMessage, wanted.guildMark);
	Guilds guilds(request);
	// The name and the language are not among the things that can be changed here.
	Guild& guild = guilds.AsMaster();
	guild.welcome = wanted.guildWelcome;
	guild.message = wanted.guildMessage;
	guild.mark = wanted.guildMark;
	guild.manualJoin = wanted.joinManual;
	guilds.Keep();
	return "";
});

const Handler requestSetGuildMaster(RequestSetGuildMaster, Handler::Changes, [](Request& request) {
	Guilds guilds(request);
	Guild& guild = guilds.AsMaster();
	const int32_t next = request.Data<struct RequestSetGuildMaster>().userNo;
	// The next master has to be a member already. The former one stays in the guild as a member.
	if (!guild.Find(next))
		throw Refusal{Refusal::notFound};
	guild.master = next;
	guilds.Keep();
	return "";
});

// Own() is called for its check alone. The hero belongs to the player's saved parts and not to the
// guild, so there is no Keep().
const Handler requestChangeRepresentationHero(RequestChangeRepresentationHero, Handler::Changes, [](Request& request) {
	(void)Guilds(request).Own();
	SavedParts(request.database, request.account.number)
	    .SetMember(&UserSaveDataOrgClass::representationHeroID,
	               Util::Serialize(int32_t(request.Data<RequestChangeRepresentationHeroClass>().heroUnitID)));
	return "";
});

const Handler requestGuildExperienceLog(RequestGuildExperienceLog, [](Request& request) {
	Guilds guilds(request);
	const Guild& guild = guilds.Own();
	GuildExperienceLogDataClass reply;
	// Goes through the log from its end, so the last entry comes first. Entries of people who
	// cannot be found are left out.
	for (auto entry = guild.log.rbegin(); entry != guild.log.rend(); ++entry)
		if (const auto person = FindAnybody(request, entry->member))
			reply.logList.push_back(
			    {person->server, person->number, person->nickname, entry->type, TimeText(entry->time), entry->hours});
	return Util::Serialize(reply);
});

const Handler requestGuildAttendanceInfo(eServerAPIType::RequestGuildAttendanceInfo, [](Request& request) {
	Guilds guilds(request);
	const Population population(request);
	// The start of the day. A made-up member attended if he last played at or after it, while a
	// player's visits are noted in his member entry.
	const auto today = std::chrono::floor<std::chrono::days>(request.now);
	GuildAttendanceInfoClass reply;
	for (const GuildMember& member : guilds.Own().members)
		reply.attendance.push_back(
		    {Population::ServerOf(member.number), member.number,
		     member.IsPlayer() ? member.WasHere(request.Seconds()) : population.LastPlayed(member.number) >= today});
	return Util::Serialize(reply);
});

const Handler guildRankingList(GuildRankingList, [](Request& request) {
	const auto wanted = request.Data<RequestGuildRankingClass>();
	// As size_t a negative number becomes a huge one, so one comparison refuses values on both
	// sides of the range.
	if (size_t(wanted.battleType) > size_t(eGuildBattleType::GuildExperience))
		throw Refusal{Refusal::unreadable};
	Guilds guilds(request);
	const auto ladder = guilds.LadderOf(
	    wanted.battleType, GuildContest::Of(wanted.battleType).AskedSeason(wanted.seasonCount, request.now));
	// The rank is the place in the ladder plus 1. The index must lie within the ladder, since
	// nothing is checked here.
	const auto row = [&](size_t index) {
		const Guild& guild = *guilds.Find(ladder[index].number);
		return GuildRankingInfoClass{guild.number,
		                             guild.mark,
		                             guild.name,
		                             wanted.battleType,
		                             int32_t(index) + 1,
		                             ladder[index].score,
		                             Guilds::GradeOf(wanted.battleType, ladder[index].score)};
	};
	GuildRankingDataClass reply;
	reply.paging = rowsOfPage;
	const Guild* const own = guilds.Joined();
	// Searches the whole ladder, as the own guild is shown whichever page was asked for. Without a
	// guild the loop ends at once and the row keeps its initial values.
	for (size_t index = 0; own && index < ladder.size(); index++)
		if (ladder[index].number == own->number)
			reply.myGuildRanking = row(index);
	// Pages count from 0: page 2 begins at index 60 and shows the ranks 61 to 90. A negative page
	// is taken as 0, and one past the end gives an empty list.
	const size_t first = size_t(std::max(wanted.page, 0)) * rowsOfPage;
	for (size_t index = first; index < std::min(first + rowsOfPage, ladder.size()); index++)
		reply.rankingList.push_back(row(index));
	return Util::Serialize(reply);
});

// -- research

const Handler requestGuildResearchInfo(RequestGuildResearchInfo, [](Request& request) {
	Guilds guilds(request);
	const Guild& guild = guilds.Own();
	return Util::Serialize(UserGuildResearchInfoClass{MasterResearchOf(guild), UserResearchOf(request, guild)});
});

const Handler requestGuildResearchLevelUp(RequestGuildResearchLevelUp, Handler::Changes, [](Request& request) {
	const auto wanted = request.Data<RequestGuildResearchLevelUpClass>();
	Guilds guilds(request);
	GuildResearchLevelUpResultClass reply;
	// Research of the guild is up to the master, so it goes through AsMaster(), while any member
	// can start one of his own.
	if (wanted.researchType == eResearchType::Master) {
		switch (guilds.AsMaster().RaiseMasterResearch(eMasterResearchType(wanted.researchIndex))) {
		case Guild::LevelUp::Done:
			break;
		case Guild::LevelUp::TooFewPoints:
			reply.result = eResultLevelUpResult::NotEnoughGuildPoint;
			break;
		case Guild::LevelUp::Impossible:
			reply.result = eResultLevelUpResult::Error;
		}
	} else if (wanted.researchType == eResearchType::User) {
		Guild& guild = guilds.Own();
		// A result above 0 means that the research has started; otherwise the client gets an error
		// as the result.
		if (guild.StartResearch(*guild.Find(request.account.number), eUserResearchType(wanted.researchIndex),
		                        request.Seconds()) > 0)
			reply.startResearchTime = request.Now();
		else
			reply.result = eResultLevelUpResult::Error;
	} else
		throw Refusal{Refusal::unreadable};
	// Read after the level was raised, so the points spent on it are already gone.
	reply.remainGuildPoint = guilds.Own().points;
	guilds.Keep();
	return Util::Serialize(reply);
});

const Handler requestGuildResearchAbort(RequestGuildResearchAbort, Handler::Changes, [](Request& request) {
	Guilds guilds(request);
	GuildMember& member = *guilds.Own().Find(request.account.number);
	// The request has to name the research that is running. One that arrives late, for another
	// research, does not stop the current one.
	if (member.research != GuildMember::noResearch &&
	    member.research == request.Data<RequestGuildResearchAbortClass>().researchIndex) {
		member.research = GuildMember::noResearch;
		// Without this the abandoned research would look finished to HasNewResearch once its end
		// had passed.
		member.researchEnd = 0;
		guilds.Keep();
	}
	return "";
});

// Whether the player has a finished research that he has not seen yet.
static bool HasNewResearch(const Request& request) {
	// The end tells the state: 0 is nothing to report, a time after now is still running, and one
	// from 1 to now is finished but not seen. Asks the table directly, so that frequent requests
	// need not make a Guilds.
	return request.database.ReadNumber(
	           "SELECT COUNT(*) FROM guild_member WHERE account = ? AND research BETWEEN 1 AND ?",
	           request.account.number, request.Seconds()) > 0;
}

const Handler checkMyResearch(CheckMyResearch, [](Request& request) {
	// Asking changes nothing: the research counts as new until SetComfirmedResearch arrives.
	return Util::Serialize(RequestIntClass{HasNewResearch(request)});
});

const Handler setComfirmedResearch(SetComfirmedResearch, Handler::Changes, [](Request& request) {
	// Only a finished research is marked as seen. For a running one the 0 would wipe out its end.
	if (HasNewResearch(request)) {
		Guilds guilds(request);
		guilds.Own().Find(request.account.number)->researchEnd = 0;
		guilds.Keep();
	}
	return "";
});

// -- what other requests bring along

static void TellOfGuild(const Request& request, CheckConnectClass& reply) {
	// The reply asks the opposite: true means that there is nothing left to confirm.
	reply.researchConfirmed = !HasNewResearch(request);
	const int64_t now = request.Seconds();
	// now - now % day is the start of today: if day is 86400, then 200000 becomes 172800. The
	// count is 0 for a player without a guild and for one already seen today, so the guild is
	// needed only for the first request of a day.
	if (request.database.ReadNumber("SELECT COUNT(*) FROM guild_member WHERE account = ? AND seen < ?",
	                                request.account.number, now - now % day) == 0)
		return;
	Guilds guilds(request);
	if (Guild* const guild = guilds.Joined()) {
		guild->Attend(*guild->Find(request.account.number), now);
		guilds.Keep();
	}
}

// Counts the player's guild if its next time has come, and his applications that are due. Only
// then is a Guilds made, for what its constructor does; the object itself is dropped at once. The
// braces matter, as round ones would declare a variable called request.
static void WriteMailsOfGuild(const Request& request) {
	const int64_t now = request.Seconds();
	if (request.database.ReadNumber("SELECT (SELECT COUNT(*) FROM guild JOIN guild_member ON guild = number "
	                                "WHERE account = ?1 AND next <= ?2) + (SELECT COUNT(*) FROM guild_application "
	                                "WHERE account = ?1 AND due BETWEEN 1 AND ?2)",
	                                request.account.number, now) > 0)
		Guilds{request};
}

// The value is of no use. Its initialization enters both functions before any request can come.
static const bool entered =
    (HeartbeatNews().push_back(&TellOfGuild), MailWriters().push_back(&WriteMailsOfGuild), true);

/*
 * Describes the messages about guilds that go to the server and what comes back. A request names
 * its API entry and its Reply type, from which Requests::Send knows where to send it and what to
 * hand to the callback; FIELDS lists the members that travel. Several requests are built with
 * plain braces in guild_membership.cpp, by position, so the order of their members matters:
 * swapping two of the same type still compiles but sends the wrong values. Records shared with the
 * player's own guild come from guild_records.h.
 */
#pragma once

#include "data/asset_record.h"
#include "data/chat_record.h"
#include "data/common_definition.h"
#include "data/place_names.h"
#include "data/pvp_record.h"
#include "foundation/locale.h"
#include "guild/guild_records.h"
#include "net/requests.h"
#include "net/shared_requests.h"

#include <optional>

// What members and others ask of the server about guilds, for `Requests::Send`.

// -- Finding and founding a guild

struct GuildListInfoClass {
	// What Join takes to name the guild.
	int32_t no = 0;
	std::string guildName;
	int32_t guildMark = 0;
	int32_t guildLevel = 0; // of the server; the experience tells it too
	std::string guildMasterNickName;
	std::string welcomeText;
	int32_t guildExp = 0;
	// As of the moment of the list; the guild may have filled up before a join arrives.
	int32_t guildMemberCount = 0;
	bool guildManualJoin = false; // the master decides who joins
	int32_t guildMasterUserServer = 0;
	int32_t guildMasterUserNo = 0;
	// The flag travels as an integer, though the member is a bool.
	FIELDS(GuildListInfoClass, no, guildName, guildMark, guildLevel, guildMasterNickName, welcomeText, guildExp,
	       guildMemberCount, BoolToInt(guildManualJoin), guildMasterUserServer, guildMasterUserNo)
};
struct GuildListDataClass {
	SafeList<GuildListInfoClass> guildList;
	FIELDS(GuildListDataClass, guildList)
};
struct RequestGuildListClass {
	static constexpr auto api = eServerAPIType::RequestGuildList;
	using Reply = GuildListDataClass;

	std::string search; // a name, or empty
	eSupportLanguage language{};
	FIELDS(RequestGuildListClass, search, language)
};

// Filled in two steps: the caller sets the name, introduction, mark and way to join, then Found
// adds the user and the language. It is sent only after the name check.
struct RequestCreateGuildClass {
	static constexpr auto api = eServerAPIType::CreateGuild;
	using Reply = ReplyUnread;

	std::string userID;
	std::string guildName;
	std::string guildWelcome;
	// The initial 0 lies outside the range, so a founding without a chosen mark is refused before
	// it is sent.
	int32_t guildMark = 0; // from 1 to `GuildMembership::marks`
	bool joinManual = false;
	eSupportLanguage language{};
	FIELDS(RequestCreateGuildClass, userID, guildName, guildWelcome, guildMark, BoolToInt(joinManual), language)
};

// Has the research lists that UserGuildInfoClass lacks, but no message for the members and no
// guild number. Whoever asks must remember which number it was for.
struct GuildDetailInfoClass {
	std::string guildName;
	int32_t guildMark = 0;
	// Compare this together with the number below when looking for the master among the members; a
	// number alone does not name a player.
	int32_t guildMasterServer = 0;
	int32_t guildMasterNo = 0;
	int32_t guildExp = 0;
	SafeList<GuildUserInfo> memberList;
	SafeList<UserGuildResearchMasterInfoClass> masterResearchList;
	SafeList<UserGuildResearchUserInfoClass> userResearchList;
	std::vector<int32_t> eliteSquad; // account numbers
	bool guildManualJoin = false;
	FIELDS(GuildDetailInfoClass, guildName, guildMark, guildMasterServer, guildMasterNo, guildExp, memberList,
	       masterResearchList, userResearchList, eliteSquad, BoolToInt(guildManualJoin))
};
// Of another guild.
struct RequestGuildDetailInfoClass {
	static constexpr auto api = eServerAPIType::RequestGuildDetailInfo;
	using Reply = GuildDetailInfoClass;

	int32_t guildNo = 0;
	FIELDS(RequestGuildDetailInfoClass, guildNo)
};

// Whether a guild has the name.
struct RequestCheckGuildName : RequestStringClass {
	// Hides the entry of the base, while the name itself travels in the inherited `s`.
	// GuildRequests::CheckGuildName asks the same entry but reads the reply as text.
	static constexpr auto api = eServerAPIType::CheckGuildName;
	using Reply = int32_t; // 1 when it is taken
};

struct GuildRankingInfoClass {
	int32_t guildNo = 0;
	int32_t guildMark = 0;
	std::string guildName;
	eGuildBattleType battleType{};
	int32_t ranking = 0; // `MyPvPInfoClass::notRanked` for none
	int32_t rating = 0;
	eRankGrade rankGrade{};
	FIELDS(GuildRankingInfoClass, guildNo, guildMark, guildName, battleType, ranking, rating, rankGrade)
};
struct GuildRankingDataClass {
	// Optional, so test it before use; the list of the page does not depend on it.
	std::optional<GuildRankingInfoClass> myGuildRanking;
	SafeList<GuildRankingInfoClass> rankingList; // of one page
	int32_t paging = 0;                          // how many a page has
	FIELDS(GuildRankingDataClass, myGuildRanking, rankingList, paging)
};
struct RequestGuildRankingClass {
	static constexpr auto api = eServerAPIType::GuildRankingList;
	using Reply = GuildRankingDataClass;

	// Names whose ranking goes into `myGuildRanking`, while the page below chooses the part of the
	// list.
	int32_t guildNo = 0; // the player's
	eGuildBattleType battleType{};
	int32_t page = 0;
	int32_t seasonCount = 0;
	FIELDS(RequestGuildRankingClass, guildNo, battleType, page, seasonCount)
};

// -- Joining and leaving

ENUM(eRequestGuildJoinResult, SuccessJoinImmediately, SuccessRequestJoin, Error)

struct RequestGuildJoinResultClass {
	// SuccessRequestJoin means that the master has been asked, not that the player is in. Join
	// enters the guild for SuccessJoinImmediately alone.
	eRequestGuildJoinResult result{};
	FIELDS(RequestGuildJoinResultClass, KeysFrom(1), result)
};
struct RequestGuildJoinClass {
	static constexpr auto api = eServerAPIType::RequestGuildJoin;
	using Reply = RequestGuildJoinResultClass;

	std::string userID;
	int32_t guildNo = 0;
	FIELDS(RequestGuildJoinClass, userID, guildNo)
};

struct GuildRequestJoinListClass {
	// Applicants come in the same record as members. Their userServer and userNo are what Decide
	// needs to name one.
	SafeList<GuildUserInfo> userList;
	FIELDS(GuildRequestJoinListClass, userList)
};
// Who asked to join.
struct RequestGuildRequestJoinListClass {
	static constexpr auto api = eServerAPIType::RequestGuildRequestJoinList;
	using Reply = GuildRequestJoinListClass;

	int32_t guildNo = 0;
	// The keys start from 1 here and in the two result records of this section, unlike in the
	// others, so KeysFrom must stay as long as the server expects it.
	FIELDS(RequestGuildRequestJoinListClass, KeysFrom(1), guildNo)
};

// A denial that went through is a success too. Decide takes whatever is neither of the two
// successes as an error.
ENUM(eRequestGuildRequestJoinDecisionResult, SuccessAccept, SuccessDenial, Error)

struct RequestGuildRequestJoinDecisionResultClass {
	eRequestGuildRequestJoinDecisionResult result{};
	FIELDS(RequestGuildRequestJoinDecisionResultClass, KeysFrom(1), result)
};
struct RequestGuildRequestJoinDecisionClass {
	static constexpr auto api = eServerAPIType::RequestGuildRequestJoinDecision;
	using Reply = RequestGuildRequestJoinDecisionResultClass;

	int32_t guildNo = 0;
	int32_t userServer = 0; // who asked
	int32_t userNo = 0;
	bool accept = false;
	FIELDS(RequestGuildRequestJoinDecisionClass, guildNo, userServer, userNo, BoolToInt(accept))
};

// Tells which members of the request below name the one who goes: userID for Self, userServer and
// userNo for Banishment.
ENUM(eLeaveGuildType, Self, Banishment)

struct RequestLeaveGuild {
	static constexpr auto api = eServerAPIType::RequestLeaveGuild;
	using Reply = ReplyUnread;

	int32_t guildNo = 0;
	eLeaveGuildType leaveGuildType{};
	std::string commanderUserID;       // the player's, in both cases
	// Unset when the master removes somebody, which is not the same as an empty text.
	std::optional<std::string> userID; // the player's too, to leave
	int32_t userServer = 0;            // whom the master removes
	int32_t userNo = 0;
	FIELDS(RequestLeaveGuild, guildNo, leaveGuildType, commanderUserID, userID, userServer, userNo)
};

// -- The guild's affairs

struct RequestChangeGuildClass {
	// Carries the whole of the settings, not just what has changed, so the caller must fill in the
	// rest as well: a `joinManual` left alone goes out as false. There is no name in it, so a
	// guild is not renamed this way. After the reply the same values go to
	// UserGuildData::SetSettings.
	static constexpr auto api = eServerAPIType::ChangeGuild;
	using Reply = ReplyUnread;

	std::string userID;
	int32_t guildNo = 0;
	std::string guildWelcome;
	std::string guildMessage;
	int32_t guildMark = 0;
	bool joinManual = false;
	FIELDS(RequestChangeGuildClass, userID, guildNo, guildWelcome, guildMessage, guildMark, BoolToInt(joinManual))
};

struct RequestSetGuildMaster {
	static constexpr auto api = eServerAPIType::RequestSetGuildMaster;
	using Reply = ReplyUnread;

	// HandOver fills these by position: the guild first, then the new master's server and number.
	int32_t guildNo = 0;
	int32_t userServer = 0;
	int32_t userNo = 0;
	FIELDS(RequestSetGuildMaster, guildNo, userServer, userNo)
};

struct GuildExperienceLogClass {
	int32_t userServer = 0;
	int32_t userNo = 0;
	// Used for a single member's attendance, a battle won and a completed research. The entries
	// for 5, 10 or 20 members tell the number instead.
	std::string nickname;
	eGuildExperienceLogType guildExpLogType{};
	std::string logTime;
	// Doubles as the experience gained in the log line: 8 hours are shown as +8. For other types
	// the gain comes from the type and this is not read.
	int32_t researchHours = 0; // of a completed research
	FIELDS(GuildExperienceLogClass, userServer, userNo, nickname, guildExpLogType, logTime, researchHours)
};
struct GuildExperienceLogDataClass {
	SafeList<GuildExperienceLogClass> logList;
	FIELDS(GuildExperienceLogDataClass, logList)
};
struct RequestGuildExperienceLogClass {
	static constexpr auto api = eServerAPIType::RequestGuildExperienceLog;
	using Reply = GuildExperienceLogDataClass;

	int32_t guildNo = 0;
	FIELDS(RequestGuildExperienceLogClass, guildNo)
};

// Who was here today.
struct GuildMemberAttendanceInfoClass {
	// Server and number must both be matched with the list of members, as no name comes along.
	int32_t userServer = 0;
	int32_t userNo = 0;
	bool isAttendance = false;
	FIELDS(GuildMemberAttendanceInfoClass, userServer, userNo, BoolToInt(isAttendance))
};
struct GuildAttendanceInfoClass {
	SafeList<GuildMemberAttendanceInfoClass> attendance;
	FIELDS(GuildAttendanceInfoClass, attendance)
};
// Has no members, so neither the guild nor the player is named in it.
struct RequestGuildAttendanceInfo {
	static constexpr auto api = eServerAPIType::RequestGuildAttendanceInfo;
	using Reply = GuildAttendanceInfoClass;
};

struct SendGuildGiftInfo {
	// The receiver is named by number alone, without the server that other records give.
	int32_t userNo = 0;
	eAssetType assetType{};
	int32_t amount = 0;
	FIELDS(SendGuildGiftInfo, userNo, assetType, amount)
};
struct RequestSendGuildGiftClass {
	static constexpr auto api = eServerAPIType::SendGuildGift;
	using Reply = ReplyUnread;

	// One request can carry many gifts, which may differ in receiver, asset and amount.
	std::vector<SendGuildGiftInfo> sendGuildGiftList;
	FIELDS(RequestSendGuildGiftClass, sendGuildGiftList)
};

// -- Chat

struct RequestGuildChatListClass {
	static constexpr auto api = eServerAPIType::RequestGuildChatList;
	using Reply = ChatListClass;

	std::string userID;
	int32_t guildNo = 0;
	// The caller has to keep this up to date from the chats it has received; it starts as 0.
	int32_t lastChatNo = 0; // the newest one that is known
	FIELDS(RequestGuildChatListClass, userID, guildNo, lastChatNo)
};

// Its reply type is not a chat list, so what was sent does not come back as a chat record here.
struct RequestGuildChatSendClass {
	static constexpr auto api = eServerAPIType::RequestGuildChatSend;
	using Reply = ReplyUnread;

	std::string userID;
	int32_t guildNo = 0;
	std::string message;
	FIELDS(RequestGuildChatSendClass, userID, guildNo, message)
};

// -- Research

ENUM(eResearchType, Master, User)
ENUM(eResultLevelUpResult, Ok, NotEnoughGuildPoint, Error)

struct GuildResearchLevelUpResultClass {
	// NotEnoughGuildPoint concerns the master's research, which is paid in guild points; a
	// member's costs hours.
	eResultLevelUpResult result{};
	int32_t remainGuildPoint = 0;
	std::string startResearchTime; // of a member's research
	FIELDS(GuildResearchLevelUpResultClass, result, remainGuildPoint, startResearchTime)
};
// Raises a research of the master, or starts one of the player.
struct RequestGuildResearchLevelUpClass {
	static constexpr auto api = eServerAPIType::RequestGuildResearchLevelUp;
	using Reply = GuildResearchLevelUpResultClass;

	std::string userID;
	int32_t guildNo = 0;
	// Decides how `researchIndex` is read: as `eMasterResearchType` for Master, as
	// `eUserResearchType` for User. The same number stands for different research in the two, so
	// set both together.
	eResearchType researchType{};
	int32_t researchIndex = 0;
	// Of this and the hours below, the type of research decides which one counts; the other can
	// keep its 0.
	int32_t needGuildPointAmount = 0; // what the master pays
	int32_t needResearchHour = 0;     // how long the player's takes
	FIELDS(RequestGuildResearchLevelUpClass, userID, guildNo, researchType, researchIndex, needGuildPointAmount,
	       needResearchHour)
};

struct RequestGuildResearchAbortClass {
	static constexpr auto api = eServerAPIType::RequestGuildResearchAbort;
	using Reply = ReplyUnread;

	std::string userID;
	int32_t guildNo = 0;
	// No eResearchType goes with it, unlike in the request above, so the index alone says what is
	// stopped.
	int32_t researchIndex = 0;
	FIELDS(RequestGuildResearchAbortClass, userID, guildNo, researchIndex)
};

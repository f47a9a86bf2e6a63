/*
 * Carries out what a player does with guilds, in two stages. A method first tests what it can on
 * the device and returns a refusal at once, without calling the answer; Done means only that a
 * request is under way, and the answer hears later how it went. Join and Found both end in Enter,
 * Found by way of a name check and Create. The actions of members and masters go through Ask.
 * UserGuildData holds the shared state and is changed after the server has replied, not before.
 */
#include "guild/guild_membership.h"

#include "data/common_definition.h"
#include "data/typed_name.h"
#include "data/unpaid_answer.h"
#include "data/user_data.h"
#include "engine/utf8.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_data.h"

using namespace CommonDefinition;

static const RegisterPart<GuildMembership> part;

namespace {

constexpr int32_t narrowest = 20, widestWelcome = 300; // as printed
constexpr int32_t longestMessage = 500;                // signs
constexpr NameRules ofSearchedGuilds{narrowest, 114, "길드명이 너무 짧습니다.", "길드명이 너무 깁니다."};
// Widths and their notices come from the rules for searching, so a name of a width that can be
// founded can also be searched for. Founding adds notices for blanks and special signs.
constexpr NameRules ofNewGuilds{narrowest,
                                ofSearchedGuilds.widest,
                                ofSearchedGuilds.tooShort,
                                ofSearchedGuilds.tooLong,
                                "길드명에 공백은 포함될 수 없습니다.",
                                "길드명에 특수 문자는 입력할 수 없습니다."};

// The notice is the Korean text, which Locale::Text looks up for the player's language.
Outcome Refuse(const char* notice) {
	return {eOutcome::NotOffered, Locale::Text(notice)};
}

Outcome Success(const char* notice) {
	return {eOutcome::Done, Locale::Text(notice)};
}

// Shared by founding and changing. The first test that fails gives the notice. An introduction may
// be 20 to 300 wide, both included, and a mark runs from 1 to 49, so the 0 that a request starts
// with counts as none chosen.
Outcome CheckLook(const std::string& welcome, int32_t mark) {
	if (Util::GetPrintedWidth(welcome) < narrowest)
		return Refuse("길드 소개가 너무 짧습니다.");
	if (!GuildMembership::HasRoomFor(welcome))
		return Refuse("길드 소개가 너무 깁니다.");
	return mark < 1 || mark > GuildMembership::marks ? Refuse("길드 마크를 선택해주세요.") : eOutcome::Done;
}

} // namespace

// Sends a request and lets `take` turn its reply into the outcome for the answer. Without a reply
// `take` does not run, so the changes to the guild's data that callers put there happen only once
// the server has replied. Use it where one reply settles the matter; Join and Create need a
// further request and send by themselves.
template<class Request>
Outcome GuildMembership::Ask(const Request& request, std::function<Outcome(const typename Request::Reply&)> take,
                             Answer answer) {
	const auto hear = [take = std::move(take), answer = std::move(answer)](const typename Request::Reply* reply) {
		answer(reply ? take(*reply) : Refuse("에러가 발생했습니다."));
	};
	return Requests::Send<Request>(this, request, hear) ? eOutcome::Done : eOutcome::NoNetwork;
}

Outcome GuildMembership::CheckSearchedName(std::string& name) {
	return CheckTypedName(name, ofSearchedGuilds);
}

// Exactly 300 still fits. The lower limit is tested in CheckLook alone.
bool GuildMembership::HasRoomFor(const std::string& welcome) {
	return Util::GetPrintedWidth(welcome) <= widestWelcome;
}

// -- for a player without a guild

Outcome GuildMembership::MayJoin() const {
	// The order decides what the player is told: first that he has a guild, which gives no notice,
	// then the missing stage, then the hours to wait.
	const UserGuildData& guild = owner.Get<UserGuildData>();
	if (guild.IsJoinedGuild())
		return eOutcome::NotOffered;
	if (owner.GetRealMaxStage(eStageMode::Forest) < CAN_JOIN_GUILD_CLEAR_STAGE)
		return {eOutcome::StageLocked, Format(Locale::Text("{0} 스테이지를 클리어해야 길드 가입 및 개설이 가능합니다."),
		                                      CAN_JOIN_GUILD_CLEAR_STAGE)};
	if (!guild.CanJoinOrCreate())
		return {eOutcome::NotNow,
		        Format(Locale::Text("{0}시간 이후에 길드 개설 및 가입이 가능합니다."), guild.GetRemainHour())};
	return eOutcome::Done;
}

Outcome GuildMembership::Join(int32_t guildNo, Answer answer) {
	if (const Outcome may = MayJoin(); !may)
		return may;
	// Does not use Ask, because after an immediate join the answer must wait for the second
	// request that Enter sends.
	const auto take = [this, answer](const RequestGuildJoinResultClass* reply) {
		using enum eRequestGuildJoinResult;
		// After a mere application the player is still without a guild, so UserGuildData stays as
		// it was.
		if (reply && reply->result == SuccessJoinImmediately)
			Enter("길드 가입이 완료되었습니다.", answer);
		else if (reply && reply->result == SuccessRequestJoin)
			answer(Success("길드 가입 신청을 완료했습니다."));
		else // also what only a newer server says
			answer(Refuse("에러가 발생했습니다."));
	};
	return Requests::Send<RequestGuildJoinClass>(this, {Util::GetUserID(), guildNo}, take) ? eOutcome::Done
	                                                                                       : eOutcome::NoNetwork;
}

Outcome GuildMembership::Found(RequestCreateGuildClass& wanted, Answer answer) {
	if (const Outcome may = MayJoin(); !may)
		return may;
	// Works on the caller's own object, which is why `wanted` is no constant: a name that the
	// check corrects is seen by the caller.
	if (const Outcome named = CheckTypedName(wanted.guildName, ofNewGuilds); !named)
		return named;
	if (const Outcome looks = CheckLook(wanted.guildWelcome, wanted.guildMark); !looks)
		return looks;
	if (!owner.IsEnoughAsset(eAssetType::Jewel, GUILD_CREATE_AMOUNT))
		return NotEnough(eAssetType::Jewel, GUILD_CREATE_AMOUNT);
	// Must come before the lambda below, which copies `wanted`: Create sends that copy, with the
	// user and language filled in here.
	wanted.userID = Util::GetUserID();
	wanted.language = Locale::GetCurrentSupportLanguage();
	RequestCheckGuildName name;
	name.s = wanted.guildName;
	// Holds a copy, as the caller's object may be changed or gone when the reply comes. A reply of
	// 1 means taken; other numbers let the founding go on.
	const auto take = [this, wanted, answer](const int32_t* taken) {
		if (!taken)
			answer(Refuse("에러가 발생했습니다."));
		else if (*taken == 1)
			answer(Refuse("이미 사용 중인 길드명 입니다."));
		else
			Create(wanted, answer);
	};
	return Requests::Send(this, name, take) ? eOutcome::Done : eOutcome::NoNetwork;
}

// The guild is there before it is paid for: a founding that fails must cost nothing.
void GuildMembership::Create(const RequestCreateGuildClass& wanted, const Answer& answer) {
	if (!owner.IsEnoughAsset(eAssetType::Jewel, GUILD_CREATE_AMOUNT)) // spent meanwhile
		return answer(NotEnough(eAssetType::Jewel, GUILD_CREATE_AMOUNT));
	const auto take = [this, answer](const ReplyUnread* reply) {
		// Tells why no guild came: if the jewels no longer suffice, that is the reason given,
		// otherwise the general error.
		const bool canPay = owner.IsEnoughAsset(eAssetType::Jewel, GUILD_CREATE_AMOUNT);
		if (!reply)
			return answer(canPay ? Refuse("에러가 발생했습니다.") : NotEnough(eAssetType::Jewel, GUILD_CREATE_AMOUNT));
		// The jewels can also go between sending and reply. The exception then leaves before the
		// save and before Enter, so the player is not marked as a member here.
		if (!owner.ConsumeAsset(eAssetType::Jewel, GUILD_CREATE_AMOUNT))
			throw UnpaidAnswer();
		// The payment is saved before Enter sends the next request, not after its reply.
		owner.Save(SaveNeed::High);
		Enter("길드 생성을 완료했습니다.", answer);
	};
	// Found has already returned Done by now, so a failure to send can reach the caller only
	// through the answer.
	if (!Requests::Send(this, wanted, take))
		answer(eOutcome::NoNetwork);
}

// The player is in the guild, whether it can be shown at once or not.
void GuildMembership::Enter(const char* notice, const Answer& answer) {
	// Set before the details are asked for, because the membership holds even when that request
	// fails.
	owner.Get<UserGuildData>().SetEntered();
	// `notice` is kept as a bare pointer until the reply comes, so it must be a literal or live as
	// long.
	const auto take = [this, notice, answer](const UserGuildInfoClass* reply) {
		if (reply)
			owner.Get<UserGuildData>().UpdateGuildInfo({*reply});
		answer(Success(notice));
	};
	// Success again, without details: what failed is the look at the guild, not the joining.
	if (!Requests::Send<RequestGuildInfoClass>(this, {Util::GetUserID(), 0, true}, take))
		answer(Success(notice));
}

// -- for a member

Outcome GuildMembership::Leave(Answer answer) {
	UserGuildData& guild = owner.Get<UserGuildData>();
	if (!guild.IsJoinedGuild())
		return eOutcome::NotOffered;
	// Who leaves is both the commander and the one who goes. The server and number stay 0, as they
	// name a member whom the master removes.
	const std::string me = Util::GetUserID();
	return Ask<RequestLeaveGuild>(
	    {guild.guildInfo.guildNo, eLeaveGuildType::Self, me, me},
	    [&guild](const ReplyUnread&) {
		    guild.SetLeftGuild();
		    return Success("길드 탈퇴를 완료했습니다.");
	    },
	    std::move(answer));
}

// -- for the master

Outcome GuildMembership::Change(RequestChangeGuildClass wanted, Answer answer) {
	UserGuildData& guild = owner.Get<UserGuildData>();
	if (!guild.IsImMaster())
		return eOutcome::NotOffered;
	if (const Outcome looks = CheckLook(wanted.guildWelcome, wanted.guildMark); !looks)
		return looks;
	// Counts signs, not bytes: 500 Korean syllables take 1500 bytes and still pass. A longer
	// message is refused without a notice.
	if (Utf8::Count(wanted.guildMessage) > longestMessage)
		return eOutcome::NotOffered;
	// Overwrites whatever the caller put here, so a change concerns the player's own guild.
	wanted.userID = Util::GetUserID();
	wanted.guildNo = guild.guildInfo.guildNo;
	return Ask<RequestChangeGuildClass>(
	    wanted,
	    [&guild, wanted](const ReplyUnread&) {
		    guild.SetSettings(wanted);
		    return Success("길드 설정을 변경했습니다.");
	    },
	    std::move(answer));
}

Outcome GuildMembership::Remove(const PlayerKey& member, Answer answer) {
	UserGuildData& guild = owner.Get<UserGuildData>();
	// The master cannot banish himself; Leave is the way out.
	if (!guild.IsImMaster() || Util::IsMe(member))
		return eOutcome::NotOffered;
	// The empty braces leave the optional userID unset; server and number name the member instead.
	return Ask<RequestLeaveGuild>(
	    {guild.guildInfo.guildNo, eLeaveGuildType::Banishment, Util::GetUserID(), {}, member.server, member.no},
	    [&guild, member](const ReplyUnread&) {
		    guild.RemoveMember(member);
		    return Success("길드원을 추방했습니다.");
	    },
	    std::move(answer));
}

Outcome GuildMembership::HandOver(const PlayerKey& member, Answer answer) {
	UserGuildData& guild = owner.Get<UserGuildData>();
	if (!guild.IsImMaster() || Util::IsMe(member))
		return eOutcome::NotOffered;
	return Ask<RequestSetGuildMaster>(
	    {guild.guildInfo.guildNo, member.server, member.no},
	    [&guild, member](const ReplyUnread&) {
		    guild.SetMaster(member);
		    return Success("길드 마스터가 변경되었습니다.");
	    },
	    std::move(answer));
}

Outcome GuildMembership::Decide(const PlayerKey& applicant, bool accept, Answer answer) {
	UserGuildData& guild = owner.Get<UserGuildData>();
	if (!guild.IsImMaster())
		return eOutcome::NotOffered;
	// Only accepting needs room; a full guild can still turn applicants down.
	if (accept && guild.guildInfo.guildMemerList.size() >= size_t(MAXIMUM_GUILD_MEMBER_COUNT))
		return {eOutcome::AtMaximum,
		        Format(Locale::Text("길드원 정원 초과.(최대 길드원 수: {0}명)"), MAXIMUM_GUILD_MEMBER_COUNT)};
	return Ask<RequestGuildRequestJoinDecisionClass>(
	    {guild.guildInfo.guildNo, applicant.server, applicant.no, accept},
	    [&guild, accept](const RequestGuildRequestJoinDecisionResultClass& reply) -> Outcome {
		    using enum eRequestGuildRequestJoinDecisionResult;
		    // This reply has a result of its own, so its arrival alone is no success.
		    if (reply.result != SuccessAccept && reply.result != SuccessDenial)
			    return Refuse("에러가 발생했습니다.");
		    // A denial leaves the list of members as it is, so nothing is fetched.
		    if (accept)
			    guild.RequestGuildInfo(true); // which has the new member
		    return eOutcome::Done;
	    },
	    std::move(answer));
}

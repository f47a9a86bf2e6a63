/*
 * Lets the player raise the master's researches and start or stop an own one, by requests to the
 * server. Raise, Start and Stop first check what is known locally and return a refusal at once;
 * otherwise they send, and the returned outcome tells only whether that worked. The reply comes
 * later, updates the guild's data and then reaches the given answer. Raise and Start share one
 * request through Ask, while two signals tell listeners of runs that are complete or confirmed.
 */
#include "guild/guild_research_manager.h"

#include "data/user_data.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_data.h"

// Registers the manager while the statics are set up; nothing here reads the object itself.
static const RegisterPart<GuildResearchManager> part;

namespace {

struct RequestCheckMyResearch {
	static constexpr auto api = eServerAPIType::CheckMyResearch;
	using Reply = RequestIntClass;
};

struct RequestConfirmedResearch {
	static constexpr auto api = eServerAPIType::SetComfirmedResearch;
	using Reply = ReplyUnread;
};

Outcome Failed() {
	return {eOutcome::NotNow, Locale::Text("에러가 발생했습니다.")};
}

} // namespace

// The choice is kept apart for each main server: number 3 gives "3GuildMenuResearchTab".
std::string GuildResearchManager::GetTabKey() {
	return std::to_string(Util::GetMainServerNo()) + "GuildMenuResearchTab";
}

// A reply of the one request that raises levels and begins researches. Without hours it is the master's.
Outcome GuildResearchManager::Ask(int32_t index, int32_t points, int32_t hours, const Answer& answer,
                                  std::function<Outcome(const GuildResearchLevelUpResultClass&)> take) {
	const RequestGuildResearchLevelUpClass request{Util::GetUserID(),
	                                               owner.Get<UserGuildData>().guildInfo.guildNo,
	                                               hours > 0 ? eResearchType::User : eResearchType::Master,
	                                               index,
	                                               points,
	                                               hours};
	// Holds its own copies of both functions, because the reply comes after this call has
	// returned.
	const auto hear = [answer, take = std::move(take)](const GuildResearchLevelUpResultClass* reply) {
		using enum eResultLevelUpResult;
		// A missing reply or another result ends in Failed, so take has just these two results to
		// deal with.
		const bool isKnown = reply && (reply->result == Ok || reply->result == NotEnoughGuildPoint);
		answer(isKnown ? take(*reply) : Failed());
	};
	return Requests::Send<RequestGuildResearchLevelUpClass>(this, request, hear) ? eOutcome::Done : eOutcome::NoNetwork;
}

// -- of the master

Outcome GuildResearchManager::CanRaise(eMasterResearchType type) const {
	const UserGuildData& guild = owner.Get<UserGuildData>();
	const UserGuildMasterResearchInfo& research = *guild.masterResearchList.at(size_t(type));
	if (!guild.IsJoinedGuild() || !guild.IsImMaster())
		return eOutcome::NotOffered;
	// Has to come before CanOpen, which is false at the maximum too for all but the first and
	// would turn this into NotReached.
	if (!research.CanLevelUp())
		return eOutcome::AtMaximum;
	if (!research.CanOpen())
		return eOutcome::NotReached;
	return guild.IsEnoughGuildPoint(research.GetAmountForLevelUp()) ? eOutcome::Done : eOutcome::NotEnoughAsset;
}

Outcome GuildResearchManager::Raise(eMasterResearchType type, Answer answer) {
	if (const Outcome can = CanRaise(type); !can)
		return can;
	UserGuildData& guild = owner.Get<UserGuildData>();
	UserGuildMasterResearchInfo& research = *guild.masterResearchList.at(size_t(type));
	const auto take = [&guild, &research](const GuildResearchLevelUpResultClass& reply) -> Outcome {
		// Set before the result is looked at, so a refusal for lack of points also brings the
		// balance up to date.
		guild.SetGuildPoint(reply.remainGuildPoint);
		if (reply.result == eResultLevelUpResult::NotEnoughGuildPoint)
			return eOutcome::NotEnoughAsset;
		// The reply's level is not used: the rise by one is made here, and SetLevel keeps it
		// within the maximum.
		research.SetLevel(research.level + 1);
		return eOutcome::Done;
	};
	return Ask(int32_t(type), research.GetAmountForLevelUp(), 0, answer, take);
}

// -- of a member

Outcome GuildResearchManager::CanStart(eUserResearchType type) const {
	UserGuildData& guild = owner.Get<UserGuildData>();
	if (!guild.IsJoinedGuild())
		return eOutcome::NotOffered;
	if (!guild.userResearchList.at(size_t(type))->CanResearch())
		return eOutcome::NotReached;
	if (guild.ResearchingNow())
		return {eOutcome::NotNow,
		        Locale::Text("이미 연구 중입니다.\r\n연구를 완료하거나 연구 중단 후 다시 시도해주세요.")};
	return eOutcome::Done;
}

Outcome GuildResearchManager::Start(eUserResearchType type, Answer answer) {
	if (const Outcome can = CanStart(type); !can)
		return can;
	UserGuildUserResearchInfo& research = *owner.Get<UserGuildData>().userResearchList.at(size_t(type));
	const auto take = [this, &research](const GuildResearchLevelUpResultClass& reply) -> Outcome {
		// A member's research asks for 0 points, so a lack of points counts as an error here.
		if (reply.result != eResultLevelUpResult::Ok)
			return Failed();
		// A log that is there by now is kept, since a second one would count as another run of the
		// player.
		if (!research.GetMyLog())
			research.SetStartResearch(owner, reply.startResearchTime);
		SetConfirmed();
		return eOutcome::Done;
	};
	// The hours make Ask send this as a member's research; each row of the table has at least 5.
	return Ask(int32_t(type), 0, research.GetBaseResearchHour(), answer, take);
}

Outcome GuildResearchManager::Stop(eUserResearchType type, Answer answer) {
	UserGuildData& guild = owner.Get<UserGuildData>();
	UserGuildUserResearchInfo& research = *guild.userResearchList.at(size_t(type));
	// Asking also counts a run whose end has passed, so that one can no longer be stopped and
	// keeps its experience.
	if (!guild.IsJoinedGuild() || !research.IsResearchingNow())
		return eOutcome::NotOffered;
	const auto take = [&research, answer = std::move(answer)](const ReplyUnread* reply) {
		// The log goes only once a reply is there; after a failure the research runs on.
		if (reply)
			research.SetAbortResearch();
		answer(reply ? eOutcome::Done : Failed());
	};
	const RequestGuildResearchAbortClass request{Util::GetUserID(), guild.guildInfo.guildNo, int32_t(type)};
	return Requests::Send<RequestGuildResearchAbortClass>(this, request, take) ? eOutcome::Done : eOutcome::NoNetwork;
}

// -- what is complete

void GuildResearchManager::CheckMyResearch() {
	if (!owner.Get<UserGuildData>().IsJoinedGuild())
		return;
	const auto take = [this](const RequestIntClass* reply) {
		if (!reply || reply->i == 0)
			return;
		// The data changes before the signal, so that listeners already find the new state.
		owner.Get<UserGuildData>().SetCompletedMyResearch();
		completed();
	};
	Requests::Send<RequestCheckMyResearch>(this, {}, take, {.isNews = true});
}

void GuildResearchManager::SetConfirmed() {
	if (owner.Get<UserGuildData>().IsJoinedGuild())
		Requests::Send<RequestConfirmedResearch>(this, {}, [](const ReplyUnread*) {});
	// Does not wait for the reply and is sent outside a guild too, so the banner goes away at
	// once.
	confirmed();
}

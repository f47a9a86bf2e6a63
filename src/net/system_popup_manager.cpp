/*
 * Sends heartbeats to the server and turns each reply into link settings, news, claims of goods
 * and at most one message. The heartbeat runs by itself only once the game is inited and while no
 * popup is up; at other times somebody must call CheckConnect. TakeReply applies the settings
 * first and then lets ShowMessage or CheckVersion decide about the message and about finishCheck.
 * Messages leave through LinkSignals, either as a banner or as the one popup, and the flag
 * systemPopupShown in GameState keeps further popups out until Close.
 */
#include "net/system_popup_manager.h"

#include "engine/preferences.h"
#include "engine/task.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "net/link.h"
#include "net/signals.h"

#include <algorithm>
#include <stdexcept>

namespace {

constexpr float CHECK_CONNECT_DELAY = 6;
// Without a reply, the next heartbeat may go after this time. One sent at 0 s goes unanswered, the
// try at 6 s is skipped and starts the count anew, the gate opens at 10 s, and the next goes at
// about 12 s.
constexpr float timeForReply = 10;
constexpr int32_t minutesOfCountdown = 59;

bool IsBanner(eSystemPopupType popup) {
	return popup == eSystemPopupType::Notice || popup == eSystemPopupType::ShallUpdate ||
	       popup == eSystemPopupType::NewDownload || popup == eSystemPopupType::PrepareServerMaintance;
}

// Popups that wait for the connection to come back.
bool IsAboutConnection(eSystemPopupType popup) {
	return popup == eSystemPopupType::ErrorConnectToServer || popup == eSystemPopupType::RetryConnectToServer;
}

// Messages after which the game ends, so that nothing can be saved later.
bool EndsGame(eSystemPopupType popup) {
	return popup == eSystemPopupType::MustUpdate || popup == eSystemPopupType::NeedToReLogin ||
	       popup == eSystemPopupType::Block || popup == eSystemPopupType::ServerMaintance;
}

// Both results count as too old here, since this is about the least version that the server
// accepts. Against the latest version, CheckVersion takes ShallYouDownload as mere advice.
bool IsTooOld(const Version& serverMinVersion) {
	const auto result = Global::CLIENT_VERSION.CompareVersion(serverMinVersion);
	return result == eVersionCompareResultType::HaveToDownload || result == eVersionCompareResultType::ShallYouDownload;
}

} // namespace

void SystemPopupManager::Made() {
	Util::SystemPopupNeeded().Connect(this, &SystemPopupManager::Show);
}

void SystemPopupManager::FixedStep() {
	const GameState& game = GameState::Current();
	if (game.systemPopupShown || !game.inited)
		return;
	sumTimeForCheckConnect += FrameTime();
	if (sumTimeForCheckConnect >= CHECK_CONNECT_DELAY)
		CheckConnect(false);
}

void SystemPopupManager::Init() {
	ForgetModes();
	canSendCheckConnect = true;
	sumTimeForCheckConnect = 0;
	finishCheck = false;
}

void SystemPopupManager::CheckConnect(bool forceCheck) {
	sumTimeForCheckConnect = 0;
	if (!forceCheck) {
		if (!canSendCheckConnect)
			return;
		canSendCheckConnect = false;
		// The timer of an earlier heartbeat may still run, as a reply does not stop it. It would
		// open the gate too early for this one.
		Cancel(this, &SystemPopupManager::AllowCheck);
		Call(this, timeForReply, &SystemPopupManager::AllowCheck);
	}
	RequestCheckConnectClass request;
	request.package = Global::PACKAGE;
	request.userNo = GameState::Current().inited ? Util::GetUserNo() : 0;
	request.userID = Util::GetUserID();
	request.lang = Locale::GetCurrentSupportLanguage();
	request.checkCanConnect = forceCheck;
	request.clientVersion = Global::CLIENT_VERSION;
	const auto take = [self = Ref(this)](const WWWResult& reply) {
		if (self)
			self->TakeReply(reply);
	};
	// The popup of a lost connection waits for just this answer.
	Link::Send(eServerAPIType::CheckConnect, Util::Serialize(request), take,
	           {.passPopup = true, .isNews = !forceCheck});
}

void SystemPopupManager::TakeReply(const WWWResult& reply) {
	canSendCheckConnect = true;
	if (!reply) {
		// While the game is still loading it cannot go on without the server. Later a failed
		// heartbeat passes silently here, and the next one tries again.
		if (!GameState::Current().allInited)
			Show({eSystemPopupType::CriticalError});
		return;
	}
	// Must come before the test of systemPopupShown below, or an old connection popup would keep
	// out the message in this very reply.
	CloseConnectionError();

	auto received = Util::Deserialize<CheckConnectClass>(reply.data);
	if (!received)
		return ForgetModes();
	// The code below takes a time that is not empty as one it can calculate with.
	for (std::string* time : {&received->startTime, &received->finishTime, &received->releaseBlockDate})
		Util::DropUnreadableTime(*time);
	LinkState& link = LinkState::Current();
	// Zero or less means that the server sets no period. A fresh LinkState supplies the default,
	// so a period from an earlier reply does not linger.
	link.saveTimeDelay = received->saveTimeDelay > 0 ? received->saveTimeDelay : LinkState().saveTimeDelay;
	link.newInventoryMode = received->newInventoryMode;
	if (!received->releaseBlockDate.empty())
		releaseBlockDate = received->releaseBlockDate;
	if (GameState::Current().inited)
		TakeNews(*received);
	else if (const auto time = Util::TryDateTimeParse(received->serverTime))
		ServerClock::Current().Set(*time);
	Global::LATEST_VERSION() = received->serverVersion;

	if (GameState::Current().systemPopupShown)
		return;
	// A newer server may have messages that this client cannot show.
	if (received->systemPopup != eSystemPopupType::None && !EnumName(received->systemPopup).empty())
		ShowMessage(*received);
	else if (!finishCheck)
		CheckVersion(*received);
}

void SystemPopupManager::ForgetModes() {
	LinkState& link = LinkState::Current();
	link.saveTimeDelay = LinkState().saveTimeDelay;
	link.newInventoryMode = false;
}

// Each game server has its own market, so its number is part of the key: server 3 uses
// "3LastAuctionNo".
static std::string GetAuctionKey() {
	return std::to_string(Util::GetMainServerNo()) + "LastAuctionNo";
}

void SystemPopupManager::SeeAuction(int64_t no) {
	// The mark only rises, so a reply that is behind what the player has already seen does not
	// make old offers news again.
	if (no > Preferences::GetInt(GetAuctionKey()))
		Preferences::SetInt(GetAuctionKey(), int32_t(no));
}

void SystemPopupManager::TakeNews(const CheckConnectClass& reply) {
	LinkSignals& signals = LinkSignals::Current();
	// Compared before SeeAuction raises the mark; the other way round there would never be news.
	if (reply.lastAuctionNo > Preferences::GetInt(GetAuctionKey()))
		signals.auctionNews();
	SeeAuction(reply.lastAuctionNo);
	// Counts the claims of this reply only. Goods that nobody took leave TakeGoods by an exception
	// before they are counted off, so a rest from earlier must not stay.
	pendingCalls = 0;
	if (reply.lastSoldAuctionNo > 0)
		Claim(eServerAPIType::RequestClaimMySoldAuctionProfit);
	if (reply.isAuctionItemAvailableForReturn)
		Claim(eServerAPIType::RequestReturnMyAuctionItem);
	if (reply.isExistPvPReward)
		Claim(eServerAPIType::RequestPvPReward);
	if (!reply.researchConfirmed)
		signals.researchFinished();
}

// Goods that nobody could take stay on the server.
void SystemPopupManager::Claim(eServerAPIType apiType) {
	if (!LinkSignals::Current().goodsClaimed.HasHandlers())
		return;
	// Without this object nobody takes the goods either, and the empty `Ref` says so.
	const auto take = [self = Ref(this), apiType](const WWWResult& reply) { self->TakeGoods(apiType, reply); };
	// A request that was not queued gets no reply, so counting it would hold back the save.
	if (Link::Send(apiType, {}, take))
		pendingCalls++;
}

void SystemPopupManager::TakeGoods(eServerAPIType apiType, const WWWResult& reply) {
	LinkSignals& signals = LinkSignals::Current();
	if (reply) {
		ClaimedGoods goods{apiType, reply.data};
		signals.goodsClaimed(goods);
		// The link then counts the reply as lost, and the server hands the goods out again.
		if (!goods.taken)
			throw std::runtime_error("claimed goods that nobody can read");
		needSaveData |= goods.delivered;
	}
	// Failed replies are counted off too. Of two claims the first reply finds 2 and waits, the
	// second finds 1 and asks for one save for both, if either delivered something.
	if (pendingCalls-- <= 1 && needSaveData)
		signals.saveNeeded();
}

void SystemPopupManager::ShowMessage(const CheckConnectClass& reply) {
	const eSystemPopupType type = reply.systemPopup;
	// During the first check advice to update is not enough for a client below the least version:
	// it becomes a demand.
	if (type == eSystemPopupType::ShallUpdate && !finishCheck && IsTooOld(reply.serverMinVersion))
		return Show({eSystemPopupType::MustUpdate});
	// Holds for the returns below and for banners and Custom, so these let a start go on even when
	// nothing is shown. Other messages set it back to false further down, and it stays so until
	// Close or a later reply.
	finishCheck = type != eSystemPopupType::Block;
	const bool isAboutVersion = type == eSystemPopupType::MustUpdate || type == eSystemPopupType::ShallUpdate;
	if (isAboutVersion && Global::CompareVersion() == eVersionCompareResultType::Ok)
		return;

	// A maintenance notice is repeated with each reply in the last 59 minutes. With 45 minutes to
	// go it shows again although its ID is known; with 80 it shows once.
	const bool countsDown = type == eSystemPopupType::PrepareServerMaintance && !reply.startTime.empty() &&
	                        Util::GetDiffMin(reply.startTime, Util::Now()) <= minutesOfCountdown;
	const bool isKnown = std::ranges::find(receivedPopupIDList, reply.systemPopupID) != receivedPopupIDList.end();
	if (isKnown && type == receivedSystemPopupType && !countsDown)
		return;
	receivedSystemPopupType = type;

	const bool inited = GameState::Current().inited;
	if (IsBanner(type) || type == eSystemPopupType::Custom) {
		// Returns before the ID is remembered, so the same message can still show when a reply
		// brings it after the start.
		if (!inited)
			return;
	} else {
		finishCheck = false;
		if (inited && EndsGame(type))
			LinkSignals::Current().saveForQuittingNeeded();
	}
	receivedPopupIDList.push_back(reply.systemPopupID);
	Show({type, reply.systemMessageTitle, reply.systemMessageContent, reply.systemMessageButton, reply.startTime,
	      reply.finishTime});
}

// The server says nothing special: all depends on the versions.
void SystemPopupManager::CheckVersion(const CheckConnectClass& reply) {
	if (IsTooOld(reply.serverMinVersion))
		return Show({eSystemPopupType::MustUpdate});
	const eVersionCompareResultType result = Global::CompareVersion();
	if (result == eVersionCompareResultType::HaveToDownload)
		return Show({eSystemPopupType::MustUpdate});
	// Reached only when no update is demanded. The returns above leave the check unfinished.
	finishCheck = true;
	if (result == eVersionCompareResultType::ShallYouDownload) {
		receivedPopupIDList.push_back(1);
		Show({eSystemPopupType::ShallUpdate});
	}
}

// Nothing is queued: a banner before the game is inited, or a popup while another is up, is
// dropped. In a running game the retry popup is left out as well.
void SystemPopupManager::Show(const SystemPopupInfo& info) {
	const GameState& game = GameState::Current();
	if (IsBanner(info.popup)) {
		if (game.inited)
			LinkSignals::Current().bannerShown(info);
	} else if (!game.systemPopupShown && !(game.inited && info.popup == eSystemPopupType::RetryConnectToServer)) {
		ShowPopup(info);
	}
}

// Skips the tests in Show, so a direct caller replaces whatever popup is recorded as shown.
void SystemPopupManager::ShowPopup(const SystemPopupInfo& info) {
	popup = info.popup;
	GameState::Current().systemPopupShown = true;
	LinkSignals::Current().popupShown(info);
}

void SystemPopupManager::Close() {
	// A start that waits for the connection goes on waiting for it.
	finishCheck |= !IsAboutConnection(popup);
	GameState::Current().systemPopupShown = false;
	LinkSignals::Current().popupClosed();
}

void SystemPopupManager::CloseConnectionError() {
	// The type keeps its value after Close, so it tells something only together with the flag.
	if (GameState::Current().systemPopupShown && IsAboutConnection(popup))
		Close();
}

std::string SystemPopupManager::GetReleaseBlockRemainTime() const {
	if (releaseBlockDate.empty())
		return {};
	const int64_t seconds = Util::GetDiffSec(releaseBlockDate, Util::Now());
	return Format(Locale::Text("블럭 해제 남은 시간: {0}"), Util::GetRemainTimeInfoText(seconds));
}

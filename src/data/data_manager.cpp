/*
 * Loads the player's data once from the server and sends it back in saves. Requests for a save are
 * merged into one pending request, which waits until the save period has passed and nothing stands
 * in the way. Each save then runs in two steps, a connection check and the bundle itself, and ends
 * in EndSave, which tells the listeners. Quitting takes a path of its own that ignores the period,
 * also saves the server-kept list and gives up after a fixed time.
 */
#include "data/data_manager.h"

#include "data/community_language.h"
#include "data/game_mode.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/preferences.h"
#include "foundation/device_info.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "foundation/time.h"
#include "foundation/version.h"
#include "net/link.h"
#include "net/shared_requests.h"
#include "net/signals.h"

namespace {

constexpr double secondsToQuit = 10;
constexpr float secondsToNextTry = 1;

struct RequestLoadUserData : RequestUserDataClass {
	static constexpr auto api = eServerAPIType::LoadUserData;
	using Reply = SaveDataClass;
};

// In seconds. Without a limit a damaged answer of the server would make a save of every frame.
double SavePeriod() {
	return std::max(LinkState::Current().saveTimeDelay, 1);
}

// A switch for support: this device never saves.
bool IsSavingOff() {
	return Preferences::GetInt("DNS") == 1;
}

} // namespace

void DataManager::Init() {
	// A repeated call does something only after a failed load; it then sends the request again.
	if (userData && initLoadUserDataResult != eLoadingDataResult::Error)
		return;
	// Kept across retries, so that the signals are connected only once and a save request is not
	// handled twice.
	if (!userData) {
		userData = std::make_unique<UserData>();
		LinkSignals& link = LinkSignals::Current();
		link.saveNeeded.Connect(this, &DataManager::RealForceSaveData);
		link.saveForQuittingNeeded.Connect(this, [this] { SaveForQuitting(); });
	}
	initLoadUserDataResult = eLoadingDataResult::Loading;

	RequestLoadUserData request;
	request.userID = Util::GetUserID();
	request.package = Global::PACKAGE;
	request.clientVersion = Global::CLIENT_VERSION;
	const DeviceInfo& device = DeviceInfo::Current();
	request.clientOSDetail = device.system;
	request.deviceModel = device.model;
	request.deviceType = device.type;
	request.graphicDeviceName = device.graphics;

	const auto fail = [this] {
		initLoadUserDataResult = eLoadingDataResult::Error;
		Util::SystemPopupNeeded()({eSystemPopupType::ErrorConnectToServer});
	};
	const auto take = [this, fail](const SaveDataClass* reply) { reply ? TakeLoadedData(*reply) : fail(); };
	// A request that cannot be sent ends like one without a reply, so loading does not hang and
	// Init can be called again.
	if (!Requests::Send<RequestLoadUserData>(this, request, take))
		fail();
	loadingAsked();
}

void DataManager::TakeLoadedData(const SaveDataClass& bundle) {
	userData->JsonToData(bundle);
	const UserSaveData& player = userData->userSaveData;
	Util::SetUserNo(player.no);
	Util::SaveAccountNickname(player.nickName);
	LinkState::Current().saveToken = player.saveToken;
	// Set only after the data and the save token are in place, because IsSavingPossible waits for
	// it. Set earlier, it could let a save go out with an empty player.
	initLoadUserDataResult = eLoadingDataResult::Done;
	if (userData->HasUnreadableParts()) {
		SystemPopupInfo info{eSystemPopupType::Custom2};
		info.title = Locale::Text("알림");
		info.content =
		    Locale::Text("저장된 데이터의 일부를 읽을 수 없습니다.\r\n해당 데이터는 이번 실행에서 저장되지 않습니다.");
		Util::SystemPopupNeeded()(info);
	}
}

void DataManager::BattleUpdate() {
	// Without a network the player's own update rests too, not just the periodic save.
	if (!userData || !Util::IsNetworkReachable(false))
		return;
	const double now = Game::Current().Time();
	if (now - lastPeriod >= SavePeriod()) {
		// The period moves on even in a mode that does not save, so a return to a saving mode
		// waits for the next tick instead of saving at once.
		lastPeriod = now;
		if (GameMode::Current().savesByPeriod)
			AskToSave({});
	}
	userData->Update();
}

void DataManager::ForceSaveData(bool passCheckPause, bool needToShowResult, bool forceSaveToServer) {
	AskToSave({passCheckPause, needToShowResult, forceSaveToServer, false});
}

void DataManager::RealForceSaveData() {
	// Gets past pause and popups, but still waits for the save period and for a finished load.
	AskToSave({true, false, true, true});
}

void DataManager::AskToSave(const SaveRequest& request) {
	if (!userData || IsSavingOff())
		return;
	// Only one request waits at a time. A later one adds its permissions to it: a silent request
	// joined by one that shows its result becomes a single save that shows it.
	if (asked) {
		asked->passCheckPause |= request.passCheckPause;
		asked->needToShowResult |= request.needToShowResult;
		asked->forceSaveToServer |= request.forceSaveToServer;
		asked->passPopup |= request.passPopup;
		return;
	}
	asked = request;
	SaveWhenPossible();
}

Task<> DataManager::SaveWhenPossible() {
	// The request can vanish while this waits, as a save for quitting clears it; the wait then
	// ends without a second save.
	co_await Until([this] { return !asked || TryToSave(); });
}

bool DataManager::TryToSave() {
	// Counted from the start of the last save. With a period of 30 seconds, a request made 10
	// seconds after that start waits another 20.
	if (Game::Current().Time() - lastSave < SavePeriod() || !IsPossibleNow(*asked))
		return false;
	StartSave(*asked);
	return true;
}

bool DataManager::IsSavingPossible() const {
	// Checks what a save needs in any case. IsPossibleNow adds obstacles that pass by themselves
	// or that a request may ignore.
	return userData && initLoadUserDataResult == eLoadingDataResult::Done && GameState::Current().inited &&
	       !IsSavingOff() && Util::IsNetworkReachable(false);
}

bool DataManager::IsPossibleNow(const SaveRequest& request) const {
	const GameState& game = GameState::Current();
	return IsSavingPossible() && !LinkState::Current().waitingForTime &&
	       (request.passPopup || !game.systemPopupShown) &&
	       (request.passCheckPause || request.needToShowResult || !game.IsPause());
}

Task<bool> DataManager::SaveForQuitting() {
	// A fixed end time shared by all tries, so retries cannot stretch the wait beyond ten seconds.
	const double end = Game::Current().Time() + secondsToQuit;
	bool saved = co_await SaveAllUntil(end);
	while (!saved && IsSavingPossible() && Game::Current().Time() < end) {
		co_await Seconds(secondsToNextTry);
		saved = co_await SaveAllUntil(end);
	}
	co_return saved;
}

Task<bool> DataManager::SaveAllUntil(double end) {
	const SaveRequest request{.passPopup = true};
	ServerPrefabData& list = ServerPrefabData::Instance();
	// Started before the player's save so that both run side by side within the same time limit.
	list.SaveForQuitting();
	std::shared_ptr<Attempt> attempt;
	co_await Until([&] {
		if (!attempt && IsPossibleNow(request))
			attempt = StartSave(request);
		// Once started, the try is over when both the bundle and the list have finished. Before
		// that, it is given up only if saving has become impossible, while a passing obstacle is
		// waited out.
		const bool ended = attempt ? attempt->ended && !list.IsSaving() : !IsSavingPossible();
		return ended || Game::Current().Time() >= end;
	});
	const bool saved = attempt && attempt->saved;
	co_return saved&& list.IsSaved();
}

std::shared_ptr<DataManager::Attempt> DataManager::StartSave(const SaveRequest& request) {
	// Shared with the callbacks, because a reply may arrive after the wait for quitting has timed
	// out and let go of it.
	const auto attempt = std::make_shared<Attempt>(Attempt{request});
	// This save answers the pending request too, which also ends the task waiting for it.
	asked.reset();
	// Resetting both times puts the next periodic save a full period after this one, whatever
	// started it.
	lastSave = lastPeriod = Game::Current().Time();
	PlayerSignals::Current().saveBegun(request.needToShowResult);
	const auto send = [this, attempt](const WWWResult& check) { SendBundle(attempt, check); };
	if (!Link::Send(eServerAPIType::JustCheckConnect, {}, send, {.passPopup = request.passPopup}))
		EndSave(*attempt, false, false);
	return attempt;
}

void DataManager::SendBundle(const std::shared_ptr<Attempt>& attempt, const WWWResult& check) {
	if (!check)
		return EndSave(*attempt, false, false);

	// Filled in after the connection check and right before packing, so the bundle carries the
	// current language and device.
	UserSaveData& player = userData->userSaveData;
	player.userID = Util::GetUserID();
	player.forceSaveToServer = attempt->request.forceSaveToServer;
	player.language = EnumName(Locale::GetCurrentSupportLanguage());
	player.useDeviceModel = DeviceInfo::Current().model;
	player.communityLang = Util::GetSavedActiveLanguage();
	player.vendor.clear();
	player.useNewInventoryDataMode = LinkState::Current().newInventoryMode;

	// The number goes out with the bundle and returns to the player's data with the outcome, which
	// tells it which bundle was stored or failed.
	const int64_t bundle = ++lastBundle;
	const auto end = [this, attempt, bundle](const WWWResult& reply) {
		if (reply)
			userData->SetSavedData(bundle);
		else
			userData->SetFailedData(bundle);
		EndSave(*attempt, bool(reply));
	};
	// The number of the connection check goes along with the save. If sending is refused, the same
	// ending is run by hand, so the bundle is still marked as failed and the attempt is closed.
	if (!Link::Send(eServerAPIType::SaveUserData, Util::Serialize(userData->ToBundle(bundle)), end,
	                {.passPopup = attempt->request.passPopup, .check = check.number}))
		end({});
}

void DataManager::EndSave(Attempt& attempt, bool saved, bool tellFailure) {
	attempt.ended = true;
	attempt.saved = saved;
	if (canUpdateLastSaveTime)
		userData->userSaveData.lastSaveTime = Util::Now();
	const bool isAsked = attempt.request.needToShowResult;
	// The first flag says whether a result was asked for. A failure has a second one, which is
	// also set when the caller wants it told.
	if (saved)
		PlayerSignals::Current().saveDone(isAsked);
	else
		PlayerSignals::Current().saveFailed(isAsked, isAsked || tellFailure);
}

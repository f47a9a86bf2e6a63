/*
 * Carries the player from the title into the game: sign-in, server, account, a touch, then
 * loading. Sign-in, connecting and loading are coroutines that take turns in sequence, and each
 * new leg stops the one before, so that an abandoned one cannot go on changing the picture.
 * Between them the way rests on signals: the server list, the account list and the managers call
 * back into the methods connected in Made. The two things that can fail and must be repeated, the
 * server's address and the player's data, run through request, which the coroutines poll.
 */
#include "flow/start_manager.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/macro_check.h"
#include "data/place_names.h"
#include "data/pooling_manager.h"
#include "data/server_prefab_data.h"
#include "engine/preferences.h"
#include "flow/error_reports.h"
#include "flow/platform_services.h"
#include "flow/rapid_access.h"
#include "flow/sign_in.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "net/link.h"
#include "net/server_address.h"
#include "net/system_popup_manager.h"
#include "shop/screens/ad_mob_manager.h"
#include "ui/sound_manager.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

constexpr float secondsForDot = 0.3f;
constexpr double secondsToNextHeartbeat = 5;
constexpr float titleRise = 64; // px, while a list needs the room

// The preferences of an earlier installation are of no use. The marker of the asset cache is of this one.
void WipeOnFirstStart() {
	if (Preferences::GetInt("InitedPrefab", -1) == 1)
		return;
	Preferences::DeleteAll({"AddressableReset"});
	// Set after the wipe, which would otherwise take the marker along and come again at each
	// start.
	Preferences::SetInt("InitedPrefab", 1);
}

// A damaged list counts as empty: no start may hang on it.
std::vector<int32_t> ReadConnectedServers() {
	const std::string stored = Preferences::GetText("ConnectedMainServerList");
	try {
		return Util::Deserialize<std::vector<int32_t>>(stored).value_or(std::vector<int32_t>());
	} catch (const JsonError& error) {
		Log::Error(std::string("The list of known servers cannot be read: ") + error.what(), stored);
		return {};
	}
}

std::string TestServerInfo() {
	static constexpr std::pair<std::string_view, std::string_view> answers[] = {
	    {"테스트 서버는 먼가요?",
	     "신규 업데이트 컨텐츠의 테스트가 필요한 경우 미리 테스트 과정을 거쳐 안정적인 서비스를 "
	     "제공하기 위해 운영됩니다."},
	    {"테스트 서버 접속과 데이터는 계속 유지 되나요?",
	     "테스트 서버는 필요한 경우에만 접속이 허용되며, 게임 데이터도 매 번 초기화 됩니다."},
	    {"이번에는 어떤 테스트를 하나요?", "길드 및 경매장 복구 및 신규 유물 컨텐츠 등의 테스트가 진행 됩니다."}};
	std::string text;
	for (const auto& [question, answer] : answers)
		text += Format("\r\n\r\n[b]* {0}[/b]\r\n- {1}", Locale::Text(question), Locale::Text(answer));
	return text;
}

} // namespace

// -- the picture

void StartManager::Join(GameFlow& flow) {
	// The handler may be asked when no title exists, hence Exists before Instance. With a message
	// box open the title leaves the key alone, and GoBack tells whether it had a use for it.
	flow.backKeyFirst.Fill("Title", [] {
		return Exists() && Instance().main->Active() && !MessageBoxManager::Instance().IsActiveMessageBox() &&
		       Instance().GoBack();
	});
}

static const bool joins = GameFlow::Add("StartManager", &StartManager::Join);

// The wipe comes before anything here can read a preference. The rest sets up an empty title and
// its connections; no leg of the way starts until Init or ShowSignInType is called.
void StartManager::Made() {
	WipeOnFirstStart();
	content->SetActive(false);
	testServerNoticeContainer->SetActive(false);
	ShowOnly(nullptr);
	ShowStatus({}, false);
	mainServerList->chosen.Connect(this, &StartManager::SetMainServer);
	serverAccountList->selected.Connect(this, &StartManager::ShowAccount);
	serverAccountList->closed.Connect(this, &StartManager::ShowAccount);
	serverAccountList->otherServer.Connect(this, &StartManager::ShowSelectMainServerList);
	ServerAccountManager::Instance().loaded.Connect(this, &StartManager::ShowAccount);
	SignInManager& signIn = SignInManager::Instance();
	signIn.signedIn.Connect(this, &StartManager::SetFinishedSignIn);
	signIn.signedOut.Connect(this, &StartManager::ShowSignInType);
	signIn.failed.Connect(this, [this](const std::string& text) { ShowStatus(text, false); });
}

// The heroes breathe, each in a time of its own.
void StartManager::FixedStep() {
	if (stopAni || !main->ActiveSelf())
		return;
	pictureTime += FrameTime();
	// 4 units up and down in about 3.9 s (2π / 1.6), with each figure 1.9 radians ahead of the one
	// before it.
	for (size_t i = 0; i < figure.size(); i++)
		figure[i]->GetNode()->SetPosition({0, 4 * std::sin(pictureTime * 1.6f + float(i) * 1.9f)});
}

void StartManager::Step() {
	if (!main->ActiveSelf())
		return;
	statusTime += FrameTime();
	// Swings between 0.3 and 1 in about 2.1 s, so the text fades without ever vanishing.
	touchToStart->color.a = 0.65f + 0.35f * std::cos(statusTime * 3);
	// None, one, two, then none again: at 0.7 s, 0.7 / 0.3 gives 2 dots; at 1 s, 3 % 3 gives none.
	const int dots = int(statusTime / secondsForDot) % 3;
	loadingStatusLabel->SetText(dotted ? status + std::string(size_t(dots), '.') : status);
}

void StartManager::ShowStartEffect() {
	SoundManager& sound = SoundManager::Instance();
	sound.Init();
	sound.PlayBGM("anime_04_loop", true);
}

void StartManager::Hide() {
	main->SetActive(false);
}

void StartManager::ShowOnly(Node* container) {
	for (Node* one : {signinContainer.Get(), mainServerList->GetNode(), serverAccountList->GetNode(),
	                  selectAccountContainer.Get(), loadingContainer.Get()})
		one->SetActive(one == container);
	const bool isList =
	    container && (container == mainServerList->GetNode() || container == serverAccountList->GetNode());
	title->layout.margin.top = isList ? -titleRise : 0;
	title->Invalidate();
}

// Only stores the text, which Step writes to the label. The time starts anew so that the dots
// begin with none.
void StartManager::ShowStatus(std::string text, bool withDots) {
	status = std::move(text);
	statusTime = 0;
	dotted = withDots;
}

void StartManager::SetProgress(float share) {
	loadingProgress->SetValue(share);
	loadingProgressPercentage->SetText(Format("{0}%", int(std::ceil(share * 100))));
}

// -- sign-in

void StartManager::Init() {
	ErrorReports::Instance().Listen();
	Open();
}

Task<> StartManager::Open() {
	if (!Util::IsNetworkReachable(false)) {
		SystemPopupInfo info{eSystemPopupType::ErrorConnectToServer};
		info.title = "Skip2";
		Util::SystemPopupNeeded()(info);
	}
	// Until there is a network, content stays hidden as Made left it, and nothing below is
	// initialised.
	co_await Until([] { return Util::IsNetworkReachable(false); });
	SystemPopupManager::Instance().CloseConnectionError();
	content->SetActive(true);
	version->SetText(Format("Version: {0}", Global::CLIENT_VERSION.ToVersion()));
	// Above the system's bar.
	const Screen& screen = Game::Current().screen;
	// The safe area is in screen pixels and is scaled to layout units: 60 px on a screen 2400 px
	// high with an active height of 1200 give 30, so the margin is 44.
	version->layout.bottom = 14 + screen.safeArea.y * screen.ActiveHeight() / float(screen.height);
	version->Invalidate();
	SetProgress(0);
	UMPManager::Instance().Init();
	ADMobManager::Instance().Init();
}

void StartManager::ShowSignInType() {
	sequence.Stop();
	sequence = SignIn();
}

Task<> StartManager::SignIn() {
	finishedSignIn = loading = false;
	ShowOnly(nullptr);
	ShowStatus(GetLoadingMessage());
	connectedMainServerList = ReadConnectedServers();
	accountInfoLabel->SetText(Format("{0}\r\n{1}", Locale::Text("모험자님 플레이해주셔서 감사합니다!"),
	                                 Locale::Text("오늘도 즐거운 시간 되세요.")));

	// The services start one after the other, and IsLogon is asked only when both have reported.
	// Asked sooner, it could show the buttons to a player whose login is still under way.
	SignInManager::Instance().Init();
	co_await NextFrame();
	GPGSManager::Instance().Init();
	co_await Until([] { return GPGSManager::Instance().finishLogin; });
	GoogleSignInManager::Instance().Init();
	co_await NextFrame();
	co_await Until([] { return GoogleSignInManager::Instance().finishedLoading; });

	if (!SignInManager::Instance().IsLogon()) {
		googleSignContainer->SetActive(SignInManager::IsOffered(eSignInType::Google));
		appleSignContainer->SetActive(SignInManager::IsOffered(eSignInType::Apple));
		ShowStatus(Locale::Text("로그인 방법을 선택하세요."), false);
		ShowOnly(signinContainer.Get());
		co_await Until([this] { return finishedSignIn; });
	}
	// Also for a player who was signed in already, so that a later sign-in takes the restart in
	// SetFinishedSignIn.
	finishedSignIn = true;
	CompletedLogin();
}

// Another sign-in may come when the list or an account shows already. It has servers and accounts of its own.
void StartManager::SetFinishedSignIn() {
	// With the flag still false, SignIn is under way and goes on by itself once it sees the
	// change. With the flag already true, nobody waits, and the way begins again at the server
	// list.
	if (!std::exchange(finishedSignIn, true))
		return;
	sequence.Stop();
	CompletedLogin();
}

void StartManager::CompletedLogin() {
	ShowOnly(nullptr);
	ShowStatus("Connecting");
	mainServerList->Init();
}

std::string StartManager::GetLoadingMessage() const {
	if (!GPGSManager::Instance().finishLogin)
		return "Google Play Login";
	return SystemPopupManager::Instance().FinishedCheck() ? "Loading" : "Connecting";
}

// -- server and account

void StartManager::SetMainServer(int32_t server) {
	Preferences::SetInt("MainServer", server);
	ShowOnly(nullptr);
	ShowStatus("Connecting");
	// Must come before ConnectToServer starts: Begin takes the request out of Done, and without
	// that the coroutine would take the address of an earlier server for the new one.
	AskForAddress(server);
	sequence.Stop();
	sequence = ConnectToServer();
}

void StartManager::AskForAddress(int32_t server) {
	const auto take = [](const std::string& url) {
		// Throws instead of returning false, which would leave the request idle with no further
		// try.
		if (!ServerAddress::Current().SetServerURL(url))
			throw std::runtime_error("the server list names an unsafe address: " + url);
		return true;
	};
	const auto refuse = [this, server](const WWWResult& reply) {
		constexpr int32_t notFound = 1;
		// Only a server that is unknown to the reply and missing from the list is given up. For
		// one still listed, the same code counts as a passing failure: the popup shows, and the
		// next try is already planned by Fail.
		if (reply.result == notFound && !mainServerList->IsListed(server))
			mainServerList->ChooseAnother(server);
		else
			Util::SystemPopupNeeded()({eSystemPopupType::RetryConnectToServer});
	};
	request.Ask(eServerAPIType::GetMainServerURL, take, refuse);
}

Task<> StartManager::ConnectToServer() {
	co_await Until([this] { return request.IsDone(); });
	SystemPopupManager& link = SystemPopupManager::Instance();
	link.CloseConnectionError();
	link.Init();
	link.CheckConnect(false);
	Util::CheckPrefabVersion();
	while (!link.FinishedCheck()) {
		const double next = Game::Current().Time() + secondsToNextHeartbeat;
		// Ends as soon as the check is finished, at the latest after 5 s. The condition is tested
		// again below so that a finished check gets no further heartbeat.
		co_await Until([&] { return link.FinishedCheck() || Game::Current().Time() >= next; });
		if (!link.FinishedCheck())
			link.CheckConnect(true);
	}
	ShowStatus(GetLoadingMessage());
	ServerAccountManager::Instance().Init();
}

void StartManager::RetryToConnect() {
	if (request.IsDone())
		SystemPopupManager::Instance().RetryToConnect();
	else
		request.TryNow();
}

bool StartManager::GoBack() {
	if (testServerNoticeContainer->ActiveSelf()) {
		OnClick_HideTestServerInfo();
		return true;
	}
	const bool inList = mainServerList->Active() || serverAccountList->Active();
	// Before the accounts are loaded there is nothing to go back to; false says that the key was
	// not used.
	if (!inList || !ServerAccountManager::Instance().finishedLoading)
		return false;
	ShowAccount();
	return true;
}

void StartManager::ShowSelectMainServerList() {
	ShowStatus({}, false);
	ShowOnly(mainServerList->GetNode());
	mainServerList->SetShow(true);
}

void StartManager::ShowAccount() {
	serverAccountList->SetShow(false);
	ShowStatus({}, false);
	ShowOnly(selectAccountContainer.Get());
	testServerInfoContainer->SetActive(ServerAddress::Current().isTestServer);
	accountServerName->SetText(Format(Locale::Text("{0} 서버"), Util::GetMainServerName(Util::GetMainServerNo())));

	const auto& accounts = ServerAccountManager::Instance().GetServerAccountList();
	accountContainer->SetActive(!accounts.empty());
	// 0 stands for no account: as it is below 1, the first account of a later list is selected by
	// itself.
	if (accounts.empty())
		return Preferences::SetInt(Util::GetUserNoKey(), 0);
	if (Preferences::GetInt(Util::GetUserNoKey()) < 1)
		ServerAccountManager::Select(accounts.front());
	const auto account =
	    std::ranges::find(accounts, Preferences::GetInt(Util::GetUserNoKey()), &ServerAccountListInfoClass::userNo);
	const bool known = account != accounts.end();
	accountPortrait->SetName(known ? Util::GetPortrait(account->portrait) : "");
	accountNickName->SetText(known ? account->nickname : "");
}

// -- into the game

void StartManager::TouchToStart() {
	if (std::exchange(loading, true))
		return;
	SignInManager::Instance().ForgetSignIn();
	LinkState::Current().server = Preferences::GetInt(Util::GetServerKey());
	const int32_t server = Util::GetMainServerNo();
	Preferences::SetInt("LastMainServer", server);
	if (std::ranges::find(connectedMainServerList, server) == connectedMainServerList.end())
		connectedMainServerList.push_back(server);
	Preferences::SetText("ConnectedMainServerList", Util::Serialize(connectedMainServerList));
	ShowOnly(loadingContainer.Get());
	ShowStatus("Loading");
	sequence.Stop();
	sequence = Load();
}

Task<> StartManager::Load() {
	co_await NextFrame();
	SoundManager::Instance().SetSoundList();
	DataManager& data = DataManager::Instance();
	// Init does not report its end to the request, so the wait below reads the result and calls
	// Fail or Succeed for it.
	request.Begin([] { DataManager::Instance().Init(); });
	co_await Until([&] {
		// The result may stay at Error during the pause before the next try. Without IsTrying,
		// each look would fail the request again and plan yet another try.
		if (request.IsTrying() && data.initLoadUserDataResult == eLoadingDataResult::Error)
			request.Fail();
		return data.initLoadUserDataResult == eLoadingDataResult::Done;
	});
	request.Succeed();
	SystemPopupManager::Instance().CloseConnectionError();

	ServerPrefabData& list = ServerPrefabData::Instance();
	list.Init();
	co_await Until([&] { return list.inited; });

	if (const int32_t delay = Util::GetMacroDelay(); delay > 0) {
		RapidConnectWarning& queue = RapidConnectWarning::Instance();
		queue.Show(delay);
		co_await Until([&] { return !queue.IsShow(); });
	}

	PoolingManager& pools = PoolingManager::Instance();
	pools.Init();
	while (!pools.finishedLoading) {
		SetProgress(pools.GetProgress());
		co_await NextFrame();
	}
	// Once more, because the loop ends without showing the last value.
	SetProgress(pools.GetProgress());
	isFinishedLoding = true;
}

// -- buttons

void StartManager::OnClick_GoogleSignin() {
	SignInManager::Instance().OnSignIn(eSignInType::Google, eWhereToRequestLogin::Start);
}

void StartManager::OnClick_AppleSignin() {
	SignInManager::Instance().OnSignIn(eSignInType::Apple, eWhereToRequestLogin::Start);
}

void StartManager::OnClick_Guest() {
	SetFinishedSignIn();
}

void StartManager::OnClick_TouchToStart() {
	TouchToStart();
}

void StartManager::OnClick_ChangeAccount() {
	ShowOnly(serverAccountList->GetNode());
	serverAccountList->SetShow(true);
}

void StartManager::OnClick_BackToSelectMainServer() {
	ShowSelectMainServerList();
}

void StartManager::OnClick_ShowTestServerInfo1() {
	testServerNoticeLabel->SetText(TestServerInfo());
	testServerNoticeContainer->SetActive(true);
	// Opens at the top, wherever the player stopped reading before.
	scrollView->ToStart();
}

void StartManager::OnClick_HideTestServerInfo() {
	testServerNoticeContainer->SetActive(false);
}

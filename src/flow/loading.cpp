/*
 * Leads from the program's start to the game scene. Load waits for a network, then asks the server
 * for its time, its maintenance state and the download address, one after another, and loads the
 * scene last. Each reply goes to a Take method, whose result says whether it is accepted. Trouble
 * on the way is shown in the system popup, which takes the place of the loading canvas until it is
 * hidden again.
 */
#include "flow/loading.h"

#include "engine/folders.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "engine/log.h"
#include "flow/remote_assets.h"
#include "flow/system_popup.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "net/link.h"
#include "net/local_server.h"
#include "net/server_address.h"
#include "net/www_manager.h"

#include <stdexcept>

namespace {

constexpr float secondsForDot = 0.2f;
constexpr float secondsBeforeGame = 0.5f;

// The reason, and what helps. The game goes on by itself once that is done.
std::string TextOf(eServerFault fault) {
	const std::string folder = (Folders::Data() / "server").string();
	switch (fault) {
	case eServerFault::InUse:
		return Locale::Text("게임이 이미 실행 중입니다.\r\n\r\n다른 게임 창을 닫으면 여기에서 계속됩니다.");
	case eServerFault::NotWritable:
		return Format(Locale::Text("게임을 저장할 수 없습니다.\r\n\r\n이 폴더에 쓸 수 있는지, 저장 공간이 남아 있는지 "
		                           "확인해 주세요:\r\n{0}"),
		              folder);
	case eServerFault::Damaged:
		return Format(
		    Locale::Text("저장된 계정을 읽을 수 없습니다.\r\n\r\n이 폴더에서 가장 최근의 copy 파일을 game.db로 "
		                 "복사해 주세요:\r\n{0}"),
		    folder);
	case eServerFault::TooNew:
		return Locale::Text("저장된 계정이 더 새로운 버전의 게임에서 만들어졌습니다.\r\n\r\n게임을 업데이트해 주세요.");
	case eServerFault::Other:
		return Locale::Text(
		    "게임의 서버를 시작할 수 없습니다.\r\n\r\n게임을 다시 시작하고, 계속되면 다시 설치해 주세요.");
	default:
		// With no fault to explain, the popup gets no text of its own from here.
		return {};
	}
}

} // namespace

void Loading::Made() {
	RemoteAssets::ClearOldCache();
	Locale::Init();
	systemPopup = Layouts::Load("SystemPopup", GetNode())->Get<SystemPopup>();
	// The popup only raises signals; asking again and swapping it with the canvas are done here.
	systemPopup->retry.Connect(this, &Loading::TryNow);
	systemPopup->closed.Connect(this, &Loading::HideSystemPopup);
	systemPopup->cameBack.Connect(this, &Loading::ShowSystemPopup);
}

void Loading::Started() {
	WWWManager::Instance();
	Load();
}

void Loading::Step() {
	time += FrameTime();
	// The dots run 0, 1, 2 and start over: at 0.5 seconds there are 2 steps and one dot, at 0.7
	// two dots, at 0.9 none.
	const int steps = int(time / secondsForDot);
	label->SetText("Loading" + std::string(steps == 0 ? 0 : size_t(steps - 1) % 3, '.'));
}

Task<> Loading::Load() {
	if (!Util::IsNetworkReachable(false))
		ShowSystemPopup({.popup = eSystemPopupType::ErrorConnectToServer, .title = "Skip"});
	co_await Until([] { return Util::IsNetworkReachable(false); });
	HideSystemPopup();

	co_await Ask(eServerAPIType::GetServerTime, &Loading::TakeTime);
	co_await Ask(eServerAPIType::GetMaintanceInfo, &Loading::TakeMaintenance);
	co_await Ask(eServerAPIType::GetDownloadURL, &Loading::TakeDownloadAddress);

	// The game has a link of its own.
	Destroy(WWWManager::Instance().GetNode());
	co_await Seconds(secondsBeforeGame);
	const std::shared_ptr<SceneLoad> load = Game::Current().LoadScene("Game");
	// Holds the loaded scene back, so that the full bar is seen for a frame before the game takes
	// over.
	load->allowActivation = false;
	bar->SetValue(1);
	progressInfo->SetText("100%");
	co_await NextFrame();
	load->allowActivation = true;
}

Task<> Loading::Ask(eServerAPIType apiType, bool (Loading::*take)(const std::string& reply)) {
	request.Ask(
	    apiType, [this, take](const std::string& reply) { return (this->*take)(reply); },
	    [this](const WWWResult&) {
		    // A failed request shows the popup, with the reason when the local server has reported
		    // one.
		    SystemPopupInfo info{eSystemPopupType::ErrorConnectToServer};
		    info.content = TextOf(ServerAddress::Current().GetLocalFault());
		    ShowSystemPopup(info);
	    });
	co_await Until([this] { return request.IsDone(); });
	// Also takes away a popup that a failure or the maintenance left open.
	HideSystemPopup();
}

// The first heartbeat brings the time again, so an unreadable one holds up nobody.
bool Loading::TakeTime(const std::string& reply) {
	if (const auto serverTime = Util::TryDateTimeParse(reply))
		ServerClock::Current().Set(*serverTime);
	else
		Log::Error("The server's time cannot be read: " + reply);
	return true;
}

// "0@" for an open server; else the end of the maintenance stands behind the sign.
bool Loading::TakeMaintenance(const std::string& reply) {
	const size_t sign = reply.find('@');
	if (sign == reply.npos)
		throw std::runtime_error("unreadable maintenance state: " + reply);
	if (reply.substr(0, sign) == "0")
		return true;
	SystemPopupInfo info{eSystemPopupType::ServerMaintance};
	// Reads up to a second sign if there is one: "1@noon@x" and "1@noon" both give "noon". Without
	// it the length is far too large, and substr stops at the end of the text.
	info.finishTime = reply.substr(sign + 1, reply.find('@', sign + 1) - sign - 1);
	Util::DropUnreadableTime(info.finishTime);
	ShowSystemPopup(info);
	// Not accepted, so the start does not go on to the download address while the maintenance
	// lasts.
	return false;
}

bool Loading::TakeDownloadAddress(const std::string& reply) {
	RemoteAssets::Current().SetDownloadURL(reply);
	return true;
}

void Loading::ShowSystemPopup(const SystemPopupInfo& info) {
	systemPopup->Show(info);
	// Popup and canvas change places, so only one of them is in view.
	canvas->SetActive(false);
}

void Loading::HideSystemPopup() {
	systemPopup->Hide();
	canvas->SetActive(true);
}

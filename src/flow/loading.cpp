#include "flow/loading.h"

#include "engine/game.h"
#include "engine/layouts.h"
#include "engine/log.h"
#include "flow/remote_assets.h"
#include "flow/system_popup.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "net/link.h"
#include "net/www_manager.h"

#include <stdexcept>

constexpr float secondsForDot = 0.2f;
constexpr float secondsBeforeGame = 0.5f;

void Loading::Made() {
	RemoteAssets::ClearOldCache();
	Locale::Init();
	systemPopup = Layouts::Load("SystemPopup", GetNode())->Get<SystemPopup>();
	systemPopup->retry.Connect(this, &Loading::TryNow);
	systemPopup->closed.Connect(this, &Loading::HideSystemPopup);
}

void Loading::Started() {
	WWWManager::Instance();
	Load();
}

void Loading::Step() {
	time += FrameTime();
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
	load->allowActivation = false;
	bar->SetValue(1);
	progressInfo->SetText("100%");
	co_await NextFrame();
	load->allowActivation = true;
}

Task<> Loading::Ask(eServerAPIType apiType, bool (Loading::*take)(const std::string& reply)) {
	request.Ask(
	    apiType, [this, take](const std::string& reply) { return (this->*take)(reply); },
	    [this](const WWWResult&) { ShowSystemPopup({eSystemPopupType::ErrorConnectToServer}); });
	co_await Until([this] { return request.IsDone(); });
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
	info.finishTime = reply.substr(sign + 1, reply.find('@', sign + 1) - sign - 1);
	ShowSystemPopup(info);
	return false;
}

bool Loading::TakeDownloadAddress(const std::string& reply) {
	RemoteAssets::Current().SetDownloadURL(reply);
	return true;
}

void Loading::ShowSystemPopup(const SystemPopupInfo& info) {
	systemPopup->Show(info);
	canvas->SetActive(false);
}

void Loading::HideSystemPopup() {
	systemPopup->Hide();
	canvas->SetActive(true);
}

/*
 * Shows what interrupts the game: the system popup, the banner that announces maintenance, and the
 * window open while the clock is synchronised. For the popup one record, shown, drives everything:
 * the switches pick title, text and buttons by its kind, and the button handlers read it again, so
 * a kind must be treated alike in all of them. The banner counts down to the maintenance, then
 * asks for a save and opens the popup. The third window follows two signals, one to open it and
 * one to close it.
 */
#include "flow/system_popup.h"

#include "data/game_flow.h"
#include "engine/curve.h"
#include "engine/device.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "foundation/version.h"
#include "net/link.h"
#include "net/server_address.h"
#include "net/signals.h"
#include "net/system_popup_manager.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"

#include <cmath>
#include <utility>

namespace {

using Type = eSystemPopupType;

constexpr float reconnectDelay = 20;

// Texts from the server have their own translation; an empty one has none.
std::string Localised(const std::string& text) {
	return text.empty() ? text : Locale::Text(text);
}

std::string Or(const std::string& text, std::string_view usual) {
	return text.empty() ? Locale::Text(usual) : text;
}

// ShowCountdown takes a result of "-" as the end of the time.
std::string Left(const std::string& from, const std::string& until) {
	return Util::GetRemainTimeInfoText(Util::GetDiffSec(until, from));
}

std::string TitleOf(const SystemPopupInfo& info) {
	switch (info.popup) {
	case Type::Custom:
		return Localised(info.title);
	case Type::Notice:
		return Locale::Text("공지사항");
	case Type::MustUpdate:
		return Locale::Text("필수 업데이트 안내");
	case Type::ShallUpdate:
		return Locale::Text("업데이트 안내");
	case Type::ErrorConnectToServer:
		// One kind for two cases: without a text the network is at fault, with one the game.
		return Locale::Text(info.content.empty() ? "네트워크 오류" : "게임 에러");
	case Type::RetryConnectToServer:
		return Locale::Text("서버 접속 에러");
	case Type::CriticalError:
		return Locale::Text("게임 에러");
	case Type::NeedToReLogin:
		return Or(info.title, "재접속 필요");
	case Type::Block:
		return Locale::Text("계정 블럭");
	case Type::NoticeServerError:
		return Localised(info.title);
	case Type::GameQuit:
		return Locale::Text("게임 종료");
	case Type::ServerMaintance:
	case Type::PrepareServerMaintance:
		return Locale::Text("서버 점검");
	case Type::Warning:
		return Locale::Text("경고");
	default:
		return info.title;
	}
}

std::string UpdateText(std::string_view pattern) {
	// The pattern is translated before the versions go in, so translations keep {0} for the
	// installed version and {1} for the latest.
	return Format(Locale::Text(pattern), Global::CLIENT_VERSION.ToVersion(), Global::LATEST_VERSION().ToVersion());
}

std::string BlockText() {
	const std::string until = SystemPopupManager::Instance().GetReleaseBlockRemainTime();
	// No release time means a lasting block; otherwise the text for a passing block is used, and
	// the time left goes below the account.
	const std::string reason = Locale::Text(until.empty() ? "고객님께서는 불법 프로그램 사용, 게임 해킹, 경매장 이용 "
	                                                        "규칙 위반 등의 이유로 계정이 접속 차단 처리되었습니다."
	                                                      : "고객님께서는 불법 프로그램 사용, 게임 해킹, 경매장 이용 "
	                                                        "규칙 위반 등의 이유로 계정이 일시적으로 접속 차단 "
	                                                        "처리되었습니다.");
	// The user id is a guest's only key, so it stays hidden: server and account number tell as much.
	std::string text = Format("{0}\r\n\r\nID: {1}-{2}", reason, Util::GetMainServerNo(), Util::GetUserNo());
	return until.empty() ? text : text + "\r\n" + until;
}

// Worked out anew at each call, so the timers refresh remaining times and the place in the queue
// simply by calling again.
std::string TextOf(const SystemPopupInfo& info) {
	const std::string now = Util::Now();
	switch (info.popup) {
	case Type::Custom:
	case Type::Notice:
	case Type::NoticeServerError:
	case Type::NewDownload:
		return Localised(info.content);
	case Type::MustUpdate:
		return UpdateText("새 업데이트 버전으로 접속해야 합니다.\r\n\r\n* 현재 클라이언트 버전: {0}\r\n* 최신 "
		                  "클라이언트 버전: {1}\r\n\r\n* "
		                  "패치 내용: [00FF00][u]최신 패치 내용 확인[/u][-]");
	case Type::ShallUpdate:
		return UpdateText("새 업데이트 버전이 있습니다.\r\n\r\n* 현재 클라이언트 버전: {0}\r\n* 최신 클라이언트 버전: "
		                  "{1}\r\n\r\n* 패치 내용: "
		                  "[00FF00][u]최신 패치 내용 확인[/u][-]");
	case Type::ErrorConnectToServer:
		return Or(info.content,
		          "네트워크 연결이 불안정합니다.\r\n\r\n네트워크 상태를 확인하고 게임을 다시 시작해 주세요.");
	case Type::RetryConnectToServer:
		return Locale::Text("인터넷 연결이 원활 하지 않거나 서버의 일시적인 장애로 서버에 접속할 수 "
		                    "없습니다.\r\n\r\n연결 시도를 하거나 게임 종료 후 "
		                    "다시 접속해 주세요.");
	case Type::CriticalError:
		return Or(info.content, "게임에 에러가 발생하여 게임을 종료해야합니다.\r\n\r\n종료 후 다시 접속해주세요.");
	case Type::NeedToReLogin:
		return Or(info.content, "게임에 재접속 해야 합니다.\r\n\r\n종료 후 다시 접속해주세요.");
	case Type::Block:
		return BlockText();
	case Type::GameQuit:
		return Locale::Text("게임을 종료 할까요?");
	case Type::ServerMaintance:
		return Format("{0}\r\n\r\n{1}: {2}", Locale::Text("쾌적한 서비스 제공을 위한 서버 점검을 진행합니다."),
		              Locale::Text("남은 시간"), Left(now, info.finishTime));
	case Type::PrepareServerMaintance:
		return Format("{0}\r\n\r\n{1}: {2}\r\n{3}: {4}",
		              Locale::Text("쾌적한 서비스 제공을 위한 서버 점검을 진행합니다."), Locale::Text("남은 시간"),
		              Left(now, info.startTime), Locale::Text("예상 작업 시간"), Left(info.startTime, info.finishTime));
	case Type::StandbyConnect:
		return Format("{0}\r\n\r\n{1}: {2}", Locale::Text("서버가 매우 혼잡합니다."), Locale::Text("접속 대기순"),
		              ExtensionMethods::ToNumberFormat(SystemPopupManager::GetRemainMyConnectTurnCount()));
	default:
		return info.content;
	}
}

void Quit() {
	Game::Current().Quit();
}

} // namespace

bool EachSecond::Passed() {
	// Whole seconds are compared: a call at 12.9 s stores 12, the first at 13.0 s returns true,
	// others within second 13 false. Several seconds skipped still give a single true.
	const int64_t now = Game::Current().clock.Ticks() / Clock::ticksPerSecond;
	return std::exchange(last, now) != now;
}

// -- the popup

void SystemPopup::Made() {
	main->SetActive(false);
	// Whatever target the link names, the patch page opens.
	content->linkClicked.Connect(this, [this](std::string) { OnClick_URL(); });
}

void SystemPopup::Show(const SystemPopupInfo& info) {
	// All state of an earlier popup is replaced, so one popup can follow another without Hide. The
	// argument may be shown itself, when CheckNetworkConnected brings a message back.
	shown = info;
	sumTime = 0;
	progress = 0;
	autoReconnectEnable = info.popup == Type::ErrorConnectToServer || info.popup == Type::RetryConnectToServer;
	main->SetActive(true);
	ShowTexts();
	switch (info.popup) {
	case Type::Custom:
		ShowButtons(info.button.empty() ? Locale::Text("확인") : Localised(info.button), {}, {});
		break;
	case Type::MustUpdate:
	case Type::NewDownload:
		ShowButtons(Locale::Text("다운로드"), {}, {});
		break;
	case Type::ShallUpdate:
		ShowButtons({}, Locale::Text("확인"), Locale::Text("다운로드"));
		break;
	case Type::RetryConnectToServer:
		ShowButtons({}, Locale::Text("게임 종료"), Locale::Text("접속 재시도"));
		break;
	case Type::GameQuit:
		ShowButtons({}, Locale::Text("종료"), Locale::Text("취소"));
		break;
	case Type::CriticalError:
	case Type::NeedToReLogin:
	case Type::Block:
	case Type::Lock:
	case Type::ABDownload:
	case Type::ServerMaintance:
	case Type::StandbyConnect:
		ShowButtons(Locale::Text("게임 종료"), {}, {});
		break;
	default:
		ShowButtons(Locale::Text("확인"), {}, {});
		break;
	}
}

void SystemPopup::ShowTexts() {
	const std::string name = TitleOf(shown);
	title->SetText(name);
	title->SetActive(!name.empty());
	content->SetText(TextOf(shown));
}

void SystemPopup::ShowButtons(const std::string& single, const std::string& left, const std::string& right) {
	// The first text chooses the layout: if it is empty, the pair of buttons shows, else the
	// single one. Callers therefore fill either the first text or the last two.
	confirmButtonObject->SetActive(!single.empty());
	confirmAndDownloadObject->SetActive(single.empty());
	buttonLabel1->SetText(single);
	buttonLabel2->SetText(left);
	buttonLabel3->SetText(right);
}

void SystemPopup::Hide() {
	main->SetActive(false);
}

void SystemPopup::FixedStep() {
	if (!IsShow())
		return;
	// One timer at most runs for a kind. Maintenance reaches the last branch between two seconds,
	// where its flag is false.
	if (shown.popup == Type::StandbyConnect)
		WaitInLine();
	else if (shown.popup == Type::ServerMaintance && second.Passed())
		ShowTexts();
	else if (autoReconnectEnable)
		CountDown();
}

void SystemPopup::WaitInLine() {
	sumTime += FrameTime();
	if (sumTime < 0.4f)
		return;
	sumTime = 0;
	// Every 0.4 s one dot more, from none to nine; then (9 + 1) % 10 starts over. The place in the
	// queue is read anew each time.
	progress = (progress + 1) % 10;
	content->SetText(TextOf(shown) + "\r\n" + std::string(size_t(progress), '.'));
}

void SystemPopup::CountDown() {
	sumTime += FrameTime();
	if (sumTime >= reconnectDelay) {
		sumTime = 0;
		retry();
	}
	// After 7.3 s the label shows 20 - 7 = 13; it runs from 20 to 1 and never reaches 0.
	const int left = int(reconnectDelay) - int(sumTime);
	buttonLabel3->SetText(Format("{0}({1})", Locale::Text("접속 재시도"), left));
}

void SystemPopup::CloseByPlayer() {
	// Hidden before the signal, so a listener that shows another popup does not have it hidden
	// again. Hide alone sends no signal.
	Hide();
	closed();
}

// Without a network the message comes back.
void SystemPopup::CheckNetworkConnected() {
	// Another popup opened in the meantime takes precedence. Otherwise shown still holds the
	// closed message, as Hide does not clear it.
	if (IsShow() || Util::IsNetworkReachable(false))
		return;
	Show(shown);
	cameBack(shown);
}

void SystemPopup::OnClick_Button1() {
	switch (shown.popup) {
	case Type::MustUpdate:
	case Type::NewDownload:
		Device::OpenLink(Global::APP_STORE_URL());
		break;
	case Type::ErrorConnectToServer:
		// Closes at once and looks again after 1 s, which gives the network a moment; if it is
		// still missing, the message returns.
		CloseByPlayer();
		retry();
		Call(this, 1, &SystemPopup::CheckNetworkConnected);
		break;
	case Type::CriticalError:
	case Type::NeedToReLogin:
	case Type::Block:
	case Type::Lock:
	case Type::ABDownload:
	case Type::NoticeServerError:
	case Type::ServerMaintance:
	case Type::StandbyConnect:
		Quit();
		break;
	default:
		CloseByPlayer();
		break;
	}
}

void SystemPopup::OnClick_Button2() {
	// The left button confirms an optional update; for the other two-button kinds it ends the
	// game.
	shown.popup == Type::ShallUpdate ? CloseByPlayer() : Quit();
}

void SystemPopup::OnClick_Button3() {
	if (shown.popup == Type::ShallUpdate) {
		Device::OpenLink(Global::APP_STORE_URL());
	} else if (shown.popup == Type::RetryConnectToServer) {
		sumTime = 0;
		retry();
	} else {
		CloseByPlayer();
	}
}

void SystemPopup::OnClick_URL() {
	Device::OpenLink(ServerAddress::Current().GetPatchInfoURL());
}

// -- the banner

static const bool pictured = Motifs::Add("Banner", [](int) {
	SystemMessage::Instance().Show({.popup = Type::PrepareServerMaintance, .startTime = Util::GetAddTime(1'800)});
});

void SystemMessage::Made() {
	main->SetActive(false);
	MessageManager::Instance().Add(eBanner::System, *main);
	LocaleManager::Instance().Add(this);
	LinkSignals::Current().bannerShown.Connect(this, &SystemMessage::Show);
}

void SystemMessage::Show(const SystemPopupInfo& info) {
	shown = info;
	sumTime = 0;
	// Active first, because the call below may hide the banner again at once if the time is
	// already up.
	main->SetActive(true);
	DoUpdateLocale();
}

void SystemMessage::Hide() {
	main->SetActive(false);
	MessageManager::Instance().UpdatePos();
}

void SystemMessage::DoUpdateLocale() {
	if (shown.popup == Type::PrepareServerMaintance)
		ShowCountdown();
	else
		titleLabel->SetText(TitleOf(shown));
	MessageManager::Instance().UpdatePos();
}

void SystemMessage::ShowCountdown() {
	// The countdown waits while a popup is open, so neither the text changes nor the maintenance
	// popup comes on top of it.
	if (GameState::Current().systemPopupShown)
		return;
	if (shown.startTime.empty())
		return titleLabel->SetText(TitleOf(shown));
	const std::string left = Left(Util::Now(), shown.startTime);
	titleLabel->SetText(Format("{0}({1}: {2})", Locale::Text("서버 점검"), Locale::Text("남은 시간"), left));
	if (left != "-")
		return;
	// Hidden first, since FixedStep passes over a hidden banner: the save and the popup then come
	// once, not each second. The save is asked for before the popup, whose button ends the game.
	Hide();
	LinkSignals::Current().saveForQuittingNeeded();
	SystemPopupManager::Instance().ShowPopup({.popup = Type::ServerMaintance, .finishTime = shown.finishTime});
}

void SystemMessage::FixedStep() {
	const GameState& state = GameState::Current();
	if (!IsShow() || !state.inited || state.IsPause())
		return;
	// Half a second there, half a second back.
	sumTime = std::fmod(sumTime + FrameTime(), 1.0f);
	icon->color.a = Curve::Ease().At(sumTime < 0.5f ? sumTime * 2 : 2 - sumTime * 2);
	if (shown.popup == Type::PrepareServerMaintance && second.Passed())
		ShowCountdown();
}

void SystemMessage::OnClick_Item() {
	// A copy, so a message that arrives while the popup opens cannot change it.
	const SystemPopupInfo info = shown;
	// More than 3540 s ahead, a tap also dismisses the banner: at two hours (7200 s) it goes, at
	// half an hour (1800 s) it stays.
	if (Util::GetDiffSec(info.startTime, Util::Now()) > 59 * 60)
		Hide();
	SystemPopupManager::Instance().ShowPopup(info);
}

// -- the clock's window

static const auto syncToServer =
    WindowOf<SyncToServer>(eMessageBoxType::SyncToServer).Manners({.backKey = BackKey::Waits, .undisturbed = true});

// Not over what the player is writing or buying.
bool SyncToServer::CanOpen() {
	const GameState& state = GameState::Current();
	if (!state.inited || state.systemPopupShown || LoadingIndicatorManager::Instance().IsShow())
		return false;
	const eMainManu menu = MainMenu::Instance().GetCurrentMenu();
	if (menu == eMainManu::ChatUI || menu == eMainManu::Store)
		return false;
	// The window itself bears this mark, so a second signal does not open it twice.
	return !MessageBoxManager::Instance().IsAny(&WindowManners::undisturbed);
}

void SyncToServer::Listen(Component* owner) {
	LinkSignals::Current().synchronising.Connect(owner, [] {
		if (CanOpen())
			MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::SyncToServer);
	});
	LinkSignals::Current().synchronised.Connect(owner, [] {
		MessageBoxManager& windows = MessageBoxManager::Instance();
		// CanOpen may have refused the window, so there may be none to close.
		if (windows.IsShowInAllMessageBox(eMessageBoxType::SyncToServer))
			windows.GetPopupObject(eMessageBoxType::SyncToServer)->Get<SyncToServer>()->Close();
	});
}

void SyncToServer::Show() {
	sumTime = 0;
	// Cleared at each opening, else Close would do nothing the second time.
	callClosed = false;
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(true);
	LoadingIndicatorManager::Instance().SetShowMessage(true, Locale::Text("연결 중.."));
}

void SyncToServer::FixedStep() {
	sumTime += FrameTime();
	const size_t dots = size_t(sumTime / 0.3f) % 3;
	content->SetText(Locale::Text("서버와 동기화 중 입니다.") + std::string(dots, '.'));
}

void SyncToServer::Close() {
	// The window stays 0.7 s longer, and further calls in that time plan no second closing.
	if (!std::exchange(callClosed, true))
		Call(this, 0.7f, &SyncToServer::DoClose);
}

void SyncToServer::DoClose() {
	MessageBoxManager::Instance().Close(eMessageBoxType::SyncToServer);
	LoadingIndicatorManager::Instance().SetShow(false);
}

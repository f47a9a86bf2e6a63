/*
 * Shows one short notice at a time in one of three places, and lets news of other players scroll
 * through a line of its own. Show replaces the former notice and starts its clock, which FixedStep
 * runs until the notice has to go. ShowEvent queues news or passes it to the message bar, and
 * FixedStep takes the queued ones one by one. Both drop what comes while CanShow is false; nothing
 * is kept for later.
 */
#include "ui/toast.h"

#include "data/guide_state.h"
#include "data/signals.h"
#include "engine/curve.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/templates.h"
#include "net/link.h"
#include "net/signals.h"
#include "ui/busy_indicator.h"
#include "ui/doors/social.h"
#include "ui/fitting.h"

namespace {

constexpr float eventLine = 348;     // px between its ends
// Beyond the right end of the line: a text moves 485 - 348 = 137 px, about 1.4 seconds, before it
// comes into sight.
constexpr float eventStart = 485;    // px right of the line's left end
constexpr float eventSpeed = 100;    // px a second
// The time has to be greater than this; exactly 9999 is still an ordinary time.
constexpr float untilTouched = 9999; // seconds: such a notice goes with the next touch
constexpr size_t mostEvents = 50;
constexpr float bottomPlace = 280; // px

} // namespace

void Toast::Made() {
	DoHide(true);
	LocaleManager::Instance().Add(this);
	Util::StayBelowNotch(*eventMessage);
	Util::StayBelowNotch(*normalMessage);
	PlayerSignals& player = PlayerSignals::Current();
	player.bagFull.Connect(this, [this] { Show(eToastType::CenterMessage, eToastMessage::FullInventory); });
	player.rewardMailed.Connect(this, [this] { Show(eToastType::CenterMessage, eToastMessage::SentItemToMail); });
	player.saveDone.Connect(this, [this](bool isAsked) {
		if (isAsked)
			Show(eToastType::NormalMessage, Locale::Text("게임을 저장 했습니다."));
	});
	player.saveFailed.Connect(this, [this](bool, bool isTold) {
		if (isTold)
			Show(eToastType::NormalMessage, Locale::Text("게임을 저장하지 못했습니다.\r\n인터넷 연결을 확인하세요."));
	});
	LinkSignals::Current().networkMissed.Connect(
	    this, [this] { Show(eToastType::NormalMessage, eToastMessage::NeedToConnect); });
}

std::string Toast::GetMessage(eToastMessage toastMessage) {
	switch (toastMessage) {
	case eToastMessage::FullInventory:
		return Locale::Text("인벤토리가 가득 찼습니다. 인벤토리 정리 후 다시 시도해주세요.");
	case eToastMessage::FullStorage:
		return Locale::Text("창고가 가득 찼습니다. 창고 정리 후 다시 시도해주세요.");
	case eToastMessage::NotEnoughAsset:
		return Locale::Text("필요한 재화가 부족합니다.");
	case eToastMessage::NotEnoughMaterial:
		return Locale::Text("재료가 부족합니다.");
	case eToastMessage::OccurError:
		return Locale::Text("에러가 발생했습니다.");
	case eToastMessage::ErrorWhenConnectToServer:
		return Locale::Text("연결 중 에러가 발생했습니다.");
	case eToastMessage::NeedToConnect:
		return Locale::Text("인터넷 연결을 확인하세요.");
	case eToastMessage::ComingSoon:
		return Locale::Text("준비중입니다.");
	case eToastMessage::NoItemInInventory:
		return Locale::Text("아이템이 인벤토리에 없습니다.");
	case eToastMessage::SentItemToMail:
		return Locale::Text("아이템이 우편함으로 발송되었습니다.");
	}
	return {};
}

bool Toast::CanShow() const {
	const GameState& state = GameState::Current();
	return state.inited && state.InStages();
}

void Toast::Show(eToastType toastType, eToastMessage toastMessage) {
	// These errors end a wait, so the busy indicator goes. That happens even where the notice
	// itself may not be shown.
	if (toastMessage == eToastMessage::OccurError || toastMessage == eToastMessage::ErrorWhenConnectToServer ||
	    toastMessage == eToastMessage::NeedToConnect)
		LoadingIndicatorManager::Instance().SetShow(false);
	Show(toastType, GetMessage(toastMessage));
}

void Toast::Show(eToastType toastType, std::string text, float seconds) {
	if (!CanShow())
		return;
	// Resets the clock and stops the former pop-in, which would otherwise go on scaling its box.
	// `released` is not sent for a notice that is merely replaced.
	DoHide();
	waitForHideTime = seconds;
	const bool center = toastType == eToastType::CenterMessage, bottom = toastType == eToastType::BottomMessage;
	// Any type but center and bottom lands in the normal place.
	messageObject = center ? centerMessage : bottom ? bottomMessage : normalMessage;
	// Takes back what StayOff may have done to the boxes for an earlier notice.
	centerMessage->layout.bottom.reset();
	bottomMessage->layout.bottom = bottomPlace;
	Label& label = *(center ? centerLabel : bottom ? bottomLabel : normalLabel);
	Util::SetLayer(messageObject->GetNode(), eLayerType::MessageBox); // the news stay below windows
	messageObject->SetActive(true);
	label.SetText(std::move(text));
	popIn = PopIn(messageObject->GetNode());
}

Task<> Toast::PopIn(Ref<Node> notice) {
	constexpr float length = 0.1f;
	for (float time = 0; time < length; time += FrameTime()) {
		notice->SetScale(Curve::Pop().At(time / length));
		co_await NextFrame();
	}
	// The loop ends without drawing the full length, so the final size is set here.
	notice->SetScale(1);
}

void Toast::StayOff(float low, float high) {
	// The normal notice is never moved.
	if (!IsShow() || messageObject == normalMessage)
		return;
	constexpr float gap = 12;
	// World heights go from -1 at the lower edge to 1 at the upper one; here they become px from
	// the lower edge. On a height of 1280, 0 becomes 640.
	const float middle = (1 + messageObject->GetNode()->WorldPosition().y) * Game::Current().screen.ActiveHeight() / 2;
	const float reach = messageObject->Height() / 2;
	// Without an overlap the notice stays. One with its middle at 320 and a height of 80 reaches
	// from 280 to 360; an arrow from 340 to 400 meets it, and its bottom moves to 412.
	if (middle + reach < low || middle - reach > high)
		return;
	messageObject->layout.bottom = high + gap;
	messageObject->Invalidate();
}

// messageObject and waitForHideTime keep their values, so whoever reads them has to ask as well
// whether a notice is active.
void Toast::DoHide(bool hideAll) {
	sumTime = 0;
	popIn.Stop();
	normalMessage->SetActive(false);
	centerMessage->SetActive(false);
	bottomMessage->SetActive(false);
	if (hideAll)
		eventMessage->SetActive(false);
}

void Toast::TouchAway() {
	// Has to be read before DoHide, after which IsShow is false. IsShow also keeps `released` from
	// being sent again while the finger stays down, because the waiting time is still the old one.
	const bool held = IsShow() && waitForHideTime > untilTouched;
	DoHide();
	// Sent last, so a notice that a listener shows now is not hidden at once.
	if (held)
		released();
}

bool Toast::IsShow() const {
	return normalMessage->Active() || centerMessage->Active() || bottomMessage->Active();
}

// -- news of other players

void Toast::ShowEvent(std::string text, int32_t userNo, int32_t userServer) {
	if (!CanShow() || !GameOption::GetOptionValue(eOptionType::ShowUserEventMessage) ||
	    MessageBoxManager::Instance().IsVisibleMessageBox(eMessageBoxType::AllHeroList))
		return;
	const EventMessage event{userServer, userNo, std::move(text)};
	if (Preferences::GetInt("ShowEventMessage") == 1) {
		forMessageBar(event);
		return;
	}
	userMessageQueue.push_back(event);
	// With the 51st in the queue the oldest is dropped.
	if (userMessageQueue.size() > mostEvents)
		userMessageQueue.pop_front();
}

void Toast::HideEvent() {
	userMessageQueue.clear();
	// Without this, FixedStep would go on moving the current news and show it again.
	scrolling = false;
	eventMessage->SetActive(false);
}

void Toast::ShowNextEvent() {
	scrolling = true;
	// Kept beyond the queue, because a tap needs the player's number and server while the text
	// scrolls.
	currentMessage = std::move(userMessageQueue.front());
	userMessageQueue.pop_front();
	arrow->SetActive(GuideState::Current().completedAllMission);
	eventLabel->SetText(currentMessage.message);
	eventLabel->GetNode()->SetPosition({eventStart, 0});
}

bool Toast::IsEventInSight() const {
	const float x = eventLabel->GetNode()->Position().x;
	const eMessageBoxType top = MessageBoxManager::Instance().GetCurrentMessageBoxType();
	// x is the left end of the text. At a width of 200 px it is in sight while x lies between -200
	// and 348. A window that hides the news does not stop it: the text scrolls on unseen.
	return scrolling && x < eventLine && x + eventLabel->PrintedWidth() > 0 && CanShow() &&
	       !WindowEntry::MannersOf(top).hidesNews;
}

void Toast::FixedStep() {
	if (!GameState::Current().inited)
		return;
	// Touches are watched here only for notices that wait for one; the others go by the clock
	// below.
	if (waitForHideTime > untilTouched && Game::Current().input.Held())
		TouchAway();
	if (!scrolling && !userMessageQueue.empty())
		ShowNextEvent();
	if (scrolling) {
		const Vector3 place = eventLabel->GetNode()->Position();
		// The text runs 50 px past the left end before the next may start. At a width of 200 px it
		// covers 485 + 250 = 735 px, about 7.4 seconds.
		if (place.x < -(eventLabel->PrintedWidth() + 50)) {
			scrolling = false;
		} else {
			eventLabel->GetNode()->SetPosition(place - Vector3(eventSpeed * FrameTime(), 0));
		}
	}
	// Decided anew in each step and after the move, so the line also vanishes when the text has
	// ended or a window comes up that hides it.
	eventMessage->SetActive(IsEventInSight());
	if (messageObject && messageObject->Active()) {
		if (sumTime < waitForHideTime)
			sumTime += FrameTime();
		else
			DoHide();
	}
}

// -- taps

void Toast::OnClick_EventMessage() {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	// A tap does nothing without a connection or while a profile is already open.
	if (!Util::IsNetworkReachable(true) || windows.IsShowMessageBox(eMessageBoxType::ShowUserInfo))
		return;
	Open::ShowUserInfo(this, currentMessage.userNo, currentMessage.userServer, eUserInfoType::Normal);
}

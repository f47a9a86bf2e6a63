/*
 * Blocks the screen while something runs, rewrites texts in a new language, and stacks the small
 * banners. Saves, network requests and the language change all show and hide the same indicator;
 * nobody counts them, so the first to end hides it for the others too. The language change runs as
 * a task behind that indicator, one registered item a frame. The banners follow the layout of the
 * main screen through its `changed` signal.
 */
#include "ui/busy_indicator.h"

#include "data/signals.h"
#include "engine/game.h"
#include "engine/tween.h"
#include "foundation/game_state.h"
#include "net/signals.h"
#include "ui/default_ui_manager.h"
#include "ui/fitting.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <cmath>

void LoadingIndicatorManager::Made() {
	content->SetActive(false);
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.closed.Connect(this, &LoadingIndicatorManager::OnClosed);
	windows.allClosed.Connect(this, &LoadingIndicatorManager::GoOnTop);
	GoOnTop();
	// Only for a save that the player asked for.
	const auto show = [this](bool isAsked, bool isRunning) {
		if (isAsked)
			SetShow(isRunning);
	};
	// The handlers copy `show`, because it is local and they outlive this call.
	PlayerSignals& player = PlayerSignals::Current();
	player.saveBegun.Connect(this, [=](bool isAsked) { show(isAsked, true); });
	player.saveDone.Connect(this, [=](bool isAsked) { show(isAsked, false); });
	player.saveFailed.Connect(this, [=](bool isAsked, bool) { show(isAsked, false); });
	LinkSignals::Current().pressWaits.Connect(this, &LoadingIndicatorManager::SetShow);
}

void LoadingIndicatorManager::SetShow(bool show) {
	// Requests that end behind the last save leave its message alone.
	if (!Game::Current().Quitting())
		Put(show);
}

// Shows or hides without asking whether the game quits, which the timeout and the system popup
// rely on. The old timeout is cancelled first, so each call starts the 30 seconds anew: shown at 0
// s and again at 20 s, it goes at 50 s.
void LoadingIndicatorManager::Put(bool show) {
	constexpr float longest = 30;
	Cancel(this, &LoadingIndicatorManager::OnTimeout);
	textMessage->SetActive(false);
	// It takes touches at once. Where the answer comes at once, too, nothing flashes.
	if (show && !IsShow())
		Tween::Run(*content->GetNode(), Tween::What::Alpha, {}, {1, 0, 0});
	// This comes after the test above, which must still see the old state: a second request does
	// not fade in what is already there.
	content->SetActive(show);
	if (show)
		Call(this, longest, &LoadingIndicatorManager::OnTimeout);
}

// The text comes after Put, which hides it each time.
void LoadingIndicatorManager::SetShowMessage(bool show, std::string message) {
	Put(show);
	textMessage->SetActive(show);
	textMessage->SetText(std::move(message));
}

bool LoadingIndicatorManager::IsShow() const {
	return content->GetNode()->ActiveSelf();
}

// Forgetting the question also makes IsOnTop true again while the indicator shows.
void LoadingIndicatorManager::GoOnTop() {
	constexpr int32_t aboveAllWindows = 50000;
	question = nullptr;
	content->depth = aboveAllWindows;
}

// The question needs a Panel on its own node. At a depth of 120 the indicator goes to 119, still
// over the windows beneath.
void LoadingIndicatorManager::StayBelow(Node& newQuestion) {
	question = &newQuestion;
	content->depth = newQuestion.Get<Panel>()->depth - 1;
}

// When the question above it closes, the indicator only returns to the top and keeps running. Any
// other window that closes takes the indicator away.
void LoadingIndicatorManager::OnClosed(eMessageBoxType type) {
	if (question && type == eMessageBoxType::SimpleConfirm)
		GoOnTop();
	else
		SetShow(false);
}

void LoadingIndicatorManager::Step() {
	// A popup of the system has to be answered.
	if (IsShow() && GameState::Current().systemPopupShown)
		Put(false);
}

// -- languages

void LocaleManager::Add(iLocaleUpdate* item) {
	// Registering twice has no effect, so an item is updated once in a run.
	if (std::find(itemList.begin(), itemList.end(), item) == itemList.end())
		itemList.emplace_back(item);
}

void LocaleManager::Remove(iLocaleUpdate* item) {
	std::erase_if(itemList, [&](const Ref<iLocaleUpdate>& one) { return one == item; });
}

// A change during a running update stops that run and begins again with the first item, so no text
// stays in the language before.
void LocaleManager::UpdateLocale() {
	updating.Stop();
	updating = UpdateAll();
}

Task<> LocaleManager::UpdateAll() {
	Label::LanguageChanged();
	LoadingIndicatorManager::Instance().SetShow(true);
	MessageBoxManager::Instance().ForgetClosed();
	// One frame passes first, so that the indicator can be seen before the work starts.
	co_await NextFrame();
	// Drops the entries whose items are gone. It happens before the loop, whose index would slip
	// if it happened inside.
	std::erase_if(itemList, [](const Ref<iLocaleUpdate>& one) { return !one; });
	// Others may register meanwhile.
	for (size_t i = 0; i < itemList.size(); i++) {
		// Asked again, since an item can go away during the frames between.
		if (itemList[i])
			itemList[i]->DoUpdateLocale();
		co_await NextFrame();
	}
	LoadingIndicatorManager::Instance().SetShow(false);
}

// -- banners

void MessageManager::Made() {
	Place();
	DefaultUIManager::Instance().changed.Connect(this, &MessageManager::Place);
}

// Above an open page the icons are away, and the heroes stand where the banners were.
void MessageManager::Place() {
	// Above 0 means that the menus reach over the middle of the screen.
	constexpr float belowIcons = 398, belowPortrait = 146;
	const bool page = DefaultUIManager::Exists() && DefaultUIManager::Instance().GetBattleBottom() > 0;
	Util::StayBelowNotch(*column, page ? belowPortrait : belowIcons);
}

// With a height of 1280, a top of 398 and a column of 100 the edge lies at 640 - 398 - 100 = 142.
float MessageManager::GetBottom() const {
	return Game::Current().screen.ActiveHeight() / 2 - column->layout.top.value_or(0) - column->Height();
}

// The value of the banner is the index of its container, so the layout must list the containers in
// the order of the enum; `at` throws when one is missing.
void MessageManager::Add(eBanner banner, Node& content) {
	content.SetParentAndReset(messageContainers.at(size_t(banner)).Get());
}

bool MessageManager::IsShow(eBanner banner) const {
	const auto& contents = messageContainers.at(size_t(banner))->Children();
	return std::ranges::any_of(contents, [](const auto& content) { return content->ActiveSelf(); });
}

void MessageManager::UpdatePos() {
	for (const Ref<Node>& banner : messageContainers)
		banner->Get<Widget>()->Invalidate();
}

// The contents are hidden, not removed, so their owners can show them again. The layout follows
// once at the end.
void MessageManager::HideAll() {
	for (const Ref<Node>& banner : messageContainers)
		for (const auto& content : banner->Children())
			content->SetActive(false);
	UpdatePos();
}

/*
 * Runs a bar that slides in with a line of the chat and slides out again when its time is over.
 * Init connects it to the chat, to event messages and to the change of the game's mode.
 * ShowChatMessage sets the text and calls SetBarShow, which starts Slide and the countdown that
 * Step runs down. Slide and RunTip are tasks kept in ieShowBar and ieNext; both move nodes over
 * several frames, so a new line stops the old tasks first.
 */
#include "guide/screens/tip_massage_manager.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/game_mode.h"
#include "data/message_bar.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/plain_text.h"
#include "guide/play_tips.h"
#include "social/chat_manager.h"
#include "ui/default_ui_manager.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/sound_manager.h"
#include "ui/ui_manager.h"

#include <algorithm>

namespace {

constexpr float APPEAR_MESSAGE_TIME = 180; // seconds
constexpr float hideYPos = -39.78f;
constexpr float messageXPos = -340.26f; // left end of the text
constexpr float maxTextLength = 678;

// In one line, without what was markup or a break.
std::string ToPlainText(const std::string& text) {
	std::string plain = Util::ToPlainText(text);
	const auto replace = [&plain](std::string_view from, std::string_view to) {
		// The search goes on behind the inserted text, so a replacement is never searched itself.
		for (size_t at = 0; (at = plain.find(from, at)) != std::string::npos; at += to.size())
			plain.replace(at, from.size(), to);
	};
	for (const char* const lineEnd : {"<br>", "\r", "\n"})
		replace(lineEnd, " ");
	replace("  ", "");
	return plain;
}

// Takes one whole UTF-8 character away. Bytes of the form 10xxxxxx continue a character, so they
// go first and the leading byte last: of a Hangul syllable such as EA B0 80, the bytes 80 and B0
// go in the loop and EA after it. Cutting single bytes would leave a broken character at the end.
// An empty text stays empty.
void RemoveLastSign(std::string& text) {
	while (!text.empty() && (uint8_t(text.back()) & 0xC0) == 0x80)
		text.pop_back();
	if (!text.empty())
		text.pop_back();
}

void ShowSample(int) {
	TipMassageManager& bar = TipMassageManager::Instance();
	bar.SetShow(true);
	bar.ShowChatMessage(eChatType::World, "Selene",
	                    "Who wants to join our guild? We fight every evening, and newcomers are welcome, too!");
}

void HideSample() {
	if (TipMassageManager::Exists())
		TipMassageManager::Instance().SetBarShow(false, false);
}

// Nothing here reads these two values; their initializers are what registers the bar and its
// sample.
const bool joins = GameFlow::Add("TipMassageManager", &TipMassageManager::Join);
const bool pictured = Motifs::Add("MessageBar", &ShowSample, 0, &HideSample);

} // namespace

void TipMassageManager::Join(GameFlow& flow) {
	// Instance() stands inside the lambda, so the bar is looked up when allInited fires and not
	// already on joining.
	flow.allInited.Connect(&DataManager::Instance(), [] { Instance().Init(); });
}

void TipMassageManager::Init() {
	LocaleManager::Instance().Add(this);
	// AddEventMessage and OnClick_ShowEventMessage read this value; at 0 they keep the arrow off.
	Preferences::SetInt("ShowEventMessage", 0);
	MessageBar::Current().chatLine.Connect(this, &TipMassageManager::ShowChatMessage);
	Toast::Instance().forMessageBar.Connect(this, &TipMassageManager::AddEventMessage);
	// Some modes need the whole screen.
	GameFlow::Current().gameTypeChanged.Connect(this,
	                                            [this](eGameType type) { SetShow(!GameMode::Of(type).wideField); });
	ShowNext();
}

// -- the bar

void TipMassageManager::SetBarShow(bool show, bool playAni) {
	if (!main->Active())
		return;
	// Two slides at once would both move the node. The new one starts from wherever the old one
	// left it.
	ieShowBar.Stop();
	const float goal = show ? 0 : hideYPos;
	// A bar that was switched off comes in from the hidden position, while one still sliding out
	// turns back from where it is.
	if (show && !moveObject->ActiveSelf())
		moveObject->SetPosition({0, hideYPos});
	// When the bar slides out, the node has to stay active on the way; Slide switches it off at
	// the end.
	moveObject->SetActive(show || playAni);
	if (playAni) {
		// A bar shown without a slide gets no countdown here; RunTip puts its own away.
		if (show)
			remainTimeForHideBar = APPEAR_MESSAGE_TIME;
		ieShowBar = Slide(goal);
	} else {
		moveObject->SetPosition({0, goal});
	}
}

Task<> TipMassageManager::Slide(float goal) {
	const float start = moveObject->Position().y;
	for (float time = 0; time < 1;) {
		// The cap at 1 ends the slide at the end of the curve, after one second. With frames of
		// 0.4 seconds, time runs 0.4, 0.8, 1.
		time = std::min(time + FrameTime(), 1.0f);
		moveObject->SetPosition({0, Lerp(start, goal, Curve::Ease().At(time))});
		co_await NextFrame();
	}
	// A goal of 0 is the shown position, so the node goes off only after sliding out.
	moveObject->SetActive(goal == 0);
}

// Ends a running tip and puts the bar away at once. A change of the language comes here too, so no
// line in the old language stays in view.
void TipMassageManager::ShowNext() {
	ieNext.Stop();
	SetBarShow(false, false);
}

void TipMassageManager::Place() {
	// The position is that of the bar's middle, so half its height sets its lower edge on the
	// battle's bottom. With a bottom of 100 and a height of 40, the middle is 120.
	const float middle = DefaultUIManager::Instance().GetBattleBottom() + main->Height() / 2;
	Node& node = *main->GetNode();
	if (node.Position().y != middle)
		node.SetPosition({0, middle});
}

void TipMassageManager::Step() {
	// Written before the return below, so that it is also updated while main is off.
	MessageBar::Current().shown = moveObject->Active();
	if (!main->Active())
		return;
	Place();
	// Time counts only while the bar rests at 0, not while it slides. A remaining time of 0 or
	// less means that no countdown runs, which also keeps the slide out from being started again
	// in each step.
	if (!GameState::Current().inited || moveObject->Position().y != 0 || remainTimeForHideBar <= 0)
		return;
	remainTimeForHideBar -= FrameTime();
	if (remainTimeForHideBar <= 0)
		SetBarShow(false, true);
}

// -- lines of the chat

void TipMassageManager::ShowChatMessage(eChatType chatType, const std::string& nickname, const std::string& msg) {
	lastChatType = chatType;
	if (nickname.empty() || msg.empty())
		return;
	// A running tip moves the same label and would clear the new line at its end.
	ieNext.Stop();
	SetBarShow(true, true);
	std::string line = nickname + ": " + ToPlainText(msg);
	message->GetNode()->SetPosition({messageXPos, 0});
	message->SetText(line);
	// Remembered now, because after the loop the text fits and no longer shows that it was cut.
	// PrintedWidth measures what the label holds, so each shortened line has to be set before the
	// next look. The two dots are added last and do not count towards the limit.
	const bool cut = message->PrintedWidth() > maxTextLength;
	while (!line.empty() && message->PrintedWidth() > maxTextLength) {
		RemoveLastSign(line);
		message->SetText(line);
	}
	if (cut)
		message->SetText(line + "..");
}

void TipMassageManager::OnClick_Item() {
	const UIManager& ui = UIManager::Instance();
	if (ui.characterInventoryShown || ui.teamManagementShown)
		return;
	SoundManager::PlayButtonClick();
	// Without time left, Step does not interfere while the bar slides out.
	remainTimeForHideBar = 0;
	SetBarShow(false, true);
	ChatManager::Instance().Select(lastChatType);
	MainMenu::Instance().ShowMenu(eMainManu::ChatUI, false, false);
}

// -- asleep

void TipMassageManager::AddEventMessage(const EventMessage& news) {
	arrow->SetActive(Preferences::GetInt("ShowEventMessage") != 0);
	eventMessageList.push_back(news);
	if (message->Text().empty())
		ShowNext();
}

void TipMassageManager::OnClick_ShowEventMessage() {
	eventMessageList.clear();
	arrow->SetActive(Preferences::GetInt("ShowEventMessage") != 0);
	ShowNext();
}

void TipMassageManager::ShowTips() {
	ieNext = RunTip();
}

// One headline by chance, never the same twice in a row. It stands for a moment and then runs out to the left.
Task<> TipMassageManager::RunTip() {
	const std::vector<PlayTip> tips = Util::GetPlayTips();
	// On the first run the old index is SIZE_MAX, which equals no index of a tip.
	const size_t before =
	    std::exchange(curMessageIndex, size_t(Game::Current().random.Range(0, int32_t(tips.size()) - 1)));
	if (curMessageIndex == before)
		curMessageIndex = (before + 1) % (tips.size() - 1);
	SetBarShow(true, false);
	message->SetText(tips[curMessageIndex].headline);
	Node& text = *message->GetNode();
	text.SetPosition({messageXPos, 0});
	co_await Seconds(2);
	// Runs until the right end of the text is 20 units beyond the place where its left end began.
	// A text 300 wide thus moves 320 units, which takes 6.4 seconds at 50 a second. It stands
	// still during a pause or under a message box.
	while (text.Position().x > messageXPos - message->PrintedWidth() - 20) {
		if (!GameState::Current().IsPause() && !MessageBoxManager::Instance().IsActiveMessageBox())
			text.SetPosition({text.Position().x - 50 * FrameTime(), 0});
		co_await NextFrame();
	}
	// AddEventMessage takes an empty label as the sign that the bar is free.
	message->SetText("");
	SetBarShow(false, false);
}

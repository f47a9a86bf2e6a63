/*
 * Raises a panel of advice when a stage is lost and takes it away again after a choice, a
 * confirmation, the back key, a change of game type or fifteen idle seconds. Join ties it to the
 * game flow, Show picks the ways to offer, and Step then fits the panel to the battlefield and
 * counts down frame by frame. Whether `result` is active is the one record of the panel being
 * open, so all paths out lead through DoExit.
 */
#include "modes/screens/stage_info_ui.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "engine/camera.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "ui/default_ui_manager.h"
#include "ui/main_menu.h"
#include "ui/motifs.h"
#include "ui/sound_manager.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <cmath>

namespace {

// Seconds an untouched panel stays open, compared with `sumTime` in Step.
constexpr float appearTime = 15;
constexpr float highestTop = 120; // px; on a high battlefield the panel stands in the lower half

// Rows are looked up by the number of an eStageInfoUIType, so a new type needs its row at the same
// position.
struct Advice {
	const char* text;
	const char* ground;
	const char* atlas;
	const char* icon;
	// The current mission must lie beyond this one; being equal is not enough.
	eMissionID after; // what has been learnt by then
};

// The -1 in the last row holds nobody back: a mission number from 0 up is greater.
constexpr Advice advices[] = {
    {"환생을하고 영웅의 강화 레벨을 업그레이드해 보세요.", "stage_s", "uiIcon", "rebirth_point",
     eMissionID::StageClear2},
    {"장비 아이템을 강화해 보세요.", "stage_m", "itemIcon", "power_level_up", eMissionID::ItemExtract},
    {"영혼의 장비를 제작하고 착용해 보세요.", "stage_a", "soulItemSwordIcon", "sword_066", eMissionID(-1)},
};

bool IsOffered(eStageInfoUIType type) {
	if (GuideState::Current().currentMissionInAll <= advices[size_t(type)].after)
		return false;
	// Crafting leads to the Smithy page, so it is offered only when the menu has that page. The
	// other types pass here at once.
	return type != eStageInfoUIType::CraftSoulItem ||
	       DefaultUIManager::Instance().defaultUIMenu->GetPage(eDefaultUIMenu::Smithy);
}

// The page is opened first, so that FollowBattle, called from Show, measures the battlefield this
// page leaves free.
void ShowAbove(int page) {
	DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu(page));
	StageInfoUI::Instance().Show();
}

// The array exists for its initialisers: they register both pictures while the program starts.
const bool pictured[] = {
    Motifs::Add("StageInfoUI", &ShowAbove, int(eDefaultUIMenu::Village), [] { StageInfoUI::Instance().DoExit(); }),
    Motifs::Add("StageInfoUIMine", &ShowAbove, int(eDefaultUIMenu::Mine)),
};

} // namespace

// -- the ways

void StageInfoUIItem::Init(eStageInfoUIType type) {
	stageInfoUIType = type;
	const Advice& advice = advices[size_t(type)];
	ground->SetName(advice.ground);
	icon->Set(advice.atlas, advice.icon);
	best->SetActive(type == eStageInfoUIType::Rebirth);
	info->SetLayoutText(advice.text);
}

void StageInfoUIItem::OnClick_Button() {
	// The panel goes first, whichever way was chosen, so it does not linger over what opens next.
	StageInfoUI::Instance().DoExit();
	switch (stageInfoUIType) {
	case eStageInfoUIType::Rebirth:
		UIManager::Instance().ShowRebirthMap();
		break;
	case eStageInfoUIType::Reinforce:
		MainMenu::Instance().ShowMenu(eMainManu::Inventory, false, false);
		break;
	case eStageInfoUIType::CraftSoulItem:
		// The smithy is a page inside the default UI. That has to be in front before its page is
		// picked, but is not opened again if it already is.
		if (!DefaultUIManager::Instance().IsShow())
			MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);
		DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu::Smithy);
		break;
	}
}

// -- the panel

void StageInfoUI::Join(GameFlow& flow) {
	// The signals are connected inside this callback and not in Join itself, so registering the
	// flow does not yet call for the panel's instance.
	flow.firstStage.Fill("StageInfoUI", [&flow] {
		StageInfoUI& panel = Instance();
		flow.stageLost.Connect(&panel, [&panel](int32_t) { panel.Show(); });
		flow.gameTypeChanged.Connect(&panel, [&panel](eGameType) { panel.DoExit(); });
	});
	flow.backKey.Fill("StageInfoUI", [] {
		// Exists() comes first, so the back key does not reach for an instance that is not there.
		// The result tells the flow whether the key closed something here.
		const bool shown = Exists() && Instance().IsShow();
		if (shown)
			Instance().DoExit();
		return shown;
	});
}

static const bool joins = GameFlow::Add("StageInfoUI", &StageInfoUI::Join);

void StageInfoUI::Made() {
	result->SetActive(false);
	// An item's place in the layout decides its type: the first becomes type 0, the second type 1.
	// Reordering the layout changes what the cards lead to.
	for (size_t i = 0; i < stageInfoUIItems.size(); i++)
		stageInfoUIItems[i]->Init(eStageInfoUIType(i));
}

// There the player changes what made him lose.
static bool IsPreparing() {
	const UIManager& screen = UIManager::Instance();
	return screen.characterInventoryShown || screen.teamManagementShown;
}

void StageInfoUI::Show() {
	// A second loss while the panel is open changes nothing: the countdown runs on and the sound
	// is not repeated.
	if (IsShow() || IsPreparing())
		return;
	for (size_t i = 0; i < stageInfoUIItems.size(); i++)
		stageInfoUIItems[i]->GetNode()->SetActive(IsOffered(eStageInfoUIType(i)));
	sumTime = 0;
	stopAutoClose = false;
	// Label and layout are brought up to date before `result` is activated, so the old countdown
	// or position is not seen.
	UpdateLabel();
	FollowBattle();
	result->SetActive(true);
	SoundManager::Play("MUSIC_EFFECT_Orchestral_Battle_Negative_stereo");
	// An opening still running from an earlier Show would set the same scales as the new one.
	opening.Stop();
	opening = PopOpen();
}

void StageInfoUI::DoExit() {
	Game::Current().input.Closes(*result);
	result->SetActive(false);
}

// The band first, then the ways one after the other.
Task<> StageInfoUI::PopOpen() {
	constexpr float length = 0.3f, between = 0.08f;
	// With three ways this is 0.3 + 3 * 0.08 = 0.54 s. They start at 0.08, 0.16 and 0.24 s and
	// take 0.3 s each. The end is tested after the scales are set, so the last pass puts
	// everything at the end of the curve.
	const float all = length + between * float(stageInfoUIItems.size());
	for (float time = 0;; time += FrameTime()) {
		resultUI->GetNode()->SetScale(Curve::Pop().At(std::min(time / length, 1.0f)));
		for (size_t i = 0; i < stageInfoUIItems.size(); i++)
			stageInfoUIItems[i]->GetNode()->SetScale(
			    Curve::Pop().At(std::clamp((time - between * float(i + 1)) / length, 0.0f, 1.0f)));
		if (time >= all)
			co_return;
		co_await NextFrame();
	}
}

// Pages below the battle leave it more or less room, and the chat none. Above them the mission's bar lies over the
// band, and can still be tapped: the title stands beside it. What is left below the band decides how high the ways are.
void StageInfoUI::FollowBattle() {
	constexpr float bandTop = 68, barLeft = 238, margin = 12, wayHeight = 240;
	const bool chat = MainMenu::Instance().GetCurrentMenu() == eMainManu::ChatUI;
	dusk->SetActive(!chat);
	resultUI->SetActive(!chat);
	const float bottom = DefaultUIManager::Instance().GetBattleBottom();
	const float room = Game::Current().screen.ActiveHeight() / 2 - bottom, wholePanel = resultUI->layout.height;
	const bool beside = bottom > 0;
	// Without the mission's bar the panel sits midway between `highestTop` and the lowest top that
	// still fits, but not below the latter. With room 740 and a panel of 500 the lowest is 240, so
	// top is (120 + 240) / 2 = 180. With room 560 the lowest is 60, the middle would be 90, and 60
	// wins.
	const float top = beside ? bandTop - UIManager::Instance().topMenuOffset
	                         : std::min((highestTop + room - wholePanel) / 2, room - wholePanel);
	// Runs each frame while the panel is shown, so unchanged measures end here and spare the
	// layout the invalidation.
	if (dusk->layout.height == room && resultUI->layout.top == top)
		return;
	dusk->layout.height = room;
	dusk->Invalidate();
	resultUI->layout.top = top;
	resultUI->Invalidate();
	title->layout.left = beside ? std::optional(margin) : std::nullopt;
	title->layout.maxWidth = beside ? barLeft - 2 * margin : 680;
	title->SetFontSize(beside ? 42 : 56);
	title->Invalidate();
	// Whatever sticks out below the room is taken from the ways' height: top 68, panel 500 and
	// room 500 lack 68, which leaves cards of 172.
	const float lacking = std::max(0.0f, top + wholePanel - room);
	for (const Ref<StageInfoUIItem>& way : stageInfoUIItems) {
		Widget& card = *way->Get<Widget>();
		card.layout.height = wayHeight - lacking;
		card.Invalidate();
	}
}

void StageInfoUI::Step() {
	if (!IsShow())
		return;
	// Show refuses to open over these screens; this closes a panel that was open before one of
	// them came.
	if (IsPreparing())
		return DoExit();
	FollowBattle();
	// Stands after FollowBattle, so a panel held open by a touch still follows the battlefield.
	if (stopAutoClose)
		return;
	sumTime += FrameTime();
	// Asked before the time limit, so a touch in the very frame the time runs out still keeps the
	// panel.
	if (IsTouched())
		SetStopAutoClose();
	else if (sumTime >= appearTime)
		DoExit();
	else
		UpdateLabel();
}

bool StageInfoUI::IsTouched() const {
	const Input& input = Game::Current().input;
	// A touched control decides alone: it counts if it belongs to the panel, even when the finger
	// is over the band for another one. Bare ground has no control, so there the band's area is
	// compared with the finger.
	if (const TouchArea* const touched = input.Touched())
		return touched->GetNode()->IsBelow(GetNode());
	return input.Pressed() && resultUI->Covers(input.WorldPoint(Layers::Of(*GetNode())));
}

void StageInfoUI::SetStopAutoClose() {
	stopAutoClose = true;
	UpdateLabel();
}

void StageInfoUI::UpdateLabel() {
	const std::string confirm = Locale::Text("확인");
	// Rounded up, so the count starts at 15 and, with 0.2 s left, still reads 1 and not 0.
	buttonLabel->SetText(stopAutoClose ? confirm
	                                   : Format("{0}({1})", confirm, int32_t(std::ceil(appearTime - sumTime))));
}

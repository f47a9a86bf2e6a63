/*
 * Announces the end of a battle, brings in the rewards one after another and leaves the mode when
 * it closes. Show stores the rewards and manners, picks the layer and starts Appear, a task that
 * runs across frames. Meanwhile Step fits the dusk to the visible part of the fight, and FixedStep
 * counts towards closing. The button, the back key, a change of menu and the end of the time all
 * lead to DoExit, which hides the page before it leaves.
 */
#include "battle/screens/dungeon_info_ui.h"

#include "battle/dps_manager.h"
#include "data/game_flow.h"
#include "data/game_mode.h"
#include "data/rewards.h"
#include "engine/curve.h"
#include "engine/input.h"
#include "engine/panel.h"
#include "engine/tween.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/templates.h"
#include "heroes/user_character_info.h"
#include "ui/default_ui_manager.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/sound_manager.h"
#include "ui/ui_effects.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <cmath>

static constexpr float shownTime = 5;

void DungeonInfoUI::Join(GameFlow& flow) {
	// While the result is shown, a touch on the field is reported as taken.
	flow.fieldTouch.Fill("DungeonInfoUI", [](Vector2) { return Exists() && Instance().IsShow(); });
	flow.backKey.Fill("DungeonInfoUI", [] {
		if (!Exists() || !Instance().IsShow())
			return false;
		SoundManager::PlayButtonClick();
		Instance().DoExit();
		return true;
	});
}

static const bool joins = GameFlow::Add("DungeonInfoUI", &DungeonInfoUI::Join);

void DungeonInfoUI::Made() {
	dusk->GetNode()->Add<TouchArea>(); // nothing below it is meant
	// The chat covers it, and leads back to the fight's page.
	MainMenu::Instance().hiding.Connect(this, [this](eMainManu next) {
		// In the stages any change of menu closes the result. Elsewhere it stays open for the chat
		// and for the default page.
		if (GameState::Current().InStages() || (next != eMainManu::ChatUI && next != eMainManu::DefaultUI))
			DoExit();
	});
	Hide();
}

void DungeonInfoUI::Hide() {
	appearing.Stop();
	Game::Current().input.Closes(*result);
	dusk->SetActive(false);
	result->SetActive(false);
	// Show may have moved the camera's events to the other layer. They go back to the message
	// boxes if one is still open, otherwise to the ordinary pages.
	const bool windows = MessageBoxManager::Instance().IsActiveMessageBox();
	UIManager::Instance().SetUICameraEventMask(windows ? eLayerType::MessageBox : eLayerType::UI);
}

void DungeonInfoUI::Show(eBattleResult battleResult, std::vector<AssetInfoClass> rewards, ResultManners newManners) {
	constexpr int32_t behindChat = 400, aboveWindows = 41000;
	manners = newManners;
	// Decided once for each showing: depth, layer and covered area all follow from it, and
	// FollowBattle reads it again on later frames.
	overWindows = manners.justShow || MessageBoxManager::Instance().IsActiveMessageBox();
	Get<Panel>()->depth = overWindows ? aboveWindows : behindChat;
	rewardItemlist = std::move(rewards);
	ExtensionMethods::SetAmount(rewardItemlist);
	sumTime = 0;
	stopAutoClose = false;
	const eLayerType layer = overWindows ? eLayerType::MessageBox : eLayerType::UI;
	UIManager::Instance().SetUICameraEventMask(layer);
	Util::SetLayer(GetNode(), layer);
	FollowBattle();
	dusk->SetActive(true);
	result->SetActive(true);
	// An appearance still running from an earlier call would otherwise go on adding cells, now
	// from the new list.
	appearing.Stop();
	appearing = Appear(battleResult);
}

// It covers only the fight, so that the pages below it can still be read. Without a page it has the whole screen.
void DungeonInfoUI::FollowBattle() {
	// Heights count from the middle of the screen, the layout from its lower edge. With a screen
	// 1280 high and the battle ending at -200, the dusk begins at 640 - 200 = 440 and the result
	// sits at 220, the middle of what is covered. For the whole screen both values are 0.
	const float middle = Game::Current().screen.ActiveHeight() / 2;
	const bool whole = overWindows || GameMode::Current().wideField;
	const float bottom = whole ? -middle : DefaultUIManager::Instance().GetBattleBottom();
	// Step asks on each frame while the result is shown, so an unchanged edge costs no new layout.
	if (dusk->layout.bottom == middle + bottom)
		return;
	dusk->layout.bottom = middle + bottom;
	dusk->Invalidate();
	result->SetPosition({0, (middle + bottom) / 2});
}

// Who dealt most; the first of the team where nobody fought.
static const UserCharacterInfo* FindBestHero() {
	if (const UserCharacterInfo* const strongest = DPSManager::Instance().GetStrongest(GameState::Current().gameType))
		return strongest;
	const auto team = DPSManager::GetHeroes(GameState::Current().gameType);
	return team.empty() ? nullptr : team.front();
}

void DungeonInfoUI::SetButton(std::string text) {
	button->SetText(std::move(text));
}

Task<> DungeonInfoUI::Appear(eBattleResult battleResult) {
	constexpr float length = 0.5f, pause = 0.08f;
	const bool won = battleResult == eBattleResult::Win;
	SetButton(Locale::Text("확인"));
	win->SetActive(won);
	lose->SetActive(!won);
	rewardItem.Clear();
	grid->SetActive(!rewardItemlist.empty());
	mailed->SetActive(manners.mailed && !rewardItemlist.empty());
	buttonContainers->SetActive(false);
	if (const UserCharacterInfo* const best = FindBestHero())
		hero->Set(best->GetAtlas(), best->GetPortrait());
	SoundManager::Play(won ? "MUSIC_EFFECT_Orchestral_Battle_Neutral_stereo"
	                       : "MUSIC_EFFECT_Orchestral_Battle_Negative_stereo");
	for (float elapsed = 0; elapsed < length;) {
		// Capped at the full length, so the last pass takes the curve exactly at 1 and the scale
		// does not stop short of its end.
		elapsed = std::min(elapsed + FrameTime(), length);
		resultUI->SetScale(Curve::Pop().At(elapsed / length));
		co_await NextFrame();
	}

	buttonContainers->SetActive(true);
	if (won)
		ShowBurst("RewardBurst", *star);
	// More than five share the width.
	grid->perLine = int(rewardItemlist.size());
	// Eight rewards give 5 / 8 = 0.625, and from ten on it stays at 0.5. Five or fewer keep their
	// full size, and an empty list counts as one to avoid dividing by zero.
	grid->GetNode()->SetScale(std::clamp(5 / float(std::max<size_t>(rewardItemlist.size(), 1)), 0.5f, 1.0f));
	// Each pass shows one cell more than the last, and only the newest, at count - 1, pops up. The
	// pause between them makes them come in a row.
	for (size_t count = 1; count <= rewardItemlist.size(); count++) {
		rewardItem.Show(grid->GetNode(), std::span(rewardItemlist).first(count),
		                [](GettingAssetItem& cell, const AssetInfoClass& reward) { cell.Init(reward, false); });
		Tween::Run(*rewardItem[count - 1].GetNode(), Tween::What::Scale, {0.3f, 0.3f, 1}, {1, 1, 1}, 0.25f,
		           Curve::Pop());
		co_await Seconds(pause);
	}
}

void DungeonInfoUI::Step() {
	if (IsShow())
		FollowBattle();
}

void DungeonInfoUI::FixedStep() {
	// The time spent in the chat does not count; afterwards the sum goes on from where it stood.
	if (!IsShow() || stopAutoClose || MainMenu::Instance().GetCurrentMenu() == eMainManu::ChatUI)
		return;
	// Whoever touches the screen wants to look.
	if (Game::Current().input.TouchCount() > 0 && GameMode::Current().opponents != eOpponents::Heroes) {
		// Against heroes a touch does not stop the clock. Elsewhere it stops for good until the
		// next Show, and the plain label replaces the one with the seconds.
		stopAutoClose = true;
		SetButton(Locale::Text("확인"));
		return;
	}
	// The label is renewed on every thirtieth frame only and rounds up: after 1.2 seconds it says
	// 4.
	sumTime += FrameTime();
	if (sumTime >= shownTime)
		DoExit();
	else if (FrameNumber() % 30 == 0)
		SetButton(Format("{0}({1})", Locale::Text("확인"), int32_t(std::ceil(shownTime - sumTime))));
}

void DungeonInfoUI::DoExit() {
	// Hide clears what IsShow reads, so a second call ends here and the mode is not left twice.
	if (!IsShow())
		return;
	Hide();
	if (ModeControl* const modes = GameFlow::Current().modes; modes && !manners.justShow)
		modes->Leave();
}

// -- pictures

static void ShowSample(int which) {
	// A defeat keeps the list empty. Appear then hides both the grid and the note about the
	// mailbox, although the sample sets mailed.
	std::vector<AssetInfoClass> rewards;
	if (which != int(eBattleResult::Lose)) {
		rewards = {{.assetType = eAssetType::Gold, .amount = 27'000},
		           {.assetType = eAssetType::Jewel, .amount = 3},
		           {.assetType = eAssetType::HonorPoint, .amount = 120}};
	}
	DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Warfare);
	DungeonInfoUI::Instance().Show(which == 0 ? eBattleResult::Lose : eBattleResult::Win, rewards, {.mailed = true});
}

static const bool won = Motifs::Add("DungeonInfoUI", &ShowSample, int(eBattleResult::Win));
static const bool lost = Motifs::Add("DungeonInfoUILose", &ShowSample, int(eBattleResult::Lose));

/*
 * Builds a battle with its land and interface for show, and opens windows over it by name. Build
 * has to come before Open, since it makes the "UI Root" and the "Windows" node with the
 * MessageBoxManager that Open hangs windows under. The screen follows the selected hero in each
 * step, and the sample window fills itself with fixed figures.
 */
#include "app/demo.h"

#include "battle/battle_state.h"
#include "battle/battle_timer.h"
#include "battle/screens/battle_overlay.h"
#include "battle/screens/hero_skill_ui.h"
#include "battle/screens/timer_ui.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "engine/window.h"
#include "flow/scenery.h"
#include "flow/system_popup.h"
#include "foundation/amount_text.h"
#include "foundation/templates.h"
#include "foundation/time.h"
#include "heroes/selected_hero.h"
#include "ui/asset_ui.h"
#include "ui/message_box_manager.h"

// The window of the demo: a list, tabs, bars and texts.
class DemoWindow : public Window {
public:
	void Made() override { Refresh(); }
	// Fixed samples that give each widget something to show. Read as seconds, 93,784 is 1 day, 2
	// hours, 3 minutes and 4 seconds, so no unit is zero.
	void Refresh() {
		amount->SetText(ExtensionMethods::ToAbbFormat(int64_t(48'215'300)));
		duration->SetText(Util::GetRemainTimeInfoText(93'784));
		progress->SetValue(0.62f);
	}
	// From 0.62 four clicks fill the bar, and the fifth starts again at 0.
	void OnClick_Summon() { progress->SetValue(progress->Value() >= 1 ? 0 : progress->Value() + 0.1f); }

	Ref<Label> amount;
	Ref<Label> duration;
	Ref<ProgressBar> progress;
	BIND(DemoWindow, amount, duration, progress)
	HANDLERS(DemoWindow, OnClick_Summon)
};

class DemoScreen : public Component {
public:
	void Step() override {
		// SetHero is called only when the selection changes. A selection that becomes empty counts
		// as a change too and passes null on.
		if (UserCharacterInfo* const hero = SelectedHero::Current().hero.Get(); hero != shown)
			skills->SetHero(shown = hero);
		skills->BattleUpdate();
	}
	void OnClick_Open() { Demo::Open("DemoWindow"); }

private:
	Ref<HeroSkillUI> skills;
	UserCharacterInfo* shown = nullptr;
	BIND(DemoScreen, skills)
	HANDLERS(DemoScreen, OnClick_Open)
};

static void ShowLand(eGameType gameType) {
	Scenery& scenery = Scenery::Instance();
	BGLayerManager& land = BGLayerManager::Instance();
	if (gameType == eGameType::Stage) {
		land.Init();
	} else {
		// Being wide wins over the type: a dungeon in walk mode gets background 10, otherwise 1,
		// and other battles get 3.
		const bool wide = BattleState::Current().IsWalkMode() || gameType == eGameType::GuildGoblinBattle;
		const int32_t background = wide ? 10 : gameType == eGameType::Dungeon ? 1 : 3;
		land.LoadBG(gameType, background, nullptr);
		land.SetBg(eBGMode::OtherBattle, background);
		if (wide) {
			land.GetNode()->SetPosition({0, 545});
			scenery.SetMainCameraSize(8);
			scenery.GetUnitCamera()->GetNode()->Parent()->SetPosition({0, -2.77f});
		}
	}
	scenery.ActiveRandomEnv();
}

void Demo::Build(const BattleSetup& battle) {
	Node* root = Game::Current().Root();
	GameState::Current().gameType = battle.gameType;
	GameState::Current().stageMode = battle.region;
	Node* screen = root->Child("UI Root");
	// A second Build finds the root again, so there is still one MessageBoxManager.
	if (!screen) {
		screen = root->AddChild("UI Root");
		screen->Add<ScreenRoot>();
		screen->layer = Layers::interface;
		screen->AddChild("Windows")->Add<MessageBoxManager>();
	}
	// As the first child it comes before "Windows" among the siblings.
	Layouts::Load("DemoScreen", screen)->SetSiblingIndex(0);
	ShowLand(battle.gameType);
	BattleOverlay::Instance();
	BattleRun::Start(battle);
	// Needs a first ally in the list, so it stands after the start of the battle.
	SelectedHero::Current().Select(UnitManager::Instance().allyList.front()->characterInfo.Get());
	if (BattleTimer::Current().IsRunning())
		TimerUI::Instance().SetShow(true);
	AssetUI::Instance().bar->AddAsset({eAssetType::Silver});
}

void Demo::Open(const std::string& window) {
	const std::optional<eMessageBoxType> type = EnumValue<eMessageBoxType>(window);
	// A name is tried as a message box with a sample, then as a system popup, then as a layout. A
	// box without a sample falls through to the later two.
	if (const WindowEntry* entry = type ? WindowEntry::Find(*type) : nullptr; entry && entry->sample) {
		entry->sample();
		return;
	}
	if (const std::optional<eSystemPopupType> popup = EnumValue<eSystemPopupType>(window)) {
		Node* screen = Game::Current().Root()->Child("UI Root");
		Layouts::Load("SystemPopup", screen)
		    ->Get<SystemPopup>()
		    ->Show({
		        .popup = *popup,
		        .startTime = Util::GetAddTime(3000),
		        .finishTime = Util::GetAddTime(9000),
		    });
		return;
	}
	if (!Layouts::Exists(window))
		throw std::invalid_argument("there is no window " + window);
	// A window that was loaded before is only made active again, so each layout hangs here once.
	Node* windows = MessageBoxManager::Instance().GetNode();
	if (Node* open = windows->Child(window))
		open->SetActive(true);
	else
		Util::SetLayer(Layouts::Load(window, windows), eLayerType::MessageBox);
}

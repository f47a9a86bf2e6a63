/*
 * Builds a battle with its main interface on the current game's root, and opens single windows
 * over it by name. Build connects the sample answers, sets the game state and makes the screen
 * nodes before land, battle and interface follow in that order. Open relies on the "UI Root" and
 * the message boxes that Build put there.
 */
#include "tools/sample_game.h"

#include "battle/battle_state.h"
#include "battle/battle_timer.h"
#include "battle/screens/battle_overlay.h"
#include "battle/screens/timer_ui.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/game_mode.h"
#include "data/my_player.h"
#include "data/sample_player.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "flow/scenery.h"
#include "flow/system_popup.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "foundation/time.h"
#include "mining/mines.h"
#include "mining/user_village_data.h"
#include "net/sample_answers.h"
#include "ui/default_ui_manager.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/ui_manager.h"

// Miners and refinery work beside the battle, as the course of the game lets them.
class VillageAtWork : public Component {
public:
	// The mines move on by the frame's time first, so that the village data is updated from where
	// they stand now.
	void Step() override {
		Mines& mines = Mine<Mines>();
		mines.Step(FrameTime());
		mines.Update();
		Mine<UserVillageData>().Update();
	}
};

static void ShowLand(eGameType gameType) {
	GameOption::Init();
	Scenery& scenery = Scenery::Instance();
	BGLayerManager& land = BGLayerManager::Instance();
	const GameMode& mode = GameMode::Of(gameType);
	if (mode.land == eLand::Region) {
		land.Init();
	} else {
		// Outside the regions a wide field takes 10 even when its land is a dungeon; another
		// dungeon takes 1 and the rest 3.
		const int32_t background = mode.wideField ? 10 : mode.land == eLand::Dungeon ? 1 : 3;
		land.LoadBG(mode.background == GameMode::noBackground ? eGameType::Dungeon : gameType, background, nullptr);
		land.SetBg(eBGMode::OtherBattle, background);
	}
	scenery.ResetEnvironment();
	scenery.ActiveRandomEnv();
}

static void ShowScreen() {
	// The sample values go in before the interface is initialised, so that it starts with them.
	// Without user data the screen is built with neither them nor the working village.
	if (UserData* const player = DataManager::Instance().userData.get()) {
		SamplePlayer::Fill(*player);
		Game::Current().Root()->AddChild("VillageAtWork")->Add<VillageAtWork>();
	}
	UIManager::Instance().Init();
	DefaultUIManager& screen = DefaultUIManager::Instance();
	screen.Init();
	const bool stages = GameState::Current().InStages();
	UIManager::Instance().ShowTopRightMenu(stages);
	if (GameMode::Current().wideField)
		screen.SetAllHide();
	else if (!stages)
		screen.SetShowDefaultUIMenu(eDefaultUIMenu::Warfare);
	GameFlow::Current().ShowSigns();
}

BattleRun& SampleGame::Build(const BattleSetup& battle) {
	Node* root = Game::Current().Root();
	SampleAnswers::Connect();
	GameFlow::Current().LetAllJoin();
	// Set before land, battle and interface are made, since ShowScreen asks this state whether it
	// is in the stages.
	GameState::Current().gameType = battle.gameType;
	GameState::Current().stageMode = battle.region;
	// A second Build finds the node and keeps it, so there is one ScreenRoot and one
	// MessageBoxManager.
	Node* screen = root->Child("UI Root");
	if (!screen) {
		screen = root->AddChild("UI Root");
		screen->Add<ScreenRoot>();
		screen->layer = Layers::interface;
		screen->AddChild("Windows")->Add<MessageBoxManager>();
	}
	ShowLand(battle.gameType);
	BattleOverlay::Instance();
	BattleRun& run = BattleRun::Start(battle);
	ShowScreen();
	if (BattleTimer::Current().IsRunning())
		TimerUI::Instance().SetShow(true);
	return run;
}

void SampleGame::Open(const std::string& window) {
	// The first match wins: a motif, then a system popup, then a layout. A motif thus hides a
	// layout of the same name.
	for (const Motif& motif : Motifs::All())
		if (motif.name == window) {
			motif.show(motif.which);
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
	// A window that was loaded before is only switched on again, so opening it twice makes no
	// second copy.
	Node* windows = MessageBoxManager::Instance().GetNode();
	if (Node* open = windows->Child(window))
		open->SetActive(true);
	else
		Util::SetLayer(Layouts::Load(window, windows), eLayerType::MessageBox);
}

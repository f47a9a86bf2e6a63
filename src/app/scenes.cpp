/*
 * Builds the node trees of the game's scenes and makes the scenes known by name. BuildGame creates
 * the managers, lets them join the current GameFlow, wires the system popup and loads the start
 * manager last. The variant for a new player builds the same scene and then changes the steps of
 * that flow, so that the player's data is made on the spot. Scenes::Start opens the loading scene,
 * while StartWithNewPlayer goes straight to the game.
 */
#include "app/scenes.h"

#include "app/demo.h"
#include "battle/screens/pvp_buffs.h"
#include "battle/stage_jewels.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "flow/game_manager.h"
#include "flow/loading_manager.h"
#include "flow/platform_services.h"
#include "flow/scenery.h"
#include "flow/start_manager.h"
#include "flow/system_popup.h"
#include "foundation/game_option.h"
#include "guide/repect_mission_manager.h"
#include "guild/user_guild_data.h"
#include "mining/black_smith_manager.h"
#include "mining/user_village_data.h"
#include "modes/common_data.h"
#include "modes/offline_battle_manager.h"
#include "modes/screens/offline_notice.h"
#include "modes/ticket_manager.h"
#include "net/signals.h"
#include "net/system_popup_manager.h"
#include "net/www_manager.h"
#include "rebirth/rebirth_upgrades.h"
#include "shop/attendance_manager.h"
#include "shop/buff_manager.h"
#include "shop/special_shop_manager.h"
#include "ui/alarms.h"
#include "ui/default_ui_manager.h"
#include "ui/device_manager.h"
#include "ui/message_box_manager.h"
#include "ui/power_saving.h"
#include "ui/sound_manager.h"

namespace {

Node* MakeInterface() {
	Node* interface = Game::Current().Root()->AddChild("UI Root");
	interface->Add<ScreenRoot>();
	interface->layer = Layers::interface;
	return interface;
}

void BuildStart() {
	Layouts::Load("Loading", MakeInterface());
}

// The managers join the flow before StartManager and GameManager come up at the end. A manager
// that takes part in the flow belongs among the Join calls, ahead of those two.
void BuildGame() {
	Node* interface = MakeInterface();
	interface->AddChild("Windows")->Add<MessageBoxManager>();
	WWWManager::Instance();
	SystemPopupManager::Instance();
	GameFlow& flow = GameFlow::Current();
	SoundManager::Join(flow);
	DeviceManager::Join(flow);
	DefaultUIManager::Join(flow);
	ToDoAlarmManager::Join(flow);
	SystemUtil::Join(flow);
	LoadingManager::Join(flow);
	Scenery::Join(flow);
	StageJewelManager::Join(flow);
	PvPBuffs::Join(flow);
	CommonData::Join(flow);
	UserGuildData::Join(flow);
	ShoesManager::Join(flow);
	RebirthGodManager::Join(flow);
	RepectMissionManager::Join(flow);
	UserVillageData::Join(flow);
	BlackSmithManager::Join(flow);
	OfflineBattleManager::Join(flow);
	OfflineNotice::Listen();
	BuffManager::Join(flow);
	AttendanceManager::Join(flow);
	SpecialShopManager::Join(flow);
	TicketManager::Join(flow);
	GameServiceManager::Instance().Init();
	iOSManager::Instance().Init();
	GameOption::Init();
	DeviceManager::Instance(); // the back key works from the title on

	SystemPopup* popup = Layouts::Load("SystemPopup", interface)->Get<SystemPopup>();
	// The signals run both ways: the link's signals show and hide the popup, and the popup's own
	// signals report back that it was closed, has to return or that the player wants another try.
	LinkSignals& link = LinkSignals::Current();
	link.popupShown.Connect(popup, &SystemPopup::Show);
	link.popupClosed.Connect(popup, &SystemPopup::Hide);
	SyncToServer::Listen(popup);
	SystemMessage::Instance();
	popup->closed.Connect(popup, [] { SystemPopupManager::Instance().Close(); });
	popup->cameBack.Connect(popup, [](const SystemPopupInfo& info) { SystemPopupManager::Instance().ShowPopup(info); });
	popup->retry.Connect(popup, [] { StartManager::Instance().RetryToConnect(); });

	Layouts::Load("StartManager", interface);
	GameManager::Instance();
}

// Takes the places of those who would ask the server.
class NewPlayer : public Component {
public:
	// Changes the flow before DoStart sets it going. "Player" is first left out with the other
	// steps and then filled again with a function that creates empty user data, so these two calls
	// must keep their order.
	void Made() override {
		GameFlow& flow = GameFlow::Current();
		for (const char* step : {"Network", "SignIn", "ServerTime", "Player", "Save"})
			flow.start.Leave(step);
		flow.firstStage.Leave("CheckMailManager");
		flow.start.Fill("Player", [] { DataManager::Instance().userData = std::make_unique<UserData>(); });
		GameManager::Instance().DoStart();
	}
};

void BuildGameOfNewPlayer() {
	// Has to come first: NewPlayer alters steps of the flow that BuildGame has set up, and starts
	// the GameManager.
	BuildGame();
	Game::Current().Root()->AddChild("New Player")->Add<NewPlayer>();
}

} // namespace

void Scenes::Start() {
	Game& game = Game::Current();
	game.AddScene("Start", &BuildStart);
	game.AddScene("Game", &BuildGame);
	game.LoadScene("Start");
}

void Scenes::StartWithNewPlayer() {
	Game& game = Game::Current();
	// Registered under the usual name "Game", so whoever loads that scene by name gets the
	// variant.
	game.AddScene("Game", &BuildGameOfNewPlayer);
	game.LoadScene("Game");
}

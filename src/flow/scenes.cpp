/*
 * Builds the node trees of the scenes, each by a function that is registered under a name. The
 * builder of the game first brings up the managers and lets the features join the flow, then wires
 * the popup by signals, and only then loads the title, so that the popup already listens when the
 * start begins. A start with a new player uses the same builder and adds a component that replaces
 * the steps which need the server.
 */
#include "flow/scenes.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "flow/game_manager.h"
#include "flow/platform_services.h"
#include "flow/start_manager.h"
#include "flow/system_popup.h"
#include "foundation/game_option.h"
#include "net/signals.h"
#include "net/system_popup_manager.h"
#include "net/www_manager.h"
#include "ui/device_manager.h"
#include "ui/message_box_manager.h"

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

void BuildGame() {
	Node* interface = MakeInterface();
	interface->AddChild("Windows")->Add<MessageBoxManager>();
	WWWManager::Instance();
	SystemPopupManager::Instance();
	// Has to run before NewPlayer is added: that component leaves out and refills steps of the
	// flow which are put in here.
	GameFlow::Current().LetAllJoin();
	GameServiceManager::Instance().Init();
	iOSManager::Instance().Init();
	GameOption::Init();
	DeviceManager::Instance(); // the back key works from the title on

	SystemPopup* popup = Layouts::Load("SystemPopup", interface)->Get<SystemPopup>();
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
	explicit NewPlayer(bool guided) : guided(guided) {}

	void Made() override {
		GameFlow& flow = GameFlow::Current();
		for (const char* step : {"Network", "SignIn", "ServerTime", "Player", "Save"})
			flow.start.Leave(step);
		flow.firstStage.Leave("CheckMailManager");
		flow.battle.Leave("ChatManager");
		flow.greetings.Leave("AttendanceReward"); // whose gift comes by mail
		if (!guided)
			flow.start.Leave("MissionManager");
		// The step was left out above and is filled anew, so the game starts on an empty UserData.
		// All changes to the steps come before DoStart, which sets them going.
		flow.start.Fill("Player", [] { DataManager::Instance().userData = std::make_unique<UserData>(); });
		GameManager::Instance().DoStart();
	}

private:
	const bool guided;
};

// The choice is a template argument because AddScene is given plain functions without parameters,
// which could not carry it otherwise.
template<bool guided>
void BuildGameOfNewPlayer() {
	BuildGame();
	Game::Current().Root()->AddChild("New Player")->Add<NewPlayer>(guided);
}

} // namespace

void Scenes::Start() {
	Game& game = Game::Current();
	game.AddScene("Start", &BuildStart);
	game.AddScene("Game", &BuildGame);
	game.LoadScene("Start");
}

void Scenes::StartWithNewPlayer(bool guided) {
	Game& game = Game::Current();
	game.AddScene("Game", guided ? &BuildGameOfNewPlayer<true> : &BuildGameOfNewPlayer<false>);
	game.LoadScene("Game");
}

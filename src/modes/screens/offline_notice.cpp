#include "data/data_manager.h"
#include "data/game_flow.h"
#include "foundation/locale.h"
#include "modes/offline_battle_manager.h"
#include "ui/toast.h"

// Tells the player that the reward of an absence waits for the network.
static const bool joins = GameFlow::Add("OfflineNotice", [](GameFlow& flow) {
	DataManager& data = DataManager::Instance();
	flow.inited.Connect(&data, [&data] {
		OfflineBattleManager& manager = data.userData->Get<OfflineBattleManager>();
		manager.networkMissed.Connect(&manager, [] {
			Toast::Instance().Show(eToastType::CenterMessage,
			                       Locale::Text("인터넷이 연결되어있지 않아 오프라인 보상을 받을 수 없습니다."));
		});
	});
});

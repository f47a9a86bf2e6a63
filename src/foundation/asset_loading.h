#pragma once

#include "foundation/enum.h"

#include <functional>
#include <memory>
#include <string>

class Object;
struct AssetLoad;

// Groups of assets that are loaded together.
ENUM(eAddressableLabel, Default, StageForest, StageDesert, StageIceKingdom, StageHell, StageDark, StageHeaven,
     DungeonSwamp, DungeonDragonLair, DungeonHell, PvP, Smithy, OldBG, Mine, Start, Village, Title, AdventureUI,
     AdventureBG1, AdventureBG2, AdventureBG3, AdventureBG4, AdventureBG5, GoldDungeon)

namespace Util {

// What became of a load: the key of the asset, or nothing.
struct ResultWrapper {
	bool isError = false;
	std::string res{};
};

// Calls back when the asset can be shown; at once when it was loaded before. A request for a key that is still loading
// gets no callback: who must hear of every load asks `Assets` directly. The callback is skipped once its owner is gone.
void LoadAddressableResource(const std::string& name, Object* owner,
                             std::function<void(const ResultWrapper&)> onLoaded);

std::shared_ptr<const AssetLoad> LoadAllAssetsByLabel(eAddressableLabel label);

} // namespace Util

#pragma once

#include "foundation/enum.h"

#include <optional>
#include <string>

struct MissionInfo;

// What the guide says, in her order.
ENUM(eGuideStep, Welcome, ProductSoulItem1, ProductSoulItem1Complete1, ProductSoulItem1Complete2, SummoningMiner,
     SummoningMinerComplete, PlacingMiner1, PlacingMiner2, PlacingMiner3, PlacingMinerComplete, RefiningOre1,
     RefiningOre2, RefiningOreComplete, ProductSoulItem2, ProductSoulItem2Complete, StageClear1, StageClear1Complete,
     QuestOpen1, QuestOpen2, QuestOpenComplete, HeroLevelUp1, HeroLevelUp2, HeroLevelUp3, HeroLevelUpComplete1,
     HeroLevelUpComplete2, HeroLevelUpComplete3, StageClear2, Max)

namespace Util {

// Where she begins with a mission, or with its end. The later missions need no words. A player who asks is not welcomed
// again.
std::optional<eGuideStep> GetGuideStep(const MissionInfo& mission, bool callByTouch);
// What follows at once.
std::optional<eGuideStep> GetNextGuideStep(eGuideStep step);
std::string GetGuideText(eGuideStep step);

} // namespace Util

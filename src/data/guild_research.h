#pragma once

#include "foundation/enum.h"

#include <cstdint>

// What the master researches for all members.
ENUM(eMasterResearchType, StoreFreeGoldAmountIncrease, AutoExtractNeedGoldDecrease, AutoLevelUpNeedJewelDecrease,
     StageGoldIncrease, Game3xSpeedDurationIncrease, MagicItemChangeB, MagicItemChangeA)

// What a member researches for the own team.
ENUM(eUserResearchType, StageDefence, StageMDefence, StageVitality, StageAttack, DungeonDefence, DungeonMDefence,
     DungeonVitality, DungeonAttack)

// What the research of the player's guild adds. The guild's part of the player implements it; who has none gets
// nothing:
//
//     if (const GuildResearch* guild = player.Find<GuildResearch>())
class GuildResearch {
public:
	virtual float GetMasterEffectValue(eMasterResearchType type) const = 0; // a fraction
	virtual int32_t GetUserResearchValue(eUserResearchType type) const = 0; // in per cent

protected:
	~GuildResearch() = default;
};

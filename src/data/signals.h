#pragma once

#include "data/asset_record.h"
#include "engine/signal.h"
#include "foundation/game_kinds.h"

#include <cstdint>

enum class eItemID : int32_t;
enum class eItemQuality : int32_t;
enum class eUnitID : int32_t;
class ItemInfo;
struct MailInfoClass;

// What the daily and weekly quests count.
ENUM(eQuestID, KillEnemy, KillDragon, StageClear, PvPNormal, PvPSeason, ClearDungeon1, ClearDungeon2, ClearDungeon3,
     VillageRefiningOre, VillageProductingItem, AllSilverQuestOpen, HeroSilverLevelUp, HeroSilverLevelUpToMax, Rebirth,
     HeroReinforceLevelUp, HeroSkillLevelUp, SummonHeroCard, PromotionHero, SummonMinerCard, PromotionMiner,
     ArtifactMapBattle, ArtifactLevelUp, Max)

// What the repeat missions count.
ENUM(eRepectMission, SmithySoulItem, SilverLevelUp, HeroReinforce, EquipmentReinforce, Rebirth, HeroPromote,
     EquipmentPromote, Max)

struct AssetChange {
	eAssetType type;
	int64_t before;
	int64_t change;     // as asked for, also where the amount met its limit
	int64_t plusAmount; // the bonus in it
};

// Of all pieces of a kind and quality in the bag.
struct ItemAmountChange {
	eItemID itemID;
	eItemQuality quality;
	int64_t before;
	int64_t change;
};

struct StageCleared {
	eStageMode region;
	int32_t stage;
	int32_t oldCurrentMax; // of the region, before this clear
	int32_t oldRealMax;
};

// By gear the maximum of a fighting unit follows the stamina; a level heals it and leaves the maximum alone.
ENUM(eStaminaChange, Gear, Level)

struct StaminaChange {
	eUnitID hero;
	eStaminaChange reason;
	int64_t before;
	int64_t now;
};

// What happens to the local player's model, for all that show it, count it or act on it. Rules raise these instead of
// knowing who listens.
struct PlayerSignals {
	static PlayerSignals& Current();

	Signal<const AssetChange&> assetChanged;

	// -- The bag. Two equal items are still two, so each is named by itself. One that was removed ends after the call.

	Signal<const ItemInfo&> itemAdded;
	Signal<const ItemInfo&> itemChanged;
	Signal<const ItemInfo&> itemRemoved;
	Signal<> itemsSorted;
	Signal<const ItemAmountChange&> itemAmountChanged;
	Signal<> bagFull;
	Signal<const AssetInfoClass&> itemDropped; // by a monster of the stage, and the player has it
	Signal<> dropLost;                         // for want of room in the bag

	Signal<const MailInfoClass&> mailArrived;
	Signal<> rewardMailed; // it did not fit into the bag, and the rest waits in the mailbox

	// Whether the player asked for the save: then the player sees it run and end.
	Signal<bool> saveBegun;
	Signal<bool> saveDone;
	Signal<bool, bool> saveFailed; // and whether the player has to hear of it

	Signal<const StageCleared&> stageCleared;
	Signal<const StaminaChange&> heroStaminaChanged;
	Signal<eUnitID, int32_t, int32_t> soulCeilingRaised; // hero, `eSoulItemEquipSlotType`, `eVillageItemQuality`
	Signal<int32_t> teamApplied;                         // the formation
	Signal<eUnitID> headHeroChanged;                     // who represents the player
	Signal<> identityChanged;                            // nickname, portrait or flag
	Signal<> artifactsChanged;                           // bought, placed or raised
	Signal<> runesChanged;

	Signal<eQuestID, int32_t> questCounted; // by so many
	Signal<eRepectMission, int32_t> missionCounted;
};

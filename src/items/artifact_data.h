#pragma once

#include "data/item_kinds.h"
#include "data/stats.h"
#include "data/unit_kinds.h"
#include "items/item_id.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

// What artifacts do. The first seven are sold, exploration gives the others.
// clang-format off
ENUM(eArtifactAbilityType,
	None, HPRecoveryWhenStageClear, DeadHeroHPRecoveryWhenStageClear, QuestRewardIncrease, QuestOpenCostDecrease,
		SilverDropRateIncrease, StageJump, GoldenFishingNeedle,
	TigerBadge, GoldenPickaxe, DragonScale, SkullJuice, DeepSeaPearl, PoseidonNet, WizardBag, AncientVinegar,
		GiantSword, VoodooMask, HeroArrowhead, BoneFlute, PhoenixFeather, GuardianShield, GhostMushroom, HeroStew,
		DeadOrb, FairyTear, EmeraldSpiritAmulet, WolfColdHeart, AdventurerBurningMeat, LavaCrystalFortune, StormOrb,
		EternalGoldenGrail, AbundanceRing, TreasureHunterCompass, DesertPhantomCloak, HeavenlyFlavoredGrilledFish,
		GodsTreasureChest, FortuneRoastedChicken, GoldenThreadSpiderQueen, WingsBurningSoul, DemonOrnament,
		DestinyHammer, AbyssAnchor, CelestialBracelet, SealstoneBlackMagic, FruitGreed,
	Max)
// clang-format on

// The kinds of artifacts. Those from exploration have numbers by rule, above `LagacyMax`: each ability has a block,
// with one job after the other, and of each job those with three stars, two and one. The numbers stand in saves.
ENUM(eArtifactType, AncientScroll, ReviveBook, PiggyBank, RuneScroll, SilverDrop, StageJump, GoldenFishingNeedle,
     LagacyMax = 20, Max = 1654)

ENUM(eArtifactItemType, Normal, Exploration)
// Where the effect holds. An exclusive one is not about battles.
ENUM(eArtifactApplyType, Exclusive, All, Stage, PvP, StageDragonBoss)

// What all artifacts of one kind have in common.
struct ArtifactRow {
	struct Material {
		eItemID itemID = eItemID::None;
		eItemQuality itemQuality = eItemQuality::C;
	};

	eArtifactType artifactType;
	eArtifactAbilityType abilityType;
	eArtifactItemType artifactItemType = eArtifactItemType::Normal;
	eArtifactApplyType artifactApplyType = eArtifactApplyType::Exclusive;
	eItemQuality itemQuality = eItemQuality::C; // from B to S for one to three stars; the others have no stars
	std::optional<eUnitJob> needJob{};          // `Max` for any job; none of those that are sold
	eStatType statType = eStatType::Max;        // `Max` for none
	int32_t areaLevel = 0, spotLevel = 0;       // where exploration finds it
	int32_t purchaseAmount = 0;                 // jewels

	// The effect at level 1, with each further level, and at the last one, where 0 means no exception. 0.05 is 5 %.
	float baseFactor, increaseFactor, lastValue = 0;
	int32_t maxLevel;

	int32_t increaseNeedAmountForUpgradeFactor;
	std::array<Material, 3> itemForUpgrade{}; // the same amount of each that is named
	std::string_view icon;
	std::string_view atlas;

	bool IsExploration() const { return artifactItemType == eArtifactItemType::Exploration; }
	int32_t GetStarCount() const { return int32_t(itemQuality); }
};

// The table of all artifacts that can exist. It needs no set-up and never changes.
namespace ArtifactData {

// In the order of their numbers.
std::span<const ArtifactRow> GetList();
// Nothing when there is no such artifact.
const ArtifactRow* FindRow(eArtifactType artifactType);

} // namespace ArtifactData

namespace Util {

// Whether each job has its own artifacts with the ability, which work on heroes of that job alone.
bool IsRandomClassItem(eArtifactAbilityType ability);

} // namespace Util

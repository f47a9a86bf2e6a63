#pragma once

#include "foundation/enum.h"

#include <cstdint>

// The kinds of items. Runes and the gems for sockets have numbers by rule, between those named here: runes 2000 to
// 2567, gems 3000 to 4168. The numbers stand in saves, so that nothing ever moves.
// clang-format off
ENUM(eItemID,
	None, Dagger, DaggerBoss, DaggerRaid, Sword, SwordBoss, SwordRaid, Bow, BowBoss, BowRaid, Gun, GunBoss, GunRaid,
		Staff, StaffBoss, StaffRaid, Harp, HarpBoss, HarpRaid,
	ClothHat, LeatherHat, ChainHat, PlateHat,
	WeaponMax = 50, ClothArmor, LeatherArmor, ChainArmor, PlateArmor, ClothPants, LeatherPants, ChainPants,
		PlatePants, ClothShoes, LeatherShoes, ChainShoes, PlateShoes, ClothGlove, LeatherGlove, ChainGlove, PlateGlove,
	DungeonClothHat, DungeonLeatherHat, DungeonChainHat, DungeonPlateHat, DungeonClothArmor, DungeonLeatherArmor,
		DungeonChainArmor, DungeonPlateArmor, DungeonClothPants, DungeonLeatherPants, DungeonChainPants,
		DungeonPlatePants, DungeonClothShoes, DungeonLeatherShoes, DungeonChainShoes, DungeonPlateShoes,
		DungeonClothGlove, DungeonLeatherGlove, DungeonChainGlove, DungeonPlateGlove,
	RaidClothHat, RaidLeatherHat, RaidChainHat, RaidPlateHat, RaidClothArmor, RaidLeatherArmor, RaidChainArmor,
		RaidPlateArmor, RaidClothPants, RaidLeatherPants, RaidChainPants, RaidPlatePants, RaidClothShoes,
		RaidLeatherShoes, RaidChainShoes, RaidPlateShoes, RaidClothGlove, RaidLeatherGlove, RaidChainGlove,
		RaidPlateGlove,
	ArmorMax = 200, NecklaceMage, NecklaceHunter, NecklaceDealer, NecklaceTanker, TrinketMage, TrinketHunter,
		TrinketDealer, TrinketTanker, RingMage, RingHunter, RingDealer, RingTanker,
	AccessoryMax = 250, FairyStone, AngleWing, OblivionBead, NicknameChangeScroll, Essence, Metal, Fabric, Panel,
		Powder, PromotionStone, StrangeEgg, MagicFlower, AncientStone, DragonTeeth, DragonWing, DragonHeart,
		EvilEssence, BlackBlood, SpritDead, CrimsonJewel, AbyssJewel, LightJewel, EmeraldJewel, SolarJewel, FrostJewel,
	PortionAttackStamina = 4158, PortionDefence, PortionCriticalTough, PortionHasteCriticalDamage,
		PortionCooltimeHit, RarePortionAttackStamina, RarePortionDefence, RarePortionCriticalTough,
		RarePortionHasteCriticalDamage, RarePortionCooltimeHit,
	Flower1, Flower2, Flower3, Flower4, Flower5, Lumber1, Lumber2, Lumber3, JewelPiece, Ore1, Ore2, Ore3, Ore4,
		Ore5,
	ReinforcedMetal, ReinforcedFabric, ReinforcedPanel, ReinforcedPowder, ReinforcedJewelPiece,
		ReinforceTransferTicket, ReturnTicket, MagicFish, DragonsEye, GhostBead, MagicPowder, SmudgedCrystal,
		PurifiedCrystal, IceCrystal, BrilliantIceCrystal, MagicStone,
	MagicScrollSplash, MagicScrollFrozen, MagicScrollPiercing, MagicScrollSplash2, MagicScrollFrozen2,
		MagicScrollPiercing2, MagicScrollSplash3, MagicScrollFrozen3, MagicScrollPiercing3,
	LivingFire, AncientIce, FruitOfLife, DemonCrystal, DarkStone, AncientParchment, SeraphimNecklace,
		DarksightTrinket, VenomRing,
	TalisMan1Aqua = 11000, TalisMan1Red, TalisMan1Green, TalisMan1Purple, TalisMan2Aqua, TalisMan2Red,
		TalisMan2Green, TalisMan2Purple, TalisMan3Aqua, TalisMan3Red, TalisMan3Green, TalisMan3Purple, TalisMan4Aqua,
		TalisMan4Red, TalisMan4Green, TalisMan4Purple, TalisManRandom, Max)
// clang-format on

#pragma once

#include "foundation/enum.h"

#include <cstdint>

// What items, and the definitions of all of them, are sorted by.
ENUM(eItemType, Rune, Equipment, Material, Consumeable, Artifact, Jewel, Talisman)
ENUM(eItemQuality, C, B, A, S, Max)
ENUM(eEquipmentType, None, Weapon, Helmet, Armor, Pants, Boots, Glove, Necklace, Trinket, Ring)
ENUM(eEquipmentCategoryType, Weapon, Armor, Accessory)
// The places for equipment on a hero.
ENUM(eEquipSlotType, Weapon, Helmet, Armor, Pants, Boots, Glove, Necklace, Trinket, Ring1, Ring2, Max)
ENUM(eConsumeType, None, SpecialConsumeItem, Portion, MagicScroll)
ENUM(eLootWhere, All, WorldMapDungeon, Raid)

ENUM(eStatValueType, Long, Float)
ENUM(eStatValueCalcType, Value, Percentage)
ENUM(eItemStatCompareResultType, Upper, Same, Lower)
ENUM(eTalismanStatType, NormalStat, Skill, Reinforce)
ENUM(eItemTypeForAuction, Jewel = 1, TalismanAqua, TalismanGreen, TalismanPurple, TalismanRed)

// What a magic scroll gives to a weapon.
ENUM(eItemAbility, None, Splash, Frozen, Piercing, Splash2, Frozen2, Piercing2, Splash3, Frozen3, Piercing3)

// What raid items and talismans can do. Start, End and Max bound a block and are no abilities. The numbers stand in
// saves.
// clang-format off
ENUM(eItemSpecialAbility,
	None, AllSkillLevelIncrease, HPRecoveryWhenDamaged, StaminaRateIncrease, PhysicsDefenceRateIncrease,
		MagicDefenceRateIncrease, EvadeRateIncrease, ResistRateIncrease, HitRateIncrease, ToughRateIncrease,
		PhysicsDamageReduceRateIncrease, MagicDamageReduceRateIncrease, IgnoreTargetArmor, HPRecoveryWhenAttack,
		AttackRateIncrease, CriticalRateIncrease, IncreaseGold,
	TalismanStatStart = 1000,
	TalismanPlusStatStart, PlusAttack, PlusHP, PlusPDefence, PlusMDefence, TalismanPlusStatEnd,
	TalismanIncreaseStatStart, IncreaseAttack, IncreaseHP, IncreasePDefence, IncreaseMDefence, IncreaseResist,
		IncreaseEvade, IncreaseCritical, IncreaseHaste, IncreaseCooltime, IncreaseCriticalDamage, IncreaseHitrate,
		IncreaseTough, IncreasePDamageReduce, IncreaseMDamageReduce, TalismanIncreaseStatEnd,
	WarriorTankerSkillStart, WarriorTankerSkill1, WarriorTankerSkill2, WarriorTankerSkill3, WarriorTankerSkill4,
		WarriorTankerSkill5, WarriorTankerAllSkill, WarriorTankerSkillEnd,
	KnightSkillStart, KnightSkill1, KnightSkill2, KnightSkill3, KnightSkill4, KnightSkill5, KnightAllSkill,
		KnightSkillEnd,
	WarriorDelaerSkillStart, WarriorDelaerSkill1, WarriorDelaerSkill2, WarriorDelaerSkill3, WarriorDelaerSkill4,
		WarriorDelaerSkill5, WarriorDelaerAllSkill, WarriorDelaerSkillEnd,
	AssassinSkillStart, AssassinSkill1, AssassinSkill2, AssassinSkill3, AssassinSkill4, AssassinSkill5,
		AssassinAllSkill, AssassinSkillEnd,
	BufferSkillStart, BufferSkill1, BufferSkill2, BufferSkill3, BufferSkill4, BufferSkill5, BufferAllSkill,
		BufferSkillEnd,
	MageSkillStart, MageSkill1, MageSkill2, MageSkill3, MageSkill4, MageSkill5, MageAllSkill, MageSkillEnd,
	HealerSkillStart, HealerSkill1, HealerSkill2, HealerSkill3, HealerSkill4, HealerSkill5, HealerAllSkill,
		HealerSkillEnd,
	DarkMageSkillStart, DarkMageSkill1, DarkMageSkill2, DarkMageSkill3, DarkMageSkill4, DarkMageSkill5,
		DarkMageAllSkill, DarkMageSkillEnd,
	ArcherSkillStart, ArcherSkill1, ArcherSkill2, ArcherSkill3, ArcherSkill4, ArcherSkill5, ArcherAllSkill,
		ArcherSkillEnd,
	BardSkillStart, BardSkill1, BardSkill2, BardSkill3, BardSkill4, BardSkill5, BardAllSkill, BardSkillEnd,
	PaladinSkillStart, PaladinSkill1, PaladinSkill2, PaladinSkill3, PaladinSkill4, PaladinSkill5, PaladinAllSkill,
		PaladinSkillEnd,
	GunnerSkillStart, GunnerSkill1, GunnerSkill2, GunnerSkill3, GunnerSkill4, GunnerSkill5, GunnerAllSkill,
		GunnerSkillEnd,
	HeroSkillMax = 2000, AllSkillLevel,
	TalismanPlusReinforceLevelStart, ReinforceWeapon, ReinforceHelmet, ReinforceArmor, ReinforcePants,
		ReinforceBoots, ReinforceGlove, ReinforceAll, TalismanPlusReinforceLevelEnd,
	TalismanStatEnd)
// clang-format on

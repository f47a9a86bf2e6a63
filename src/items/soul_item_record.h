#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"

#include <array>
#include <cstdint>
#include <optional>

ENUM(eSoulItemID, None, Sword, Helmet, Armor, Shield, Shoes, Glove, Necklace, Ring, Trinket)
ENUM(eSoulItemEquipmentType, None, Weapon, Shield, Helmet, Armor, Glove, Boots, Necklace, Trinket, Ring)
ENUM(eSoulItemEquipSlotType, Weapon, Shield, Helmet, Armor, Glove, Boots, Necklace, Trinket, Ring1, Ring2, Max)
ENUM(eVillageItemQuality, C, B, A, E, L, M, G, Max)

// Id, grade and level: all other values of a soul item follow from these and its slot.
struct I2 {
	std::array<int32_t, 3> a{};
	FIELDS(I2, AsBi(a))
};

struct SoulItemInfoClass {
	I2 i2;
	FIELDS(SoulItemInfoClass, i2)
};

// One of a hero's slots for soul items.
struct HeroSoulItemInfoClass {
	std::optional<SoulItemInfoClass> item;
	std::array<int32_t, 6> maxLevel{1, 1, 1, 1, 1, 1}; // by grade; the smithy forges around it
	FIELDS(HeroSoulItemInfoClass, item, AsBi(maxLevel))
};

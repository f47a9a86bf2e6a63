#pragma once

#include "data/skill_record.h"
#include "data/unit_kinds.h"
#include "items/item_record.h"
#include "items/soul_item_record.h"
#include "items/talisman_slots.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// The teams that a player keeps. The last one holds the resource island.
ENUM(eFormation, All, Stage, PvP, Island)

// How far a hero has come and where it stands.
struct HeroState {
	eUnitID unitID{};
	int32_t grade = 1;             // the promotions, 1 to 35
	int32_t reinforceMaxLevel = 1; // steps of the cap
	int32_t reinforceLevel = 0;
	int32_t silverMaxLevel = 1;
	int32_t silverLevel = 1;
	int32_t purchased = 0;                   // 0 or 1; a card of the hero makes it owned as well
	std::array<eUnitPosition, 4> position{}; // by `eFormation`
	int32_t activeSlotIndex = 0;             // 0: the first set of equipment and talismans is worn, else the second
	std::array<std::array<eTalismanColorType, 6>, 2> talismanSlots{};
	std::array<HeroSoulItemInfoClass, 10> soulItemList; // by `eSoulItemEquipSlotType`
	int32_t getSoulItemCount = 0;                       // the soul items that were forged for it
	float totalAbsorbRate = 0;                          // what it takes over from lower heroes of its job
};

// One hero, as saves and the server hold it.
struct UserCharacterInfoClass : HeroState {
	std::array<std::array<std::optional<ItemInfoClass>, 10>, 2> characterItemList; // two sets, by `eEquipSlotType`
	std::array<std::array<std::optional<ItemInfoClass>, 6>, 2> talismanItemList;
	std::vector<SkillDataClass> skillDataList;
	FIELDS(UserCharacterInfoClass, unitID, AsBi(grade), AsBi(reinforceMaxLevel), AsBi(reinforceLevel),
	       AsBi(silverMaxLevel), AsBi(silverLevel), AsBi(purchased), position[0], position[1], position[2],
	       characterItemList[0], skillDataList, activeSlotIndex, characterItemList[1], position[3], talismanItemList[0],
	       talismanItemList[1], talismanSlots[0], talismanSlots[1], soulItemList, JsonOnly(AsBi(getSoulItemCount)),
	       totalAbsorbRate)
};

// The player chose another hero to stand for them in the guild.
struct RequestChangeRepresentationHeroClass {
	std::string userID;
	int32_t heroSlot = 0;
	eUnitID heroUnitID{};
	FIELDS(RequestChangeRepresentationHeroClass, userID, heroSlot, heroUnitID)
};

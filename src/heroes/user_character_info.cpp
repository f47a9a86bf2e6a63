/*
 * Ties what is fixed about a hero to what a save can change. The constructor derives job, tier,
 * base stats and skills from the unit id, and FromRecord then lays a checked record over them.
 * Repair comes after that, because it draws on the owner and can hand items back to him. ToRecord
 * is the way back and also returns the items that FromRecord could not build, so that loading and
 * saving does not lose them.
 */
#include "heroes/user_character_info.h"

#include "data/rewards.h"
#include "data/unit_names.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/locale.h"
#include "heroes/card_data.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"
#include "items/item_rewards.h"
#include "items/random_items.h"
#include "items/soul_item_info.h"
#include "items/user_inventory_data.h"

#include <algorithm>

namespace {

// Indexed by eUnitJob, so the names have to stay in the order of the enum.
constexpr std::string_view heroNames[] = {"지크",       "키프트", "듀인",   "제니스", "바트", "실리",
                                          "테르스미스", "라라",   "멜라임", "레나",   "레오", "스타인"};

// A group of heroes begins every 30 ids with its marker.
eCardQuality QualityOf(eUnitID unitID) {
	// Within a group, id 31 gives 31 % 30 - 1 = 0 and id 33 gives 2. The marker itself, id 30,
	// would give -1 and is held at 0, and ids past the last tier are held at G.
	return eCardQuality(std::clamp(int32_t(unitID) % 30 - 1, 0, int32_t(eCardQuality::G)));
}

// What a save or another player's client says, held to what a hero can be.
HeroState Checked(HeroState state) {
	// Levels may reach 100 for each possible step, 10,000,000 in all, which is far inside int32_t.
	// These are only outer bounds; Repair lowers the levels to the caps of this hero.
	constexpr int32_t mostSteps = 100'000, mostLevels = 100 * mostSteps;
	state.grade = std::clamp(state.grade, 1, 35);
	state.reinforceMaxLevel = std::clamp(state.reinforceMaxLevel, 1, mostSteps);
	state.reinforceLevel = std::clamp(state.reinforceLevel, 0, mostLevels);
	state.silverMaxLevel = std::clamp(state.silverMaxLevel, 1, mostSteps);
	state.silverLevel = std::clamp(state.silverLevel, 1, mostLevels);
	state.purchased = state.purchased != 0;
	// This picks one of two sets without a further check, so it has to be 0 or 1. A saved 7
	// becomes 1.
	state.activeSlotIndex = state.activeSlotIndex != 0;
	state.getSoulItemCount = std::max(state.getSoulItemCount, 0);
	state.totalAbsorbRate = std::clamp(state.totalAbsorbRate, 0.0f, 1000.0f);
	for (eUnitPosition& position : state.position)
		if (position < eUnitPosition::None || position >= eUnitPosition::Max)
			position = eUnitPosition::None;
	for (auto& colors : state.talismanSlots)
		for (eTalismanColorType& color : colors)
			if (EnumName(color).empty())
				color = eTalismanColorType::Aqua;
	for (HeroSoulItemInfoClass& slot : state.soulItemList)
		for (int32_t& level : slot.maxLevel)
			level = std::clamp(level, 1, mostLevels);
	return state;
}

} // namespace

UserCharacterInfo::UserCharacterInfo(eUnitID unitID, UserData* owner)
    : userData(owner), unitJob(Util::GetUnitJob(unitID)), quality(QualityOf(unitID)) {
	this->unitID = unitID;
	SetBaseStatGrade(UserCharacterData::GetBaseStat(unitJob, GetQualityGrade()));
	// The size is read before the push, so the skills are numbered from 0 in the order of the
	// job's list.
	for (const eSkillID skill : UserCharacterData::GetSkillsOfJob(unitJob))
		skillDataList.push_back(std::make_unique<SkillData>(this, skill, int32_t(skillDataList.size())));
}

UserCharacterInfo::~UserCharacterInfo() {
	Leave();
}

bool UserCharacterInfo::IsMine() const {
	return userData && userData->IsMyData();
}

std::string UserCharacterInfo::GetHeroKey() const {
	std::string key;
	if (userData)
		key = std::to_string(userData->userSaveData.server) + std::to_string(userData->userSaveData.no);
	return key.append(EnumName(unitID));
}

std::string UserCharacterInfo::GetHeroName() const {
	return unitJob < eUnitJob::Max ? Locale::Text(heroNames[size_t(unitJob)]) : std::string();
}

std::string UserCharacterInfo::GetPortrait() const {
	// The prefix is cut by its length and not compared, so three characters go whatever they are.
	return Util::GetPortraitName(unitID, quality).substr(std::string_view("New").size());
}

std::string UserCharacterInfo::GetAniName() const {
	return Util::GetAniName(unitID, quality);
}

// A hero with cards counts as owned while the field is still 0, so ask this and not the field.
bool UserCharacterInfo::IsPurchased() const {
	return purchased != 0 || GetHaveCardCount() > 0;
}

void UserCharacterInfo::SetPurchased(bool owned) {
	// Colours are rolled for both sets, and only while the first set has none; a hero who already
	// has them keeps them.
	purchased = owned;
	if (owned && !HasTalismanColors())
		for (auto& colors : talismanSlots)
			colors = Util::GetRandomTalismanFrameColors(Game::Current().random);
}

int32_t UserCharacterInfo::GetHaveCardCount() const {
	const HeroCardData* const cards = userData ? userData->Find<HeroCardData>() : nullptr;
	return cards ? cards->GetHaveCardCount(unitID) : 0;
}

eUnitPosition UserCharacterInfo::GetUnitPosition(int32_t formation) const {
	if (formation == -1)
		formation = userData ? userData->userSaveData.teamFormatinoIndex : 0;
	// A formation outside the array counts as the first one, and so does -1 for a hero without an
	// owner.
	return position[formation > 0 && formation < int32_t(position.size()) ? size_t(formation) : 0];
}

UserCharacterInfoClass UserCharacterInfo::ToRecord() const {
	UserCharacterInfoClass record;
	static_cast<HeroState&>(record) = *this;
	// Serves equipment and talismans alike. A free place may still stand for an unknown item,
	// which is found by the address of the place; the arrays are part of the hero, so that address
	// holds as long as the hero does.
	const auto write = [this](const auto& places, auto& records) {
		for (size_t set = 0; set < places.size(); set++)
			for (size_t slot = 0; slot < places[set].size(); slot++)
				if (const ItemPlace& place = places[set][slot]) {
					records[set][slot] = place->ToRecord();
					records[set][slot]->i1.h = 0; // the server knows only items of the bag by their ids
				} else
					for (const UnknownItem& unknown : unknownItems)
						if (unknown.place == &place)
							records[set][slot] = unknown.record;
	};
	write(characterItemList, record.characterItemList);
	write(talismanItemList, record.talismanItemList);
	// The passive skill that is made for display is not among these and is not written.
	for (const std::unique_ptr<SkillData>& skill : skillDataList)
		record.skillDataList.push_back(*skill);
	return record;
}

int32_t UserCharacterInfo::FromRecord(const UserCharacterInfoClass& record) {
	// The assignment below also copies the id of the record. Job and tier are constants made from
	// the own id, so the id has to be put back to match them.
	const eUnitID own = unitID;
	HeroState::operator=(Checked(record));
	unitID = own;
	unknownItems.clear();
	// Other players come without their bags, so their heroes never change into the other set.
	const bool hasBothSets = userData && userData->Find<UserInventoryData>();
	const auto read = [&](const auto& records, auto& places) {
		for (size_t set = 0; set < places.size(); set++)
			for (size_t slot = 0; slot < places[set].size(); slot++) {
				ItemPlace& place = places[set][slot];
				// Cleared first, so that a place the record leaves empty does not keep its earlier
				// item.
				place.reset();
				if (!records[set][slot] || (int32_t(set) != activeSlotIndex && !hasBothSets))
					continue;
				try {
					// If the constructor throws, nothing has been assigned yet: the place stays
					// empty, and the record is kept for ToRecord.
					place = std::make_unique<ItemInfo>(*records[set][slot]);
					place->SetEquippedHero(this);
				} catch (const std::exception&) {
					unknownItems.push_back({&place, *records[set][slot]});
				}
			}
	};
	read(record.characterItemList, characterItemList);
	read(record.talismanItemList, talismanItemList);
	// The soul items came in with the state above, and the sums made of them have to follow.
	UpdateSoulStats();
	// Strange soul items are counted but stay in their slots, so the next record holds them again.
	const int64_t strangeSouls = std::ranges::count_if(soulItemList, [](const HeroSoulItemInfoClass& slot) {
		return slot.item && !SoulItemInfo::MakesSense(*slot.item);
	});
	constexpr int32_t mostSkillLevels = 1'000'000;
	// Skills are matched by id and not by position. One that the record lacks keeps the level it
	// has.
	for (const SkillDataClass& saved : record.skillDataList)
		for (const std::unique_ptr<SkillData>& skill : skillDataList)
			if (skill->skillID == saved.skillID)
				skill->skillLevel = std::clamp(saved.skillLevel, 1, mostSkillLevels);
	return int32_t(unknownItems.size()) + int32_t(strangeSouls);
}

void UserCharacterInfo::Repair() {
	silverLevel = std::min(silverLevel, GetLimitSilverMaxLevel());
	reinforceLevel = std::min(reinforceLevel, GetLimitReinforceMaxLevel());

	for (auto& items : characterItemList)
		for (const ItemPlace& item : items)
			if (item && item->IsRaidItem() &&
			    ((item->randomSeed == 0 && item->randomSeed2 == 0) ||
			     item->itemSpecialAbility == eItemSpecialAbility::None))
				ItemData::SetRaidItemRandomValue(Game::Current().random, *item);

	// Lifts a ceiling that lies below the item in the slot: 40 with an item of 55 becomes 55,
	// while 60 stays. A quality without a ceiling gives null and is passed over.
	for (int32_t slot = 0; slot < int32_t(soulItemList.size()); slot++)
		if (const SoulItemInfoClass* item = GetSoulItem(eSoulItemEquipSlotType(slot)))
			if (int32_t* ceiling = FindMaxLevel(eSoulItemEquipSlotType(slot), item->i2.a[1]))
				*ceiling = std::max(*ceiling, item->i2.a[2]);

	if (HasTalismanColors())
		return;
	// Without colours no talisman can stay. The exchange empties the places, SetPurchased then
	// rolls colours because there are none, and the owner gets the talismans as rewards, so the
	// hero must have one here.
	std::vector<AssetInfoClass> talismans;
	for (auto& items : talismanItemList)
		for (ItemPlace& place : items)
			if (place)
				talismans.push_back(Util::ToReward(*std::exchange(place, nullptr)));
	SetPurchased(true);
	Util::GiveRewards(*userData, std::move(talismans), "TalismanSlots");
}

// What heroes wear: equipment, talismans and soul items, and the special abilities of them.
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/numbers.h"
#include "heroes/gear_change.h"
#include "heroes/user_character_info.h"
#include "items/item_abilities.h"
#include "items/soul_item_info.h"
#include "items/user_inventory_data.h"

#include <algorithm>

namespace {

// The heaviest armour that a job can wear.
eArmorType HeaviestArmor(eUnitJob job) {
	// A job whose own type is None gets Plate as its limit, so the <= in CanEquipmentItem lets
	// through whatever is ordered up to Plate.
	const eArmorType own = Util::GetArmorType(job);
	return own == eArmorType::None ? eArmorType::Plate : own;
}

// The levels of what is forged next rise by chance: one time in so many.
int32_t DrawOddsOfCeiling(eWhereRequestToSell where) {
	// UpdateMaxItemLevel succeeds when its draw from 0 up equals the result minus one. A request
	// that is not listed gives 0, which would need a draw of -1, so it raises nothing.
	Random& random = Game::Current().random;
	switch (where) {
	case eWhereRequestToSell::EquippedItemSell:
		return 1;
	case eWhereRequestToSell::ManualSell:
		return random.Range(2, 4);
	case eWhereRequestToSell::AutoSell:
		return random.Range(6, 12);
	case eWhereRequestToSell::MultiSell:
		return random.Range(4, 7);
	}
	return 0;
}

} // namespace

// Changes to worn gear go through here, so that a change of the player's own hero's stamina is
// told with the values before and after. The total is computed from the gear as it stands, so it
// must be read on both sides of the change. Other heroes are changed without a signal.
void Util::ChangeGear(UserCharacterInfo& hero, const std::function<void()>& change) {
	if (!hero.IsMine())
		return change();
	const int64_t before = hero.GetTotalStatLongValue(eStatType::Stamina);
	change();
	const int64_t now = hero.GetTotalStatLongValue(eStatType::Stamina);
	if (now != before)
		hero.userData->Tell(&PlayerSignals::heroStaminaChanged, {hero.unitID, eStaminaChange::Gear, before, now});
}

template<class Change>
void UserCharacterInfo::ChangeGear(Change change) {
	Util::ChangeGear(*this, change);
}

// Puts an item in a place, or empties it when given nothing, and hands back what was there. The
// return value is the sole owner of the old item, so a caller that drops it destroys the item.
std::optional<ItemInfo> UserCharacterInfo::Replace(ItemPlace& place, std::optional<ItemInfo> item) {
	std::optional<ItemInfo> old;
	ChangeGear([&] {
		if (place) {
			old = std::move(*place);
			old->SetEquippedHero(nullptr);
			place.reset();
		}
		if (item) {
			// The item keeps a pointer to this hero, which is why the old one has its pointer
			// cleared before it leaves.
			place = std::make_unique<ItemInfo>(std::move(*item));
			place->SetEquippedHero(this);
		}
	});
	// A record in unknownItems belongs to a place by its address. Once a real item fills that
	// place, the record moves on to the bag in serialized form. Emptying the place leaves the
	// record where it is.
	const auto unknown = std::find_if(unknownItems.begin(), unknownItems.end(),
	                                  [&](const UnknownItem& one) { return one.place == &place; });
	if (place && unknown != unknownItems.end()) {
		if (UserInventoryData* bag = userData ? userData->Find<UserInventoryData>() : nullptr)
			bag->Keep(Util::Serialize(unknown->record));
		unknownItems.erase(unknown);
	}
	return old;
}

void UserCharacterInfo::SetActiveSlotIndex(int32_t set) {
	// There are two sets, so whatever is not 0 means the second: 5 becomes 1. The switch counts as
	// a change of gear because the stats follow the active set.
	ChangeGear([&] { activeSlotIndex = set != 0; });
}

// Weapons must match the job's weapon type exactly and armour may be as heavy as the job's limit.
// Equipment that is neither fits all jobs.
bool UserCharacterInfo::CanEquipmentItem(const ItemInfo& item) const {
	if (item.row->itemType != eItemType::Equipment)
		return false;
	if (item.IsWeapon())
		return item.row->weaponType == Util::GetWeaponType(unitJob);
	return !item.IsArmor() || item.row->armorType <= HeaviestArmor(unitJob);
}

// The slot is the equipment type minus one. A ring goes to the second ring slot if the first is
// taken and the second is free; with both taken it stays with the first, whose ring EquipItem then
// replaces.
eEquipSlotType UserCharacterInfo::GetEquipmentSlotType(const ItemInfo& item) const {
	if (!item.IsHeroEquipmentItem())
		return eEquipSlotType::Weapon;
	const eEquipSlotType slot = eEquipSlotType(int32_t(item.row->equipmentType) - 1);
	const bool isSecondRing =
	    slot == eEquipSlotType::Ring1 && GetItem(eEquipSlotType::Ring1) && !GetItem(eEquipSlotType::Ring2);
	return isSecondRing ? eEquipSlotType::Ring2 : slot;
}

// The result is the item the caller has to store: the same one if it was refused, the former one
// if it was swapped, or nothing if the slot was empty.
std::optional<ItemInfo> UserCharacterInfo::EquipItem(ItemInfo item, eEquipSlotType slot) {
	if (!CanEquipmentItem(item) || !item.CanEquipItemOnSlot(slot))
		return item;
	return Replace(characterItemList[size_t(activeSlotIndex)][size_t(slot)], std::move(item));
}

std::optional<ItemInfo> UserCharacterInfo::UnEquipItem(eEquipSlotType slot) {
	return Replace(characterItemList[size_t(activeSlotIndex)][size_t(slot)], std::nullopt);
}

// Three slots are open from the start, and each promotion threshold reached adds one. The count
// serves as the length of spans over talismanSlots and talismanItemList, so it must not exceed
// their size.
int32_t UserCharacterInfo::GetTalismanSlotCount() const {
	int32_t count = 3;
	for (const eTalismanSlotType slot : Util::GetToExpandTalismanSlots())
		count += grade >= Util::GetPromoteLevelToExpandTalisSlot(slot);
	return count;
}

std::span<const eTalismanColorType> UserCharacterInfo::GetTalismanSlotList() const {
	return {talismanSlots[size_t(activeSlotIndex)].data(), size_t(GetTalismanSlotCount())};
}

bool UserCharacterInfo::CanEquipmentTalismanItem(const ItemInfo& item) const {
	return CanEquipmentTalismanItem(item, GetEquipableTalismanSlot(item));
}

// The order of the tests matters: the slot must be known to be neither negative nor past the open
// slots before it serves as an index. An exclusive job of Max means that the talisman suits all
// jobs.
bool UserCharacterInfo::CanEquipmentTalismanItem(const ItemInfo& item, int32_t slot) const {
	const auto colors = GetTalismanSlotList();
	const eUnitJob exclusiveJob = Util::GetTalismanExclusiveJob(item.itemSpecialAbility);
	return item.IsTalisman() && (exclusiveJob == eUnitJob::Max || exclusiveJob == unitJob) && slot >= 0 &&
	       size_t(slot) < colors.size() && colors[size_t(slot)] == item.GetTalismanColor() &&
	       !GetActiveSlotTalismanItemList()[size_t(slot)];
}

// Takes the first free open slot of the same colour. With colours A, B, A and slot 0 filled, a
// talisman of colour A gets 2. The -1 for no match is refused by CanEquipmentTalismanItem.
int32_t UserCharacterInfo::GetEquipableTalismanSlot(const ItemInfo& item) const {
	const auto colors = GetTalismanSlotList();
	const auto items = GetActiveSlotTalismanItemList();
	for (size_t slot = 0; slot < colors.size(); slot++)
		if (!items[slot] && colors[slot] == item.GetTalismanColor())
			return int32_t(slot);
	return -1;
}

bool UserCharacterInfo::EquipTalismanItem(ItemInfo item, int32_t slot) {
	if (!CanEquipmentTalismanItem(item, slot))
		return false;
	// The check above has made sure that the slot is empty, so Replace has no old item to return
	// and its result can be ignored.
	Replace(talismanItemList[size_t(activeSlotIndex)][size_t(slot)], std::move(item));
	return true;
}

std::optional<ItemInfo> UserCharacterInfo::UnEquipTalisman(int32_t slot) {
	// The slot is not checked beforehand, so at() throws for one out of range; a negative one
	// turns into a huge index.
	return Replace(talismanItemList[size_t(activeSlotIndex)].at(size_t(slot)), std::nullopt);
}

// Destroys the talismans left in the active set and draws new colours for its slots. Talismans
// that are to be kept must be taken out with UnEquipTalisman first.
void UserCharacterInfo::ResetTalismanSlots() {
	ChangeGear([&] { talismanItemList[size_t(activeSlotIndex)] = {}; });
	talismanSlots[size_t(activeSlotIndex)] = Util::GetRandomTalismanFrameColors(Game::Current().random);
}

// A stored record that makes no sense is treated like an empty slot, so it stays in the list but
// adds nothing to the stats.
const SoulItemInfoClass* UserCharacterInfo::GetSoulItem(eSoulItemEquipSlotType slot) const {
	const std::optional<SoulItemInfoClass>& item = soulItemList[size_t(slot)].item;
	return item && SoulItemInfo::MakesSense(*item) ? &*item : nullptr;
}

void UserCharacterInfo::EquipSoulItem(const SoulItemInfoClass& item, eSoulItemEquipSlotType slot) {
	ChangeGear([&] {
		soulItemList[size_t(slot)].item = item;
		// The sums must be rebuilt inside the change, because the stamina total reads them and
		// would otherwise look unchanged.
		UpdateSoulStats();
	});
	UpdateMaxItemLevel(item, slot, eWhereRequestToSell::EquippedItemSell);
}

// Rebuilds the cached sums from zero, so it can be called repeatedly without counting an item
// twice. It has to run after a change to soulItemList.
void UserCharacterInfo::UpdateSoulStats() {
	soulLongValue = {};
	soulFloatValue = {};
	for (int32_t slot = 0; slot < int32_t(soulItemList.size()); slot++) {
		const SoulItemInfoClass* const record = GetSoulItem(eSoulItemEquipSlotType(slot));
		if (!record)
			continue;
		const SoulItemInfo item(eSoulItemEquipSlotType(slot), *record);
		for (const StatAddInfo& line : item.GetStatAddList()) {
			int64_t& sum = soulLongValue[size_t(line.statType)];
			sum = Util::SaturatedAdd(sum, line.statLongValue);
			soulFloatValue[size_t(line.statType)] += line.statFloatValue;
		}
	}
}

int32_t* UserCharacterInfo::FindMaxLevel(eSoulItemEquipSlotType slot, int32_t quality) {
	auto& levels = soulItemList[size_t(slot)].maxLevel;
	return quality >= 0 && quality < int32_t(levels.size()) ? &levels[size_t(quality)] : nullptr;
}

int32_t UserCharacterInfo::GetEquippedSoulItemSlotMaxLevel(eSoulItemEquipSlotType slot,
                                                           eVillageItemQuality quality) const {
	const auto& levels = soulItemList[size_t(slot)].maxLevel;
	return size_t(quality) < levels.size() ? levels[size_t(quality)] : 0;
}

// An item at or above the ceiling of its slot and quality may raise that ceiling by one, however
// far above it lies. With a ceiling of 20 and odds of 3, an item of level 20 raises it to 21 on a
// draw of 2; one of level 19 does nothing.
void UserCharacterInfo::UpdateMaxItemLevel(const SoulItemInfoClass& item, eSoulItemEquipSlotType slot,
                                           eWhereRequestToSell where) {
	const auto& [id, quality, level] = item.i2.a;
	int32_t* const ceiling = FindMaxLevel(slot, quality);
	const int32_t odds = DrawOddsOfCeiling(where);
	if (!ceiling || level < *ceiling || Game::Current().random.Range(0, odds) != odds - 1)
		return;
	++*ceiling;
	if (userData)
		userData->Tell(&PlayerSignals::soulCeilingRaised, unitID, int32_t(slot), quality);
}

template<class Use>
void UserCharacterInfo::EachWorn(Use use) const {
	// Talismans in slots that the grade has not opened are passed over, even if the set holds one
	// there.
	for (const ItemPlace& item : GetCharacterItemList())
		if (item)
			use(*item);
	for (const ItemPlace& item : GetActiveSlotTalismanItemList().first(size_t(GetTalismanSlotCount())))
		if (item)
			use(*item);
}

int32_t UserCharacterInfo::GetItemSpecialAbilityPercentage(eItemSpecialAbility ability) const {
	int32_t sum = 0;
	EachWorn([&](const ItemInfo& item) { sum += item.GetItemSpecialAbilityValuePercentage(ability); });
	return sum;
}

float UserCharacterInfo::GetItemSpecialAbilityRate(eItemSpecialAbility ability) const {
	// Abilities ordered after TalismanStatStart count in tenths of a per cent, the others in whole
	// per cent: 25 gives 0.025 or 0.25.
	const bool isOfTalismans = ability > eItemSpecialAbility::TalismanStatStart;
	return float(GetItemSpecialAbilityPercentage(ability)) * (isOfTalismans ? 0.001f : 0.01f);
}

float UserCharacterInfo::GetTotalItemRestoreHealAbilityValueRate() const {
	constexpr eItemSpecialAbility ability = eItemSpecialAbility::HPRecoveryWhenDamaged;
	const auto items = GetCharacterItemList();
	// What counts is the number of items with the ability, not their own values. Four items at a
	// base of 3 make 12, which the cap cuts to 10, so the rate is 0.1. Talismans are not looked
	// at.
	const int64_t count = std::count_if(items.begin(), items.end(), [](const ItemPlace& item) {
		return item && item->GetItemSpecialAbilityValuePercentage(ability) != 0;
	});
	return float(std::min<int64_t>(count * Util::GetItemSpecialAbilityBaseValuePercentage(ability), 10)) * 0.01f;
}

int32_t UserCharacterInfo::GetPlusReinforceLevel(eEquipSlotType slot) const {
	using enum eItemSpecialAbility;
	const int32_t levels = GetItemSpecialAbilityPercentage(ReinforceAll);
	if (slot > eEquipSlotType::Glove)
		return levels;
	// The ability is found by adding the slot's number to ReinforceWeapon, so the enumerators from
	// there must keep the order of the slots up to Glove. Later slots get ReinforceAll alone.
	return levels + GetItemSpecialAbilityPercentage(eItemSpecialAbility(int32_t(ReinforceWeapon) + int32_t(slot)));
}

/*
 * Improves items, sockets, gems and runes and trades materials, each for what it costs. An
 * operation first checks whether it is possible, then takes the payment, and only then changes the
 * item, so a refusal for lack of means leaves the item as it was. Changes to the values of an item
 * run through Change, which lets a wearing hero and the bag follow. Where something goes into the
 * bag, room is checked before anything is taken for it.
 */
#include "heroes/workbench.h"

#include "data/guide_state.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/gear_change.h"
#include "heroes/user_character_info.h"
#include "items/item_abilities.h"
#include "items/item_names.h"
#include "items/item_rewards.h"
#include "items/item_upgrades.h"
#include "items/user_rune_inventory_data.h"

#include <algorithm>

namespace {

InventoryManager& BagOf(const UserData& player) {
	return player.Get<InventoryManager>();
}

// Heroes who wear the item gain by it at once.
void Change(const UserData& player, ItemInfo& item, const std::function<void()>& change) {
	// An item in the bag has no wearer, so the cast gives null and the change runs directly. It is
	// passed as a function because ChangeGear has to run it itself for a hero.
	if (auto* const hero = dynamic_cast<UserCharacterInfo*>(item.equippedHero.Get()))
		Util::ChangeGear(*hero, change);
	else
		change();
	// Worn items are reported too, and only after the change, so that listeners read the new
	// values.
	BagOf(player).Changed(item);
	if (item.IsRune())
		player.Tell(&PlayerSignals::runesChanged);
}

// Takes all, or tells what is short.
Outcome Pay(const UserData& player, const std::vector<ItemCost>& costs) {
	InventoryManager& bag = BagOf(player);
	if (bag.ConsumeItem(costs))
		return eOutcome::Done;
	const auto isShort = [&](const ItemCost& cost) { return !bag.IsEnoughItem(cost.kind, cost.count); };
	// Looked up only after the payment failed, to name the first cost that is short. Costs are
	// tested one by one, so two of the same kind, 5 each with 8 held, both seem covered; the
	// general answer is for such a case.
	const auto missing = std::ranges::find_if(costs, isShort);
	return missing == costs.end() ? eOutcome::NotEnoughMaterial : NotEnough(missing->kind, missing->count);
}

std::vector<ItemCost> GetMissing(const UserData& player, const ItemInfo& target) {
	std::vector<ItemCost> missing;
	// Only the shortfall is listed: with 30 needed and 12 held it is 18. It always follows the way
	// of the essences.
	for (const auto& [kind, count] : Workbench::GetReinforceCost(target, Workbench::Way::Essences))
		if (const int64_t held = BagOf(player).GetItemCount(kind); held < count)
			missing.push_back({kind, count - held});
	return missing;
}

} // namespace

// -- one more level

std::vector<ItemCost> Workbench::GetReinforceCost(const ItemInfo& target, Way way) {
	if (way == Way::Essences)
		return {
		    {ItemInfo(eItemID::Essence, target.itemQuality), Util::GetNeedEssenceCountForReinforce(target)},
		    {ItemInfo(Util::GetMaterialForReinforce(target), target.itemQuality),
		     Util::GetNeedMaterialCountForReinforce(target)},
		};
	// This list can be empty when no jewels are named for the target, and Reinforce takes that as
	// a refusal.
	std::vector<ItemCost> costs;
	for (const auto& [jewel, count] : Util::GetStageJewelsForReinforce(target))
		costs.push_back({ItemInfo(jewel), count});
	return costs;
}

Outcome Workbench::Reinforce(UserData& player, ItemInfo& item, bool gem, Way way) {
	if (gem && !item.HasSocketItem())
		return eOutcome::NotOffered;
	// From here on the target is either the gem or the item itself. Checks and costs go by the
	// target, so a gem has its own level and its own limit.
	ItemInfo& target = gem ? *item.GetSocketItem() : item;
	if (!Util::CanReinforce(target))
		return {eOutcome::AtMaximum, Locale::Text("강화 레벨이 최대치입니다.")};
	const std::vector<ItemCost> costs = GetReinforceCost(target, way);
	// An empty list means that this way is not open, not that the level is free.
	if (costs.empty())
		return eOutcome::NotOffered;
	if (const Outcome paid = Pay(player, costs); !paid)
		return paid;
	// The whole item is passed even when its gem is improved, because the item is what a hero
	// wears. Level and data change inside one call, so the hero never gains from one without the
	// other.
	Change(player, item, [&] {
		target.reinforceLevel++;
		target.SetData();
	});
	player.Tell(&PlayerSignals::missionCounted, eRepectMission::EquipmentReinforce, 1);
	GuideState::Current().taskDone(eMissionID::ItemReinforce);
	return eOutcome::Done;
}

int64_t Workbench::GetPriceOfMaterials(const UserData& player, const ItemInfo& target) {
	int64_t price = 0;
	// The sum stops at the limit of the type instead of wrapping round to a small or negative
	// price.
	for (const auto& [kind, count] : GetMissing(player, target))
		price = Util::SaturatedAdd(price, GetMaterialPrice(kind, count));
	return price;
}

Outcome Workbench::BuyMaterials(UserData& player, const ItemInfo& target) {
	const std::vector<ItemCost> missing = GetMissing(player, target);
	if (missing.empty())
		return eOutcome::NotOffered;
	std::vector<AssetInfoClass> bought;
	// Written as rewards only to ask the bag about all kinds at once; one by one, each could count
	// on the same free slot.
	for (const auto& [kind, count] : missing)
		bought.emplace_back(Util::ToReward(kind)).amount = count;
	if (!BagOf(player).HasRoomFor(bought))
		return eOutcome::NoRoom;
	// Nothing has changed since the list was made, so this price is for the same pieces that are
	// added below.
	const int64_t price = GetPriceOfMaterials(player, target);
	if (!player.ConsumeAsset(eAssetType::Gold, price))
		return NotEnough(eAssetType::Gold, price);
	for (const auto& [kind, count] : missing)
		BagOf(player).AddItem(kind, count);
	return eOutcome::Done;
}

// -- the next grade

ItemCost Workbench::GetPromotionCost(const ItemInfo& item) {
	return {ItemInfo(eItemID::PromotionStone, item.itemQuality), Util::GetNeedMaterialCountForPromotion(item)};
}

Outcome Workbench::CanPromote(const ItemInfo& item) {
	// The last grade is tested first, so that nobody is told to raise the level of an item that
	// cannot be promoted anyway.
	if (!Util::CanPromote(item))
		return {eOutcome::AtMaximum, Locale::Text("더 이상 승급할 수 없습니다.")};
	if (!Util::CanItemPromotion(item))
		return {eOutcome::NotReached, Format(Locale::Text("승급하기 위한 강화 레벨이 부족합니다.(강화 레벨 +{0} 필요)"),
		                                     item.GetReinforceMaxLevelForUpgrade())};
	return eOutcome::Done;
}

Outcome Workbench::Promote(UserData& player, ItemInfo& item) {
	if (const Outcome can = CanPromote(item); !can)
		return can;
	if (const Outcome paid = Pay(player, {GetPromotionCost(item)}); !paid)
		return paid;
	Change(player, item, [&] { Util::Promote(item); });
	player.Tell(&PlayerSignals::missionCounted, eRepectMission::EquipmentPromote, 1);
	return eOutcome::Done;
}

// -- the socket and its gem

Outcome Workbench::MakeSocket(UserData& player, ItemInfo& item) {
	// One socket for each item. Nothing is paid here.
	if (!item.CanHasSocket() || item.HasSocket())
		return eOutcome::NotOffered;
	Change(player, item, [&] { item.DoMakeSocket(); });
	return eOutcome::Done;
}

Outcome Workbench::SetGem(UserData& player, ItemInfo& item, const ItemInfo* gem) {
	// The socket must be empty, so an old gem has to be taken out first. Gems for weapons fit only
	// weapons, while other gems fit any item with a socket.
	if (!item.HasSocket() || item.HasSocketItem() || !gem || !gem->IsJewel() ||
	    (gem->IsJewelForWeapon() && !item.IsWeapon()))
		return eOutcome::NotOffered;
	const std::unique_ptr<ItemInfo> taken = BagOf(player).RemoveItem(gem);
	if (!taken)
		return eOutcome::NotOffered;
	// Bound before it goes into the socket, so that it is still bound when TakeGem returns it to
	// the bag.
	taken->isBinded = true;
	Change(player, item, [&] { item.SetSocketItem(*taken); });
	return eOutcome::Done;
}

Outcome Workbench::TakeGem(UserData& player, ItemInfo& item) {
	if (!item.HasSocketItem())
		return eOutcome::NotOffered;
	if (BagOf(player).IsFullInventory())
		return eOutcome::NoRoom;
	// Copied first, because the pointer leads into the socket that is emptied next.
	const ItemInfo gem = *item.GetSocketItem();
	Change(player, item, [&] { item.SetEmptySocketItem(); });
	BagOf(player).AddItem(gem);
	return eOutcome::Done;
}

// -- magic scrolls

std::vector<ItemInfo*> Workbench::GetMagicScrollItemList(const UserData& player, const ItemInfo& weapon) {
	// Scrolls come in three kinds, and a higher rank of each begins after these.
	const auto suits = [&](eItemAbility ability) {
		// Abilities 1, 4 and 7 give 0 and suit swords, 2 and 5 give 1 for staffs and harps, 3 and
		// 6 give 2 for bows.
		const int32_t kind = (int32_t(ability) - 1) % 3;
		switch (weapon.row->weaponType) {
		case eWeaponType::Sword:
			return kind == 0;
		case eWeaponType::Staff:
		case eWeaponType::Harp:
			return kind == 1;
		case eWeaponType::Bow:
			return kind == 2;
		default:
			// Weapons of other types take every scroll, and what is no weapon takes none.
			return weapon.IsWeapon();
		}
	};
	// These point to items that the bag owns, so the list is good only until the bag changes.
	std::vector<ItemInfo*> scrolls;
	for (const std::unique_ptr<ItemInfo>& item : BagOf(player).GetItemDataList())
		if (const eItemAbility ability = Util::GetScrollAbility(item->row->itemID);
		    ability != eItemAbility::None && suits(ability))
			scrolls.push_back(item.get());
	return scrolls;
}

Outcome Workbench::CanEnchant(const ItemInfo& weapon, const ItemInfo& scroll) {
	const eItemAbility ability = Util::GetScrollAbility(scroll.row->itemID);
	if (!weapon.IsWeapon() || ability == eItemAbility::None)
		return eOutcome::NotOffered;
	// A weapon without an ability takes any scroll. Otherwise the new factor must be strictly
	// higher, so a scroll is not spent on an equal effect.
	if (weapon.itemAbility != eItemAbility::None &&
	    Util::GetItemAbilityValueFactor(ability) <= Util::GetItemAbilityValueFactor(weapon.itemAbility))
		return {eOutcome::AtMaximum, Locale::Text("동일하거나 더 낮은 마법 부여 효과가 이미 적용 중 입니다.")};
	return eOutcome::Done;
}

Outcome Workbench::Enchant(UserData& player, ItemInfo& weapon, const ItemInfo* scroll) {
	if (!scroll)
		return eOutcome::NotOffered;
	if (const Outcome can = CanEnchant(weapon, *scroll); !can)
		return can;
	const ItemInfo used = *scroll; // the last one of a stack is gone with it
	if (!BagOf(player).ConsumeItem(used))
		return eOutcome::NotOffered;
	// Replaces the former ability; the two do not add up.
	Change(player, weapon, [&] { weapon.itemAbility = Util::GetScrollAbility(used.row->itemID); });
	return eOutcome::Done;
}

// -- runes

Outcome Workbench::EquipRune(UserData& player, const ItemInfo* rune) {
	UserRuneInventoryData& runes = player.Get<UserRuneInventoryData>();
	if (!rune || !rune->IsRune())
		return eOutcome::NotOffered;
	// Asked before the rune leaves the bag, so a full set of slots costs nothing.
	if (runes.GetEmptySlotCount() < 1)
		return {eOutcome::NotNow, Locale::Text("비어있는 룬 슬롯이 없습니다.")};
	const std::unique_ptr<ItemInfo> taken = BagOf(player).RemoveItem(rune);
	if (!taken || !runes.AddItem(*taken))
		return eOutcome::NotOffered;
	GuideState::Current().taskDone(eMissionID::RuneEquip);
	return eOutcome::Done;
}

Outcome Workbench::UnequipRune(UserData& player, const ItemInfo* rune) {
	if (BagOf(player).IsFullInventory())
		return {eOutcome::NoRoom, Locale::Text("인벤토리에 비어있는 슬롯이 없어 룬을 장착 해제할 수 없습니다.")};
	// A null pointer and a rune that is not in a slot end the same way, with nothing taken.
	const std::optional<ItemInfo> taken =
	    rune ? player.Get<UserRuneInventoryData>().RemoveItem(*rune) : std::optional<ItemInfo>();
	if (!taken)
		return eOutcome::NotOffered;
	BagOf(player).AddItem(*taken);
	return eOutcome::Done;
}

void Workbench::SetLock(UserData& player, ItemInfo& item, bool locked) {
	// A lock alters no stats, so the hero need not be told, only the bag.
	item.itemLock = locked;
	BagOf(player).Changed(item);
}

// -- materials

ItemInfo Workbench::OfNextQuality(const ItemInfo& material) {
	// Adds one without looking for an upper end. Convert calls it only for a quality that has an
	// amount to convert.
	return {material.row->itemID, eItemQuality(int32_t(material.itemQuality) + 1)};
}

int64_t Workbench::GetConvertCount(const UserData& player, const ItemInfo& material) {
	const int64_t amount = Util::GetMaterialAmountForConvert(material.itemQuality);
	// The zero check also guards the division. A remainder is left over: 17 pieces at 5 each allow
	// 3 conversions.
	return amount == 0 ? 0 : BagOf(player).GetItemCount(material) / amount;
}

Outcome Workbench::Convert(UserData& player, const ItemInfo& material, int64_t times) {
	const int64_t amount = Util::GetMaterialAmountForConvert(material.itemQuality);
	if (!material.IsMaterial() || amount == 0 || times < 1)
		return eOutcome::NotOffered;
	InventoryManager& bag = BagOf(player);
	// Once this has passed, amount * times is no more than what the bag holds, so the plain
	// products of the two below cannot overflow. Here the number can still be anything, hence the
	// saturated one.
	if (times > GetConvertCount(player, material))
		return NotEnough(material, Util::SaturatedMultiply(amount, times));
	const ItemInfo made = OfNextQuality(material);
	// Asked before the old pieces are used up, so a slot that they would free does not count.
	if (bag.GetRoomFor(made) < times)
		return eOutcome::NoRoom;
	const int64_t price = Util::GetGoldAmountForConvert(material.itemQuality) * times;
	// Gold is only checked here and is taken after the materials, so if those cannot be consumed,
	// no gold is lost.
	if (!player.IsEnoughAsset(eAssetType::Gold, price))
		return NotEnough(eAssetType::Gold, price);
	if (!bag.ConsumeItem(material, amount * times))
		return NotEnough(material, amount * times);
	player.IncreaseAsset(eAssetType::Gold, -price);
	bag.AddItem(made, times);
	return eOutcome::Done;
}

int64_t Workbench::GetMaterialPrice(const ItemInfo& material, int64_t amount) {
	// Whole packs have the price of the pack: at 10 pieces for 50, 30 pieces cost 150. With 25
	// pieces all are charged at the single price, not just the 5 beyond the packs.
	const Util::MaterialPack pack = Util::GetMaterialPack(material.row->itemID, material.itemQuality);
	// Single pieces of the cheapest stones would cost nothing.
	return amount % pack.amount == 0 ? Util::SaturatedMultiply(pack.price, amount / pack.amount)
	                                 : Util::SaturatedMultiply(pack.GetPriceForSingle(), amount);
}

Outcome Workbench::BuyMaterial(UserData& player, const ItemInfo& material, int64_t amount) {
	const int64_t price = GetMaterialPrice(material, amount);
	// A price below 1 is refused too, so nothing is handed out for free.
	if (amount < 1 || price < 1)
		return eOutcome::NotOffered;
	if (BagOf(player).GetRoomFor(material) < amount)
		return eOutcome::NoRoom;
	// The pack names what it is paid with, which need not be gold as in BuyMaterials.
	const eAssetType asset = Util::GetMaterialPack(material.row->itemID, material.itemQuality).asset;
	if (!player.ConsumeAsset(asset, price, "ItemShop"))
		return NotEnough(asset, price);
	BagOf(player).AddItem(material, amount);
	return eOutcome::Done;
}

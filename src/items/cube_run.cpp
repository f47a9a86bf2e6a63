/*
 * Checks, prices and carries out one turn of a cube recipe on items chosen from the bag. Start
 * asks CanStart and then the server; the answer comes later, so CanStart and the price are checked
 * again before Turn changes anything. GetPreview works on a copy, and Turn takes a transfer's new
 * level from it.
 */
#include "items/cube_run.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/numbers.h"
#include "items/random_items.h"
#include "net/shared_requests.h"

#include <algorithm>
#include <cmath>

using Type = eMagicCubeItemType;

// A normal recipe says how many places it has; the other types have two, Target + 1.
CubeRun::CubeRun(const MagicCubeInfo& recipe)
    : recipe(&recipe),
      items(recipe.magicCubeItemType == Type::Normal ? size_t(recipe.needMaterialCount) : size_t(Target) + 1) {}

bool CubeRun::IsFull() const {
	return std::ranges::all_of(items, [](const Ref<ItemInfo>& item) { return bool(item); });
}

int32_t CubeRun::GetTransferReinforceLevel() const {
	if (!IsTransfer() || !items[Source])
		return 0;
	// Rounded up: 50 per cent of level 7 is 3.5 and gives level 4.
	return int32_t(std::ceil(float(recipe->resultAmount) * 0.01f * float(items[Source]->reinforceLevel)));
}

int32_t CubeRun::GetTalismanBossLevel() const {
	if (!items[0] || !items[1])
		return 1;
	// The whole-number mean of both seeds, at least 1: 4 and 7 give 5.
	return std::max((items[0]->randomSeed2 + items[1]->randomSeed2) / 2, 1);
}

int64_t CubeRun::GetNeedAmount() const {
	constexpr int64_t leastForTransfer = 1000, perBossLevel = 5;
	// Level 10 gives 1.5 to the power 2.6, about 2.87, so at most 300, and the floor of 1000
	// holds.
	if (IsTransfer())
		return std::max(leastForTransfer,
		                Util::ToLong(std::pow(0.15f * float(GetTransferReinforceLevel()), 2.6f)) * 100);
	if (recipe->productID != eMagicCubeProductID::RerollTalisman)
		return recipe->productAmount;
	// Boss level 6 adds 5 * 5 = 25 to the amount of the recipe.
	return IsFull() ? recipe->productAmount + perBossLevel * (GetTalismanBossLevel() - 1) : 0;
}

std::optional<ItemInfo> CubeRun::GetPreview() const {
	if (recipe->magicCubeItemType == Type::Normal || !items[IsTransfer() ? Target : ItemA])
		return std::nullopt;
	ItemInfo result = *items[IsTransfer() ? Target : ItemA];
	if (IsTransfer())
		result.reinforceLevel = GetTransferReinforceLevel();
	else
		result.SetUnsetRaidItem();
	result.SetData();
	return result;
}

// -- what goes in

InventoryManager::ItemList CubeRun::GetCandidates(const UserData& player, size_t place) const {
	const InventoryManager& bag = player.Get<InventoryManager>();
	std::vector<const ItemInfo*> others;
	for (size_t i = 0; i < items.size(); i++)
		if (i != place && items[i])
			others.push_back(items[i].Get());
	// In transfers and raid recipes this limits place 1, which offers nothing while place 0 is
	// empty.
	const ItemInfo* const first = place == 0 ? nullptr : items[0].Get();
	switch (recipe->magicCubeItemType) {
	case Type::TransferReinforceA:
	case Type::TransferReinforceB:
		if (place == Source)
			return bag.GetConvertItemList({}, nullptr, recipe->materialReinfoceLevel);
		return first ? bag.GetConvertItemList(others, first, 0) : InventoryManager::ItemList();
	case Type::CombineRaidItemA:
		return place == ItemB && !first ? InventoryManager::ItemList() : bag.GetRaidItemListA(first);
	case Type::CombineRaidItemB:
		return place == ItemB && !first ? InventoryManager::ItemList() : bag.GetRaidItemListB(first);
	default:
		return bag.GetCubeMaterialItemList(others, recipe->materialItemType, recipe->materialItemQuality);
	}
}

Outcome CubeRun::CanStart(const UserData& player) const {
	if (!IsFull())
		return eOutcome::NotEnoughMaterial;
	// An item may have been locked, changed or removed since it was chosen, so each must still be
	// among the candidates of its place.
	for (size_t place = 0; place < items.size(); place++)
		if (std::ranges::count(GetCandidates(player, place), items[place].Get()) == 0)
			return eOutcome::NotEnoughMaterial;
	if (recipe->magicCubeItemType == Type::Normal && player.Get<InventoryManager>().IsFullInventory())
		return eOutcome::NoRoom;
	if (!player.IsEnoughAsset(recipe->productAsset, GetNeedAmount()))
		return NotEnough(recipe->productAsset, GetNeedAmount());
	return eOutcome::Done;
}

// -- the turn

Outcome CubeRun::Start(UserData& player, Then then) const {
	if (!player.HasNetwork())
		return eOutcome::NoNetwork;
	if (const Outcome can = CanStart(player); !can)
		return can;
	// Copies the run, so the choice outlives this object; the player is held by reference and has
	// to live until the answer.
	const auto turn = [run = *this, price = GetNeedAmount(), &player, then](const ReplyUnread* reply) {
		if (!reply)
			return then(eOutcome::NoNetwork, nullptr);
		if (const Outcome can = run.CanStart(player); !can)
			return then(can, nullptr);
		// Somebody has changed the items meanwhile.
		const std::optional<ItemInfo> result = run.GetNeedAmount() == price ? run.Turn(player) : std::nullopt;
		then(result ? eOutcome::Done : eOutcome::NotNow, result ? &*result : nullptr);
	};
	const bool asked =
	    Requests::Send<RequestJustCheckConnect>(&player.Get<InventoryManager>(), {}, turn, {.isPress = true});
	return asked ? eOutcome::Done : eOutcome::NoNetwork;
}

std::optional<ItemInfo> CubeRun::Turn(UserData& player) const {
	InventoryManager& bag = player.Get<InventoryManager>();
	Random& random = Game::Current().random;
	std::optional<ItemInfo> result = GetPreview();
	// Paid before an item is touched, so a failed payment leaves them as they were. The preview
	// comes earlier still, while the source has its level.
	if (!player.ConsumeAsset(recipe->productAsset, GetNeedAmount(), "MagicCube"))
		return std::nullopt;
	if (IsTransfer()) {
		items[Target]->reinforceLevel = result->reinforceLevel;
		items[Source]->reinforceLevel = 0;
		for (const Ref<ItemInfo>& item : items) {
			item->SetData();
			bag.Changed(*item);
		}
	} else if (result) {
		ItemInfo& stays = *items[ItemA];
		stays.SetUnsetRaidItem();
		ItemData::SetRaidItemRandomValue(random, stays);
		stays.SetData();
		result = stays;
		bag.Changed(stays);
		// The gem in the other one is no part of the bargain.
		const std::unique_ptr<ItemInfo> used = bag.RemoveItem(items[ItemB].Get());
		// The removed item has freed its place, which the gem can take.
		if (used->HasSocketItem())
			bag.AddItem(*used->GetSocketItem());
	} else {
		// The boss level is read while the talismans are still in the bag, and they leave before
		// the result comes, so that it has room.
		result = recipe->materialItemType == eItemType::Talisman
		             ? ItemData::GetNewTalismanItem(random, GetTalismanBossLevel())
		             : ItemData::GetRandomJewel(random, recipe->resultItemQuality);
		for (const Ref<ItemInfo>& item : items)
			bag.RemoveItem(item.Get());
		bag.AddItem(*result);
	}
	player.Save();
	return result;
}

#pragma once

#include "data/outcome.h"
#include "items/inventory_manager.h"
#include "items/magic_cube.h"

#include <functional>
#include <optional>
#include <vector>

// One turn of the magic cube: a recipe, and the items of the bag that the player chose for it. The price follows from
// them. What was chosen is what the server's answer acts on: it takes exactly that, or nothing.
struct CubeRun {
	static constexpr size_t Source = 0, Target = 1; // of a transfer
	static constexpr size_t ItemA = 0, ItemB = 1;   // of two raid items; A stays

	explicit CubeRun(const MagicCubeInfo& recipe);

	const MagicCubeInfo* recipe;
	std::vector<Ref<ItemInfo>> items; // by their places; empty where nothing is yet

	bool IsTransfer() const { return recipe->magicCubeItemType == eMagicCubeItemType::TransferReinforceA; }
	bool IsFull() const;
	int32_t GetTransferReinforceLevel() const;
	// Of the talismans that are to be exchanged: harder bosses leave better ones.
	int32_t GetTalismanBossLevel() const;
	// 0 as long as it cannot be told.
	int64_t GetNeedAmount() const;
	// What an item that stays will be; nothing before both are chosen, or where chance decides.
	std::optional<ItemInfo> GetPreview() const;

	// What can go into a place, next to what is in the others.
	InventoryManager::ItemList GetCandidates(const UserData& player, size_t place) const;

	using Then = std::function<void(const Outcome& outcome, const ItemInfo* result)>;

	// Whether all is there that it takes.
	Outcome CanStart(const UserData& player) const;
	// Turns it once the server has answered, and tells what came out. It never tells within this call when it returns
	// `Done`, and not at all otherwise.
	Outcome Start(UserData& player, Then then) const;

private:
	std::optional<ItemInfo> Turn(UserData& player) const;
};

#pragma once

#include "data/kept_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "data/unit_id.h"
#include "items/soul_item_info.h"
#include "mining/mine_items.h"

#include <cstdint>
#include <optional>
#include <vector>

class UserCharacterInfo;
enum class eWhereRequestToSell : int32_t;
struct GameFlow;

// A new soul item, which the player wears or sells.
struct ForgedItem {
	eSoulItemEquipSlotType slot = eSoulItemEquipSlotType::Weapon;
	SoulItemInfoClass item;
	FIELDS(ForgedItem, slot, item)

	SoulItemInfo GetItem() const { return {slot, item}; }
};

// What one press brought for a hero: an item, or a set with one for each slot, in their order.
struct ForgedItems {
	static constexpr size_t itemsOfASet = 10;

	eUnitID hero{};
	std::vector<ForgedItem> items;
	FIELDS(ForgedItems, hero, items)

	bool IsSet() const { return items.size() == itemsOfASet; }
};

// What a set lacks, and what it costs to buy that.
struct PurchaseSoulItemMaterialInfo {
	std::optional<eMineOreID> ingot; // else it is soul
	int32_t needPurchaseAmount;

	bool IsSoul() const { return !ingot; }
	int64_t GetGoldAmount() const;
};

// The player's smithy: forging for soul and ingots, the choice what becomes of each new item, and the work that goes on
// by itself. An item that was paid for waits for its choice, also over a restart.
class SoulSmithy : public UserPart {
public:
	using UserPart::UserPart;

	static void Join(GameFlow& flow);

	// Once the player's list of small values is there.
	void Init();

	// -- Presses of the player: each tests everything, pays, and saves.

	Outcome ForgeOne(UserCharacterInfo& hero);
	static constexpr int64_t GetNeedJewelsForSet() { return 10; }
	// For every slot of the hero. Beginners forge free sets while ten free items are left.
	Outcome ForgeSet(UserCharacterInfo& hero);
	// Soul first.
	std::vector<PurchaseSoulItemMaterialInfo> GetMissingForSet() const;
	int64_t GetGoldForMissing() const;
	Outcome BuyMissingForSet();

	// -- What was forged and is not decided yet, the oldest first. Each can be decided once.

	const std::vector<ForgedItems>& GetOpenItems() const { return forged->open; }
	UserCharacterInfo* GetHero(const ForgedItems& items) const;
	// Against what the hero wears there; nothing for an empty slot.
	std::optional<eItemStatCompareResultType> Compare(const ForgedItems& items, const ForgedItem& item) const;
	// What fills a slot or is better is worn.
	std::vector<bool> Recommend(const ForgedItems& items) const;
	// The new item takes its slot, and the old one is sold.
	Outcome Wear(const ForgedItems& items);
	Outcome Sell(const ForgedItems& items, eWhereRequestToSell where);
	// One decision for each item. What is for an empty slot is worn in any case.
	Outcome Decide(const ForgedItems& items, const std::vector<bool>& worn);
	// What that brings.
	int64_t GetGold(const ForgedItems& items, const std::vector<bool>& worn) const;

	// -- By itself, for a hero of the team. It sells what is worse than the player wants to see.

	eVillageItemQuality GetLowestShownQuality() const;
	void SetLowestShownQuality(eVillageItemQuality quality);
	void SetAutoHero(const UserCharacterInfo* hero);
	UserCharacterInfo* GetAutoHero() const;
	Outcome StartAutoMode();
	void StopAutoMode();
	bool IsAutoMode() const { return autoMode; }
	// A frame of the smithy. While the player looks at something else it neither forges nor asks. Tells why the work
	// has ended, if it has.
	Outcome Work(float seconds, bool isDisturbed);
	// The new item lies on the anvil for a moment before its choice is due.
	bool IsShowing() const { return showTime > 0; }
	const ForgedItems* GetDueItems() const {
		return IsShowing() || GetOpenItems().empty() ? nullptr : &GetOpenItems()[0];
	}

private:
	struct Forged {
		std::vector<ForgedItems> open;
		FIELDS(Forged, open)
	};

	ForgedItem Forge(UserCharacterInfo& hero);
	Outcome FindMissing(int32_t items) const;
	void TakeMaterials(int32_t items);
	Outcome Settle(ForgedItems items, const std::vector<bool>& worn, eWhereRequestToSell where);
	void FinishMission(const UserCharacterInfo& hero) const;
	bool IsWorn(const UserCharacterInfo& hero, const ForgedItem& forgedItem, bool wanted) const;
	void SellUnwanted();

	KeptRecord<Forged> forged{"SoulSmithyForged"};
	eUnitID autoHero{};
	bool autoMode = false;
	float showTime = 0; // seconds that are left
	float restTime = 0; // the same, before the next item
};

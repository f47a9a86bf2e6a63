/*
 * Keeps the team's gear improving without the player's hand: runes go into their slots first, then
 * the worn items of formation 0 are gone through in rounds until a whole round changes nothing.
 * Costs are paid inside Workbench, whose outcomes, read as true or false, decide whether another
 * round follows. Buying missing materials is held to a tenth of the gold or jewels at hand. The
 * two text methods leave the player unchanged.
 */
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "heroes/user_character_data.h"
#include "heroes/workbench.h"
#include "items/item_upgrades.h"
#include "items/user_rune_inventory_data.h"

#include <algorithm>

namespace {

// Makes stronger what the team wears, level by level, and each piece at its highest level better. What materials are
// missing he buys, as long as that takes a small part of what he has.
class WorkbenchHabit : public Habit {
public:
	void Play(UserData& player) override {
		WearBestRunes(player);
		// The |= calls Improve for each item even after one has succeeded, so a round gives every
		// piece its turn; a short-circuiting || would let the first piece use up the materials.
		for (bool improved = true; improved;) {
			improved = false;
			EachWorn(player, [&](ItemInfo& item) { improved |= Improve(player, item); });
		}
	}

	std::string Tell(const UserData& player) const override {
		int32_t levels = 0;
		// A grade weighs as much as ten levels: level 7 at quality value 3 adds 37.
		EachWorn(player, [&](const ItemInfo& item) { levels += item.reinforceLevel + 10 * int32_t(item.itemQuality); });
		return Format("gear +{0}, runes {1}", levels, player.Get<UserRuneInventoryData>().GetItemList().size());
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const std::unique_ptr<ItemInfo>& rune : player.Get<UserRuneInventoryData>().GetItemList())
			text += Format("rune {0} +{1}\n", int32_t(rune->row->itemID), rune->reinforceLevel);
		return text;
	}

private:
	static constexpr int64_t share = 10; // of his gold or jewels at most one part of so many

	template<class Use>
	static void EachWorn(const UserData& player, Use use) {
		for (UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList)
			if (hero.purchased && hero.IsInFormation(0))
				for (const UserCharacterInfo::ItemPlace& item : hero.GetCharacterItemList())
					if (item)
						use(*item);
	}

	// The weakest one makes room for a stronger one.
	static void WearBestRunes(UserData& player) {
		const UserRuneInventoryData& runes = player.Get<UserRuneInventoryData>();
		const auto byPower = [](const auto& a, const auto& b) {
			return a->GetItemBattlePower() < b->GetItemBattlePower();
		};
		// Each pass moves one rune out of the bag, so the candidates are gathered anew. A refused
		// outcome ends the loop, which would otherwise repeat the same attempt.
		while (true) {
			std::vector<const ItemInfo*> found;
			for (const std::unique_ptr<ItemInfo>& item : player.Get<InventoryManager>().GetItemDataList())
				if (item->IsRune())
					found.push_back(item.get());
			if (found.empty())
				return;
			const ItemInfo* const best = *std::ranges::max_element(found, byPower);
			if (runes.GetEmptySlotCount() < 1) {
				const auto worn = runes.GetItemList();
				const auto weakest = std::ranges::min_element(worn, byPower);
				// Equal power stops too; otherwise two runes of the same power would change places
				// forever.
				if (weakest == worn.end() || (*weakest)->GetItemBattlePower() >= best->GetItemBattlePower() ||
				    !Workbench::UnequipRune(player, weakest->get()))
					return;
			}
			if (!Workbench::EquipRune(player, best))
				return;
		}
	}

	static bool Improve(UserData& player, ItemInfo& item) {
		using Workbench::Way;
		if (Util::CanReinforce(item)) {
			if (Workbench::Reinforce(player, item, false, Way::StageJewels))
				return true;
			const int64_t price = Workbench::GetPriceOfMaterials(player, item);
			// A price of 500 needs 5000 gold at hand. The outcome of buying goes unread, because
			// Reinforce tests the materials itself.
			if (price > 0 && price * share <= player.GetAssetAmount(eAssetType::Gold))
				Workbench::BuyMaterials(player, item);
			return bool(Workbench::Reinforce(player, item, false, Way::Essences));
		}
		if (!Workbench::CanPromote(item))
			return false;
		const auto [stones, needed] = Workbench::GetPromotionCost(item);
		const int64_t pack = Util::GetMaterialPack(stones.row->itemID, stones.itemQuality).amount;
		if (!player.Get<InventoryManager>().IsEnoughItem(stones, needed) &&
		    Workbench::GetMaterialPrice(stones, 2 * pack) * share <= player.GetAssetAmount(eAssetType::Jewel))
			Workbench::BuyMaterial(player, stones, 2 * pack);
		return bool(Workbench::Promote(player, item));
	}
};

const bool works = Habit::Add<WorkbenchHabit>("Workbench", 85);

} // namespace

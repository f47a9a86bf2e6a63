/*
 * Dresses the team from the bag and lists what all heroes wear. Play goes hero by hero, first
 * putting on what the bag proposes, then adding talismans one by one as FindTalisman returns them.
 * Describe covers the whole characterList, not just the team.
 */
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "heroes/user_character_data.h"
#include "heroes/wardrobe.h"

namespace {

// Puts the best that he has found on his team, and every talisman that somebody has a slot for. Those that are not
// bound yet he can sell.
class GearHabit : public Habit {
public:
	void Play(UserData& player) override {
		const InventoryManager& bag = player.Get<InventoryManager>();
		for (UserCharacterInfo* hero : player.Get<UserCharacterData>().GetAllocatedCharacterList(-1)) {
			if (const auto better = bag.GetEquipAbleItemInfoList(*hero); !better.empty())
				Wardrobe::Equip(*hero, better);
			// The search starts anew each time, since the last talisman may have filled a slot. A
			// refusal has to end the loop, or the same talisman would be found again without end.
			while (const ItemInfo* const talisman = FindTalisman(bag, *hero))
				if (!Wardrobe::Equip(*hero, talisman))
					break;
		}
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList)
			for (const auto& set : {hero.GetCharacterItemList(), hero.GetActiveSlotTalismanItemList()})
				for (const UserCharacterInfo::ItemPlace& item : set)
					if (item)
						text +=
						    Format("{0} wears {1} {2} +{3} {4}\n", EnumName(hero.unitID), EnumName(item->row->itemID),
						           EnumName(item->itemQuality), item->reinforceLevel, item->randomSeed);
		return text;
	}

private:
	// Takes the first bound talisman that fits, in the order of the bag, without comparing it to
	// others. The item still belongs to the bag.
	static const ItemInfo* FindTalisman(const InventoryManager& bag, const UserCharacterInfo& hero) {
		for (const std::unique_ptr<ItemInfo>& item : bag.GetItemDataList())
			if (item->isBinded && hero.CanEquipmentTalismanItem(*item))
				return item.get();
		return nullptr;
	}
};

const bool gear = Habit::Add<GearHabit>("Gear", 70);

} // namespace

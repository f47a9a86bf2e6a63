#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "heroes/user_character_data.h"
#include "heroes/wardrobe.h"

namespace {

// Puts the best that he has found on his team, and every talisman that somebody has a slot for.
class GearHabit : public Habit {
public:
	void Play(UserData& player) override {
		const InventoryManager& bag = player.Get<InventoryManager>();
		for (UserCharacterInfo* hero : player.Get<UserCharacterData>().GetAllocatedCharacterList(-1)) {
			if (const auto better = bag.GetEquipAbleItemInfoList(*hero); !better.empty())
				Wardrobe::Equip(*hero, better);
			while (bag.IsExistAutoEquipTalismanItem(*hero))
				Wardrobe::Equip(*hero, std::ranges::find_if(bag.GetItemDataList(), [&](const auto& item) {
					                       return hero->CanEquipmentTalismanItem(*item);
				                       })->get());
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
};

const bool gear = Habit::Add<GearHabit>("Gear", 70);

} // namespace

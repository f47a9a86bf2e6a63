/*
 * Registers a sample player under the name "Bag" and fills its inventory through InventoryManager.
 * The static known exists for its initialiser, which hands the filling function to
 * SamplePlayer::Add at program start. The function adds the listed finds at their levels, then two
 * talismans, plain gear of quality C and stacks of material, and sorts at the end, once everything
 * is in.
 */
#include "data/sample_player.h"
#include "data/user_data.h"
#include "engine/random.h"
#include "items/inventory_manager.h"
#include "items/random_items.h"

namespace {

struct Find {
	ItemInfo (*make)(Random&, eItemQuality);
	eItemQuality quality;
	int32_t level;
};

using enum eItemQuality;

constexpr Find finds[] = {
    {&ItemData::GetRandomWeapon, S, 40},   {&ItemData::GetRandomWeapon, S, 33},    {&ItemData::GetRandomArmor, S, 31},
    {&ItemData::GetRandomArmor, S, 26},    {&ItemData::GetRandomAccessory, S, 21}, {&ItemData::GetRandomJewel, S, 8},
    {&ItemData::GetRandomJewel, A, 5},     {&ItemData::GetRandomJewel, A, 0},      {&ItemData::GetRandomRune, A, 10},
    {&ItemData::GetRandomRune, B, 3},      {&ItemData::GetRandomWeapon, A, 10},    {&ItemData::GetRandomWeapon, A, 10},
    {&ItemData::GetRandomArmor, A, 12},    {&ItemData::GetRandomArmor, A, 4},      {&ItemData::GetRandomArmor, A, 0},
    {&ItemData::GetRandomAccessory, A, 7}, {&ItemData::GetRandomAccessory, B, 10}, {&ItemData::GetRandomWeapon, B, 10},
    {&ItemData::GetRandomArmor, B, 8},     {&ItemData::GetRandomArmor, B, 3},      {&ItemData::GetRandomArmor, B, 0},
    {&ItemData::GetRandomWeapon, B, 0},
};

// After a while in the stages: some good pieces, more of the plain ones that enemies drop, and material.
const bool known = SamplePlayer::Add("Bag", [](UserData& player) {
	InventoryManager& bag = player.Get<InventoryManager>();
	// The fixed seed gives the same bag each time as long as the draws keep their order; a find
	// put in the middle changes the pieces after it.
	Random random(11);
	bool first = true;
	for (const auto& [make, quality, level] : finds) {
		ItemInfo item = make(random, quality);
		item.reinforceLevel = level;
		// True for the first find alone, so one piece is locked.
		item.itemLock = std::exchange(first, false);
		bag.AddItem(item);
	}
	bag.AddItem(ItemData::GetNewTalismanItem(random, 30));
	bag.AddItem(ItemData::GetNewTalismanItem(random, 12));
	// Makes 8 weapons and 16 pieces of armour.
	for (int i = 0; i < 24; i++)
		bag.AddItem(i % 3 == 0 ? ItemData::GetRandomWeapon(random, C) : ItemData::GetRandomArmor(random, C));
	// The first entry names the tuple type that the braced ones after it take on.
	for (const auto& [material, quality, count] : {std::tuple(eItemID::Essence, S, 214),
	                                               {eItemID::Metal, S, 860},
	                                               {eItemID::Essence, A, 532},
	                                               {eItemID::Metal, A, 77},
	                                               {eItemID::Fabric, B, 941},
	                                               {eItemID::Essence, C, 999},
	                                               {eItemID::Panel, A, 50}})
		bag.AddItem(ItemInfo(material, quality), count);
	bag.Sort({true, false, false, true});
});

} // namespace

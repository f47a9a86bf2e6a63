/*
 * Registers a function that buys machines, fills the bag and then sends batches by the same calls
 * that the player's presses use. The bag must be filled first, since RefineOre takes its ore from
 * there.
 */
#include "data/sample_player.h"
#include "data/user_data.h"
#include "mining/user_village_data.h"

// All machines work, some ore waits, and there is enough of each kind in the bag.
static const bool known = SamplePlayer::Add("Village", [](UserData& player) {
	UserVillageData& village = player.Get<UserVillageData>();
	// A queue that already holds something is left as it is, along with all the rest.
	if (village.GetRefineItemList().size() > 0)
		return;
	village.BuyRefinery();
	village.BuyRefinery();
	village.IncreaseRefineryExp(400);
	village.IncreaseSmithyExp(150);
	village.IncreaseSoulCount(380);
	constexpr MineItemInfo bag[] = {
	    {eMineOreID::Ore1, 1284},       {eMineOreID::Ore2, 960},        {eMineOreID::Ore3, 415},
	    {eMineOreID::Ore4, 230},        {eMineOreID::Ore5, 198},        {eMineOreID::Ore6, 12},
	    {eMineOreID::RefinedOre1, 862}, {eMineOreID::RefinedOre2, 540}, {eMineOreID::RefinedOre3, 206},
	    {eMineOreID::RefinedOre4, 88},  {eMineOreID::RefinedOre5, 31}};
	for (const MineItemInfo& stack : bag)
		village.AddItem(stack.id, stack.count);
	constexpr eMineOreID batches[] = {eMineOreID::Ore1, eMineOreID::Ore2, eMineOreID::Ore5, eMineOreID::Ore4,
	                                  eMineOreID::Ore3, eMineOreID::Ore1, eMineOreID::Ore5, eMineOreID::Ore2,
	                                  eMineOreID::Ore3, eMineOreID::Ore1, eMineOreID::Ore2};
	// The first batches go into empty machines and later ones wait. Results are ignored, so a
	// batch refused for lack of room or ore is simply left out.
	for (const eMineOreID ore : batches)
		village.RefineOre(ore);
});

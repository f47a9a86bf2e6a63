/*
 * Runs magic cube recipes against a player's bag and balances, with a test link in place of the
 * server. A run gets its product and its chosen items first; Start checks them and sends a
 * request, and the bag changes when the answer arrives, after a second check. The fixture lets the
 * link answer and keeps the outcome and the resulting item, so that tests can compare price,
 * result and bag.
 */
#include "items/cube_run.h"

#include "items/random_items.h"
#include "items/user_inventory_data.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"

using enum eMagicCubeProductID;
using enum eOutcome;
using eItemQuality::A, eItemQuality::S;
using Fate = TestLink::Fate;

namespace {

struct Cube : PlayerTest {
	Cube() {
		for (const eAssetType asset : {eAssetType::Gold, eAssetType::Jewel, eAssetType::HonorPoint})
			Asset(asset) = rich;
	}

	static CubeRun Of(eMagicCubeProductID product) {
		return CubeRun(*std::ranges::find(GetMagicCubeList(), product, &MagicCubeInfo::productID));
	}
	ItemInfo* Put(ItemInfo item, int32_t level = 0) {
		item.reinforceLevel = level;
		return &items.AddItem(std::move(item));
	}
	// A run with all its places filled, as the player would.
	CubeRun Filled(eMagicCubeProductID product) {
		// Places are filled in order because the candidates for a later place can depend on the
		// ones before it. at(0) throws when a place has no candidate, which fails the test.
		CubeRun run = Of(product);
		for (size_t place = 0; place < run.items.size(); place++)
			run.items[place] = run.GetCandidates(player, place).at(0);
		return run;
	}
	// Returns the refusal when the run does not begin. Otherwise the link answers, the callback
	// stores the outcome and a copy of the item, and told is returned. After a refusal, result
	// still holds what an earlier run left there.
	eOutcome Start(const CubeRun& run, Fate fate = Fate::Answered) {
		const Outcome begun = run.Start(player, [&](const Outcome& outcome, const ItemInfo* item) {
			told = outcome.kind;
			result = item ? std::optional(*item) : std::nullopt;
		});
		if (!begun)
			return begun.kind;
		link.Answer(fate);
		return told;
	}
	// Gives what was spent since the last call and sets the balance back to rich, so a second call
	// in a row gives 0.
	int64_t Paid(eAssetType asset) { return rich - std::exchange(Asset(asset), rich); }

	static constexpr int64_t rich = 1'000'000;

	TestLink link;
	UserInventoryData& items = player.Get<UserInventoryData>();
	InventoryManager& bag = player.Get<InventoryManager>();
	eOutcome told = NotNow;
	std::optional<ItemInfo> result;
};

} // namespace

TEST_F(Cube, GemsAndTalismansBecomeNewOnes) {
	struct Case {
		eMagicCubeProductID product;
		int32_t materials;
		eItemQuality from, to;
		eAssetType asset;
		int64_t price;
	};
	// The talisman price is 50 + 5 * 14 = 120 honor points, and its two materials are made with 10
	// and 10 + 11 = 21.
	const Case cases[] = {{SocketJewelry3, 3, A, A, eAssetType::Gold, 50000},
	                      {SocketJewelry, 4, A, S, eAssetType::Gold, 200000},
	                      {SocketJewelry2, 2, S, S, eAssetType::Gold, 150000},
	                      {RerollTalisman, 2, S, S, eAssetType::HonorPoint, 50 + 5 * 14}};
	for (const Case& one : cases) {
		items.inventoryItemList.clear();
		const bool talismans = one.product == RerollTalisman;
		for (int32_t i = 0; i < one.materials; i++)
			Put(talismans ? ItemData::GetNewTalismanItem(game.random, 10 + 11 * i)
			              : ItemData::GetRandomJewel(game.random, one.from));
		EXPECT_EQ(Start(Filled(one.product)), Done) << EnumName(one.product);
		EXPECT_EQ(Paid(one.asset), one.price) << EnumName(one.product);
		ASSERT_EQ(items.inventoryItemList.size(), 1u);
		EXPECT_EQ(items.inventoryItemList[0]->itemQuality, one.to);
		EXPECT_EQ(items.inventoryItemList[0]->row, result->row);
		EXPECT_EQ(items.inventoryItemList[0]->randomSeed, result->randomSeed);
		EXPECT_EQ(result->randomSeed2 == 15, talismans) << "as hard as the two together";
	}
}

TEST_F(Cube, LevelsMoveToAnotherItemOfTheSameKind) {
	// Four fifths of the level move over: 10 gives 8, 15 gives 12, 30 gives 24 and 50 gives 40.
	for (const auto& [level, moved, price] :
	     {std::tuple(10, 8, 1000), {15, 12, 1000}, {30, 24, 2800}, {50, 40, 10500}}) {
		items.inventoryItemList.clear();
		CubeRun run = Of(TransformReinforceLevel);
		EXPECT_EQ(run.GetNeedAmount(), 1000);
		run.items[0] = Put(ItemInfo(eItemID::Sword, S), level);
		// The target already has level 45, which shows that the moved level replaces its own and
		// is not added: 10 from the sword leave the bow at 8.
		ItemInfo* const target = Put(ItemInfo(eItemID::Bow, S), 45);
		Put(ItemInfo(eItemID::PlateHat, S));
		EXPECT_EQ(run.GetCandidates(player, CubeRun::Target), InventoryManager::ItemList{target});
		run.items[1] = target;
		EXPECT_EQ(run.GetPreview()->reinforceLevel, moved);
		EXPECT_EQ(Start(run), Done);
		EXPECT_EQ(target->reinforceLevel, moved);
		EXPECT_EQ(run.items[0]->reinforceLevel, 0);
		EXPECT_EQ(result->row->itemID, eItemID::Bow);
		EXPECT_EQ(Paid(eAssetType::Jewel), price);
	}
	// The bow of the last round still has level 40 and can be a source, so the list may hold one
	// item although this sword stays out.
	Put(ItemInfo(eItemID::Sword, S), 9);
	EXPECT_TRUE(Of(TransformReinforceLevel).GetCandidates(player, CubeRun::Source).size() <= 1) << "9 is too little";
}

TEST_F(Cube, ARaidItemGetsNewValuesAndTheOtherOneIsGone) {
	ItemInfo* const first = Put(ItemData::GetNewRaidItem(game.random, eItemID::RaidPlateHat));
	ItemInfo other = ItemData::GetNewRaidItem(game.random, eItemID::RaidPlateArmor);
	other.DoMakeSocket();
	other.SetSocketItem(ItemData::GetRandomJewel(game.random, S));
	EXPECT_TRUE(Of(CombineRaidItemA).GetCandidates(player, CubeRun::ItemB).empty()) << "A comes first";
	CubeRun run = Of(CombineRaidItemA);
	run.items[0] = first;
	Put(other);
	EXPECT_TRUE(run.GetCandidates(player, CubeRun::ItemB).empty());
	Put(ItemData::GetNewRaidItem(game.random, eItemID::RaidPlateHat));
	run.items[1] = run.GetCandidates(player, CubeRun::ItemB).at(0);
	EXPECT_TRUE(run.GetPreview()->IsUnsetRaidItem());
	EXPECT_EQ(Start(run), Done);
	EXPECT_EQ(Paid(eAssetType::Jewel), 1000);
	// The place turns empty once its item is used up, while first is still the same object with
	// new values.
	EXPECT_FALSE(run.items[1]);
	EXPECT_FALSE(first->IsUnsetRaidItem());
	EXPECT_EQ(first->randomSeed, result->randomSeed);

	// Nobody loses a gem by it.
	CubeRun mixed = Of(CombineRaidItemB);
	ItemInfo second = ItemData::GetNewRaidItem(game.random, eItemID::RaidPlateArmor);
	mixed.items[0] = Put(second);
	mixed.items[1] = mixed.GetCandidates(player, CubeRun::ItemB).at(0);
	EXPECT_EQ(Start(mixed), Done);
	// The gem sat in the armour that was used up and comes back as an item of its own at the end
	// of the bag.
	EXPECT_TRUE(items.inventoryItemList.back()->IsJewel());
}

TEST_F(Cube, ItDoesAllOrNothing) {
	const auto fill = [&] {
		items.inventoryItemList.clear();
		for (int i = 0; i < 6; i++)
			Put(ItemData::GetRandomJewel(game.random, A));
	};
	const auto untouched = [&] {
		return items.inventoryItemList.size() == 6 && Paid(eAssetType::Gold) == 0 && !result;
	};
	fill();
	CubeRun run = Of(SocketJewelry);
	EXPECT_EQ(Start(run), NotEnoughMaterial);
	run = Filled(SocketJewelry);
	EXPECT_EQ(Start(run, Fate::Lost), NoNetwork);
	EXPECT_TRUE(untouched());
	link.refuses = true;
	EXPECT_EQ(Start(run), NoNetwork);
	link.refuses = false;
	run.items[1] = run.items[0];
	EXPECT_EQ(Start(run), NotEnoughMaterial) << "one gem cannot stand for two";
	run = Filled(SocketJewelry);
	Asset(eAssetType::Gold) = 199'999;
	EXPECT_EQ(Start(run), NotEnoughAsset);
	// Without this, Paid would count 1,000,000 - 199,999 = 800,001 as spent.
	Asset(eAssetType::Gold) = rich;
	EXPECT_TRUE(untouched());

	// What happens until the answer comes counts.
	int32_t answers = 0;
	const auto count = [&](const Outcome& outcome, const ItemInfo* item) {
		answers++;
		told = outcome.kind;
		EXPECT_EQ(item != nullptr, bool(outcome));
	};
	// Started without the helper, so that the bag can change between the start and the answer.
	EXPECT_EQ(run.Start(player, count), Done);
	EXPECT_TRUE(bag.RemoveItem(run.items[2].Get()));
	link.Answer();
	EXPECT_EQ(told, NotEnoughMaterial);
	EXPECT_EQ(items.inventoryItemList.size(), 5u);
	fill();
	EXPECT_EQ(Filled(SocketJewelry).Start(player, count), Done);
	Asset(eAssetType::Gold) = 0;
	link.Answer();
	EXPECT_EQ(told, NotEnoughAsset);
	Asset(eAssetType::Gold) = rich;
	EXPECT_TRUE(untouched());
	while (!bag.IsFullInventory())
		Put(ItemInfo(eItemID::Bow));
	// A full bag stops the run even though its four materials would leave places free.
	EXPECT_EQ(Start(Filled(SocketJewelry)), NoRoom);
	EXPECT_EQ(answers, 2);
}

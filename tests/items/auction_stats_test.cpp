/*
 * Rolls 500 random gems and 500 talismans from a fixed seed and checks the list of stats that the
 * auction helper gives for them. Gems whose single stat is Attack must share one hash code,
 * whatever value was rolled.
 */
#include "items/auction_stats.h"

#include "engine/random.h"
#include "foundation/text_hash.h"
#include "items/item_data.h"
#include "items/item_info.h"
#include "items/random_items.h"

#include <gtest/gtest.h>

TEST(AuctionStats, HashIsTheSameForAllItemsWithTheSameKindsOfStats) {
	Random random(1);
	int found = 0;
	for (int i = 0; i < 500; i++) {
		const ItemInfo gem = ItemData::GetRandomJewel(random, i % 2 == 0 ? eItemQuality::A : eItemQuality::S);
		const auto stats = Util::GetAuctionItemStatsList(gem);
		ASSERT_EQ(stats.size(), gem.GetStatAddList().size());
		if (stats.size() != 1 || stats[0].statType != eStatType::Attack)
			continue;
		found++;
		EXPECT_GT(stats[0].longStatValue, 0);
		EXPECT_EQ(Util::GetAutionItemStatsHashCode(gem), TextHash("1AttackNoneLongValue"));
	}
	// Without a match the hash check above would pass without having run.
	EXPECT_GT(found, 0);
	for (int i = 0; i < 500; i++) {
		const ItemInfo talisman = ItemData::GetNewTalismanItem(random, 10);
		const auto stats = Util::GetAuctionItemStatsList(talisman);
		ASSERT_EQ(stats.size(), 1u);
		EXPECT_GT(double(stats[0].longStatValue) + double(stats[0].floatStatValue), 0);
	}
}

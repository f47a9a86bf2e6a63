#include "auction/auction_market.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/preference_keys.h"
#include "items/auction_stats.h"
#include "items/inventory_manager.h"
#include "social/player_identity.h"

#include <algorithm>

namespace {

// Gives himself a name, and then sells gems and talismans that nobody wears, a little below what such items brought
// lately.
class AuctionHabit : public Habit {
public:
	void Play(UserData& player) override {
		if (!player.userSaveData.settingNickname) {
			std::string name = "P" + std::to_string(Util::GetUserNo());
			player.Get<PlayerIdentity>().Introduce(name, 1, [](const Outcome&) {});
			return;
		}
		const InventoryManager::ItemList items = player.Get<InventoryManager>().GetAuctionItemListForCreateAuction();
		if (items.empty() || !AuctionMarket::CanTrade(player))
			return;
		RequestRecentlyAuctionData similar;
		similar.itemType = int32_t(Util::GetItemTypeCodeForSearchAuction(*items[0]));
		similar.hashCode = Util::GetAutionItemStatsHashCode(*items[0]);
		const auto offer = [&player, sales = sales, item = Ref(items[0])](const AuctionDataClass* similar) {
			if (similar && item)
				Offer(player, *item, TradedItem::ReadAll(similar->auctionDataList), sales);
		};
		Requests::Send<RequestRecentlyAuctionData>(&player.Get<InventoryManager>(), similar, offer);
	}

	std::string Tell(const UserData&) const override { return Format("sales {0}", *sales); }

private:
	static void Offer(UserData& player, ItemInfo& item, const std::vector<TradedItem>& similar,
	                  const std::shared_ptr<int64_t>& sales) {
		const int64_t usual = AuctionMarket::GetAveragePrice(similar);
		const int64_t price =
		    std::clamp<int64_t>(usual * 9 / 10, AuctionMarket::lowestPrice, AuctionMarket::highestPrice);
		AuctionMarket::Sell(player, item, {price}, [sales](const AddAuctionResultClass* answer) {
			*sales += answer && answer->result == eAddAuctionResultType::AddSuccess;
		});
	}

	// The answer can come after the last of his hours.
	std::shared_ptr<int64_t> sales = std::make_shared<int64_t>(0);
};

const bool sells = Habit::Add<AuctionHabit>("Auction", 95);

} // namespace

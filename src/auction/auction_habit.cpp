/*
 * Adds a habit that trades at the auction house in two rounds of requests: the first fetches a
 * list to compare with, and its callback sends the sale or purchase itself. Play decides what to
 * begin, and AuctionMarket applies the rules of trading. Successes are counted in two shared
 * numbers, which Tell reports.
 */
#include "auction/auction_market.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/preference_keys.h"
#include "heroes/user_character_data.h"
#include "items/auction_stats.h"
#include "items/inventory_manager.h"
#include "social/player_identity.h"

#include <algorithm>

namespace {

// Gives himself a name, and then sells the gems and talismans that he has found, a little below the cheapest such item
// that somebody bought lately. For the free places of his team he buys cheap ones.
class AuctionHabit : public Habit {
public:
	void Play(UserData& player) override {
		// Without a name CanTrade would refuse, so this turn goes into asking for one and trading
		// waits for a later call.
		if (!player.userSaveData.settingNickname) {
			std::string name = "P" + std::to_string(Util::GetUserNo());
			player.Get<PlayerIdentity>().Introduce(name, 1, [](const Outcome&) {});
			return;
		}
		if (!AuctionMarket::CanTrade(player))
			return;
		Sell(player);
		// Counts the calls that get this far. The first purchase is tried as soon as the purse is
		// full; one begun at minute 10 puts the next at 70 or later. With too few jewels
		// nextPurchase stays as it is, so the next call tries again.
		if (++minute >= nextPurchase && player.IsEnoughAsset(eAssetType::Jewel, purse)) {
			nextPurchase = minute + 60;
			Buy(player);
		}
	}

	std::string Tell(const UserData&) const override { return Format("sales {0}, purchases {1}", *sales, *purchases); }

private:
	static constexpr int64_t purse = 300; // jewels; a cheap one costs less, and the rest brings heroes

	void Sell(UserData& player) const {
		const InventoryManager::ItemList items = player.Get<InventoryManager>().GetAuctionItemListForCreateAuction();
		if (items.empty())
			return;
		RequestRecentlyAuctionData similar;
		similar.itemType = int32_t(Util::GetItemTypeCodeForSearchAuction(*items[0]));
		similar.hashCode = Util::GetAutionItemStatsHashCode(*items[0]);
		// The item may be gone by the time the answer comes, hence the Ref and the check. Without
		// an answer nothing is offered.
		const auto offer = [&player, sales = sales, item = Ref(items[0])](const AuctionDataClass* similar) {
			if (similar && item)
				Offer(player, *item, TradedItem::ReadAll(similar->auctionDataList), sales);
		};
		Requests::Send<RequestRecentlyAuctionData>(&player.Get<InventoryManager>(), similar, offer);
	}

	static void Offer(UserData& player, ItemInfo& item, const std::vector<TradedItem>& similar,
	                  const std::shared_ptr<int64_t>& sales) {
		const auto cheapest = std::ranges::min_element(similar, {}, &TradedItem::price);
		// Nine tenths of the cheapest price, rounded down: 1,005 gives 904. A price of 105 gives
		// 94, which is raised to the permitted 100, and so is the 0 that stands for no similar
		// sales.
		const int64_t price =
		    std::max<int64_t>(cheapest == similar.end() ? 0 : cheapest->price * 9 / 10, AuctionMarket::lowestPrice);
		AuctionMarket::Sell(player, item, {price}, [sales](const AddAuctionResultClass* answer) {
			*sales += answer && answer->result == eAddAuctionResultType::AddSuccess;
		});
	}

	void Buy(UserData& player) const {
		RequestAuctionDataClass cheapest;
		cheapest.itemType = int32_t(eShowAuctionListType::AllTalisman);
		cheapest.sortOrderType = eAuctionOrderType::Price;
		const auto choose = [&player, purchases = purchases](const AuctionDataClass* market) {
			if (!market)
				return;
			// Takes the first suitable offer of a list requested in order of price, and stops
			// after one request, whatever comes of it.
			for (const TradedItem& offer : TradedItem::ReadAll(market->auctionDataList))
				if (IsWanted(player, offer)) {
					AuctionMarket::Buy(player, offer, [purchases](const RequestAuctionResultClass* answer) {
						*purchases += answer && answer->resultAuctionState == eResultAuctionStateType::Ok;
					});
					return;
				}
		};
		Requests::Send<RequestAuctionDataClass>(&player.Get<InventoryManager>(), cheapest, choose);
	}

	// Affordable is not enough: one of the allocated heroes must also be able to wear the
	// talisman.
	static bool IsWanted(const UserData& player, const TradedItem& offer) {
		return AuctionMarket::CanBuy(player, offer) &&
		       std::ranges::any_of(
		           player.Get<UserCharacterData>().GetAllocatedCharacterList(-1),
		           [&](const UserCharacterInfo* hero) { return hero->CanEquipmentTalismanItem(offer.item); });
	}

	// The answers can come after the last of his hours.
	std::shared_ptr<int64_t> sales = std::make_shared<int64_t>(0);
	std::shared_ptr<int64_t> purchases = std::make_shared<int64_t>(0);
	int32_t minute = 0, nextPurchase = 0;
};

// Initialising this constant is what registers the habit; its value is not read here.
const bool sells = Habit::Add<AuctionHabit>("Auction", 45);

} // namespace

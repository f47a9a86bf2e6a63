/*
 * Checks, prices and carries out a player's dealings at the auction house. The Can functions
 * change nothing and give the reason for a refusal. Sell and Buy check first, and like Cancel they
 * send a request and return; goods and money move later, in the callback that takes the reply.
 * Buying and cancelling share Ask, which runs a finishing step on Ok before it hands on the
 * answer. The callbacks hold a reference to the player, who must still exist when they run.
 */
#include "auction/auction_market.h"

#include "data/mail_data.h"
#include "data/unpaid_answer.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/system_popup.h"
#include "items/auction_stats.h"
#include "items/inventory_manager.h"
#include "items/item_names.h"
#include "items/item_rewards.h"

#include <algorithm>

Outcome AuctionMarket::CanTrade(const UserData& player) {
	if (!player.userSaveData.settingNickname)
		return {eOutcome::NotReached, Locale::Text("닉네임을 설정해야 모든 경매 기능을 이용할 수 있습니다.")};
	if (player.GetRealMaxStage(eStageMode::Forest) < openingStage)
		return {eOutcome::StageLocked,
		        Format(Locale::Text("{0} 스테이지를 클리어해야 모든 경매 기능을 이용할 수 있습니다."), openingStage)};
	return eOutcome::Done;
}

// -- selling

int64_t AuctionMarket::GetCommission(const Terms& terms) {
	constexpr int64_t least = 5;
	// Works in hundredths to stay with whole numbers. At 5 per cent a price of 130 gives 650, so 6
	// and a half, which becomes 6; a price of 150 gives 750 and becomes 8. At 3 per cent a price
	// of 100 would cost 3, but the least is 5.
	const int64_t hundredfold = terms.price * commissionRates.at(terms.duration);
	const int64_t whole = hundredfold / 100, rest = hundredfold % 100;
	return std::max(whole + (rest > 50 || (rest == 50 && whole % 2 != 0)), least); // halves go to the even number
}

Outcome AuctionMarket::CanSell(const UserData& player, const ItemInfo* item, const Terms& terms) {
	if (const Outcome can = CanTrade(player); !can)
		return can;
	// Looks for this very object among the items that may be sold, not for an equal one.
	if (!item || std::ranges::count(player.Get<InventoryManager>().GetAuctionItemListForCreateAuction(), item) == 0)
		return {eOutcome::NotEnoughMaterial, Locale::Text("경매 물품을 선택해 주세요.")};
	const int32_t lowest = terms.assetType == eAssetType::Gold ? lowestPriceInGold : lowestPrice;
	if (terms.price < lowest)
		return {eOutcome::NotOffered, Format("{0}\r\n{1}: {2}", Locale::Text("입력된 즉시 구매가 너무 낮습니다."),
		                                     Locale::Text("최소 즉시 구매가"), lowest)};
	if (terms.price > highestPrice)
		return {eOutcome::NotOffered,
		        Format("{0}\r\n{1}: {2}", Locale::Text("입력된 즉시 구매가 너무 높습니다."),
		               Locale::Text("최대 즉시 구매가"),
		               ExtensionMethods::ToNumberFormat(highestPrice) + Util::GetAbbString(highestPrice))};
	if (!player.IsEnoughAsset(terms.assetType, GetCommission(terms)))
		return NotEnough(terms.assetType, GetCommission(terms));
	return eOutcome::Done;
}

// The server has taken an offer whose item or commission is no longer there. Without its answer the game ends unsaved:
// what was not saved has never been for sale.
static void Withdraw(UserData& player, const RequestAddAuctionDataClass& offer, const AuctionMarket::Sold& then) {
	Util::SendError("ActionAdd: the item or the commission is gone");
	// Runs with null both when no reply came and when the request could not be sent. Then the
	// popup appears, and neither the save nor the seller's callback follows. With a reply the
	// seller hears of an ordinary failure.
	const auto tell = [&player, then](const ReplyUnread* reply) {
		if (!reply)
			return Util::SystemPopupNeeded()({eSystemPopupType::CriticalError});
		player.Save();
		const AddAuctionResultClass failed{eAddAuctionResultType::AddFailed};
		then(&failed);
	};
	if (!Requests::Send<RequestDeleteAuctionData>(&player.Get<InventoryManager>(), {offer}, tell))
		tell(nullptr);
}

Outcome AuctionMarket::Sell(UserData& player, ItemInfo& item, const Terms& terms, Sold then) {
	if (const Outcome can = CanSell(player, &item, terms); !can)
		return can;
	if (!player.HasNetwork())
		return eOutcome::NoNetwork;
	// The offer is kept whole, because the callback compares against its text and Withdraw sends
	// it once more.
	RequestAddAuctionDataClass offer;
	offer.itemType = item.GetItemTypeForAuction();
	offer.itemData = Util::Serialize(item.ToRecord());
	offer.itemStats = Util::GetAuctionItemStatsData(item);
	offer.durationHour = durations.at(terms.duration);
	offer.assetType = terms.assetType;
	// Fits, since CanSell has already refused prices above 900,000.
	offer.assetAmount = int32_t(terms.price);
	offer.itemStatsHashCode = Util::GetAutionItemStatsHashCode(item);

	// Item and commission are taken only on AddSuccess. A refusal or a missing answer leaves both
	// with the player and goes straight to the callback.
	const auto take = [&player, item = Ref(&item), offer, commission = GetCommission(terms),
	                   then](const AddAuctionResultClass* answer) {
		if (answer && answer->result == eAddAuctionResultType::AddSuccess) {
			// The player goes on playing meanwhile: he may have used the item or changed it, or have no money left.
			const bool isSame = item && Util::Serialize(item->ToRecord()) == offer.itemData;
			// RemoveItem stands last because it is the one condition that changes something: if
			// the item differs or the money is short, the inventory stays untouched. The
			// commission is taken after the removal has succeeded.
			if (!isSame || !player.IsEnoughAsset(offer.assetType, commission) ||
			    !player.Get<InventoryManager>().RemoveItem(item.Get()))
				return Withdraw(player, offer, then);
			player.IncreaseAsset(offer.assetType, -commission, "AuctionAdd");
			player.Save(SaveNeed::High);
		}
		then(answer);
	};
	const bool asked = Requests::Send<RequestAddAuctionDataClass>(&player.Get<InventoryManager>(), offer, take);
	return asked ? eOutcome::Done : eOutcome::NoNetwork;
}

// -- buying

int64_t AuctionMarket::GetTax(int64_t price) {
	// Five per cent on top of the price, rounded down: 1,000 costs the buyer 1,050, and 119 costs
	// 124.
	return price / 20;
}

Outcome AuctionMarket::CanBuy(const UserData& player, const TradedItem& offer) {
	if (const Outcome can = CanTrade(player); !can)
		return can;
	if (Util::IsMe(offer.trader))
		return {eOutcome::NotOffered, Locale::Text("내가 등록한 경매 물건입니다.")};
	const int64_t total = offer.price + GetTax(offer.price);
	return player.IsEnoughAsset(offer.assetType, total) ? eOutcome::Done : NotEnough(offer.assetType, total);
}

static void MailItem(UserData& player, const std::string& title, const ItemInfo& item) {
	Util::SendMail(player, title, {Util::ToReward(item)});
	player.Save();
}

// Asks for an offer, and lets `finish` do what the server's yes brings.
static Outcome Ask(UserData& player, eRequestAuctionStateType what, const TradedItem& offer,
                   const std::function<void()>& finish, const AuctionMarket::Answered& then) {
	if (!player.HasNetwork())
		return eOutcome::NoNetwork;
	const auto take = [finish, then](const RequestAuctionResultClass* answer) {
		// The finishing step comes before the callback, so the callback already finds the goods
		// and the money moved. For a refusal or null the callback alone runs.
		if (answer && answer->resultAuctionState == eResultAuctionStateType::Ok)
			finish();
		then(answer);
	};
	const bool asked = Requests::Send<RequestAuctionClass>(&player.Get<InventoryManager>(), {what, offer.no}, take);
	return asked ? eOutcome::Done : eOutcome::NoNetwork;
}

Outcome AuctionMarket::Buy(UserData& player, const TradedItem& offer, Answered then) {
	if (const Outcome can = CanBuy(player, offer); !can)
		return can;
	// Copies the offer, because the caller's list may be gone when the answer arrives. The money
	// is consumed here for the first time and may have been spent since CanBuy looked; the
	// exception then keeps the item from being mailed.
	const auto finish = [&player, offer] {
		if (!player.ConsumeAsset(offer.assetType, offer.price + GetTax(offer.price), "AuctionPurchase"))
			throw UnpaidAnswer();
		ItemInfo bought = offer.item;
		bought.isBinded = true;
		MailItem(player, Locale::Text("경매 낙찰"), bought);
	};
	return Ask(player, eRequestAuctionStateType::Purchase, offer, finish, then);
}

Outcome AuctionMarket::Cancel(UserData& player, const TradedItem& offer, Answered then) {
	// Sends the item back as it was offered, without binding it as a purchase does. The commission
	// is not returned.
	const auto finish = [&player, item = offer.item] { MailItem(player, Util::GetItemName(item), item); };
	return Ask(player, eRequestAuctionStateType::Cancel, offer, finish, then);
}

int64_t AuctionMarket::GetAveragePrice(std::span<const TradedItem> sales) {
	// A span may not be cut longer than it is, hence the minimum. With 12 sales the first 10
	// count; the average is rounded down, so 100 and 101 give 100.
	sales = sales.first(std::min(sales.size(), comparedSales));
	int64_t sum = 0;
	for (const TradedItem& sale : sales)
		sum += sale.price;
	return sales.empty() ? 0 : sum / int64_t(sales.size());
}

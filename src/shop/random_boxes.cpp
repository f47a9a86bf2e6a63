/*
 * Sells several random boxes in one purchase. Buy checks the product, the count and the funds at
 * once, then asks the server for a sign of life, and pays, draws and mails when the answer
 * arrives.
 */
#include "shop/random_boxes.h"

#include "data/user_data.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "items/item_rewards.h"
#include "net/shared_requests.h"
#include "shop/store_data.h"

int64_t RandomBoxes::GetPrice(const StoreInfo& box, int32_t count) {
	// Stops at the limit of the type where a plain product could overflow.
	return Util::SaturatedMultiply(box.GetNeedAmount(), count);
}

Outcome RandomBoxes::Buy(UserData& player, const StoreInfo& box, int32_t count, Then then) {
	const int64_t price = GetPrice(box, count);
	if (box.IsFree() || box.GetReturnAsset() != eAssetType::RandomBox || count < 1 || count > maxCount || price < 1)
		return eOutcome::NotOffered;
	if (!player.IsEnoughAsset(box.GetNeedAsset(), price))
		return NotEnough(box.GetNeedAsset(), price);
	if (!player.HasNetwork())
		return eOutcome::NoNetwork;
	// Holds references to the player and the box, so both must outlive the request; the price is a
	// copy and stays as it was.
	const auto open = [&player, &box, count, price, then](const ReplyUnread* reply) {
		if (!reply)
			return then(eOutcome::NoNetwork, {});
		// Paid here and not earlier, because the funds may have been spent while waiting. Nothing
		// is drawn when it fails.
		if (!player.ConsumeAsset(box.GetNeedAsset(), price, "PurchaseRandomItem"))
			return then(NotEnough(box.GetNeedAsset(), price), {});
		std::vector<ItemInfo> items;
		for (int32_t i = 0; i < count; i++)
			items.push_back(box.GetRandomItem());
		Util::MailItems(player, Locale::Text("아이템 구입"), items);
		player.Save();
		then(eOutcome::Done, items);
	};
	// The catalogue keeps its products as long as there is a player.
	const bool asked = Requests::Send<RequestJustCheckConnect>(&player.Get<StoreData>(), {}, open);
	return asked ? eOutcome::Done : eOutcome::NoNetwork;
}

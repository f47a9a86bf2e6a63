/*
 * Carries out what a player does in the store: taking free products, being paid for adverts, and
 * buying with an asset. Each way checks the product first, then gives the goods, records the use
 * or purchase on the StoreInfo, and saves. Claims of some assets and purchases in larger numbers
 * first ask the server, and go on in a callback. That callback holds references to player and
 * product, so both must outlive the request. The result goes to the caller as an outcome with a
 * list of what was given.
 */
#include "shop/store.h"

#include "data/rewards.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "engine/random.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "items/item_names.h"
#include "items/item_rewards.h"
#include "items/user_artifact_data.h"
#include "net/shared_requests.h"
#include "shop/ad_vip.h"
#include "shop/buff_manager.h"
#include "shop/store_data.h"

using enum eStoreItemID;
using Asset = eAssetType;
using Rewards = std::vector<AssetInfoClass>;

namespace {

// The catalogue keeps its products as long as there is a player.
void AskServer(UserData& player, const std::function<void(bool reached)>& then) {
	const auto take = [then](const ReplyUnread* reply) { then(reply != nullptr); };
	// Without a network, or when Send refuses the request, the caller hears false at once instead
	// of waiting for a reply.
	if (!player.HasNetwork() ||
	    !Requests::Send<RequestJustCheckConnect>(&player.Get<StoreData>(), {}, take, {.isPress = true}))
		then(false);
}

std::string GetSource(std::string_view place, const StoreInfo& product, int64_t amount) {
	return Format("{0}: {1}({2})", place, EnumName(product.storeItemID), amount);
}

bool IsBoost(const StoreInfo& product) {
	return product.GetReturnAsset() == Asset::Speed || product.GetReturnAsset() == Asset::GoldBuff;
}

// A grant would give the time alone; the boost has to be on, too.
void AddBoost(UserData& player, const AssetInfoClass& boost) {
	const bool isSpeed = boost.assetType == Asset::Speed;
	player.Get<BuffManager>().AddBuff(isSpeed ? eBuffMenuType::Speed : eBuffMenuType::StageGold2x, boost.amount);
}

// The goods go out by mail; the returned list describes them for the caller and grants nothing.
Rewards MailAll(UserData& player, const std::string& title, const std::vector<ItemInfo>& items) {
	Util::MailItems(player, title, items);
	Rewards rewards;
	for (const ItemInfo& item : items)
		rewards.push_back(Util::ToReward(item));
	return rewards;
}

// -- what is free

// A few of each plain material.
std::vector<ItemInfo> GetRandomMaterials() {
	Random& random = Game::Current().random;
	std::vector<ItemInfo> materials;
	for (const eItemID id : {eItemID::Essence, eItemID::Metal, eItemID::Fabric, eItemID::Panel, eItemID::Powder}) {
		// Quality and count are drawn anew for each material, so one package can mix B and C.
		materials.emplace_back(id, random.Range(0, 4) == 0 ? eItemQuality::B : eItemQuality::C);
		materials.back().itemCount = random.Range(3, 11);
	}
	return materials;
}

Rewards TakeFree(UserData& player, StoreInfo& product) {
	// Starts the cool-down before anything is given. A boost is already added here, which is why
	// the branches below leave it out: a second grant would double it.
	product.DoUse(false); // which gives a boost its time
	Rewards given{product.GetReturnAssetInfo()};
	if (product.GetReturnAsset() == Asset::RandomBox) {
		const ItemInfo item = product.GetRandomItem();
		given = MailAll(player, Util::GetItemName(item), {item});
	} else if (product.GetReturnAsset() == Asset::Package) {
		given = MailAll(player, product.GetItemTitle(), GetRandomMaterials());
	} else if (!IsBoost(product)) {
		Util::GiveRewards(player, given, GetSource("Free Store", product, given[0].amount));
	}
	player.Save();
	return given;
}

// -- what has a price

// The rest belongs to places that the game does not have.
bool IsForSale(const StoreInfo& product) {
	switch (product.GetReturnAsset()) {
	case Asset::Gold:
	case Asset::Silver:
	case Asset::RebirthPoint:
	case Asset::ResetTicket:
	case Asset::DungeonTicket:
	case Asset::PvPTicket:
	case Asset::Speed:
	case Asset::GoldBuff:
	case Asset::RandomBox:
		return !product.IsFree();
	case Asset::Item:
		// An item product is sold only if its reward converts to an item, since HandOver
		// dereferences that conversion without asking again.
		return Util::ToItem(product.GetReturnAssetInfo()).has_value();
	default:
		return false;
	}
}

Rewards HandOver(UserData& player, StoreInfo& product, int32_t count) {
	AssetInfoClass given = product.GetReturnAssetInfo();
	const int64_t bonus = Store::GetGoldBonus(player, product, count);
	// The bonus becomes part of the amount. Two JewelToGold1 with a bonus rate of 0.25 give
	// 600,000 + 150,000 = 750,000 gold.
	given.amount = Util::SaturatedAdd(Util::SaturatedMultiply(given.amount, count), bonus);
	switch (given.assetType) {
	case Asset::RandomBox: {
		std::vector<ItemInfo> items;
		// Draws once for each box, so that several boxes bought together can hold different items.
		for (int32_t i = 0; i < count; i++)
			items.push_back(product.GetRandomItem());
		return MailAll(player, Locale::Text("아이템 구입"), items);
	}
	case Asset::Item: {
		ItemInfo item = *Util::ToItem(given);
		item.itemCount = Util::ToWhole<int32_t>(double(given.amount));
		return MailAll(player, Util::GetItemName(item), {item});
	}
	case Asset::Speed:
	case Asset::GoldBuff:
		AddBoost(player, given);
		break;
	case Asset::DungeonTicket:
	case Asset::PvPTicket:
		break; // more room for them, which the catalogue gives
	default:
		player.IncreaseAsset(given.assetType, given.amount, GetSource("PurchaseAsset", product, given.amount), bonus);
	}
	return {given};
}

} // namespace

void Store::Claim(UserData& player, StoreInfo& product, const Then& then) {
	if (!product.IsFree() || product.IsAdvertised() || product.GetReturnAmount() == 0)
		return then(eOutcome::NotOffered, {});
	if (!product.CanUse())
		return then(eOutcome::NotNow, {});
	// Assets up to HonorPoint in the enum's order are given at once; those after it, such as
	// boxes, wait for the server.
	if (product.GetReturnAsset() <= Asset::HonorPoint)
		return then(eOutcome::Done, TakeFree(player, product));
	// The first CanUse was asked before the request went out. Another claim may have started the
	// cool-down since then, so it is asked again when the answer comes.
	AskServer(player, [&player, &product, then](bool reached) {
		if (!reached)
			then(eOutcome::NoNetwork, {});
		else if (!product.CanUse()) // tapped twice
			then(eOutcome::NotNow, {});
		else
			then(eOutcome::Done, TakeFree(player, product));
	});
}

Outcome Store::PayAdvert(UserData& player, StoreInfo& product) {
	if (!product.IsAdvertised())
		return eOutcome::NotOffered;
	if (!product.CanUse())
		return eOutcome::NotNow;
	Requests::Send(ADLogInfoClass{int32_t(product.storeItemID)});
	// For an advertised product this sets the time of use and adds no boost, so AddBoost below
	// gives it exactly once.
	product.DoUse(true);
	const AssetInfoClass reward = product.GetReturnAssetInfo();
	if (IsBoost(product))
		AddBoost(player, reward);
	else
		Util::GiveRewards(player, {reward}, GetSource("StoreUI", product, reward.amount));
	player.Save();
	return eOutcome::Done;
}

// The result also decides how Buy proceeds: 1 means a purchase at once that is counted by
// DoPurchase, more means asking the server first.
int32_t Store::GetMaxCount(const StoreInfo& product) {
	constexpr int32_t many = 1000;
	switch (product.GetReturnAsset()) {
	case Asset::RandomBox:
		return 100;
	case Asset::Gold:
		return product.storeItemID == JewelToGold3 ? 100 : many;
	case Asset::RebirthPoint:
	case Asset::Item:
	case Asset::GoldBuff:
		return many;
	case Asset::ResetTicket:
		return product.GetNeedAsset() == Asset::Jewel ? many : 1;
	case Asset::Speed:
		return product.storeItemID == HonorSpeed3x1 ? 1 : many;
	default:
		return 1;
	}
}

int64_t Store::GetPrice(const StoreInfo& product, int32_t count) {
	return Util::SaturatedMultiply(product.GetNeedAmount(), count);
}

int64_t Store::GetGoldBonus(const UserData& player, const StoreInfo& product, int32_t count) {
	if (product.GetReturnAsset() != Asset::Gold)
		return 0;
	// The two rates are added, not multiplied: 0.1 from the artifact and 0.2 from ADVIP make 0.3
	// of the gold bought.
	const float rate = player.Get<UserArtifactData>().GetAllocatedAbilityValue(eArtifactAbilityType::AbundanceRing) +
	                   player.Get<ADVIP>().GetRewardRate(eADVIPRewardType::ExchangeGoldIncrease);
	return Util::ToLong(rate * float(Util::SaturatedMultiply(product.GetReturnAmount(), count)));
}

void Store::Buy(UserData& player, StoreInfo& product, int32_t count, const Then& then) {
	if (!IsForSale(product) || !product.CanPurchase() || count < 1 || count > GetMaxCount(product))
		return then(eOutcome::NotOffered, {});
	const int64_t price = GetPrice(product, count);
	// Refuses early, before the server is asked. The price is fixed here and captured, so that a
	// later change of the product does not alter what is paid.
	if (!player.IsEnoughAsset(product.GetNeedAsset(), price))
		return then(NotEnough(product.GetNeedAsset(), price), {});
	const bool isMany = GetMaxCount(product) > 1;
	const auto pay = [&player, &product, count, price, isMany, then] {
		const char* const from = product.GetReturnAsset() == Asset::RandomBox ? "PurchaseRandomItem" : "";
		// The assets may have been spent while the request was under way, so the payment itself
		// decides and nothing is handed over if it fails.
		if (!player.ConsumeAsset(product.GetNeedAsset(), price, from))
			return then(NotEnough(product.GetNeedAsset(), price), {});
		const Rewards given = HandOver(player, product, count);
		// DoPurchase counts one purchase and raises ticket limits; CountToday takes the whole
		// count but keeps it for JewelToGold1 alone.
		isMany ? product.CountToday(count) : product.DoPurchase();
		player.Save();
		then(eOutcome::Done, given);
	};
	if (!isMany)
		return pay();
	AskServer(player, [pay, then](bool reached) { reached ? pay() : then(eOutcome::NoNetwork, {}); });
}

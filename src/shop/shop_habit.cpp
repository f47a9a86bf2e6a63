/*
 * Plays one round in the shops for a player: the attendance gift, the special offers, the free
 * tab, and last gold and speed if they are short. Prices and limits are left to
 * SpecialShopManager::Purchase and Store, while this code counts what succeeded in two totals. The
 * store amounts are refreshed before the free tab is read, because products keep them cached. Some
 * answers come from the server, so the totals can still grow after Play has returned.
 */
#include "data/ad_delays.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "shop/attendance_manager.h"
#include "shop/buff_manager.h"
#include "shop/special_shop_manager.h"
#include "shop/store.h"
#include "shop/store_data.h"

namespace {

// Takes the day's gift and all that is free. Whoever has many jewels buys the special offers, speed, and gold when it
// is short.
class ShopHabit : public Habit {
public:
	void Play(UserData& player) override {
		player.Get<AttendanceManager>().SetCliamed();
		SpecialShopManager& shop = player.Get<SpecialShopManager>();
		// Goes through a copy, because Purchase calls CheckDate, which can rebuild
		// specialShopItemList and would leave the loop with dangling references.
		for (const SpecialShopItem& offer : std::vector(shop.specialShopItemList))
			shop.Purchase(offer.itemID);

		StoreData& store = player.Get<StoreData>();
		store.UpdateStoreData();
		for (StoreInfo* const product : store.GetItemList(eStoreType::FreeShop)) {
			// The order of the conditions matters: an advert is watched only when the cool-down is
			// over, and paid only when WatchAD returned true.
			if (product->IsAdvertised())
				taken += product->CanUse() && Util::WatchAD(player) && Store::PayAdvert(player, *product);
			else
				Store::Claim(player, *product, [this](const Outcome& outcome, const auto&) { taken += bool(outcome); });
		}
		if (player.GetAssetAmount(eAssetType::Gold) < 100'000)
			Buy(player, eStoreItemID::JewelToGold1);
		if (!player.Get<BuffManager>().IsRemainTime(eBuffMenuType::Speed))
			Buy(player, eStoreItemID::Speed3x);
	}

	std::string Tell(const UserData&) const override { return Format("free goods {0}, bought {1}", taken, bought); }

	std::string Describe(const UserData& player) const override {
		const UserSaveData& save = player.userSaveData;
		std::string text = Format("boosts {0} {1} {2} {3}\n", save.finishSpeedTime, save.finishGoldBuffTime,
		                          save.finishAutoLevelUpTime, save.finishAutoExtractTime);
		for (int32_t id = 0; id < int32_t(eStoreItemID::Max); id++)
			text += Format("product {0} {1}\n", id,
			               Util::Serialize<StoreInfoClass>(*player.Get<StoreData>().GetStoreInfo(eStoreItemID(id))));
		return text;
	}

private:
	void Buy(UserData& player, eStoreItemID id) {
		StoreInfo& product = *player.Get<StoreData>().GetStoreInfo(id);
		// Asks for three times the price but buys one, so that a reserve stays: JewelToGold1 costs
		// 100 jewels and needs 300 here.
		if (player.IsEnoughAsset(product.GetNeedAsset(), Store::GetPrice(product, 3)))
			Store::Buy(player, product, 1, [this](const Outcome& outcome, const auto&) { bought += bool(outcome); });
	}

	int64_t taken = 0;
	int64_t bought = 0;
};

const bool shops = Habit::Add<ShopHabit>("Shop", 30);

} // namespace

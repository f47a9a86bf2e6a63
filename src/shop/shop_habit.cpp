#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "shop/attendance_manager.h"
#include "shop/special_shop_manager.h"
#include "shop/store_data.h"

namespace {

// Takes the day's gift, the free jewels, and whatever else the jewels are enough for.
class ShopHabit : public Habit {
public:
	void Play(UserData& player) override {
		player.Get<AttendanceManager>().SetCliamed();
		SpecialShopManager& shop = player.Get<SpecialShopManager>();
		for (const SpecialShopItem& offer : std::vector(shop.specialShopItemList))
			shop.Purchase(offer.itemID);
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (int32_t id = 0; id < int32_t(eStoreItemID::Max); id++)
			text += Format("product {0} {1}\n", id,
			               Util::Serialize<StoreInfoClass>(*player.Get<StoreData>().GetStoreInfo(eStoreItemID(id))));
		return text;
	}
};

const bool shops = Habit::Add<ShopHabit>("Shop", 30);

} // namespace

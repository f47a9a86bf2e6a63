/*
 * Shows how many of each material the player holds and opens the item shop for the shortfall. The
 * slots start empty, and both the refresh and the purchase pass over a slot without an item.
 * OnResult counts again, so the numbers follow a purchase once a message box reports back.
 */
#include "data/my_player.h"
#include "engine/window.h"
#include "items/inventory_manager.h"
#include "items/screens/item.h"
#include "ui/doors/items.h"
#include "ui/message_box_manager.h"

#include <algorithm>

// The materials of a hero's power-up: how many of each the player has, and the way to more. No hero takes any yet.
class HeroLevelPowerUp : public Window, public iMessageBox {
public:
	void UpdateInfo();
	int64_t GetNeedAmountForPurchase(const ItemInfo& material) const;

	void OnClick_Upgrade() {}
	void OnClick_PlusMaterial1() { BuyMaterial(0); }
	void OnClick_PlusMaterial2() { BuyMaterial(1); }
	void OnClick_PlusMaterial3() { BuyMaterial(2); }
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateInfo(); }

	void Made() override;

private:
	void BuyMaterial(size_t place);

	std::vector<Ref<Item>> item;
	BIND(HeroLevelPowerUp, item)
	HANDLERS(HeroLevelPowerUp, OnClick_Upgrade, OnClick_PlusMaterial1, OnClick_PlusMaterial2, OnClick_PlusMaterial3)

	int64_t needMaterialAmount = 0;
};

static const auto heroLevelPowerUp = WindowOf<HeroLevelPowerUp>(eMessageBoxType::HeroLevelPowerUp);

static int64_t GetHeld(const ItemInfo& material) {
	return Mine<InventoryManager>().GetItemCount(material);
}

void HeroLevelPowerUp::Made() {
	for (const Ref<Item>& material : item)
		material->SetEmpty();
}

void HeroLevelPowerUp::UpdateInfo() {
	for (const Ref<Item>& material : item)
		if (!material->IsEmpty())
			material->SetItemCount(GetHeld(*material->GetItem()));
}

int64_t HeroLevelPowerUp::GetNeedAmountForPurchase(const ItemInfo& material) const {
	// A surplus counts as no need: 50 needed with 20 held gives 30, with 80 held it gives 0. The
	// type is spelled out because the plain 0 is an int.
	return std::max<int64_t>(needMaterialAmount - GetHeld(material), 0);
}

void HeroLevelPowerUp::BuyMaterial(size_t place) {
	// A slot that the layout lacks makes at() throw, while one without an item ignores the tap.
	if (const ItemInfo* const material = item.at(place)->GetItem())
		Open::ItemShop(this, *material, GetNeedAmountForPurchase(*material));
}

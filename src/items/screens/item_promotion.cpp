/*
 * Shows an item beside what promotion would make of it, counts the stones it takes, and promotes
 * it on a tap. Show keeps a reference to the caller's item, and the other methods rely on it being
 * set. The cost is asked of Workbench anew wherever it is needed, so it follows the item as it
 * stands, and a change in the amounts refreshes the counts while the window is open.
 */
#include "data/my_player.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "heroes/workbench.h"
#include "items/item_upgrades.h"
#include "items/screens/item_samples.h"
#include "items/screens/upgrade_stage.h"
#include "ui/doors/items.h"
#include "ui/message_box_manager.h"
#include "ui/outcomes.h"
#include "ui/text_effect.h"

// An item at its highest level becomes one of the next grade, for stones of its own grade.
class ItemPromotion : public Window, public iMessageBox {
public:
	void Made() override;
	void Show(Ref<ItemInfo> shown);

	void OnClick_MaterialPlus();
	void OnClick_Process();

private:
	void UpdateCount();

	Ref<UpgradeStage> stageContainer;
	Ref<Item> material1;
	Ref<Item> material2;
	Ref<Label> materialAmount;
	Ref<Label> info;
	Ref<Button> processButton;
	BIND(ItemPromotion, stageContainer, material1, material2, materialAmount, info, processButton)
	HANDLERS(ItemPromotion, OnClick_MaterialPlus, OnClick_Process)

	Ref<ItemInfo> item;
};

static const auto entry = WindowOf<ItemPromotion>(Open::ItemPromotion).Sample([] {
	ItemSamples::PutMaterial(ItemInfo(eItemID::PromotionStone, eItemQuality::A), 17);
	Open::ItemPromotion(nullptr, &ItemSamples::Put(ItemInfo(eItemID::Sword, eItemQuality::A), 10));
});

void ItemPromotion::Made() {
	// The signal can also arrive while the window is closed or before the first Show, when there
	// is no item to price.
	PlayerSignals::Current().itemAmountChanged.Connect(this, [this](const ItemAmountChange&) {
		if (Active() && item)
			UpdateCount();
	});
}

void ItemPromotion::Show(Ref<ItemInfo> shown) {
	item = shown;
	// The preview is promoted as a copy, so the item itself stays as it is until the button is
	// tapped.
	ItemInfo next = *item;
	Util::Promote(next);
	stageContainer->Show(*item, next);
	material1->SetItem(ItemInfo(*item));
	material2->SetItem(Workbench::GetPromotionCost(*item).kind);
	info->SetText(Util::GetNonBreakSpecialChar("*") + Locale::Text("아이템 승급 후 강화 레벨은 초기화됩니다."));
	UpdateCount();
}

void ItemPromotion::UpdateCount() {
	const auto [stones, count] = Workbench::GetPromotionCost(*item);
	const int64_t held = Mine<InventoryManager>().GetItemCount(stones);
	material2->SetItemCount(held);
	// Holding exactly the cost is enough: at a cost of 10 stones, 10 turn the button on and 9
	// leave it off.
	material2->SetEnable(held >= count);
	materialAmount->SetText(Format("x{0}", count));
	processButton->SetInteractable(held >= count);
}

void ItemPromotion::OnClick_MaterialPlus() {
	Open::ItemShop(this, Workbench::GetPromotionCost(*item).kind);
}

void ItemPromotion::OnClick_Process() {
	// After a refusal the window stays open with fresh counts.
	if (!Util::TellOutcome(Workbench::Promote(MyPlayer(), *item)))
		return UpdateCount();
	ParticleEffectManager::Instance().ShowEffect(eParticleEffectType::PromoteEffect);
	OnClick_Confirm();
}

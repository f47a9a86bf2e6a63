/*
 * Breaks up one item after a short burst. Show puts the item up and frees the button, and a click
 * starts Extract, which plays the effect, waits, dismantles the item and tells what it yielded.
 * The task is kept in a member so that Hidden can stop it.
 */
#include "data/my_player.h"
#include "engine/window.h"
#include "items/inventory_manager.h"
#include "items/screens/item_light.h"
#include "items/screens/item_samples.h"
#include "items/screens/item_sell_item.h"
#include "ui/doors/items.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

// Turns one item into essences, or a stack of material into gold.
class SingleItemSell : public Window {
public:
	// If the window is hidden during the wait, Dismantle is not reached and the item stays.
	void Hidden() override { selling.Stop(); }

	void Show(Ref<ItemInfo> shown) {
		item = shown;
		light->Show(item->itemQuality);
		sellItem->Init(*item);
		sellButton->SetInteractable(true);
	}

	void OnClick_Extract() { selling = Extract(); }

private:
	// The item bursts, and is gone. The windows over it close by themselves.
	Task<> Extract() {
		// Keeps a second click from starting Extract anew. Show frees the button again.
		sellButton->SetInteractable(false);
		sellItem->BreakApart(0);
		SoundManager::Play("Fantasy_Game_Crafting_Inventory_Material_Pick_Up_2");
		co_await Seconds(0.35f);
		// The item may have gone during the wait.
		if (item) {
			ItemInfo* const taken = item.Get();
			const std::vector<AssetInfoClass> yields = Mine<InventoryManager>().Dismantle({&taken, 1});
			Toast::Instance().Show(eToastType::NormalMessage, ItemSellItem::GetNotice(yields));
		}
	}

	Ref<ItemLight> light;
	Ref<ItemSellItem> sellItem;
	Ref<Button> sellButton;
	BIND(SingleItemSell, light, sellItem, sellButton)
	HANDLERS(SingleItemSell, OnClick_Extract)

	Ref<ItemInfo> item;
	Task<> selling;
};

static const auto entry = WindowOf<SingleItemSell>(Open::SingleItemSell).Sample([] {
	Open::SingleItemSell(nullptr, &ItemSamples::Put(ItemInfo(eItemID::Sword, eItemQuality::S), 4));
});

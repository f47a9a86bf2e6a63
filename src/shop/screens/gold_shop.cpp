/*
 * Fills a window with two offers of gold for jewels and hands the chosen one on to the purchase
 * window. Show looks both products up in the player's store data and gives one to each cell. Init
 * must have run on a cell before its tooltip or purchase handler can use the product.
 */
#include "data/my_player.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "shop/store_data.h"
#include "ui/doors/shop.h"
#include "ui/message_box_manager.h"
#include "ui/tool_tip.h"

// One exchange of jewels for gold.
class GoldShopItem : public Component, public iMessageBox {
public:
	void Init(StoreInfo& product, std::string_view letter, float size);
	void OnClick_Item() { ToolTip::Instance().Show(icon->GetNode(), item->GetToolTip()); }
	void OnClick_Purchase() { Open::PurchaseAsset(this, item); }

private:
	Ref<Label> title;
	Ref<Sprite> icon;
	Ref<Label> amountLabel;
	Ref<Label> price;
	BIND(GoldShopItem, title, icon, amountLabel, price)
	HANDLERS(GoldShopItem, OnClick_Item, OnClick_Purchase)

	Ref<StoreInfo> item;
};

// Both exchanges, for whoever is short of gold.
class GoldShop : public Window {
public:
	void Show();

private:
	std::vector<Ref<GoldShopItem>> goldShopItems;
	BIND(GoldShop, goldShopItems)
};

static const auto goldShop = WindowOf<GoldShop>(eMessageBoxType::GoldShop);

void GoldShopItem::Init(StoreInfo& product, std::string_view letter, float size) {
	// Keeps a reference to the product, which both click handlers read later.
	item = &product;
	title->SetText(Format(Locale::Text("골드 {0}"), letter));
	icon->Set(product.GetAtlasForReturn(), product.GetSpriteForReturn());
	icon->GetNode()->SetScale(size);
	amountLabel->SetText(Format("x{0}", ExtensionMethods::ToNumberFormat(product.GetReturnAmount())));
	price->SetText(ExtensionMethods::ToNumberFormat(product.GetNeedAmount()));
}

void GoldShop::Show() {
	const StoreData& store = Mine<StoreData>();
	// The bound list needs two cells, as at() throws on a missing one, and both products must be
	// in the store data. The scales 0.8 and 1.3 make the second picture the larger one.
	goldShopItems.at(0)->Init(*store.GetStoreInfo(eStoreItemID::JewelToGold1), "A", 0.8f);
	goldShopItems.at(1)->Init(*store.GetStoreInfo(eStoreItemID::JewelToGold2), "B", 1.3f);
}

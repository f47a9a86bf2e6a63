#pragma once

#include "engine/panel.h"
#include "shop/store_data.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/show_ad.h"
#include "ui/tabs.h"

struct AssetInfoClass;
struct GameFlow;

// A product on its piece of the shelf. What is free hops now and then.
class StoreItem : public Component {
public:
	// Those before it hop earlier.
	void Init(StoreInfo& shown, int32_t before);
	void UpdateInfo();
	void Step() override;

	void OnClick_Item();
	void OnClick_Purchase();
	void OnClick_Alram();

private:
	Ref<Node> shine;
	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<Button> button;
	Ref<Sprite> assetIcon;
	Ref<Label> assetAmount;
	Ref<Label> cashAmount; // of what is free: the word for it, or the time until then
	Ref<Node> ribonContainer;
	Ref<Label> ribonText;
	Ref<Node> alram;
	Ref<Sprite> alramBell;
	BIND(StoreItem, shine, icon, title, button, assetIcon, assetAmount, cashAmount, ribonContainer, ribonText, alram,
	     alramBell)
	HANDLERS(StoreItem, OnClick_Item, OnClick_Purchase, OnClick_Alram)

	Ref<StoreInfo> item;
};

// The store: what is free, what honour buys and what jewels buy.
class StoreUI : public SingletonMono_Destroyable<StoreUI>,
                public iMenu,
                public iTabControl,
                public iMessageBox,
                public iShowAD,
                public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Step() override;
	void Show(bool reload) override;
	void Hide() override { SetActive(false); }
	void ShowTab(eStoreType tab);
	void OnChangedTab(int tabControlIndex, int tabIndex) override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void DoUpdateLocale() override;

	// What a tap on a product does: it is given, or a window sells it.
	void Take(StoreInfo& product);
	std::string GetADKey() const override { return {}; }
	void DoRewardForAD() override;

private:
	void UpdatePanelSize();
	void UpdateNew();
	void UpdateItems();
	void ShowGoods(const StoreInfo& product, const std::vector<AssetInfoClass>& given);

	Ref<Widget> main;
	Ref<TabControl> tabControl;
	Ref<Node> adVipContent;
	Ref<ScrollView> panel;
	Ref<Node> grid;
	BIND(StoreUI, main, tabControl, adVipContent, panel, grid)

	CellList<StoreItem> storeItem{"StoreItem"};
	eStoreType currentTab = eStoreType::FreeShop;
	Ref<StoreInfo> advertised; // for which the last advert was asked
};

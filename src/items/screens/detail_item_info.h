#pragma once

#include "engine/controls.h"
#include "foundation/singleton.h"
#include "items/item_info.h"
#include "items/screens/item_light.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

struct GameFlow;

// One item of the player in full, with all that can be done with it. It lies in the place of the bag, which comes back
// when it closes.
class DetailItemInfo : public SingletonMono_Destroyable<DetailItemInfo>, public iMessageBox, public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Show(ItemInfo& shown);
	bool IsShow() const { return Active(); }
	ItemInfo* GetItem() const { return item.Get(); }
	void Close();

	void OnClick_Reinforce();
	void OnClick_ReinforceJewelry();
	void OnClick_Promote();
	void OnClick_CreateSocket();
	void OnClick_EquipSocket();
	void OnClick_Enchant();
	void OnClick_UpgradeInfo();
	void OnClick_AuctionLog();
	void OnClick_ItemLock();
	void OnClick_Button1();
	void OnClick_Button2();
	void OnClick_WhyNotEquip();
	void OnClick_Close() { Close(); }

	void Made() override;
	void Step() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void DoUpdateLocale() override { UpdateInfo(); }

private:
	void UpdatePanelSize();
	void UpdateInfo();
	void ShowContent(const std::string& text);
	void ShowGem(const ItemInfo* gem);
	void ShowButtons();
	void ShowQuestArrow();
	bool CanEquip() const;
	bool IsWornRune() const;
	void OpenReinforce(bool gem);
	void DoEquipItem();
	void DoUnequipItem();
	void EquipRune();
	// The item is gone: whatever was opened for it ends, before anything is paid.
	void Leave();

	Ref<Widget> window;
	Ref<ItemLight> light;
	Ref<Sprite> qualityFrame;
	Ref<Sprite> icon;
	Ref<Label> reinforce;
	Ref<Label> rating;
	Ref<Node> socketContainer;
	Ref<Sprite> socketIcon;
	Ref<Label> socketReinforce;
	Ref<Label> title;
	Ref<Label> content;
	Ref<Sprite> lockIcon;
	Ref<Node> buttonUpgradeFrame;
	Ref<ScrollView> scrollView;
	Ref<Label> statInfo;
	Ref<Node> grid;
	Ref<Button> itemReinforceButton;
	Ref<Button> itemPromotionButton;
	Ref<Node> itemSocketCreateButton;
	Ref<Button> itemReinforceJewelryButton;
	Ref<Node> itemSocketEquipButton;
	Ref<Label> socketEquipLabel;
	Ref<Node> auctionLogContainer;
	Ref<Button> button1;
	Ref<Button> button2;
	Ref<Label> button2Label;
	Ref<Node> whyNotEquip; // over it while nobody can wear the item
	Ref<Node> button3;
	BIND(DetailItemInfo, window, light, qualityFrame, icon, reinforce, rating, socketContainer, socketIcon,
	     socketReinforce, title, content, lockIcon, buttonUpgradeFrame, scrollView, statInfo, grid, itemReinforceButton,
	     itemPromotionButton, itemSocketCreateButton, itemReinforceJewelryButton, itemSocketEquipButton,
	     socketEquipLabel, auctionLogContainer, button1, button2, button2Label, whyNotEquip, button3)
	HANDLERS(DetailItemInfo, OnClick_Reinforce, OnClick_ReinforceJewelry, OnClick_Promote, OnClick_CreateSocket,
	         OnClick_EquipSocket, OnClick_Enchant, OnClick_UpgradeInfo, OnClick_AuctionLog, OnClick_ItemLock,
	         OnClick_Button1, OnClick_Button2, OnClick_WhyNotEquip, OnClick_Close)

	Ref<ItemInfo> item;
	bool upgradeInfoConfirm = false; // the open question is which item's upgrades to show
};

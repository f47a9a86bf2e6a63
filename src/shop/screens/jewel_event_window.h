#pragma once

#include "data/asset_record.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"
#include "shop/special_shop_manager.h"
#include "ui/behaviours.h"

// An offer of the special shop. It keeps the offer's number, since a purchase may begin a new day with other offers.
class JewelEventWindowItem : public Component {
public:
	virtual void Init(const SpecialShopItem& offer);
	void Step() override;

	void OnClick_Item();
	void OnClick_Purchase();

protected:
	virtual void Celebrate() {}

	bool CanClaim() const;

private:
	const SpecialShopItem& GetItem() const;
	void UpdateInfo();
	void ShowGain();
	Task<> GuardOffers();

	Ref<Label> amountLabel;
	Ref<Button> button;
	Ref<Node> needAssetIcon;
	Ref<Label> buttonLabel;
	BIND(JewelEventWindowItem, amountLabel, button, needAssetIcon, buttonLabel)
	HANDLERS(JewelEventWindowItem, OnClick_Item, OnClick_Purchase)

	eSpecialShopItemID itemID = eSpecialShopItemID::None;
	AssetInfoClass gain; // of the last purchase
};

// A heap of gold at a multiple of its worth.
class JewelEventGold : public JewelEventWindowItem {
public:
	void Init(const SpecialShopItem& offer) override;

private:
	void Celebrate() override;

	Ref<Node> heap;
	Ref<Node> ribonContainer;
	Ref<Label> ribonTitle;
	BIND(JewelEventGold, heap, ribonContainer, ribonTitle)
};

// Jewels or tickets.
class JewelEventGift : public JewelEventWindowItem {
public:
	void Init(const SpecialShopItem& offer) override;

private:
	void Celebrate() override { icon->Get<Hop>()->hops = false; }

	Ref<Label> title;
	Ref<Sprite> frameUI;
	Ref<Sprite> rays;
	Ref<Sprite> icon;
	BIND(JewelEventGift, title, frameUI, rays, icon)
};

// The special shop: a few offers, each for a day or a week.
class JewelEventWindow : public Window {
public:
	void Made() override;
	void Step() override;
	void Show();

private:
	void UpdateItemList();
	void UpdateInfo();

	Ref<Node> beginnerDailyContainer;
	Ref<Label> beginnerTitle;
	Ref<Label> beginnerRemainTime;
	Ref<Label> dailyRemainTime;
	Ref<Label> weeklyRemainTime;
	std::vector<Ref<JewelEventWindowItem>> jewelEventWindowItems;
	BIND(JewelEventWindow, beginnerDailyContainer, beginnerTitle, beginnerRemainTime, dailyRemainTime, weeklyRemainTime,
	     jewelEventWindowItems)
};

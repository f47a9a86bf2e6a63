/*
 * Declares the box with the raid points, the shop window where they are exchanged, and the cell
 * that the window repeats for each item. Box and window don't call each other: both read
 * RaidLuckyPoints, and the box opens the window through the message box manager. A cell needs Init
 * before its clicks, since these read the item stored there.
 */
#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "engine/task.h"
#include "engine/window.h"
#include "items/item_info.h"
#include "modes/raid_lucky_points.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"
#include "ui/progress_bars.h"

#include <optional>

// The points that make up for raids without equipment, on the raids' page.
class RaidLuckyBox : public Component, public iLocaleUpdate {
public:
	void Made() override;
	void Shown() override;
	void Step() override;
	// Every text of the box is set there, so a new locale needs nothing more.
	void DoUpdateLocale() override { UpdateProgress(); }

	void OnClick_Info();
	void OnClick_TimeInfo();
	void OnClick_Shop();

private:
	void UpdateProgress();
	Task<> Hop();

	Ref<Label> title;
	Ref<Label> storeLabel;
	Ref<Label> progressInfo;
	// Driven from Step, which calls its UIUpdate.
	Ref<ProgressBarAni> progress;
	Ref<Sprite> timeProgress;
	Ref<Label> timeLabel;
	Ref<Node> shop;
	Ref<Node> redDot;
	BIND(RaidLuckyBox, title, storeLabel, progressInfo, progress, timeProgress, timeLabel, shop, redDot)
	HANDLERS(RaidLuckyBox, OnClick_Info, OnClick_TimeInfo, OnClick_Shop)

	int32_t shownPoint = -1;
};

// A piece that points can buy.
class RaidLuckyBoxItemShopItem : public Component {
public:
	void Init(const ItemInfo& shown, int32_t points);
	void OnClick_Item();
	// Hands out a reference into this cell, so a listener that causes another Init must copy the
	// item first.
	void OnClick_Exchange() { chosen(*item); }
	// Comes before a cell is connected again, so that it keeps a single listener.
	void Forget() { chosen.DisconnectAll(); }

	Signal<const ItemInfo&> chosen;

private:
	Ref<Sprite> ground;
	Ref<Sprite> icon;
	Ref<Label> itemName;
	Ref<Label> itemStat;
	Ref<Button> button;
	Ref<Label> price;
	BIND(RaidLuckyBoxItemShopItem, ground, icon, itemName, itemStat, button, price)
	HANDLERS(RaidLuckyBoxItemShopItem, OnClick_Item, OnClick_Exchange)

	std::optional<ItemInfo> item;
};

// Exchanges points for a raid item of choice.
class RaidLuckyBoxItemShop : public Window, public iMessageBox {
public:
	void Show();
	void OnClick_Help();

private:
	void UpdateInfo();
	void Exchange(const ItemInfo& wanted);

	Ref<Label> point;
	Ref<ProgressBar> progress;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(RaidLuckyBoxItemShop, point, progress, scrollView, grid)
	HANDLERS(RaidLuckyBoxItemShop, OnClick_Help)

	CellList<RaidLuckyBoxItemShopItem> items{"RaidLuckyBoxItemShopItem"};
};

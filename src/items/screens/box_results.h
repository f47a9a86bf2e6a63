#pragma once

#include "engine/panel.h"
#include "engine/window.h"
#include "items/screens/opened_box.h"
#include "net/requests.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// What a box or the magic cube gave. The player has it already, and the button tells whether it lies in the mailbox.
// Who looks for a second can close it.
class RandomBoxOpen : public Window {
public:
	void Show(const ItemInfo& item, bool byMail);

	void OnClick_Get();
	void OnClick_Close() override;

private:
	void ShowClose();

	Ref<OpenedBox> openedBox;
	Ref<Label> ok;
	Ref<Node> closeButton;
	BIND(RandomBoxOpen, openedBox, ok, closeButton)
	HANDLERS(RandomBoxOpen, OnClick_Get)
};

// What many boxes gave. The items are on their way by mail already.
class PurchasedRandomItemList : public Window {
public:
	void Show(const std::vector<ItemInfo>& items);

private:
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(PurchasedRandomItemList, scrollView, grid)

	CellList<Item> itemList{"Item"};
};

// The materials of a box, which are on their way by mail already.
class RandomMaterialBoxOpen : public Window {
public:
	void Show(const std::vector<ItemInfo>& items);
	void OnClick_Get() { OnClick_Confirm(); }

private:
	Ref<Node> grid;
	BIND(RandomMaterialBoxOpen, grid)
	HANDLERS(RandomMaterialBoxOpen, OnClick_Get)

	CellList<Item> itemList{"Item"};
};

// An item that the player gets by mail, but only once the server has been reached: half of the bar waits for that.
class ShowResultItem : public Window, public iMessageBox {
public:
	void Show(const ItemInfo& item);

	void OnClick_Get() { OnClick_Confirm(); }
	void OnClick_Close() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void Hidden() override { making.Stop(); }

private:
	Task<> Make();
	void TakeReply(const ReplyUnread* reply);
	void ShowResult();

	Ref<OpenedBox> openedBox;
	Ref<ProgressBar> progress;
	Ref<Node> result;
	BIND(ShowResultItem, openedBox, progress, result)
	HANDLERS(ShowResultItem, OnClick_Get)

	std::optional<ItemInfo> item;
	bool reached = false;
	Task<> making;
};

#pragma once

#include "data/mail_data.h"
#include "engine/window.h"
#include "ui/cell_list.h"
#include "ui/getting_asset.h"
#include "ui/message_box_manager.h"

// A letter with its gifts.
class MailBoxItem : public Component, public iMessageBox {
public:
	void Init(MailInfo& shown);
	// Shows what is left in it. An empty one folds up after a moment, once; that is told.
	bool UpdateInfo(float delay = 0);
	bool IsThere() const { return bool(mail); }
	const MailInfo* GetMail() const { return mail.Get(); }
	bool IsFolding() const { return !folding.Done(); }
	void Forget() { claimed.DisconnectAll(); }

	void OnClick_Item();
	void OnClick_Get();

	Signal<> claimed;

private:
	Task<> Fold(float delay);

	Ref<Node> letter;
	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<Label> remainTime;
	Ref<Node> gifts;
	std::vector<Ref<GettingAssetItem>> itemList;
	Ref<Button> claim;
	Ref<Label> claimLabel;
	BIND(MailBoxItem, letter, icon, title, remainTime, gifts, itemList, claim, claimLabel)
	HANDLERS(MailBoxItem, OnClick_Item, OnClick_Get)

	Ref<MailInfo> mail; // gone when everything was claimed
	bool folded = false;
	Task<> folding;
};

// The mailbox: what waits in each letter lies on it. A letter that arrives meanwhile joins them.
class MailBox : public Window {
public:
	void Made() override;
	void Show();
	void OnClick_GetAll();
	void Hidden() override;

private:
	void WaitForLetters();
	void TakeLetters();
	void ShowLetters();
	void OnClaimed();
	void UpdateInfo();
	void ShowResult();

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Node> info;
	Ref<Label> mailTotalCountInfo;
	Ref<Button> buttonGetAll;
	BIND(MailBox, scrollView, grid, info, mailTotalCountInfo, buttonGetAll)
	HANDLERS(MailBox, OnClick_GetAll)

	CellList<MailBoxItem> mailList{"MailBoxItem"};
	std::vector<AssetInfoClass> received; // with all mails
	bool needToForceSave = false;
};

// What all mails together have brought.
class GettingAllMailResult : public Window {
public:
	void Show(const std::vector<AssetInfoClass>& received);

private:
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(GettingAllMailResult, scrollView, grid)

	CellList<GettingAssetItem> itemList{"GettingAssetItem"};
};

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "net/account_records.h"
#include "ui/cell_list.h"

#include <vector>

// An account of this device with the heroes of its team.
class AccountItem : public Component {
public:
	void Init(const AccountInfoClass& account);

private:
	void SetHero(const std::string& heroes);

	Ref<Sprite> portrait;
	Ref<Label> nickname;
	std::vector<Ref<Sprite>> hero;
	BIND(AccountItem, portrait, nickname, hero)
};

// The accounts that this device could change to. Nothing in the game opens it.
class AccountList : public Window {
public:
	void Show();
	void AddItem(const AccountListClass& list);

private:
	void TakeList(const AccountListClass* reply);

	Ref<Label> info;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(AccountList, info, scrollView, grid)

	CellList<AccountItem> items{"AccountItem"};
};

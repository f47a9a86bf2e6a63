#pragma once

#include "data/game_flow.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "foundation/singleton.h"
#include "net/requests.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

// The account that the device plays on: who it is, how it gets to another device, and its end.
class SettingAccount : public Window, public iMessageBox {
public:
	void Show();
	void OnClick_SignIn();
	void OnClick_Login();
	void OnClick_CopyUserID();
	void OnClick_DeviceChange();
	void OnClick_DeleteAccount();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void UpdateSignInButtons();
	void DoDeleteAccount();
	void TakeDeletion(const ReplyUnread* reply);

	Ref<Label> accountID;
	Ref<Node> link;
	Ref<Label> signIn;
	Ref<Node> deviceChange;
	BIND(SettingAccount, accountID, link, signIn, deviceChange)
	HANDLERS(SettingAccount, OnClick_SignIn, OnClick_Login, OnClick_CopyUserID, OnClick_DeviceChange,
	         OnClick_DeleteAccount)
};

// How an account comes to another device.
class SettingDeviceChange : public Window {
public:
	void Show();

private:
	Ref<Label> info;
	BIND(SettingDeviceChange, info)
};

// The banner that reminds a guest to link his account, once at each start.
class AccountLinkedUI : public SingletonMono_Destroyable<AccountLinkedUI>, public iMessageBox {
public:
	static void Join(GameFlow& flow);

	void Show();
	void Hide();
	bool IsShow() const { return main->ActiveSelf(); }

	void Made() override;
	void OnClick_Item();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	Ref<Node> main;
	BIND(AccountLinkedUI, main)
	HANDLERS(AccountLinkedUI, OnClick_Item)
};

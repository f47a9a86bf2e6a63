#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"
#include "foundation/singleton.h"
#include "foundation/time.h"
#include "net/requests.h"
#include "ui/message_box_manager.h"

// Warns a player who connects suspiciously often. He accepts, or the game ends.
class RapidAccessAlert : public Window {
public:
	void Show();
	void OnClick_OK();
	void OnClick_Cancel() override;

private:
	void TakeReply(const ReplyUnread* reply);

	Ref<Label> message;
	Ref<Button> buttonOK;
	BIND(RapidAccessAlert, message, buttonOK)
	HANDLERS(RapidAccessAlert, OnClick_OK)
};

// Holds a player on the title who failed the challenge against macros again and again.
class RapidConnectWarning : public SingletonMono_Destroyable<RapidConnectWarning> {
public:
	void Show(int32_t delaySecs);
	bool IsShow() const { return window->ActiveSelf(); }

	void Made() override { window->SetActive(false); }
	void Step() override;

private:
	void UpdateInfoText();

	Ref<Node> window;
	Ref<Label> info;
	BIND(RapidConnectWarning, window, info)

	DateTime finishTime{};
};

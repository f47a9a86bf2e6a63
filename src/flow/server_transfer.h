#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "foundation/singleton.h"
#include "net/requests.h"
#include "ui/message_box_manager.h"

#include <cstdint>
#include <string>

// Counts down until the old server closes. Nothing in the game shows it; `Show` does.
class ServerTransferManager : public SingletonMono_Destroyable<ServerTransferManager>, public iMessageBox {
public:
	void Show(std::string closeDate);
	int64_t GetRemainSec() const;
	void OnClick_ServerTransfer();

	void Made() override { SetActive(false); }
	void Step() override;

private:
	void UpdateTime();

	Ref<Label> remainTime;
	BIND(ServerTransferManager, remainTime)
	HANDLERS(ServerTransferManager, OnClick_ServerTransfer)

	std::string oldServerCloseDate;
};

// Takes the account to the server that replaces its own.
class ServerTransfer : public Window, public iMessageBox {
public:
	void Show();
	void OnClick_ServerTransfer();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void TakeReply(const ReplyUnread* reply);

	Ref<Label> info;
	Ref<Button> button;
	BIND(ServerTransfer, info, button)
	HANDLERS(ServerTransfer, OnClick_ServerTransfer)

	int32_t movedServer = 0;
};

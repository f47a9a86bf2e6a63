/*
 * Declares the account record, its row and the list that holds the rows. A row knows nothing of
 * servers: its buttons raise signals, and the list connects them to the account shown. The record
 * serves both as request and as reply.
 */
#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/record.h"
#include "foundation/singleton.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

#include <cstdint>
#include <string>
#include <vector>

// One of the player's accounts, on whichever server.
struct MyAccountInfo {
	int32_t userNo = 0;
	int32_t server = 0;
	// Stored as the player's slot for the server on entering; it can change when another account
	// is deleted.
	int32_t slot = 0;
	bool needToTransfer = false; // its server closes
	int32_t transferServer = 0;
	std::string nickname;
	int32_t stage = 0;
	FIELDS(MyAccountInfo, userNo, server, slot, BoolToInt(needToTransfer), transferServer, nickname, stage)
};

class FindAllMyAccountItem : public Component {
public:
	void Init(const MyAccountInfo& info);
	void OnClick_Connect() { connected(); }
	void OnClick_Delete() { deleted(); }
	void Forget();

	// Connected by the list each time it shows its rows.
	Signal<> connected;
	Signal<> deleted;

private:
	Ref<Label> text;
	BIND(FindAllMyAccountItem, text)
	HANDLERS(FindAllMyAccountItem, OnClick_Connect, OnClick_Delete)
};

// Shows the player's accounts on all servers over the title, to connect with one. Nothing in the game asks for them.
class FindAllMyAccount : public SingletonMono_Destroyable<FindAllMyAccount>, public iMessageBox {
public:
	void Show(std::vector<MyAccountInfo> found);
	void OnClick_Close() { SetActive(false); }
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	// Hidden until Show is called.
	void Made() override { SetActive(false); }

private:
	void ShowRows();
	void Connect(const MyAccountInfo& account);
	void GoTo(int32_t server, int32_t slot);
	void TakeDeletion(const std::vector<MyAccountInfo>* left);

	Ref<Node> empty;
	Ref<Node> grid;
	BIND(FindAllMyAccount, empty, grid)
	HANDLERS(FindAllMyAccount, OnClick_Close)

	std::vector<MyAccountInfo> accounts;
	// The account that a running transfer or deletion is about.
	MyAccountInfo selected;
	CellList<FindAllMyAccountItem> items{"FindAllMyAccountItem"};
};

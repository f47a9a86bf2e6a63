/*
 * Lists the accounts it is given and lets the player enter or delete one. Connect goes straight to
 * the account's server, or first asks for a transfer and goes on with the slot from the reply.
 * Deleting passes through a confirmation whose answer arrives in OnResult, and the reply then
 * corrects the rows that are left. The chosen account waits in `selected` meanwhile.
 */
#include "flow/find_all_my_account.h"

#include "data/place_names.h"
#include "engine/fonts.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "flow/start_manager.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "net/requests.h"
#include "ui/doors/dialogs.h"
#include "ui/motifs.h"

#include <algorithm>
#include <charconv>

static const bool pictured = Motifs::Add(
    "FindAllMyAccount",
    [](int) {
	    // The second account needs a transfer, so both kinds of row are in the sample.
	    FindAllMyAccount::Instance().Show({{.userNo = 1, .server = 1, .nickname = "Kai", .stage = 1842},
	                                       {.userNo = 2,
	                                        .server = 2,
	                                        .needToTransfer = true,
	                                        .transferServer = 1,
	                                        .nickname = "Selina",
	                                        .stage = 96}});
    },
    0,
    [] {
	    if (FindAllMyAccount::Exists())
		    FindAllMyAccount::Instance().OnClick_Close();
    });

namespace {

struct RequestAccountTransfer : MyAccountInfo {
	static constexpr auto api = eServerAPIType::AccountTransfer;
	using Reply = ReplyText; // the slot on the new server
};

struct RequestDeleteAccountEx : MyAccountInfo {
	static constexpr auto api = eServerAPIType::DeleteAccountEx;
	using Reply = std::vector<MyAccountInfo>;
};

} // namespace

void FindAllMyAccountItem::Init(const MyAccountInfo& info) {
	text->SetText(Format("{0}: {1}\r\n{2}: {3}\r\n{4}: {5}", Locale::Text("서버"), Util::GetMainServerName(info.server),
	                     Locale::Text("닉네임"), Markup::Escape(info.nickname), Locale::Text("스테이지"),
	                     ExtensionMethods::ToNumberFormat(int64_t(info.stage))));
}

// Must run before a row is connected anew, or one press would also act for the account it showed
// before.
void FindAllMyAccountItem::Forget() {
	connected.DisconnectAll();
	deleted.DisconnectAll();
}

void FindAllMyAccount::Show(std::vector<MyAccountInfo> found) {
	accounts = std::move(found);
	SetActive(true);
	ShowRows();
}

void FindAllMyAccount::ShowRows() {
	empty->SetActive(accounts.empty());
	items.Show(grid.Get(), accounts, [this](FindAllMyAccountItem& item, const MyAccountInfo& account) {
		item.Init(account);
		item.Forget();
		// The account is captured by value, as `accounts` changes when one is deleted. The copies
		// go stale with it, so ShowRows has to run after each change.
		item.connected.Connect(this, [this, account] { Connect(account); });
		item.deleted.Connect(this, [this, account] {
			// OnResult is not told which account was meant and takes it from here.
			selected = account;
			Open::SimpleConfirm(this,
			                    Format("{0}\r\n\r\n{1}", Locale::Text("계정을 삭제할까요?"),
			                           Locale::Text("삭제 시 복구가 불가능합니다.")),
			                    Locale::Text("삭제"));
			Game::Current().input.Opens(1); // nothing brings it back
		});
	});
}

void FindAllMyAccount::GoTo(int32_t server, int32_t slot) {
	SetActive(false);
	// The slot is stored under the key of the server that is entered, before the switch to it.
	Preferences::SetInt(Util::GetSlotKey(server), slot);
	StartManager::Instance().SetMainServer(server);
}

// An account whose server closes moves first.
void FindAllMyAccount::Connect(const MyAccountInfo& account) {
	if (!account.needToTransfer)
		return GoTo(account.server, account.slot);
	selected = account;
	Requests::Send<RequestAccountTransfer>(this, {account}, [this](const ReplyText* reply) {
		int32_t slot = 0;
		// The reply must begin with a number: "2" gives slot 2. A missing or unreadable one only
		// closes the list, and the stored slot and the server stay as they were.
		if (reply &&
		    std::from_chars(reply->text.data(), reply->text.data() + reply->text.size(), slot).ec == std::errc())
			GoTo(selected.transferServer, slot);
		else
			SetActive(false);
	});
}

void FindAllMyAccount::OnResult(eMessageBoxType, eMessageBoxResult result, Node*) {
	if (result == eMessageBoxResult::Confirm)
		Requests::Send<RequestDeleteAccountEx>(this, {selected},
		                                       [this](const std::vector<MyAccountInfo>* left) { TakeDeletion(left); });
}

// The others may have moved up.
void FindAllMyAccount::TakeDeletion(const std::vector<MyAccountInfo>* left) {
	// Without a reply the rows stay, the chosen one included.
	if (!left)
		return;
	// The slot is no part of the identity, because it is what a deletion may change.
	const auto isSame = [](const MyAccountInfo& one, const MyAccountInfo& other) {
		return one.server == other.server && one.userNo == other.userNo;
	};
	std::erase_if(accounts, [&](const MyAccountInfo& account) { return isSame(account, selected); });
	// If user 5 in slot 0 is deleted and the reply has user 8 of that server in slot 0 instead of
	// 1, the row of user 8 takes slot 0. Accounts that only the reply knows are not added.
	for (MyAccountInfo& account : accounts)
		for (const MyAccountInfo& known : *left)
			if (isSame(account, known))
				account.slot = known.slot;
	ShowRows();
}

/*
 * Holds the window for the chat's options and the one for blocked players, to which the first
 * leads. Switches write straight to GameOption and are read back from it at each Show. The block
 * list is redrawn from BlockListManager when that signals a change, so a row that unblocks
 * somebody does not update itself.
 */
#include "engine/game.h"
#include "engine/input.h"
#include "engine/window.h"
#include "foundation/game_option.h"
#include "foundation/names.h"
#include "net/server_address.h"
#include "social/block_list_manager.h"
#include "ui/cell_list.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/window_entry.h"

// Which channels may disturb the player, and what a tap on a line does.
class ChatSetting : public Window, public iMessageBox {
public:
	void Made() override {
		// The index is captured by value, as the handler outlives the loop. It pairs each toggle
		// with an option, so the layout may not hold more toggles than there are options.
		for (size_t i = 0; i < toggles.size(); i++)
			toggles[i]->changed.Connect(this, [i](bool on) { GameOption::SetOptionValue(options[i], int32_t(on)); });
	}
	void Show() {
		for (size_t i = 0; i < toggles.size(); i++)
			toggles[i]->Set(GameOption::GetOptionValue(options[i]) != 0);
		// Hides the translation switch where the server has no address for it; ChatItem then
		// copies the text.
		toggles.back()->GetNode()->SetActive(!ServerAddress::Current().TRANSLATE_URL.empty());
	}
	void OnClick_Block() { MessageBoxManager::Instance().Show(this, eMessageBoxType::ChatBlockList); }

private:
	// The order must match the toggles in the layout, and GoogleTrans must stay last because Show
	// hides the last toggle.
	static constexpr eOptionType options[] = {eOptionType::NormalChatAlarm, eOptionType::GuildChatAlarm,
	                                          eOptionType::GoogleTrans};

	std::vector<Ref<Toggle>> toggles; // by option
	BIND(ChatSetting, toggles)
	HANDLERS(ChatSetting, OnClick_Block)
};

// Somebody whom the player has blocked.
class ChatBlockListItem : public Component, public iMessageBox {
public:
	void Init(const BlockListInfo& shown) {
		// Kept for the click handlers, which need the server and number after Init has returned.
		player = shown.Key();
		portrait->SetName(Util::GetPortrait(shown.portrait));
		nickname->SetText(shown.nickname);
		date->SetText(shown.date);
	}
	void OnClick_UserInfo() { Open::ShowUserInfo(this, player.no, player.server, eUserInfoType::Normal); }
	void OnClick_Unblock() { BlockListManager::Instance().RemoveBlockList(player); }

private:
	Ref<Sprite> portrait;
	Ref<Label> nickname;
	Ref<Label> date;
	BIND(ChatBlockListItem, portrait, nickname, date)
	HANDLERS(ChatBlockListItem, OnClick_UserInfo, OnClick_Unblock)

	PlayerKey player;
};

class ChatBlockList : public Window {
public:
	void Made() override {
		// Stays connected while the window is closed, hence the test for Active. Nothing is lost
		// by it, since Show draws the list anew.
		BlockListManager::Instance().changed.Connect(this, [this] {
			if (!Active())
				return;
			ShowList();
			Game::Current().input.Opens();
		});
	}
	void Show() {
		ShowList();
		// Asked for only on opening, so a redraw after an unblocking does not send the player back
		// to the top.
		scrollView->ToStart();
	}

private:
	void ShowList() {
		const SafeList<BlockListInfo>& blocked = BlockListManager::Instance().GetBlockList();
		info->SetActive(blocked.empty());
		rows.Show(grid.Get(), blocked, [](ChatBlockListItem& row, const BlockListInfo& player) { row.Init(player); });
	}

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Node> info;
	BIND(ChatBlockList, scrollView, grid, info)

	CellList<ChatBlockListItem> rows{"ChatBlockListItem"};
};

static const auto chatSetting = WindowOf<ChatSetting>(eMessageBoxType::ChatSetting);
// The sample names try a long text, an unclosed markup tag and an umlaut. User numbers run from
// 7000 to 7003 and portraits are 6, 15, 24 and 33. The loop's 4 must match the count of names.
static const auto chatBlockList = WindowOf<ChatBlockList>(eMessageBoxType::ChatBlockList).Sample([] {
	constexpr const char* names[] = {"Grimtok", "Wanderer of the Seven Seas", "[b]Zoltan", "Übermütiger Ritter"};
	for (int32_t i = 0; i < 4; i++)
		BlockListManager::Instance().AddBlockList({1, 7000 + i}, names[i], 6 + 9 * i);
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::ChatBlockList);
});

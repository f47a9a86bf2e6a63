/*
 * Fills a panel with the player's guild and its chat, and keeps asking for newer lines. Show
 * copies the guild's standing into the labels, turns the chat manager to the guild channel, draws
 * the lines it already holds and then asks for more. From there on the manager's refreshed signal
 * redraws the list, while Step repeats the question every ten seconds. The manager is a single
 * shared object, so ShowLines first checks that the guild channel is still the chosen one.
 */
#include "data/my_player.h"
#include "engine/panel.h"
#include "foundation/format.h"
#include "foundation/names.h"
#include "guild/user_guild_data.h"
#include "social/chat_manager.h"
#include "social/screens/chat_item.h"
#include "ui/cell_board.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"

// The guild at a glance: its standing, its message, and what its members write. No screen of the game shows it yet.
class GuildMenuMain : public Component {
public:
	void Made() override { ChatManager::Instance().refreshed.Connect(this, &GuildMenuMain::ShowLines); }

	void Show() {
		const UserGuildInfo& guild = Mine<UserGuildData>().guildInfo;
		// The channel is selected before anything is drawn, because ShowLines draws nothing while
		// another one is chosen. Without a guild the labels stay as they were.
		if (guild.guildNo == 0 || !ChatManager::Instance().Select(eChatType::Guild))
			return;
		icon->SetName(Util::GetGuildIcon(guild.guildMark));
		guildName->SetText(guild.guildName);
		level->SetText(Format("Lv {0}", guild.GetGuildLevel()));
		progress->SetValue(Util::GetGuildExpProgress(guild.guildExperience));
		guildMessage->SetText(guild.guildMessage);
		messageBox->SetActive(!guild.guildMessage.empty());
		ShowLines();
		Ask();
	}
	void Step() override {
		constexpr float betweenQuestions = 10;
		sumTime += FrameTime();
		if (sumTime >= betweenQuestions)
			Ask();
	}

	void OnClick_Send() {
		ChatManager::Instance().Send(input->Text());
		input->SetText({});
	}
	void OnClick_Log() { MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildLogInfo); }
	void OnClick_Manage() { MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildManage); }
	void OnClick_Hero() { MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::ChangeRepresentationHero); }

private:
	void Ask() {
		// Each question restarts the wait, so the one from Show is not followed by another from
		// Step a moment later.
		sumTime = 0;
		ChatManager::Instance().UpdateChatList();
	}

	void ShowLines() {
		if (!Active() || ChatManager::Instance().GetChatType() != eChatType::Guild)
			return;
		lines.Show(grid.Get(), ChatManager::Instance().GetChatList(),
		           [](ChatItem& item, const ChatInfo* line) { item.Init(*line); });
		panel->ToEnd();
	}

	Ref<Sprite> icon;
	Ref<Label> guildName;
	Ref<Label> level;
	Ref<ProgressBar> progress;
	Ref<Node> messageBox;
	Ref<Label> guildMessage;
	Ref<ScrollView> panel;
	Ref<Node> grid;
	Ref<TextField> input;
	BIND(GuildMenuMain, icon, guildName, level, progress, messageBox, guildMessage, panel, grid, input)
	HANDLERS(GuildMenuMain, OnClick_Send, OnClick_Log, OnClick_Manage, OnClick_Hero)

	CellList<ChatItem> lines{"ChatItem"};
	float sumTime = 0; // since the last question
};

static void ShowSample(int) {
	CellBoard::Instance().Show(660, 760);
	CellBoard::Instance().Add<GuildMenuMain>("GuildMenuMain").Show();
	SafeList<ChatInfo> talk;
	// The numbers use the size before each push: the first line gets 1 and 9001, the third 3 and
	// 9003.
	for (const char* const message :
	     {"Who has a ticket left?", "Me, after dinner!", "Research is done, start a new one."})
		talk.push_back({int32_t(talk.size()) + 1, 1, 9'001 + int32_t(talk.size()), "Selene", 8, 0, message, ""});
	ChatManager::Instance().ShowSample(talk);
}
static const bool pictured = Motifs::Add("GuildMenuMain", &ShowSample, 0, [] {
	// Show turned the shared chat manager to the guild, so the channel is put back as well.
	CellBoard::Instance().DoHide();
	ChatManager::Instance().Select(eChatType::Normal);
});

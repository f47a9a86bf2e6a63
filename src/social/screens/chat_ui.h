#pragma once

#include "social/chat_manager.h"
#include "social/screens/chat_item.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/main_menu.h"

struct ChatLanguage;

// One of the chat's three channels.
class CommunityTopMenuItem : public Component {
public:
	void Init(eChatType type);
	void Show(bool isOpen, bool isNew);
	void OnClick_Selected();

private:
	Ref<Sprite> frame;
	Ref<Label> title;
	Ref<Node> newIcon;
	BIND(CommunityTopMenuItem, frame, title, newIcon)
	HANDLERS(CommunityTopMenuItem, OnClick_Selected)

	eChatType chatType = eChatType::Normal;
};

// A language beside the chat, or a place where the player can add one.
class LanguageItem : public Component, public iMessageBox {
public:
	void Init(const ChatLanguage& language);
	void OnClick_ChangeLang();

private:
	Ref<Node> activeFrame;
	Ref<Sprite> icon;
	Ref<Label> label;
	Ref<Node> plusObject;
	Ref<Node> setting;
	Ref<Node> newIcon;
	BIND(LanguageItem, activeFrame, icon, label, plusObject, setting, newIcon)
	HANDLERS(LanguageItem, OnClick_ChangeLang)

	std::string lang;
	std::string key;
	bool isActive = false;
};

// The chat. It covers the battle, and leads back to what was open before.
class ChatUI : public SingletonMono_Destroyable<ChatUI>, public iMenu, public iMessageBox {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Step() override;
	void Show(bool reload) override;
	void Hide() override;

	void OnClick_Close();
	void OnClick_GuildInfo();
	void OnClick_ChatBlockList();
	void OnClick_Send();
	void OnWriting();

private:
	void FitScreen();
	void ShowChannel();
	void ShowLanguages();
	void ShowNews();
	void ShowLines();
	void AddLine(const ChatInfo& line);
	void RemoveLines(size_t count);
	void TakeBack(const std::string& text);

	struct Line {
		Ref<PoolingObjectInfo> pooled;
		Ref<ChatItem> cell;
	};

	Ref<Panel> main;
	std::vector<Ref<CommunityTopMenuItem>> communityChatItem;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Node> waiting;
	Ref<Label> info;
	std::vector<Ref<Node>> rightContent; // the languages, and the guild
	Ref<Node> languageGrid;
	Ref<Sprite> guildMark;
	Ref<Label> guildName;
	Ref<TextField> chatText;
	BIND(ChatUI, main, communityChatItem, scrollView, grid, waiting, info, rightContent, languageGrid, guildMark,
	     guildName, chatText)
	HANDLERS(ChatUI, OnClick_Close, OnClick_GuildInfo, OnClick_ChatBlockList, OnClick_Send, OnWriting)

	std::vector<Line> lines;
	CellList<LanguageItem> langList{"LanguageItem"};
	float reaminTimeForResetToTop = 0; // until new lines move the list again
};

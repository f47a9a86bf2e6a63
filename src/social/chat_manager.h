#pragma once

#include "data/chat_record.h"
#include "data/outcome.h"
#include "engine/signal.h"
#include "foundation/singleton.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct GameFlow;
struct ResponseChatInfoClass;

// The chat: what is written in its three channels, and in which of them something is new. The server is asked for news
// every 5 s, and for the lines of the open channel every 3 s while the player reads them.
class ChatManager : public Singleton<ChatManager> {
public:
	static void Join(GameFlow& flow);

	// Once the player is loaded.
	void Init();
	void BattleUpdate();

	// Whether the player reads the chat now.
	void SetShow(bool show);
	bool IsShow() const { return shown; }

	// The open channel, also after a restart. Who is in no guild has none of that.
	eChatType GetChatType() const;
	Outcome Select(eChatType type);

	// What is there of the open channel, the newest last. Blocked players are silent.
	std::vector<const ChatInfo*> GetChatList() const;
	// Asks for what is new there.
	void UpdateChatList();
	// Whether the server has ever answered for it, and whether the last question failed.
	bool IsKnown() const { return GetLines().known; }
	bool HasFailed() const { return GetLines().failed; }

	// Sends what the player has typed.
	void Send(const std::string& text);

	// Whether somebody has written there since the player last read it.
	bool IsNew(eChatType type) const { return news[size_t(type)]; }

	Signal<> changed;   // another channel or language is open, or others are blocked
	Signal<> refreshed; // the server has answered for the open channel, or failed to
	Signal<> newsCame;
	Signal<const std::string&> notSent; // what was typed

	// For pictures.
	void ShowSample(SafeList<ChatInfo> list);

private:
	// A channel has a language or, that of a guild, its number.
	using Channel = std::pair<eChatType, std::string>;
	struct Lines {
		std::vector<ChatInfo> list; // the newest of this run
		int32_t lastChatNo = 0;
		bool known = false;
		bool failed = false;
		bool requesting = false;
	};

	Channel GetOpenChannel() const;
	const Lines& GetLines() const;
	void Reopen();
	void Take(const Channel& channel, const ChatListClass* reply);
	void SetRead(const Channel& channel, int32_t chatNo);

	void CheckNewChat();
	void TakeNews(const ResponseChatInfoClass* reply);
	bool TellNews(eChatType type, const ResponseChatInfoClass& reply);

	std::map<Channel, Lines> channels;
	Channel open;
	std::array<bool, 3> news{}; // by channel
	bool shown = false;
	float sumTimeForCheckNewChat = 0;
	float sumTimeForUpdateChat = 0;
};

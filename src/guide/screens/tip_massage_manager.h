#pragma once

#include "data/chat_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/busy_indicator.h"
#include "ui/toast.h"

#include <deque>

struct GameFlow;

// The message bar above the heroes: the newest line of the chat slides in and goes after three minutes. A tap opens the
// chat there.
class TipMassageManager : public SingletonMono_Destroyable<TipMassageManager>, public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Init();
	void SetShow(bool show) { main->SetActive(show); }
	void SetBarShow(bool show, bool playAni);
	void ShowChatMessage(eChatType chatType, const std::string& nickname, const std::string& msg);
	void ShowNext();
	void OnClick_Item();
	void DoUpdateLocale() override { ShowNext(); }

	// -- Asleep: the news of other players have a line of their own, and nobody lets tips run here.

	void AddEventMessage(const EventMessage& message);
	void OnClick_ShowEventMessage();
	void ShowTips();

	void Step() override;

private:
	void Place();
	Task<> Slide(float goal);
	Task<> RunTip();

	Ref<Widget> main;
	Ref<Node> moveObject;
	Ref<Label> message;
	Ref<Node> arrow;
	BIND(TipMassageManager, main, moveObject, message, arrow)
	HANDLERS(TipMassageManager, OnClick_Item, OnClick_ShowEventMessage)

	eChatType lastChatType = eChatType::Normal;
	float remainTimeForHideBar = 0;
	Task<> ieShowBar;
	Task<> ieNext;
	std::deque<EventMessage> eventMessageList;
	size_t curMessageIndex = SIZE_MAX;
};

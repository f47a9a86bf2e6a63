#pragma once

#include "engine/binding.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "foundation/enum.h"
#include "foundation/singleton.h"
#include "ui/doors/window_types.h"

#include <string>
#include <vector>

// A spinner over all windows that swallows all touches while a request or a long step runs. It hides itself after half
// a minute, so that a lost reply never locks the game.
class LoadingIndicatorManager : public SingletonMono_Destroyable<LoadingIndicatorManager> {
public:
	void SetShow(bool show); // nothing once the player quits
	void SetShowMessage(bool show, std::string message);
	bool IsShow() const;
	bool IsOnTop() const { return IsShow() && !question; }
	// The question about quitting lies above it, and leaves it as it was.
	void StayBelow(Node& newQuestion);

	void Made() override;
	void Step() override;

private:
	void OnTimeout() { Put(false); }
	void Put(bool show);
	void OnClosed(eMessageBoxType type);
	void GoOnTop();

	Ref<Panel> content;
	Ref<Label> textMessage;
	BIND(LoadingIndicatorManager, content, textMessage)

	Ref<Node> question;
};

// Whoever shows texts that its code has set writes them anew when the language changes.
class iLocaleUpdate {
public:
	virtual ~iLocaleUpdate() = default;
	virtual void DoUpdateLocale() = 0;
};

class LocaleManager : public SingletonMono<LocaleManager> {
public:
	void Add(iLocaleUpdate* item);
	void Remove(iLocaleUpdate* item);
	// One of them each frame, behind the busy indicator.
	void UpdateLocale();

private:
	Task<> UpdateAll();

	std::vector<Ref<iLocaleUpdate>> itemList;
	Task<> updating;
};

// In the order in which they stand.
ENUM(eBanner, AccountLinked, Attendance, Research, Refinery, System)

// The small banners of the main screen. Those that show are packed from the top.
class MessageManager : public SingletonMono_Destroyable<MessageManager> {
public:
	void Add(eBanner banner, Node& content);
	bool IsShow(eBanner banner) const;
	// Every banner calls this after it has shown or hidden itself.
	void UpdatePos();
	void HideAll();
	// The lower edge of those that show, above the middle of the screen.
	float GetBottom() const;

	void Made() override;

private:
	void Place();

	Ref<Widget> column;
	std::vector<Ref<Node>> messageContainers;
	BIND(MessageManager, column, messageContainers)
};

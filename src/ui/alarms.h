#pragma once

#include "engine/window.h"
#include "foundation/preference_keys.h"
#include "foundation/singleton.h"
#include "ui/message_box_manager.h"

#include <functional>
#include <string>
#include <vector>

struct GameFlow;

// What a feature knows of its alarm: when there is something to do, and how to get there.
struct ToDoAlarm {
	std::function<bool()> isDue;
	std::function<void(iMessageBox* caller)> open; // empty: the alarm itself knows the way
};

// One mark for all that the player wants to be reminded of. Its button opens the list of alarms.
class ToDoAlarmManager : public SingletonMono_Destroyable<ToDoAlarmManager>, public iMessageBox {
public:
	// A feature offers its alarm in its source; one that nobody offers is never due.
	//
	//     static const bool offered = ToDoAlarmManager::Offer(eAlarmType::RebirthAD, {&IsRebirthADReady});
	static bool Offer(eAlarmType type, ToDoAlarm alarm);
	static void Join(GameFlow& flow);

	void Init();
	void UpdateNew();
	// Due, and switched on.
	static bool IsNew(eAlarmType type);
	static void Open(eAlarmType type, iMessageBox* caller);

	void OnClick_AlarmList();
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateNew(); }
	void Made() override { newIcon->SetActive(false); }
	void Step() override;

private:
	Ref<Node> newIcon;
	BIND(ToDoAlarmManager, newIcon)
	HANDLERS(ToDoAlarmManager, OnClick_AlarmList)

	bool inited = false;
};

class ShowAlarmList;

// An alarm with its switch and the way to what it reports.
class ShowAlarmListItem : public Component, public iMessageBox {
public:
	void Init(ShowAlarmList& list, eAlarmType type);
	void SetOnOff(bool isOn);
	eAlarmType GetAlarmType() const { return alarmType; }

	void OnClick_On();
	void OnClick_Off();
	void OnClick_Go();
	void OnClick_Title();
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override;

private:
	Ref<Label> title;
	Ref<Node> on;
	Ref<Node> off;
	Ref<Node> newIcon;
	BIND(ShowAlarmListItem, title, on, off, newIcon)
	HANDLERS(ShowAlarmListItem, OnClick_On, OnClick_Off, OnClick_Go, OnClick_Title)

	Ref<ShowAlarmList> parent;
	eAlarmType alarmType = eAlarmType::HeroSummonAD;
};

// The list of all alarms.
class ShowAlarmList : public Window {
public:
	void Show();
	// Of the two alarms of the mine at most one is on.
	void SetOnOff(ShowAlarmListItem& item, bool isOn);

private:
	std::vector<Ref<ShowAlarmListItem>> showAlarmListItems;
	BIND(ShowAlarmList, showAlarmListItems)
};

ENUM(eAlramType, Archivement, Mail, Auction)

// An icon of the main screen that leads to a window with news. Others switch its mark; a tap ends it.
class AlramIcon : public Component {
public:
	void Init(eAlramType type);
	void SetNewShow(bool show) { newObject->SetActive(show); }
	bool IsNew() const { return newObject->ActiveSelf(); }
	eAlramType GetAlramType() const { return alramType; }
	void OnClick_Icon();

private:
	Ref<Sprite> icon;
	Ref<Node> newObject;
	BIND(AlramIcon, icon, newObject)
	HANDLERS(AlramIcon, OnClick_Icon)

	eAlramType alramType = eAlramType::Archivement;
};

class AlramManager : public SingletonMono_Destroyable<AlramManager> {
public:
	void SetShowNew(eAlramType type, bool show);
	void Made() override;

private:
	std::vector<Ref<AlramIcon>> alramList; // in the order of the types
	BIND(AlramManager, alramList)
};

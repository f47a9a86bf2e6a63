/*
 * Declares the widgets of the prediction game and the table of texts and functions that adapts
 * them to players or guilds. Control passes upwards through signals: a side reports that it was
 * chosen to its pair, a pair reports its start to the list, and the entry panel and the list
 * report entering and closing to whoever connects. The look passes downwards, from the list to its
 * rows and from a row to its two sides, as a pointer.
 */
#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "modes/victory_predictions.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// What those of players and those of guilds say and show.
struct PredictionLook {
	static const PredictionLook players, guilds;

	// A function rather than a reference, so the static tables can exist before the player's data
	// does.
	VictoryPredictions& (*get)();
	const char* title;
	const char* invitation;
	std::vector<const char*> help; // {0} is how many there are a day
	const char* untilReset;
	const char* listTitle;
	const char* chooseFirst;
	const char* right;
	const char* wrong;
	std::string (*picture)(int32_t index);
	void (*showInfo)(const VictoryPredictions::Player& player);
};

// The way to the predictions, above the matches: how many are left today.
class PvPVictoryPrediction : public Component, public iMessageBox, public iLocaleUpdate {
public:
	// Has to come before the click handlers can run, since they read the look without a test.
	void Init(const PredictionLook& shown);
	void Shown() override { UpdateInfo(); }
	void Step() override;
	void DoUpdateLocale() override;
	// The help window is opened with this panel as its message box owner; its answer changes
	// nothing.
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override {}

	void OnClick_Help();
	void OnClick_RemainTime();
	void OnClick_Enter();
	// Raised only after the outcome of CanEnter has been accepted.
	Signal<> entered;

private:
	void UpdateInfo();

	Ref<Label> title;
	Ref<Label> desc;
	Ref<Label> remainTime;
	Ref<Sprite> remainProgress;
	Ref<Label> buttonLabel;
	BIND(PvPVictoryPrediction, title, desc, remainTime, remainProgress, buttonLabel)
	HANDLERS(PvPVictoryPrediction, OnClick_Help, OnClick_RemainTime, OnClick_Enter)

	const PredictionLook* look = nullptr;
};

// One of two players, or guilds, who fight each other.
class SelectPvPVictoryPredictionUserItem : public Component {
public:
	void Init(const VictoryPredictions::Player& shown, const PredictionLook& newLook);
	// Refers to the item's own copy, which the next Init overwrites.
	const VictoryPredictions::Player& GetUserData() const { return user; }
	void SetSelected(bool select);
	bool IsSelected() const { return selected; }

	void OnClick_Select() { chosen(*this); }
	void OnClick_UserInfo();
	Signal<SelectPvPVictoryPredictionUserItem&> chosen;

private:
	Ref<Sprite> portrait;
	Ref<Label> nickname;
	Ref<Node> frame;
	Ref<Node> checkIcon;
	BIND(SelectPvPVictoryPredictionUserItem, portrait, nickname, frame, checkIcon)
	HANDLERS(SelectPvPVictoryPredictionUserItem, OnClick_Select, OnClick_UserInfo)

	VictoryPredictions::Player user;
	// Not owned. The look has to outlive the item, as the two static tables do.
	const PredictionLook* look = nullptr;
	bool selected = false;
};

// Two of them: who wins?
class SelectPvPVictoryPredictionItem : public Component {
public:
	void Made() override;
	void Init(const VictoryPredictions::Pair& pair, const PredictionLook& newLook);
	void SetSelect(SelectPvPVictoryPredictionUserItem& item);
	// Does what a press on the left side does, so a completed pair ignores it too.
	void SetLeftSelected() { SetSelect(*leftUserItem); }
	const VictoryPredictions::Player& GetSelected() const;
	const VictoryPredictions::Player& GetOther() const;

	void OnClick_Start();
	Signal<SelectPvPVictoryPredictionItem&> started;
	// Drops every listener of started, so that a row can be filled and connected again.
	void Forget() { started.DisconnectAll(); }

private:
	Ref<SelectPvPVictoryPredictionUserItem> leftUserItem;
	Ref<SelectPvPVictoryPredictionUserItem> rightUserItem;
	Ref<Button> button;
	Ref<Label> buttonLabel;
	// Its visibility also serves as state: while it is active the choice cannot change.
	Ref<Node> completedContainer;
	Ref<Label> completedInfo;
	BIND(SelectPvPVictoryPredictionItem, leftUserItem, rightUserItem, button, buttonLabel, completedContainer,
	     completedInfo)
	HANDLERS(SelectPvPVictoryPredictionItem, OnClick_Start)

	const PredictionLook* look = nullptr;
};

// The pairs of the day.
class SelectPvPVictoryPrediction : public Component, public iLocaleUpdate {
public:
	void Init(const PredictionLook& shown);
	void Show();
	void ShowPairs(const std::vector<VictoryPredictions::Pair>& pairs);
	// Places count from 0 in the order of the pairs last shown.
	SelectPvPVictoryPredictionItem& GetRow(size_t place) const { return itemList[place]; }
	void DoUpdateLocale() override;

	void OnClick_Close();
	Signal<> closed;

private:
	void OnLoaded(bool done);
	void OnStarted(SelectPvPVictoryPredictionItem& item);
	void OnTeamsLoaded(bool done);
	Task<> Fight();
	void Fail();

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Label> title;
	Ref<Label> rewardInfo;
	BIND(SelectPvPVictoryPrediction, scrollView, grid, title, rewardInfo)
	HANDLERS(SelectPvPVictoryPrediction, OnClick_Close)

	const PredictionLook* look = &PredictionLook::players;
	CellList<SelectPvPVictoryPredictionItem> itemList{"SelectPvPVictoryPredictionItem"};
	// True from an accepted start until the fight was entered or failed; meanwhile the list cannot
	// be closed by its button.
	bool busy = false;
};

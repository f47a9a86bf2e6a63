#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "modes/victory_predictions.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// The way to the predictions, above the matches: how many are left today.
class PvPVictoryPrediction : public Component, public iMessageBox, public iLocaleUpdate {
public:
	void Made() override;
	void Shown() override { UpdateInfo(); }
	void Step() override;
	void DoUpdateLocale() override;
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override {}

	void OnClick_Help();
	void OnClick_RemainTime();
	void OnClick_Enter();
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
};

// One of two players who fight each other.
class SelectPvPVictoryPredictionUserItem : public Component {
public:
	void Init(const VictoryPredictions::Player& shown);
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
	bool selected = false;
};

// Two players: who wins?
class SelectPvPVictoryPredictionItem : public Component {
public:
	void Made() override;
	void Init(const VictoryPredictions::Pair& pair);
	void SetSelect(SelectPvPVictoryPredictionUserItem& item);
	void SetLeftSelected() { SetSelect(*leftUserItem); }
	const VictoryPredictions::Player& GetSelected() const;
	const VictoryPredictions::Player& GetOther() const;

	void OnClick_Start();
	Signal<SelectPvPVictoryPredictionItem&> started;
	void Forget() { started.DisconnectAll(); }

private:
	Ref<SelectPvPVictoryPredictionUserItem> leftUserItem;
	Ref<SelectPvPVictoryPredictionUserItem> rightUserItem;
	Ref<Button> button;
	Ref<Label> buttonLabel;
	Ref<Node> completedContainer;
	Ref<Label> completedInfo;
	BIND(SelectPvPVictoryPredictionItem, leftUserItem, rightUserItem, button, buttonLabel, completedContainer,
	     completedInfo)
	HANDLERS(SelectPvPVictoryPredictionItem, OnClick_Start)
};

// The pairs of the day.
class SelectPvPVictoryPrediction : public Component, public iLocaleUpdate {
public:
	void Made() override;
	void Show();
	void ShowPairs(const std::vector<VictoryPredictions::Pair>& pairs);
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

	CellList<SelectPvPVictoryPredictionItem> itemList{"SelectPvPVictoryPredictionItem"};
	bool busy = false;
};

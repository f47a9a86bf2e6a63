#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "modes/screens/ticket_line.h"
#include "modes/screens/victory_prediction.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

#include <limits>
#include <vector>

enum class ePvPType : int32_t;

// One kind of match: the player's place there, and the search for an opponent.
class PvPItem : public Component, public iMessageBox {
public:
	// `place` among all of them chooses its land and champion.
	void Init(ePvPType shown, size_t place);
	ePvPType GetType() const { return type; }
	void UpdateText();
	void UpdateInfo();
	void UpdateButton(bool enable);
	void SetRefreshButtonEnable(bool enable) { refreshButton->SetInteractable(enable); }
	Button& GetSearchButton() const { return *searchButton; }
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_Refresh();
	void OnClick_Help();
	void OnClick_SearchPvP();

	Signal<PvPItem&> refreshAsked;
	Signal<PvPItem&> searchAsked;

private:
	Ref<Sprite> land;
	Ref<Sprite> icon;
	Ref<Node> frameBorder;
	Ref<Sprite> badge;
	Ref<Label> title;
	Ref<Label> myRankLabel;
	Ref<Button> refreshButton;
	Ref<Button> searchButton;
	Ref<Label> buttonLabel;
	BIND(PvPItem, land, icon, frameBorder, badge, title, myRankLabel, refreshButton, searchButton, buttonLabel)
	HANDLERS(PvPItem, OnClick_Refresh, OnClick_Help, OnClick_SearchPvP)

	ePvPType type{};
};

// The matches against other players, each kind with its own ladder.
class PvPMenu : public Component, public iLocaleUpdate {
public:
	void Made() override;
	void Shown() override;
	void Step() override;
	void DoUpdateLocale() override;

	// The pairs of top players take the place of the matches.
	SelectPvPVictoryPrediction& ShowPredictions(bool show);

private:
	void UpdateItem();
	bool HasEndedSeason() const;
	void OnRefreshAsked(PvPItem& item);
	void OnRefreshed(bool done);
	void EnableRefreshButton();
	void OnSearchAsked(PvPItem& item);
	void ShowQuestArrow();

	Ref<Node> list;
	Ref<ScrollView> panel;
	Ref<PvPVictoryPrediction> pvpVictoryPrediction;
	std::vector<Ref<PvPItem>> pvpItem;
	Ref<TicketLine> tickets;
	Ref<SelectPvPVictoryPrediction> selectPrediction;
	BIND(PvPMenu, list, panel, pvpVictoryPrediction, pvpItem, tickets, selectPrediction)

	double nextStanding = 0; // by the game's time
	double lastRefresh = -std::numeric_limits<double>::infinity();
	bool toStart = true;
};

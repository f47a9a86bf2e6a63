#pragma once

#include "heroes/screens/guild_rep_hero_item.h"
#include "heroes/screens/position.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"
#include "ui/tabs.h"

struct GameFlow;

ENUM(eTeamType, Normal, Island)

// Why a hero cannot join the team: he stands in the other kind of team, or somebody of his job is here already.
ENUM(ePlacedType, None, Normal, Island, SameJob)

// A hero who can join the team.
class TeamManagementItem : public Component, public iMessageBox {
public:
	void Init(UserCharacterInfo& shown);
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	void SetSelect(bool select) { selectFrame->SetActive(select); }
	void SetShowActiveFrame(bool inTeam) { activeFrame->SetActive(inTeam); }
	void SetPlacedType(ePlacedType type);

	void OnClick_Item();
	void OnClick_HeroInfo();
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { closed(); }

	Signal<TeamManagementItem&> clicked; // and he can join
	Signal<> closed;                     // what told of him
	// Back in its pool nobody hears from it.
	void Forget() {
		clicked.DisconnectAll();
		closed.DisconnectAll();
	}

private:
	Ref<HeroFace> face;
	Ref<StarRow> stars;
	Ref<Label> heroName;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<Node> selectFrame;
	Ref<Node> activeFrame;
	Ref<Node> unavailabel;
	Ref<Label> unavailabelLabel;
	BIND(TeamManagementItem, face, stars, heroName, level, reinforce, selectFrame, activeFrame, unavailabel,
	     unavailabelLabel)
	HANDLERS(TeamManagementItem, OnClick_Item, OnClick_HeroInfo)

	Ref<UserCharacterInfo> hero;
	ePlacedType placedType = ePlacedType::None;
};

// The formation: the nine places above, and below them everyone who could stand there. What the player does counts once
// he applies it. The hero page opens it, and gets the screen back afterwards.
class TeamManagementUI : public SingletonMono_Destroyable<TeamManagementUI>, public iMessageBox, public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Init(eTeamType type);
	void Hide();
	bool IsShow() const { return GetNode()->Active(); }
	void DoUpdateLocale() override;

	void Made() override;
	void Shown() override;
	void Hidden() override;

	void OnClick_Close();
	void OnClick_FirstPosition() { OnClick_Position(0); }
	void OnClick_SecondPosition() { OnClick_Position(1); }
	void OnClick_ThirdPosition() { OnClick_Position(2); }
	void OnClick_TeamTypeNormal();
	void OnClick_TeamTypeIsland();
	void OnClick_AutoPosition();
	void OnClick_Apply();
	void OnClick_BattlePower();

private:
	void ShowTypes();
	void OnClick_Position(int32_t formation);
	void OnClick_Place(eUnitPosition position);
	void SetTeamType(eTeamType type);
	void SetPosition(int32_t formation);
	void SetSelect(TeamManagementItem* chosen);
	void UpdatePanelSize();
	void UpdateHeroList();
	void UpdateInfo();
	ePlacedType GetPlacedType(const UserCharacterInfo& hero) const;
	void ShowQuestArrow();

	Ref<Widget> shelf;
	Ref<Position> position;
	Ref<Label> battlePower;
	Ref<Node> slotButtons;
	std::vector<Ref<TabItem>> positionFrames;
	std::vector<Ref<TabItem>> teamTypeButton;
	Ref<GuildRepHeroItem> guildRepHeroItem;
	Ref<Widget> main;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Node> autoPositionFrame;
	Ref<Node> applyFrame;
	Ref<Node> closeButton;
	BIND(TeamManagementUI, shelf, position, battlePower, slotButtons, positionFrames, teamTypeButton, guildRepHeroItem,
	     main, scrollView, grid, autoPositionFrame, applyFrame, closeButton)
	HANDLERS(TeamManagementUI, OnClick_Close, OnClick_FirstPosition, OnClick_SecondPosition, OnClick_ThirdPosition,
	         OnClick_TeamTypeNormal, OnClick_TeamTypeIsland, OnClick_AutoPosition, OnClick_Apply, OnClick_BattlePower)

	CellList<TeamManagementItem> cells{"TeamManagementItem"};
	std::unique_ptr<TeamFormation> team;
	Ref<UserCharacterInfo> selectedHero; // waits for a place
	eTeamType currentTeamType = eTeamType::Normal;
	bool touchedAutoPosition = false;
};

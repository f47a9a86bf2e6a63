#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "modes/screens/victory_prediction.h"
#include "ui/message_box_manager.h"

#include <string>
#include <vector>

enum class eGuildBattleType : int32_t;

// One kind of guild battle: the guild's place, and the search for another one where there is something to fight.
class GuildBattleItem : public Component, public iMessageBox {
public:
	void Init(eGuildBattleType shown);
	void UpdateInfo();
	void SetRefreshButtonEnable(bool enable) { refreshButton->SetInteractable(enable); }

	void OnClick_Refresh() { refreshAsked(); }
	void OnClick_Help();
	void OnClick_Search();

	Signal<> refreshAsked;

private:
	void ShowFighters();

	Ref<Sprite> land;
	Ref<Sprite> icon;
	Ref<Node> fighters;
	std::vector<Ref<ClipSprite>> ally;
	std::vector<Ref<ClipSprite>> foe;
	Ref<Label> title;
	Ref<Label> info;
	Ref<Button> refreshButton;
	Ref<Node> searchButton;
	BIND(GuildBattleItem, land, icon, fighters, ally, foe, title, info, refreshButton, searchButton)
	HANDLERS(GuildBattleItem, OnClick_Refresh, OnClick_Help, OnClick_Search)

	eGuildBattleType type{};
};

// The battles of the player's guild, in the hub of all battle modes.
class GuildBattleMenu : public Component, public iMessageBox, public iLocaleUpdate {
public:
	void Made() override;
	void Shown() override;
	void Step() override;
	void DoUpdateLocale() override { ShowBattles(); }

	// The pairs of top guilds take the place of the battles.
	SelectPvPVictoryPrediction& ShowPredictions(bool show);

	void OnClick_Ticket();
	void OnClick_BattleLog() { Open(eMessageBoxType::GuildBattleLog, true); }
	void OnClick_TicketLog() { Open(eMessageBoxType::GuildBattleActivityLog, true); }
	void OnClick_Reward() { Open(eMessageBoxType::GuildBattleReward, false); }
	void OnClick_Ranking() { Open(eMessageBoxType::GuildRanking, true); }
	void OnClick_Help() { Open(eMessageBoxType::GuildBattleHelp, false); }

private:
	void Open(eMessageBoxType window, bool online);
	void ShowBattles();
	void Refresh();
	void OnRefreshed(bool done);
	void EnableRefreshButtons();
	void UpdateTicketInfo();

	Ref<Node> list;
	Ref<ScrollView> panel;
	std::vector<Ref<GuildBattleItem>> battleItem;
	Ref<PvPVictoryPrediction> guildBattleVictoryPrediction;
	Ref<SelectPvPVictoryPrediction> selectPrediction;
	Ref<Sprite> ticketIcon;
	Ref<Sprite> assetProgress;
	Ref<Label> ticketCount;
	Ref<Label> assetRemain;
	BIND(GuildBattleMenu, list, panel, battleItem, guildBattleVictoryPrediction, selectPrediction, ticketIcon,
	     assetProgress, ticketCount, assetRemain)
	HANDLERS(GuildBattleMenu, OnClick_Ticket, OnClick_BattleLog, OnClick_TicketLog, OnClick_Reward, OnClick_Ranking,
	         OnClick_Help)

	bool isAsked = false;    // for the standing, by the player
	double nextStanding = 0; // by the game's time
	std::string today;       // whose tickets are shown
};

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "engine/task.h"
#include "modes/boss_levels.h"
#include "modes/screens/ticket_line.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

#include <string>
#include <vector>

// What a boss can give, and how likely.
class BossRewardItem : public Component {
public:
	void Init(const SpecialDungeonRewardInfo& shown);
	void OnClick_Item();

private:
	Ref<Sprite> ground;
	Ref<Sprite> icon;
	Ref<Node> amountContainer;
	Ref<Label> amountLabel;
	Ref<Label> dropRateLabel;
	BIND(BossRewardItem, ground, icon, amountContainer, amountLabel, dropRateLabel)
	HANDLERS(BossRewardItem, OnClick_Item)

	SpecialDungeonRewardInfo reward;
};

// The bosses of a level, both powers, what a victory gives, and the way in.
class BossPage : public Component, public iMessageBox, public iLocaleUpdate {
public:
	void Shown() override;
	void DoUpdateLocale() override { UpdateInfo(); }

	void OnClick_Prev() { Turn(-1); }
	void OnClick_Next() { Turn(1); }
	void OnClick_Lock();
	void OnClick_BattlePower();
	void OnClick_Start();
	void OnClick_PurchaseTicket();
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { tickets->UpdateInfo(); }

protected:
	void Init(BossLevels& shown);
	// The picture behind them.
	virtual std::string GetLand() const { return {}; }
	// Below both powers, when the player asks about them.
	virtual std::string GetNote() const { return {}; }

	Ref<BossLevels> levels;
	Ref<Node> extra; // for what only one of the pages has

private:
	void UpdateInfo();
	void Turn(int32_t step);
	Task<> SlideIn();
	Task<> Snap();
	Task<> Fight();

	Ref<Sprite> land;
	std::vector<Ref<Sprite>> bosses; // left, right, and the large one between them
	Ref<Button> prev;
	Ref<Button> next;
	Ref<Label> level;
	Ref<Sprite> lockIcon;
	Ref<Label> ownPower;
	Ref<Label> battlePowerLabel;
	Ref<Label> rewardLabel;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Button> startButton;
	Ref<Label> startLabel;
	Ref<Sprite> ticketIcons;
	Ref<TicketLine> tickets;
	BIND(BossPage, extra, land, bosses, prev, next, level, lockIcon, ownPower, battlePowerLabel, rewardLabel,
	     scrollView, grid, startButton, startLabel, ticketIcons, tickets)
	HANDLERS(BossPage, OnClick_Prev, OnClick_Next, OnClick_Lock, OnClick_BattlePower, OnClick_Start,
	         OnClick_PurchaseTicket)

	CellList<BossRewardItem> rewards{"BossRewardItem"};
	int64_t battlePower = 0;
	Task<> sliding, snapping;
};

class PersonalBoss : public BossPage {
public:
	void Made() override;

protected:
	std::string GetLand() const override;

private:
	BIND(PersonalBoss)
};

class PersonalRaid : public BossPage {
public:
	void Made() override;

protected:
	std::string GetLand() const override { return "view_raid"; }
	std::string GetNote() const override;

private:
	BIND(PersonalRaid)
};

#pragma once

#include "battle/battle_kinds.h"
#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/cell_list.h"
#include "ui/getting_asset.h"

struct GameFlow;

struct ResultManners {
	bool justShow = false; // after a sweep there is no battle to leave
	bool mailed = false;   // the rewards wait in the mailbox
};

// How a battle has ended: the word across the screen, the hero who did most, and the rewards. It closes by itself and
// leads back to the stages.
class DungeonInfoUI : public SingletonMono_Destroyable<DungeonInfoUI> {
public:
	static void Join(GameFlow& flow);

	// The rewards have been given already.
	void Show(eBattleResult battleResult, std::vector<AssetInfoClass> rewards = {}, ResultManners newManners = {});
	bool IsShow() const { return result->ActiveSelf(); }
	void DoExit();
	void OnClick_Confirm() { DoExit(); }

	void Made() override;
	void Step() override;
	void FixedStep() override;

private:
	void Hide();
	void FollowBattle();
	void SetButton(std::string text);
	Task<> Appear(eBattleResult battleResult);

	Ref<Widget> dusk;
	Ref<Node> result;
	Ref<Node> resultUI;
	Ref<Node> win;
	Ref<Node> lose;
	Ref<Sprite> hero;
	Ref<Node> star;
	Ref<Grid> grid;
	Ref<Node> mailed;
	Ref<Node> buttonContainers;
	Ref<Label> button;
	BIND(DungeonInfoUI, dusk, result, resultUI, win, lose, hero, star, grid, mailed, buttonContainers, button)
	HANDLERS(DungeonInfoUI, OnClick_Confirm)

	CellList<GettingAssetItem> rewardItem{"GettingAssetItem"};
	std::vector<AssetInfoClass> rewardItemlist;
	Task<> appearing;
	float sumTime = 0;
	bool stopAutoClose = false;
	ResultManners manners;
	bool overWindows = false;
};

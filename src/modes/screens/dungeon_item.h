#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "engine/task.h"
#include "items/item_info.h"
#include "ui/icons.h"

#include <vector>

class DungeonInfo;

// The gold that the goblin leaves, as a reward among others.
class DungoenDropAsset : public Component {
public:
	void Made() override { Util::SetAssetIcon(eAssetType::Gold, *icon); }
	void OnClick();

private:
	Ref<Sprite> icon;
	BIND(DungoenDropAsset, icon)
	HANDLERS(DungoenDropAsset, OnClick)
};

// What a dungeon drops: icons with an explanation each.
class DungeonDrops : public Component {
public:
	void OnClick_Reward1() { Explain(0); }
	void OnClick_Reward2() { Explain(1); }
	void OnClick_Reward3() { Explain(2); }
	void OnClick_Reward4() { Explain(3); }

protected:
	void ShowDrops(const DungeonInfo& dungeon);

	std::vector<Ref<Sprite>> dropIcon;
	std::vector<ItemInfo> dropItem; // the most common one first

private:
	void Explain(size_t place) const;

	BIND(DungeonDrops, dropIcon)
	HANDLERS(DungeonDrops, OnClick_Reward1, OnClick_Reward2, OnClick_Reward3, OnClick_Reward4)
};

// A dungeon in the menu: its land, its boss and what there is to win. That of the golden goblin is open only now and
// then, and is fought at once.
class DungeonItem : public DungeonDrops {
public:
	void Init(DungeonInfo& shown);
	void UpdateText();
	void UpdateTime();
	DungeonInfo& GetDungeon() const { return *dungeon; }
	Node* GetEnterButton() const { return enterButtonContainer.Get(); }

	void Step() override;

	void OnClick_Enter() { entered(); }
	void OnClick_Battle();
	void OnClick_LeftTime();
	void OnClick_Ranking();

	Signal<> entered;

private:
	Task<> Fight();

	Ref<Sprite> land;
	Ref<Sprite> shine;
	Ref<Sprite> boss;
	Ref<Label> title;
	Ref<Label> rewardLabel;
	Ref<Node> reward1Container;
	Ref<Node> reward3Container;
	Ref<Button> ranking;
	Ref<Node> enterButtonContainer;
	Ref<Node> battleButtonContainer;
	Ref<Label> battleButtonLabel;
	Ref<Label> needTicketCountLabel;
	Ref<Node> timerContainer;
	Ref<Label> leftTimeLabel;
	BIND(DungeonItem, land, shine, boss, title, rewardLabel, reward1Container, reward3Container, ranking,
	     enterButtonContainer, battleButtonContainer, battleButtonLabel, needTicketCountLabel, timerContainer,
	     leftTimeLabel)
	HANDLERS(DungeonItem, OnClick_Enter, OnClick_Battle, OnClick_LeftTime, OnClick_Ranking)

	Ref<DungeonInfo> dungeon;
	bool entering = false;
};

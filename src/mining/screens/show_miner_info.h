#pragma once

#include "engine/controls.h"
#include "engine/window.h"
#include "heroes/miners.h"
#include "mining/screens/mine_level_info_item.h"
#include "mining/screens/miner_abilities.h"
#include "ui/hero_face.h"
#include "ui/star_row.h"

// A miner: who he is, what he can do, and what he has learned in each mine. Here he is promoted.
class ShowMinerInfo : public Window {
public:
	void Show(eMinerID id) { Show(id, std::nullopt); }
	// The mine comes first in the list, unless he works in another one.
	void Show(eMinerID id, eMineType mine) { Show(id, std::optional(mine)); }

	void OnClick_Desc();
	void OnClick_Promote();

private:
	void Show(eMinerID id, std::optional<eMineType> mine);
	void UpdateInfo();

	Ref<HeroFace> face;
	Ref<StarRow> stars;
	Ref<Sprite> countFrame;
	Ref<Label> count;
	Ref<Label> minerName;
	Ref<Label> desc;
	Ref<Node> promoteContainer;
	Ref<Node> maxLabel;
	Ref<ProgressBar> promotionBar;
	Ref<Label> promotionLabel;
	Ref<Button> promoteButton;
	Ref<Label> abilityTitle;
	Ref<MinerAbilities> abilities;
	Ref<Label> mineTitle;
	Ref<ScrollView> scrollView;
	std::vector<Ref<MineLevelInfoItem>> mines;
	BIND(ShowMinerInfo, face, stars, countFrame, count, minerName, desc, promoteContainer, maxLabel, promotionBar,
	     promotionLabel, promoteButton, abilityTitle, abilities, mineTitle, scrollView, mines)
	HANDLERS(ShowMinerInfo, OnClick_Desc, OnClick_Promote)

	Ref<UserMinerInfo> miner;
};

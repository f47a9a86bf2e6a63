/*
 * Declares the window that shows one mine and receives the answer of the miner choice it opens.
 * Show sets the mine, and the private update methods derive the rest of the view from it.
 */
#pragma once

#include "engine/controls.h"
#include "engine/window.h"
#include "mining/screens/mine_level_info_item.h"
#include "mining/screens/miner_abilities.h"
#include "ui/hero_face.h"
#include "ui/star_row.h"

// One mine, and who works there. It leads to the choice of another miner.
class SettingMine : public Window, public iMessageBox {
public:
	void Show(eMineType newMine);
	// Answers of types other than the miner choice are ignored.
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* box) override;

	void OnClick_SetMiner();
	void OnClick_MinerInfo();
	void OnClick_LevelInfo();
	void OnClick_OfflineInfo();

private:
	void UpdateInfo();
	void ShowQuestArrow() const;
	Task<> TurnCard();

	Ref<Label> title;
	Ref<Texture> bg;
	Ref<Node> allocatedContainer;
	Ref<Node> emptyContainer;
	Ref<Node> card;
	Ref<HeroFace> face;
	Ref<StarRow> stars;
	Ref<Label> subTitle;
	Ref<Label> minerName;
	Ref<Label> minerInfo;
	// The guide arrow points at this node when the mine has a miner, and at the plus node when it
	// is empty.
	Ref<Node> change;
	Ref<Node> plus;
	Ref<Label> abilityTitle;
	Ref<MinerAbilities> abilities;
	Ref<Label> offlineTitle;
	Ref<Label> offlineValue;
	Ref<Label> mineLevelTitle;
	Ref<MineLevelInfoItem> mineLevelInfoItem;
	BIND(SettingMine, title, bg, allocatedContainer, emptyContainer, card, face, stars, subTitle, minerName, minerInfo,
	     change, plus, abilityTitle, abilities, offlineTitle, offlineValue, mineLevelTitle, mineLevelInfoItem)
	HANDLERS(SettingMine, OnClick_SetMiner, OnClick_MinerInfo, OnClick_LevelInfo, OnClick_OfflineInfo)

	eMineType mine = eMineType::Mine1;
	// Null while the mine is empty. UpdateInfo renews it, so it can be out of date between a new
	// placement and that call.
	Ref<UserMinerInfo> miner;
};

/*
 * Declares the window for raising one miner's level in one mine. Show has to come first, because
 * the handlers and UpdateInfo use the miner and mine that it stores.
 */
#pragma once

#include "data/place_names.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "heroes/miners.h"
#include "ui/hero_face.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"

class UserMinerInfo;

// Raises a miner's level in one mine, for copies of his card and gold.
class MineLevelUp : public Window, public iMessageBox {
public:
	void Show(eMinerID id, eMineType newMine);

	void OnClick_Card();
	void OnClick_LevelUp();

private:
	// Rewrites only what can change with a level; the picture, titles and portrait are left to
	// Show.
	void UpdateInfo();

	Ref<Label> title;
	Ref<Texture> bg;
	Ref<HeroFace> face;
	Ref<StarRow> stars;
	Ref<Sprite> ore;
	Ref<Label> levelValue;
	Ref<Label> levelUpTitle;
	Ref<Label> amountTitle;
	Ref<Label> amountValue;
	// Visible while the level cannot be raised.
	Ref<Node> notice;
	Ref<Label> materialTitle;
	Ref<Sprite> cardIcon;
	Ref<Label> cardCount;
	Ref<Label> goldAmount;
	Ref<Button> levelUpButton;
	BIND(MineLevelUp, title, bg, face, stars, ore, levelValue, levelUpTitle, amountTitle, amountValue, notice,
	     materialTitle, cardIcon, cardCount, goldAmount, levelUpButton)
	HANDLERS(MineLevelUp, OnClick_Card, OnClick_LevelUp)

	eMineType mine = eMineType::Mine1;
	// Null until Show has run.
	Ref<UserMinerInfo> miner;
};

/*
 * Declares one window for raising a level cap and two thin classes that set it up for silver or
 * reinforce levels. Parts and behaviour belong to the base; a derived class only chooses the table
 * behind `cap` in its constructor.
 */
#pragma once

#include "engine/window.h"
#include "heroes/screens/card_item.h"
#include "ui/message_box_manager.h"

// Declared only, which is enough for a pointer. The definition stays in the source file with the
// two tables.
struct LevelCap;

// Raises a cap of a hero's levels by one step, for gold and cards of his job.
class MaxLevelUp : public Window, public iMessageBox {
public:
	void Show(Ref<UserCharacterInfo> shown);
	void Made() override;

	void OnClick_LevelUp();
	void OnClick_Help();

protected:
	// Points at a constant table that outlives the window, so there is nothing to delete.
	const LevelCap* cap = nullptr;

private:
	void UpdateInfo();

	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<Sprite> portrait;
	Ref<Label> levelUpInfoTitle;
	Ref<Label> levelUpInfoValue;
	Ref<Label> nextValue;
	Ref<CardItem> cardItem;
	Ref<Label> needCardCountLabel;
	Ref<Label> needGoldAmountLabel;
	Ref<Node> maxInfoContainer;
	Ref<Label> maxInfoLabel;
	std::vector<Ref<Node>> ofNextLevel; // what the last cap has no use for
	Ref<Button> levelUpButton;
	Ref<Label> buttonLabel;
	BIND(MaxLevelUp, stage, rays, glow, portrait, levelUpInfoTitle, levelUpInfoValue, nextValue, cardItem,
	     needCardCountLabel, needGoldAmountLabel, maxInfoContainer, maxInfoLabel, ofNextLevel, levelUpButton,
	     buttonLabel)
	HANDLERS(MaxLevelUp, OnClick_LevelUp, OnClick_Help)

	Ref<UserCharacterInfo> hero;
};

class MaxSilverLevelUp : public MaxLevelUp {
public:
	MaxSilverLevelUp();
	// Names no parts, because the class adds none to those of MaxLevelUp.
	BIND(MaxSilverLevelUp)
};

class MaxReinforceLevelUp : public MaxLevelUp {
public:
	MaxReinforceLevelUp();
	BIND(MaxReinforceLevelUp)
};

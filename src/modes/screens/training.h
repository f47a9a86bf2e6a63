#pragma once

#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"
#include "modes/training_ground.h"

#include <vector>

class Training;

// A place on the training ground: empty, or with a dummy that a tap takes away.
class TrainingPositionItem : public Component {
public:
	void Init(Training& window, bool dummy);
	void SetPosition(bool dummy);
	bool IsSet() const { return isSet; }

	void OnClick_Add() { SetPosition(true); }
	void OnClick_Remove() { SetPosition(false); }

private:
	Task<> DropIn();

	Ref<Node> addButton;
	Ref<Node> removeButton;
	Ref<ClipSprite> icon;
	BIND(TrainingPositionItem, addButton, removeButton, icon)
	HANDLERS(TrainingPositionItem, OnClick_Add, OnClick_Remove)

	Ref<Training> parent;
	Task<> dropping;
	bool isSet = false;
};

// Sets up a practice: where dummies stand, and how strong they are.
class Training : public Window {
public:
	void Show();
	void UpdateStartButton();
	void OnClick_Start();

	void Step() override;

private:
	int32_t GetLevel() const;
	void ShowTeam();
	Task<> Start();

	Ref<Label> region;
	std::vector<Ref<ClipSprite>> ally;
	std::vector<Ref<TrainingPositionItem>> positionItems;
	Ref<Label> stage;
	Ref<TextField> stageInput;
	Ref<Button> startButton;
	Ref<Label> start;
	BIND(Training, region, ally, positionItems, stage, stageInput, startButton, start)
	HANDLERS(Training, OnClick_Start)
};

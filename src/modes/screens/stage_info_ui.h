#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/enum.h"
#include "foundation/singleton.h"

#include <vector>

struct GameFlow;

ENUM(eStageInfoUIType, Rebirth, Reinforce, CraftSoulItem)

// One way to grow; a tap leads there.
class StageInfoUIItem : public Component {
public:
	void Init(eStageInfoUIType type);
	void OnClick_Button();

private:
	Ref<Sprite> ground;
	Ref<Sprite> icon;
	Ref<Label> info;
	Ref<Node> best;
	BIND(StageInfoUIItem, ground, icon, info, best)
	HANDLERS(StageInfoUIItem, OnClick_Button)

	eStageInfoUIType stageInfoUIType = eStageInfoUIType::Rebirth;
};

// After a lost stage it shows how the heroes can grow. It covers the battlefield only, lies behind every page, and goes
// by itself, unless the player touches it.
class StageInfoUI : public SingletonMono_Destroyable<StageInfoUI> {
public:
	static void Join(GameFlow& flow);

	void Show();
	bool IsShow() const { return result->ActiveSelf(); }
	void DoExit();
	void OnClick_Confirm() { DoExit(); }

	void Made() override;
	void Step() override;

private:
	void FollowBattle();
	bool IsTouched() const;
	void SetStopAutoClose();
	void UpdateLabel();
	Task<> PopOpen();

	Ref<Node> result;
	Ref<Widget> dusk;
	Ref<Widget> resultUI;
	Ref<Label> title;
	std::vector<Ref<StageInfoUIItem>> stageInfoUIItems;
	Ref<Label> buttonLabel;
	BIND(StageInfoUI, result, dusk, resultUI, title, stageInfoUIItems, buttonLabel)
	HANDLERS(StageInfoUI, OnClick_Confirm)

	Task<> opening;
	float sumTime = 0;
	bool stopAutoClose = false;
};

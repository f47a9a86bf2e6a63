#pragma once

#include "data/place_names.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "ui/message_box_manager.h"

class UserMinerInfo;

// What a miner has learned in one mine. Its button leads to the next level.
class MineLevelInfoItem : public Component, public iMessageBox {
public:
	// Without a miner it names just the mine.
	void Init(eMineType newMine, UserMinerInfo* newMiner);
	void UpdateInfo();
	void SetChecked(bool works) { checked->SetActive(works); }
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* box) override;
	// He goes on learning behind the window.
	void Step() override;

	void OnClick_Icon();
	void OnClick_LevelUp();

private:
	Task<> Fill();
	void ShowProgress();

	Ref<Sprite> icon;
	Ref<Node> checked;
	Ref<Label> level;
	Ref<Label> info;
	Ref<ProgressBar> progressBar;
	Ref<Button> levelUpButton;
	BIND(MineLevelInfoItem, icon, checked, level, info, progressBar, levelUpButton)
	HANDLERS(MineLevelInfoItem, OnClick_Icon, OnClick_LevelUp)

	eMineType mine = eMineType::Mine1;
	Ref<UserMinerInfo> miner;
	int32_t shownLevel = 0;
	Task<> filling;
};

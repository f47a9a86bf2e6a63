#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "ui/message_box_manager.h"

class SkillData;
class Unit;
class UserCharacterInfo;

// A skill of the selected hero as a button: a tap casts it, holding it opens its window.
class HeroSkillItem : public Component, public iMessageBox {
public:
	void Init(SkillData& shown, UserCharacterInfo& owner);
	void BattleUpdate() { UpdateProgress(); }
	// It no longer hears from its skill.
	void ReleaseEvent();

	void Made() override;
	void Shown() override;
	void Hidden() override;
	void FixedStep() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* box) override;

protected:
	Unit* GetLivingUnit() const;
	// Tells whether there was a press that still means a tap.
	bool EndPress();
	virtual void OnReleased();
	virtual void OnDragged() { EndPress(); }

	Ref<SkillData> skill;
	Ref<UserCharacterInfo> hero;

private:
	void UpdateProgress();
	void ShowCoolTime(float shade, int32_t seconds);
	void ShowInfo();
	void OnPressed();
	void Skill_skillReadyEvent(SkillData& ready);
	Task<> ReadySkill();

	Ref<Sprite> icon;
	Ref<Sprite> progress; // shades the icon while it cools down
	Ref<Label> remainTime;
	Ref<Sprite> readyIcon; // bursts when it is ready
	Ref<Node> readyEffect; // and shines as long as it is
	Ref<Node> autoMark;
	BIND(HeroSkillItem, icon, progress, remainTime, readyIcon, readyEffect, autoMark)

	int32_t shownSeconds = 0;
	bool startPress = false;
	float sumTime = 0;
	Task<> burst;
};

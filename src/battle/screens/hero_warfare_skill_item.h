#pragma once

#include "battle/screens/hero_skill_item.h"

// A skill in the hall of warfare, where those of all heroes stand: a tap or a swipe from it casts it at once.
class HeroWarfareSkillItem : public HeroSkillItem {
public:
	void Init(SkillData& shown, UserCharacterInfo& owner);
	void Forget() { ReleaseEvent(); }
	// Whether it belongs to the hero that the player has chosen.
	void UpdateSelected();

	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* box) override;

	Signal<> autoChanged;

private:
	void OnReleased() override;
	void OnDragged() override { OnReleased(); }

	Ref<Node> selectedEffect;
	BIND(HeroWarfareSkillItem, selectedEffect)

	bool wasAuto = false;
};

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/hero_face.h"

// A place of the team that a new player puts together, with what its hero is there for.
class HeroPositionItem : public Component {
public:
	// The hero who stands there in the first team.
	void Init(UserCharacterInfo& shown);
	void SetHero(UserCharacterInfo& shown);
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	bool IsEmpty() const { return !hero; }
	// From now on he fights here.
	void DoApply();
	// It waits for another hero.
	void SetShowActiveEffect(bool show) { activeBorder->SetActive(show); }

	void OnClick_Item();
	// While nobody listens, a tap tells of the hero.
	Signal<HeroPositionItem&> clicked;

private:
	Ref<HeroFace> face;
	Ref<Label> title;
	Ref<Node> activeBorder;
	BIND(HeroPositionItem, face, title, activeBorder)
	HANDLERS(HeroPositionItem, OnClick_Item)

	Ref<UserCharacterInfo> hero;
	eUnitPosition position = eUnitPosition::None;
};

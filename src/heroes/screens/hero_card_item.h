#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/hero_face.h"
#include "ui/star_row.h"

class UserCharacterInfo;

// A hero in somebody's team: the face with its levels.
class HeroCardItem : public Component {
public:
	void Init(UserCharacterInfo& shown);
	void UpdateInfo();
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	void SetShowSelectedEffect(bool show) { selectedEffect->SetActive(show); }

	void OnClick_Item() { clicked(*this); }
	Signal<HeroCardItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<HeroFace> face;
	Ref<Node> selectedEffect;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<StarRow> stars;
	BIND(HeroCardItem, face, selectedEffect, level, reinforce, stars)
	HANDLERS(HeroCardItem, OnClick_Item)

	Ref<UserCharacterInfo> hero;
};

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/hero_face.h"

class UserCharacterInfo;

// One of all own heroes, in the strip above the hero that is shown.
class HeroInfoItem : public Component {
public:
	void Init(UserCharacterInfo& shown);
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	void SetSelect(bool select) { selectEffect->SetActive(select); }

	void OnClick_Item() { clicked(*this); }
	Signal<HeroInfoItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<HeroFace> face;
	Ref<Node> selectEffect;
	Ref<Node> allocatedFrame;
	BIND(HeroInfoItem, face, selectEffect, allocatedFrame)
	HANDLERS(HeroInfoItem, OnClick_Item)

	Ref<UserCharacterInfo> hero;
};

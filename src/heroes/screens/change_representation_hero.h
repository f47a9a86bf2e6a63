#pragma once

#include "engine/panel.h"
#include "engine/window.h"
#include "ui/cell_list.h"
#include "ui/hero_face.h"

// A hero of the team who can stand for the player.
class ChangeRepresentationHeroItem : public Component {
public:
	void Init(UserCharacterInfo& shown, bool select);
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	void SetSelect(bool select) { selected->SetActive(select); }

	void OnClick_Select() { clicked(*this); }
	Signal<ChangeRepresentationHeroItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<HeroFace> face;
	Ref<Node> selected;
	BIND(ChangeRepresentationHeroItem, face, selected)
	HANDLERS(ChangeRepresentationHeroItem, OnClick_Select)

	Ref<UserCharacterInfo> hero;
};

// Lets the player choose who of the team stands for him in the guild.
class ChangeRepresentationHero : public Window {
public:
	void Show();

private:
	void OnClick_Select(ChangeRepresentationHeroItem& item);
	Task<> TakeAnswer(Ref<ChangeRepresentationHeroItem> item, bool done);

	Ref<ScrollView> panel;
	Ref<Grid> grid;
	BIND(ChangeRepresentationHero, panel, grid)

	CellList<ChangeRepresentationHeroItem> items{"ChangeRepresentationHeroItem"};
	Task<> closing;
};

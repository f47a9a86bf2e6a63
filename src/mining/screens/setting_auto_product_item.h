#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "engine/window.h"
#include "ui/cell_list.h"
#include "ui/hero_face.h"

// A hero for whom the smithy may forge by itself.
class SettingAutoProductHeroItem : public Component {
public:
	void Init(UserCharacterInfo& shown);
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	void SetShowSelectedEffect(bool show) { selectedEffect->SetActive(show); }
	void Forget() { chosen.DisconnectAll(); }
	void OnClick_Hero() { chosen(); }

	Signal<> chosen;

private:
	Ref<HeroFace> face;
	Ref<Node> selectedEffect;
	BIND(SettingAutoProductHeroItem, face, selectedEffect)
	HANDLERS(SettingAutoProductHeroItem, OnClick_Hero)

	Ref<UserCharacterInfo> hero;
};

// For whom the smithy forges by itself, and from which grade on an item waits for the player.
class SettingAutoProductItem : public Window {
public:
	void Made() override;
	void Show();
	void OnClick_Cancel() override;
	void OnClick_Ok();

private:
	void ShowOptions();
	void SetSelectHero(UserCharacterInfo* hero);

	std::vector<Ref<Toggle>> toggles; // by `eVillageItemQuality`
	std::vector<Ref<Label>> toggleLabels;
	std::vector<Ref<Sprite>> stage, rays, glow, sample;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(SettingAutoProductItem, toggles, toggleLabels, stage, rays, glow, sample, scrollView, grid)
	HANDLERS(SettingAutoProductItem, OnClick_Ok)

	CellList<SettingAutoProductHeroItem> heroes{"SettingAutoProductHeroItem"};
};

#pragma once

#include "engine/controls.h"
#include "engine/panel.h"
#include "foundation/game_kinds.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_menu.h"
#include "ui/message_box_manager.h"

// The village: a long picture whose buildings lead to the other pages, and to the guild.
class Village : public Component, public iDefaultUIMenu, public iMessageBox, public iLocaleUpdate {
public:
	void Init(DefaultUIMenu& menu) override;
	void SetShow(bool show) override;
	void UIUpdate() override;
	eDefaultUIMenu GetMenu() const override { return eDefaultUIMenu::Village; }
	void DoUpdateLocale() override;
	// The ground of the region that is being played.
	void UpdateBG();
	Node* GetBuilding(eDefaultUIMenu menu) const override { return menus.at(size_t(menu) - 1).Get(); }

	void OnClick_Mine() { Enter(eDefaultUIMenu::Mine); }
	void OnClick_Refinery() { Enter(eDefaultUIMenu::Refinery); }
	void OnClick_SoulSmithy() { Enter(eDefaultUIMenu::Smithy); }
	void OnClick_Warfare() { Enter(eDefaultUIMenu::Warfare); }
	void OnClick_Potal();
	void OnClick_Guild();

private:
	void Enter(eDefaultUIMenu menu);
	void PointAtTask();
	void UpdateSmoke();

	Ref<ScrollView> scrollView;
	std::vector<Ref<Node>> menus; // in the order of the pages
	Ref<Texture> bg;
	std::vector<Ref<Label>> buildingsTitle;
	Ref<Node> refinerySmoke;
	Ref<Node> smithySmoke;
	BIND(Village, scrollView, menus, bg, buildingsTitle, refinerySmoke, smithySmoke)
	HANDLERS(Village, OnClick_Mine, OnClick_Refinery, OnClick_SoulSmithy, OnClick_Warfare, OnClick_Potal, OnClick_Guild)

	Ref<DefaultUIMenu> parent;
	eStageMode shownRegion = eStageMode::Forest;
};

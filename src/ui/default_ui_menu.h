#pragma once

#include "engine/binding.h"
#include "foundation/enum.h"

#include <array>
#include <functional>

class DefaultUIMenu;

ENUM(eDefaultUIMenu, Village, Mine, Refinery, Smithy, Warfare, Max)

// One page below the battle: the village or one of its buildings.
class iDefaultUIMenu {
public:
	virtual ~iDefaultUIMenu() = default;

	virtual void Init(DefaultUIMenu& parent) = 0;
	virtual void SetShow(bool show) = 0;
	virtual void UIUpdate() {} // each frame, shown or not
	virtual void UpdateMenuContent() {}
	virtual eDefaultUIMenu GetMenu() const = 0;
	// The page needs the finger itself, as the mine does while there is ore to sweep up.
	virtual bool TakesSwipes() const { return false; }
	// The village has a building for each of the other pages.
	virtual Node* GetBuilding(eDefaultUIMenu) const { return nullptr; }
};

// Switches the pages. Those of features that are not there yet leave their place empty, and swipes pass them by.
class DefaultUIMenu : public Component {
public:
	// A feature offers its page by the name of a layout whose class implements it:
	//
	//     static const bool offered = DefaultUIMenu::Offer(eDefaultUIMenu::Mine, "MineMenu");
	static bool Offer(eDefaultUIMenu menu, std::string layout);

	void Init();
	// Takes the place of the one that was offered, if any.
	void AddPage(iDefaultUIMenu& page);
	void ShowMenu(eDefaultUIMenu menu);
	void ShowPrevMenu() { Turn(-1); }
	void ShowNextMenu() { Turn(1); }
	void UIUpdate();
	void UpdateMenuContent();
	void UpdateCurrentMenuContent();
	eDefaultUIMenu GetCurrentMenu() const { return currentMenu; }
	// Nothing for one that is not built yet.
	iDefaultUIMenu* GetPage(eDefaultUIMenu menu) const { return menus[size_t(menu)].Get(); }

private:
	void Turn(int step);

	std::array<Ref<iDefaultUIMenu>, size_t(eDefaultUIMenu::Max)> menus;
	eDefaultUIMenu currentMenu = eDefaultUIMenu::Village;
	bool inited = false;
	BIND(DefaultUIMenu)
};

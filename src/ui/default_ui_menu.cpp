/*
 * Keeps one page for each menu place and shows the current one. Layout names are gathered through
 * Offer, and Init later loads them, puts every page in its place and shows the village. Each
 * switch, Turn's too, goes through ShowMenu, which also has the layout updated.
 */
#include "ui/default_ui_menu.h"

#include "engine/layouts.h"
#include "ui/default_ui_manager.h"

// A static inside the function is made at the first call, so offers from static initialisers
// elsewhere find it whatever their order.
static std::array<std::string, size_t(eDefaultUIMenu::Max)>& Offered() {
	static std::array<std::string, size_t(eDefaultUIMenu::Max)> layouts;
	return layouts;
}

bool DefaultUIMenu::Offer(eDefaultUIMenu menu, std::string layout) {
	Offered()[size_t(menu)] = std::move(layout);
	return true;
}

void DefaultUIMenu::Init() {
	for (const std::string& layout : Offered())
		if (!layout.empty())
			AddPage(*Layouts::Load(layout, GetNode())->Get<iDefaultUIMenu>());
	inited = true;
	ShowMenu(eDefaultUIMenu::Village);
}

void DefaultUIMenu::AddPage(iDefaultUIMenu& page) {
	menus[size_t(page.GetMenu())] = &page;
	page.Init(*this);
}

void DefaultUIMenu::ShowMenu(eDefaultUIMenu menu) {
	currentMenu = menu;
	for (const Ref<iDefaultUIMenu>& page : menus)
		if (page)
			page->SetShow(page->GetMenu() == menu);
	DefaultUIManager::Instance().UpdateUILayout();
}

// Round the four buildings; the village stands outside.
void DefaultUIMenu::Turn(int step) {
	constexpr int buildings = int(eDefaultUIMenu::Max) - 1;
	for (int i = 1; i < buildings; i++) {
		// Adding the square keeps the sum positive for a step of -1: from the Mine, (0 - 1 + 16) %
		// 4 = 3 leads to place 4, Warfare.
		const int next = 1 + (int(currentMenu) - 1 + step * i + buildings * buildings) % buildings;
		if (menus[size_t(next)]) {
			ShowMenu(eDefaultUIMenu(next));
			return;
		}
	}
}

void DefaultUIMenu::UIUpdate() {
	for (const Ref<iDefaultUIMenu>& page : menus)
		if (page)
			page->UIUpdate();
}

void DefaultUIMenu::UpdateMenuContent() {
	if (inited)
		for (const Ref<iDefaultUIMenu>& page : menus)
			if (page)
				page->UpdateMenuContent();
}

void DefaultUIMenu::UpdateCurrentMenuContent() {
	if (iDefaultUIMenu* const page = GetPage(currentMenu); inited && page)
		page->UpdateMenuContent();
}

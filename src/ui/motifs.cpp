/*
 * Gathers what can be shown by itself into one list and shows a chosen piece over a cleared main
 * screen. Features put themselves into the registry through `Add`, while pages, menus and windows
 * are read from their enums and the window table whenever `All` is called. A motif is a plain
 * function pointer and an int, so one function serves a whole enum and `which` tells it the value.
 */
#include "ui/motifs.h"

#include "engine/game.h"
#include "foundation/registry.h"
#include "ui/busy_indicator.h"
#include "ui/cell_board.h"
#include "ui/default_ui_manager.h"
#include "ui/getting_asset.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

#include <stdexcept>

namespace {

struct Entry {
	void (*show)(int which);
	int which;
	void (*hide)();
};

// Made at the first call, since `Add` may run from static initialisers of other files, whose order
// is not fixed.
Registry<Entry>& Entries() {
	static Registry<Entry> entries;
	return entries;
}

void ShowPage(int page) {
	DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu(page));
}

void ShowMenu(int menu) {
	MainMenu::Instance().ShowMenu(eMainManu(menu), true, false);
}

void ShowWindow(int type) {
	const auto window = eMessageBoxType(type);
	const WindowEntry& entry = *WindowEntry::Find(window);
	if (!entry.sample)
		throw std::logic_error("the window " + std::string(EnumName(window)) + " has no sample opening");
	entry.sample();
}

} // namespace

void Motif::Show(float seconds) const {
	MessageBoxManager::Instance().CloseAll();
	LoadingIndicatorManager::Instance().SetShow(false);
	GettingAsset::Instance().DoHide();
	if (CellBoard::Exists())
		CellBoard::Instance().DoHide();
	// Each hide runs whether or not its motif was the last one shown, so it must bear being called
	// with nothing up.
	for (const auto& [name, entry] : Entries())
		if (entry.hide)
			entry.hide();
	MessageManager::Instance().HideAll();
	ToolTip::Instance().DoHide();
	Toast::Instance().HideEvent();
	Toast::Instance().DoHide(true);
	// The menu and page are reset before `show`, which may itself change either of them.
	MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);
	ShowPage(int(eDefaultUIMenu::Village));
	show(which);
	Game::Current().Run(seconds);
}

bool Motifs::Add(std::string_view name, void (*show)(int which), int which, void (*hide)()) {
	return Entries().Add(name, {show, which, hide});
}

std::vector<Motif> Motifs::All() {
	std::vector<Motif> all;
	for (const auto& [name, entry] : Entries())
		all.push_back({name, entry.show, entry.which});
	for (int page = int(eDefaultUIMenu::Mine); page < int(eDefaultUIMenu::Max); page++)
		all.push_back({"Page" + std::string(EnumName(eDefaultUIMenu(page))), &ShowPage, page});
	// A menu without an offer gets no motif.
	for (int menu = int(eMainManu::ChatUI); menu < int(eMainManu::Max); menu++)
		if (MainMenu::GetOffer(eMainManu(menu)))
			all.push_back({"Menu" + std::string(EnumName(eMainManu(menu))), &ShowMenu, menu});
	for (const auto& [type, entry] : WindowEntry::All())
		all.push_back({std::string(EnumName(type)), &ShowWindow, int(type)});
	return all;
}

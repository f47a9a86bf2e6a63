/*
 * Puts the game's screens up one at a time, so that each can be looked at or photographed by
 * itself. Motifs::All builds a list of names, each with a plain function and a number for it; the
 * number lets one function serve many entries. Motif::Show first clears away what the previous
 * motif may have left, then calls that function and lets the game run on. TakePictures goes
 * through the list in order on one running game, so the motifs share its state, the player's
 * assets among it.
 */
#include "app/motifs.h"

#include "app/demo.h"
#include "data/data_manager.h"
#include "engine/art.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/locale.h"
#include "ui/asset_effects.h"
#include "ui/asset_ui.h"
#include "ui/busy_indicator.h"
#include "ui/cell_board.h"
#include "ui/default_ui_manager.h"
#include "ui/getting_asset.h"
#include "ui/main_menu.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"
#include "view/display.h"

#include <cstdio>
#include <filesystem>
#include <stdexcept>

namespace {

void ShowNotice(int type) {
	Toast::Instance().Show(eToastType(type), eToastMessage::FullInventory);
}

// Runs the game for 3 seconds by itself. Motif::Show adds its own time afterwards, so with the
// default of 1.2 the news has had 4.2 seconds in all.
void ShowNews(int) {
	Toast::Instance().ShowEvent(Locale::Text("인터넷 연결을 확인하세요."), 1, 1);
	Game::Current().Run(3);
}

void ShowTooltip(int) {
	AssetUI::Instance().bar->GetAssetItem(eAssetType::HonorPoint)->OnClick_Info();
}

void ShowBusy(int) {
	LoadingIndicatorManager::Instance().SetShowMessage(true, Locale::Text("저장 중.."));
}

// Books the gains on the player's own data, which has to exist by then. Motif::Show does not take
// them back, so motifs shown later see the larger amounts.
void ShowGains(int) {
	UserData& player = *DataManager::Instance().userData;
	player.IncreaseAsset(eAssetType::Gold, 15'300, {}, 2'550);
	player.IncreaseAsset(eAssetType::Jewel, 25);
	player.IncreaseAsset(eAssetType::RebirthPoint, 4);
	player.IncreaseAsset(eAssetType::HonorPoint, 120);
}

void ShowRewards(int count) {
	std::vector<AssetInfoClass> rewards = {{.assetType = eAssetType::Gold, .amount = 1'250'000},
	                                       {.assetType = eAssetType::Jewel, .amount = 300},
	                                       {.assetType = eAssetType::Item, .amount = 1, .itemID = 1, .reinforce = 3},
	                                       {.assetType = eAssetType::HonorPoint, .amount = 1'500},
	                                       {.assetType = eAssetType::Speed, .amount = 7'200},
	                                       {.assetType = eAssetType::PvPTicket, .amount = 5}};
	// The count cuts the list from its end: 1 keeps just the gold, 6 keeps the whole list. A
	// number above 6 would append entries with default values.
	rewards.resize(size_t(count));
	GettingAsset::Instance().Show("Pictures", false, rewards);
}

void ShowPage(int page) {
	DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu(page));
}

void ShowMenu(int menu) {
	MainMenu::Instance().ShowMenu(eMainManu(menu), true, false);
}

void ShowRightMenu(int) {
	UIManager::Instance().OnClick_MoreInfo();
}

void ShowWindow(int type) {
	const auto window = eMessageBoxType(type);
	// The result of Find is used without a check, so the type must be a registered window. All
	// takes its numbers from the same registry.
	const WindowEntry& entry = *WindowEntry::Find(window);
	if (!entry.sample)
		throw std::logic_error("the window " + std::string(EnumName(window)) + " has no sample opening");
	entry.sample();
}

// Motif::Show calls its function without asking whether there is one, so the bare main screen
// needs one that does nothing.
void ShowNothing(int) {}

} // namespace

// The order matters: windows and overlays go first, then the menu and the page return to their
// resting state, and only then does the motif appear. A new kind of overlay needs its own line
// here, or it stays in the pictures that follow.
void Motif::Show(float seconds) const {
	MessageBoxManager::Instance().CloseAll();
	LoadingIndicatorManager::Instance().SetShow(false);
	GettingAsset::Instance().DoHide();
	if (CellBoard::Exists())
		CellBoard::Instance().DoHide();
	ToolTip::Instance().DoHide();
	Toast::Instance().HideEvent();
	Toast::Instance().DoHide(true);
	UIManager::Instance().HideRightMenu();
	MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);
	ShowPage(int(eDefaultUIMenu::Village));
	show(which);
	Game::Current().Run(seconds);
}

// The names become file names in TakePictures, so two equal ones would write to the same picture.
// The prefixes keep pages and menus apart from windows of the same name.
std::vector<Motif> Motifs::All() {
	std::vector<Motif> all = {
	    {"Main", &ShowNothing},
	    {"Notice", &ShowNotice, int(eToastType::NormalMessage)},
	    {"NoticeInTheMiddle", &ShowNotice, int(eToastType::CenterMessage)},
	    {"NoticeAtTheBottom", &ShowNotice, int(eToastType::BottomMessage)},
	    {"News", &ShowNews},
	    {"Tooltip", &ShowTooltip},
	    {"Busy", &ShowBusy},
	    {"Gains", &ShowGains},
	    {"Reward", &ShowRewards, 1},
	    {"Rewards", &ShowRewards, 6},
	    {"RightMenu", &ShowRightMenu},
	};
	for (int page = int(eDefaultUIMenu::Mine); page < int(eDefaultUIMenu::Max); page++)
		all.push_back({"Page" + std::string(EnumName(eDefaultUIMenu(page))), &ShowPage, page});
	for (int menu = int(eMainManu::ChatUI); menu < int(eMainManu::Max); menu++)
		if (MainMenu::IsOffered(eMainManu(menu)))
			all.push_back({"Menu" + std::string(EnumName(eMainManu(menu))), &ShowMenu, menu});
	for (const auto& [name, show] : CellBoard::Pictures())
		all.push_back({name, show});
	for (const auto& [type, entry] : WindowEntry::All())
		all.push_back({std::string(EnumName(type)), &ShowWindow, int(type)});
	return all;
}

void Motifs::TakePictures(const std::string& folder, int width, int height) {
	Snapshot snapshot(width, height);
	std::filesystem::create_directories(folder);
	Demo::Build();
	int missing = 0;
	for (const Motif& motif : All()) {
		const bool shown = Log::Guard([&] { motif.Show(); }, [&] { return "the picture of " + motif.name; });
		// What keeps its size is drawn sharp from the second time on.
		snapshot.Take();
		// A motif that was not shown is counted without writing a file, because the second
		// condition is then skipped. Otherwise it is the second snapshot that is saved.
		if (!shown || !snapshot.Take().SavePng((std::filesystem::path(folder) / (motif.name + ".png")).string()))
			missing++;
	}
	printf("The pictures are in %s\n", folder.c_str());
	for (const std::string& name : Art::Current().Unknown())
		printf("assets/art has no rule for %s\n", name.c_str());
	// Comes after the loop and the printed list, so one failure costs neither the other pictures
	// nor the report on the art.
	if (missing > 0)
		throw std::runtime_error(std::to_string(missing) + " pictures could not be made");
}

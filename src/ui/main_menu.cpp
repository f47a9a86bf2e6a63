/*
 * Leads between the windows of the bottom bar, the chat and the default screen, with one of them
 * current at a time. Features register makers through Offer; Find calls a maker when its window is
 * first needed and keeps the result in a slot of the current game. A tap goes from BottomMenu,
 * which may refuse it by mission progress, to ShowMenu, which hides what is open, changes
 * currentMenu and then shows the new window or the default screen. Now and then FixedStep looks
 * for free products and new tickets, and marks their buttons.
 */
#include "ui/main_menu.h"

#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "ui/default_ui_manager.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_effects.h"

namespace {

constexpr auto first = eMainManu::Hero; // the first that has a button

constexpr float barHeight = 112; // with its lower border, which lies outside of the screen
constexpr float barPadding = 16;

struct MenuLook {
	const char* label;
	const char* atlas;
	const char* icon;
	eMissionID unlocks; // locked below this mission
};

const MenuLook& LookOf(eMainManu menu) {
	// The rows follow the order of eMainManu from Hero to Store, as the index is the distance from
	// Hero. DefaultUI and ChatUI have no row and must not be looked up here.
	static const MenuLook looks[] = {{"영웅", "uiIcon", "menu_hero", eMissionID::StageClear1},
	                                 {"퀘스트", "uiIcon", "menu_quest", eMissionID::StageClear1},
	                                 {"가방", "uiIcon", "menu_bag", eMissionID::StageClear1},
	                                 {"유물", "uiIcon", "menu_artifact", eMissionID::ArtifactPurchase},
	                                 {"대전", "uiIcon", "menu_battle", eMissionID::DungeonClear},
	                                 {"상점", "uiIcon", "menu_store", eMissionID::DungeonClear}};
	return looks[int(menu) - int(first)];
}

// Offers outlive a game; the windows made from them do not.
std::map<eMainManu, std::function<iMenu&()>>& Offers() {
	static std::map<eMainManu, std::function<iMenu&()>> offers;
	return offers;
}

struct OpenedMenus {
	std::map<eMainManu, Ref<iMenu>> windows;
};

} // namespace

// -- a button

void BottomMenu::Init(MainMenu& bar, eMainManu shownMenu) {
	parent = &bar;
	menu = shownMenu;
	buttonSprite->Set(LookOf(menu).atlas, LookOf(menu).icon);
	SetShowNew(false);
	SetOpen(false);
	UpdateText();
	UpdateInfo();
}

void BottomMenu::UpdateText() {
	buttonLabel->SetText(Locale::Text(LookOf(menu).label));
}

void BottomMenu::UpdateInfo() {
	lockedContainer->SetActive(GuideState::Current().currentMissionInAll < LookOf(menu).unlocks);
}

void BottomMenu::SetOpen(bool open) {
	activeContainer->SetActive(open);
}

// The store stays shut until the last mission, though its lock goes earlier.
bool BottomMenu::Refuses() const {
	const GuideState& guide = GuideState::Current();
	if (menu == eMainManu::Store && !guide.completedAllMission)
		return !Util::TellOutcome(eOutcome::AllMissionsFirst);
	if (menu != eMainManu::Store && guide.currentMissionInAll < LookOf(menu).unlocks)
		return !Util::TellOutcome(eOutcome::MissionsFirst);
	return false;
}

void BottomMenu::OnClick_Button() {
	TouchEffectManager::Instance().ShowEffect();
	if (!Refuses())
		parent->ShowMenu(menu, false, true);
}

// -- the bar

bool MainMenu::Offer(eMainManu menu, std::function<iMenu&()> window) {
	// A second offer for the same menu replaces the first, but a window that has already been made
	// stays.
	Offers()[menu] = std::move(window);
	return true;
}

std::function<iMenu&()> MainMenu::GetOffer(eMainManu menu) {
	return Offers()[menu];
}

iMenu* MainMenu::Find(eMainManu menu) {
	// The lookup leaves an entry even when nothing is offered for the menu. MakeNext relies on
	// that: it skips menus that have an entry, and so doesn't ask again for one without an offer.
	Ref<iMenu>& window = Game::Current().Slot<OpenedMenus>().windows[menu];
	if (const std::function<iMenu&()> offer = GetOffer(menu); !window && offer)
		window = &offer();
	return window.Get();
}

// Makes at most one window per call, so that a caller can spread the cost over time. Locked
// buttons are passed over until their mission is reached. The cast is needed because iMenu itself
// knows no node.
Node* MainMenu::MakeNext() const {
	const auto& opened = Game::Current().Slot<OpenedMenus>().windows;
	for (eMainManu menu = first; const Ref<BottomMenu>& button : bottomMenus) {
		if (button->Active() && !button->IsLocked() && !opened.contains(menu))
			if (const auto* const window = dynamic_cast<Component*>(Find(menu)))
				return window->GetNode();
		menu = eMainManu(int(menu) + 1);
	}
	return nullptr;
}

void MainMenu::Made() {
	for (size_t i = 0; i < bottomMenus.size(); i++)
		bottomMenus[i]->Init(*this, eMainManu(int(first) + int(i)));
	ShowBottomBGContainer(false);
}

void MainMenu::Init() {
	LocaleManager::Instance().Add(this);
	UpdateInfo();
	SetEnable(true);
}

BottomMenu* MainMenu::GetButton(eMainManu menu) const {
	// For a menu before Hero the unsigned difference wraps to a huge number; the comparison with
	// first rejects it before the index is used.
	const size_t index = size_t(menu) - size_t(first);
	return menu >= first && index < bottomMenus.size() ? bottomMenus[index].Get() : nullptr;
}

void MainMenu::SetCurrent(eMainManu menu) {
	currentMenu = menu;
	for (size_t i = 0; i < bottomMenus.size(); i++)
		bottomMenus[i]->SetOpen(int(menu) == int(first) + int(i));
}

void MainMenu::ShowMenu(eMainManu menu, bool reload, bool canChangeDefaultUI) {
	iMenu* const window = menu == eMainManu::DefaultUI ? nullptr : Find(menu);
	// Must come before HideAllMenu: a window that has a task to point at stays open, and the tap
	// changes nothing else.
	if (canChangeDefaultUI && menu == currentMenu && window && window->PointAtTask())
		return;
	if (menu != eMainManu::DefaultUI && !window) {
		Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ComingSoon);
		return;
	}
	HideAllMenu(menu);
	SetShowNew(menu, false);
	DefaultUIManager& screen = DefaultUIManager::Instance();
	// Kept because SetCurrent overwrites it, while the chat and the default screen below still
	// need to know where the player came from.
	const eMainManu before = currentMenu;
	// A tap on the button of the open window closes it. With Hero open, a tap on Hero turns the
	// target into DefaultUI; its window is already hidden by then, so only the default screen is
	// left to show.
	if (menu == before && canChangeDefaultUI)
		menu = eMainManu::DefaultUI;
	// Noted only on entering the chat from elsewhere. Showing the chat again while it is open
	// would otherwise make ShowPrevMenu lead back to the chat.
	if (menu == eMainManu::ChatUI && before != eMainManu::ChatUI)
		prevMenu = before;
	SetCurrent(menu);
	if (menu != eMainManu::DefaultUI) {
		Game::Current().input.Opens();
		window->Show(reload);
		screen.SetShowDefaultUI(false, false);
	} else if (GameState::Current().InStages()) {
		screen.SetShowDefaultUI(true, before != eMainManu::DefaultUI);
	} else {
		screen.ShowFightPage();
	}
	shown(menu);
}

void MainMenu::ShowPrevMenu() {
	// Makes the target current first, so ShowMenu sees no change of menus. As it also passes false
	// for canChangeDefaultUI, the window is shown and not taken for a second tap that closes it.
	SetCurrent(prevMenu);
	ShowMenu(prevMenu, true, false);
}

void MainMenu::HideAllMenu(eMainManu menu) {
	GuideState::Current().arrowAsked(nullptr);
	hiding(menu);
	for (const auto& [type, window] : Game::Current().Slot<OpenedMenus>().windows)
		if (window)
			window->Hide();
	for (const Ref<BottomMenu>& button : bottomMenus)
		button->SetOpen(false);
}

void MainMenu::SetEnable(bool enable) {
	for (const Ref<BottomMenu>& button : bottomMenus)
		button->SetEnable(enable);
}

void MainMenu::SetOffset(float yOffset) {
	// The padding grows as much as the height, so the buttons keep their room above the system's:
	// an offset of 34 gives a padding of 50 and a height of 146.
	bottomMenuContainer->padding.bottom = barPadding + yOffset;
	bottomMenuContainer->layout.height = barHeight + yOffset;
	bottomMenuContainer->Invalidate();
}

void MainMenu::UpdateInfo() {
	for (const Ref<BottomMenu>& button : bottomMenus)
		button->UpdateInfo();
}

void MainMenu::DoUpdateLocale() {
	for (const Ref<BottomMenu>& button : bottomMenus)
		button->UpdateText();
}

void MainMenu::SetShowNew(eMainManu menu, bool show) {
	BottomMenu* const button = GetButton(menu);
	// A mark is refused for the open menu and for a locked button. Taking a mark away is always
	// let through.
	if (button && !(show && (menu == currentMenu || button->IsLocked())))
		button->SetShowNew(show);
}

void MainMenu::ShowArrow(eMainManu menu) {
	BottomMenu* const button = GetButton(menu);
	if (!button || (menu == eMainManu::PvP && !GameState::Current().InStages()))
		return;
	GuideState::Current().arrowAsked(button->GetNode());
}

// -- news that nobody reports

void MainMenu::FixedStep() {
	// Runs on every 200th frame, and not before the game state is ready.
	if (!GameState::Current().inited || FrameNumber() % 200 != 0)
		return;
	CheckNewStore();
	CheckPvPMenu();
}

void MainMenu::CheckNewStore() {
	if (currentMenu == eMainManu::Store)
		return;
	bool ready = false;
	// The signal passes the flag by reference: a listener with something free sets it to true, and
	// without listeners it stays false.
	freeProductReady(ready);
	if (ready)
		SetShowNew(eMainManu::Store, true);
}

// The player's model notes when the last ticket is spent; the first one after that is news.
void MainMenu::CheckPvPMenu() {
	// Leaving early while the PvP page is open keeps the stored notes, so the news can still come
	// once the player has left it.
	if (currentMenu == eMainManu::PvP || !DataManager::Instance().userData)
		return;
	const UserData& player = MyPlayer();
	const std::pair<const char*, eAssetType> tickets[] = {{"PTicket", eAssetType::PvPTicket},
	                                                      {"DTicket", eAssetType::DungeonTicket}};
	for (int32_t tab = 0; tab < 2; tab++) {
		const auto& [key, type] = tickets[tab];
		// A stored 0 means that the last ticket was spent, and -1 that no news is due. With
		// PTicket at 0 and one duel ticket in hand, the button is marked, tab 0 is told and the
		// key goes to -1, so the same ticket isn't announced again.
		if (Preferences::GetInt(key, -1) != 0 || player.GetAssetAmount(type) < 1)
			continue;
		SetShowNew(eMainManu::PvP, true);
		newTicket(eMainManu::PvP, tab);
		Preferences::SetInt(key, -1);
	}
}

#pragma once

#include "data/guide_state.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/singleton.h"
#include "ui/busy_indicator.h"

#include <functional>
#include <map>
#include <string>

class MainMenu;

// What covers the lower half of the screen. The misspelt name is the one that everybody uses.
ENUM(eMainManu, DefaultUI, ChatUI, Hero, Quest, Inventory, Artifact, PvP, Store, Max)

// One of the six windows of the bottom bar, or the chat.
class iMenu {
public:
	virtual ~iMenu() = default;
	virtual void Show(bool reload) = 0;
	virtual void Hide() = 0;
	// Its own button was tapped while it is open. Tells whether it has something to point at, and then stays.
	virtual bool PointAtTask() { return false; }
};

// A button of the bottom bar: its lock, its new mark, and the light on it while its window is open.
class BottomMenu : public Component {
public:
	void Init(MainMenu& bar, eMainManu shownMenu);
	void SetShowNew(bool show) { newIcon->SetActive(show); }
	bool IsNew() const { return newIcon->ActiveSelf(); }
	void UpdateText();
	void UpdateInfo();
	bool IsLocked() const { return lockedContainer->ActiveSelf(); }
	void SetOpen(bool open);
	void SetEnable(bool enable) { button->SetInteractable(enable); }

	void OnClick_Button();

private:
	bool Refuses() const;

	Ref<Button> button;
	Ref<Sprite> buttonSprite;
	Ref<Label> buttonLabel;
	Ref<Node> activeContainer;
	Ref<Node> newIcon;
	Ref<Node> lockedContainer;
	BIND(BottomMenu, button, buttonSprite, buttonLabel, activeContainer, newIcon, lockedContainer)
	HANDLERS(BottomMenu, OnClick_Button)

	Ref<MainMenu> parent;
	eMainManu menu = eMainManu::Hero;
};

// The bar at the bottom. It knows which window is open, and leads to the next one, to the chat and back.
class MainMenu : public SingletonMono_Destroyable<MainMenu>, public iLocaleUpdate {
public:
	// A feature offers its window here. It is made when it is first opened.
	//
	//     static const bool offered = MainMenu::Offer(eMainManu::Hero, []() -> iMenu& { return HeroUI::Instance(); });
	static bool Offer(eMainManu menu, std::function<iMenu&()> window);
	static std::function<iMenu&()> GetOffer(eMainManu menu); // empty without one

	void Init();
	// The one road to a window, to the chat and to the default screen. A button also closes what it has opened.
	void ShowMenu(eMainManu menu, bool reload, bool canChangeDefaultUI);
	// Makes the next window that a button could open for the first time, hidden. Nothing when all are there.
	Node* MakeNext() const;
	// From the chat to what was open before.
	void ShowPrevMenu();
	void HideAllMenu(eMainManu menu = eMainManu::DefaultUI);
	eMainManu GetCurrentMenu() const { return currentMenu; }

	void SetEnable(bool enable); // off while a battle mode runs
	void SetShowBottomMenu(bool show) { bottomMenuContainer->GetNode()->SetActive(show); }
	void ShowBottomBGContainer(bool show) { bottomBGContainer->SetActive(show); }
	// Moves the bar up, px: the system keeps some room below it.
	void SetOffset(float yOffset);
	void UpdateInfo();
	void SetShowNew(eMainManu menu, bool show);
	// Asks the guide to point at a button.
	void ShowArrow(eMainManu menu);
	void DoUpdateLocale() override;
	BottomMenu* GetButton(eMainManu menu) const;

	void Made() override;
	void FixedStep() override;

	Signal<eMainManu> hiding;             // all windows, on the way to this menu: what lies over them ends
	Signal<eMainManu> shown;              // a change of menus is complete
	Signal<bool&> freeProductReady;       // asked now and then: whether the store has something new for free
	Signal<eMainManu, int32_t> newTicket; // PvP: which tab has news, 0 the duels, 1 the dungeons

private:
	static iMenu* Find(eMainManu menu);
	void SetCurrent(eMainManu menu);
	void CheckNewStore();
	void CheckPvPMenu();

	std::vector<Ref<BottomMenu>> bottomMenus; // from `Hero` to `Store`
	Ref<Box> bottomMenuContainer;
	Ref<Node> bottomBGContainer;
	BIND(MainMenu, bottomMenus, bottomMenuContainer, bottomBGContainer)

	eMainManu currentMenu = eMainManu::DefaultUI;
	eMainManu prevMenu = eMainManu::DefaultUI; // before the chat
};

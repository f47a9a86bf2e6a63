#pragma once

#include "engine/task.h"
#include "engine/widget.h"
#include "foundation/singleton.h"
#include "ui/default_ui_menu.h"
#include "ui/device_signals.h"

struct GameFlow;

// What the player sees while no window of the bottom bar is open: the battle, his heroes below it, and one of five
// pages. A taller page lifts the battle and the land behind it.
class DefaultUIManager : public SingletonMono_Destroyable<DefaultUIManager> {
public:
	// Takes the places of the whole main screen in the game's course.
	static void Join(GameFlow& flow);

	void Init();
	void SetShowDefaultUI(bool show, bool resetMenu);
	void UpdateUILayout() { SetShowDefaultUI(true, false); }
	// The page, whatever was open, for a battle mode or a button that leads there.
	void SetShowDefaultUIMenu(eDefaultUIMenu menu);
	// Nothing but the battle, for the modes that need the whole screen.
	void SetAllHide();
	// One of both: what the running battle mode has below its fight.
	void ShowFightPage();
	void SetShowMiddleContent(bool show);
	void UpdateChangedSize();
	// The frame of the main windows reaches down to the bottom bar.
	void SetBottomOffset(float yOffset);
	// Where the battle ends and the menus begin, in px above the middle of the screen.
	float GetBattleBottom() const;
	void UpdateMainCameraContainerPos();
	bool IsShow() const { return container->Active(); }
	// Whether a finger at this point of the screen means the heroes or their skills.
	bool IsInHeroRow(Vector2 point) const;

	void Made() override;
	void Step() override;

	Ref<DefaultUIMenu> defaultUIMenu;
	Ref<Widget> commonContentFrame; // of the main windows; it has its size also while it is hidden
	float chestOffset = 0;          // px that the chest of the stage stands higher
	Signal<> changed;               // shown, hidden or on another page

private:
	void OnWiped(eSwipeDirection direction);
	Task<> RelayoutSoon();
	void Place(float top, float land);
	void HideHeroRow();

	Ref<Node> container;
	Ref<Widget> pageFrame;
	Ref<Node> topContainer;
	Ref<Node> normalMenuFrameContainer;
	Ref<Node> middleContent;
	std::vector<Ref<Widget>> toHideMiddleContents;
	BIND(DefaultUIManager, defaultUIMenu, container, pageFrame, topContainer, normalMenuFrameContainer,
	     commonContentFrame, middleContent, toHideMiddleContents)

	float cameraOrgYPos = 0;
	Task<> ieUpdateChangedSize;
	bool inited = false;
};

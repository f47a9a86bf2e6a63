/*
 * Lays out the main screen around the battle and decides which parts of it show. Most changes pass
 * through SetShowDefaultUI, which switches the parts, places the upper block and the land for the
 * current page, moves the battle cameras after the land and then emits `changed`. The hero row is
 * shown again on each such pass, so whoever wants it hidden does that afterwards. Join hooks the
 * screen into the course of the game, and swipes turn the pages.
 */
#include "ui/default_ui_manager.h"

#include "data/game_flow.h"
#include "data/game_mode.h"
#include "engine/camera.h"
#include "engine/input.h"
#include "foundation/game_state.h"
#include "ui/asset_ui.h"
#include "ui/battle_view.h"
#include "ui/main_menu.h"
#include "ui/sound_manager.h"
#include "ui/ui_manager.h"

#include <cmath>

namespace {

// How far a page lifts the battle, and how much higher the chest of the stage then stands; px.
struct PageLift {
	float lift;
	float chest;
};
// Indexed by the value of eDefaultUIMenu, so the rows must keep the order of that enum and a new
// page needs a row.
constexpr PageLift lifts[] = {{0, 0}, {384.5f, 120}, {306, 50}, {320, 70}, {260, 0}};

constexpr float groundHeight = 312.11f; // of the land above the middle of the screen, on the village page
constexpr float middleOfLand = 386.9f;  // above the middle of the field
constexpr float topHeight = -78;        // of the heroes and their skills
constexpr float shelfTop = -50;         // of the heroes' frame above the middle of that block
constexpr float shelfHeight = 204;
constexpr float villageHeight = 204; // of its frame, whose border lies over that of the heroes
constexpr float barHeight = 104;
constexpr float heroRow = 220; // with their skills

} // namespace

DeviceSignals& DeviceSignals::Current() {
	return Game::Current().Slot<DeviceSignals>();
}

// A handler of the back key returns true when it has used the key. This one closes one thing at a
// time: the right menu, then an open main window, then a page other than the village. After that
// it returns false and leaves the key to others.
void DefaultUIManager::Join(GameFlow& flow) {
	flow.start.Fill("UIManager", [] { UIManager::Instance().Init(); });
	flow.start.Fill("DefaultUIManager", [] { Instance().Init(); });
	flow.start.Fill("DefaultUI", [] { Instance().SetShowDefaultUI(true, false); });
	flow.firstStage.Fill("MainMenu", [] {
		MainMenu::Instance().SetEnable(true);
		MainMenu::Instance().HideAllMenu();
		UIManager::Instance().ShowTopRightMenu(true);
	});
	flow.firstStage.Fill("BottomMenu", [] { MainMenu::Instance().SetShowBottomMenu(true); });
	flow.battle.Fill("UIManager", [] { UIManager::Instance().BattleUpdate(); });
	// From a building to the village; there the question to quit comes next.
	flow.backKey.Fill("DefaultUI", [] {
		if (UIManager::Instance().HideRightMenu())
			return true;
		if (MainMenu::Instance().GetCurrentMenu() != eMainManu::DefaultUI) {
			SoundManager::PlayButtonClick();
			MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);
			return true;
		}
		DefaultUIManager& screen = Instance();
		if (!screen.IsShow() || screen.defaultUIMenu->GetCurrentMenu() == eDefaultUIMenu::Village)
			return false;
		screen.SetShowDefaultUI(true, true);
		return true;
	});
}

// Initialising this constant registers Join, so no other code has to call it.
static const bool joins = GameFlow::Add("DefaultUIManager", &DefaultUIManager::Join);

void DefaultUIManager::Made() {
	DeviceSignals::Current().wiped.Connect(this, &DefaultUIManager::OnWiped);
	Place(topHeight, groundHeight);
}

void DefaultUIManager::Init() {
	SetShowDefaultUI(true, false);
	defaultUIMenu->Init();
	// Set last, so that Step does not update the pages before they are initialised.
	inited = true;
}

void DefaultUIManager::Step() {
	if (inited)
		defaultUIMenu->UIUpdate();
}

// -- layout

void DefaultUIManager::Place(float top, float land) {
	topContainer->SetPosition({0, top});
	// The land belongs to whoever draws the battle and may not be there yet; then only the upper
	// block moves.
	if (const Ref<Node>& shown = BattleView::Current().land)
		shown->SetPosition({0, land});
}

void DefaultUIManager::SetShowDefaultUI(bool show, bool resetMenu) {
	container->SetActive(show);
	normalMenuFrameContainer->SetActive(!show);
	middleContent->SetActive(show);
	// Brings the hero row back in both cases, also after a page that had hidden it.
	SetShowMiddleContent(true);
	if (show) {
		// ShowMenu leads back to this method with the village as the page, and that inner call
		// does the whole layout. Going on after it would do it twice.
		if (resetMenu && defaultUIMenu->GetCurrentMenu() != eDefaultUIMenu::Village) {
			defaultUIMenu->ShowMenu(eDefaultUIMenu::Village); // and comes back here
			return;
		}
		if (AssetUI& assets = AssetUI::Instance(); assets.IsShow()) {
			assets.bar->ClearAddedAsset();
			assets.bar->AddAsset({eAssetType::HonorPoint, eAssetType::RebirthPoint, eAssetType::Silver});
		}
		const PageLift& page = lifts[size_t(defaultUIMenu->GetCurrentMenu())];
		const float lower = UIManager::Instance().GetFrameDiffHeight();
		chestOffset = page.chest;
		container->SetPosition({0, -lower});
		// The land rises by only nine tenths of the lift. For a lift of 384.5 and no frame
		// difference the block goes to 306.5, the land to 347 + 312.11 = 659.11, and the page
		// frame becomes 588.5 high.
		Place(page.lift + topHeight - lower, std::ceil(page.lift * 0.9f) + groundHeight - lower);
		pageFrame->layout.height = villageHeight + page.lift;
		pageFrame->Invalidate();
	} else {
		const bool chat = MainMenu::Instance().GetCurrentMenu() == eMainManu::ChatUI;
		chestOffset = 100;
		Place(chat ? 169.02f : 87.24f, chat ? 627.45f : 545.67f);
	}
	// After Place, because the cameras are aimed at where the land now is.
	UpdateMainCameraContainerPos();
	UIManager::Instance().CheckTopOffset();
	// Last, so that listeners such as the banners read the finished layout.
	changed();
}

// The hero row is hidden after ShowMenu, whose layout would show it again.
void DefaultUIManager::SetShowDefaultUIMenu(eDefaultUIMenu menu) {
	MainMenu::Instance().HideAllMenu();
	defaultUIMenu->ShowMenu(menu);
	if (menu == eDefaultUIMenu::Warfare)
		HideHeroRow();
}

void DefaultUIManager::ShowFightPage() {
	if (GameMode::Current().wideField)
		SetAllHide();
	else
		SetShowDefaultUIMenu(eDefaultUIMenu::Warfare);
}

// Without it the fight has more room, and stands in its middle.
void DefaultUIManager::HideHeroRow() {
	// The land sinks by half the row, 110 px, from where it is now. So this must follow a fresh
	// layout, as a second call in a row would lower it by 110 more.
	SetShowMiddleContent(false);
	if (const Ref<Node>& land = BattleView::Current().land)
		land->SetPosition({0, land->Position().y - heroRow / 2});
	UpdateMainCameraContainerPos();
}

void DefaultUIManager::SetAllHide() {
	SetShowDefaultUI(false, false);
	MainMenu::Instance().SetEnable(false);
	MainMenu::Instance().HideAllMenu();
	// SetShowDefaultUI(false) has just switched this frame on, so it goes off only afterwards.
	normalMenuFrameContainer->SetActive(false);
	// Placed again, because the call above may still have found the chat open and used its higher
	// place.
	Place(87.24f, 545.67f);
	UpdateMainCameraContainerPos();
}

void DefaultUIManager::SetShowMiddleContent(bool show) {
	for (const Ref<Widget>& part : toHideMiddleContents)
		part->GetNode()->SetActive(show);
}

float DefaultUIManager::GetBattleBottom() const {
	if (!container->ActiveSelf())
		return -commonContentFrame->layout.top.value_or(0);
	const bool hasHeroes = toHideMiddleContents.front()->GetNode()->ActiveSelf();
	return topContainer->Position().y + shelfTop - (hasHeroes ? 0 : shelfHeight);
}

// The frame must have a `top` in its layout, which is read here without a test. On a height of
// 1280 with a top of -100 and no offset it becomes 640 + 100 - 104 = 636 high.
void DefaultUIManager::SetBottomOffset(float yOffset) {
	Layout& layout = commonContentFrame->layout;
	layout.bottom = barHeight + yOffset;
	commonContentFrame->Invalidate();
	// It begins at a fixed place above the middle of the screen. Nobody places it while it is hidden.
	commonContentFrame->SetHeight(Game::Current().screen.ActiveHeight() / 2 - *layout.top - *layout.bottom);
}

void DefaultUIManager::UpdateChangedSize() {
	// Several changes of size in a row leave only the newest task.
	ieUpdateChangedSize.Stop();
	ieUpdateChangedSize = RelayoutSoon();
}

Task<> DefaultUIManager::RelayoutSoon() {
	UpdateMainCameraContainerPos();
	if (container->ActiveSelf()) {
		// Remembered before the new layout, which shows the row in any case.
		const bool hasHeroRow = toHideMiddleContents.front()->GetNode()->ActiveSelf();
		SetShowDefaultUI(true, false);
		if (!hasHeroRow)
			HideHeroRow();
	}
	co_await NextFrame();
}

// The battle stands at the same place of its land, wherever that has gone on the screen.
void DefaultUIManager::UpdateMainCameraContainerPos() {
	const BattleView& view = BattleView::Current();
	if (!view.land || !view.cameras)
		return;
	const Vector3 onScreen = Camera::Of(int(eLayerType::BG)).ToScreen(view.land->WorldPosition());
	// The cameras go to 0 before the battle's projection is taken, or their old offset would enter
	// the result and add up from call to call.
	view.cameras->SetPosition({});
	const Projection battle = Camera::Of(int(eLayerType::Unit));
	// At a scale of 90 on a screen 1440 wide a unit is 45 px of the interface, so the land's
	// middle belongs 8.6 units above that of the field. If it is seen at 3 with the cameras at 0,
	// they move to 5.6.
	const float unit = battle.scale * 720 / float(Game::Current().screen.width); // px of the interface
	view.cameras->SetPosition({0, middleOfLand / unit - battle.ToWorld(Flat(onScreen)).y});
}

// -- swipes

bool DefaultUIManager::IsInHeroRow(Vector2 finger) const {
	// The finger comes in pixels of the screen, while the parts are tested in the space of the
	// interface camera.
	const Vector2 place = Camera::Of(int(eLayerType::UI)).ToWorld(finger);
	return std::any_of(toHideMiddleContents.begin(), toHideMiddleContents.end(), [&](const Ref<Widget>& part) {
		return part->Active() && part->Covers({place.x, place.y});
	});
}

void DefaultUIManager::OnWiped(eSwipeDirection direction) {
	const Input& input = Game::Current().input;
	const eDefaultUIMenu current = defaultUIMenu->GetCurrentMenu();
	// Swipes turn pages only when no main window is open, the game is in its stages and a page
	// other than the village shows.
	if (MainMenu::Instance().GetCurrentMenu() != eMainManu::DefaultUI || !GameState::Current().InStages() ||
	    current == eDefaultUIMenu::Village)
		return;
	// A swipe over the heroes or skills is meant for them. Once no finger is down there is no
	// point to test.
	if (input.TouchCount() > 0 && IsInHeroRow(input.Point()))
		return;
	// A page that uses swipes itself keeps them.
	if (const iDefaultUIMenu* const page = defaultUIMenu->GetPage(current); page && page->TakesSwipes())
		return;
	if (direction == eSwipeDirection::Right)
		defaultUIMenu->ShowNextMenu();
	else if (direction == eSwipeDirection::Left)
		defaultUIMenu->ShowPrevMenu();
}

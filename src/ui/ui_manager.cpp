/*
 * Decides which layer takes touches, runs the opening and closing of windows, and fits the
 * interface to the screen. Step compares the screen with the size and safe area it saw last; a
 * difference leads through OnScreenChanged to new offsets for the menus and to CheckTopOffset.
 * That starts a task which waits for the main frame to take its new height and then raises
 * ScreenSizeChangeEvent. Window animations are tasks kept in a list, so that a new one can stop an
 * old one.
 */
#include "ui/ui_manager.h"

#include "engine/curve.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/panel.h"
#include "foundation/packed_text.h"
#include "ui/asset_ui.h"
#include "ui/battle_view.h"
#include "ui/default_ui_manager.h"
#include "ui/fitting.h"
#include "ui/main_menu.h"
#include "ui/texture_loading.h"

#include <algorithm>

// -- touches

void UIManager::SetUICameraEventMask(eLayerType layer) {
	currentLayerType = layer;
	// The mask has one bit for each layer, so this replaces the former layer and does not add to
	// it.
	Game::Current().input.routing = 1u << int(layer);
}

void UIManager::SetCurrentActivePopupType(eActivePopupType type) {
	if (type != eActivePopupType::None) {
		prevActivePopupType = currentActivePopupType;
		currentActivePopupType = type;
		return;
	}
	// None means that the top one has closed. After Popup and then MessageBox, None brings Popup
	// back while a message box is still active, and otherwise leaves None. Only one step back is
	// remembered.
	const bool below =
	    prevActivePopupType != eActivePopupType::None && MessageBoxManager::Instance().IsActiveMessageBox();
	currentActivePopupType = below ? prevActivePopupType : eActivePopupType::None;
}

// -- windows that open

static bool Fades(PopupAnimationType pattern) {
	return pattern == PopupAnimationType::OpenEffectType2 || pattern == PopupAnimationType::CloseEffectType2;
}

static bool Opens(PopupAnimationType pattern) {
	return pattern == PopupAnimationType::Open || pattern == PopupAnimationType::OpenEffectType2;
}

static void Show(Node& child, PopupAnimationType pattern, float share) {
	// Closing plays the opening backwards: a share of 0.25 is drawn as 0.75.
	const float time = Opens(pattern) ? share : 1 - share;
	if (Widget* const widget = child.Get<Widget>())
		widget->color.a = 1;
	// Cleared only if it is this window, since another one that opened later may have taken the
	// place.
	if (Ref<Node>& unseen = Game::Current().input.unseen; unseen == &child)
		unseen = nullptr;
	if (Fades(pattern)) {
		if (Panel* panel = child.Get<Panel>())
			panel->alpha = Curve::Ease().At(time);
	} else {
		const float scale = Curve::Pop().At(time);
		child.SetScale({scale, scale, 1});
	}
}

void UIManager::PopupAnimation(Node* go, Node* child, PopupAnimationType pattern) {
	constexpr size_t most = 8;
	// Entries whose node is gone leave here, so the child of a stopped one can be used below.
	std::erase_if(animations, [](const Animation& one) { return !one.child || one.task.Done(); });
	// The same window starts anew; one too many ends the oldest.
	auto stopped =
	    std::find_if(animations.begin(), animations.end(), [&](const Animation& one) { return one.child == child; });
	// The list is in the order of starting, so the first entry is the oldest.
	if (stopped == animations.end() && animations.size() == most)
		stopped = animations.begin();
	if (stopped != animations.end()) {
		stopped->task.Stop();
		::Show(*stopped->child, stopped->pattern, 1);
		animations.erase(stopped);
	}
	animations.push_back({child, pattern});
	animations.back().task = Animate(go, child, pattern);
}

Task<> UIManager::Animate(Ref<Node> go, Ref<Node> child, PopupAnimationType pattern) {
	const float length = Fades(pattern) ? 1.0f : 0.3f;
	if (Opens(pattern))
		go->SetActive(true);
	if (Fades(pattern))
		child->SetScale(1);
	if (Widget* const widget = child->Get<Widget>(); widget && Opens(pattern)) {
		child->SetScale(1);
		// The window is at full size but hardly visible while the task waits for its pictures, and
		// input knows it as unseen. The first call of Show undoes both.
		widget->color.a = Util::PicturesMade::hardlyThere;
		Game::Current().input.unseen = child;
		co_await Until(Util::PicturesMade(0.3f));
	}
	// Either node may be destroyed during a wait, so both are tested before each step. Time starts
	// at one frame, not at 0, and the share is capped at 1 for the last step.
	for (float time = FrameTime(); go && child; time += FrameTime()) {
		::Show(*child, pattern, std::min(time / length, 1.0f));
		if (time >= length)
			break;
		co_await NextFrame();
	}
	// Close alone goes on to switch the node off and route touches anew. After CloseEffectType2
	// the node stays active.
	if (pattern != PopupAnimationType::Close)
		co_return;
	co_await NextFrame();
	if (!go)
		co_return;
	go->SetActive(false);
	const bool windows = MessageBoxManager::Instance().IsActiveMessageBox();
	SetUICameraEventMask(windows ? eLayerType::MessageBox : eLayerType::UI);
	if (windows)
		Util::SetLayer(go.Get(), eLayerType::MessageBox);
}

// -- the shape of the screen

namespace {

// The result is negative. CheckSafeArea turns the sign for the margin of the top menu, so -130
// becomes a margin of 130.
float NotchOffset(const Screen& screen) {
	const bool known =
	    (screen.width == 1440 && screen.height == 3040) || (screen.width == 1080 && screen.height == 2280);
	return known ? -130 : -76.28f;
}

} // namespace

void UIManager::Made() {
	const Screen& screen = Game::Current().screen;
	// Remembered here so that the first Step does not take the starting size for a change.
	lastWidth = screen.width;
	lastHeight = screen.height;
	lastSafeArea = screen.safeArea;
	InitFrameInfo(Folders::Assets() / "frames");
}

static void FitSigns(Node& node, float page) {
	Widget* const button = node.Get<Widget>();
	if (!button || button->look != Look::Button) {
		for (const auto& child : node.Children())
			FitSigns(*child, page);
		return;
	}
	// A button fits when its lower edge is at or above the page. It is hidden by alpha and
	// takesTouches and stays active. Alpha is written only when the answer changes, so other code
	// can set it in between.
	const bool fits = node.ToWorld({0, button->Bounds().y}).y >= page;
	if (std::exchange(node.takesTouches, fits) != fits)
		button->color.a = fits ? 1 : 0;
}

// What hangs over the battle has the height above the open page. What has no room there is hidden until there is some.
void UIManager::FitSigns() {
	if (!hideGameObject->Active() || !DefaultUIManager::Exists())
		return;
	// The active height spans 2 world units: a bottom of 160 on a height of 1280 gives 0.25.
	const float page = 2 * DefaultUIManager::Instance().GetBattleBottom() / Game::Current().screen.ActiveHeight();
	::FitSigns(*hideGameObject, page);
}

void UIManager::Step() {
	// Runs before the comparison below, because the open page can move while the screen stays the
	// same.
	FitSigns();
	const Screen& screen = Game::Current().screen;
	if (screen.width == lastWidth && screen.height == lastHeight && screen.safeArea == lastSafeArea)
		return;
	lastWidth = screen.width;
	lastHeight = screen.height;
	lastSafeArea = screen.safeArea;
	OnScreenChanged();
}

void UIManager::OnScreenChanged() {
	// Until Init has switched the top menu on there is nothing to lay out. A change skipped here
	// is not repeated, but Init measures the screen itself.
	if (!uiTopMenu->Active())
		return;
	CheckSafeArea();
	SetScreenOffsetSize();
	BattleView::Current().resized();
	CheckTopOffset();
	DefaultUIManager::Instance().UpdateChangedSize();
}

void UIManager::CheckSafeArea() {
	const Screen& screen = Game::Current().screen;
	// There is a notch when the safe area ends below the top of the screen: 0 + 2900 on a height
	// of 3040, for example.
	const bool notch = screen.safeArea.y + screen.safeArea.height < float(screen.height);
	const float offset = notch ? NotchOffset(screen) : 0;
	uiTopMenu->layout.top = -offset;
	uiTopMenu->Invalidate();
	topMenuOffset = offset;
	topMenuMoved(offset);
	bottomUIOffsetY = screen.safeArea.y > 0 ? 40 : 0;
	MainMenu::Instance().SetOffset(bottomUIOffsetY);
	DefaultUIManager::Instance().SetBottomOffset(bottomUIOffsetY);
}

void UIManager::SetScreenOffsetSize() {
	screenYOffsetSize = Util::GetExtraHeight();
}

void UIManager::InitFrameInfo(const std::filesystem::path& folder) {
	frameList.clear();
	// Each table has its own guard, so one that fails costs its own rows and the rest are still
	// read.
	for (const auto& file : std::filesystem::directory_iterator(folder))
		Log::Guard(
		    [&] {
			    const std::string table = ExtensionMethods::ToUnZip(Files::Read(file).value_or(""));
			    const auto frames = Util::Deserialize<std::vector<FrameInfoClass>>(table);
			    frameList.insert(frameList.end(), frames.value().begin(), frames.value().end());
		    },
		    [&] { return file.path().string() + ", which ./play --frames writes"; });
}

const FrameInfoClass* UIManager::GetFrameInfo(const Widget& frame) {
	// Raised before the search, so listeners also hear of frames that have no row. The pointer
	// returned below goes into frameList and holds until InitFrameInfo runs again.
	frameAsked(frame);
	Node& root = *Game::Current().Root();
	const auto row = std::find_if(frameList.begin(), frameList.end(),
	                              [&](const FrameInfoClass& info) { return root.Find(info.path) == frame.GetNode(); });
	return row != frameList.end() ? &*row : nullptr;
}

bool UIManager::NeedToResizeFrame() const {
	// The fraction is cut off, so a height of 1280.7 counts as 1280.
	return int32_t(Game::Current().screen.ActiveHeight()) != 1280;
}

float UIManager::GetFrameDiffHeight() {
	const Widget& frame = *DefaultUIManager::Instance().commonContentFrame;
	const FrameInfoClass* const info = GetFrameInfo(frame);
	return info ? info->GetDiffHeight(frame) : 0;
}

void UIManager::CheckTopOffset() {
	// A poll still running is stopped, and the five seconds start anew.
	ieCheckTopOffset.Stop();
	ieCheckTopOffset = PollTopOffset();
}

Task<> UIManager::PollTopOffset() {
	for (float time = 0; time <= 5; time += FrameTime()) {
		const int32_t height = int32_t(GetFrameDiffHeight());
		if (height != diffHeight) {
			// Stored before the signal, so that listeners read the new value from
			// GetJustDiffHeight. A frame of 842.6 designed at 700 gives 142. If nothing differs
			// within the time, the task ends without a signal.
			diffHeight = height;
			ScreenSizeChangeEvent();
			co_return;
		}
		co_await NextFrame();
	}
}

/*
 * Recomputes camera angles, sizes and positions from the current screen, mostly against a
 * reference of 720 by 1280. The components take their starting values once, or use constants, then
 * connect Apply to ScreenSizeChangeEvent and call it once themselves. Apply works from those
 * starting values, so repeated events do not add up. OwnHeight does the same for the lists and
 * frames that the Util functions make higher.
 */
#include "ui/fitting.h"

#include "data/game_flow.h"
#include "engine/camera.h"
#include "engine/fonts.h"
#include "engine/game.h"
#include "engine/label.h"
#include "engine/log.h"
#include "engine/panel.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float referenceWidth = 720;
constexpr float referenceHeight = 1280;
constexpr float degree = std::numbers::pi_v<float> / 180;

// Remembers the height that the layout gave to its widget.
class OwnHeight : public Component {
public:
	void Grow(float px) {
		Layout& layout = Get<Widget>()->layout;
		// Taken on the first call only. A height of 500 grown by 40 and later by 60 becomes 560,
		// not 600.
		if (!designed)
			designed = layout.height;
		// Without a positive height in the layout there is nothing to add to, so the widget is
		// left alone.
		if (*designed <= 0)
			return;
		layout.height = *designed + px;
		Get<Widget>()->Invalidate();
	}

private:
	std::optional<float> designed;
};

} // namespace

// -- cameras

void FOVScaler::Started() {
	const Camera* const camera = Get<Camera>();
	if (!camera)
		return;
	// Must be read before the first Apply, which may overwrite the camera's angle.
	baseVerticalFOV = camera->fieldOfView;
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &FOVScaler::Apply);
	Apply();
}

void FOVScaler::Apply() {
	Camera* const camera = Get<Camera>();
	if (mode == eFOVMode::KeepVertical) {
		camera->fieldOfView = baseVerticalFOV;
		return;
	}
	const Screen& screen = Game::Current().screen;
	// Half the width seen at distance 1 on the reference shape. The next line asks which vertical
	// angle shows the same width here: a base of 60 degrees gives 0.325, and on 1080 by 2400 that
	// becomes 0.722, or about 71.6 degrees.
	const float side = referenceWidth / referenceHeight * std::tan(baseVerticalFOV * degree / 2);
	const float view = 2 * std::atan(side * float(screen.height) / float(screen.width)) / degree;
	// The lower bound leaves wider screens at the base angle. maxVerticalFOV must not be less than
	// that base, as std::clamp needs ordered bounds.
	camera->fieldOfView = std::clamp(view, baseVerticalFOV, maxVerticalFOV);
	if (syncCam)
		syncCam->fieldOfView = camera->fieldOfView;
}

// -- widgets

void TestSize::Started() {
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &TestSize::Apply);
	Apply();
}

void TestSize::Apply() {
	constexpr float left = 24, bottom = 167, width = 670, height = 936;
	// Only the vertical values follow the screen. An active height of 1600 gives 1.25, so bottom
	// becomes 208.75 and height 1170.
	const float taller = Game::Current().screen.ActiveHeight() / referenceHeight;
	Widget& frame = *Get<Widget>();
	frame.layout.left = left;
	frame.layout.bottom = bottom * taller;
	frame.layout.width = width;
	frame.layout.height = std::ceil(height * taller);
	frame.Invalidate();
}

void ClipHeightByCanvasScaler::Started() {
	Widget& target = *Get<Widget>();
	// Measured before Apply changes the height, so that later calls scale the original one.
	baseClipHeight = target.Height();
	// Counted from zero, the enumerators give a pivot of 1, 0.5 or 0, so their order in
	// eHeightPivot matters.
	target.SetPivot({target.Pivot().x, 1 - float(heightPivot) / 2});
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &ClipHeightByCanvasScaler::Apply);
	Apply();
}

void ClipHeightByCanvasScaler::Apply() {
	const float height = baseClipHeight * Game::Current().screen.ActiveHeight() / referenceHeight;
	Widget& target = *Get<Widget>();
	// At an active height of 1600 a base of 600 becomes 750, while one of 1000 would be 1250 and
	// stops at the default limit of 1150.
	target.layout.height = std::clamp(height, minHeight, maxHeight);
	target.SetHeight(target.layout.height);
}

// -- masks

void MaskResizer::Shown() {
	if (inited)
		return;
	// Showing the mask again must not read the position and scale anew, because Apply has already
	// changed them, nor connect twice.
	inited = true;
	orgYPos = GetNode()->Position().y;
	orgHeight = GetNode()->Scale().y;
	GameFlow::Current().inited.Connect(this, &MaskResizer::Apply);
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &MaskResizer::Apply);
	Apply();
}

void MaskResizer::Apply() {
	const float higher = UIManager::Instance().GetDiffHeight();
	// The centre sinks by half of what the height gains: 100 more height lowers it by 50, and the
	// upper edge stays.
	GetNode()->SetPosition({GetNode()->Position().x, orgYPos - higher / 2});
	GetNode()->SetScale({GetNode()->Scale().x, orgHeight + higher, 1});
}

// -- lists and frames of windows

int32_t Util::GetExtraHeight() {
	const Screen& screen = Game::Current().screen;
	// Positive only on screens narrower than the reference. 1080 by 2160 gives 0.5625 - 0.5 =
	// 0.0625, times 1280 is 80.
	const float gap = referenceWidth / referenceHeight - float(screen.width) / float(screen.height);
	return gap > 0 ? int32_t(std::ceil(gap * referenceHeight)) : 0;
}

void Util::UpdatePanelSize(ScrollView& panel, const Widget& frame, bool resetView) {
	// A frame without an entry is logged and the list keeps its height, but the view is still
	// reset if asked.
	if (const FrameInfoClass* const info = UIManager::Instance().GetFrameInfo(frame))
		panel.GetNode()->GetOrAdd<OwnHeight>()->Grow(info->GetDiffHeight(frame));
	else
		Log::Error("The table of the frames lacks " + frame.GetNode()->Path() + "; ./play --frames writes it");
	if (resetView)
		panel.ToStart();
}

void Util::StayBelowNotch(Widget& widget, std::optional<float> distance) {
	// The distance is fixed when the function is called, so each move of the menu is subtracted
	// from the same number.
	const auto fit = [&widget, top = distance.value_or(widget.layout.top.value_or(0))](float topMenuOffset) {
		widget.layout.top = top - topMenuOffset;
		widget.Invalidate();
	};
	UIManager& ui = UIManager::Instance();
	// A second call for the same widget replaces the first connection; otherwise both would set
	// the top.
	ui.topMenuMoved.Disconnect(&widget);
	ui.topMenuMoved.Connect(&widget, fit);
	fit(ui.topMenuOffset);
}

std::pair<std::string, float> Util::GetWidestWord(TextBlock block) {
	// The block is a copy, so its text can be swapped for one word after another while its other
	// settings stay for measuring.
	const std::string text = std::exchange(block.text, {});
	block.room = TextRoom::Free;
	std::pair<std::string, float> widest;
	for (size_t end = 0, start = 0; start < text.size(); start = end + 1) {
		// When no separator follows, the search returns npos, and the minimum turns that into the
		// end of the text, which also ends the loop.
		end = std::min(text.find_first_of(" \r\n-/", start), text.size());
		block.text = text.substr(start, end - start);
		// In UTF-8 bytes from 0xE0 up begin characters of three or more bytes, Chinese and
		// Japanese among them. A piece with such a character is skipped whole; accented Latin and
		// Cyrillic letters take two bytes and count.
		if (std::ranges::any_of(block.text, [](char sign) { return uint8_t(sign) >= 0xE0; }))
			continue;
		if (const float width = Game::Current().fonts->Measure(block).width; width > widest.second)
			widest = {block.text, width};
	}
	return widest;
}

void Util::ShareByWords(Box& row) {
	constexpr float edges = 10;
	std::vector<std::pair<float, Widget*>> buttons; // with what each needs
	// One gap too many, because the loop takes one off for each child although the gaps lie only
	// between them.
	float room = row.Width() + row.gap;
	for (const auto& child : row.GetNode()->Children()) {
		Widget* const button = child->Get<Widget>();
		room -= row.gap;
		if (button->layout.grow > 0)
			buttons.emplace_back(GetWidestWord(child->GetInChildren<Label>()->Block()).second + edges, button);
		else
			room -= button->layout.width;
	}
	// The neediest choose first, and the rest share what is left. With room for 300 and needs of
	// 150, 60 and 50 they get 150, 75 and 75; in the opposite order it would be 100, 100 and 150,
	// which is too much.
	std::ranges::sort(buttons, std::greater());
	for (size_t i = 0; i < buttons.size(); i++) {
		const auto& [needed, button] = buttons[i];
		button->layout.grow = std::max(needed, room / float(buttons.size() - i));
		room -= button->layout.grow;
	}
	row.Invalidate();
}

void Util::SetFrameHeight(Widget& frame) {
	// An OwnHeight on the node means that its height is already looked after, so a second call
	// connects nothing.
	if (frame.GetNode()->Get<OwnHeight>())
		return;
	OwnHeight* const height = frame.GetNode()->Add<OwnHeight>();
	const auto fit = [height] { height->Grow(float(UIManager::Instance().screenYOffsetSize)); };
	UIManager::Instance().ScreenSizeChangeEvent.Connect(height, fit);
	fit();
}

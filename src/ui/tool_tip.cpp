/*
 * Shows either a small bubble or a titled window next to a control and takes it away again. Both
 * ways in call Begin first, which hides what is open, sets the layer and restarts the clock. Then
 * the text goes in, the bubble is laid out, and PlaceWithin moves it onto the safe area. FixedStep
 * counts sumTime up to sustainTime and then calls DoHide, which the hideInfo signal of UIManager
 * reaches as well.
 */
#include "ui/tool_tip.h"

#include "engine/camera.h"
#include "engine/curve.h"
#include "foundation/templates.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

#include <algorithm>

namespace {

constexpr float distance = 0.15f; // from the middle of the control to the bubble
constexpr float edge = 0.35f;     // the share of the screen on each side that counts as its edge

// -1, 0 or 1: at the low edge, in the middle, at the high edge.
int Band(float place, float length) {
	// With a length of 720, a place of 200 gives -1, 360 gives 0 and 500 gives 1.
	return place <= edge * length ? -1 : place >= (1 - edge) * length ? 1 : 0;
}

} // namespace

void ToolTip::Made() {
	UIManager::Instance().hideInfo.Connect(this, &ToolTip::DoHide);
	DoHide();
}

void ToolTip::DoHide() {
	// The task has to stop first, or it would go on scaling a bubble that is hidden.
	popIn.Stop();
	tooltipObject->SetActive(false);
	windowObject->SetActive(false);
}

bool ToolTip::IsShow() const {
	return tooltipObject->Active() || windowObject->Active();
}

void ToolTip::Begin(float seconds) {
	DoHide();
	Util::SetLayer(GetNode(), eLayerType::MessageBox);
	sustainTime = seconds;
	sumTime = 0;
}

void ToolTip::Show(Node* pivotObject, std::string shown, float durationTime) {
	Begin(durationTime);
	// Without a control nothing new is shown, but Begin has already closed the old one.
	if (!pivotObject)
		return;
	const Screen& screen = Game::Current().screen;
	const Vector3 control = pivotObject->WorldPosition();
	const Vector2 point = Camera::Of(int(eLayerType::UI)).ToScreen(control);
	const int side = Band(point.x, float(screen.width)), level = Band(point.y, float(screen.height));
	// Beside the control at the sides, else above or below it.
	const float across = -distance * float(side);
	// A control at the left edge, halfway up, has side -1 and level 0: across is 0.15, up is 0,
	// and the pivot (0, 0.5) lets the bubble reach to the right. In the very middle up is -0.15
	// and the pivot (0.5, 1), so it hangs below.
	const float up = level < 0 ? distance : level > 0 || side == 0 ? -distance : 0;
	text->SetText(std::move(shown));
	tooltipObject->SetPivot({0.5f + 0.5f * float(side), up > 0 ? 0.0f : up < 0 ? 1.0f : 0.5f});
	tooltipObject->SetActive(true);
	tooltipObject->SetSize(0, 0);
	tooltipObject->PlaceNow();
	PlaceWithin(*tooltipObject, control + Vector3(across, up));
	popIn = PopIn(tooltipObject->GetNode());
}

void ToolTip::ShowWindowToolTip(Node* pivotObject, std::string title, std::string shown, ePosDirection posDirection,
                                float offsetX, float offsetY) {
	constexpr float shift = 0.1f; // a twentieth of the screen
	Begin(15);
	if (!pivotObject)
		return;
	windowTitle->SetText(std::move(title));
	windowText->SetText(std::move(shown));
	windowObject->SetActive(true);
	windowObject->SetSize(0, 0);
	windowObject->PlaceNow();
	const Vector3 control = pivotObject->WorldPosition();
	const float height = Camera::Of(int(eLayerType::UI)).ToScreen(control).y / float(Game::Current().screen.height);
	// With the default offsetY of 0.3 and no side chosen, the window is placed 0.4 above a control
	// in the lowest fifth of the screen and 0.2 above one higher up.
	const bool low = height < 0.2f;
	Vector3 place = control + Vector3(offsetX, offsetY);
	if (posDirection == ePosDirection::Left || posDirection == ePosDirection::Right) {
		const float width = windowObject->Width() * GetNode()->WorldScale().x / 1.5f;
		place = place + Vector3(posDirection == ePosDirection::Left ? -width : width, low ? shift : 0);
	} else {
		place.y += low ? shift : -shift;
	}
	PlaceWithin(*windowObject, place);
}

// Bubbles stay on the part of the screen that can be seen.
void ToolTip::PlaceWithin(Widget& bubble, Vector3 place) {
	constexpr float rim = 12;
	const Screen& screen = Game::Current().screen;
	const Projection view = Camera::Of(int(eLayerType::UI));
	const float scale = view.scale * bubble.GetNode()->WorldScale().x;
	const Rect bounds = bubble.Bounds();
	Vector2 point = view.ToScreen(place);
	const auto keep = [&](float at, float from, float length, float low, float room) {
		// The pivot is what moves, so the bounds on both sides of it are taken off. With from
		// -100, length 200, scale 1 and a room of 0 to 720, the pivot stays between 112 and 608.
		// If the bubble is larger than the room, least wins.
		const float least = low + rim - from * scale;
		return std::max(least, std::min(at, low + room - rim - (from + length) * scale));
	};
	point.x = keep(point.x, bounds.x, bounds.width, screen.safeArea.x, screen.safeArea.width);
	point.y = keep(point.y, bounds.y, bounds.height, screen.safeArea.y, screen.safeArea.height);
	const Vector2 world = view.ToWorld(point);
	bubble.GetNode()->SetWorldPosition({world.x, world.y, place.z});
}

Task<> ToolTip::PopIn(Ref<Node> bubble) {
	constexpr float length = 0.1f;
	for (float time = 0; time < length; time += FrameTime()) {
		const float scale = Curve::Pop().At(time / length);
		bubble->SetScale({scale, scale, 1});
		co_await NextFrame();
	}
	// The loop ends before it draws a share of 1, so the full size is set here.
	bubble->SetScale(1);
}

void ToolTip::FixedStep() {
	if (!IsShow())
		return;
	if (sumTime < sustainTime)
		sumTime += FrameTime();
	else
		DoHide();
}

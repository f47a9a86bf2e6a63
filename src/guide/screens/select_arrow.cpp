#include "guide/screens/select_arrow.h"

#include "data/guide_state.h"
#include "engine/camera.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "ui/toast.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float hop = 0.4f;      // seconds up, and as many down
constexpr float height = 20;     // px
constexpr float roomAbove = 170; // px that arrow and word need

// That of the window or page on which it lies.
int GetDepth(const Node& target) {
	int depth = 291;
	for (const Node* node = &target; node; node = node->Parent())
		if (const Panel* const panel = node->Get<Panel>())
			depth = std::max(depth, panel->depth);
	return depth + 9;
}

} // namespace

void SelectArrow::Made() {
	GetNode()->takesTouches = false;
	GuideState::Current().arrowAsked.Connect(this, &SelectArrow::DoShow);
	arrow->SetActive(false);
}

void SelectArrow::DoShow(Node* target) {
	if (target == pivot.Get() || (target && !GameState::Current().allInited))
		return;
	pivot = target;
	arrow->SetActive(target);
	if (!target)
		return;
	time = 0;
	StandWithTarget();
	UpdatePos();
	Hop(0);
}

// In front of its window, and behind those that cover that one. A window comes to its layer only after it has opened.
void SelectArrow::StandWithTarget() {
	const auto layer = eLayerType(Layers::Of(*pivot));
	const bool onWindow = layer == eLayerType::MessageBox || layer == eLayerType::MessageBoxBack;
	if (const eLayerType own = onWindow ? layer : eLayerType::UI2; GetNode()->layer != int(own))
		Util::SetLayer(GetNode(), own);
	panel->depth = GetDepth(*pivot);
}

void SelectArrow::UpdatePos() {
	const Widget* const widget = pivot->Get<Widget>();
	Vector3 upper = pivot->WorldPosition(), lower = upper;
	if (widget) {
		const auto corners = widget->Corners();
		upper = Lerp(corners[1], corners[2], 0.5f);
		lower = Lerp(corners[0], corners[3], 0.5f);
	}
	const float screen = Game::Current().screen.ActiveHeight();
	below = (1 - upper.y) * screen / 2 < roomAbove;
	const Vector3 tip = below ? lower : upper;
	arrow->SetWorldPosition(tip);
	const float low = (1 + tip.y) * screen / 2 - (below ? roomAbove : 0);
	if (arrow->Active())
		Toast::Instance().StayOff(low, low + roomAbove);
}

void SelectArrow::Hop(float share) {
	const float way = below ? -1.0f : 1.0f;
	icon->SetAngles({0, 0, below ? 180.0f : 0.0f});
	icon->SetPosition({0, way * (40 + height * share)});
	// The word stays on the screen, also over the outermost buttons.
	const float edge = 360 - ground->Width() / 2 - 8;
	const float middle = arrow->Position().x;
	word->SetPosition({std::clamp(middle, -edge, edge) - middle, way * (108 + height * share)});
	word->SetScale(1 + 0.1f * share);
	light->color.a = 0.45f + 0.35f * share;
}

void SelectArrow::Step() {
	if (!pivot) {
		arrow->SetActive(false);
		return;
	}
	arrow->SetActive(pivot->Active());
	StandWithTarget();
	time = std::fmod(time + FrameTime(), 2 * hop);
	UpdatePos();
	Hop(Curve::Ease().At(1 - std::abs(time / hop - 1)));
}

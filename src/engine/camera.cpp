/*
 * Works out where world units land on the screen, layer by layer. Cameras enter a list of the
 * current game in Made, and Camera::Of takes the first active one that shows the layer, or a
 * standard projection if none has it. ScreenRoot fits the interface to the screen separately.
 */
#include "engine/camera.h"

#include "engine/game.h"

#include <algorithm>
#include <vector>

namespace {

struct Cameras {
	std::vector<Ref<Camera>> all;
};

// Layers 0, 8, 24 and 27, the same that PlaceOf puts below 0. Without a camera they are shown at
// battleSize.
constexpr uint32_t battleLayers = 1u << 0 | 1u << 8 | 1u << 24 | 1u << 27;
constexpr float battleSize = 6.7f;

} // namespace

// The gaps leave room for a camera's order: 1 lies between 0.5 and the windows at 1.5, and 2 lies
// above those but below 3.
float Layers::PlaceOf(int layer) {
	switch (layer) {
	case 27:
		return -2;
	case 0:
	case 8:
	case 24:
		return -1;
	case 29:
		return 0.5f;
	case 9:
	case windows:
	case 15:
	case 17:
		return 1.5f;
	case 13:
		return 3;
	case systemPopup:
		return 4;
	case powerSaving:
		return 5;
	default:
		return 0;
	}
}

int Layers::Of(const Node& node) {
	const Node* shown = &node;
	// A sticky node without a parent keeps its own layer. The clamp below keeps the result usable
	// as a bit number in a 32-bit mask.
	while (IsSticky(shown->layer) && shown->Parent())
		shown = shown->Parent();
	return std::clamp(shown->layer, 0, count - 1);
}

static Projection Project(Vector3 place, float size) {
	const Screen& screen = Game::Current().screen;
	Projection projection;
	// Size is half the visible height: 1280 px at size 2 make 320 px a unit. A size of 0 gives
	// scale 0, so nothing is shown.
	projection.scale = size > 0 ? float(screen.height) / (2 * size) : 0;
	projection.origin = {float(screen.width) / 2 - place.x * projection.scale,
	                     float(screen.height) / 2 - place.y * projection.scale};
	return projection;
}

void Camera::Made() {
	std::vector<Ref<Camera>>& cameras = Game::Current().Slot<Cameras>().all;
	std::erase_if(cameras, [](const Ref<Camera>& camera) { return !camera; });
	cameras.emplace_back(this);
}

Projection Camera::GetProjection() const {
	Projection projection = Project(GetNode()->WorldPosition(), size);
	projection.takesTouches = takesTouches;
	return projection;
}

Vector3 Camera::ToScreen(Vector3 world) const {
	const Vector2 point = GetProjection().ToScreen(world);
	return {point.x, point.y, world.z - GetNode()->WorldPosition().z};
}

Vector3 Camera::ToWorld(Vector3 screen) const {
	const Vector2 point = GetProjection().ToWorld(Flat(screen));
	return {point.x, point.y, screen.z + GetNode()->WorldPosition().z};
}

Projection Camera::Of(int layer) {
	const float place = Layers::PlaceOf(layer);
	bool known = false;
	for (const Ref<Camera>& camera : Game::Current().Slot<Cameras>().all) {
		if (!camera || !camera->Shows(layer))
			continue;
		// Noted before the check for activity: a layer whose cameras are all inactive is hidden
		// and does not fall back on the standard one.
		known = true;
		if (!camera->Active())
			continue;
		Projection projection = camera->GetProjection();
		projection.place = camera->order.value_or(place);
		return projection;
	}
	if (known)
		return {};
	Projection projection = Project({}, battleLayers >> layer & 1 ? battleSize : 1);
	projection.place = place;
	return projection;
}

void ScreenRoot::Fit() {
	const float high = Game::Current().screen.ActiveHeight();
	if (layout.width == 720 && layout.height == high)
		return;
	layout.width = 720;
	layout.height = high;
	GetNode()->SetScale(2 / high);
	PlaceNow();
}

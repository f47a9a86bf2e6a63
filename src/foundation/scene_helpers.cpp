/*
 * Small stateless helpers for code that draws: carrying a point from one camera to another,
 * reading a colour tag, measuring a text and tracing an arc.
 */
#include "foundation/scene_helpers.h"

#include "engine/camera.h"
#include "engine/game.h"
#include "engine/label.h"
#include "engine/log.h"

#include <algorithm>
#include <string>

Vector2 ExtensionMethods::ToUIPosFromWorldPos(Vector2 point) {
	constexpr int units = 8;
	// The screen is the common ground: one camera turns the point into a screen position, the
	// other turns that into its own world.
	return Camera::Of(Layers::interface).ToWorld(Camera::Of(units).ToScreen(point));
}

Color ExtensionMethods::HexToColor(std::string_view hex, uint8_t alpha) {
	std::string digits(hex);
	std::erase_if(digits, [](char letter) { return letter == '[' || letter == ']'; });
	if (digits.size() != 6 || !Color::IsHex(digits)) {
		Log::Error("Hex color must be 6 characters long.");
		return {};
	}
	return Color::FromHex(digits).WithAlpha(float(alpha) / 255);
}

Vector2 Util::GetTextSize(const Label& label) {
	TextBlock block = label.Block();
	// Without this the label's own box would limit the measured size.
	block.room = TextRoom::Free;
	block.width = block.height = 0;
	const TextExtent extent = Game::Current().fonts->Measure(block);
	return {extent.width, extent.height};
}

Vector2 Util::Bezier(Vector2 startPos, Vector2 endPos, float time, float height) {
	const float share = std::clamp(time, 0.0f, 1.0f);
	const auto between = [share](Vector2 a, Vector2 b) { return a + (b - a) * share; };
	// This is a control point that the curve bends towards without touching: between level ends
	// and with height 100, the arc is 50 up at time 0.5.
	Vector2 top = startPos + (endPos - startPos) * (1 / 2.7f);
	top.y += height;
	return between(between(startPos, top), between(top, endPos));
}

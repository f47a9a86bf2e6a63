#include "foundation/scene_helpers.h"

#include "engine/camera.h"
#include "engine/log.h"

#include <string>

Vector2 ExtensionMethods::ToUIPosFromWorldPos(Vector2 point) {
	constexpr int units = 8;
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

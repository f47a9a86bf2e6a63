/*
 * Computes lengths and blends and reads colours from hex text. The Vector3 and Color forms of Lerp
 * go part by part through the float one, which limits the share. FromHex asks IsHex first, so that
 * only real digits reach its sums.
 */
#include "engine/math.h"

#include <algorithm>
#include <cmath>

float Length(Vector2 vector) {
	return std::sqrt(vector.x * vector.x + vector.y * vector.y);
}

float Length(Vector3 vector) {
	return std::sqrt(vector.x * vector.x + vector.y * vector.y + vector.z * vector.z);
}

Vector2 Normalized(Vector2 vector) {
	const float length = Length(vector);
	// The test keeps a zero vector from being divided by 0, which would give NaN.
	return length > 0 ? Vector2{vector.x / length, vector.y / length} : Vector2();
}

Vector3 Normalized(Vector3 vector) {
	const float length = Length(vector);
	return length > 0 ? Vector3(vector.x / length, vector.y / length, vector.z / length) : Vector3();
}

float Lerp(float from, float to, float share) {
	// From 2 to 6, a share of 0.25 gives 3 and a share of 1.5 gives 6.
	return from + (to - from) * std::clamp(share, 0.0f, 1.0f);
}

Vector3 Lerp(Vector3 from, Vector3 to, float share) {
	return {Lerp(from.x, to.x, share), Lerp(from.y, to.y, share), Lerp(from.z, to.z, share)};
}

Color Lerp(Color from, Color to, float share) {
	return {Lerp(from.r, to.r, share), Lerp(from.g, to.g, share), Lerp(from.b, to.b, share), Lerp(from.a, to.a, share)};
}

static int Digit(char letter) {
	if (letter >= '0' && letter <= '9')
		return letter - '0';
	if (letter >= 'a' && letter <= 'f')
		return letter - 'a' + 10;
	if (letter >= 'A' && letter <= 'F')
		return letter - 'A' + 10;
	return -1;
}

bool Color::IsHex(std::string_view hex) {
	if (hex.starts_with('#'))
		hex.remove_prefix(1);
	return (hex.size() == 6 || hex.size() == 8) &&
	       std::all_of(hex.begin(), hex.end(), [](char letter) { return Digit(letter) >= 0; });
}

Color Color::FromHex(std::string_view hex, Color fallback) {
	if (!IsHex(hex))
		return fallback;
	if (hex.starts_with('#'))
		hex.remove_prefix(1);
	// Two digits make one part: "#FF8000" gives 1, 128 / 255 (about 0.5) and 0, with alpha 1.
	const auto part = [&](size_t index) { return float(Digit(hex[index]) * 16 + Digit(hex[index + 1])) / 255.0f; };
	return {part(0), part(2), part(4), hex.size() == 8 ? part(6) : 1.0f};
}

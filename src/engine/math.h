/*
 * Holds small value types for points, areas and colours, with arithmetic that works part by part.
 * They compare by exact float equality, so two results that differ only by rounding count as
 * different. A Vector2 turns into a Vector3 by itself, with z 0, while the way back drops z and
 * has to be asked for with Flat.
 */
#pragma once

#include <cstdint>
#include <string_view>

struct Vector2 {
	float x = 0;
	float y = 0;

	bool operator==(const Vector2&) const = default;
};

struct Vector3 {
	float x = 0;
	float y = 0;
	float z = 0;

	constexpr Vector3() = default;
	constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
	constexpr Vector3(Vector2 flat) : x(flat.x), y(flat.y) {}

	bool operator==(const Vector3&) const = default;
};

constexpr Vector2 operator+(Vector2 a, Vector2 b) {
	return {a.x + b.x, a.y + b.y};
}
constexpr Vector2 operator-(Vector2 a, Vector2 b) {
	return {a.x - b.x, a.y - b.y};
}
constexpr Vector2 operator*(Vector2 a, float factor) {
	return {a.x * factor, a.y * factor};
}
constexpr Vector3 operator+(Vector3 a, Vector3 b) {
	return {a.x + b.x, a.y + b.y, a.z + b.z};
}
constexpr Vector3 operator-(Vector3 a, Vector3 b) {
	return {a.x - b.x, a.y - b.y, a.z - b.z};
}
constexpr Vector3 operator*(Vector3 a, float factor) {
	return {a.x * factor, a.y * factor, a.z * factor};
}

float Length(Vector2 vector);
float Length(Vector3 vector);
// The vector with length 1; zero stays zero.
Vector2 Normalized(Vector2 vector);
Vector3 Normalized(Vector3 vector);

constexpr Vector2 Flat(Vector3 vector) {
	return {vector.x, vector.y};
}

// A place between both values; the share is held to 0 to 1.
float Lerp(float from, float to, float share);
Vector3 Lerp(Vector3 from, Vector3 to, float share);

struct Rect {
	float x = 0; // left
	float y = 0; // bottom
	float width = 0;
	float height = 0;

	bool Contains(Vector2 point) const {
		// The edges belong to the rectangle: with x 0 and width 10, both 0 and 10 are inside, so a
		// point on a shared border lies in both neighbours.
		return point.x >= x && point.x <= x + width && point.y >= y && point.y <= y + height;
	}
	bool operator==(const Rect&) const = default;
};

struct Color {
	// The default is opaque white, which leaves another colour unchanged when multiplied with it.
	float r = 1;
	float g = 1;
	float b = 1;
	float a = 1;

	// "RRGGBB" or "RRGGBBAA", with or without "#"; `fallback` for anything else.
	static Color FromHex(std::string_view hex, Color fallback);
	static Color FromHex(std::string_view hex) { return FromHex(hex, Color()); }
	static bool IsHex(std::string_view hex);

	Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
	bool operator==(const Color&) const = default;
};

// Alpha is multiplied too: {1, 0.5, 0, 1} times {0.5, 0.5, 0.5, 0.5} is {0.5, 0.25, 0, 0.5}.
constexpr Color operator*(Color a, Color b) {
	return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}
Color Lerp(Color from, Color to, float share);

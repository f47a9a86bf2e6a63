/*
 * Holds the ready-made curves, reads curves from text and works out their values. A curve is a row
 * of points that At searches from left to right, and its shape decides how the way between two
 * neighbours is eased.
 */
#include "engine/curve.h"

#include <algorithm>
#include <charconv>

const Curve& Curve::Ease() {
	static const Curve curve{{0, 0}, {1, 1}};
	return curve;
}

const Curve& Curve::Out() {
	static const Curve curve = [] {
		Curve shape{{0, 0}, {1, 1}};
		shape.shape = Shape::Out;
		return shape;
	}();
	return curve;
}

const Curve& Curve::Pop() {
	static const Curve curve{{0, 0}, {2.0f / 3, 1.1f}, {1, 1}};
	return curve;
}

const Curve& Curve::Line() {
	static const Curve curve = [] {
		Curve shape{{0, 0}, {1, 1}};
		shape.shape = Shape::Line;
		return shape;
	}();
	return curve;
}

// Finds the first point beyond the share and blends from the one before it. Pop at 1/3 is halfway
// to its second point: the eased part is 0.5, which gives 1.1 * 0.5 = 0.55. Out at 0.5 gives 1 -
// 0.125 = 0.875.
float Curve::At(float share) const {
	if (points.empty())
		return 0;
	// Also where the share is no number.
	if (!(share > points.front().first))
		return points.front().second;
	for (size_t i = 1; i < points.size(); i++) {
		const auto& [from, low] = points[i - 1];
		const auto& [to, high] = points[i];
		if (share >= to)
			continue;
		float part = (share - from) / (to - from);
		if (shape == Shape::Points)
			part = part * part * (3 - 2 * part);
		else if (shape == Shape::Out)
			part = 1 - (1 - part) * (1 - part) * (1 - part);
		return low + (high - low) * part;
	}
	return points.back().second;
}

// Leaves the curve untouched when the text cannot be read.
bool Curve::Read(std::string_view text, Curve& curve) {
	static const std::pair<std::string_view, const Curve& (*)()> named[] = {
	    {"ease", &Ease}, {"out", &Out}, {"pop", &Pop}, {"line", &Line}};
	for (const auto& [name, shape] : named)
		if (name == text) {
			curve = shape();
			return true;
		}
	Curve result;
	const char* place = text.data();
	const char* const end = place + text.size();
	while (place != end) {
		std::pair<float, float> point;
		const auto first = std::from_chars(place, end, point.first);
		if (first.ec != std::errc() || first.ptr == end || *first.ptr != ':')
			return false;
		const auto second = std::from_chars(first.ptr + 1, end, point.second);
		if (second.ec != std::errc() || (second.ptr != end && *second.ptr != ' '))
			return false;
		// At relies on points that rise strictly from left to right, so "0:0 0:1" is refused.
		if (!result.points.empty() && point.first <= result.points.back().first)
			return false;
		result.points.push_back(point);
		place = std::find_if(second.ptr, end, [](char letter) { return letter != ' '; });
	}
	if (result.points.empty())
		return false;
	curve = std::move(result);
	return true;
}

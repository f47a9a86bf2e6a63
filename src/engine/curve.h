#pragma once

#include <string_view>
#include <utility>
#include <vector>

// A course of values over 0 to 1, eased between its points. Outside, the ends hold.
class Curve {
public:
	Curve() = default;
	Curve(std::initializer_list<std::pair<float, float>> points) : points(points) {}

	static const Curve& Ease(); // 0 to 1, slow at both ends
	static const Curve& Out();  // 0 to 1, quick at first
	static const Curve& Pop();  // 0 to 1, over it at two thirds, exactly 1 at the end
	static const Curve& Line(); // evenly from 0 to 1

	float At(float share) const;
	bool Empty() const { return points.empty(); }

	// "ease", "out", "pop", "line", or points such as "0:0 0.5:1.2 1:1".
	static bool Read(std::string_view text, Curve& curve);

private:
	enum class Shape { Points, Out, Line };

	std::vector<std::pair<float, float>> points;
	Shape shape = Shape::Points;
};

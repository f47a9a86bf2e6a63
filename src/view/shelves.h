#pragma once

#include "view/image.h"

#include <optional>
#include <vector>

// Finds places for small pictures in a large one. Those of about the same height stand side by side on a shelf, and
// the place of one that goes is free for the next.
class Shelves {
public:
	explicit Shelves(int size) : size(size), shelves{{0, size, {{0, size}}}} {}

	// Nothing when there is no room left.
	std::optional<Area> Take(int width, int height);
	void GiveBack(Area place);

private:
	struct Gap {
		int x = 0;
		int width = 0;
	};
	struct Shelf {
		int y = 0;
		int height = 0;
		std::vector<Gap> gaps; // from the left; neighbours are one
	};

	bool IsEmpty(const Shelf& shelf) const { return !shelf.gaps.empty() && shelf.gaps.front().width == size; }

	const int size;
	std::vector<Shelf> shelves; // from the top, without room between them
};

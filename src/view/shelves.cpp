#include "view/shelves.h"

#include <algorithm>

// Heights go up in such steps, so that pictures of nearly the same height share a shelf.
constexpr int heightStep = 8;

std::optional<Area> Shelves::Take(int width, int height) {
	const int wanted = (height + heightStep - 1) / heightStep * heightStep;
	const auto findGap = [width](Shelf& shelf) {
		return std::ranges::find_if(shelf.gaps, [width](const Gap& gap) { return gap.width >= width; });
	};
	// The lowest one that will do. Of an empty one the rest stays free.
	size_t best = shelves.size();
	for (size_t i = 0; i < shelves.size(); i++) {
		const int room = shelves[i].height;
		const bool fits = room >= height && (room <= wanted + heightStep || IsEmpty(shelves[i]));
		if (fits && (best == shelves.size() || room < shelves[best].height) &&
		    findGap(shelves[i]) != shelves[i].gaps.end())
			best = i;
	}
	if (best == shelves.size())
		return {};
	if (const int rest = shelves[best].height - wanted; rest > heightStep) {
		shelves.insert(shelves.begin() + int(best) + 1, {shelves[best].y + wanted, rest, {{0, size}}});
		shelves[best].height = wanted;
	}
	Shelf& shelf = shelves[best];
	const auto gap = findGap(shelf);
	const Area place{gap->x, shelf.y, width, height};
	gap->x += width;
	gap->width -= width;
	if (gap->width == 0)
		shelf.gaps.erase(gap);
	return place;
}

void Shelves::GiveBack(Area place) {
	const auto shelf = std::ranges::find(shelves, place.y, &Shelf::y);
	auto gap = shelf->gaps.insert(std::ranges::upper_bound(shelf->gaps, place.x, {}, &Gap::x), {place.x, place.width});
	if (const auto next = gap + 1; next != shelf->gaps.end() && next->x == gap->x + gap->width) {
		gap->width += next->width;
		shelf->gaps.erase(next);
	}
	if (gap != shelf->gaps.begin() && (gap - 1)->x + (gap - 1)->width == gap->x) {
		(gap - 1)->width += gap->width;
		shelf->gaps.erase(gap);
	}
	// Empty neighbours are one shelf again, for pictures of any height.
	const auto merge = [this](auto upper) {
		const auto lower = upper + 1;
		if (lower == shelves.end() || !IsEmpty(*upper) || !IsEmpty(*lower))
			return;
		upper->height += lower->height;
		shelves.erase(lower);
	};
	merge(shelf);
	if (shelf != shelves.begin())
		merge(shelf - 1);
}

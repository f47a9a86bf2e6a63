/*
 * Folds the print of whatever is drawn into one number for each tile and compares these numbers
 * with those of the picture before. Begin must come first, then Add in the order of drawing, then
 * Find once, since it swaps the two lists.
 */
#include "view/changes.h"

#include <algorithm>
#include <utility>

void Changes::Begin(int width, int height, int tileSize) {
	const Area now{0, 0, width, height};
	if (std::exchange(canvas, now) != now || std::exchange(tile, tileSize) != tileSize)
		Forget();
	columns = (width + tile - 1) / tile;
	prints.assign(size_t(columns) * size_t((height + tile - 1) / tile), 0);
	wholes.clear();
}

void Changes::Add(Area place, uint64_t print, bool isWhole) {
	const Area seen = place.Common(canvas);
	if (seen.Empty())
		return;
	if (isWhole)
		wholes.push_back(seen);
	for (int row = seen.y / tile; row <= (seen.Bottom() - 1) / tile; row++)
		for (int column = seen.x / tile; column <= (seen.Right() - 1) / tile; column++) {
			uint64_t& all = prints[size_t(row * columns + column)];
			// The multiplication makes the order count. With the exclusive or alone, two equal
			// prints would cancel out, and two things that change places would go unnoticed.
			all = (all ^ print) * 0x9E3779B97F4A7C15u;
			all ^= all >> 32;
		}
}

// Adds a region. Those that it touches become one with it.
static void Join(std::vector<Area>& regions, Area added) {
	const auto touches = [&](Area region) {
		return !region.Common({added.x - 1, added.y - 1, added.width + 2, added.height + 2}).Empty();
	};
	// Each join makes the added region larger, so it may now touch one that was passed over. The
	// search therefore starts again from the front.
	for (auto region = regions.begin(); (region = std::ranges::find_if(regions, touches)) != regions.end();) {
		added = added.Around(*region);
		regions.erase(region);
	}
	regions.push_back(added);
}

std::vector<Area> Changes::Find() {
	std::swap(prints, lastPrints);
	if (prints.size() != lastPrints.size())
		return {canvas};
	std::vector<Area> regions;
	for (size_t i = 0; i < prints.size(); i++)
		if (prints[i] != lastPrints[i])
			Join(regions, Area{int(i) % columns * tile, int(i) / columns * tile, tile, tile}.Common(canvas));
	const auto isCut = [&](Area whole) {
		return std::ranges::any_of(regions, [&](Area region) {
			const Area part = region.Common(whole);
			return !part.Empty() && part != whole;
		});
	};
	// Joining one whole can cut into another, so this repeats until a pass joins nothing.
	for (bool grown = true; grown;) {
		grown = false;
		for (const Area& whole : wholes)
			if (isCut(whole)) {
				Join(regions, whole);
				grown = true;
			}
	}
	return regions;
}

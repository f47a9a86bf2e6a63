#pragma once

#include "view/image.h"

#include <cstdint>
#include <vector>

// Finds where a picture differs from the last one, so that only this is drawn. It is laid out in tiles; each remembers
// what lay in it.
class Changes {
public:
	void Begin(int width, int height, int tileSize);
	// Something is drawn there, over what came before. The same print means the same look; it is drawn as a whole where
	// a part of it would not look the same.
	void Add(Area place, uint64_t print, bool isWhole);
	// Regions that do not touch each other.
	std::vector<Area> Find();
	// The last picture is lost.
	void Forget() { lastPrints.clear(); }

private:
	Area canvas;
	int tile = 1;
	int columns = 0;
	std::vector<uint64_t> prints; // of each tile, from the top left
	std::vector<uint64_t> lastPrints;
	std::vector<Area> wholes;
};

/*
 * Draws the colours of a set of talisman slots and gives a colour as a value, a text tag or a
 * coloured name; both tables follow the order of `eTalismanColorType`.
 */
#include "items/talisman_slots.h"

#include "data/name_table.h"
#include "engine/random.h"

#include <utility>

static constexpr const char* frameColors[] = {"00FFE6", "00FF88", "D900FF", "FF0029"};

std::array<eTalismanColorType, 6> Util::GetRandomTalismanFrameColors(Random& random) {
	std::array<eTalismanColorType, 6> colors{};
	// The first four slots get one of each colour, so that none is missing, and the last two are
	// drawn. The loop below then shuffles all six, or the first four would be the same in each
	// set.
	for (int32_t slot = 0; slot < 6; slot++)
		colors[size_t(slot)] = eTalismanColorType(slot < 4 ? slot : random.Range(0, 4));
	for (int32_t left = 6; left > 1; left--)
		std::swap(colors[size_t(random.Range(0, left))], colors[size_t(left - 1)]);
	return colors;
}

Color Util::GetTalismanFrameColor(eTalismanColorType color) {
	return Color::FromHex(TextIn(frameColors, color));
}

std::string Util::GetTalismanBBColorType(eTalismanColorType color) {
	return '[' + std::string(TextIn(frameColors, color)) + ']';
}

std::string Util::GetTalismanColorTypeTextWithColor(eTalismanColorType color) {
	static constexpr const char* names[] = {"하늘색", "녹색", "보라색", "빨간색"};
	return GetTalismanBBColorType(color) + NameIn(names, color) + "[-]";
}

/*
 * Fades what is drawn between a veil's making and End: the pixels behind are saved first and laid
 * over the result afterwards. Keep turns openness into the opposite alpha, so 255 becomes 0 and
 * lets the new content through, while 0 becomes 255 and covers it again.
 */
#include "view/veil.h"

#include <algorithm>

// `openness` tells for a pixel of the canvas how much of the new content shows, 0 to 255.
template<class F>
void Veil::Keep(Canvas& canvas, Area wanted, const F& openness) {
	const Area area = canvas.Cut(wanted);
	if (area.Empty())
		return;
	Part part{area, canvas.Read(area)};
	for (int y = 0; y < part.behind.Height(); y++)
		for (int x = 0; x < part.behind.Width(); x++)
			part.behind.At(x, y).a = uint8_t(255 - openness(area.x + x, area.y + y));
	parts.push_back(std::move(part));
}

Veil::Veil(Canvas& canvas, Area area, int softness) {
	const int right = area.x + area.width, bottom = area.y + area.height;
	const auto along = [&](int place, int from, int to) {
		// With a softness of 4 the pixels from the edge inwards get 31, 95, 159, 223 and then 255.
		return std::min(255, 255 * (2 * std::min(place - from, to - 1 - place) + 1) / (2 * softness));
	};
	const auto openness = [&](int x, int y) { return along(x, area.x, right) * along(y, area.y, bottom) / 255; };
	// Only the edges: what lies between them is open.
	const int upper = std::min(softness, area.height), lower = std::max(upper, area.height - softness);
	// The strips must not overlap, or End would cover the shared pixels twice. A width of 10 with
	// a softness of 8 gives near 8 and far 8, so strips of 8 and 2 columns.
	const int near = std::min(softness, area.width), far = std::max(near, area.width - softness);
	Keep(canvas, {area.x, area.y, area.width, upper}, openness);
	Keep(canvas, {area.x, area.y + upper, near, lower - upper}, openness);
	Keep(canvas, {area.x + far, area.y + upper, area.width - far, lower - upper}, openness);
	Keep(canvas, {area.x, area.y + lower, area.width, area.height - lower}, openness);
}

Veil::Veil(Canvas& canvas, Area area, const Image& mask) {
	Keep(canvas, area, [&](int x, int y) {
		const int column = x - area.x, row = y - area.y;
		// Where the area is larger than the mask, the old content comes back.
		return column < mask.Width() && row < mask.Height() ? int(mask.At(column, row).a) : 0;
	});
}

void Veil::End(Canvas& canvas) const {
	for (const Part& part : parts)
		canvas.Draw(canvas.Upload(part.behind), part.area.x, part.area.y);
}

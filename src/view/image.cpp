/*
 * Turns loaded pixels into art that is ready to show, on the processor and in memory. Most methods
 * build a new image and leave their source as it was; Tint, Grey, Dye, Fade, Recede, Recolor and
 * Draw change the image itself. Colours are stored unmultiplied and transparent pixels are black,
 * so Turned, Scaled and Grown sum colours weighed by alpha and divide by the summed alpha at the
 * end. Results return to bytes through Byte, which clamps and rounds.
 */
#include "view/image.h"

#include <algorithm>
#include <array>
#include <cmath>

static uint8_t Byte(float value) {
	return uint8_t(std::clamp(value, 0.0f, 255.0f) + 0.5f);
}

static float Luminance(const Pixel& pixel) {
	return 0.299f * float(pixel.r) + 0.587f * float(pixel.g) + 0.114f * float(pixel.b);
}

// A share of 0 keeps `from`, a share of 1 gives `to`.
static uint8_t Mix(uint8_t from, float to, float share) {
	return Byte(float(from) + (to - float(from)) * share);
}

Pixel ToPixel(Color color) {
	return {Byte(color.r * 255), Byte(color.g * 255), Byte(color.b * 255), Byte(color.a * 255)};
}

// Areas that do not meet would give a negative size, so it is cut at zero: from 0 to 10 and from
// 20 to 30 gives left 20 and width 0, which Empty() reports.
Area Area::Common(Area other) const {
	const int left = std::max(x, other.x), top = std::max(y, other.y);
	return {left, top, std::max(std::min(Right(), other.Right()) - left, 0),
	        std::max(std::min(Bottom(), other.Bottom()) - top, 0)};
}

// An empty area still counts with its corner: Area() and {10, 10, 5, 5} give {0, 0, 15, 15}.
Area Area::Around(Area other) const {
	const int left = std::min(x, other.x), top = std::min(y, other.y);
	return {left, top, std::max(Right(), other.Right()) - left, std::max(Bottom(), other.Bottom()) - top};
}

// Negative sizes become 0. The buffer is measured with `this->`, because the plain names still
// mean the unclamped parameters; it also relies on both sizes being declared before `pixels`.
Image::Image(int width, int height, Pixel fill)
    : width(std::max(width, 0)), height(std::max(height, 0)), pixels(size_t(this->width) * size_t(this->height), fill) {
}

// The area may reach over any edge; just the part in common is copied, moved by the area's corner.
// When the area lies wholly beside the image, `left < right` fails and keeps std::copy from
// getting a reversed range.
Image Image::Crop(Area area) const {
	Image result(area.width, area.height);
	const int left = std::max(area.x, 0);
	const int right = std::min(area.x + area.width, width);
	for (int y = std::max(area.y, 0); y < std::min(area.y + area.height, height) && left < right; y++)
		std::copy(Row(y) + left, Row(y) + right, result.Row(y - area.y) + left - area.x);
	return result;
}

// A crop that starts at a negative corner pushes the content inwards: with a border of 2, pixel 0,
// 0 lands at 2, 2.
Image Image::Padded(int border) const {
	return Crop({-border, -border, width + 2 * border, height + 2 * border});
}

Image Image::Mirrored() const {
	Image result = *this;
	for (int y = 0; y < height; y++)
		std::reverse(result.Row(y), result.Row(y) + width);
	return result;
}

// The last row is repeated first, then the ones above it. When `below` exceeds the height, the
// source runs out and the remaining rows stay transparent.
Image Image::Reflected(int below) const {
	Image result = Crop({0, 0, width, height + below});
	for (int y = 0; y < std::min(below, height); y++)
		std::copy(Row(height - 1 - y), Row(height - 1 - y) + width, result.Row(height + y));
	return result;
}

// Goes over the new pixels and looks up where each came from, so that no holes appear as they
// would when throwing source pixels forward.
Image Image::Turned(float degrees) const {
	// The diagonal fits at any angle: 30 by 40 gives 50, and one more for rounding. The size does
	// not depend on the angle, so pictures at different turns share one middle.
	const int size = int(std::ceil(std::hypot(float(width), float(height)))) + 1;
	Image result(size, size);
	const float angle = degrees * 3.14159265f / 180;
	const float cosine = std::cos(angle);
	const float sine = std::sin(angle);
	const auto at = [&](int x, int y) { return x < 0 || y < 0 || x >= width || y >= height ? Pixel() : At(x, y); };
	for (int y = 0; y < size; y++) {
		for (int x = 0; x < size; x++) {
			const float across = float(x) + 0.5f - float(size) / 2;
			const float down = float(y) + 0.5f - float(size) / 2;
			// Turns the offset from the middle back into the source. The half taken off leads from
			// pixel centres to indexes, so a turn by 0 of an image whose sides match the square in
			// parity hits pixels exactly.
			const float sourceX = across * cosine - down * sine + float(width) / 2 - 0.5f;
			const float sourceY = across * sine + down * cosine + float(height) / 2 - 0.5f;
			const int left = int(std::floor(sourceX));
			const int top = int(std::floor(sourceY));
			std::array<float, 4> sum{};
			for (int corner = 0; corner < 4; corner++) {
				const Pixel pixel = at(left + corner % 2, top + corner / 2);
				// The nearer of the four surrounding pixels weighs more, and a transparent one
				// adds no colour.
				const float near = (corner % 2 ? sourceX - float(left) : 1 - sourceX + float(left)) *
				                   (corner / 2 ? sourceY - float(top) : 1 - sourceY + float(top)) * float(pixel.a);
				sum[0] += near * float(pixel.r);
				sum[1] += near * float(pixel.g);
				sum[2] += near * float(pixel.b);
				sum[3] += near;
			}
			// Alpha that would round to 0 leaves the new pixel at 0, 0, 0, 0, and the division
			// never meets a zero sum.
			if (sum[3] >= 0.5f)
				result.At(x, y) = {Byte(sum[0] / sum[3]), Byte(sum[1] / sum[3]), Byte(sum[2] / sum[3]), Byte(sum[3])};
		}
	}
	return result;
}

Image Image::Rounded(float radius) const {
	Image result = *this;
	for (int y = 0; y < height; y++) {
		// How deep the row lies in the zone of the corners, measured from pixel centres. It is 0
		// for rows at least a radius away from both edges, and those are skipped.
		const float down = std::max(radius - std::min(float(y) + 0.5f, float(height - y) - 0.5f), 0.0f);
		for (int x = 0; x < width && down > 0; x++) {
			const float across = std::max(radius - std::min(float(x) + 0.5f, float(width - x) - 0.5f), 0.0f);
			// One pixel of soft edge along the arc. With radius 4 the corner pixel has 3.5 both
			// ways, a distance of 4.95, and 4.5 - 4.95 gives no cover; on the straight edge the
			// distance is at most 3.5 and the cover is full.
			const float cover = std::clamp(radius + 0.5f - std::hypot(across, down), 0.0f, 1.0f);
			Pixel& pixel = result.At(x, y);
			pixel.a = Byte(float(pixel.a) * cover);
		}
	}
	return result;
}

// Rows down to the waist move lower by `pixels`, what lies below stays, and the rows just above
// the waist are lost. With solid rows 10 to 109 the waist is 65; for one pixel, row 64 lands on 65
// and the old 65 disappears.
Image Image::Sunk(int pixels) const {
	// The high threshold keeps faint pixels, such as soft shadows, from shifting the waist.
	const Area solid = Solid(160);
	const int waist = solid.y + solid.height * 11 / 20;
	Image result = *this;
	for (int y = waist; y >= pixels; y--)
		std::copy_n(Row(y - pixels), width, result.Row(y));
	for (int y = 0; y < std::min(pixels, height); y++)
		std::fill_n(result.Row(y), width, Pixel());
	return result;
}

// The threshold itself counts as solid. If no pixel reaches it, `right` stays -1 and the area is
// empty.
Area Image::Solid(int alpha) const {
	int left = width;
	int right = -1;
	int top = height;
	int bottom = -1;
	for (int y = 0; y < height; y++) {
		for (int x = 0; x < width; x++) {
			if (At(x, y).a < alpha)
				continue;
			left = std::min(left, x);
			right = std::max(right, x);
			top = std::min(top, y);
			bottom = y;
		}
	}
	return right < 0 ? Area() : Area{left, top, right - left + 1, bottom - top + 1};
}

namespace {

// How much of which source pixels goes into one new pixel, along one axis.
struct Share {
	// The weights belong to this source pixel and those directly after it, and add up to 1.
	int first = 0;
	std::vector<float> weights;
};

// Shrinking weighs source pixels by how much of them is covered: from 5 to 2 the step is 2.5, and
// the first new pixel takes 0.4, 0.4 and 0.2 of pixels 0, 1 and 2. Enlarging blends the two
// nearest: from 2 to 4, new pixel 1 takes 0.75 and 0.25. Equal sizes give single weights of 1, a
// plain copy.
std::vector<Share> Shares(int from, int to) {
	std::vector<Share> shares(static_cast<size_t>(to));
	const double step = double(from) / to;
	for (int i = 0; i < to; i++) {
		Share& share = shares[size_t(i)];
		if (step >= 1) {
			const double start = i * step;
			// Rounding in the step could otherwise carry the end past the last source pixel.
			const double end = std::min(start + step, double(from));
			share.first = int(start);
			for (int source = share.first; source < end; source++)
				share.weights.push_back(float((std::min(end, source + 1.0) - std::max(start, double(source))) / step));
		} else {
			// Clamping keeps the outer new pixels on the edge pixel. At the last one `second` is
			// then 0 and gets no weight, which would belong to a pixel outside.
			const double centre = std::clamp((i + 0.5) * step - 0.5, 0.0, from - 1.0);
			share.first = int(centre);
			const auto second = float(centre - share.first);
			share.weights.push_back(1 - second);
			if (second > 0)
				share.weights.push_back(second);
		}
	}
	return shares;
}

} // namespace

// Works on one axis after the other: the rows that a new row covers are summed at full source
// width, then that line is gathered into the new columns. This costs far less than visiting the
// whole covered rectangle for each new pixel.
Image Image::Scaled(int newWidth, int newHeight) const {
	Image result(newWidth, newHeight);
	if (Empty() || result.Empty())
		return result;
	const std::vector<Share> columns = Shares(width, newWidth);
	const std::vector<Share> rows = Shares(height, newHeight);

	// Colours count by their alpha, or the transparent surroundings would darken the edges.
	using Sum = std::array<float, 4>;
	std::vector<Sum> line(static_cast<size_t>(width));
	for (int y = 0; y < newHeight; y++) {
		std::fill(line.begin(), line.end(), Sum{});
		for (size_t i = 0; i < rows[size_t(y)].weights.size(); i++) {
			const Pixel* source = Row(rows[size_t(y)].first + int(i));
			const float weight = rows[size_t(y)].weights[i];
			for (int x = 0; x < width; x++) {
				const float alpha = weight * float(source[x].a);
				Sum& sum = line[size_t(x)];
				sum[0] += alpha * float(source[x].r);
				sum[1] += alpha * float(source[x].g);
				sum[2] += alpha * float(source[x].b);
				sum[3] += alpha;
			}
		}
		Pixel* target = result.Row(y);
		for (int x = 0; x < newWidth; x++) {
			const Share& share = columns[size_t(x)];
			Sum sum{};
			for (size_t i = 0; i < share.weights.size(); i++)
				for (size_t part = 0; part < 4; part++)
					sum[part] += share.weights[i] * line[size_t(share.first) + i][part];
			// Below half a step the pixel keeps the zeros that it was made with.
			if (sum[3] >= 0.5f)
				target[x] = {Byte(sum[0] / sum[3]), Byte(sum[1] / sum[3]), Byte(sum[2] / sum[3]), Byte(sum[3])};
		}
	}
	return result;
}

// Each new pixel draws on four by four source pixels around its place, weighed by distance along
// both axes.
Image Image::Grown(int newWidth, int newHeight) const {
	Image result(newWidth, newHeight);
	if (Empty() || result.Empty())
		return result;
	// The curve is 1 at distance 0, 0 at 1 and 2, and slightly negative between those two, which
	// keeps edges crisp. Halfway between two pixels the weights are -0.0625, 0.5625, 0.5625 and
	// -0.0625, together 1.
	const auto weight = [](float away) {
		away = std::abs(away);
		return away < 1   ? (1.5f * away - 2.5f) * away * away + 1
		       : away < 2 ? ((-0.5f * away + 2.5f) * away - 4) * away + 2
		                  : 0.0f;
	};
	for (int y = 0; y < newHeight; y++) {
		// Centres map to centres: at double height, new rows 0 and 1 lie at -0.25 and 0.25 of the
		// source.
		const float down = (float(y) + 0.5f) * float(height) / float(newHeight) - 0.5f;
		for (int x = 0; x < newWidth; x++) {
			const float across = (float(x) + 0.5f) * float(width) / float(newWidth) - 0.5f;
			float sum[4] = {};
			for (int row = int(std::floor(down)) - 1; row <= int(std::floor(down)) + 2; row++) {
				for (int column = int(std::floor(across)) - 1; column <= int(std::floor(across)) + 2; column++) {
					// Beyond the edge the outermost pixels are repeated, so the rim does not fade
					// out.
					const Pixel& pixel = At(std::clamp(column, 0, width - 1), std::clamp(row, 0, height - 1));
					const float share =
					    weight(down - float(row)) * weight(across - float(column)) * float(pixel.a) / 255;
					sum[0] += share * float(pixel.r);
					sum[1] += share * float(pixel.g);
					sum[2] += share * float(pixel.b);
					sum[3] += share;
				}
			}
			// The negative weights can bring the summed alpha near or below zero, where a division
			// would throw the colours far off.
			if (sum[3] <= 0.01f)
				continue;
			result.At(x, y) = {Byte(sum[0] / sum[3]), Byte(sum[1] / sum[3]), Byte(sum[2] / sum[3]), Byte(sum[3] * 255)};
		}
	}
	return result;
}

// Floods inwards from all four edges through pixels whose brightest channel is below `dark`. Dark
// parts enclosed by brighter ones are not reached and stay as they are.
Image Image::Lifted(int dark) const {
	constexpr int black = 24; // and darker
	Image result = *this;
	const auto light = [&](int x, int y) { return int(std::max({At(x, y).r, At(x, y).g, At(x, y).b})); };
	std::vector<bool> seen(pixels.size());
	std::vector<std::pair<int, int>> open;
	const auto visit = [&](int x, int y) {
		if (x < 0 || y < 0 || x >= width || y >= height || seen[size_t(y) * size_t(width) + size_t(x)])
			return;
		// Marked before the test of brightness, so a pixel enters the list at most once and bright
		// ones are not measured again.
		seen[size_t(y) * size_t(width) + size_t(x)] = true;
		if (light(x, y) < dark)
			open.emplace_back(x, y);
	};
	for (int x = 0; x < width; x++) {
		visit(x, 0);
		visit(x, height - 1);
	}
	for (int y = 0; y < height; y++) {
		visit(0, y);
		visit(width - 1, y);
	}
	while (!open.empty()) {
		const auto [x, y] = open.back();
		open.pop_back();
		// Brightness is read from the untouched source, not from `result`. With `dark` at 64, a
		// brightness of 44 gives 0.5, and 24 or less gives 0.
		const float share = std::clamp(float(light(x, y) - black) / float(std::max(dark - black, 1)), 0.0f, 1.0f);
		// Takes the black out of the colour: at a share of 0.5, a channel of 44 becomes 88 with
		// alpha 128, which over black looks like 44 again. The lower bound keeps almost black
		// pixels from being brightened more than about 3.3 times.
		const float covered = std::max(share, 0.3f);
		Pixel& pixel = result.At(x, y);
		pixel = {Byte(float(pixel.r) / covered), Byte(float(pixel.g) / covered), Byte(float(pixel.b) / covered),
		         Byte(255 * share)};
		if (pixel.a == 0)
			pixel = {};
		for (const auto& [dx, dy] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}})
			visit(x + dx, y + dy);
	}
	return result;
}

// The tighter side decides and the proportions stay: 200 by 100 into 50 by 50 gives 50 by 25.
// Small images are enlarged too, and a very thin one keeps at least one pixel.
Image Image::FitInto(int maxWidth, int maxHeight) const {
	if (Empty())
		return {};
	const float factor = std::min(float(maxWidth) / float(width), float(maxHeight) / float(height));
	return Scaled(std::max(1, int(std::lround(float(width) * factor))),
	              std::max(1, int(std::lround(float(height) * factor))));
}

// Adds no new colours, so hard edges stay hard. At the border the pixel itself stands in for the
// missing neighbour.
Image Image::Doubled() const {
	Image result(width * 2, height * 2);
	for (int y = 0; y < height; y++) {
		const Pixel* above = Row(std::max(y - 1, 0));
		const Pixel* here = Row(y);
		const Pixel* below = Row(std::min(y + 1, height - 1));
		Pixel* upper = result.Row(y * 2);
		Pixel* lower = result.Row(y * 2 + 1);
		for (int x = 0; x < width; x++) {
			const Pixel centre = here[x];
			const Pixel up = above[x];
			const Pixel down = below[x];
			const Pixel left = here[std::max(x - 1, 0)];
			const Pixel right = here[std::min(x + 1, width - 1)];
			// When opposite neighbours agree, the pixel belongs to a line or a flat part, and
			// rounding would eat into it. Otherwise each quarter looks at its own two sides: with
			// left and up both red, the upper left quarter turns red.
			const bool corners = up != down && left != right;
			upper[x * 2] = corners && left == up ? left : centre;
			upper[x * 2 + 1] = corners && up == right ? right : centre;
			lower[x * 2] = corners && left == down ? left : centre;
			lower[x * 2 + 1] = corners && down == right ? right : centre;
		}
	}
	return result;
}

// Goes to four times the size first and then shrinks by area: 10 by 10 at 2.5 becomes 40 by 40,
// then 25 by 25. Above a factor of 4 the last step has to enlarge, and blurs.
Image Image::Enlarged(float factor) const {
	return Doubled().Doubled().Scaled(std::max(1, int(std::lround(float(width) * factor))),
	                                  std::max(1, int(std::lround(float(height) * factor))));
}

// The result is larger by `thickness` on each side, so whoever places it has to move it up and
// left by as much.
Image Image::Outlined(int thickness, Color color) const {
	Image result = Padded(thickness);
	const Pixel line = ToPixel(color);
	// Soft shadows on the ground get no line.
	const auto solidity = [](uint8_t alpha) { return std::clamp((float(alpha) - 150) / 90, 0.0f, 1.0f); };
	struct Neighbour {
		int x, y;
		float share;
	};
	// Offsets that the line reaches, with a soft outer rim. For thickness 2, the offset 2, 0
	// counts fully, 2, 1 by 0.76 and 2, 2 by 0.17, which rounds the corners.
	std::vector<Neighbour> neighbours;
	for (int y = -thickness; y <= thickness; y++)
		for (int x = -thickness; x <= thickness; x++)
			if (const float reach = float(thickness) + 1 - std::hypot(float(x), float(y)); reach > 0 && (x || y))
				neighbours.push_back({x, y, std::min(reach, 1.0f)});
	// Alpha up to 150 counts as 0, 195 as a half, 240 and more as fully solid.
	std::vector<float> solid(size_t(result.width) * size_t(result.height));
	for (size_t i = 0; i < solid.size(); i++)
		solid[i] = solidity(result.pixels[i].a);
	std::vector<float> cover(solid.size());
	// The padding is transparent and needs no visit; leaving it out also keeps each neighbour
	// inside the buffer.
	for (int y = thickness; y < result.height - thickness; y++) {
		for (int x = thickness; x < result.width - thickness; x++) {
			const float strength = solid[size_t(y) * size_t(result.width) + size_t(x)];
			if (strength <= 0)
				continue;
			for (const Neighbour& next : neighbours) {
				float& there = cover[size_t(y + next.y) * size_t(result.width) + size_t(x + next.x)];
				// The strongest reach counts, not the sum, or soft rims would add up to a hard
				// line.
				there = std::max(there, strength * next.share);
			}
		}
	}
	for (size_t i = 0; i < cover.size(); i++) {
		Pixel& pixel = result.pixels[i];
		// The line lies beneath the picture: opaque pixels hide it, half transparent ones let it
		// through. Where both are present, `share` is the picture's part of the mixed colour.
		const float below = cover[i] * color.a;
		if (below <= 0 || pixel.a == 255)
			continue;
		const float own = float(pixel.a) / 255;
		const float whole = own + below * (1 - own);
		const float share = own / whole;
		pixel = {Byte(float(line.r) + (float(pixel.r) - float(line.r)) * share),
		         Byte(float(line.g) + (float(pixel.g) - float(line.g)) * share),
		         Byte(float(line.b) + (float(pixel.b) - float(line.b)) * share), Byte(whole * 255)};
	}
	return result;
}

// The alpha of each pixel is kept and multiplied, so soft edges stay soft.
Image Image::Silhouette(Color color) const {
	Image result = *this;
	const Pixel flat = ToPixel(color);
	for (Pixel& pixel : result.pixels)
		if (pixel.a)
			pixel = {flat.r, flat.g, flat.b, Byte(float(pixel.a) * color.a)};
	return result;
}

void Image::Tint(Color color) {
	for (Pixel& pixel : pixels)
		pixel = {Byte(float(pixel.r) * color.r), Byte(float(pixel.g) * color.g), Byte(float(pixel.b) * color.b),
		         Byte(float(pixel.a) * color.a)};
}

void Image::Grey(float share) {
	for (Pixel& pixel : pixels) {
		const float grey = Luminance(pixel);
		pixel = {Mix(pixel.r, grey, share), Mix(pixel.g, grey, share), Mix(pixel.b, grey, share), pixel.a};
	}
}

// Dark pixels run from black to the tone, light ones from the tone to white. For a tone of 0.6, a
// light of 0.25 gives 0.3 and 0.75 gives 0.8. Black stays black, which leaves transparent pixels
// at zero.
void Image::Dye(Color color) {
	if (color.a <= 0)
		return;
	for (Pixel& pixel : pixels) {
		const float light = Luminance(pixel) / 255;
		const auto part = [&](float tone) {
			return 255 * (light < 0.5f ? tone * light * 2 : tone + (1 - tone) * (light * 2 - 1));
		};
		pixel = {Mix(pixel.r, part(color.r), color.a), Mix(pixel.g, part(color.g), color.a),
		         Mix(pixel.b, part(color.b), color.a), pixel.a};
	}
}

// The parameter hides the member of the same name, so pixels are reached through At. With 0
// nothing changes, since the test below skips each pixel before it would divide.
void Image::Fade(int pixels, bool standing) {
	for (int y = 0; y < height; y++) {
		// For what stands, the full height replaces the distance to the top, so the lower edge
		// decides.
		const int down = std::min(standing ? height : y, height - 1 - y);
		for (int x = 0; x < width; x++) {
			const int across = std::min(x, width - 1 - x);
			if (across >= pixels && down >= pixels)
				continue;
			// Both distances count together, which makes the corners round.
			const float away = std::hypot(std::max(0.0f, 1 - float(across) / float(pixels)),
			                              std::max(0.0f, 1 - float(down) / float(pixels)));
			// Waves fixed to the place, between -2 and 2, so the same size always gets the same
			// mist. They move the exponent below between 0.4 and 2; a higher one makes the fade
			// start nearer to the edge.
			const float billow = std::sin(float(x) * 0.037f + 2 * std::sin(float(y) * 0.021f)) +
			                     std::sin(float(y) * 0.043f + 2 * std::sin(float(x) * 0.017f));
			const float share = 1 - std::pow(std::min(away, 1.0f), 1.2f + 0.4f * billow);
			Pixel& pixel = At(x, y);
			// The share is smoothed so that the fade starts and ends gently: 0 and 1 stay, a half
			// stays a half. The outermost pixels have a share of 0 and vanish.
			pixel.a = Byte(float(pixel.a) * share * share * (3 - 2 * share));
			if (pixel.a == 0)
				pixel = {};
		}
	}
}

void Image::Recede(float weaker, float edges) {
	Grey(weaker);
	for (int y = 0; y < height; y++) {
		// Runs from -1 at the top to 1 at the bottom. Squared, it spares the middle: with `edges`
		// at 0.4, halfway up the light is still 0.9, and at the very edge about 0.6.
		const float distance = (float(y) + 0.5f) / float(height) * 2 - 1;
		const float light = 1 - edges * distance * distance;
		for (int x = 0; x < width; x++) {
			Pixel& pixel = At(x, y);
			pixel = {Byte(float(pixel.r) * light), Byte(float(pixel.g) * light), Byte(float(pixel.b) * light), pixel.a};
		}
	}
}

// The colour's alpha plays no part; pixels keep their own.
void Image::Recolor(const std::vector<Pixel>& tones, Color color) {
	if (tones.empty())
		return;
	const auto mean = [](const Pixel& tone) { return float(tone.r + tone.g + tone.b) / 3; };
	const float middle = mean(tones.front());
	std::vector<Pixel> exchanged;
	for (const Pixel& tone : tones) {
		const float light = mean(tone);
		// How near the tone is to the middle one, seen from black or from white. With a middle of
		// 105, a tone of 180 gives 75 / 150, a half, so a channel of 0 in the new colour becomes
		// 128, halfway to white.
		const float share = light <= middle ? light / middle : (255 - light) / (255 - middle);
		const float end = light <= middle ? 0.0f : 255.0f;
		const auto part = [&](float value) { return Byte(end + (value * 255 - end) * share); };
		exchanged.push_back({part(color.r), part(color.g), part(color.b), 255});
	}
	for (Pixel& pixel : pixels) {
		// All tones are far from green; this spares the search for most pixels.
		if (pixel.a == 0 || pixel.g >= pixel.r)
			continue;
		// Just exact matches are exchanged, so this has to run before scaling or anything else
		// that blends colours.
		for (size_t i = 0; i < tones.size(); i++) {
			if (pixel.r == tones[i].r && pixel.g == tones[i].g && pixel.b == tones[i].b) {
				pixel = {exchanged[i].r, exchanged[i].g, exchanged[i].b, pixel.a};
				break;
			}
		}
	}
}

// What sticks out is cut off: with x at -3 the source starts at its column 3, which lands in
// column 0.
void Image::Draw(const Image& other, int x, int y, float alpha) {
	for (int row = std::max(0, -y); row < std::min(other.height, height - y); row++) {
		const Pixel* source = other.Row(row);
		Pixel* target = Row(y + row) + x;
		for (int column = std::max(0, -x); column < std::min(other.width, width - x); column++) {
			const float own = float(source[column].a) / 255 * alpha;
			if (own <= 0)
				continue;
			Pixel& pixel = target[column];
			// Over a transparent pixel `share` is 1, so the source colour arrives pure and the
			// black beneath does not mix in. Over an opaque one, a source at half alpha gives a
			// whole of 1 and a share of a half.
			const float whole = own + float(pixel.a) / 255 * (1 - own);
			const float share = own / whole;
			pixel = {Mix(pixel.r, source[column].r, share), Mix(pixel.g, source[column].g, share),
			         Mix(pixel.b, source[column].b, share), Byte(whole * 255)};
		}
	}
}

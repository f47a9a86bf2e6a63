#pragma once

#include "engine/math.h"

#include <cstdint>
#include <string>
#include <vector>

struct Pixel {
	uint8_t r = 0;
	uint8_t g = 0;
	uint8_t b = 0;
	uint8_t a = 0;

	bool operator==(const Pixel&) const = default;
};

Pixel ToPixel(Color color);

// Whole pixels, from the top left.
struct Area {
	int x = 0;
	int y = 0;
	int width = 0;
	int height = 0;

	int Right() const { return x + width; }
	int Bottom() const { return y + height; }
	bool Empty() const { return width <= 0 || height <= 0; }
	Area Common(Area other) const; // what lies in both
	Area Around(Area other) const; // the smallest one that holds both
	bool operator==(const Area&) const = default;
};

// A picture in memory, with everything that is done to art before it is shown: once when loading, never while drawing.
// Colours are not multiplied with their alpha; a fully transparent pixel is always 0, 0, 0, 0.
class Image {
public:
	Image() = default;
	Image(int width, int height, Pixel fill = {});
	// An empty image when the file is missing or no picture.
	static Image Load(const std::string& path);
	bool SavePng(const std::string& path) const;

	int Width() const { return width; }
	int Height() const { return height; }
	bool Empty() const { return pixels.empty(); }
	Pixel* Row(int y) { return pixels.data() + size_t(y) * size_t(width); }
	const Pixel* Row(int y) const { return pixels.data() + size_t(y) * size_t(width); }
	Pixel& At(int x, int y) { return Row(y)[x]; }
	const Pixel& At(int x, int y) const { return Row(y)[x]; }
	bool operator==(const Image&) const = default;

	Image Crop(Area area) const; // what lies outside is transparent
	Image Padded(int border) const;
	Image Mirrored() const;
	// With so many more rows below, as if it lay over water.
	Image Reflected(int below) const;
	// Turned counter-clockwise about its middle, on a square that holds every turn.
	Image Turned(float degrees) const;
	// Painted pictures enlarged along a curve through their pixels: no steps, and clearer than a mean of neighbours.
	Image Grown(int newWidth, int newHeight) const;
	// Without the black that it was painted on: what reaches the edge in the dark becomes transparent.
	Image Lifted(int dark) const;
	// With corners cut to a quarter of a circle.
	Image Rounded(float radius) const;
	// The upper part a little lower, as when a figure breathes out.
	Image Sunk(int pixels) const;
	// The smallest area that holds all pixels with at least this alpha.
	Area Solid(int alpha = 24) const;

	// Each new pixel is the mean of the area that it covers; enlarging blends neighbours.
	Image Scaled(int newWidth, int newHeight) const;
	Image FitInto(int maxWidth, int maxHeight) const;
	// Twice as large with round edges: a corner takes the colour of its neighbours when both agree.
	Image Doubled() const;
	// Pixel art enlarged by up to four without coarse steps and without blur.
	Image Enlarged(float factor) const;

	// A line round everything solid.
	Image Outlined(int thickness, Color color) const;
	// The shape alone, in one colour.
	Image Silhouette(Color color) const;

	void Tint(Color color); // multiplies
	void Grey(float share);
	// Takes the tone of a colour and keeps what is light and dark, as strongly as the colour's alpha says.
	void Dye(Color color);
	// Fades out towards its edges over so many pixels, unevenly like mist. What stands up keeps its upper edge.
	void Fade(int pixels, bool standing = false);
	// Weaker colours and a darker top and bottom keep a landscape behind what happens in front of it. The sides stay as
	// they are, since landscapes stand side by side.
	void Recede(float weaker, float edges);
	// Exchanges a range of tones for another colour: the first is the middle one, darker ones lead from black to the
	// colour, lighter ones on to white.
	void Recolor(const std::vector<Pixel>& tones, Color color);

	void Draw(const Image& other, int x, int y, float alpha = 1);

private:
	int width = 0;
	int height = 0;
	std::vector<Pixel> pixels;
};

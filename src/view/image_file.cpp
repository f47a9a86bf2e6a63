/*
 * Reads picture files into an Image and writes one as PNG, through SDL surfaces that are freed on
 * each way out. Loading converts to the byte order of Pixel, and a failure gives an empty image.
 */
#include "view/image.h"

#include <SDL2/SDL_image.h>
#include <cstring>
#include <memory>

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Image Image::Load(const std::string& path) {
	// Once for all threads: loading does it too, but not safely.
	static const int kinds = IMG_Init(IMG_INIT_JPG | IMG_INIT_PNG);
	if (kinds == 0)
		return {};
	const Surface file(IMG_Load(path.c_str()), SDL_FreeSurface);
	if (!file)
		return {};
	const Surface plain(SDL_ConvertSurfaceFormat(file.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
	if (!plain)
		return {};
	Image image(plain->w, plain->h);
	// Row by row, since a surface may pad its rows beyond the width.
	for (int y = 0; y < image.Height(); y++)
		std::memcpy(image.Row(y), static_cast<const uint8_t*>(plain->pixels) + size_t(y) * size_t(plain->pitch),
		            size_t(image.Width()) * sizeof(Pixel));
	// Files may keep colours under zero alpha; they are cleared to hold the rule of the class.
	for (int y = 0; y < image.Height(); y++)
		for (int x = 0; x < image.Width(); x++)
			if (image.At(x, y).a == 0)
				image.At(x, y) = {};
	return image;
}

bool Image::SavePng(const std::string& path) const {
	// The surface borrows the pixels instead of copying them.
	const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(pixels.data()), width, height, 32,
	                                                         width * int(sizeof(Pixel)), SDL_PIXELFORMAT_RGBA32),
	                      SDL_FreeSurface);
	return surface && IMG_SavePNG(surface.get(), path.c_str()) == 0;
}

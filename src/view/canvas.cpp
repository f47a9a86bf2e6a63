#include "view/canvas.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>

constexpr int pageSize = 1024;
// The format that SDL's own renderer blends without converting.
constexpr uint32_t pixelFormat = SDL_PIXELFORMAT_ARGB8888;

Canvas::Canvas(SDL_Window* window) {
	renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
	if (!renderer)
		renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
	if (!renderer)
		throw std::runtime_error(std::string("The window cannot be drawn on: ") + SDL_GetError());
	SDL_RendererInfo info{};
	SDL_GetRendererInfo(renderer, &info);
	largest = info.flags & SDL_RENDERER_ACCELERATED ? info.max_texture_width : 0;
	SDL_GetRendererOutputSize(renderer, &width, &height);
}

Canvas::Canvas(int width, int height) : width(width), height(height) {
	memory = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888);
	renderer = memory ? SDL_CreateSoftwareRenderer(memory) : nullptr;
	if (!renderer)
		throw std::runtime_error(std::string("No memory to draw in: ") + SDL_GetError());
}

Canvas::~Canvas() {
	alive.reset();
	SDL_DestroyRenderer(renderer);
	SDL_FreeSurface(memory);
}

void Canvas::Resize(int newWidth, int newHeight) {
	width = newWidth;
	height = newHeight;
}

std::shared_ptr<SDL_Texture> Canvas::MakeTexture(int textureWidth, int textureHeight) {
	SDL_Texture* texture =
	    SDL_CreateTexture(renderer, pixelFormat, SDL_TEXTUREACCESS_STATIC, textureWidth, textureHeight);
	if (!texture)
		return nullptr;
	SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
	SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
	// The renderer takes all textures with it, and the game may keep its pictures a little longer.
	return {texture, [canvas = std::weak_ptr(alive)](SDL_Texture* one) {
		        if (!canvas.expired())
			        SDL_DestroyTexture(one);
	        }};
}

static void Write(SDL_Texture* texture, const Image& image, int x, int y) {
	std::vector<uint32_t> pixels;
	pixels.reserve(size_t(image.Width()) * size_t(image.Height()));
	for (int row = 0; row < image.Height(); row++)
		for (const Pixel* pixel = image.Row(row); pixel < image.Row(row) + image.Width(); pixel++)
			pixels.push_back(uint32_t(pixel->a) << 24 | uint32_t(pixel->r) << 16 | uint32_t(pixel->g) << 8 | pixel->b);
	const SDL_Rect area{x, y, image.Width(), image.Height()};
	SDL_UpdateTexture(texture, &area, pixels.data(), image.Width() * 4);
}

Picture Canvas::Upload(const Image& image) {
	if (image.Empty() || (largest > 0 && std::max(image.Width(), image.Height()) > largest))
		return {};
	Picture picture{MakeTexture(image.Width(), image.Height()), {0, 0, image.Width(), image.Height()}};
	if (picture)
		Write(picture.texture.get(), image, 0, 0);
	return picture;
}

Picture Canvas::UploadSmall(const Image& image) {
	if (image.Width() > pageSize / 4 || image.Height() > pageSize / 4)
		return Upload(image);
	if (image.Empty())
		return {};
	// A transparent pixel between neighbours keeps them apart when one is drawn in another size.
	const int needWidth = image.Width() + 1;
	const int needHeight = image.Height() + 1;
	if (page.x + needWidth > pageSize) {
		page.x = 0;
		page.y += page.rowHeight;
		page.rowHeight = 0;
	}
	if (!page.texture || page.y + needHeight > pageSize) {
		page = {MakeTexture(pageSize, pageSize)};
		if (!page.texture)
			return {};
		Write(page.texture.get(), Image(pageSize, pageSize), 0, 0);
	}
	Write(page.texture.get(), image, page.x, page.y);
	Picture picture{page.texture, {page.x, page.y, image.Width(), image.Height()}};
	page.x += needWidth;
	page.rowHeight = std::max(page.rowHeight, needHeight);
	return picture;
}

static SDL_Rect ToRect(Area area) {
	return {area.x, area.y, area.width, area.height};
}

void Canvas::SetZoom(float factor, float x, float y) {
	zoom = factor;
	zoomX = x;
	zoomY = y;
}

void Canvas::SetTurn(float degrees, float x, float y) {
	turn = degrees;
	turnX = x;
	turnY = y;
}

Area Canvas::Zoomed(Area area) const {
	if (zoom == 1)
		return area;
	// Both edges are rounded by themselves, so that neighbours stay neighbours.
	const auto along = [&](int place, float middle) {
		return int(std::lround(middle + (float(place) - middle) * zoom));
	};
	const int left = along(area.x, zoomX), top = along(area.y, zoomY);
	return {left, top, along(area.x + area.width, zoomX) - left, along(area.y + area.height, zoomY) - top};
}

void Canvas::Clear(Color color) {
	const Pixel pixel = ToPixel(color);
	SDL_SetRenderDrawColor(renderer, pixel.r, pixel.g, pixel.b, 255);
	SDL_RenderClear(renderer);
	calls = 0;
	lastCall.reset();
}

void Canvas::Count(SDL_Texture* texture, bool adds) {
	const std::pair call(texture, adds);
	if (std::exchange(lastCall, call) != call)
		calls++;
}

void Canvas::Put(const Picture& picture, Area target, Color tint, bool adds) {
	if (!picture || tint.a <= 0)
		return;
	const Pixel pixel = ToPixel(tint);
	SDL_Texture* texture = picture.texture.get();
	SDL_SetTextureColorMod(texture, pixel.r, pixel.g, pixel.b);
	SDL_SetTextureAlphaMod(texture, pixel.a);
	SDL_SetTextureBlendMode(texture, adds ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
	Count(texture, adds);
	const SDL_Rect source = ToRect(picture.area);
	const SDL_Rect place = ToRect(Zoomed(target));
	if (turn == 0) {
		SDL_RenderCopy(renderer, texture, &source, &place);
		return;
	}
	const SDL_Point middle{int(std::lround(turnX)) - place.x, int(std::lround(turnY)) - place.y};
	SDL_RenderCopyEx(renderer, texture, &source, &place, double(turn), &middle, SDL_FLIP_NONE);
}

void Canvas::Draw(const Picture& picture, int x, int y) {
	Put(picture, {x, y, picture.area.width, picture.area.height}, {}, false);
}

void Canvas::Draw(const Picture& picture, int x, int y, Color tint) {
	Put(picture, {x, y, picture.area.width, picture.area.height}, tint, false);
}

void Canvas::Draw(const Picture& picture, Area target, Color tint) {
	Put(picture, target, tint, false);
}

void Canvas::Add(const Picture& picture, int x, int y, Color tint) {
	Put(picture, {x, y, picture.area.width, picture.area.height}, tint, true);
}

void Canvas::Add(const Picture& picture, Area target, Color tint) {
	Put(picture, target, tint, true);
}

void Canvas::Fill(Area area, Color color) {
	if (color.a <= 0)
		return;
	const Pixel pixel = ToPixel(color);
	SDL_SetRenderDrawBlendMode(renderer, pixel.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
	SDL_SetRenderDrawColor(renderer, pixel.r, pixel.g, pixel.b, pixel.a);
	Count(nullptr);
	const SDL_Rect rect = ToRect(Zoomed(area));
	SDL_RenderFillRect(renderer, &rect);
}

static SDL_Vertex ToVertex(float x, float y, Color color) {
	const Pixel pixel = ToPixel(color);
	return {{x, y}, {pixel.r, pixel.g, pixel.b, pixel.a}, {0, 0}};
}

void Canvas::DrawRound(const Picture& picture, Area target, Color tint, float share) {
	if (!picture || share <= 0)
		return;
	if (share >= 1) {
		Put(picture, target, tint, false);
		return;
	}
	int textureWidth = 0, textureHeight = 0;
	SDL_QueryTexture(picture.texture.get(), nullptr, nullptr, &textureWidth, &textureHeight);
	const Area place = Zoomed(target);
	// Round the edge of the box from its top, in eighths, with the last one cut where the share ends.
	constexpr float turn = 6.28318530718f;
	std::vector<SDL_Vertex> vertices;
	const auto add = [&](float x, float y) { // from the middle, -0.5 to 0.5
		SDL_Vertex vertex = ToVertex(float(place.x) + (x + 0.5f) * float(place.width),
		                             float(place.y) + (y + 0.5f) * float(place.height), tint);
		vertex.tex_coord = {(float(picture.area.x) + (x + 0.5f) * float(picture.area.width)) / float(textureWidth),
		                    (float(picture.area.y) + (y + 0.5f) * float(picture.area.height)) / float(textureHeight)};
		vertices.push_back(vertex);
	};
	const auto edge = [&](float angle) {
		const float x = std::sin(angle), y = -std::cos(angle);
		const float reach = 0.5f / std::max(std::abs(x), std::abs(y));
		add(x * reach, y * reach);
	};
	for (float from = 0; from < share; from += 0.125f) {
		add(0, 0);
		edge(from * turn);
		edge(std::min(from + 0.125f, share) * turn);
	}
	SDL_SetTextureBlendMode(picture.texture.get(), SDL_BLENDMODE_BLEND);
	SDL_SetTextureColorMod(picture.texture.get(), 255, 255, 255);
	SDL_SetTextureAlphaMod(picture.texture.get(), 255);
	Count(picture.texture.get());
	SDL_RenderGeometry(renderer, picture.texture.get(), vertices.data(), int(vertices.size()), nullptr, 0);
}

void Canvas::FillTriangles(const std::vector<Corner>& corners) {
	std::vector<SDL_Vertex> vertices;
	vertices.reserve(corners.size());
	for (const Corner& corner : corners)
		vertices.push_back(
		    ToVertex(zoomX + (corner.x - zoomX) * zoom, zoomY + (corner.y - zoomY) * zoom, corner.color));
	SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
	Count(nullptr);
	SDL_RenderGeometry(renderer, nullptr, vertices.data(), int(vertices.size()), nullptr, 0);
}

Area Canvas::Clip() const {
	return clips.empty() ? Area{0, 0, width, height} : clips.back();
}

Area Canvas::Cut(Area area) const {
	const Area outer = Clip();
	const int left = std::max(area.x, outer.x);
	const int top = std::max(area.y, outer.y);
	return {left, top, std::max(std::min(area.x + area.width, outer.x + outer.width) - left, 0),
	        std::max(std::min(area.y + area.height, outer.y + outer.height) - top, 0)};
}

void Canvas::PushClip(Area area) {
	clips.push_back(Cut(Zoomed(area)));
	ApplyClip();
}

void Canvas::PopClip() {
	clips.pop_back();
	ApplyClip();
}

void Canvas::ApplyClip() {
	lastCall.reset();
	const SDL_Rect rect = ToRect(Clip());
	SDL_RenderSetClipRect(renderer, clips.empty() ? nullptr : &rect);
}

void Canvas::Present() {
	SDL_RenderPresent(renderer);
}

Image Canvas::Read(Area area) {
	Image image(area.width, area.height);
	const SDL_Rect rect = ToRect(area);
	SDL_RenderReadPixels(renderer, &rect, SDL_PIXELFORMAT_RGBA32, image.Row(0), area.width * int(sizeof(Pixel)));
	for (int y = 0; y < area.height; y++)
		for (int x = 0; x < area.width; x++)
			image.At(x, y).a = 255;
	return image;
}

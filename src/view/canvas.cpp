#include "view/canvas.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <bit>
#include <cmath>
#include <stdexcept>

constexpr int pageSize = 1024;
constexpr int tileSize = 32;
// The format that SDL's own renderer blends without converting.
constexpr uint32_t pixelFormat = SDL_PIXELFORMAT_ARGB8888;

// Without a graphics card its library can stand in for it, which keeps all processors busy.
static bool IsCardMissing() {
	if (!SDL_GL_GetCurrentContext())
		return false;
	constexpr unsigned rendererName = 0x1F01;
	const auto get = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
	const char* const text = get ? get(rendererName) : nullptr;
	const std::string_view name = text ? text : "";
	return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos ||
	       name.find("Software") != name.npos || name.find("SwiftShader") != name.npos;
}

struct Canvas::Command {
	std::shared_ptr<SDL_Texture> texture;
	Area place;
	Area clip;
	Pixel color;
	Area source{};
	bool adds = false;
	float turn = 0;
	SDL_Point middle{};
	std::vector<SDL_Vertex> corners{};

	bool IsStretched() const {
		return !corners.empty() || (texture && (source.width != place.width || source.height != place.height));
	}
	uint64_t Print() const;
};

Canvas::Canvas(SDL_Window* window) {
	renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
	if (renderer && IsCardMissing()) {
		SDL_DestroyRenderer(renderer);
		renderer = nullptr;
		SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
	}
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
	static uintptr_t last = 0; // an address can come again
	SDL_SetTextureUserData(texture, reinterpret_cast<void*>(++last));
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

Picture Canvas::UploadSmall(const Image& image, Kind kind) {
	if (image.Width() > pageSize / 4 || image.Height() > pageSize / 4)
		return Upload(image);
	if (image.Empty())
		return {};
	Page& page = pages[size_t(kind)];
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
	commands.clear();
	begun = false;
	Ask(nullptr, {0, 0, width, height}, {pixel.r, pixel.g, pixel.b, 255});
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
	Count(picture.texture.get(), adds);
	Command& command = Ask(picture.texture, Zoomed(target), ToPixel(tint));
	command.source = picture.area;
	command.adds = adds;
	command.turn = turn;
	if (turn != 0)
		command.middle = {int(std::lround(turnX)) - command.place.x, int(std::lround(turnY)) - command.place.y};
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
	Count(nullptr);
	Ask(nullptr, Zoomed(area), ToPixel(color));
}

static SDL_Vertex ToVertex(float x, float y, Color color) {
	const Pixel pixel = ToPixel(color);
	return {{x, y}, {pixel.r, pixel.g, pixel.b, pixel.a}, {0, 0}};
}

static Area BoundsOf(const std::vector<SDL_Vertex>& vertices) {
	float left = 1e6f, top = 1e6f, right = -1e6f, bottom = -1e6f;
	for (const SDL_Vertex& vertex : vertices) {
		left = std::min(left, vertex.position.x);
		right = std::max(right, vertex.position.x);
		top = std::min(top, vertex.position.y);
		bottom = std::max(bottom, vertex.position.y);
	}
	const int x = int(std::floor(left)) - 1, y = int(std::floor(top)) - 1;
	return {x, y, std::max(0, int(std::ceil(right)) + 1 - x), std::max(0, int(std::ceil(bottom)) + 1 - y)};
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
	Count(picture.texture.get());
	Ask(picture.texture, BoundsOf(vertices), {255, 255, 255, 255}).corners = std::move(vertices);
}

void Canvas::FillTriangles(const std::vector<Corner>& corners) {
	std::vector<SDL_Vertex> vertices;
	vertices.reserve(corners.size());
	for (const Corner& corner : corners)
		vertices.push_back(
		    ToVertex(zoomX + (corner.x - zoomX) * zoom, zoomY + (corner.y - zoomY) * zoom, corner.color));
	Count(nullptr);
	const Area bounds = BoundsOf(vertices);
	Ask(nullptr, bounds, {255, 255, 255, 255}).corners = std::move(vertices);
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
	lastCall.reset();
}

void Canvas::PopClip() {
	clips.pop_back();
	lastCall.reset();
}

// -- drawing

static Area Common(Area a, Area b) {
	const int left = std::max(a.x, b.x), top = std::max(a.y, b.y);
	return {left, top, std::max(std::min(a.x + a.width, b.x + b.width) - left, 0),
	        std::max(std::min(a.y + a.height, b.y + b.height) - top, 0)};
}

static Area Around(Area a, Area b) {
	const int left = std::min(a.x, b.x), top = std::min(a.y, b.y);
	return {left, top, std::max(a.x + a.width, b.x + b.width) - left, std::max(a.y + a.height, b.y + b.height) - top};
}

static uint64_t Mix(uint64_t print, uint64_t value) {
	print = (print ^ value) * 0x9E3779B97F4A7C15u;
	return print ^ print >> 32;
}

static uint64_t Mix(uint64_t print, Area area) {
	print = Mix(print, uint64_t(uint32_t(area.x)) << 32 | uint32_t(area.y));
	return Mix(print, uint64_t(uint32_t(area.width)) << 32 | uint32_t(area.height));
}

uint64_t Canvas::Command::Print() const {
	uint64_t print = texture ? reinterpret_cast<uintptr_t>(SDL_GetTextureUserData(texture.get())) : 0;
	print = Mix(Mix(Mix(print * 2 + adds, place), clip), source);
	print = Mix(print, uint64_t(std::bit_cast<uint32_t>(color)) << 32 | std::bit_cast<uint32_t>(turn));
	if (turn != 0)
		print = Mix(print, uint64_t(uint32_t(middle.x)) << 32 | uint32_t(middle.y));
	for (const SDL_Vertex& corner : corners) {
		print = Mix(print, std::bit_cast<uint64_t>(corner.position));
		print = Mix(print, std::bit_cast<uint64_t>(corner.tex_coord));
		print = Mix(print, std::bit_cast<uint32_t>(corner.color));
	}
	return print;
}

Canvas::Command& Canvas::Ask(std::shared_ptr<SDL_Texture> texture, Area place, Pixel color) {
	return commands.emplace_back(Command{std::move(texture), place, Clip(), color});
}

// Where the picture differs from the last one: regions that do not touch each other.
std::vector<Area> Canvas::FindChanges() {
	// A card draws a whole picture, or none.
	const int tile = largest > 0 ? std::max(width, height) : tileSize;
	const int columns = (width + tile - 1) / tile, rows = (height + tile - 1) / tile;
	prints.assign(size_t(columns) * size_t(rows), uint64_t(width));
	for (const Command& command : commands) {
		// What is turned stays within a circle.
		Area bounds = command.place;
		if (command.turn != 0) {
			const int wide = std::max(std::abs(command.middle.x), std::abs(bounds.width - command.middle.x));
			const int high = std::max(std::abs(command.middle.y), std::abs(bounds.height - command.middle.y));
			const int reach = int(std::hypot(wide, high)) + 2;
			bounds = {bounds.x + command.middle.x - reach, bounds.y + command.middle.y - reach, 2 * reach, 2 * reach};
		}
		const Area seen = Common(Common(bounds, command.clip), {0, 0, width, height});
		if (seen.Empty())
			continue;
		const uint64_t print = command.Print();
		for (int row = seen.y / tile; row <= (seen.y + seen.height - 1) / tile; row++)
			for (int column = seen.x / tile; column <= (seen.x + seen.width - 1) / tile; column++) {
				uint64_t& one = prints[size_t(row * columns + column)];
				one = Mix(one, print);
			}
	}
	std::swap(prints, lastPrints);
	if (prints.size() != lastPrints.size())
		return {{0, 0, width, height}};

	std::vector<Area> regions;
	const auto add = [&](Area region) {
		for (size_t i = 0; i < regions.size();)
			if (Common(regions[i], {region.x - 1, region.y - 1, region.width + 2, region.height + 2}).Empty()) {
				i++;
			} else {
				region = Around(regions[i], region);
				regions[i] = regions.back();
				regions.pop_back();
				i = 0;
			}
		regions.push_back(region);
	};
	for (int row = 0; row < rows; row++)
		for (int column = 0; column < columns; column++)
			if (const size_t place = size_t(row * columns + column); prints[place] != lastPrints[place])
				add(Common({column * tile, row * tile, tile, tile}, {0, 0, width, height}));
	// A picture that is cut is stretched another way.
	for (bool grown = true; grown;) {
		grown = false;
		for (const Command& command : commands) {
			if (!command.IsStretched())
				continue;
			const Area seen = Common(Common(command.place, command.clip), {0, 0, width, height});
			for (const Area& region : regions)
				if (const Area part = Common(region, seen); !part.Empty() && part != seen) {
					add(seen);
					grown = true;
					break;
				}
		}
	}
	return regions;
}

void Canvas::DrawNow(const Command& command) {
	const Pixel color = command.color;
	SDL_Texture* const texture = command.texture.get();
	if (texture) {
		SDL_SetTextureColorMod(texture, color.r, color.g, color.b);
		SDL_SetTextureAlphaMod(texture, color.a);
		SDL_SetTextureBlendMode(texture, command.adds ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
	} else {
		const bool covers = command.corners.empty() && color.a == 255;
		SDL_SetRenderDrawBlendMode(renderer, covers ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
		SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, color.a);
	}
	const SDL_Rect source = ToRect(command.source), place = ToRect(command.place);
	if (!command.corners.empty())
		SDL_RenderGeometry(renderer, texture, command.corners.data(), int(command.corners.size()), nullptr, 0);
	else if (!texture)
		SDL_RenderFillRect(renderer, &place);
	else if (command.turn == 0)
		SDL_RenderCopy(renderer, texture, &source, &place);
	else
		SDL_RenderCopyEx(renderer, texture, &source, &place, double(command.turn), &command.middle, SDL_FLIP_NONE);
}

void Canvas::DrawWithin(Area region) {
	Area last{-1, -1, -1, -1};
	for (const Command& command : commands) {
		const Area clip = Common(command.clip, region);
		if (clip.Empty() || (command.turn == 0 && Common(command.place, clip).Empty()))
			continue;
		if (std::exchange(last, clip) != clip) {
			const SDL_Rect rect = ToRect(clip);
			SDL_RenderSetClipRect(renderer, &rect);
		}
		DrawNow(command);
	}
	SDL_RenderSetClipRect(renderer, nullptr);
}

void Canvas::Present() {
	if (begun)
		ForgetLast();
	const std::vector<Area> regions = begun ? std::vector<Area>{{0, 0, width, height}} : FindChanges();
	for (const Area& region : regions)
		DrawWithin(region);
	commands.clear();
	if (!regions.empty())
		SDL_RenderPresent(renderer);
}

Image Canvas::Read(Area area) {
	if (!commands.empty()) {
		DrawWithin({0, 0, width, height});
		commands.clear();
		begun = true;
	}
	Image image(area.width, area.height);
	const SDL_Rect rect = ToRect(area);
	SDL_RenderReadPixels(renderer, &rect, SDL_PIXELFORMAT_RGBA32, image.Row(0), area.width * int(sizeof(Pixel)));
	for (int y = 0; y < area.height; y++)
		for (int x = 0; x < area.width; x++)
			image.At(x, y).a = 255;
	return image;
}

/*
 * Records drawing calls as strokes and turns them into pixels only in `Present` or `Read`. Each
 * stroke takes the zoom and clip in force when it is recorded, so later changes of these do not
 * touch it. `Present` compares the strokes with those of the last picture, repeats them in order
 * within the regions that differ, and empties the list. Pictures are textures, or parts of shared
 * pages that live as long as a picture on them. A picture thus runs from `Clear` through the
 * drawing calls to `Present`.
 */
#include "view/canvas.h"

#include "view/shelves.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <malloc.h>
#include <stdexcept>

constexpr int pageSize = 1024;
constexpr int tileSize = 32;
// The format that SDL's own renderer blends without converting.
constexpr uint32_t pixelFormat = SDL_PIXELFORMAT_ARGB8888;

// Small pictures share theirs.
static bool HasOwnTexture(int width, int height) {
	// One long side is enough: 256 by 256 still shares a page, 257 by 10 does not.
	return width > pageSize / 4 || height > pageSize / 4;
}

// Without a graphics card its library can stand in for it, which keeps all processors busy.
static bool IsCardMissing() {
	// Without a current OpenGL context the renderer works through something else, and its name
	// cannot be asked for this way. The renderer is then kept.
	if (!SDL_GL_GetCurrentContext())
		return false;
	constexpr unsigned rendererName = 0x1F01;
	const auto get = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
	const char* const text = get ? get(rendererName) : nullptr;
	const std::string_view name = text ? text : "";
	return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos ||
	       name.find("Software") != name.npos || name.find("SwiftShader") != name.npos;
}

// A texture for small pictures.
struct Canvas::Page {
	// Kept alive by its places alone, as the canvas holds pages weakly: the texture goes with the
	// last picture on it.
	std::shared_ptr<SDL_Texture> texture;
	Shelves shelves{pageSize};
};

// Where one of them lies, as long as somebody keeps it.
struct Canvas::Place {
	Place(std::shared_ptr<Page> page, Area area) : page(std::move(page)), area(area) {}
	// The page is still there at this point, since members are released after the destructor's
	// body. A copy would give the same area back twice, hence none is allowed.
	~Place() { page->shelves.GiveBack(area); }
	Place(const Place&) = delete;

	const std::shared_ptr<Page> page;
	const Area area;
};

// Equal values give the same number.
template<class... Values>
static uint64_t PrintOf(const Values&... values) {
	// Hashes the raw bytes side by side, so it suits only plain values without padding or pointers
	// to their content. Different values may, rarely, share a number.
	std::array<char, (sizeof values + ...)> bytes;
	char* end = bytes.data();
	((end = std::copy_n(reinterpret_cast<const char*>(&values), sizeof values, end)), ...);
	return std::hash<std::string_view>()({bytes.data(), bytes.size()});
}

// Something to draw: a picture, or without one a plain area. With corners it is made of triangles.
struct Canvas::Stroke {
	Picture picture;
	Area place;
	Area clip;
	Pixel color;
	bool adds = false;
	float turn = 0;     // degrees
	SDL_Point middle{}; // of the turn, from the place
	// Three for each triangle, in canvas pixels and already zoomed. When there are any, `place`
	// serves only as their bounds.
	std::vector<SDL_Vertex> corners{};

	Area Bounds() const;
	uint64_t Print() const;
	// Then SDL takes other pixels for it where it is cut.
	bool IsStretched() const {
		return !corners.empty() ||
		       (picture && (picture.area.width != place.width || picture.area.height != place.height));
	}
	void Draw(SDL_Renderer* renderer) const;
};

// Pictures come and go all day. In the heap the large ones would leave holes, which it keeps.
static void KeepPicturesOutOfHeap() {
	// Blocks from 64 KiB on get a mapping of their own, which goes back to the system as soon as
	// they are freed. The heap shrinks only once 16 MiB lie free at its end.
	mallopt(M_MMAP_THRESHOLD, 64 << 10);
	mallopt(M_TRIM_THRESHOLD, 16 << 20);
}

Canvas::Canvas(SDL_Window* window) : window(window) {
	KeepPicturesOutOfHeap();
	renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
	// A software OpenGL is given up for SDL's own renderer. The hint has to be set before that one
	// asks for the window's surface, or SDL might show the surface through OpenGL again.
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
	// Also the switch between the two ways of working: 0 stands for drawing by the processor, with
	// comparison in small tiles and no limit on a picture's size here.
	largest = info.flags & SDL_RENDERER_ACCELERATED ? info.max_texture_width : 0;
	SDL_GetRendererOutputSize(renderer, &width, &height);
}

Canvas::Canvas(int width, int height) : width(width), height(height) {
	KeepPicturesOutOfHeap();
	memory = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888);
	renderer = memory ? SDL_CreateSoftwareRenderer(memory) : nullptr;
	if (!renderer)
		throw std::runtime_error(std::string("No memory to draw in: ") + SDL_GetError());
}

Canvas::~Canvas() {
	// Has to come first. Destroying the renderer frees its textures, and pictures released later,
	// even those in `strokes`, find the sum gone and leave their texture alone. The surface goes
	// last because the renderer draws into it.
	textureBytes.reset();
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
	// The whole texture counts from the start, however little of it is used: a shared page of 1024
	// by 1024 adds 4 MiB.
	const size_t bytes = size_t(textureWidth) * size_t(textureHeight) * sizeof(Pixel);
	*textureBytes += bytes;
	// The renderer takes all textures with it, and the game may keep its pictures a little longer.
	return {texture, [sum = std::weak_ptr(textureBytes), bytes](SDL_Texture* one) {
		        // If the sum is still there, so is the renderer, and the texture may be destroyed
		        // one by one.
		        if (const std::shared_ptr<size_t> all = sum.lock()) {
			        *all -= bytes;
			        SDL_DestroyTexture(one);
		        }
	        }};
}

static void Write(SDL_Texture* texture, const Image& image, int x, int y) {
	std::vector<uint32_t> pixels;
	pixels.reserve(size_t(image.Width()) * size_t(image.Height()));
	// Packs each pixel with alpha in the highest byte, as `pixelFormat` wants it: red 255, green
	// 128, blue 0 and alpha 255 become 0xFFFF8000.
	for (int row = 0; row < image.Height(); row++)
		for (const Pixel* pixel = image.Row(row); pixel < image.Row(row) + image.Width(); pixel++)
			pixels.push_back(uint32_t(pixel->a) << 24 | uint32_t(pixel->r) << 16 | uint32_t(pixel->g) << 8 | pixel->b);
	const SDL_Rect area{x, y, image.Width(), image.Height()};
	SDL_UpdateTexture(texture, &area, pixels.data(), image.Width() * 4);
}

static int64_t NextNumber() {
	// Counts up and never reuses a number, unlike the address of a texture, which a new one may
	// get after the old one is freed. Comparing pictures relies on that.
	static int64_t last = 0;
	return ++last;
}

Picture Canvas::Upload(const Image& image) {
	// An empty picture is the answer to any failure, here and when no texture can be made. `Put`
	// and `DrawRound` ignore such pictures, so callers may draw them unchecked.
	if (image.Empty() || (largest > 0 && std::max(image.Width(), image.Height()) > largest))
		return {};
	Picture picture{MakeTexture(image.Width(), image.Height()), {0, 0, image.Width(), image.Height()}, NextNumber()};
	if (picture)
		Write(picture.texture.get(), image, 0, 0);
	return picture;
}

Picture Canvas::UploadSmall(const Image& image) {
	if (HasOwnTexture(image.Width(), image.Height()))
		return Upload(image);
	if (image.Empty())
		return {};
	// Transparent pixels around it keep its neighbours away when it is drawn in another size.
	constexpr int border = 1;
	// A picture of 30 by 20 takes 32 by 22 on the page, and the area returned leaves the border
	// out.
	const Image padded = image.Padded(border);
	const auto [page, area] = FindPlace(padded.Width(), padded.Height());
	if (!page)
		return {};
	Write(page->texture.get(), padded, area.x, area.y);
	// The picture's texture pointer shares ownership of the place, not of the texture directly.
	// When its last copy goes, the area becomes free and, with the last place, the page too.
	const auto place = std::make_shared<Place>(page, area);
	return {
	    {place, page->texture.get()}, {area.x + border, area.y + border, image.Width(), image.Height()}, NextNumber()};
}

// In the oldest texture that has room, so that the others empty in time.
std::pair<std::shared_ptr<Canvas::Page>, Area> Canvas::FindPlace(int neededWidth, int neededHeight) {
	// Has to happen before the search, which uses each locked page without asking whether it is
	// still there.
	std::erase_if(pages, [](const auto& page) { return page.expired(); });
	for (const std::weak_ptr<Page>& one : pages) {
		const std::shared_ptr<Page> page = one.lock();
		if (const std::optional<Area> area = page->shelves.Take(neededWidth, neededHeight))
			return {page, *area};
	}
	const auto page = std::make_shared<Page>(Page{MakeTexture(pageSize, pageSize)});
	if (!page->texture)
		return {};
	pages.push_back(page);
	// With its border a small picture measures at most 258 a side, so a fresh page of 1024 has
	// room. `value` would throw otherwise.
	return {page, page->shelves.Take(neededWidth, neededHeight).value()};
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
	// With zoom 1.5 around 0, an area from 1 to 2 becomes 2 to 3, and its neighbour from 2 to 3
	// becomes 3 to 5. Rounding the widths instead would make both 2 wide and let them overlap.
	const int left = along(area.x, zoomX), top = along(area.y, zoomY);
	return {left, top, along(area.x + area.width, zoomX) - left, along(area.y + area.height, zoomY) - top};
}

void Canvas::Clear(Color color) {
	const Pixel pixel = ToPixel(color);
	strokes.clear();
	isRead = false;
	// The background is a stroke like others, so a new colour shows up in the comparison. It skips
	// the zoom, but not a clip that is still open.
	AddStroke({}, {0, 0, width, height}, {pixel.r, pixel.g, pixel.b, 255});
	calls = 0;
	lastCall.reset();
}

void Canvas::Count(SDL_Texture* texture, bool adds) {
	// Textures A, A, B, A make three calls. Plain areas count as a texture of their own, and a
	// change between blending and adding starts a new call, as does a change of clip.
	const std::pair call(texture, adds);
	if (std::exchange(lastCall, call) != call)
		calls++;
}

void Canvas::Put(const Picture& picture, Area target, Color tint, bool adds) {
	if (!picture || tint.a <= 0)
		return;
	// Without a graphics card, a large picture that grows with its window would cost more than all else.
	if (largest == 0 && HasOwnTexture(picture.area.width, picture.area.height))
		SDL_SetTextureScaleMode(picture.texture.get(), zoom == 1 ? SDL_ScaleModeLinear : SDL_ScaleModeNearest);
	Count(picture.texture.get(), adds);
	Stroke& stroke = AddStroke(picture, Zoomed(target), ToPixel(tint));
	stroke.adds = adds;
	stroke.turn = turn;
	// SDL wants the middle relative to the target's corner: a turn around x 100 of a picture
	// placed at 80 gives 20.
	if (turn != 0)
		stroke.middle = {int(std::lround(turnX)) - stroke.place.x, int(std::lround(turnY)) - stroke.place.y};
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
	AddStroke({}, Zoomed(area), ToPixel(color));
}

static SDL_Vertex ToVertex(float x, float y, Color color) {
	const Pixel pixel = ToPixel(color);
	return {{x, y}, {pixel.r, pixel.g, pixel.b, pixel.a}, {0, 0}};
}

static Area BoundsOf(const std::vector<SDL_Vertex>& vertices) {
	// The limits start inside out, so that no corners at all give an empty area. Otherwise a pixel
	// is added on each side: from 10.2 to 19.5 becomes x 9 and width 12.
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
		// SDL wants shares of the whole texture, and a small picture is only a part of its page.
		vertex.tex_coord = {(float(picture.area.x) + (x + 0.5f) * float(picture.area.width)) / float(textureWidth),
		                    (float(picture.area.y) + (y + 0.5f) * float(picture.area.height)) / float(textureHeight)};
		vertices.push_back(vertex);
	};
	const auto edge = [&](float angle) {
		const float x = std::sin(angle), y = -std::cos(angle);
		// Stretches the direction until it meets the edge of the box: at 45 degrees it ends at
		// 0.5, -0.5, the top right corner. As corners fall on whole eighths, each triangle's outer
		// side runs along the edge.
		const float reach = 0.5f / std::max(std::abs(x), std::abs(y));
		add(x * reach, y * reach);
	};
	// A share of 0.3 gives three triangles, from 0, 0.125 and 0.25, the last ending at 0.3. The
	// middle is repeated for each, as no indices are passed.
	for (float from = 0; from < share; from += 0.125f) {
		add(0, 0);
		edge(from * turn);
		edge(std::min(from + 0.125f, share) * turn);
	}
	Count(picture.texture.get());
	// The tint is in the corners already, so the stroke's own colour stays white.
	AddStroke(picture, BoundsOf(vertices), {255, 255, 255, 255}).corners = std::move(vertices);
}

void Canvas::FillTriangles(const std::vector<Corner>& corners) {
	// Corners are taken in threes, one triangle after another, and zoomed without rounding.
	std::vector<SDL_Vertex> vertices;
	vertices.reserve(corners.size());
	for (const Corner& corner : corners)
		vertices.push_back(
		    ToVertex(zoomX + (corner.x - zoomX) * zoom, zoomY + (corner.y - zoomY) * zoom, corner.color));
	Count(nullptr);
	const Area bounds = BoundsOf(vertices);
	AddStroke({}, bounds, {255, 255, 255, 255}).corners = std::move(vertices);
}

Area Canvas::Clip() const {
	return clips.empty() ? Area{0, 0, width, height} : clips.back();
}

Area Canvas::Cut(Area area) const {
	return area.Common(Clip());
}

void Canvas::PushClip(Area area) {
	// Stored already cut by the clip around it, so the last entry alone tells what is visible.
	// Each push needs its pop; popping an empty list is undefined.
	clips.push_back(Cut(Zoomed(area)));
	lastCall.reset();
}

void Canvas::PopClip() {
	clips.pop_back();
	lastCall.reset();
}

// -- strokes

Canvas::Stroke& Canvas::AddStroke(const Picture& picture, Area place, Pixel color) {
	return strokes.emplace_back(Stroke{picture, place, Clip(), color});
}

Area Canvas::Stroke::Bounds() const {
	if (turn == 0)
		return place;
	// What is turned stays within a circle.
	const int wide = std::max(std::abs(middle.x), std::abs(place.width - middle.x));
	const int high = std::max(std::abs(middle.y), std::abs(place.height - middle.y));
	// Reaches from the middle to the farthest corner, with a little to spare for rounding: 40 by
	// 30 turned around its centre gives 25 + 2, a square of 54.
	const int reach = int(std::hypot(wide, high)) + 2;
	return {place.x + middle.x - reach, place.y + middle.y - reach, 2 * reach, 2 * reach};
}

uint64_t Canvas::Stroke::Print() const {
	// Everything that changes the look must go in here. What is left out could change without its
	// region being drawn again.
	const uint64_t print = PrintOf(picture.number, place, clip, color, adds, turn, middle);
	if (corners.empty())
		return print;
	const std::string_view bytes(reinterpret_cast<const char*>(corners.data()), corners.size() * sizeof corners[0]);
	return PrintOf(print, std::hash<std::string_view>()(bytes));
}

void Canvas::Stroke::Draw(SDL_Renderer* renderer) const {
	SDL_Texture* const texture = picture.texture.get();
	if (texture) {
		// These settings belong to the texture, which other strokes share with other tints, so
		// they are set anew for each stroke.
		SDL_SetTextureColorMod(texture, color.r, color.g, color.b);
		SDL_SetTextureAlphaMod(texture, color.a);
		SDL_SetTextureBlendMode(texture, adds ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
	} else {
		// An opaque rectangle replaces what lies behind it, so reading and blending that can be
		// spared.
		const bool covers = corners.empty() && color.a == 255;
		SDL_SetRenderDrawBlendMode(renderer, covers ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
		SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, color.a);
	}
	const SDL_Rect source = ToRect(picture.area), target = ToRect(place);
	if (!corners.empty())
		SDL_RenderGeometry(renderer, texture, corners.data(), int(corners.size()), nullptr, 0);
	else if (!texture)
		SDL_RenderFillRect(renderer, &target);
	else if (turn == 0)
		SDL_RenderCopy(renderer, texture, &source, &target);
	else
		SDL_RenderCopyEx(renderer, texture, &source, &target, double(turn), &middle, SDL_FLIP_NONE);
}

// -- the picture

std::vector<Area> Canvas::FindChanges() {
	// `Read` has taken strokes off the list, so what is left does not describe the whole picture
	// and cannot be compared.
	if (isRead) {
		changes.Forget();
		return {{0, 0, width, height}};
	}
	// A card draws a whole picture, or none.
	changes.Begin(width, height, largest > 0 ? std::max(width, height) : tileSize);
	// Only the visible part of a stroke counts, so changes outside its clip cause no drawing.
	for (const Stroke& stroke : strokes)
		changes.Add(stroke.Bounds().Common(stroke.clip), stroke.Print(), stroke.IsStretched());
	return changes.Find();
}

void Canvas::DrawWithin(Area region) {
	Area last;
	for (const Stroke& stroke : strokes) {
		// Strokes that miss the region are skipped; the others are repeated in their order, since
		// later ones lie on top. `last` starts empty and an empty clip never gets past the check,
		// so the first stroke drawn always sets its clip.
		const Area clip = stroke.clip.Common(region);
		if (stroke.Bounds().Common(clip).Empty())
			continue;
		if (std::exchange(last, clip) != clip) {
			const SDL_Rect rect = ToRect(clip);
			SDL_RenderSetClipRect(renderer, &rect);
		}
		stroke.Draw(renderer);
	}
	SDL_RenderSetClipRect(renderer, nullptr);
}

void Canvas::Present() {
	const std::vector<Area> regions = FindChanges();
	for (const Area& region : regions)
		DrawWithin(region);
	// Done even when nothing differs, in which case the window keeps showing the last picture.
	strokes.clear();
	if (regions.empty())
		return;
	// Presenting carries out what SDL has queued. The other way has to flush by itself before the
	// window's surface is shown, or the newest strokes could be missing.
	if (largest > 0 || !window)
		return SDL_RenderPresent(renderer);
	// Whoever shows the window on another machine sends only these.
	SDL_RenderFlush(renderer);
	std::vector<SDL_Rect> rects;
	std::ranges::transform(regions, std::back_inserter(rects), ToRect);
	SDL_UpdateWindowSurfaceRects(window, rects.data(), int(rects.size()));
}

Image Canvas::Read(Area area) {
	// What is drawn here stays on the target, and later strokes go on top of it. A second call
	// without new strokes only reads.
	if (!strokes.empty()) {
		DrawWithin({0, 0, width, height});
		strokes.clear();
		isRead = true;
	}
	Image image(area.width, area.height);
	const SDL_Rect rect = ToRect(area);
	SDL_RenderReadPixels(renderer, &rect, SDL_PIXELFORMAT_RGBA32, image.Row(0), area.width * int(sizeof(Pixel)));
	// Makes the result opaque whatever alpha the target returns; the surface in memory, for one,
	// stores none.
	for (int y = 0; y < area.height; y++)
		for (int x = 0; x < area.width; x++)
			image.At(x, y).a = 255;
	return image;
}

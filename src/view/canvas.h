#pragma once

#include "view/changes.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;
struct SDL_Window;

// A picture that is ready to be drawn: a part of a texture. It keeps its place there.
struct Picture {
	std::shared_ptr<SDL_Texture> texture;
	Area area{};
	int64_t number = 0; // no other picture ever has the same

	explicit operator bool() const { return texture != nullptr; }
};

// What is drawn on: a window, or a picture in memory where there is no display. Places are pixels from the top left.
// Drawing a picture in its own size and colour is by far the cheapest, so whatever lasts is prepared that way.
class Canvas {
public:
	explicit Canvas(SDL_Window* window);
	Canvas(int width, int height); // in memory
	~Canvas();
	Canvas(const Canvas&) = delete;

	int Width() const { return width; }
	int Height() const { return height; }
	void Resize(int newWidth, int newHeight); // after the window has changed

	// -- pictures

	Picture Upload(const Image& image);
	// Into a texture shared with other small pictures, so that drawing them needs no change of texture.
	Picture UploadSmall(const Image& image);
	// What all textures take of the memory, with the holes that pictures left in those that they shared.
	size_t TextureBytes() const { return *textureBytes; }

	// -- drawing

	void Clear(Color color);
	void Draw(const Picture& picture, int x, int y);
	// Tinted and as opaque as the tint's alpha.
	void Draw(const Picture& picture, int x, int y, Color tint);
	// In another size.
	void Draw(const Picture& picture, Area target, Color tint);
	// Light that is added to what lies behind.
	void Add(const Picture& picture, int x, int y, Color tint);
	void Add(const Picture& picture, Area target, Color tint);
	void Fill(Area area, Color color);
	// A part of the picture that grows clockwise from the top.
	void DrawRound(const Picture& picture, Area target, Color tint, float share);
	// A strip or fan of triangles in one colour each corner.
	struct Corner {
		float x;
		float y;
		Color color{};
	};
	void FillTriangles(const std::vector<Corner>& corners);

	// Everything is drawn that much larger around this point, for things that grow and shrink for a moment. 1 ends it.
	void SetZoom(float factor, float x = 0, float y = 0);
	// Pictures are turned by so many degrees clockwise around this point. 0 ends it.
	void SetTurn(float degrees, float x = 0, float y = 0);

	// Nothing is drawn outside. Clips lie within those around them.
	void PushClip(Area area);
	void PopClip();
	Area Clip() const;
	Area Cut(Area area) const; // what the present clip leaves of it

	// What this picture has cost a graphics card so far: drawing from the same texture again belongs to one call.
	int DrawCalls() const { return calls; }

	// Shows what has been drawn since `Clear`. What looks as in the last picture costs nothing: without a graphics card
	// only the regions that differ are drawn, with one the whole picture or none.
	void Present();
	// The next picture is drawn as a whole: the window has lost the last one.
	void ForgetLast() { changes.Forget(); }
	Image Read(Area area); // within the canvas
	Image Read() { return Read({0, 0, width, height}); }

private:
	struct Page;
	struct Place;
	struct Stroke;

	std::shared_ptr<SDL_Texture> MakeTexture(int textureWidth, int textureHeight);
	std::pair<std::shared_ptr<Page>, Area> FindPlace(int neededWidth, int neededHeight);
	void Put(const Picture& picture, Area target, Color tint, bool adds);
	void Count(SDL_Texture* texture, bool adds = false);
	Area Zoomed(Area area) const;
	Stroke& AddStroke(const Picture& picture, Area place, Pixel color);
	std::vector<Area> FindChanges();
	void DrawWithin(Area region);

	SDL_Window* window = nullptr;
	SDL_Surface* memory = nullptr;
	SDL_Renderer* renderer = nullptr;
	std::shared_ptr<size_t> textureBytes = std::make_shared<size_t>(0); // ends before pictures that outlast the canvas
	int width = 0;
	int height = 0;
	int largest = 0;                        // texture that the graphics card takes; 0 without one
	std::vector<std::weak_ptr<Page>> pages; // textures that small pictures share
	std::vector<Area> clips;
	std::vector<Stroke> strokes; // since `Clear`
	bool isRead = false;         // some of them had to be drawn already
	Changes changes;
	int calls = 0;
	std::optional<std::pair<SDL_Texture*, bool>> lastCall; // texture and whether it adds light
	float zoom = 1;
	float zoomX = 0;
	float zoomY = 0;
	float turn = 0;
	float turnX = 0;
	float turnY = 0;
};

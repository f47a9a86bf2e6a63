#pragma once

#include "engine/sprite.h"
#include "view/canvas.h"
#include "view/workshop.h"

#include <chrono>
#include <string>
#include <string_view>
#include <unordered_map>

class Art;
class Styles;
class Typesetter;
struct ArtFrame;
struct ArtPicture;
struct ButtonLook;
struct FrameStyle;

// A picture with the place of its top left corner against the thing that it shows.
struct PlacedPicture {
	Picture picture;
	int x = 0;
	int y = 0;

	explicit operator bool() const { return bool(picture); }
};

// How a figure stands on the field.
struct FigureLook {
	float scale = 2; // pixels for one of the art
	Color team{};
	Color shade{1, 1, 1, 0};
	bool mirrored = false;
	float turn = 0; // degrees
};

// Makes the pictures that are drawn, each once in the size and colours in which it shows, and keeps them within a
// limit: those that have not been seen for longest go first. Names without a picture are remembered as well.
class Gallery : public Pictures {
public:
	Gallery(Canvas& canvas, Art& art, const Styles& styles, Typesetter& typesetter)
	    : canvas(canvas), art(art), styles(styles), typesetter(typesetter) {}

	// px of the reference screen; zero for a name that the art list does not know.
	Vector2 SizeOf(const std::string& atlas, const std::string& name) override;

	// Sizes are pixels of the screen, `scale` is how many of them a px has. Nothing while the picture waits for its
	// turn.
	const PlacedPicture& Sprite(const std::string& atlas, const std::string& name, int width, int height, float scale,
	                            bool mirrored = false);
	const PlacedPicture& Frame(const FrameStyle& style, int width, int height, float scale);
	// A button's frame, lighter or greyer as its state says.
	const PlacedPicture& Frame(const FrameStyle& style, int width, int height, float scale, const ButtonLook& look);
	// Placed against the figure's feet. Without a standing picture, against its middle.
	const PlacedPicture& Figure(const ArtFrame& frame, const std::string& standing, const FigureLook& look);

	// The picture that lets a panel's content show as far as it is opaque, in the middle of this size.
	const Image& Mask(const std::string& name, int width, int height);

	// A light or a thing of an effect, in a size near the wanted one and turned by steps; it is drawn stretched.
	const PlacedPicture& Particle(const std::string& name, float size, float turn, bool mirrored);
	static int ParticleSize(float wanted);

	// Making pictures may take so long in one frame; what comes later waits for the next ones, so that a new screen
	// never stops the game. What has waited longest comes in any case: else a busy battle would leave none for the
	// windows above it. Zero: no limit.
	void SetPatience(float milliseconds) { patience = milliseconds; }
	bool Complete() const override { return allMade; } // nothing had to wait in the last frame
	void Hurry() override { hurried = true; }
	bool HasTime() const { return patience > 0 && allMade; } // for what may be shown next
	// For all textures together, with the letters and the room between pictures.
	void SetLimit(size_t bytes) { limit = bytes; }
	void NextFrame();

private:
	struct Entry {
		PlacedPicture placed;
		int64_t seen = 0;
		int64_t wanted = 0;                   // since this frame
		std::future<PaintedPicture> painting; // beside the game
		bool made = false;
	};
	using Clock = std::chrono::steady_clock;

	// `make` paints the picture here; `beside` gives the order for the workshop, or nothing for what has to be there at
	// once, is small, or carries letters.
	template<class Make, class Beside>
	const PlacedPicture& Find(std::string key, const Make& make, const Beside& beside);
	void Keep(Entry& entry, const PaintedPicture& painted);
	Image MakeSprite(const ArtPicture& picture, int width, int height, float scale);
	static Image MakeContent(const ArtPicture& picture, const FrameStyle* frame, int width, int height, float scale);
	Image MakeUnknown(const std::string& name, int width, int height, float scale);
	Image MakeSign(const std::string& sign, const std::string& style, Color shade, int width, int height, float share);
	int FeetOf(const std::string& standing);

	Canvas& canvas;
	Art& art;
	const Styles& styles;
	Typesetter& typesetter;

	std::unordered_map<std::string, Entry> entries;
	std::unordered_map<std::string, Image> masks; // each in the size that it had last
	std::unordered_map<std::string, int> feet;
	std::unordered_map<std::string, Vector2> fileSizes; // of what is solid in them
	std::vector<Pixel> teamTones;
	size_t limit = size_t(112) << 20;
	int64_t frame = 0;
	float patience = 0;
	bool hurried = false; // in this frame
	float spent = 0;      // milliseconds in this frame
	float waited = 0;     // the same, for the workshop
	int waiting = 0;
	bool complete = true;    // so far in this frame
	bool allMade = true;     // in the last one
	int64_t longestWait = 0; // since this frame somebody has waited; none once he had his turn
	int64_t nextLongestWait = 0;

	Workshop workshop;
};

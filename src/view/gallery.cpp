/*
 * Makes pictures in the size they are needed and keeps them as textures. Sprite, Frame, Particle
 * and Figure each build a key and a way to paint, and hand both to Find. That returns the kept
 * picture, paints it, fetches it from the workshop, or gives an empty one when the frame's time is
 * used up. NextFrame belongs between two frames: it starts the time anew, passes on who has waited
 * longest and drops textures that are out of use. Masks, file sizes, feet and team tones are kept
 * apart and are not dropped by it.
 */
#include "view/gallery.h"

#include "engine/art.h"
#include "engine/screen_cover.h"
#include "engine/styles.h"
#include "view/letters.h"
#include "view/painter.h"
#include "view/shapes.h"
#include "view/typesetter.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <malloc.h>

constexpr float hurriedPatience = 16; // milliseconds
constexpr int largeFrame = 400 * 400; // pixels: more than a row of a list, which takes less than four milliseconds
constexpr float turnStep = 7.5f;      // degrees: the eye sees no smaller ones in flight
const Color outline{0.05f, 0.03f, 0.03f, 0.85f};

// For what moves in a fight: it would flicker if it came a frame later.
static Workshop::Order atOnce() {
	// An empty order makes Find paint in its own call instead of asking the workshop. The time
	// limit there still holds.
	return nullptr;
}

template<class... Values>
static std::string Key(char kind, std::string_view first, std::string_view second, Values... values) {
	const float numbers[] = {float(values)...};
	std::string key;
	key.reserve(2 + first.size() + second.size() + sizeof numbers);
	// The zero byte keeps the two names apart: without it "ab" with "c" and "a" with "bc" would
	// share one picture. The numbers follow as raw bytes, so a key is no readable text.
	key.append(1, kind).append(first).append(1, '\0').append(second);
	key.append(reinterpret_cast<const char*>(numbers), sizeof numbers);
	return key;
}

// -- keeping

template<class Make, class Beside>
const PlacedPicture& Gallery::Find(std::string key, const Make& make, const Beside& beside) {
	static const PlacedPicture nothing;
	// A button without its plate looks broken, while a portrait may follow a moment later.
	const bool hurries = hurried || key.front() == 'f';
	const float allowed = hurries ? std::max(patience, hurriedPatience) : patience;
	// The returned reference points into this entry. It must not be kept beyond NextFrame, which
	// may erase the entry.
	Entry& entry = entries[std::move(key)];
	entry.seen = frame;
	if (entry.made)
		return entry.placed;
	const Clock::time_point start = Clock::now();
	const auto passed = [start] { return std::chrono::duration<float, std::milli>(Clock::now() - start).count(); };
	// With a patience of zero nothing is put off or ordered from the workshop. Behind a closed
	// cover orders still go there, but the call waits for them however long they take.
	const bool limited = patience > 0 && !ScreenCover::Current().closed;
	if (patience > 0 && !entry.painting.valid())
		if (Workshop::Order order = beside())
			entry.painting = workshop.Paint(std::move(order));
	if (entry.painting.valid()) {
		// All pictures of a frame share one waiting time: with a patience of 6 and 4 milliseconds
		// waited, 2 are left for this one. Once it is used up, even those that are ready stay for
		// the next frame.
		const std::chrono::duration<float, std::milli> rest(std::max(patience - waited, 0.0f));
		// Many that are ready would take a while to upload.
		if (limited && (waited > patience || entry.painting.wait_for(rest) != std::future_status::ready)) {
			waited += passed();
			complete = false;
			return nothing;
		}
		PaintedPicture painted = entry.painting.get();
		if (painted.image.Empty()) // a file that is missing gets letters instead, which are written here
			painted = make();
		Keep(entry, painted);
		waited += passed();
		return entry.placed;
	}
	// The frame in which the picture was first asked for and not at hand, so a smaller number
	// means a longer wait.
	if (entry.wanted == 0)
		entry.wanted = frame;
	// When the time is spent, one picture a frame is still made, so that none waits forever. If
	// two have waited since frames 5 and 7, the next frame lets the one from 5 through; setting
	// longestWait to zero then holds back the other.
	if (limited && spent > allowed) {
		if (entry.wanted > longestWait) {
			// The first to wait in a frame replaces the number left from an earlier frame; those
			// after it can only lower it.
			nextLongestWait = waiting++ == 0 ? entry.wanted : std::min(nextLongestWait, entry.wanted);
			return nothing;
		}
		longestWait = 0;
	}
	Keep(entry, make());
	// Time is counted after the work, so a single slow picture may overrun the limit, and only
	// those after it have to wait.
	spent += passed();
	return entry.placed;
}

// An empty picture counts as made too. Otherwise a file that yields nothing would be read again in
// each frame.
void Gallery::Keep(Entry& entry, const PaintedPicture& painted) {
	entry.placed = {canvas.UploadSmall(painted.image), painted.x, painted.y};
	entry.made = true;
}

void Gallery::NextFrame() {
	frame++;
	spent = waited = 0;
	hurried = false;
	// Tells of the frame that has just ended: nothing was left with the workshop and nothing was
	// put off. It has to be read before waiting is reset below.
	allMade = std::exchange(complete, true) && waiting == 0;
	longestWait = waiting > 0 ? nextLongestWait : 0;
	waiting = 0;
	if (canvas.TextureBytes() <= limit)
		return;
	// What the last two frames used stays, even above the limit. If the new frame is 10, pictures
	// last seen in 8 or 9 are kept and those from 7 may go.
	std::vector<std::pair<int64_t, const std::string*>> old;
	for (const auto& [key, entry] : entries)
		if (entry.seen < frame - 2)
			old.emplace_back(entry.seen, &key);
	if (old.empty())
		return;
	std::sort(old.begin(), old.end());
	for (const auto& [seen, key] : old) {
		// Goes a sixteenth below the limit, or the next upload would start the search again. A
		// limit of 160 megabytes is cleared down to 150.
		if (canvas.TextureBytes() <= limit / 16 * 15)
			break;
		entries.erase(entries.find(*key));
	}
	// The heap keeps the room between others until it is asked.
	malloc_trim(0);
}

// -- files

// The tones that mark the owner's colour stand in a file of the art package, two folders above its pictures.
static std::vector<Pixel> ReadTeamTones(const std::string& picture) {
	// "art/images/units/a.png" leads to "art/team-colors.cfg".
	const size_t images = picture.find("/images/");
	std::ifstream file(picture.substr(0, images) + "/team-colors.cfg");
	constexpr std::string_view mark = "magenta=";
	for (std::string line; std::getline(file, line);) {
		const size_t start = line.find(mark);
		if (start == std::string::npos)
			continue;
		std::vector<Pixel> tones;
		// Six digits and one character between them make steps of seven. What is shorter than six
		// digits at the end of the line is left out.
		for (size_t place = start + mark.size(); place + 6 <= line.size(); place += 7)
			tones.push_back(ToPixel(Color::FromHex(std::string_view(line).substr(place, 6))));
		return tones;
	}
	return {};
}

// -- sprites

Vector2 Gallery::SizeOf(const std::string& atlas, const std::string& name) {
	const ArtPicture& picture = art.Picture(atlas, name);
	if (picture.kind != ArtPicture::Kind::Drawn)
		return {};
	// A size given by the art package spares loading the file.
	if (picture.width > 0 && picture.height > 0)
		return {float(picture.width), float(picture.height)};
	if (const FrameStyle* style = styles.Frame(picture.frame))
		return {std::max(style->width, 64.0f), std::max(style->height, 64.0f)};
	// Each file is loaded once for its size. The doubling for figures comes after the lookup, so
	// the kept size remains that of the file.
	const auto [size, added] = fileSizes.try_emplace(picture.file);
	if (added) {
		const Area solid = Image::Load(picture.file).Solid();
		size->second = {float(solid.width), float(solid.height)};
	}
	return size->second * (picture.figure ? 2.0f : 1.0f);
}

const PlacedPicture& Gallery::Sprite(const std::string& atlas, const std::string& name, int width, int height,
                                     float scale, bool mirrored) {
	static const PlacedPicture nothing;
	if (name.empty() || width <= 0 || height <= 0)
		return nothing;
	const ArtPicture& picture = art.Picture(atlas, name);
	if (picture.kind == ArtPicture::Kind::None)
		return nothing;
	// A picture that is only a frame goes the way of frames and shares their kept pictures.
	if (const FrameStyle* style = picture.file.empty() ? styles.Frame(picture.frame) : nullptr)
		return Frame(*style, width, height, scale);
	// Portraits stand on the lower edge, all others in the middle: an image 80 high in a place of
	// 100 starts at 20 or at 10.
	const auto place = [=, stands = picture.portrait](Image image) {
		const int above = height - image.Height();
		const int x = (width - image.Width()) / 2;
		return PaintedPicture{mirrored ? image.Mirrored() : std::move(image), x, stands ? above : above / 2};
	};
	return Find(
	    Key('s', atlas, name, width, height, mirrored),
	    [&] { return place(MakeSprite(picture, width, height, scale)); },
	    [&]() -> Workshop::Order {
		    // Signs need the typesetter, so the workshop gets only files without one. If a file
		    // yields nothing there, Find falls back on MakeSprite, which paints a plate with
		    // letters.
		    if (picture.file.empty() || !picture.sign.empty())
			    return nullptr;
		    // The order outlives this call, so it carries copies of the picture and the sizes. The
		    // frame is a mere pointer, and its style has to live until the painting is done.
		    return [=, picture = picture, frame = styles.Frame(picture.frame)] {
			    return place(MakeContent(picture, frame, width, height, scale));
		    };
	    });
}

// One size is kept for each name. Asking for another one repaints the same image, which also
// changes what earlier callers hold by reference. A name without art gives a blank mask.
const Image& Gallery::Mask(const std::string& name, int width, int height) {
	Image& mask = masks[name];
	if (mask.Width() != width || mask.Height() != height) {
		const ArtPicture& picture = art.Picture("masks", name);
		mask = Image(width, height);
		if (const FrameStyle* style = styles.Frame(picture.frame)) {
			const PaintedFrame made = Painter::Frame(*style, width, height, 1);
			mask.Draw(made.image, -made.left, -made.top);
		} else if (picture.kind == ArtPicture::Kind::Drawn) {
			const Image made = MakeSprite(picture, width, height, 1);
			mask.Draw(made, (width - made.Width()) / 2, (height - made.Height()) / 2);
		}
	}
	return mask;
}

Image Gallery::MakeSprite(const ArtPicture& picture, int width, int height, float scale) {
	if (picture.kind == ArtPicture::Kind::Unknown)
		return MakeUnknown(picture.name, width, height, scale);
	// Without a file the sign is the whole picture and takes up to nine tenths of the place.
	if (picture.file.empty())
		return MakeSign(picture.sign, picture.signStyle, picture.shade, width, height, 0.9f);
	Image image = MakeContent(picture, styles.Frame(picture.frame), width, height, scale);
	if (image.Empty())
		return MakeUnknown(picture.name, width, height, scale);
	// A share above zero puts the sign in the middle at that size; otherwise it takes up to half
	// the picture, in the lower right corner. The shade without alpha leaves the colours to the
	// sign's style.
	if (!picture.sign.empty()) {
		const bool middle = picture.signShare > 0;
		const Image sign = MakeSign(picture.sign, picture.signStyle, {1, 1, 1, 0}, image.Width(), image.Height(),
		                            middle ? picture.signShare : 0.5f);
		const int right = image.Width() - sign.Width();
		const int below = image.Height() - sign.Height();
		image.Draw(sign, middle ? right / 2 : right, middle ? below / 2 : below);
	}
	return image;
}

// In a small place only the face is large enough to know somebody by.
static Image Face(const Image& bust, Vector3 face, int width, int height) {
	// The face is given in shares of the bust. At a width of 500 and a z of 0.2 the cut is about
	// 230 wide, and its height follows the shape of the place.
	const int wide = int(float(bust.Width()) * face.z * 2.3f);
	const int high = wide * height / std::max(width, 1);
	const int left = int(float(bust.Width()) * face.x) - wide / 2;
	// The middle of the face comes to lie 42 hundredths down the cut. The minimum moves the cut up
	// where it would reach below the bust.
	const int top = std::min(int(float(bust.Height()) * face.y) - high * 42 / 100, bust.Height() - high);
	return bust.Crop({left, top, wide, high}).Scaled(width, height);
}

// A thing without its ground, and its shadow.
static Image Standing(const Image& thing, int width, int height) {
	// The four pixels leave room for the outline and for the shadow, which is drawn first so that
	// the thing covers it.
	const int size = std::min(width, height) - 4;
	const Image fitted =
	    (size > thing.Width() ? thing.Grown(size, size) : thing.Scaled(size, size)).Outlined(1, outline);
	const int left = (width - fitted.Width()) / 2;
	const int top = (height - fitted.Height()) / 2;
	Image result(width, height);
	result.Draw(fitted.Silhouette({0, 0, 0, 1}), left + 1, top + 3, 0.45f);
	result.Draw(fitted, left, top);
	return result.Rounded(float(width) * 0.08f);
}

static Image MakeBare(const ArtPicture& picture, int width, int height, float scale) {
	constexpr std::string_view shape = "shape:";
	// Such a name stands for no file: "shape:star" draws the shape "star" in the picture's shade.
	if (picture.file.starts_with(shape)) {
		const std::string name = picture.file.substr(shape.size());
		const int size = std::min(width, height) - 2;
		const Image drawn = Shapes::Draw(name, size, picture.shade.WithAlpha(1));
		return picture.soft ? drawn : drawn.Outlined(1, outline);
	}
	Image image = Image::Load(picture.file);
	if (image.Empty())
		return image;
	// The part is in shares of the image. For a landscape 400 high, a part from 0.5 with a height
	// of 0.75 ends at 500, so 100 rows are added by reflection before the cut.
	if (picture.part != Rect{0, 0, 1, 1}) {
		const Area part{int(picture.part.x * float(image.Width())), int(picture.part.y * float(image.Height())),
		                int(picture.part.width * float(image.Width())),
		                int(picture.part.height * float(image.Height()))};
		// A landscape can be asked for more ground than was painted.
		if (const int more = part.y + part.height - image.Height(); picture.landscape && more > 0)
			image = image.Reflected(more);
		image = image.Crop(part);
	}
	if (picture.border > 0)
		image = image.Crop(
		    {picture.border, picture.border, image.Width() - 2 * picture.border, image.Height() - 2 * picture.border});
	// The fade is given for the picture's own width and shrinks with it: 40 at a width of 800
	// become 20 at 400.
	const int fade = picture.fade * width / std::max(picture.width, 1);
	if (picture.landscape) {
		image = image.Scaled(width, height);
		image.Dye(picture.shade);
		image.Recede(0.05f, fade > 0 ? 0 : 0.25f);
		if (fade > 0)
			image.Fade(fade);
		return image;
	}
	image.Dye(picture.shade);
	if (picture.portrait) {
		// The limit grows with the scale: at 2, portraits less than 380 pixels wide show the face
		// alone, if one is given.
		if (picture.face.z > 0 && float(width) < 190 * scale)
			return Face(image, picture.face, width, height);
		// Head and shoulders: as wide as the place, cut below.
		const Area solid = image.Solid(128);
		// Cuts to the shape of the place: a solid part of 300 by 500 for a place of 100 by 120
		// keeps its upper 360 rows.
		const int part = std::min(solid.height, solid.width * height / std::max(width, 1));
		image = image.Crop({solid.x, solid.y, solid.width, part}).FitInto(width, height);
		if (fade > 0)
			image.Fade(fade, true);
		return image;
	}
	if (picture.lifted > 0) {
		Image thing = Standing(image.Lifted(picture.lifted), width, height);
		if (fade > 0) // it goes on beyond its picture
			thing.Fade(fade);
		return thing;
	}
	// Pictures with a border keep their ground, so they get round corners instead of an outline.
	if (picture.border > 0) {
		const Image fitted = image.FitInto(width, height);
		return fitted.Rounded(float(fitted.Width()) * 0.12f);
	}
	// Clear edges go first, as the factor below would otherwise count them and leave the thing too
	// small.
	image = image.Crop(image.Solid());
	if (image.Empty())
		return image;
	// Two pixels are left for the outline. A thing of 60 in a place of 66 has a factor of 1.07 and
	// is enlarged; in a place of 64 it has 1.03 and goes through FitInto.
	const float factor = std::min(float(width - 2) / float(image.Width()), float(height - 2) / float(image.Height()));
	image = factor > 1.05f ? image.Enlarged(factor) : image.FitInto(width - 2, height - 2);
	return picture.soft ? image : image.Outlined(1, outline);
}

// All but the letters.
Image Gallery::MakeContent(const ArtPicture& picture, const FrameStyle* frame, int width, int height, float scale) {
	// This also runs as an order of the workshop, so it works from its arguments alone and leaves
	// the gallery's own maps untouched. An empty image stays empty without a frame, which tells
	// the callers that the file gave nothing.
	Image image = MakeBare(picture, width, height, scale);
	if (frame && !image.Empty()) {
		// The frame is painted round the image, not round the whole place. Its left and top say
		// where the framed box begins in the painted frame, so the negative offset lays that box
		// over the image.
		const PaintedFrame made = Painter::Frame(*frame, image.Width(), image.Height(), scale);
		image.Draw(made.image, -made.left, -made.top);
	}
	return image;
}

Image Gallery::MakeSign(const std::string& sign, const std::string& style, Color shade, int width, int height,
                        float share) {
	const TextStyle* text = styles.Text(style);
	if (!text)
		return {};
	Ink ink(*text);
	// A shade with alpha replaces the style's colours by two tones, the first of them 45
	// hundredths of the way to white.
	if (shade.a > 0)
		ink.color = {Lerp(shade, {1, 1, 1, 1}, 0.45f).WithAlpha(1), shade.WithAlpha(1)};
	// The sign itself decides how large it is, not the line that it stands on.
	const std::shared_ptr<const TypesetText> set = typesetter.Set({.text = sign, .style = style, .markup = false});
	// Drawn at double scale, cut to what is visible and then fitted, so empty room round the
	// letters does not make the sign smaller.
	const float scale = 2;
	const Image large = DrawText(*set, ink, scale);
	const Image solid = large.Crop(large.Solid());
	return solid.Empty() ? solid : solid.FitInto(int(float(width) * share), int(float(height) * share));
}

// A plate in a colour of its own, with the first letters of the name.
Image Gallery::MakeUnknown(const std::string& name, int width, int height, float scale) {
	const FrameStyle* style = styles.Frame("unknown");
	if (!style)
		return Image(width, height, {110, 96, 84, 255});
	// The colour depends on the name alone, so a name has the same one each time. The cast keeps
	// letters beyond 127 from turning into negative numbers.
	uint32_t hash = 2166136261u;
	for (const char letter : name)
		hash = (hash ^ uint8_t(letter)) * 16777619u;
	// Takes one byte of the hash for each colour and keeps it between 0.3 and 0.7, so no plate is
	// nearly black or white.
	const auto part = [&](int shift) { return 0.3f + 0.4f * float(hash >> shift & 0xFF) / 255; };
	Image plate = Painter::Frame(*style, width, height, scale).image;
	plate.Dye({part(0), part(8), part(16), 0.7f});
	std::string letters;
	bool fresh = true;
	for (const char letter : name) {
		const bool sign = std::isalnum(uint8_t(letter));
		// Takes the first letter of each word, capitals and digits, three at most: "goldMine_2"
		// becomes "GM2".
		if (sign && (fresh || std::isupper(uint8_t(letter)) || std::isdigit(uint8_t(letter))) && letters.size() < 3)
			letters += char(std::toupper(uint8_t(letter)));
		fresh = !sign;
	}
	const Image text = MakeSign(letters, "label", {1, 1, 1, 0}, width, height, 0.6f);
	plate.Draw(text, (plate.Width() - text.Width()) / 2, (plate.Height() - text.Height()) / 2);
	return plate;
}

// -- frames

const PlacedPicture& Gallery::Frame(const FrameStyle& style, int width, int height, float scale) {
	return Frame(style, width, height, scale, {});
}

const PlacedPicture& Gallery::Frame(const FrameStyle& style, int width, int height, float scale,
                                    const ButtonLook& look) {
	// The style is held by reference and must live until the workshop has painted it. Light and
	// grey are copied, since the look can be a temporary, as in the call above.
	const auto paint = [&style, width, height, scale, light = look.light, grey = look.grey] {
		PaintedFrame frame = Painter::Frame(style, width, height, scale);
		if (grey > 0)
			frame.image.Grey(grey);
		if (light != 1)
			frame.image.Tint({light, light, light, 1});
		return PaintedPicture{std::move(frame.image), -frame.left, -frame.top};
	};
	// The 'f' gives frames the longer patience in Find. One of 600 by 300 goes to the workshop,
	// while one of 400 by 400 is just not large enough and is painted in the call.
	return Find(Key('f', style.name, {}, width, height, look.light, look.grey), paint,
	            [&] { return width * height > largeFrame ? Workshop::Order(paint) : nullptr; });
}

// -- figures

// How far below its middle a figure's feet are, in pixels of the art.
int Gallery::FeetOf(const std::string& standing) {
	// Measured once for each file. In an image 72 high whose solid part ends at 60, the feet are
	// 24 below the middle.
	const auto [entry, added] = feet.try_emplace(standing);
	if (added) {
		const Image image = Image::Load(standing);
		const Area solid = image.Solid(200);
		entry->second = solid.y + solid.height - image.Height() / 2;
	}
	return entry->second;
}

// Rounds up to a power of two from 8 to 512: 60 gives 64 and 10 gives 16.
int Gallery::ParticleSize(float wanted) {
	// Doubling steps: a particle that shrinks from 60 to 10 pixels needs three pictures, not fifty.
	return 8 << std::clamp(int(std::ceil(std::log2(std::max(wanted, 1.0f) / 8))), 0, 6);
}

const PlacedPicture& Gallery::Particle(const std::string& name, float size, float turn, bool mirrored) {
	const int step = ParticleSize(size);
	// Turns share pictures in steps: 20 degrees become 22.5. The rounded turn is both in the key
	// and in the painting, so the two agree.
	const float degrees = std::round(turn / turnStep) * turnStep;
	return Find(
	    Key('p', name, {}, step, degrees, mirrored),
	    [&] {
		    const ArtPicture& picture = art.Picture("particles", name);
		    Image image = picture.kind == ArtPicture::Kind::Drawn ? MakeSprite(picture, step, step, 1) : Image();
		    if (image.Empty())
			    return PaintedPicture();
		    // A square round the middle keeps the particle's centre in place when it turns.
		    Image square = image.Crop({(image.Width() - step) / 2, (image.Height() - step) / 2, step, step});
		    // Mirroring comes before the turn; the other way round it would reverse the direction
		    // of the turn.
		    if (mirrored)
			    square = square.Mirrored();
		    return PaintedPicture{degrees != 0 ? square.Turned(degrees) : square};
	    },
	    atOnce);
}

const PlacedPicture& Gallery::Figure(const ArtFrame& frame, const std::string& standing, const FigureLook& look) {
	const float turn = std::round(look.turn / turnStep) * turnStep;
	// The key holds the colours as pixels, so shades too close to differ in a pixel share one
	// picture.
	const Pixel team = ToPixel(look.team);
	const Pixel shade = ToPixel(look.shade);
	std::string key = Key('u', frame.file, {}, look.scale, look.mirrored, frame.sunk, turn);
	key.append(reinterpret_cast<const char*>(&team), sizeof team);
	key.append(reinterpret_cast<const char*>(&shade), sizeof shade);
	return Find(
	    std::move(key),
	    [&] {
		    Image image = Image::Load(frame.file);
		    if (image.Empty())
			    return PaintedPicture();
		    // Read with the first figure and kept for later ones. As long as none are found, each
		    // newly painted figure looks again.
		    if (teamTones.empty())
			    teamTones = ReadTeamTones(frame.file);
		    // The marked tones have to be replaced before the dye, which would change them so that
		    // they are no longer found.
		    image.Recolor(teamTones, look.team);
		    image.Dye(look.shade);
		    if (look.mirrored)
			    image = image.Mirrored();
		    // The feet are measured in the standing picture, not in this frame, so a figure keeps
		    // its ground while its frames change. Without a standing picture its middle is the
		    // point of reference.
		    const int below = standing.empty() ? 0 : int(std::lround(float(FeetOf(standing)) * look.scale));
		    image = image.Enlarged(look.scale);
		    if (frame.sunk)
			    image = image.Sunk(std::max(1, int(std::lround(look.scale / 2))));
		    if (turn != 0)
			    image = image.Turned(turn);
		    image = image.Outlined(std::max(1, int(std::lround(look.scale / 2))), outline);
		    // Most of a figure's picture is empty.
		    const Area solid = image.Solid(8);
		    // The place counts from the feet, with the cut edges added back. If the image is 200
		    // by 200, its solid part starts at 60, 40 and the feet are 48 below the middle, the
		    // offset is -40, -108.
		    return PaintedPicture{image.Crop(solid), solid.x - image.Width() / 2, solid.y - image.Height() / 2 - below};
	    },
	    atOnce);
}

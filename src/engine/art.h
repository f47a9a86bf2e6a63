#pragma once

#include "engine/math.h"

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What a sprite name shows, as the art list says it. How it is made is up to the view.
struct ArtPicture {
	enum class Kind {
		None,    // nothing on purpose
		Drawn,   // from the fields below
		Unknown, // no rule names it: a neutral picture with its text
	};

	Kind kind = Kind::Unknown;
	std::string name;  // as it was asked for
	std::string file;  // a picture, with its full path; or "shape:gem" and the like, drawn in the colour of the shade
	std::string frame; // a frame style, painted in the size of the sprite, and over the picture if there is one
	std::string sign;  // letters over or instead of the picture
	std::string signStyle = "sign";
	float signShare = 0;     // of the picture, for a sign in its middle; 0: the sign stands on the lower right corner
	Color shade{1, 1, 1, 0}; // moves the picture's colours to this one, as far as its alpha says
	int border = 0;          // px cut off on all sides
	int width = 0;           // natural size; 0: the file's
	int height = 0;
	bool figure = false;    // pixel art in team colours: enlarged without blur
	bool soft = false;      // light, or something else without a line round it
	int lifted = 0;         // painted on black, which is taken away up to this light
	bool portrait = false;  // a bust that stands on the lower edge
	Vector3 face;           // of a bust: the middle and the height of the head, as shares; small places show only that
	bool landscape = false; // fills its place; its colours stay behind what stands before it
	int fade = 0;           // px of the natural size over which its edges fade out, as on a map
	Rect part{0, 0, 1, 1};  // of the file, from its top left corner
};

// One picture of a clip, with what brings figures without pictures of their own to life.
struct ArtFrame {
	std::string file;
	int lift = 0;      // px up
	int push = 0;      // px forward
	bool sunk = false; // the upper half a little lower: the figure breathes out
};

// The pictures of a clip. How long it takes and when its blow lands is a matter of the rules (see `Clip`).
struct ArtClip {
	std::vector<ArtFrame> frames;
	std::string standing; // the figure at rest: where its feet are, whatever it does; empty for shots
	Color shade{1, 1, 1, 0};
	float size = 1;
	float seconds = 0; // of a round that goes on by itself, such as breathing; 0: as long as the clip

	const ArtFrame& At(float share) const;
};

struct ArtSound {
	std::string file; // empty: a known name that is silent
	float volume = 1;
};

// The one place that says which frames a clip has, which picture a sprite name shows and which file a sound name plays:
// `assets/art`, where each feature has a file. Rules with patterns serve whole families of names.
class Art {
public:
	Art();
	~Art();
	// That of the game, read when it is first asked for.
	static Art& Current();
	Art(Art&&) noexcept;
	Art& operator=(Art&&) noexcept;

	// Throws FileError.
	void Load(const std::filesystem::path& folder);
	void LoadText(const std::string& text, const std::string& name);

	const ArtPicture& Picture(const std::string& atlas, const std::string& name);
	// `sheet` may be empty when the clip's name holds the figure's: "NewArcher1Idle".
	const ArtClip* FindClip(const std::string& sheet, const std::string& name);
	// Nothing for a name that is not listed.
	const ArtSound* Sound(const std::string& name);

	// The names that were asked for and have no rule, as "atlas/name".
	const std::vector<std::string>& Unknown() const { return unknown; }
	// Every file that the list names, for the test that looks whether all are there.
	std::vector<std::string> Files() const;
	// Rules whose names are taken by a rule of another file, each with both places, for the test of the list.
	std::vector<std::string> Hidden() const;

private:
	friend class ArtReader;
	struct Rules;

	std::unique_ptr<Rules> rules;
	std::map<std::pair<std::string, std::string>, ArtPicture> pictures;
	std::map<std::pair<std::string, std::string>, std::unique_ptr<ArtClip>> clips;
	std::map<std::string, std::unique_ptr<ArtSound>> sounds;
	std::vector<std::string> unknown;
};

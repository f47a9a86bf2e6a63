#pragma once

#include "engine/component.h"
#include "engine/math.h"
#include "engine/signal.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A named run of pictures, with texts on some of its frames: "attack" is the moment in which a blow lands. How many
// frames it has is a matter of the rules; the art list maps them to the pictures there are.
struct Clip {
	std::string name;
	int frames = 1;
	float rate = 12; // frames a second
	bool loops = false;
	std::vector<std::pair<int, std::string>> events;

	float Length() const { return float(frames) / rate; }
};

// The clips of a figure. Where a name is not listed, the standards of the game answer: attacks, casts and hits have
// twelve frames at 15 a second with "attack" on the seventh.
class Clips {
public:
	virtual ~Clips() = default;
	// Nothing when the sheet has no clip of this name.
	virtual const Clip* Find(const std::string&, const std::string&) { return nullptr; }
};

// Plays the clips of one figure. Events come from its own step of the frame, never from within a call.
class ClipPlayer : public Component {
public:
	void Play(const std::string& name); // from the start
	void PlayOnce(const std::string& name);
	void PlayLooped(const std::string& name);
	void Stop() { playing = false; }
	void Pause() { paused = true; }
	void Resume() { paused = false; }
	bool Playing() const { return playing && !paused; }
	bool Has(const std::string& name) const;

	void ClipStep() override;
	// Moves on by hand, for figures that follow a time of their own.
	void Advance(float seconds);

	const std::string& ClipName() const;
	int Frame() const { return int(place); }
	// 0 to 1 through the clip.
	float Share() const;

	Signal<std::string> event;
	Signal<> finished; // only of clips that are played once

	std::string sheet; // the figure's set of pictures
	float rate = 1;    // factor on the clip's own rate
	bool byHand = false;

private:
	void Start(const std::string& name, bool loop);

	const Clip* clip = nullptr;
	std::string wanted;
	float place = 0;
	bool loops = false;
	bool playing = false;
	bool paused = false;
};

// A picture in the world: tinted, mirrored, sorted. Shows the current frame of the clip player on its node, or a
// picture.
class WorldSprite : public Component {
public:
	WorldSprite() : Component(Look::WorldSprite) {}

	std::string atlas;
	std::string name;
	Color color;
	Color flash{1, 1, 1, 0};            // laid over the picture, as strong as its alpha
	Color team{0.18f, 0.43f, 0.86f, 1}; // of a unit's cloth
	bool mirrored = false;
	int sortingOrder = 0;
	float glow = 0;
	// Height in units that the picture takes; 0: its own at 95 px a unit.
	float height = 0;
};

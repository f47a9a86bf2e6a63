#pragma once

#include "engine/component.h"
#include "engine/math.h"
#include "engine/signal.h"

#include <string>
#include <string_view>

// A named run of pictures, with texts on some of its frames: "attack" is the moment in which a blow lands. How many
// frames it has and how fast they go is a matter of the rules, whatever pictures the art list has for them.
struct Clip {
	int frames = 4;
	float rate = 12; // frames a second
	bool loops = true;
	// The frame that carries the event "attack"; below 0: none.
	int attack = -1;

	float Length() const { return float(frames) / rate; }

	// What a clip of this name is: "ArcherIdle", "MageAttackSE", "FireballEnd", "carry". Any other name is a shot in
	// its flight.
	static const Clip& Named(std::string_view name);
};

// Plays the clips of one figure. Events come from its own step of the frame, never from within a call.
class ClipPlayer : public Component {
public:
	// From the start, at the clip's own rate.
	void Play(const std::string& name);
	void PlayOnce(const std::string& name);
	void PlayLooped(const std::string& name);
	void Stop() { playing = false; }
	void Pause() { paused = true; }
	void Resume() { paused = false; }
	bool Playing() const { return playing && !paused; }

	void ClipStep() override;
	// Moves on by hand, for figures that follow a time of their own. Events come from within this call.
	void Advance(float seconds);
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	const std::string& ClipName() const { return name; }
	int Frame() const;
	// 0 to 1 through the clip.
	float Share() const;
	float FramesPerSecond() const { return clip->rate * rate; }
	void SetFramesPerSecond(float frames) { rate = frames / clip->rate; }

	Signal<std::string> event;
	Signal<> finished; // only of clips that are played once

	std::string sheet; // the figure's set of pictures
	float rate = 1;    // factor on the clip's own rate
	bool byHand = false;

private:
	void Start(const std::string& newName, bool loop);

	const Clip* clip = &Clip::Named({});
	std::string name;
	float place = 0;   // in frames
	int nextFrame = 0; // the first one whose event has not been told
	int starts = 0;
	bool loops = false;
	bool playing = false;
	bool paused = false;
};

// A picture in the world: tinted, mirrored, sorted. Shows the current frame of the clip player on its node, or a
// picture.
class WorldSprite : public Component {
public:
	WorldSprite() : Component(Look::WorldSprite) {}
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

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

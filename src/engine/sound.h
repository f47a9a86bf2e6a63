#pragma once

#include "engine/ref.h"

#include <cstdint>
#include <string>
#include <vector>

// Plays one sound of the art list at a time. Playing and ending run by the game's time, with or without a device; a
// listed sound without a file is silence.
class SoundSource : public Object {
public:
	SoundSource();
	~SoundSource() override;

	void Play(const std::string& name); // from the start
	void Stop();
	bool IsPlaying() const;
	float Position() const; // seconds

	const std::string& Name() const { return name; }
	const std::string& File() const { return file; }
	float Length() const { return length; }
	// Raised by each start, so that the view knows one from the other.
	int32_t Starts() const { return starts; }

	float volume = 1;
	bool loop = false;
	bool music = false; // long, and only one at a time

	// All sources of the game, for the view.
	static const std::vector<SoundSource*>& All();

private:
	std::string name;
	std::string file;
	float length = 0;
	double startTime = 0;
	int32_t starts = 0;
	bool playing = false;
};

namespace Sounds {

enum class State {
	Playable,
	Silent, // not in the art list, or without a file
	Damaged // there, but not readable
};
State StateOf(const std::string& name);
// In seconds; 0 for a file that cannot be read.
float LengthOf(const std::string& file);

} // namespace Sounds

#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

class SoundSource;
struct Mix_Chunk;
struct _Mix_Music;

// Lets the sound sources of the game be heard. Without a device it does nothing.
class Speakers {
public:
	Speakers();
	~Speakers();
	Speakers(const Speakers&) = delete;

	// Starts, stops and adjusts what the sources say now. Called once a frame.
	void Update();

private:
	struct Channel {
		int32_t starts = 0;
		int channel = -1;
	};

	void UpdateMusic(const SoundSource& source, Channel& state);
	void UpdateEffect(const SoundSource& source, Channel& state);
	Mix_Chunk* Load(const std::string& file);

	bool works = false;
	std::map<const SoundSource*, Channel> channels;
	std::map<std::string, std::shared_ptr<Mix_Chunk>> chunks;
	std::shared_ptr<_Mix_Music> track;
};

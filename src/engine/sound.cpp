/*
 * Keeps track of which sounds are playing, going by the game's time and the length of the files;
 * it outputs no audio itself. `Play` looks the name up in the art list, takes the length from
 * `Sounds::LengthOf` and notes the start time, from which `Position` and `IsPlaying` are worked
 * out on demand. Each source enters itself in a list of the current game and leaves it when
 * destroyed.
 */
#include "engine/sound.h"

#include "engine/art.h"
#include "engine/game.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>

namespace {

// Seconds that music without a usable file is taken to last.
constexpr float silentTrack = 90;

struct Sources {
	std::vector<SoundSource*> all;
};

// Lowest byte first: 0x44, 0xAC, 0, 0 gives 68 + 172 * 256 = 44100. Bytes beyond the end count as
// zero.
uint64_t ReadNumber(const std::string& bytes, size_t at, size_t length) {
	uint64_t number = 0;
	for (size_t i = 0; i < length && at + i < bytes.size(); i++)
		number |= uint64_t(uint8_t(bytes[at + i])) << (8 * i);
	return number;
}

// The last page of an Ogg file tells how many samples there are, the first one how many make a second.
float OggLength(std::ifstream& file) {
	std::string head(64, '\0');
	file.read(head.data(), std::streamsize(head.size()));
	const uint64_t rate = ReadNumber(head, 40, 4);
	file.seekg(0, std::ios::end);
	const std::streamoff size = file.tellg();
	// An Ogg page is shorter than 64 KiB, so this tail reaches back to the start of the last one.
	std::string tail(size_t(std::min<std::streamoff>(size, 65536)), '\0');
	file.seekg(size - std::streamoff(tail.size()));
	file.read(tail.data(), std::streamsize(tail.size()));
	const size_t page = tail.rfind("OggS");
	return rate == 0 || page == std::string::npos ? 0 : float(double(ReadNumber(tail, page + 6, 8)) / double(rate));
}

float WaveLength(std::ifstream& file) {
	// Expects the plain 44-byte header with the data size at byte 40. 882000 bytes at 176400 a
	// second make 5 seconds.
	std::string head(44, '\0');
	file.read(head.data(), std::streamsize(head.size()));
	const uint64_t bytesPerSecond = ReadNumber(head, 28, 4);
	return bytesPerSecond == 0 ? 0 : float(double(ReadNumber(head, 40, 4)) / double(bytesPerSecond));
}

} // namespace

Sounds::State Sounds::StateOf(const std::string& name) {
	const ArtSound* sound = Art::Current().Sound(name);
	// Given to the check so that a file system error counts as no file instead of throwing.
	std::error_code error;
	if (!sound || !std::filesystem::is_regular_file(sound->file, error))
		return State::Silent;
	return LengthOf(sound->file) > 0 ? State::Playable : State::Damaged;
}

// A file that is missing or broken may be installed while the game runs.
float Sounds::LengthOf(const std::string& path) {
	static std::map<std::string, float> lengths;
	if (const auto known = lengths.find(path); known != lengths.end())
		return known->second;
	std::ifstream file(path, std::ios::binary);
	std::string mark(4, '\0');
	if (!file.read(mark.data(), 4))
		return 0;
	file.seekg(0);
	const float length = mark == "OggS" ? OggLength(file) : mark == "RIFF" ? WaveLength(file) : 0;
	// A length of 0 is not kept, so the file is looked at again next time.
	if (length > 0)
		lengths[path] = length;
	return length;
}

SoundSource::SoundSource() {
	Game::Current().Slot<Sources>().all.push_back(this);
}

SoundSource::~SoundSource() {
	std::erase(Game::Current().Slot<Sources>().all, this);
}

const std::vector<SoundSource*>& SoundSource::All() {
	return Game::Current().Slot<Sources>().all;
}

void SoundSource::Play(const std::string& newName) {
	// Comes before the lookup: an unknown name also ends the sound that was playing.
	Stop();
	const ArtSound* sound = Art::Current().Sound(newName);
	if (!sound)
		return;
	name = newName;
	file = sound->file;
	length = file.empty() ? 0 : Sounds::LengthOf(file);
	if (length <= 0 && music)
		length = silentTrack;
	startTime = Game::Current().Time();
	playing = true;
	// Grows with each start, even when the same name is played again.
	starts++;
}

void SoundSource::Stop() {
	playing = false;
}

float SoundSource::Position() const {
	if (!playing)
		return 0;
	const double passed = Game::Current().Time() - startTime;
	// At 10 seconds into a sound of 4, a loop stands at 2 and a single run stays at 4. The check
	// of the length avoids a division by zero in `fmod`.
	return float(loop && length > 0 ? std::fmod(passed, double(length)) : std::min(passed, double(length)));
}

bool SoundSource::IsPlaying() const {
	// `playing` stays set after a sound has run out, so the time has to decide.
	return playing && (loop || Game::Current().Time() - startTime < double(length));
}

#include "engine/clip.h"

#include "engine/game.h"

#include <algorithm>
#include <cmath>

namespace {

struct NamedClip {
	std::string_view end; // of the clip's name
	Clip clip;
};

// The battle is balanced by these: a blow lands 0.4 s after its clip has begun.
constexpr NamedClip clips[] = {
    {"Idle", {6, 8, true}},         {"idle", {6, 8, true}},         {"Walk", {8, 12, true}},
    {"walk", {8, 12, true}},        {"carry", {8, 12, true}},       {"AttackSE", {12, 15, false, 6}},
    {"Skill", {12, 15, false, 6}},  {"Skill1", {12, 15, false, 6}}, {"Hit", {12, 15, false, 6}},
    {"attack", {12, 15, false, 6}}, {"End", {6, 15, false}},        {"Firebreath", {6, 15, false}},
    {"Fireburst", {6, 15, false}},  {"Ejector", {6, 10, false}},    {"Open", {10, 10, false}},
    {"Title", {32, 8, true}},
};

constexpr size_t usualLength = 32; // of a clip's name, so that a later one needs no more room

constexpr Clip shot{4, 12, true};

} // namespace

const Clip& Clip::Named(std::string_view name) {
	for (const NamedClip& known : clips)
		if (name.ends_with(known.end))
			return known.clip;
	return shot;
}

void ClipPlayer::Start(const std::string& newName, bool loop) {
	name.reserve(usualLength);
	name = newName;
	clip = &Clip::Named(name);
	loops = loop;
	place = 0;
	nextFrame = 0;
	rate = 1;
	starts++;
	playing = true;
}

void ClipPlayer::Play(const std::string& newName) {
	Start(newName, Clip::Named(newName).loops);
}

void ClipPlayer::PlayOnce(const std::string& newName) {
	Start(newName, false);
}

void ClipPlayer::PlayLooped(const std::string& newName) {
	Start(newName, true);
}

void ClipPlayer::ClipStep() {
	if (!byHand)
		Advance(FrameTime());
}

void ClipPlayer::Advance(float seconds) {
	if (!Playing())
		return;
	// No rate, however it was computed, passes more than this in one step.
	constexpr float most = 1000;
	const float way = seconds * FramesPerSecond();
	place += way > 0 ? std::min(way, most) : 0;
	const int start = starts;
	// A handler can play another clip, pause this one or hide its figure; only the first ends the telling.
	while (playing && start == starts) {
		const int last = std::min(int(place), clip->frames - 1);
		if (clip->attack >= nextFrame && clip->attack <= last) {
			nextFrame = clip->attack + 1;
			event("attack");
			continue;
		}
		nextFrame = last + 1;
		if (place < float(clip->frames))
			return;
		if (!loops) {
			playing = false;
			finished();
			return;
		}
		place -= float(clip->frames);
		nextFrame = 0;
	}
}

int ClipPlayer::Frame() const {
	return std::min(int(place), clip->frames - 1);
}

float ClipPlayer::Share() const {
	return std::min(place / float(clip->frames), 1.0f);
}

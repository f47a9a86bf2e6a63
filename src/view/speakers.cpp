/*
 * Each frame compares what the sound sources say with what was last done for them, and starts,
 * stops or sets the volume of SDL_mixer to match. The count of starts is the signal: when it
 * differs from the remembered one, the sound begins anew. Effects get a channel each, while music
 * shares the one track that the mixer can play.
 */
#include "view/speakers.h"

#include "engine/log.h"
#include "engine/sound.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>
#include <algorithm>
#include <cmath>

constexpr int mostAtOnce = 32;

Speakers::Speakers() {
	works = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
	if (works)
		Mix_AllocateChannels(mostAtOnce);
	else
		Log::Info(std::string("The game is silent: ") + SDL_GetError());
}

Speakers::~Speakers() {
	if (!works)
		return;
	// Playback stops first and the sounds are freed next, because the mixer must still be open for
	// that.
	Mix_HaltChannel(-1);
	Mix_HaltMusic();
	track.reset();
	chunks.clear();
	Mix_CloseAudio();
}

// 0.5 becomes 64 of 128.
static int ToVolume(float volume) {
	return int(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

// A file that fails to load stays in the map as null, so it is not read again at the next start.
Mix_Chunk* Speakers::Load(const std::string& file) {
	const auto [entry, added] = chunks.try_emplace(file);
	if (added && !file.empty())
		entry->second.reset(Mix_LoadWAV(file.c_str()), [](Mix_Chunk* chunk) {
			if (chunk)
				Mix_FreeChunk(chunk);
		});
	return entry->second.get();
}

void Speakers::UpdateEffect(const SoundSource& source, Channel& state) {
	if (state.starts != source.Starts()) {
		state.starts = source.Starts();
		if (state.channel >= 0)
			Mix_HaltChannel(state.channel);
		Mix_Chunk* chunk = source.IsPlaying() ? Load(source.File()) : nullptr;
		state.channel = chunk ? Mix_PlayChannel(-1, chunk, source.loop ? -1 : 0) : -1;
	}
	if (state.channel < 0)
		return;
	if (source.IsPlaying()) {
		Mix_Volume(state.channel, ToVolume(source.volume));
	} else {
		Mix_HaltChannel(state.channel);
		state.channel = -1;
	}
}

void Speakers::UpdateMusic(const SoundSource& source, Channel& state) {
	if (state.starts != source.Starts()) {
		state.starts = source.Starts();
		Mix_HaltMusic();
		track.reset();
		if (source.IsPlaying() && !source.File().empty())
			track.reset(Mix_LoadMUS(source.File().c_str()), [](Mix_Music* music) {
				if (music)
					Mix_FreeMusic(music);
			});
		// Music counts plays and effects count repeats: 1 here and 0 there both mean once.
		if (track)
			Mix_PlayMusic(track.get(), source.loop ? -1 : 1);
	}
	Mix_VolumeMusic(ToVolume(source.volume));
	if (!source.IsPlaying() && track) {
		Mix_HaltMusic();
		track.reset();
	}
}

void Speakers::Update() {
	if (!works)
		return;
	const auto& sources = SoundSource::All();
	std::erase_if(channels, [&](const auto& entry) {
		const bool gone = std::find(sources.begin(), sources.end(), entry.first) == sources.end();
		if (gone && entry.second.channel >= 0)
			Mix_HaltChannel(entry.second.channel);
		return gone;
	});
	for (const SoundSource* source : sources) {
		if (source->Starts() == 0)
			continue;
		source->music ? UpdateMusic(*source, channels[source]) : UpdateEffect(*source, channels[source]);
	}
}

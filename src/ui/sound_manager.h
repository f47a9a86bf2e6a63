#pragma once

#include "engine/sound.h"
#include "engine/task.h"
#include "foundation/singleton.h"

#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

struct GameFlow;

// Plays the music and the short sounds of the whole game. What is asked for several times between two fixed steps
// sounds once.
class SoundManager : public SingletonMono_Destroyable<SoundManager> {
public:
	static void Join(GameFlow& flow);

	// The volumes and the sound of the buttons, for the title.
	void Init();
	// All other sounds.
	void SetSoundList();

	// An unknown name is silent, and so is one that is not loaded yet.
	static void Play(const std::string& name);
	// What every button does first: it sounds, trembles, and ends tooltips and short notices.
	static void PlayButtonClick();

	// A named track goes round until another one is asked for. An empty key plays the rotation of all tracks. Only a
	// forced track starts while music is switched off.
	void PlayBGM(const std::string& trackKey = {}, bool force = false);
	void StopBGM();
	// Or on its way.
	bool IsPlaying(const std::string& trackKey) const { return track == trackKey; }

	// By the options; the settings try others out.
	void SetBGMVolume(float volume = -1);
	void SetEffectVolume(float volume = -1);

	void Made() override;
	void FixedStep() override;

private:
	// A sound with the few sources that play it in turn.
	struct Effect {
		std::string name;
		std::deque<SoundSource> sources;
		size_t next = 0;
		float volumeFactor = 1;
		bool queued = false;
	};

	Task<> AddEffectSound(std::string name, float volumeFactor);
	Sounds::State Check(const std::string& name);
	void TellSilence(const std::string& name);
	Task<> SetBGM(std::string trackKey, bool loop);
	void PlayBGMusic() { PlayBGM(); }

	std::map<std::string, Effect> effects;
	std::vector<Effect*> queue;
	std::set<std::string> silent; // names that the art list lacks, and an empty one for those without a file
	SoundSource bgm;
	std::string track; // the last one asked for
	Task<> loadingTrack;
	float effectVolume = 0.05f;
	int32_t currentPlayBGMIndex = 0;
};

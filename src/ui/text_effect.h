#pragma once

#include "engine/binding.h"
#include "engine/label.h"
#include "engine/task.h"
#include "foundation/enum.h"
#include "foundation/singleton.h"

#include <string>
#include <string_view>
#include <vector>

class Particles;

// A word that pops up over a burst of light, and is gone before it is in the way.
//
//     <Layers name="effects" class="TextEffect"><Value name="effect" is="LevelUpBurst"/><Label
//     name="textLabel"/></Layers>
class TextEffect : public Component {
public:
	// Anew when it is still running.
	void StartEffect(std::string text);
	void StopEffect();
	bool IsShow() const { return textLabel->Active(); }

	void Made() override;

private:
	Task<> Run(std::string text);

	Ref<Label> textLabel;
	std::string effect; // of assets/effects
	BIND(TextEffect, textLabel, effect)

	Ref<Particles> textParticleSystem;
	Task<> ieEffect;
};

ENUM(eParticleEffectType, ReinforceEffect, PromoteEffect, LevelUpEffect)

// Celebrates what the player has made better, with a word and a sound.
class ParticleEffectManager : public SingletonMono_Destroyable<ParticleEffectManager> {
public:
	// Promotions and level-ups have words of their own for an empty text.
	void ShowEffect(eParticleEffectType type, std::string text = {});
	// Ends the level-up. The other two come together with the window that opens.
	void StopEffects();

	void Made() override;

private:
	std::vector<Ref<TextEffect>> effects;
	BIND(ParticleEffectManager, effects)
};

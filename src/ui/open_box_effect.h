#pragma once

#include "engine/binding.h"
#include "foundation/enum.h"
#include "foundation/singleton.h"

#include <vector>

class Particles;

// What opens: one chest, or many at once.
ENUM(eOpenBoxEffectType, Effect1, Effect2)

// Light that bursts out of what the player opens, and dust of gold that sinks after it. It ends with every window that
// opens or closes, so a window plays it in the `Show` that fills it.
class OpenBoxEffect : public SingletonMono_Destroyable<OpenBoxEffect> {
public:
	void ShowEffect(eOpenBoxEffectType type);
	void StopEffects();

	void Made() override;

private:
	BIND(OpenBoxEffect)

	std::vector<Ref<Particles>> effects; // by type
};

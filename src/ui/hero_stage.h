#pragma once

#include "engine/binding.h"
#include "engine/sprite.h"

class UserCharacterInfo;

// A hero's bust in the light of his tier. Each layout places the parts as it needs them.
class HeroStage : public Component {
public:
	void Show(const UserCharacterInfo& hero);
	// A level gained or a promotion, over the bust.
	void Celebrate();

private:
	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<Sprite> bust;
	BIND(HeroStage, stage, rays, glow, bust)
};

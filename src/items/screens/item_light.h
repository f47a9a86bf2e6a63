#pragma once

#include "engine/binding.h"
#include "engine/sprite.h"

enum class eItemQuality : int32_t;

// The stage of an item, in the light of its grade. Each layout places the parts as it needs them.
class ItemLight : public Component {
public:
	void Show(eItemQuality quality);

private:
	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	BIND(ItemLight, stage, rays, glow)
};

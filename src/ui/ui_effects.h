#pragma once

#include "data/pooling_manager.h"
#include "engine/binding.h"
#include "engine/sprite.h"
#include "engine/task.h"
#include "foundation/singleton.h"

#include <string>
#include <string_view>
#include <vector>

// Effects measure in units of the battle. Below a node of the interface they need this scale to be as large as there.
constexpr float effectScale = 95.5f;

// Short bursts of light over an icon: a level gained, a skill learned.
class UIEffectManager : public SingletonMono_Destroyable<UIEffectManager> {
public:
	// Ten levels at once give one burst, not ten.
	void ShowEffect(const Widget& icon, std::string_view effectType = "LevelUpEffect", float playTime = 0.5f);
	// At a place of the interface, in units.
	void ShowEffect(Vector2 place, std::string_view effectType = "LevelUpEffect", float playTime = 0.5f);
	void ClearAll(std::string_view effectType = {}); // of one kind, or every one

	void FixedStep() override;

private:
	struct UIEffectInfo {
		std::string effectType;
		Ref<PoolingObjectInfo> poi;
		float playTime = 0;
		float sumTime = 0;
	};

	const UIEffectInfo* GetLastEffect(std::string_view effectType) const;
	BIND(UIEffectManager)

	std::vector<UIEffectInfo> effectList;
};

// One burst behind all that the node has, which removes itself.
void ShowBurst(std::string_view effect, Node& node);

// A ring that grows from the finger and fades.
class TouchEffect : public Component {
public:
	void Init(PoolingObjectInfo& pooled, Vector2 touch);

private:
	Task<> Run(Vector2 touch);

	Ref<Sprite> touchEffect;
	BIND(TouchEffect, touchEffect)

	Ref<PoolingObjectInfo> poi;
};

class TouchEffectManager : public SingletonMono_Destroyable<TouchEffectManager> {
public:
	// Where the player has touched the screen last.
	void ShowEffect();

private:
	BIND(TouchEffectManager)
};

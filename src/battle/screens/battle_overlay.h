#pragma once

#include "engine/binding.h"
#include "foundation/singleton.h"

#include <string_view>
#include <vector>

class HeroNickname;
class PoolingObjectInfo;
class Unit;
class UserCharacterInfo;

// What lies over the field: health bars and names above the units, numbers and balloons above all of them. While it
// stands, every new unit gets a bar, and a tap on a unit finds its hero.
class BattleOverlay : public SingletonMono_Destroyable<BattleOverlay> {
public:
	Ref<Node> battleUI_UnitContainer;
	Ref<Node> uiEffectContainer;

	// One of the pooled things of the interface, in one of the containers.
	static PoolingObjectInfo* Take(std::string_view name, Node& container);

	void Made() override;
	void Destroyed() override;
	void LateStep() override;

private:
	void ShowNickname(Unit& unit);
	void Select(UserCharacterInfo& hero);

	BIND(BattleOverlay, battleUI_UnitContainer, uiEffectContainer)

	std::vector<Ref<HeroNickname>> nicknames; // the own one first
};

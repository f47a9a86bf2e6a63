#pragma once

#include "engine/binding.h"
#include "engine/label.h"
#include "engine/ref.h"

#include <string>

class Unit;

// The player's name below his hero, in battles of many players.
class HeroNickname : public Component {
public:
	void Init(Unit& hero, const std::string& name);
	void LateStep() override;
	void DoDestroy();

private:
	Ref<Label> nickname;
	BIND(HeroNickname, nickname)

	Ref<Unit> unit;
};

#pragma once

#include "engine/binding.h"
#include "engine/label.h"
#include "engine/ref.h"

#include <string>
#include <vector>

class Unit;

// The player's name below his hero, in battles of many players.
class HeroNickname : public Component {
public:
	void Init(Unit& hero, const std::string& name);
	void DoDestroy();

	// Each below its hero. Where heroes crowd, names make room by a line or two; who finds none waits unseen. The first
	// ones choose first.
	static void Arrange(const std::vector<Ref<HeroNickname>>& names);

private:
	void Place(const std::vector<Rect>& taken);
	Rect GetRoom(int atLine, float margin) const;

	Ref<Label> nickname;
	BIND(HeroNickname, nickname)

	Ref<Unit> unit;
	Vector2 below; // the place right below the hero, in px
	int line = 0;
	float shift = 0; // in px, on the way to its line
};

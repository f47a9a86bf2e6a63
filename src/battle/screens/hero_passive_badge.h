#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

class SkillData;

// Marks the icon of a passive with a "P", and counts its stacks. Every window that shows skill icons binds them.
class HeroPassiveBadge : public Component {
public:
	static void Bind(Widget& icon, const SkillData& skill);
	// 0 hides the number.
	static void SetStacks(Widget& icon, int32_t count);

	void Click();

private:
	BIND(HeroPassiveBadge)
	HANDLERS(HeroPassiveBadge, Click)
};

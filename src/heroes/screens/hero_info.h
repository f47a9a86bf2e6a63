#pragma once

#include "engine/window.h"
#include "heroes/screens/hero_summary.h"

// What a hero can wear and do, wherever he is only offered.
class HeroInfo : public Window {
public:
	void Show(const Ref<UserCharacterInfo>& hero) { heroSummary->Show(*hero); }

private:
	Ref<HeroSummary> heroSummary;
	BIND(HeroInfo, heroSummary)
};

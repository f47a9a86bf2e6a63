#include "battle/screens/hero_nickname.h"

#include "battle/unit.h"
#include "foundation/scene_helpers.h"

void HeroNickname::Init(Unit& hero, const std::string& name) {
	nickname->SetText(name);
	unit = &hero;
}

void HeroNickname::LateStep() {
	constexpr float below = 0.6f;
	if (!unit || unit->IsDead()) {
		DoDestroy();
		return;
	}
	const Vector2 place = unit->GetCurPos();
	GetNode()->SetWorldPosition(ExtensionMethods::ToUIPosFromWorldPos({place.x, place.y - below}));
}

void HeroNickname::DoDestroy() {
	SetActive(false);
	Destroy(GetNode());
}

/*
 * Keeps players' names readable below crowded heroes by giving each a free line. One pass of
 * Arrange goes through the names in order: Place picks a line for each against the rectangles
 * already taken, and a name that found one adds its own. The order of the vector is therefore the
 * order of precedence. The line is chosen at once, while the position and the opacity follow over
 * the next frames.
 */
#include "battle/screens/hero_nickname.h"

#include "battle/unit.h"
#include "engine/game.h"
#include "foundation/scene_helpers.h"

#include <algorithm>

namespace {

constexpr int lines = 3;
constexpr float lineHeight = 18;

bool Meet(const Rect& a, const Rect& b) {
	return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

} // namespace

void HeroNickname::Init(Unit& hero, const std::string& name) {
	nickname->SetText(name);
	unit = &hero;
}

void HeroNickname::Arrange(const std::vector<Ref<HeroNickname>>& names) {
	std::vector<Rect> taken;
	for (const Ref<HeroNickname>& name : names) {
		if (!name)
			continue;
		if (!name->unit || name->unit->IsDead()) {
			name->DoDestroy();
			continue;
		}
		name->Place(taken);
		if (name->line < lines)
			taken.push_back(name->GetRoom(name->line, 0));
	}
}

Rect HeroNickname::GetRoom(int atLine, float margin) const {
	constexpr float gap = 8;
	const float width = nickname->Width() + gap + 2 * margin;
	return {below.x - width / 2, below.y - float(atLine) * lineHeight - margin, width, lineHeight + 2 * margin};
}

void HeroNickname::Place(const std::vector<Rect>& taken) {
	constexpr float footHeight = 0.6f;
	const Vector2 place = unit->GetCurPos();
	GetNode()->SetWorldPosition(ExtensionMethods::ToUIPosFromWorldPos({place.x, place.y - footHeight}));
	below = Flat(GetNode()->Position());

	// Another line needs more room than the present one: so names do not jump to and fro.
	const auto fits = [&](int atLine) {
		// A name 100 px wide takes 108 by 18 px on its present line, but must find 116 by 26 px
		// free on another one.
		const Rect room = GetRoom(atLine, atLine == line ? 0 : 4);
		return std::none_of(taken.begin(), taken.end(), [&](const Rect& other) { return Meet(room, other); });
	};
	int free = 0;
	while (free < lines && !fits(free))
		free++;
	// Equal to `lines` when none is free: the name then fades out within 0.2 s and takes no room
	// from later ones.
	line = free;
	const bool shown = line < lines;
	if (shown)
		shift = Lerp(shift, float(line) * lineHeight, std::min(FrameTime() * 12, 1.0f));
	nickname->color.a = std::clamp(nickname->color.a + (shown ? 5 : -5) * FrameTime(), 0.0f, 1.0f);
	GetNode()->SetPosition({below.x, below.y - shift});
}

void HeroNickname::DoDestroy() {
	SetActive(false);
	Destroy(GetNode());
}

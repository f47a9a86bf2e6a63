/*
 * Puts up to two square badges on a skill icon: the mark of a passive at one corner, the number of
 * its stacks at the opposite one. Each is loaded when first needed and later found again by its
 * child name, so an icon that is bound to one skill after another gets no second badge. Bind also
 * hides the number left by the skill before.
 */
#include "battle/screens/hero_passive_badge.h"

#include "engine/layouts.h"
#include "foundation/locale.h"
#include "heroes/skill_data.h"
#include "ui/tool_tip.h"

#include <algorithm>
#include <cmath>

// A square over a corner of the icon, 2 px within it.
static Node* Make(Widget& icon, const char* name, float size, float lettering, Vector2 corner) {
	Node* const badge = Layouts::Load(name, icon.GetNode());
	constexpr float margin = 2;
	// An icon 100 px wide gets a mark of 34 px, as 43 is clamped; its centre lies 50 - 19 = 31 px
	// from the middle.
	const float reach = size / 2 + margin;
	badge->SetPosition({corner.x * (icon.Width() / 2 - reach), corner.y * (icon.Height() / 2 - reach)});
	badge->Get<Widget>()->SetSize(size, size);
	badge->GetInChildren<Label>()->SetFontSize(std::nearbyint(size * lettering));
	return badge;
}

void HeroPassiveBadge::Bind(Widget& icon, const SkillData& skill) {
	SetStacks(icon, 0);
	Node* badge = icon.GetNode()->Child("PassiveBadge");
	if (!badge && skill.isHeroPassive)
		badge =
		    Make(icon, "PassiveBadge", std::clamp(std::nearbyint(icon.Width() * 0.43f), 24.0f, 34.0f), 0.86f, {-1, 1});
	if (badge)
		badge->SetActive(skill.isHeroPassive);
}

void HeroPassiveBadge::SetStacks(Widget& icon, int32_t count) {
	Node* badge = icon.GetNode()->Child("PassiveStacks");
	if (!badge && count > 0)
		badge =
		    Make(icon, "PassiveStacks", std::clamp(std::nearbyint(icon.Width() * 0.4f), 24.0f, 32.0f), 0.8f, {1, -1});
	if (!badge)
		return;
	badge->SetActive(count > 0);
	if (count > 0)
		badge->GetInChildren<Label>()->SetText(std::to_string(count));
}

void HeroPassiveBadge::Click() {
	ToolTip::Instance().Show(GetNode(), Locale::Text("패시브 스킬"));
}

/*
 * Shows an effect as an icon with its remaining seconds and builds the text that a tap opens. Both
 * kinds of icon put their description together from the same pieces, GetHead and GetRest. They
 * differ in what stands between: BuffIcon names the applied effect, DPSBuffIcon the basic
 * duration.
 */
#include "battle/screens/buff_icon.h"

#include "battle/bullet_info.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/tool_tip.h"

#include <cmath>

void BuffIcon::Init(std::shared_ptr<const BulletInfo> effect) {
	bi = std::move(effect);
	icon->Set(bi->GetEffectAtlas(), bi->GetEffectIcon());
	// Rounded up, so 2.3 seconds read as 3 and an effect in its last moments still shows 1.
	remainTime->SetText(Format("{0}s", int32_t(std::ceil(bi->GetRemainTime()))));
}

// Descriptions are written as lists; here they stand in one paragraph.
static std::string WithoutLines(std::string text) {
	std::erase_if(text, [](char letter) { return letter == '\r' || letter == '\n'; });
	// Searches from the start after each removal until no mark is left, so a dash with a space
	// behind it vanishes inside a sentence too.
	for (size_t mark; (mark = text.find("- ")) != std::string::npos;)
		text.erase(mark, 2);
	return text;
}

static std::string GetSeconds(std::string_view name, float time) {
	return Format("{0}: {1}s", Locale::Text(name), ExtensionMethods::ToDecimalPointFormat(time, 1));
}

// What it is, and what it does.
static std::string GetHead(const BulletInfo& effect) {
	// Whatever is not a Buff is written in red as a debuff.
	return Format("[b]{0}[/b]\n{1}\n\n{2}\n\n", effect.skillName,
	              effect.GetAppliedBuffType() == eBuffType::Buff ? "[00FF00]" + Locale::Text("버프 적용") + "[-]"
	                                                             : "[FF0000]" + Locale::Text("디버프 적용") + "[-]",
	              WithoutLines(effect.skillEffectDesc));
}

// For how long, and how much of a shield there still is.
static std::string GetRest(const BulletInfo& effect) {
	std::string text;
	// The shortened duration gets a line of its own only if it differs: with a finishTime of 10
	// and a GetFinishTime of 7, the line says 7.
	if (effect.IsDecreasedEffectTime() && effect.finishTime != effect.GetFinishTime())
		text += GetSeconds("감소된 효과 지속 시간", effect.GetFinishTime()) + "\n";
	text += GetSeconds("효과 남은 시간", effect.GetRemainTime());
	// A shield below 1 counts as used up and is left out.
	if (effect.shieldAmount >= 1)
		text +=
		    Format("\n{0}: {1}", Locale::Text("남은 쉴드량"), ExtensionMethods::ToWithAbbFormat(effect.shieldAmount));
	return text;
}

std::string BuffIcon::GetDescription(const BulletInfo& effect) {
	std::string text = GetHead(effect);
	if (const std::string applied = effect.GetAppliedEffect(); !applied.empty())
		text += Format("{0}: {1}\n\n", Locale::Text("적용 효과"), applied);
	return text + GetRest(effect);
}

void BuffIcon::OnClick_Info() {
	ToolTip::Instance().Show(GetNode(), GetDescription(*bi));
}

std::string DPSBuffIcon::GetDescription(const BulletInfo& effect) {
	return GetHead(effect) + GetSeconds("기본 효과 지속 시간", effect.finishTime) + "\n" + GetRest(effect);
}

void DPSBuffIcon::OnClick_Info() {
	// GetDescription is static and therefore not chosen by the object's type. Without this
	// override a tap would show the text of BuffIcon.
	ToolTip::Instance().Show(GetNode(), GetDescription(*bi));
}

/*
 * Shows the weapon and armour of a job and names them in tool tips. Show keeps the job for the two
 * taps.
 */
#include "heroes/screens/job_gear.h"

#include "data/job_names.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/tool_tip.h"

void JobGear::Show(eUnitJob shown) {
	job = shown;
	heroWeaponIcon->Set("uiIcon", Util::GetWeaponIcon(job));
	heroWeapon->SetText(Format("{0}: {1}", Locale::Text("주무기"), Util::GetWeaponString(job)));
	// The armour type doubles as the number of icons to light: type 2 lights icons 0 and 1.
	for (size_t i = 0; i < heroArmor.size(); i++)
		heroArmor[i]->SetActive(int32_t(i) < int32_t(Util::GetArmorType(job)));
	heroArmorName->SetText(Format("{0}: {1}", Locale::Text("방어구"), Util::GetArmorString(job)));
}

void JobGear::OnClick_Weapon() {
	ToolTip::Instance().Show(heroWeaponIcon->GetNode(), Util::GetWeaponString(job));
}

void JobGear::OnClick_Armor() {
	std::string names;
	// Types count from 1, and a job wears its own type and those below it, so type 2 gives two
	// lines.
	for (int32_t type = 1; type <= int32_t(Util::GetArmorType(job)); type++)
		names += (names.empty() ? "" : "\n") + Util::GetArmorTypeString(eArmorType(type));
	ToolTip::Instance().Show(heroArmorName->GetNode(), names);
}

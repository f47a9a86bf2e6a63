#pragma once

#include "data/unit_kinds.h"
#include "engine/binding.h"
#include "engine/controls.h"

#include <vector>

// The weapon and the kinds of armour that a job wears, each explained by a tap. Layouts use it as "parts/JobGear".
class JobGear : public Component {
public:
	void Show(eUnitJob shown);

	void OnClick_Weapon();
	void OnClick_Armor1() { TellArmor(eArmorType::Fabric); }
	void OnClick_Armor2() { TellArmor(eArmorType::Leather); }
	void OnClick_Armor3() { TellArmor(eArmorType::Chain); }
	void OnClick_Armor4() { TellArmor(eArmorType::Plate); }

private:
	void TellArmor(eArmorType type);

	Ref<Sprite> heroWeaponIcon;
	Ref<Label> heroWeapon;
	std::vector<Ref<Node>> heroArmor; // from fabric to plate
	Ref<Label> heroArmorName;
	BIND(JobGear, heroWeaponIcon, heroWeapon, heroArmor, heroArmorName)
	HANDLERS(JobGear, OnClick_Weapon, OnClick_Armor1, OnClick_Armor2, OnClick_Armor3, OnClick_Armor4)

	eUnitJob job = eUnitJob::Tank;
};

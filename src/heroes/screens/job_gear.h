#pragma once

#include "data/unit_kinds.h"
#include "engine/binding.h"
#include "engine/controls.h"

#include <vector>

// The weapon and the kinds of armour that a job wears. A tap names them. Layouts use it as "parts/JobGear".
class JobGear : public Component {
public:
	void Show(eUnitJob shown);

	void OnClick_Weapon();
	void OnClick_Armor();

private:
	Ref<Sprite> heroWeaponIcon;
	Ref<Label> heroWeapon;
	std::vector<Ref<Node>> heroArmor; // from fabric to plate
	Ref<Label> heroArmorName;
	BIND(JobGear, heroWeaponIcon, heroWeapon, heroArmor, heroArmorName)
	HANDLERS(JobGear, OnClick_Weapon, OnClick_Armor)

	eUnitJob job = eUnitJob::Tank;
};

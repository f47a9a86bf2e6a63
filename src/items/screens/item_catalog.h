/*
 * Holds a choice of kind and grade, made by tapping tabs or by calling Choose. A tap on one row
 * keeps the choice of the other. Listeners get no arguments and read the new values from the
 * fields, which are set before the signal fires.
 */
#pragma once

#include "engine/binding.h"
#include "engine/signal.h"
#include "items/item_info.h"
#include "ui/tabs.h"

// Two rows of tabs that choose among all items that there are: a kind, and a grade.
class ItemCatalog : public Component {
public:
	// The values index kindTabs, so the tabs must stand in this order.
	enum Kind { All, Weapon, Armor, Accessory, Material };

	void Choose(Kind chosen, eItemQuality quality);
	Signal<> changed;

	void OnClick_Kind1() { Choose(All, itemQuality); }
	void OnClick_Kind2() { Choose(Weapon, itemQuality); }
	void OnClick_Kind3() { Choose(Armor, itemQuality); }
	void OnClick_Kind4() { Choose(Accessory, itemQuality); }
	void OnClick_Kind5() { Choose(Material, itemQuality); }
	void OnClick_Tab1() { Choose(kind, eItemQuality::C); }
	void OnClick_Tab2() { Choose(kind, eItemQuality::B); }
	void OnClick_Tab3() { Choose(kind, eItemQuality::A); }
	void OnClick_Tab4() { Choose(kind, eItemQuality::S); }

	std::vector<Ref<TabItem>> kindTabs;
	std::vector<Ref<TabItem>> tabs; // by grade
	Kind kind = All;
	eItemQuality itemQuality = eItemQuality::C;

private:
	BIND(ItemCatalog, kindTabs, tabs)
	HANDLERS(ItemCatalog, OnClick_Kind1, OnClick_Kind2, OnClick_Kind3, OnClick_Kind4, OnClick_Kind5, OnClick_Tab1,
	         OnClick_Tab2, OnClick_Tab3, OnClick_Tab4)
};

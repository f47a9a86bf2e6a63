/*
 * Stores the chosen kind and grade, selects their tabs and then tells the listeners.
 */
#include "items/screens/item_catalog.h"

void ItemCatalog::Choose(Kind chosen, eItemQuality quality) {
	kind = chosen;
	itemQuality = quality;
	for (size_t i = 0; i < kindTabs.size(); i++)
		kindTabs[i]->SetSelect(i == size_t(kind));
	for (size_t i = 0; i < tabs.size(); i++)
		tabs[i]->SetSelect(i == size_t(itemQuality));
	changed();
}

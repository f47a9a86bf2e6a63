/*
 * Keeps one layout name per battle tab in a function-local array, which exists by the first offer
 * even during static initialisation.
 */
#include "ui/hub_tabs.h"

#include <array>
#include <utility>

static std::array<std::string, size_t(ePvPMenu::Max)>& Offered() {
	static std::array<std::string, size_t(ePvPMenu::Max)> layouts;
	return layouts;
}

bool HubTabs::Offer(ePvPMenu menu, std::string layout) {
	Offered()[size_t(menu)] = std::move(layout);
	return true;
}

const std::string& HubTabs::GetLayout(ePvPMenu menu) {
	return Offered()[size_t(menu)];
}

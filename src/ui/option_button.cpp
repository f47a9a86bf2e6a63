/*
 * Shows as many of the laid-out buttons as there are titles and marks the chosen one.
 */
#include "ui/option_button.h"

#include <algorithm>

void OptionButtons::Init(const std::vector<std::string>& titles, size_t selected) {
	for (size_t i = 0; i < options.size(); i++) {
		options[i]->SetActive(i < titles.size());
		if (i >= titles.size())
			continue;
		options[i]->Init(titles[i]);
		// `Init` may run again on the same buttons; a handler left over would answer each press
		// twice.
		options[i]->clicked.DisconnectAll();
		options[i]->clicked.Connect(this, [this, i](OptionButton&) {
			Select(i);
			changed();
		});
	}
	// Goes past `changed`, which only a press sends.
	Select(std::min(selected, titles.size() - 1));
}

void OptionButtons::Select(size_t index) {
	selectedIndex = index;
	for (size_t i = 0; i < options.size(); i++)
		options[i]->SetSelect(i == index);
}

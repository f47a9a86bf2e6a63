#pragma once

#include "ui/tabs.h"

#include <string>
#include <vector>

// One of a few choices that exclude each other.
class OptionButton : public TabItem {
public:
	void OnClick_Select() { clicked(*this); }
	Signal<OptionButton&> clicked;

private:
	BIND(OptionButton)
	HANDLERS(OptionButton, OnClick_Select)
};

// All of them in a row.
//
//     <Row name="durations" class="OptionButtons" gap="10"><Use layout="OptionButton" name="options" count="3"
//     grow="1"/></Row>
class OptionButtons : public Component {
public:
	void Init(const std::vector<std::string>& titles, size_t selected);
	size_t GetSelectedIndex() const { return selectedIndex; }
	Signal<> changed; // by the player

private:
	void Select(size_t index);

	std::vector<Ref<OptionButton>> options;
	BIND(OptionButtons, options)

	size_t selectedIndex = 0;
};

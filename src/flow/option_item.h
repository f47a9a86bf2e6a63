#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/game_option.h"
#include "ui/option_button.h"

#include <string>

// The control of one option, which a layout names. It shows what is set, and stores the player's choice only when it is
// applied.
class OptionItem : public Component {
public:
	virtual void Show() {}
	virtual void Apply() const {}
	eOptionType Option() const;

private:
	std::string option;
	BIND(OptionItem, option)
};

// A few choices.
class OptionChoice : public OptionItem {
public:
	void Show() override;
	void Apply() const override;
	int32_t GetSelectedIndex() const { return int32_t(buttons->GetSelectedIndex()); }

private:
	Ref<OptionButtons> buttons;
	BIND(OptionChoice, buttons)
};

// A volume or a brightness.
class OptionSlider : public OptionItem {
public:
	void Show() override;
	void Apply() const override;
	Slider& GetSlider() const { return *slider; }

private:
	Ref<Slider> slider;
	BIND(OptionSlider, slider)
};

// On or off.
class OptionToggle : public OptionItem {
public:
	void Show() override;
	void Apply() const override;

private:
	Ref<Toggle> toggle;
	BIND(OptionToggle, toggle)
};

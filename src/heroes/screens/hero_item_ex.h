#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/message_box_manager.h"

class UserCharacterInfo;

// Buys reinforce levels for the hero of the hero view: 1, 10 or 100 at once. At the cap it leads to the next one.
class HeroItemEx : public Component, public iMessageBox {
public:
	void Init(UserCharacterInfo& shown);
	void UpdateInfo();

	void Made() override;
	void Step() override;
	void OnClick_Button1() { DoReinforce(0); }
	void OnClick_Button2() { DoReinforce(1); }
	void OnClick_Button3() { DoReinforce(2); }
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateInfo(); }

	Signal<> reinforced;

private:
	bool IsAtCap() const;
	void DoReinforce(size_t which);

	std::vector<Ref<Button>> button;
	std::vector<Ref<Label>> buttonLabel;
	std::vector<Ref<Label>> amount;
	BIND(HeroItemEx, button, buttonLabel, amount)
	HANDLERS(HeroItemEx, OnClick_Button1, OnClick_Button2, OnClick_Button3)

	Ref<UserCharacterInfo> hero;
};

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <string>

// A country in a list to choose from, by its flag and code. The cell without a code takes the choice back.
class FlagIconItem : public Component {
public:
	void Init(std::string code, bool isSelected = false);
	void SetSelect(bool select) { selectFrame->SetActive(select); }
	bool IsSelected() const { return selectFrame->ActiveSelf(); }
	const std::string& GetLang() const { return lang; }

	void OnClick_Select() { selected(lang); }

	// For the list that shows the cell, which marks the chosen one.
	Signal<const std::string&> selected;
	// Back in its pool nobody hears from it.
	void Forget() { selected.DisconnectAll(); }

private:
	Ref<Sprite> icon;
	Ref<Label> label;
	Ref<Node> selectFrame;
	Ref<Node> closeContainer;
	BIND(FlagIconItem, icon, label, selectFrame, closeContainer)
	HANDLERS(FlagIconItem, OnClick_Select)

	std::string lang;
};

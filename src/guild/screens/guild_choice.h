/*
 * Gives a guild member's cell a toggle and a line of text, so that a list can ask each cell
 * whether its member is chosen.
 */
#pragma once

#include "guild/screens/guild_person.h"
#include "ui/cell_list.h"

// A member who can be chosen among others.
class GuildChoiceItem : public GuildPerson {
public:
	void Init(const GuildUserInfo& person, bool on, bool free = true);
	void SetText(const std::string& text) { state->SetText(text); }
	void ShowStage() { SetText(GetStage()); }

	Toggle& GetToggle() const { return *toggle; }
	bool IsOn() const { return toggle->IsOn(); }
	// Called before a cell is filled again, or listeners of the earlier filling would still
	// answer.
	void Forget() { toggle->changed.DisconnectAll(); }

private:
	Ref<Label> state;
	Ref<Toggle> toggle;
	BIND(GuildChoiceItem, state, toggle)
};

using GuildChoices = CellList<GuildChoiceItem>;

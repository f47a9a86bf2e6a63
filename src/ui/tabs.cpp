/*
 * Paints tabs as on or off and reports a tap to the window that owns the bar. A tap goes from the
 * item to its bar, which tells the caller first and then repaints its items. Init of the bar has
 * to come before, because the items take their pictures from it.
 */
#include "ui/tabs.h"

#include "ui/sound_manager.h"

// -- a tab of a bar

void TabControlItem::Init(TabControl& bar, int index) {
	// Set first, because SetActiveTab below reads the pictures from the parent.
	parent = &bar;
	tabIndex = index;
	SetShowNew(false);
	SetShowIcon(false);
	SetActiveTab(false);
}

// Without one the icon stands alone.
void TabControlItem::SetLabel(std::string text) {
	label->SetActive(!text.empty());
	label->SetText(std::move(text));
}

void TabControlItem::SetActiveTab(bool active) {
	isActive = active;
	Get<Button>()->Picture()->SetName(active ? parent->tabOnImage : parent->tabOffImage);
	label->SetStyle(active ? "tabOn" : "tabOff");
}

void TabControlItem::OnClick_Tab() {
	if (isActive)
		return;
	SoundManager::PlayButtonClick();
	parent->SetActiveTab(tabIndex, true, true);
}

// -- the bar

void TabControl::Init(iTabControl* newCaller, int index) {
	caller = newCaller;
	tabControlIndex = index;
	for (size_t i = 0; i < tabItems.size(); i++)
		tabItems[i]->Init(*this, int(i));
}

void TabControl::SetActiveTab(int tabIndex, bool setActive, bool fireChangedTabEvent) {
	// The caller hears this while GetActivedIndex still gives the old tab. A tab that it sets from
	// inside OnChangedTab is painted over by the loop below.
	if (fireChangedTabEvent && caller)
		caller->OnChangedTab(tabControlIndex, tabIndex);
	// An index that no tab has, such as -1, turns them all off.
	for (size_t i = 0; i < tabItems.size(); i++)
		tabItems[i]->SetActiveTab(setActive && int(i) == tabIndex);
}

int TabControl::GetActivedIndex() const {
	const auto active = std::ranges::find_if(tabItems, [](const Ref<TabControlItem>& tab) { return tab->IsActive(); });
	return active == tabItems.end() ? -1 : int(active - tabItems.begin());
}

// -- a single tab

void TabItem::Init(std::string title) {
	SetSelect(isSelected);
	tabLabel->SetText(std::move(title));
}

void TabItem::SetSelect(bool select) {
	isSelected = select;
	Get<Button>()->Picture()->SetName(select ? "tab_on" : "tab_off");
	tabLabel->SetStyle(select ? "tabOn" : "tabOff");
}

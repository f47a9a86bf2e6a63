#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <string>
#include <vector>

// A window with tabs hears which one is chosen. Two bars of one window have different numbers.
class iTabControl {
public:
	virtual ~iTabControl() = default;
	virtual void OnChangedTab(int tabControlIndex, int tabIndex) = 0;
};

class TabControl;

// One tab of a bar.
class TabControlItem : public Component {
public:
	void Init(TabControl& bar, int index);
	void SetLabel(std::string text);
	void SetActiveTab(bool active);
	bool IsActive() const { return isActive; }
	void SetShowNew(bool show) { newDot->SetActive(show); }
	bool IsNew() const { return newDot->ActiveSelf(); }
	void SetShowIcon(bool show) { icon->SetActive(show); }
	void SetIcon(const std::string& spriteName) { icon->SetName(spriteName); }

	void OnClick_Tab();

private:
	Ref<Label> label;
	Ref<Node> newDot;
	Ref<Sprite> icon;
	BIND(TabControlItem, label, newDot, icon)
	HANDLERS(TabControlItem, OnClick_Tab)

	Ref<TabControl> parent;
	int tabIndex = 0;
	bool isActive = false;
};

// A bar of tabs, one of which is active. It shows no content: its window does that when it hears of the change.
//
//     <Row name="tabControl" class="TabControl" gap="8">
//       <Use layout="TabControlItem" name="tabItems" count="3" grow="1"/>
//     </Row>
class TabControl : public Component {
public:
	void Init(iTabControl* caller, int tabControlIndex);
	void SetLabel(int tabIndex, std::string text) { tabItems.at(size_t(tabIndex))->SetLabel(std::move(text)); }
	// A window that chooses its first tab itself wants no report. A tap always reports, before the tabs change.
	void SetActiveTab(int tabIndex, bool setActive = true, bool fireChangedTabEvent = false);
	void SetDecativeAllTab() { SetActiveTab(-1, false); }
	// -1 while none is active.
	int GetActivedIndex() const;

	std::vector<Ref<TabControlItem>> tabItems;

	// What the tabs stand on.
	std::string tabOnImage = "tab_on";
	std::string tabOffImage = "tab_off";

private:
	BIND(TabControl, tabItems)

	Ref<iTabControl> caller;
	int tabControlIndex = 0;
};

// A tab that stands alone. Its owner hears the taps and tells it whether it is on.
//
//     <Use layout="TabItem" name="graphTab" click="OnClick_Graph"/>
class TabItem : public Component {
public:
	void Init(std::string title);
	void SetSelect(bool select);
	bool IsSelected() const { return isSelected; }

private:
	Ref<Label> tabLabel;
	BIND(TabItem, tabLabel)

	bool isSelected = false;
};

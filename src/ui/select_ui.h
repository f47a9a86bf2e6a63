#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <string>
#include <vector>

class SelectUIItem;
class SelectUIItemEx;

class iSelectUIItem {
public:
	virtual ~iSelectUIItem() = default;
	virtual void SetSelect(SelectUIItem& item) = 0;
};

class iSelectUIItemEx {
public:
	virtual ~iSelectUIItemEx() = default;
	virtual void SetSelect(SelectUIItemEx& item) = 0;
};

// One entry of a drop-down list. What its numbers mean is up to the window.
class SelectUIItem : public Component {
public:
	void Init(iSelectUIItem& owner, int index, std::string title, int value, int serverGroup);
	void SetSelect(bool select);
	bool IsSelected() const { return selected; }
	int GetIndex() const { return index; }
	int GetValue() const { return value; }
	int GetServerGroup() const { return serverGroup; }
	const std::string& GetText() const { return title->Text(); }

	void OnClick_Item();

private:
	Ref<Label> title;
	BIND(SelectUIItem, title)
	HANDLERS(SelectUIItem, OnClick_Item)

	Ref<iSelectUIItem> parent;
	int index = 0;
	int value = 0;
	int serverGroup = 0;
	bool selected = false;
};

// A drop-down list over its window, which fills it once, opens it with a button of its own and hears of each choice.
//
//     <Layers height="76">
//       <Button style="secondary" place="fill" click="OnClick_SelectSeason"/>
//       <Use layout="SelectUI" name="seasons" top="82"/>
//     </Layers>
class SelectUI : public Component, public iSelectUIItem {
public:
	// Only the first call empties the list. A list that is stored begins with the choice of the last time, once it is
	// filled and `SetStored` is called.
	void Init(float frameWidth, bool isStored = false);
	void Clear();
	// The first one is selected.
	void AddItem(int index, std::string title, int value = 0, int serverGroup = 0);

	// Opens it, or closes it when it is open.
	void Show();
	void Hide();
	void OnClick_Hide();
	bool IsShow() const { return GetNode()->ActiveSelf(); }
	bool IsInited() const { return inited; }

	// A tap on an entry: marks and stores it, tells the window and closes the list.
	void SetSelect(SelectUIItem& item) override;
	// By position and by value, without a report.
	void SetSelect(int position);
	void SetSelectValue(int value);
	void SetStored();

	SelectUIItem* GetSItem(int position) const;
	SelectUIItem* GetSelectedItem() const;
	int GetSelectedIndex() const; // 0 also when none is selected
	std::string GetSelectedText() const;
	// Where the position of a stored list lies.
	static std::string GetKey();

	Signal<const SelectUIItem&> chosen;
	Signal<> hidden;

private:
	Ref<Widget> frame;
	Ref<Box> grid;
	BIND(SelectUI, frame, grid)
	HANDLERS(SelectUI, OnClick_Hide)

	std::vector<Ref<SelectUIItem>> list;
	bool inited = false;
	bool stored = false;
};

// A choice in a row or list of a window, which decides itself what a tap selects.
class SelectUIItemEx : public Component {
public:
	void Init(iSelectUIItemEx* owner, int index, std::string title);
	void SetSelect(bool select);
	bool IsSelected() const { return selected; }
	const std::string& GetText() const { return title->Text(); }
	int GetIndex() const { return index; }

	void OnClick_Item();

private:
	Ref<Label> title;
	BIND(SelectUIItemEx, title)
	HANDLERS(SelectUIItemEx, OnClick_Item)

	Ref<iSelectUIItemEx> parent;
	int index = 0;
	bool selected = false;
};

/*
 * Fills a drop-down list with entries and keeps track of which one is selected. A tap goes from
 * the entry to its parent, which marks the entries anew, stores the position if asked to, reports
 * the choice and closes. The selected state lives in the entries, and the getters search the list
 * for it. SelectUIItemEx passes its tap on in the same way, but leaves the marking to its owner.
 */
#include "ui/select_ui.h"

#include "engine/layouts.h"
#include "engine/panel.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"

// -- entries

void SelectUIItem::Init(iSelectUIItem& owner, int newIndex, std::string text, int newValue, int newServerGroup) {
	parent = &owner;
	index = newIndex;
	value = newValue;
	serverGroup = newServerGroup;
	title->SetText(std::move(text));
	SetSelect(false);
}

void SelectUIItem::SetSelect(bool select) {
	selected = select;
	Get<Button>()->Picture()->SetName(select ? "choice_on" : "choice_off");
}

void SelectUIItem::OnClick_Item() {
	parent->SetSelect(*this);
}

// -- the list

void SelectUI::Init(float frameWidth, bool isStored) {
	if (inited)
		return;
	inited = true;
	stored = isStored;
	frame->layout.width = frameWidth;
	frame->Invalidate();
	Clear();
	SetActive(false);
}

void SelectUI::Clear() {
	list.clear();
	DestroyChildren(grid->GetNode());
}

void SelectUI::AddItem(int index, std::string title, int value, int serverGroup) {
	SelectUIItem* const item = Layouts::Load("SelectUIItem", grid->GetNode())->Get<SelectUIItem>();
	item->Init(*this, index, std::move(title), value, serverGroup);
	// The list is still empty for the first entry only, so that one starts out selected.
	item->SetSelect(list.empty());
	list.emplace_back(item);
}

// It lies over the lists of its window, which have depths of their own.
void SelectUI::Show() {
	constexpr int overLists = 5;
	// The nearest panel above with a depth over 0 counts: at depth 10 this list gets 15. With
	// none, the depth stays as it was.
	for (const Node* node = GetNode()->Parent(); node; node = node->Parent())
		if (const Panel* const panel = node->Get<Panel>(); panel && panel->depth > 0) {
			Get<Panel>()->depth = panel->depth + overLists;
			break;
		}
	SetActive(!IsShow());
}

void SelectUI::Hide() {
	SetActive(false);
	hidden();
}

void SelectUI::OnClick_Hide() {
	Hide();
}

std::string SelectUI::GetKey() {
	return std::to_string(Util::GetMainServerNo()) + Util::GetUserID() + "RankingPvPType";
}

void SelectUI::SetSelect(SelectUIItem& item) {
	// The marks are set before the report, so a listener that asks for the selected entry gets the
	// new one.
	for (size_t i = 0; i < list.size(); i++) {
		list[i]->SetSelect(list[i] == &item);
		if (stored && list[i] == &item)
			Preferences::SetInt(GetKey(), int32_t(i));
	}
	chosen(item);
	Hide();
}

// A position outside the list leaves no entry selected.
void SelectUI::SetSelect(int position) {
	for (size_t i = 0; i < list.size(); i++)
		list[i]->SetSelect(int(i) == position);
}

// Entries that share the value are all marked; the getters then return the first.
void SelectUI::SetSelectValue(int value) {
	for (const Ref<SelectUIItem>& item : list)
		item->SetSelect(item->GetValue() == value);
}

// The list may have been longer the last time.
void SelectUI::SetStored() {
	const int32_t position = Preferences::GetInt(GetKey(), 0);
	// A stored 7 in a list of five finds no entry and becomes 0.
	SetSelect(GetSItem(position) ? position : 0);
}

SelectUIItem* SelectUI::GetSItem(int position) const {
	return position >= 0 && size_t(position) < list.size() ? list[size_t(position)].Get() : nullptr;
}

SelectUIItem* SelectUI::GetSelectedItem() const {
	for (const Ref<SelectUIItem>& item : list)
		if (item->IsSelected())
			return item.Get();
	return nullptr;
}

int SelectUI::GetSelectedIndex() const {
	const auto selected = std::ranges::find_if(list, [](const Ref<SelectUIItem>& item) { return item->IsSelected(); });
	return selected == list.end() ? 0 : int(selected - list.begin());
}

std::string SelectUI::GetSelectedText() const {
	const SelectUIItem* const item = GetSelectedItem();
	return item ? item->GetText() : "";
}

// -- a choice of a window

void SelectUIItemEx::Init(iSelectUIItemEx* owner, int newIndex, std::string text) {
	parent = owner;
	index = newIndex;
	title->SetText(std::move(text));
	SetSelect(false);
}

void SelectUIItemEx::SetSelect(bool select) {
	selected = select;
	Get<Button>()->Picture()->SetName(select ? "choice_on" : "choice_off");
}

void SelectUIItemEx::OnClick_Item() {
	// The owner may be null; a tap then does nothing.
	if (parent)
		parent->SetSelect(*this);
}

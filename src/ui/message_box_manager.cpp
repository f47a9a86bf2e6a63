/*
 * Keeps the open popup windows in a stack whose top one gets the touches. Open finds or loads a
 * window's node, pushes a Record that remembers the window below, and lets a fill function set the
 * content. An answer goes through Answer to Close, which returns to the window below or, when none
 * is left, lets GoIdle give touches back to the ordinary interface. Closed windows are only hidden
 * and are found again by name, until ForgetClosed destroys some. The current caller, box and type
 * describe the top of the stack and have to change with it.
 */
#include "ui/message_box_manager.h"

#include "data/game_flow.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/layouts.h"
#include "engine/panel.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "ui/fitting.h"
#include "ui/ui_manager.h"
#include "ui/windows_ahead.h"

#include <algorithm>

// The map is made on first use, so an entry can be added during static initialisation whatever
// order the source files run in.
std::map<eMessageBoxType, WindowEntry>& WindowEntry::All() {
	static std::map<eMessageBoxType, WindowEntry> entries;
	return entries;
}

const WindowEntry* WindowEntry::Find(eMessageBoxType type) {
	const auto found = All().find(type);
	return found == All().end() ? nullptr : &found->second;
}

const WindowManners& WindowEntry::MannersOf(eMessageBoxType type) {
	static const WindowManners usual;
	const WindowEntry* const entry = Find(type);
	return entry ? entry->manners : usual;
}

bool OpenWindow(iMessageBox* caller, eMessageBoxType type, const std::function<void(Window&)>& fill) {
	return MessageBoxManager::Instance().Open(caller, type, fill);
}

void MessageBoxManager::Made() {
	// A window answers for its own node, which need not be the top one. The cast requires that the
	// values of Window::Answer agree with those of eMessageBoxResult.
	Window::close = [](Window& window, Window::Answer answer) {
		Instance().Answer(window.GetNode(), eMessageBoxResult(answer));
	};
	GetNode()->layer = int(eLayerType::MessageBoxBack);
	if (!Get<Widget>())
		GetNode()->Add<Box>(Direction::Layers)->layout.across = Place::Fill;
}

// -- opening

Node* MessageBoxManager::GetPopupObject(eMessageBoxType type) {
	// The name of the enum value is also that of the layout and of the node. Reuse, ForgetClosed
	// and IsVisibleMessageBox all depend on this match.
	const std::string name(EnumName(type));
	if (Node* window = GetNode()->Child(name))
		return window;
	if (!WindowEntry::Find(type) || !Layouts::Exists(name))
		return nullptr;
	Node* window = Layouts::LoadHidden(name, GetNode());
	Util::SetLayer(window, eLayerType::MessageBoxBack);
	// Windows as high as the screen begin below the currencies, which a notch moves down.
	Widget& body = *window->Child(size_t(1))->Get<Widget>();
	if (body.layout.top && !WindowEntry::MannersOf(type).hidesAssets)
		Util::StayBelowNotch(body);
	return window;
}

void MessageBoxManager::SetCurrent(const Ref<iMessageBox>& caller, const Ref<Node>& box, eMessageBoxType type) {
	currentCaller = caller;
	currentBox = box;
	currentType = type;
}

bool MessageBoxManager::Show(iMessageBox* caller, eMessageBoxType type) {
	const WindowEntry* const entry = WindowEntry::Find(type);
	// A registered window without a fill function can't be opened by its type alone, which is an
	// error in the calling code. An unregistered type goes on to Open with no function, and is
	// reported through missing.
	if (entry && !entry->fill)
		throw std::logic_error(std::string(EnumName(type)) + " needs arguments: open it by its door");
	return Open(caller, type, entry ? entry->fill : nullptr);
}

bool MessageBoxManager::Open(iMessageBox* caller, eMessageBoxType type, const std::function<void(Window&)>& fill) {
	Node* const box = fill ? GetPopupObject(type) : nullptr;
	if (!box) {
		missing(type);
		return false;
	}
	// Taking out an earlier record of this type first keeps each type in the stack at most once,
	// which the searches by type rely on.
	Restack(type);
	depth++;
	opening(type);
	UIManager& ui = UIManager::Instance();
	ui.HideAllInfoMessage();
	ui.SetCurrentActivePopupType(eActivePopupType::MessageBox);

	prevBox = currentBox;
	SetCurrent(caller, box, type);
	box->SetSiblingIndex(int(GetNode()->Children().size()) - 1); // those that nobody opens any more come first
	box->SetActive(true);
	Game::Current().input.Opens(Input::unread);

	Record record{caller, box, type};
	// Read from the stack and not from the current fields, because those may still name the very
	// window that Restack has just taken out.
	if (!stack.empty()) {
		record.prevCaller = stack.back().caller;
		record.prevBox = stack.back().box;
		record.prevType = stack.back().type;
	}
	stack.push_back(record);

	SetActiveEffect(GetNode(), false);
	SetEventMask();
	box->Get<Panel>()->depth = GetDepth();
	ui.PopupAnimation(box, box->Child(size_t(1)),
	                  WindowEntry::MannersOf(type).fadesIn ? PopupAnimationType::OpenEffectType2
	                                                       : PopupAnimationType::Open);
	opened(type);
	// Sampled before fill, which may pause the game. Only a window that turned a running game into
	// a paused one is marked, so closing a window opened during an earlier pause doesn't end that
	// pause while others remain.
	const bool ran = !GameState::Current().pause;
	fill(*box->Get<Window>());
	// The fill function may itself close this window or open another, and then the last record
	// isn't this one's.
	if (currentBox == box)
		stack.back().pauses = ran && GameState::Current().pause;
	return true;
}

// Takes an open window out of the stack, so that it can go on top. Those around it close ranks.
void MessageBoxManager::Restack(eMessageBoxType type) {
	const auto open = std::find_if(stack.begin(), stack.end(), [&](const Record& one) { return one.type == type; });
	if (open == stack.end())
		return;
	stack.erase(open);
	// Links each record anew to the one before it. With A, B and C open, reopening B leaves A and
	// C, with C now above A; Open then puts B above C.
	Record below;
	for (Record& record : stack) {
		record.prevCaller = below.caller;
		record.prevBox = below.box;
		record.prevType = below.type;
		below = record;
	}
}

// -- touches and layers

void MessageBoxManager::SetEventMask() {
	// Stopping the earlier task means that several changes within a frame lead to one routing, for
	// the window that is on top by then.
	routing.Stop();
	routing = RouteSoon();
}

Task<> MessageBoxManager::RouteSoon() {
	co_await NextFrame();
	RouteToTop();
}

void MessageBoxManager::RouteToTop() {
	if (stack.empty())
		return;
	UIManager::Instance().SetUICameraEventMask(eLayerType::MessageBox);
	// All windows go to the back layer before the top one is raised. The other way round, the top
	// one would be sent back with the rest.
	Util::SetLayer(GetNode(), eLayerType::MessageBoxBack);
	SetActiveEffect(GetNode(), false);
	if (Node* top = currentBox.Get()) {
		Util::SetLayer(top, eLayerType::MessageBox);
		SetActiveEffect(top, true);
	}
}

void MessageBoxManager::SetActiveEffect(Node* parent, bool active) {
	for (const auto& child : parent->Children()) {
		if (child->name == "EffectMask" || child->name == "StarItem3")
			child->SetActive(active);
		// Goes deeper whether or not the child matched, so marked nodes are found at any depth.
		SetActiveEffect(child.get(), active);
	}
}

void MessageBoxManager::Step() {
	const GameState& state = GameState::Current();
	if (!state.inited || state.powerSaving || FrameNumber() % 30 != 0)
		return;
	constexpr size_t mostClosed = 60; // more than a player goes to and fro between
	if (stack.empty())
		ForgetClosed(mostClosed);
	else
		RepairLayers();
	MakeWindowAhead(*this);
}

// A window whose own code has moved it to a wrong layer would stay deaf.
void MessageBoxManager::RepairLayers() {
	Node* highest = nullptr;
	int best = 0;
	for (auto record = stack.rbegin(); record != stack.rend(); ++record) {
		Node* box = record->box.Get();
		const Panel* panel = box && box->Active() ? box->Get<Panel>() : nullptr;
		// The walk starts at the top of the stack and asks for a strictly greater depth, so of two
		// panels with the same depth the upper one wins.
		if (panel && panel->depth > best) {
			best = panel->depth;
			highest = box;
		}
	}
	// The layers are touched only when the highest window sits on the back layer.
	if (!highest || highest->layer != int(eLayerType::MessageBoxBack))
		return;
	UIManager::Instance().SetUICameraEventMask(eLayerType::MessageBox);
	Util::SetLayer(GetNode(), eLayerType::MessageBoxBack);
	Util::SetLayer(highest, eLayerType::MessageBox);
}

// -- closing

static void Hide(Node* window) {
	if (!window)
		return;
	Game::Current().input.Closes(*window);
	window->SetActive(false);
}

static void GoOn() {
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(false);
}

void MessageBoxManager::CloseMessageBox(eMessageBoxResult result) {
	Answer(currentBox.Get(), result);
}

// A window that waits for the server may be closed when the reply comes, or lie below a question about something else.
void MessageBoxManager::Answer(const Node* window, eMessageBoxResult result) {
	const auto open = std::ranges::find(stack, window, [](const Record& record) { return record.box.Get(); });
	// A window that is no longer in the stack is ignored, so a late reply can't close whatever is
	// on top now.
	if (open == stack.end())
		return;
	// A copy, since Close removes the record. The caller hears of the result only after the
	// closing, so it can open another window from OnResult without that one being closed in its
	// place.
	const Record answered = *open;
	Close(answered.type);
	if (result == eMessageBoxResult::Confirm)
		Game::Current().input.Opens(Input::unread); // who taps on means "OK", not what lies behind it
	if (answered.caller)
		answered.caller->OnResult(answered.type, result, answered.box.Get());
}

void MessageBoxManager::Close() {
	UIManager& ui = UIManager::Instance();
	ui.HideAllInfoMessage();
	if (stack.empty())
		return;
	Record top = stack.back();
	stack.pop_back();
	bool paused = top.pauses;
	// Windows that hid themselves meanwhile go as well, or touches would reach an invisible one.
	while (!stack.empty() && !(top.prevBox && top.prevBox->ActiveSelf())) {
		// With A, B and C open and B hidden by itself, closing C pops C, then B as well, and stops
		// because A is visible. The last popped record is B's, so its previous fields name A as
		// the new top.
		top = stack.back();
		stack.pop_back();
		paused |= top.pauses;
	}
	const eMessageBoxType gone = currentType;
	closed(gone);
	Hide(currentBox.Get());
	// The game goes on when no window is left or when one of those popped had paused it, unless
	// the closed window's manners keep the pause.
	if ((stack.empty() || paused) && !WindowEntry::MannersOf(gone).keepsPause)
		GoOn();
	if (stack.empty()) {
		GoIdle();
		return;
	}
	SetCurrent(top.prevCaller, top.prevBox, top.prevType);
	SetEventMask();
	ui.SetUICameraEventMask(eLayerType::MessageBox);
}

void MessageBoxManager::Close(eMessageBoxType type) {
	if (type == currentType) {
		Close();
		return;
	}
	const auto open = std::find_if(stack.begin(), stack.end(), [&](const Record& one) { return one.type == type; });
	if (open == stack.end())
		return;
	// Restack erases the record, so the box is copied and the pause mark read before it. The top
	// window and its touches stay as they are.
	const Ref<Node> box = open->box;
	if (open->pauses)
		GoOn();
	Restack(type);
	Hide(box.Get());
	closed(type);
}

void MessageBoxManager::CloseAll() {
	// Goes through the nodes and not the stack, so visible windows without a record are hidden
	// too. Callers get no OnResult, and listeners get allClosed once in place of closed for each
	// window.
	for (const auto& window : GetNode()->Children())
		if (window->name.find("Camera") == std::string::npos)
			Hide(window.get());
	UIManager::Instance().HideAllInfoMessage();
	stack.clear();
	GoIdle();
	GoOn();
	allClosed();
}

void MessageBoxManager::ForgetClosed(size_t kept) {
	if (GetNode()->Children().size() <= kept)
		return;
	std::vector<Node*> closed;
	for (const auto& window : GetNode()->Children())
		if (const auto type = EnumValue<eMessageBoxType>(window->name); type && !IsShowInAllMessageBox(*type))
			closed.push_back(window.get());
	// Opening moves a node to the end, so the first ones were opened longest ago. With 65 closed
	// and 60 kept, the first five go. Adding on the left avoids an unsigned difference that would
	// wrap when fewer than kept are closed.
	for (size_t i = 0; i + kept < closed.size(); i++) {
		// Without its name the node can't be found by GetPopupObject any more, so a new opening
		// loads a new one.
		closed[i]->name.clear();
		Destroy(closed[i]);
	}
}

void MessageBoxManager::GoIdle() {
	routing.Stop();
	// Panel depths start again from the bottom, as no window is open to lie above.
	depth = 0;
	SetCurrent(nullptr, nullptr, eMessageBoxType::None);
	UIManager::Instance().SetCurrentActivePopupType(eActivePopupType::None);
	UIManager::Instance().SetUICameraEventMask(eLayerType::UI);
}

// -- questions

bool MessageBoxManager::IsShowInAllMessageBox(eMessageBoxType type) const {
	return std::any_of(stack.begin(), stack.end(), [&](const Record& record) { return record.type == type; });
}

bool MessageBoxManager::IsAny(bool WindowManners::*manner) const {
	return std::any_of(stack.begin(), stack.end(),
	                   [&](const Record& record) { return WindowEntry::MannersOf(record.type).*manner; });
}

bool MessageBoxManager::IsVisibleMessageBox(eMessageBoxType type) const {
	// Asks the node itself, so a window that hid itself counts as not visible here while
	// IsShowInAllMessageBox still finds its record.
	const Node* window = GetNode()->Child(EnumName(type));
	return window && window->ActiveSelf();
}

Panel* MessageBoxManager::GetPrevMessageBoxPanel() const {
	return prevBox ? prevBox->Get<Panel>() : nullptr;
}

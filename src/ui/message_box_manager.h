#pragma once

#include "engine/signal.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/window_entry.h"

#include <map>
#include <vector>

class Panel;

// Whoever opens a window hears how it ended. The window has closed by then, so the next one may open at once.
class iMessageBox {
public:
	virtual ~iMessageBox() = default;
	virtual void OnResult(eMessageBoxType, eMessageBoxResult, Node*) {}
};

// Opens, stacks and closes all windows. Only the top one takes touches; each close reports to the opener, and the game
// goes on after the last. Its node is the parent of all windows, which are made when they are first opened.
class MessageBoxManager : public SingletonMono_Destroyable<MessageBoxManager> {
public:
	// The window of this type above all others, where it takes no arguments; one that does has a door of its own. A
	// type that is open already moves to the top. Tells whether there is such a window.
	bool Show(iMessageBox* caller, eMessageBoxType type);
	bool Open(iMessageBox* caller, eMessageBoxType type, const std::function<void(Window&)>& fill);

	// Closes the top window and tells its caller.
	void CloseMessageBox(eMessageBoxResult result = eMessageBoxResult::Close);
	// Without telling.
	void Close();
	// This window, wherever it lies.
	void Close(eMessageBoxType type);
	void CloseAll();
	// Closed windows are made anew when they open again, but for so many that were opened last: after a change of the
	// language none stays, and a long day of play leaves no more than a short one.
	void ForgetClosed(size_t kept = 0);

	// Buttons that several windows share.
	void OnClick_Confirm() { CloseMessageBox(eMessageBoxResult::Confirm); }
	void OnClick_Cancel() { CloseMessageBox(eMessageBoxResult::Cancel); }
	void OnClick_Close() { CloseMessageBox(eMessageBoxResult::Close); }

	bool IsActiveMessageBox() const { return !stack.empty(); }
	bool IsShowMessageBox(eMessageBoxType type) const { return currentType == type; }
	bool IsShowInAllMessageBox(eMessageBoxType type) const;
	bool IsAny(bool WindowManners::*manner) const;
	bool IsVisibleMessageBox(eMessageBoxType type) const;
	// The window, made now when it was never open; nothing when it is not built yet.
	Node* GetPopupObject(eMessageBoxType type);
	int GetDepth() const { return depth * 10 + 501; }
	eMessageBoxType GetCurrentMessageBoxType() const { return currentType; }
	Node* GetCurrentMessageBoxObject() const { return currentBox.Get(); }
	Panel* GetPrevMessageBoxPanel() const;

	void Made() override;
	void Step() override;

	Signal<eMessageBoxType> opening; // before the window is shown: effects and tooltips of others end
	Signal<eMessageBoxType> opened;  // shown, and about to be filled
	Signal<eMessageBoxType> closed;  // the one below is not yet current
	Signal<> allClosed;              // by `CloseAll`
	Signal<eMessageBoxType> missing; // asked for, but not built yet

private:
	// An open window and what was below it at the time.
	struct Record {
		Ref<iMessageBox> caller;
		Ref<Node> box;
		eMessageBoxType type = eMessageBoxType::None;
		Ref<iMessageBox> prevCaller{};
		Ref<Node> prevBox{};
		eMessageBoxType prevType = eMessageBoxType::None;
		bool pauses = false; // the game ran until this window came
	};

	void Answer(const Node* window, eMessageBoxResult result);
	void Restack(eMessageBoxType type);
	void SetCurrent(const Ref<iMessageBox>& caller, const Ref<Node>& box, eMessageBoxType type);
	void SetEventMask();
	void RouteToTop();
	Task<> RouteSoon();
	void RepairLayers();
	void GoIdle();
	static void SetActiveEffect(Node* parent, bool active);

	std::vector<Record> stack;
	Ref<iMessageBox> currentCaller;
	Ref<Node> currentBox;
	eMessageBoxType currentType = eMessageBoxType::None;
	Ref<Node> prevBox;
	int depth = 0;
	Task<> routing;
};

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"

#include <array>
#include <vector>

struct GameFlow;

// Three numbers, of which the player has to take the green one. It confirms when he did, and pays him; else the game
// ends.
class MacroConfirm : public Window, public iMessageBox {
public:
	void Show(eMacroConfirmType type);
	void OnClick_Button1() { Choose(0); }
	void OnClick_Button2() { Choose(1); }
	void OnClick_Button3() { Choose(2); }
	void OnClick_Help();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	size_t GetSelectedIndex() const { return selectedIndex; }

private:
	void Choose(size_t index);
	void SetWrong();
	Task<> SetRight();

	Ref<Label> info;
	std::vector<Ref<Label>> buttonsLabel;
	Ref<Label> rewardLabel;
	BIND(MacroConfirm, info, buttonsLabel, rewardLabel)
	HANDLERS(MacroConfirm, OnClick_Button1, OnClick_Button2, OnClick_Button3, OnClick_Help)

	eMacroConfirmType macroConfirmType = eMacroConfirmType::Rebirth;
	size_t selectedIndex = 0;
	Task<> answering;
};

// Tells the developers of touches that no finger makes: always the same point, or too fast. Once a minute at most.
class MacroDetectManager : public SingletonMono_Destroyable<MacroDetectManager> {
public:
	static void Join(GameFlow& flow);
	void Step() override;

private:
	struct Touch {
		Vector2 place;
		double time;
	};

	std::vector<Touch> touches;
	double nextReport = 0;
};

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/message_box_manager.h"

struct GameFlow;

// The gift of the day: its window opens at the start, and a banner tells of the next one when a day begins meanwhile.
class AttendanceUI : public SingletonMono_Destroyable<AttendanceUI>, public iMessageBox {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Step() override;
	void Show() { SetShow(true); }
	void Hide() { SetShow(false); }

	void OnClick_Item();

private:
	// Ends when the player has answered.
	Task<> Greet();
	void SetShow(bool show);

	Ref<Node> main;
	Ref<Node> contentContainer;
	Ref<Sprite> icon;
	BIND(AttendanceUI, main, contentContainer, icon)
	HANDLERS(AttendanceUI, OnClick_Item)

	float sumTime = 0;
};

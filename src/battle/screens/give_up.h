#pragma once

#include "foundation/singleton.h"
#include "ui/message_box_manager.h"

// Asks whether to give up the fight of a battle mode, which stands still meanwhile. A fight that is given up is lost.
//
//     ModeRoad::Add({.type = eGameType::Dungeon, .leaveAsked = &GiveUp::Ask});
class GiveUp : public SingletonMono_Destroyable<GiveUp>, public iMessageBox {
public:
	static void Ask();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
};

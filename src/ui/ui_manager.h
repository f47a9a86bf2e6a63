#pragma once

#include "engine/signal.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "foundation/templates.h"

#include <vector>

// What lies on top, for the back key.
ENUM(eActivePopupType, None, Popup, MessageBox)

ENUM(PopupAnimationType, Open, Close, OpenEffectType2, CloseEffectType2)

// The root of the game's interface: who takes touches, what is on top, and how windows open.
class UIManager : public SingletonMono_Destroyable<UIManager> {
public:
	// Touches go to this layer; windows take them in any case.
	void SetUICameraEventMask(eLayerType layer);
	eLayerType GetCurrentLayerType() const { return currentLayerType; }

	void SetCurrentActivePopupType(eActivePopupType type);
	eActivePopupType GetCurrentActivePopupType() const { return currentActivePopupType; }

	// Tooltips end when something opens or closes.
	void HideAllInfoMessage() { hideInfo(); }
	Signal<> hideInfo;

	// Grows or fades a window in. At most eight run at once; the oldest of nine jumps to its end.
	void PopupAnimation(Node* go, Node* child, PopupAnimationType pattern);

private:
	struct Animation {
		Ref<Node> child;
		PopupAnimationType pattern;
		Task<> task{};
	};

	Task<> Animate(Ref<Node> go, Ref<Node> child, PopupAnimationType pattern);

	eLayerType currentLayerType = eLayerType::UI;
	eActivePopupType prevActivePopupType = eActivePopupType::None;
	eActivePopupType currentActivePopupType = eActivePopupType::None;
	std::vector<Animation> animations;
};

#pragma once

#include "engine/binding.h"
#include "foundation/singleton.h"

struct GameFlow;

// The way into the special shop, on the main screen. It tells when there are free jewels.
class JewelEvent : public SingletonMono_Destroyable<JewelEvent> {
public:
	static void Join(GameFlow& flow);

	void Init();
	void Step() override;
	void OnClick_JewelEvent();

private:
	void UpdateInfo();

	Ref<Node> newIcon;
	BIND(JewelEvent, newIcon)
	HANDLERS(JewelEvent, OnClick_JewelEvent)
};

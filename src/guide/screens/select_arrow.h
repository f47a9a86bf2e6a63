#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "foundation/singleton.h"

// The guide's arrow: it hops over what the player should tap next, and follows that wherever it goes. Each screen asks
// for it through `GuideState::arrowAsked`, and the last one gets it.
class SelectArrow : public SingletonMono_Destroyable<SelectArrow> {
public:
	void DoShow(Node* target); // nothing: hides
	void DoHide() { DoShow(nullptr); }
	// What it points at now; nothing while that cannot be seen.
	Node* GetTarget() const { return arrow->Active() ? pivot.Get() : nullptr; }

	void Made() override;
	void Step() override;

private:
	void StandWithTarget();
	void UpdatePos();
	void Hop(float height);

	Ref<Panel> panel;
	Ref<Node> arrow;
	Ref<Node> icon;
	Ref<Sprite> light;
	Ref<Node> word;
	Ref<Box> ground; // the word's
	BIND(SelectArrow, panel, arrow, icon, light, word, ground)

	Ref<Node> pivot;
	bool below = false; // at the top of the screen it points upwards
	float time = 0;
};

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/enum.h"
#include "foundation/singleton.h"

#include <string>

ENUM(ePosDirection, Auto, Center, Left, Right)

// A small explanation beside a touched control: a bubble on the side that faces the middle of the screen, or a titled
// one. It goes by itself, with the next button, and whenever a window opens or closes.
class ToolTip : public SingletonMono_Destroyable<ToolTip> {
public:
	void Show(Node* pivotObject, std::string text, float durationTime = 10);
	// The offsets are units of the interface.
	void ShowWindowToolTip(Node* pivotObject, std::string title, std::string text,
	                       ePosDirection posDirection = ePosDirection::Auto, float offsetX = 0, float offsetY = 0.3f);
	void DoHide();
	void OnClick_Hide() { DoHide(); }
	bool IsShow() const;

	void Made() override;
	void FixedStep() override;

private:
	void Begin(float seconds);
	void PlaceWithin(Widget& bubble, Vector3 place);
	Task<> PopIn(Ref<Node> bubble);

	Ref<Box> tooltipObject;
	Ref<Label> text;
	Ref<Box> windowObject;
	Ref<Label> windowTitle;
	Ref<Label> windowText;
	BIND(ToolTip, tooltipObject, text, windowObject, windowTitle, windowText)
	HANDLERS(ToolTip, OnClick_Hide)

	Task<> popIn;
	float sustainTime = 10;
	float sumTime = 0;
};

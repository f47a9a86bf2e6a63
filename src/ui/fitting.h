#pragma once

#include "engine/binding.h"
#include "engine/widget.h"
#include "foundation/enum.h"

class Camera;
class ScrollView;
struct TextBlock;

// What fits single objects to the shape of the screen, where anchors to its edges do not do. Each follows a screen that
// changes.

ENUM(eFOVMode, KeepVertical, KeepHorizontalClamp)

// Lets its camera see as much at the sides of a narrow screen as on one of 9:16.
class FOVScaler : public Component {
public:
	void Started() override;
	void Apply();

	eFOVMode mode = eFOVMode::KeepVertical;
	float maxVerticalFOV = 90; // degrees
	Ref<Camera> syncCam;       // takes the same

private:
	BIND(FOVScaler)

	float baseVerticalFOV = 60;
};

// Keeps its widget at the same share of the screen, whatever shape that has.
class TestSize : public Component {
public:
	void Started() override;
	void Apply();

private:
	BIND(TestSize)
};

ENUM(eHeightPivot, Top, Center, Bottom)

// Makes its widget higher on a higher screen, within limits.
class ClipHeightByCanvasScaler : public Component {
public:
	void Started() override;
	void Apply();

	eHeightPivot heightPivot = eHeightPivot::Top;
	float minHeight = 300;
	float maxHeight = 1150;

private:
	BIND(ClipHeightByCanvasScaler)

	float baseClipHeight = 0;
};

// Makes a mask as much higher as the frame of the main windows has become. Its upper edge stays.
class MaskResizer : public Component {
public:
	void Shown() override;
	void Apply();

private:
	BIND(MaskResizer)

	float orgYPos = 0;
	float orgHeight = 0;
	bool inited = false;
};

namespace Util {

// By how much the screen is higher than one of 9:16, in px at a height of 1280.
int32_t GetExtraHeight();

// Makes a list as much higher than its layout says as its frame has become, downwards from its upper edge. Windows ask
// for it when they open and at each `ScreenSizeChangeEvent`. A list that its layout already stretches stays as it is.
void UpdatePanelSize(ScrollView& panel, const Widget& frame, bool resetView = true);

// Keeps a widget so many px below a notch: without a number as many as its layout places it below the upper edge.
void StayBelowNotch(Widget& widget, std::optional<float> distance = {});

// The widest word of a text, which no line can break, and its width in px. Asian letters may stand alone.
std::pair<std::string, float> GetWidestWord(TextBlock block);

// Parts a row of fixed width among its growing buttons: none is narrower than the widest word of its label, and beyond
// that all are alike. Pages ask for it when they are made and after a change of the language.
void ShareByWords(Box& row);

// Makes a frame higher on screens that are narrower than 9:16, now and after each change of the screen.
void SetFrameHeight(Widget& frame);

} // namespace Util

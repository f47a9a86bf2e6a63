/*
 * Measures where the tool tip's bubble stands beside a control and when it disappears. Positions
 * count from the middle of the screen with y upwards, and the bubble keeps 96 from the control's
 * position on the side towards the middle.
 */
#include "engine/camera.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"
#include "ui/tool_tip.h"

#include <gtest/gtest.h>

namespace {

class ToolTipTest : public testing::Test {
protected:
	ToolTipTest() {
		root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		control = root->AddChild("control");
		game.Run(0.05f);
	}

	// The bubble's rectangle in px from the middle of the screen.
	Rect Shown(Vector2 place, const std::string& text) {
		control->SetPosition(place);
		ToolTip::Instance().Show(control, text);
		game.Run(0.3f);
		const Widget* bubble = ToolTip::Instance().GetNode()->FindBelow("tooltipObject")->Get<Widget>();
		// The bubble's bounds are relative to its own node, so the node's place below the root is
		// added to them.
		const Vector3 origin = root->ToLocal(bubble->GetNode()->WorldPosition());
		const Rect bounds = bubble->Bounds();
		return {origin.x + bounds.x, origin.y + bounds.y, bounds.width, bounds.height};
	}

	Game game;
	Node* root;
	Node* control;
};

} // namespace

TEST_F(ToolTipTest, StandsOnTheSideThatFacesTheMiddle) {
	const std::string text = "A few words";
	const Rect upper = Shown({0, 400}, text);
	EXPECT_NEAR(upper.x + upper.width / 2, 0, 1);
	// The control is above the middle, so the bubble hangs below it with its top edge at 304.
	EXPECT_NEAR(upper.y + upper.height, 400 - 96, 1);
	const Rect lower = Shown({0, -500}, text);
	EXPECT_NEAR(lower.y, -500 + 96, 1);
	const Rect left = Shown({-300, 0}, text);
	EXPECT_NEAR(left.x, -300 + 96, 1);
	EXPECT_NEAR(left.y + left.height / 2, 0, 1);
	const Rect corner = Shown({330, -600}, text);
	// Near a corner both axes move inwards: the right edge is at 234 and the bottom edge at -504.
	EXPECT_NEAR(corner.x + corner.width, 330 - 96, 1);
	EXPECT_NEAR(corner.y, -600 + 96, 1);
}

TEST_F(ToolTipTest, BreaksLongTextsAndStaysOnTheScreen) {
	std::string text;
	for (int i = 0; i < 60; i++)
		text += "many words ";
	const Rect long_ = Shown({-200, 0}, text);
	EXPECT_LE(long_.width, 500);
	// The screen reaches from -360 to 360. A bubble 500 wide that began at -200 + 96 = -104 would
	// end at 396, so it has to be moved back.
	EXPECT_GE(long_.x, -360);
	EXPECT_LE(long_.x + long_.width, 360);
}

TEST_F(ToolTipTest, GoesByItselfAndWithWindows) {
	ToolTip& tip = ToolTip::Instance();
	tip.Show(control, "short", 2);
	game.Run(1.9f);
	EXPECT_TRUE(tip.IsShow());
	game.Run(0.3f);
	EXPECT_FALSE(tip.IsShow());
	tip.ShowWindowToolTip(control, "title", "text");
	EXPECT_TRUE(tip.IsShow());
	// No step runs between this and the check, so opening a window must hide the tip at once.
	Open::SimpleOK(nullptr, "window");
	EXPECT_FALSE(tip.IsShow());
}

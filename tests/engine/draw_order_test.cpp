/*
 * Builds small scenes of panels, frames and world sprites and checks which of them are drawn and
 * in which order. Order() updates the DrawOrder and joins the names as they are drawn, so a scene
 * is compared as one line of text. The interface hangs under a ScreenRoot, whose scale follows the
 * screen.
 */
#include "engine/clip.h"
#include "engine/draw_order.h"
#include "engine/game.h"
#include "engine/panel.h"

#include <gtest/gtest.h>

namespace {

class DrawOrderTest : public testing::Test {
protected:
	DrawOrderTest() {
		interface->layer = Layers::interface;
		interface->Add<ScreenRoot>();
	}

	Node* AddPanel(const char* name, int depth, int sortingOrder = 0) {
		Node* node = interface->AddChild(name);
		node->Add<Widget>()->frame = "window";
		node->Get<Widget>()->SetSize(100, 100);
		Panel* panel = node->Add<Panel>();
		panel->depth = depth;
		panel->sortingOrder = sortingOrder;
		return node;
	}

	Node* AddFrame(Node* parent, const char* name, float x = 0, int depth = 0) {
		Node* node = parent->AddChild(name);
		node->SetPosition({x, 0});
		Widget* widget = node->Add<Widget>();
		widget->frame = "row";
		widget->depth = depth;
		widget->SetSize(50, 50);
		return node;
	}

	std::string Order() {
		order.Update();
		std::string names;
		for (const Drawn& drawn : order.All())
			names += (names.empty() ? "" : " ") + drawn.component->GetNode()->name;
		return names;
	}

	Game game;
	Node* interface = game.Root()->AddChild("UI Root");
	DrawOrder order;
};

} // namespace

TEST_F(DrawOrderTest, SortsByGroupThenOrderThenPanelThenWidgetThenTree) {
	Node* high = AddPanel("high", 521);
	AddFrame(high, "raised", 0, 3);
	AddFrame(high, "flat");
	AddFrame(high, "later");
	AddPanel("low", 511);
	AddPanel("title", 1, 200);
	Node* popup = AddPanel("popup", 0);
	popup->layer = Layers::systemPopup;

	Node* battle = game.Root()->AddChild("battle");
	battle->layer = 8;
	for (const auto& [name, z, sorting] : {std::tuple("near", -1.0f, 0), {"far", 4.0f, 0}, {"front", 9.0f, 2}}) {
		Node* unit = battle->AddChild(name);
		unit->SetPosition({0, 0, z});
		unit->Add<WorldSprite>()->sortingOrder = sorting;
	}
	// In the battle, far at z 4 comes before near at -1, and front is last for its sortingOrder 2
	// despite z 9. title passes the depths 511 and 521 by its sortingOrder 200, raised follows
	// later by its widget depth 3, and popup ends the line by its layer, though its depth is 0.
	EXPECT_EQ(Order(), "far near front low high flat later raised title popup");
}

TEST_F(DrawOrderTest, LeavesOutWhatNobodyCanSee) {
	Node* list = AddPanel("list", 0);
	list->Get<Panel>()->clipping = Clipping::Rectangle;
	AddFrame(list, "inside");
	// Reaches from 175 to 225, while the panel ends at 50.
	AddFrame(list, "cut", 200);
	AddFrame(interface, "away", -9999999);
	AddFrame(interface, "flat")->SetScale(0);
	Node* faint = AddFrame(interface, "faint");
	faint->Get<Widget>()->color.a = 0;
	// Has a color of its own, but the alpha of its parent counts for it too.
	AddFrame(faint, "child");
	EXPECT_EQ(Order(), "list inside");

	// The region cuts what lies in the panel, not the panel's own widget, which stays until draws
	// is off.
	list->Get<Panel>()->region = Rect();
	EXPECT_EQ(Order(), "list");
	list->Get<Panel>()->draws = false;
	EXPECT_EQ(Order(), "");
}

TEST_F(DrawOrderTest, CamerasShowTheirLayersAndCanStandBetweenTheGroups) {
	Node* window = AddPanel("window", 511);
	window->layer = Layers::windows;
	Node* result = AddPanel("result", 0);
	result->layer = 1;
	Camera* camera = game.Root()->AddChild("camera")->Add<Camera>();
	camera->layers = 1u << 1;
	camera->order = 2.0f;
	EXPECT_EQ(Order(), "window result");
	camera->order = 1.0f;
	EXPECT_EQ(Order(), "result window");
	camera->SetActive(false);
	EXPECT_EQ(Order(), "window");

	camera->SetActive(true);
	camera->size = 6.4f;
	camera->GetNode()->SetPosition({1, 0, -10});
	// 640 px, half the screen, show 6.4 units, so a unit is 100 px: x 1 is the camera's own and
	// lands at 360, y 6.4 at 640 + 640, and the depth is 2 + 10.
	EXPECT_EQ(camera->ToScreen({1, 6.4f, 2}), Vector3(360, 1280, 12));
	EXPECT_EQ(camera->ToWorld({360, 1280, 12}), Vector3(1, 6.4f, 2));
}

TEST_F(DrawOrderTest, TheInterfaceFollowsTheScreen) {
	AddFrame(interface, "frame");
	EXPECT_FLOAT_EQ(interface->Scale().x, 1.0f / 640);
	game.screen.Resize(1080, 2400);
	game.Step(0.01f);
	// The interface stays 720 units wide. 1080 px make that 1.5 px a unit, so 2400 px are 1600
	// units and the corner lies at 360, 800.
	EXPECT_FLOAT_EQ(interface->Scale().x, 2.0f / 1600);
	order.Update();
	const Vector2 edge = order.ViewOf(order.All().at(0)).ToScreen(interface->ToWorld({360, 800}));
	EXPECT_NEAR(edge.x, 1080, 0.01f);
	EXPECT_NEAR(edge.y, 2400, 0.01f);
}

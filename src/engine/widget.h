#pragma once

#include "engine/component.h"
#include "engine/math.h"
#include "engine/node.h"

#include <array>
#include <optional>
#include <string>

class Attributes;
class Binder;

enum class Place { Inherit, Start, Center, End, Fill };

struct Edges {
	float left = 0;
	float top = 0;
	float right = 0;
	float bottom = 0;
};

// How a widget wants to be placed by the box around it. Sizes in px; 0 means as large as its content.
struct Layout {
	float width = 0;
	float height = 0;
	float minWidth = 0;
	float maxWidth = 0; // texts break there; 0: none
	float minHeight = 0;
	float grow = 0; // its share of the room that is left along the row or column
	Place across = Place::Inherit;
	Edges margin;
	// Distances from the edges of a layer; what is not set centres.
	std::optional<float> left, right, top, bottom;
	bool free = false; // the box leaves it alone
};

// Something with a size on the screen: px, origin at its pivot, y up. It holds what is to be seen; only the view draws.
class Widget : public Component {
public:
	explicit Widget(Look look = Look::Frame) : Component(look) {}

	float Width() const { return width; }
	float Height() const { return height; }
	void SetSize(float newWidth, float newHeight);
	void SetWidth(float newWidth) { SetSize(newWidth, height); }
	void SetHeight(float newHeight) { SetSize(width, newHeight); }

	// 0 to 1 from the left and from the bottom. A new pivot leaves the widget where it is.
	Vector2 Pivot() const { return pivot; }
	void SetPivot(Vector2 newPivot);

	Rect Bounds() const { return {-pivot.x * width, -pivot.y * height, width, height}; }
	// Bottom left, top left, top right, bottom right, in units.
	std::array<Vector3, 4> Corners() const;
	// Whether a point lies over the widget; z is left out.
	bool Covers(Vector3 worldPoint) const;

	// The size that its content wants in a room of this width (0: any).
	virtual Vector2 Natural(float room) const;
	// Called when the box around it has given it its size.
	virtual void Arrange() {}
	// Asks the boxes around it to place everything again, before the next input or drawing. Needed after a change of
	// `layout` and of the fields of a box; what a widget shows reports its changes itself.
	void Invalidate();

	virtual void Read(Attributes& attributes);
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	Layout layout;
	std::string frame; // a frame style drawn behind it
	Color color;       // a tint for itself; its alpha counts for everything below as well
	int depth = 0;
	bool visible = true; // off: takes its place but draws nothing

protected:
	// The size that an item gets in a room, with its own wishes and limits.
	static Vector2 Wanted(const Widget& item, float room);
	// What its content wants, remembered until that changes.
	static Vector2 Measured(const Widget& item, float room);
	// Puts an item into a rectangle of its parent, counted from the parent's own origin.
	static void Put(Widget& item, float left, float bottom, float width, float height);
	// Forgets all sizes here and below, because fields may have changed without a word.
	void ForgetSizes();
	static void PlaceRoot(Widget& root);

	float width = 0;
	float height = 0;
	Vector2 pivot{0.5f, 0.5f};

private:
	friend void PlaceWidgets();

	struct Measure {
		float room;
		Vector2 size;
	};
	mutable std::array<Measure, 3> measures;
	mutable uint8_t measureCount = 0;
	bool placed = false; // everything below stands where it should
};

enum class Direction { Row, Column, Layers };

// Places its children in a row, in a column or over each other, and is as large as they need.
class Box : public Widget {
public:
	explicit Box(Direction direction = Direction::Column, Look look = Look::Frame)
	    : Widget(look), direction(direction) {}

	Vector2 Natural(float room) const override;
	void Arrange() override;
	void ChildrenChanged() override { Invalidate(); }
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	// Places everything now, for those who need the numbers in this call.
	void PlaceNow();

	Direction direction;
	float gap = 0;
	Edges padding;
	Place along = Place::Start; // where the children stand when room is left
	Place across = Place::Fill;

protected:
	std::vector<Widget*> Items() const;
};

// Places children in lines of equal cells.
class Grid : public Widget {
public:
	Vector2 Natural(float room) const override;
	void Arrange() override;
	void ChildrenChanged() override { Invalidate(); }
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }
	// How many cells stand in one line.
	int LineLength() const { return PerLine(width); }

	float cellWidth = 0;
	float cellHeight = 0;
	int perLine = 0; // 0: as many as fit
	float gap = 0;
	Edges padding;
	bool downFirst = false; // fills columns instead of lines
	bool byName = false;    // in the order of the names, not of the children

private:
	std::vector<Node*> Cells() const;
	int PerLine(float room) const;
};

// Places what has changed. Runs at the start of each frame, before the touches, and again before it is drawn.
void PlaceWidgets();

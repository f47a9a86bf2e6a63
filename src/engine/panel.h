#pragma once

#include "engine/controls.h"
#include "engine/widget.h"

enum class Clipping { None, Rectangle, Picture };

// Groups what lies below it: a depth, an alpha, a switch, and a region outside of which nothing shows or is touched.
class Panel : public Component {
public:
	Rect ClipRegion() const; // px, around its node

	int depth = 0;
	int sortingOrder = 0;
	float alpha = 1;
	bool draws = true;
	Clipping clipping = Clipping::None;
	Rect region; // empty: the size of the widget on the same node
	Vector2 clipOffset;
	float softness = 0; // px over which the edge fades
	std::string mask;   // picture of `Clipping::Picture`

	void Read(Attributes& attributes);
};

// A window onto content that is larger. It follows the finger, runs on and springs back.
class ScrollView : public Box {
public:
	ScrollView();

	void Made() override;
	void Arrange() override;
	Vector2 Natural(float room) const override;
	void ClipStep() override;
	void Hidden() override;
	void Read(Attributes& attributes) override;

	// They work on a hidden list as well.
	void ToStart();
	void ToEnd();
	void ToRow(int row);
	void Scroll(Vector2 way); // px of the reference screen
	void Stop();              // ends momentum and spring-back

	// How far the content has been moved, and how far it can be.
	Vector2 Offset() const { return offset; }
	Vector2 Limit() const;

	// Called by the touches.
	void Hold();
	void Drag(Vector2 way);
	void LetGo();

	Signal<> pressed;
	Signal<> released;
	Signal<> dragStarted;

	bool horizontal = false;
	bool vertical = true;
	bool scrolls = true;
	bool momentum = true;
	bool springs = true;

private:
	void Apply();

	Vector2 offset;
	Vector2 speed;
	bool held = false;
	bool dragging = false;
};

#pragma once

#include "engine/controls.h"
#include "engine/widget.h"

#include <optional>
#include <string>

enum class Clipping { None, Rectangle, Picture };

// Groups what lies below it: a depth, an alpha, a switch, and a region outside of which nothing shows or is touched.
// Panels do not nest: depth and sorting order count over the whole screen. Where one is 0, that of the panel above it
// holds.
class Panel : public Component {
public:
	Panel() : Component(Look::Panel) {}

	Rect ClipRegion() const; // px, around its node
	void Read(Attributes& attributes);
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	int depth = 0;
	int sortingOrder = 0;
	float alpha = 1;
	bool draws = true;
	Clipping clipping = Clipping::None;
	std::optional<Rect> region; // none: the widget on the same node
	Vector2 clipOffset;
	float softness = 0; // px over which the edge fades
	std::string mask;   // picture of `Clipping::Picture`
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
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	// They work on a hidden list as well.
	void ToStart();
	void ToEnd();
	void ToRow(int row);
	void Scroll(Vector2 way); // px of the reference screen
	void Stop();              // ends momentum and spring-back

	// How far the content has been moved, and how far it can be.
	Vector2 Offset() const { return offset; }
	Vector2 Limit() const { return limit; }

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
	Vector2 ContentSize() const;
	void MoveTo(Vector2 newOffset);

	Vector2 offset;
	Vector2 limit;
	Vector2 speed; // px a second, of the finger or of the momentum's start
	Vector2 springFrom;
	float runTime = -1;    // since the finger let go
	float springTime = -1; // since the content began to spring back
	bool held = false;
	bool moved = false; // in this frame
};

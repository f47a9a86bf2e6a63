#pragma once

#include "engine/binding.h"
#include "engine/sprite.h"

#include <string>

class Particles;

// Small things that layouts attach to their objects by `class`.

// The cell of a list that is largest in the middle: its picture shrinks on the way to the sides.
class FishEyeView : public Component {
public:
	void FixedStep() override;

	float cellWidth = 95.91f;
	float downScale = 0.35f;

private:
	Ref<Widget> widget;
	BIND(FishEyeView, widget)
};

// Places the nodes below it in lines round its middle. The last line is centred too, which a grid does not do.
class UICenterGrid : public Component {
public:
	void CenterChildren();

	float cellWidth = 100;
	float cellHeight = 100;
	int maxPerLine = 0; // 0: one line
	bool hideInactive = false;

private:
	BIND(UICenterGrid)
};

// Who stands lower on the field is nearer, and is drawn over those behind.
class PerspectiveDepthByY : public Component {
public:
	void LateStep() override;

	float yMin = -10, yMax = 10;
	float zNear = -10, zFar = 5;
	bool updateSortingOrder = false;
	int baseOrder = 0;
	int pixelsPerUnitOrder = 100;
	bool includeChildren = false;
	bool onlySorting = false;

private:
	void Place(Node& target) const;
	BIND(PerspectiveDepthByY)
};

// Turns its node round and round while the battle goes on.
class HolyShieldRot : public Component {
public:
	void Step() override;

	Vector3 speed{0, 90, 0}; // degrees a second

private:
	BIND(HolyShieldRot)
};

// Light that breathes, in step with all other such lights, and never gets stronger than its layout wants it.
class Breath : public Component {
public:
	void Started() override;
	void ClipStep() override;

private:
	BIND(Breath)

	float strength = 1;
};

// An effect that runs for as long as it is shown, such as snow over a land or dust in the light.
class Air : public Component {
public:
	void Shown() override;
	void Hidden() override;

private:
	std::string effect; // of assets/effects
	BIND(Air, effect)

	Ref<Particles> particles;
};

// Light that comes and goes, half a second each, from the moment it is shown.
class Blink : public Component {
public:
	void Shown() override;
	void ClipStep() override;

private:
	BIND(Blink)

	float time = 0;
};

// The sign of waiting. It turns in twelve steps.
class Spinner : public Component {
public:
	void Step() override;

private:
	BIND(Spinner)
};

// Hops now and then, as what wants to be taken does. Its node stands free in the layout.
class Hop : public Component {
public:
	void ClipStep() override;

	bool hops = true;
	float delay = 0; // seconds after the others, which would else all hop at once

private:
	BIND(Hop)
};

// Lets the sprite on its node glow and fade, two seconds for both.
class CustomUISprite : public Component {
public:
	void Step() override;

private:
	BIND(CustomUISprite)

	float glowIntensity = 0;
	bool increasing = true;
};

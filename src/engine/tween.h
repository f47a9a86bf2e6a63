#pragma once

#include "engine/component.h"
#include "engine/curve.h"
#include "engine/math.h"
#include "engine/signal.h"

// Moves one property of its node from one value to another, once, or to and fro until it is finished.
class Tween : public Component {
public:
	enum class What { Place, Scale, Color, Alpha };

	// Moves a node once, instead of what was moving it. An alpha goes from x to x.
	static void Run(Node& node, What what, Vector3 from, Vector3 to, float seconds = 0.3f,
	                const Curve& curve = Curve::Ease());

	void Play();   // from the start
	void Finish(); // at once
	bool Playing() const { return playing; }
	void ClipStep() override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	Signal<> finished;

	What what = What::Alpha;
	Vector3 from; // of place and scale
	Vector3 to;
	Color fromColor; // of colour and alpha
	Color toColor;
	float seconds = 0.3f; // one way
	Curve curve = Curve::Ease();
	bool toAndFro = false;

private:
	void Apply(float share);

	float time = 0;
	bool playing = false;
};

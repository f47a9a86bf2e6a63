/*
 * Blends between two values over time and writes the result to the node. Play starts at share 0,
 * ClipStep adds the time of each frame, Finish sets the last value and fires the signal, and all
 * three write through Apply.
 */
#include "engine/tween.h"

#include "engine/clip.h"
#include "engine/game.h"
#include "engine/panel.h"

#include <cmath>

void Tween::Run(Node& node, What what, Vector3 from, Vector3 to, float seconds, const Curve& curve) {
	Tween& tween = *node.GetOrAdd<Tween>();
	tween.what = what;
	tween.from = from;
	tween.to = to;
	tween.fromColor.a = from.x;
	tween.toColor.a = to.x;
	tween.seconds = seconds;
	tween.curve = curve;
	tween.Play();
}

void Tween::Play() {
	time = 0;
	playing = true;
	Apply(0);
}

void Tween::Finish() {
	if (!playing)
		return;
	// Cleared before the signal, so that a listener can call Play and keep it running.
	playing = false;
	Apply(toAndFro ? 0.0f : 1.0f);
	finished();
}

void Tween::ClipStep() {
	if (!playing)
		return;
	time += FrameTime();
	if (!toAndFro && time >= seconds) {
		Finish();
		return;
	}
	// Runs from 0 to 2 and over again: with 0.3 seconds, a time of 0.45 gives 1.5, which is share
	// 0.5 on the way back.
	const float way = seconds > 0 ? std::fmod(time / seconds, 2.0f) : 0;
	Apply(way > 1 ? 2 - way : way);
}

void Tween::Apply(float share) {
	// Some curves pass their end before they rest there.
	const float part = curve.At(share);
	Node& node = *GetNode();
	switch (what) {
	case What::Place:
		node.SetPosition(from + (to - from) * part);
		return;
	case What::Scale:
		node.SetScale(from + (to - from) * part);
		return;
	case What::Color:
	case What::Alpha:
		break;
	}
	const Color color = Lerp(fromColor, toColor, part);
	const auto paint = [&](Color& target) { target = what == What::Color ? color : target.WithAlpha(color.a); };
	if (Panel* panel = node.Get<Panel>(); panel && what == What::Alpha)
		panel->alpha = color.a;
	else if (Widget* widget = node.Get<Widget>())
		paint(widget->color);
	else if (WorldSprite* sprite = node.Get<WorldSprite>())
		paint(sprite->color);
}

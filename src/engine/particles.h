#pragma once

#include "engine/component.h"
#include "engine/math.h"
#include "engine/signal.h"

#include <string>
#include <string_view>
#include <vector>

// How an effect looks: a picture, a rate, speeds, and colours over the life of a particle. Read from
// assets/effects.xml.
struct Emitter {
	std::string picture;
	float duration = 0.5f; // seconds that it emits
	bool loops = false;
	float rate = 0; // particles a second
	int burst = 0;  // at once, at the start
	float life = 0.5f;
	float lifeSpread = 0;
	float speed = 0; // units a second
	float speedSpread = 0;
	float angle = 90; // degrees; 0 is right
	float spread = 360;
	float gravity = 0;
	float radius = 0; // around the place where they start
	float size = 0.3f;
	float sizeAtEnd = 0.3f;
	float spin = 0; // degrees a second
	std::vector<Color> colors{Color()};
	bool adds = true; // light is added to what is behind
};

// One running effect: a handful of particles as plain data.
class Particles : public Component {
public:
	Particles() : Component(Look::Particles) {}

	struct Particle {
		Vector2 place;
		Vector2 speed;
		float age = 0;
		float life = 0;
		float turn = 0;
	};

	void Play();
	void Stop(bool clear = false);
	void Restart() { Stop(true), Play(); }
	void Pause() { paused = true; }
	void Resume() { paused = false; }
	bool Playing() const { return playing; }
	void ClipStep() override;

	// After the duration, with or without a screen.
	Signal<> finished;

	Emitter emitter;
	float speed = 1;
	Color tint;
	int sortingOrder = 0;
	const std::vector<Particle>& All() const { return particles; }

private:
	void Emit();

	std::vector<Particle> particles;
	float time = 0;
	float owed = 0;
	bool playing = false;
	bool paused = false;
};

// The places that a node has passed, drawn as a fading ribbon.
class Trail : public Component {
public:
	Trail() : Component(Look::Trail) {}

	void Clear() { points.clear(); }
	void ClipStep() override;
	void Hidden() override { Clear(); }

	struct Point {
		Vector3 place;
		float age = 0;
	};
	const std::vector<Point>& Points() const { return points; }

	float life = 0.3f;
	float width = 0.15f;
	Color color;
	int sortingOrder = 0;

private:
	std::vector<Point> points;
};

#pragma once

#include "engine/component.h"
#include "engine/math.h"
#include "engine/signal.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// How one part of an effect looks: a picture, a rate, speeds, and colours over the life of a particle.
struct Emitter {
	std::string picture;   // of the art list's "particles"
	float duration = 0.5f; // seconds that it emits
	bool loops = false;
	float delay = 0;   // seconds until it begins
	float rate = 0;    // particles a second
	int burst = 0;     // at once, at the start and whenever it begins anew
	float life = 0.5f; // of a particle
	float lifeSpread = 0;
	float speed = 0; // units a second
	float speedSpread = 0;
	float angle = 90; // degrees; 0 is right
	float spread = 360;
	float gravity = 0;
	float height = 0; // above its node
	float radius = 0; // around the place where they start
	float size = 0.3f;
	float sizeAtEnd = 0.3f;
	float turn = 0; // degrees of the picture at the start
	float turnSpread = 0;
	float spin = 0; // degrees a second
	std::vector<Color> colors{Color()};
	bool adds = true;     // light is added to what is behind
	bool follows = true;  // moves and turns with its node; else a particle stays where it was born
	bool forward = false; // the picture points where the particle flies
};

// One running part of an effect: a handful of particles as plain data. Calls go to the parts on the nodes below as
// well.
class Particles : public Component {
public:
	Particles() : Component(Look::Particles) { Rest(); }
	explicit Particles(std::shared_ptr<const Emitter> emitter) : Particles() { this->emitter = std::move(emitter); }

	struct Particle {
		Vector2 place; // in the node's space, or in the world when the emitter does not follow
		Vector2 speed;
		float age;
		float life;
		float turn;
		float scale;
	};

	void Play();
	void Stop(bool clear = false);
	void Restart() { Stop(true), Play(); }
	void Pause();
	void Resume();
	bool Playing() const { return playing; }
	void ClipStep() override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	// After the duration, with or without a screen.
	Signal<> finished;

	// What the particles share; `Effects` keeps one for all effects of a name.
	const Emitter& GetEmitter() const { return *emitter; }

	// Instead of the emitter's own.
	void SetDuration(float seconds);
	void SetSpeed(float factor);
	void SetTint(Color newTint);
	void SetSortingOrder(int order);
	int SortingOrder() const { return sortingOrder; }

	const std::vector<Particle>& All() const { return particles; }
	// What a particle looks like at its present age: size in the units of its place, degrees on the screen, colour.
	float SizeOf(const Particle& particle) const;
	float TurnOf(const Particle& particle) const;
	Color ColorOf(const Particle& particle) const;

private:
	template<class F>
	void Each(const F& call);
	void Emit(int count);
	void Move(float seconds);

	std::shared_ptr<const Emitter> emitter = std::make_shared<const Emitter>();
	std::vector<Particle> particles;
	float duration = -1; // below 0: the emitter's
	float speed = 1;
	Color tint;
	int sortingOrder = 0;
	float time = 0;
	float owed = 0;
	bool begun = false;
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
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	struct Point {
		Vector3 place;
		float age;
	};
	const std::vector<Point>& Points() const { return points; } // the newest last

	float life = 0.3f;
	float width = 0.08f;
	Color color{1, 1, 1, 0.6f};
	int sortingOrder = 0;

private:
	std::vector<Point> points;
};

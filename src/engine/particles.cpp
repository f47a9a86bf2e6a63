/*
 * Runs the particle effects and trails frame by frame as plain data. `Play` resets the clocks and
 * wakes the part; from then on `ClipStep` moves the living particles, waits out the delay, emits
 * the burst and the steady stream, and at the end of the duration either begins anew or raises
 * `finished`. `SizeOf`, `TurnOf` and `ColorOf` derive the looks from a particle's age and change
 * nothing. A trail keeps its own list of aging points.
 */
#include "engine/particles.h"

#include "engine/effects.h"
#include "engine/game.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr size_t mostParticles = 120;
constexpr size_t usualPoints = 32; // of a trail, which has a new one in nearly every frame
constexpr float degree = 3.14159265358979f / 180;

// Effects draw from a source of their own, so that what is seen never changes what happens.
struct LooksChance {
	// The fixed seed makes the sequence of looks start alike.
	Random random{1};
};

} // namespace

// How many particles of an emitter can live at the same time.
static size_t MostOf(const Emitter& emitter) {
	const float life = emitter.life + emitter.lifeSpread;
	const float time = emitter.loops ? life : std::min(life, emitter.duration);
	// Particles of earlier rounds can still live when a loop begins anew. With life and duration
	// both 0.5, a burst of 10 and a rate of 20, this gives 2 rounds, so 10 * 2 + 20 * 0.5 + 1 =
	// 31.
	const float rounds = emitter.loops ? std::ceil(life / std::max(emitter.duration, 0.01f)) + 1 : 1;
	return std::min(size_t(float(emitter.burst) * rounds + emitter.rate * time) + 1, mostParticles);
}

template<class F>
void Particles::Each(const F& call) {
	GetNode()->ForEach<Particles>(call);
}

void Particles::Play() {
	Each([](Particles& part) {
		// Particles of an earlier run stay and fly on; `Restart` clears them first.
		part.time = part.owed = 0;
		part.begun = part.paused = false;
		part.playing = true;
		part.Wake();
		part.particles.reserve(MostOf(*part.emitter)); // kept for the next time
	});
}

// Without `clear`, the living particles still move and age in `ClipStep` until the last one is
// gone. `finished` is not raised here.
void Particles::Stop(bool clear) {
	Each([clear](Particles& part) {
		part.playing = false;
		if (clear)
			part.particles.clear();
	});
}

void Particles::Pause() {
	Each([](Particles& part) { part.paused = true; });
}

void Particles::Resume() {
	Each([](Particles& part) { part.paused = false; });
}

// The value outlasts `Play`; a negative one gives the choice back to the emitter.
void Particles::SetDuration(float seconds) {
	Each([seconds](Particles& part) { part.duration = seconds; });
}

// Scales the whole clock of the part: delay, emission, flight and aging alike.
void Particles::SetSpeed(float factor) {
	Each([factor](Particles& part) { part.speed = factor; });
}

void Particles::SetTint(Color newTint) {
	Each([newTint](Particles& part) { part.tint = newTint; });
}

void Particles::SetSortingOrder(int order) {
	Each([order](Particles& part) { part.sortingOrder = order; });
}

void Particles::ClipStep() {
	if (!playing && particles.empty())
		return Rest();
	if (paused)
		return;
	const float passed = FrameTime() * speed;
	// Moving comes before emitting, so a new particle is first seen at age 0 and at its starting
	// place.
	Move(passed);
	if (!playing)
		return;

	time += passed;
	if (time < emitter->delay)
		return;
	// A single particle is the thing itself, however few there may be.
	const float density = Effects::Current().density;
	if (!begun) {
		begun = true;
		// Rounding up keeps a burst of 1 at a density of 0.25 visible as one particle.
		Emit(int(std::ceil(float(emitter->burst) * density)));
	}
	const float length = duration >= 0 ? duration : emitter->duration;
	// The fraction is carried over between frames. At 0.6 particles a frame, the first frame emits
	// none, the second reaches 1.2, emits one and keeps 0.2.
	owed += emitter->rate * passed * density;
	Emit(int(owed));
	owed -= std::floor(owed);
	if (time < emitter->delay + length)
		return;
	if (emitter->loops) {
		// The delay is waited out once, not before each round; the cleared `begun` brings the
		// burst again in the next frame.
		time = emitter->delay;
		begun = false;
	} else {
		playing = false;
		// Raised when emission ends, while particles may still be flying. It comes last, so a
		// handler that calls `Play` does not have its new state overwritten.
		finished();
	}
}

void Particles::Move(float seconds) {
	for (Particle& particle : particles) {
		particle.age += seconds;
		particle.speed.y -= emitter->gravity * seconds;
		particle.place = particle.place + particle.speed * seconds;
		particle.turn += emitter->spin * seconds;
	}
	// A particle goes as soon as its age reaches its life.
	std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

void Particles::Emit(int count) {
	Random& random = Game::Current().Slot<LooksChance>().random;
	const Emitter& like = *emitter;
	for (int i = 0; i < count && particles.size() < mostParticles; i++) {
		const auto around = [&](float middle, float spread) {
			return spread > 0 ? middle + random.Range(-spread, spread) : middle;
		};
		Particle particle{};
		// The spread is the full width of the cone: an angle of 90 with a spread of 60 gives 60 to
		// 120 degrees.
		const float angle = around(like.angle, like.spread / 2) * degree;
		const Vector2 way{std::cos(angle), std::sin(angle)};
		particle.speed = way * around(like.speed, like.speedSpread);
		particle.place.y = like.height;
		if (like.radius > 0) {
			const float side = random.Range(0.0f, 360.0f) * degree;
			particle.place = particle.place + Vector2{std::cos(side), std::sin(side)} * random.Range(0.0f, like.radius);
		}
		// `SizeOf` and `ColorOf` divide by the life, so it must stay above zero.
		particle.life = std::max(around(like.life, like.lifeSpread), 0.01f);
		particle.turn = around(like.turn, like.turnSpread);
		particle.scale = 1;
		// Place, speed and scale are taken over into the world once, at birth; later movements of
		// the node no longer touch the particle.
		if (!like.follows) {
			const Node& node = *GetNode();
			const Vector2 speed = Flat(node.ToWorldDirection(particle.speed));
			particle.place = Flat(node.ToWorld(particle.place));
			particle.scale = std::abs(node.WorldScale().y);
			particle.speed = speed;
		}
		particles.push_back(particle);
	}
}

float Particles::SizeOf(const Particle& particle) const {
	return Lerp(emitter->size, emitter->sizeAtEnd, particle.age / particle.life) * particle.scale;
}

float Particles::TurnOf(const Particle& particle) const {
	const auto direction = [](Vector2 way) { return std::atan2(way.y, way.x) / degree; };
	float turn = particle.turn;
	if (emitter->forward)
		turn += direction(particle.speed);
	// The turn of a following particle is relative to its node, so the node's own direction is
	// added at each call.
	if (emitter->follows) {
		const float side = GetNode()->WorldScale().x < 0 ? -1 : 1; // a mirrored node is not turned
		turn += direction(Flat(GetNode()->Right()) * side);
	}
	return turn;
}

Color Particles::ColorOf(const Particle& particle) const {
	const std::vector<Color>& colors = emitter->colors;
	// Needs at least one colour. With three, a quarter of the life gives place 0.5, halfway
	// between the first two; at the end both indices stop at the last colour.
	const float place = std::min(particle.age / particle.life, 1.0f) * float(colors.size() - 1);
	const size_t from = std::min(size_t(place), colors.size() - 1);
	return Lerp(colors[from], colors[std::min(from + 1, colors.size() - 1)], place - float(from)) * tint;
}

void Trail::ClipStep() {
	for (Point& point : points)
		point.age += FrameTime();
	// The oldest stand first.
	const auto fresh = std::find_if(points.begin(), points.end(), [&](const Point& point) { return point.age < life; });
	points.erase(points.begin(), fresh);
	const Vector3 place = GetNode()->WorldPosition();
	points.reserve(usualPoints);
	// A new point needs a quarter of the width as distance, 0.02 at the default width. A resting
	// node therefore lets its ribbon run out, until the empty list takes one point again.
	if (points.empty() || Length(Flat(points.back().place) - Flat(place)) > width / 4)
		points.push_back({place, 0});
}

#pragma once

#include "engine/ref.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

class Binder;
class Node;

// What a component is to the drawing and to the touches, so that a frame need not ask each one for its class. A class
// that adds no look of its own keeps that of its base.
enum class Look : uint8_t {
	None,
	Panel,
	Touch,  // takes touches
	Window, // swallows the touches that miss its content
	Frame,  // a widget with nothing but its frame
	Button,
	Label,
	Sprite,
	ClipSprite,
	PolygonGraph,
	ProgressBar,
	Slider,
	TextField,
	WorldSprite,
	Particles,
	Trail
};
constexpr bool IsWidget(Look look) {
	return look >= Look::Frame && look <= Look::TextField;
}

// What a node can do or show. A class overrides only the calls it needs; the ones it leaves alone cost nothing.
//
// A component is made once, with its fields already filled from the layout; started before its first step; shown and
// hidden whenever its node, a parent or its own switch changes that. Calls from outside work while it is hidden.
class Component : public Object {
public:
	explicit Component(Look look = Look::None) : look(look) {}
	// A copy has its own life; it stands on no node yet.
	Component(const Component& other)
	    : Object(other), look(other.look), phases(other.phases), resting(other.resting), enabled(other.enabled) {}

	const Look look;

	virtual void Made() {}
	virtual void Started() {}
	virtual void Shown() {}
	virtual void Hidden() {}
	virtual void FixedStep() {}
	virtual void Step() {}
	virtual void ClipStep() {} // clips, particles and tweens move on
	virtual void LateStep() {}
	virtual void ChildrenChanged() {}
	virtual void SizeChanged() {}
	virtual void Destroyed() {}

	Node* GetNode() const { return node; }
	bool Enabled() const { return enabled; }
	void SetEnabled(bool on);
	// Switched on, and its node active with all parents.
	bool Active() const;
	// Marked for destruction: no longer found, though references still see it until the frame ends.
	bool Dying() const { return dying; }

	// Shorthands for what a component asks its node most.
	template<class T>
	T* Get() const;
	void SetActive(bool on);

	// Fields and handlers that a layout knows by name; BIND and HANDLERS write these.
	virtual void BindFields(Binder&) {}
	virtual std::function<void()> FindHandler(std::string_view) { return nullptr; }
	void OwnFields(Binder&) {}
	std::function<void()> OwnHandler(std::string_view) { return nullptr; }

	// For a copy of its node. Classes that can stand on one return CopyOf(*this); those that return nothing are left
	// out.
	virtual std::unique_ptr<Component> Copy() const { return nullptr; }
	// Names the references that no layout fills, so that those of a copy point into the copy.
	virtual void Relink(Binder&) {}

protected:
	// One that has nothing to do for a while rests: frames leave out its steps until it wakes.
	void Rest() { SetResting(true); }
	void Wake() { SetResting(false); }

private:
	friend class Node;
	friend class Game;
	friend void Destroy(Component* component);

	void SetResting(bool on);
	uint8_t StepsNow() const { return resting ? 0 : phases; }

	Node* node = nullptr;
	uint8_t phases = 0;
	bool resting = false;
	bool enabled = true;
	bool made = false;
	bool started = false;
	bool shown = false;
	bool dying = false;
};

template<class T>
std::unique_ptr<Component> CopyOf(const T& component) {
	return std::make_unique<T>(component);
}

// The parts of a frame in which components can take a step.
enum class Phase : uint8_t { Fixed, Frame, Clips, Late };
constexpr int phaseCount = 4;

// Which steps a class has overridden: a call that it inherits unchanged keeps the type of the base's method.
template<class T>
constexpr uint8_t PhasesOf() {
	uint8_t phases = 0;
	phases |= uint8_t(!std::is_same_v<decltype(&T::FixedStep), void (Component::*)()>) << int(Phase::Fixed);
	phases |= uint8_t(!std::is_same_v<decltype(&T::Step), void (Component::*)()>) << int(Phase::Frame);
	phases |= uint8_t(!std::is_same_v<decltype(&T::ClipStep), void (Component::*)()>) << int(Phase::Clips);
	phases |= uint8_t(!std::is_same_v<decltype(&T::LateStep), void (Component::*)()>) << int(Phase::Late);
	return phases;
}

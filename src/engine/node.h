#pragma once

#include "engine/component.h"
#include "engine/math.h"

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Game;
class Widget;

// A place in the scene with a name, children and components. It owns both; everybody else holds a `Ref`.
class Node final : public Object {
public:
	explicit Node(std::string name = {});
	~Node() override;

	// -- the tree

	Node* AddChild(std::string name = {});
	Node* Adopt(std::unique_ptr<Node> child);
	// Moves below another node, as its last child; its place on the screen stays.
	void SetParent(Node* parent);
	// The same, but it goes to place 0, scale 1, without rotation.
	void SetParentAndReset(Node* parent);
	Node* Parent() const { return parent; }
	Node* Root();
	const std::vector<std::unique_ptr<Node>>& Children() const { return children; }
	int ChildCount() const { return int(children.size()); }
	// Hidden nodes included; nothing when there is none.
	Node* Child(size_t index) const;
	Node* Child(std::string_view name) const;
	// "Model/Character" below this node; "/UI Root/Windows" from the root.
	Node* Find(std::string_view path);
	// The first one of this name anywhere below.
	Node* FindBelow(std::string_view name) const;
	std::string Path() const;
	int SiblingIndex() const;
	void SetSiblingIndex(int index);
	bool IsBelow(const Node* ancestor) const; // itself included

	std::string name;
	// Unique in the process, never 0, kept when a pool reuses the node.
	const int32_t id;
	int layer = 0;
	// Off: everything here and below lets touches through.
	bool takesTouches = true;

	// -- switches

	bool ActiveSelf() const { return active; }
	bool Active() const { return activeInTree; }
	void SetActive(bool on);
	// Marked for destruction: still found by name until the frame ends, but layouts leave it out.
	bool Dying() const { return dying; }
	// Survives the change of scene.
	void KeepAcrossScenes();

	// -- place

	Vector3 Position() const { return position; }
	Vector3 Scale() const { return scale; }
	Vector3 Angles() const { return angles; }
	void SetPosition(Vector3 place);
	void SetScale(Vector3 factors);
	void SetScale(float factor) { SetScale({factor, factor, factor}); }
	void SetAngles(Vector3 degrees);
	// Turns about its own axes.
	void Turn(Vector3 degrees);

	Vector3 WorldPosition() const;
	void SetWorldPosition(Vector3 place);
	Vector3 WorldScale() const;
	Vector3 ToWorld(Vector3 local) const;
	Vector3 ToWorldDirection(Vector3 local) const;
	// An axis on which the node or a parent has scale 0 gives 0.
	Vector3 ToLocal(Vector3 world) const;
	Vector3 Right() const { return Normalized(ToWorldDirection({1, 0, 0})); }

	// -- components

	template<class T, class... Args>
	T* Add(Args&&... args) {
		auto component = std::make_unique<T>(std::forward<Args>(args)...);
		T* result = component.get();
		AddComponent(std::move(component), PhasesOf<T>());
		return result;
	}
	void AddComponent(std::unique_ptr<Component> component, uint8_t phases);

	// The first component of a class or an interface; those marked for destruction are not found.
	template<class T>
	T* Get() const {
		for (const auto& component : components)
			if (T* match = As<T>(*component))
				return match;
		return nullptr;
	}
	template<class T>
	T* GetOrAdd() {
		T* component = Get<T>();
		return component ? component : Add<T>();
	}
	template<class T>
	T* GetInParents() const {
		for (const Node* node = this; node; node = node->parent)
			if (T* match = node->Get<T>())
				return match;
		return nullptr;
	}
	// Below and on this node, parents first, hidden ones included.
	template<class T>
	T* GetInChildren() const {
		T* result = nullptr;
		ForEach<T>([&](T& match) { result = result ? result : &match; });
		return result;
	}
	template<class T>
	std::vector<T*> GetAllInChildren() const {
		std::vector<T*> matches;
		ForEach<T>([&](T& match) { matches.push_back(&match); });
		return matches;
	}
	template<class T, class F>
	void ForEach(const F& visit) const {
		for (const auto& component : components)
			if (T* match = As<T>(*component))
				visit(*match);
		for (const auto& child : children)
			child->ForEach<T>(visit);
	}
	const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

	// A copy below another node. References of its components that point inside this tree point into the copy; whoever
	// listens to the original does not listen to the copy.
	Node* CopyTo(Node* newParent) const;

	// Tells the components of this node, and the parent's, that its size has changed.
	void NotifySize(bool parentToo = true);

	// Removes a component at once. Outside of the end of a frame, use `Destroy`.
	void RemoveComponent(Component* component);

private:
	friend class Game;
	friend class Component;
	friend class Building;
	friend void Destroy(Node* node);

	struct Matrix {
		float m[3][4];
	};

	template<class T>
	static T* As(Component& component) {
		if (component.Dying())
			return nullptr;
		// Placing asks every node for its widget.
		if constexpr (std::is_same_v<T, Widget>)
			return IsWidget(component.look) ? static_cast<T*>(&component) : nullptr;
		else
			return dynamic_cast<T*>(&component);
	}

	const Matrix& World() const;
	void Moved();
	void Refresh(); // after a switch or a new parent: tells components whether they are shown
	void RefreshComponent(Component& component);
	void MarkNew(); // while a building lasts, so that its end looks at nothing else
	void MakeAll();
	void RefreshNew(bool changed);
	void CountSteppers(const std::array<int32_t, phaseCount>& counts, int sign);
	std::unique_ptr<Node> Detach();
	void NotifyChildren();
	void SayFarewell();
	float WorldTurn() const;

	Node* parent = nullptr;
	std::vector<std::unique_ptr<Node>> children;
	std::vector<std::unique_ptr<Component>> components;

	Vector3 position;
	Vector3 scale{1, 1, 1};
	Vector3 angles;
	mutable Matrix world{};
	mutable bool worldKnown = false;

	// How many components here and below take a step in each phase, so that a frame passes by the rest.
	std::array<int32_t, phaseCount> steppers{};
	bool active = true;
	bool activeInTree = false;
	bool hasNew = false; // here or below
	bool dying = false;
	bool left = false;
	bool isRoot = false;
	bool lasting = false;
};

// While one lives, new components wait: all are made together when the outermost ends, after their fields are filled.
class Building {
public:
	explicit Building(Node& root);
	~Building();
	Building(const Building&) = delete;

private:
	Ref<Node> root;
};

// Destroys at the end of the frame.
void Destroy(Node* node);
void Destroy(Component* component);
void DestroyChildren(Node* node);

template<class T>
T* Component::Get() const {
	return node->Get<T>();
}

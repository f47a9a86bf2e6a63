/*
 * Copies a node with all that lives below it, in two passes. The first builds the new nodes and
 * components and notes which node became which; the second walks the new components and turns
 * their references towards the copy. Plain values need no second pass, as each component's own
 * Copy has brought them along.
 */
#include "engine/binding.h"

#include <stdexcept>
#include <typeinfo>
#include <unordered_map>

namespace {

using NodeMap = std::unordered_map<const Node*, Node*>;

// Turns references into a tree into references to the same places of its copy.
class CopyBinder : public Binder {
public:
	explicit CopyBinder(const NodeMap& copies) : copies(copies) {}

	using Binder::Field;
	void Field(std::string_view, float&) override {}
	void Field(std::string_view, int&) override {}
	void Field(std::string_view, bool&) override {}
	void Field(std::string_view, std::string&) override {}
	void Field(std::string_view, Color&) override {}
	void Field(std::string_view, Curve&) override {}

protected:
	std::vector<Node*> Named(std::string_view, bool) override { return {}; }
	void Missing(std::string_view, const std::string&) override {}
	bool Copies() const override { return true; }
	// A node outside the copied tree has no twin, so a reference to it stays as it is.
	Node* CounterpartOf(Node* node) override {
		const auto found = copies.find(node);
		return found == copies.end() ? node : found->second;
	}

private:
	const NodeMap& copies;
};

} // namespace

Node* Node::CopyTo(Node* newParent) const {
	if (newParent->IsBelow(this))
		throw std::logic_error("a node cannot be copied below itself");
	const Building building(*newParent);
	NodeMap copies;
	std::vector<Component*> components;
	const auto copyNode = [&](const auto& self, const Node& from, Node& parent) -> Node* {
		Node* copy = parent.AddChild(from.name);
		copies.emplace(&from, copy);
		copy->layer = from.layer;
		copy->takesTouches = from.takesTouches;
		copy->SetPosition(from.position);
		copy->SetScale(from.scale);
		copy->SetAngles(from.angles);
		copy->SetActive(from.active);
		for (const auto& component : from.components) {
			std::unique_ptr<Component> twin = component->Dying() ? nullptr : component->Copy();
			// A class that inherits its copying would come back as its base.
			if (!twin || typeid(*twin) != typeid(*component))
				continue;
			components.push_back(twin.get());
			// The phases come from the original, because PhasesOf needs the class at compile time
			// and only the base is known here.
			copy->AddComponent(std::move(twin), component->phases);
		}
		for (const auto& child : from.children)
			if (!child->Dying())
				self(self, *child, *copy);
		return copy;
	};
	Node* result = copyNode(copyNode, *this, *newParent);
	CopyBinder binder(copies);
	// This waits until the whole tree stands, since a component may refer to a node that is copied
	// after its own.
	for (Component* component : components) {
		component->BindFields(binder);
		component->Relink(binder);
	}
	return result;
}

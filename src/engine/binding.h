/*
 * Ties component classes to the layouts that name them. BIND registers a class and passes its
 * members to a Binder, which finds each by name or, when a tree is copied, redirects it into the
 * copy. HANDLERS builds a table from method names to calls. In both macros the inherited pointer
 * is taken before the class declares its own function of that name, so it means the base's, and
 * the calls chain upwards: fields of the base are bound first, while handlers of the class itself
 * are searched first.
 */
#pragma once

#include "engine/component.h"
#include "engine/each.h"
#include "engine/node.h"
#include "engine/type_name.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Curve;

// Fills the bound fields of a component from the nodes and values below it, by name.
class Binder {
public:
	virtual ~Binder() = default;

	// Hands over the names as one text and the members with them, so that no macro has to walk the list.
	template<class... Fields>
	void Add(std::string_view names, Fields&... fields) {
		(Field(Next(names), fields), ...);
	}

	// When filling, takes the first node of this name that carries a T and passes over others that
	// share the name. When copying, the field already refers to something in the old tree and no
	// name is looked up; an empty reference stays empty.
	template<class T>
	void Field(std::string_view name, Ref<T>& field) {
		if (Copies()) {
			if (field)
				field = Counterpart<T>(field.Get());
			return;
		}
		// Cleared before the search, so that nothing from an earlier binding is left if no node
		// fits.
		field = nullptr;
		for (Node* node : Named(name, false))
			if (T* match = As<T>(node)) {
				field = match;
				return;
			}
		Missing(name, TypeName(typeid(T)));
	}

	// All widgets of one name, in the order of the file.
	template<class T>
	void Field(std::string_view name, std::vector<Ref<T>>& fields) {
		// Copying keeps the length and order of the list, with empty references in their places.
		// Filling starts it anew, and a single fitting node is enough to avoid Missing.
		if (Copies()) {
			for (Ref<T>& field : fields)
				if (field)
					field = Counterpart<T>(field.Get());
			return;
		}
		fields.clear();
		for (Node* node : Named(name, true))
			if (T* match = As<T>(node))
				fields.emplace_back(match);
		if (fields.empty())
			Missing(name, TypeName(typeid(T)));
	}

	// Plain values have no common treatment here: the derived binder gets them in both modes and
	// has to tell filling from copying itself.
	virtual void Field(std::string_view name, float& value) = 0;
	virtual void Field(std::string_view name, int& value) = 0;
	virtual void Field(std::string_view name, bool& value) = 0;
	virtual void Field(std::string_view name, std::string& value) = 0;
	virtual void Field(std::string_view name, Color& value) = 0;
	virtual void Field(std::string_view name, Curve& value) = 0;

protected:
	// The nodes may be of any type, since the callers filter them with As. Their order decides
	// which one a single reference takes and how a list is sorted.
	virtual std::vector<Node*> Named(std::string_view name, bool all) = 0;
	virtual void Missing(std::string_view name, const std::string& type) = 0;
	// Copying a tree: a reference into it becomes one to the same place in the copy.
	virtual bool Copies() const { return false; }
	// Getting the same node back means that it has no copy; Counterpart then keeps the old
	// reference.
	virtual Node* CounterpartOf(Node* node) { return node; }

private:
	// Node is no component that Get could find on a node, so it is answered with the node itself.
	template<class T>
	static T* As(Node* node) {
		if constexpr (std::is_same_v<T, Node>)
			return node;
		else
			return node->Get<T>();
	}

	template<class T>
	T* Counterpart(T* old) {
		if constexpr (std::is_same_v<T, Node>)
			return CounterpartOf(old);
		else {
			// The cast also reaches Component from a T that is a separate polymorphic base of the
			// same object. The result is used unchecked, so the object must be a Component.
			Node* node = dynamic_cast<Component*>(old)->GetNode();
			Node* copy = CounterpartOf(node);
			return copy == node ? old : copy->Get<T>();
		}
	}

	// Cuts the first name off the text that BIND made of its arguments: "title, recallLevelBar"
	// returns "title" and leaves "recallLevelBar". Without a comma the whole rest is the name, and
	// the second min keeps the cut within the text. Add relies on the fold over the comma operator
	// running from left to right, which keeps names and members in step.
	static std::string_view Next(std::string_view& names) {
		const size_t end = std::min(names.find(','), names.size());
		const std::string_view name = names.substr(0, end);
		names.remove_prefix(std::min(end + 1, names.size()));
		while (names.starts_with(' ') || names.starts_with('\t') || names.starts_with('\n'))
			names.remove_prefix(1);
		return name;
	}
};

// Component classes by name, for the layouts that use them.
struct ComponentClass {
	std::unique_ptr<Component> (*make)();
	uint8_t phases;
};
// BIND calls this while static variables are being initialised, so no code should count on one
// class being registered before an unrelated one.
bool RegisterClass(std::string_view name, ComponentClass info);
const ComponentClass* FindClass(std::string_view name);

// T needs a constructor without arguments, because a layout makes the component first and its
// fields are bound afterwards.
template<class T>
ComponentClass ClassOf() {
	return {[]() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, PhasesOf<T>()};
}

// The cast drops any result, so methods that return something can be handlers too, and all fit the
// one signature of the table.
template<auto method, class T>
void CallHandler(T& owner) {
	(void)(owner.*method)();
}

// BIND(RecallCards, title, recallLevelBar): these members are filled from the layout of this class, and the class is
// known to layouts. A class derived from a bound one binds both.
#define BIND(Class, ...)                                                                                               \
public:                                                                                                                \
	static constexpr auto inheritedFields = &Class::OwnFields;                                                         \
	void OwnFields(Binder& binder) {                                                                                   \
		(this->*inheritedFields)(binder);                                                                              \
		__VA_OPT__(binder.Add(#__VA_ARGS__, __VA_ARGS__);)                                                             \
	}                                                                                                                  \
	void BindFields(Binder& binder) override {                                                                         \
		OwnFields(binder);                                                                                             \
	}                                                                                                                  \
	static inline const bool registered = RegisterClass(#Class, ClassOf<Class>());                                     \
                                                                                                                       \
private:

// One row of the table in HANDLERS. The method is a template argument, so the lambda captures
// nothing and converts to a plain function pointer. The function that OwnHandler finally returns
// does capture the component, and must not be called after that is gone.
#define HANDLERS_ENTRY(Class, name) {#name, [](Class& owner) { CallHandler<&Class::name>(owner); }},

// HANDLERS(RecallCards, OnClick_DoRecallAD): methods without arguments that the controls of the layout call by name.
#define HANDLERS(Class, ...)                                                                                           \
public:                                                                                                                \
	static constexpr auto inheritedHandlers = &Class::OwnHandler;                                                      \
	std::function<void()> OwnHandler(std::string_view name) {                                                          \
		static constexpr struct {                                                                                      \
			std::string_view name;                                                                                     \
			void (*call)(Class&);                                                                                      \
		} handlers[] = {EACH(HANDLERS_ENTRY, Class, __VA_ARGS__)};                                                     \
		for (const auto& handler : handlers)                                                                           \
			if (handler.name == name)                                                                                  \
				return [this, call = handler.call] { call(*this); };                                                   \
		return (this->*inheritedHandlers)(name);                                                                       \
	}                                                                                                                  \
	std::function<void()> FindHandler(std::string_view name) override {                                                \
		return OwnHandler(name);                                                                                       \
	}                                                                                                                  \
                                                                                                                       \
private:

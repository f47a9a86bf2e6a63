#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <utility>

class Object;

// Tells all references to one object whether it still lives.
struct RefBlock {
	Object* object;
	uint32_t count;
};

// Everything that others refer to by `Ref`, and that tasks, delayed calls and signal connections can belong to.
class Object {
public:
	Object() = default;
	// A copy is an object of its own: nobody refers to it yet.
	Object(const Object&) {}
	Object& operator=(const Object&) { return *this; }
	virtual ~Object();

protected:
	// Ends the object's tasks and delayed calls and empties all references to it. Whoever deletes an object calls
	// this first, so that nobody meets a half destroyed one.
	void Leave();

private:
	template<class T>
	friend class Ref;
	friend class Tasks;

	RefBlock* Block();

	RefBlock* block = nullptr;
	bool hasTasks = false;
};

// Thrown when an empty `Ref` is used.
class EmptyRef : public std::logic_error {
public:
	EmptyRef() : std::logic_error("an empty reference was used") {}
};

// A weak handle: it reads as empty once its object is destroyed.
template<class T>
class Ref {
public:
	Ref() = default;
	Ref(std::nullptr_t) {}
	Ref(T* object) {
		if (object)
			Take(ObjectOf(object)->Block(), object);
	}
	Ref(const Ref& other) { Take(other.block, other.pointer); }
	Ref(Ref&& other) noexcept
	    : block(std::exchange(other.block, nullptr)), pointer(std::exchange(other.pointer, nullptr)) {}
	template<class U>
	requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.Get()) {}
	~Ref() { Drop(); }

	Ref& operator=(const Ref& other) {
		Ref copy(other);
		std::swap(block, copy.block);
		std::swap(pointer, copy.pointer);
		return *this;
	}
	Ref& operator=(Ref&& other) noexcept {
		std::swap(block, other.block);
		std::swap(pointer, other.pointer);
		return *this;
	}

	T* Get() const { return block && block->object ? pointer : nullptr; }
	T* operator->() const {
		T* object = Get();
		if (!object)
			throw EmptyRef();
		return object;
	}
	T& operator*() const { return *operator->(); }
	explicit operator bool() const { return Get(); }
	friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
	friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
	// An interface is no object itself; the object that implements it is.
	static Object* ObjectOf(T* object) {
		if constexpr (std::is_base_of_v<Object, T>)
			return const_cast<std::remove_const_t<T>*>(object);
		else if (Object* whole = dynamic_cast<Object*>(object))
			return whole;
		else
			throw std::logic_error("a reference needs an object that implements the interface");
	}

	void Take(RefBlock* from, T* object) {
		block = from;
		pointer = object;
		if (block)
			block->count++;
	}

	void Drop() {
		if (block && --block->count == 0 && !block->object)
			delete block;
		block = nullptr;
	}

	RefBlock* block = nullptr;
	T* pointer = nullptr;
};

template<class T>
struct std::hash<Ref<T>> {
	size_t operator()(const Ref<T>& ref) const { return std::hash<T*>()(ref.Get()); }
};

#pragma once

#include "engine/log.h"
#include "engine/ref.h"
#include "engine/type_name.h"

#include <cstring>
#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

// Tells others that something happened, without knowing them. Handlers run in the order of their connection and end
// with their owner. One may connect, disconnect or raise again meanwhile.
template<class... Args>
class Signal {
public:
	Signal() = default;
	// Connections belong to one signal; a copy starts without.
	Signal(const Signal&) {}
	Signal& operator=(const Signal&) { return *this; }

	// The same method of the same owner counts once.
	template<class T, class Base>
	void Connect(T* owner, void (Base::*method)(Args...)) {
		const Key key(method);
		for (const auto& handler : handlers)
			if (handler->key == key && handler->owner == static_cast<Object*>(owner))
				return;
		Add(owner, key, [owner, method](Args... args) { (owner->*method)(args...); });
	}

	template<class F>
	requires std::is_invocable_v<F, Args...>
	void Connect(Object* owner, F handler) { Add(owner, Key(), std::move(handler)); }

	template<class T, class Base>
	void Disconnect(T* owner, void (Base::*method)(Args...)) {
		const Key key(method);
		Remove(
		    [&](const Handler& handler) { return handler.key == key && handler.owner == static_cast<Object*>(owner); });
	}

	void Disconnect(Object* owner) {
		Remove([&](const Handler& handler) { return handler.owner == owner; });
	}

	void DisconnectAll() {
		Remove([](const Handler&) { return true; });
	}

	void operator()(Args... args) {
		// Those who connect during the call hear the next one.
		const std::vector<std::shared_ptr<Handler>> current = handlers;
		bool gone = false;
		for (const auto& handler : current) {
			if (!handler->connected)
				continue;
			if (!handler->owner) {
				gone = true;
				continue;
			}
			Log::Guard([&] { handler->call(args...); }, [&] { return "a handler of " + NameOf(*handler->owner); });
		}
		if (gone)
			Remove([](const Handler& handler) { return !handler.owner; });
	}

	bool HasHandlers() const {
		for (const auto& handler : handlers)
			if (handler->owner)
				return true;
		return false;
	}

private:
	struct Key {
		Key() = default;
		template<class Method>
		explicit Key(Method method) : type(&typeid(Method)) {
			static_assert(sizeof(Method) <= sizeof(bytes));
			std::memcpy(bytes, &method, sizeof(Method));
		}
		bool operator==(const Key& other) const {
			return type && other.type && *type == *other.type && std::memcmp(bytes, other.bytes, sizeof(bytes)) == 0;
		}
		const std::type_info* type = nullptr;
		char bytes[2 * sizeof(void*)] = {};
	};

	struct Handler {
		Ref<Object> owner;
		Key key;
		std::function<void(Args...)> call;
		bool connected = true;
	};

	static std::string NameOf(const Object& owner) { return TypeName(typeid(owner)); }

	void Add(Object* owner, const Key& key, std::function<void(Args...)> call) {
		// A signal that is hardly ever raised would keep all who ever listened.
		if (handlers.size() == handlers.capacity())
			Remove([](const Handler& handler) { return !handler.owner; });
		handlers.push_back(std::make_shared<Handler>(Handler{owner, key, std::move(call)}));
	}

	template<class F>
	void Remove(F matches) {
		std::erase_if(handlers, [&](const std::shared_ptr<Handler>& handler) {
			if (matches(*handler))
				handler->connected = false;
			return !handler->connected;
		});
	}

	std::vector<std::shared_ptr<Handler>> handlers;
};

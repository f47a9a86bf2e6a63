#pragma once

#include "engine/window.h"
#include "ui/window_types.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <tuple>
#include <typeindex>

// Texts may be given as literals; everything else is compared by its exact type.
template<class T>
struct WindowArgument {
	using Type = std::decay_t<T>;
};
template<class T>
requires std::is_convertible_v<T, std::string_view>
struct WindowArgument<T> {
	using Type = std::string;
};
template<class... Args>
using WindowArguments = std::tuple<typename WindowArgument<Args>::Type...>;

// What the window stack knows of a window: which arguments fill it, and how to open it for its picture.
struct WindowEntry {
	using Fill = std::function<void(Window& window, const void* arguments)>;

	std::map<std::type_index, Fill> fills;
	std::function<void()> sample;

	// Nothing for a window that is not built yet.
	static const WindowEntry* Find(eMessageBoxType type);
	static std::map<eMessageBoxType, WindowEntry>& All();
};

// One line in a window's source makes it known. Its `Show` may have several forms:
//
//     static const auto entry = WindowOf<SimpleConfirm>(eMessageBoxType::SimpleConfirm)
//                                   .Takes<std::string>()
//                                   .Takes<std::string, std::string>();
//
// A form without arguments runs at every opening, before the one that fits the opener's arguments.
template<class W>
class WindowOf {
public:
	explicit WindowOf(eMessageBoxType type) : entry(WindowEntry::All()[type]) {}

	template<class... Args>
	WindowOf& Takes() {
		entry.fills[typeid(std::tuple<Args...>)] = [](Window& window, const void* arguments) {
			std::apply([&](const Args&... values) { static_cast<W&>(window).Show(values...); },
			           *static_cast<const std::tuple<Args...>*>(arguments));
		};
		return *this;
	}

	// Opens the window as in play, for pictures of it and for tests of its layout.
	WindowOf& Sample(std::function<void()> open) {
		entry.sample = std::move(open);
		return *this;
	}

private:
	WindowEntry& entry;
};

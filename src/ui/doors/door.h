#pragma once

#include "ui/doors/window_types.h"

#include <functional>
#include <string>

class iMessageBox;
class Window;

// Opens the window of this type above all others and lets `fill` show what it is for. Tells whether there is one.
bool OpenWindow(iMessageBox* caller, eMessageBoxType type, const std::function<void(Window&)>& fill);

// Braces refuse what would be cut: a number for a yes, 64 bits for 32.
template<class Given, class Wanted>
concept Fits = requires(void take(Wanted), Given&& given) {
	take({static_cast<Given&&>(given)});
};

template<eMessageBoxType type, class Form>
class DoorForm;

template<eMessageBoxType type, class... Wanted>
class DoorForm<type, void(Wanted...)> {
public:
	template<class... Given>
	requires(sizeof...(Given) == sizeof...(Wanted) && (Fits<Given, Wanted> && ...)) bool
	operator()(iMessageBox* caller, Given&&... given) const {
		if (!fill)
			return OpenWindow(caller, type, nullptr);
		return OpenWindow(caller, type, [&](Window& window) { fill(window, std::forward<Given>(given)...); });
	}

	template<class W>
	static void LeadTo() {
		fill = [](Window& window, Wanted... values) { static_cast<W&>(window).Show(std::forward<Wanted>(values)...); };
	}

private:
	static inline void (*fill)(Window& window, Wanted... values) = nullptr;
};

// The way into a window for everybody: it needs no header of the window, and a wrong argument does not compile. There
// is a form for each way to call the window's `Show`. A door to a window that is not built yet tells that it is coming.
template<eMessageBoxType type, class... Forms>
class Door : public DoorForm<type, Forms>... {
public:
	using DoorForm<type, Forms>::operator()...;

	static constexpr eMessageBoxType Type = type;

	template<class W>
	static void LeadTo() {
		(DoorForm<type, Forms>::template LeadTo<W>(), ...);
	}
};

// Declares the door of a window. Windows without arguments need none: `MessageBoxManager::Show` opens them by type.
//
//     DOOR(SkillInfo, void(Ref<SkillData>, bool isMine))
//
//     Open::SkillInfo(this, skill, true);
#define DOOR(Name, ...)                                                                                                \
	namespace Open {                                                                                                   \
	inline constexpr Door<eMessageBoxType::Name, __VA_ARGS__> Name{};                                                  \
	}

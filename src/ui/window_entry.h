#pragma once

#include "engine/window.h"
#include "ui/doors/door.h"

#include <map>

// What the back key does to a window on top.
enum class BackKey {
	Closes, // as a tap beside it does, where that closes it
	Leaves, // without an answer, though a tap beside it does nothing
	Waits,  // nothing: the window stays until it is answered, or until what it waits for has come
};

// How a window behaves beside others.
struct WindowManners {
	BackKey backKey = BackKey::Closes;
	bool fadesIn = false;     // instead of popping up
	bool keepsPause = false;  // a battle that stands still does so after it, too
	bool takesSwipes = false; // they turn its pages
	bool hidesAssets = false; // no currencies stand above it
	bool hidesNews = false;   // no news scroll over it
	bool undisturbed = false; // the server's clock does not interrupt what the player does there
};

// What others know of a window.
struct WindowEntry {
	std::function<void(Window&)> fill; // by its `Show` without arguments; nothing where it always takes some
	std::function<void()> sample;
	WindowManners manners;

	// Nothing for a window that is not built yet.
	static const WindowEntry* Find(eMessageBoxType type);
	static const WindowManners& MannersOf(eMessageBoxType type);
	static std::map<eMessageBoxType, WindowEntry>& All();
};

// One line in a window's source makes it known: by its type, or by its door where it takes arguments. Then it also says
// how it is opened for its picture.
//
//     static const auto entry = WindowOf<Setting>(eMessageBoxType::Setting);
//     static const auto entry = WindowOf<SkillInfo>(Open::SkillInfo).Sample([] { … });
template<class W>
class WindowOf {
public:
	explicit WindowOf(eMessageBoxType type) : entry(WindowEntry::All()[type]) {
		entry.fill = [](Window& window) {
			if constexpr (Shows)
				static_cast<W&>(window).Show();
		};
		entry.sample = [type, fill = entry.fill] { OpenWindow(nullptr, type, fill); };
	}

	template<eMessageBoxType type, class... Forms>
	explicit WindowOf(const Door<type, Forms...>& door) : entry(WindowEntry::All()[type]) {
		door.template LeadTo<W>();
		if constexpr (Shows)
			entry.fill = [](Window& window) { static_cast<W&>(window).Show(); };
	}

	WindowOf& Manners(const WindowManners& manners) {
		entry.manners = manners;
		return *this;
	}

	// As in play, for pictures of the window and for tests of its layout.
	WindowOf& Sample(std::function<void()> open) {
		entry.sample = std::move(open);
		return *this;
	}

private:
	static constexpr bool Shows = requires(W & window) { window.Show(); };

	WindowEntry& entry;
};

#pragma once

#include "engine/component.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/type_name.h"

#include <memory>
#include <vector>

namespace Singletons {

// Managers with something to show have a layout of their name. It stands below "UI Root"; nothing when there is none.
Node* MakeFromLayout(const std::string& name);

} // namespace Singletons

// A manager that stands in the scene and is reached through `Instance`. It enters itself when it is made, hidden or
// not; when there is none, the first access makes one.
template<class T, bool lasts>
class SceneSingleton : public Component {
public:
	static T& Instance() {
		Entry& entry = Game::Current().Slot<Entry>();
		if (T* instance = entry.instance.Get())
			return *instance;
		std::erase_if(entry.made, [](const Ref<Component>& one) { return !one; });
		int active = 0;
		for (const Ref<Component>& one : entry.made) {
			if (one->Dying())
				continue;
			if (one->Active() && active++ == 0)
				entry.instance = static_cast<T*>(one.Get());
			else if (!entry.instance)
				entry.instance = static_cast<T*>(one.Get());
		}
		if (active > 1) {
			Log::Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
			           "Reopenning the scene might fix it.",
			           TypeName(typeid(T)));
			return *entry.instance;
		}
		if (!entry.instance) {
			if (Node* made = Singletons::MakeFromLayout(TypeName(typeid(T))))
				entry.instance = made->Get<T>();
			else
				entry.instance =
				    Game::Current().Root()->AddChild("(singleton) " + TypeName(typeid(T)))->template Add<T>();
		}
		if constexpr (lasts)
			entry.instance->GetNode()->KeepAcrossScenes();
		return *entry.instance;
	}

	// Whether there is one, without making it.
	static bool Exists() {
		Entry& entry = Game::Current().Slot<Entry>();
		return entry.instance || std::any_of(entry.made.begin(), entry.made.end(),
		                                     [](const Ref<Component>& one) { return one && !one->Dying(); });
	}

protected:
	SceneSingleton() { Game::Current().Slot<Entry>().made.emplace_back(this); }

private:
	struct Entry {
		Ref<T> instance;
		std::vector<Ref<Component>> made;
	};
};

// Lives as long as the game.
template<class T>
using SingletonMono = SceneSingleton<T, true>;

// Lives and dies with its scene; the next access finds or makes the one of the new scene.
template<class T>
using SingletonMono_Destroyable = SceneSingleton<T, false>;

// A plain object that is made at its first use and lives as long as the game.
template<class T>
class Singleton : public Object {
public:
	static T& Instance() {
		std::unique_ptr<T>& instance = Game::Current().Slot<std::unique_ptr<T>>();
		if (!instance)
			instance.reset(new T);
		return *instance;
	}
};

#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class UserData;

// What the player of --headless does with a feature, and what he tells of it. One line beside it makes it known:
//
//     static const bool known = Habit::Add<ShopHabit>("Shop", 30);
class Habit {
public:
	virtual ~Habit() = default;

	// He looks in once a minute and does what a player would.
	virtual void Play(UserData&) {}
	// For his line of the hour, such as "claims 12".
	virtual std::string Tell(const UserData&) const { return {}; }
	// What the server must still know when he quits: a line for each thing.
	virtual std::string Describe(const UserData&) const { return {}; }

	// His habits follow each other by their numbers, and by name where these are the same. Who comes first has more to
	// spend.
	template<class T>
	static bool Add(std::string_view name, int32_t order) {
		return Add(name, order, []() -> std::unique_ptr<Habit> { return std::make_unique<T>(); });
	}
	static std::vector<std::unique_ptr<Habit>> MakeAll();

private:
	static bool Add(std::string_view name, int32_t order, std::unique_ptr<Habit> (*make)());
};

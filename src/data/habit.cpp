/*
 * Collects factories of habits under their names, and makes a fresh set of habits, sorted by
 * number, for each caller.
 */
#include "data/habit.h"

#include "foundation/registry.h"

#include <algorithm>

namespace {

struct Entry {
	int32_t order;
	std::unique_ptr<Habit> (*make)();
};

Registry<Entry>& Habits() {
	static Registry<Entry> habits;
	return habits;
}

} // namespace

bool Habit::Add(std::string_view name, int32_t order, std::unique_ptr<Habit> (*make)()) {
	return Habits().Add(name, {order, make});
}

std::vector<std::unique_ptr<Habit>> Habit::MakeAll() {
	std::vector<Entry> entries;
	for (const auto& [name, entry] : Habits())
		entries.push_back(entry);
	// A stable sort keeps the registry's order among equal numbers: A 30, B 10, C 30 become B, A,
	// C.
	std::stable_sort(entries.begin(), entries.end(),
	                 [](const Entry& left, const Entry& right) { return left.order < right.order; });
	std::vector<std::unique_ptr<Habit>> habits;
	for (const Entry& entry : entries)
		habits.push_back(entry.make());
	return habits;
}

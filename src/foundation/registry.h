#pragma once

#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

// Things of one kind that features bring along. Each is made known by one line beside its own code, so nobody keeps a
// list. They come in the order of their names: the linker's order is another one in every build.
template<class T>
class Registry {
public:
	// Always true, for the line that calls it: `static const bool joins = ...`.
	bool Add(std::string_view name, T thing) {
		if (!things.emplace(name, std::move(thing)).second)
			throw std::logic_error("two features want the name " + std::string(name));
		return true;
	}

	auto begin() const { return things.begin(); }
	auto end() const { return things.end(); }

private:
	std::map<std::string, T, std::less<>> things;
};

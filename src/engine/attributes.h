#pragma once

#include "engine/math.h"

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

class Component;
class Curve;

// A fault in a layout, a style or another file that people write: "main.xml:12: expected a number for gap".
class FileError : public std::runtime_error {
public:
	FileError(const std::string& file, int line, const std::string& text)
	    : std::runtime_error(file + ":" + std::to_string(line) + ": " + text) {}
};

// The attributes of one element of a layout. Whoever reads one names it, so that what nobody knows is an error that
// lists what would have been right.
class Attributes {
public:
	struct Entry {
		std::string name;
		std::string value;
		bool used = false;
	};

	Attributes(std::string file, int line, std::string element, std::vector<Entry> entries)
	    : file(std::move(file)), line(line), element(std::move(element)), entries(std::move(entries)) {}

	bool Has(std::string_view name);
	// Each leaves the value alone when the attribute is absent, and throws when it cannot be read.
	void Get(std::string_view name, std::string& value);
	void Get(std::string_view name, float& value);
	void Get(std::string_view name, int& value);
	void Get(std::string_view name, bool& value);
	void Get(std::string_view name, Color& value);
	void Get(std::string_view name, Vector2& value); // "0.5 1"
	void Get(std::string_view name, std::optional<float>& value);
	void Get(std::string_view name, Curve& value);
	template<class T, size_t count>
	void Get(std::string_view name, T& value, const std::pair<std::string_view, T> (&choices)[count]) {
		std::string text;
		Get(name, text);
		if (text.empty())
			return;
		std::string known;
		for (const auto& [choice, meaning] : choices) {
			if (choice == text) {
				value = meaning;
				return;
			}
			known += (known.empty() ? "" : ", ") + std::string(choice);
		}
		Fail("expected one of " + known + " for " + std::string(name) + ", not \"" + text + "\"");
	}

	// The method that a control calls, found by name in the innermost class around it that has one.
	std::function<void()> Handler(std::string_view name);
	Component* HandlerOwner() const { return handlerOwner; }
	void SetOwners(std::vector<Component*> innermostFirst) { owners = std::move(innermostFirst); }

	// Refuses what nobody has read.
	void Finish() const;
	[[noreturn]] void Fail(const std::string& text) const { throw FileError(file, line, text); }

	const std::string& File() const { return file; }
	int Line() const { return line; }

private:
	const Entry* Find(std::string_view name);

	std::string file;
	int line;
	std::string element;
	std::vector<Entry> entries;
	std::vector<std::string> known;
	std::vector<Component*> owners;
	Component* handlerOwner = nullptr;
};

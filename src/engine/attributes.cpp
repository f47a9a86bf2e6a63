/*
 * Turns the attribute texts of one element into typed values. Each read goes through Find, which
 * notes the name as known and marks the entry as used. Finish compares the two at the end, so it
 * has to come after the last read. What cannot be read or is left over goes to Fail, which throws
 * with the file and line.
 */
#include "engine/attributes.h"

#include "engine/component.h"
#include "engine/curve.h"

#include <algorithm>
#include <charconv>

const Attributes::Entry* Attributes::Find(std::string_view name) {
	// The name is noted even if the attribute is absent, because Finish lists it among those that
	// would have been right. The search keeps a repeated read from listing it twice.
	if (std::find(known.begin(), known.end(), name) == known.end())
		known.emplace_back(name);
	// Of two entries with the same name only the first is marked, so Finish refuses the second.
	for (Entry& entry : entries)
		if (entry.name == name) {
			entry.used = true;
			return &entry;
		}
	return nullptr;
}

bool Attributes::Has(std::string_view name) {
	return Find(name);
}

void Attributes::Get(std::string_view name, std::string& value) {
	if (const Entry* entry = Find(name))
		value = entry->value;
}

template<class T>
static bool ReadNumber(std::string_view text, T& value) {
	// The end is compared because from_chars stops at the first character that does not fit:
	// "12px" yields 12 without an error, yet is refused here. An empty text or a leading blank is
	// an error at once.
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
	return error == std::errc() && end == text.data() + text.size();
}

void Attributes::Get(std::string_view name, float& value) {
	const Entry* entry = Find(name);
	if (entry && !ReadNumber(entry->value, value))
		Fail("expected a number for " + entry->name + ", not \"" + entry->value + "\"");
}

void Attributes::Get(std::string_view name, std::optional<float>& value) {
	if (const Entry* entry = Find(name)) {
		float number = 0;
		if (!ReadNumber(entry->value, number))
			Fail("expected a number for " + entry->name + ", not \"" + entry->value + "\"");
		value = number;
	}
}

void Attributes::Get(std::string_view name, int& value) {
	const Entry* entry = Find(name);
	if (entry && !ReadNumber(entry->value, value))
		Fail("expected a whole number for " + entry->name + ", not \"" + entry->value + "\"");
}

void Attributes::Get(std::string_view name, bool& value) {
	const Entry* entry = Find(name);
	if (!entry)
		return;
	if (entry->value != "true" && entry->value != "false")
		Fail("expected true or false for " + entry->name + ", not \"" + entry->value + "\"");
	value = entry->value == "true";
}

void Attributes::Get(std::string_view name, Color& value) {
	const Entry* entry = Find(name);
	if (!entry)
		return;
	if (!Color::IsHex(entry->value))
		Fail("expected a colour such as FFE28C for " + entry->name + ", not \"" + entry->value + "\"");
	value = Color::FromHex(entry->value);
}

void Attributes::Get(std::string_view name, Vector2& value) {
	const Entry* entry = Find(name);
	if (!entry)
		return;
	// Splits at the first blank: "0.5 1" gives 0.5 and 1. With two blanks the second part begins
	// with one and is refused.
	const size_t blank = entry->value.find(' ');
	const std::string_view text = entry->value;
	if (blank == std::string::npos || !ReadNumber(text.substr(0, blank), value.x) ||
	    !ReadNumber(text.substr(blank + 1), value.y))
		Fail("expected two numbers for " + entry->name + ", not \"" + entry->value + "\"");
}

void Attributes::Get(std::string_view name, Curve& value) {
	const Entry* entry = Find(name);
	if (entry && !Curve::Read(entry->value, value))
		Fail("expected ease, out, pop, line or points such as \"0:0 0.5:1.2 1:1\" for " + entry->name + ", not \"" +
		     entry->value + "\"");
}

std::function<void()> Attributes::Handler(std::string_view name) {
	const Entry* entry = Find(name);
	if (!entry)
		return nullptr;
	if (owners.empty())
		Fail("nobody here can handle " + entry->value + ": the layout belongs to no class");
	// The innermost owner comes first, so its handler hides one of the same name further out. The
	// owner that answered is kept for HandlerOwner.
	for (Component* owner : owners)
		if (std::function<void()> handler = owner->FindHandler(entry->value)) {
			handlerOwner = owner;
			return handler;
		}
	Fail("the class of this layout has no handler " + entry->value);
}

void Attributes::Finish() const {
	for (const Entry& entry : entries) {
		if (entry.used)
			continue;
		std::string list;
		for (const std::string& name : known)
			list += (list.empty() ? "" : ", ") + name;
		Fail(element + " knows no " + entry.name + "; it knows " + list);
	}
}

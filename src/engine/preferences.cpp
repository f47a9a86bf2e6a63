/*
 * Keeps typed values by key in memory and mirrors them in a text file. The functions of the
 * namespace all go through one `Store` in the game's slot, which loads the file when it is made. A
 * change marks the store and schedules a write a second later; the destructor writes what is still
 * waiting. A file that is not whole is renamed before a new one is written, and if that fails it
 * is left untouched.
 */
#include "engine/preferences.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/log.h"

#include <charconv>
#include <map>
#include <variant>

namespace {

using Value = std::variant<int32_t, float, std::string>;

// One line each: the letter of the type, the key, the value. The first and the last line tell whether the file is
// whole.
constexpr std::string_view firstLine = "tamberlo preferences 1";
constexpr std::string_view lastLine = "end";
// `Save` picks the letter by the variant's index, so a new order of the types in `Value` would
// change what the letters in existing files mean.
constexpr std::string_view typeLetters = "ift"; // in the order of `Value`

// Tabs divide the fields and line breaks the entries, so neither may appear raw in a key or text.
// The backslash is doubled to keep the way back unambiguous.
std::string Escape(std::string_view text) {
	std::string result;
	for (const char letter : text) {
		switch (letter) {
		case '\\':
			result += "\\\\";
			break;
		case '\n':
			result += "\\n";
			break;
		case '\t':
			result += "\\t";
			break;
		default:
			result += letter;
		}
	}
	return result;
}

// One pass from left to right: two backslashes and an n become a backslash and an n, not a line
// break. A lone backslash at the end stays as it is.
std::string Unescape(std::string_view text) {
	std::string result;
	for (size_t i = 0; i < text.size(); i++) {
		if (text[i] != '\\' || i + 1 == text.size()) {
			result += text[i];
			continue;
		}
		const char letter = text[++i];
		result += letter == 'n' ? '\n' : letter == 't' ? '\t' : letter;
	}
	return result;
}

// The number must fill the whole text, so "12x" fails. `value` is overwritten even on failure; the
// caller has to drop it then.
template<class T>
bool ReadNumber(std::string_view text, Value& value) {
	T number{};
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	value = number;
	return error == std::errc() && end == text.data() + text.size();
}

class Store : public Object {
public:
	Store() : keepsFile(!Game::Current().hasDevice) {
		if (!keepsFile)
			Load();
	}
	~Store() override {
		if (changed)
			Save();
	}

	const Value* Find(std::string_view key) const {
		const auto entry = values.find(key);
		return entry != values.end() ? &entry->second : nullptr;
	}

	// Setting an equal value causes no write. The type counts as well: a float 1 replaces a whole
	// number 1.
	void Set(std::string_view key, Value value) {
		const auto entry = values.find(key);
		if (entry == values.end())
			values.emplace(key, std::move(value));
		else if (entry->second != value)
			entry->second = std::move(value);
		else
			return;
		Changed();
	}

	template<class F>
	void Delete(F matches) {
		if (std::erase_if(values, [&](const auto& entry) { return matches(entry.first); }) > 0)
			Changed();
	}

	bool Save();

private:
	void Load();
	bool ReadLine(std::string_view line);
	void KeepDamaged();
	// Changes while a call is already waiting share its single write.
	void Changed() {
		changed = true;
		if (!IsCalling(this, &Store::SaveSoon))
			Call(this, 1, &Store::SaveSoon);
	}
	// `changed` may have been cleared meanwhile by a direct `Save`. After a failed write the next
	// try comes a minute later.
	void SaveSoon() {
		if (changed && !Save())
			Call(this, 60, &Store::SaveSoon);
	}

	const std::filesystem::path file = Folders::Data() / "preferences";
	// The transparent comparison lets `find` take a string view without building a string.
	std::map<std::string, Value, std::less<>> values;
	bool changed = false;
	bool keepsFile; // it is another game's, or is damaged and could not be set aside
};

void Store::Load() {
	if (!std::filesystem::exists(file))
		return;
	const std::optional<std::string> text = Files::Read(file);
	// Stays true only if the first line fits and each later one can be read. A file that cannot be
	// read at all leaves `rest` empty and ends up as damaged too.
	bool whole = false;
	std::string_view rest = text ? std::string_view(*text) : std::string_view();
	// A line without its end is cut off, and so may be a number in it.
	for (bool first = true; rest.find('\n') != rest.npos; first = false) {
		const std::string_view line = rest.substr(0, rest.find('\n'));
		rest.remove_prefix(line.size() + 1);
		if (first)
			whole = line == firstLine;
		else if (line == lastLine && rest.empty() && whole)
			return;
		else
			whole &= ReadLine(line);
	}
	KeepDamaged();
}

// In a line of i, tab, coins, tab, 12 the tabs stand at 1 and 7: the key is the 5 letters from 2
// on, the value starts at 8. Tabs inside a key were escaped, so the second one surely ends it.
bool Store::ReadLine(std::string_view line) {
	const size_t afterType = line.find('\t');
	const size_t afterKey = line.find('\t', afterType + 1);
	if (afterType != 1 || afterKey == line.npos)
		return false;
	const std::string key = Unescape(line.substr(2, afterKey - 2));
	const std::string_view text = line.substr(afterKey + 1);
	// Starts as a text; for the letters i and f the number then takes its place.
	Value value = Unescape(text);
	if (line[0] == 'i' && !ReadNumber<int32_t>(text, value))
		return false;
	if (line[0] == 'f' && !ReadNumber<float>(text, value))
		return false;
	if (typeLetters.find(line[0]) == typeLetters.npos)
		return false;
	// If a key appears twice, the later line wins.
	values[key] = std::move(value);
	return true;
}

// What could be read goes on; the file itself stays for whoever wants to know what happened to it.
void Store::KeepDamaged() {
	std::filesystem::path aside;
	// Counts up to a free name, so that files set aside earlier are not overwritten.
	int number = 0;
	do
		aside = file.string() + ".damaged" + std::to_string(++number);
	while (std::filesystem::exists(aside));
	std::error_code error;
	std::filesystem::rename(file, aside, error);
	// If the rename failed, the damaged file still has its old name, and `Save` must not write
	// over it.
	keepsFile = bool(error);
	Log::Error(file.string() + " is damaged. " + std::to_string(values.size()) + " entries could be read. " +
	           (error ? "It cannot be set aside, so nothing new is stored: " + error.message()
	                  : "The old file is now " + aside.string()));
	// Schedules a write, so that the entries that were read get a new, whole file.
	Changed();
}

bool Store::Save() {
	if (keepsFile)
		return false;
	std::string text(firstLine);
	for (const auto& [key, value] : values) {
		// Room enough for any `int32_t` and for the shortest form of a float that reads back as
		// the same value.
		char digits[32];
		text += '\n';
		text += typeLetters[value.index()];
		text += '\t' + Escape(key) + '\t';
		if (const auto* whole = std::get_if<int32_t>(&value))
			text.append(digits, std::to_chars(digits, std::end(digits), *whole).ptr);
		else if (const auto* number = std::get_if<float>(&value))
			text.append(digits, std::to_chars(digits, std::end(digits), *number).ptr);
		else
			text += Escape(std::get<std::string>(value));
	}
	text += '\n';
	text += lastLine;
	text += '\n';
	// A failed write leaves `changed` set, so `SaveSoon` or the destructor tries again.
	changed = !Files::Write(file, text);
	return !changed;
}

Store& Current() {
	return Game::Current().Slot<Store>();
}

template<class T, class Fallback>
T Get(std::string_view key, Fallback fallback) {
	const Value* value = Current().Find(key);
	// Types are not converted: a stored whole number asked for as a float gives the fallback.
	const T* found = value ? std::get_if<T>(value) : nullptr;
	return found ? *found : T(fallback);
}

} // namespace

int32_t Preferences::GetInt(std::string_view key, int32_t fallback) {
	return Get<int32_t>(key, fallback);
}

float Preferences::GetFloat(std::string_view key, float fallback) {
	return Get<float>(key, fallback);
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
	return Get<std::string>(key, fallback);
}

void Preferences::SetInt(std::string_view key, int32_t value) {
	Current().Set(key, value);
}

void Preferences::SetFloat(std::string_view key, float value) {
	Current().Set(key, value);
}

void Preferences::SetText(std::string_view key, std::string_view value) {
	Current().Set(key, std::string(value));
}

// True for a value of any type, even where a getter of another type would answer with its
// fallback.
bool Preferences::Has(std::string_view key) {
	return Current().Find(key);
}

void Preferences::Delete(std::string_view key) {
	Current().Delete([&](const std::string& one) { return one == key; });
}

// With nothing spared, `none_of` is true for each key and all go.
void Preferences::DeleteAll(std::initializer_list<std::string_view> spared) {
	Current().Delete([&](const std::string& one) {
		return std::none_of(spared.begin(), spared.end(),
		                    [&](std::string_view start) { return one.starts_with(start); });
	});
}

bool Preferences::Save() {
	return Current().Save();
}

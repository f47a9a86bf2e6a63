#include "foundation/bi.h"
#include "foundation/record.h"
#include "foundation/record_keys.h"
#include "foundation/utf8.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <limits>

namespace Records {

namespace {

constexpr size_t maxSize = 64 << 20;
constexpr size_t maxDepth = 100;

// Where the next value of the text goes; nowhere when no member has its key.
struct Place {
	const ValueType* type = nullptr;
	void* value = nullptr;
	bool boolToInt = false;
	bool asBi = false;
};

struct Member {
	std::string key;
	Place place;
};

// Puts each value into its member as soon as it is read, so that no tree of the text is built.
class Reader final : public FieldVisitor {
public:
	Reader(const ValueType& type, void* value) : root{&type, value} {}

	bool hasValue = true;

	bool null() {
		const Place place = Next();
		if (levels.empty())
			hasValue = false;
		if (!place.type)
			return true;
		switch (place.type->kind) {
		case ValueType::Maybe:
		case ValueType::List:
		case ValueType::Map:
			place.type->clear(place.value);
			return true;
		case ValueType::Text:
			Put(place, std::string());
			return true;
		case ValueType::Record:
		case ValueType::Amount:
		case ValueType::Array:
			return true;
		default:
			Mistyped(place, "null");
		}
	}

	bool boolean(bool value) {
		const Place place = NextValue();
		if (!place.type)
			return true;
		if (place.type->kind != ValueType::Bool || place.boolToInt)
			Mistyped(place, value ? "true" : "false");
		Put(place, value);
		return true;
	}

	bool number_integer(int64_t value) { return Whole(value); }
	bool number_unsigned(uint64_t value) { return Whole(value); }

	// Also gets the whole numbers beyond 64 bits.
	bool number_float(double value, const std::string& digits) {
		const Place place = NextValue();
		if (!place.type)
			return true;
		switch (place.type->kind) {
		case ValueType::Float:
		case ValueType::Double:
			Real(place, digits, value);
			return true;
		case ValueType::Text:
			Put(place, digits);
			return true;
		case ValueType::Amount:
			Amount(place, digits);
			return true;
		default:
			if (!place.asBi)
				Mistyped(place, digits);
			Amount(place, digits);
			return true;
		}
	}

	bool string(std::string& text) {
		if (!levels.empty() && levels.back().isAmount) {
			if (levels.back().next.type)
				Amount(levels.back().next, text);
			return true;
		}
		const Place place = NextValue();
		if (!place.type)
			return true;
		const char* const end = text.data() + text.size();
		switch (place.type->kind) {
		case ValueType::Text:
			Put(place, std::move(text));
			return true;
		case ValueType::Amount:
			Amount(place, text);
			return true;
		case ValueType::Signed:
		case ValueType::Unsigned: {
			int64_t number = 0;
			const auto result = std::from_chars(text.data(), end, number);
			if (result.ec != std::errc() || result.ptr != end)
				Mistyped(place, '"' + text + '"');
			PutWhole(place, number);
			return true;
		}
		case ValueType::Float:
		case ValueType::Double: {
			double number = 0;
			const auto result = std::from_chars(text.data(), end, number);
			if (result.ec != std::errc() || result.ptr != end || !std::isfinite(number))
				Mistyped(place, '"' + text + '"');
			Real(place, text, number);
			return true;
		}
		default:
			Mistyped(place, '"' + text + '"');
		}
	}

	bool binary(std::vector<uint8_t>&) { return false; }

	bool start_object(size_t) {
		const Place place = Open("an object");
		Level& level = levels.back();
		if (!place.type)
			return true;
		if (place.type->kind == ValueType::Record)
			place.type->fields(place.value, *this);
		else if (place.type->kind == ValueType::Map)
			place.type->clear(place.value);
		else if (place.type->kind == ValueType::Amount || place.asBi)
			level.isAmount = true;
		else
			Mistyped(place, "an object");
		return true;
	}

	bool key(std::string& key) {
		Level& level = levels.back();
		level.next = {};
		if (!level.place.type)
			return true;
		if (level.isAmount) {
			if (key == "o")
				level.next = level.place;
		} else if (level.place.type->kind == ValueType::Map) {
			level.next = level.place;
			level.next.type = level.place.type->element;
			level.next.value = level.place.type->addEntry(level.place.value, key);
		} else {
			// Keys mostly come in the order of the members.
			const size_t count = members.size() - level.firstMember;
			for (size_t i = 0; i < count; i++) {
				const size_t at = (level.index + i) % count;
				const Member& member = members[level.firstMember + at];
				if (member.key == key) {
					level.next = member.place;
					level.index = at + 1;
					break;
				}
			}
		}
		return true;
	}

	bool end_object() { return Close(); }

	bool start_array(size_t) {
		const Place place = Open("a list");
		if (!place.type)
			return true;
		if (place.type->kind == ValueType::List)
			place.type->clear(place.value);
		else if (place.type->kind != ValueType::Array)
			Mistyped(place, "a list");
		return true;
	}

	bool end_array() { return Close(); }

	bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) {
		throw JsonError(error.what());
	}

	void Take(const char* names, std::initializer_list<Field> fields) override {
		KeyCounter keys(names);
		for (const Field& field : fields) {
			const std::string_view key = keys.Next(field);
			if (!key.empty())
				members.push_back({std::string(key), {field.type, field.value, field.boolToInt, field.asBi}});
		}
	}

private:
	struct Level {
		Place place;
		Place next; // of an object
		size_t firstMember;
		size_t index = 0;
		bool isAmount = false;
	};

	Place Next() {
		if (levels.empty())
			return root;
		Level& level = levels.back();
		Place place = level.place;
		if (!place.type)
			return {};
		if (place.type->kind == ValueType::List) {
			place.value = place.type->add(place.value);
		} else if (place.type->kind == ValueType::Array) {
			const Items items = place.type->items(place.value);
			if (level.index == items.count)
				return {};
			place.value = items.first + level.index++ * place.type->element->size;
		} else {
			return level.next;
		}
		place.type = place.type->element;
		return place;
	}

	// The same for a value that is there, which makes the object that holds it.
	Place NextValue() {
		Place place = Next();
		while (place.type && place.type->kind == ValueType::Maybe) {
			place.value = place.type->add(place.value);
			place.type = place.type->element;
		}
		return place;
	}

	Place Open(const char* what) {
		if (levels.size() == maxDepth)
			throw JsonError("JSON of more than 100 levels");
		if (!levels.empty() && levels.back().isAmount)
			Mistyped(levels.back().place, what);
		const Place place = NextValue();
		levels.push_back({place, {}, members.size()});
		return place;
	}

	bool Close() {
		members.resize(levels.back().firstMember);
		levels.pop_back();
		return true;
	}

	template<class T>
	static void Put(const Place& place, T value) {
		*static_cast<T*>(place.value) = std::move(value);
	}

	template<class T>
	bool Whole(T value) {
		const Place place = NextValue();
		if (!place.type)
			return true;
		switch (place.type->kind) {
		case ValueType::Bool:
			if (place.boolToInt && !std::in_range<int32_t>(value))
				throw JsonError("Too large for a bool: " + std::to_string(value));
			Put(place, place.boolToInt ? value == 1 : value != 0);
			break;
		case ValueType::Float:
			Put(place, float(value));
			break;
		case ValueType::Double:
			Put(place, double(value));
			break;
		case ValueType::Text:
			Put(place, std::to_string(value));
			break;
		case ValueType::Amount:
			Put(place, Bi(value));
			break;
		case ValueType::Signed:
		case ValueType::Unsigned:
			PutWhole(place, value);
			break;
		default:
			Mistyped(place, std::to_string(value));
		}
		return true;
	}

	template<class T>
	void PutWhole(const Place& place, T value) {
		WithType(place, [&]<class Target>(Target) {
			if (place.asBi)
				value = std::in_range<Target>(value) ? value
				        : value < 0                  ? T(std::numeric_limits<Target>::min())
				                                     : T(std::numeric_limits<Target>::max());
			else if (!std::in_range<Target>(value))
				throw JsonError("Out of range: " + std::to_string(value));
			Put(place, Target(value));
		});
	}

	template<class Use>
	static void WithType(const Place& place, Use use) {
		const bool isSigned = place.type->kind == ValueType::Signed;
		switch (place.type->size) {
		case 1:
			return isSigned ? use(int8_t()) : use(uint8_t());
		case 2:
			return isSigned ? use(int16_t()) : use(uint16_t());
		case 4:
			return isSigned ? use(int32_t()) : use(uint32_t());
		default:
			return isSigned ? use(int64_t()) : use(uint64_t());
		}
	}

	void Real(const Place& place, const std::string& digits, double value) {
		if (place.type->kind == ValueType::Double)
			return Put(place, value);
		// By way of a double some values would be rounded twice.
		float number = 0;
		if (std::from_chars(digits.data(), digits.data() + digits.size(), number).ec != std::errc())
			number = float(value);
		if (!std::isfinite(number))
			throw JsonError("Out of range: " + digits);
		Put(place, number);
	}

	void Amount(const Place& place, const std::string& digits) {
		Bi amount;
		try {
			amount.SetV(digits);
		} catch (const std::exception& error) {
			throw JsonError(error.what());
		}
		if (place.type->kind == ValueType::Amount)
			return Put(place, std::move(amount));
		WithType(place, [&]<class Target>(Target) {
			Put(place, amount.Clamp(std::numeric_limits<Target>::min(), std::numeric_limits<Target>::max()));
		});
	}

	[[noreturn]] void Mistyped(const Place& place, std::string_view found) {
		if (place.boolToInt)
			throw JsonError("Expected integer token for bool conversion");
		throw JsonError("Unexpected " + std::string(found.substr(0, 100)));
	}

	const Place root;
	std::vector<Level> levels;
	std::vector<Member> members; // of all records that are open
};

} // namespace

bool Read(const ValueType& type, void* value, std::string_view text) {
	if (text.size() > maxSize)
		throw JsonError("JSON of more than 64 MB");
	if (text.find_first_not_of(" \t\r\n") == std::string_view::npos)
		return false;
	Reader reader(type, value);
	nlohmann::json::sax_parse(text.begin(), text.end(), &reader);
	return reader.hasValue;
}

} // namespace Records

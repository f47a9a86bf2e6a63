/*
 * Writes values as JSON, hashes them and compares them, guided by a ValueType that tells the kind
 * and size of the memory behind a bare pointer. Each of the three works its way down through
 * lists, maps and optional values. For a record, type.fields hands the fields to a visitor's Take:
 * Writer, Hasher or Comparer. The type must fit the pointer, as nothing here can check it. Apart
 * from that, RecordEntry links entries into a list, and MemberName picks one name out of a text of
 * names.
 */
#include "foundation/record.h"

#include "engine/utf8.h"
#include "foundation/bi.h"
#include "foundation/record_json.h"
#include "foundation/text_hash.h"

#include <bit>
#include <cmath>
#include <cstring>
#include <limits>

namespace Records {

namespace {

template<class T>
const T& As(const void* value) {
	return *static_cast<const T*>(value);
}

Items ItemsOf(const ValueType& type, const void* list) {
	return type.items(const_cast<void*>(list));
}

int64_t SignedValue(const ValueType& type, const void* value) {
	switch (type.size) {
	case 1:
		return As<int8_t>(value);
	case 2:
		return As<int16_t>(value);
	case 4:
		return As<int32_t>(value);
	default:
		return As<int64_t>(value);
	}
}

uint64_t UnsignedValue(const ValueType& type, const void* value) {
	switch (type.size) {
	case 1:
		return As<uint8_t>(value);
	case 2:
		return As<uint16_t>(value);
	case 4:
		return As<uint32_t>(value);
	default:
		return As<uint64_t>(value);
	}
}

class Writer final : public FieldVisitor {
public:
	explicit Writer(std::string& out) : out(out) {}

	void Take(const char* names, std::initializer_list<Field> fields) override {
		KeyCounter keys(names);
		// Stands before the next key: the brace at first, then a comma. If it is still the brace
		// at the end, no field had a key and the record is "{}".
		char before = '{';
		for (const Field& field : fields) {
			const std::string_view key = keys.Next(field);
			if (key.empty())
				continue;
			out += before;
			before = ',';
			out.append("\"").append(key).append("\":");
			Value(*field.type, field.value, field);
		}
		out += before == '{' ? "{}" : "}";
	}

	// form is the field that the value belongs to. It goes down unchanged through lists, maps and
	// optional values, so a list of bools under boolToInt becomes [1,0]; a record inside brings
	// fields of its own through Take.
	void Value(const ValueType& type, const void* value, const Field& form) {
		switch (type.kind) {
		case ValueType::Bool:
			if (form.boolToInt)
				out += As<bool>(value) ? '1' : '0';
			else
				out += As<bool>(value) ? "true" : "false";
			break;
		case ValueType::Signed:
			Whole(SignedValue(type, value), form);
			break;
		case ValueType::Unsigned:
			Whole(UnsignedValue(type, value), form);
			break;
		case ValueType::Float:
			Real(As<float>(value));
			break;
		case ValueType::Double:
			Real(As<double>(value));
			break;
		case ValueType::Text:
			Text(As<std::string>(value));
			break;
		case ValueType::Amount:
			out += "{\"o\":\"";
			out += As<Bi>(value).ToString();
			out += "\"}";
			break;
		case ValueType::Record:
			type.fields(const_cast<void*>(value), *this);
			break;
		case ValueType::List:
		case ValueType::Array: {
			const Items items = ItemsOf(type, value);
			out += '[';
			for (size_t i = 0; i < items.count; i++) {
				if (i > 0)
					out += ',';
				Value(*type.element, items.first + i * type.element->size, form);
			}
			// These entries are appended as they stand, so they must be JSON already. No JSON
			// value ends in '[', so that sign at the end of the text shows that nothing precedes
			// the entry.
			if (type.unread)
				for (const std::string& entry : type.unread(const_cast<void*>(value)))
					out.append(out.back() == '[' ? "" : ",").append(entry);
			out += ']';
			break;
		}
		case ValueType::Map:
			Map(type, value, form);
			break;
		case ValueType::Maybe: {
			const Items items = ItemsOf(type, value);
			if (items.count == 0)
				out += "null";
			else
				Value(*type.element, items.first, form);
			break;
		}
		}
	}

private:
	template<class T>
	void Whole(T value, const Field& form) {
		char digits[24];
		const std::string_view text(digits, std::to_chars(digits, std::end(digits), value).ptr);
		if (form.asBi)
			out.append("{\"o\":\"").append(text).append("\"}");
		else
			out += text;
	}

	// The fewest digits that read back as the same value. JSON knows neither infinity nor not-a-number.
	template<class T>
	void Real(T value) {
		// Not-a-number is written as 0, infinity as the largest finite number with its sign.
		if (std::isnan(value))
			value = 0;
		if (std::isinf(value))
			value = std::copysign(std::numeric_limits<T>::max(), value);
		// The type counts: a float of 0.1 gives 0.1, but widened to double it would give
		// 0.10000000149011612.
		char digits[32];
		out.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
	}

	void Map(const ValueType& type, const void* map, const Field& form) {
		// The callback captures nothing, so all it needs goes through the void pointer, also the
		// separator that must last from one entry to the next.
		struct Context {
			Writer& writer;
			const ValueType& type;
			const Field& form;
			char before = '{';
		} context{*this, *type.element, form};
		type.entries(const_cast<void*>(map), &context, [](void* context, std::string_view key, void* value) {
			auto& [writer, type, form, before] = *static_cast<Context*>(context);
			writer.out += before;
			before = ',';
			writer.Text(key);
			writer.out += ':';
			writer.Value(type, value, form);
		});
		out += context.before == '{' ? "{}" : "}";
	}

	void Text(std::string_view text) {
		out += '"';
		while (!text.empty()) {
			size_t plain = 0;
			while (plain < text.size() && IsPlain(text[plain]))
				plain++;
			out += text.substr(0, plain);
			text.remove_prefix(plain);
			if (text.starts_with('"')) { // most of them, where a text holds records
				out += "\\\"";
				text.remove_prefix(1);
			} else if (!text.empty()) {
				Escape(Utf8::Take(text));
			}
		}
		out += '"';
	}

	static bool IsPlain(char letter) {
		return uint8_t(letter) >= 0x20 && uint8_t(letter) < 0x80 && letter != '"' && letter != '\\';
	}

	void Escape(char32_t character) {
		static constexpr std::string_view letters = "\"\\\b\t\n\f\r", escapes = "\"\\btnfr";
		// Without the check for ASCII, the cast would cut U+0122 down to 0x22 and write it as a
		// quotation mark.
		const size_t known = character < 0x80 ? letters.find(char(character)) : std::string_view::npos;
		if (known != std::string_view::npos) {
			out += '\\';
			out += escapes[known];
		} else {
			AppendEscape(out, character);
		}
	}

	std::string& out;
};

template<class Bits, class T>
int32_t RealHash(T value) {
	// 0.0 and -0.0 are equal but differ in their bits, so both hash as 0.
	const uint64_t bits = value == 0 ? 0 : std::bit_cast<Bits>(value);
	return int32_t(bits ^ bits >> 32);
}

// The fold of a list of numbers, four at a time: one by one each would wait for the product before it.
int32_t HashNumbers(const int32_t* numbers, size_t count) {
	constexpr uint32_t second = 31 * 31, third = second * 31, fourth = third * 31;
	// One step of the fold is hash * 31 + 17 * 961 + number; here the constant is already added to
	// the number. {1, 2} gives 16338, then 16338 * 31 + 16339 = 522817.
	const auto number = [&](size_t at) { return 17 * second + uint32_t(numbers[at]); };
	uint32_t hash = 0;
	size_t at = 0;
	for (; at + 4 <= count; at += 4)
		hash = hash * fourth + number(at) * third + number(at + 1) * second + number(at + 2) * 31 + number(at + 3);
	for (; at < count; at++)
		hash = hash * 31 + number(at);
	return int32_t(hash);
}

// Folds the members in their order, from 17 on: a single int of 5 gives 17 * 31 + 5 = 532.
// HashBegins drops what was folded before it, and a member without the hash flag does not count.
class Hasher final : public FieldVisitor {
public:
	void Take(const char*, std::initializer_list<Field> fields) override {
		hash = 17;
		for (const Field& field : fields) {
			if (field.mark == Field::HashBegins)
				hash = 17;
			else if (field.mark == Field::Member && field.hash)
				hash = hash * 31 + uint32_t(Hash(*field.type, field.value));
		}
	}

	uint32_t hash = 0;
};

// Compares two records by having Take called twice. The first call keeps a pointer to the fields
// of the one value and, before it returns, asks the type for those of the other: the first list
// may be gone once its Take returns. The second call walks both lists in step, and equal turns
// true only at their end.
class Comparer final : public FieldVisitor {
public:
	Comparer(const ValueType& type, const void* other) : type(type), other(other) {}

	void Take(const char*, std::initializer_list<Field> fields) override {
		if (!firstFields) {
			firstFields = fields.begin();
			type.fields(const_cast<void*>(other), *this);
			return;
		}
		const Field* first = firstFields;
		for (const Field& field : fields) {
			if (field.mark == Field::Member && !Equal(*field.type, first->value, field.value))
				return;
			first++;
		}
		equal = true;
	}

	bool equal = false;

private:
	const ValueType& type;
	const void* other;
	const Field* firstFields = nullptr;
};

} // namespace

// A constant needs no start-up code, so this is null before the first entry anywhere is
// constructed, and no entry is lost.
const RecordEntry* RecordEntry::first = nullptr;

// Puts itself at the front of the list, so the newest comes first. The list keeps its address: an
// entry must stay where it was made.
RecordEntry::RecordEntry(const ValueType& type, void* (*make)(), void (*destroy)(void*))
    : type(type), make(make), destroy(destroy), next(first) {
	first = this;
}

void AppendEscape(std::string& out, char32_t character) {
	static constexpr char digits[] = "0123456789abcdef";
	if (character > 0xFFFF) {
		AppendEscape(out, 0xD800 + ((character - 0x10000) >> 10));
		character = 0xDC00 + ((character - 0x10000) & 0x3FF);
	}
	out += "\\u";
	for (int shift = 12; shift >= 0; shift -= 4)
		out += digits[character >> shift & 15];
}

// Finds an entry, counted from 0, in a text parted by commas, and gives its last word. Commas
// inside brackets or quotation marks do not part: in level, Key("a,b", name) entry 1 gives name.
// Behind the last entry the result is empty. The view points into names.
std::string_view MemberName(const char* names, size_t entry) {
	const char* begin = names;
	int depth = 0;
	bool quoted = false;
	for (const char* at = names;; at++) {
		if (*at == '"')
			quoted = !quoted;
		else if (!quoted)
			depth += (*at == '(') - (*at == ')');
		if (*at && (*at != ',' || depth > 0 || quoted))
			continue;
		if (entry-- == 0) {
			std::string_view name(begin, at);
			name = name.substr(0, name.find_last_not_of(" )") + 1);
			return name.substr(name.find_last_of(" (,.:") + 1);
		}
		if (!*at)
			return {};
		begin = at + 1;
	}
}

std::string NumberToKey(int64_t number) {
	return std::to_string(number);
}

int64_t KeyToNumber(std::string_view key) {
	int64_t number = 0;
	// The whole key must be a number: an empty key, "12a" and a number beyond 64 bits all throw.
	const auto [end, error] = std::from_chars(key.data(), key.data() + key.size(), number);
	if (error != std::errc() || end != key.data() + key.size())
		throw JsonError("The key of a map is no number");
	return number;
}

std::string Write(const ValueType& type, const void* value) {
	std::string text;
	Writer(text).Value(type, value, Field(Field::Member));
	return text;
}

int32_t Hash(const ValueType& type, const void* value) {
	switch (type.kind) {
	case ValueType::Bool:
		return As<bool>(value);
	case ValueType::Signed: {
		const int64_t number = SignedValue(type, value);
		// Only 64-bit numbers fold their halves: -1 gives -1 as an int, but 0 as a 64-bit number.
		return type.size < 8 ? int32_t(number) : int32_t(number ^ number >> 32);
	}
	case ValueType::Unsigned: {
		const uint64_t number = UnsignedValue(type, value);
		return int32_t(number ^ number >> 32);
	}
	case ValueType::Float:
		return RealHash<uint32_t>(As<float>(value));
	case ValueType::Double:
		return RealHash<uint64_t>(As<double>(value));
	case ValueType::Text:
		return TextHash(As<std::string>(value));
	case ValueType::Amount:
		return As<Bi>(value).GetHashCode();
	case ValueType::Record: {
		Hasher hasher;
		type.fields(const_cast<void*>(value), hasher);
		return int32_t(hasher.hash);
	}
	case ValueType::List:
	case ValueType::Array: {
		const Items items = ItemsOf(type, value);
		if (type.element->kind == ValueType::Signed && type.element->size == 4)
			return HashNumbers(reinterpret_cast<const int32_t*>(items.first), items.count);
		int32_t hash = 0;
		for (size_t i = 0; i < items.count; i++)
			hash = Util::CombineHashCodes({hash, Hash(*type.element, items.first + i * type.element->size)});
		return hash;
	}
	case ValueType::Map: {
		std::pair<const ValueType&, int32_t> context{*type.element, 0};
		// Key and value go into one step, so the order in which the map gives its entries counts,
		// as it does in Equal.
		type.entries(const_cast<void*>(value), &context, [](void* context, std::string_view key, void* value) {
			auto& [type, hash] = *static_cast<std::pair<const ValueType&, int32_t>*>(context);
			hash = Util::CombineHashCodes({hash, TextHash(key), Hash(type, value)});
		});
		return context.second;
	}
	case ValueType::Maybe: {
		const Items items = ItemsOf(type, value);
		return items.count == 0 ? 0 : Hash(*type.element, items.first);
	}
	}
	return 0;
}

bool Equal(const ValueType& type, const void* value, const void* other) {
	switch (type.kind) {
	case ValueType::Bool:
	case ValueType::Signed:
	case ValueType::Unsigned:
		return std::memcmp(value, other, type.size) == 0;
	// Not compared by their bytes: 0.0 equals -0.0, and not-a-number equals nothing, so a record
	// that holds one differs even from itself.
	case ValueType::Float:
		return As<float>(value) == As<float>(other);
	case ValueType::Double:
		return As<double>(value) == As<double>(other);
	case ValueType::Text:
		return As<std::string>(value) == As<std::string>(other);
	case ValueType::Amount:
		return As<Bi>(value) == As<Bi>(other);
	case ValueType::Record: {
		Comparer comparer(type, other);
		type.fields(const_cast<void*>(value), comparer);
		return comparer.equal;
	}
	case ValueType::List:
	case ValueType::Array:
	case ValueType::Maybe: {
		const Items items = ItemsOf(type, value), others = ItemsOf(type, other);
		if (items.count != others.count)
			return false;
		const size_t size = type.element->size;
		for (size_t i = 0; i < items.count; i++)
			if (!Equal(*type.element, items.first + i * size, others.first + i * size))
				return false;
		return true;
	}
	case ValueType::Map: {
		using Entries = std::vector<std::pair<std::string, void*>>;
		// Each map calls back for its own entries, so two cannot be walked side by side. Both are
		// collected first and then compared pair by pair, in order.
		const auto collect = [&type](const void* map) {
			Entries entries;
			type.entries(const_cast<void*>(map), &entries, [](void* entries, std::string_view key, void* value) {
				static_cast<Entries*>(entries)->emplace_back(key, value);
			});
			return entries;
		};
		const Entries entries = collect(value), others = collect(other);
		return std::equal(entries.begin(), entries.end(), others.begin(), others.end(),
		                  [&type](const auto& entry, const auto& another) {
			                  return entry.first == another.first && Equal(*type.element, entry.second, another.second);
		                  });
	}
	}
	return false;
}

} // namespace Records

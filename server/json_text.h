#pragma once

#include <string>
#include <string_view>
#include <vector>

// Takes JSON apart without changing a letter of it, so that saved data comes back as it was sent: with the members that
// this server does not know, and with numbers of any length.
namespace JsonText {

struct Member {
	std::string_view key; // as it is written
	std::string_view value;
};

// Whether the text is one value of the kind that the bracket opens, well-formed and of at most 100 levels. The
// functions below take only parts of such a text. What is of another kind has no elements and no members.
bool Is(char bracket, std::string_view text);

std::vector<std::string_view> Elements(std::string_view list);
std::vector<Member> Members(std::string_view object);
// Empty when the object has no such member.
std::string_view Find(std::string_view object, std::string_view key);

// The value without its wrapping: 3, "3" and {"o":"3"} are all 3.
std::string_view Plain(std::string_view value);
int64_t Number(std::string_view value);

// Puts it together again: [a,b], "key":value, and an object of such pairs.
std::string List(const std::vector<std::string>& elements);
std::string Pair(std::string_view key, std::string_view value);
std::string Object(const std::vector<std::string>& pairs);

} // namespace JsonText

#pragma once

#include <string_view>
#include <utility>
#include <vector>

// Takes JSON apart without reading it, for lists of which one entry may be damaged and all others are still good.
namespace Util {

// The texts of a list's entries. Throws a JsonError when the text is no list; what stands in the entries is not
// checked.
std::vector<std::string_view> JsonEntries(std::string_view list);
// The keys and texts of an object's members. Keys are as written, with their escapes.
std::vector<std::pair<std::string_view, std::string_view>> JsonMembers(std::string_view object);
// The text of one member; empty when the object lacks it.
std::string_view JsonMember(std::string_view object, std::string_view key);

} // namespace Util

/*
 * Keeps a list of all living handlers and searches it for the one that answers a request. Handlers
 * enter themselves when constructed and leave when destroyed; the list holds bare pointers and
 * owns nothing.
 */
#include "server/handlers.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

namespace {

// Made at the first call, so a handler that is a global in another file can enter at any time
// during startup.
std::vector<const Handler*>& All() {
	static std::vector<const Handler*> handlers;
	return handlers;
}

template<class F>
const Handler* Find(F matches) {
	const auto found = std::ranges::find_if(All(), [&](const Handler* handler) { return matches(*handler); });
	return found != All().end() ? *found : nullptr;
}

} // namespace

Handler::Handler(std::string_view name, eServerAPIType api, int marks, Answer answer)
    : name(name), api(api), marks(marks), answer(std::move(answer)) {
	// One API may have a numbered handler and named ones side by side; only the same pair of API
	// and name clashes.
	const auto isSame = [&](const Handler* other) { return other->api == api && other->name == name; };
	if (std::ranges::any_of(All(), isSame))
		throw std::logic_error("two handlers answer " + std::string(EnumName(api)));
	All().push_back(this);
}

Handler::~Handler() {
	std::erase(All(), this);
}

const Handler* FindHandler(int64_t api) {
	return Find([api](const Handler& handler) { return handler.name.empty() && int64_t(handler.api) == api; });
}

const Handler* FindDirectoryHandler(std::string_view name) {
	// Numbered handlers have an empty name, so an empty request must not match them.
	return Find([name](const Handler& handler) { return !handler.name.empty() && handler.name == name; });
}

#pragma once

#include "net/api.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

struct Request;

// How one API is answered. A handler enters itself where it stands:
//
//     const Handler deleteMail(eServerAPIType::DeleteMail, Handler::Changes, [](Request& request) { … });
//
// It returns the text of the reply, or throws a Refusal.
class Handler {
public:
	enum Marks {
		TokenOptional = 1, // callers without a token are answered too
		TokenIgnored = 2,
		Changes = 4, // a repeated request gets the first reply again
	};
	using Answer = std::function<std::string(Request& request)>;

	Handler(eServerAPIType api, Answer answer) : Handler(api, 0, std::move(answer)) {}
	Handler(eServerAPIType api, int marks, Answer answer) : Handler({}, api, marks, std::move(answer)) {}
	// One of the directory, which is asked by name.
	Handler(std::string_view name, eServerAPIType api, Answer answer) : Handler(name, api, 0, std::move(answer)) {}
	~Handler();
	Handler(const Handler&) = delete;

	bool Has(Marks mark) const { return (marks & mark) != 0; }

	const std::string_view name;
	const eServerAPIType api;
	const int marks;
	const Answer answer;

private:
	Handler(std::string_view name, eServerAPIType api, int marks, Answer answer);
};

// Both give null for a request that no handler answers.
const Handler* FindHandler(int64_t api);
const Handler* FindDirectoryHandler(std::string_view name);

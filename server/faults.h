#pragma once

#include "foundation/record.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

struct ServerReply {
	int status = 200;
	std::string text{};
	bool lost = false; // the connection ends without a reply
};

// What goes wrong with the next requests of an API. Before the work nothing is stored; after it everything is.
struct Fault {
	int32_t api = 0;
	int32_t count = 1;
	int32_t wait = 0;   // milliseconds
	int32_t status = 0; // 0: the reply as it is
	bool close = false; // no reply at all
	bool after = false;
	FIELDS(Fault, KeysByName(), api, count, wait, status, close, after)
};

// What the next replies of an API hold instead.
struct ReplyChange {
	int32_t api = 0;
	int32_t count = 1;
	std::optional<std::string> text;
	std::optional<int32_t> entries; // every list is cut to that many
	FIELDS(ReplyChange, KeysByName(), api, count, text, entries)
};

// The faults that a test has ordered. Without an order every request goes through as it is.
class Faults {
public:
	std::vector<Fault> faults;
	std::vector<ReplyChange> replies;
	std::function<void(int milliseconds)> wait = [](int) {};

	ServerReply Apply(int32_t api, const std::function<ServerReply()>& work);
};

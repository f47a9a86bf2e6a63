/*
 * Runs a request's work with what is ordered for its API. Apply uses up one fault before the work
 * and one reply change after it. A failing fault without `after` skips the work; with `after` the
 * work is done and its reply dropped.
 */
#include "server/faults.h"

#include "server/json_text.h"

#include <algorithm>

namespace {

// Takes one use of the first order for the API; an empty one when there is none.
template<class Order>
Order Take(std::vector<Order>& orders, int32_t api) {
	const auto found = std::ranges::find(orders, api, &Order::api);
	if (found == orders.end())
		return {};
	// Copied first, since erasing destroys the original.
	const Order order = *found;
	if (--found->count <= 0)
		orders.erase(found);
	return order;
}

// Works through all levels: with count 1, {"a":[1,2],"b":3} becomes {"a":[1],"b":3}.
std::string CutLists(std::string_view json, size_t count) {
	std::vector<std::string> pieces;
	if (json.starts_with('[')) {
		for (const std::string_view element : JsonText::Elements(json))
			if (pieces.size() < count)
				pieces.push_back(CutLists(element, count));
		return JsonText::List(pieces);
	}
	if (json.starts_with('{')) {
		for (const auto& [key, value] : JsonText::Members(json))
			pieces.push_back(JsonText::Pair(key, CutLists(value, count)));
		return JsonText::Object(pieces);
	}
	return std::string(json);
}

} // namespace

ServerReply Faults::Apply(int32_t api, const std::function<ServerReply()>& work) {
	const Fault fault = Take(faults, api);
	const bool fails = fault.status != 0 || fault.close;
	if (fault.wait > 0 && !fault.after)
		wait(fault.wait);
	ServerReply reply;
	if (fault.after || !fails)
		reply = work();
	if (fault.wait > 0 && fault.after)
		wait(fault.wait);
	if (fails)
		return {fault.status, "", fault.close};

	// Only a reply of 200 uses up a change, so the order waits through failures.
	const ReplyChange change = reply.status == 200 ? Take(replies, api) : ReplyChange();
	if (change.text)
		reply.text = *change.text;
	// A negative number would turn into a huge size_t and cut nothing.
	if (change.entries)
		reply.text = CutLists(reply.text, size_t(std::max(0, *change.entries)));
	return reply;
}

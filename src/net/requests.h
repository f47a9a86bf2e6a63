#pragma once

#include "foundation/record.h"
#include "net/link.h"

// Requests as records that know their number and their reply:
//
//     struct RequestGuildListClass {
//         static constexpr auto api = eServerAPIType::RequestGuildList;
//         using Reply = GuildListDataClass;
//         …
//     };
//     Requests::Send(this, RequestGuildListClass{search, language}, &GuildSearch::TakeList);
//
// The handler gets null when the request failed or its reply makes no sense. A record without a FIELDS line sends no
// data.

// Replies that are no records: of the one only its coming tells something, the other is a plain text.
struct ReplyUnread {};
struct ReplyText {
	std::string text;
};

namespace Requests {

// Tells whether the request was queued. Only then the handler is called, unless its owner is gone by then.
template<class Request>
bool Send(Object* owner, const Request& request, std::function<void(const typename Request::Reply*)> take,
          CallMark mark = {}) {
	const auto read = [owner = Ref(owner), take = std::move(take)](const WWWResult& result) {
		using Reply = typename Request::Reply;
		if (!owner)
			return;
		std::optional<Reply> reply;
		if constexpr (std::is_same_v<Reply, ReplyUnread>)
			reply = result ? std::optional<Reply>(std::in_place) : std::nullopt;
		else if constexpr (std::is_same_v<Reply, ReplyText>)
			reply = result ? std::optional(Reply{result.data}) : std::nullopt;
		else if (result)
			reply = Util::Deserialize<Reply>(result.data);
		take(reply ? &*reply : nullptr);
	};
	std::string data;
	if constexpr (requires { Request::recordName; })
		data = Util::Serialize(request);
	return Link::Send(Request::api, std::move(data), read, mark);
}

template<class T, class Base, class Request>
bool Send(T* owner, const Request& request, void (Base::*take)(const typename Request::Reply*), CallMark mark = {}) {
	return Send<Request>(
	    owner, request, [owner, take](const typename Request::Reply* reply) { (owner->*take)(reply); }, mark);
}

// Nobody waits for the answer.
template<class Request>
bool Send(const Request& request) {
	return Link::Send(Request::api, Util::Serialize(request), nullptr);
}

} // namespace Requests

#pragma once

#include "engine/ref.h"
#include "net/api.h"

#include <functional>
#include <string>
#include <string_view>

// What one request came to.
struct WWWResult {
	int32_t result = 2;    // 0 answered, 1 not found, 2 failed
	int32_t wwwResult = 0; // the same in detail, as an `HttpOutcome`
	std::string data{};    // the reply
	int64_t number = 0;    // under which the server knows the request

	explicit operator bool() const { return result == 0; }
};

struct CallMark {
	bool passPopup = false; // leaves also while a system popup is shown, which stops all others
	// Asked again and again by the game itself. Everything else goes first, and only one of its kind waits: with a slow
	// server there would soon be more of these than it can answer, and the player would wait for them all.
	bool isNews = false;
	// The player has pressed something and waits for this answer. Until it comes he can press nothing else.
	bool isPress = false;
	int64_t check = 0; // a save names the connection check that it follows: the server then knows what it settles
};

// The way to the server, for everything that sends requests. `WWWManager` is the real one; tests put in their own.
class Link {
public:
	// The one of this game. A game without a link sends nothing.
	static Ref<Link>& Current();

	using Reply = std::function<void(const WWWResult&)>;

	// Tells whether the request was queued. Only then does the reply ever come, and never inside this call.
	virtual bool Call(eServerAPIType apiType, std::string jsonData, Reply reply, CallMark mark = {}) = 0;

	// The same over the current link.
	static bool Send(eServerAPIType apiType, std::string jsonData, Reply reply, CallMark mark = {});
	// The reply goes to a method, and nowhere when its owner is gone by then.
	template<class T, class Base>
	static bool Send(eServerAPIType apiType, std::string jsonData, T* owner, void (Base::*reply)(const WWWResult&)) {
		return Send(apiType, std::move(jsonData), [owner = Ref<T>(owner), reply](const WWWResult& result) {
			if (owner)
				((*owner).*reply)(result);
		});
	}

protected:
	~Link() = default;
};

// What the link tells the floors above it, and what they tell it for the envelope of every request. Each value has one
// writer.
struct LinkState {
	static LinkState& Current();

	// -- written by the link

	bool waitingForTime = false; // the server clock has asked and has no answer yet
	int32_t saveTimeDelay = 5;   // seconds between two saves
	bool newInventoryMode = false;

	// -- written by what owns them

	std::string saveToken{}; // the player's model; empty until it is loaded
	int32_t guildNo = 0;     // the guild
	std::string userSID{};   // the sign-in; empty for a guest, as is the next
	std::string eMail{};
	int32_t server = 0; // of the account that was chosen from the list
};

namespace Util {

// Whether the device has a network. A player who tries something that needs one can be told.
bool IsNetworkReachable(bool needShowToast);
// Tells the developers what went wrong.
void SendError(std::string_view errorMessage);

} // namespace Util

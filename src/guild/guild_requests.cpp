/*
 * Asks whether a guild name is taken: true for the text 1, false for other text, nullopt when the
 * request fails.
 */
#include "guild/guild_requests.h"

#include "net/shared_requests.h"

bool GuildRequests::CheckGuildName(Object* owner, const std::string& name,
                                   std::function<void(std::optional<bool> taken)> take) {
	// Nothing is told once the owner is gone.
	const auto read = [owner = Ref(owner), take = std::move(take)](const WWWResult& result) {
		if (owner)
			take(result ? std::optional(result.data == "1") : std::nullopt);
	};
	return Link::Send(eServerAPIType::CheckGuildName, Util::Serialize(RequestStringClass{name}), read);
}

/*
 * Answers with the profile of one user, provided the number belongs to the server named.
 */
#include "server/handlers.h"
#include "server/request.h"
#include "server/world/profiles.h"
#include "social/profile_record.h"

const Handler getUserInfo(eServerAPIType::GetUserInfo, [](Request& request) {
	const auto wanted = request.Data<RequestUserInfoClass>();
	// Server 0 stands for the requester's own. A number from elsewhere is refused as not found.
	const int32_t server = wanted.mainServer == 0 ? request.mainServer : wanted.mainServer;
	const auto profile =
	    Population::ServerOf(wanted.userNo) == server ? ProfileOf(request, wanted.userNo) : std::nullopt;
	if (!profile)
		throw Refusal{Refusal::notFound};
	return Util::Serialize(*profile);
});

#include "data/save_bundle.h"
#include "data/user_save_record.h"
#include "server/handlers.h"
#include "server/request.h"
#include "server/saved_parts.h"
#include "server/world/population.h"
#include "server/world/rules_turn.h"
#include "social/profile_record.h"

namespace {

// What others may see of a player: not who he is outside of the game, nor what would let them act as him.
std::string BundleOfPlayer(const Request& request, int32_t number) {
	const SavedParts parts(request.database, number);
	auto record = Util::Deserialize<UserSaveDataOrgClass>(parts.Text(SavedParts::record)).value();
	record.userID.clear();
	record.useDeviceModel.clear();
	record.saveToken.clear();
	record.vendor.clear();
	record.nickName = parts.Nickname();
	SaveDataClass bundle;
	bundle.parts[SavedParts::record] = Util::Serialize(record);
	for (const int part : {SavedParts::heroes, SavedParts::runes, SavedParts::artifacts})
		bundle.parts[size_t(part)] = parts.Text(part);
	return Util::Serialize(bundle);
}

} // namespace

const Handler getUserInfo(eServerAPIType::GetUserInfo, [](Request& request) {
	const auto wanted = request.Data<RequestUserInfoClass>();
	const int32_t server = wanted.mainServer == 0 ? request.mainServer : wanted.mainServer;
	if (!IsMainServer(server))
		throw Refusal{Refusal::notFound};
	const Account player = Accounts(request.database).WithNumber(wanted.userNo);
	if (player.server == server && !player.IsDeleted())
		return BundleOfPlayer(request, player.number);
	const Population population(request);
	const std::optional<Person> person = population.Find(server, wanted.userNo);
	if (!person)
		throw Refusal{Refusal::notFound};
	const RulesTurn turn(request);
	return population.Bundle(*person);
});

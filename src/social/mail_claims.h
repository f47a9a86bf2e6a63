#pragma once

#include "data/asset_record.h"

#include <vector>

class MailInfo;
class UserData;

namespace Util {

// Gives what a mail holds, and returns what the player got. What does not fit into the bag stays in the mail, and so
// does an item that this client does not know. An empty mail is deleted.
std::vector<AssetInfoClass> ClaimMail(UserData& player, MailInfo& mail);
// The same with all mails, those without items first, until the bag is full. What stacks is counted together.
std::vector<AssetInfoClass> ClaimAllMails(UserData& player);

} // namespace Util

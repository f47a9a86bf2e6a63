/*
 * Hands the contents of mails to the player and reports what he really received. ClaimMail lets
 * Take try each known reward, lowers it to what is left and deletes the mail once nothing remains.
 * ClaimAllMails does this mail by mail and adds up the results until an item finds no room.
 */
#include "social/mail_claims.h"

#include "data/mail_data.h"
#include "data/rewards.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/numbers.h"
#include "items/item_rewards.h"

#include <algorithm>

namespace {

bool IsItem(const AssetInfoClass& reward) {
	return reward.assetType == eAssetType::Item;
}

bool IsKnown(const AssetInfoClass& reward) {
	return !IsItem(reward) || Util::ToItem(reward);
}

// An item has to be known here, as it is looked up without a test; ClaimMail returns no others.
bool Stacks(const AssetInfoClass& one, const AssetInfoClass& other) {
	if (IsItem(one) && !Util::ToItem(one)->row->CanStack())
		return false;
	return one.assetType == other.assetType && one.itemID == other.itemID && one.itemQuility == other.itemQuility &&
	       one.artifactType == other.artifactType;
}

// What the bag has no room for stays.
void Take(UserData& player, const MailInfo& mail, AssetInfoClass& reward, std::vector<AssetInfoClass>& received) {
	// A copy from before AddItem, to find the difference: if 4 of 10 remain in the mail, 6 were
	// received.
	AssetInfoClass given = reward;
	const std::string from = Format("MailItem: {0}({1})", mail.title, ExtensionMethods::ToNumberFormat(reward.amount));
	if (Util::AddItem(player, reward, from))
		reward.amount = 0;
	given.amount -= reward.amount;
	if (given.amount > 0)
		received.push_back(given);
}

} // namespace

std::vector<AssetInfoClass> Util::ClaimMail(UserData& player, MailInfo& mail) {
	std::vector<AssetInfoClass> received;
	for (AssetInfoClass& reward : mail.assetList)
		if (IsKnown(reward))
			Take(player, mail, reward, received);
	std::erase_if(mail.assetList, [](const AssetInfoClass& reward) { return reward.amount == 0; });
	// The mail may be gone after this, so a caller must not use it without a test.
	if (mail.assetList.empty())
		player.Get<MailData>().DeleteMail(&mail);
	return received;
}

std::vector<AssetInfoClass> Util::ClaimAllMails(UserData& player) {
	std::vector<MailInfo*> mails = player.Get<MailData>().GetSortedMailList();
	// Mails without items cannot be stopped by a full bag, so they go first. Within both halves
	// the sorted order stays.
	std::ranges::stable_partition(mails, [](MailInfo* mail) { return std::ranges::none_of(mail->assetList, IsItem); });
	std::vector<AssetInfoClass> all;
	for (const Ref<MailInfo> mail : mails) {
		for (const AssetInfoClass& reward : ClaimMail(player, *mail)) {
			const auto same = std::ranges::find_if(all, [&](const auto& one) { return Stacks(reward, one); });
			if (same == all.end())
				all.push_back(reward);
			else
				same->amount = Util::SaturatedAdd(same->amount, reward.amount);
		}
		// An unknown item also stays in its mail, but says nothing about room, so it does not end
		// the round.
		const auto hadNoRoom = [](const AssetInfoClass& reward) { return IsItem(reward) && IsKnown(reward); };
		// ClaimMail may have deleted the mail, so the Ref is tested before its rewards are read.
		if (mail && std::ranges::any_of(mail->assetList, hadNoRoom))
			break;
	}
	return all;
}

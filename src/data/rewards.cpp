/*
 * Hands out rewards by kind: currencies go to the player's assets, boosts add time, and the rest
 * goes through functions that features register. Give returns what did not fit. AddItem leaves
 * that with its caller, while GiveRewards sends it by mail.
 */
#include "data/rewards.h"

#include "data/mail_data.h"
#include "data/signals.h"
#include "data/user_data.h"

#include <algorithm>

namespace {

std::vector<const RegisterGrant*>& Registered() {
	// Made during the constructor of the first static grant and therefore destroyed after it, so
	// that each grant can still take itself off the list at the end.
	static std::vector<const RegisterGrant*> grants;
	return grants;
}

void GiveBoost(UserData& player, const AssetInfoClass& reward) {
	UserSaveData& boosts = player.userSaveData;
	const bool isSpeed = reward.assetType == eAssetType::Speed;
	// Read before the time is added, because the signal reports what was left and the gain
	// separately.
	const int64_t left = isSpeed ? boosts.GetRemainSecForSpeed() : boosts.GetRemainSecForGoldBuff();
	if (isSpeed)
		boosts.AddSpeedTime(reward.amount);
	else
		boosts.AddGoldBuffTime(reward.amount);
	player.Tell(&PlayerSignals::assetChanged, {reward.assetType, std::max<int64_t>(left, 0), reward.amount, 0});
}

// Returns what did not fit.
int64_t Give(UserData& player, const AssetInfoClass& reward, std::string_view from) {
	// Nothing to give counts as given, so AddItem answers yes.
	if (reward.amount <= 0)
		return 0;
	// Relies on the order of the enum: what stands before Max is a currency.
	if (reward.assetType < eAssetType::Max) {
		player.IncreaseAsset(reward.assetType, reward.amount, from, reward.plusAmount);
		return 0;
	}
	if (reward.assetType == eAssetType::Speed || reward.assetType == eAssetType::GoldBuff) {
		GiveBoost(player, reward);
		return 0;
	}
	// The first grant of the type decides. Its answer is held between 0 and the amount: if 5 were
	// to be given, a rest of 9 counts as 5.
	for (const RegisterGrant* grant : Registered())
		if (grant->type == reward.assetType)
			return std::clamp<int64_t>(grant->give(player, reward), 0, reward.amount);
	return reward.amount;
}

void SetAmountOf(AssetInfoClass& reward) {
	if (reward.assetType == eAssetType::Item && reward.amount == 0)
		reward.amount = 1;
}

} // namespace

RegisterGrant::RegisterGrant(eAssetType type, Give give) : type(type), give(give) {
	Registered().push_back(this);
}

RegisterGrant::~RegisterGrant() {
	std::erase(Registered(), this);
}

bool Util::AddItem(UserData& player, AssetInfoClass& reward, std::string_view from) {
	SetAmountOf(reward);
	const int64_t rest = Give(player, reward, from);
	if (rest == 0)
		return true;
	// Only the rest stays, so that another try does not give the same pieces twice.
	reward.amount = rest;
	if (reward.assetType == eAssetType::Item)
		player.Tell(&PlayerSignals::bagFull);
	return false;
}

void Util::GiveRewards(UserData& player, std::vector<AssetInfoClass> rewards, std::string_view from) {
	// Must come before the giving, since Give passes over an amount of 0 and a single item would
	// be lost.
	ExtensionMethods::SetAmount(rewards);
	// From here on the amount means what did not fit; entries at 0 are dropped and the others are
	// mailed.
	for (AssetInfoClass& reward : rewards)
		reward.amount = Give(player, reward, from);
	std::erase_if(rewards, [](const AssetInfoClass& reward) { return reward.amount == 0; });
	if (rewards.empty())
		return;
	SendMail(player, "보상", std::move(rewards));
	player.Tell(&PlayerSignals::rewardMailed);
}

void Util::CheckRewards(const std::vector<AssetInfoClass>& rewards) {
	// An amount of 0 passes, as SetAmount makes one piece of such an item.
	for (const AssetInfoClass& reward : rewards)
		if (EnumName(reward.assetType).empty() || reward.amount < 0)
			throw std::runtime_error("a reward that makes no sense");
}

void ExtensionMethods::SetAmount(std::vector<AssetInfoClass>& rewards) {
	std::ranges::for_each(rewards, SetAmountOf);
}

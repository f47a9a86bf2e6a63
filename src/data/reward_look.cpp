/*
 * Decides how a reward is shown. A look that a feature registered for the asset type comes first;
 * any other type gets a general one, put together from its atlas, sprite, name and amount.
 */
#include "data/reward_look.h"

#include "data/asset_names.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"

#include <map>

// Looks are registered by static objects, whose order across sources is not fixed; a table inside
// a function exists as soon as the first one asks for it.
static std::map<eAssetType, RegisterLook::Look>& Looks() {
	static std::map<eAssetType, RegisterLook::Look> looks;
	return looks;
}

RegisterLook::RegisterLook(eAssetType type, Look look) {
	// The first look of a type stays; a second one is ignored.
	Looks().emplace(type, look);
}

static std::string AmountOf(const AssetInfoClass& reward) {
	switch (reward.assetType) {
	case eAssetType::RebirthPoint:
	case eAssetType::HonorPoint:
		return Format(Locale::Text("{0}점"), reward.amount);
	// The amount of a boost is a length of time and not a number of pieces.
	case eAssetType::Speed:
	case eAssetType::GoldBuff:
		return Util::GetRemainTimeInfoShortText(reward.amount);
	default:
		return Format("x{0}", ExtensionMethods::ToAbbFormat(reward.amount));
	}
}

RewardLook Util::GetRewardLook(const AssetInfoClass& reward) {
	if (const auto look = Looks().find(reward.assetType); look != Looks().end())
		return look->second(reward);
	const eAssetType type = reward.assetType;
	return {Util::GetAssetAtlas(type), Util::GetAssetSprite(type), Util::GetAssetString(type), AmountOf(reward),
	        Format("{0} {1}", Util::GetAssetString(type), Util::GetAssetAmountString(reward.amount, type))};
}

/*
 * Tells the outcome of a claim first and shows its jewels only if it went well.
 */
#include "guide/screens/claimed.h"

#include "guide/claims.h"
#include "ui/getting_asset.h"
#include "ui/outcomes.h"

bool Util::ShowClaimed(const ClaimResult& result) {
	if (!TellOutcome(result.outcome))
		return false;
	GettingAsset::Instance().Show({}, false, {{.assetType = eAssetType::Jewel, .amount = result.jewels}});
	return true;
}

/*
 * Keeps one artifact's state and works out what its changes cost. A change is stored first and
 * then told through the player's artifactsChanged signal, so listeners find the new state. Level
 * prices follow from the table row and a level alone, which lets the reset methods add up past
 * prices again. IncreaseLevel and ResetLevel neither check nor take a price; that is left to the
 * caller.
 */
#include "items/user_artifact_info.h"

#include "data/signals.h"
#include "data/user_data.h"
#include "foundation/numbers.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using enum eArtifactAbilityType;

namespace {

// The lower bound keeps low levels from costing no steps: 0.3 to the power of 1.1 is below 1 and
// counts as 1.
int64_t Steps(float value) {
	return std::clamp<int64_t>(Util::ToWhole(value), 1, 9999);
}

// Most of what the levels up to this one have cost.
template<class Price>
int64_t Refund(int32_t level, Price price) {
	// Level 3 was paid for at levels 1 and 2: prices of 10 and 14 give 24 * 4 / 5 = 19. Level 1
	// has paid nothing and still yields 1, so callers have to check the level.
	int64_t sum = 0;
	for (int32_t paid = 1; paid < level; paid++)
		sum += price(paid);
	return std::max<int64_t>(sum * 4 / 5, 1);
}

} // namespace

void UserArtifactInfo::TellChange() const {
	owner.Tell(&PlayerSignals::artifactsChanged);
}

void UserArtifactInfo::DoPurchase() {
	purchased = true;
	TellChange();
}

void UserArtifactInfo::DoIncreaseCount(int64_t copies) {
	purchased = true;
	count = Util::SaturatedAdd(count, copies);
	TellChange();
}

bool UserArtifactInfo::DoConsumeCount(int64_t copies) {
	// A negative amount would add copies.
	if (copies < 0 || count < copies)
		return false;
	count -= copies;
	TellChange();
	return true;
}

void UserArtifactInfo::DoPromote(int64_t promotions) {
	if (!nextArtifactForPromote)
		throw std::logic_error("an artifact that has no next one");
	// Only the next artifact changes here. The copies used up have to be consumed on this one
	// separately.
	nextArtifactForPromote->DoIncreaseCount(promotions);
}

void UserArtifactInfo::IncreaseLevel() {
	level = std::min(level + 1, row->maxLevel);
	TellChange();
}

void UserArtifactInfo::ResetLevel() {
	level = 1;
	TellChange();
}

float UserArtifactInfo::GetValue() const {
	// A last value of 0 in the row means that the formula holds at the highest level too.
	if (level >= row->maxLevel && row->lastValue != 0)
		return row->lastValue;
	return row->baseFactor + row->increaseFactor * float(level - 1);
}

int64_t UserArtifactInfo::GetAmountForPurchase(bool isGuided) const {
	return isGuided && row->artifactType == eArtifactType::AncientScroll ? 0 : row->purchaseAmount;
}

bool UserArtifactInfo::CanLevelUp() const {
	// Some reach the highest value a level early.
	const bool hasAll = row->IsExploration() && GetValue() > row->lastValue - row->increaseFactor / 2;
	// The tolerance of half a step absorbs float errors: with a last value of 0.5 and steps of
	// 0.1, a value of 0.46 counts as full.
	return level < row->maxLevel && !hasAll;
}

int64_t UserArtifactInfo::GetMaterialAmountForLevelUp(int32_t ofLevel) const {
	const int64_t factor = row->increaseNeedAmountForUpgradeFactor;
	const float steps = float(ofLevel);
	if (!row->IsExploration())
		return factor * Util::ToWhole(std::pow(steps, 1.2f));
	switch (row->abilityType) {
	case TigerBadge:
	case LavaCrystalFortune:
		return factor * Steps(std::pow(0.3f * steps, 1.1f)) + ofLevel / 2;
	case PoseidonNet:
		return factor * Steps(std::pow(0.7f * steps, 1.2f)) + 3 * ofLevel;
	case WizardBag:
		return factor * Steps(1.5f * std::pow(0.5f * steps, 1.2f)) + ofLevel;
	case VoodooMask:
	case BoneFlute:
		return factor * Steps(std::pow(0.7f * steps, 1.2f)) + 4 * ofLevel;
	default:
		return factor * Steps(std::pow(0.7f * steps, 1.2f)) + 2 * ofLevel;
	}
}

int64_t UserArtifactInfo::GetArtifactAmountForLevelUp(int32_t ofLevel) const {
	return row->increaseNeedAmountForUpgradeFactor * Steps(std::pow(0.2f * float(ofLevel), 1.4f)) + 2;
}

int64_t UserArtifactInfo::GetArtifactReturnAmountForReset() const {
	return Refund(level, [this](int32_t paid) { return GetArtifactAmountForLevelUp(paid); });
}

int64_t UserArtifactInfo::GetMaterialReturnAmountForReset() const {
	return Refund(level, [this](int32_t paid) { return GetMaterialAmountForLevelUp(paid); });
}

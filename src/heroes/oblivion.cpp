/*
 * Pays a hero's levels back or hands his raised cap to another hero, at one bead for each use. A
 * reset works out the refund while the levels still stand, takes the bead, credits the asset and
 * only then clears the levels. A transfer goes through all its refusals before it takes the bead,
 * then writes the other hero's cap and sets the giver's to one step. Both work on the player
 * behind hero.userData and end with a save of high need.
 */
#include "heroes/oblivion.h"

#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "heroes/user_character_info.h"
#include "items/inventory_manager.h"
#include "items/item_rewards.h"

#include <cmath>

using enum eOblivion;

namespace {

// Each use takes one bead.
Outcome CheckBead(const UserData& player) {
	// Only looks, so that Transfer can report a lacking bead before it asks for a target.
	const ItemInfo bead(eItemID::OblivionBead);
	return player.Get<InventoryManager>().IsEnoughItem(bead, 1) ? eOutcome::Done : NotEnough(bead, 1);
}

Outcome ConsumeBead(const UserData& player) {
	const ItemInfo bead(eItemID::OblivionBead);
	return player.Get<InventoryManager>().ConsumeItem(bead) ? eOutcome::Done : NotEnough(bead, 1);
}

// The writable twin of GetSteps, kept inside this file; every kind but MaxSilverLevel leads to the
// reinforce cap.
int32_t& StepsOf(UserCharacterInfo& hero, eOblivion kind) {
	return kind == MaxSilverLevel ? hero.silverMaxLevel : hero.reinforceMaxLevel;
}

} // namespace

eAssetType Oblivion::GetReturnAsset(eOblivion kind) {
	return kind == SkillLevel ? eAssetType::Gold : eAssetType::RebirthPoint;
}

// Nine tenths of what was paid: 1,000 gold spent on skills bring back 900. The two transfers pay
// nothing back, and their 0 makes Reset refuse them.
int64_t Oblivion::GetReturnAmount(const UserCharacterInfo& hero, eOblivion kind) {
	if (IsTransfer(kind))
		return 0;
	const int64_t paid = kind == SkillLevel ? hero.GetRefundAmountGoldForSkill() : hero.GetTotalAmountHonorForRefund();
	return Util::ToLong(float(paid) * 0.9f);
}

Outcome Oblivion::Reset(UserCharacterInfo& hero, eOblivion kind) {
	const int64_t amount = GetReturnAmount(hero, kind);
	// Stands before the bead is taken, so that a hero with nothing to refund costs the player
	// none.
	if (amount <= 0)
		return eOutcome::NotOffered;
	if (const Outcome outcome = ConsumeBead(*hero.userData); !outcome)
		return outcome;
	hero.userData->IncreaseAsset(GetReturnAsset(kind), amount,
	                             Format("HeroReset: {0}({1})", hero.GetHeroName(), amount));
	if (kind == SkillLevel)
		hero.ResetAllSkill();
	else
		hero.ResetReinforceLevel();
	hero.userData->Save(SaveNeed::High);
	return eOutcome::Done;
}

int32_t Oblivion::GetSteps(const UserCharacterInfo& hero, eOblivion kind) {
	return kind == MaxSilverLevel ? hero.silverMaxLevel : hero.reinforceMaxLevel;
}

int32_t Oblivion::GetTransferSteps(const UserCharacterInfo& hero, eOblivion kind) {
	// Rounded up: 5 steps hand on 4, and 6 steps hand on 5, from 4.8.
	return IsTransfer(kind) ? int32_t(std::ceil(float(GetSteps(hero, kind)) * 0.8f)) : 0;
}

int32_t Oblivion::GetLevelsOfStep(eOblivion kind) {
	return kind == MaxSilverLevel ? 100 : 50;
}

Outcome Oblivion::CanReceive(const UserCharacterInfo& hero, const UserCharacterInfo& target, eOblivion kind) {
	// The target must gain by it, as his steps are replaced and not added to. With 5 steps on the
	// giver's side, a target at 3 is accepted and one at 4 is refused.
	if (GetSteps(target, kind) < GetTransferSteps(hero, kind))
		return eOutcome::Done;
	return {eOutcome::AtMaximum,
	        Format("{0}\n{1}",
	               Locale::Text(kind == MaxSilverLevel ? "선택한 영웅의 최대 실버 레벨이 더 높습니다."
	                                                   : "선택한 영웅의 최대 강화 레벨이 더 높습니다."),
	               Locale::Text("다른 영웅을 선택해 주세요."))};
}

Outcome Oblivion::Transfer(UserCharacterInfo& hero, UserCharacterInfo* target, eOblivion kind) {
	if (GetSteps(hero, kind) < leastSteps)
		return eOutcome::NotOffered;
	// The levels would lie above the cap that is left.
	if (kind == MaxReinforceLevel && hero.reinforceLevel >= GetLevelsOfStep(kind))
		return {eOutcome::NotNow, Locale::Text("먼저 영웅의 강화 레벨을 초기화 해주세요.")};
	if (const Outcome outcome = CheckBead(*hero.userData); !outcome)
		return outcome;
	if (!target)
		return {eOutcome::NotNow, Locale::Text("이전할 대상 영웅을 선택해 주세요.")};
	if (const Outcome outcome = CanReceive(hero, *target, kind); !outcome)
		return outcome;
	// The bead goes last of all checks, so a refused transfer costs nothing.
	if (const Outcome outcome = ConsumeBead(*hero.userData); !outcome)
		return outcome;
	if (kind == MaxSilverLevel)
		hero.ResetLevel();
	// The target's share is worked out from the giver's steps, so it has to be written before
	// those fall to 1.
	StepsOf(*target, kind) = GetTransferSteps(hero, kind);
	StepsOf(hero, kind) = 1;
	hero.userData->Save(SaveNeed::High);
	return eOutcome::Done;
}

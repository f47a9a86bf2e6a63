/*
 * Gathers the typed effects on a hero's living unit and shows them as sorted icons; a hero who is
 * dead or not on the field gives an empty list, so the icons of the hero before him still go.
 */
#include "battle/screens/hero_info_buff_list.h"

#include "battle/bullet_info.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"

#include <algorithm>

void HeroInfoBuffList::Init(const UserCharacterInfo& hero) {
	std::vector<std::shared_ptr<BulletInfo>> effects;
	if (const Unit* const unit = UnitManager::Instance().GetHero(&hero); unit && !unit->IsDead())
		std::ranges::copy_if(unit->bulletList, std::back_inserter(effects),
		                     [](const auto& effect) { return effect->buffType != eBuffType::None; });
	Show(std::move(effects));
}

void HeroInfoBuffList::Show(std::vector<std::shared_ptr<BulletInfo>> effects) {
	infoLabel->SetActive(effects.empty());
	std::erase_if(effects, [](const auto& effect) { return effect->GetRemainTime() == 0; });
	// A stable sort, so effects of one type keep the order in which they came.
	std::ranges::stable_sort(effects, {}, [](const auto& effect) { return effect->GetAppliedBuffType(); });
	icons.Show(scrollView->GetNode(), effects, [](BuffIcon& icon, const auto& effect) { icon.Init(effect); });
	scrollView->ToStart();
}

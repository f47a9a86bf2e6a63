/*
 * Draws one equipment slot of a hero and answers a tap with a tooltip about it. Init stores the
 * hero and the slot, and both the tap and the level signal work from these two, so neither shows
 * anything before Init has run. GetMaxLevels needs no slot object and builds its lines from the
 * hero and slot that it is given.
 */
#include "mining/screens/hero_soul_item_slot.h"

#include "data/qualities.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "items/item_tooltip.h"
#include "items/soul_item_info.h"
#include "items/soul_slots.h"
#include "mining/user_village_data.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

#include <algorithm>

void HeroSoulItemSlot::Made() {
	PlayerSignals::Current().soulCeilingRaised.Connect(this, &HeroSoulItemSlot::ShowLevelUpEffect);
}

void HeroSoulItemSlot::Init(UserCharacterInfo& shown, eSoulItemEquipSlotType slot) {
	constexpr float faint = 0.17f;
	hero = &shown;
	equipSlotType = slot;
	const SoulItemInfoClass* const worn = hero->GetSoulItem(slot);
	// An empty slot is drawn as a grade C item at 0.17 opacity, without border or level text.
	const SoulItemInfo item = worn ? SoulItemInfo(slot, *worn) : SoulItemInfo(slot, eVillageItemQuality::C);
	itemIcon->Set(item.GetAtlas(), item.GetIcon());
	itemIcon->GetNode()->SetScale(item.GetScale());
	itemIcon->color.a = worn ? 1 : faint;
	itemQualityBorder->SetActive(worn);
	itemQualityBorder->SetName(Util::GetItemQualityFrame(item.itemQuality));
	itemLevel->SetText(worn ? Format("{0} Lv", item.level) : "");
	SetShowActiveFrame(false);
}

void HeroSoulItemSlot::ShowLevelUpEffect(eUnitID unitID, int32_t slot, int32_t) {
	// The signal carries unit and slot, so a slot has to pick out its own; hidden ones stay still.
	if (Active() && hero && hero->unitID == unitID && equipSlotType == eSoulItemEquipSlotType(slot))
		UIEffectManager::Instance().ShowEffect(*itemIcon);
}

void HeroSoulItemSlot::OnClick_Item() {
	if (!hero)
		return;
	const SoulItemInfoClass* const worn = hero->GetSoulItem(equipSlotType);
	const std::string title = worn ? Util::GetItemToolTip(SoulItemInfo(equipSlotType, *worn)) + "\r\n"
	                               : "[b]" + Util::GetEquipmentTypeString(equipSlotType) + "[/b]";
	ToolTip::Instance().Show(itemIcon->GetNode(), title + GetMaxLevels(*hero, equipSlotType));
}

std::string HeroSoulItemSlot::GetMaxLevels(const UserCharacterInfo& hero, eSoulItemEquipSlotType slot) {
	const int32_t smithy = hero.userData->Get<UserVillageData>().GetSmithyLevel();
	std::string lines;
	// A smithy at level 0 still lists two grades, level 3 lists four, and from level 5 on it stays
	// at six.
	for (int32_t i = 0; i < std::clamp(smithy + 1, 2, 6); i++) {
		const auto grade = eVillageItemQuality(i);
		lines += Format("\r\n{0}{1}[-]: {2}", Util::GetItemQualityColorCode(grade),
		                Format(Locale::Text("{0} 등급 최대 레벨"), Util::GetItemQualityName(grade)),
		                Format(Locale::Text("{0} 레벨"), hero.GetEquippedSoulItemSlotMaxLevel(slot, grade)));
	}
	return lines;
}

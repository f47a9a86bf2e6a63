/*
 * Fills the cells for a hero's skill and for a worn soul item, of which it keeps a copy so that a
 * later tap can still explain it.
 */
#include "heroes/screens/show_use_info_items.h"

#include "data/qualities.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/skill_data.h"
#include "items/item_tooltip.h"
#include "ui/tool_tip.h"

void ShowUseInfoSkillItem::Init(SkillData& skill) {
	skillItem->Init(skill);
	skillLevel->SetText(skill.isHeroPassive ? Locale::Text("패시브 스킬")
	                                        : Format("Lv. {0}", skill.GetTotalSkillLevel()));
}

void ShowUseInfoSoulEquipmentItem::Init(const SoulItemInfo& shown) {
	item = shown;
	icon->Set(item->GetAtlas(), item->GetIcon());
	icon->GetNode()->SetScale(item->GetScale());
	qualityBorder->SetName(Util::GetItemQualityFrame(item->itemQuality));
	level->SetText(Format("Lv. {0}", item->level));
}

void ShowUseInfoSoulEquipmentItem::OnClick_ItemInfo() {
	// Init must have run before, as the item is empty until then.
	ToolTip::Instance().Show(icon->GetNode(), Util::GetItemToolTip(*item));
}

#include "mining/screens/hero_soul_item_info.h"

#include "data/qualities.h"
#include "foundation/format.h"
#include "items/soul_item_info.h"
#include "items/soul_slots.h"
#include "ui/tool_tip.h"

void HeroSoulItemInfo::Init(const SoulItemInfo& item) {
	slot = item.toEquipSlotType;
	equipmentTypeIcon->SetName(Util::GetEquipmentSlotTypeIcon(slot));
	itemQualityBorder->SetName(Util::GetItemQualityFrame(item.itemQuality));
	itemIcon->Set(item.GetAtlas(), item.GetIcon());
	itemIcon->GetNode()->SetScale(item.GetScale());
	itemLevel->SetText(Format("{0} Lv", item.level));
}

void HeroSoulItemInfo::OnClick_ItemType() {
	ToolTip::Instance().Show(equipmentTypeIcon->GetNode(), Util::GetEquipmentTypeString(slot));
}

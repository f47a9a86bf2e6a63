/*
 * Fills the display of one soul item and can let its icon drop into the frame. Init has to run
 * before FallIn, because the drop ends on the scale that Init stored.
 */
#include "mining/screens/hero_soul_item_info.h"

#include "data/qualities.h"
#include "engine/curve.h"
#include "foundation/format.h"
#include "items/soul_item_info.h"
#include "items/soul_slots.h"
#include "ui/tool_tip.h"

void HeroSoulItemInfo::Init(const SoulItemInfo& item) {
	slot = item.toEquipSlotType;
	equipmentTypeIcon->SetName(Util::GetEquipmentSlotTypeIcon(slot));
	itemQualityBorder->SetName(Util::GetItemQualityFrame(item.itemQuality));
	itemIcon->Set(item.GetAtlas(), item.GetIcon());
	// Stopped before the scale is set, or a running drop would overwrite it on its next frame.
	falling.Stop();
	scale = item.GetScale();
	itemIcon->GetNode()->SetScale(scale);
	itemLevel->SetText(Format("{0} Lv", item.level));
}

void HeroSoulItemInfo::FallIn() {
	falling = Fall();
}

Task<> HeroSoulItemInfo::Fall() {
	constexpr float length = 0.25f, height = 1.4f;
	for (float time = 0; time < length; time += FrameTime()) {
		// Where the curve stands at 0.5, the icon has 1.7 times its scale and half its opacity.
		const float left = 1 - Curve::Out().At(time / length);
		itemIcon->GetNode()->SetScale(scale * (1 + height * left));
		itemIcon->color.a = 1 - left;
		co_await NextFrame();
	}
	itemIcon->GetNode()->SetScale(scale);
	itemIcon->color.a = 1;
}

void HeroSoulItemInfo::OnClick_ItemType() {
	ToolTip::Instance().Show(equipmentTypeIcon->GetNode(), Util::GetEquipmentTypeString(slot));
}

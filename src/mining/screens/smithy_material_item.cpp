/*
 * Shows one material of a forge, the amount needed beside the amount held, and explains it on a
 * press. SetItem must come first, because UpdateInfo and the press both read the need it stores.
 */
#include "mining/screens/smithy_material_item.h"

#include "data/my_player.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "mining/user_village_data.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

void SmithyMaterialItem::SetItem(const MineItemInfo& need) {
	item = need;
	itemIcon->Set(item.GetAtlas(), item.GetIcon());
	needCount->SetText(Format("x{0}", item.count));
	UpdateInfo();
}

// Only the held amount and its colour are renewed. Holding 3 where 5 are needed turns the number
// reddish, but in beginner mode it stays white, as the forge then takes no material.
void SmithyMaterialItem::UpdateInfo() {
	const int32_t held = Mine<UserVillageData>().GetItemCount(item.id);
	const bool isFree = Mine<UserVillageData>().IsBeginnerMode();
	itemCount->SetText(ExtensionMethods::ToNumberFormat(held));
	itemCount->SetColor(Color::FromHex(held < item.count && !isFree ? "FF8070" : "FFFFFF"));
}

void SmithyMaterialItem::OnClick_Item() {
	const auto pieces = [](int32_t count) {
		return Format(Locale::Text("{0}개"), ExtensionMethods::ToNumberFormat(count));
	};
	// In beginner mode the press tells of the free forges instead of the need. Otherwise the held
	// amount is read afresh, so the tooltip can be newer than the label.
	if (Mine<UserVillageData>().IsBeginnerMode())
		Toast::Instance().Show(eToastType::BottomMessage,
		                       Format(Locale::Text("{0}번까지 재료가 필요없이 무료로 제작할 수 있습니다."),
		                              Mine<UserVillageData>().GetRemainBeginnerModeProductCount(1)));
	else
		ToolTip::Instance().Show(itemIcon->GetNode(),
		                         Format("{0}\r\n{1}: {2}\r\n{3}: {4}", item.GetName(), Locale::Text("필요량"),
		                                pieces(item.count), Locale::Text("보유량"),
		                                pieces(Mine<UserVillageData>().GetItemCount(item.id))));
}

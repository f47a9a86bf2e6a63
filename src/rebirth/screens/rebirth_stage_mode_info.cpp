/*
 * Fills a window about one region: its map picture, its title, the extra points a rebirth there
 * brings, and a grid of drops. Show stores the region first, because the point text, the order of
 * the stones and the drop rate in the tooltip are worked out from that field. The window changes
 * nothing itself. Its button ends it with a confirm, and the spot on the world map that opened it
 * then selects the region.
 */
#include "battle/stage_jewels.h"
#include "data/my_player.h"
#include "data/place_names.h"
#include "data/stages.h"
#include "engine/window.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "items/item_data.h"
#include "items/item_tooltip.h"
#include "items/screens/item.h"
#include "rebirth/rebirth_manager.h"
#include "ui/cell_list.h"
#include "ui/doors/rebirth.h"
#include "ui/one_by_one.h"
#include "ui/tool_tip.h"
#include "ui/window_entry.h"

#include <algorithm>

using enum eItemID;

// A land, what it adds to the points of a rebirth, and what its stages drop.
class RebirthStageModeInfo : public Window {
public:
	void Show(eStageMode region);
	void OnClick_Setting() { OnClick_Confirm(); }

private:
	void ShowDrops();
	std::string GetPointInfo() const;

	Ref<Sprite> bg;
	Ref<Label> areaTitle;
	Ref<Label> rebirthPointInfo;
	Ref<ScrollView> dropItemScrollView;
	Ref<Node> dropItemGrid;
	BIND(RebirthStageModeInfo, bg, areaTitle, rebirthPointInfo, dropItemScrollView, dropItemGrid)
	HANDLERS(RebirthStageModeInfo, OnClick_Setting)

	CellList<Item> itemList{"Item"};
	// Read again when a stone is tapped, so it has to stay the region on show.
	eStageMode stageMode = eStageMode::Forest;
};

static const auto entry = WindowOf<RebirthStageModeInfo>(Open::RebirthStageModeInfo).Sample([] {
	Open::RebirthStageModeInfo(nullptr, eStageMode::Desert);
});

void RebirthStageModeInfo::Show(eStageMode region) {
	stageMode = region;
	bg->SetName("map_" + std::string(EnumName(region)));
	areaTitle->SetText(Util::GetStageModeTitle(region));
	rebirthPointInfo->SetText(GetPointInfo());
	ShowDrops();
}

std::string RebirthStageModeInfo::GetPointInfo() const {
	const bool isBonus = RebirthManager::GetBonusStage() == stageMode;
	const std::string bonus =
	    isBonus ? Format("{0} {1}%", Locale::Text("랜덤 환생 점수 보너스 스테이지 효과"), 50) : "";
	// Forest has no percentage of its own, so its text is either the bonus alone or the line
	// saying there is none. Elsewhere the two parts are joined by a comma.
	if (stageMode == eStageMode::Forest)
		return isBonus ? bonus : Locale::Text("추가 환생 포인트 보너스가 없습니다.");
	const std::string own = Format(Locale::Text("추가로 {0}% 환생 포인트를 얻을 수 있습니다."),
	                               int32_t((Util::GetRebirthPointFactor(stageMode) - 1) * 100));
	return isBonus ? bonus + ", " + own : own;
}

// First the region's own stone, then the others, then materials.
void RebirthStageModeInfo::ShowDrops() {
	std::vector<eItemID> stones = {EmeraldJewel, SolarJewel, FrostJewel, CrimsonJewel, AbyssJewel, LightJewel};
	// Moves the stone whose jewel index equals the region's number to the front. The partition is
	// stable, so the other five keep the order of the list above.
	std::ranges::stable_partition(
	    stones, [this](eItemID stone) { return StageJewelData::GetJewelIndex(stone) == size_t(stageMode); });
	std::vector<ItemInfo> drops;
	for (const eItemID stone : stones)
		drops.emplace_back(stone);
	for (const ItemInfo* const material : ItemData::GetAllStageDropMaterialList())
		drops.push_back(*material);

	const StageJewelData& today = Mine<StageJewelManager>().GetStageJewelData();
	std::vector<Ref<Node>> cells;
	itemList.Show(dropItemGrid.Get(), drops, [&](Item& cell, const ItemInfo& drop) {
		cell.Forget();
		cell.SetItem(ItemInfo(drop));
		cells.emplace_back(cell.GetNode());
		// Copied out because the tap comes after this method has returned, when the list that drop
		// refers to is gone.
		const eItemID kind = drop.row->itemID;
		// Materials have no daily count to show and get no tooltip here, so their cell is finished
		// at this point.
		if (!drop.IsStageJewel()) {
			cell.HideItemCount();
			return;
		}
		cell.SetItemCount(Format("{0}/{1}", today.GetAmount(kind), today.GetMaxJewelCount(today.GetJewelIndex(kind))));
		cell.clicked.Connect(this, [this, kind](Item& tapped) {
			// Indexes 0 to 2 are stones for armour, the rest are for weapons.
			const bool forArmor = StageJewelData::GetJewelIndex(kind) < 3;
			ToolTip::Instance().Show(
			    tapped.GetNode(),
			    Format("{0}\r\n{1}{2}",
			           Locale::Text(forArmor ? "방어구 장비 아이템 강화 재료로 사용됩니다."
			                                 : "무기 장비 아이템 강화 재료로 사용됩니다."),
			           Util::GetNonBreakSpecialChar("*"),
			           Format(Locale::Text("드롭 확률: {0}%"), ExtensionMethods::ToDecimalPointFormat(
			                                                       Util::GetJewelDropRate(stageMode, kind) * 100, 2))));
		});
	});
	// Needs the cells collected by the callback above, so it has to follow the filling of the
	// list.
	OneByOne::Play(*dropItemGrid, cells);
	dropItemScrollView->ToStart();
}

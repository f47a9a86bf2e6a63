#include "items/screens/item_summary.h"

#include "foundation/format.h"
#include "items/item_abilities.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "ui/doors/heroes.h"
#include "ui/doors/items.h"

void ItemSummary::Show(ItemInfo& item) {
	itemSlot->SetItem(item);
	ShowTexts(item);
}

void ItemSummary::Show(ItemInfo&& item) {
	itemSlot->SetItem(std::move(item));
	ShowTexts(*itemSlot->GetItem());
}

void ItemSummary::Clear(std::string belongs) {
	itemSlot->SetEmpty(std::move(belongs));
	itemName->SetText("");
	itemStats->SetText("");
	infoButton->SetActive(false);
	skill.reset();
}

void ItemSummary::ShowTexts(const ItemInfo& item) {
	itemName->SetText(nameColor.empty() ? Util::GetItemNameBBCode(item)
	                                    : Format("[{0}]{1}[-]", nameColor, Util::GetItemName(item)));
	itemStats->SetText(Util::GetAuctionItemStats(item));
	const eSkillID skillID = Util::GetSkillID(item.itemSpecialAbility);
	skill = skillID == eSkillID::None ? nullptr : std::make_unique<SkillData>(nullptr, skillID, 0);
	infoButton->SetActive(skill || item.IsJewel());
}

void ItemSummary::OnClick_MoreInfo() {
	if (skill)
		Open::SkillInfo(nullptr, skill.get(), false);
	else if (const ItemInfo* const item = itemSlot->GetItem())
		Open::ItemUpgradeInfo(nullptr, *item);
}

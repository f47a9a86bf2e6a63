/*
 * Lets the player enchant a weapon with one of the scrolls that suit it. Show lists the scrolls, a
 * tap leads to Choose, which checks the pair and asks, and OnResult does the enchanting after a
 * yes. The weapon and the chosen scroll are kept in members between the question and its answer.
 */
#include "items/screens/select_enchant_scroll.h"

#include "data/my_player.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/workbench.h"
#include "items/ability_texts.h"
#include "items/item_abilities.h"
#include "items/screens/item_samples.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

namespace {

const auto entry = WindowOf<SelectEnchantScroll>(Open::SelectEnchantScroll).Sample([] {
	Open::SelectEnchantScroll(nullptr, &ItemSamples::Put(ItemInfo(eItemID::Sword, eItemQuality::A), 10));
});
const bool withScrolls = Motifs::Add("SelectEnchantScrollFull", [](int) {
	ItemSamples::PutScrolls();
	Open::SelectEnchantScroll(nullptr, &ItemSamples::Put(ItemInfo(eItemID::Dagger, eItemQuality::S), 2));
});

// A scroll is called after what it does.
std::string NameOf(const ItemInfo& scroll) {
	// The text of the colour opens the name, and [-] ends it.
	const eItemAbility ability = Util::GetScrollAbility(scroll.row->itemID);
	return Format("{0}{1}[-]", Util::GetItemAbilityColor(ability), Util::GetItemAbilityName(ability));
}

} // namespace

void SelectEnchantScrollItem::Init(ItemInfo& shown) {
	itemSlot->SetItem(shown);
	itemName->SetText(NameOf(shown));
	desc->SetText(Util::GetItemAbilityDesc(Util::GetScrollAbility(shown.row->itemID)));
}

void SelectEnchantScroll::Show(Ref<ItemInfo> weapon) {
	baseItem = weapon;
	// Forgets the choice made for an earlier weapon, so that an answer can't use it for this one.
	scroll = nullptr;
	const std::vector<ItemInfo*> scrolls = Workbench::GetMagicScrollItemList(MyPlayer(), *baseItem);
	info->SetActive(scrolls.empty());
	itemList.Show(scrollView->GetNode(), scrolls, [this](SelectEnchantScrollItem& row, ItemInfo* shown) {
		// Drops the connection from an earlier Show. Without this a row that is used again would
		// call Choose more than once for one tap.
		row.Forget();
		row.Init(*shown);
		row.clicked.Connect(this, [this](SelectEnchantScrollItem& tapped) { Choose(tapped.GetItem()); });
	});
	scrollView->ToStart();
}

void SelectEnchantScroll::Choose(ItemInfo* chosen) {
	// A scroll that is refused here never gets into the member, and no question opens.
	if (!chosen || !Util::TellOutcome(Workbench::CanEnchant(*baseItem, *chosen)))
		return;
	scroll = chosen;
	Open::SimpleConfirm(this, Format(Locale::Text("해당 장비에 {0}을 사용할까요?"), NameOf(*chosen)));
}

void SelectEnchantScroll::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// The answer comes later than the tap, so both items are tested again before they are used.
	if (type != eMessageBoxType::SimpleConfirm || result != eMessageBoxResult::Confirm || !baseItem || !scroll)
		return;
	const std::string name = NameOf(*scroll); // the last one is gone with its use
	// If the enchanting fails, the window stays open with its list, and neither the message nor
	// the closing follows.
	if (!Util::TellOutcome(Workbench::Enchant(MyPlayer(), *baseItem, scroll.Get())))
		return;
	Toast::Instance().Show(eToastType::BottomMessage, Format(Locale::Text("{0}의 마법 부여가 완료 되었습니다."), name));
	OnClick_Confirm();
}

void SelectEnchantScroll::OnClick_Help() {
	Open::SimpleOK(nullptr, Locale::Text("마법 양피지를 사용해 영구적으로 장비 아이템에 마법 부여를 할 수 있습니다."));
}

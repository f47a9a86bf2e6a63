/*
 * Turns materials into the same material of the next grade. The window shows one tab for each step
 * between grades and fills its list with a row for each material. A row converts once on a tap,
 * repeatedly while held, or as often as possible with its second button, and the Workbench decides
 * whether it works. Counts are refreshed by the signal for changed amounts and not by the
 * conversion itself.
 */
#include "items/screens/item_convert.h"

#include "data/my_player.h"
#include "data/outcome.h"
#include "data/signals.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/workbench.h"
#include "items/item_names.h"
#include "items/item_upgrades.h"
#include "items/screens/item_samples.h"
#include "ui/doors/items.h"
#include "ui/outcomes.h"

#include <algorithm>

using enum eItemID;

static const auto entry = WindowOf<ItemConvert>(Open::ItemConvert).Sample([] {
	for (const auto& [id, count] : {std::pair(Essence, 214), {Metal, 86}, {Fabric, 7}})
		ItemSamples::PutMaterial(ItemInfo(id), count);
	Open::ItemConvert(nullptr, ItemInfo(Metal));
});

// -- a material

void ConvertItem::Made() {
	TouchArea* const touch = button->GetNode()->GetOrAdd<TouchArea>();
	touch->pressed.Connect(this, &ConvertItem::OnPress);
	touch->released.Connect(this, &ConvertItem::OnRelease);
	// A drag ends the hold like a release, so that scrolling the list does not convert.
	touch->dragStarted.Connect(this, &ConvertItem::OnRelease);
}

void ConvertItem::Init(const ItemInfo& material, bool selected) {
	// Comes first, since UpdateCount at the end reads it.
	item = material;
	const ItemInfo upper = Workbench::OfNextQuality(material);
	selectFrame->SetActive(selected);
	baseItem->SetItem(ItemInfo(material));
	upperItem->SetItem(ItemInfo(upper));
	// A row that is filled again may still have an icon in flight, which would go on moving over
	// the new material.
	flying.Stop();
	moveIcon->SetActive(false);
	moveIcon->Set(Util::GetAtlas(upper), Util::GetSprite(upper));
	itemAmount->SetText(Format("x{0}", Util::GetMaterialAmountForConvert(material.itemQuality)));
	amount->SetText(ExtensionMethods::ToAbbFormat(Util::GetGoldAmountForConvert(material.itemQuality)));
	UpdateCount();
}

void ConvertItem::UpdateCount() {
	const InventoryManager& bag = Mine<InventoryManager>();
	baseItem->SetItemCount(bag.GetItemCount(*item));
	upperItem->SetItemCount(bag.GetItemCount(Workbench::OfNextQuality(*item)));
	// At 0 the button for all is disabled and its price is 0.
	const int64_t times = Workbench::GetConvertCount(MyPlayer(), *item);
	allButton->SetInteractable(times > 0);
	allAmount->SetText(ExtensionMethods::ToAbbFormat(times * Util::GetGoldAmountForConvert(item->itemQuality)));
}

Outcome ConvertItem::Convert(int64_t times) {
	const Outcome outcome = Workbench::Convert(MyPlayer(), *item, times);
	if (outcome)
		flying = Fly();
	return outcome;
}

void ConvertItem::OnClick_Convert() {
	Util::TellOutcome(Convert(1));
}

void ConvertItem::OnClick_ConvertAll() {
	// Counted again at the tap, so the number fits what the player has now.
	Util::TellOutcome(Convert(Workbench::GetConvertCount(MyPlayer(), *item)));
}

void ConvertItem::OnPress() {
	beginTouch = true;
	sumTimeForTouch = sumTimeForConvert = 0;
}

void ConvertItem::FixedStep() {
	if (!beginTouch)
		return;
	sumTimeForTouch += FrameTime();
	sumTimeForConvert += FrameTime();
	// The wait shrinks while the button is held. The first conversion comes after about 0.67
	// seconds, as 1 - 0.67 * 0.5 is about 0.67, and the next about 0.44 later. From 1.9 seconds on
	// the wait stays at 0.05.
	if (sumTimeForConvert < std::max(0.05f, 1 - sumTimeForTouch * 0.5f))
		return;
	sumTimeForConvert = 0;
	Game::Current().input.EndTap(); // else a calm tap would convert twice
	const Outcome outcome = Convert(1);
	// A failure ends the hold, and the player has to press again.
	beginTouch = bool(outcome);
	// Running out of material is the usual end of a hold and passes without a message.
	if (!(outcome == eOutcome::NotEnoughMaterial))
		Util::TellOutcome(outcome);
}

// The better one leaves the place of the others.
Task<> ConvertItem::Fly() {
	constexpr float length = 0.3f, way = 158; // px
	moveIcon->SetActive(true);
	for (float time = 0; time < length; time += FrameTime()) {
		// Halfway, at 0.15 seconds, the share is 0.5 and the alpha 0.6. The icon stays opaque for
		// the first tenth of the way.
		const float share = time / length;
		moveIcon->layout.left = 16 + way * Curve::Ease().At(share);
		moveIcon->Invalidate();
		moveIcon->color.a = std::min(1.0f, 1.1f - share);
		co_await NextFrame();
	}
	moveIcon->SetActive(false);
}

void ConvertItem::OnClick_BaseItemPurchase() {
	Open::ItemShop(this, *item);
}

void ConvertItem::OnClick_UpperItemPurchase() {
	Open::ItemShop(this, Workbench::OfNextQuality(*item));
}

// -- the window

void ItemConvert::Made() {
	PlayerSignals::Current().itemAmountChanged.Connect(this, [this](const ItemAmountChange&) {
		// A closed window can skip this, because Show fills the rows again and Init counts them.
		if (Active())
			UpdateCount();
	});
}

void ItemConvert::Show() {
	// Without a material no row is framed and the list starts at the top.
	item.reset();
	ShowTab(eItemQuality::C);
}

void ItemConvert::Show(const ItemInfo& material) {
	item = material;
	// Grade S has no tab, as nothing lies above it, so its materials open the tab from A to S. The
	// list still scrolls to the material, but no row is framed, since the grades differ.
	ShowTab(std::min(material.itemQuality, eItemQuality::A));
}

void ItemConvert::ShowTab(eItemQuality quality) {
	constexpr const char* tabTexts[][2] = {{"C  ▶ {0}", "B 등급"}, {"B  ▶ {0}", "A 등급"}, {"A  ▶ {0}", "S 등급"}};
	for (size_t i = 0; i < tabs.size(); i++) {
		tabs[i]->Init(Format(tabTexts[i][0], Locale::Text(tabTexts[i][1])));
		tabs[i]->SetSelect(i == size_t(quality));
	}
	std::vector<eItemID> materials = {Essence, Metal, Fabric, Panel, Powder};
	// The stone is offered from C to B and from B to A, but not from A to S.
	if (quality < eItemQuality::A)
		materials.push_back(PromotionStone);
	convertItemList.Show(grid.Get(), materials, [&](ConvertItem& cell, eItemID id) {
		cell.Init(ItemInfo(id, quality), item && item->row->itemID == id && item->itemQuality == quality);
	});
	const auto focus = item ? std::ranges::find(materials, item->row->itemID) : materials.begin();
	// Metal is at index 1 and scrolls to row 1. A material that this tab does not list, such as
	// the stone at grade A, leads to the top.
	scrollView->ToRow(focus == materials.end() ? 0 : int(focus - materials.begin()));
}

void ItemConvert::UpdateCount() {
	for (size_t i = 0; i < convertItemList.size(); i++)
		convertItemList[i].UpdateCount();
}

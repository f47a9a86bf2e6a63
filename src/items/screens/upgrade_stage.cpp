/*
 * Shows an item beside its upgraded form and plays the step from one to the other. Show and
 * Celebrate both store the pair through Take. Show draws it at once, while Celebrate starts Fly,
 * which moves the old widget over to the new one and draws the pair on arrival. Until then the
 * widgets keep the pictures they had.
 */
#include "items/screens/upgrade_stage.h"

#include "data/qualities.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/stat_names.h"
#include "ui/ui_effects.h"

// A better grade has one stat more, another level more of them all.
static std::string GetGain(const ItemInfo& now, const ItemInfo& next) {
	// New stats are expected at the end of the list: if it grows from 2 to 3, index 2 is the one
	// gained.
	const size_t count = now.GetStatAddList().size();
	if (next.GetStatAddList().size() > count)
		return Format("[00FF00]+ {0}[-]", Util::GetStatName(next.GetStatAddList()[count].statType, next.row->itemID));
	const int64_t more = next.GetItemBattlePower() - now.GetItemBattlePower();
	return more > 0
	           ? Format(Locale::Text("전투력: {0}"), Format("[00FF00]+{0}[-]", ExtensionMethods::ToAbbFormat(more)))
	           : "";
}

void UpgradeStage::Take(ItemInfo& now, ItemInfo& next) {
	// A flight still under way would otherwise go on with the new pair.
	flying.Stop();
	shown = {std::move(now), std::move(next)};
	for (ItemInfo& item : shown)
		item.socketCount = 0; // the gem would hide much of it
}

void UpgradeStage::Show(ItemInfo now, ItemInfo next) {
	Take(now, next);
	ShowShown();
}

void UpgradeStage::ShowShown() {
	// Empty until the first flight, and before that nothing has moved the widget.
	if (place) {
		from->layout.left = place;
		from->Invalidate();
	}
	from->color.a = 1;
	to->GetNode()->SetScale(1);
	light->Show(shown.at(1).itemQuality);
	old->SetName(Util::GetQualityPicture("glow", shown[0].itemQuality));
	currentItem->SetItem(ItemInfo(shown[0]));
	nextItem->SetItem(ItemInfo(shown[1]));
	gain->SetText(GetGain(shown[0], shown[1]));
}

void UpgradeStage::Celebrate(ItemInfo now, ItemInfo next) {
	Take(now, next);
	flying = Fly();
}

void UpgradeStage::Hidden() {
	// A flight cut short would leave the old widget faded and out of place, so the end state is
	// drawn at once.
	if (!flying.Done()) {
		flying.Stop();
		ShowShown();
	}
}

Task<> UpgradeStage::Fly() {
	constexpr float flight = 0.2f, jump = 0.25f, height = 0.3f;
	// Taken once, before the first move. A flight started during another would otherwise take a
	// place on the way for the resting one.
	if (!place)
		place = from->layout.left;
	const float way = to->GetNode()->Position().x - from->GetNode()->Position().x;
	for (float time = 0; time < flight; time += FrameTime()) {
		const float share = Curve::Ease().At(time / flight);
		from->layout.left = *place + way * share;
		from->Invalidate();
		from->color.a = 1 - share * 0.8f;
		co_await NextFrame();
	}
	ShowShown();
	UIEffectManager::Instance().ShowEffect(*to, "RewardBurst");
	for (float time = 0; time < jump; time += FrameTime()) {
		// Starts at 1.3 times the size and settles to 1: a share of 0.5 gives 1.15.
		to->GetNode()->SetScale(1 + height * (1 - Curve::Out().At(time / jump)));
		co_await NextFrame();
	}
	to->GetNode()->SetScale(1);
}

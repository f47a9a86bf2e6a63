/*
 * Shows one hero with gear, talismans, stats and battle power. SetHero starts afresh, while
 * UpdateInfo redraws the same hero after a change and compares it with what is on screen: gear
 * that differs from its slot flies in, and a changed power counts from the old number to the new.
 * `isNew` and a `shownPower` of 0 hold these animations back when another hero comes in.
 */
#include "items/screens/character_info_item.h"

#include "data/job_names.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "items/screens/gear_pictures.h"
#include "items/stat_data.h"
#include "items/stat_names.h"
#include "ui/class_tool_tip.h"
#include "ui/doors/heroes.h"
#include "ui/tool_tip.h"

#include <cmath>

void CharacterInfoItem::Made() {
	for (const Ref<Item>& item : itemSlot) {
		item->showsGemLevel = false;
		// Without a listener, or on an empty slot, the tap makes the item explain itself.
		item->clicked.Connect(this, [this](Item& tapped) {
			if (!tapped.IsEmpty() && itemClicked.HasHandlers())
				itemClicked(*tapped.GetItem());
			else
				tapped.Explain();
		});
	}
	SetInvenMode(false);
}

void CharacterInfoItem::Hidden() {
	counting.Stop();
}

void CharacterInfoItem::SetHero(UserCharacterInfo& shown, eUserInfoType type) {
	// Compared before `hero` is overwritten. Setting the same hero again keeps the scroll position
	// and lets the power count on from its last value.
	const bool isOther = hero.Get() != &shown;
	hero = &shown;
	userInfoType = type;
	heroStage->Show(*hero);
	heroName->SetText(Format("{0}({1})", hero->GetHeroName(), Format(Locale::Text("{0} 성"), hero->grade)));
	stars->SetGrade(hero->grade);
	classSprite->Set("uiIcon", Util::GetJobIcon(hero->GetJob()));
	if (isOther) {
		shownPower = 0;
		stats->ToStart();
	}
	for (const Ref<Item>& item : itemSlot)
		item->SetEmpty();
	// The slots were just emptied, so all worn gear would look new and fly in; the flag prevents
	// that for this one update.
	isNew = true;
	UpdateInfo();
	isNew = false;
}

void CharacterInfoItem::SetInvenMode(bool showTalismans) {
	inventoryContainer->SetActive(!showTalismans);
	talismanContainer->SetActive(showTalismans);
}

void CharacterInfoItem::HideAll() {
	inventoryContainer->SetActive(false);
	talismanContainer->SetActive(false);
}

void CharacterInfoItem::UpdateInfo() {
	// An update may come before any hero has been set.
	if (!hero)
		return;
	ShowItems();
	for (size_t i = 0; i < statType.size(); i++) {
		const auto stat = eStatType(i);
		statType[i]->SetText(Util::GetStatName(stat, hero->GetJob()));
		statValue[i]->SetText(StatData::GetStatString(stat, *hero, eCharacterStatType::All, false, true));
	}
	ShowPower(hero->GetTotalBattlePower());
}

void CharacterInfoItem::ShowItems() {
	for (size_t i = 0; i < itemSlot.size(); i++) {
		const auto slot = eEquipSlotType(i);
		ItemInfo* const worn = hero->GetItem(slot);
		// Has to stand before SetItem, as it compares with the item still in the slot. Nothing
		// flies while the gear container is out of sight.
		if (worn && worn != itemSlot[i]->GetItem() && !isNew && inventoryContainer->Active())
			FlyIn(itemSlot[i]->GetNode()->Child(size_t(0)));
		if (worn)
			itemSlot[i]->SetItem(*worn);
		else
			itemSlot[i]->SetEmpty(Util::GetPictureOfSlot(slot, hero->GetJob()));
	}
	for (size_t i = 0; i < talismanSlots.size(); i++)
		talismanSlots[i]->Init(*hero, int32_t(i), changesTalismans);
}

Node* CharacterInfoItem::GetWorn(eEquipSlotType slot) const {
	return hero->GetItem(slot) ? itemSlot.at(size_t(slot))->GetNode() : nullptr;
}

// Up from the bag.
Task<> CharacterInfoItem::FlyIn(Ref<Node> gear) {
	constexpr float length = 0.25f, way = 330; // px
	gear->Get<Widget>()->depth = 1;
	for (float time = 0; time < length; time += FrameTime()) {
		// `left` is the share of the way still to go: at 1 the gear is 330 px below its place at
		// 1.5 times its size, at 0.5 it is 165 px below at 1.25.
		const float left = 1 - Curve::Out().At(time / length);
		gear->SetPosition({0, -way * left});
		gear->SetScale(1 + 0.5f * left);
		co_await NextFrame();
	}
	// Puts the gear exactly in place, as the last frame of the loop falls short of the end.
	gear->Get<Widget>()->depth = 0;
	gear->SetPosition({});
	gear->SetScale(1);
}

// Better gear lets it count up.
void CharacterInfoItem::ShowPower(int64_t power) {
	const int64_t before = std::exchange(shownPower, power);
	if (before == power) {
		// While a count still runs, it writes the text itself and ends on this same power.
		if (counting.Done()) // the language or the form of numbers may have changed
			battlePowerValue->SetText(ExtensionMethods::ToAbbFormat(power));
		return;
	}
	counting.Stop();
	// 0 means that no power was shown yet, so the number appears at once. A loss counts down, but
	// without the celebration.
	if (before != 0 && Active()) {
		if (power > before)
			heroStage->Celebrate();
		counting = CountPower(before, power);
	} else {
		battlePowerValue->SetText(ExtensionMethods::ToAbbFormat(power));
	}
}

Task<> CharacterInfoItem::CountPower(int64_t from, int64_t to) {
	constexpr float length = 0.5f;
	// Starts one frame in, so the number moves at once. From 1000 to 1500, a share of 0.4 shows
	// 1200.
	for (float time = FrameTime(); time < length; time += FrameTime()) {
		const double share = double(Curve::Out().At(time / length));
		battlePowerValue->SetText(ExtensionMethods::ToAbbFormat(from + int64_t(double(to - from) * share)));
		co_await NextFrame();
	}
	// Written from the whole number, so the end does not depend on the rounding of the shares.
	battlePowerValue->SetText(ExtensionMethods::ToAbbFormat(to));
}

void CharacterInfoItem::OnClick_ClassInfo() {
	Util::ShowClassInfoToolTip(classSprite->GetNode(), hero->GetJob());
}

void CharacterInfoItem::OnClick_AppliedEffectInfo() {
	Open::ShowApplyEffectForHero(nullptr, hero, userInfoType);
}

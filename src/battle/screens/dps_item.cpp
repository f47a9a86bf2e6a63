/*
 * Draws one hero's row in the damage list and moves it to its rank. UpdateInfo only sets the goal;
 * Step brings the row closer each frame, while PutInPlace jumps there. The frame around the
 * selected hero follows SelectedHero's signal and is checked again whenever the row is updated.
 */
#include "battle/screens/dps_item.h"

#include "engine/game.h"
#include "foundation/locale.h"
#include "heroes/selected_hero.h"
#include "ui/doors/heroes.h"
#include "ui/tool_tip.h"

#include <algorithm>
#include <cmath>

void DPSItem::Made() {
	SelectedHero::Current().changed.Connect(this, &DPSItem::ShowSelected);
}

void DPSItem::UpdateInfo(UserCharacterInfo& shown, eGameType mode, int32_t place, const DPSInfo* record) {
	GuildBattleDPSItem::UpdateInfo(shown, mode, place, record);
	physicsDamageAmount->SetText(record ? Share(record->physicsDamage, record->physicsDamageRatio) : "");
	magicDamageAmount->SetText(record ? Share(record->magicDamage, record->magicDamageRatio) : "");
	// First place lies at 0, third place two rows with their gaps below.
	goal = float(place - 1) * (height + gap);
	ShowSelected();
}

void DPSItem::ShowSelected() {
	selectFrame->SetActive(GetHero() && GetHero() == SelectedHero::Current().hero.Get());
}

// -- a row that overtakes another one glides there

static void MoveTo(Widget& row, float top) {
	row.layout.top = top;
	row.Invalidate();
}

void DPSItem::PutInPlace() {
	MoveTo(*Get<Widget>(), goal);
}

void DPSItem::Step() {
	GuildBattleDPSItem::Step();
	Widget& row = *Get<Widget>();
	// A row that has no top yet counts as being there already and does not glide.
	const float way = goal - row.layout.top.value_or(goal);
	// The rest of the way shrinks by exp(-10 * time), whatever the frame rate: of 100, about 37
	// are left after 0.1 seconds. Below 1 the row snaps to the goal, which ends the glide.
	if (way != 0)
		MoveTo(row, std::abs(way) < 1 ? goal : goal - way * std::exp(-FrameTime() * 10));
}

// -- touches

void DPSItem::OnClick_Item() {
	if (!GetHero())
		return;
	// Only an own hero becomes the selected one, but the information opens for any.
	if (GetHero()->IsMine())
		SelectedHero::Current().Select(GetHero());
	Open::ShowHeroInfo(nullptr, GetHero());
}

void DPSItem::OnClick_ToolTip1() {
	ToolTip::Instance().Show(physicsDamageAmount->GetNode(), Locale::Text("물리 데미지"));
}

void DPSItem::OnClick_ToolTip2() {
	ToolTip::Instance().Show(magicDamageAmount->GetNode(), Locale::Text("마법 데미지"));
}

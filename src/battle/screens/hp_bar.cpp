/*
 * Drives the pooled health bar over a unit, from Make, which takes it from the pool, to Remove,
 * which gives it back. UpdateHPBar sets the bars from the unit's health and shields and starts two
 * coroutines, one draining the lost part and one flashing the health. Place runs late in each
 * frame, decides whether the frame is seen and moves it over the unit. Both share
 * `sumTimeForHideHPBar`, which a change of health sets back and Place counts up.
 */
#include "battle/screens/hp_bar.h"

#include "battle/battle_sources.h"
#include "battle/bullet_info.h"
#include "battle/screens/battle_overlay.h"
#include "battle/unit.h"
#include "engine/curve.h"
#include "foundation/scene_helpers.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float wellRatio = 0.7f;
constexpr float wellTime = 2;
constexpr float frameWidth = 64, barWidth = 60;

} // namespace

UnitBar* HPBar2::Make(Unit& unit) {
	PoolingObjectInfo* const pooled = BattleOverlay::Take("HPBar2", *BattleOverlay::Instance().battleUI_UnitContainer);
	if (!pooled)
		return nullptr;
	HPBar2* const bar = pooled->go->Get<HPBar2>();
	bar->Init(*pooled, unit);
	return bar;
}

void HPBar2::Init(PoolingObjectInfo& pooled, Unit& shown) {
	poi = &pooled;
	unit = &shown;
	curHPBar->SetValue(1);
	for (const Ref<ProgressBar>& bar : {pShieldBar, mShieldBar, rightBlackBar})
		bar->SetValue(0);
	orgColor = Color::FromHex(unit->IsAlly() ? "03CE15" : "FFBD00");
	curHPBar->color = orgColor;
	frame->SetActive(false);
	ShowHPBar(!unit->IsMaxHp() || unit->HasShield(), false);
}

void HPBar2::Remove() {
	if (poi)
		poi->DoReturn();
	// Clearing both references makes a second Remove do nothing and lets the other methods return
	// early.
	poi = nullptr;
	unit = nullptr;
}

bool HPBar2::IsShow() const {
	return frame->GetNode()->ActiveSelf();
}

void HPBar2::Place() {
	if (!unit)
		return;
	if (unit->IsCompletedDead()) {
		ShowHPBar(false, false);
		return;
	}
	// Below 70 % the bar stays up. From there on it goes after 2 s, counted anew whenever
	// UpdateHPBar finds the health not full.
	if (unit->GetHPRatio() < wellRatio) {
		if (!IsShow())
			ShowHPBar(true, false);
	} else if (IsShow()) {
		if (sumTimeForHideHPBar < wellTime)
			sumTimeForHideHPBar += FrameTime();
		else
			ShowHPBar(false, false);
	}
	if (IsShow())
		GetNode()->SetWorldPosition(ExtensionMethods::ToUIPosFromWorldPos(Flat(unit->hpBarPos->WorldPosition())));
}

void HPBar2::SetForceShow(bool show) {
	if (!poi || !unit || unit->IsDead())
		return;
	Place();
	SetActive(show);
	ShowHPBar(true, false);
}

void HPBar2::ShowHPBar(bool show, bool forceShow) {
	if (!unit)
		return;
	if (unit->unitID == eUnitID::Goblin) {
		frame->SetActive(false);
		return;
	}
	// A raid boss can still have his bar hidden, but not shown.
	if (unit->IsGoldGoblin() || (show && unit->IsRaidBoss()))
		return;
	if (!show)
		sumTimeForHideHPBar = 0;
	else if (!forceShow && unit->IsMaxHp() && !unit->HasShield())
		return;
	frame->SetActive(show);
	unit->UpdateJustHeadEffectPos();
}

void HPBar2::UpdateHPBar(bool forceUpdate) {
	if (!unit || unit->IsRaidBoss())
		return;
	// Read before the bar is set below. In the middle of a drain this is the point it has reached:
	// after a blow from 1 to 0.6, with the drain at 0.8, a blow to 0.5 drains on from 0.8.
	const float previous = damagedBar->Value();
	const float goal = unit->GetHPRatio();
	if (goal != 1 || forceUpdate)
		sumTimeForHideHPBar = 0;
	curHPBar->SetValue(goal);
	if (goal >= 1)
		damagedBar->SetValue(1);

	// A shield is measured from the right end of the health, over which it lies.
	const BulletInfo* const physical = unit->GetShield(eEffectType::MysticalMelodyAllyShield);
	const BulletInfo* const magical = unit->GetShield(eEffectType::DissonanceAllyShield);
	const float missing = physical || magical ? 1 - goal : 0;
	const auto share = [&](const BulletInfo* shield) {
		// With 700 of 1000 health and a shield of 200 the bar reaches 0.5: 0.3 for the missing
		// health, and 0.2 over what is left. Two shields both start from the same end and are not
		// added up.
		return shield ? std::clamp(missing + float(shield->shieldAmount) / float(unit->maxHP), 0.0f, 1.0f) : 0;
	};
	rightBlackBar->SetValue(missing);
	pShieldBar->SetValue(share(physical));
	mShieldBar->SetValue(share(magical));

	if (!GetNode()->Active() || (goal >= previous && !forceUpdate))
		return;
	draining.Stop();
	draining = Drain(previous, goal);
	flashing.Stop();
	flashing = Flash();
}

Task<> HPBar2::Drain(float from, float to) {
	const float length = Util::IsSpeedBoosted() ? 0.3f : 0.6f;
	for (float time = 0; time < length;) {
		// Capped at the full length, so the last step lands exactly on `to` however long the frame
		// was.
		time = std::min(time + FrameTime(), length);
		damagedBar->SetValue(Lerp(from, to, Curve::Ease().At(time / length)));
		co_await NextFrame();
	}
}

Task<> HPBar2::Flash() {
	const float length = Util::IsSpeedBoosted() ? 0.2f : 0.3f;
	for (float time = 0; time < length;) {
		time = std::min(time + FrameTime(), length);
		curHPBar->color = Lerp(Color(), orgColor, std::clamp(Curve::Ease().At(time / length), 0.0f, 1.0f));
		co_await NextFrame();
	}
}

void HPBar2::SetScale(float scale) {
	// The 4 px around the bar do not scale: at 1.5 the frame is 4 + 90 = 94 px wide.
	frame->layout.width = frameWidth - barWidth + std::floor(barWidth * scale);
	frame->Invalidate();
}

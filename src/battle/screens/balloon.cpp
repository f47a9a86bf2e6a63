/*
 * Shows pooled speech balloons over units and takes them back when their time is up.
 * BalloonManager looks for a balloon that already belongs to the unit and gives it the new text,
 * or else takes one from the pool. From then on the balloon follows its unit and counts its own
 * time in FixedStep. Hiding runs through DoHide, whose signal takes the balloon off the manager's
 * list before the object returns to the pool.
 */
#include "battle/screens/balloon.h"

#include "battle/screens/battle_overlay.h"
#include "battle/unit.h"
#include "foundation/game_state.h"
#include "foundation/scene_helpers.h"

#include <algorithm>

void Balloon::Init(PoolingObjectInfo& pooled, std::string text, Unit* speaker, float duration) {
	poi = &pooled;
	unit = speaker;
	Show(std::move(text), duration);
}

void Balloon::Show(std::string text, float duration) {
	content->SetText(std::move(text));
	showTime = duration;
	sumTime = 0;
	UpdatePos();
}

// Over the head, but never beyond the sides of the screen.
void Balloon::UpdatePos() {
	// Positions count from the middle of the screen. A balloon 300 wide may move (720 - 300) / 2 -
	// 8 = 202 to either side, times the world scale. One too wide for the screen gets a room of 0
	// and stays in the middle.
	constexpr float screenWidth = 720, edge = 8;
	if (!unit)
		return;
	Vector2 place = ExtensionMethods::ToUIPosFromWorldPos(unit->GetHeadPos());
	const float room = std::max(0.0f, (screenWidth - Get<Widget>()->Width()) / 2 - edge) * GetNode()->WorldScale().x;
	place.x = std::clamp(place.x, -room, room);
	GetNode()->SetWorldPosition(place);
}

void Balloon::FixedStep() {
	if (GameState::Current().IsPause())
		return;
	// If the unit is gone, the balloon stays where it was and still runs out its time.
	UpdatePos();
	if (sumTime < showTime)
		sumTime += FrameTime();
	else
		DoHide();
}

void Balloon::DoHide() {
	// An empty poi means that the balloon is already hidden, so a second call does nothing.
	if (!poi)
		return;
	PoolingObjectInfo& pooled = *poi;
	// Both fields are emptied before the signal, so a listener that calls DoHide again ends at the
	// check above.
	poi = nullptr;
	unit = nullptr;
	hidden(*this);
	pooled.DoReturn();
}

// -- who speaks

Balloon* BalloonManager::Find(const Unit* unit) const {
	const auto found = std::ranges::find_if(
	    balloonList, [unit](const Ref<Balloon>& balloon) { return balloon && balloon->GetUnit() == unit; });
	return found == balloonList.end() ? nullptr : found->Get();
}

void BalloonManager::Show(std::string text, Unit* unit, float duration) {
	if (!unit)
		return;
	if (Balloon* const speaking = Find(unit)) {
		speaking->Show(std::move(text), duration);
		return;
	}
	PoolingObjectInfo* const pooled = BattleOverlay::Take("Balloon", *BattleOverlay::Instance().uiEffectContainer);
	if (!pooled)
		return;
	Balloon* const balloon = pooled->go->Get<Balloon>();
	balloon->hidden.Connect(this, &BalloonManager::OnHidden);
	balloonList.emplace_back(balloon);
	balloon->Init(*pooled, std::move(text), unit, duration);
}

void BalloonManager::OnHidden(Balloon& balloon) {
	std::erase(balloonList, &balloon);
}

void BalloonManager::DoDestroy(const Unit* unit) {
	if (Balloon* const balloon = Find(unit))
		balloon->DoHide();
}

void BalloonManager::Clear() {
	while (!balloonList.empty()) {
		const Ref<Balloon> balloon = balloonList.back();
		// Taken off the list first, so the loop also gets past entries whose balloon no longer
		// exists.
		balloonList.pop_back();
		if (balloon)
			balloon->DoHide();
	}
}

#include "battle/screens/balloon.h"

#include "battle/unit.h"
#include "foundation/game_state.h"
#include "foundation/scene_helpers.h"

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

void Balloon::UpdatePos() {
	if (unit)
		GetNode()->SetWorldPosition(ExtensionMethods::ToUIPosFromWorldPos(unit->GetHeadPos()));
}

void Balloon::FixedStep() {
	if (GameState::Current().IsPause())
		return;
	UpdatePos();
	if (sumTime < showTime)
		sumTime += FrameTime();
	else
		DoHide();
}

void Balloon::DoHide() {
	if (!poi)
		return;
	PoolingObjectInfo& pooled = *poi;
	poi = nullptr;
	unit = nullptr;
	hidden(*this);
	pooled.DoReturn();
}

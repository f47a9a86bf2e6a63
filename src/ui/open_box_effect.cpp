/*
 * Makes two particle effects once and replays one by type; a timer or any window that opens or
 * closes stops both.
 */
#include "ui/open_box_effect.h"

#include "engine/effects.h"
#include "engine/task.h"
#include "ui/message_box_manager.h"
#include "ui/ui_effects.h"

void OpenBoxEffect::Made() {
	// In the order of the enum, since `ShowEffect` uses the type as the index.
	for (const char* effect : {"OpenedChest", "OpenedCards"}) {
		effects.push_back(Effects::Current().Make(effect, GetNode()));
		effects.back()->GetNode()->SetScale(effectScale);
	}
	StopEffects();
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.opening.Connect(this, [this](eMessageBoxType) { StopEffects(); });
	windows.closed.Connect(this, [this](eMessageBoxType) { StopEffects(); });
}

void OpenBoxEffect::ShowEffect(eOpenBoxEffectType type) {
	effects.at(size_t(type))->Restart();
	// A timer left from an earlier burst would cut this one short: a second chest opened after 2 s
	// would shine for only 1 s.
	Cancel(this, &OpenBoxEffect::StopEffects);
	Call(this, type == eOpenBoxEffectType::Effect1 ? 3.0f : 5.0f, &OpenBoxEffect::StopEffects);
}

void OpenBoxEffect::StopEffects() {
	for (const Ref<Particles>& effect : effects)
		effect->Stop(true);
}

/*
 * Pops up a word over a burst of particles, and chooses sound and word for each kind of
 * celebration. ShowEffect hands the text to one TextEffect, whose task grows the word, holds it
 * and hides it. The same StopEffect serves a restart, the first hiding and the windows that open
 * or close.
 */
#include "ui/text_effect.h"

#include "engine/curve.h"
#include "engine/effects.h"
#include "foundation/locale.h"
#include "ui/message_box_manager.h"
#include "ui/sound_manager.h"
#include "ui/ui_effects.h"

// -- one word

void TextEffect::Made() {
	// The particles come before StopEffect, which uses them. As first child they lie behind the
	// word.
	textParticleSystem = Effects::Current().Make(effect, GetNode());
	textParticleSystem->GetNode()->SetScale(effectScale);
	textParticleSystem->GetNode()->SetSiblingIndex(0);
	StopEffect();
}

void TextEffect::StartEffect(std::string text) {
	StopEffect();
	ieEffect = Run(std::move(text));
}

Task<> TextEffect::Run(std::string text) {
	constexpr float growTime = 0.15f, stayTime = 0.3f;
	// The word is not touched before the next frame, so a StopEffect until then leaves nothing to
	// be seen.
	co_await NextFrame();
	textLabel->SetText(std::move(text));
	textLabel->GetNode()->SetScale(0);
	textLabel->SetActive(true);
	textParticleSystem->Restart();
	// Time is added before the word is drawn, so it never stands at scale 0 for a frame, and the
	// last step may pass growTime a little.
	for (float time = 0; time < growTime;) {
		time += FrameTime();
		const float share = Curve::Out().At(time / growTime);
		textLabel->GetNode()->SetScale({share, share, 1});
		textLabel->color.a = share;
		co_await NextFrame();
	}
	co_await Seconds(stayTime);
	// Hides just the word; the burst is left to run out.
	textLabel->SetActive(false);
}

void TextEffect::StopEffect() {
	ieEffect.Stop();
	textLabel->SetActive(false);
	textParticleSystem->Stop(true);
}

// -- the celebrations

void ParticleEffectManager::Made() {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.opening.Connect(this, [this](eMessageBoxType) { StopEffects(); });
	windows.closed.Connect(this, [this](eMessageBoxType) { StopEffects(); });
}

void ParticleEffectManager::ShowEffect(eParticleEffectType type, std::string text) {
	switch (type) {
	case eParticleEffectType::ReinforceEffect:
		SoundManager::Play("Fantasy_Game_UI_Fire_Confirm");
		break;
	case eParticleEffectType::PromoteEffect:
		SoundManager::Play("Fantasy_Game_Item_Crafting_Magic_Armor");
		text = text.empty() ? Locale::Text("승급!") : text;
		break;
	case eParticleEffectType::LevelUpEffect:
		SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
		text = text.empty() ? Locale::Text("레벨업!") : text;
		break;
	}
	// The enum's order is the order of the effects in the layout. A reinforcement without text
	// stays without a word.
	effects.at(size_t(type))->StartEffect(std::move(text));
}

void ParticleEffectManager::StopEffects() {
	effects.at(size_t(eParticleEffectType::LevelUpEffect))->StopEffect();
}

/*
 * Dresses the stage in the pictures of the hero's tier and swaps the bust when the portrait
 * changes.
 */
#include "ui/hero_stage.h"

#include "data/qualities.h"
#include "engine/tween.h"
#include "heroes/user_character_info.h"
#include "ui/ui_effects.h"

void HeroStage::Show(const UserCharacterInfo& hero) {
	stage->SetName(Util::GetQualityPicture("stage", hero.quality));
	rays->SetName(Util::GetQualityPicture("beams", hero.quality));
	glow->SetName(Util::GetQualityPicture("glow", hero.quality));
	// Checked after the lights are set: a new tier with the same portrait changes them without
	// repeating the step forward.
	if (bust->Name() == hero.GetPortrait())
		return;
	// He steps forward.
	bust->Set(hero.GetAtlas(), hero.GetPortrait());
	Tween::Run(*bust->GetNode(), Tween::What::Scale, {0.85f, 0.85f, 1}, {1, 1, 1}, 0.2f, Curve::Out());
}

void HeroStage::Celebrate() {
	UIEffectManager::Instance().ShowEffect(*bust);
}

#include "ui/hero_stage.h"

#include "data/qualities.h"
#include "engine/tween.h"
#include "heroes/user_character_info.h"
#include "ui/ui_effects.h"

void HeroStage::Show(const UserCharacterInfo& hero) {
	stage->SetName(Util::GetQualityPicture("stage", hero.quality));
	rays->SetName(Util::GetQualityPicture("beams", hero.quality));
	glow->SetName(Util::GetQualityPicture("glow", hero.quality));
	if (bust->Name() == hero.GetPortrait())
		return;
	// He steps forward.
	bust->Set(hero.GetAtlas(), hero.GetPortrait());
	Tween& step = *bust->GetNode()->GetOrAdd<Tween>();
	step.what = Tween::What::Scale;
	step.from = {0.85f, 0.85f, 1};
	step.to = {1, 1, 1};
	step.seconds = 0.2f;
	step.curve = Curve::Out();
	step.Play();
}

void HeroStage::Celebrate() {
	UIEffectManager::Instance().ShowEffect(*bust);
}

/*
 * Draws a portrait with its tier and job. Both public Show methods gather their values for the
 * private one, which also keeps the job for the tooltip.
 */
#include "ui/hero_face.h"

#include "data/job_names.h"
#include "data/qualities.h"
#include "foundation/amount_text.h"
#include "heroes/card_info.h"
#include "heroes/user_character_info.h"
#include "ui/class_tool_tip.h"
#include "ui/icons.h"

void HeroFace::Show(const UserCharacterInfo& hero) {
	Show(hero.quality, hero.GetJob(), hero.GetAtlas(), hero.GetPortrait());
}

void HeroFace::Show(const iCardInfo& card) {
	const UserCharacterInfo* const hero = card.GetHero();
	// A card without a hero passes Max, which hides the class button.
	Show(card.GetQuality(), hero ? hero->GetJob() : eUnitJob::Max, card.GetAtlas(), card.GetPortrait());
}

void HeroFace::Show(eCardQuality tier, eUnitJob newJob, std::string atlas, std::string portrait) {
	job = newJob;
	Util::SetQualityFrame(*frameBorder, tier);
	// Relies on the order of eCardQuality: tiers that compare below E have no shine.
	shine->SetActive(tier >= eCardQuality::E);
	shine->SetName(Util::GetQualityPicture("beams", tier));
	itemIcon->Set(std::move(atlas), std::move(portrait));
	classButton->SetActive(job != eUnitJob::Max);
	classIcon->Set("uiIcon", Util::GetJobIcon(job));
}

void HeroFace::OnClick_Class() {
	Util::ShowClassInfoToolTip(classIcon->GetNode(), job);
}

void Util::ShowLevels(const UserCharacterInfo& hero, Label& level, Label& reinforce) {
	level.SetText("Lv." + std::to_string(hero.silverLevel));
	// The empty text also clears what a reused cell showed before.
	reinforce.SetText(hero.reinforceLevel > 0 ? '+' + ExtensionMethods::ToAbbFormat(hero.reinforceLevel) : "");
}

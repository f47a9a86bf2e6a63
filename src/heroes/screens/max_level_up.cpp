/*
 * Drives the two windows that raise a hero's silver or reinforce cap. All logic sits in
 * MaxLevelUp, and the constructors of the derived classes merely point `cap` at one of two
 * constant tables of texts and member pointers. Show keeps the hero and dresses the window, then
 * UpdateInfo reads price and holdings through the table. OnClick_LevelUp buys through it and
 * confirms the window on success. Static objects register the windows along with sample heroes.
 */
#include "heroes/screens/max_level_up.h"

#include "data/my_player.h"
#include "data/outcome.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "heroes/card_data.h"
#include "heroes/user_character_data.h"
#include "ui/doors/heroes.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/text_effect.h"
#include "ui/toast.h"

// What the two caps have of their own.
struct LevelCap {
	// The texts are stored untranslated and go through Locale::Text when they are shown, so a
	// constant table works in any language.
	const char* name;
	const char* reached;
	const char* help;
	char light; // the letter of its colour
	// Takes the number of steps beyond the present cap: UpdateInfo passes 0 for the cap as it
	// stands and 1 for the cap after the purchase.
	int32_t (UserCharacterInfo::*limit)(int32_t moreSteps) const;
	eCardQuality (UserCharacterInfo::*cardTier)() const;
	int32_t (UserCharacterInfo::*cardsNeeded)() const;
	int32_t (UserCharacterInfo::*cardsHeld)() const;
	int64_t (UserCharacterInfo::*gold)() const;
	// The only entry that may change the hero, the other member pointers are const.
	Outcome (UserCharacterInfo::*buy)();
};

namespace {

constexpr LevelCap silverCap = {
    "최대 실버 레벨",
    "현재 최대 실버 레벨에 도달 했습니다.",
    "레벨업 시 영웅의 실버 레벨의 최대 레벨이 영구적으로 업그레이드 됩니다.",
    'a',
    &UserCharacterInfo::GetLimitSilverMaxLevel,
    &UserCharacterInfo::GetNeedCardQualityForMaxSilverLevelUp,
    &UserCharacterInfo::GetNeedCardCountForUpgradeSilverMaxLevel,
    &UserCharacterInfo::GetHaveCardCountForMaxSilverLevelUp,
    &UserCharacterInfo::GetNeedGoldAmountForMaxSilverLevelUp,
    &UserCharacterInfo::BuySilverMaxLevel,
};
constexpr LevelCap reinforceCap = {
    "최대 강화 레벨",
    "현재 최대 강화 레벨에 도달 했습니다.",
    "레벨업 시 영웅의 강화 레벨의 최대 레벨이 영구적으로 업그레이드 됩니다.",
    's',
    &UserCharacterInfo::GetLimitReinforceMaxLevel,
    &UserCharacterInfo::GetNeedCardQualityForMaxReinforceLevelUp,
    &UserCharacterInfo::GetNeedCardCountForUpgradeReinforceMaxLevel,
    &UserCharacterInfo::GetHaveCardCountForMaxReinforceLevelUp,
    &UserCharacterInfo::GetNeedGoldAmountForMaxReinforceLevelUp,
    &UserCharacterInfo::BuyReinforceMaxLevel,
};

Ref<UserCharacterInfo> SampleHero() {
	const UserData& player = MyPlayer();
	// This writes into the player's own data, so calling it alters his cards and his hero.
	player.Get<HeroCardData>().GetCard(int32_t(eUnitID::NewTanker1))->SetCount(101);
	UserCharacterInfo* const hero = player.Get<UserCharacterData>().GetHero(eUnitID::NewTanker4);
	// Sets both caps, so that one sample serves both windows.
	hero->silverMaxLevel = hero->reinforceMaxLevel = 4;
	return hero;
}

const auto silverWindow =
    WindowOf<MaxSilverLevelUp>(Open::MaxSilverLevelUp).Sample([] { Open::MaxSilverLevelUp(nullptr, SampleHero()); });
const auto reinforceWindow = WindowOf<MaxReinforceLevelUp>(Open::MaxReinforceLevelUp).Sample([] {
	Open::MaxReinforceLevelUp(nullptr, SampleHero());
});

// The next step would take cards that nobody has.
const bool highest = Motifs::Add("MaxSilverLevelUpReached", [](int) {
	const Ref<UserCharacterInfo> hero = SampleHero();
	hero->silverMaxLevel = 80;
	Open::MaxSilverLevelUp(nullptr, hero);
});

// Green for what is there, red for what is short.
std::string Marked(bool enough, const std::string& text) {
	// The colour ends at [-], so what follows keeps the colour of the label. In "3/5" only the 3
	// is marked.
	return Format("[{0}]{1}[-]", enough ? "A4F07A" : "FF8A70", text);
}

} // namespace

MaxSilverLevelUp::MaxSilverLevelUp() {
	// Has to be set before Show, which reads `cap` without a check.
	cap = &silverCap;
}

MaxReinforceLevelUp::MaxReinforceLevelUp() {
	cap = &reinforceCap;
}

void MaxLevelUp::Made() {
	// The lambda captures the window, not the hero, who is not known yet. A tap opens whoever is
	// shown at that moment.
	cardItem->clicked.Connect(this, [this](CardItem&) { Open::ShowHeroInfo(this, hero); });
}

void MaxLevelUp::Show(Ref<UserCharacterInfo> shown) {
	hero = shown;
	// The letter completes the sprite names: 'a' gives stage_a, beams_a and glow_a.
	stage->SetName(std::string("stage_") + cap->light);
	rays->SetName(std::string("beams_") + cap->light);
	glow->SetName(std::string("glow_") + cap->light);
	portrait->Set(hero->GetAtlas(), hero->GetPortrait());
	levelUpInfoTitle->SetText(Locale::Text(cap->name));
	maxInfoLabel->SetText(Format("{0}\n{1}", Locale::Text(cap->reached),
	                             Locale::Text("차후 업데이트 버전에서 업그레이드 할 수 있도록 준비하겠습니다.")));
	UpdateInfo();
}

void MaxLevelUp::UpdateInfo() {
	const UserCharacterInfo& shown = *hero;
	UserCharacterData& heroes = shown.userData->Get<UserCharacterData>();
	// Null when the job has no hero of the tier that the next step asks for. That is how the last
	// cap is recognised, and the parts for a next level, the button and its label all depend on
	// it.
	const UserCharacterInfo* const needed = heroes.GetHero(shown.unitJob, (shown.*cap->cardTier)());
	maxInfoContainer->SetActive(!needed);
	for (const Ref<Node>& part : ofNextLevel)
		part->SetActive(needed);
	levelUpButton->SetInteractable(needed);
	buttonLabel->SetText(needed ? Locale::Text("레벨업") : "MAX");
	// Without one to spend, the best card of the job stands there.
	const UserCharacterInfo& onCard = needed ? *needed : *heroes.GetHero(shown.unitJob, eCardQuality::L);
	cardItem->Init(*shown.userData->Get<HeroCardData>().GetCard(int32_t(onCard.unitID)));
	cardItem->SetHidePromoteContainer();
	cardItem->SetHideCountContainer();

	levelUpInfoValue->SetText(Format(Locale::Text("{0} 레벨"), (shown.*cap->limit)(0)));
	nextValue->SetText(Format(Locale::Text("{0} 레벨"), (shown.*cap->limit)(1)));
	// Holding exactly the number needed is enough, so 5 of 5 is marked as there.
	const int32_t held = (shown.*cap->cardsHeld)(), cards = (shown.*cap->cardsNeeded)();
	needCardCountLabel->SetText(Format("{0}/{1}", Marked(held >= cards, std::to_string(held)), cards));
	const int64_t gold = (shown.*cap->gold)();
	needGoldAmountLabel->SetText(
	    Marked(shown.userData->IsEnoughAsset(eAssetType::Gold, gold), ExtensionMethods::ToAbbFormat(gold)));
}

void MaxLevelUp::OnClick_LevelUp() {
	// A failed purchase is told to the player and leaves the window open with the hero as he was
	// shown. Effect and confirmation follow only a success.
	if (!Util::TellOutcome((*hero.*cap->buy)()))
		return;
	ParticleEffectManager::Instance().ShowEffect(eParticleEffectType::LevelUpEffect);
	OnClick_Confirm();
}

void MaxLevelUp::OnClick_Help() {
	Toast::Instance().Show(eToastType::CenterMessage, Util::GetNonBreakSpecialChar("*") + Locale::Text(cap->help));
}

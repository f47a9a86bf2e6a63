/*
 * Compares a hero with a fresh copy of the same unit and sells the step from one to the other.
 * Show must run first, as the buy handler uses the hero it stores.
 */
#include "heroes/screens/hero_max_stat.h"

#include "data/my_player.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/numbers.h"
#include "heroes/user_character_data.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/heroes.h"
#include "ui/outcomes.h"

static const auto window = WindowOf<HeroMaxStat>(Open::HeroMaxStat).Sample([] {
	Open::HeroMaxStat(nullptr, Mine<UserCharacterData>().GetHero(eUnitID::NewTanker3));
});

void HeroMaxStat::Show(Ref<UserCharacterInfo> shown) {
	hero = shown;
	heroMax = std::make_unique<UserCharacterInfo>(hero->unitID);
	// Grade and both levels are copied before the graphs are drawn, so that the two differ by the
	// basic stats alone.
	heroMax->grade = hero->grade;
	heroMax->silverLevel = hero->silverLevel;
	heroMax->reinforceLevel = hero->reinforceLevel;
	statCurrent->ShowHero(*hero);
	statMax->ShowHero(*heroMax);
	info->SetText(Util::GetNonBreakSpecialChar("*") +
	              Locale::Text("영웅 기본 스텟 최대화는 2000 보석 영웅과 같이 기본 스텟을 최대화합니다."));
	needAmountLabel->SetText(Util::GetNumberFormat(UserCharacterInfo::GetAmountForMaxStat()));
	buttonMax->SetInteractable(!hero->HasMaxStat());
}

void HeroMaxStat::OnClick_Max() {
	// The window is confirmed only after a purchase that succeeded; otherwise it stays open.
	if (Util::TellOutcome(hero->BuyMaxStat()))
		OnClick_Confirm();
}

void HeroMaxStat::OnClick_Help() {
	Open::SimpleOK(this, Format("[b]{0}[/b]\n{1}", Locale::Text("영웅 기본 스텟 최대화"),
	                            Locale::Text("영웅 기본 스텟 최대화를하면 2000 보석 영웅과 똑같은 기본 능력치를 "
	                                         "갖게되며, 기본 능력치가 높을수록 영웅의 총 능력치가 크게 향상됩니다.")));
}

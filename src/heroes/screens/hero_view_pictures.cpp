/*
 * Registers motifs that show the hero info window on one of three tabs, and one that lays out a
 * hero's skills on a board.
 */
#include "data/my_player.h"
#include "heroes/screens/hero_info_ui.h"
#include "heroes/screens/user_hero_skill_item.h"
#include "heroes/user_character_data.h"
#include "ui/cell_board.h"
#include "ui/default_ui_manager.h"
#include "ui/motifs.h"

namespace {

void ShowHeroView(int tab) {
	UserCharacterData& heroes = Mine<UserCharacterData>();
	DefaultUIManager::Instance().SetShowDefaultUI(false, false);
	UserCharacterInfo& hero = *heroes.GetAllocatedCharacterList(-1).at(0);
	// Lifts the cap to fit the hero's level and leaves a higher cap alone. Level 120, for example,
	// needs at least 120 / 50 + 1 = 3.
	hero.reinforceMaxLevel = std::max(hero.reinforceMaxLevel, hero.reinforceLevel / 50 + 1);
	HeroInfoUI::Instance().Show(&hero, true);
	HeroInfoUI::Instance().tabControl->SetActiveTab(tab, true, true);
}

void ShowSkills(int) {
	CellBoard& board = CellBoard::Instance();
	// The skills are read from the board's own player, not from MyPlayer().
	UserData& player = board.Show(320, 84);
	for (SkillData* const skill :
	     player.Get<UserCharacterData>().GetHero(eUnitID::NewTanker1)->GetDisplaySkillList(true))
		board.Add<UserHeroSkillItem>("UserHeroSkillItem").Init(*skill);
}

// The last argument reaches ShowHeroView as the index of the tab.
static const bool skillTab = Motifs::Add("HeroInfoUI", &ShowHeroView, 0);
static const bool reinforceTab = Motifs::Add("HeroInfoUIReinforce", &ShowHeroView, 1);
static const bool abilityTab = Motifs::Add("HeroInfoUIAbility", &ShowHeroView, 2);
static const bool skills = Motifs::Add("UserHeroSkillItem", &ShowSkills);

} // namespace

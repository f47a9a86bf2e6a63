/*
 * Fills the summary of one hero. Show also keeps the hero, because OnClick_JobInfo reads his job
 * later for the tool tip, so Show has to run before the job icon can be tapped.
 */
#include "heroes/screens/hero_summary.h"

#include "data/job_names.h"
#include "foundation/format.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_info.h"
#include "ui/class_tool_tip.h"

void HeroSummary::Show(UserCharacterInfo& shown) {
	hero = &shown;
	heroStage->Show(shown);
	jobIcon->Set("uiIcon", Util::GetJobIcon(hero->GetJob()));
	heroName->SetText(Format("{0} - {1}", hero->GetHeroName(), Util::GetJobName(hero->GetJob())));
	jobGear->Show(hero->GetJob());
	skillList.Show(skillListGrid.Get(), hero->GetDisplaySkillList(true),
	               [](SkillItem& cell, SkillData* skill) { cell.Init(*skill); });
}

void HeroSummary::OnClick_JobInfo() {
	Util::ShowClassInfoToolTip(jobIcon->GetNode(), hero->GetJob());
}

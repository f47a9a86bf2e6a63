#pragma once

#include "heroes/screens/job_gear.h"
#include "heroes/screens/skill_item.h"
#include "ui/cell_list.h"
#include "ui/hero_stage.h"

// A hero at a glance: large in the light of his tier, with name, job, what he can wear, and all skills of the job.
// Layouts use it as "parts/HeroSummary".
class HeroSummary : public Component {
public:
	void Show(UserCharacterInfo& shown);
	void OnClick_JobInfo();

private:
	Ref<HeroStage> heroStage;
	Ref<Sprite> jobIcon;
	Ref<Label> heroName;
	Ref<JobGear> jobGear;
	Ref<Node> skillListGrid;
	BIND(HeroSummary, heroStage, jobIcon, heroName, jobGear, skillListGrid)
	HANDLERS(HeroSummary, OnClick_JobInfo)

	CellList<SkillItem> skillList{"SkillItem"};
	Ref<UserCharacterInfo> hero;
};

/*
 * Shows one job, or all of them, as a tab with icon and name, whose frame picture tells whether it
 * is selected.
 */
#include "heroes/screens/hero_job_button_item.h"

#include "data/job_names.h"
#include "foundation/locale.h"

void HeroJobButtonItem::Init(eUnitJob job) {
	unitJob = job;
	const bool all = job == eUnitJob::Max;
	icon->Set("uiIcon", all ? "icon_skill_auto1" : Util::GetJobIcon(job));
	jobName->SetText(all ? Locale::Text("전체") : Util::GetJobName(job));
	SetSelect(false);
}

void HeroJobButtonItem::SetSelect(bool select) {
	selected = select;
	frame->SetName(selected ? "tab_on" : "tab_off");
}

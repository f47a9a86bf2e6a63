/*
 * Looks up the name and the description of a job and hands both to the shared tooltip.
 */
#include "ui/class_tool_tip.h"

#include "data/job_names.h"
#include "ui/tool_tip.h"

void Util::ShowClassInfoToolTip(Node* badge, eUnitJob job) {
	ToolTip::Instance().ShowWindowToolTip(badge, GetJobName(job), GetClassInfo(job));
}

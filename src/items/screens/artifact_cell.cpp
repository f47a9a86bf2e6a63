/*
 * Fills artifact cells from a UserArtifactInfo and its row. The cabinet cell keeps the artifact
 * and one flag, so UpdateInfo can redraw it later without arguments; SetArtifact or SetKind has to
 * come before UpdateInfo or a tap, as both read the kept artifact. The plainer ArtifactPlace draws
 * once and keeps its artifact for the tooltip.
 */
#include "items/screens/artifact_cell.h"

#include "data/job_names.h"
#include "data/my_player.h"
#include "data/qualities.h"
#include "foundation/amount_text.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

// Nothing for what works on every hero.
static std::string GetJobPicture(const ArtifactRow& row) {
	// Max counts as no job, just like an empty needJob, which is tested before it is read.
	const bool ofJob = Util::IsRandomClassItem(row.abilityType) && row.needJob && *row.needJob != eUnitJob::Max;
	return ofJob ? Util::GetJobIcon(*row.needJob) : std::string();
}

// -- in the cabinet

void ArtifactBookRowGridItem::SetArtifact(UserArtifactInfo& shown) {
	artifactInfo = &shown;
	isKind = false;
	UpdateInfo();
}

void ArtifactBookRowGridItem::SetKind(UserArtifactInfo& shown) {
	artifactInfo = &shown;
	// Only an exploration artifact can stand for its whole ability; another is still shown as
	// itself, with level, stars and count.
	isKind = shown.row->IsExploration();
	UpdateInfo();
}

void ArtifactBookRowGridItem::UpdateInfo() {
	const ArtifactRow& row = *artifactInfo->row;
	// A kind is looked up by ability alone, whichever artifact was passed to SetKind.
	const bool owned =
	    isKind ? Mine<UserArtifactData>().HasExplorationArtifact(row.abilityType) : artifactInfo->IsPurchased();
	const bool placed =
	    isKind ? Mine<UserArtifactData>().IsExplorationArtifactAllocated(row.abilityType) : artifactInfo->IsAllocated();
	frameBorder->frame = owned ? "nicheLit" : "niche";
	shine->SetActive(owned);
	itemIcon->Set(std::string(row.atlas), std::string(row.icon));
	itemIcon->color = Color::FromHex(owned ? "FFFFFF" : "404040");
	lockContainer->SetActive(!owned);
	allocatedContainer->SetActive(placed);
	levelPlate->SetActive(owned && !isKind);
	levelLabel->SetText(artifactInfo->GetLevelString());
	const std::string job = isKind ? std::string() : GetJobPicture(row);
	classButton->SetActive(!job.empty());
	classIcon->SetName(job);
	stars->SetArtifact(isKind ? 0 : row.GetStarCount());
	// Zero leaves the label empty instead of showing x0, and a kind is always counted as zero.
	const int64_t count = isKind ? 0 : artifactInfo->GetCount();
	countLabel->SetText(count > 0 ? 'x' + ExtensionMethods::ToAbbFormat(count) : std::string());
}

void ArtifactBookRowGridItem::OnClick_Item() {
	if (!clicked.HasHandlers())
		ToolTip::Instance().Show(itemIcon->GetNode(), artifactInfo->GetTooltip());
	else
		clicked(*this);
}

void ArtifactBookRowGridItem::OnClick_Class() {
	// needJob is read untested, because UpdateInfo shows this button only when GetJobPicture found
	// a job.
	ToolTip::Instance().Show(classIcon->GetNode(), Util::GetArtifactJobInfo(*artifactInfo->row->needJob));
}

// -- elsewhere

void ArtifactPlace::SetArtifact(const UserArtifactInfo& artifact) {
	shown = &artifact;
	const ArtifactRow& row = *artifact.row;
	ground->SetName(Util::GetItemGround(row.itemQuality));
	itemIcon->Set(std::string(row.atlas), std::string(row.icon));
	classIcon->SetName(GetJobPicture(row));
	stars->SetArtifact(row.GetStarCount());
}

void ArtifactPlace::OnClick_Item() {
	ToolTip::Instance().Show(itemIcon->GetNode(), shown->GetTooltip());
}

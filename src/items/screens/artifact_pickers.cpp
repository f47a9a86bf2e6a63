/*
 * Two windows that open for one artifact, and a small cell for profiles. The reset window shows
 * what comes back, asks where needed and then resets through ArtifactBench. The picker lists the
 * artifacts that GetArtifactList gives for the base one; a chosen cell signals Choose, which looks
 * up the open detail window and sets the target there.
 */
#include "items/screens/artifact_pickers.h"

#include "data/my_player.h"
#include "data/qualities.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "items/artifact_bench.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "items/screens/artifact_detail.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/window_entry.h"

// Shared by both samples; the list needs at least two entries.
static Ref<UserArtifactInfo> GetSample() {
	return Mine<UserArtifactData>()
	    .GetExplorationArtifactList(eArtifactAbilityType::TigerBadge, eUnitJob::Archer)
	    .at(1);
}

static const auto reset = WindowOf<ArtifactBookDetailInfoReset>(Open::ArtifactBookDetailInfoReset).Sample([] {
	Open::ArtifactBookDetailInfoReset(nullptr, GetSample());
});
static const auto picker = WindowOf<SelectArtifactItem>(Open::SelectArtifactItem).Sample([] {
	Open::SelectArtifactItem(nullptr, GetSample());
});

// The test for today's question and the question itself must use the same key, or the player's
// choice would not be found again.
static constexpr const char* question = "ArtifactBookDetailInfoReset";

// -- the reset

void ArtifactBookDetailInfoResetMaterialItem::Init(const ItemCost& material) {
	itemInfo = material.kind;
	icon->Set(Util::GetAtlas(*itemInfo), Util::GetSprite(*itemInfo));
	frameBorder->SetName(Util::GetItemGround(itemInfo->itemQuality));
	amountLabel->SetText('x' + ExtensionMethods::ToNumberFormat(material.count));
}

void ArtifactBookDetailInfoResetMaterialItem::OnClick_Item() {
	ToolTip::Instance().Show(icon->GetNode(), Util::GetItemToolTip(*itemInfo));
}

void ArtifactBookDetailInfoReset::Show(Ref<UserArtifactInfo> artifact) {
	artifactInfo = artifact;
	// The no-break space keeps the star on one line with the first word.
	info->SetText("*\u00A0" +
	              Locale::Text("유물을 리셋하면 1레벨로 초기화되고 레벨업에 투자된 재료의 80%인 다음 재료들을 "
	                           "반환 받습니다."));
	// Shown for exploration artifacts alone; the copies and their amount are filled in either way.
	returned->SetActive(artifact->row->IsExploration());
	copies->SetArtifact(*artifact);
	copiesAmount->SetText('x' + ExtensionMethods::ToNumberFormat(artifact->GetArtifactReturnAmountForReset()));
	materialItems.Show(grid.Get(), ArtifactBench::GetMaterials(*artifact),
	                   [&](ArtifactBookDetailInfoResetMaterialItem& cell, const ItemCost& material) {
		                   // Only the kind is taken from GetMaterials. Its count is what a level
		                   // costs, so it is replaced by the amount returned, which is the same
		                   // for each kind.
		                   cell.Init({material.kind, artifact->GetMaterialReturnAmountForReset()});
	                   });
}

void ArtifactBookDetailInfoReset::OnClick_Reset() {
	// Artifacts that are not from exploration are reset without a question, and so are the others
	// once the player needs no more asking today.
	if (!artifactInfo->row->IsExploration() || !Util::GetNeedToShowTodayConfirm(question))
		return DoResetItem();
	Open::SimpleConfirmToday(
	    this, Format(Locale::Text("유물({0}) 레벨을 정말로 초기화 할까요?"), artifactInfo->GetFullName(true)),
	    Locale::Text("리셋"), question);
}

void ArtifactBookDetailInfoReset::OnResult(eMessageBoxType, eMessageBoxResult result, Node*) {
	// The type needn't be tested, as the question above is the only box opened with this window as
	// its caller.
	if (result == eMessageBoxResult::Confirm)
		DoResetItem();
}

void ArtifactBookDetailInfoReset::DoResetItem() {
	// After a failure the window stays as it is; the message about the mail is for success only.
	if (!Util::TellOutcome(ArtifactBench::Reset(MyPlayer(), *artifactInfo), eToastType::CenterMessage))
		return;
	OnClick_Confirm();
	Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::SentItemToMail);
}

// -- the job that gets a copy

void SelectArtifactItemItem::Init(UserArtifactInfo& shown) {
	artifact = &shown;
	item->SetArtifact(shown);
}

void SelectArtifactItem::Show(Ref<UserArtifactInfo> baseItem) {
	itemList.Show(grid.Get(), Mine<UserArtifactData>().GetArtifactList(*baseItem),
	              [this](SelectArtifactItemItem& cell, UserArtifactInfo* target) {
		              // Drops earlier listeners before connecting. On a cell that is used again, a
		              // second connection would make one tap call Choose twice.
		              cell.Forget();
		              cell.Init(*target);
		              cell.chosen.Connect(this, &SelectArtifactItem::Choose);
	              });
	scrollView->ToStart();
}

void SelectArtifactItem::Choose(UserArtifactInfo& target) {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	// The detail window may be gone or never have been open, as with the sample; then the choice
	// has no effect and the picker just confirms.
	if (Node* const detail = windows.GetPopupObject(eMessageBoxType::ArtifactBookDetailInfo))
		detail->Get<ArtifactBookDetailInfo>()->SetSynsisTargetItem(&target);
	OnClick_Confirm();
}

// -- in a profile

void UserArtifactItem::Init(const UserArtifactInfo& artifact) {
	item->SetArtifact(artifact);
	// The text is taken once, so a later change of level needs another Init.
	level->SetText(artifact.GetLevelString());
}

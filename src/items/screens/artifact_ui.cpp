/*
 * Runs the page with the slots of placed artifacts. The player's data says which artifacts are
 * placed, while the page remembers in `places` where each one stands, and UpdateItems brings the
 * two together whenever artifacts change. A tap on an empty slot notes its index in `slotToEquip`
 * and opens the book; the next newly placed artifact goes there, and the wish is then forgotten.
 * The mark for news is kept outside the page, because tickets can arrive before the page exists.
 */
#include "items/screens/artifact_ui.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/job_names.h"
#include "data/my_player.h"
#include "data/qualities.h"
#include "data/sample_player.h"
#include "data/signals.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/panel.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/artifact_bench.h"
#include "items/item_rewards.h"
#include "ui/asset_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <utility>

namespace {

// The page is offered as a function, so registering it at program start does not call Instance()
// yet.
const bool offered = MainMenu::Offer(eMainManu::Artifact, []() -> iMenu& { return ArtifactUI::Instance(); });

constexpr int32_t firstStageOfMap = 20;

// News of the adventure, also while the page is not made yet.
struct AdventureNews {
	bool waiting = false;
	static AdventureNews& Current() { return Game::Current().Slot<AdventureNews>(); }
};

// What the player of the pictures has found and placed.
const bool sample = SamplePlayer::Add("Artifacts", [](UserData& player) {
	UserArtifactData& artifacts = player.Get<UserArtifactData>();
	// `level` is a goal: the climb ends sooner when CanLevelUp says no.
	const auto give = [](UserArtifactInfo& artifact, int64_t copies, int32_t level) {
		artifact.DoPurchase();
		artifact.DoIncreaseCount(copies);
		while (artifact.GetLevel() < level && artifact.CanLevelUp())
			artifact.IncreaseLevel();
	};
	int32_t level = 42;
	// The goals fall by two: 40 for the first artifact, 38 for the second, down to 2 for the
	// twentieth. Then `level` is 2 and the rest get nothing here.
	for (UserArtifactInfo* const artifact : artifacts.GetAllArtifactList())
		if (level > 3)
			give(*artifact, artifact->row->IsExploration() ? 17 : 0, level -= 2);
	for (const eArtifactAbilityType ability : {eArtifactAbilityType::TigerBadge, eArtifactAbilityType::DragonScale})
		for (UserArtifactInfo* const artifact : artifacts.GetExplorationArtifactList(ability, eUnitJob::Archer))
			give(*artifact, 8, 12);
	artifacts.SetAllocated(artifacts.artifactList[0]);
	artifacts.SetAllocated(artifacts.artifactList[2]);
	for (const eArtifactAbilityType ability : {eArtifactAbilityType::TigerBadge, eArtifactAbilityType::DragonScale})
		artifacts.SetAllocated(*artifacts.GetExplorationArtifactList(ability, eUnitJob::Archer).back());
});

} // namespace

// -- a slot

void ArtifactItem::SetItem(UserArtifactInfo* newArtifact) {
	// Has to be worked out before `artifact` is overwritten, or the comparison would find no
	// difference and nothing would drop in.
	const bool isNew = newArtifact && newArtifact != artifact.Get();
	artifact = newArtifact;
	const bool filled = newArtifact != nullptr;
	nicheLit->SetActive(filled);
	frameBorder->SetActive(filled);
	icon->SetActive(filled);
	contentObject->SetActive(filled);
	buttonObject->SetActive(filled);
	plusObject->SetActive(!filled);
	info->SetActive(!filled);
	// Off for whatever is shown, and on again below if it applies, so that a slot that changes its
	// artifact does not keep the button of the last one.
	classButton->SetActive(false);
	stars->SetArtifact(filled ? artifact->row->GetStarCount() : 0);
	if (!filled)
		return;
	const ArtifactRow& row = *artifact->row;
	const bool canLevelUp = artifact->CanLevelUp();
	icon->Set(std::string(row.atlas), std::string(row.icon));
	// Artifacts from exploration take the rim of their own quality, and the others that of A.
	frameBorder->SetName(std::string("itemRim_") +
	                     Util::GetItemGround(row.IsExploration() ? row.itemQuality : eItemQuality::A).back());
	title->SetText(canLevelUp ? Format("{0} {1}", artifact->GetName(), artifact->GetLevelString())
	                          : Format("{0}(Max Lv)", artifact->GetName()));
	content->SetText(artifact->GetDescript());
	levelUpButton->SetInteractable(canLevelUp);
	// OnClick_Class reads the job behind this button, so it may show only when `needJob` is set.
	if (Util::IsRandomClassItem(row.abilityType) && row.needJob && *row.needJob != eUnitJob::Max) {
		classButton->SetActive(true);
		classIcon->SetName(Util::GetJobIcon(*row.needJob));
	}
	// An artifact that is merely drawn again, or set while the slot is not active, does not drop.
	if (isNew && Active())
		dropping = DropIn();
}

// Into its niche, which flashes.
Task<> ArtifactItem::DropIn() {
	constexpr float length = 0.35f;
	for (float time = 0; time < length; time += FrameTime()) {
		// The size goes from 1.8 at a curve value of 0 to 1 at a value of 1, while the glow fades
		// evenly: halfway through the time it is 0.5.
		icon->GetNode()->SetScale(1 + 0.8f * (1 - Curve::Pop().At(time / length)));
		icon->glow = 1 - time / length;
		co_await NextFrame();
	}
	// The loop ends at the first frame past the length, so the last size and glow it set are not
	// the final ones.
	icon->GetNode()->SetScale(1);
	icon->glow = 0;
}

void ArtifactItem::OnClick_Button() {
	clicked(*this);
}

void ArtifactItem::OnClick_Empty() {
	// The slot is not emptied here; its look changes with the next SetItem.
	if (artifact)
		ArtifactBench::TakeOut(MyPlayer(), *artifact);
}

void ArtifactItem::OnClick_Class() {
	ToolTip::Instance().Show(classIcon->GetNode(), Util::GetArtifactJobInfo(*artifact->row->needJob));
}

// -- the page

void ArtifactUI::Join(GameFlow& flow) {
	// The main menu is first asked for its signal when the flow reports that it is inited.
	flow.inited.Connect(Game::Current().Root(), [] {
		MainMenu::Instance().newTicket.Connect(&MainMenu::Instance(), [](eMainManu menu, int32_t) {
			if (menu == eMainManu::Artifact)
				SetShowNew(true);
		});
	});
}

static const bool joins = GameFlow::Add("ArtifactUI", &ArtifactUI::Join);

void ArtifactUI::SetShowNew(bool show) {
	// The flag is set even without a page, and Made reads it when the page comes. The check of
	// Exists keeps news from calling Instance() just for the icon.
	AdventureNews::Current().waiting = show;
	if (Exists())
		Instance().newIcon->SetActive(show);
}

void ArtifactUI::Made() {
	LocaleManager::Instance().Add(this);
	// Changes can be passed over while the page is hidden, as Show fills the slots again.
	PlayerSignals::Current().artifactsChanged.Connect(this, [this] {
		if (Active())
			UpdateItems();
	});
	GuideState::Current().changed.Connect(this, [this] { ShowQuestArrow(); });
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &ArtifactUI::UpdatePanelSize);
	newIcon->SetActive(AdventureNews::Current().waiting);
	Hide();
}

// The materials of the next levels stand above.
void ArtifactUI::Show(bool) {
	// Must come first: ShowQuestArrow gives up on an inactive page.
	SetActive(true);
	UpdatePanelSize();
	AssetBar& bar = *AssetUI::Instance().bar;
	// The bar's extra materials are cleared before new ones are added, so that repeated visits do
	// not pile them up.
	bar.ClearAddedAsset();
	std::vector<AssetInfoClass> materials;
	for (const eItemID material : {eItemID::StrangeEgg, eItemID::DragonTeeth, eItemID::EvilEssence})
		materials.push_back(Util::ToReward(ItemInfo(material, eItemQuality::B)));
	bar.AddItems(materials);
	UpdateItems();
	scrollView->ToStart();
	ShowQuestArrow();
}

// It ends where the bottom bar begins, which stands higher on some phones.
void ArtifactUI::UpdatePanelSize() {
	main->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	main->Invalidate();
}

// Artifacts keep their places as long as they are placed.
void ArtifactUI::UpdateItems() {
	UserArtifactData& artifacts = Mine<UserArtifactData>();
	const UserArtifactData::ArtifactList placed = artifacts.GetAllocatedArtifactList();
	// New slots come in empty at the end. Example: with A, B and a free third place, taking out A
	// leaves its place free, and B stays second instead of moving up.
	places.resize(size_t(artifacts.GetTotalSlot()));
	for (Ref<UserArtifactInfo>& place : places)
		if (place && !place->IsAllocated())
			place = nullptr;
	for (UserArtifactInfo* const artifact : placed) {
		if (std::ranges::find(places, Ref<UserArtifactInfo>(artifact)) != places.end())
			continue;
		// SIZE_MAX fails the size check, so "no wish" needs no flag of its own. A wished place
		// that has been filled meanwhile is passed over too.
		const bool chosen = slotToEquip < places.size() && !places[slotToEquip];
		const auto place =
		    chosen ? places.begin() + std::ptrdiff_t(slotToEquip) : std::ranges::find(places, Ref<UserArtifactInfo>());
		// The wish serves one artifact. If two arrive together, the second takes the first free
		// place.
		slotToEquip = SIZE_MAX;
		// With no free place the artifact stays placed in the data but gets no slot on the page.
		if (place != places.end())
			*place = artifact;
	}
	slotList.Show(grid.Get(), places, [this](ArtifactItem& cell, const Ref<UserArtifactInfo>& artifact) {
		// UpdateItems runs again and again, and without this a cell used before would report one
		// tap several times.
		cell.Forget();
		cell.clicked.Connect(this, &ArtifactUI::OnClicked);
		cell.SetItem(artifact.Get());
	});
	// The button shares the grid with the slots and is moved behind them. ShowQuestArrow counts on
	// this when it takes the grid's first child for a slot.
	expandButton->SetSiblingIndex(grid->ChildCount() - 1);
	expandButton->SetActive(artifacts.CanExpand());
	expandAmount->SetText(ExtensionMethods::ToNumberFormat(MyPlayer().GetAmountForExpandArtifactSlot()));
}

void ArtifactUI::OnClicked(ArtifactItem& slot) {
	if (UserArtifactInfo* const artifact = slot.GetArtifactInfo()) {
		Open::ArtifactBookDetailInfo(this, artifact);
		return;
	}
	// A slot does not know its index, so it is found by its address. The index equals that in
	// `places`, from which the list was filled.
	for (size_t i = 0; i < slotList.size(); i++)
		if (&slotList[i] == &slot)
			slotToEquip = i;
	Open::ArtifactBook(this, eArtifackBookViewType::List);
}

void ArtifactUI::OnClick_ArtifactBook() {
	// The book is opened without a slot in mind, so an earlier wish must not steer what is placed
	// now.
	slotToEquip = SIZE_MAX;
	Open::ArtifactBook(this);
}

void ArtifactUI::OnClick_ArtifactMap() {
	// Stage 19 still brings the notice, and stage 20 opens the map.
	if (MyPlayer().GetRealMaxStage(eStageMode::Forest) < firstStageOfMap) {
		Toast::Instance().Show(
		    eToastType::CenterMessage,
		    Format(Locale::Text("{0} 스테이지를 클리어해야 모험 컨텐츠 이용이 가능합니다."), firstStageOfMap));
		return;
	}
	slotToEquip = SIZE_MAX;
	SetShowNew(false);
	MessageBoxManager::Instance().Show(this, eMessageBoxType::ArtifactMap);
}

void ArtifactUI::OnClick_AddSlot() {
	Open::NeedAssetQuestion(this, eAssetType::Jewel, MyPlayer().GetAmountForExpandArtifactSlot(),
	                        Locale::Text("유물 슬롯 확장"), Locale::Text("유물 슬롯을 확장할까요?"),
	                        Locale::Text("취소"), Locale::Text("슬롯 확장"));
}

void ArtifactUI::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type == eMessageBoxType::NeedAssetQuestion) {
		if (result == eMessageBoxResult::Confirm)
			Mine<UserArtifactData>().AddSlot();
		return;
	}
	// Any other window that reports back ends the wish, also when nothing was placed, so a later
	// artifact goes to the first free place.
	slotToEquip = SIZE_MAX;
	ShowQuestArrow();
}

// True tells the caller that an arrow was asked for. A hidden page or another mission gives false.
bool ArtifactUI::ShowQuestArrow() {
	GuideState& guide = GuideState::Current();
	if (!Active())
		return false;
	const bool buys = guide.currentMission == eMissionID::ArtifactPurchase;
	if (!buys && guide.currentMission != eMissionID::ArtifactAllocate)
		return false;
	// Who has all of them cannot buy another one.
	if (buys && Mine<UserArtifactData>().GetUnPurchasedArtifactList().empty()) {
		guide.taskDone(eMissionID::ArtifactPurchase);
		return false;
	}
	guide.arrowAsked(buys ? artifactShopFrame.Get() : grid->Child(size_t(0)));
	return true;
}

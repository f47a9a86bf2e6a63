/*
 * Shows artifacts in a window with three views, as kinds, by area and as owned pieces, and in a
 * second window for a single ability. In the book the tabs lead to Show, which goes on to
 * ShowPage; that works out the page and fills the grid through ShowCells and the lines through
 * ArtifactRowList. The lines are filled by a task over several frames, so it has to be stopped
 * before its contents change. Taps go through CanLookAt before a detail opens, and
 * artifactsChanged refreshes what an open window shows.
 */
#include "items/screens/artifact_book.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <algorithm>
#include <span>

using enum eArtifackBookViewType;

namespace {

constexpr int32_t areas = 5; // behind these nobody can go yet
constexpr int32_t paging = 28;

const auto book = WindowOf<ArtifactBook>(Open::ArtifactBook).Manners({.takesSwipes = true}).Sample([] {
	Open::ArtifactBook(nullptr, All);
});
const bool listView = Motifs::Add("ArtifactBookList", [](int) { Open::ArtifactBook(nullptr, List); });
const bool haveView = Motifs::Add("ArtifactBookHave", [](int) { Open::ArtifactBook(nullptr, Have); });
const auto allList = WindowOf<ArtifactBookAllList>(Open::ArtifactBookAllList).Sample([] {
	Open::ArtifactBookAllList(nullptr, eArtifactAbilityType::TigerBadge);
});

// Neither kinds that he has never found nor artifacts of lands that are still shut. It tells him why.
bool CanLookAt(const ArtifactRow& row) {
	// A refusal also shows a toast, so this belongs in the handling of a tap and not in code that
	// merely fills cells.
	const char* obstacle = nullptr;
	if (row.IsExploration() && !Mine<UserArtifactData>().HasExplorationArtifact(row.abilityType))
		obstacle = "유물 탐색이 필요 합니다.";
	else if (row.areaLevel > areas)
		obstacle = "아직 구현이 완료되지 않은 지역의 유물로 현재 정보 확인이 불가능합니다.";
	if (obstacle)
		Toast::Instance().Show(eToastType::CenterMessage, Locale::Text(obstacle));
	return !obstacle;
}

void OpenDetail(iMessageBox* caller, UserArtifactInfo& artifact) {
	if (CanLookAt(*artifact.row))
		Open::ArtifactBookDetailInfo(caller, &artifact);
}

} // namespace

// -- the lines

void ArtifactRowList::Show(Ref<Node> parent, std::vector<ArtifactRowContent> rows) {
	// Fill reads contents across frames, so the old task ends before they are replaced.
	filling.Stop();
	contents = std::move(rows);
	filling = Fill(parent);
}

void ArtifactRowList::Clear() {
	filling.Stop();
	lines.Clear();
}

Task<> ArtifactRowList::Fill(Ref<Node> parent) {
	constexpr size_t ofAFrame = 3;
	// Seven rows are shown as the first 3, then 6, then 7. The growing front part goes to
	// lines.Show, and place skips the lines done in earlier rounds, which keep their connections.
	for (size_t done = 0; done < contents.size(); done += ofAFrame) {
		const size_t end = std::min(done + ofAFrame, contents.size());
		size_t place = 0;
		lines.Show(parent.Get(), std::span(contents).first(end),
		           [&](ArtifactBookRowItem& line, const ArtifactRowContent& content) {
			           if (place++ < done)
				           return;
			           line.Forget();
			           line.clicked.Connect(this, [this](ArtifactBookRowGridItem& cell) { clicked(cell); });
			           line.Show(content);
		           });
		co_await NextFrame();
	}
}

void ArtifactRowList::UpdateInfo() {
	for (size_t i = 0; i < lines.size(); i++)
		lines[i].UpdateInfo();
}

// -- the book

void ArtifactBook::Made() {
	tabControl->Init(this, 0);
	rows.clicked.Connect(this, [this](ArtifactBookRowGridItem& cell) { OpenDetail(this, *cell.GetArtifactInfo()); });
	PlayerSignals::Current().artifactsChanged.Connect(this, [this] {
		if (Active())
			UpdateInfo();
	});
	DeviceSignals::Current().wiped.Connect(this, &ArtifactBook::OnWiped);
}

void ArtifactBook::Show(eArtifackBookViewType view) {
	constexpr const char* labels[] = {"도감", "상세", "보유"};
	for (int i = 0; i < int(std::size(labels)); i++)
		tabControl->SetLabel(i, Locale::Text(labels[i]));
	// Without a purchased artifact the view stays what it was, or becomes All if it was Have
	// itself.
	if (view == Have && Mine<UserArtifactData>().GetPurchasedArtifactList().empty()) {
		Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("소유하고 있는 유물 아이템이 없습니다."));
		Call(this, 0, &ArtifactBook::SetTabBack);
		view = currentViewType == Have ? All : currentViewType;
	}
	// Showing the same view again keeps its page, a new view starts at the first.
	const bool same = std::exchange(currentViewType, view) == view;
	tabControl->SetActiveTab(int(view));
	ShowPage(same ? curPage : 0);
	if (view != List) {
		// The stopped task no longer reaches its own last line, so the hint is hidden here.
		hint.Stop();
		info->SetActive(false);
	} else if (!std::exchange(wasHinted, true)) {
		hint = ShowHint();
	}
	Call(this, 0.5f, &ArtifactBook::ShowQuestArrow);
}

Task<> ArtifactBook::ShowHint() {
	constexpr float length = 3.9f, rising = 1.5f;
	info->SetActive(true);
	for (float time = 0; time < length; time += FrameTime()) {
		// Starts at about 0.27, is full from 1.1 s and fades over the last second, from 2.9 s on.
		info->alpha = std::min({(time + 0.4f) / rising, 1.0f, length - time});
		co_await NextFrame();
	}
	info->SetActive(false);
}

void ArtifactBook::SetTabBack() {
	tabControl->SetActiveTab(int(currentViewType));
}

void ArtifactBook::OnChangedTab(int, int tabIndex) {
	// All is open from the start; the other tabs wait until the missions are completed, and until
	// then a tap on them is undone.
	if (tabIndex == int(All) || GuideState::Current().completedAllMission)
		return Show(eArtifackBookViewType(tabIndex));
	Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::CenterMessage);
	Call(this, 0, &ArtifactBook::SetTabBack);
}

// Pages count from 0. With 28 owned the last is 27 / 28 = 0, with 29 it is 1.
int32_t ArtifactBook::GetLastPage() const {
	if (currentViewType == List)
		return areas - 1;
	const auto owned = int32_t(Mine<UserArtifactData>().GetHaveAllArtifactList().size());
	return currentViewType == Have ? std::max(owned - 1, 0) / paging : 0;
}

void ArtifactBook::ShowPage(int32_t page) {
	const int32_t last = GetLastPage();
	curPage = std::clamp(page, 0, last);
	prev->SetInteractable(curPage > 0);
	next->SetInteractable(curPage < last);
	pageInfo->SetText(Format("{0}/{1}", curPage + 1, last + 1));
	pager->SetActive(currentViewType != All);
	forSale->SetActive(currentViewType == List && curPage == 0);
	// Done for each view, as the two without lines would otherwise leave an earlier fill running.
	rows.Clear();
	UserArtifactData::ArtifactList shown;
	if (currentViewType == All) {
		shown = Mine<UserArtifactData>().GetAllArtifactList();
		// The placed ones stand in front, then what the player has found.
		std::ranges::stable_sort(shown, {}, [](const UserArtifactInfo* artifact) {
			const eArtifactAbilityType ability = artifact->row->abilityType;
			const bool explored = artifact->row->IsExploration();
			const bool placed =
			    explored ? Mine<UserArtifactData>().IsExplorationArtifactAllocated(ability) : artifact->IsAllocated();
			const bool owned =
			    explored ? Mine<UserArtifactData>().HasExplorationArtifact(ability) : artifact->IsPurchased();
			// false sorts before true, hence the negations. Among equals the normal artifacts
			// precede those of exploration, then the ability decides.
			return std::tuple(!placed, !owned, explored, ability);
		});
	} else if (currentViewType == Have) {
		shown = Mine<UserArtifactData>().GetHaveAllArtifactList();
		const auto from = std::min(size_t(curPage * paging), shown.size());
		shown = {shown.begin() + std::ptrdiff_t(from),
		         shown.begin() + std::ptrdiff_t(std::min(from + paging, shown.size()))};
	} else {
		if (curPage == 0)
			shown = Mine<UserArtifactData>().GetNormalArtifactList();
		std::vector<ArtifactRowContent> all;
		// Areas count from 1 and pages from 0, so page 0 shows area 1.
		for (UserArtifactMapInfo& spot : Mine<UserArtifactMapData>().list)
			if (spot.area == curPage + 1)
				std::ranges::move(ArtifactRowContent::Of(spot), std::back_inserter(all));
		rows.Show(rowList, std::move(all));
	}
	ShowCells(shown);
	scrollView->ToStart();
}

void ArtifactBook::ShowCells(const UserArtifactData::ArtifactList& artifacts) {
	cells.Show(grid.Get(), artifacts, [this](ArtifactBookRowGridItem& cell, UserArtifactInfo* artifact) {
		cell.Forget();
		cell.clicked.Connect(this, [this](ArtifactBookRowGridItem& tapped) {
			UserArtifactInfo& chosen = *tapped.GetArtifactInfo();
			// In All a cell stands for a kind. One of exploration leads on to the list of its
			// ability, and CanLookAt is asked here because OpenDetail, which asks it too, is not
			// on that way.
			if (currentViewType != All || !chosen.row->IsExploration())
				OpenDetail(this, chosen);
			else if (CanLookAt(*chosen.row))
				Open::ArtifactBookAllList(this, chosen.row->abilityType);
		});
		if (currentViewType == All)
			cell.SetKind(*artifact);
		else
			cell.SetArtifact(*artifact);
	});
}

void ArtifactBook::UpdateInfo() {
	for (size_t i = 0; i < cells.size(); i++)
		cells[i].UpdateInfo();
	rows.UpdateInfo();
}

void ArtifactBook::OnWiped(eSwipeDirection direction) {
	// The swipe signal belongs to the device and not to this window, so it can also arrive while
	// the book is closed or another view is shown.
	if (currentViewType != List || !MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::ArtifactBook))
		return;
	if (direction == eSwipeDirection::Right && curPage < GetLastPage())
		OnClick_Next();
	else if (direction == eSwipeDirection::Left && curPage > 0)
		OnClick_Prev();
}

void ArtifactBook::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	// The purchase or placing may have happened in the detail window, so the arrow is asked for
	// anew.
	if (type == eMessageBoxType::ArtifactBookDetailInfo)
		ShowQuestArrow();
}

void ArtifactBook::ShowQuestArrow() {
	GuideState& guide = GuideState::Current();
	const bool buys = guide.currentMission == eMissionID::ArtifactPurchase;
	// Just the missions to buy and to place an artifact get an arrow. Outside All it points at the
	// first tab, which leads there; inside, at the ancient scrolls, leaving out purchased ones
	// while the mission is to buy.
	if (!Active() || (!buys && guide.currentMission != eMissionID::ArtifactAllocate))
		return;
	if (currentViewType != All)
		return guide.arrowAsked(tabControl->tabItems.at(0)->GetNode());
	for (size_t i = 0; i < cells.size(); i++)
		if (const UserArtifactInfo& artifact = *cells[i].GetArtifactInfo();
		    artifact.row->artifactType == eArtifactType::AncientScroll && !(buys && artifact.IsPurchased()))
			guide.arrowAsked(cells[i].GetNode());
}

// -- one ability

void ArtifactBookAllList::Made() {
	rows.clicked.Connect(this, [this](ArtifactBookRowGridItem& cell) { OpenDetail(this, *cell.GetArtifactInfo()); });
	PlayerSignals::Current().artifactsChanged.Connect(this, [this] {
		if (Active())
			rows.UpdateInfo();
	});
}

void ArtifactBookAllList::Show(eArtifactAbilityType ability) {
	// Cleared first, so an ability without a spot leaves the list empty.
	rows.Clear();
	if (UserArtifactMapInfo* const spot = Mine<UserArtifactMapData>().GetArtifactMapInfo(ability))
		rows.Show(rowList, ArtifactRowContent::Of(*spot));
	scrollView->ToStart();
}

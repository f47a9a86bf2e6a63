/*
 * Drives the two rows of tabs and the sort bar that review lists share, and leaves the loading
 * itself to derived windows. Begin labels the tabs, selects the first ones and asks the server for
 * the periods; ShowTab follows when the answer comes, or at once if the request could not be sent.
 * Later tab changes arrive in OnChangedTab and end in ShowTab too, which rebuilds the sort bar
 * before it calls Load.
 */
#include "auction/screens/review_window.h"

#include "auction/auction_texts.h"
#include "foundation/locale.h"

ENUM(eReviewTabs, Kind, Duration)

void ReviewWindow::Made() {
	// The enum value given here comes back as tabControlIndex in OnChangedTab, where it tells the
	// two rows apart.
	tabControl->Init(this, int(eReviewTabs::Kind));
	durationTabControl->Init(this, int(eReviewTabs::Duration));
	// A change of sorting goes straight to Load. Through ShowTab it would rebuild the bar and lose
	// the order just chosen.
	sortBar->changed.Connect(this, &ReviewWindow::Load);
}

void ReviewWindow::Begin(std::initializer_list<const char*> tabs) {
	for (size_t i = 0; i < tabs.size(); i++)
		tabControl->SetLabel(int(i), Locale::Text(tabs.begin()[i]));
	menuTabIndex = duractionTabIndex = 0;
	tabControl->SetActiveTab(0);
	durationTabControl->SetActiveTab(0);
	ShowDurations();
	// Without an answer the list tells that there is no connection.
	if (!Requests::Send(this, RequestAuctionReviewListDuration(), &ReviewWindow::TakeDurations))
		ShowTab();
}

void ReviewWindow::TakeDurations(const AuctionDurationDaysClass* reply) {
	// A reply with fewer days than there are period tabs is ignored, since ShowDurations and
	// GetDuration index the list by tab. With three tabs, a reply of two days leaves the earlier
	// periods in place.
	if (reply && reply->durationDays.size() >= durationTabControl->tabItems.size())
		durationDays = reply->durationDays;
	ShowDurations();
	ShowTab();
}

void ReviewWindow::ShowDurations() {
	constexpr int32_t usual[] = {1, 3, 7};
	for (size_t i = 0; i < durationTabControl->tabItems.size(); i++)
		durationTabControl->SetLabel(int(i),
		                             Util::GetDurationDayToText(durationDays.empty() ? usual[i] : durationDays[i]));
}

int32_t ReviewWindow::GetDuration() const {
	return durationDays.empty() ? 1 : durationDays[size_t(duractionTabIndex)];
}

void ReviewWindow::OnChangedTab(int tabControlIndex, int tabIndex) {
	if (tabControlIndex == int(eReviewTabs::Kind)) {
		menuTabIndex = tabIndex;
		// Another kind starts again at the first period, so the index and the visible tab are
		// reset together.
		duractionTabIndex = 0;
		durationTabControl->SetActiveTab(0);
	} else {
		duractionTabIndex = tabIndex;
	}
	ShowTab();
}

void ReviewWindow::ShowTab() {
	sortBar->Init(GetColumns());
	Load();
}

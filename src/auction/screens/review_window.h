#pragma once

#include "auction/screens/auction_sort_bar.h"
#include "ui/message_box_manager.h"
#include "ui/paged_window.h"
#include "ui/tabs.h"

#include <initializer_list>

// Lists of trades or reports: a tab for each kind, and one for each period. The server says how long these are.
class ReviewWindow : public PagedWindow, public iMessageBox, public iTabControl {
public:
	void Made() override;
	void OnChangedTab(int tabControlIndex, int tabIndex) override;

protected:
	// With the first tab and period.
	void Begin(std::initializer_list<const char*> tabs);
	// Unsorted, from the first page on.
	void ShowTab();
	virtual std::vector<AuctionSortBar::Column> GetColumns() const { return {}; }
	virtual void Load() {}

	int32_t GetDuration() const; // in days
	int menuTabIndex = 0;
	Ref<AuctionSortBar> sortBar;

private:
	void TakeDurations(const AuctionDurationDaysClass* reply);
	void ShowDurations();

	Ref<TabControl> tabControl;
	Ref<TabControl> durationTabControl;
	BIND(ReviewWindow, tabControl, durationTabControl, sortBar)

	int duractionTabIndex = 0;
	std::vector<int32_t> durationDays;
};

/*
 * A window that leafs through the play tips. Show collects the texts for the chosen type and hands
 * the wanted index to ShowPage, which the two buttons also use with the neighbouring index. So the
 * limits of the index and the state of the buttons are settled in one place.
 */
#include "engine/panel.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "guide/play_tips.h"
#include "ui/doors/guide.h"
#include "ui/ui_effects.h"
#include "ui/window_entry.h"

#include <algorithm>

ENUM(eTipType, Normal, IslandHelp)

// The play tips, a page for each.
class TipDetailInfo : public Window {
public:
	void Show(int32_t index, int32_t type);
	void OnClick_Prev() { ShowPage(curIndex - 1); }
	void OnClick_Next() { ShowPage(curIndex + 1); }

private:
	void ShowPage(int32_t index);

	Ref<Label> title;
	Ref<Label> place;
	Ref<Label> message;
	Ref<ScrollView> scrollView;
	Ref<Button> prev;
	Ref<Button> next;
	BIND(TipDetailInfo, title, place, message, scrollView, prev, next)
	HANDLERS(TipDetailInfo, OnClick_Prev, OnClick_Next)

	std::vector<std::string> pages;
	int32_t curIndex = 0;
};

static const auto tipDetailInfo = WindowOf<TipDetailInfo>(Open::TipDetailInfo).Sample([] {
	constexpr int32_t longest = 8;
	Open::TipDetailInfo(nullptr, longest, int32_t(eTipType::Normal));
});

// The island has no tips yet.
void TipDetailInfo::Show(int32_t index, int32_t type) {
	const bool normal = eTipType(type) == eTipType::Normal;
	title->SetText(Locale::Text(normal ? "플레이 팁" : "자원섬 도움말"));
	pages.clear();
	if (normal)
		for (const PlayTip& tip : Util::GetPlayTips())
			pages.push_back(tip.detail);
	ShowPage(index);
}

void TipDetailInfo::ShowPage(int32_t index) {
	const auto last = int32_t(pages.size()) - 1;
	// std::clamp needs an upper bound that is not below the lower one, hence the inner max for an
	// empty list, where last is -1. Of three pages, index 5 becomes 2; without pages the index is
	// 0, both buttons are off and the text is empty.
	curIndex = std::clamp(index, 0, std::max(last, 0));
	prev->SetInteractable(curIndex > 0);
	next->SetInteractable(curIndex < last);
	place->SetText(Format("{0}/{1}", curIndex + 1, pages.size()));
	message->SetText(pages.empty() ? std::string() : pages[size_t(curIndex)]);
	scrollView->ToStart();
}

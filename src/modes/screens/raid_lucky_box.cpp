/*
 * Shows the player's raid points on a bar, with today's gain beside it, and exchanges them for
 * raid items in a shop window. RaidLuckyPoints holds the numbers; its `changed` signal and a
 * regular check in Step both lead to UpdateProgress, which redraws the box. In the shop,
 * UpdateInfo fills a cell for each raid drop item and connects it to Exchange, which redraws the
 * cells after a success.
 */
#include "modes/screens/raid_lucky_box.h"

#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/day.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "items/ability_texts.h"
#include "items/item_data.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <cmath>
#include <numbers>

static const auto entry = WindowOf<RaidLuckyBoxItemShop>(eMessageBoxType::RaidLuckyBoxItemShop);

static constexpr const char* visited = "LuckyBox";

// -- on the page

void RaidLuckyBox::Made() {
	LocaleManager::Instance().Add(this);
	if (DataManager::Instance().userData)
		Mine<RaidLuckyPoints>().changed.Connect(this, &RaidLuckyBox::UpdateProgress);
}

void RaidLuckyBox::Shown() {
	if (!DataManager::Instance().userData)
		return;
	// Sets the bar to the present share even if the points are unchanged, in which case
	// UpdateProgress leaves the bar alone.
	progress->SetProgress(float(Mine<RaidLuckyPoints>().GetPoint()) / RaidLuckyPoints::mostPoints);
	UpdateProgress();
}

void RaidLuckyBox::Step() {
	progress->UIUpdate();
	// The share of the day grows without any signal, so the texts are renewed every 60th frame.
	if (FrameNumber() % 60 == 0)
		UpdateProgress();
}

void RaidLuckyBox::UpdateProgress() {
	const int32_t point = Mine<RaidLuckyPoints>().GetPoint();
	const float share = float(point) / RaidLuckyPoints::mostPoints;
	title->SetText(Locale::Text("불운 보정 점수"));
	storeLabel->SetText(Locale::Text("상점"));
	// Rounded up, so even a single point shows more than 0%: with a maximum of 300, 1 point would
	// read 1%.
	progressInfo->SetText(Format("{0}/{1}({2}%)", point, RaidLuckyPoints::mostPoints, int32_t(std::ceil(share * 100))));
	timeProgress->fill = Util::GetPassedShareOfDay();
	timeLabel->SetText(Format("{0}: {1}/{2}", Locale::Text("오늘 누적 점수"), Mine<RaidLuckyPoints>().GetTodayPoint(),
	                          RaidLuckyPoints::mostPointsOfADay));
	redDot->SetActive(Preferences::GetInt(visited) == 0);
	// What stands above also depends on the time, the locale or the visit to the shop. The rest
	// matters only when the points have changed.
	if (point == shownPoint)
		return;
	progress->UpdateInfo(share);
	// Something new has come within reach.
	for (const int32_t price : {180, 250})
		if (shownPoint >= 0 && shownPoint < price && point >= price)
			Hop();
	// Stored after the loop, which needs the old value: going from 170 to 190 crosses 180 and
	// hops, going from 190 to 200 crosses nothing. The first update starts from -1 and never hops.
	shownPoint = point;
}

Task<> RaidLuckyBox::Hop() {
	constexpr float length = 0.4f;
	for (float time = 0; time < length; time += FrameTime()) {
		// Half a sine wave: the scale rises from 1 to 1.15 at 0.2 seconds and falls back.
		shop->SetScale(1 + 0.15f * float(std::sin(time / length * std::numbers::pi)));
		co_await NextFrame();
	}
	// The last frame drawn in the loop lies a little before the end, so the scale is set exactly.
	shop->SetScale(1);
}

void RaidLuckyBox::OnClick_Info() {
	const std::string gain =
	    Format(Locale::Text("불운 보정 점수는 레이드 전투 승리 후 장비 아이템 미 획득 시 불운 보정 포인트가 "
	                        "[00FF00]+{0}점[-] 누적 됩니다."),
	           RaidLuckyPoints::gain);
	const std::string loss =
	    Format(Locale::Text("반면 레이드 장비를 획득하면 [FF0000]-{0}점[-] 감소 됩니다."), RaidLuckyPoints::loss);
	Open::SimpleOK(nullptr, Format("{0}\r\n\r\n{1}\r\n\r\n{2}", gain, loss,
	                               Locale::Text("점수가 일정량이 쌓이면 원하는 레이드 장비를 얻을 수 있습니다.")));
}

void RaidLuckyBox::OnClick_TimeInfo() {
	const int32_t left = RaidLuckyPoints::mostPointsOfADay - Mine<RaidLuckyPoints>().GetTodayPoint();
	Open::SimpleOK(nullptr,
	               Format("{0}: {1}\r\n{2}: {3}", Locale::Text("리셋까지 남은 시간"),
	                      Util::GetRemainTimeInfoShortText2(Util::GetSecToMidnight(), false),
	                      Locale::Text("오늘 남은 누적 가능한 불운 보정 점수"), Format(Locale::Text("{0} 점"), left)));
}

void RaidLuckyBox::OnClick_Shop() {
	Preferences::SetInt(visited, 1);
	redDot->SetActive(false);
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::RaidLuckyBoxItemShop);
}

// -- the shop

void RaidLuckyBoxItemShopItem::Init(const ItemInfo& shown, int32_t points) {
	item = shown;
	const int32_t need = RaidLuckyPoints::NeedPointForExchange(shown);
	icon->Set(Util::GetAtlas(shown), Util::GetSprite(shown));
	itemName->SetText(Util::GetItemName(shown));
	itemStat->SetText(Util::GetAuctionItemStats(shown));
	price->SetText(Format(Locale::Text("{0}점"), need));
	// The style is only a hint. Whether the exchange goes through is decided by
	// RaidLuckyPoints::Exchange.
	button->style = points >= need ? "special" : "plain";
}

void RaidLuckyBoxItemShopItem::OnClick_Item() {
	ToolTip::Instance().Show(icon->GetNode(), Util::GetItemToolTip(*item));
}

void RaidLuckyBoxItemShop::Show() {
	UpdateInfo();
	scrollView->ToStart();
}

void RaidLuckyBoxItemShop::UpdateInfo() {
	const int32_t points = Mine<RaidLuckyPoints>().GetPoint();
	point->SetText(Format("{0}: {1}", Locale::Text("보유 점수"), Format(Locale::Text("{0}점"), points)));
	progress->SetValue(float(points) / RaidLuckyPoints::mostPoints);
	items.Show(grid.Get(), ItemData::GetRaidDropItemList(), [&](RaidLuckyBoxItemShopItem& cell, const ItemInfo* item) {
		// The list may hand out a cell that was connected before; without this, one click could
		// exchange several times.
		cell.Forget();
		cell.Init(*item, points);
		cell.chosen.Connect(this, &RaidLuckyBoxItemShop::Exchange);
	});
}

void RaidLuckyBoxItemShop::Exchange(const ItemInfo& wanted) {
	// `wanted` refers to the item inside a cell, which UpdateInfo fills anew, so the copy is what
	// gets shown afterwards.
	ItemInfo item = wanted;
	if (!Util::TellOutcome(Mine<RaidLuckyPoints>().Exchange(item)))
		return;
	UpdateInfo();
	Open::RandomBoxOpen(this, item, true);
}

void RaidLuckyBoxItemShop::OnClick_Help() {
	Open::SimpleLongOK(nullptr, Util::GetRaidAbilityDesc());
}

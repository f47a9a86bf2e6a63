/*
 * Shows the player's advert VIP record on a panel and the gifts of the levels in a window. The
 * panel draws everything from the record through UpdateInfo, which runs at the start, once in
 * sixty frames and after a claim. The click handlers read the record with value(), so they need
 * one to exist; UpdateInfo hides the content while there is none. The window keeps the level it
 * shows, and all paging goes through UpdateList.
 */
#include "shop/screens/ad_vip_content.h"

#include "data/my_player.h"
#include "data/outcome.h"
#include "data/reward_look.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "engine/task.h"
#include "foundation/day.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "ui/cell_board.h"
#include "ui/doors/dialogs.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

static const auto rewardList = WindowOf<ADVIPReward>(eMessageBoxType::ADVIPReward).Sample([] {
	Mine<ADVIP>().SetVIPData({.viewedCount = 6000});
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::ADVIPReward);
});

static const bool pictured = Motifs::Add("ADVIPContent", [](int) {
	Mine<ADVIP>().SetVIPData({.claimedRewardVIPLevel = 1, .viewedCount = 3200, .todayViewCount = 35});
	CellBoard::Instance().Show(680, 190);
	CellBoard::Instance().Add<ADVIPContent>("ADVIPContent");
});

// -- the panel

void ADVIPContent::UpdateInfo() {
	// UpdateDay runs before the record is read, so whatever it changes is already in the texts
	// below.
	Mine<ADVIP>().UpdateDay();
	const std::optional<ADVIPData>& data = Mine<ADVIP>().GetVIPData();
	content->SetActive(data.has_value());
	if (!data)
		return;
	vipLevel->SetText(Format("{0}: {1} Lv", Locale::Text("광고 VIP 레벨"), data->GetVIPLevel()));
	progress->SetValue(data->GetVIPProgress());
	progressInfo->SetText(data->IsMaxLevel() ? "MAX" : data->GetVIPProgressInfo());
	const RewardLook look = Util::GetRewardLook(data->GetNextLevelRewardItem());
	icon->Set(look.atlas, look.icon);
	// Once all gifts are claimed, the lock takes the place of the icon.
	icon->SetActive(!data->ClaimedAllReward());
	lockReward->SetActive(data->ClaimedAllReward());
	touchHere->SetActive(data->CanClaimReward());
	todayVipPointInfo->SetText(
	    Format("{0}: {1}/{2}", Locale::Text("오늘 누적 점수"), data->todayViewCount, ADVIPData::maxPointsOfDay));
	// This bar follows the share of the day that has passed, not the points in the label above it.
	progressTodayVipPoint->SetValue(Util::GetPassedShareOfDay());
}

// Who has reached the last level is thanked, twice at most.
void ADVIPContent::Started() {
	constexpr const char* thanked = "ADVIPMaxInfo";
	UpdateInfo();
	const int32_t times = Preferences::GetInt(thanked);
	// The stored count goes 0, 1, 2 and then ends the thanks. A missing record is tested first,
	// since the level is read through it.
	if (!Mine<ADVIP>().GetVIPData() || !Mine<ADVIP>().GetVIPData()->IsMaxLevel() || times >= 2)
		return;
	Preferences::SetInt(thanked, times + 1);
	// Borrows the click handler, which speaks only at the highest level; that was checked just
	// above.
	Call(this, 0.3f, &ADVIPContent::OnClick_Progress);
}

void ADVIPContent::Step() {
	if (FrameNumber() % 60 == 0)
		UpdateInfo();
}

void ADVIPContent::OnClick_Reward() {
	// A copy from before the claim, because both messages below tell of the gift as it stood then.
	// With claimedRewardVIPLevel at 1, the toast names VIP 3.
	const ADVIPData before = Mine<ADVIP>().GetVIPData().value();
	const Outcome claimed = Mine<ADVIP>().ClaimReward();
	// A level not yet reached gets a tooltip about the coming gift. Other outcomes go through
	// TellOutcome, and the toast follows only if that returns true.
	if (claimed == eOutcome::NotReached)
		ToolTip::Instance().Show(icon->GetNode(), Util::GetRewardLook(before.GetNextLevelRewardItem()).tooltip);
	else if (Util::TellOutcome(claimed, eToastType::BottomMessage))
		Toast::Instance().Show(
		    eToastType::BottomMessage,
		    Format(Locale::Text("VIP {0} 레벨 보상이 메일로 발송됐습니다."), before.claimedRewardVIPLevel + 2));
	UpdateInfo();
}

void ADVIPContent::OnClick_Progress() {
	if (Mine<ADVIP>().GetVIPData().value().IsMaxLevel())
		ToolTip::Instance().Show(
		    progressInfo->GetNode(),
		    Format("{0}\r\n\r\n{1}", Locale::Text("최대 레벨을 달성해주셔서 감사합니다."),
		           Locale::Text("귀하의 VIP 포인트는 계속해서 쌓여가고 있으며, 추후 VIP 레벨이 상승하게 되면 이러한 "
		                        "누적된 포인트들이 자동으로 적용될 것입니다.")));
}

void ADVIPContent::OnClick_Info() {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::ADVIPReward);
}

void ADVIPContent::OnClick_TodayMaxVIPInfo() {
	// todayViewCount is set against a limit in points. It may pass that limit, so the difference
	// is held at 0 when shown.
	const int32_t left = ADVIPData::maxPointsOfDay - Mine<ADVIP>().GetVIPData().value().todayViewCount;
	Open::SimpleOK(nullptr, Format("{0}: {1}\r\n{2}: {3}", Locale::Text("리셋까지 남은 시간"),
	                               Util::GetRemainTimeInfoShortText2(Util::GetSecToMidnight(), true),
	                               Locale::Text("오늘 남은 누적 가능한 광고 VIP 점수"),
	                               Format(Locale::Text("{0} 점"), std::max(left, 0))));
}

// -- the list

void ADVIPRewardItem::Init(int32_t level, eADVIPRewardType type) {
	text->SetText(ADVIP::GetRewardInfo(type, level));
	// Marks the rows when the page shows the player's own level; without a record no row is
	// marked.
	applied->SetActive(Mine<ADVIP>().GetVIPData() && Mine<ADVIP>().GetVIPLevel() == level);
}

void ADVIPReward::Show() {
	UpdateList(Mine<ADVIP>().GetVIPLevel());
}

void ADVIPReward::UpdateList(int32_t newLevel) {
	// Pages begin at 2, so a player at level 1 sees page 2 first. The member is set before the
	// list is filled, because the row callback reads it through this.
	level = std::clamp(newLevel, 2, ADVIPData::maxLevel);
	vipLevel->SetText(Format("VIP {0}", level));
	prev->SetInteractable(level > 2);
	next->SetInteractable(level < ADVIPData::maxLevel);
	// The rewards are asked for with one less than the level shown: page 2 asks for 1, while its
	// rows are given 2.
	vipRewards.Show(grid.Get(), ADVIP::GetRewards(level - 1),
	                [this](ADVIPRewardItem& row, eADVIPRewardType type) { row.Init(level, type); });
}

void ADVIPReward::OnClick_Help() {
	Open::SimpleOK(
	    nullptr,
	    Format(Locale::Text("광고 1회 시청 당 광고 VIP 점수가 {0}점 증가하며 일일 최대 획득 VIP 점수는 {1}점 입니다."),
	           ADVIPData::pointsOfAD, ADVIPData::maxPointsOfDay));
}

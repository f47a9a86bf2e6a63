/*
 * Shows the goals of one `DailyQuestList` and passes claims on to `DailyQuestData`. `ShowGoals`
 * ties each row to the goal of the same number; after that `UpdateInfo` copies the state of the
 * goals into the rows, every 60 frames and after a claim. A row that finds its goal claimed slides
 * away in a task of its own.
 */
#include "guide/screens/daily_quest.h"

#include "data/my_player.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "guide/screens/claimed.h"

#include <algorithm>

// -- a goal

void DailyQuestItem::Init(DailyQuestList& newList, size_t newNumber) {
	list = &newList;
	number = newNumber;
	const DailyQuestInfo& goal = GetGoal();
	icon->Set(std::string(goal.row.atlas), goal.GetIcon());
	title->SetText(goal.GetTitle());
	assetAmount->SetText(std::to_string(goal.rewardAmount));
	// While the row is still leaving, the end of `Leave` decides this; hiding it here would cut
	// the motion short.
	if (leaving.Done())
		SetActive(!goal.claimed);
	UpdateInfo();
}

void DailyQuestItem::UpdateInfo() {
	const DailyQuestInfo& goal = GetGoal();
	progress->SetValue(goal.GetProgress());
	progressInfo->SetText(goal.GetProgressInfo());
	button->SetInteractable(goal.CanClaim());
	reachedFrame->SetActive(goal.CanClaim());
	// Starts the motion once: a hidden row has nothing to move, and a later update must not start
	// a running one anew.
	if (goal.claimed && GetNode()->ActiveSelf() && leaving.Done())
		leaving = Leave();
}

// To the right; those below move up.
Task<> DailyQuestItem::Leave() {
	constexpr float length = 0.3f;
	Widget& row = *Get<Widget>();
	const float height = row.layout.height, width = row.Width();
	for (float time = 0; time < length; time += FrameTime()) {
		// The content slides out in the first half, the height shrinks in the second. At 0.225 of
		// 0.3 seconds the share is 0.75: the content stays at the end of its curve, the height is
		// at 2 - 1.5 = 0.5 of its own.
		const float share = time / length;
		content->SetPosition({width * Curve::Ease().At(std::min(share * 2, 1.0f)), 0, 0});
		row.layout.height = height * Curve::Ease().At(std::min(2 - share * 2, 1.0f));
		row.Invalidate();
		co_await NextFrame();
	}
	// Place and height are restored because the row is used again. The goal is asked once more, as
	// a new period may have begun meanwhile.
	content->SetPosition({});
	row.layout.height = height;
	row.Invalidate();
	SetActive(!GetGoal().claimed);
}

// -- all of them

void DailyQuest::Show(DailyQuestList& newList) {
	// Only at the first call, so that opening the tab again does not connect twice.
	if (!list)
		newList.begun.Connect(this, &DailyQuest::ShowGoals);
	list = &newList;
	SetActive(true);
	ShowGoals();
}

void DailyQuest::ShowGoals() {
	for (size_t i = 0; i < itemList.size(); i++) {
		itemList[i]->Init(*list, i);
		itemList[i]->claimed.DisconnectAll();
		itemList[i]->claimed.Connect(this, &DailyQuest::Claim);
	}
	UpdateInfo();
	scrollView->ToStart();
}

void DailyQuest::UpdateInfo() {
	remainTimeLabel->SetText(Format("{0}: {1}", Locale::Text("초기화까지 남은 시간"), list->GetRemainTimeInfo()));
	claimAllButton->SetInteractable(list->CanClaim());
	info->SetActive(std::ranges::all_of(list->goals, &DailyQuestInfo::IsCompleted));
	for (const Ref<DailyQuestItem>& item : itemList)
		item->UpdateInfo();
}

void DailyQuest::Step() {
	if (list && FrameNumber() % 60 == 0)
		UpdateInfo();
}

void DailyQuest::Claim(DailyQuestInfo& goal) {
	Util::ShowClaimed(Mine<DailyQuestData>().Claim(goal));
	UpdateInfo();
}

void DailyQuest::OnClick_ClaimAll() {
	Util::ShowClaimed(Mine<DailyQuestData>().ClaimAll(*list));
	UpdateInfo();
}

/*
 * Lists the beginner missions that are not over, each with its number, title and rewards.
 * `Mission` gathers them from `MissionData` and fills a `MissionItem` for each. The button of a
 * cell claims through `MissionManager`, which takes no mission but goes by the state of the data.
 * After a success the cell's `claimed` signal makes the window fill its list again.
 */
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/reward_look.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "guide/mission_data.h"
#include "guide/screens/mission_manager.h"
#include "ui/cell_list.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"
#include "ui/window_entry.h"

// One of its rewards.
class MissionReward : public Component {
public:
	void Init(const AssetInfoClass& reward) {
		const RewardLook look = Util::GetRewardLook(reward);
		ground->SetName(look.frame);
		icon->Set(look.atlas, look.icon);
		amount->SetText(look.amount);
		// Kept for the tap, which comes when `look` is long gone.
		tooltip = look.tooltip;
	}
	void OnClick_Info() { ToolTip::Instance().Show(icon->GetNode(), tooltip); }

private:
	Ref<Sprite> ground;
	Ref<Sprite> icon;
	Ref<Label> amount;
	BIND(MissionReward, ground, icon, amount)
	HANDLERS(MissionReward, OnClick_Info)

	std::string tooltip;
};

// A mission of the beginner with its rewards.
class MissionItem : public Component {
public:
	void Init(const MissionInfo& newMission);
	void OnClick_GetReward();
	void Forget() { claimed.DisconnectAll(); }

	Signal<> claimed;

private:
	Ref<Widget> frame;
	Ref<Label> number;
	Ref<Label> progressTitle;
	Ref<Label> title;
	std::vector<Ref<MissionReward>> reward;
	Ref<Button> buttonGet;
	BIND(MissionItem, frame, number, progressTitle, title, reward, buttonGet)
	HANDLERS(MissionItem, OnClick_GetReward)
};

// All missions of the beginner whose reward is still to come.
class Mission : public Window {
public:
	void Show();

private:
	void UpdateMissionList();

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(Mission, scrollView, grid)

	CellList<MissionItem> missionList{"MissionItem"};
};

static const auto mission = WindowOf<Mission>(eMessageBoxType::Mission);

void MissionItem::Init(const MissionInfo& mission) {
	const std::vector<AssetInfoClass> rewards = mission.GetReward();
	const bool isCurrent = GuideState::Current().currentMission == mission.missionID;
	frame->frame = isCurrent || mission.completed ? "rowBright" : "row";
	// The ids count from 0, the player from 1: id 4 is shown as 5.
	number->SetText(std::to_string(int32_t(mission.missionID) + 1));
	progressTitle->SetText(Format("[{0}]", Locale::Text(isCurrent ? "진행중" : "대기중")));
	title->SetText(mission.GetTitle());
	// The cell has a fixed number of places. With two rewards and three places the third is
	// hidden; rewards beyond the places are not shown.
	for (size_t i = 0; i < reward.size(); i++) {
		reward[i]->SetActive(i < rewards.size());
		if (i < rewards.size())
			reward[i]->Init(rewards[i]);
	}
	buttonGet->SetInteractable(mission.completed);
}

void MissionItem::OnClick_GetReward() {
	// Without the reward display, as the toast below does that here. On a failure the reason has
	// been told already.
	if (!MissionManager::Instance().Claim(false))
		return;
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("보상을 받았습니다."));
	UIEffectManager::Instance().ShowEffect(*frame);
	// Comes last: it fills the list again, and this cell may then stand for another mission, while
	// the effect belongs to the claimed one.
	claimed();
}

void Mission::Show() {
	UpdateMissionList();
	// Only on opening. A claim calls `UpdateMissionList` alone, so the player is not thrown back
	// to the top.
	scrollView->ToStart();
}

void Mission::UpdateMissionList() {
	std::vector<const MissionInfo*> open;
	for (const MissionInfo& info : Mine<MissionData>().GetMissionList())
		if (!info.IsOver())
			open.push_back(&info);
	missionList.Show(grid.Get(), open, [this](MissionItem& cell, const MissionInfo* info) {
		cell.Init(*info);
		// The cell may have been filled before; an old connection left in place could update the
		// list twice for one claim.
		cell.Forget();
		cell.claimed.Connect(this, &Mission::UpdateMissionList);
	});
}

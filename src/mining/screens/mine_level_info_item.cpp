/*
 * Shows a miner's level and progress in one mine and keeps the progress current while it is on
 * screen. Init stores the pair, UpdateInfo redraws it and starts Fill, and Step takes over the bar
 * once Fill is done. The miner may be null, and then only the mine is shown.
 */
#include "mining/screens/mine_level_info_item.h"

#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "mining/user_miner_data.h"
#include "ui/doors/mining.h"
#include "ui/tool_tip.h"

void MineLevelInfoItem::Init(eMineType newMine, UserMinerInfo* newMiner) {
	mine = newMine;
	miner = newMiner;
	const MineItemInfo ore = Util::GetMineItem(mine);
	icon->Set(ore.GetAtlas(), ore.GetIcon());
	UpdateInfo();
}

void MineLevelInfoItem::UpdateInfo() {
	// Stopped before the bar is emptied, as a running Fill would write to it again and reads the
	// miner, who may now be null.
	filling.Stop();
	progressBar->SetValue(0);
	levelUpButton->SetInteractable(bool(miner));
	SetChecked(miner && miner->GetAllocatedMineType() == mine);
	// Kept so that OnResult can tell whether the level has changed since it was drawn.
	shownLevel = miner ? miner->GetMineLevel(mine) : 0;
	level->SetText(miner ? Format("{0} Lv", shownLevel) : "");
	info->SetText("");
	levelUpButton->style = "plain";
	if (!miner)
		return;
	ShowProgress();
	filling = Fill();
}

void MineLevelInfoItem::ShowProgress() {
	info->SetText(miner->GetMineProgressInfo(mine));
	levelUpButton->style = miner->CanMineLevelUp(mine) ? "primary" : "plain";
}

void MineLevelInfoItem::Step() {
	// Refreshes on every 60th frame, and not while Fill runs, so that two writers do not fight
	// over the bar.
	if (FrameNumber() % 60 != 0 || !miner || !filling.Done())
		return;
	ShowProgress();
	progressBar->SetValue(miner->GetMineProgress(mine));
}

Task<> MineLevelInfoItem::Fill() {
	const float length = Game::Current().random.Range(0.8f, 1.4f);
	// Read once, so the target stays put during the filling: at 0.6 progress, a curve value of 0.5
	// puts the bar at 0.3.
	const float progress = miner->GetMineProgress(mine);
	for (float time = 0; time < length; time += FrameTime()) {
		progressBar->SetValue(Curve::Ease().At(time / length) * progress);
		co_await NextFrame();
	}
	progressBar->SetValue(progress);
}

void MineLevelInfoItem::OnResult(eMessageBoxType, eMessageBoxResult, Node*) {
	// The kind of box and its answer do not matter; a changed level alone calls for a redraw.
	if (miner && miner->GetMineLevel(mine) != shownLevel)
		UpdateInfo();
}

void MineLevelInfoItem::OnClick_Icon() {
	std::string text = Util::GetMineName(mine);
	if (miner) {
		text = Format("[b]{0}[/b] {1}", text, Format(Locale::Text("{0} 레벨"), miner->GetMineLevel(mine)));
		if (checked->ActiveSelf())
			text = Format("{0}\r\n{1}", text, Locale::Text("배치됨"));
		text = Format("{0}\r\n{1}", text,
		              Format("{0}: {1}%", Locale::Text("채광량 증가"),
		                     ExtensionMethods::ToPercent(miner->GetMiningRateForLevel(mine, 0), 0)));
	}
	ToolTip::Instance().Show(icon->GetNode(), text);
}

void MineLevelInfoItem::OnClick_LevelUp() {
	// Needs a miner; UpdateInfo disables the button without one.
	Open::MineLevelUp(this, miner->id, mine);
}

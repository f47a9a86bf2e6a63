/*
 * Fills the window of one mine: its name, its base rate and the miner placed there. Show stores
 * the mine, writes the texts that don't depend on the miner and then calls UpdateInfo, which looks
 * the miner up again and rewrites the rest. A confirmed choice of miner comes back through
 * OnResult, which takes the same UpdateInfo path before the card turns. The guide arrow and the
 * tooltips read the stored miner, so the lookup has to come before them.
 */
#include "mining/screens/setting_mine.h"

#include "data/common_definition.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/user_data.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/card_info.h"
#include "mining/mine_items.h"
#include "mining/user_miner_data.h"
#include "ui/doors/mining.h"
#include "ui/tool_tip.h"

static const auto settingMine =
    WindowOf<SettingMine>(Open::SettingMine).Sample([] { Open::SettingMine(nullptr, eMineType::Mine1); });

void SettingMine::Show(eMineType newMine) {
	const auto explained = [](std::string_view korean) { return Format("{0} [u][?][/u]", Locale::Text(korean)); };
	mine = newMine;
	bg->addressableTextureKey = Util::GetMineBG(mine);
	bg->Show();
	title->SetText(Util::GetMineName(mine));
	subTitle->SetText(Format("{0}\r\n[sub]({1}: {2}%)[-]", Locale::Text("관리"), Locale::Text("기본 광물 채광율"),
	                         ExtensionMethods::ToPercent(Util::GetDefaultMiningRate(mine), 0)));
	abilityTitle->SetText(Format("- {0}", Locale::Text("능력치")));
	offlineTitle->SetText(explained("오프라인 채광량") + ":");
	mineLevelTitle->SetText("- " + explained("광산 채광량 레벨"));
	UpdateInfo();
	ShowQuestArrow();
}

// The miner is null when nobody works here. The abilities and the level row are given that null as
// well, since they are filled before the early return; the face, stars and name keep their old
// content inside the hidden container.
void SettingMine::UpdateInfo() {
	miner = Mine<UserMinerData>().GetAllocatedMiner(mine);
	allocatedContainer->SetActive(bool(miner));
	emptyContainer->SetActive(!miner);
	abilities->Show(miner.Get(), mine);
	mineLevelInfoItem->Init(mine, miner.Get());
	mineLevelInfoItem->SetChecked(false);
	if (!miner) {
		offlineValue->SetText("-");
		return;
	}
	face->Show(*miner->GetCard());
	stars->SetGrade(miner->grade);
	stars->PopIn();
	minerName->SetText(GetMinerTitle(*miner));
	minerInfo->SetText(miner->GetMinerInfo());
	// The amount is asked for one minute, so a result of 5 reads "5개/m".
	const int64_t aMinute = miner->GetOfflineMiningAmount(mine, 1);
	offlineValue->SetText(Format("{0}/m", Format(Locale::Text("{0}개"), ExtensionMethods::ToNumberFormat(aMinute))));
}

void SettingMine::ShowQuestArrow() const {
	GuideState& guide = GuideState::Current();
	if (guide.currentMission == eMissionID::PlacingMiner)
		guide.arrowAsked(miner ? change.Get() : plus.Get());
}

void SettingMine::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type != eMessageBoxType::SelectMiner)
		return;
	// Without a confirmation the miner is unchanged, so only the arrow is asked for again.
	if (result != eMessageBoxResult::Confirm)
		return ShowQuestArrow();
	UpdateInfo();
	TurnCard();
	// The guide goes on outside.
	if (GuideState::Current().currentMissionInAll == eMissionID::PlacingMiner)
		Call(this, 0.1f, &SettingMine::OnClick_Close);
}

// A new miner's card turns over once.
Task<> SettingMine::TurnCard() {
	// The curve is read at the share of time passed, from 0 up to just under 1, and stretches the
	// card in width only. The loop ends before it reaches 1, so the full scale is set once more
	// after it; otherwise the card would keep the width of its last frame.
	constexpr float length = 0.35f;
	for (float time = 0; time < length; time += FrameTime()) {
		card->SetScale({Curve::Pop().At(time / length), 1, 1});
		co_await NextFrame();
	}
	card->SetScale(1);
}

void SettingMine::OnClick_SetMiner() {
	Open::SelectMiner(this, mine);
}

void SettingMine::OnClick_MinerInfo() {
	if (miner)
		ToolTip::Instance().Show(minerInfo->GetNode(), miner->GetMinerInfo());
}

void SettingMine::OnClick_LevelInfo() {
	ToolTip::Instance().Show(mineLevelTitle->GetNode(),
	                         Locale::Text("광부의 특성과 승급 레벨, 광산 레벨에 따라 채광량이 증가 합니다."));
}

// An empty mine has no rate to quote, so its text takes the hours as {0}, while the text with a
// miner takes the rate first and the hours as {1}.
void SettingMine::OnClick_OfflineInfo() {
	constexpr int32_t hours = CommonDefinition::MAX_OFFLINE_HOURS;
	const std::string text =
	    miner
	        ? Format(Locale::Text("오프라인(최소 10분간 게임 미접속 상태) 시 분당 {0}개의 광물이 자동으로 채굴되며, "
	                              "오프라인 최대 적용 시간은 {1}시간 입니다."),
	                 ExtensionMethods::ToNumberFormat(int64_t(miner->GetOfflineMiningAmount(mine, 1))), hours)
	        : Format(Locale::Text("광부를 배치하면 오프라인(최소 10분간 게임 미접속 상태) 시 광물이 자동으로 채굴되며, "
	                              "오프라인 최대 적용 시간은 {0}시간 입니다."),
	                 hours);
	ToolTip::Instance().Show(offlineTitle->GetNode(), text);
}

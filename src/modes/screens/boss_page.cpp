/*
 * Runs the page on which the player picks a boss level and fights or sweeps it, shared by the
 * personal boss and the personal raid. Each of the two hands its level manager to Init from Made;
 * from then on the page draws whatever that manager says and redraws when its changed signal
 * fires. The buttons change the manager's state or start a task, and the two kinds differ in the
 * land picture, the note and the extra layout. Without user data Init is skipped, and Shown then
 * does nothing.
 */
#include "modes/screens/boss_page.h"

#include "battle/screens/dungeon_info_ui.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/qualities.h"
#include "data/reward_look.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "modes/screens/pvp_ui.h"
#include "modes/ticket_manager.h"
#include "ui/doors/modes.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

// Initialising these makes the calls to Offer at start-up, before a page is needed; the variables
// are there to hold the result.
static const bool bossOffered = PvPUI::Offer(ePvPMenu::SingleWorldBoss, "PersonalBoss");
static const bool raidOffered = PvPUI::Offer(ePvPMenu::SingleRaid, "PersonalRaid");

// -- a reward

void BossRewardItem::Init(const SpecialDungeonRewardInfo& shown) {
	reward = shown;
	const RewardLook look = Util::GetRewardLook(reward.asset);
	// An item gets its own ground and no number; other assets show their amount.
	const bool isItem = reward.asset.assetType == eAssetType::Item;
	ground->SetName(isItem ? "quality_s" : "quality_g");
	icon->Set(look.atlas, look.icon);
	amountContainer->SetActive(!isItem);
	amountLabel->SetText(std::to_string(reward.asset.amount));
	dropRateLabel->SetText(reward.GetDropPercentage() + "%");
}

void BossRewardItem::OnClick_Item() {
	ToolTip::Instance().Show(icon->GetNode(), Util::GetRewardLook(reward.asset).tooltip);
}

// -- the page

void BossPage::Init(BossLevels& shown) {
	// Kept as a pointer, so the manager has to outlive the page. The methods below use it
	// unchecked, except for Shown.
	levels = &shown;
	LocaleManager::Instance().Add(this);
	tickets->Init(levels->rules.ticket);
	ticketIcons->SetName(TicketManager::GetIcon(levels->rules.ticket));
	levels->changed.Connect(this, [this] {
		// While the page is hidden a change is passed over, since Shown calls UpdateInfo anyway.
		if (Active())
			UpdateInfo();
	});
}

void BossPage::Shown() {
	if (!levels)
		return;
	UpdateInfo();
	scrollView->ToStart();
}

void BossPage::UpdateInfo() {
	const int32_t shown = levels->GetSelectLevel();
	const std::vector<eUnitID> list = levels->GetBossList(shown);
	land->SetName(GetLand());
	// Pictures 0, 1 and 2 take bosses 0, 2 and 1, so the second boss stands in the picture that
	// SlideIn treats as the middle. The list needs three entries, as at() throws on a shorter one.
	for (size_t i = 0; i < bosses.size(); i++)
		bosses[i]->SetName(std::string(EnumName(list.at((i * 2) % 3))));
	level->SetText(Format(Locale::Text("{0} 레벨"), shown));
	prev->SetInteractable(shown > 1);
	// The highest level on offer is the manager's limit: with a limit of 7, level 6 can still go
	// on and level 7 cannot.
	next->SetInteractable(shown < levels->GetMaxClearLevel());
	lockIcon->SetName(levels->IsLocked() ? "icon_rock_on2" : "icon_rock_off2");
	// Stored for OnClick_BattlePower, which shows the same figure at more length.
	battlePower = levels->GetBattlePower(shown);
	battlePowerLabel->SetText(ExtensionMethods::ToAbbFormat(battlePower));
	ownPower->SetText(ExtensionMethods::ToAbbFormat(levels->owner.Get<UserCharacterData>().GetTotalBattlePower(-1)));

	rewardLabel->SetText(Locale::Text("클리어\r\n보상"));
	rewards.Show(grid.Get(), levels->GetRewardTable(),
	             [](BossRewardItem& cell, const SpecialDungeonRewardInfo& reward) { cell.Init(reward); });
	// OnClick_Start asks CanSweep again to choose its branch, so label, style and action rest on
	// one test.
	startLabel->SetText(Locale::Text(levels->CanSweep() ? "소탕하기" : "전투 시작"));
	startButton->style = levels->CanSweep() ? "secondary" : "primary";
	startButton->SetInteractable(true);
	tickets->UpdateInfo();
}

void BossPage::Turn(int32_t step) {
	// Slides only if the manager accepts the level. The redraw is not done here, as it hangs on
	// the changed signal.
	if (levels->SetSelectLevel(levels->GetSelectLevel() + step))
		sliding = SlideIn();
}

// From their sides; the one in the middle grows.
Task<> BossPage::SlideIn() {
	constexpr float length = 0.2f, way = 60; // px
	const auto place = [this](float share) {
		// At an eased share of 0.5 the outer two are still 30 px away, which puts their margins at
		// -44, and the middle one has scale 0.95. At the end the margins are -14 and the scale is
		// 1.
		const float away = way * (1 - Curve::Out().At(share));
		bosses.at(0)->layout.left = -14 - away;
		bosses.at(1)->layout.right = -14 - away;
		bosses.at(0)->Invalidate();
		bosses.at(2)->GetNode()->SetScale(0.9f + 0.1f * Curve::Out().At(share));
	};
	for (float time = 0; time < length; time += FrameTime()) {
		place(time / length);
		co_await NextFrame();
	}
	// The loop stops at the first frame past the length, so without this the bosses would stay a
	// little short of their places.
	place(1);
}

void BossPage::OnClick_Lock() {
	levels->UpdateLock();
	snapping = Snap();
}

Task<> BossPage::Snap() {
	constexpr float length = 0.15f;
	for (float time = 0; time < length; time += FrameTime()) {
		// Shrinks from 1.3 to 1, with 1.15 at half time; the line after the loop sets the exact
		// end.
		lockIcon->GetNode()->SetScale(1.3f - 0.3f * time / length);
		co_await NextFrame();
	}
	lockIcon->GetNode()->SetScale(1);
}

void BossPage::OnClick_BattlePower() {
	// The player's power is read anew at the click, while that of the boss dates from the last
	// UpdateInfo.
	const int64_t own = levels->owner.Get<UserCharacterData>().GetTotalBattlePower(-1);
	Toast::Instance().Show(eToastType::BottomMessage,
	                       Format("{0}: {1}\r\n{2}: {3}", Locale::Text("보스 전투력"),
	                              ExtensionMethods::ToWithAbbFormat(battlePower), Locale::Text("내 전투력"),
	                              ExtensionMethods::ToWithAbbFormat(own)) +
	                           GetNote());
}

void BossPage::OnClick_PurchaseTicket() {
	Open::PurchaseTicket(this, levels->rules.ticket);
}

void BossPage::OnClick_Start() {
	if (!levels->CanSweep()) {
		// CanStart is asked before the fight, and its outcome told, so a refusal leaves the button
		// usable.
		if (Util::TellOutcome(levels->CanStart()))
			Fight();
		return;
	}
	if (!Util::TellOutcome(levels->Sweep()))
		return;
	tickets->UpdateInfo();
	// The rewards are fetched after Sweep has succeeded, and the ticket display is refreshed
	// first.
	DungeonInfoUI::Instance().Show(eBattleResult::Win, levels->GetRewards(), {.justShow = true, .mailed = true});
}

Task<> BossPage::Fight() {
	// Disabled while the task waits, so that a second press cannot start another fight; enabled
	// again whether or not the fight was entered.
	startButton->SetInteractable(false);
	const bool entered = co_await levels->Fight();
	startButton->SetInteractable(true);
	if (!entered)
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
}

// -- both of them

void PersonalBoss::Made() {
	if (DataManager::Instance().userData)
		Init(Mine<WorldBossManager>());
}

std::string PersonalBoss::GetLand() const {
	// Rows count from 0 and pictures from 1: row 0 shows view_boss1.
	return Format("view_boss{0}", WorldBossManager::GetBossRow(levels->GetSelectLevel()) + 1);
}

std::string PersonalRaid::GetNote() const {
	// Begins with line breaks because it is appended to the text of the battle power toast.
	return "\r\n\r\n" + Locale::Text("전투 시 내가 소유한 모든 영웅들이 자동으로 전투에 참여합니다.");
}

void PersonalRaid::Made() {
	// Leaves before the extra layout is loaded, so without user data neither the page nor the box
	// is set up.
	if (!DataManager::Instance().userData)
		return;
	Init(Mine<PersonalRaidManager>());
	Layouts::Load("RaidLuckyBox", extra.Get());
	extra->SetActive(true);
}

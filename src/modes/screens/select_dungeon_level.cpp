/*
 * Lists the cleared levels of a dungeon from the highest down; the highest starts a fight, a lower
 * one is swept for its rewards at once. Show keeps a pointer to the dungeon, which must stay valid
 * as long as the panel uses it. A fight goes from OnEntered through AskServer, which tests the
 * connection, and TakeAnswer to Fight, and meanwhile the buttons and closing are off.
 */
#include "modes/screens/select_dungeon_level.h"

#include "battle/screens/dungeon_info_ui.h"
#include "data/asset_names.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "modes/dungeon_data.h"
#include "modes/dungeon_fights.h"
#include "net/shared_requests.h"
#include "ui/doors/dialogs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

#include <algorithm>

// -- a level

void SelectDungeonLevelItem::Init(const DungeonInfo& dungeon, int32_t shownLevel) {
	level = shownLevel;
	// With 7 as the highest cleared level, 6 is swept and 7 is entered as a fight.
	const bool sweeps = level < dungeon.GetMaxClearedLevel();
	land->SetName("view_" + std::string(EnumName(dungeon.id)));
	icon->Set(DungeonInfo::GetBossAtlas(), dungeon.GetBossIcon());
	title->SetText(Format("{0} Lv.{1}", dungeon.GetName(), level));
	dropRateTitle->SetText(Format("{0}:", Locale::Text("보상")));
	button->SetText(Locale::Text(sweeps ? "소탕" : "던전 입장"));
	enterButton->style = sweeps ? "secondary" : "primary";
	enterButton->SetInteractable(true);
	ticketIcon->SetName(Util::GetAssetSprite(eAssetType::DungeonTicket));
	ticketAmount->SetText(std::to_string(DungeonFights::GetNeedTicketCount(dungeon.id)));
	ShowDrops(dungeon);

	using enum eItemQuality;
	const float best = DungeonInfo::GetDropRatePercentage(S, level);
	const int32_t bestCount = DungeonInfo::GetDropCount(S, level);
	const auto text = [](int32_t count, const std::string& chance) { return Format("x{0}\r\n{1}%", count, chance); };
	const std::string bestText = text(bestCount, ExtensionMethods::ToDecimalPointFormat(best, 1));
	dropRateLabel.at(0)->SetText(Format("x{0}", DungeonInfo::GetDropCount(B, level)));
	dropRateLabel.at(1)->SetText(
	    text(DungeonInfo::GetDropCount(A, level),
	         ExtensionMethods::ToDecimalPointFormat(DungeonInfo::GetDropRatePercentage(A, level), 0)));
	dropRateLabel.at(2)->SetText(bestText);
	// The fourth label is derived from the third. Below 0.1% it repeats it; otherwise it shows
	// half the count, at least 1, and half the chance, at most 5. So 3 pieces at 12% become 1
	// piece at 5%.
	dropRateLabel.at(3)->SetText(
	    best < 0.1f ? bestText : text(std::max(bestCount / 2, 1), Format("{0}", std::clamp(best / 2, 0.0f, 5.0f))));
}

// Takes the list by value, because the task runs on for many frames after OnEntered has returned.
// Each card is awaited, so the cards that match hop one after another.
Task<> SelectDungeonLevelItem::ShowSwept(std::vector<int32_t> itemIDs) {
	constexpr float length = 0.25f, height = 0.15f;
	for (size_t i = 0; i < dropItem.size(); i++) {
		if (std::ranges::find(itemIDs, int32_t(dropItem[i].row->itemID)) == itemIDs.end())
			continue;
		Node& card = *dropIcon.at(i)->GetNode()->Parent();
		for (float time = 0; time < length; time += FrameTime()) {
			// A straight rise and fall: 1 at the start, 1.15 after 0.125 seconds, and 1 again at
			// 0.25.
			card.SetScale(1 + height * (1 - std::abs(2 * time / length - 1)));
			co_await NextFrame();
		}
		card.SetScale(1);
	}
}

// -- the panel

void SelectDungeonLevel::Made() {
	LocaleManager::Instance().Add(this);
	tickets->Init(eAssetType::DungeonTicket);
	for (const Ref<SelectDungeonLevelItem>& item : list)
		item->entered.Connect(this, &SelectDungeonLevel::OnEntered);
}

void SelectDungeonLevel::Show(DungeonInfo& shown) {
	dungeon = &shown;
	SetActive(true);
	Game::Current().input.Opens(0.45); // sweeping costs a ticket, but is often meant
	UpdateInfo();
	scrollView->ToStart();
}

void SelectDungeonLevel::UpdateInfo() {
	// Nothing can be drawn until Show has set the dungeon.
	if (!dungeon)
		return;
	land->SetName("view_" + std::string(EnumName(dungeon->id)));
	boss->SetName(dungeon->GetBossIcon());
	icon->Set(dungeon->GetAtlas(), dungeon->GetIcon());
	title->SetText(dungeon->GetName());
	tickets->UpdateInfo();
	int32_t level = dungeon->GetMaxClearedLevel();
	// The level falls by one per item, and items that would get 0 or less are hidden. With 3
	// cleared levels and five items, they show 3, 2 and 1, and two disappear.
	for (const Ref<SelectDungeonLevelItem>& item : list) {
		item->SetActive(level > 0);
		if (level > 0)
			item->Init(*dungeon, level--);
	}
	SetEnableButton(true);
	GuideState& guide = GuideState::Current();
	// The first item has the highest level, so the arrow points at the button that starts a fight.
	if (Active() && guide.currentMission == eMissionID::DungeonClear)
		guide.arrowAsked(list.at(0)->GetEnterButton());
}

void SelectDungeonLevel::SetEnableButton(bool enable) {
	enabled = enable;
	for (const Ref<SelectDungeonLevelItem>& item : list)
		item->SetEnableButton(enable);
}

void SelectDungeonLevel::OnEntered(SelectDungeonLevelItem& item) {
	// The same border as in Init, so the button does what its text says.
	if (item.GetLevel() >= dungeon->GetMaxClearedLevel()) {
		if (Util::TellOutcome(Mine<DungeonFights>().CanStart(dungeon->id), this))
			AskServer();
		return;
	}
	if (!Util::TellOutcome(Mine<DungeonFights>().Sweep(dungeon->id, item.GetLevel()), this))
		return;
	std::vector<int32_t> itemIDs;
	for (const AssetInfoClass& reward : Mine<DungeonFights>().GetRewards())
		itemIDs.push_back(reward.itemID);
	item.ShowSwept(std::move(itemIDs));
	// A sweep costs a ticket, so the count is drawn again.
	tickets->UpdateInfo();
	DungeonInfoUI::Instance().Show(eBattleResult::Win, Mine<DungeonFights>().GetRewards(),
	                               {.justShow = true, .mailed = true});
}

void SelectDungeonLevel::AskServer() {
	// Switched off before the request goes out, so a second press can't send another. TakeAnswer
	// or Fight switches them on again.
	SetEnableButton(false);
	LoadingIndicatorManager::Instance().SetShow(true);
	// A request that can't be sent ends like one without an answer: null brings the buttons back
	// and asks for a connection.
	if (!Requests::Send(this, RequestJustCheckConnect(), &SelectDungeonLevel::TakeAnswer))
		TakeAnswer(nullptr);
}

void SelectDungeonLevel::TakeAnswer(const ReplyUnread* answer) {
	LoadingIndicatorManager::Instance().SetShow(false);
	// The panel may have been hidden during the wait. Then no fight starts, and the buttons are
	// merely enabled for the next time.
	if (answer && Active()) {
		Fight();
		return;
	}
	SetEnableButton(true);
	if (!answer)
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::NeedToConnect);
}

Task<> SelectDungeonLevel::Fight() {
	const bool entered = co_await Mine<DungeonFights>().Fight(dungeon->id);
	// Needed in both cases, since the panel can be opened again after a fight too.
	SetEnableButton(true);
	if (!entered)
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
}

void SelectDungeonLevel::OnClick_Close() {
	// Closing waits until the request and the fight that may follow are over.
	if (!enabled)
		return;
	SetActive(false);
	closed();
}

void SelectDungeonLevel::OnClick_LevelDown() {
	Open::SimpleConfirm(this, Locale::Text("최대 클리어 레벨을 10레벨만큼 감소시킬까요?"));
}

void SelectDungeonLevel::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		Mine<DungeonFights>().LevelDown(dungeon->id);
	// Drawn again after any result; only a confirmed question has lowered the level before.
	UpdateInfo();
}

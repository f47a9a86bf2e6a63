/*
 * Draws a dungeon's card in the menu and starts the gold dungeon's fight from it. Init picks one
 * of two layouts: the gold dungeon gets the ranking and a battle button, the others get their
 * drops and an enter button. UpdateText and UpdateTime refill what changes with language and
 * clock; both read the dungeon that Init stored, so Init has to come first.
 */
#include "modes/screens/dungeon_item.h"

#include "data/my_player.h"
#include "data/outcome.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "items/item_names.h"
#include "modes/dungeon_data.h"
#include "modes/dungeon_fights.h"
#include "modes/gold_hunt.h"
#include "ui/doors/social.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <cmath>
#include <numbers>

using enum eDungeonType;

void DungoenDropAsset::OnClick() {
	ToolTip::Instance().Show(icon->GetNode(),
	                         Locale::Text("황금 고블린에게 데미지를 입히면 피해량에 따라 골드를 획득할 수 있습니다."));
}

// -- what it drops

void DungeonDrops::ShowDrops(const DungeonInfo& dungeon) {
	// Emptied first, because its growing size is also the index of the next icon in the loop.
	dropItem.clear();
	// Quality and index within that quality, in the order of the icons. Place 3, explained by
	// OnClick_Reward4, is thus the second S item. The dungeon must have an item for each pair.
	constexpr std::pair<eItemQuality, int32_t> places[] = {
	    {eItemQuality::B, 0}, {eItemQuality::A, 0}, {eItemQuality::S, 0}, {eItemQuality::S, 1}};
	for (const auto& [quality, index] : places) {
		const ItemInfo item = dungeon.GetDropItem(quality, index).value();
		dropIcon.at(dropItem.size())->Set(Util::GetAtlas(item), Util::GetSprite(item));
		dropItem.push_back(item);
	}
}

void DungeonDrops::Explain(size_t place) const {
	ToolTip::Instance().Show(dropIcon.at(place)->GetNode(), Util::GetItemTooltipWithTitle(dropItem.at(place)));
}

// -- the card

void DungeonItem::Init(DungeonInfo& shown) {
	// The card refers to the caller's object and reads it again later, so that object must outlive
	// the card.
	dungeon = &shown;
	const bool gold = shown.id == GoldDungeon;
	land->SetName("view_" + std::string(EnumName(shown.id)));
	boss->SetName(shown.GetBossIcon());
	reward1Container->SetActive(!gold);
	reward3Container->SetActive(gold);
	ranking->SetActive(gold);
	enterButtonContainer->SetActive(!gold);
	battleButtonContainer->SetActive(gold);
	if (!gold)
		ShowDrops(shown);
	UpdateText();
	UpdateTime();
}

void DungeonItem::UpdateText() {
	title->SetText(dungeon->GetName());
	rewardLabel->SetText(Format("{0}:", Locale::Text("획득 가능 보상")));
	battleButtonLabel->SetText(Locale::Text("던전 입장"));
	needTicketCountLabel->SetText(std::to_string(DungeonFights::GetNeedTicketCount(dungeon->id)));
}

void DungeonItem::UpdateTime() {
	const bool gold = dungeon->id == GoldDungeon;
	// Only the gold dungeon has a wait. The others count as 0, which hides their timer, so shine
	// has to ask for gold as well.
	const int64_t wait = gold ? GoldHunt::GetWaitSec(eGoldHunt::Dungeon) : 0;
	timerContainer->SetActive(wait > 0);
	shine->SetActive(gold && wait == 0);
	leftTimeLabel->SetText(Util::GetRemainTimeInfoShortText(wait));
}

// The bosses breathe.
void DungeonItem::Step() {
	// Frames may pass before Init has set the dungeon.
	if (!dungeon)
		return;
	constexpr double length = 2;
	// The wave runs from 0 to 2, so the scale runs from 1 to 1.03. The id shifts each boss by 0.3
	// of a cycle, which keeps neighbours out of step.
	const double wave =
	    1 - std::cos((Game::Current().Time() / length + double(dungeon->id) * 0.3) * 2 * std::numbers::pi);
	boss->GetNode()->SetScale(1 + 0.015f * float(wave));
	if (FrameNumber() % 60 == 0)
		UpdateTime();
}

void DungeonItem::OnClick_Battle() {
	if (!entering && Util::TellOutcome(Mine<DungeonFights>().CanStart(dungeon->id), static_cast<iMessageBox*>(nullptr)))
		Fight();
}

Task<> DungeonItem::Fight() {
	// Stays true across the await, so OnClick_Battle ignores further taps meanwhile. It is cleared
	// before the result is checked, so a failed entry can be tried again.
	entering = true;
	const bool entered = co_await Mine<DungeonFights>().Fight(dungeon->id);
	entering = false;
	if (!entered)
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
}

void DungeonItem::OnClick_LeftTime() {
	Util::TellOutcome(Mine<DungeonFights>().CanStart(dungeon->id), eToastType::BottomMessage);
}

void DungeonItem::OnClick_Ranking() {
	Open::RankingLog(nullptr, eRankingLogType::GoblinDungeon);
}

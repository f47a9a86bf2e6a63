/*
 * Lists the miners who can be allocated to one mine and places the one chosen. Show keeps the
 * mine, fills a cell for each miner and connects the cell's signal to SetMiner. That asks the
 * miner's own UserMinerData to place him, and a success closes the window.
 */
#include "mining/screens/select_miner.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/card_info.h"
#include "mining/user_miner_data.h"
#include "ui/doors/mining.h"
#include "ui/icons.h"
#include "ui/one_by_one.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

static const auto selectMiner =
    WindowOf<SelectMiner>(Open::SelectMiner).Sample([] { Open::SelectMiner(nullptr, eMineType::Mine1); });

// -- one of them

void SelectMinerItem::Init(eMineType newMine, UserMinerInfo& newMiner) {
	mine = newMine;
	miner = &newMiner;
	// The card is dereferenced without a check, so a miner passed in must have one.
	const iCardInfo& card = *miner->GetCard();
	face->Show(card);
	stars->SetGrade(miner->grade);
	Util::SetCountQualityFrame(*countFrame, card.GetQuality());
	count->SetText(Util::GetCountText(card.GetCount()));
	const MineItemInfo ore = Util::GetMineItem(mine);
	mineIcon->Set(ore.GetAtlas(), ore.GetIcon());
	level->SetText(Format("{0} Lv", miner->GetMineLevel(mine)));
}

void SelectMinerItem::OnClick_MineIcon() {
	Toast::Instance().Show(eToastType::CenterMessage,
	                       Format(Locale::Text("{0}에서 채광량이 {1}% 증가 합니다."), Util::GetMineName(mine),
	                              ExtensionMethods::ToPercent(miner->GetMiningRateForLevel(mine, 0), 0)));
}

void SelectMinerItem::OnClick_Item() {
	Open::ShowMinerInfo(this, miner->id, mine);
}

// -- all of them

void SelectMiner::Show(eMineType newMine) {
	mine = newMine;
	bg->addressableTextureKey = Util::GetMineBG(mine);
	bg->Show();
	title->SetText(Util::GetMineName(mine));
	const std::vector<UserMinerInfo*> miners = Mine<UserMinerData>().GetAllocatableMiners(mine);
	// The hint takes the place of the list: it is visible only when no miner can be allocated.
	info->SetActive(miners.empty());
	info->SetText(Format("{0}\r\n{1}", Locale::Text("선택 가능한 광부가 없습니다."),
	                     Locale::Text("광부 카드 소환을 통해 광부를 추가해 보세요.")));
	minerList.Show(grid.Get(), miners, [this](SelectMinerItem& cell, UserMinerInfo* miner) {
		cell.Init(mine, *miner);
		// A cell loses its listeners in Forget, so it has to be connected again each time it is
		// filled.
		cell.selected.Connect(this, &SelectMiner::SetMiner);
	});
	scrollView->ToStart();
	std::vector<Ref<Node>> cells;
	for (size_t i = 0; i < minerList.size(); i++)
		cells.emplace_back(minerList[i].GetNode());
	OneByOne::Play(*grid, std::move(cells));
	GuideState& guide = GuideState::Current();
	// During the mission to place a miner, the guide's arrow is asked to point at the first cell's
	// button. The size is checked because the list can be empty.
	if (guide.currentMission == eMissionID::PlacingMiner && minerList.size() > 0)
		guide.arrowAsked(minerList[0].GetSelectButton());
}

void SelectMiner::SetMiner(UserMinerInfo& miner) {
	// A refusal is told to the player and leaves the window open for another choice.
	if (Util::TellOutcome(miner.owner.Get<UserMinerData>().PlaceMiner(miner, mine)))
		OnClick_Confirm();
}

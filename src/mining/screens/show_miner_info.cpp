/*
 * Shows one miner with his abilities, his promotion progress and a row for each mine. Show looks
 * him up by id, fills what a promotion leaves alone and orders the mines, while UpdateInfo holds
 * what is written again after a promotion.
 */
#include "mining/screens/show_miner_info.h"

#include "data/my_player.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/card_info.h"
#include "mining/user_miner_data.h"
#include "ui/doors/mining.h"
#include "ui/icons.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

#include <algorithm>

static const auto showMinerInfo =
    WindowOf<ShowMinerInfo>(Open::ShowMinerInfo).Sample([] { Open::ShowMinerInfo(nullptr, eMinerID::Miner1A); });

void ShowMinerInfo::Show(eMinerID id, std::optional<eMineType> mine) {
	miner = Mine<UserMinerData>().GetMiner(id);
	abilityTitle->SetText(Format("- {0}", Locale::Text("능력치")));
	mineTitle->SetText(Format("- {0}", Locale::Text("광산별 레벨")));
	face->Show(*miner->GetCard());
	Util::SetCountQualityFrame(*countFrame, miner->GetCard()->GetQuality());
	desc->SetText(miner->GetMinerInfo());
	UpdateInfo();
	stars->PopIn();

	// The mine he works in wins over the one the caller asked for. If neither exists, the
	// comparison below holds for each index and the mines keep their plain order. With mine 2
	// first among five, the rows read 2, 0, 1, 3, 4.
	const std::optional<eMineType> first = miner->IsAllocated() ? miner->GetAllocatedMineType() : mine;
	size_t cell = 0;
	if (first)
		mines[cell++]->Init(*first, miner.Get());
	for (size_t i = 0; i < mines.size(); i++)
		if (eMineType(i) != first)
			mines[cell++]->Init(eMineType(i), miner.Get());
	scrollView->ToStart();
}

void ShowMinerInfo::UpdateInfo() {
	const iCardInfo& card = *miner->GetCard();
	minerName->SetText(GetMinerTitle(*miner));
	stars->SetGrade(miner->grade);
	abilities->Show(miner.Get(), std::nullopt);
	count->SetText(Util::GetCountText(card.GetCount()));
	promoteContainer->SetActive(!card.HasAllStars());
	maxLabel->SetActive(card.HasAllStars());
	// The card count can exceed what a promotion takes: 30 of 20 gives 1.5, which the bar caps at
	// 1 while the label still reads 30/20.
	promotionBar->SetValue(std::min(card.GetProgressForPromote(), 1.0f));
	promotionLabel->SetText(Format("{0}/{1}", card.GetCount(), card.GetCountForPromote()));
	promoteButton->SetInteractable(card.CanPromote());
}

void ShowMinerInfo::OnClick_Desc() {
	ToolTip::Instance().Show(desc->GetNode(), miner->GetMinerInfo());
}

void ShowMinerInfo::OnClick_Promote() {
	// Zero means that nothing was promoted, so there is nothing to save or celebrate.
	if (miner->GetCard()->DoPromote() == 0)
		return;
	miner->owner.Save();
	UIEffectManager::Instance().ShowEffect(*face->Get<Widget>(), "PromoteBurst", 1.5f);
	UpdateInfo();
	stars->PopIn();
}

/*
 * Shows what the next level in a mine brings and costs, and raises it on request. Show finds the
 * miner and fills the parts that stay the same, then UpdateInfo writes those that depend on the
 * level. A successful raise runs UpdateInfo again, so the window can be used for several levels in
 * a row.
 */
#include "mining/screens/mine_level_up.h"

#include "data/my_player.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/card_info.h"
#include "mining/user_miner_data.h"
#include "ui/doors/mining.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_effects.h"

static const auto mineLevelUp = WindowOf<MineLevelUp>(Open::MineLevelUp).Sample([] {
	Open::MineLevelUp(nullptr, eMinerID::Miner1A, eMineType::Mine1);
});

void MineLevelUp::Show(eMinerID id, eMineType newMine) {
	mine = newMine;
	// The id must belong to an existing miner, since the result is used below without a check.
	miner = Mine<UserMinerData>().GetMiner(id);
	bg->addressableTextureKey = Util::GetMineBG(mine);
	bg->Show();
	title->SetText(Util::GetMineName(mine));
	levelUpTitle->SetText(Format("- {0}", Locale::Text("레벨업 시")));
	materialTitle->SetText(Format("- {0}", Locale::Text("레벨업 필요 재료")));
	amountTitle->SetText(Format("{0}:", Locale::Text("채광량")));
	const MineItemInfo item = Util::GetMineItem(mine);
	ore->Set(item.GetAtlas(), item.GetIcon());
	face->Show(*miner->GetCard());
	cardIcon->Set(miner->GetAtlas(), miner->GetPortrait());
	UpdateInfo();
}

void MineLevelUp::UpdateInfo() {
	// Takes an offset from the current level: at level 4, offsets 0 and 1 give the two sides of 4
	// → 5.
	const auto level = [this](int32_t plus) {
		return Format(Locale::Text("{0} 레벨"), miner->GetMineLevel(mine) + plus);
	};
	const auto rate = [this](int32_t plus) {
		return ExtensionMethods::ToPercent(miner->GetMiningRateForLevel(mine, plus), 0);
	};
	const bool learned = miner->CanMineLevelUp(mine);
	stars->SetGrade(miner->grade);
	// Button and notice hang on the same condition, so exactly one of them is in effect.
	levelUpButton->SetInteractable(learned);
	notice->SetActive(!learned);
	levelValue->SetText(Format("{0} → {1}", level(0), level(1)));
	amountValue->SetText(Format("{0}% → {1}%", rate(0), rate(1)));
	cardCount->SetText(Format("{0}/{1}", miner->GetHaveCardCount(), miner->GetNeedCardCountForMineLevelUp(mine)));
	goldAmount->SetText(ExtensionMethods::ToAbbFormat(miner->GetNeedGoldAmountForMineLevelUp(mine)));
}

void MineLevelUp::OnClick_Card() {
	Open::ShowMinerInfo(this, miner->id);
}

void MineLevelUp::OnClick_LevelUp() {
	// When the raise fails, the toast tells why and the figures stay as they are.
	if (!Util::TellOutcome(miner->owner.Get<UserMinerData>().LevelUpMine(*miner, mine), eToastType::CenterMessage))
		return;
	UIEffectManager::Instance().ShowEffect(*levelValue, "LevelUpBurst", 1.5f);
	// Has to follow the raise: after going from 4 to 5 the line reads 5 → 6, with the cards and
	// gold for that step.
	UpdateInfo();
}

/*
 * Lists the cards of one type, opens the summons, and promotes what is ready, with a window for
 * the result. Show sets the card type before anything reads it and fills the grid; UpdateInfo
 * refreshes the cells afterwards. Promotion goes from OnClick_Promote through a question, unless
 * the player has silenced it, to PromoteAll and the result window. Windows opened from here get
 * this one as caller and report to OnResult, which brings cards and arrow up to date.
 */
#include "heroes/screens/show_cards.h"

#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "heroes/user_character_info.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/heroes.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/text_effect.h"

namespace {

constexpr const char* question = "CardPromotionAllResult"; // the player can silence it for a day

// Never held, with few copies, and ready for promotions.
CardData& FillCards(eCardType type) {
	CardData& cards = CardData::Of(MyPlayer(), type);
	// Leaves out the indexes 3, 8, 13 and so on. The others gain 1 to 23 copies: index 1 gets 8,
	// index 4 gets 28 % 23 + 1 = 6.
	for (size_t i = 0; i < cards.cardList.size(); i++)
		if (i % 5 != 3)
			cards.cardList[i]->IncreaseCount(int32_t(i * 7 % 23) + 1);
	return cards;
}

void ShowSample(int type) {
	FillCards(eCardType(type));
	Open::ShowCards(nullptr, eCardType(type));
}

const auto showCards = WindowOf<ShowCards>(Open::ShowCards).Sample([] { ShowSample(int(eCardType::Hero)); });
const auto promotionResult = WindowOf<CardPromotionAllResult>(Open::CardPromotionAllResult).Sample([] {
	Open::CardPromotionAllResult(nullptr, eCardType::Hero, FillCards(eCardType::Hero).GetCardToPromoteList());
});
const bool ofMiners = Motifs::Add("ShowCardsOfMiners", &ShowSample, int(eCardType::Miner));

} // namespace

// -- the list

void ShowCards::Made() {
	// The signal can come while the list is not showing, hence the check in ShowGuideArrow.
	GuideState::Current().changed.Connect(this, &ShowCards::ShowGuideArrow);
}

void ShowCards::Show(eCardType type) {
	cardType = type;
	title->SetText(Locale::Text(cardType == eCardType::Hero ? "영웅 카드" : "광부 카드"));
	// There are few miners, in three tiers. The grid knows nothing of their scale, so its gaps have room for it.
	const bool few = cardType == eCardType::Miner;
	const float scale = few ? 1.3f : 1;
	grid->perLine = few ? 3 : 5;
	grid->gap = few ? 58 : 10;
	grid->padding.top = grid->padding.bottom = few ? 24 : 0;
	cardItemList.Show(
	    grid->GetNode(), GetCards().cardList, [&](CardItem& item, const std::unique_ptr<iCardInfo>& card) {
		    item.GetNode()->SetScale(scale);
		    item.Init(*card);
		    item.Forget();
		    // The inner lambda captures only `this`, since a tap comes after the locals of Show
		    // are gone.
		    item.clicked.Connect(this, [this](CardItem& tapped) { Util::ShowCardInfo(*tapped.GetCardInfo(), this); });
	    });
	grid->Invalidate();
	scrollView->ToStart();
	UpdateInfo();
	ShowGuideArrow();
}

CardData& ShowCards::GetCards() const {
	return CardData::Of(MyPlayer(), cardType);
}

void ShowCards::UpdateInfo() {
	for (size_t i = 0; i < cardItemList.size(); i++)
		cardItemList[i].UpdateInfo();
	promoteButton->SetInteractable(GetCards().CanPromote());
}

void ShowCards::ShowGuideArrow() {
	const eMissionID wanted = cardType == eCardType::Hero ? eMissionID::SummoningHero : eMissionID::SummoningMiner;
	if (MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::ShowCards) &&
	    GuideState::Current().currentMission == wanted)
		GuideState::Current().arrowAsked(recallLabel->GetNode());
}

void ShowCards::OnClick_Recall() {
	// One mission unlocks the summons of both types, while OnClick_Promote asks for the mission of
	// its own type. Both comparisons rely on the order of eMissionID.
	if (GuideState::Current().currentMissionInAll < eMissionID::SummoningMiner) {
		Util::TellOutcome(eOutcome::MissionsFirst);
		return;
	}
	GuideState::Current().arrowAsked(nullptr);
	Open::RecallCards(this, cardType);
}

void ShowCards::OnClick_Promote() {
	const eMissionID first = cardType == eCardType::Hero ? eMissionID::SummoningHero : eMissionID::SummoningMiner;
	if (GuideState::Current().currentMissionInAll < first) {
		Util::TellOutcome(eOutcome::MissionsFirst);
		return;
	}
	GuideState::Current().arrowAsked(nullptr);
	// While the question is silenced the promotion starts at once; otherwise it waits for the
	// Confirm in OnResult.
	if (Util::GetNeedToShowTodayConfirm(question))
		Open::SimpleConfirmToday(this, Locale::Text("일괄 승급을 진행할까요?"), Locale::Text("일괄 승급"), question);
	else
		PromoteAll();
}

void ShowCards::PromoteAll() {
	// Taken once and passed on, so that the skills and the result window go by the same cards.
	const std::vector<CardPromoteInfo> promoted = GetCards().GetCardToPromoteList();
	// A card may have no hero, and a hero no unit in UnitManager; both are passed over.
	for (const CardPromoteInfo& card : promoted)
		if (UserCharacterInfo* const hero = card.cardInfo->GetHero())
			if (Unit* const unit = UnitManager::Instance().GetHero(hero))
				unit->UpdateHeroSkill();
	Open::CardPromotionAllResult(this, cardType, promoted);
	ParticleEffectManager::Instance().ShowEffect(eParticleEffectType::PromoteEffect);
}

void ShowCards::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// The refresh can wait, since the result window that PromoteAll opens reports back here as
	// well.
	if (type == eMessageBoxType::SimpleConfirmToday && result == eMessageBoxResult::Confirm) {
		PromoteAll();
		return;
	}
	UpdateInfo();
	ShowGuideArrow();
}

// -- the result

void PromotionAllResultItem::Init(const CardPromoteInfo& info) {
	for (const Ref<CardItem>& item : {beforeItem, currentItem}) {
		item->Init(*info.cardInfo);
		item->SetHidePromoteContainer();
		item->SetHideCountContainer();
	}
	// The card already has its new grade, so the old one is counted back: grade 5 after 2
	// promotions shows 3 stars.
	beforeItem->SetStarCount(info.cardInfo->GetGrade() - info.promoteCount);
	plusLabel->SetText(Format("+{0}", info.promoteCount));
}

void CardPromotionAllResult::Show(eCardType, const std::vector<CardPromoteInfo>& promoted) {
	// The card type is not needed, as each entry brings its own card.
	resultItems.Show(grid.Get(), promoted,
	                 [](PromotionAllResultItem& item, const CardPromoteInfo& info) { item.Init(info); });
	scrollView->ToStart();
}

/*
 * Shows one card and answers taps on it. Init ties the cell to a card and UpdateInfo reads its
 * state again after changes, for heroes and miners alike.
 */
#include "heroes/screens/card_item.h"

#include "foundation/format.h"
#include "heroes/user_character_info.h"
#include "ui/doors/heroes.h"
#include "ui/doors/mining.h"
#include "ui/icons.h"

void CardItem::Init(iCardInfo& card) {
	cardInfo = &card;
	face->Show(card);
	Util::SetCountQualityFrame(*countFrame, card.GetQuality());
	// A reused cell may have had these hidden, so windows that want them hidden must do so after
	// Init.
	countContainer->SetActive(true);
	promoteContainer->SetActive(true);
	UpdateInfo();
}

// Overwrites what SetStarCount and SetLock have set, so windows that show other values set them
// afterwards.
void CardItem::UpdateInfo() {
	const UserCharacterInfo* const hero = cardInfo->GetHero();
	// A card without a hero is a miner's, and ownership is then read from the miner's state.
	SetLock(hero ? !hero->IsPurchased() : cardInfo->GetMiner()->purchased == 0);
	SetStarCount(cardInfo->GetGrade());
	const bool ready = cardInfo->CanPromote();
	effectFrame->SetActive(ready);
	countLabel->SetText(Util::GetCountText(cardInfo->GetCount()));
	promoteCountBar->style = ready ? "promoteReady" : "promote";
	promoteCountBar->SetValue(cardInfo->GetProgressForPromote());
	// With all stars there is no next promotion to measure, so the bar goes and the label reads
	// MAX.
	promoteCountBar->SetActive(!cardInfo->HasAllStars());
	promoteCountInfoLabel->SetText(cardInfo->HasAllStars() ? "MAX"
	                                                       : Format("{0}/{1}", Util::GetCountText(cardInfo->GetCount()),
	                                                                cardInfo->GetCountForPromote()));
	promoteCountInfoLabel->color = ready ? Color::FromHex("00FFD9") : Color();
}

void CardItem::SetStarCount(int32_t grade) {
	stars->SetGrade(grade);
}

void CardItem::OnClick_Item() {
	// A listener replaces the default window and doesn't add to it.
	if (clicked.HasHandlers())
		clicked(*this);
	else if (cardInfo)
		Util::ShowCardInfo(*cardInfo);
}

void Util::ShowCardInfo(iCardInfo& card, iMessageBox* caller) {
	if (card.GetHero())
		Open::ShowHeroStatInfo(caller, &card);
	else
		Open::ShowMinerInfo(caller, card.GetMiner()->id);
}

#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "heroes/card_info.h"
#include "ui/hero_face.h"
#include "ui/star_row.h"

class iMessageBox;

namespace Util {

// All about a hero's or miner's card.
void ShowCardInfo(iCardInfo& card, iMessageBox* caller = nullptr);

} // namespace Util

// A hero's or miner's card: the face with its stars, how many copies the player holds, and how many the next promotion
// takes. A card that can be promoted shines, one that the player never had lies in the dark.
class CardItem : public Component {
public:
	void Init(iCardInfo& card);
	// After a change of the card.
	void UpdateInfo();
	iCardInfo* GetCardInfo() const { return cardInfo.Get(); }

	// For windows that show a part of it, or the stars before a promotion.
	void SetStarCount(int32_t grade);
	void SetLock(bool locked) { lockContainer->SetActive(locked); }
	void SetHidePromoteContainer() { promoteContainer->SetActive(false); }
	void SetHideCountContainer() { countContainer->SetActive(false); }

	void OnClick_Item();
	// While nobody listens, a tap tells all about the card.
	Signal<CardItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<HeroFace> face;
	Ref<Node> effectFrame;
	Ref<StarRow> stars;
	Ref<Node> countContainer;
	Ref<Sprite> countFrame;
	Ref<Label> countLabel;
	Ref<Node> lockContainer;
	Ref<Node> promoteContainer;
	Ref<ProgressBar> promoteCountBar;
	Ref<Label> promoteCountInfoLabel;
	BIND(CardItem, face, effectFrame, stars, countContainer, countFrame, countLabel, lockContainer, promoteContainer,
	     promoteCountBar, promoteCountInfoLabel)
	HANDLERS(CardItem, OnClick_Item)

	Ref<iCardInfo> cardInfo;
};

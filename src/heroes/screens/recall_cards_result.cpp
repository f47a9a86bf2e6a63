/*
 * Plays the reveal of a summon and starts the next one from the same window. Show keeps a copy of
 * the cards, StartReveal lays them out and starts the Reveal coroutine, and SetFinish ends it,
 * whether it ran through or was cut short by IsSummoningItems. The summon buttons, the close
 * button and the cards ask IsSummoningItems first, so a press during the reveal at most hurries
 * it. `canStop` says whether it may be cut short, `restsUntil` from when a card can be tapped.
 */
#include "heroes/screens/recall_cards_result.h"

#include "data/my_player.h"
#include "data/qualities.h"
#include "engine/curve.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/screens/card_item.h"
#include "heroes/screens/recall_cards.h"
#include "net/link.h"
#include "ui/doors/heroes.h"
#include "ui/motifs.h"
#include "ui/open_box_effect.h"
#include "ui/outcomes.h"
#include "ui/sound_manager.h"
#include "ui/texture_loading.h"
#include "ui/ui_effects.h"

#include <algorithm>
#include <cmath>

using namespace CommonDefinition;

namespace {

// So many have a place on the screen and turn over one by one.
constexpr size_t shownAtOnce = 21;
// Shorter than the 0.12 seconds in which a back shrinks, so neighbours are seen turning together.
constexpr float betweenCards = 0.05f; // seconds

void ShowSample(int count) {
	CardData& cards = CardData::Of(MyPlayer(), eCardType::Hero);
	cards.recallCount = 1'000'000; // at which the rarest come, too
	const RecallResult result{eOutcome::Done, cards.GetRandomCardList(count)};
	Open::RecallCardsResult(nullptr, eCardType::Hero, result);
}

void ShowEnd(int count) {
	ShowSample(count);
	Game::Current().Run(4);
}

const auto recallCardsResult =
    WindowOf<RecallCardsResult>(Open::RecallCardsResult).Sample([] { ShowSample(SUMMON_A_COUNT); });
const bool atItsEnd = Motifs::Add("RecallCardsResultAtItsEnd", &ShowEnd, SUMMON_A_COUNT);
const bool ofMany = Motifs::Add("RecallCardsResultOfMany", &ShowEnd, 5000);

} // namespace

// -- one card

void RecallCardItem::Init(const RecallCardInfo& shown) {
	cardInfo = shown.cardInfo;
	face->Show(*cardInfo);
	countLabel->SetText(Format("x{0}", shown.count));
	// A turn left from before would open the new card too early.
	turning.Stop();
	back->SetActive(true);
	SetBackShare(1);
	// Under its back, so that its pictures are there when it turns over.
	front->SetActive(true);
	for (const Ref<Node>& hidden : {flash, flare, halo})
		hidden->SetActive(false);
	SetRaised(false);
}

void RecallCardItem::TurnOver() {
	turning = Turn();
}

Task<> RecallCardItem::Turn() {
	// All backs shrink by the same few steps, so that each picture serves them all.
	constexpr int steps = 5;
	constexpr float length = 0.12f, fade = 0.3f;
	front->SetActive(false);
	for (float time = FrameTime(); time < length; time += FrameTime()) {
		// Rounded up to fifths: a quarter of the way gives ceil(3.75) / 5 = 0.8, half of it 0.6,
		// and the last step is 0.2, never 0.
		SetBackShare(std::ceil((1 - time / length) * steps) / steps);
		co_await NextFrame();
	}
	ShowFront();
	// Only after ShowFront, since that puts the flash out.
	flash->SetActive(true);
	Widget& light = *flash->Get<Widget>();
	for (float time = 0; time < fade; time += FrameTime()) {
		light.color.a = 1 - time / fade;
		co_await NextFrame();
	}
	flash->SetActive(false);
}

void RecallCardItem::SetBackShare(float share) {
	back->layout.left = back->layout.right = Get<Widget>()->layout.width * (1 - share) / 2;
	back->Invalidate();
	emblem->SetScale(share);
}

// Puts back, front, lights and size into their open state whatever the card was doing. So it
// serves the end of a turn as well as SetFinish, which may meet a card that is closed, half turned
// or raised.
void RecallCardItem::ShowFront() {
	back->SetActive(false);
	front->SetActive(true);
	flash->SetActive(false);
	halo->SetActive(GetQuality() >= eCardQuality::E);
	halo->Get<Sprite>()->SetName(Util::GetQualityPicture("glow", GetQuality()));
	flare->SetActive(GetQuality() >= eCardQuality::L);
	SetRaised(false);
}

void RecallCardItem::SetRaised(bool raised) {
	constexpr float larger = 1.22f;
	GetNode()->SetScale(raised ? larger : 1);
	Get<Widget>()->depth = raised ? 1 : 0;
}

void RecallCardItem::OnClick_Item() {
	if (GetNode()->GetInParents<RecallCardsResult>()->TakesTap())
		Util::ShowCardInfo(*cardInfo);
}

// -- the window

void RecallCardsResult::Made() {
	for (const Ref<Button>& button : recallButtons)
		button->GetNode()->Add<ButtonAutoPress>();
	burst = Effects::Current().Make("RewardBurst", panel->GetNode());
	burst->GetNode()->SetScale(effectScale);
}

void RecallCardsResult::Hidden() {
	revealing.Stop();
	burst->Stop(true);
	// Otherwise the delayed call could still come after the window is hidden.
	Cancel(this, &RecallCardsResult::SetShowRecallResultAgainContainer);
}

void RecallCardsResult::Show(eCardType type, const RecallResult& result) {
	cardType = type;
	list = result.cards;
	recallALabel->SetText(Format(Locale::Text("{0}회"), SUMMON_A_COUNT));
	recallBLabel->SetText(Format(Locale::Text("{0}회"), SUMMON_B_COUNT));
	const CardData& cards = CardData::Of(MyPlayer(), cardType);
	assetAmounts.at(0)->SetText(std::to_string(cards.GetNeedJewelAmount(SUMMON_A_COUNT)));
	assetAmounts.at(1)->SetText(std::to_string(cards.GetNeedJewelAmount(SUMMON_B_COUNT)));
	StartReveal();
}

// A reveal that still runs ends with this one.
void RecallCardsResult::StartReveal() {
	// A call left from the last reveal would show the container in the middle of this one.
	Cancel(this, &RecallCardsResult::SetShowRecallResultAgainContainer);
	showRecallResultAgainContainer->SetActive(false);
	recallItems.Show(grid.Get(), list, [](RecallCardItem& item, const RecallCardInfo& card) { item.Init(card); });
	for (size_t i = 0; i < recallItems.size(); i++)
		recallItems[i].GetNode()->SetActive(i < shownAtOnce);
	PutInPlace();
	scrollView->ToStart();
	revealing.Stop();
	revealing = Reveal();
}

Task<> RecallCardsResult::Reveal() {
	constexpr float opening = 0.5f;
	canStop = false;
	// Their pictures are made while the window's are. Then they wait unseen for those that take longer.
	co_await Until([this] { return Game::Current().input.unseen != Body(); });
	grid->Get<Widget>()->color.a = Util::PicturesMade::hardlyThere;
	co_await Until(Util::PicturesMade(1));
	grid->Get<Widget>()->color.a = 1;
	OpenBoxEffect::Instance().ShowEffect(eOpenBoxEffectType::Effect2);
	SoundManager::Play("Fantasy_Game_UI_Lightning_Confirm");
	// Not earlier: SetFinish does not touch the grid's colour, so a reveal cut short above would
	// leave the cards nearly unseen.
	canStop = true;
	const size_t shown = std::min(shownAtOnce, recallItems.size());
	std::vector<Vector3> places;
	for (size_t i = 0; i < shown; i++)
		places.push_back(recallItems[i].GetNode()->Position());
	// The cards' positions are counted within the grid, so the window's position is converted to
	// it.
	const Vector3 light = grid->ToLocal(GetNode()->WorldPosition());
	for (float time = FrameTime(); time < opening; time += FrameTime()) {
		for (size_t i = 0; i < shown; i++)
			recallItems[i].GetNode()->SetPosition(Lerp(light, places[i], Curve::Out().At(time / opening)));
		co_await NextFrame();
	}
	PutInPlace();
	for (size_t i = 0; i < shown; i++) {
		RecallCardItem& item = recallItems[i];
		item.TurnOver();
		co_await Seconds(betweenCards);
		if (item.GetQuality() >= eCardQuality::L)
			co_await Celebrate(&item);
	}
	// The last card needs about 0.12 + 0.3 = 0.42 seconds to turn and fade, and has had 0.05 + 0.4
	// = 0.45 after this wait. Any sooner, SetFinish would cut its flash off.
	co_await Seconds(0.4f);
	SetFinish(true);
}

// The others wait until everybody has seen who that is.
Task<> RecallCardsResult::Celebrate(Ref<RecallCardItem> item) {
	// Together with the wait in Reveal this makes 0.15 seconds, more than the 0.12 of a shrinking
	// back. If the card were raised before it opens, ShowFront would lower it again.
	co_await Seconds(betweenCards * 2);
	item->SetRaised(true);
	burst->GetNode()->SetWorldPosition(item->GetNode()->WorldPosition());
	burst->Restart();
	SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
	co_await Seconds(0.5f);
	item->SetRaised(false);
}

void RecallCardsResult::PutInPlace() {
	grid->Get<Widget>()->Invalidate();
}

void RecallCardsResult::SetFinish(bool showResult) {
	// The flight may have been cut short, with cards still on their way.
	PutInPlace();
	for (size_t i = 0; i < recallItems.size(); i++) {
		recallItems[i].GetNode()->SetActive(showResult || i < shownAtOnce);
		recallItems[i].ShowFront();
	}
	canStop = false;
	restsUntil = Game::Current().Time() + 0.5;
}

bool RecallCardsResult::TakesTap() {
	const double now = Game::Current().Time();
	if (IsSummoningItems(true))
		return false;
	if (now >= restsUntil)
		return true;
	// Each tap that comes too early can move the end on. After a finish at 10.0 taps count from
	// 10.5, but one at 10.4 makes that 10.7.
	restsUntil = std::max(restsUntil, now + 0.3);
	return false;
}

bool RecallCardsResult::IsSummoningItems(bool showResult) {
	if (revealing.Done())
		return false;
	if (!canStop)
		return true;
	// Stopped first, or Reveal would go on moving and turning what SetFinish has put down.
	revealing.Stop();
	SetFinish(showResult);
	// Of 50 cards 21 lie open and 29 stay hidden; the container that offers them again comes after
	// 1.2 seconds.
	if (!showResult && recallItems.size() > shownAtOnce)
		Call(this, 1.2f, &RecallCardsResult::SetShowRecallResultAgainContainer);
	return true;
}

// -- the next summon

void RecallCardsResult::PressRecall(int32_t count) {
	if (IsSummoningItems(false))
		Game::Current().input.Opens(); // who hurries the cards has not asked for others yet
	else
		DoRecall(count);
}

void RecallCardsResult::DoRecall(int32_t count) {
	const RecallResult result = CardData::Of(MyPlayer(), cardType).DoRecall(count, eRecallPayment::Jewel);
	// A success replaces the cards in this same window. After a refusal the held buttons are let
	// go, so that they do not keep asking.
	if (Util::TellOutcome(result.outcome))
		Show(cardType, result);
	else
		ReleaseAutoPress();
}

void RecallCardsResult::OnClick_DoRecallJewelC() {
	if (IsSummoningItems(true))
		return;
	if (Util::IsNetworkReachable(true))
		MessageBoxManager::Instance().Show(this, eMessageBoxType::RecallCardsManualSelect);
}

void RecallCardsResult::OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) {
	if (type == eMessageBoxType::RecallCardsManualSelect && result == eMessageBoxResult::Confirm)
		DoRecall(window->Get<RecallCardsManualSelect>()->GetRecallAmount());
}

void RecallCardsResult::ReleaseAutoPress() {
	for (const Ref<Button>& button : recallButtons)
		button->GetNode()->Get<ButtonAutoPress>()->SetRelease();
}

void RecallCardsResult::OnClick_ShowRecallResultAgain() {
	// Plays the kept `list` once more; no new summon is made or paid.
	StartReveal();
}

void RecallCardsResult::OnClick_Close() {
	// A press during the reveal shows the cards at most, and only a later one closes the window.
	if (IsSummoningItems(true))
		return;
	ReleaseAutoPress();
	Window::OnClick_Close();
}

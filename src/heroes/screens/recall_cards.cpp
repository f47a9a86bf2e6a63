/*
 * Runs the window in which a player summons cards of one type, and the slider window that sets the
 * size of a mass summon. Show stores the card type first, because GetCards and what is built on it
 * read that field. A click, a finished advert or a confirmed slider leads to DoRecall, which opens
 * the result window with this one as caller; OnResult then refreshes level and progress. Two
 * coroutines run beside this, for the level bar and the portraits, and each is stopped before its
 * successor starts.
 */
#include "heroes/screens/recall_cards.h"

#include "data/ad_delays.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "net/link.h"
#include "ui/alarms.h"
#include "ui/doors/heroes.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"

#include <algorithm>
#include <cmath>

using namespace CommonDefinition;

namespace {

void ShowSample(int type) {
	Open::RecallCards(nullptr, eCardType(type));
}

const auto recallCards = WindowOf<RecallCards>(Open::RecallCards).Sample([] { ShowSample(int(eCardType::Hero)); });
const auto manualSelect = WindowOf<RecallCardsManualSelect>(eMessageBoxType::RecallCardsManualSelect);
const bool ofMiners = Motifs::Add("RecallCardsOfMiners", &ShowSample, int(eCardType::Miner));

// The alarm of a summon for an advert.
template<eCardType type>
ToDoAlarm GetAlarm() {
	return {[] { return Util::CanShowAD(CardData::GetADKey(type)); },
	        [](iMessageBox* caller) { Open::RecallCards(caller, type); }};
}
const bool heroAlarm = ToDoAlarmManager::Offer(eAlarmType::HeroSummonAD, GetAlarm<eCardType::Hero>());
const bool minerAlarm = ToDoAlarmManager::Offer(eAlarmType::MinerSummonAD, GetAlarm<eCardType::Miner>());

} // namespace

// -- the window

void RecallCards::Made() {
	GuideState::Current().changed.Connect(this, &RecallCards::ShowGuideArrow);
}

void RecallCards::Show(eCardType type) {
	cardType = type;
	title->SetText(Locale::Text(cardType == eCardType::Hero ? "영웅 소환" : "광부 소환"));
	jewelARecallLabel->SetText(Format(Locale::Text("소환 {0}회"), SUMMON_A_COUNT));
	jewelBRecallLabel->SetText(Format(Locale::Text("소환 {0}회"), SUMMON_B_COUNT));
	assetAmounts.at(0)->SetText(std::to_string(GetCards().GetNeedJewelAmount(SUMMON_A_COUNT)));
	assetAmounts.at(1)->SetText(std::to_string(GetCards().GetNeedJewelAmount(SUMMON_B_COUNT)));
	// Empties the bar, so that the first filling runs up from zero; later ones start where the bar
	// stands.
	recallLevelBar->SetValue(0);
	ShowBestCards();
	ShowGuideArrow();
	UpdateInfo();
}

CardData& RecallCards::GetCards() const {
	return CardData::Of(MyPlayer(), cardType);
}

void RecallCards::UpdateInfo() {
	const bool free = CardData::IsOnBeginnerQuest();
	adRecallLabel->SetText(Format(Locale::Text("소환 20회({0})"), Locale::Text(free ? "무료" : "광고")));
	adWait->Follow(free ? "" : GetADKey(), adRecallLabel->Text());
	recallLevelTitle->SetText(Format(Locale::Text("소환 레벨: {0} 레벨"), GetCards().GetLevel()));
	recallLevelInfo->SetText(GetCards().GetProgressInfo());
	filling.Stop();
	filling = FillLevelBar();
}

// With more best cards than places ChangeFigures has no end of its own, so it is stopped here; the
// next Show starts it anew.
void RecallCards::Hidden() {
	changing.Stop();
}

Task<> RecallCards::FillLevelBar() {
	constexpr float length = 0.6f;
	// Both ends are read once at the start. A fall after a new level, say from 0.9 to 0.2, runs
	// the bar backwards.
	const float from = recallLevelBar->Value(), to = GetCards().GetProgress();
	for (float time = 0; time < length; time += FrameTime()) {
		recallLevelBar->SetValue(Lerp(from, to, Curve::Out().At(time / length)));
		co_await NextFrame();
	}
	// The loop stops short of time / length = 1, so the exact end is set here.
	recallLevelBar->SetValue(to);
}

// Only while the beginner's mission asks for cards of this type.
void RecallCards::ShowGuideArrow() {
	const eMissionID wanted = cardType == eCardType::Hero ? eMissionID::SummoningHero : eMissionID::SummoningMiner;
	if (MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::RecallCards) &&
	    GuideState::Current().currentMission == wanted)
		GuideState::Current().arrowAsked(adRecallLabel->GetNode());
}

// -- who may come

void RecallCards::ShowBestCards() {
	// The last tier with a chance above zero wins, so the list has to run from the lowest quality
	// to the highest. With chances of 70, 30 and 0 the second tier is the best.
	eCardQuality best = eCardQuality::C;
	for (const RecallProbabilityInfo& tier : GetCards().GetProbabilityListForInfo(GetCards().GetLevel()))
		best = tier.probability > 0 ? tier.quality : best;
	bestCards.clear();
	for (const std::unique_ptr<iCardInfo>& card : GetCards().cardList)
		if (card->GetQuality() == best)
			bestCards.emplace_back(card.get());
	for (size_t i = 0; i < figure.size(); i++)
		figure[i]->Set(bestCards[i % bestCards.size()]->GetAtlas(), bestCards[i % bestCards.size()]->GetPortrait());
	changing.Stop();
	changing = ChangeFigures();
}

// One after the other fades, and somebody else steps into the light.
Task<> RecallCards::ChangeFigures() {
	constexpr float stay = 1.6f, fade = 0.3f;
	// Goes round the places and the cards at once. With 3 places and 5 cards, place 0 gets card 3,
	// place 1 card 4, place 2 card 0, then place 0 card 1. As there are more cards than places, no
	// card stands there twice; otherwise the loop ends before its first step.
	for (size_t next = figure.size(); bestCards.size() > figure.size(); next++) {
		co_await Seconds(stay);
		Sprite& place = *figure[next % figure.size()];
		for (float time = 0; time < fade; time += FrameTime()) {
			place.color.a = 1 - time / fade;
			co_await NextFrame();
		}
		const iCardInfo& card = *bestCards[next % bestCards.size()];
		place.Set(card.GetAtlas(), card.GetPortrait());
		for (float time = 0; time < fade; time += FrameTime()) {
			place.color.a = time / fade;
			co_await NextFrame();
		}
		place.color.a = 1;
	}
}

// -- summoning

void RecallCards::DoRecall(int32_t count, eRecallPayment payment) {
	const RecallResult result = GetCards().DoRecall(count, payment);
	if (!Util::TellOutcome(result.outcome))
		return;
	GuideState::Current().arrowAsked(nullptr);
	Open::RecallCardsResult(this, cardType, result);
}

void RecallCards::OnClick_DoRecallAD() {
	// Beginners summon free and without an advert. For the others the cards come only when the
	// advert calls DoRewardForAD; if none can be shown, the click does nothing.
	if (CardData::IsOnBeginnerQuest())
		DoRecall(SUMMON_A_COUNT, eRecallPayment::Free);
	else if (Util::CanShowAD(GetADKey()))
		ADPlace::Current().Show(*this);
}

void RecallCards::OnClick_DoRecallJewelC() {
	if (CardData::IsOnBeginnerQuest() || !Util::IsNetworkReachable(true))
		return;
	GuideState::Current().arrowAsked(nullptr);
	MessageBoxManager::Instance().Show(this, eMessageBoxType::RecallCardsManualSelect);
}

void RecallCards::OnClick_ShowRecallHeroLevelInfo() {
	Open::ShowRecallLevelInfo(this, cardType);
}

void RecallCards::OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) {
	// Only for this type does `window` hold a RecallCardsManualSelect. The refresh can wait, since
	// the result window that DoRecall opens reports back here as well.
	if (type == eMessageBoxType::RecallCardsManualSelect && result == eMessageBoxResult::Confirm) {
		DoRecall(window->Get<RecallCardsManualSelect>()->GetRecallAmount(), eRecallPayment::Jewel);
		return;
	}
	if (type == eMessageBoxType::RecallCardsResult)
		UpdateInfo();
	// Brings back the arrow that the click or the summon took away, also after a cancelled choice.
	ShowGuideArrow();
}

// -- the number of a mass summon

static constexpr const char* lastChoice = "RecallCardsManualSelect";

void RecallCardsManualSelect::Show() {
	minValueLabel->SetText(Format("x{0}", MIN_COUNT));
	maxValueLabel->SetText(Format("x{0}", MAX_COUNT));
	// Kept per server, as the place of the slider and not as a count. OnChangedValue then lowers
	// it if the jewels no longer reach.
	progressBar->SetValue(Preferences::GetFloat(Util::GetServerUniqueKey(lastChoice)));
	OnChangedValue();
}

int32_t RecallCardsManualSelect::GetRecallAmount() const {
	// The slider covers 4949 steps above 51: 0 gives 51, 0.5 gives 2475 + 51 = 2526, and 1 gives
	// 5000.
	const float more = std::ceil(progressBar->Value() * float(MAX_COUNT - MIN_COUNT));
	return std::clamp(int32_t(more) + MIN_COUNT, MIN_COUNT, MAX_COUNT);
}

int64_t RecallCardsManualSelect::GetAssetAmount() const {
	return CardData::Of(MyPlayer(), eCardType::Hero).GetNeedJewelAmount(GetRecallAmount());
}

void RecallCardsManualSelect::OnChangedValue() {
	CheckEnoughAsset();
	UpdateInfo();
}

// One card below what the jewels buy, since the slider's place is rounded up.
void RecallCardsManualSelect::CheckEnoughAsset() {
	const int64_t jewels = MyPlayer().GetAssetAmount(eAssetType::Jewel);
	if (jewels >= GetAssetAmount())
		return;
	const int64_t jewelsOfEach = GetAssetAmount() / GetRecallAmount();
	// With 10000 jewels at 10 each the count is 999 and the slider goes to 948 / 4949; should
	// rounding up add one, 1000 can still be paid. Too few jewels even for 51 put the slider at 0,
	// and UpdateInfo then disables the button.
	const int64_t count = std::clamp<int64_t>(jewels / jewelsOfEach - 1, MIN_COUNT, MAX_COUNT);
	progressBar->SetValue(float(count - MIN_COUNT) / float(MAX_COUNT - MIN_COUNT));
}

void RecallCardsManualSelect::UpdateInfo() {
	assetAmount->SetText(std::to_string(GetAssetAmount()));
	recallButton->SetInteractable(MyPlayer().GetAssetAmount(eAssetType::Jewel) >= GetAssetAmount());
	recallButtonLabel->SetText(Format(Locale::Text("{0}회 소환"), GetRecallAmount()));
}

void RecallCardsManualSelect::OnClick_DoRecall() {
	// Saved only for a confirmed choice; a cancelled one leaves the last place as it was.
	Preferences::SetFloat(Util::GetServerUniqueKey(lastChoice), progressBar->Value());
	OnClick_Confirm();
}

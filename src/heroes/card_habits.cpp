// What the player of --headless does with cards.

#include "data/ad_delays.h"
#include "data/common_definition.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "heroes/card_data.h"

#include <algorithm>

namespace {

constexpr eCardType cardTypes[] = {eCardType::Hero, eCardType::Miner};

// Summons for every advert. Jewels go to the shop first; what it leaves brings heroes.
class RecallHabit : public Habit {
public:
	void Play(UserData& player) override {
		// Each type has an advert key of its own, so one turn can bring a summon for both.
		// CanShowAD is asked first, so that no advert is watched for a summon that isn't due.
		for (const eCardType type : cardTypes)
			if (Util::CanShowAD(CardData::GetADKey(type)) && Util::WatchAD(player))
				CardData::Of(player, type).DoRecall(CommonDefinition::SUMMON_A_COUNT, eRecallPayment::AD);
		// The call in the condition does the work: summons follow one another until one is
		// refused, for instance for want of jewels.
		while (CardData::Of(player, eCardType::Hero)
		           .DoRecall(CommonDefinition::SUMMON_B_COUNT, eRecallPayment::Jewel)
		           .outcome) {
		}
	}

	std::string Tell(const UserData& player) const override {
		const CardData& cards = CardData::Of(player, eCardType::Hero);
		int32_t highest = 0;
		for (const std::unique_ptr<iCardInfo>& card : cards.cardList)
			highest = std::max(highest, card->GetGrade());
		return Format("cards summoned {0}, highest promotion {1}", cards.recallCount, highest);
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const eCardType type : cardTypes) {
			const CardData& cards = CardData::Of(player, type);
			text += Format("summoned {0}\n", cards.recallCount);
			// Promotions use up copies, so a card with none left is still listed if its grade is
			// above 1.
			for (const std::unique_ptr<iCardInfo>& card : cards.cardList)
				if (card->GetCount() > 0 || card->GetGrade() > 1)
					text += Format("card {0} {1} {2}\n", card->id, card->GetCount(), card->GetGrade());
		}
		return text;
	}
};

// Comes after those whose caps need cards.
class PromotionHabit : public Habit {
public:
	void Play(UserData& player) override {
		// The returned list can be dropped, since the call itself promotes and saves.
		for (const eCardType type : cardTypes)
			CardData::Of(player, type).GetCardToPromoteList();
	}
};

// The constants are there for their initialisers, which add the habits when the program starts.
const bool summons = Habit::Add<RecallHabit>("Summons", 50);
const bool promotions = Habit::Add<PromotionHabit>("Promotions", 62);

} // namespace

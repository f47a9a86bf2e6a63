/*
 * Tests the cards of heroes and miners: promotion, saving and loading, and summoning with its
 * levels, odds and prices. Copies of a card are added by a summon or directly and are used up by
 * promotions, while the count of all summons sets the summon level and with it the odds. The
 * fixtures record quests and missions from signals, so the tests can also check what is reported.
 * Miners exist only in tests built on MinerCardsTest; the other fixture leaves that part out on
 * purpose.
 */
#include "data/guide_state.h"
#include "data/server_prefab_data.h"
#include "engine/http.h"
#include "engine/log.h"
#include "foundation/time.h"
#include "heroes/card_data.h"
#include "tests/heroes/test_heroes.h"

#include <numeric>

using enum eUnitID;

namespace {

// The mines of a test's player.
struct TestMiners : UserPart, Miners {
	using UserPart::UserPart;

	// Makes a miner when he is first asked for and returns the same one afterwards. The references
	// stay valid because a map doesn't move its entries when others are added.
	MinerState& GetMinerState(eMinerID id) override { return miners.try_emplace(id, MinerState{id}).first->second; }

	std::map<eMinerID, MinerState> miners;
};

struct CardsTest : HeroTest {
	CardsTest() {
		// Adds up the counts for each mission, so a test can tell one report for two promotions
		// from two reports.
		PlayerSignals::Current().missionCounted.Connect(
		    &player, [this](eRepectMission mission, int32_t count) { missions[mission] += count; });
	}

	using HeroTest::Card;
	// The using declaration above keeps the overload for heroes visible, which this one would
	// otherwise hide.
	iCardInfo& Card(eMinerID miner) { return *minerCards.GetCard(int32_t(miner)); }

	MinerCardData& minerCards = player.Get<MinerCardData>();
	std::map<eRepectMission, int32_t> missions;
};

// Comes before the player's model.
struct WithMiners {
	const RegisterPart<TestMiners> minersPart{16};
};
// Bases are built in the order of this list, so the part is registered before CardsTest creates
// the player. Swapped, the player would be made without miners.
struct MinerCardsTest : WithMiners, CardsTest {};

TEST_F(MinerCardsTest, PromotionsCostMoreWithTheGrade) {
	// The price is the grade times a rate for the tier. For NewArcher1 it is 10 a grade up to 24,
	// so 240, and 160 from 25 on, so 4,000 and then 5,440 at 34.
	const std::tuple<eUnitID, int32_t, int32_t> ofHeroes[] = {
	    {NewArcher1, 1, 10},    {NewArcher1, 24, 240},  {NewArcher1, 25, 4000}, {NewArcher1, 34, 5440},
	    {NewArcher2, 25, 3000}, {NewArcher3, 25, 1800}, {NewArcher4, 25, 900},  {NewArcher5, 34, 272},
	};
	for (const auto& [hero, grade, cards] : ofHeroes) {
		Hero(hero).grade = grade;
		EXPECT_EQ(Card(hero).GetCountForPromote(), cards) << EnumName(hero) << grade;
	}
	const std::tuple<eMinerID, int32_t, int32_t> ofMiners[] = {
	    {eMinerID::Miner4A, 10, 80}, {eMinerID::Miner1C, 1, 10}, {eMinerID::Miner2B, 34, 306}};
	for (const auto& [miner, grade, cards] : ofMiners) {
		Card(miner).GetMiner()->grade = grade;
		EXPECT_EQ(Card(miner).GetCountForPromote(), cards) << EnumName(miner) << grade;
	}
}

TEST_F(CardsTest, APromotionTakesCopies) {
	iCardInfo& card = Card(NewHealer1);
	// The first copies also make the hero the player's own. Nine are one short of the price for
	// grade 1.
	card.IncreaseCount(9);
	EXPECT_TRUE(Hero(NewHealer1).purchased);
	EXPECT_FALSE(heroCards.CanPromote());
	EXPECT_EQ(card.DoPromote(), 0);
	card.IncreaseCount(1);
	EXPECT_TRUE(heroCards.CanPromote());
	EXPECT_EQ(card.DoPromote(), 1);
	EXPECT_EQ(card.GetCount(), 0);
	EXPECT_EQ(Hero(NewHealer1).grade, 2);

	// Grade 35 is the highest, so no number of copies allows another promotion.
	Hero(NewHealer1).grade = 35;
	card.IncreaseCount(1'000'000);
	EXPECT_FALSE(card.CanPromote());
}

TEST_F(CardsTest, AllCardsArePromotedAtOnce) {
	Hero(NewHealer1).grade = 24;
	// Exactly two promotions: 240 at grade 24 and 4,000 at grade 25, which leaves nothing.
	Card(NewHealer1).IncreaseCount(4240);
	Hero(NewTanker5).grade = 34;
	// Enough copies for several promotions, but after one for 272 the hero is at the highest grade
	// and the other 728 stay.
	Card(NewTanker5).IncreaseCount(1000);
	Card(NewBard2).IncreaseCount(9);

	const std::vector<CardPromoteInfo> list = heroCards.GetCardToPromoteList();
	ASSERT_EQ(list.size(), 2u);
	EXPECT_EQ(list[0].cardInfo->GetHero(), &Hero(NewTanker5));
	EXPECT_EQ(list[0].promoteCount, 1);
	EXPECT_EQ(list[1].promoteCount, 2);
	EXPECT_EQ(Hero(NewHealer1).grade, 26);
	EXPECT_EQ(Card(NewHealer1).GetCount(), 0);
	EXPECT_EQ(Card(NewTanker5).GetCount(), 1000 - 272);
	// One promotion of NewTanker5 and two of NewHealer1.
	EXPECT_EQ(quests[eQuestID::PromotionHero], 3) << "once a grade";
	EXPECT_EQ(missions[eRepectMission::HeroPromote], 2) << "once a hero";
}

TEST_F(CardsTest, SavesNameTheCardsThatChanged) {
	// The summon count is written each time, the cards only when they have changed.
	const std::string empty = R"({"0":{"o":"1"},"1":[]})";
	EXPECT_EQ(heroCards.ToJson(1), empty);
	Card(NewAssasin2).IncreaseCount(3);
	Card(NewAssasin2).ConsumeCount(1);
	heroCards.IncreaseCount(20);
	const std::string changed = R"({"0":{"o":"21"},"1":[{"0":{"o":"2"},"1":{"o":"1"},"2":{"o":"2"}}]})";
	EXPECT_EQ(heroCards.ToJson(2), changed);
	// The number ties the result to one save. After a failure its changes must be in the next save
	// again, or they would be lost.
	heroCards.SetFailedData(2);
	EXPECT_EQ(heroCards.ToJson(3), changed);
	// Changed while save 3 is still on its way. Its success must not cover this change, so save 4
	// names the card again. Taking 5 of 2 copies leaves 0, not a negative count.
	Card(NewAssasin2).ConsumeCount(5);
	heroCards.SetSavedData(3);
	EXPECT_EQ(heroCards.ToJson(4), R"({"0":{"o":"21"},"1":[{"0":{"o":"2"},"1":{"o":"1"},"2":{"o":"0"}}]})");
	heroCards.SetSavedData(4);
	EXPECT_EQ(heroCards.ToJson(5), R"({"0":{"o":"21"},"1":[]})");
}

TEST_F(CardsTest, DamagedAndUnknownCardsAreLeftToTheServer) {
	// Keeps the expected complaints out of the test's output. The setting outlives the test, so it
	// is switched on again at the end.
	Log::SetPrinting(false);
	const auto card = [](const char* id, const char* tier, const char* count) {
		return R"({"0":{"o":")" + std::string(id) + R"("},"1":{"o":")" + tier + R"("},"2":{"o":")" + count + "\"}}";
	};
	// One that is good, a negative one, a hero of another tier, nobody's, and one without sense.
	heroCards.SetData(R"({"0":{"o":"99999999999"},"1":[)" + card("2", "1", "7") + ',' + card("3", "2", "-7") + ',' +
	                  card("4", "1", "7") + ',' + card("9999", "1", "7") +
	                  R"(,{"0":{"o":"5"},"1":{"o":"4"},"2":[]}]})");
	heroCards.SetLoadedData();
	// The count is far too large and is cut to the one that completes the last summon level.
	EXPECT_EQ(heroCards.recallCount, 1'776'266);
	EXPECT_EQ(Card(NewAssasin2).GetCount(), 7);
	EXPECT_EQ(Card(NewAssasin3).GetCount(), 0);
	EXPECT_EQ(Card(NewAssasin4).GetCount(), 0);
	// This card's saved count couldn't be read. The new copy isn't written, as it would replace
	// the server's value with a count that began at nothing.
	Card(NewAssasin5).IncreaseCount(1);
	EXPECT_EQ(heroCards.ToJson(1), R"({"0":{"o":"1776266"},"1":[]})");
	Log::SetPrinting(true);
}

TEST_F(CardsTest, WithoutMinersTheirCardsStayOnTheServer) {
	minerCards.SetData(R"({"0":{"o":"30"},"1":[{"0":{"o":"0"},"1":{"o":"0"},"2":{"o":"4"}}]})");
	minerCards.SetLoadedData();
	// An empty text instead of empty JSON: nothing is sent that could overwrite the cards on the
	// server.
	EXPECT_EQ(minerCards.ToJson(1), "");
}

TEST_F(CardsTest, NothingIsSoldThatCannotBeSaved) {
	Log::SetPrinting(false);
	// A list where an object belongs, so the heroes' cards fail to load. The miners' cards are
	// refused for another reason: this fixture has no miners. Neither may take jewels for cards
	// that would be lost.
	heroCards.SetData("[]");
	player.IncreaseAsset(eAssetType::Jewel, 1000);
	for (CardData* cards : {static_cast<CardData*>(&heroCards), static_cast<CardData*>(&minerCards)})
		EXPECT_EQ(cards->DoRecall(20, eRecallPayment::Jewel).outcome, eOutcome::NotOffered);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Jewel), 1000);
	Log::SetPrinting(true);
}

// -- Summoning

TEST_F(MinerCardsTest, TheSummonLevelFollowsTheCount) {
	// The cases hold references, so the loop changes the player's real cards. The pairs sit on
	// both sides of a step: 250 summons are 99% of level 1, and 251 begin level 2 at 0%.
	const std::tuple<CardData&, int32_t, int32_t, std::string> cases[] = {
	    {heroCards, 1, 1, "0%"},         {heroCards, 250, 1, "99%"},     {heroCards, 251, 2, "0%"},
	    {heroCards, 794'445, 11, "99%"}, {heroCards, 794'446, 12, "0%"}, {heroCards, 1'776'266, 12, "100%"},
	    {minerCards, 124, 1, "99%"},     {minerCards, 125, 2, "0%"},     {minerCards, 828, 4, "0%"},
	    {minerCards, 1706, 4, "100%"},
	};
	for (const auto& [cards, count, level, progress] : cases) {
		cards.recallCount = count;
		EXPECT_EQ(cards.GetLevel(), level) << count;
		EXPECT_EQ(cards.GetProgressInfo(), progress) << count;
		// However many are added, the count stops at the end of the last level.
		cards.IncreaseCount(5000);
		EXPECT_LE(cards.recallCount, cards.GetNeedCountForNextLevel(cards.GetLimitLevel()));
	}
}

TEST_F(MinerCardsTest, TheOddsOfEachLevelAreWhole) {
	for (const CardData* cards : {static_cast<CardData*>(&heroCards), static_cast<CardData*>(&minerCards)})
		for (int32_t level = 1; level <= cards->GetLimitLevel(); level++) {
			int32_t sum = 0;
			for (const RecallProbabilityInfo& info : cards->GetProbabilityListForInfo(level))
				sum += info.probability;
			// The odds are in thousandths of a percent, so 100,000 is 100% and 30,000 reads as
			// 30.0%. With any other sum a draw could miss every tier or make the last one
			// unreachable.
			EXPECT_EQ(sum, 100'000) << level;
		}
	const std::vector<RecallProbabilityInfo> odds = heroCards.GetProbabilityListForInfo(3);
	ASSERT_EQ(odds.size(), 5u);
	EXPECT_EQ(odds[1].GetProbabilityText(), "30.0%");
	EXPECT_EQ(odds[4].GetProbabilityText(), "0%");
	EXPECT_EQ(heroCards.GetProbabilityListForInfo(7)[4].GetProbabilityText(), "0.3%");
	EXPECT_EQ(minerCards.GetProbabilityListForInfo(1).size(), 3u);
}

TEST_F(MinerCardsTest, TheDrawDecidesTierAndKind) {
	uint64_t tier = 0, kind = 0;
	// A draw out of 100,000 is the one for the tier, and other ranges choose the card within it.
	// The lambda reads both variables by reference, so the loop can set them for each case.
	game.random.Script([&](uint64_t count) { return count == 100'000 ? tier : kind; });
	const std::tuple<uint64_t, uint64_t, eUnitID, eMinerID> cases[] = {
	    {89'999, 0, NewTanker1, eMinerID::Miner1C},
	    {90'000, 3, NewAssasin2, eMinerID::Miner4B},
	};
	for (const auto& [drawnTier, drawnKind, hero, miner] : cases) {
		tier = drawnTier;
		kind = drawnKind;
		EXPECT_EQ(heroCards.GetRandomCardList(1).at(0).cardInfo, &Card(hero));
		EXPECT_EQ(minerCards.GetRandomCardList(1).at(0).cardInfo, &Card(miner));
	}
	EXPECT_TRUE(Hero(NewAssasin2).IsPurchased());
	EXPECT_EQ(Card(eMinerID::Miner4B).GetMiner()->purchased, 1);
	EXPECT_EQ(Card(eMinerID::Miner4B).GetPortrait(), "Miner4B");
}

TEST_F(CardsTest, ALargeSummonListsEachCardOnce) {
	EXPECT_EQ(heroCards.GetRandomCardList(50).size(), 50u);
	// Back to the first level. The 51 cards bring the count to 52, still below 251, so the 5,000
	// are drawn with the same two tiers.
	heroCards.recallCount = 1;
	for (const int32_t count : {51, 5000}) {
		const std::vector<RecallCardInfo> list = heroCards.GetRandomCardList(count);
		EXPECT_LE(list.size(), 22u) << "the first level has two tiers, and the level rises after the draw";
		int32_t sum = 0;
		std::set<const iCardInfo*> cards;
		for (const RecallCardInfo& one : list) {
			sum += one.count;
			cards.insert(one.cardInfo.Get());
		}
		EXPECT_EQ(sum, count);
		EXPECT_EQ(cards.size(), list.size());
	}
	EXPECT_EQ(heroCards.recallCount, 5052);
	const int32_t held = std::accumulate(heroCards.cardList.begin(), heroCards.cardList.end(), 0,
	                                     [](int32_t sum, const auto& card) { return sum + card->GetCount(); });
	// The first 50, then 51 and 5,000: grouping the list must not lose copies.
	EXPECT_EQ(held, 5101);
}

TEST_F(MinerCardsTest, NothingIsDrawnBeforeItIsPaid) {
	using enum eRecallPayment;
	using enum eOutcome;
	// A small summon of heroes costs 10 jewels a card, and from 50 cards on 8, so 51 cost 408.
	// Each paid case holds exactly its price, and a jewel less is refused. Counts between 20 and
	// 50, negative ones and more than 5,000 aren't offered.
	const std::tuple<CardData&, int32_t, eRecallPayment, int64_t, eOutcome> cases[] = {
	    {heroCards, 20, Jewel, 200, Done},        {heroCards, 20, Jewel, 199, NotEnoughAsset},
	    {heroCards, 50, Jewel, 400, Done},        {heroCards, 51, Jewel, 408, Done},
	    {heroCards, 5000, Jewel, 40'000, Done},   {heroCards, 5001, Jewel, 50'000, NotOffered},
	    {heroCards, 21, Jewel, 1000, NotOffered}, {heroCards, -20, Jewel, 1000, NotOffered},
	    {minerCards, 20, Jewel, 150, Done},       {minerCards, 50, Jewel, 300, Done},
	    {heroCards, 50, AD, 1000, NotOffered},    {heroCards, 20, Free, 1000, NotOffered},
	};
	for (const auto& [cards, count, payment, jewels, outcome] : cases) {
		player.userSaveData.asset[0] = jewels;
		const int32_t before = cards.recallCount;
		const RecallResult result = cards.DoRecall(count, payment);
		EXPECT_EQ(result.outcome, outcome) << count << ' ' << jewels;
		EXPECT_EQ(player.userSaveData.asset[0], outcome == Done ? 0 : jewels);
		EXPECT_EQ(cards.recallCount - before, outcome == Done ? count : 0);
		EXPECT_EQ(result.cards.empty(), outcome != Done);
	}
	// One for each completed summon of heroes, however many cards it had; refused ones don't
	// count.
	EXPECT_EQ(quests[eQuestID::SummonHeroCard], 4);
	EXPECT_EQ(quests[eQuestID::SummonMinerCard], 2);

	// This is a global setting, so it has to be restored for the tests that follow.
	Http::SetNetworkReachable(false);
	player.userSaveData.asset[0] = 1000;
	EXPECT_EQ(heroCards.DoRecall(20, Jewel).outcome, NoNetwork);
	EXPECT_EQ(player.userSaveData.asset[0], 1000);
	Http::SetNetworkReachable(true);
}

// As the server does for those that it makes up.
TEST_F(CardsTest, OtherPlayersSummonUnheard) {
	UserData other;
	// Exactly the price of 5,000 cards at 8 jewels each.
	other.IncreaseAsset(eAssetType::Jewel, 40'000);
	HeroCardData& cards = other.Get<HeroCardData>();
	EXPECT_EQ(cards.DoRecall(5000, eRecallPayment::Jewel).outcome, eOutcome::Done);
	EXPECT_EQ(cards.DoRecall(20, eRecallPayment::AD).outcome, eOutcome::NotOffered);
	EXPECT_FALSE(cards.GetCardToPromoteList().empty());
	EXPECT_TRUE(quests.empty());
	EXPECT_TRUE(missions.empty());
}

TEST_F(CardsTest, ABeginnerSummonsOnceForNothing) {
	// The free summon hangs on this mission. While it is open, paid summons are refused although
	// the jewels would suffice; once it is used, a second free one is refused and jewels work
	// again.
	GuideState::Current().currentMission = eMissionID::SummoningHero;
	std::vector<eMissionID> done;
	GuideState::Current().taskDone.Connect(&player, [&done](eMissionID mission) { done.push_back(mission); });
	EXPECT_TRUE(CardData::IsOnBeginnerQuest());
	player.userSaveData.asset[0] = 200;
	EXPECT_EQ(heroCards.DoRecall(20, eRecallPayment::Jewel).outcome, eOutcome::NotOffered);
	EXPECT_EQ(player.userSaveData.asset[0], 200) << "jewels wait until the free summon is used";
	EXPECT_TRUE(done.empty());
	EXPECT_EQ(heroCards.DoRecall(20, eRecallPayment::Free).cards.size(), 20u);
	EXPECT_EQ(done, std::vector{eMissionID::SummoningHero});
	EXPECT_TRUE(ServerPrefabData::Instance().IsSaved()) << "the mark waits for the save of the cards";
	EXPECT_EQ(heroCards.DoRecall(20, eRecallPayment::Free).outcome, eOutcome::NotOffered);
	EXPECT_EQ(heroCards.DoRecall(20, eRecallPayment::Jewel).cards.size(), 20u);
	// The stored time lies half an hour ahead, and the summon by advert below is accepted all the
	// same.
	EXPECT_EQ(ServerPrefabData::GetString("SummonADHero"), Util::GetAddTime(1800));
	EXPECT_EQ(heroCards.DoRecall(20, eRecallPayment::AD).cards.size(), 20u) << "the advert was watched already";
	EXPECT_EQ(quests[eQuestID::PromotionHero], 2) << "it counts adverts as well";
	// The free one, the one for jewels and the one by advert; the two refusals add nothing.
	EXPECT_EQ(quests[eQuestID::SummonHeroCard], 3);
}

} // namespace

/*
 * Checks how tickets come back with time, and how they are bought, given and used. The tests store
 * a ticket list, let Init read it and then run a little over a second, after which the manager has
 * compared the stored times with the clock. Counts changed in memory reach the list only with a
 * save, so a new Init brings back the stored state. Ad skip tickets and dungeon tickets are kept
 * as assets of the player instead.
 */
#include "modes/ticket_manager.h"

#include "data/rewards.h"
#include "engine/http.h"
#include "foundation/game_option.h"
#include "items/artifact_data.h"
#include "items/user_artifact_data.h"
#include "tests/data/test_player.h"

using enum eTicketType;

namespace {

struct TicketTest : PlayerTest {
	TicketTest() { GameOption::Init(); }

	// With what the list holds; a count for a kind, all from the same time.
	void Start(eTicketType type, int32_t count, const std::string& date) {
		TicketData stored;
		// The other kinds get 9, above every cap, so only the kind under test can refill.
		for (int32_t kind = 0; kind < int32_t(Max); kind++)
			stored.ticketList.push_back({eTicketType(kind), kind == int32_t(type) ? count : 9, date});
		ServerPrefabData::SetString("TicketData", Util::Serialize(stored), false);
		tickets.Init();
	}

	TicketManager& tickets = player.Get<TicketManager>();
};

} // namespace

TEST_F(TicketTest, ANewPlayerStartsFull) {
	tickets.Init();
	const int32_t caps[] = {5, 3, 5, 5, 3};
	for (int32_t type = 0; type < int32_t(Max); type++)
		EXPECT_EQ(tickets.GetTicketCount(eTicketType(type)), caps[type]);
	Run(1.1f);
	EXPECT_EQ(Asset(eAssetType::AdSkipTicket), 5);
	// Spent ad skip tickets stay spent for the rest of the day and are filled up to 5 on the next.
	Asset(eAssetType::AdSkipTicket) = 2;
	Run(1.1f);
	EXPECT_EQ(Asset(eAssetType::AdSkipTicket), 2);
	SetTime("2030-01-03 00:00:00");
	Run(1.1f);
	EXPECT_EQ(Asset(eAssetType::AdSkipTicket), 5);
}

TEST_F(TicketTest, ComeBackAlsoWhileThePlayerIsAway) {
	const struct {
		int32_t count;
		const char* away; // since this time; now is 03:04:05 on the second
		int32_t now;
		const char* next;
	} cases[] = {
	    {2, "2030-01-01 17:04:05", 5, "MAX"},  // 10 h
	    {0, "2030-01-01 19:34:05", 2, "90m"},  // 7.5 h
	    {4, "2030-01-02 00:04:05", 4, "0s"},   // just the period
	    {4, "2030-01-02 00:04:04", 5, "MAX"},  // a second more
	    {6, "2030-01-01 00:00:00", 6, "MAX"},  // bought above the cap
	    {1, "2031-01-01 00:00:00", 1, "180m"}, // the clock was ahead
	    {-4, "nonsense", 0, "180m"},
	};
	// An exploration ticket takes three hours. After 7.5 hours there are two, and the 1.5 hours
	// left over count towards the next, which is due in 90 minutes. The period has to be exceeded,
	// not just reached. Negative counts become 0, and a time that is unreadable or still to come
	// starts a whole period.
	for (const auto& [count, away, now, next] : cases) {
		SetTime("2030-01-02 03:04:05");
		Start(Expolration, count, away);
		Run(1.1f);
		EXPECT_EQ(tickets.GetTicketCount(Expolration), now) << away;
		EXPECT_EQ(tickets.GetRemainTimeToCreateTicket(Expolration), next) << away;
	}
}

TEST_F(TicketTest, ArtifactsShortenThePeriod) {
	tickets.Init();
	EXPECT_EQ(tickets.GetDelayForRefilledTicket(Expolration), 10800);
	UserArtifactData& artifacts = player.Get<UserArtifactData>();
	UserArtifactInfo* const juice = artifacts.GetArtifactInfo(eArtifactAbilityType::SkullJuice, eItemQuality::S);
	ASSERT_TRUE(juice);
	juice->DoIncreaseCount(1);
	ASSERT_TRUE(artifacts.SetAllocated(*juice));
	// The artifact takes its share off the period, cut to whole seconds: a value of 0.1 would take
	// 1080 of the 10800. The raid period stays at four hours.
	EXPECT_EQ(tickets.GetDelayForRefilledTicket(Expolration), 10800 - int32_t(std::floor(juice->GetValue() * 10800)));
	EXPECT_EQ(tickets.GetDelayForRefilledTicket(Raid), 14400);
	EXPECT_NE(tickets.GetTicketInfo(Expolration).find(juice->GetName()), std::string::npos);
	EXPECT_NE(tickets.GetTicketInfo(Raid).find("레이드 티켓[-]\r\n보유량: 5/5\r\n"), std::string::npos);
}

TEST_F(TicketTest, AreBoughtGivenAndUsed) {
	EXPECT_EQ(tickets.Purchase(Raid, 1), eOutcome::NotOffered) << "before the start";
	tickets.Init();
	Asset(eAssetType::Jewel) = 50'000;
	EXPECT_EQ(tickets.Purchase(AdSkipTicket, 1), eOutcome::NotOffered);
	EXPECT_EQ(tickets.Purchase(Raid, 0), eOutcome::NotOffered);
	// One purchase covers 1 to 100 tickets.
	EXPECT_EQ(tickets.Purchase(Raid, 101), eOutcome::NotOffered);
	Http::SetNetworkReachable(false);
	EXPECT_EQ(tickets.Purchase(Raid, 1), eOutcome::NoNetwork);
	EXPECT_EQ(tickets.PurchaseDungeonTicket(1), eOutcome::NoNetwork);
	Http::SetNetworkReachable(true);
	EXPECT_EQ(Asset(eAssetType::Jewel), 50'000);
	// At 500 jewels each this takes all 50000. Buying may exceed the cap of 3, unlike refilling.
	EXPECT_EQ(tickets.Purchase(PersonalRaid, 100), eOutcome::Done);
	EXPECT_EQ(tickets.GetTicketCount(PersonalRaid), 103);
	EXPECT_EQ(Asset(eAssetType::Jewel), 0);
	EXPECT_EQ(tickets.Purchase(Raid, 1), eOutcome::NotEnoughAsset);
	EXPECT_EQ(tickets.PurchaseDungeonTicket(1), eOutcome::NotEnoughAsset);

	Asset(eAssetType::Jewel) = 700;
	Asset(eAssetType::DungeonTicket) = 3;
	// The most is 4 dungeon tickets. A purchase that does not fit is refused as a whole, rather
	// than selling the one that would.
	EXPECT_EQ(tickets.PurchaseDungeonTicket(2), eOutcome::AtMaximum) << "there is room for one";
	EXPECT_EQ(Asset(eAssetType::Jewel), 700);
	EXPECT_EQ(tickets.PurchaseDungeonTicket(1), eOutcome::Done);
	EXPECT_EQ(Asset(eAssetType::DungeonTicket), 4);
	EXPECT_EQ(Asset(eAssetType::Jewel), 600);

	Util::GiveRewards(player, {{.assetType = eAssetType::SingleBossTicket, .amount = 3}}, {});
	EXPECT_EQ(tickets.GetTicketCount(PersonalBoss), 6);
	// The sign does not matter: -2 uses two of the six. Using more than there are ends at 0.
	tickets.ConsumeTicket(PersonalBoss, -2);
	EXPECT_EQ(tickets.GetTicketCount(PersonalBoss), 4);
	tickets.ConsumeTicket(PersonalBoss, 9);
	EXPECT_EQ(tickets.GetTicketCount(PersonalBoss), 0);
	tickets.Init();
	EXPECT_EQ(tickets.GetTicketCount(PersonalBoss), 3) << "the game ended before anything was saved";
}

TEST_F(TicketTest, ThePlayerHearsOfNewOnes) {
	std::vector<eTicketType> news;
	tickets.refilled.Connect(&player, [&](eTicketType type) { news.push_back(type); });
	const auto refill = [&] {
		Start(Expolration, 4, "2030-01-01 00:00:00");
		Run(1.1f);
		// Empties the list as well, so each call counts only its own news.
		return std::exchange(news, {}).size();
	};
	// The ticket is refilled either way, but news of it starts at stage 20.
	Record(eStageMode::Forest) = 19;
	EXPECT_EQ(refill(), 0u);
	Record(eStageMode::Forest) = 20;
	EXPECT_EQ(refill(), 1u);
	GameOption::SetOptionValue(eOptionType::ExplorationTicketAlarm, 0);
	EXPECT_EQ(refill(), 0u);
}

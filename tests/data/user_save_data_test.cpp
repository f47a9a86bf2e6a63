/*
 * Checks the saved record of the player: boosts that end at a stored time, tickets that refill
 * with time, the win rate, and the limits put on a record that was received. Times are kept as
 * texts, so an empty or unreadable text is a normal input here. The fixture stops the clock at
 * noon, and the tests move it by hand, which makes the remaining seconds exact.
 */
#include "data/user_save_data.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/game_kinds.h"
#include "foundation/time.h"
#include "tests/running_game.h"

#include <gtest/gtest.h>

namespace {

struct UserSaveDataTest : testing::Test {
	UserSaveDataTest() {
		// The clock has to stand still before the server time is set, or real time would creep
		// into the remaining seconds.
		game.clock.MoveByHand(0);
		ServerClock::Current().Set(*Util::TryDateTimeParse("2026-03-01 12:00:00"));
		SetGameRunning();
	}

	Game game;
	// Built after the game and destroyed before it. It also exists before the constructor's body
	// sets the time.
	UserData player;
	UserSaveData& record = player.userSaveData;
};

TEST_F(UserSaveDataTest, BoostsRunOut) {
	record.AddSpeedTime(60);
	record.AddGoldBuffTime(60);
	record.AddSpeedTime(60);
	// The second minute is added to the end of the first: 12:00 + 60 s + 60 s.
	EXPECT_EQ(record.finishSpeedTime, "2026-03-01 12:02:00");
	game.clock.Advance(60);
	// The two boosts differ at their last second: at 0 s left the gold buff still counts, the
	// speed boost does not.
	EXPECT_TRUE(record.IsRemainGoldBuffTime()) << "0 s left";
	game.clock.Advance(60);
	EXPECT_FALSE(record.IsRemainSpeedTime()) << "0 s left end this one";
	EXPECT_EQ(record.finishSpeedTime, "");

	// An ended boost that nobody looked at goes on from its end.
	record.AddGoldBuffTime(90);
	// It ended at 12:01:00 and 90 s bring it to 12:02:30, while the clock shows 12:02:00.
	EXPECT_EQ(record.GetRemainSecForGoldBuff(), 30);
	// One second past the end. Asking then also clears the stored text.
	game.clock.Advance(31);
	EXPECT_FALSE(record.IsRemainGoldBuffTime());
	EXPECT_EQ(record.finishGoldBuffTime, "");

	record.finishAutoExtractTime = "for ever";
	EXPECT_EQ(record.GetRemainSecForAutoExtract(), 0);
}

TEST_F(UserSaveDataTest, BoostTimesAsTexts) {
	const struct {
		int64_t seconds;
		const char *shortText, *longText, *speedText;
	} cases[] = {
	    {0, "0초", "0초", "0초"},         {59, "59초", "59초", "59초"}, {60, "1분", "1분", "1분"},
	    {3659, "1시", "60분", "60분"},    {3660, "1시", "61분", "2시"}, {7200, "2시", "120분", "2시"},
	    {90000, "1일", "1500분", "25시"},
	};
	// The short text takes the largest full unit, rounded down. The long one stays with minutes.
	// The speed text changes to hours above 60 minutes and rounds them up, so 3660 s, which are 61
	// minutes, show as 2 hours.
	for (const auto& [seconds, shortText, longText, speedText] : cases) {
		record.finishSpeedTime = record.finishGoldBuffTime = Util::GetAddTime(seconds);
		EXPECT_EQ(record.GetRemainTimeForGoldBuff(true), shortText);
		EXPECT_EQ(record.GetRemainTimeForGoldBuff(false), longText);
		EXPECT_EQ(record.GetRemainTimeForSpeed(false), speedText);
	}
	// An end that has passed shows 0 and no negative time.
	record.finishSpeedTime = Util::GetAddTime(-100);
	EXPECT_EQ(record.GetRemainTimeForSpeed(true), "0초");
}

TEST_F(UserSaveDataTest, TicketsRefill) {
	const eAssetType type = eAssetType::DungeonTicket;
	int64_t& held = record.asset[size_t(type)];
	// It is 12:00:00, a ticket takes 30 minutes and four are the most. From 11:00:01 one full
	// period has passed, so one ticket comes and the begin moves to 11:30:01, which keeps the
	// 29:59 already waited. A full stock clears the begin and a larger one is not cut. A begin
	// that is missing, unreadable or in the future starts anew now and brings nothing.
	const struct {
		const char* what;
		const char* begin;
		int64_t before, after;
		const char* newBegin;
	} cases[] = {
	    {"a second too early", "2026-03-01 11:30:01", 0, 0, "2026-03-01 11:30:01"},
	    {"the begun period goes on", "2026-03-01 11:00:01", 0, 1, "2026-03-01 11:30:01"},
	    {"three at once", "2026-03-01 10:30:00", 0, 3, "2026-03-01 12:00:00"},
	    {"never more than the most", "2026-02-01 00:00:00", 3, 4, ""},
	    {"away for days", "2026-02-01 00:00:00", 0, 4, ""},
	    {"full", "2026-03-01 11:00:00", 4, 4, ""},
	    {"more than full", "2026-03-01 11:00:00", 7, 7, ""},
	    {"the first one", "", 0, 0, "2026-03-01 12:00:00"},
	    {"a clock that was ahead", "2031-01-01 00:00:00", 1, 1, "2026-03-01 12:00:00"},
	    {"unreadable", "some day", 1, 1, "2026-03-01 12:00:00"},
	};
	for (const auto& [what, begin, before, after, newBegin] : cases) {
		record.dungeonTicketCrateTime = begin;
		held = before;
		record.UpdateTicket(type);
		EXPECT_EQ(held, after) << what;
		// A second call at the same time must not pay the same period twice.
		record.UpdateTicket(type);
		EXPECT_EQ(held, after) << what << ", once more";
		EXPECT_EQ(record.dungeonTicketCrateTime, newBegin) << what;
	}

	held = 0;
	record.ResetTicketCreateTime(type);
	EXPECT_EQ(record.GetRemainTimeToCreateTicket(type), "30m");
	game.clock.Advance(900);
	EXPECT_EQ(record.GetProgressToCreateTicket(type), 0.5f);
	// 1750 of 1800 s have passed. After the next step it is 2600 s, which shows 0s, as nothing has
	// called UpdateTicket.
	game.clock.Advance(850);
	EXPECT_EQ(record.GetRemainTimeToCreateTicket(type), "50s");
	game.clock.Advance(850);
	EXPECT_EQ(record.GetRemainTimeToCreateTicket(type), "0s");
	held = 9;
	EXPECT_EQ(record.GetRemainTimeToCreateTicket(type), "Max");
	EXPECT_EQ(record.GetProgressToCreateTicket(type), 1);
}

TEST_F(UserSaveDataTest, WinRate) {
	// 2 of 3 is rounded up to 67, while 1 of 8, 12.5 %, gives 12. Without battles, or with a
	// negative total such as 1 - 5, the rate is 0 and nothing is divided by 0.
	const int32_t cases[][3] = {{0, 0, 0}, {0, 5, 0}, {2, 1, 67}, {1, 7, 12}, {3, 0, 100}, {1, -5, 0}};
	for (const auto& [wins, losses, rate] : cases) {
		record.myPvPInfo.totalBattleWin = wins;
		record.myPvPInfo.totalBattleLose = losses;
		EXPECT_EQ(record.GetWinRate(), rate);
	}
	EXPECT_EQ(record.GetRanking(ePvPType::TopGuildBattle), 0);
}

TEST_F(UserSaveDataTest, AReceivedRecordIsHeldToItsRanges) {
	UserSaveDataOrgClass sent;
	sent.userID = "secret";
	sent.saveToken = "secret";
	sent.nickName = "[b]Name{0}";
	sent.currentStageMode = eStageMode(77);
	sent.asset[1] = -5;
	sent.cs[2] = -1;
	sent.newAsset[3] = 9;
	sent.maxDungeonTicketCount = 99;
	sent.maxPvPTicketCount = 99;
	sent.expandedArtifactRow = 2'000'000'000;
	sent.teamFormatinoIndex = -4;
	sent.finishSpeedTime = "2026-99-99 00:00:00";
	SaveDataClass bundle;
	bundle.parts[0] = Util::Serialize(sent);

	const UserData other(bundle);
	const UserSaveData& record = other.userSaveData;
	// The three texts are joined, so the sum is empty just when each of them is. The name with its
	// markup is kept as it came.
	EXPECT_EQ(record.userID + record.saveToken + record.finishSpeedTime, "");
	EXPECT_EQ(record.nickName, sent.nickName);
	EXPECT_EQ(record.currentStageMode, eStageMode::Forest);
	// Sent as -5, -1 and -4; without the limit the sum would be -10.
	EXPECT_EQ(record.asset[1] + record.cs[2] + record.teamFormatinoIndex, 0);
	// What was sent in newAsset is not taken over.
	EXPECT_EQ(record.newAsset, UserSaveDataOrgClass().newAsset);
	EXPECT_EQ(record.maxDungeonTicketCount, 8);
	EXPECT_EQ(record.maxPvPTicketCount, 6);
	EXPECT_LE(record.expandedArtifactRow, 120);

	Log::SetPrinting(false);
	// From no text at all to a rating list with two entries, where the record has at least 13.
	// None may throw, and the ticket limit must come out as its default of 3.
	for (const char* text : {"", "null", "[1]", "{\"6\":[", "{\"6\":{}}", "{\"45\":{\"0\":[1,2]}}"}) {
		bundle.parts[0] = text;
		EXPECT_EQ(UserData(bundle).userSaveData.maxPvPTicketCount, 3) << text;
	}
	Log::SetPrinting(true);
}

} // namespace

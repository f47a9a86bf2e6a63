/*
 * Checks that a kept record reaches the server in the same bundle as the player's goods, so that a
 * mark such as a taken gift and the gift itself are stored together or not at all. A test changes
 * the record, brings a save up to the point where the bundle is under way, and then lets the
 * answer arrive or get lost. What counts is the text on the server, read past the manager. The
 * list of server values can also be sent by itself and must not carry such a change ahead of its
 * goods.
 */
#include "data/kept_record.h"

#include "data/ad_delays.h"
#include "data/data_manager.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "tests/data/test_link.h"

#include <gtest/gtest.h>

namespace {

using enum eServerAPIType;
using Fate = TestLink::Fate;

// Fields are stored under their numbers, and AsBi wraps the day: day 6 with nothing taken becomes
// {"0":{"o":"6"},"1":""}.
struct Gifts {
	int32_t day = 1;
	std::string taken;
	FIELDS(Gifts, AsBi(day), taken)
};

struct KeptRecordTest : testing::Test {
	KeptRecordTest() {
		game.clock.MoveByHand(1'800'000'000);
		manager.Init();
		ServerPrefabData::Instance().Init();
		link.AnswerAll();
		GameState::Current().inited = true;
	}

	// Up to the moment when the bundle is on its way.
	void BeginSave() {
		// Six seconds let the wait since the last save run out. The answer to the check then packs
		// the bundle, so what a test changes after this call belongs to the next save.
		game.Run(6);
		manager.ForceSaveData(true, false, true);
		link.Answer();
		ASSERT_EQ(link.waiting.back().api, SaveUserData);
	}

	// What the server has.
	std::string Stored(std::string_view key = "Gifts") {
		const auto list =
		    Util::Deserialize<std::vector<ServerPrefabInfoClass>>(link.client.Call(GetServerPrefabData).text).value();
		for (const ServerPrefabInfoClass& entry : list)
			if (entry.key == key)
				return entry.v.value();
		// A key the server does not have gives an empty text, which the tests use as the sign that
		// nothing was stored.
		return "";
	}

	Game game;
	TestLink link;
	DataManager& manager = DataManager::Instance();
	KeptRecord<Gifts> gifts{"Gifts"};
};

TEST_F(KeptRecordTest, AChangeIsStoredTogetherWithItsGoods) {
	gifts.Load({5, ""});
	gifts->day = 6;
	BeginSave();
	gifts->day = 7; // its goods are not in this bundle
	EXPECT_EQ(Stored(), "");
	link.sent.clear();
	link.Answer();
	EXPECT_EQ(Stored(), R"({"0":{"o":"6"},"1":""})");
	EXPECT_TRUE(link.sent.empty()) << "the save has brought it along";

	BeginSave();
	// The lost bundle takes day 7 with it. The record must still count as changed, so that the
	// next save brings it again.
	link.Answer(Fate::Lost);
	EXPECT_EQ(Stored(), R"({"0":{"o":"6"},"1":""})");
	BeginSave();
	link.Answer();
	EXPECT_EQ(Stored(), R"({"0":{"o":"7"},"1":""})");
}

TEST_F(KeptRecordTest, AnAdvertsWaitIsStoredTogetherWithItsGoods) {
	constexpr const char* key = "SummonADHero";
	Util::SetADDelay(key);
	ServerPrefabData::SetInt("GuildGift", 1); // the list goes out before the next save
	link.AnswerAll();
	EXPECT_EQ(Stored(key), "");
	BeginSave();
	link.Answer(Fate::Lost);
	EXPECT_EQ(Stored(key), "");
	// The second round has a later time, so it shows that a mark already on the server is replaced
	// as well.
	for (int i = 0; i < 2; i++) {
		BeginSave();
		link.Answer();
		EXPECT_EQ(Stored(key), ServerPrefabData::GetString(key));
		game.clock.Advance(60);
		Util::SetADDelay(key);
	}
}

// Only the server knows whether it has the goods, and so it has the mark with them.
TEST_F(KeptRecordTest, TheListNeverBringsAnOlderStateBack) {
	gifts.Load({5, ""});
	BeginSave();
	link.Answer();
	gifts->day = 6;
	BeginSave();
	// The server has stored day 6, but the game does not learn of it and still knows 5 as the last
	// confirmed state. Comparing with that state alone would skip the return to 5 below and leave
	// 6 on the server.
	link.Answer(Fate::DoneButLost);
	ServerPrefabData::SetInt("GuildGift", 1);
	link.AnswerAll();
	EXPECT_EQ(Stored(), R"({"0":{"o":"6"},"1":""})");
	gifts->day = 5;
	BeginSave();
	link.Answer();
	EXPECT_EQ(Stored(), R"({"0":{"o":"5"},"1":""})") << "also when it is again what the last answer told";
}

TEST_F(KeptRecordTest, ChangesThatCancelOutAreStored) {
	const Gifts one{5, "B"}, other{6, "m"};
	// The two records differ but have the same hash, so a comparison by hash would miss the
	// change. The test means something only as long as this holds.
	ASSERT_EQ(Util::GetHashCode(one), Util::GetHashCode(other));
	gifts.Load(one);
	BeginSave();
	link.Answer();
	*gifts = other;
	BeginSave();
	link.Answer();
	EXPECT_EQ(Stored(), R"({"0":{"o":"6"},"1":"m"})");
}

TEST_F(KeptRecordTest, QuittingWaitsForTheRecordToo) {
	gifts.Load();
	gifts->taken = "today";
	GameState::Current().systemPopupShown = true;
	game.Run(6);
	const Task<bool> quitting = manager.SaveForQuitting();
	// Each answer may send out another request, so the loop goes on until none waits. Quitting
	// must not be done before the last one.
	while (!link.waiting.empty()) {
		EXPECT_TRUE(link.waiting.front().mark.passPopup);
		game.Step(0.1f);
		EXPECT_FALSE(quitting.Done());
		link.Answer();
	}
	game.Step(0.1f);
	EXPECT_TRUE(quitting.Done());
	EXPECT_NE(link.client.Call(GetServerPrefabData).text.find("today"), std::string::npos);
}

TEST_F(KeptRecordTest, ADamagedTextStaysUntilTheRecordChanges) {
	Log::SetPrinting(false);
	const auto check = [](Gifts& one) {
		if (one.day > 15)
			throw std::out_of_range("no such day");
	};
	// The first text breaks off and cannot be parsed. The second can, but day 16 fails the check.
	// Both must lead to the default with day 3.
	for (const char* text : {"{\"0\":", R"({"0":{"o":"16"},"1":""})"}) {
		ServerPrefabData::SetString("Gifts", text, false);
		link.client.Call(SetServerPrefabDataOrg, Util::Serialize(std::vector<ServerPrefabInfoClass>{
		                                             {"Gifts", eServerPrefabType::eString, text}}));
		gifts.Load({3, ""}, check);
		EXPECT_EQ(gifts->day, 3);
		BeginSave();
		link.AnswerAll();
		// Saving the unchanged default must leave the damaged text alone. Only a real change, here
		// to day 4, replaces it.
		EXPECT_EQ(Stored(), text);
		gifts->day = 4;
		BeginSave();
		link.AnswerAll();
		// The default would have day 1, so a 4 shows that the record was read back from its text.
		gifts.Load({}, check);
		EXPECT_EQ(gifts->day, 4);
	}
	Log::SetPrinting(true);
}

TEST_F(KeptRecordTest, NothingEntersAListThatWasNotLoaded) {
	// Without a loaded list the game cannot know what the server already has under this key, so
	// the change must stay out of it.
	ServerPrefabData::Instance().inited = false;
	gifts.Load();
	gifts->day = 2;
	BeginSave();
	link.AnswerAll();
	EXPECT_EQ(Stored(), "");
}

} // namespace

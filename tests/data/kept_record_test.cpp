#include "data/kept_record.h"

#include "data/data_manager.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "tests/data/test_link.h"

#include <gtest/gtest.h>

namespace {

using enum eServerAPIType;
using Fate = TestLink::Fate;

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
		game.Run(6);
		manager.ForceSaveData(true, false, true);
		link.Answer();
		ASSERT_EQ(link.waiting.back().api, SaveUserData);
	}

	std::string Stored() { return ServerPrefabData::GetString("Gifts"); }

	Game game;
	TestLink link;
	DataManager& manager = DataManager::Instance();
	KeptRecord<Gifts> gifts{"Gifts"};
};

TEST_F(KeptRecordTest, AChangeEntersTheListAfterTheSaveWithItsGoods) {
	gifts.Load({5, ""});
	gifts->day = 6;
	BeginSave();
	gifts->day = 7; // its goods are not in this bundle
	EXPECT_EQ(Stored(), "");
	link.Answer();
	EXPECT_EQ(Stored(), R"({"0":{"o":"6"},"1":""})");
	ASSERT_EQ(link.waiting.size(), 1u);
	EXPECT_EQ(link.waiting[0].api, SetServerPrefabDataOrg) << "all at once";
	link.AnswerAll();

	BeginSave();
	link.Answer(Fate::Lost);
	EXPECT_EQ(Stored(), R"({"0":{"o":"6"},"1":""})") << "the server may lack the goods";
	BeginSave();
	link.AnswerAll();
	EXPECT_EQ(Stored(), R"({"0":{"o":"7"},"1":""})");

	link.sent.clear();
	BeginSave();
	link.AnswerAll();
	EXPECT_EQ(link.sent, (std::vector{JustCheckConnect, SaveUserData})) << "nothing changed";
}

TEST_F(KeptRecordTest, QuittingWaitsForTheRecordToo) {
	gifts.Load();
	gifts->taken = "today";
	GameState::Current().systemPopupShown = true;
	game.Run(6);
	const Task<bool> quitting = manager.SaveForQuitting();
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

TEST_F(KeptRecordTest, WhatLiesInTheListTakesItsMarkAlong) {
	gifts.Load();
	BeginSave();
	link.AnswerAll();
	gifts->day = 2;
	BeginSave();
	gifts.ChangeInList([](Gifts& one) { one.taken = "ticket"; });
	EXPECT_EQ(Stored(), R"({"0":{"o":"1"},"1":"ticket"})") << "the day waits for its save";
	link.AnswerAll();
	EXPECT_EQ(Stored(), R"({"0":{"o":"2"},"1":"ticket"})");
}

TEST_F(KeptRecordTest, ADamagedTextStaysUntilTheRecordChanges) {
	Log::SetPrinting(false);
	const auto check = [](Gifts& one) {
		if (one.day > 15)
			throw std::out_of_range("no such day");
	};
	for (const char* text : {"{\"0\":", R"({"0":{"o":"16"},"1":""})"}) {
		ServerPrefabData::SetString("Gifts", text, false);
		gifts.Load({3, ""}, check);
		EXPECT_EQ(gifts->day, 3);
		BeginSave();
		link.AnswerAll();
		EXPECT_EQ(Stored(), text);
		gifts->day = 4;
		BeginSave();
		link.AnswerAll();
		gifts.Load({}, check);
		EXPECT_EQ(gifts->day, 4);
	}
	Log::SetPrinting(true);
}

TEST_F(KeptRecordTest, NothingEntersAListThatWasNotLoaded) {
	ServerPrefabData::Instance().inited = false;
	gifts.Load();
	gifts->day = 2;
	BeginSave();
	link.AnswerAll();
	EXPECT_EQ(Stored(), "");
}

} // namespace

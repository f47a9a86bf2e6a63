#include "data/event_record.h"
#include "engine/game.h"
#include "items/item_data.h"
#include "tests/server/test_client.h"

#include <set>

namespace {

struct WorldEvents : testing::Test {
	WorldEvents() { client.Load(); }

	SafeList<EventInfoClass> Ask() {
		return Util::Deserialize<EventDataClass>(client.Call(eServerAPIType::GetEventListEx).text)->eventInfoList;
	}

	Game game;
	TestServer server;
	TestClient client{server};
};

} // namespace

TEST_F(WorldEvents, HappenAllTheTime) {
	std::set<eEventType> kinds;
	int32_t last = 0;
	for (int hour = 0; hour < 30; hour++) {
		const auto events = Ask();
		ASSERT_EQ(events.size(), 20u);
		EXPECT_GT(events.front().eventNo, last);
		for (const EventInfoClass& event : events) {
			EXPECT_GT(event.eventNo, last);
			last = event.eventNo;
			kinds.insert(event.eventType);
			EXPECT_FALSE(event.userNickName.empty());
			const bool isOfItem = event.eventType == eEventType::ItemGet || event.eventType == eEventType::Reinforce;
			EXPECT_TRUE(!isOfItem || ItemData::GetItem(eItemID(event.itemID), eItemQuality(event.itemQuality)));
		}
		server.clock.Advance(3600);
	}
	EXPECT_EQ(kinds.size(), 7u);
	(void)Ask();
	server.clock.Advance(90);
	const int32_t newest = Ask().back().eventNo;
	EXPECT_EQ(Ask().back().eventNo, newest);
	server->SetClockOffset(-86'400);
	EXPECT_EQ(Ask().back().eventNo, newest);
	server.clock.Advance(90);
	EXPECT_GT(Ask().back().eventNo, newest) << "a clock that goes back stops nobody";
}

TEST_F(WorldEvents, TellWhatPlayersAchieved) {
	(void)Ask();
	RequestSendEventInfo event;
	event.userID = client.userID;
	event.userNickName = "somebody else";
	event.eventType = eEventType::StageClear;
	event.eventValue = 40;
	ASSERT_EQ(client.Call(eServerAPIType::SendEventInfo, Util::Serialize(event)).status, 200);
	ASSERT_EQ(client.Call(eServerAPIType::SendEventInfo, R"({"4":[]})").status, 200);
	const auto events = Ask();
	const EventInfoClass& told = events[events.size() - (events.back().userNo == client.userNo ? 1 : 2)];
	EXPECT_EQ(told.userNo, client.userNo);
	EXPECT_EQ(told.userServer, 22);
	EXPECT_EQ(told.userNickName, "Guest" + std::to_string(client.userNo));
	EXPECT_EQ(told.eventValue, 40);
}

#pragma once

#include "data/user_data.h"
#include "engine/game.h"
#include "heroes/simulated_gear.h"
#include "heroes/user_character_data.h"
#include "net/requests.h"
#include "tests/server/test_client.h"

// A player among other people. Requests go through the server as those of the game do.
struct WorldTest : testing::Test {
	static constexpr double hour = 3'600, day = 24 * hour;

	WorldTest() {
		server.clock.MoveByHand(1'750'000'000); // a Sunday, 15:06:40
	}

	// A player who came so far, with the team that others have there. Gives its power.
	static int64_t SaveAs(TestClient& client, int32_t stage) {
		const Bundle loaded = client.Load();
		UserData player{SaveDataClass()};
		Util::MakeSimulatedTeam(player, 5, stage);
		SaveDataClass bundle = player.ToBundle(1);
		auto record = Util::Deserialize<UserSaveDataOrgClass>(loaded.at(0)).value();
		record.rs[0] = stage;
		record.representationHeroID = player.userSaveData.representationHeroID;
		bundle.parts[0] = Util::Serialize(record);
		EXPECT_EQ(client.Call(eServerAPIType::SaveUserData, Util::Serialize(bundle)).status, 200);
		return player.Get<UserCharacterData>().GetTotalBattlePower(0);
	}

	template<class Sent>
	static ServerReply Send(TestClient& client, const Sent& request) {
		if constexpr (requires { Sent::recordName; })
			return client.Call(Sent::api, Util::Serialize(request));
		else
			return client.Call(Sent::api);
	}
	template<class Sent>
	int Status(const Sent& request) {
		return Send(client, request).status;
	}
	template<class Sent>
	typename Sent::Reply Ask(const Sent& request) {
		const ServerReply reply = Send(client, request);
		EXPECT_EQ(reply.status, 200) << EnumName(Sent::api);
		return Util::Deserialize<typename Sent::Reply>(reply.status == 200 ? reply.text : "")
		    .value_or(typename Sent::Reply());
	}

	Game game; // the client's
	TestServer server;
	TestClient client{server};
};

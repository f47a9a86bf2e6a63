/*
 * Tests the simulated people who fill the world, seen both through a client's requests and
 * straight from the server's population code. They have numbers of their own below those of real
 * players, and their saves must load like a player's. The tests sample them, move the clock from a
 * day to years ahead, and check that they keep still within a day but grow over weeks. The last
 * two tests cover where they touch real players: names, and what a profile gives away.
 */
#include "data/save_bundle.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/names.h"
#include "heroes/user_character_data.h"
#include "server/world/names.h"
#include "server/world/population.h"
#include "social/profile_record.h"
#include "tests/server/test_client.h"

#include <set>

namespace {

// Numbers start with the main server, here 22. Its people count up from the first value, and the
// accounts of real players from the second.
constexpr int32_t firstNumber = 2'200'001, firstPlayer = 2'250'001;

// Members are built in the order of their declaration, so the game and the server exist before the
// client that needs them. The load then signs the client in.
struct People : testing::Test {
	People() { client.Load(); }

	// With main server 0 the number alone decides. With any other value the two have to agree, or
	// the answer is 404.
	ServerReply Ask(int32_t number, int32_t mainServer = 0) {
		return client.Call(eServerAPIType::GetUserInfo, Util::Serialize(RequestUserInfoClass{mainServer, number}));
	}
	static SaveDataClass BundleIn(const ServerReply& reply) {
		return Util::Deserialize<SaveDataClass>(reply.text).value();
	}
	UserSaveDataOrgClass Record(int32_t number) {
		return Util::Deserialize<UserSaveDataOrgClass>(BundleIn(Ask(number)).parts[0]).value();
	}

	Game game; // the client's
	TestServer server;
	TestClient client{server};
};

} // namespace

TEST_F(People, LiveOnEveryMainServer) {
	for (const int32_t mainServer : {1, 20, 21, 22}) {
		// Each server begins with 2'500 people: on server 1 these are 100'001 to 102'500, and the
		// numbers on either side are nobody.
		EXPECT_EQ(Ask(mainServer * 100'000 + 2'500, mainServer).status, 200);
		EXPECT_EQ(Ask(mainServer * 100'000 + 2'501, mainServer).status, 404);
		EXPECT_EQ(Ask(mainServer * 100'000, mainServer).status, 404);
	}
	EXPECT_EQ(Ask(firstNumber, 21).status, 404);
	EXPECT_EQ(Ask(firstNumber, 2).status, 404);
	server.clock.Advance(3 * 86'400);
	// Three days have brought 15 newcomers, five a day. Counted from 0, the last of the 2'515 is
	// at 2'514.
	EXPECT_EQ(Ask(firstNumber + 2'514).status, 200);
	EXPECT_EQ(Ask(firstNumber + 2'515).status, 404);
}

TEST_F(People, LoadAsTheyAreSent) {
	// Steps of 61 take 41 samples from the whole range without loading all 2'500.
	for (int32_t number = firstNumber; number < firstNumber + 2'500; number += 61) {
		SCOPED_TRACE(number);
		const SaveDataClass bundle = BundleIn(Ask(number));
		UserData person(bundle);
		EXPECT_FALSE(person.HasUnreadableParts());
		EXPECT_EQ(person.userSaveData.no, number);
		EXPECT_LE(Util::GetPrintedWidth(person.userSaveData.nickName), 114);
		UserCharacterData& heroes = person.Get<UserCharacterData>();
		for (int32_t formation = 0; formation < 3; formation++) {
			const size_t count = heroes.GetAllocatedCharacterList(formation).size();
			EXPECT_TRUE(count >= 4 && count <= 9) << count;
		}
		// The hero shown in the profile must be the first one of formation -1, or the profile
		// would show one that does not fit the team.
		EXPECT_EQ(int32_t(heroes.GetAllocatedCharacterList(-1).front()->unitID),
		          person.userSaveData.representationHeroID);
		// Parts 0, 1, 3 and 4 are filled, and the rest must be empty.
		for (size_t part = 0; part < bundle.parts.size(); part++)
			EXPECT_EQ(bundle.parts[part].empty(), part > 4 || part == 2) << part;
		// Read and written again, nothing is mended.
		EXPECT_TRUE(person.ToBundle(1).parts == bundle.parts);
	}
}

TEST_F(People, StayTheSameForADay) {
	// Begins right at midnight, so that the 86'399 seconds below end one second before the next
	// day.
	server.clock.MoveByHand(1'700'006'400); // midnight
	const auto look = [&] {
		SaveDataClass bundle = BundleIn(Ask(firstNumber + 7));
		auto record = Util::Deserialize<UserSaveDataOrgClass>(bundle.parts[0]).value();
		record.myPvPInfo = {}; // he fights all day
		bundle.parts[0] = Util::Serialize(record);
		return bundle;
	};
	const SaveDataClass morning = look();
	server.clock.Advance(86'399);
	EXPECT_TRUE(look() == morning);
	// After a new start the same person must come out again, so nothing about him may depend on
	// what the server held in memory.
	server.Start();
	EXPECT_TRUE(look() == morning);
	server.clock.Advance(90 * 86'400.0);
	EXPECT_GT(Record(firstNumber + 7).rs[0], 0);
	EXPECT_FALSE(look() == morning);
}

TEST_F(People, AreOfEveryStrength) {
	for (const int32_t years : {0, 3}) {
		// The first round advances by nothing and looks at the world as it starts, the second
		// three years later.
		server.clock.Advance(years * 365 * 86'400.0);
		const Envelope envelope;
		// Takes the time from the server when it is built, so it has to come after the clock was
		// moved.
		const Request request{server->GetDatabase(), server->state, envelope, server->Now(), 22, {}, 0};
		const Population population(request);
		std::array<int32_t, 5> counts{};
		for (int32_t i = 0; i < population.Count(); i++) {
			constexpr int32_t ends[] = {100, 500, 5'000, 20'000};
			const int32_t stage = population.StageOf(firstNumber + i);
			// The index of the first end above the stage: 99 falls into bracket 0, 100 into
			// bracket 1, and 20'000 or more into bracket 4.
			counts[size_t(std::ranges::upper_bound(ends, stage) - ends)]++;
		}
		constexpr int32_t expected[] = {30, 25, 25, 15, 5}; // per cent
		for (size_t i = 0; i < counts.size(); i++)
			EXPECT_NEAR(counts[i] * 100 / population.Count(), expected[i], 6)
			    << "bracket " << i << " after " << years << " years";
	}
}

// Of those whom a player meets in his first days some have enough, some go on as he does, and some overtake him.
TEST_F(People, GoOn) {
	const Envelope envelope;
	// Builds the request and the population anew for each call, since both hold the time at which
	// they were made.
	const auto ask = [&](int32_t number) {
		const Request request{server->GetDatabase(), server->state, envelope, server->Now(), 22, {}, 0};
		return Population(request).StageOf(number);
	};
	std::map<int32_t, int32_t> neighbours;
	// Picks those at stages 251 to 419 and remembers where each of them stood, to compare with
	// after four weeks.
	for (int32_t number = firstNumber; number < firstNumber + 2'500; number++)
		if (const int32_t stage = ask(number); stage > 250 && stage < 420)
			neighbours[number] = stage;
	server.clock.Advance(28 * 86'400.0);
	std::vector<float> growth;
	for (const auto& [number, stage] : neighbours)
		growth.push_back(float(ask(number)) / float(stage));
	std::ranges::sort(growth);
	// The ratios are sorted, so a position is a share of the people. Nobody falls back, at least a
	// tenth grows by less than 5 per cent, half by more than 15, and the top tenth more than
	// triples.
	EXPECT_GE(growth.front(), 1);
	EXPECT_LT(growth[growth.size() / 10], 1.05f);
	EXPECT_GT(growth[growth.size() / 2], 1.15f);
	EXPECT_GT(growth[growth.size() * 9 / 10], 3);
	// Who came with the player is not far behind him.
	server.clock.Advance(86'400);
	int32_t best = 0;
	// The first 20 people after the original 2'500, who joined once the clock had begun to run.
	for (int32_t number = firstNumber + 2'500; number < firstNumber + 2'520; number++)
		best = std::max(best, ask(number));
	EXPECT_GT(best, 300);
}

TEST_F(People, HaveNamesThatNobodyElseGets) {
	for (const Names* names : {&Names::Korean(), &Names::English()}) {
		std::set<std::string> seen;
		for (int32_t i = 0; i < Names::count; i++) {
			// With one and the same second argument, all names of a language must differ and keep
			// within the printed width.
			const std::string name = names->Get(i, 77);
			const int32_t width = Util::GetPrintedWidth(name);
			ASSERT_TRUE(seen.insert(name).second && width >= 30 && width <= 110) << name;
			// One name in a hundred is also looked up, together with its replacement. Both must be
			// known as names of the simulated people.
			ASSERT_TRUE(i % 100 != 0 || (Names::Contain(name) && Names::Contain(Names::Other(name)))) << name;
		}
	}
	std::string name = Record(firstNumber).nickName;
	const auto check = [&] {
		return client
		    .Call(eServerAPIType::CheckNickName, Util::Serialize(std::map<std::string, std::string>{{"0", name}}))
		    .text;
	};
	EXPECT_EQ(check(), "1");

	// A player of an earlier version can have it already.
	server->GetDatabase().Do("UPDATE account SET nickname = ? WHERE number = ?", "x", firstPlayer);
	Accounts accounts(server->GetDatabase());
	// Switches the reservation off for one call, as the name would be refused otherwise. The hook
	// is static, so it must be put back for the tests that follow.
	const auto isReserved = std::exchange(Accounts::isNameReserved, nullptr);
	EXPECT_TRUE(accounts.TakeNickname(firstPlayer, name));
	Accounts::isNameReserved = isReserved;
	EXPECT_EQ(check(), "0");
	// The player keeps the name, and the simulated person gives way by taking its other form.
	EXPECT_EQ(Record(firstNumber).nickName, Names::Other(name));
}

TEST_F(People, DoNotLearnWhoAPlayerIs) {
	Bundle bundle = client.Load();
	auto record = Util::Deserialize<UserSaveDataOrgClass>(bundle[0]).value();
	record.nickName = "Somebody";
	record.settingNickname = true;
	record.useDeviceModel = "secret model";
	record.vendor = "secret vendor";
	record.location = "kr";
	ASSERT_EQ(client.Save({{0, Util::Serialize(record)}}), 200);

	TestClient other(server, "other device");
	other.Load();
	const ServerReply reply =
	    other.Call(eServerAPIType::GetUserInfo, Util::Serialize(RequestUserInfoClass{22, client.userNo}));
	// Searches the raw text of the reply and not the parsed record, so a secret is found in
	// whatever field it might be sent.
	for (const std::string& secret : {client.userID, client.token, record.useDeviceModel, record.vendor})
		EXPECT_EQ(reply.text.find(secret), std::string::npos) << secret;
	// Hiding must not go too far: the name and the country are still shown.
	const UserData shown(BundleIn(reply));
	EXPECT_EQ(shown.userSaveData.nickName, "Somebody");
	EXPECT_EQ(shown.userSaveData.location, "kr");

	// Once the account is deleted, its profile must be gone for others as well.
	ASSERT_EQ(client.Call(eServerAPIType::DeleteAccount).status, 200);
	EXPECT_EQ(other.Call(eServerAPIType::GetUserInfo, Util::Serialize(RequestUserInfoClass{22, client.userNo})).status,
	          404);
}

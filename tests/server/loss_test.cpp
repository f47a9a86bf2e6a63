#include "engine/log.h"
#include "server/goods.h"
#include "tests/server/server_process.h"
#include "tests/server/test_client.h"

#include <csignal>
#include <numeric>
#include <thread>

using enum eServerAPIType;

namespace {

// A player whose requests and replies get lost, and whose game can die at any moment. It gets mails and saves them with
// its other data, and finds out after each loading whether something is missing, doubled or half there.
class UnluckyPlayer {
public:
	explicit UnluckyPlayer(TestClient::Network network) : client(std::move(network)) {}

	void Play(int steps) {
		Load();
		for (int step = 0; step < steps; step++) {
			// A game that dies with its request leaves what the server made of that.
			client.sendsAgain = random() % 2 == 0;
			if (std::exchange(client.missedReply, false) && random() % 2 == 0)
				Load();
			switch (random() % 8) {
			case 0:
				Load();
				break;
			case 1:
			case 2:
				WriteList();
				break;
			case 3:
			case 4:
			case 5:
				Save();
				break;
			default:
				TakeMails();
			}
		}
	}

	// Once nothing gets lost any more.
	std::vector<int> AllMails() {
		Load();
		TakeMails();
		Save();
		Load();
		std::ranges::sort(mailbox);
		return mailbox;
	}

	void Load() {
		client.token.clear();
		ServerReply reply;
		do
			reply = client.Call(LoadUserData);
		while (reply.lost);
		ASSERT_EQ(reply.status, 200);
		Bundle bundle = *Util::Deserialize<Bundle>(reply.text);
		client.token = Util::Deserialize<UserSaveDataOrgClass>(bundle[0])->saveToken;
		mailbox = List(bundle[8]);
		deleteAgain = false;

		// What was answered is there, and what was not is there as a whole or not at all.
		const int found = bundle[7].empty() ? 0 : List(bundle[7])[0];
		ASSERT_GE(found, savedForSure);
		ASSERT_LE(found, saves);
		ASSERT_EQ(bundle[7], bundle[10]);
		ASSERT_EQ(bundle[1], found == 0 ? "" : Heroes(found));
		do
			reply = client.Call(GetServerPrefabData);
		while (reply.lost);
		const auto entries = Util::Deserialize<std::vector<std::map<std::string, std::string>>>(reply.text).value();
		ASSERT_EQ(entries.empty(), reply.text == "[]");
		if (!entries.empty()) {
			ASSERT_EQ(entries[0].at("2"), entries[1].at("2"));
			ASSERT_GE(std::stoi(entries[0].at("2")), listedForSure);
		}
	}

private:
	static std::vector<int> List(const std::string& text) {
		return Util::Deserialize<std::vector<int>>(text).value_or(std::vector<int>());
	}
	// So many that a server which dies is likely to die among them.
	static std::string Heroes(int save) {
		std::string heroes;
		for (int hero = 0; hero < 77; hero++)
			heroes += ",{\"0\":" + std::to_string(hero) + ",\"1\":" + std::to_string(save) + "}";
		heroes[0] = '[';
		return heroes + ']';
	}

	void Save() {
		const std::string number = '[' + std::to_string(++saves) + ']';
		const int save = saves;
		// A request that went out in the meantime is not in the bundle.
		const auto others = [this] {
			if (random() % 3 == 0)
				TakeMails();
		};
		if (client.Save({{7, number}, {1, Heroes(save)}, {8, Util::Serialize(mailbox)}, {10, number}}, others) == 200)
			savedForSure = save;
	}

	void WriteList() {
		const std::string number = std::to_string(++lists);
		const ServerReply reply =
		    client.Call(SetServerPrefabDataOrg,
		                "[{\"0\":\"A\",\"1\":0,\"2\":" + number + "},{\"0\":\"B\",\"1\":0,\"2\":" + number + "}]");
		if (reply.status == 200)
			listedForSure = lists;
	}

	// After a failed delete the client repeats just that.
	void TakeMails() {
		if (!deleteAgain) {
			const ServerReply reply = client.Call(CheckMail);
			if (reply.status != 200)
				return;
			listed = List(reply.text);
			if (listed.empty())
				return;
		}
		deleteAgain = client.Call(DeleteMail).status != 200;
		if (!deleteAgain)
			mailbox.insert(mailbox.end(), listed.begin(), listed.end());
	}

	TestClient client;
	std::mt19937 random{5};
	std::vector<int> mailbox;
	std::vector<int> listed;
	bool deleteAgain = false;
	int saves = 0, savedForSure = 0;
	int lists = 0, listedForSure = 0;
};

std::vector<int> UpTo(int count) {
	std::vector<int> numbers(static_cast<size_t>(count));
	std::iota(numbers.begin(), numbers.end(), 0);
	return numbers;
}

const ServerReply lost{0, "", true};

} // namespace

TEST(Losses, OfRequestsAndRepliesLoseAndDoubleNothing) {
	TestServer server;
	std::mt19937 random{3};
	int mails = 0;
	bool isUnlucky = true;
	UnluckyPlayer player([&](const std::string& path, const std::string& body) {
		if (isUnlucky && random() % 4 == 0)
			return lost;
		const ServerReply reply = server->Answer(path, body);
		if (isUnlucky && random() % 5 == 0)
			Goods(server->GetDatabase(), 2250001).AddMail(std::to_string(mails++));
		if (isUnlucky && random() % 200 == 0)
			server.Start();
		return isUnlucky && random() % 4 == 0 ? lost : reply;
	});
	player.Play(1200);
	isUnlucky = false;
	EXPECT_GT(mails, 100);
	EXPECT_EQ(player.AllMails(), UpTo(mails));
}

// The server as a process, killed at random moments and started again by the client's own keeper.
TEST(Losses, OfTheServerLoseAndDoubleNothing) {
	constexpr int mails = 40, kills = 20;
	TestServer before;
	TestClient(before).Load();
	for (int mail = 0; mail < mails; mail++)
		Goods(before->GetDatabase(), 2250001).AddMail(std::to_string(mail));
	before.server.reset();

	Log::SetPrinting(false);
	ServerProcess server(before.folder.path);
	UnluckyPlayer player([&](const std::string& path, const std::string& body) { return server.Post(path, body); });
	std::mt19937 random{9};
	for (int kill = 0; kill < kills; kill++) {
		std::thread killer([process = server.keeper.ProcessID(), wait = random() % 30'000] {
			std::this_thread::sleep_for(std::chrono::microseconds(wait));
			::kill(process, SIGKILL);
		});
		player.Play(15);
		killer.join();
	}
	EXPECT_EQ(player.AllMails(), UpTo(mails));
	Log::SetPrinting(true);
}

/*
 * Starts the real game against a local server and kills first the game, then the server, to see
 * that the player loses nothing and can go on. Guest goes through the whole start, from the server
 * time and the server list to the account list and the loaded user data. In the first test a
 * forked process plays and reports its save through a pipe, and the parent then starts a second
 * Guest on the same data.
 */
#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "net/account_records.h"
#include "net/server_address.h"
#include "net/signals.h"
#include "net/system_popup_manager.h"
#include "net/time_manager.h"
#include "net/www_manager.h"
#include "tests/running_game.h"

#include <csignal>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// A player without a server and without a sign-in, who starts the game and touches the title.
class Guest {
public:
	Guest() {
		game.clock.MoveByHand(Clock().UtcSeconds());
		ServerAddress::Current().UseLocalServer(Folders::Data() / "server");
		WWWManager::Instance();
		const std::string time = Ask(eServerAPIType::GetServerTime);
		ServerClock::Current().Set(Util::DateTimeParse(time));
		EXPECT_EQ(Ask(eServerAPIType::GetMaintanceInfo), "0@");
		EXPECT_NE(Ask(eServerAPIType::GetServerList).find("|22,1,0,"), std::string::npos);
		Preferences::SetInt("MainServer", 22);
		EXPECT_TRUE(ServerAddress::Current().SetServerURL(Ask(eServerAPIType::GetMainServerURL)));

		// Nothing waits for this reply directly. The frames that Ask runs for the account list let
		// it arrive too, which is why FinishedCheck is read only afterwards.
		SystemPopupManager::Instance().CheckConnect(false);
		const auto accounts = Util::Deserialize<ServerAccountListClass>(Ask(eServerAPIType::GetServerAccountList));
		accountCount = accounts.value().list.size();
		EXPECT_TRUE(SystemPopupManager::Instance().FinishedCheck());

		DataManager::Instance().Init();
		TimeManager& clock = TimeManager::Instance();
		// Both must be there before the game counts as running: the user data and the time.
		while (DataManager::Instance().initLoadUserDataResult == eLoadingDataResult::Loading || !clock.result)
			game.Step(1.0f / 60);
		SetGameRunning();
	}

	// Turns the callback into a return value by stepping the game until the reply is there. A
	// failed request is noted as a test failure, but its data is still returned.
	std::string Ask(eServerAPIType apiType) {
		std::optional<WWWResult> result;
		Link::Send(apiType, {}, [&](const WWWResult& reply) { result = reply; });
		while (!result)
			game.Step(1.0f / 60);
		EXPECT_TRUE(*result) << EnumName(apiType);
		return result->data;
	}

	int64_t& Gold() { return MyPlayer().userSaveData.asset.at(1); }

	Game game;
	size_t accountCount = 0;
};

// Lives in a process of its own, earns a reward, hears that the servers close, and is killed once that is saved.
[[noreturn]] void PlayUntilKilled(int savedPipe) {
	Guest guest;
	guest.Gold() += 777;
	// Connected before the save is asked for, so that its end cannot be missed.
	PlayerSignals::Current().saveDone.Connect(&DataManager::Instance(), [&](bool) { write(savedPipe, "!", 1); });
	LinkSignals::Current().saveForQuittingNeeded();
	for (;;)
		guest.game.Run(1);
}

} // namespace

TEST(Guest, FindsEverythingAgainAfterTheGameWasKilled) {
	int saved[2];
	ASSERT_EQ(pipe(saved), 0);
	// Forked before this process has a game, so that each process builds its own.
	const int game = fork();
	if (game == 0)
		PlayUntilKilled(saved[1]);
	// The parent must give up its own writing end, or read could not notice that the other side
	// ended without a save.
	close(saved[1]);
	char byte = 0;
	EXPECT_EQ(read(saved[0], &byte, 1), 1);
	kill(game, SIGKILL);
	// Waits until the killed process is really gone before the next Guest opens the same data.
	waitpid(game, nullptr, 0);
	close(saved[0]);

	Guest guest;
	EXPECT_EQ(guest.accountCount, 1u);
	// The 777 earned before the kill on top of the 5000 from the start.
	EXPECT_EQ(guest.Gold(), 5777);
}

TEST(Guest, PlaysOnWhenTheServerDies) {
	Guest guest;
	int server = 0;
	const std::string self = std::to_string(getpid());
	// Linux lists the children of the main thread here, and the first one is the server.
	std::ifstream("/proc/" + self + "/task/" + self + "/children") >> server;
	ASSERT_GT(server, 0);
	kill(server, SIGKILL);
	siginfo_t end;
	// Waits for the death of the server, but WNOWAIT leaves its exit status for the game to
	// collect.
	waitid(P_PID, id_t(server), &end, WEXITED | WNOWAIT);
	Log::SetPrinting(false);
	// Ask expects a success, so the game must get an answer although the server it started is
	// dead.
	guest.Ask(eServerAPIType::JustCheckConnect);
	Log::SetPrinting(true);
}

/*
 * Checks the keys under which preferences are stored and the installation id that is part of them.
 * Keys are joined from the server number, the id, the user number where accounts must differ, and
 * a name. The id lives in a file with a copy beside it, outside the preferences, so it outlasts
 * both a wipe and the loss of either file. Several tests start a new Game on the same folder to
 * see what the last one left there.
 */
#include "foundation/preference_keys.h"

#include "engine/folders.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/time.h"

#include <fstream>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

TEST(PreferenceKeys, KeepServersAndAccountsApart) {
	Game game;
	const std::string id = Util::GetUserID();
	EXPECT_EQ(Util::GetServerKey("DPSType"), "Server0" + id + "DPSType");
	Preferences::SetInt("MainServer", -1);
	EXPECT_EQ(Util::GetServerKey(), "Server-1" + id);
	Preferences::SetInt("MainServer", 12);
	// The user number stands between id and name and is 0 until SetUserNo is called. Only the
	// unique key holds it; GetServerKey stays the same for all accounts of a server.
	EXPECT_EQ(Util::GetServerUniqueKey("ADDelay"), "Server12" + id + "0ADDelay");
	Util::SetUserNo(34);
	EXPECT_EQ(Util::GetServerUniqueKey("ADDelay"), "Server12" + id + "34ADDelay");
	EXPECT_EQ(Util::GetServerKey("DPSType"), "Server12" + id + "DPSType");
	EXPECT_EQ(Util::GetSlotKey(), "Slot12" + id);
	EXPECT_EQ(Util::GetUserNoKey(7), "User7" + id);

	EXPECT_FALSE(Util::GetAlarmKeyOption(eAlarmType::RebirthAD));
	// The alarm option is read under the unique key of server 12 and user 34, and a missing entry
	// means off.
	Preferences::SetInt("Server12" + id + "34RebirthAD", 1);
	EXPECT_TRUE(Util::GetAlarmKeyOption(eAlarmType::RebirthAD));
}

TEST(PreferenceKeys, ASilencedQuestionComesBackAfterADay) {
	Game game;
	// A clock moved by hand lets the test meet the limit to the second.
	game.clock.MoveByHand(1'800'000'000);
	EXPECT_TRUE(Util::GetNeedToShowTodayConfirm("Promote"));
	// Silencing a question means storing the present time under its own key, so Reset is still
	// asked.
	Preferences::SetText(Util::GetTodayID("Promote"), Util::Now());
	EXPECT_TRUE(Util::GetNeedToShowTodayConfirm("Reset"));
	game.clock.Advance(86400);
	// Exactly 86400 seconds later the question is still silent; it takes one more second.
	EXPECT_FALSE(Util::GetNeedToShowTodayConfirm("Promote"));
	game.clock.Advance(1);
	EXPECT_TRUE(Util::GetNeedToShowTodayConfirm("Promote"));
	// A text that is no time, or a time still ahead of the clock, does not silence the question.
	for (const char* time : {"some day", "2031-01-01 00:00:00"}) {
		Preferences::SetText(Util::GetTodayID("Promote"), time);
		EXPECT_TRUE(Util::GetNeedToShowTodayConfirm("Promote")) << time;
	}
}

TEST(PreferenceKeys, OnlyAnOtherVersionIsWiped) {
	Game game;
	Preferences::SetInt("DNS", 1);
	// A missing SaveVersion counts as no other version: it is filled in and DNS stays.
	Util::CheckPrefabVersion();
	EXPECT_EQ(Preferences::GetInt("DNS"), 1);
	EXPECT_EQ(Preferences::GetInt("SaveVersion"), 1);
	Preferences::SetInt("SaveVersion", 2);
	Util::CheckPrefabVersion();
	EXPECT_FALSE(Preferences::Has("DNS"));
	EXPECT_EQ(Preferences::GetInt("SaveVersion"), 1);
}

TEST(PreferenceKeys, TheInstallationKeepsItsId) {
	const std::filesystem::path file = Folders::Data() / "installation";
	std::string id;
	{
		Game game;
		id = Util::GetUserID();
		EXPECT_EQ(id.size(), 33);
		EXPECT_EQ(std::filesystem::status(file).permissions(),
		          std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
		Preferences::DeleteAll();
	}
	{
		Game game;
		EXPECT_EQ(Util::GetUserID(), id);
	}
	const std::filesystem::path copy = file.string() + ".copy";
	const auto idOfNextStart = [] {
		Game game;
		return Util::GetUserID();
	};
	// The damaged forms are empty, one sign short and one sign long. Each start must also write
	// the bad file anew: when the copy is emptied, the file removed just before is the only source
	// left.
	for (const std::string& damaged : {std::string(), id.substr(1), id + "\n"}) {
		for (const std::filesystem::path& one : {file, copy}) {
			std::ofstream(one) << damaged;
			EXPECT_EQ(idOfNextStart(), id);
			std::filesystem::remove(one);
			EXPECT_EQ(idOfNextStart(), id);
		}
	}
	// With one file cut short and the other gone, the id cannot be restored. The start fails
	// rather than making a new id over the remains.
	std::ofstream(file) << id.substr(1);
	std::filesystem::remove(copy);
	EXPECT_THROW(idOfNextStart(), std::runtime_error);
	EXPECT_EQ(std::filesystem::file_size(file), id.size() - 1) << "nothing replaces what is left of it";
}

TEST(PreferenceKeys, GamesThatStartAtOnceGetTheSameId) {
	// Without both files each process finds no id and would have to make one. This also clears the
	// damaged file that the test before leaves behind.
	for (const char* name : {"installation", "installation.copy"})
		std::filesystem::remove(Folders::Data() / name);
	int ids[2];
	ASSERT_EQ(pipe(ids), 0);
	constexpr int games = 8;
	for (int i = 0; i < games; i++) {
		if (fork() == 0) {
			Game game;
			const std::string id = Util::GetUserID();
			// The child leaves by _exit so that it does not run on into the parent's tests and
			// cleanup. An id of 33 bytes goes into the pipe in one piece, so ids of different
			// processes do not mix.
			_exit(write(ids[1], id.data(), id.size()) == ssize_t(id.size()) ? 0 : 1);
		}
	}
	// Once all children have ended, everything is in the pipe and a single read can fetch it.
	for (int i = 0; i < games; i++)
		wait(nullptr);
	Game game;
	const std::string id = Util::GetUserID();
	std::string all(id.size() * games, '\0'), expected;
	for (int i = 0; i < games; i++)
		expected += id;
	EXPECT_EQ(read(ids[0], all.data(), all.size()), ssize_t(all.size()));
	EXPECT_EQ(all, expected);
	close(ids[0]);
	close(ids[1]);
}

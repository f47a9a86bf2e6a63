/*
 * Checks that preferences outlive the game, fall back sensibly, and reach a file that can be
 * damaged or refused by the disk. The static calls of Preferences work on whichever Game is alive;
 * making a Game reads the file, so tests end one and make another to see what was kept. Printing
 * of the log is off meanwhile, since some of these tests provoke errors.
 */
#include "engine/preferences.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/log.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <sys/stat.h>

class PreferencesTest : public testing::Test {
protected:
	PreferencesTest() { Log::SetPrinting(false); }
	~PreferencesTest() override { Log::SetPrinting(true); }

	// The old game has to be gone before the new one reads the file. Assigning the new one
	// directly would build it while the old one still lives.
	void Restart() {
		game.reset();
		game = std::make_unique<Game>();
	}

	std::unique_ptr<Game> game = std::make_unique<Game>();
	const std::filesystem::path file = Folders::Data() / "preferences";
};

TEST_F(PreferencesTest, SurviveARestart) {
	// Tabs part the fields of the file and newlines its lines, so a text holding both has to be
	// escaped. The backslash followed by an n must come back as two characters and not as a
	// newline.
	const std::string text = "한국어 \\n\t\r\n[\"a\\\\b\"]";
	Preferences::SetInt("MainServer", INT32_MIN);
	Preferences::SetFloat("Volume", 0.1f);
	Preferences::SetText("tab\tkey", text);
	Preferences::SetText("empty", "");
	Restart();
	EXPECT_EQ(Preferences::GetInt("MainServer"), INT32_MIN);
	EXPECT_EQ(Preferences::GetFloat("Volume"), 0.1f);
	EXPECT_EQ(Preferences::GetText("tab\tkey"), text);
	// A stored empty text is a value; the fallback is for absent keys.
	EXPECT_EQ(Preferences::GetText("empty", "other"), "");
}

TEST_F(PreferencesTest, FallBackForAbsentKeysAndOtherTypes) {
	Preferences::SetInt("whole", 3);
	EXPECT_EQ(Preferences::GetInt("absent", -1), -1);
	// A whole number is not turned into a float: a key of another type counts as absent. Setting
	// it again replaces the type along with the value.
	EXPECT_EQ(Preferences::GetFloat("whole", 0.5f), 0.5f);
	EXPECT_EQ(Preferences::GetText("whole", "none"), "none");
	Preferences::SetText("whole", "now a text");
	EXPECT_EQ(Preferences::GetInt("whole", 7), 7);
}

TEST_F(PreferencesTest, DeleteAllSparesWhatMustStay) {
	Preferences::SetInt("AddressableReset12", 1);
	Preferences::SetInt("SaveVersion", 1);
	Preferences::SetInt("Sound", 1);
	Preferences::Delete("Sound");
	EXPECT_FALSE(Preferences::Has("Sound"));
	// The list holds beginnings of keys, so AddressableReset12 stays.
	Preferences::DeleteAll({"AddressableReset"});
	Restart();
	EXPECT_TRUE(Preferences::Has("AddressableReset12"));
	EXPECT_FALSE(Preferences::Has("SaveVersion"));
}

TEST_F(PreferencesTest, AreWrittenSoonAfterAChangeAndOnlyForTheirOwner) {
	Preferences::SetText("token", "secret");
	EXPECT_FALSE(std::filesystem::exists(file));
	// A change is not written at once but within about a second.
	game->Run(1.1f);
	ASSERT_TRUE(std::filesystem::exists(file));
	struct stat info {};
	ASSERT_EQ(stat(file.c_str(), &info), 0);
	// The mask leaves the permission bits: read and write for the owner, nothing for anyone else.
	EXPECT_EQ(info.st_mode & 0777, 0600u);
}

TEST_F(PreferencesTest, KeepADamagedFileAside) {
	Preferences::SetInt("first", 1);
	Preferences::SetInt("second", 234);
	ASSERT_TRUE(Preferences::Save());
	const std::string whole = *Files::Read(file);
	// Six characters take more than the closing "end" line: with "second" last, 234 loses its 4
	// and becomes 23, which still looks like a number. The last text below has a number too large
	// for 32 bits instead.
	const std::string damaged[] = {
	    whole.substr(0, whole.size() - 6), // the end is missing
	    "",                                // nothing was written
	    std::string(whole.size(), '\0'),   // the machine stopped at the wrong time
	    "tamberlo preferences 1\ni\tfirst\t1\ni\tsecond\t99999999999\nx\nend\n",
	};
	int number = 0;
	for (const std::string& text : damaged) {
		// The game ends before the damaged text is written, so that nothing it saves can replace
		// that text.
		game.reset();
		ASSERT_TRUE(Files::Write(file, text));
		game = std::make_unique<Game>();
		// Lines before the damage are still used, so "first" survives wherever the text contains
		// it; "second" is dropped in all four cases.
		EXPECT_EQ(Preferences::GetInt("first"), text.find("first") != text.npos ? 1 : 0);
		EXPECT_FALSE(Preferences::Has("second"));
		EXPECT_EQ(Files::Read(file.string() + ".damaged" + std::to_string(++number)), text);
	}
	Restart();
	// The file was put in order after the last damage, so another start sets no further copy
	// aside.
	EXPECT_FALSE(std::filesystem::exists(file.string() + ".damaged" + std::to_string(number + 1)));
}

TEST_F(PreferencesTest, TryAgainWhenTheDiskRefuses) {
	// A directory under this name blocks the new file that Save writes first. The value stays in
	// memory meanwhile, and once the way is free a later try writes it without another change.
	std::filesystem::create_directory(file.string() + ".new");
	Preferences::SetInt("first", 1);
	EXPECT_FALSE(Preferences::Save());
	EXPECT_EQ(Preferences::GetInt("first"), 1);
	std::filesystem::remove(file.string() + ".new");
	game->Run(62);
	EXPECT_TRUE(std::filesystem::exists(file));
}

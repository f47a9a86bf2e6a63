#include "engine/folders.h"

#include <cstdlib>
#include <gtest/gtest.h>
#include <unistd.h>

// Gives each test an empty folder for what the game stores, so that none meets the player's files or another test's.
class FreshFolders : public testing::EmptyTestEventListener {
	void OnTestStart(const testing::TestInfo&) override { Folders::SetData(folder); }
	void OnTestEnd(const testing::TestInfo&) override { std::filesystem::remove_all(folder); }

	const std::filesystem::path folder =
	    std::filesystem::temp_directory_path() / ("tamberlo-test-" + std::to_string(getpid()));
};

int main(int count, char** arguments) {
	// Texts show as the code writes them, on every machine.
	setenv("LC_ALL", "ko_KR.UTF-8", 1);
	testing::InitGoogleTest(&count, arguments);
	testing::UnitTest::GetInstance()->listeners().Append(new FreshFolders);
	return RUN_ALL_TESTS();
}

#include "engine/folders.h"

#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

// Gives each test an empty folder for what the game stores, so that none meets the player's files or another test's.
class FreshFolders : public testing::EmptyTestEventListener {
	void OnTestStart(const testing::TestInfo&) override { Folders::SetData(folder); }
	void OnTestEnd(const testing::TestInfo&) override { std::filesystem::remove_all(folder); }

	const std::filesystem::path folder =
	    std::filesystem::temp_directory_path() / ("tamberlo-test-" + std::to_string(getpid()));
};

// Writes down which tests start and how they end, for the script that counts them. It also sees the one that crashed.
class Results : public testing::EmptyTestEventListener {
public:
	explicit Results(const char* path) : file(path) {}

private:
	void OnTestStart(const testing::TestInfo& test) override { Write("started", test); }
	void OnTestEnd(const testing::TestInfo& test) override {
		const testing::TestResult& result = *test.result();
		Write(result.Skipped() ? "skipped" : result.Passed() ? "passed" : "failed", test);
	}
	void Write(const char* what, const testing::TestInfo& test) {
		file << what << ' ' << test.test_suite_name() << '.' << test.name() << std::endl;
	}

	std::ofstream file;
};

int main(int count, char** arguments) {
	// Texts show as the code writes them, on every machine.
	setenv("LC_ALL", "ko_KR.UTF-8", 1);
	testing::InitGoogleTest(&count, arguments);
	testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
	listeners.Append(new FreshFolders);
	if (const char* path = std::getenv("TAMBERLO_TEST_RESULTS"))
		listeners.Append(new Results(path));
	return RUN_ALL_TESTS();
}

#include <cstdlib>
#include <gtest/gtest.h>

int main(int count, char** arguments) {
	// Texts show as the code writes them, on every machine.
	setenv("LC_ALL", "ko_KR.UTF-8", 1);
	testing::InitGoogleTest(&count, arguments);
	return RUN_ALL_TESTS();
}

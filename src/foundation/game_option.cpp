#include "foundation/game_option.h"

#include "engine/game.h"

#include <array>

namespace {

struct OptionValues {
	std::array<int32_t, size_t(eOptionType::Max)> whole{};
	std::array<float, size_t(eOptionType::Max)> slider{};
};

OptionValues& Values() {
	return Game::Current().Slot<OptionValues>();
}

} // namespace

void GameOption::Init() {}

int32_t GameOption::GetOptionValue(eOptionType option) {
	return Values().whole[size_t(option)];
}

float GameOption::GetOptionSliderValue(eOptionType option) {
	return Values().slider[size_t(option)];
}

void GameOption::SetOptionValue(eOptionType option, int32_t value) {
	Values().whole[size_t(option)] = value;
}

void GameOption::SetOptionValue(eOptionType option, float value) {
	Values().slider[size_t(option)] = value;
}

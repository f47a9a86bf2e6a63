/*
 * Keeps the player's options in the preferences, with a copy in memory so that repeated reads
 * don't go back to the store. A getter fills its entry at the first read, and a setter writes both
 * places. Init empties the copy, writes the first values of a new installation and then switches
 * on later options. The copy belongs to the current game's slot.
 */
#include "foundation/game_option.h"

#include "engine/game.h"
#include "engine/preferences.h"

#include <array>

namespace {

// What a new installation starts with; all others read 0.
constexpr std::pair<eOptionType, int32_t> firstValues[] = {
    {eOptionType::GamePerformance, 2},
    {eOptionType::EffectSoundOnOff, 1},
    {eOptionType::BackgroundSoundOnOff, 1},
    {eOptionType::GameLanguage, 0},
    {eOptionType::ShowCombatText, 1},
    {eOptionType::CombatShowText, 0},
    {eOptionType::CombatTextSize, 0},
    {eOptionType::HibernationEnable, 0},
    {eOptionType::HibernationDelay, 2},
    {eOptionType::SwitchAppOnPause, 1},
    {eOptionType::GameGraphics, 2},
    {eOptionType::GameFPS, 2},
    {eOptionType::ShowFPS, 0},
    {eOptionType::Vibration, 1},
    {eOptionType::UseIdleAbb, 0},
    {eOptionType::NormalChatAlarm, 1},
    {eOptionType::GuildChatAlarm, 1},
    {eOptionType::AutoEquipEquipmentAlarm, 1},
    {eOptionType::AutoEquipTalismanAlarm, 1},
    {eOptionType::RaidTicketAlarm, 1},
    {eOptionType::WorldMapDungeonTicketAlarm, 1},
    {eOptionType::ExplorationTicketAlarm, 1},
    {eOptionType::ShowJewelRating, 1},
    {eOptionType::ShowAssetLog, 1},
};

// Kept apart from the whole numbers because the type of the value picks the overload of
// SetOptionValue, and with it the kind of preference.
constexpr std::pair<eOptionType, float> firstSliderValues[] = {
    {eOptionType::EffectSoundVolume, 0.9f},
    {eOptionType::BackgroundSoundVolume, 0.15f},
    {eOptionType::HibernationScreenBright, 0.2f},
};

// Options that came later than the first installations. Each is switched on once there, also against an older choice.
constexpr std::pair<std::string_view, eOptionType> laterOptions[] = {
    {"UpdatedShowJewelRating", eOptionType::ShowJewelRating},
    {"UpdatedShowAssetLog", eOptionType::ShowAssetLog},
    {"UpdatedShowUserEventMessage", eOptionType::ShowUserEventMessage},
};

// Marks an entry not read yet. An option stored as -1 would still read correctly, but would be
// fetched from the preferences each time.
constexpr int32_t unread = -1;

struct OptionValues {
	OptionValues() {
		whole.fill(unread);
		slider.fill(unread);
	}
	// Indexed by the option, so Max itself must never be passed to a getter or setter.
	std::array<int32_t, size_t(eOptionType::Max)> whole;
	std::array<float, size_t(eOptionType::Max)> slider;
};

OptionValues& Values() {
	return Game::Current().Slot<OptionValues>();
}

} // namespace

void GameOption::Init() {
	// Forgets what was read before, so the next reads come from the preferences.
	Values() = {};
	// The marker makes this happen once per installation; later starts leave the player's choices
	// alone.
	if (Preferences::GetInt("SavedOptionV1") == 0) {
		Preferences::SetInt("SavedOptionV1", 1);
		for (const auto& [option, value] : firstValues)
			SetOptionValue(option, value);
		for (const auto& [option, value] : firstSliderValues)
			SetOptionValue(option, value);
	}
	// Runs for new installations as well: ShowUserEventMessage is missing from the first values
	// and gets its 1 here. Each option has its own marker, so adding one doesn't switch the others
	// on again.
	for (const auto& [marker, option] : laterOptions) {
		if (Preferences::GetInt(marker) != 0)
			continue;
		Preferences::SetInt(marker, 1);
		SetOptionValue(option, 1);
	}
}

int32_t GameOption::GetOptionValue(eOptionType option) {
	int32_t& value = Values().whole[size_t(option)];
	// The reference points into the copy, so the assignment below also fills it for the next call.
	if (value == unread)
		value = Preferences::GetInt(EnumName(option));
	return value;
}

float GameOption::GetOptionSliderValue(eOptionType option) {
	float& value = Values().slider[size_t(option)];
	if (value == unread)
		value = Preferences::GetFloat(EnumName(option));
	return value;
}

void GameOption::SetOptionValue(eOptionType option, int32_t value) {
	Preferences::SetInt(EnumName(option), value);
	Values().whole[size_t(option)] = value;
}

void GameOption::SetOptionValue(eOptionType option, float value) {
	Preferences::SetFloat(EnumName(option), value);
	Values().slider[size_t(option)] = value;
}

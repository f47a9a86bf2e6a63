#pragma once

#include <cstdint>

// The name of an option is its preference key.
enum class eOptionType {
	GamePerformance,
	EffectSoundOnOff,
	EffectSoundVolume, // float
	BackgroundSoundOnOff,
	BackgroundSoundVolume, // float
	GameLanguage,          // 0: the device's; 1 to 20 in the order of the language settings
	PushArlamOnOff,
	ShowCombatText,
	CombatShowText,
	CombatTextSize,
	AutoSaveDelay,
	SeasonBestUserDisplay,
	HibernationEnable,
	HibernationDelay,        // 0: 30 s, 1: 60 s, else 180 s
	HibernationScreenBright, // float
	SwitchAppOnPause,
	GameGraphics, // 0 low, 1 normal, 2 high
	GameFPS,      // 0: 20, 1: 30, 2: 60 frames a second
	ShowFPS,
	Vibration,
	UseIdleAbb,
	NormalChatAlarm,
	WorldChatAlarm,
	GuildChatAlarm,
	GoogleTrans,
	AutoEquipEquipmentAlarm,
	AutoEquipTalismanAlarm,
	RaidTicketAlarm,
	WorldMapDungeonTicketAlarm,
	ExplorationTicketAlarm,
	ShowJewelRating,
	ShowAssetLog,
	ShowUserEventMessage,
	Max
};

// The player's options. They belong to the installation, not to the account, and never travel to the server.
namespace GameOption {

// Writes the first-run values, and switches on what came later than the installation.
void Init();

int32_t GetOptionValue(eOptionType option);
float GetOptionSliderValue(eOptionType option);
void SetOptionValue(eOptionType option, int32_t value);
void SetOptionValue(eOptionType option, float value);

} // namespace GameOption

#pragma once

#include "foundation/enum.h"

#include <cstdint>

// The name of an option is its preference key. Most are 0 (off) or 1 (on); the volumes and the brightness are floats
// from 0 to 1. The others:
//     GameLanguage      0 the device's, 1 to 20 in the order of the language settings
//     CombatShowText    0 all; 1 damage of enemies and healing of allies; 2 the other way round
//     CombatTextSize    0 normal, 1 small
//     AutoSaveDelay     0 30 s, 1 1 min, 2 3 min
//     HibernationDelay  0 30 s, 1 60 s, else 180 s
//     GameGraphics      0 low, 1 normal, 2 high
//     GameFPS           0 20, 1 30, 2 60 frames a second
ENUM(eOptionType, GamePerformance, EffectSoundOnOff, EffectSoundVolume, BackgroundSoundOnOff, BackgroundSoundVolume,
     GameLanguage, PushArlamOnOff, ShowCombatText, CombatShowText, CombatTextSize, AutoSaveDelay, SeasonBestUserDisplay,
     HibernationEnable, HibernationDelay, HibernationScreenBright, SwitchAppOnPause, GameGraphics, GameFPS, ShowFPS,
     Vibration, UseIdleAbb, NormalChatAlarm, WorldChatAlarm, GuildChatAlarm, GoogleTrans, AutoEquipEquipmentAlarm,
     AutoEquipTalismanAlarm, RaidTicketAlarm, WorldMapDungeonTicketAlarm, ExplorationTicketAlarm, ShowJewelRating,
     ShowAssetLog, ShowUserEventMessage, Max)

// The player's options. They belong to the installation, not to the account, and never travel to the server.
namespace GameOption {

// Writes the first-run values, and switches on what came later than the installation.
void Init();

int32_t GetOptionValue(eOptionType option);
float GetOptionSliderValue(eOptionType option);
void SetOptionValue(eOptionType option, int32_t value);
void SetOptionValue(eOptionType option, float value);

} // namespace GameOption

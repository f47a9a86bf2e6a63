/*
 * Collects the fixed limits, prices, chances and durations of the game in one namespace, grouped
 * by the part of the game they belong to. They are compile-time constants, so a changed value
 * reaches only code that is built again. The one function turns a guild log entry into experience
 * and has its values in the source file. Some numbers are tied to each other or to player texts
 * elsewhere, and those have to be changed together.
 */
#pragma once

#include "foundation/enum.h"

#include <cstdint>

// A member added here also needs a case in GetGuildIncreaseExpAmount, which otherwise returns 0
// for it.
ENUM(eGuildExperienceLogType, MemberAttendance, MemberAttendance5, MemberAttendance10, MemberAttendance20,
     MemberGuildBattleWin, ResearchCompleted)

// The game's fixed numbers. Amounts of currencies are 64-bit, so that a product with them is too.
namespace CommonDefinition {

// -- Matches and rankings

constexpr int32_t PVP_WIN_RATING = 5;
// Stored as a positive number like the rating for a win, so the direction of the change is not
// part of the value.
constexpr int32_t PVP_LOSE_RATING = 3;
constexpr int32_t PVP_WIN_HORNOR_POINT = 3;
constexpr int32_t PVP_LOSE_HORNOR_POINT = 2;
constexpr int64_t NORMAL_PVP_WIN_GOLD_AMOUNT = 20000;
constexpr int64_t TOP_PLAYERS_PVP_WIN_JEWEL_AMOUNT = 70;
constexpr int64_t TOP_PLAYERS_PVP_LOSE_JEWEL_AMOUNT = 20;
constexpr int32_t HONOR_POINT_AMOUNT_FOR_RESPECT = 10;
constexpr int32_t RANKING_PAGING = 30;
constexpr int32_t MAX_RANKING_TIER = 10;
constexpr int32_t MAX_GUILD_BATTLE_RANKING_TIER = 10;
constexpr int32_t CAN_ENTER_WORLD_BEGINNER_DAYS = 45;
constexpr int32_t MAX_PVP_VICTORY_PREDICTION_TICKET = 5;
// Keep this at or below the maximum on the next line, now 3 of 6.
constexpr int32_t DEFAULT_PVP_TICKET_COUNT = 3;
constexpr int32_t MAX_PVP_TICKET_COUNT = 6;

// -- Inventory and items

constexpr int32_t MAX_RUNE_COL_COUNT = 6;
constexpr int32_t MAX_INVENTORY_ROW_COUNT = 30;
constexpr int32_t MAX_STORAGE_ROW_COUNT = 10;
constexpr int32_t MAX_ARTIFACT_ROW_COUNT = 120;
constexpr int64_t NEED_JEWEL_AMOUNT_FOR_CREATE_SOCKET = 100;
// This and the next value are whole percentages, 3 and 5, whereas CONSUME_TICKET_PROBABILITY below
// is a fraction of 1. Using one kind as the other is wrong by a factor of 100.
constexpr int32_t BLESSING_JEWEL_SUCCESS_PERCENTAGE = 3;
constexpr int32_t REINFORCED_BLESSING_JEWEL_SUCCESS_PERCENTAGE = 5;
constexpr int32_t BEFORE_MAX_S_QUALITY_REINFORCE_LEVEL = 999;
constexpr int32_t CURRENT_MAX_OTHER_QUALITY_EQUIPMENT_REINFORCE_LEVEL = 10;
// The name differs from the next one only by a second MAX, yet the values are 60 and 70. Check
// which of the two a caller needs.
constexpr int32_t CURRENT_MAX_S_QUALITY_EQUIPMENT_MAX_REINFORCE_LEVEL = 60;
constexpr int32_t CURRENT_MAX_S_QUALITY_EQUIPMENT_REINFORCE_LEVEL = 70;
constexpr int32_t CURRENT_MAX_S_QUALITY_RUNE_REINFORCE_LEVEL = 30;
constexpr int32_t CURRENT_MAX_S_QUALITY_OHTER_ITEM_REINFORCE_LEVEL = 30;
// Each minimum of the raid stats has to stay at or below its maximum: 1 to 50 for weapons, 1 to 80
// for armor.
constexpr int32_t RAID_WEAPON_STAT_RANDOM_MIN_VALUE = 1;
constexpr int32_t RAID_WEAPON_STAT_RANDOM_MAX_VALUE = 50;
constexpr int32_t RAID_ARMOR_STAT_RANDOM_MIN_VALUE = 1;
constexpr int32_t RAID_ARMOR_STAT_RANDOM_MAX_VALUE = 80;
constexpr int32_t MAX_TALISMAN_SLOT_COUNT = 6;
constexpr int32_t MAX_MINE_ITEM_STACK_COUNT = 9999;
constexpr int32_t MAX_CARD_GRADE = 35;

// -- Stages, regions and rebirth

constexpr int32_t STAGE_DRAGON = 20;
constexpr int32_t CAN_ENTER_ICE_KINGDOM = 500;
constexpr int32_t CAN_ENTER_HELLFIRE = 1000;
constexpr int32_t ENABLED_STAGE_THEME = 6;
constexpr int32_t REQUIRED_STAGE_TO_UNLOCK_NEXT_THEME = 100;
constexpr int32_t SILVER_SUPPORT_BEGINNER_MAX_STAGE = 20;
// The four bounds from here on rise: 100, 500, 5000, 20000. Keep that order, as a bound below the
// one before it would leave its tier no stages of its own.
constexpr int32_t BEGINNER_MAX_STAGE = 100;
constexpr int32_t INTERMEDIATE_MAX_STAGE = 500;
constexpr int32_t EXPERT_MAX_STAGE = 5000;
constexpr int32_t MASTER_MAX_STAGE = 20000;
constexpr int64_t CHANGE_STAGE_OTHER_USER_FEE = 200;
// The description of rebirth points in the asset names passes its own stage number, 1, so a change
// here does not reach that text.
constexpr int32_t CAN_REBIRTH_STAGE = 0;
constexpr int32_t MAX_REBIRTH_COUNT = 5;
constexpr int32_t CHANGE_HOURS_REBIRTH_BONUS_STAGE = 2;
constexpr float REBIRTH_BONUS = 0.5f;
constexpr int32_t MAX_REBIRTH_GOD_LEVEL = 25;
constexpr int32_t MAX_SHOES_LEVEL = 50;
constexpr int32_t QUEST_CLEAR_STAGE1 = 5;
constexpr int32_t QUEST_CLEAR_STAGE2 = 10;
constexpr int64_t DAILY_GET_STAGE_JEWEL_A_AMOUNT = 100;
constexpr int64_t DAILY_GET_STAGE_JEWEL_B_AMOUNT = 80;

// -- Modes and tickets

constexpr int32_t CAN_EXPLORATION_STAGE = 20;
constexpr int32_t MAX_OPEN_EXPLORATION_AREA = 5;
constexpr int32_t CAN_ENTER_PERSONAL_BOSS_CLEAR_STAGE = 100;
constexpr int32_t CAN_ENTER_PERSONAL_RAID_CLEAR_STAGE = 200;
constexpr int32_t MATERIAL_DUNGEON_ALLY_COUNT_MAX_PENALTY = 80;
constexpr int32_t BASEMENT_DUNGEON_MIN_HERO_COUNT = 5;
constexpr int32_t DEFAULT_DUNGEON_TICKET_COUNT = 4;
constexpr int32_t MAX_DUNGEON_TICKET_COUNT = 8;
// Equal to the default number of dungeon tickets and half of the maximum: 4 of 8. If it rose above
// the maximum, no full stock could cover it.
constexpr int32_t NEED_TICKET_COUNT_FOR_GOLD_DUNGEON = 4;
// 24 hours, as 24 * 60 * 60 = 86400.
constexpr int32_t NEED_SEC_FOR_RESET_GOLD_DUNGOEN = 86400;
// An example of why amounts are 64-bit: 43 times this value is 2,150,000,000, which is more than a
// 32-bit integer holds.
constexpr int64_t MAX_GOLD_DUNGEON_AMOUNT = 50000000;
constexpr int32_t INCREASE_RAID_LUCKY_POINT = 5;
// Both steps are positive numbers. One decrease undoes 24 increases, as 120 / 5 = 24.
constexpr int32_t DECREASE_RAID_LUCKY_POINT = 120;
constexpr float CONSUME_TICKET_PROBABILITY = 0.3f;
// This and the maximum below are both shown in the skip ticket's description. As they are equal,
// one day's offer already fills the stock.
constexpr int32_t DAILY_OFFER_AD_SKIP_TICKET_COUNT = 5;
constexpr int32_t MAX_ACCUMULATE_AD_SKIP_TICKET_COUNT = 5;

// -- Offline reward

constexpr int64_t MAX_OFFLINE_JEWEL = 1000;
constexpr int64_t MAX_OFFLINE_GOLD = 20000000;
constexpr int32_t MAX_OFFLINE_INVENTORY_ROW = 10;
constexpr int32_t MAX_OFFLINE_HOURS = 10;

// -- Guild

constexpr int32_t MAX_GUILD_LEVEL = 5;
constexpr int32_t MAXIMUM_GUILD_MEMBER_COUNT = 20;
constexpr int32_t MINMUM_GUILD_MEMBER_COUNT_FOR_BATTLE = 3;
constexpr int64_t GUILD_CREATE_AMOUNT = 20000;
constexpr int32_t CAN_JOIN_GUILD_CLEAR_STAGE = 200;
constexpr int32_t GUILD_REJOIN_DELAY_HOUR = 10;
constexpr int32_t GUILD_BATTLE_COUNT_PER_DAY = 3;
constexpr int32_t MAX_ELITE_MEMBER = 4;
constexpr int32_t MAX_GUILD_RAID_TICKET = 3;
constexpr int64_t GUILD_RESEARCH_COMPLETED_REWARD_GOLD_PER_HOUR = 100000;
constexpr int64_t GUILD_BATTLE_REWARD_GOLD = 20000;

// -- Auction house

constexpr int32_t CAN_PARTICIPATION_AUCTION_CLEAR_STAGE = 50;
constexpr int32_t MAX_MY_EXPIRED_AUCTION_ITEM_CLAIM_DAY = 14;
constexpr int32_t MAX_MY_SOLD_AUCTION_ITEM_CLAIM_DAY = 14;
constexpr int32_t MAX_AVERAGE_AUCTION_PRICE_COUNT = 10;

// -- Summoning

constexpr int32_t SUMMON_A_COUNT = 20;
constexpr int32_t SUMMON_B_COUNT = 50;
constexpr int32_t SUMMON_C_COUNT = 200;
constexpr int32_t SUMMON_D_COUNT = 500;
// Prices belong to the counts with the same letter. For heroes A costs 200 / 20 = 10 each and B
// 400 / 50 = 8, and C and D repeat those rates at ten times the size. Changing a count alone
// shifts the price of each piece.
constexpr int64_t SUMMON_A_NEED_AMOUNT_FOR_HERO = 200;
constexpr int64_t SUMMON_B_NEED_AMOUNT_FOR_HERO = 400;
constexpr int64_t SUMMON_C_NEED_AMOUNT_FOR_HERO = 2000;
constexpr int64_t SUMMON_D_NEED_AMOUNT_FOR_HERO = 4000;
// The miner prices are three quarters of the hero prices for each letter, such as 150 against 200.
constexpr int64_t SUMMON_A_NEED_AMOUNT_FOR_MINER = 150;
constexpr int64_t SUMMON_B_NEED_AMOUNT_FOR_MINER = 300;
constexpr int64_t SUMMON_C_NEED_AMOUNT_FOR_MINER = 1500;
constexpr int64_t SUMMON_D_NEED_AMOUNT_FOR_MINER = 3000;
constexpr int32_t SUMMON_HERO_LIMIT_LEVEL = 12;
constexpr int32_t SUMMON_HERO_MAX_QUALITY = 5;
constexpr int32_t SUMMON_MINER_LIMIT_LEVEL = 4;
constexpr int32_t SUMMON_MINER_MAX_QUALITY = 3;
constexpr int32_t SUMMON_SOUL_ITEM_MAX_QUALITY = 6;
constexpr int32_t SUMMON_MAX_LEVEL = 13;

// -- Heroes, mining and battle

constexpr int32_t MAX_BASE_SILVER_LEVEL_UP = 50;
constexpr int32_t MAX_BASE_REINFORCE_LEVEL_UP = 50;
constexpr int32_t BASE_ICE_KINGDOM_MINING_MIN = 120;
constexpr float MAX_MINING_SPEED = 10.0f;
constexpr float MAX_MOVING_SPEED = 10.0f;
constexpr float MAXIMUM_RESTORE_HEAL_PERCENT_WHEN_DAMAGED = 10.0f;
// The rates from here on are fractions, 0.15 being 15 percent, unlike the heal limit above, whose
// 10.0 is named a percentage.
constexpr float SHIELD_TO_HEAL_RATE = 0.15f;
constexpr float RAGE_OF_BLOOD_CRITICAL_RATE = 0.3f;
constexpr float RAGE_OF_BLOOD_RATE = 0.07f;

// -- Account, attendance and events

constexpr int64_t CHANGE_NICKNAME_FEE = 500;
constexpr int32_t BEGINNER_SERVER_PLAY_DAY = 30;
constexpr int32_t EVENT_SERVER_APPLY_DAY = 30;
constexpr int32_t MAX_ATTENDANCE_COUNT = 10;
constexpr int32_t MAX_ATTENDANCE_DAY = 15;
constexpr bool ENABLE_AUTO_ATTENDANCE = true;
constexpr int32_t DAILY_INCREASE_VIP_POINT_COUNT = 16;
constexpr int32_t VIP_POINT_PER_AD_VIEW = 5;
constexpr int32_t ISLAND_BATTLE_LIMIT_WINNING_COUNT_FOR_TODAY = 3;
constexpr int32_t ISLAND_BATTLE_LIMIT_WINNING_SAME_PLAYER_FOR_DAY = 2;
constexpr int32_t ISLAND_CHEST_POPUP_DELAY = 600;

// -- Durations in seconds

constexpr int32_t TIME_TO_CREATE_TICKET = 1800;
// Shown as an amount of the speed boost, these seconds read as 20 minutes; the gold buff's 600
// read as 10.
constexpr int32_t TIME_TO_DOUBLE_SPEED = 1200;
constexpr int32_t TIME_TO_GOLDBUFF = 600;

// The guild experience that one entry of the guild's log brings.
int32_t GetGuildIncreaseExpAmount(eGuildExperienceLogType type);

} // namespace CommonDefinition

#pragma once

#include "data/save_bundle.h"
#include "server/world/population.h"

#include <cstdint>
#include <optional>

// Players and made-up people alike, by their numbers.

std::optional<Person> FindAnybody(const Request& request, int32_t number);

// What others see of somebody: not who he is outside of the game, nor what would let them act as him. Nothing when
// nobody has the number, or when a player's save makes no sense.
std::optional<SaveDataClass> ProfileOf(const Request& request, int32_t number);

// The hero who stands for him in his guild.
int32_t HeadHeroOf(const Request& request, int32_t number);
// The same with this hero at the head of the team, where others look for him.
std::optional<SaveDataClass> ProfileForGuild(const Request& request, int32_t number);

// Of the team that somebody uses. 0 without one.
int64_t PowerOf(const Request& request, int32_t number);
// Of the strongest team that a player can place at once, whichever he uses now.
int64_t BestPowerOf(const Request& request, int32_t player);
// About that of the people who came to a stage, and the stage of those who have a power.
int64_t PowerAtStage(const Request& request, int32_t stage);
int32_t StageWithPower(const Request& request, int64_t power);

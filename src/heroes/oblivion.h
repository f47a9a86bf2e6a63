#pragma once

#include "data/outcome.h"

#include <cstdint>

class UserCharacterInfo;

// What an oblivion bead can do to a hero: pay levels back at 90 %, or hand a raised cap on to another hero of his job.
ENUM(eOblivion, ReinforceLevel, SkillLevel, MaxSilverLevel, MaxReinforceLevel)

namespace Oblivion {

constexpr int32_t leastSteps = 5; // of a cap that can be handed on
constexpr int32_t keptPercent = 80;

inline bool IsTransfer(eOblivion kind) {
	return kind >= eOblivion::MaxSilverLevel;
}

// What a reset brings: rebirth points for reinforce levels, gold for skills.
eAssetType GetReturnAsset(eOblivion kind);
int64_t GetReturnAmount(const UserCharacterInfo& hero, eOblivion kind);
Outcome Reset(UserCharacterInfo& hero, eOblivion kind);

// The cap's steps, how many of them the other hero gets, and the levels that a step stands for.
int32_t GetSteps(const UserCharacterInfo& hero, eOblivion kind);
int32_t GetTransferSteps(const UserCharacterInfo& hero, eOblivion kind);
int32_t GetLevelsOfStep(eOblivion kind);
// Not for one whose own cap is as high.
Outcome CanReceive(const UserCharacterInfo& hero, const UserCharacterInfo& target, eOblivion kind);
// The giver's cap begins anew.
Outcome Transfer(UserCharacterInfo& hero, UserCharacterInfo* target, eOblivion kind);

} // namespace Oblivion

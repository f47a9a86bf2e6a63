#pragma once

#include "data/boosts.h"

#include <cstdint>

enum class eArtifactAbilityType : int32_t;

// What the battle asks of the player's other parts, or brings to them. The part that keeps a thing implements its
// interface; a player without it has no bonus, and nothing is counted:
//
//     if (const Boosts* boosts = player.Find<Boosts>())

// The souls of killed monsters; the smithy works with them.
class SoulStore {
public:
	virtual void IncreaseSoulCount(int32_t count) = 0;

protected:
	~SoulStore() = default;
};

class GuildGains {
public:
	virtual float GetStageSilverGain() const = 0; // a fraction, like all gains
	// What the own heroes lose in fights of the guild, in per cent: who stands low in its research loses more.
	virtual int32_t GetMyAllyPenalty() const = 0;
	virtual float GetRebirthPointGain() const = 0;
	virtual float GetFreeShopGoldGain() const = 0;

protected:
	~GuildGains() = default;
};

namespace Util {

bool IsSpeedBoosted();
// Of the first placed artifact of the player that has it; 0 without one.
float GetArtifactAbility(eArtifactAbilityType ability);

} // namespace Util

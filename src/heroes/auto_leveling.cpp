/*
 * Buys levels for the team in turn: BattleUpdate adds up frame time, BuyLevel then serves the hero
 * at `next`, and applying a team starts again from the first.
 */
#include "heroes/auto_leveling.h"

#include "data/boosts.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "heroes/user_character_data.h"

#include <algorithm>

namespace {

const RegisterPart<AutoLeveling> part;

constexpr float period = 0.1f;

} // namespace

AutoLeveling::AutoLeveling(UserData& owner) : UserPart(owner) {
	PlayerSignals::Current().teamApplied.Connect(this, [this](int32_t) { Reset(); });
}

void AutoLeveling::BattleUpdate() {
	const Boosts* const boosts = owner.Find<Boosts>();
	if (!boosts || !boosts->IsAutoLevelingUp())
		return;
	if (waited < period) {
		waited += FrameTime();
		return;
	}
	waited = 0;
	BuyLevel();
}

void AutoLeveling::BuyLevel() {
	const UserCharacterData::HeroList team = owner.Get<UserCharacterData>().GetAllocatedCharacterList(-1);
	// The team may have shrunk since the last purchase. An empty one counts as one here, so that
	// the unsigned subtraction can't wrap.
	next = std::min(next, std::max<size_t>(team.size(), 1) - 1);
	if (!team.empty() && !(team[next]->BuyLevels(1) == eOutcome::NotEnoughAsset))
		next = (next + 1) % team.size();
}

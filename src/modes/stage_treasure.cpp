/*
 * Sends a treasure chest after some won stages and pays out whoever catches it. Once the game flow
 * is initialized, a won stage may raise sent, and a change to a mode outside the stages raises
 * left. The flag flying ties these together: one chest at a time, which ends either caught or
 * flown away.
 */
#include "modes/stage_treasure.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

const RegisterPart<StageTreasure> part;

constexpr int32_t lastStageWithout = 5;

// The share of a factor that the stage makes of it.
int64_t ByStage(int32_t factor, int32_t stage, float divisor, int64_t most) {
	// Multiplied in 64 bits and then limited: factor 40 at stage 100 with divisor 50 gives 80.
	return Util::Clamp(Util::ToWhole(float(int64_t(factor) * stage) / divisor), 0, most);
}

} // namespace

void StageTreasure::Join(GameFlow& flow) {
	flow.inited.Connect(&DataManager::Instance(), [&flow] {
		StageTreasure& treasure = Mine<StageTreasure>();
		flow.stageWon.Connect(&treasure, &StageTreasure::OnWon);
		flow.gameTypeChanged.Connect(&treasure, [&treasure](eGameType) {
			if (!GameState::Current().InStages())
				treasure.FlyAway();
		});
	});
}

static const bool joins = GameFlow::Add("StageTreasure", &StageTreasure::Join);

bool StageTreasure::Comes(Random& random, int32_t stage) {
	if (stage <= lastStageWithout)
		return false;
	return random.Range(0, stage < 100 ? 5 : stage < 3000 ? 7 : 10) == 0;
}

AssetInfoClass StageTreasure::Roll(Random& random, int32_t stage) const {
	// One roll picks the kind: below 10 jewels, from 56 silver, between them gold.
	const int32_t kind = random.Range(0, 100);
	if (kind < 10)
		return {.assetType = eAssetType::Jewel, .amount = random.Range(5, 10)};
	if (kind >= 56)
		return {.assetType = eAssetType::Silver, .amount = ByStage(random.Range(100, 200), stage, 100, 5'000'000)};
	AssetInfoClass gold{.assetType = eAssetType::Gold, .amount = ByStage(random.Range(30, 50), stage, 50, 3000)};
	float rate = 0;
	// Bonuses add up, and a negative one counts as 0. With 0.25 and 0.5, 80 gold gains 60 and
	// becomes 140, so the limit of 3000 holds only before the bonus.
	plusGold.ForEach([&](const auto& bonus) { rate += std::max(bonus(), 0.0f); });
	gold.plusAmount = Util::ToWhole(std::ceil(rate * float(gold.amount)));
	gold.amount += gold.plusAmount;
	return gold;
}

void StageTreasure::OnWon(int32_t stage) {
	if (!flying && Comes(Game::Current().random, stage))
		Send();
}

void StageTreasure::Send() {
	flying = true;
	sent();
}

void StageTreasure::FlyAway() {
	if (std::exchange(flying, false))
		left();
}

StageTreasure::Caught StageTreasure::Catch() {
	// Clearing the flag first means a second press gets NotNow and no second reward.
	if (!std::exchange(flying, false))
		return {eOutcome::NotNow, {}};
	const AssetInfoClass reward = Roll(Game::Current().random, GameState::Current().stage);
	owner.IncreaseAsset(reward.assetType, reward.amount, "MailItem", reward.plusAmount);
	owner.Save();
	return {eOutcome::Done, reward};
}

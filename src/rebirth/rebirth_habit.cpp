/*
 * Two habits that play for a player. One starts a new run after thirty calls in a row without a
 * higher stage; the other tries to raise both lasting upgrades on every call. They register
 * themselves with `Habit::Add` and leave all checks of price and permission to the rebirth code.
 */
#include "data/ad_delays.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "rebirth/rebirth_manager.h"
#include "rebirth/rebirth_upgrades.h"

namespace {

// Begins anew when half an hour has brought no new stage, if possible with an advert.
class RebirthHabit : public Habit {
public:
	void Play(UserData& player) override {
		const eStageMode region = GameState::Current().stageMode;
		const int32_t stage = player.GetCurrentMaxStage(region);
		// Each call counts as a minute. If stage 40 was reached and stays the highest, the
		// thirtieth call after that goes on to the rebirth.
		minutesWithoutNews = stage > highestStage ? 0 : minutesWithoutNews + 1;
		highestStage = std::max(highestStage, stage);
		if (minutesWithoutNews < 30)
			return;
		// An advert is tried only if its wait is over; without one the rebirth is free.
		const bool advert = Util::CanShowAD(RebirthManager::adKey) && Util::WatchAD(player);
		if (advert)
			Util::SetADDelay(RebirthManager::adKey);
		// After a refusal the count stays at thirty or more, so the next call tries again.
		if (!player.Get<RebirthManager>().DoRebirth(advert ? eRebirthPayment::AD : eRebirthPayment::Free, region))
			return;
		rebirths++;
		highestStage = minutesWithoutNews = 0;
	}

	std::string Tell(const UserData& player) const override {
		return Format("rebirths {0}, rebirth points {1}", rebirths, player.GetAssetAmount(eAssetType::RebirthPoint));
	}

private:
	int64_t rebirths = 0;
	int32_t highestStage = 0; // of this run through the stages
	int32_t minutesWithoutNews = 0;
};

// Raises the blessing and the shoes whenever the honour points and the materials are there.
class UpgradeHabit : public Habit {
public:
	void Play(UserData& player) override {
		// One level at most for each upgrade and call. A refusal is ignored, as the next call asks
		// again.
		for (RebirthUpgrade* const upgrade : GetUpgrades(player))
			upgrade->DoLevelUp(eAssetType::HonorPoint);
	}

	std::string Tell(const UserData& player) const override {
		const auto [blessing, shoes] = GetUpgrades(player);
		return Format("blessing {0}, shoes {1}", blessing->GetLevel(), shoes->GetLevel());
	}

	std::string Describe(const UserData& player) const override { return Tell(player) + '\n'; }

private:
	static std::array<RebirthUpgrade*, 2> GetUpgrades(const UserData& player) {
		return {&player.Get<RebirthGodManager>(), &player.Get<ShoesManager>()};
	}
};

const bool upgrades = Habit::Add<UpgradeHabit>("RebirthUpgrades", 72);
const bool rebirths = Habit::Add<RebirthHabit>("Rebirth", 70);

} // namespace

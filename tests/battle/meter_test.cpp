#include "battle/dps_manager.h"
#include "tests/battle/test_battle.h"

TEST_F(BattleTest, TheMeterSumsWhatAHeroDeals) {
	DPSManager& meter = DPSManager::Instance();
	UserCharacterInfo* const hero = heroes.GetAllocatedCharacterList(0).front();
	const auto total = [&](eGameType gameType) {
		const auto infos = meter.SetUpdate(gameType);
		const auto found =
		    std::find_if(infos.begin(), infos.end(), [&](const DPSInfo& info) { return info.hero == hero; });
		return found == infos.end() ? -1 : found->totalDamage;
	};
	meter.AddHero(*hero);
	meter.AddDamage(eGameType::Stage, hero, eDamageType::PhysicsDamage, 30);
	meter.AddDamage(eGameType::Stage, hero, eDamageType::MagicDamage, 12);
	meter.AddDamage(eGameType::Stage, nullptr, eDamageType::MagicDamage, 12);
	EXPECT_EQ(total(eGameType::Stage), 42);
	EXPECT_EQ(total(eGameType::PvP), 0);

	meter.DoClear(eGameType::Stage);
	EXPECT_EQ(total(eGameType::Stage), 0) << "it is counted on";
	meter.AddDamage(eGameType::Stage, hero, eDamageType::PhysicsDamage, 5);
	EXPECT_EQ(total(eGameType::Stage), 5);
}

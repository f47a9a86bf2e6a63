/*
 * Checks how damage is summed for each hero and game type, and how a row shows it. Damage goes
 * into the meter with AddDamage, SetUpdate turns it into a ranked list, and a row is filled from
 * one entry of that list.
 */
#include "battle/dps_manager.h"
#include "battle/screens/guild_battle_dps_item.h"
#include "engine/layouts.h"
#include "tests/battle/test_battle.h"
#include "ui/tool_tip.h"

TEST_F(BattleTest, TheMeterSumsWhatAHeroDeals) {
	DPSManager& meter = DPSManager::Instance();
	UserCharacterInfo* const hero = heroes.GetAllocatedCharacterList(0).front();
	const auto total = [&](eGameType gameType) {
		const auto infos = meter.SetUpdate(gameType);
		const auto found =
		    std::find_if(infos.begin(), infos.end(), [&](const DPSInfo& info) { return info.hero == hero; });
		// The -1 tells a hero who is missing from the list from one who is in it with no damage.
		return found == infos.end() ? -1 : found->totalDamage;
	};
	meter.AddHero(*hero);
	meter.AddDamage(eGameType::Stage, hero, eDamageType::PhysicsDamage, 30);
	meter.AddDamage(eGameType::Stage, hero, eDamageType::MagicDamage, 12);
	// Damage without a hero is dropped, so the sum stays at 42.
	meter.AddDamage(eGameType::Stage, nullptr, eDamageType::MagicDamage, 12);
	EXPECT_EQ(total(eGameType::Stage), 42);
	EXPECT_EQ(total(eGameType::PvP), 0);

	meter.DoClear(eGameType::Stage);
	// Clearing sets the hero back to 0 but keeps him in the list, or this would be -1.
	EXPECT_EQ(total(eGameType::Stage), 0) << "it is counted on";
	meter.AddDamage(eGameType::Stage, hero, eDamageType::PhysicsDamage, 5);
	EXPECT_EQ(total(eGameType::Stage), 5);
}

TEST_F(BattleTest, ARowOfTheMeterFollowsItsHero) {
	DPSManager& meter = DPSManager::Instance();
	const auto team = heroes.GetAllocatedCharacterList(0);
	meter.AddHero(*team[0]);
	meter.AddHero(*team[1]);
	GuildBattleDPSItem& row = *Layouts::Load("GuildBattleDPSItem", game.Root())->Get<GuildBattleDPSItem>();
	const auto text = [&](const char* name) { return row.GetNode()->FindBelow(name)->Get<Label>()->Text(); };
	row.Init(*team[0], eGameType::PersonalRaid, 1);
	EXPECT_EQ(text("damage"), "0(0%)");

	meter.AddDamage(eGameType::PersonalRaid, team[0], eDamageType::PhysicsDamage, 30);
	meter.AddDamage(eGameType::PersonalRaid, team[1], eDamageType::MagicDamage, 90);
	EXPECT_TRUE(meter.IsNeedUpdate(eGameType::PersonalRaid)) << "its list would stand still";
	// Besides ranking the heroes this marks the list as up to date.
	const std::vector<DPSInfo> ranked = meter.SetUpdate(eGameType::PersonalRaid);
	EXPECT_FALSE(meter.IsNeedUpdate(eGameType::PersonalRaid));
	team[1]->userNickname = "Other";
	// The row was made for the first hero and now takes over the strongest. His 90 of the team's
	// 120 make 75.0%.
	row.UpdateInfo(*ranked[0].hero, eGameType::PersonalRaid, 1, &ranked[0]);
	EXPECT_EQ(row.GetHero(), team[1]);
	EXPECT_EQ(text("damage"), "90(75.0%)");
	EXPECT_EQ(text("nickName"), "Other");
	row.OnClick_Damage();
	game.Run(0.5f);
	// The tooltip splits the hero's own damage by kind, so his 90 count as 100% here and not as
	// 75%.
	EXPECT_EQ(ToolTip::Instance().GetNode()->FindBelow("tooltipObject")->GetInChildren<Label>()->Text(),
	          "[b]Other[/b]\r\n물리 데미지: 0(0%)\r\n마법 데미지: 90(100%)");
	EXPECT_TRUE(row.GetNode()->FindBelow("deadContainer")->ActiveSelf()) << "it is not in the battle";
}

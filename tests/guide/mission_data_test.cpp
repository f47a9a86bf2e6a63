/*
 * Plays the beginner missions from the first to the last and checks when one counts as done, what
 * it pays and how the list ends. A task reaches the chain through the signal taskDone, through a
 * cleared stage, or through UpdateInfo, which looks at the player's present state. A reached
 * mission leaves currentMission at None while currentMissionInAll still names it, until Claim pays
 * the reward and moves on. The fixture lets chain, bag and guide work on one player and collects
 * the title of each completed mission in heard.
 */
#include "guide/mission_data.h"

#include "data/data_manager.h"
#include "data/mail_data.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/locale.h"
#include "guide/quest_data.h"
#include "heroes/user_character_data.h"
#include "items/inventory_manager.h"
#include "items/item_data.h"
#include "items/user_artifact_data.h"
#include "mining/user_miner_data.h"
#include "shop/buff_manager.h"

#include <gtest/gtest.h>

namespace {

using enum eMissionID;

struct BeginnerMissions : testing::Test {
	BeginnerMissions() {
		game.clock.MoveByHand(1'800'000'000);
		Locale::SetLanguage("en");
		// Connected before Begin, so that a mission completed while the chain starts would be
		// heard too. An exclamation mark stands for a completion with a tool tip, a full stop for
		// one without.
		chain.missionCompleted.Connect(&chain, [this](const MissionInfo& mission, bool showToolTip) {
			heard += mission.GetTitle() + (showToolTip ? "! " : ". ");
		});
		chain.Begin();
	}

	// Does all tasks before this one and takes the rewards.
	void GoTo(eMissionID mission) {
		// The order of the enum values decides where this stops. GoTo(None) plays the list to its
		// end, because None compares greater than the missions in it. A mission that is reached
		// already just gets its reward, and heard is emptied last, so a test sees only what
		// follows.
		while (chain.GetCurrentMission() && chain.GetCurrentMission()->missionID < mission) {
			guide.taskDone(chain.GetCurrentMission()->missionID);
			EXPECT_EQ(chain.Claim().outcome, eOutcome::Done);
		}
		heard.clear();
	}
	// Writes the record straight into the save data instead of going through SetClearedStageLevel,
	// so the chain notices it at the next UpdateInfo or when a claim moves on.
	void SetRecord(int32_t stage) { player.userSaveData.rs[0] = stage; }
	size_t Mails() const { return player.Get<MailData>().GetSortedMailList().size(); }

	Game game;
	// The DataManager owns the new player and this reference looks into it. Members are built in
	// the order of their declaration: game has to stand above this line, and chain and bag, which
	// come from the player, below it.
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	MissionData& chain = player.Get<MissionData>();
	InventoryManager& bag = player.Get<InventoryManager>();
	GuideState& guide = GuideState::Current();
	std::string heard;
};

TEST(BeginnerMissionsOff, CountAsFinished) {
	Game game;
	// Begin is not called here. The guide must then report the missions as finished, or claims
	// that wait for them, such as those of the RepectMissionManager, would stay blocked.
	const UserData player;
	EXPECT_TRUE(GuideState::Current().completedAllMission);
	EXPECT_EQ(GuideState::Current().currentMissionInAll, None);
}

TEST_F(BeginnerMissions, LeadOneAfterTheOther) {
	EXPECT_FALSE(guide.completedAllMission);
	EXPECT_EQ(guide.currentMission, ProductSoulItem1);
	// Counts how often the guide reports a change: once when the task is done, not for the wrong
	// or the repeated one, and once more when the claim brings the next mission.
	int32_t changes = 0;
	guide.changed.Connect(&chain, [&] { changes++; });
	guide.taskDone(SummoningMiner);
	EXPECT_EQ(guide.currentMission, ProductSoulItem1) << "only the current one can be done";
	EXPECT_EQ(chain.Claim().outcome, eOutcome::NotReached);

	guide.taskDone(ProductSoulItem1);
	guide.taskDone(ProductSoulItem1);
	EXPECT_EQ(guide.currentMission, None);
	EXPECT_EQ(guide.currentMissionInAll, ProductSoulItem1);
	EXPECT_EQ(heard, "Craft Soul Gear! ");
	EXPECT_EQ(changes, 1);
	const MissionClaim claim = chain.Claim();
	EXPECT_EQ(claim.outcome, eOutcome::Done);
	EXPECT_EQ(claim.rewards.at(0).amount, 1000);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Gold), 1000);
	EXPECT_EQ(guide.currentMission, SummoningMiner);
	EXPECT_EQ(changes, 2);
	EXPECT_EQ(chain.Claim().outcome, eOutcome::NotReached) << "nobody is paid twice";

	// The sums below cover the whole list, including the 1000 gold claimed above. Claimed rewards
	// go directly to the player, which is why no mail has arrived.
	GoTo(None);
	EXPECT_TRUE(guide.completedAllMission);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Gold), 18'100);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Silver), 1'000'000);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Jewel), 30);
	EXPECT_EQ(bag.GetItemCount(eItemID::Essence), 128);
	EXPECT_EQ(bag.GetItemCount(eItemID(2002)), 1);
	EXPECT_EQ(Mails(), 0u);
}

TEST_F(BeginnerMissions, SeeWhatIsDoneAlready) {
	GoTo(PlacingMiner);
	// The pattern of this test: bring the state just short of the goal, see that UpdateInfo leaves
	// the mission open, then take the last step and see it completed without taskDone.
	chain.UpdateInfo();
	EXPECT_EQ(guide.currentMission, PlacingMiner);
	player.Get<UserMinerData>().minerList[0]->SetAllocated(eMineType::Mine1);
	chain.UpdateInfo();
	EXPECT_EQ(guide.currentMission, None);
	GoTo(StageClear1);
	for (int32_t stage = 1; stage <= 5; stage++) {
		// Read before the next stage is set, so the fifth pass shows that clearing stage 4 was not
		// enough.
		EXPECT_EQ(heard, "");
		player.SetClearedStageLevel(stage);
	}
	EXPECT_EQ(heard, "Clear Stage 5! ");
	SetRecord(10);
	GoTo(HeroLevelUp);
	UserCharacterInfo& first = *player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	first.silverLevel = first.GetLimitSilverMaxLevel() - 1;
	chain.UpdateInfo();
	EXPECT_EQ(guide.currentMission, HeroLevelUp);
	first.silverLevel++;
	chain.UpdateInfo();
	EXPECT_EQ(heard, "Level Up Heroes! ");
	chain.Claim();
	GoTo(ItemReinforce);
	guide.taskDone(ItemReinforce);
	chain.Claim();
	// One task, two titles: the record is already 10, so the claim for the gear moves on to the
	// stage mission and finds it reached at once.
	EXPECT_EQ(heard, "Enhance Gear! Clear Stage 10! ");

	GoTo(ReQuestOpen);
	chain.UpdateInfo();
	EXPECT_EQ(guide.currentMission, ReQuestOpen);
	for (QuestInfo& quest : player.Get<QuestData>().questList)
		quest.isOpen = true;
	chain.UpdateInfo();
	EXPECT_EQ(heard, "Unlock the Reset Quests Again! ");
	chain.Claim();
	player.userSaveData.AddAutoLevelUpTime(60);
	player.Get<BuffManager>().Init();
	chain.UpdateInfo();
	EXPECT_EQ(guide.currentMission, None);
	GoTo(ArtifactPurchase);
	chain.UpdateInfo();
	EXPECT_EQ(guide.currentMission, ArtifactPurchase);
	player.Get<UserArtifactData>().artifactList[0].DoPurchase();
	chain.UpdateInfo();
	EXPECT_EQ(guide.currentMission, None);
	GoTo(BeginnerPvP);
	SetRecord(99);
	chain.UpdateInfo();
	EXPECT_EQ(guide.currentMission, BeginnerPvP);
	SetRecord(100);
	chain.UpdateInfo();
	EXPECT_EQ(heard, "Find a Beginner PvP Match! ");
}

TEST_F(BeginnerMissions, AFullBagGetsNothing) {
	GoTo(ItemExtract);
	guide.taskDone(ItemExtract);
	// Two free slots are too few for this reward. The claim must then pay nothing at all and keep
	// the mission, so that it can be repeated once a used dagger has made room.
	while (bag.GetEmptySlotCount() > 2)
		bag.AddItem(*ItemData::GetItem(eItemID::Dagger));
	EXPECT_EQ(chain.Claim().outcome, eOutcome::NoRoom);
	EXPECT_EQ(bag.GetItemCount(eItemID::Essence), 0);
	EXPECT_EQ(guide.currentMissionInAll, ItemExtract);

	EXPECT_TRUE(bag.ConsumeItem(*ItemData::GetItem(eItemID::Dagger)));
	EXPECT_EQ(chain.Claim().outcome, eOutcome::Done);
	EXPECT_EQ(bag.GetItemCount(eItemID::Essence), 128);
	EXPECT_EQ(guide.currentMission, ItemReinforce);
}

TEST_F(BeginnerMissions, CanBePassed) {
	GoTo(SummoningMiner);
	EXPECT_TRUE(chain.Pass()) << "missions outside of the village are left";
	EXPECT_EQ(guide.currentMission, QuestOpen);
	// Passed missions send their rewards by mail, and the gold stays at the 1000 claimed before.
	// Of the 24 missions one was claimed, the first Pass takes 5 and the second the other 18,
	// which makes 23 mails.
	EXPECT_EQ(Mails(), 5u);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Gold), 1000);
	EXPECT_FALSE(chain.Pass());
	EXPECT_TRUE(guide.completedAllMission);
	EXPECT_EQ(Mails(), 23u);
	chain.PassAllMission();
	EXPECT_EQ(Mails(), 23u);
}

TEST_F(BeginnerMissions, EndWithStage300) {
	// Clearing stage 300 ends the whole chain, although the player still stands at its first
	// mission; 299 does not.
	SetRecord(298);
	player.SetClearedStageLevel(299);
	EXPECT_FALSE(guide.completedAllMission);
	player.SetClearedStageLevel(300);
	EXPECT_TRUE(guide.completedAllMission);
	EXPECT_EQ(guide.currentMissionInAll, None);
	// There is no current mission any more, so completing and claiming have to cope with none.
	chain.SetCompleteCurrentMission(true);
	EXPECT_EQ(chain.Claim().outcome, eOutcome::NotReached);
}

TEST_F(BeginnerMissions, AreSaved) {
	GoTo(SummoningMiner);
	guide.taskDone(SummoningMiner);
	const std::string text = chain.ToJson(1);
	// Key 0 tells that a mission is done, key 1 that its reward was taken: the first has both, the
	// second is done but unclaimed, the third is untouched.
	EXPECT_TRUE(text.starts_with(R"([{"0":1,"1":1},{"0":1,"1":0},{"0":0,"1":0},)")) << text;
	EXPECT_EQ(std::ranges::count(text, '{'), 24);

	UserData later;
	MissionData& loaded = later.Get<MissionData>();
	loaded.SetData(text);
	loaded.SetLoadedData();
	EXPECT_EQ(loaded.GetCurrentMission()->missionID, SummoningMiner);
	EXPECT_TRUE(loaded.GetCurrentMission()->completed);
	// What was just loaded counts as saved, so there is nothing to write.
	EXPECT_EQ(loaded.ToJson(1), "");

	UserData damaged;
	// The null and the entries that are absent are taken as untouched missions, while the good
	// first entry still counts.
	damaged.Get<MissionData>().SetData(R"([{"0":1,"1":1},null])");
	EXPECT_EQ(damaged.Get<MissionData>().GetCurrentMission()->missionID, SummoningMiner);
}

} // namespace

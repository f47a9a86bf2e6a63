/*
 * Plays a player's dealings with artifacts one call after another and checks both the outcome of
 * each call and the assets, copies and items it leaves. Several limits are tried first with
 * slightly too little and then with exactly enough, so both sides of the limit are seen. The
 * fixture holds one artifact of each sort: bought is paid for with jewels, badge grows by copies.
 * State carries on from step to step within a test, so the order of the calls matters.
 */
#include "items/artifact_bench.h"

#include "data/guide_state.h"
#include "data/mail_data.h"
#include "engine/http.h"
#include "items/user_artifact_data.h"
#include "items/user_artifact_map_data.h"
#include "tests/data/test_player.h"

using namespace ArtifactBench;

namespace {

// PlayerTest is built before these members, so player exists when they are initialised, and
// artifacts must stay above the two references taken from it.
struct ArtifactBenchTest : PlayerTest {
	InventoryManager& Bag() const { return player.Get<InventoryManager>(); }
	// A failed ASSERT returns from this helper only, and the calling test runs on. The amounts are
	// those for the present level, so call it again after each level.
	void GiveMaterials(const UserArtifactInfo& artifact) {
		for (const auto& [kind, count] : GetMaterials(artifact))
			ASSERT_EQ(Bag().AddItem(kind, count), 0);
	}

	UserArtifactData& artifacts = player.Get<UserArtifactData>();
	UserArtifactInfo& bought = artifacts.artifactList[0];
	UserArtifactInfo& badge =
	    *artifacts.GetExplorationArtifactList(eArtifactAbilityType::TigerBadge, eUnitJob::Archer).at(0);
};

} // namespace

TEST_F(ArtifactBenchTest, AnArtifactIsBoughtPlacedAndRaised) {
	const int64_t price = GetPrice(player, bought);
	Asset(eAssetType::Jewel) = price - 1;
	// With one jewel too few, missing holds the whole price, not the single jewel that lacks.
	EXPECT_EQ(Buy(player, bought).missing.amount, price);
	EXPECT_EQ(Place(player, bought), eOutcome::NotOffered);
	EXPECT_EQ(LevelUp(player, bought), eOutcome::NotOffered);
	EXPECT_EQ(Asset(eAssetType::Jewel), price - 1);
	Asset(eAssetType::Jewel) = price;
	ASSERT_TRUE(Buy(player, bought));
	EXPECT_EQ(Buy(player, bought), eOutcome::NotOffered);
	EXPECT_EQ(Buy(player, badge), eOutcome::NotOffered) << "exploration alone has it";
	EXPECT_EQ(Asset(eAssetType::Jewel), 0);
	ASSERT_TRUE(Place(player, bought));
	EXPECT_EQ(Place(player, bought), eOutcome::NotOffered);

	EXPECT_EQ(LevelUp(player, bought), eOutcome::NotEnoughMaterial);
	GiveMaterials(bought);
	ASSERT_TRUE(LevelUp(player, bought));
	EXPECT_EQ(bought.GetLevel(), 2);
	EXPECT_EQ(quests[eQuestID::ArtifactLevelUp], 1);
	// The artifact is at level 2 by now, so this list is for the next step. Only its kind is used,
	// to see that the first step took all that was given.
	EXPECT_EQ(Bag().GetItemCount(GetMaterials(bought).at(0).kind), 0);
	ASSERT_TRUE(TakeOut(player, bought));
	EXPECT_EQ(TakeOut(player, bought), eOutcome::NotOffered);
}

TEST_F(ArtifactBenchTest, TheGuideGivesTheFirstOneAway) {
	GuideState::Current().currentMission = eMissionID::ArtifactPurchase;
	std::vector<eMissionID> done;
	// The handler writes to the local done, so the signal must not be raised after this test has
	// ended.
	GuideState::Current().taskDone.Connect(&player, [&](eMissionID mission) { done.push_back(mission); });
	EXPECT_TRUE(Buy(player, bought));
	EXPECT_EQ(done, std::vector{eMissionID::ArtifactPurchase});
}

TEST_F(ArtifactBenchTest, ThereIsOnePlaceForEachAbilityAndJob) {
	UserArtifactInfo& better = *badge.nextArtifactForPromote;
	badge.DoIncreaseCount(1);
	better.DoIncreaseCount(1);
	ASSERT_TRUE(Place(player, badge));
	EXPECT_EQ(FindRival(player, badge), nullptr);
	// A rival is another artifact in the place this one would take. An artifact that is placed is
	// not its own rival, as the line before shows.
	EXPECT_EQ(FindRival(player, better), &badge);
	ASSERT_TRUE(Place(player, better));
	EXPECT_FALSE(badge.IsAllocated());
	// All slots full.
	for (UserArtifactInfo* const artifact : artifacts.GetNormalArtifactList()) {
		artifact->DoPurchase();
		// Asked before Place, which may itself take the last slot. A free slot alone decides here,
		// so the test needs no fixed number of slots.
		const bool free = artifacts.CanAllocateArtifact();
		EXPECT_EQ(bool(Place(player, *artifact)), free);
	}
}

TEST_F(ArtifactBenchTest, CopiesBecomeMoreStarsAnotherJobAndLevels) {
	badge.DoIncreaseCount(14);
	// A promotion takes 5 copies, so 3 of them need 15. Two take 10 and leave 4 of the 14.
	EXPECT_EQ(Promote(player, badge, 3), eOutcome::NotEnoughMaterial);
	Asset(eAssetType::Gold) = badge.GetNeedGoldAmountForPromote() * 2 - 1;
	EXPECT_EQ(Promote(player, badge, 2), eOutcome::NotEnoughAsset);
	EXPECT_EQ(badge.GetCount(), 14);
	Asset(eAssetType::Gold)++;
	ASSERT_TRUE(Promote(player, badge, 2));
	EXPECT_EQ(badge.GetCount(), 4);
	EXPECT_EQ(badge.nextArtifactForPromote->GetCount(), 2);
	EXPECT_EQ(Asset(eAssetType::Gold), 0);

	UserArtifactInfo& other = *artifacts.GetArtifactList(badge).at(0);
	EXPECT_EQ(Synthesise(player, badge, badge), eOutcome::NotOffered);
	EXPECT_EQ(Synthesise(player, badge, other), eOutcome::NotEnoughAsset);
	Asset(eAssetType::Gold) = badge.GetSynsisGoldAmount();
	// The check between the two switches is an EXPECT, so the network comes back even if it fails.
	Http::SetNetworkReachable(false);
	EXPECT_EQ(Synthesise(player, badge, other), eOutcome::NoNetwork);
	Http::SetNetworkReachable(true);
	EXPECT_EQ(badge.GetCount(), 4);
	ASSERT_TRUE(Synthesise(player, badge, other));
	EXPECT_EQ(badge.GetCount(), 1);
	EXPECT_EQ(other.GetCount(), 1);
	EXPECT_EQ(Synthesise(player, badge, other), eOutcome::NotEnoughMaterial);

	EXPECT_EQ(Reset(player, badge), eOutcome::NotOffered);
	for (int level = 1; level < 6; level++) {
		GiveMaterials(badge);
		badge.DoIncreaseCount(badge.GetArtifactAmountForLevelUp());
		ASSERT_TRUE(LevelUp(player, badge)) << level;
	}
	// Read before Reset, because the amount follows from the level and Reset puts that back to 1.
	const int64_t copies = badge.GetArtifactReturnAmountForReset();
	EXPECT_GT(copies, 0);
	ASSERT_TRUE(Reset(player, badge));
	EXPECT_EQ(badge.GetLevel(), 1);
	const MailInfo& mail = *player.Get<MailData>().GetSortedMailList().at(0);
	EXPECT_EQ(mail.assetList.at(0).amount, copies);
	EXPECT_EQ(mail.assetList.at(1).assetType, eAssetType::Item);
}

TEST_F(ArtifactBenchTest, MaterialsAreBoughtWhenTheyFit) {
	bought.DoPurchase();
	// Materials may cost gold or jewels. Asking for both prices spares the test from knowing which
	// applies.
	const int64_t gold = GetPriceOfMaterials(player, bought, eAssetType::Gold),
	              jewels = GetPriceOfMaterials(player, bought, eAssetType::Jewel);
	ASSERT_GT(gold + jewels, 0);
	EXPECT_EQ(BuyMaterials(player, bought), eOutcome::NotEnoughAsset);
	Asset(eAssetType::Gold) = gold;
	Asset(eAssetType::Jewel) = jewels;
	ASSERT_TRUE(BuyMaterials(player, bought));
	EXPECT_EQ(Asset(eAssetType::Gold) + Asset(eAssetType::Jewel), 0);
	EXPECT_TRUE(GetMissingMaterials(player, bought).empty());
	EXPECT_EQ(BuyMaterials(player, bought), eOutcome::NotOffered);
	EXPECT_TRUE(LevelUp(player, bought));
}

TEST_F(ArtifactBenchTest, ARowPaysForEachNewArtifact) {
	UserArtifactMapInfo& spot = *player.Get<UserArtifactMapData>().GetArtifactMapInfo(eArtifactAbilityType::TigerBadge);
	EXPECT_EQ(ClaimReward(player, spot, eUnitJob::Archer).outcome, eOutcome::NotReached);
	int64_t sum = 0;
	for (const int64_t jewels : {20, 40, 60}) {
		// 20, 40 and 60 give the places 0, 1 and 2 in the list, each one star higher. The balance
		// runs 20, 60, 120.
		UserArtifactInfo& next =
		    *artifacts.GetExplorationArtifactList(badge.row->abilityType, eUnitJob::Archer).at(size_t(jewels / 20 - 1));
		EXPECT_EQ(ClaimReward(player, spot, eUnitJob::Archer).outcome, eOutcome::NotReached);
		next.DoIncreaseCount(1);
		EXPECT_EQ(ClaimReward(player, spot, eUnitJob::Archer).jewels, jewels);
		sum += jewels;
		EXPECT_EQ(Asset(eAssetType::Jewel), sum);
	}
	// With all three rewards taken the outcome changes from NotReached to NotOffered.
	EXPECT_EQ(ClaimReward(player, spot, eUnitJob::Archer).outcome, eOutcome::NotOffered);
}

/*
 * Checks the table of artifacts and what a player can do with them: costs, values, promotion,
 * slots, stats, lists, saves and texts. A table row describes a kind, while UserArtifactInfo adds
 * the player's level, copies and slot state and points back to that row. The tests mostly get an
 * artifact through At or Owned, change it directly without paying, and then ask it or
 * UserArtifactData for the result. Placing goes through UserArtifactData, since it depends on the
 * other artifacts in the slots.
 */
#include "items/user_artifact_data.h"

#include "data/data_manager.h"
#include "data/reward_look.h"
#include "data/rewards.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/art.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "items/item_data.h"

#include <gtest/gtest.h>

using enum eArtifactAbilityType;
using eItemQuality::A, eItemQuality::B, eItemQuality::S;

namespace {

// The artifacts of the player on this device.
struct Artifacts : testing::Test {
	// Numbers have gaps, and the result is dereferenced unchecked, so pass only numbers that the
	// table has.
	UserArtifactInfo& At(int32_t number) { return *artifacts.GetArtifactInfo(eArtifactType(number)); }
	// One with this ability, stars and job, as the player owns it.
	UserArtifactInfo& Owned(eArtifactAbilityType ability, eItemQuality quality, eUnitJob job = eUnitJob::Tank,
	                        int32_t level = 1) {
		// For an ability that is not split by job, the job is ignored and the first match is
		// taken. Every call adds one more copy and sets the level anew, so calling it twice for
		// the same artifact leaves two copies.
		for (UserArtifactInfo* artifact : artifacts.GetArtifactList(ability, quality))
			if (artifact->row->needJob == job || !Util::IsRandomClassItem(ability)) {
				artifact->DoIncreaseCount(1);
				SetLevel(*artifact, level);
				return *artifact;
			}
		throw std::logic_error("no such artifact");
	}
	// Starts from level 1 and raises level - 1 times, so it can lower a level too. Nothing is paid
	// for it.
	static void SetLevel(UserArtifactInfo& artifact, int32_t level) {
		artifact.ResetLevel();
		for (int32_t i = 1; i < level; i++)
			artifact.IncreaseLevel();
	}
	std::string Save(int64_t bundle) { return artifacts.ToJson(bundle); }

	Game game;
	// DataManager owns the player, so code that looks there finds the same one as the test. The
	// assignment destroys the player of the test before.
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	UserArtifactData& artifacts = player.Get<UserArtifactData>();
};

// A space follows each number, the last one too, so expected texts end in a space. The order of
// the list is compared as well.
std::string Numbers(const UserArtifactData::ArtifactList& list) {
	std::string text;
	for (const UserArtifactInfo* artifact : list)
		text += std::to_string(int32_t(artifact->row->artifactType)) + ' ';
	return text;
}

} // namespace

TEST_F(Artifacts, KindsFollowFromTheirPlaceInTheTable) {
	// Puts job, stars, last level and first material into one text. A dash stands for a row
	// without a job, and Max for one that any job can use.
	const auto text = [](int32_t number) {
		const ArtifactRow* const row = ArtifactData::FindRow(eArtifactType(number));
		if (!row)
			return std::string("none");
		const auto& [material, quality] = row->itemForUpgrade[0];
		return std::string(row->needJob ? EnumName(*row->needJob) : "-") + ' ' + std::to_string(row->GetStarCount()) +
		       ' ' + std::to_string(row->maxLevel) + ' ' + std::string(EnumName(material));
	};
	EXPECT_EQ(ArtifactData::GetList().size(), 681u);
	// The numbers include gaps such as 5, 20 and 57 and both ends of the table. Stars fall as the
	// number rises within a group: 21 has 3 and 23 has 1.
	const std::pair<int32_t, const char*> rows[] = {
	    {0, "- 0 100 StrangeEgg"},
	    {5, "none"},
	    {6, "- 0 100 StrangeEgg"},
	    {20, "none"},
	    {21, "Tank 3 40 DragonHeart"},
	    {23, "Tank 1 10 DragonHeart"},
	    {30, "Assassin 3 40 AncientStone"},
	    {56, "Gunner 1 10 DragonHeart"},
	    {57, "none"},
	    {82, "Max 2 61 MagicFlower"},
	    {85, "Tank 2 40 Panel"},
	    {103, "DarkMage 2 40 Fabric"},
	    {193, "Bard 3 160 Metal"},
	    {352, "Tank 2 31 DragonsEye"},
	    {953, "Max 1 30 SpritDead"},
	    {958, "Max 2 121 DragonHeart"},
	    {1259, "Max 1 10 Fabric"},
	    {1653, "Max 1 31 MagicFlower"},
	    {1654, "none"},
	    {-1, "none"},
	};
	for (const auto& [number, expected] : rows)
		EXPECT_EQ(text(number), expected) << number;
	for (const ArtifactRow& row : ArtifactData::GetList()) {
		// None marks an unused place in the list. Any other material must exist as an item in
		// exactly that quality.
		for (const auto& [material, quality] : row.itemForUpgrade)
			EXPECT_TRUE(material == eItemID::None || ItemData::GetItem(material, quality))
			    << text(int32_t(row.artifactType));
		// Compares addresses: the player's artifact must point at the table's own row, not at a
		// copy.
		EXPECT_EQ(At(int32_t(row.artifactType)).row, &row);
	}
}

TEST_F(Artifacts, LevelsTakeMaterialsAndCopies) {
	struct Row {
		eArtifactAbilityType ability;
		int32_t level;
		int64_t material, copies;
	};
	// Each row gives the cost of leaving that level. TigerBadge takes one more than its level, so
	// 9 costs 10 and 10 costs 11. GiantSword takes 4 per level at first, 40 at level 10, but 184
	// at 39, so the upper levels cost more than in proportion.
	const Row rows[] = {
	    {TigerBadge, 1, 2, 4},      {TigerBadge, 2, 3, 4},        {TigerBadge, 9, 10, 6},    {TigerBadge, 10, 11, 8},
	    {GiantSword, 1, 4, 4},      {GiantSword, 10, 40, 8},      {GiantSword, 39, 184, 38}, {PoseidonNet, 1, 18, 17},
	    {PoseidonNet, 10, 180, 47}, {PoseidonNet, 99, 2727, 977}, {WizardBag, 10, 30, 8},    {WizardBag, 19, 63, 14},
	    {VoodooMask, 1, 7, 5},      {VoodooMask, 10, 70, 11},     {VoodooMask, 19, 142, 20},
	};
	for (const auto& [ability, level, material, copies] : rows) {
		const UserArtifactInfo& artifact = Owned(ability, B, eUnitJob::Tank, level);
		EXPECT_EQ(artifact.GetMaterialAmountForLevelUp(), material) << EnumName(ability) << level;
		EXPECT_EQ(artifact.GetArtifactAmountForLevelUp(), copies) << EnumName(ability) << level;
	}
	// The first pair fixes the type of the list, so the others can be plain braces. The level is
	// passed in here, and the artifact itself stays at level 1.
	for (const auto& [level, amount] : {std::pair(1, 10), {2, 20}, {10, 160}, {50, 1090}, {99, 2480}})
		EXPECT_EQ(At(0).GetMaterialAmountForLevelUp(level), amount);
	for (const auto& [level, amount] : {std::pair(1, 1), {2, 2}, {10, 16}, {19, 34}})
		EXPECT_EQ(At(1).GetMaterialAmountForLevelUp(level), amount);

	// What comes back depends on the levels gained, not on the copies held, which the calls above
	// have piled up.
	const UserArtifactInfo& sword = Owned(GiantSword, B, eUnitJob::Tank, 10);
	EXPECT_EQ(sword.GetArtifactReturnAmountForReset(), 33);
	EXPECT_EQ(sword.GetMaterialReturnAmountForReset(), 137);
	EXPECT_EQ(At(0).GetAmountForPurchase(), 100);
	EXPECT_EQ(At(0).GetAmountForPurchase(true), 0);
	EXPECT_EQ(At(6).GetAmountForPurchase(true), 1000);
}

TEST_F(Artifacts, EffectsGrowToTheLastLevel) {
	// Changes the artifact's level for good, so a later check starts from the last level asked
	// for.
	const auto value = [&](UserArtifactInfo& artifact, int32_t level) {
		SetLevel(artifact, level);
		return artifact.GetValue();
	};
	UserArtifactInfo& needle = At(6);
	// Each level adds 0.5 to the first 1.0, so level 99 has 1 + 98 * 0.5 = 50. The last level
	// jumps to 100 instead of 50.5.
	for (const auto& [level, expected] : {std::pair(1, 1.0f), {2, 1.5f}, {50, 25.5f}, {99, 50.0f}, {100, 100.0f}})
		EXPECT_FLOAT_EQ(value(needle, level), expected);
	EXPECT_FLOAT_EQ(value(At(2), 99), 1);
	EXPECT_FLOAT_EQ(value(At(2), 200), 1);
	UserArtifactInfo& badge = Owned(TigerBadge, B);
	EXPECT_FLOAT_EQ(value(badge, 9), 0.045f);
	// 10 is the last level of the one-star badge. Ten steps of 0.005 make 0.05, and the last level
	// adds a further 0.005.
	EXPECT_FLOAT_EQ(value(badge, 10), 0.055f);

	// Where the last level would add nothing, the one before it is the end.
	int32_t early = 0;
	for (UserArtifactInfo& artifact : artifacts.artifactList) {
		artifact.ResetLevel();
		// The limit of 1000 lets the test fail instead of hanging if CanLevelUp should stay true.
		for (int32_t i = 0; artifact.CanLevelUp() && i < 1000; i++)
			artifact.IncreaseLevel();
		const int32_t missing = artifact.row->maxLevel - artifact.GetLevel();
		EXPECT_TRUE(missing == 0 || missing == 1) << int32_t(artifact.row->artifactType);
		// Stopping one level early is right only if the value has already reached that of the last
		// level.
		if (missing == 1) {
			EXPECT_NEAR(artifact.GetValue(), artifact.row->lastValue, 0.0001f);
			early++;
		}
	}
	EXPECT_EQ(At(959).GetLevel(), 60) << "0.01 and 59 times 0.005 make the 0.305 of level 61";
	// Makes sure that the case of an early end really occurs in the table.
	EXPECT_GT(early, 5);
}

TEST_F(Artifacts, CopiesTurnIntoOtherArtifacts) {
	UserArtifactInfo& badge = Owned(TigerBadge, B, eUnitJob::Archer);
	// With the one from Owned this makes 14 copies. At 5 for each promotion that is enough for 2,
	// at 15000 gold each.
	badge.DoIncreaseCount(13);
	EXPECT_EQ(badge.GetTotalPromoteCount(), 2);
	EXPECT_EQ(badge.GetNeedTotalPromoteGoldAmount(), 30000);
	EXPECT_FALSE(badge.DoConsumeCount(15));
	// DoPromote only hands out the better artifacts, so the caller has to take the copies first.
	// The refused call for 15 took none: 14 - 10 leaves 4.
	ASSERT_TRUE(badge.DoConsumeCount(2 * badge.GetNeedCountForPromote()));
	badge.DoPromote(2);
	// Two copies came from the promotion and one from this call, hence the 3 below.
	UserArtifactInfo& better = Owned(TigerBadge, A, eUnitJob::Archer);
	EXPECT_EQ(badge.GetCount(), 4);
	EXPECT_EQ(better.GetCount(), 3);
	EXPECT_EQ(better.GetNeedGoldAmountForPromote(), 30000);
	EXPECT_EQ(better.GetSynsisGoldAmount(), 40000);

	UserArtifactInfo& best = Owned(TigerBadge, S, eUnitJob::Archer);
	EXPECT_EQ(better.nextArtifactForPromote, &best);
	// Three stars are the end. Even 11 copies allow no promotion, and asking for one throws.
	best.DoIncreaseCount(10);
	EXPECT_EQ(best.GetTotalPromoteCount(), 0);
	EXPECT_THROW(best.DoPromote(1), std::logic_error);
	EXPECT_EQ(At(0).nextArtifactForPromote, nullptr);

	// One for each other job. There are no knights.
	const auto targets = artifacts.GetArtifactList(better);
	ASSERT_EQ(targets.size(), 10u);
	for (const UserArtifactInfo* target : targets) {
		EXPECT_EQ(target->row->itemQuality, A);
		EXPECT_NE(target->row->needJob, eUnitJob::Knight);
	}
	// This ability has no artifacts for single jobs, so there is nothing to change it into.
	EXPECT_TRUE(artifacts.GetArtifactList(Owned(GoldenPickaxe, B)).empty());
}

TEST_F(Artifacts, OnlyWhatIsInASlotHasAnEffect) {
	UserArtifactInfo& pickaxe = At(83);
	EXPECT_FALSE(artifacts.SetAllocated(pickaxe)) << "the player does not own it";
	int32_t changes = 0;
	// Connected after the refused placing, so the count starts with the first copy. Getting a copy
	// and placing it each raise the signal once.
	PlayerSignals::Current().artifactsChanged.Connect(&player, [&] { changes++; });
	pickaxe.DoIncreaseCount(1);
	EXPECT_EQ(changes, 1);
	EXPECT_EQ(artifacts.GetAllocatedAbilityValue(GoldenPickaxe), 0);
	EXPECT_TRUE(artifacts.SetAllocated(pickaxe));
	EXPECT_EQ(changes, 2);
	EXPECT_FLOAT_EQ(artifacts.GetAllocatedAbilityValue(GoldenPickaxe), 0.005f);

	// Another one of the same ability takes its place, but not that of another job.
	UserArtifactInfo& archers = Owned(TigerBadge, B, eUnitJob::Archer);
	UserArtifactInfo& archersBetter = Owned(TigerBadge, A, eUnitJob::Archer);
	UserArtifactInfo& bards = Owned(TigerBadge, B, eUnitJob::Bard);
	for (UserArtifactInfo* artifact : {&archers, &bards, &archersBetter})
		EXPECT_TRUE(artifacts.SetAllocated(*artifact));
	// The list goes by number, not by the order of placing. 34 is the better archer badge, which
	// pushed out the first one.
	EXPECT_EQ(Numbers(artifacts.GetAllocatedArtifactList()), "34 50 83 ");
	EXPECT_EQ(artifacts.GetAllocatedArtifactInfo(TigerBadge, eUnitJob::Bard), &bards);
	// The badges are missing here because they work for one job only.
	EXPECT_EQ(Numbers(artifacts.GetAllocatedArtifactListForEffectList()), "83 ");

	for (const int32_t number : {0, 1, 2, 3})
		At(number).DoPurchase();
	// The pickaxe and two badges hold three slots, so these three fill all six.
	EXPECT_TRUE(artifacts.SetAllocated(At(0)) && artifacts.SetAllocated(At(1)) && artifacts.SetAllocated(At(2)));
	EXPECT_TRUE(artifacts.IsAllocatedMissionItem());
	EXPECT_FALSE(artifacts.SetAllocated(At(3))) << "all six slots are taken";
	// No free slot is needed when an artifact of the same ability and job gives up its place.
	EXPECT_TRUE(artifacts.SetAllocated(archers)) << "it takes the place of the better one";
	EXPECT_FALSE(archersBetter.IsAllocated());

	artifacts.AddSlot();
	EXPECT_TRUE(artifacts.SetAllocated(At(3)));
	// The better badge is not in a slot, yet the other one leaves: the place is found by ability
	// and job, not by the artifact passed in.
	artifacts.SetUnallocated(archersBetter);
	EXPECT_FALSE(archers.IsAllocated());
	// Far more calls than there is room for, to show that the number of slots stops at 120.
	for (int i = 0; i < 200; i++)
		artifacts.AddSlot();
	EXPECT_EQ(artifacts.GetTotalSlot(), 120);
}

TEST_F(Artifacts, StatsAreForOneJobAndSomeForDragonsAlone) {
	GameState::Current().allInited = true;
	EXPECT_TRUE(artifacts.SetAllocated(Owned(GiantSword, B, eUnitJob::Archer, 3)));
	EXPECT_TRUE(artifacts.SetAllocated(Owned(CelestialBracelet, A, eUnitJob::Archer, 5)));
	EXPECT_TRUE(artifacts.SetAllocated(Owned(SealstoneBlackMagic, B, eUnitJob::Archer)));
	// Sets the global game state before asking, because some bonuses hold only at certain stages.
	const auto attack = [&](eGameType type, int32_t stage) {
		GameState::Current().gameType = type;
		GameState::Current().stage = stage;
		return artifacts.GetFloatStatValue(eStatType::Attack, eUnitJob::Archer);
	};
	EXPECT_FLOAT_EQ(attack(eGameType::Stage, 19), 0.025f);
	// Stage 40 brings 0.015 more than stage 19. A dungeon with the same stage number does not get
	// it.
	EXPECT_FLOAT_EQ(attack(eGameType::Stage, 40), 0.04f);
	EXPECT_FLOAT_EQ(attack(eGameType::Dungeon, 40), 0.025f);
	EXPECT_EQ(artifacts.GetFloatStatValue(eStatType::Attack, eUnitJob::Gunner), 0);
	EXPECT_EQ(artifacts.GetFloatStatValue(eStatType::Hit, eUnitJob::Archer), 0);
}

TEST_F(Artifacts, ListsComeAsTheBookShowsThem) {
	// Six ordinary artifacts, and one to stand for each of the 38 abilities found by exploration.
	EXPECT_EQ(artifacts.GetAllArtifactList().size(), 6 + 38u);
	Owned(GoldenPickaxe, B);
	At(6).DoPurchase();
	// Owned ones come first, and 83 stands for its ability as the owned one. Abilities without any
	// owned artifact show their one-star kind.
	EXPECT_TRUE(Numbers(artifacts.GetAllArtifactList()).starts_with("6 83 0 1 2 3 4 23 86 "));
	EXPECT_EQ(Numbers(artifacts.GetNormalArtifactList()), "6 0 1 2 3 4 ");

	EXPECT_TRUE(artifacts.SetAllocated(Owned(TigerBadge, A, eUnitJob::Bard)));
	Owned(TigerBadge, B, eUnitJob::Bard);
	// The two owned badges move to the front, while the unowned 48 is not next to them. With the
	// job given, only the three for bards are left, by rising stars.
	EXPECT_TRUE(Numbers(artifacts.GetExplorationArtifactList(TigerBadge)).starts_with("50 49 23 22 21 29 28 27 "));
	EXPECT_EQ(Numbers(artifacts.GetExplorationArtifactList(TigerBadge, eUnitJob::Bard)), "50 49 48 ");
	EXPECT_EQ(Numbers(artifacts.GetPurchasedArtifactList(TigerBadge, eUnitJob::Bard)), "50 49 ");
	// The badge in a slot leads the list, ahead of those merely owned.
	EXPECT_EQ(Numbers(artifacts.GetHaveAllArtifactList()), "49 83 50 6 ");
	EXPECT_TRUE(artifacts.HasExplorationArtifact(TigerBadge) && !artifacts.HasExplorationArtifact(GoldenFishingNeedle));
	EXPECT_TRUE(artifacts.IsExplorationArtifactAllocated(TigerBadge));

	At(24).DoIncreaseCount(1); // for a knight, from an old save
	// 83, 6, 49 and 50 are counted, and the knight's badge is left out though it has a copy.
	EXPECT_EQ(artifacts.GetPurchasedArtifactList().size(), 4u);
	EXPECT_TRUE(artifacts.GetPurchasedArtifactList(TigerBadge, eUnitJob::Knight).empty());
}

TEST_F(Artifacts, OnlyChangedOnesAreSaved) {
	// Without changes the save is an empty text, not an empty list.
	EXPECT_EQ(Save(1), "");
	At(0).DoPurchase();
	At(23).DoIncreaseCount(3);
	// Key 5 holds the number, 4 the copies, 6 the level, 2 whether it is owned and 3 whether it is
	// placed.
	const std::string scroll = R"({"0":1,"1":1,"2":1,"3":0,"4":{"o":"0"},"5":{"o":"0"},"6":{"o":"1"}})";
	EXPECT_EQ(Save(2), '[' + scroll + R"(,{"0":1,"1":1,"2":1,"3":0,"4":{"o":"3"},"5":{"o":"23"},"6":{"o":"1"}}])");
	artifacts.SetFailedData(2);
	At(23).IncreaseLevel();
	EXPECT_NE(Save(3).find(scroll), std::string::npos) << "the server never got it";
	// Raised after bundle 3 was written, so the confirmation of 3 must not cover it. Bundle 4 has
	// level 3 and no longer the other artifact.
	At(23).IncreaseLevel();
	artifacts.SetSavedData(3);
	EXPECT_EQ(Save(4), R"([{"0":1,"1":1,"2":1,"3":0,"4":{"o":"3"},"5":{"o":"23"},"6":{"o":"3"}}])");
	artifacts.SetSavedData(4);
	EXPECT_EQ(Save(5), "");
}

TEST_F(Artifacts, SavesAreReadWithCare) {
	Log::SetPrinting(false);
	// Takes the numbers as text so that wrong values can be put in. Key 1 is the old place of the
	// level and key 6 the present one.
	const auto entry = [](int32_t id, const char* oldLevel, const char* level, const char* count, const char* flags) {
		return std::string(R"({"0":9,"1":)") + oldLevel + ',' + flags + R"(,"4":{"o":")" + count + R"("},"5":{"o":")" +
		       std::to_string(id) + R"("},"6":{"o":")" + level + R"("}})";
	};
	constexpr const char* placed = R"("2":1,"3":1)";
	// One entry for each kind of trouble: a level past the end, numbers that do not exist,
	// negative copies and levels, one placed but not owned, and a bare 7 in place of an object.
	// None of them may stop the others from loading.
	artifacts.SetData('[' + entry(0, "1", "5000", "0", placed) + ',' + entry(5, "1", "1", "1", placed) + ',' +
	                  entry(23, "7", "3", "-4", placed) + ',' + entry(26, "1", "2", "1", placed) + ',' +
	                  entry(83, "1", "-3", "2", R"("2":0,"3":1)") + ',' + entry(9999, "1", "1", "1", placed) + ",7]");
	artifacts.SetLoadedData();
	Log::SetPrinting(true);
	EXPECT_EQ(At(0).GetLevel(), 100);
	// The higher of the two levels is kept, 7 rather than 3.
	EXPECT_EQ(At(23).GetLevel(), 7) << "older saves had the level in another place";
	EXPECT_EQ(At(23).GetCount(), 0);
	EXPECT_EQ(At(26).GetLevel(), 2) << "those for knights load too";
	EXPECT_EQ(At(83).GetLevel(), 1);
	EXPECT_FALSE(At(83).IsAllocated());
	// 26 was saved as placed too, but a knight's artifact does not show up among the placed ones.
	EXPECT_EQ(Numbers(artifacts.GetAllocatedArtifactList()), "0 23 ");
	// Values corrected while loading do not count as changes. The next real change writes level 8
	// under key 6, and key 1 stays 1.
	EXPECT_EQ(Save(1), "");
	At(23).IncreaseLevel();
	EXPECT_EQ(Save(2), R"([{"0":1,"1":1,"2":1,"3":1,"4":{"o":"0"},"5":{"o":"23"},"6":{"o":"8"}}])");
}

TEST_F(Artifacts, RewardsGiveCopies) {
	AssetInfoClass reward{.assetType = eAssetType::Artifact, .amount = 12, .artifactType = 30};
	const RewardLook look = Util::GetRewardLook(reward);
	EXPECT_EQ(look.atlas + '/' + look.icon + ' ' + look.name + ' ' + look.amount,
	          "itemIcon2/TigerBadge 호랑이 뱃지 3 성 x12");
	EXPECT_TRUE(Util::AddItem(player, reward, "Test"));
	EXPECT_TRUE(At(30).IsPurchased());
	EXPECT_EQ(At(30).GetCount(), 12);
	reward.artifactType = 5;
	// Number 5 has no row, so the reward is refused and its amount stays as it was.
	EXPECT_FALSE(Util::AddItem(player, reward, "Test"));
	EXPECT_EQ(reward.amount, 12);
}

TEST_F(Artifacts, TextsTellTheEffect) {
	Locale::SetLanguage("ko");
	const UserArtifactInfo& badge = Owned(TigerBadge, S, eUnitJob::Assassin, 4);
	EXPECT_EQ(badge.GetFullName(true), "[BD00FF]호랑이 뱃지[-] 3 성");
	// Level 4 times 0.005 is 2.0%. The 40 levels of three stars make 20%, and the last adds the
	// extra 0.5%.
	EXPECT_EQ(badge.GetDescript(), "암살자의 공격 속도 [00FF00]2.0%[-] 증가(최대 20.5%)");
	EXPECT_EQ(badge.GetFullDescript(true),
	          badge.GetDescript() + ", 모든 전투 적용\r\n- 레벨업 시: [00FF00]공격 속도 +0.5% 증가[-]");
	EXPECT_EQ(badge.GetFullNameWithLevel(false), "호랑이 뱃지(4 Lv)");
	EXPECT_EQ(badge.GetFullNameWithJob(), "호랑이 뱃지(암살자 전용) 3 성");
	const UserArtifactInfo& ofAnyJob = Owned(GoldenPickaxe, B, eUnitJob::Max);
	EXPECT_EQ(ofAnyJob.GetFullNameWithJob(), ofAnyJob.GetName() + " 1 성");
	// 40 is the last level of this badge, so the text replaces the number.
	EXPECT_EQ(Owned(TigerBadge, S, eUnitJob::Assassin, 40).GetLevelString(), "MAX");
	EXPECT_EQ(Owned(CelestialBracelet, B, eUnitJob::Bard).GetDescript(),
	          "바드의 주문력 [00FF00]0.5%[-] 증가(최대 20.5%)");
	EXPECT_EQ(Owned(EmeraldSpiritAmulet, B, eUnitJob::Bard).GetDescript(),
	          "직업별 마법 방어력 [00FF00]1.0%[-] 증가(최대 20.5%)");
	EXPECT_EQ(Owned(PhoenixFeather, B).GetDescript(),
	          "풍요의 숲에서 환생 시 환생 포인트 +[00FF00]1.0%[-] 증가(최대 10.5%)");
	EXPECT_EQ(At(6).GetFullDescript(true),
	          "환생 시 낚시 바늘 손질 퀘스트 100 레벨로 설정\r\n- 레벨업 시: [00FF00]+50 레벨 증가[-]");
	for (int32_t level = 1; level < 100; level++) {
		SetLevel(At(6), level);
		// Rounding up would turn a tiny float error above the exact value into one level too many.
		// Level 100 is left out because its value jumps.
		EXPECT_EQ(std::ceil(At(6).GetValue() * 100), 50 + 50 * level) << "no rounding adds a level";
	}
	EXPECT_EQ(At(0).GetTooltip(), "고대 문서\r\n스테이지 클리어 시 체력 [00FF00]10.0%[-] 회복");
	EXPECT_EQ(Util::GetArtifactItemInfo(PhoenixFeather).itemDesc, "풍요의 숲에서 환생 시 환생 포인트 증가");
	EXPECT_EQ(Util::GetArtifactMapSpotName(7, 5), "고대의 틈");
	// Joined into one text, so a single comparison shows that spots outside the map and an ability
	// without an artifact item all give empty names.
	EXPECT_EQ(Util::GetArtifactMapSpotName(3, 6) + Util::GetArtifactMapSpotName(8, 1) +
	              Util::GetArtifactMapSpotName(0, 1) + Util::GetArtifactItemInfo(StageJump).itemName,
	          "");
}

TEST_F(Artifacts, EveryOneHasItsTextsAndItsPicture) {
	Art art;
	art.Load(Folders::Assets() / "art");
	for (const char* language : {"ko", "en"}) {
		Locale::SetLanguage(language);
		for (const UserArtifactInfo& artifact : artifacts.artifactList) {
			const std::string text =
			    artifact.GetTooltip() + artifact.GetFullDescript(true) + artifact.GetFullNameWithJob();
			EXPECT_FALSE(artifact.GetName().empty());
			// A brace left over means a placeholder that was not filled in, and a double percent
			// sign one that went through formatting wrongly.
			EXPECT_EQ(text.find('{'), text.npos) << text;
			EXPECT_EQ(text.find("%%"), text.npos) << text;
			EXPECT_EQ(text.find("% %"), text.npos) << text;
			// The picture itself is not needed. Names that art does not know are gathered there
			// and compared at the end, so a failure lists them all at once.
			art.Picture(std::string(artifact.row->atlas), std::string(artifact.row->icon));
		}
	}
	EXPECT_EQ(art.Unknown(), std::vector<std::string>());
}

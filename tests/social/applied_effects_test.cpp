/*
 * Tests the texts that explain which effects raise a player's gold and rebirth rewards. They are
 * compared with the bonuses that the game flow really adds up, for the player himself and for
 * another player made from his bundle.
 */
#include "social/applied_effects.h"

#include "data/game_flow.h"
#include "foundation/locale.h"
#include "heroes/stat_texts.h"
#include "rebirth/rebirth_manager.h"
#include "shop/buff_manager.h"
#include "tests/data/test_player.h"

namespace {

struct AppliedEffectsTest : PlayerTest {
	AppliedEffectsTest() {
		// The tests look for the English titles "Gold" and "Rebirth", so the language must be set
		// first.
		Locale::SetLanguage("en");
		GameFlow::Current().LetAllJoin();
	}

	// What the stages bring more, or a rebirth, and the sources line by line.
	static std::string Tell(UserData& of, std::string_view title) {
		// Takes the first entry whose title begins with the text. An empty result means that there
		// is no such effect.
		for (const EffectValueInfo& info : Util::GetAppliedEffects(of))
			if (info.title.starts_with(title))
				return info.GetDetails();
		return {};
	}
	std::string Gold() { return Tell(player, "Gold"); }
};

} // namespace

TEST_F(AppliedEffectsTest, TheTenBestFindMoreGold) {
	int32_t& place = player.userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)];
	const struct {
		int32_t place;
		const char* more;
	} places[] = {{0, ""}, {1, "+30.0%"}, {2, "+25.0%"}, {10, "+10.0%"}, {11, ""}};
	for (const auto& one : places) {
		place = one.place;
		float rate = 0;
		GameFlow::Current().stageGold.ForEach([&](const auto& bonus) { rate += bonus(); });
		EXPECT_EQ(rate > 0, *one.more != 0) << one.place;
		// An empty text is found in any string, so for places without a bonus the line below does
		// the real test.
		EXPECT_NE(Gold().find(one.more), std::string::npos) << one.place;
		EXPECT_EQ(Gold().empty(), *one.more == 0) << one.place;
	}
}

TEST_F(AppliedEffectsTest, TheBoostDoublesWhatAllOthersAddUpTo) {
	player.userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 1;
	player.Get<BuffManager>().AddBuff(eBuffMenuType::StageGold2x, 600);
	// The boost multiplies the sum of the others: (1 + 0.3) * 2 = 2.6, which is 160% more.
	EXPECT_NE(Gold().find("+160%"), std::string::npos) << Gold();
}

TEST_F(AppliedEffectsTest, OfOthersOnlyTheirRecordIsKnown) {
	player.userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 1;
	player.userSaveData.currentStageMode = eStageMode::Heaven;
	UserData other(player.ToBundle(1));
	// The first place in the ranking does not travel in the bundle, so no gold bonus may be told.
	// The rebirth bonus must come out the same for both.
	EXPECT_EQ(Tell(other, "Gold"), "");
	EXPECT_EQ(Tell(other, "Rebirth"), Tell(player, "Rebirth"));
	EXPECT_NE(Tell(other, "Rebirth").find("+600%"), std::string::npos);
}

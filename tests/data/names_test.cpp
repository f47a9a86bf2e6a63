/*
 * Checks the functions that turn enum values and plain numbers into what a player sees: names,
 * icons, frames, colours, amounts with units and places in a ranking. One test walks whole enums
 * and looks every icon up in the real art, and the others compare chosen values with the exact
 * text. Values outside the tables matter as much as those inside, since a getter must answer them
 * with an empty text or a fallback. Texts are Korean until a test switches the language, so the
 * order of the checks counts there.
 */
#include "data/asset_names.h"
#include "data/job_names.h"
#include "data/place_names.h"
#include "data/qualities.h"
#include "data/ranks.h"
#include "data/stages.h"
#include "engine/art.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "foundation/bi.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/time.h"

#include <gtest/gtest.h>

using namespace Util;

namespace {

// The tables of names, with the values beside their ends that no table lists.
struct Names : testing::Test {
	// Casts each number from -1 to 29 to the enum, so it meets the value before the first and
	// those after the last. An enum that grows past 30 values needs a higher end here, or its last
	// ones go unchecked.
	template<class Enum, class Use>
	void Each(Use use) {
		for (int32_t value = -1; value < 30; value++)
			use(Enum(value));
	}

	Game game;
};

TEST_F(Names, EveryIconHasItsPicture) {
	Art art;
	art.Load(Folders::Assets() / "art");
	// An empty name means that the value has no picture and is skipped. Any other name is looked
	// up, and art remembers those it can't find until the end of the test.
	const auto look = [&](const std::string& atlas, const std::string& name) {
		if (!name.empty())
			art.Picture(atlas, name);
	};
	Each<eAssetType>([&](eAssetType asset) {
		look(GetAssetAtlas(asset), GetAssetSprite(asset));
		look(GetAssetAtlas(asset, true), GetAssetSprite(asset, true));
	});
	Each<eUnitJob>([&](eUnitJob job) {
		look("uiIcon", GetJobIcon(job));
		look("uiIcon", GetWeaponIcon(job));
		look("uiIcon", GetAbilityWeaponIcon(job));
	});
	Each<eItemQuality>([&](eItemQuality quality) { look("newUI", GetItemQualityFrame(quality)); });
	Each<eVillageItemQuality>([&](eVillageItemQuality quality) { look("newUI", GetItemQualityFrame(quality)); });
	Each<eCardQuality>([&](eCardQuality quality) {
		look("newUI", GetItemQualityFrame(quality));
		look("newUI", GetCountQualityFrame(quality));
	});
	Each<eMineType>([&](eMineType mine) { look("newUI", GetMineBG(mine)); });
	Each<eDungeonType>([&](eDungeonType dungeon) { look("uiIcon", GetDungeonIcon(dungeon)); });
	// Grades have a loop of their own, from 0 to 9, so no value below the first is tried here.
	for (int32_t grade = 0; grade < 10; grade++)
		look("uiIcon", GetRankIcon(eRankGrade(grade)));
	// Comparing with an empty list, rather than asking whether it is empty, makes a failure print
	// the missing names.
	EXPECT_EQ(art.Unknown(), std::vector<std::string>());
}

TEST_F(Names, ReadAsPlayersKnowThem) {
	// Each pair holds a result and the text expected for it. Where several results must all be
	// empty they are joined and compared with one empty text. The star prefabs are joined too: -3
	// and 5 both give the first, 6 the second, and 99 stops at the seventh.
	const std::pair<std::string, std::string> cases[] = {
	    {GetJobName(eUnitJob::Paladin), "성기사"},
	    {GetJobName(eUnitJob::Max), ""},
	    {GetJobIcon(eUnitJob::Max), "Random"},
	    {GetWeaponIcon(eUnitJob::Gunner), "class_Bow"},
	    {GetClassInfo(eUnitJob::Bard), "직업: 바드\r\n주무기: 하프\r\n방어구: 가죽 계열 방어구"},
	    {GetClassInfo(eUnitJob(-1)), "직업: \r\n주무기: \r\n방어구: "},
	    {GetMineBG(eMineType::Mine7), "newmine6"},
	    {GetDungeonName(eDungeonType::GuildRaid), "길드 레이드 던전"},
	    {GetGuildBattleName(eGuildBattleType(3)), ""},
	    {GetMainServerName(30), GetMainServerName(19)},
	    {GetMainServerName(0) + GetMainServerName(31) + GetMainServerName(-1), ""},
	    {GetRankName(eRankGrade::Challenger), "챌린저"},
	    {GetPvPName(ePvPType::TotalServerPvP) + GetPvPName(ePvPType::TopPlayerPvP), ""},
	    {GetPvPName(ePvPType::WorldStage), "월드 스테이지"},

	    {GetItemQualityFrame(eItemQuality::Max), "quality_c"},
	    {GetItemQualityFrame(eCardQuality::E), "quality_s"},
	    {GetItemQualityFrame(eCardQuality(9)), "quality_s"},
	    {GetItemQualityFrame(eCardQuality(-1)), "quality_c"},
	    {GetItemQualityFrame(eVillageItemQuality(9)), "bg11"},
	    {GetCountQualityFrame(eCardQuality(7)), "itemNR_c"},
	    {GetItemQualityColorCode(eItemQuality::A), "[FFDB00]"},
	    {GetItemQualityColorCode(eCardQuality::A), "[0054FF]"},
	    {GetItemQualityBBCode(eItemQuality::S, "+3"), "[BD00FF]S 등급+3[-]"},
	    {GetItemQualityBBCode(GetItemQualityByNo(20), ""), "[FFFFFF]5 등급[-]"},
	    {GetItemQualityName(eCardQuality::G), "신화"},
	    {GetStarPrefab(-3) + GetStarPrefab(5) + GetStarPrefab(6) + GetStarPrefab(99),
	     "StarItem1StarItem1StarItem2StarItem7"},
	};
	for (const auto& [text, expected] : cases)
		EXPECT_EQ(text, expected);

	// Number 0 has grade 5 to itself. From 1 on the grades fall from 4 to 1 and start again, so 4
	// gives 1 and 5 gives 4.
	const int32_t grades[] = {GetItemGradeByNo(0), GetItemGradeByNo(1), GetItemGradeByNo(4), GetItemGradeByNo(5)};
	EXPECT_EQ(std::vector(std::begin(grades), std::end(grades)), (std::vector{5, 4, 1, 4}));
	// Stars run from 1 to 5 and start again: 6 is the first of a new row, 35 the last of one.
	EXPECT_EQ(GetStarCount(35), 5);
	EXPECT_EQ(GetStarCount(6), 1);
}

TEST_F(Names, AssetsReadWithTheirUnits) {
	// The long text adds a name or a unit only where the short one lacks it, so tickets read the
	// same in both. Speed and shields are held in seconds and shown in whole minutes, rounded
	// down: 3600 gives 60 and 59 gives 0.
	const struct {
		int64_t amount;
		eAssetType asset;
		const char* text;
		const char* longText;
	} cases[] = {
	    {1500, eAssetType::Jewel, "1,500", "보석 1,500개"},
	    {25000, eAssetType::Gold, "2.5만", "2.5만 골드"},
	    {25000, eAssetType::Silver, "2.5만", "2.5만 실버"},
	    {1500, eAssetType::RebirthPoint, "1,500점", "1,500점"},
	    {1500, eAssetType::DungeonTicket, "1,500개", "1,500개"},
	    {3600, eAssetType::Speed, "60분", "60분"},
	    {59, eAssetType::IslandShield, "0분", "0분"},
	};
	for (const auto& [amount, asset, text, longText] : cases) {
		EXPECT_EQ(GetAssetAmountString(amount, asset), text);
		EXPECT_EQ(GetAssetAmountStringEx(amount, asset), longText);
	}

	game.clock.MoveByHand(1'800'000'000);
	// The reset comes at midnight, so at 21:30 the text must promise 2 hours and 30 minutes.
	ServerClock::Current().Set(Util::DateTimeParse("2030-01-01 21:30:00"));
	EXPECT_TRUE(
	    GetAssetDescString(eAssetType::AdSkipTicket).ends_with("(최대 누적: 5개, 리셋까지 남은 시간: 2시 30분)"));
	EXPECT_TRUE(GetAssetDescString(eAssetType::RebirthPoint).starts_with("1 스테이지"));
	EXPECT_EQ(GetAssetToolTipString(eAssetType::SingleRaidTicket), "[b]개인 레이드 티켓[/b]");
	EXPECT_EQ(GetAssetToolTipString(eAssetType::Speed) + GetAssetString(eAssetType::Package), "");
	EXPECT_EQ(GetAssetAtlas(eAssetType::RebirthPoint, true), "adventureIcon");
	EXPECT_EQ(GetAssetAtlas(eAssetType::IslandTicket), "shopIcon");
}

TEST_F(Names, PlacesEndAsInTheirLanguage) {
	EXPECT_EQ(GetPvPRewardTierString(2), "2~\r\n3위");
	EXPECT_EQ(GetGuildBattleRewardTierString(0) + GetGuildBattleRewardTierString(11), "");
	Locale::SetLanguage("en");
	EXPECT_EQ(GetRankInfoName(2), "nd");
	EXPECT_EQ(GetRankInfoName(21), "th");
	EXPECT_EQ(GetPvPRewardTierString(10), "2001th~");
	EXPECT_EQ(GetGuildBattleRewardTierString(2), "2~\r\n3rd");
	// Brackets follow them.
	for (const EnumNames::Entry& language : NamesOf(eSupportLanguage()).Entries()) {
		// The option holds the language's value plus one, so passing the bare value would pick the
		// wrong language.
		GameOption::SetOptionValue(eOptionType::GameLanguage, language.value + 1);
		// A no-break space looks the same on screen but is a different character, so each kind
		// needs its own search.
		for (const char* blank : {" ", "\u00A0"})
			EXPECT_EQ(GetRankInfoName(2'574).find(blank), std::string::npos) << language.name;
	}
}

TEST_F(Names, DragonsGuardStagesOnly) {
	EXPECT_TRUE(IsDragonBossStage(40));
	EXPECT_TRUE(IsDragonBossStage(0));
	EXPECT_FALSE(IsDragonBossStage(41));
	// Stage 40 has a dragon until the game type changes, so the type is switched after the other
	// checks.
	GameState::Current().gameType = eGameType::Dungeon;
	EXPECT_FALSE(IsDragonBossStage(40));
}

} // namespace

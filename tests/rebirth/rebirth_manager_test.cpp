#include "data/my_player.h"
#include "rebirth/rebirth_manager.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/signals.h"
#include "engine/http.h"
#include "engine/log.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "foundation/seeded_random.h"
#include "foundation/time.h"
#include "guide/quest_data.h"
#include "modes/offline_battle_manager.h"
#include "rebirth/rebirth_upgrades.h"
#include "tests/data/test_link.h"
#include "tests/heroes/test_heroes.h"

using enum eOutcome;
using enum eStageMode;

namespace {

// The course of the game, as the rebirth sees it.
struct TestControl : Object, StageControl {
	// GameFlow holds a plain pointer to this object, so it is cleared before the object is gone.
	~TestControl() override { GameFlow::Current().control = nullptr; }

	void RestartStage(bool) override { calls += "restart "; }
	void StopStartCoroutine() override {}
	void StopStage() override { calls += "stop "; }
	// Unlike the empty overrides this one changes the save data, since the region of the next run
	// is read from there.
	void SetCurrentStageMode(eStageMode region, bool) override {
		MyPlayer().userSaveData.currentStageMode = region;
		calls += "region ";
	}
	Task<> LoadBG() override {
		// Noted before the wait, so "load" appears in `calls` even when the loading fails two
		// seconds later.
		calls += "load ";
		co_await Seconds(2);
		if (fails)
			throw std::runtime_error("no picture");
	}
	void LoadBG(eGameType, int32_t, std::function<void(bool)>) override {}
	void SetBg(eBGMode, int32_t) override {}
	void ActiveRandomEnv() override {}
	void SetPause(bool) override {}
	void ForceSave() override {}
	void Quit() override {}

	std::string calls;
	bool fails = false;
};

struct RebirthTest : HeroTest {
	RebirthTest() {
		GameFlow::Current().control = &control;
		// Comes before the next step, because GetBonusStage reads the clock.
		SetTime("2026-12-17 14:30:00");
		// Where the bonus is not.
		Stand(RebirthManager::GetBonusStage() == Forest ? Desert : Forest, 100);
	}

	// Sets the stage of the current run and the lasting record alike. A rebirth clears the first
	// and keeps the second, so a test can tell them apart afterwards.
	void Stand(eStageMode region, int32_t stage) {
		player.userSaveData.currentStageMode = region;
		player.userSaveData.ms[size_t(region)] = player.userSaveData.rs[size_t(region)] = stage;
	}

	TestControl control;
	RebirthManager& rebirth = player.Get<RebirthManager>();
};

} // namespace

TEST_F(RebirthTest, PointsFollowStageAndRegion) {
	SetTime("2026-12-17 14:30:00");
	const eStageMode bonus = RebirthManager::GetBonusStage();
	// The fixed numbers hold only without the region bonus, so they are skipped should the bonus
	// fall on Forest at this hour.
	if (bonus != Forest) {
		Stand(Forest, 100);
		EXPECT_EQ(rebirth.GetRebirthAmount(), 1317);
		EXPECT_EQ(rebirth.GetRebirthAmount(100, 1.2f), 1580);
		// The multiplier is applied before rounding: 1197 points times 1.1 with the blessing make
		// 1316.7, shown as 1317, and doubled 2633.4, hence 2633 and not 2634.
		EXPECT_EQ(rebirth.GetRebirthAmount(100, 2), 2633);
		EXPECT_EQ(rebirth.GetRebirthAmount(0, 2), 0);
	}
	Stand(bonus, 100);
	const RebirthFactors factors = rebirth.GetFactors();
	EXPECT_EQ(factors.bonus, 0.5f);
	EXPECT_EQ(factors.blessing, 0.1f);
	EXPECT_EQ(rebirth.GetRebirthAmount(100, 1), Util::ToLong(factors.Sum() * 1197));
}

TEST_F(RebirthTest, EndsTheRunAndBeginsTheNext) {
	const eStageMode region = player.userSaveData.currentStageMode;
	Stand(region, 250);
	const int64_t points = rebirth.GetRebirthAmount();
	Asset(eAssetType::Silver) = 12345;
	Asset(eAssetType::Gold) = 77;
	Asset(eAssetType::RebirthPoint) = 1000;
	Hero(eUnitID::NewTanker1).silverLevel = 50;
	Hero(eUnitID::NewTanker1).reinforceLevel = 7;
	Hero(eUnitID::NewArcher1).SetPurchased(true);
	Hero(eUnitID::NewArcher1).silverLevel = 60;
	// A place on the island keeps this hero's silver level, while the tanker, who has none, falls
	// back to 1.
	Hero(eUnitID::NewArcher1).position[size_t(eFormation::Island)] = eUnitPosition::A;
	QuestData& quests = player.Get<QuestData>();
	quests.questList[0].level = 30;
	quests.questList[1].isOpen = true;
	std::vector<int64_t> results;
	rebirth.finished.Connect(&player, [&](const RebirthResult& result) {
		EXPECT_EQ(result.stage, 250);
		EXPECT_EQ(result.region, region);
		results.push_back(result.points);
	});
	int32_t counted = 0;
	// Any other quest adds 100, so a total of 1 proves a single count for Rebirth and nothing
	// else.
	PlayerSignals::Current().questCounted.Connect(
	    &player, [&](eQuestID quest, int32_t count) { counted += quest == eQuestID::Rebirth ? count : 100; });

	ASSERT_EQ(rebirth.DoRebirth(eRebirthPayment::Free, Forest), Done);
	// Only the stop and the change of region happen inside the call. Loading and restarting come
	// later, yet the data below is already reset.
	EXPECT_EQ(control.calls, "stop region ");
	EXPECT_EQ(Asset(eAssetType::Silver), 0);
	EXPECT_EQ(Asset(eAssetType::Gold), 77);
	EXPECT_EQ(Asset(eAssetType::RebirthPoint), 1000 + points);
	EXPECT_EQ(player.GetCurrentMaxStage(region), 0);
	EXPECT_EQ(player.GetRealMaxStage(region), 250);
	EXPECT_EQ(Hero(eUnitID::NewTanker1).silverLevel, 1);
	EXPECT_EQ(Hero(eUnitID::NewTanker1).reinforceLevel, 7);
	EXPECT_EQ(Hero(eUnitID::NewArcher1).silverLevel, 60) << "it works on the island";
	EXPECT_EQ(quests.questList[0].level, 1);
	EXPECT_FALSE(quests.questList[1].isOpen);
	EXPECT_EQ(counted, 1);

	EXPECT_EQ(rebirth.DoRebirth(eRebirthPayment::Free, Forest), NotNow) << "one is running";
	game.Run(2.5f);
	// The land needs two seconds, and after 2.5 the run is still not over: `finished` comes only
	// with the last part, within the next second.
	EXPECT_TRUE(results.empty());
	game.Run(1);
	EXPECT_EQ(control.calls, "stop region load restart ");
	EXPECT_EQ(results, std::vector<int64_t>{points});
	EXPECT_FALSE(rebirth.IsRunning());
}

TEST_F(RebirthTest, TakesTheSilverOfAbsencesToo) {
	OfflineRewardInfo waiting;
	// The fourth amount is the silver. The rebirth must set it to 0 and leave the other three as
	// they are.
	waiting.assets = {1, 2, 3, 4};
	ServerPrefabData::SetString("OfflineRewardInfo", Util::Serialize(waiting), false);
	OfflineBattleManager& absences = player.Get<OfflineBattleManager>();
	// Init reads the stored text, so the text has to be set before.
	absences.Init();
	EXPECT_EQ(absences.GetOfflineRewardInfo().assets, waiting.assets);
	rebirth.DoRebirth(eRebirthPayment::Free, Forest);
	EXPECT_EQ(absences.GetOfflineRewardInfo().assets, (std::array<int64_t, 4>{1, 2, 3, 0}));
}

TEST_F(RebirthTest, GoesOnWithoutThePicture) {
	Log::SetPrinting(false);
	// The loading throws after its two seconds, and the stage must be restarted all the same.
	control.fails = true;
	EXPECT_EQ(rebirth.DoRebirth(eRebirthPayment::Free, Forest), Done);
	game.Run(4);
	EXPECT_EQ(control.calls, "stop region load restart ");
	Log::SetPrinting(true);
}

TEST_F(RebirthTest, NothingIsResetWhenItIsRefused) {
	// Runs a rebirth that is expected to fail. The silver of 5 would become 0 on any reset, and
	// `calls` stays empty over all cases, so neither data nor stage may have been touched.
	const auto refused = [&](eRebirthPayment payment, eStageMode region) {
		Asset(eAssetType::Silver) = 5;
		const Outcome outcome = rebirth.DoRebirth(payment, region);
		EXPECT_EQ(Asset(eAssetType::Silver), 5);
		EXPECT_EQ(control.calls, "");
		return outcome;
	};
	// Desert opens with stage 100 in Forest, so 99 is one short.
	Stand(Forest, 99);
	EXPECT_EQ(refused(eRebirthPayment::Free, Desert), StageLocked);
	Stand(Forest, 100);
	// The price is 11 jewels, as the test for jewels and adverts shows, so 10 do not suffice.
	Asset(eAssetType::Jewel) = 10;
	EXPECT_EQ(refused(eRebirthPayment::Jewel, Forest), NotEnoughAsset);
	EXPECT_EQ(Asset(eAssetType::Jewel), 10);
	Http::SetNetworkReachable(false);
	// The jewels are still too few here, yet the answer is NoNetwork: the connection is checked
	// before the price.
	EXPECT_EQ(refused(eRebirthPayment::Jewel, Forest), NoNetwork);
	Http::SetNetworkReachable(true);
	GuideState::Current().completedAllMission = false;
	GuideState::Current().currentMissionInAll = eMissionID::StageClear2;
	EXPECT_EQ(refused(eRebirthPayment::Free, Forest), MissionsFirst);
	GuideState::Current().currentMissionInAll = eMissionID::None;
	GameState::Current().gameType = eGameType::Dungeon;
	EXPECT_EQ(refused(eRebirthPayment::Free, Forest), NotNow);
}

TEST_F(RebirthTest, JewelsAndAdvertsBringMore) {
	TestLink link;
	Asset(eAssetType::Jewel) = 11;
	Stand(Forest, 100);
	// Worked out while standing in Forest, since the first rebirth moves on to Desert and the
	// amount depends on the region.
	const int64_t doubled = rebirth.GetRebirthAmount(100, 2), advert = rebirth.GetRebirthAmount(30, 1.2f);
	EXPECT_EQ(rebirth.DoRebirth(eRebirthPayment::Jewel, Desert), Done);
	EXPECT_EQ(Asset(eAssetType::Jewel), 0);
	EXPECT_EQ(Asset(eAssetType::RebirthPoint), doubled);
	game.Run(4);
	ASSERT_EQ(link.waiting.size(), 1u);
	EXPECT_EQ(link.waiting[0].api, eServerAPIType::SendEventInfo);
	EXPECT_NE(link.waiting[0].data.find(R"("4":3,"5":100,"6":0,"7":0,"8":0,"9":"","10":0,)"), std::string::npos)
	    << link.waiting[0].data;

	Stand(Forest, 30);
	rebirth.DoRebirth(eRebirthPayment::AD, Forest);
	EXPECT_EQ(Asset(eAssetType::RebirthPoint), doubled + advert);
	// The advert is reported at once, and the event of the run follows after loading, which makes
	// three waiting requests in the end.
	EXPECT_EQ(link.waiting.at(1).data, R"({"1":75})");
	game.Run(4);
	ASSERT_EQ(link.waiting.size(), 3u);

	// A run without a stage brings nothing, and nobody hears of it.
	rebirth.DoRebirth(eRebirthPayment::Free, Forest);
	EXPECT_EQ(Asset(eAssetType::RebirthPoint), doubled + advert);
	game.Run(4);
	EXPECT_EQ(link.waiting.size(), 3u);
}

// The game ends right after the press, or in the second in which the land is loaded.
TEST(KilledRebirth, IsThereAsAWholeOrNotAtAll) {
	// Optional, so that the game can be torn down and built anew inside one test while the link
	// stays.
	std::optional<Game> game(std::in_place);
	TestLink link;
	// Starts a new game that knows only what was stored. References into the former game's player
	// are dead after this call.
	const auto start = [&]() -> UserData& {
		game.reset();
		game.emplace();
		link.Connect();
		DataManager::Instance().Init();
		link.AnswerAll();
		GameState::Current().inited = GameState::Current().allInited = true;
		// A short delay, so that a save falls into the two seconds that `save` lets pass.
		LinkState::Current().saveTimeDelay = 1;
		return MyPlayer();
	};
	const auto save = [&] {
		// Four steps of half a second, with the answers given after each, since a save is complete
		// only when its request has been answered.
		for (int i = 0; i < 4; i++) {
			game->Step(0.5f);
			link.AnswerAll();
		}
	};
	for (const bool saved : {false, true}) {
		UserData& player = start();
		player.userSaveData.ms[0] = player.userSaveData.rs[0] = 100;
		player.userSaveData.asset[size_t(eAssetType::Silver)] = 500;
		DataManager::Instance().RealForceSaveData();
		save();
		std::optional<TestControl> control(std::in_place);
		GameFlow::Current().control = &*control;
		ASSERT_EQ(player.Get<RebirthManager>().DoRebirth(eRebirthPayment::Free, Forest), Done);
		if (saved)
			save();
		// Its destructor takes the pointer out of GameFlow, so the next game does not start with a
		// control that is gone.
		control.reset();

		const UserData& later = start();
		// Unsaved, the old run is back with stage 100, 500 silver and no points; saved, stage and
		// silver are 0 and the points are there. A mixture would mean that the rebirth was stored
		// in pieces.
		EXPECT_EQ(later.GetCurrentMaxStage(Forest), saved ? 0 : 100);
		EXPECT_EQ(later.GetAssetAmount(eAssetType::Silver), saved ? 0 : 500);
		EXPECT_EQ(later.GetAssetAmount(eAssetType::RebirthPoint) > 0, saved);
		EXPECT_EQ(later.GetRealMaxStage(Forest), 100);
	}
}

// -- the bonus region

TEST_F(RebirthTest, TheBonusRegionChangesEveryTwoHours) {
	SetTime("2026-12-17 13:59:59");
	EXPECT_EQ(RebirthManager::GetRemainSec(), 1);
	// 7199 of 7200 seconds have passed, about 0.9999, hence the tolerance.
	EXPECT_NEAR(RebirthManager::GetRemainTimeProgress(), 1, 0.001f);
	SetTime("2026-12-17 14:00:00");
	EXPECT_EQ(RebirthManager::GetRemainSec(), 7200);
	EXPECT_EQ(RebirthManager::GetRemainTimeProgress(), 0);
	// The seed is the date with the hour in which the two hours began, written as one number. At
	// 15:59:59 it is therefore still the one of 14 o'clock.
	EXPECT_EQ(int32_t(RebirthManager::GetBonusStage()), Util::GetRandom(2026121714, 0, 6));
	SetTime("2026-12-17 15:59:59");
	EXPECT_EQ(int32_t(RebirthManager::GetBonusStage()), Util::GetRandom(2026121714, 0, 6));
	SetTime("2026-01-05 08:10:00");
	// Month, day and hour enter the seed without leading zeros: 2026, 1, 5 and 8 give 2026158.
	EXPECT_EQ(int32_t(RebirthManager::GetBonusStage()), Util::GetRandom(2026158, 0, 6));
}

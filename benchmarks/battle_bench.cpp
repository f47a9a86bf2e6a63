/*
 * Fights two minutes of battles at 60 frames a second and reports their speed and waste. Fight()
 * dresses a player, creates the teams anew whenever a battle ends, and measures each frame.
 * Wrapped functions note in the shared `watch` which totals are summed up and how many damage
 * records are described. Signals and a comparison of the scene before and after a frame sort out
 * the quiet frames, in which allocations are counted.
 */
#include "allocations.h"
#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet.h"
#include "battle/bullet_manager.h"
#include "battle/damage_info.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "heroes/simulated_gear.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

// The linker leads these calls here first, so that the game needs no counters of its own.
int64_t SumUpLong(const UserCharacterInfo*,
                  eStatType) asm("__real__ZNK17UserCharacterInfo21GetTotalStatLongValueE9eStatType");
float SumUpFloat(const UserCharacterInfo*,
                 eStatType) asm("__real__ZNK17UserCharacterInfo29GetTotalStatFloatValuePercentE9eStatType");
void Describe(DamageInfo*) asm("__real__ZN10DamageInfo11SetInitInfoEv");
int64_t WatchLong(const UserCharacterInfo*,
                  eStatType) asm("__wrap__ZNK17UserCharacterInfo21GetTotalStatLongValueE9eStatType");
float WatchFloat(const UserCharacterInfo*,
                 eStatType) asm("__wrap__ZNK17UserCharacterInfo29GetTotalStatFloatValuePercentE9eStatType");
void WatchDescribe(DamageInfo*) asm("__wrap__ZN10DamageInfo11SetInitInfoEv");

namespace {

// What the fight asks for in one frame.
struct Watch {
	bool running = false; // other benchmarks pay nothing for it
	std::vector<std::pair<const UserCharacterInfo*, eStatType>> totals;
	int64_t records = 0; // with portraits, texts and copied effects, for the logs

	// Sorting brings equal pairs together, so the longest run is the answer: the totals (a, x),
	// (b, x), (a, x) become two of a and one of b, which gives 2. The list is emptied for the next
	// frame but keeps its memory.
	int64_t GetMostRepeated() {
		std::ranges::sort(totals);
		int64_t most = 0, count = 0;
		for (size_t i = 0; i < totals.size(); i++) {
			count = i > 0 && totals[i] == totals[i - 1] ? count + 1 : 1;
			most = std::max(most, count);
		}
		totals.clear();
		return most;
	}
} watch;

} // namespace

// Both kinds of totals go into one list, so a long and a float total of the same stat and hero
// count as a repetition.
int64_t WatchLong(const UserCharacterInfo* hero, eStatType stat) {
	if (watch.running)
		watch.totals.emplace_back(hero, stat);
	return SumUpLong(hero, stat);
}

float WatchFloat(const UserCharacterInfo* hero, eStatType stat) {
	if (watch.running)
		watch.totals.emplace_back(hero, stat);
	return SumUpFloat(hero, stat);
}

// Counts even while `running` is false; Fight() starts from zero because it replaces the whole
// watch.
void WatchDescribe(DamageInfo* record) {
	watch.records++;
	Describe(record);
}

namespace {

// A dressed player with all heroes, of whom the best stand in the team.
void MakePlayer() {
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	auto place = int32_t(eUnitPosition::A);
	for (UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList) {
		hero.position = {};
		if (hero.quality == eCardQuality::L && place <= int32_t(eUnitPosition::I))
			hero.position.fill(eUnitPosition(place++));
		hero.SetPurchased(true);
		hero.grade = 14;
		hero.silverLevel = 420;
		hero.reinforceLevel = 90;
		for (const std::unique_ptr<SkillData>& skill : hero.skillDataList)
			skill->SetSkillLevel(80);
	}
	Util::DressSimulatedPlayer(player, 7, 700);
}

// Two minutes of battles, one after another.
void Fight(benchmark::State& state, eGameType gameType) {
	Game game;
	// The same seed makes the same fights, so that runs can be compared.
	game.random.Seed(7);
	GameState& flow = GameState::Current();
	flow.inited = true;
	flow.gameType = gameType;
	flow.stageMode = eStageMode::Desert;
	flow.stage = 701;
	MakePlayer();
	BattleState& battle = BattleState::Current();
	battle.personalRaidLevel = 30;
	battle.bosses = {eUnitID::StageIceDragon, eUnitID::StageGreenDragon, eUnitID::StageGoldDragon};
	UnitManager& units = UnitManager::Instance();
	const BulletManager& bullets = BulletManager::Instance();

	// Set by whatever may rightly ask for memory in a frame; such a frame is left out of the
	// allocation counters.
	bool busy = false;
	int64_t hits = 0;
	BattleSignals& signals = BattleSignals::Current();
	signals.combatText.Connect(&units, [&](eCombatTextType, eDamageType, Unit&, int64_t) { hits++, busy = true; });
	signals.attackSound.Connect(&units, [&](Unit&, int32_t) { busy = true; });
	signals.sound.Connect(&units, [&](const std::string&) { busy = true; });
	signals.readySkillsChanged.Connect(&units, [&](Unit&) { busy = true; });
	// Whoever appears, dies, begins a blow or a cast. A shot gives its place to the effect of its end.
	std::vector<const void*> present, stillPresent;
	// Collects the addresses of what takes part. If the list differs after the frame, something
	// came, went or was replaced, even if no signal told of it.
	const auto look = [&](std::vector<const void*>& seen) {
		seen.clear();
		for (const Ref<Unit>& unit : units.unitList) {
			busy |= !unit->readyToBattle || unit->unitState == eUnitState::DIE;
			seen.push_back(unit->passiveAttackAction.get());
			seen.push_back(unit->skillQueue.empty() ? nullptr : unit->skillQueue.back().Get());
		}
		for (const auto& bullet : bullets.bulletList) {
			// Its blow is still to come, or the shot itself.
			busy |= bullet->bi->bulletType == eBulletType::DirectFire || bullet->bi->sumTime == 0;
			seen.push_back(bullet->bi.get());
		}
	};

	watch = {};
	watch.running = true;
	// Must follow the reset above, which drops the old memory. With room for 100,000 totals the
	// list need not grow during a frame, which would count as an allocation of the game.
	watch.totals.reserve(100'000);
	constexpr int frames = 120 * 60;
	int64_t quietFrames = 0, allocations = 0, mostInFrame = 0, mostTotals = 0;
	size_t most = 0;
	double spent = 0;
	for (auto _ : state)
		for (int i = 0; i < frames; i++) {
			// New teams are made before the counters are read, so their cost is in neither the
			// time nor the allocations.
			if (i == 0 || battle.finishedBattle) {
				units.CreateTeams();
				battle.finishedBattle = false;
			}
			most = std::max(most, units.unitList.size());
			// Cleared before the first look, since both looks and the signals during the step can
			// set it.
			busy = false;
			look(present);
			const int64_t before = Allocations();
			const auto start = std::chrono::steady_clock::now();
			battle.BattleUpdate();
			game.Step(1.0f / 60);
			spent += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
			// Read before the second look, whose list may grow and would otherwise be counted.
			const int64_t asked = Allocations() - before;
			mostTotals = std::max(mostTotals, watch.GetMostRepeated());
			// The first fights fill the pools.
			look(stillPresent);
			// Leaves out the first 1,800 of 7,200 frames, which are 30 seconds. Speed and repeated
			// totals are still taken from all frames.
			if (i < frames / 4 || busy || present != stillPresent)
				continue;
			quietFrames++;
			allocations += asked;
			mostInFrame = std::max(mostInFrame, asked);
		}
	watch.running = false;
	state.counters["units"] = double(most);
	// 7,200 frames are 120 seconds of the game; if they took 2 seconds, this gives 60.
	state.counters["game/real"] = frames / 60 / spent;
	state.counters["quiet_frames"] = double(quietFrames);
	// At least 1 as the divisor, so that a run without quiet frames gives 0.
	state.counters["allocations"] = double(allocations) / double(std::max<int64_t>(quietFrames, 1));
	state.counters["most"] = double(mostInFrame);
	state.counters["log/hit"] = double(watch.records) / double(std::max<int64_t>(hits, 1));
	state.counters["totals"] = double(mostTotals);
}

BENCHMARK_CAPTURE(Fight, Stage, eGameType::Stage)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Fight, PersonalRaid, eGameType::PersonalRaid)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace

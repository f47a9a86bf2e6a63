// What the player of --headless does in dungeons, and against bosses and dragons.

#include "battle/battle_kinds.h"
#include "battle/battle_state.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "items/user_artifact_map_data.h"
#include "modes/artifact_explorations.h"
#include "modes/boss_levels.h"
#include "modes/dungeon_data.h"
#include "modes/dungeon_fights.h"
#include "modes/gold_hunt.h"

#include <map>

namespace {

// Fights won and lost, by mode.
class FightCounter : public Object {
public:
	~FightCounter() override { Leave(); }

	// Has to be called once before anything is counted; FightCounts does so when it is played.
	void Listen() { BattleState::Current().finished.Connect(this, &FightCounter::Count); }
	std::string Tell() const {
		std::string text;
		// Index 1 is written before index 0, so a mode with results {2, 5} reads 5:2.
		for (const auto& [mode, results] : counts)
			text += Format("{0}{1} {2}:{3}", text.empty() ? "" : ", ", EnumName(mode), results[1], results[0]);
		return text;
	}

private:
	void Count(eBattleResult result) {
		// Battles of the ordinary stages are left out; only the other modes are counted.
		if (!GameState::Current().InStages())
			counts[GameState::Current().gameType][size_t(result)]++;
	}

	// Indexed by the value of eBattleResult, which must be 0 or 1 here. A mode seen for the first
	// time starts with two zeros.
	std::map<eGameType, std::array<int32_t, 2>> counts;
};

class FightCounts : public Habit {
public:
	void Play(UserData&) override { counter.Listen(); }
	std::string Tell(const UserData&) const override { return counter.Tell(); }

private:
	FightCounter counter;
};

// Who loses at a level grows for an hour, and sweeps the one below it meanwhile.
class Patience {
public:
	// True means fight, false means sweep. A new level is fought at once; then 59 calls with the
	// same level return false and the 60th returns true and starts the count again. Any change of
	// level, up or down, also leads straight to a fight.
	bool Fights(int32_t level) {
		if (level == triedLevel && ++minutes < 60)
			return false;
		triedLevel = level;
		minutes = 0;
		return true;
	}

private:
	int32_t triedLevel = 0;
	int32_t minutes = 0;
};

// One road leads into all modes, so each has its minute.
class Turn {
public:
	explicit Turn(int32_t place) : minute(place) {}
	// The count goes on even while another mode runs, so the habits keep their distance. In each
	// four calls place 0 comes first, 3 second, 2 third and 1 fourth.
	bool Comes() { return minute++ % 4 == 0 && GameState::Current().InStages(); }

private:
	int32_t minute;
};

// The goblin's gold first, which takes all tickets, then the others in turn.
class DungeonHabit : public Habit {
public:
	void Play(UserData& player) override {
		if (!turn.Comes())
			return;
		DungeonFights& fights = player.Get<DungeonFights>();
		if (GoldHunt::GetWaitSec(eGoldHunt::Dungeon) == 0) {
			if (fights.CanStart(eDungeonType::GoldDungeon))
				fights.Fight(eDungeonType::GoldDungeon);
			// Returns even when the gold dungeon cannot start yet, so that the others do not spend
			// the tickets it needs: with 3 of 4 tickets nothing is fought.
			return;
		}
		const eDungeonType dungeon = dungeons[next];
		if (!fights.CanStart(dungeon))
			return;
		// Moves on only when the dungeon can start, so none is skipped for want of tickets. After
		// Hell comes Swamp again.
		next = (next + 1) % std::size(dungeons);
		const int32_t level = player.Get<DungeonData>().GetDungeon(dungeon).GetMaxClearedLevel();
		// Each dungeon has a Patience of its own; a shared one would see another level at nearly
		// every turn and seldom sweep.
		if (patience[dungeon].Fights(level))
			fights.Fight(dungeon);
		else
			fights.Sweep(dungeon, level - 1);
	}

	std::string Tell(const UserData& player) const override {
		std::string text;
		// Gives a text such as "dungeons at 12/8/5"; the gold dungeon has no level worth telling.
		for (const DungeonInfo* const dungeon : player.Get<DungeonData>().GetDungeonList())
			if (dungeon->id != eDungeonType::GoldDungeon)
				text += Format("{0}{1}", text.empty() ? "dungeons at " : "/", dungeon->GetMaxClearedLevel());
		return text;
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const EnumNames::Entry& type : NamesOf(eDungeonType()).Entries())
			text += Util::Serialize<DungeonInfoClass>(player.Get<DungeonData>().GetDungeon(eDungeonType(type.value))) +
			        '\n';
		return text;
	}

private:
	static constexpr eDungeonType dungeons[] = {eDungeonType::Swamp, eDungeonType::DragonLair, eDungeonType::Hell};

	Turn turn{0};
	size_t next = 0;
	std::map<eDungeonType, Patience> patience;
};

// Levels is the manager of the mode, place the start of its Turn, and neededStage the Forest stage
// below which Play does nothing.
template<class Levels, int32_t place, int32_t neededStage>
class BossHabit : public Habit {
public:
	void Play(UserData& player) override {
		Levels& levels = player.Get<Levels>();
		// The turn is asked first, because the call also moves its count on; behind another
		// condition the places would drift.
		if (!turn.Comes() || player.GetRealMaxStage(eStageMode::Forest) < neededStage || !levels.CanStart())
			return;
		const int32_t level = levels.GetMaxClearLevel();
		if (patience.Fights(level)) {
			levels.SetSelectLevel(level);
			levels.Fight();
		} else if (level > 1) {
			// At level 1 there is nothing below to sweep, so that turn passes unused.
			levels.SetSelectLevel(level - 1);
			levels.Sweep();
		}
	}

	std::string Tell(const UserData& player) const override {
		const Levels& levels = player.Get<Levels>();
		return Format("{0} at {1}", EnumName(levels.rules.mode), levels.GetMaxClearLevel());
	}

private:
	Turn turn{place};
	Patience patience;
};

// Towards the next spot of the map.
class ExplorationHabit : public Habit {
public:
	void Play(UserData& player) override {
		ArtifactExplorations& explorations = player.Get<ArtifactExplorations>();
		UserArtifactMapData& map = player.Get<UserArtifactMapData>();
		if (!turn.Comes())
			return;
		UserArtifactMapInfo* next = nullptr;
		// The last open spot of the list wins, not the first.
		for (UserArtifactMapInfo& spot : map.list)
			if (explorations.IsOpen(spot))
				next = &spot;
		if (!explorations.CanStart(*next))
			return;
		// Folds the spot into one number for Patience: area 1, level 2 and maxLevel 3 give 20 + 6
		// + 3 = 29. A rise of maxLevel changes it and so brings a fight at once.
		const int32_t difficulty = next->area * 20 + next->level * 3 + next->maxLevel;
		if (patience.Fights(difficulty))
			explorations.Fight(next);
		else if (next->maxLevel > 1)
			explorations.Sweep(*next, next->maxLevel - 1);
	}

	std::string Tell(const UserData& player) const override {
		return Format("spots {0}", player.Get<UserArtifactMapData>().GetArtifactMapAreaClearedLevel());
	}

private:
	Turn turn{3};
	Patience patience;
};

const bool counts = Habit::Add<FightCounts>("FightCounts", 79);
const bool dungeons = Habit::Add<DungeonHabit>("Dungeons", 80);
const bool bosses = Habit::Add<BossHabit<WorldBossManager, 1, 100>>("Bosses", 81);
const bool raids = Habit::Add<BossHabit<PersonalRaidManager, 2, 200>>("Raids", 82);
const bool explorations = Habit::Add<ExplorationHabit>("Explorations", 83);

} // namespace

/*
 * Runs a battle between two teams described in a text file and reports who won and how much damage
 * each hero dealt. Start sets the game state, lets TeamReader build both players, stores them in
 * DataManager and then calls Begin, which creates the units from that state. Step drives the
 * battle, Repeat fights it again with the same players, and GetResult turns the damage meter into
 * text.
 */
#include "tools/battle_run.h"

#include "battle/battle_positions.h"
#include "battle/battle_state.h"
#include "battle/battle_timer.h"
#include "battle/dps_manager.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/game_mode.h"
#include "data/my_player.h"
#include "data/stages.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "heroes/simulated_gear.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"

#include <sstream>
#include <stdexcept>

namespace {

// Fills a player who does not exist from the lines of the file.
class TeamReader {
public:
	TeamReader(const std::string& file) : file(file) {
		const std::optional<std::string> text = Files::Read(file);
		if (!text)
			throw std::invalid_argument("the teams cannot be read from " + file);
		std::istringstream stream(*text);
		for (std::string line; std::getline(stream, line);) {
			// Blank lines and comments count too, so the number in an error is the line's number
			// in the file.
			number++;
			std::istringstream words(line);
			std::string first;
			if (words >> first && first[0] != '#')
				ReadLine(first, words);
		}
		if (!ally || !enemy)
			Fail("both sides are needed");
		// A side is finished when the next one begins; the last side has none after it and is
		// finished here.
		Finish();
	}

	std::unique_ptr<UserData> ally;
	std::unique_ptr<UserData> enemy;

private:
	[[noreturn]] void Fail(const std::string& what) const {
		throw std::invalid_argument(file + ":" + std::to_string(number) + ": " + what);
	}

	void ReadLine(const std::string& first, std::istringstream& words) {
		if (first == "ally" || first == "enemy") {
			// Must run before current and gearStage change, because it dresses the previous side
			// with its own gear stage.
			Finish();
			std::unique_ptr<UserData>& side = first == "ally" ? ally : enemy;
			side = std::make_unique<UserData>();
			current = side.get();
			// GetResult later recognises the allied heroes by this name, so it must stay "ally" or
			// "enemy".
			current->userSaveData.nickName = first;
			for (UserCharacterInfo& hero : current->Get<UserCharacterData>().characterList) {
				// Clears the team that a new player starts with, so that just the heroes named in
				// the file take part.
				hero.position = {};
				hero.SetPurchased(false);
			}
			if (!(words >> gearStage))
				Fail("a side needs the stage of its gear");
			return;
		}
		std::string name;
		int32_t silver = 1, reinforce = 0, promotion = 1, skills = 1;
		// The four numbers must all be given; the values above are no defaults for a shorter line.
		if (!current || !(words >> name >> silver >> reinforce >> promotion >> skills))
			Fail("a hero needs a side, a place, a name and four levels");
		const std::optional<eUnitPosition> place = EnumValue<eUnitPosition>(first);
		const std::optional<eUnitID> unitID = EnumValue<eUnitID>(name);
		UserCharacterInfo* const hero = unitID ? current->Get<UserCharacterData>().GetHero(*unitID) : nullptr;
		// None and Max are names in the enum as well, but not places where a hero can stand.
		if (!place || *place == eUnitPosition::None || *place >= eUnitPosition::Max || !hero)
			Fail("there is no such hero or place");
		hero->SetPurchased(true);
		// Puts the hero at this place in every entry of the array, so it doesn't matter which of
		// them a battle reads.
		hero->position.fill(*place);
		hero->silverLevel = silver;
		// The maximum follows from the level: silver 250 gives 250 / 100 + 1 = 3, and reinforce
		// 120 below gives 120 / 50 + 1 = 3.
		hero->silverMaxLevel = silver / 100 + 1;
		hero->reinforceLevel = reinforce;
		hero->reinforceMaxLevel = reinforce / 50 + 1;
		hero->grade = promotion;
		for (const std::unique_ptr<SkillData>& skill : hero->skillDataList)
			skill->SetSkillLevel(skills);
	}

	void Finish() {
		// Does nothing before the first side. It waits for the side's last hero, so the gear is
		// given to the complete team.
		if (current)
			Util::DressSimulatedPlayer(*current, uint64_t(gearStage), gearStage);
	}

	const std::string file;
	int number = 0;
	// Points into ally or enemy, which own the player.
	UserData* current = nullptr;
	int32_t gearStage = 0;
};

std::vector<eUnitID> GetBosses(eGameType gameType) {
	using enum eUnitID;
	switch (GameMode::Of(gameType).opponents) {
	case eOpponents::Dungeon:
		return {DragonBoss};
	case eOpponents::PersonalBoss:
		return {Warriortt, Eldercactosewose, Xxcrab};
	case eOpponents::Raid:
		return {StageIceDragon, StageGreenDragon, StageGoldDragon};
	case eOpponents::Goblin:
		return {Goblin};
	default:
		// Other modes get an empty list, which also removes the bosses of an earlier run.
		return {};
	}
}

bool HasTimeLimit() {
	const GameState& game = GameState::Current();
	// In the stages the limit counts at dragon boss stages alone; elsewhere a limit above 0 is
	// enough.
	return GameMode::Current().timeLimit > 0 && (!game.InStages() || Util::IsDragonBossStage(game.stage));
}

} // namespace

BattleRun::~BattleRun() {
	Leave();
}

BattleRun& BattleRun::Start(const BattleSetup& setup) {
	const eGameType gameType = setup.gameType;
	GameState& game = GameState::Current();
	game.inited = true;
	game.gameType = gameType;
	game.stageMode = setup.region;
	game.stage = setup.stage;
	DataManager& data = DataManager::Instance();
	// Without a path, teams.txt from the assets is read. An unreadable file throws here, before
	// DataManager is touched.
	TeamReader teams(setup.teams.empty() ? (Folders::Assets() / "teams.txt").string() : setup.teams);
	// In a watched mode both sides are other players and the local one stays as he is. Otherwise
	// the allied side takes his place.
	if (GameMode::Of(gameType).watched) {
		data.otherUserData = std::move(teams.ally);
		data.otherUserData2 = std::move(teams.enemy);
	} else {
		data.userData = std::move(teams.ally);
		data.otherUserData = std::move(teams.enemy);
	}
	BattleState& battle = BattleState::Current();
	battle.bosses = GetBosses(gameType);
	battle.trainingPlaces.fill(true);
	// One level for every 20 stages, but at least 1: stage 70 gives 3, and stage 10 gives 0,
	// raised to 1.
	battle.dungeonLevel = battle.explorationLevel = battle.personalBossLevel = battle.personalRaidLevel =
	    std::max(setup.stage / 20, 1);

	BattleRun& run = *Game::Current().Root()->AddChild("BattleRun")->Add<BattleRun>();
	run.Begin();
	return run;
}

void BattleRun::Begin() {
	BattleState& battle = BattleState::Current();
	// Reset here rather than in Start, because Repeat comes through Begin as well.
	battle.finishedBattle = false;
	battle.battleTime = 0;
	battle.finished.Connect(this, &BattleRun::OnFinished);
	UnitManager& units = UnitManager::Instance();
	if (GameMode::Current().homes == eHomes::Guild) {
		units.CreateTeams(MakeGuild(MyPlayer()), MakeGuild(*DataManager::Instance().otherUserData));
	} else {
		units.CreateTeams();
	}
	if (HasTimeLimit())
		BattleTimer::Current().Start();
	DPSManager& meter = DPSManager::Instance();
	// Needs the units created above. Those without characterInfo are no heroes and are left out of
	// the meter.
	for (const Ref<Unit>& unit : units.unitList)
		if (unit->characterInfo)
			meter.AddHero(*unit->characterInfo);
}

void BattleRun::Repeat() {
	winner.clear();
	// The units go before the members, because the teams were made from pointers to them.
	UnitManager::Instance().DestroyAll();
	members.clear();
	Begin();
}

// As many members as there can be. Each brings another hero of the side.
std::vector<UserData*> BattleRun::MakeGuild(UserData& first) {
	const auto bundle = first.ToBundle(1);
	std::vector<UserData*> guild{&first};
	while (guild.size() < BattlePositions::guildPlaces) {
		// The guild holds plain pointers and members owns the players. Each sits in its own
		// allocation, so growing members doesn't move them.
		UserData& member = *members.emplace_back(std::make_unique<UserData>(bundle));
		const std::vector<UserCharacterInfo*> team = member.Get<UserCharacterData>().GetAllocatedCharacterList(-1);
		// Leaves one hero in place, picked by the member's index. With a team of 3, members 1, 2,
		// 3 and 4 keep heroes 1, 2, 0 and 1, while the first player keeps his whole team. An empty
		// team skips the loop, so there is no division by zero.
		for (size_t i = 0; i < team.size(); i++)
			if (i != guild.size() % team.size())
				team[i]->position = {};
		guild.push_back(&member);
	}
	return guild;
}

void BattleRun::Step() {
	BattleState::Current().BattleUpdate();
}

std::string BattleRun::GetResult() const {
	const eGameType gameType = GameState::Current().gameType;
	std::string text = Format("{0}: {1} after {2:F1} s\n", EnumName(gameType),
	                          winner.empty() ? "nobody has won" : winner + " wins", BattleState::Current().battleTime);
	for (const DPSInfo& info : DPSManager::Instance().SetUpdate(DPSManager::GetGameTypeForDPS(gameType))) {
		if (!info.hero)
			continue;
		// Guild members are built from the first player's bundle and carry his nickname, so their
		// heroes count for the right side too.
		const bool ally = info.hero->userData && info.hero->userData->userSaveData.nickName == "ally";
		text += Format("{0} {1} {2}\n", ally ? "ally " : "enemy", EnumName(info.hero->unitID), info.totalDamage);
	}
	return text;
}

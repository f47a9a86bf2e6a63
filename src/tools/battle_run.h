#pragma once

#include "battle/battle_kinds.h"
#include "engine/component.h"
#include "foundation/game_kinds.h"

#include <memory>
#include <string>
#include <vector>

class UserData;

struct BattleSetup {
	eGameType gameType = eGameType::Stage;
	eStageMode region = eStageMode::Forest;
	int32_t stage = 30; // dungeons and bosses have a level to match
	std::string teams;  // a file; empty: assets/teams.txt
};

// One battle without the rest of the game, between the teams of a text file: to look at, and to measure.
class BattleRun : public Component {
public:
	// Throws when the file makes no sense.
	static BattleRun& Start(const BattleSetup& setup);
	~BattleRun() override;

	void Step() override;
	// The winner, the battle's time, and what each hero has done to the others.
	std::string GetResult() const;
	bool IsFinished() const { return !winner.empty(); }
	// The same teams once more.
	void Repeat();

private:
	void Begin();
	void OnFinished(eBattleResult result) { winner = result == eBattleResult::Win ? "ally" : "enemy"; }
	std::vector<UserData*> MakeGuild(UserData& first);

	std::string winner;
	std::vector<std::unique_ptr<UserData>> members; // of the guilds
};

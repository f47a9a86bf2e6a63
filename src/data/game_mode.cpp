/*
 * Holds the rules of the battle modes as one constant table, with a row for each value of
 * eGameType below Max, and looks rows up in it. The number of a type is its index, which a check
 * at compile time keeps true, so a lookup needs no search. What a row does not name keeps its
 * default from GameMode. The running mode is read from GameState at each call; nothing is
 * remembered here.
 */
#include "data/game_mode.h"

#include "foundation/game_state.h"
#include "foundation/locale.h"

#include <iterator>

using enum eGameType;

// The rows hold views of these literals, which live as long as the program. The row of Stage names
// no music and keeps an empty view.
static constexpr std::string_view duelMusic = "Tension-Rising-Loop";
static constexpr std::string_view questMusic = "Underground-Route-_Quest-Action_";
static constexpr std::string_view bossMusic = "Dungeon Warriors (Menu)";

// Whether the own guild fights or two others are watched.
static constexpr GameMode GuildAgainstGuild(eGameType type) {
	// The two guild rows differ only in their type. No time limit is named, so it stays 0, and the
	// opponents stay Heroes.
	return {
	    .type = type,
	    .plate = "Guild Battle",
	    .music = bossMusic,
	    .walks = true,
	    .versus = true,
	    .homes = eHomes::Guild,
	    .opponentHomes = eHomes::Guild,
	    .wideField = true,
	    .damageMeter = eDamageMeter::Guild,
	    .boosts = false,
	    .savesByPeriod = false,
	};
}

// In the order of their types.
static constexpr GameMode modes[] = {
    {
        .type = Stage,
        .title = "스테이지",
        .speed = 0,
        .timeLimit = 180,
        .opponents = eOpponents::Stage,
        .land = eLand::Region,
        .teamResearch = eTeamResearch::Stage,
    },
    {
        .type = PvP,
        .plate = "PvP",
        .music = duelMusic,
        .versus = true,
        .attackGrows = true,
        .homeHeight = 1.3f,
        .land = eLand::Arena,
        .background = 3,
        .damageMeter = eDamageMeter::PvP,
        .savesByPeriod = false,
    },
    {
        .type = Dungeon,
        .title = "던전",
        .plate = "DUNGEON",
        .music = questMusic,
        .timeLimit = 180,
        .opponents = eOpponents::Dungeon,
        .homeHeight = 0.5f,
        .land = eLand::Dungeon,
        .damageMeter = eDamageMeter::Dungeon,
        .teamResearch = eTeamResearch::Dungeon,
    },
    {
        .type = TestMatch,
        .plate = "Test Match",
        .music = duelMusic,
        .versus = true,
        .attackGrows = true,
        .land = eLand::Arena,
        .background = 3,
        .damageMeter = eDamageMeter::PvP,
    },
    {
        .type = Training,
        .plate = "TRAINING",
        .music = duelMusic,
        .speed = 0,
        .opponents = eOpponents::Dummies,
        .land = eLand::Arena,
        .background = 3,
        .damageMeter = eDamageMeter::PvP,
    },
    {
        .type = ArtifactExploration,
        .title = "유물 탐사",
        .plate = "EXPLORATION",
        .music = questMusic,
        .timeLimit = 180,
        .monstersHeal = false,
        .opponents = eOpponents::Exploration,
        .homeHeight = 0.5f,
        .land = eLand::Exploration,
        .damageMeter = eDamageMeter::Dungeon,
    },
    {
        .type = PersonalBoss,
        .plate = "RANDOM BOSS",
        .music = bossMusic,
        .timeLimit = 180,
        .opponents = eOpponents::PersonalBoss,
        .homeHeight = 0.5f,
        .background = GameMode::noBackground,
        .damageMeter = eDamageMeter::Dungeon,
    },
    GuildAgainstGuild(GuildRepBattle),
    {
        .type = PersonalRaid,
        .plate = "PERSONAL RAID",
        .music = bossMusic,
        .timeLimit = 300,
        .walks = true,
        .stuns = false,
        .opponents = eOpponents::Raid,
        .allHeroes = true,
        .homes = eHomes::RaidHeroes,
        .opponentHomes = eHomes::RaidBosses,
        .wideField = true,
        .damageMeter = eDamageMeter::Dungeon,
        .savesByPeriod = false,
    },
    {
        .type = TopPlayerPvP,
        .plate = "PvP",
        .music = duelMusic,
        .versus = true,
        .watched = true,
        .background = 3,
        .damageMeter = eDamageMeter::PvP,
        .savesByPeriod = false,
    },
    GuildAgainstGuild(TopGuildBattle),
    {
        .type = GuildGoblinBattle,
        .plate = "GOBLIN RAID",
        .music = bossMusic,
        .timeLimit = 180,
        .opponents = eOpponents::Goblin,
        .homes = eHomes::Guild,
        .opponentHomes = eHomes::RaidBosses,
        .wideField = true,
        .damageMeter = eDamageMeter::Guild,
    },
};

// A new type needs a row at its own place, or this stops the build. The size is compared first,
// then each row's type with its index: were the rows of PvP and Dungeon swapped, index 1 would
// hold type 2, and Of(PvP) would return the rules of Dungeon.
static_assert(std::size(modes) == size_t(Max) && [] {
	for (size_t i = 0; i < std::size(modes); i++)
		if (size_t(modes[i].type) != i)
			return false;
	return true;
}());

// The type is used as an index as it is, so it must be below Max.
const GameMode& GameMode::Of(eGameType type) {
	return modes[size_t(type)];
}

// A reference kept across a change of mode still shows the old mode's row.
const GameMode& GameMode::Current() {
	return Of(GameState::Current().gameType);
}

std::string Util::GetGameTypeTitle(eGameType type) {
	// The title is the key for Locale. PvP has only a plate, so it gets an empty string without a
	// lookup.
	const std::string_view title = GameMode::Of(type).title;
	return title.empty() ? std::string() : Locale::Text(title);
}

/*
 * Computes home places from a position or an index. The right-hand place is worked out first, and
 * for formations and guild battles OnSideOf then negates x for allies.
 */
#include "battle/battle_positions.h"

#include "battle/battle_state.h"
#include "data/game_mode.h"

static Vector2 OnSideOf(eUnitTeam team, Vector2 ofEnemy) {
	return team == eUnitTeam::Ally ? Vector2{-ofEnemy.x, ofEnemy.y} : ofEnemy;
}

Vector2 BattlePositions::GetInitPos(eUnitTeam team, eUnitPosition position) {
	constexpr float columns[] = {0.97f, 1.9f, 2.77f};
	constexpr float rows[] = {0.81f, 0, -0.81f};
	Vector2 place{-0.1f, 0};
	if (position >= eUnitPosition::A && position <= eUnitPosition::I) {
		// Three places fill a column: F is slot 5, so column 1 and row 2, {1.9, -0.81}.
		const int32_t slot = int32_t(position) - int32_t(eUnitPosition::A);
		place = {columns[slot / 3], rows[slot % 3]};
	}
	place.y += GameMode::Current().homeHeight;
	if (BattleState::Current().bottomBarRaised)
		place.y += 0.5f;
	return OnSideOf(team, place);
}

Vector2 BattlePositions::GetGuildPos(eUnitTeam team, size_t index) {
	constexpr float columns[] = {1.1f, 2, 2.9f};
	// Seven to a column: index 8 gives {2, 0.7}. An index above 20 would read past the columns.
	return OnSideOf(team, {columns[index / 7], 1.8f - 1.1f * float(index % 7)});
}

Vector2 BattlePositions::GetRaidHeroPos(size_t index) {
	// Pairs fan out around y = -1.5: index 2 stands at -0.7, index 3 at -2.3.
	const float rank = 0.8f * float(index % 12 / 2);
	return {-1 - 0.8f * float(index / 12), (index % 2 == 0 ? rank : -rank) - 1.5f};
}

Vector2 BattlePositions::GetRaidBossPos(size_t index) {
	constexpr float rows[] = {-1.5f, 1.5f, -4.5f};
	return {2, rows[index < 3 ? index : 2]};
}

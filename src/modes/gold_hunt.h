#pragma once

#include "data/asset_record.h"
#include "data/save_part.h"
#include "engine/math.h"
#include "foundation/enum.h"

#include <cstdint>
#include <vector>

// Who fights the golden goblin: the player's team in a dungeon, or the members of his guild.
ENUM(eGoldHunt, Dungeon, Raid)

// A fight that turns damage into gold, up to a cap. Each kind is open once in each half of the day.
class GoldHunt : public UserPart {
public:
	static constexpr int64_t mostGold = 50'000'000;

	using UserPart::UserPart;
	~GoldHunt() override { Leave(); }

	static int64_t GetGold(int64_t damage);
	static int64_t GetWaitSec(eGoldHunt kind); // until the next one

	// Uses up this half of the day; the caller saves, together with the tickets. From here on each blow counts; at the
	// cap the battle is won.
	void Begin(eGoldHunt kind);
	int64_t GetRewardAmount() const { return GetGold(totalDamage); }
	// Pays by mail whatever has come together, and tells the ranking.
	std::vector<AssetInfoClass> Finish(eGoldHunt kind);

	void Update() override;

private:
	void OnHit(int64_t damage, Vector2 place, bool critical);

	int64_t totalDamage = 0;
};

#pragma once

#include "data/boosts.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "foundation/game_kinds.h"

#include <array>
#include <cstdint>
#include <string>

struct GameFlow;

// The cells of the boost bar: the game's pause switch, and the boosts.
ENUM(eBuffMenuType, Pause, Speed, AutoLevelUp, AutoExtract, StageGold2x)

// Boosts run for a bought or granted time, also while the game is closed; the save record keeps their ends. The player
// can switch a running one off and on again.
class BuffManager : public UserPart, public Boosts {
public:
	static void Join(GameFlow& flow);

	explicit BuffManager(UserData& owner);

	// Switches on all that run.
	void Init();

	// Adds time, from now on when the boost does not run, and switches the boost on. False when it is none.
	bool AddBuff(eBuffMenuType type, int64_t durationSec);
	// Tells whether the boost is on now: one without time stays off.
	bool SetEnable(eBuffMenuType type, bool enable);

	// -- Automatic levelling is sold for jewels, dismantling for gold, by the hour. The guild's research lowers the
	// price.

	static int32_t GetMaxHours(eBuffMenuType type);
	int64_t GetPrice(eBuffMenuType type, int32_t hours) const;
	Outcome BuyHours(eBuffMenuType type, int32_t hours);

	bool IsRemainTime(eBuffMenuType type) const;
	std::string GetRemainTime(eBuffMenuType type, bool shortInfo = false) const;
	// None of them counts in a battle of guilds.
	bool AreHidden() const { return hidden; }
	bool IsEnable(eBuffMenuType type) const { return enabled.at(size_t(type)) && IsRemainTime(type); }

	// Each unit asks in each frame, so an ended boost may last up to the next check.
	bool IsSpeedBoosted() const override { return enabled[size_t(eBuffMenuType::Speed)]; }
	bool IsAutoDismantling() const override { return IsEnable(eBuffMenuType::AutoExtract); }
	bool IsAutoLevelingUp() const override { return IsEnable(eBuffMenuType::AutoLevelUp); }
	// What multiplies the gold of a stage: 1 while the boost is off.
	float GetStageGoldFactor() const;
	// The same as if it were on.
	float GetStageGoldMultiplier() const;

	static std::string GetBuffName(eBuffMenuType type);
	// What the player reads after having switched it.
	static std::string GetNotice(eBuffMenuType type, bool enabled);

	// A boost was switched on or off, got more time, or ended.
	Signal<eBuffMenuType, bool> changed;

	void Update() override;

private:
	void OnGameType(eGameType type);
	void SetAll(bool enable);

	std::array<bool, 5> enabled{}; // by type; never saved
	bool hidden = false;           // during a guild battle
};

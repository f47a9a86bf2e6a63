#pragma once

#include "battle/battle_kinds.h"
#include "foundation/game_kinds.h"
#include "foundation/singleton.h"

#include <array>
#include <cstdint>
#include <vector>

class UserCharacterInfo;

// The damage that one hero has dealt.
struct DPSInfo {
	Ref<UserCharacterInfo> hero;
	int64_t totalDamage = 0;
	int64_t physicsDamage = 0;
	float physicsDamageRatio = 0; // of the whole team, at the hero's last hit
	int64_t magicDamage = 0;
	float magicDamageRatio = 0;
};

// Sums the damage of heroes, apart for stages, dungeons, matches and guild battles. Only those that were added count.
class DPSManager : public SingletonMono_Destroyable<DPSManager> {
public:
	void AddHero(UserCharacterInfo& hero);
	void AddDamage(eGameType gameType, UserCharacterInfo* hero, eDamageType damageType, int64_t damage);
	int64_t GetTotalDamage(eGameType gameType);
	// Who has dealt most; nothing before the first hit.
	UserCharacterInfo* GetStrongest(eGameType gameType);

	// Who is told of in a mode: the player's placed heroes, or both teams of a match that he only watches.
	static std::vector<UserCharacterInfo*> GetHeroes(eGameType gameType);
	// Of each family of modes this one stands for all.
	static eGameType GetGameTypeForDPS(eGameType gameType);

	// Before a battle: its heroes begin at nothing.
	void DoClear(eGameType gameType);
	// All heroes stay, with nothing.
	void DoClear();
	void DoReset(); // all but the guild battles
	void DoResetGuildData();

	// -- For the windows: whether there is something new, and all heroes from the strongest on

	void SetNeedUpdate();
	bool IsNeedUpdate(eGameType gameType) const;
	std::vector<DPSInfo> SetUpdate(eGameType gameType);
	// The player can let the bars and logs of all windows stand still.
	bool IsShown() const { return shown; }
	void SetShown(bool show);

	void Made() override;
	void FixedStep() override;

private:
	struct Bucket {
		std::vector<DPSInfo> heroes;
		int64_t physicsDamage = 0;
		int64_t magicDamage = 0;
	};

	Bucket& Find(eGameType gameType);

	std::array<Bucket, 4> buckets;
	std::array<bool, 4> needUpdate{}; // by bucket
	bool shown = true;
	bool canUpdate = false;
	float sumTime = 0;
	float sumTimeForClearDPS = 0;
};

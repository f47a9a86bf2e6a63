#pragma once

#include "data/save_part.h"
#include "engine/signal.h"
#include "foundation/game_kinds.h"
#include "guide/claims.h"

#include <array>
#include <cstdint>
#include <optional>

// Each region has two ladders of achievements: for its stages, and for the dragons that stand on every twentieth one.
ENUM(eArchivementLadder, StageClear, DragonKill)

struct ArchivementDataClass {
	std::array<int32_t, 6> csrl{}; // by region: the steps that were claimed, of the stages
	std::array<int32_t, 6> dkrl{}; // and of the dragons
	FIELDS(ArchivementDataClass, AsBi(csrl), AsBi(dkrl))
};

// The achievements of a player. A step is reached by the highest stage ever, and steps are claimed one after the other.
class ArchivementData : public SavePart {
public:
	using SavePart::SavePart;

	static constexpr int64_t rewardAmount = 20; // jewels for each step

	// The stage that the next step asks for; nothing when all steps are claimed.
	std::optional<int32_t> GetNeedStage(eArchivementLadder ladder, eStageMode region) const;
	bool CanClaim(eArchivementLadder ladder, eStageMode region) const;
	bool CanClaim() const;
	ClaimResult Claim(eArchivementLadder ladder, eStageMode region);

	Signal<> waiting; // now and then, as long as there is something to claim

	void Update() override;

protected:
	std::string Write() override { return Whole(claimed); }
	void Read(const std::string& text) override;

private:
	ArchivementDataClass claimed;
};

/*
 * Turns the number of steps claimed on a ladder into the stage that the next step asks for, and
 * pays once the owner's highest stage in that region reaches it. Only the counts are saved, so a
 * change to the step table also changes what existing saves ask for next. The signal and the claim
 * rest on the same check.
 */
#include "guide/archivement_data.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"

#include <algorithm>

using enum eArchivementLadder;

namespace {

const RegisterPart<ArchivementData> part(9);

constexpr int32_t dragonSteps = 10000, stagesOfDragon = 20;

// The stages of a ladder stand closer together at its beginning.
struct Steps {
	int32_t count;
	int32_t first;
	int32_t distance;
};
constexpr Steps stageSteps[] = {{9, 10, 10}, {9, 100, 100}, {10, 1000, 1000}, {100, 15000, 5000}};

// Steps count from 0. Step 20 of StageClear passes both groups of 9, is left with 2 and gives 1000
// + 2 * 1000 = 3000; from step 128 on there is nothing.
std::optional<int32_t> StageOf(eArchivementLadder ladder, int32_t step) {
	if (ladder == DragonKill)
		return step < dragonSteps ? std::optional((step + 1) * stagesOfDragon) : std::nullopt;
	for (const auto& [count, first, distance] : stageSteps) {
		if (step < count)
			return first + step * distance;
		step -= count;
	}
	return {};
}

} // namespace

std::optional<int32_t> ArchivementData::GetNeedStage(eArchivementLadder ladder, eStageMode region) const {
	return StageOf(ladder, (ladder == StageClear ? claimed.csrl : claimed.dkrl).at(size_t(region)));
}

bool ArchivementData::CanClaim(eArchivementLadder ladder, eStageMode region) const {
	const std::optional<int32_t> stage = GetNeedStage(ladder, region);
	return stage && owner.GetRealMaxStage(region) >= *stage;
}

bool ArchivementData::CanClaim() const {
	for (size_t region = 0; region < claimed.csrl.size(); region++)
		if (CanClaim(StageClear, eStageMode(region)) || CanClaim(DragonKill, eStageMode(region)))
			return true;
	return false;
}

ClaimResult ArchivementData::Claim(eArchivementLadder ladder, eStageMode region) {
	const Outcome outcome = Util::GetClaimOutcome(owner, CanClaim(ladder, region));
	if (!outcome)
		return {outcome};
	// The text comes before the count goes up, because GetNeedStage reads that count and would
	// then name the following stage.
	const std::string step =
	    Format(ladder == StageClear ? "Cleared {0} Stage" : "Killed {0} Stage Dragon", *GetNeedStage(ladder, region));
	(ladder == StageClear ? claimed.csrl : claimed.dkrl)[size_t(region)]++;
	return Util::GiveClaimed(owner, rewardAmount, Format("ArchivementReward: {0}({1})", step, rewardAmount));
}

void ArchivementData::Update() {
	if (FrameNumber() % 300 == 0 && CanClaim())
		waiting();
}

void ArchivementData::Read(const std::string& text) {
	claimed = Util::Deserialize<ArchivementDataClass>(text).value();
	// A negative count would ask for a stage below the ladder's first.
	for (auto* ladder : {&claimed.csrl, &claimed.dkrl})
		for (int32_t& steps : *ladder)
			steps = std::clamp(steps, 0, dragonSteps);
}

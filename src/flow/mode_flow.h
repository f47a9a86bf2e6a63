#pragma once

#include "battle/battle_kinds.h"
#include "data/game_flow.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/fade_in_out.h"

struct ModeRoad;
enum class eMainManu : int32_t;

// The one road from the stages into every other battle mode and back. What a mode adds to it stands in its `ModeRoad`.
class ModeFlow : public SingletonMono_Destroyable<ModeFlow>, public ModeControl, public iFadeInOut {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Destroyed() override;

	Task<bool> Enter(eGameType mode, int32_t bgType, std::function<bool()> begin) override;
	void Leave() override;
	void AskToLeave() override;
	// The back key leaves some modes without a question.
	void LeaveByKey();

	void OnComplete(eFadeType fadeType, eFadeEffectType fadeEffectType) override;

private:
	bool CanLeave() const;
	void Start(const ModeRoad& mode, int32_t land);
	Task<> ShowFight(int32_t land);
	void TellResult(eBattleResult result);
	Task<> ReturnToStages();
	void End();
	void ShowTopMenu();

	const ModeRoad* road = nullptr; // of the mode that runs
	eMainManu cameFrom{};
	bool loading = false;
	bool over = false; // the last blow has fallen
	bool dark = false; // or about to be
	bool faded = false;
	Task<> running;
};

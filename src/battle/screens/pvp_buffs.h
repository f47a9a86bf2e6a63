#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/enum.h"
#include "foundation/singleton.h"
#include "ui/message_box_manager.h"

#include <string>
#include <vector>

struct GameFlow;

ENUM(eBuffInfo, PvPStamina, GuildResearchRankPenalty, AliveAllyCountPenalty, EnemyHeroStatBuff, AllHeroAttackBuff)

// What strengthens and weakens the heroes in a fight against another player, as a column of signs. A tap explains one.
class PvPBuffs : public SingletonMono_Destroyable<PvPBuffs>, public iMessageBox {
public:
	static void Join(GameFlow& flow);

	void ShowBuffInfo(eBuffInfo buffInfo);
	void HideBuffInfo(eBuffInfo buffInfo);
	void HideAllBuffInfo();
	void UpdateBuffLabel(eBuffInfo buffInfo);
	// The bonus of long fights shows from its first minute on; the next fight hides it.
	void CheckNeedToShowAllHeroAttackBuff();

	void OnClick_PvPStaminaBuff();
	void OnClick_PvPAllyDebuff();
	void OnClick_PvPAllyDebuff2();
	void OnClick_EnemyHeroBuff();
	void OnClick_AllHeroAttackBuff();
	void OnClick_BasementOpponentInfo();

private:
	void Explain(eBuffInfo buffInfo, std::string text);

	std::vector<Ref<Button>> leftPvPBuff; // in the order of the enumeration
	std::vector<Ref<Label>> leftPvPBuffLabel;
	BIND(PvPBuffs, leftPvPBuff, leftPvPBuffLabel)
	HANDLERS(PvPBuffs, OnClick_PvPStaminaBuff, OnClick_PvPAllyDebuff, OnClick_PvPAllyDebuff2, OnClick_EnemyHeroBuff,
	         OnClick_AllHeroAttackBuff, OnClick_BasementOpponentInfo)
};

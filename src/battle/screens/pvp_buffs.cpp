/*
 * Works out the percentages behind the signs, writes them beside the signs, and explains them on a
 * tap. A label is worked out when its sign is shown or updated, while a tap reads the same source
 * again, so the explanation has the value of that moment. The sign for growing attack is driven
 * from outside: `Join` hangs a check into the game flow, and the check shows the sign once the
 * fight has lasted long enough.
 */
#include "battle/screens/pvp_buffs.h"

#include "battle/battle_sources.h"
#include "battle/battle_state.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/game_mode.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/social.h"
#include "ui/tool_tip.h"

static constexpr int32_t staminaPercentage = 100; // health has no bonus at present

// Gives 0 without player data or without guild gains, so the label then reads "-0%".
static int32_t GetGuildPenalty() {
	const UserData* const player = DataManager::Instance().userData.get();
	const GuildGains* const guild = player ? player->Find<GuildGains>() : nullptr;
	return guild ? guild->GetMyAllyPenalty() : 0;
}

// The rate is a fraction: 0.25 becomes 25.
static float GetAttackPercentage() {
	return BattleState::Current().GetAllHeroAttackBuffRate() * 100;
}

void PvPBuffs::Join(GameFlow& flow) {
	flow.second.Fill("AttackBuff", [] {
		// The flow keeps this callback whether or not the panel exists, so it has to ask before it
		// reaches for the instance.
		if (Exists())
			Instance().CheckNeedToShowAllHeroAttackBuff();
	});
}

static const bool joins = GameFlow::Add("PvPBuffs", &PvPBuffs::Join);

void PvPBuffs::ShowBuffInfo(eBuffInfo buffInfo) {
	// The enumeration's value is the index into both lists. `at` throws if the layout binds fewer
	// signs than there are values.
	leftPvPBuff.at(size_t(buffInfo))->SetActive(true);
	UpdateBuffLabel(buffInfo);
}

void PvPBuffs::HideBuffInfo(eBuffInfo buffInfo) {
	leftPvPBuff.at(size_t(buffInfo))->SetActive(false);
}

void PvPBuffs::HideAllBuffInfo() {
	for (const Ref<Button>& sign : leftPvPBuff)
		sign->SetActive(false);
}

void PvPBuffs::UpdateBuffLabel(eBuffInfo buffInfo) {
	const BattleState& battle = BattleState::Current();
	std::string text;
	switch (buffInfo) {
	case eBuffInfo::PvPStamina:
		text = Format("+{0}%", staminaPercentage);
		break;
	case eBuffInfo::GuildResearchRankPenalty:
		text = Format("-{0}%", GetGuildPenalty());
		break;
	case eBuffInfo::AliveAllyCountPenalty:
		text = Format("-{0}%", battle.GetAliveCountPenaltyPercentage());
		break;
	case eBuffInfo::EnemyHeroStatBuff: {
		const int32_t change = battle.GetEnemyHeroStatBuffPercentage();
		// A negative number brings its own minus, so only the others get a sign: -10 gives "-10%",
		// 10 gives "+10%", and 0 gives "+0%".
		text = Format(change < 0 ? "{0}%" : "+{0}%", change);
		break;
	}
	case eBuffInfo::AllHeroAttackBuff:
		text = Format("+{0}%", GetAttackPercentage());
		break;
	}
	leftPvPBuffLabel.at(size_t(buffInfo))->SetText(text);
}

void PvPBuffs::CheckNeedToShowAllHeroAttackBuff() {
	// Calling this again after the limit is useful: the sign stays on, and its label takes the
	// current rate.
	if (GameMode::Current().attackGrows && BattleState::Current().battleTime >= 60)
		ShowBuffInfo(eBuffInfo::AllHeroAttackBuff);
}

// -- what a tap tells

// Notices show in the stages alone, so the sign itself explains.
void PvPBuffs::Explain(eBuffInfo buffInfo, std::string text) {
	ToolTip::Instance().Show(leftPvPBuff.at(size_t(buffInfo))->GetNode(), std::move(text), 5);
}

void PvPBuffs::OnClick_PvPStaminaBuff() {
	Explain(eBuffInfo::PvPStamina,
	        Format(Locale::Text("PvP에서의 다양한 전략을 위해 아군 및 적군 체력이 {0}% 증가 되었습니다."),
	               staminaPercentage));
}

void PvPBuffs::OnClick_PvPAllyDebuff() {
	Explain(eBuffInfo::GuildResearchRankPenalty, Format(Locale::Text("아군의 모든 스텟 {0}% 감소"), GetGuildPenalty()));
}

void PvPBuffs::OnClick_PvPAllyDebuff2() {
	// This one opens a dialog with an OK button, where the other signs put a tooltip beside
	// themselves.
	Open::SimpleOK(this, Format(Locale::Text("생존 아군수 감소로 인한 아군의 공격력, 방어력 {0}% 감소"),
	                            BattleState::Current().GetAliveCountPenaltyPercentage()));
}

void PvPBuffs::OnClick_EnemyHeroBuff() {
	const int32_t change = BattleState::Current().GetEnemyHeroStatBuffPercentage();
	Explain(eBuffInfo::EnemyHeroStatBuff,
	        Format(change < 0 ? "{0} {1}%" : "{0} +{1}%", Locale::Text("적 영웅 모든 스텟"), change));
}

void PvPBuffs::OnClick_AllHeroAttackBuff() {
	Explain(eBuffInfo::AllHeroAttackBuff,
	        Format(Locale::Text("PvP에서의 전투 시간에 따른 모든 영웅들의 공격력이 {0}% 증가 되었습니다."),
	               GetAttackPercentage()));
}

void PvPBuffs::OnClick_BasementOpponentInfo() {
	// Without an opponent's data the tap does nothing.
	if (const UserData* const opponent = DataManager::Instance().otherUserData.get())
		Open::ShowUserInfo(this, opponent->userSaveData.no, opponent->userSaveData.server, true);
}

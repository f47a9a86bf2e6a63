/*
 * Lets a guild member into the goblin battle when there is a network, a guild and no waiting time
 * left. Fight repeats the checks of CanStart during the mode change, then GoldHunt starts counting
 * and the save follows.
 */
#include "modes/goblin_raid.h"

#include "data/game_flow.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "guild/user_guild_data.h"
#include "modes/gold_hunt.h"

static constexpr int32_t land = 11;

static Outcome TellRules(int64_t wait) {
	return {eOutcome::NotNow, Format("{0}\r\n\r\n{1}: {2}",
	                                 Locale::Text("하루에 두 번 전투가 가능하며, 전투 중 누적된 골드는 전투를 "
	                                              "취소하거나 종료 시 우편으로 지급 됩니다."),
	                                 Locale::Text("전투 가능까지 남은 시간"), Util::GetRemainTimeInfoTextType2(wait))};
}

Outcome GoblinRaid::CanStart(const UserData& player) {
	if (!player.HasNetwork())
		return eOutcome::NoNetwork;
	if (!player.Get<UserGuildData>().IsJoinedGuild())
		return {eOutcome::NotReached, Locale::Text("길드에 먼저 가입하세요.")};
	if (const int64_t wait = GoldHunt::GetWaitSec(eGoldHunt::Raid); wait > 0)
		return TellRules(wait);
	return eOutcome::Done;
}

Task<bool> GoblinRaid::Fight(UserData& player) {
	// The player is captured by reference and must outlive the entering.
	return GameFlow::Current().modes->Enter(eGameType::GuildGoblinBattle, land, [&player] {
		if (!CanStart(player))
			return false;
		player.Get<GoldHunt>().Begin(eGoldHunt::Raid);
		// Saved at once, so that the used half of the day is not forgotten.
		player.Save(SaveNeed::High);
		return true;
	});
}

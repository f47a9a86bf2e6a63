/*
 * Turns the damage of one hunt into gold. Begin stores when the next hunt opens and starts
 * listening to hits, OnHit adds them up, Update ends the battle at the cap, and Finish pays and
 * stops listening. Begin has to come before the first blow, and Finish reads the sum before
 * clearing it.
 */
#include "modes/gold_hunt.h"

#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "data/mail_data.h"
#include "data/server_prefab_data.h"
#include "data/user_data.h"
#include "data/wrong_clock.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "net/shared_requests.h"

#include <algorithm>
#include <cmath>

static const RegisterPart<GoldHunt> part;

static const char* KeyOf(eGoldHunt kind) {
	return kind == eGoldHunt::Dungeon ? "GoldDungeonClearTime" : "GuildGoldDungeonClearTime";
}

int64_t GoldHunt::GetGold(int64_t damage) {
	if (damage <= 0)
		return 0;
	// Gold grows more slowly than damage: 100,000 damage gives 100 gold, a hundred times as much
	// only about 1,905.
	return Util::Clamp(Util::ToLong(std::pow(float(damage) / 100'000, 0.64f) * 100), 0, mostGold);
}

int64_t GoldHunt::GetWaitSec(eGoldHunt kind) {
	constexpr int64_t halfDay = 12 * 3600;
	return Util::GetSecUntil(ServerPrefabData::GetString(KeyOf(kind)), halfDay);
}

void GoldHunt::Begin(eGoldHunt kind) {
	totalDamage = 0;
	BattleSignals::Current().goldGoblinHit.Connect(this, &GoldHunt::OnHit);
	const DateTime now = Util::GetNowDateTime();
	const DateTime noon = std::chrono::floor<std::chrono::days>(now) + std::chrono::hours(12);
	// A hunt begun at 09:30 stores 12:00.
	ServerPrefabData::SetStringWithGoods(KeyOf(kind), now < noon ? Util::ToTimeText(noon) : Util::NowOnTime(1));
}

void GoldHunt::OnHit(int64_t damage, Vector2, bool) {
	// Negative damage counts as 0 and the sum stops at its limit, so the gold never shrinks during
	// a hunt.
	totalDamage = Util::SaturatedAdd(totalDamage, std::max<int64_t>(damage, 0));
}

// Not inside of the blow: it goes on with units that would be gone.
void GoldHunt::Update() {
	// Without damage the costly power is not computed.
	if (totalDamage > 0 && GetRewardAmount() == mostGold)
		BattleState::Current().FinishBattle(eBattleResult::Win);
}

std::vector<AssetInfoClass> GoldHunt::Finish(eGoldHunt kind) {
	std::vector<AssetInfoClass> rewards{{.assetType = eAssetType::Gold, .amount = GetRewardAmount()}};
	totalDamage = 0;
	BattleSignals::Current().goldGoblinHit.Disconnect(this);
	Util::SendMail(owner, "던전 클리어 보상", rewards);
	owner.Save(SaveNeed::High);
	if (owner.IsMyData())
		Link::Send(eServerAPIType::SendRankingLog, Util::Serialize(RequestIntClass{int32_t(kind), rewards[0].amount}),
		           nullptr);
	return rewards;
}

// What a monster of the stage leaves to the player.
#include "battle/battle_sources.h"
#include "battle/stage_jewels.h"
#include "battle/unit.h"
#include "data/data_manager.h"
#include "data/mail_data.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "items/artifact_data.h"
#include "items/inventory_manager.h"
#include "items/item_data.h"
#include "items/item_names.h"
#include "items/item_rewards.h"
#include "items/random_items.h"

#include <algorithm>
#include <cmath>

static void GiveSouls(const UserData& player) {
	SoulStore* const souls = player.Find<SoulStore>();
	// The upper bound is 30 once the player's real maximum stage in the current mode is above
	// zero, otherwise 3. Without a SoulStore nothing is rolled or given.
	const int32_t most = player.GetRealMaxStage(GameState::Current().stageMode) > 0 ? 30 : 3;
	if (souls)
		souls->IncreaseSoulCount(Game::Current().random.Range(1, most));
}

static void DropItem(UserData& player) {
	const GameState& game = GameState::Current();
	Random& random = Game::Current().random;
	// The drop rate is a share of 1: at 0.25, a roll of 0.2 drops an item and a roll of 0.6 ends
	// here.
	if (player.GetItemDropRate(game.stageMode) < random.Range(0.0f, 1.0f))
		return;
	const ItemInfo item = ItemData::GetRandomItem(random, player, game.stage);
	// What finds no place is lost without a notice: a night of play would fill the mailbox, and notices every window.
	const bool fits = player.Get<InventoryManager>().AddItem(item) == 0;
	// AddItem gives back what found no place, so 0 means that the item is in the bag. Only then is
	// the drop announced.
	if (fits)
		PlayerSignals::Current().itemDropped(Util::ToReward(item));
	// A full bag too: that makes room for the next one.
	if (const Boosts* const boosts = player.Find<Boosts>(); boosts && boosts->IsAutoDismantling())
		player.Get<InventoryManager>().AutoSell(DismantleFilter::OfPlayer());
	else if (!fits)
		PlayerSignals::Current().dropLost();
}

// A stone counts for the day wherever it ends up.
static void DropJewel(UserData& player) {
	const eItemID jewel = Util::GetDroppedJewel(GameState::Current().stageMode, Game::Current().random.Range(0, 10000));
	StageJewelManager& jewels = player.Get<StageJewelManager>();
	// None is the usual way to say that the roll hit nothing. The stage jewel data can still
	// refuse a stone that was rolled, and then neither the bag nor the day's count changes.
	if (jewel == eItemID::None || !jewels.GetStageJewelData().CanGetItem(jewel))
		return;
	const ItemInfo item = ItemData::GetItem(jewel).value();
	const AssetInfoClass drop = Util::ToReward(item);
	// Unlike an ordinary item, a stone that finds no place goes to the mail.
	if (player.Get<InventoryManager>().AddItem(item) > 0)
		Util::SendMail(player, Util::GetItemName(item), {drop});
	PlayerSignals::Current().itemDropped(drop);
	jewels.DoIncreaseAmount(jewel, 1);
	jewels.SaveData(SaveNeed::Usual);
}

static void GiveSilver(UserData& player) {
	const float artifact = Util::GetArtifactAbility(eArtifactAbilityType::SilverDropRateIncrease);
	const GuildGains* const guild = player.Find<GuildGains>();
	// At stage 100 this is 2 * 4.605 / 0.262 = 35.1, rounded up to 36. An artifact share of 0.1
	// makes it 39.6, so 40, and a guild gain of 0.25 then adds 10 for 50. The guild's share thus
	// works on the amount already raised by the artifact.
	const float base = std::ceil(2 * std::log(float(GameState::Current().stage)) / std::log(1.3f));
	const float withArtifact = std::ceil(base + base * artifact);
	const float silver = withArtifact + withArtifact * (guild ? guild->GetStageSilverGain() : 0);
	// At stage 1 the logarithm is 0, so this lower limit of 10 is what the player gets.
	player.IncreaseAsset(eAssetType::Silver, std::max<int64_t>(Util::ToWhole(std::ceil(silver)), 10));
}

void Unit::DoReward() {
	UserData* const player = DataManager::Instance().userData.get();
	if (!player)
		return;
	GiveSouls(*player);
	// A stage boss counts for KillDragon alone and not for KillEnemy as well.
	PlayerSignals::Current().questCounted(
	    unitLevelType == eUnitLevelType::StageBoss ? eQuestID::KillDragon : eQuestID::KillEnemy, 1);
	DropItem(*player);
	GiveSilver(*player);
	DropJewel(*player);
}

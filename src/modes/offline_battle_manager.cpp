/*
 * Pays for the time the player was away and keeps the rewards until he claims them. Measure adds
 * an absence to dueMinutes, at the start and after each resume; CheckOfflineReward waits for a
 * connection, and AddReward turns the minutes into goods within offlineRewardInfo. From there the
 * Claim methods move them to the player. Items and ores are stored as text, which is read, changed
 * and written back on each use. The flag paying lets only one payment run at a time.
 */
#include "modes/offline_battle_manager.h"

#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/rewards.h"
#include "data/stages.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "guide/quest_data.h"
#include "items/artifact_data.h"
#include "items/inventory_manager.h"
#include "items/item_rewards.h"
#include "items/random_items.h"
#include "items/user_artifact_data.h"
#include "mining/mines.h"
#include "mining/user_miner_data.h"
#include "mining/user_village_data.h"
#include "net/shared_requests.h"
#include "net/signals.h"
#include "rebirth/rebirth_manager.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace {

const RegisterPart<OfflineBattleManager> part;

// A shorter absence brings nothing.
constexpr int32_t leastMinutes = 10;
// Limits the sum of all absences not paid yet, not just a single one.
constexpr int32_t mostMinutes = CommonDefinition::MAX_OFFLINE_HOURS * 60;
constexpr float secondsAfterStart = 2;
constexpr float secondsBetweenTries = 10;
constexpr int32_t rollsOfAFrame = 500;
// The review is asked for from stage 20 on.
constexpr int32_t lastStageWithoutReview = 19;

// What this client cannot use stays in `unread`.
struct PendingItems {
	std::vector<ItemInfo> known;
	// While the items are worked on, this holds only the unread ones; ToText adds the known ones
	// before writing.
	SafeList<ItemInfoClass> records;
};

PendingItems ReadItems(const std::string& text) {
	PendingItems pending;
	// Text that gives no list counts as an empty one.
	auto list = Util::Deserialize<SafeList<ItemInfoClass>>(text).value_or(SafeList<ItemInfoClass>());
	pending.records.unread = std::move(list.unread);
	for (const ItemInfoClass& record : list) {
		// Caught for each record, so that one that ItemInfo refuses does not take the others with
		// it. It is kept as text and written back by ToText.
		try {
			if (const ItemInfo item(record); item.itemCount > 0)
				pending.known.push_back(item);
		} catch (const std::exception&) {
			pending.records.unread.push_back(Util::Serialize(record));
		}
	}
	return pending;
}

// The best ones first.
void Sort(std::vector<ItemInfo>& items) {
	// Negated values put high types, qualities and counts first, while the IDs rise.
	const auto rank = [](const ItemInfo& item) {
		return std::tuple(-int32_t(item.row->itemType), -int32_t(item.itemQuality), int32_t(item.row->itemID),
		                  -item.itemCount);
	};
	std::ranges::stable_sort(items, {}, rank);
}

SafeList<MineItemInfo> ReadOres(const std::string& text) {
	return MineItemData::Check(Util::Deserialize<SafeList<MineItemInfo>>(text).value_or(SafeList<MineItemInfo>()));
}

// What finds no place is lost.
void AddItem(std::vector<ItemInfo>& list, const ItemInfo& item, size_t capacity) {
	// Materials of the same row and quality share one entry, so joining a stack needs no capacity.
	// The sum is made in 64 bits and stops at INT32_MAX.
	if (item.IsMaterial()) {
		for (ItemInfo& one : list) {
			if (one.row != item.row || one.itemQuality != item.itemQuality)
				continue;
			one.itemCount = int32_t(Util::Clamp(int64_t(one.itemCount) + item.itemCount, 0, INT32_MAX));
			return;
		}
	} else if (!item.IsRune() && !item.IsHeroEquipmentItem() && !item.IsJewel()) {
		return;
	}
	if (list.size() < capacity)
		list.push_back(item);
}

// A material may join a stack that waits already, however full the list is.
void AddDrop(std::vector<ItemInfo>& drops, const ItemInfo& item, size_t capacity) {
	// Whether a stack waits is known only in WithItems, which applies the real capacity. Until
	// then no material is turned away.
	AddItem(drops, item, item.IsMaterial() ? std::numeric_limits<size_t>::max() : capacity);
}

// Takes its argument by value, because the known items are appended to its records.
std::string ToText(PendingItems pending) {
	for (const ItemInfo& item : pending.known)
		pending.records.push_back(item.ToRecord());
	return Util::Serialize(pending.records);
}

std::string WithItems(const std::string& text, const std::vector<ItemInfo>& items, size_t capacity) {
	PendingItems pending = ReadItems(text);
	for (const ItemInfo& item : items)
		AddItem(pending.known, item, capacity);
	return ToText(std::move(pending));
}

std::string WithOres(const std::string& text, const std::vector<MineItemInfo>& ores) {
	SafeList<MineItemInfo> pending = ReadOres(text);
	// Ores have no capacity here: an unknown id starts a new stack.
	for (const MineItemInfo& ore : ores) {
		const auto stack = std::ranges::find(pending, ore.id, &MineItemInfo::id);
		if (stack == pending.end())
			pending.push_back(ore);
		else
			stack->IncreaseCount(ore.count);
	}
	return Util::Serialize(pending);
}

// A damaged list is gone, but neither the other one nor the amounts.
void Check(OfflineRewardInfo& stored) {
	const auto what = [] { return "the loading of the rewards of an absence"; };
	// Read only to see whether it throws; the result is not needed.
	if (!Log::Guard([&] { ReadItems(stored.items); }, what))
		stored.items.clear();
	if (!Log::Guard([&] { ReadOres(stored.mineItems); }, what))
		stored.mineItems.clear();
	for (int64_t& amount : stored.assets)
		amount = std::max<int64_t>(amount, 0);
	// At least 4 rows also keeps the price of GetExpandPrice above zero.
	stored.inventoryRowCount = std::clamp(stored.inventoryRowCount, 4, CommonDefinition::MAX_OFFLINE_INVENTORY_ROW);
}

} // namespace

// -- what an absence brings

int32_t OfflineBattleManager::GetRecordStage() const {
	// Gold, rebirth points and the number of item rolls all depend on this stage.
	return owner.GetRealMaxStage(eStageMode::Forest);
}

float OfflineBattleManager::GetArtifactValue(eArtifactAbilityType ability) const {
	return owner.Get<UserArtifactData>().GetAllocatedAbilityValue(ability);
}

int64_t OfflineBattleManager::GetOfflineJewelAmount(int32_t minutes) {
	// Two and a half jewels a minute, rounded up: 10 minutes give 25, 11 give 28.
	return Util::Clamp(Util::ToWhole(std::ceil(float(minutes) * 2.5f)), 1, CommonDefinition::MAX_OFFLINE_JEWEL);
}

int64_t OfflineBattleManager::GetTotalOfflineGoldAmount(int32_t minutes, bool goldBoost, bool speedBoost) const {
	if (GetRecordStage() < 1)
		return 0;
	// One victory every 5 seconds: 10 minutes make 120.
	const int64_t wins = int64_t(minutes) * 60 / 5;
	// The boosts are added, not multiplied: both together give 1.7.
	const float factor = (goldBoost ? 1.5f : 1.0f) + (speedBoost ? 0.2f : 0.0f);
	const float gold = factor * float(Util::GetGoldAmountCleardStage(GetRecordStage()) * 2 * wins);
	const float artifact = GetArtifactValue(eArtifactAbilityType::GoldenPickaxe);
	// The artifact's share comes on top of whole gold, and the cap, which another artifact raises,
	// applies last.
	return Util::Clamp(Util::ToWhole(std::trunc(gold) * (1 + artifact)), 0, GetMaxOfflineGoldAmount());
}

int64_t OfflineBattleManager::GetMaxOfflineGoldAmount() const {
	return Util::ToWhole(float(CommonDefinition::MAX_OFFLINE_GOLD) *
	                     (1 + GetArtifactValue(eArtifactAbilityType::WizardBag)));
}

int64_t OfflineBattleManager::GetOfflineRebirthAmount(int32_t minutes, bool speedBoost) const {
	const int32_t stage = GetRecordStage();
	// Also keeps the division below from a stage of 0.
	if (stage < 1)
		return 0;
	// One stage every 30 seconds, divided by the stages of a whole run: 60 minutes at stage 100
	// make 120 / 100 = 1.2 rebirths. 600 minutes would make 12 and are cut to 5.
	const float rebirths = std::clamp(float(int64_t(minutes) * 60 / 30) / float(stage), 0.0f, 5.0f);
	const float factor = (speedBoost ? 1.2f : 1.0f) + GetArtifactValue(eArtifactAbilityType::PoseidonNet);
	return Util::ToLong(rebirths * float(2 * owner.GetAmountRebirthPoint(stage, 1)) * factor);
}

std::string OfflineBattleManager::GetTimeText(int32_t minutes) {
	const auto inMinutes = [](int32_t count) { return Format(Locale::Text("{0}분"), count); };
	// 60 stays in minutes, 120 becomes 2 hours, and 125 becomes 2 hours and 5 minutes.
	if (minutes <= 60)
		return inMinutes(minutes);
	const std::string hours = Format(Locale::Text("{0}시"), minutes / 60);
	return minutes % 60 == 0 ? hours : Format("{0} {1}", hours, inMinutes(minutes % 60));
}

// -- what waits

bool OfflineBattleManager::IsEmptyRewardAssets() const {
	return std::ranges::all_of(offlineRewardInfo->assets, [](int64_t amount) { return amount < 1; });
}

std::vector<ItemInfo> OfflineBattleManager::GetItemList() const {
	std::vector<ItemInfo> items = ReadItems(offlineRewardInfo->items).known;
	Sort(items);
	return items;
}

std::vector<MineItemInfo> OfflineBattleManager::GetMineItemList() const {
	return ReadOres(offlineRewardInfo->mineItems);
}

// What is claimed leaves the list with the save that has the goods.
OfflineBattleManager::ClaimedAssets OfflineBattleManager::ClaimAssets() {
	if (IsEmptyRewardAssets())
		return {eOutcome::NotOffered, {}};
	if (!owner.HasNetwork())
		return {eOutcome::NoNetwork, {}};
	ClaimedAssets claimed{eOutcome::Done, {}};
	for (size_t i = 0; i < assets.size(); i++) {
		// Set to 0 before the payment, so that a second claim finds nothing. The stored amounts
		// and the list of assets must have the same order.
		const int64_t amount = std::exchange(offlineRewardInfo->assets[i], 0);
		if (amount > 0)
			owner.IncreaseAsset(assets[i], amount, Format("AutoBattleResult: {0}", amount));
		// An amount of 0 is listed too, which keeps one entry for each asset.
		claimed.amounts.push_back({.assetType = assets[i], .amount = amount});
	}
	owner.Save(SaveNeed::High);
	if (GetRecordStage() > lastStageWithoutReview)
		Call(this, 1, &OfflineBattleManager::RequestReview);
	return claimed;
}

Outcome OfflineBattleManager::ClaimItems() {
	PendingItems pending = ReadItems(offlineRewardInfo->items);
	if (pending.known.empty())
		return eOutcome::NotOffered;
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	// The best items get the room in the bag first.
	Sort(pending.known);
	const InventoryManager& bag = owner.Get<InventoryManager>();
	bool moved = false;
	for (ItemInfo& item : pending.known) {
		if (bag.GetRoomFor(item) == 0) // materials join their stack in a full bag, too
			continue;
		AssetInfoClass reward = Util::ToReward(item);
		// What did not fit comes back in reward.amount and goes on waiting as the new count.
		item.itemCount = Util::AddItem(owner, reward, {}) ? 0 : int32_t(reward.amount);
		moved = true;
	}
	if (!moved)
		return eOutcome::NoRoom;
	std::erase_if(pending.known, [](const ItemInfo& item) { return item.itemCount == 0; });
	// Asked before ToText takes the list away.
	const bool all = pending.known.empty();
	offlineRewardInfo->items = ToText(std::move(pending));
	owner.Save();
	return {eOutcome::Done,
	        Locale::Text(all ? "아이템들을 가방으로 추가했습니다." : "일부 아이템들을 가방으로 추가했습니다.")};
}

Outcome OfflineBattleManager::DropItems() {
	PendingItems pending = ReadItems(offlineRewardInfo->items);
	if (pending.known.empty())
		return eOutcome::NotOffered;
	// Only the known items are dropped; the unread ones are written back.
	pending.known.clear();
	offlineRewardInfo->items = ToText(std::move(pending));
	owner.Save(SaveNeed::High);
	return eOutcome::Done;
}

bool OfflineBattleManager::CanExpand() const {
	return offlineRewardInfo->inventoryRowCount < CommonDefinition::MAX_OFFLINE_INVENTORY_ROW;
}

int64_t OfflineBattleManager::GetExpandPrice() const {
	// 4 rows cost 100, 5 rows 200.
	return offlineRewardInfo->inventoryRowCount * 100 - 300;
}

void OfflineBattleManager::AddRow() {
	// Takes no payment itself, and stops at the same limit as CanExpand.
	offlineRewardInfo->inventoryRowCount =
	    std::min(offlineRewardInfo->inventoryRowCount + 1, CommonDefinition::MAX_OFFLINE_INVENTORY_ROW);
	owner.Save();
}

Outcome OfflineBattleManager::ClaimOres() {
	UserVillageData& village = owner.Get<UserVillageData>();
	SafeList<MineItemInfo> pending = ReadOres(offlineRewardInfo->mineItems);
	int32_t claimed = 0; // without the first one that was too much
	bool capped = false, moved = false;
	for (MineItemInfo& ore : pending) {
		// Takes as much as the village has room for: with room for 30, a stack of 50 leaves 20
		// waiting.
		const int32_t count = std::min(ore.count, MineItemInfo::maxCount - village.GetItemCount(ore.id));
		if (count <= 0)
			continue;
		village.AddItem(ore.id, count);
		ore.ConsumeCount(count);
		claimed += ore.count == 0 || capped;
		capped |= ore.count > 0;
		moved = true;
	}
	if (moved) {
		std::erase_if(pending, [](const MineItemInfo& ore) { return ore.count == 0; });
		// This follows the save that has the bag.
		offlineRewardInfo->mineItems = Util::Serialize(pending);
		owner.Save();
	}
	if (claimed == 0)
		return {eOutcome::NoRoom, Locale::Text("정제소에 추가할 광물 수가 이미 최대치 입니다.")};
	return {eOutcome::Done,
	        Locale::Text(capped ? "정제소에 일부 광물들을 추가 했습니다." : "정제소에 광물들을 추가 했습니다.")};
}

// -- absences

void OfflineBattleManager::Join(GameFlow& flow) {
	flow.firstStage.Fill("OfflineBattleManager", OfPlayer(&OfflineBattleManager::Init));
}

static const bool joins = GameFlow::Add("OfflineBattleManager", &OfflineBattleManager::Join);

void OfflineBattleManager::Init() {
	// Loaded before Measure, which reads paidUntil from it.
	offlineRewardInfo.Load({}, &Check);
	LinkSignals::Current().synchronised.Connect(this, &OfflineBattleManager::OnResumed);
	// The save that a rebirth begins with takes it along.
	owner.Get<RebirthManager>().begun.Connect(this, &OfflineBattleManager::ResetSilver);
	// The loaded time is used here, since Measure itself overwrites lastSaveTime.
	Measure(owner.userSaveData.loadedSaveTime);
	Call(this, secondsAfterStart, &OfflineBattleManager::CheckOfflineReward);
}

// The device slept, and the clock is right again.
void OfflineBattleManager::OnResumed() {
	// Before that Init has still to come, and it measures the absence itself.
	if (!GameState::Current().allInited)
		return;
	// Reads lastSaveTime before saves are allowed to move it.
	Measure(owner.userSaveData.lastSaveTime);
	DataManager::Instance().canUpdateLastSaveTime = true;
	CheckOfflineReward();
}

// Each absence counts once: the next one begins now.
void OfflineBattleManager::Measure(const std::string& begin) {
	// Until the guide is completed no absence counts.
	if (!GuideState::Current().completedAllMission)
		return;
	const DateTime now = Util::GetNowDateTime();
	// An unreadable time counts as now and so brings no minutes.
	DateTime from = Util::TryDateTimeParse(begin).value_or(now);
	// A time ahead of the clock is from a clock that was wrong.
	if (const auto paid = Util::TryDateTimeParse(offlineRewardInfo->paidUntil); paid && *paid <= now)
		from = std::max(from, *paid);
	// Moved on before the test for the least length, so short absences do not add up.
	owner.userSaveData.lastSaveTime = Util::Now();
	// Rounded down: 599 seconds are 9 minutes and too few. A begin ahead of the clock gives a
	// negative number, which is turned away as well.
	const int64_t minutes = Util::GetDiffSec(now, from) / 60;
	if (minutes < leastMinutes)
		return;
	// Added, because an earlier absence may still wait for a connection.
	dueMinutes = int32_t(std::min<int64_t>(dueMinutes + minutes, mostMinutes));
	// Becomes paidUntil with the payment. If that is 09:00 and the save says 08:00, an absence
	// measured at 09:30 has 30 minutes, not 90.
	dueUntil = Util::Now();
	toldNetwork = false;
}

void OfflineBattleManager::CheckOfflineReward() {
	// While a payment runs, a new absence just waits in dueMinutes; AddReward calls here again at
	// its end.
	if (dueMinutes == 0 || paying)
		return;
	if (!Util::IsNetworkReachable(false)) {
		// Told once for each absence, though the attempt is repeated every 10 seconds.
		if (!std::exchange(toldNetwork, true))
			networkMissed();
		return TryLater();
	}
	paying = true;
	const auto pay = [this](const ReplyUnread* reply) {
		if (reply) {
			AddReward();
		} else {
			paying = false;
			TryLater();
		}
	};
	// A request that could not be sent is handled like one without a reply; otherwise paying would
	// stay set and block all later payments.
	if (!Requests::Send<RequestJustCheckConnect>(this, {}, pay))
		pay(nullptr);
}

void OfflineBattleManager::TryLater() {
	// Keeps several failures from starting several timers.
	if (!IsCalling(this, &OfflineBattleManager::CheckOfflineReward))
		Call(this, secondsBetweenTries, &OfflineBattleManager::CheckOfflineReward);
}

// The more stages the player has reached, the more drops there are: they take some frames.
Task<> OfflineBattleManager::AddReward() {
	// Taken out at once, together with a copy of dueUntil, since another absence may be measured
	// while this one waits for frames.
	const int32_t minutes = std::exchange(dueMinutes, 0);
	const std::string until = dueUntil;
	const size_t capacity = size_t(GetMaxStackItemCount());
	// Depends on the stage alone, not on the minutes: stage 100 gives 33 rolls, stage 1 none.
	const int32_t rolls = (GetRecordStage() + 1) / 3;
	std::vector<ItemInfo> items;
	for (int32_t roll = 0; roll < rolls; roll++) {
		Random& random = Game::Current().random;
		if (owner.GetItemDropRate(eStageMode::Forest) >= random.Range(0.0f, 1.0f))
			AddDrop(items, ItemData::GetRandomItem(random, owner, 1), capacity);
		// 1200 rolls wait for a new frame twice, after 500 and after 1000.
		if (roll % rollsOfAFrame == rollsOfAFrame - 1)
			co_await NextFrame();
	}

	UserSaveData& boosts = owner.userSaveData;
	const bool speedBoost = boosts.IsRemainSpeedTime(), goldBoost = boosts.IsRemainGoldBuffTime();
	// The order must match that of the assets which ClaimAssets pays out.
	std::array<int64_t, 4> amounts{};
	amounts[0] = GetOfflineJewelAmount(minutes);
	amounts[1] = GetTotalOfflineGoldAmount(minutes, goldBoost, speedBoost);
	amounts[2] = GetOfflineRebirthAmount(minutes, speedBoost);
	amounts[3] = owner.Get<QuestData>().GetTotalOfflineSilver(int64_t(minutes) * 60);
	const std::vector<MineItemInfo> ores = owner.Get<UserMinerData>().GetOfflineMineItemList(minutes);
	// From here to the save nothing waits, so the goods and paidUntil are stored together. Apart,
	// an absence could be paid twice or not at all.
	OfflineRewardInfo& info = *offlineRewardInfo;
	info.lastOfflineMinutes = minutes;
	info.items = WithItems(info.items, items, capacity);
	info.mineItems = WithOres(info.mineItems, ores);
	for (size_t i = 0; i < amounts.size(); i++)
		info.assets[i] = Util::SaturatedAdd(info.assets[i], amounts[i]);
	info.paidUntil = until;
	owner.Save(SaveNeed::High);
	// Cleared before the last call, which would otherwise return at once and leave a newer absence
	// unpaid.
	paying = false;
	owner.Get<Mines>().ScatterPieces(minutes);
	rewardAdded(minutes);
	CheckOfflineReward();
}

/*
 * Forges items for soul and ingots, keeps them in a stored list until somebody decides, and then
 * equips or sells them. ForgeOne and ForgeSet check, pay, append to that list, signal and save, in
 * this order. Wear, Sell and Decide all end in Settle, which takes the entry out and pays the
 * gold. Work runs two countdowns: how long a new item lies on the anvil, and the rest before auto
 * mode forges again. Auto mode, its hero and the countdowns are plain members outside the stored
 * record.
 */
#include "mining/soul_smithy.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/preference_keys.h"
#include "heroes/user_character_data.h"
#include "mining/black_smith_manager.h"
#include "mining/mining_signals.h"
#include "mining/user_village_data.h"

#include <algorithm>

namespace {

const RegisterPart<SoulSmithy> part;

constexpr int32_t setSize = int32_t(ForgedItems::itemsOfASet);
constexpr int64_t goldOfSoul = 100; // a litre
constexpr float showLength = 1;     // seconds
constexpr float restLength = 1;

std::string GetLowestKey() {
	return Util::GetServerUniqueKey("SettingAutoProductItem");
}

// Tests a stored entry before it is used: it must hold one item or a full set, every slot must be
// in range, and in a set the item at place i must belong to slot i.
bool MakesSense(const ForgedItems& items) {
	const auto fits = [&](const ForgedItem& forged) {
		// The place comes from the address, which works because all_of passes references to the
		// vector's own elements. Taking the item by value would break it.
		const auto place = size_t(&forged - items.items.data());
		return size_t(forged.slot) < ForgedItems::itemsOfASet && SoulItemInfo::MakesSense(forged.item) &&
		       (!items.IsSet() || size_t(forged.slot) == place);
	};
	return (items.IsSet() || items.items.size() == 1) && std::ranges::all_of(items.items, fits);
}

std::string Amount(int32_t amount, bool isSoul) {
	return ExtensionMethods::ToNumberFormat(amount) + (isSoul ? "ℓ" : "");
}

// What a forge lacks. A set also tells how much of it there is.
Outcome Lack(const std::string& name, int32_t need, int32_t held, int32_t items, bool isSoul) {
	// For a single item only the name is given. For a set the text also has both amounts, such as
	// a need of 300 against 120 held.
	std::string what = name;
	if (items == setSize)
		what = Format("{0}: {1} / {2}: {3}",
		              isSoul ? Locale::Text("필요 영혼량") : Format(Locale::Text("{0} 필요량"), name),
		              Amount(need, isSoul), Locale::Text("보유"), Amount(held, isSoul));
	return {eOutcome::NotEnoughMaterial, Format("{0}({1})", Locale::Text("재료가 부족합니다."), what)};
}

} // namespace

int64_t PurchaseSoulItemMaterialInfo::GetGoldAmount() const {
	// The price of soul is a 64-bit number, so the product is not computed in 32 bits. 120 missing
	// litres cost 120 * 100 = 12000 gold.
	return needPurchaseAmount * (ingot ? MineItemInfo{*ingot}.GetGoldAMountForPurchase() : goldOfSoul);
}

void SoulSmithy::Join(GameFlow& flow) {
	// Takes the start step named after BlackSmithManager; Init therefore has to initialise that
	// manager too, and does so first.
	flow.start.Fill("BlackSmithManager", OfPlayer(&SoulSmithy::Init));
}

static const bool joins = GameFlow::Add("SoulSmithy", &SoulSmithy::Join);

void SoulSmithy::Init() {
	owner.Get<BlackSmithManager>().Init();
	showTime = 0;
	forged.Load({}, [this](Forged& stored) {
		// Drops entries that are malformed or whose hero the player does not have. Later code
		// dereferences GetHero without a test and relies on this.
		std::erase_if(stored.open, [this](const ForgedItems& items) { return !MakesSense(items) || !GetHero(items); });
	});
}

// -- forging

ForgedItem SoulSmithy::Forge(UserCharacterInfo& hero) {
	// Makes one item and counts it, but neither pays nor stores it: the callers take the materials
	// before and append the result after.
	const BlackSmithProductItemInfo offer = owner.Get<BlackSmithManager>().DoProductItem(hero, 1);
	owner.Get<UserVillageData>().IncreaseTotalProductCount(1);
	return {offer.equipSlotType, offer.productItem.ToRecord()};
}

// Changes nothing and reports the first shortage only, soul before ingots. It must succeed before
// TakeMaterials, which does not test the stock.
Outcome SoulSmithy::FindMissing(int32_t items) const {
	const UserVillageData& village = owner.Get<UserVillageData>();
	const int32_t soul = village.GetNeedSoulCountForItemProduct(items);
	if (village.GetSoulCount() < soul)
		return Lack(village.GetSoulName(), soul, village.GetSoulCount(), items, true);
	for (const MineItemInfo& need : village.GetMaterialsForItemProduct(items))
		if (!village.IsEnoughItem(need))
			return Lack(need.GetName(), need.count, village.GetItemCount(need.id), items, false);
	return eOutcome::Done;
}

void SoulSmithy::TakeMaterials(int32_t items) {
	UserVillageData& village = owner.Get<UserVillageData>();
	village.ConsumeSoulCount(village.GetNeedSoulCountForItemProduct(items));
	for (const MineItemInfo& need : village.GetMaterialsForItemProduct(items))
		village.ConsumeItem(need.id, need.count);
}

Outcome SoulSmithy::ForgeOne(UserCharacterInfo& hero) {
	// Single items are forged one at a time: the last one must be decided first. This also holds
	// back auto mode.
	if (!GetOpenItems().empty())
		return eOutcome::NotNow;
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	// Beginners skip both the test and the payment.
	if (!owner.Get<UserVillageData>().IsBeginnerMode()) {
		if (const Outcome found = FindMissing(1); !found)
			return found;
		TakeMaterials(1);
	}
	forged->open.push_back({hero.unitID, {Forge(hero)}});
	// Set before the signal, so that listeners already find the item on show and its choice not
	// yet due.
	showTime = showLength;
	owner.Tell(&MiningSignals::itemForged);
	owner.Save();
	return eOutcome::Done;
}

// Forges ten items and stores them as one entry, behind whatever is still open. It starts no show
// time of its own.
Outcome SoulSmithy::ForgeSet(UserCharacterInfo& hero) {
	const UserVillageData& village = owner.Get<UserVillageData>();
	if (!GuideState::Current().completedAllMission)
		return eOutcome::AllMissionsFirst;
	if (village.IsBeginnerMode() && !village.CanProductOneSetForFree())
		return {eOutcome::NotNow, Locale::Text("무료 제작 횟수를 모두 소진 후 이용 가능합니다.")};
	if (!village.IsBeginnerMode()) {
		// Materials are tested before the jewels are taken, so a player who lacks ingots loses no
		// jewels.
		if (const Outcome found = FindMissing(setSize); !found)
			return found;
		if (!owner.ConsumeAsset(eAssetType::Jewel, GetNeedJewelsForSet(), "ProductOneSet"))
			return NotEnough(eAssetType::Jewel, GetNeedJewelsForSet());
		// Reached only once the jewels are paid, so a refused set leaves auto mode running.
		StopAutoMode();
		if (owner.IsMyData())
			Util::SetLastAction("ProductOneSet");
		TakeMaterials(setSize);
	}
	ForgedItems set{hero.unitID, {}};
	for (int32_t i = 0; i < setSize; i++)
		set.items.push_back(Forge(hero));
	// Puts the items in the order of their slots, which MakesSense demands of a set when the list
	// is loaded again.
	std::ranges::sort(set.items, {}, &ForgedItem::slot);
	forged->open.push_back(std::move(set));
	owner.Tell(&MiningSignals::itemForged);
	owner.Save();
	return eOutcome::Done;
}

// Lists the shortfall of each kind: with 500 needed and 380 held the entry says 120. What is held
// in full is left out, and a free set lacks nothing.
std::vector<PurchaseSoulItemMaterialInfo> SoulSmithy::GetMissingForSet() const {
	const UserVillageData& village = owner.Get<UserVillageData>();
	std::vector<PurchaseSoulItemMaterialInfo> missing;
	if (village.CanProductOneSetForFree())
		return missing;
	const auto add = [&](std::optional<eMineOreID> ingot, int32_t need, int32_t held) {
		if (held < need)
			missing.push_back({ingot, need - held});
	};
	add(std::nullopt, village.GetNeedSoulCountForItemProduct(setSize), village.GetSoulCount());
	for (const MineItemInfo& need : village.GetMaterialsForItemProduct(setSize))
		add(need.id, need.count, village.GetItemCount(need.id));
	return missing;
}

int64_t SoulSmithy::GetGoldForMissing() const {
	int64_t gold = 0;
	for (const PurchaseSoulItemMaterialInfo& missing : GetMissingForSet())
		gold += missing.GetGoldAmount();
	return gold;
}

Outcome SoulSmithy::BuyMissingForSet() {
	// Taken once, before the payment. The price below is computed from the same unchanged stock,
	// so what is paid for and what is added agree.
	const std::vector<PurchaseSoulItemMaterialInfo> missing = GetMissingForSet();
	if (missing.empty())
		return eOutcome::NotOffered;
	if (const int64_t gold = GetGoldForMissing(); !owner.ConsumeAsset(eAssetType::Gold, gold))
		return NotEnough(eAssetType::Gold, gold);
	UserVillageData& village = owner.Get<UserVillageData>();
	for (const PurchaseSoulItemMaterialInfo& one : missing)
		if (one.ingot)
			village.AddItem(*one.ingot, one.needPurchaseAmount);
		else
			village.IncreaseSoulCount(one.needPurchaseAmount);
	owner.Save();
	return eOutcome::Done;
}

// -- the choice

UserCharacterInfo* SoulSmithy::GetHero(const ForgedItems& items) const {
	return owner.Get<UserCharacterData>().GetHero(items.hero);
}

// Only the first result of the comparison counts. The hero of the entry must exist, as the pointer
// is not tested.
std::optional<eItemStatCompareResultType> SoulSmithy::Compare(const ForgedItems& items, const ForgedItem& item) const {
	const SoulItemInfoClass* const worn = GetHero(items)->GetSoulItem(item.slot);
	if (!worn)
		return std::nullopt;
	return item.GetItem().GetCompareStatResult(SoulItemInfo(item.slot, *worn)).at(0);
}

std::vector<bool> SoulSmithy::Recommend(const ForgedItems& items) const {
	std::vector<bool> worn;
	// An empty slot counts as better. An item that is merely equal is not recommended, so it would
	// be sold.
	for (const ForgedItem& item : items.items)
		worn.push_back(Compare(items, item).value_or(eItemStatCompareResultType::Upper) ==
		               eItemStatCompareResultType::Upper);
	return worn;
}

// The rule that GetGold and Settle share, so that the gold shown matches what happens: an empty
// slot is filled whatever was wanted.
bool SoulSmithy::IsWorn(const UserCharacterInfo& hero, const ForgedItem& forgedItem, bool wanted) const {
	return wanted || !hero.GetSoulItem(forgedItem.slot);
}

// Each slot yields the price of what goes. If the new item is worth 50 and the old one 30, wearing
// brings 30 and selling 50; filling an empty slot brings 0. There must be a decision for every
// item, since at() throws beyond the end.
int64_t SoulSmithy::GetGold(const ForgedItems& items, const std::vector<bool>& worn) const {
	const UserCharacterInfo& hero = *GetHero(items);
	int64_t gold = 0;
	for (size_t i = 0; i < items.items.size(); i++) {
		const ForgedItem& one = items.items[i];
		if (!IsWorn(hero, one, worn.at(i)))
			gold += one.GetItem().GetGoldPriceForSelling();
		else if (const SoulItemInfoClass* const old = hero.GetSoulItem(one.slot))
			gold += SoulItemInfo(one.slot, *old).GetGoldPriceForSelling();
	}
	return gold;
}

// By value: who asks may hold the very entry that goes.
Outcome SoulSmithy::Settle(ForgedItems items, const std::vector<bool>& worn, eWhereRequestToSell where) {
	// Entries are found by value. A second decision on the same entry finds it gone and is
	// refused, so its gold is not paid twice.
	const auto open = std::ranges::find(forged->open, items);
	if (open == forged->open.end())
		return eOutcome::NotNow;
	forged->open.erase(open);
	UserCharacterInfo& hero = *GetHero(items);
	// The gold must be computed before the loop below. Once the new item is equipped, GetGold
	// would take it for the old one and price the wrong item.
	owner.IncreaseAsset(eAssetType::Gold, GetGold(items, worn));
	for (size_t i = 0; i < items.items.size(); i++) {
		const ForgedItem& one = items.items[i];
		if (IsWorn(hero, one, worn.at(i)))
			hero.EquipSoulItem(one.item, one.slot);
		else
			hero.UpdateMaxItemLevel(one.item, one.slot, where);
	}
	const auto count = int32_t(items.items.size());
	// Added in 64 bits and then clamped: 5 below INT32_MAX plus a set of 10 stays at INT32_MAX
	// instead of wrapping to a negative number.
	hero.getSoulItemCount = int32_t(Util::Clamp(int64_t(hero.getSoulItemCount) + count, 0, INT32_MAX));
	owner.Get<UserVillageData>().IncreaseSmithyExp(count);
	owner.Tell(&MiningSignals::forgedDecided);
	FinishMission(hero);
	owner.Save();
	return eOutcome::Done;
}

// The second mission of the smithy is about the second hero of the team.
void SoulSmithy::FinishMission(const UserCharacterInfo& hero) const {
	if (!owner.IsMyData())
		return;
	GuideState::Current().taskDone(eMissionID::ProductSoulItem1);
	const UserCharacterData::HeroList team = owner.Get<UserCharacterData>().GetAllocatedCharacterList(-1);
	// With fewer than two heroes in the team, any decision finishes the second mission too, as
	// nobody else could do it.
	if (team.size() < 2 || team[1] == &hero)
		GuideState::Current().taskDone(eMissionID::ProductSoulItem2);
}

Outcome SoulSmithy::Wear(const ForgedItems& items) {
	return Settle(items, std::vector<bool>(items.items.size(), true), eWhereRequestToSell::ManualSell);
}

// Wanting to sell does not empty or skip a slot: an item for an empty slot is still worn.
Outcome SoulSmithy::Sell(const ForgedItems& items, eWhereRequestToSell where) {
	return Settle(items, std::vector<bool>(items.items.size(), false), where);
}

Outcome SoulSmithy::Decide(const ForgedItems& items, const std::vector<bool>& worn) {
	return Settle(items, worn, eWhereRequestToSell::MultiSell);
}

// -- by itself

eVillageItemQuality SoulSmithy::GetLowestShownQuality() const {
	// The stored number is forced into the range of the enum before the cast, so a stray
	// preference cannot give a quality that does not exist.
	return eVillageItemQuality(Util::Clamp(Preferences::GetInt(GetLowestKey()), 0, int64_t(eVillageItemQuality::M)));
}

void SoulSmithy::SetLowestShownQuality(eVillageItemQuality quality) {
	Preferences::SetInt(GetLowestKey(), int32_t(quality));
}

void SoulSmithy::SetAutoHero(const UserCharacterInfo* hero) {
	// Kept as an id, not a pointer, and looked up again at each use. Null clears the choice.
	autoHero = hero ? hero->unitID : eUnitID{};
}

// Searches the team only, so a hero who has left it gives null, and Work then ends auto mode.
UserCharacterInfo* SoulSmithy::GetAutoHero() const {
	for (UserCharacterInfo* const hero : owner.Get<UserCharacterData>().GetAllocatedCharacterList(-1))
		if (hero->unitID == autoHero)
			return hero;
	return nullptr;
}

Outcome SoulSmithy::StartAutoMode() {
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	autoMode = true;
	// The first item comes after a full rest, not at once. The hero is not tested here but when
	// the rest is over.
	restTime = restLength;
	owner.Tell(&MiningSignals::autoForgeChanged);
	return eOutcome::Done;
}

void SoulSmithy::StopAutoMode() {
	// The signal goes out only if the mode was on, so stopping twice is harmless.
	if (std::exchange(autoMode, false))
		owner.Tell(&MiningSignals::autoForgeChanged);
}

void SoulSmithy::SellUnwanted() {
	const ForgedItems* const items = GetDueItems();
	if (!autoMode || !items || items->IsSet())
		return;
	const ForgedItem& one = items->items[0];
	// Sells only below the chosen quality, so an item exactly at it still waits for the player. An
	// empty slot is left to the player as well.
	if (GetHero(*items)->GetSoulItem(one.slot) && one.GetItem().itemQuality < GetLowestShownQuality())
		Sell(*items, eWhereRequestToSell::AutoSell);
}

Outcome SoulSmithy::Work(float seconds, bool isDisturbed) {
	if (showTime > 0) {
		// The show time runs down even while the player is disturbed. In the frame it reaches
		// zero, unwanted items are sold before anyone can ask for a due item.
		showTime = std::max(showTime - seconds, 0.0f);
		if (!IsShowing())
			SellUnwanted();
		return eOutcome::Done;
	}
	// The rest does not run while an item waits or the player looks elsewhere; it goes on from
	// where it stopped.
	if (!autoMode || isDisturbed || !GetOpenItems().empty())
		return eOutcome::Done;
	restTime -= seconds;
	if (restTime > 0)
		return eOutcome::Done;
	// The rest starts afresh without carrying over the surplus. An item sold by itself thus takes
	// about two seconds: one on show and one of rest.
	restTime = restLength;
	UserCharacterInfo* const hero = GetAutoHero();
	const Outcome outcome = hero ? ForgeOne(*hero) : eOutcome::NotOffered;
	// Any refusal ends the mode, be it the network, the materials or a missing hero, so the same
	// failure is not reported again after each rest.
	if (!outcome)
		StopAutoMode();
	if (outcome == eOutcome::NotEnoughMaterial)
		return {outcome.kind, Locale::Text("재료가 부족해 영혼의 대장간 아이템 자동 제작 기능이 중단 되었습니다.")};
	return outcome;
}

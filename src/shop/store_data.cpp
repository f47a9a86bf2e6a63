/*
 * Holds the store's catalogue: fixed tables for price, goods, cool-down and pictures, and one
 * StoreInfo per product id with the player's own state. A StoreInfo looks up its row by id
 * whenever it needs fixed data, and caches the price and the amount, which can depend on the
 * player. UpdateInfo renews these cached values and has to run after the player's progress or
 * purchase count has changed. StoreData owns the products, picks those that a tab offers, and
 * saves them as a list in which the position is the id.
 */
#include "shop/store_data.h"

#include "battle/battle_sources.h"
#include "data/common_definition.h"
#include "data/guild_research.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "engine/random.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "items/item_data.h"
#include "items/item_names.h"
#include "items/random_items.h"
#include "shop/buff_manager.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

const RegisterPart<StoreData> part(7);

// Stands in the table for a value that UpdateInfo works out. A row with this as its amount needs a
// case of its own there, or the product would give -1.
constexpr int32_t depends = -1; // on the player

// Trailing fields may be left out of a row. GoldBuff ends after its amount of 86400 and so has no
// limit, no cool-down and no picture of its own.
struct ProductRow {
	eStoreItemID id = eStoreItemID::Max;
	eStoreType tab = eStoreType::FreeShop;
	eAssetType needs = eAssetType::Jewel;
	int32_t price = 0;
	eAssetType gives = eAssetType::Jewel;
	int32_t amount = 0;
	int32_t limit = 0;
	int32_t coolDown = 0; // seconds
	eAtlasType atlas = eAtlasType::None;
	const char* sprite = ""; // else the icon of what it gives
	// Not 0 for products that give one particular item; GetReturnAssetInfo then adds the item and
	// its quality to the reward.
	int32_t itemID = 0;
};

using enum eStoreItemID;
using enum eStoreType;
using Asset = eAssetType;
constexpr eAtlasType shop = eAtlasType::ShopIcon;
constexpr eAtlasType ui = eAtlasType::UIIcon;

// clang-format off
constexpr ProductRow rows[] = {
	{FreeSpeed2X,                      FreeShop,  Asset::Jewel,      0,       Asset::Speed,         1200,      0,  1200},
	{FreeCoin,                         FreeShop,  Asset::Jewel,      0,       Asset::Gold,          depends,   0,  1800,   shop, "shop_gold_1"},
	{RandomRuneB,                      FreeShop,  Asset::Jewel,      0,       Asset::RandomBox,     1,         0,  86400,  shop, "chest_random_rune_b"},
	{RandomWeaponB,                    FreeShop,  Asset::Jewel,      0,       Asset::RandomBox,     1,         0,  86400,  shop, "chest_random_weapon_b"},
	{RandomArmorB,                     FreeShop,  Asset::Jewel,      0,       Asset::RandomBox,     1,         0,  43200,  shop, "chest_random_armor_b"},
	{RandomAccessoryB,                 FreeShop,  Asset::Jewel,      0,       Asset::RandomBox,     1,         0,  86400,  shop, "chest_random_acessory_b"},
	{StageJump100B,                    HonorShop, Asset::HonorPoint, 50,      Asset::StageJump,     100,       0,  0,      shop, "stagejump"},
	{IncreaseMaxCountForDungeonTicket, HonorShop, Asset::HonorPoint, depends, Asset::DungeonTicket, 1,         4},
	{IncreaseMaxCountForPvPTicket,     HonorShop, Asset::HonorPoint, depends, Asset::PvPTicket,     1,         2},
	{RandomRuneAS1,                    HonorShop, Asset::HonorPoint, 200,     Asset::RandomBox,     1,         0,  0,      shop, "chest_random_rune"},
	{RandomWeaponAS1,                  HonorShop, Asset::HonorPoint, 300,     Asset::RandomBox,     1,         0,  0,      shop, "chest_random_weapon"},
	{RandomArmorAS1,                   HonorShop, Asset::HonorPoint, 100,     Asset::RandomBox,     1,         0,  0,      shop, "chest_random_armor"},
	{RandomAccessoryAS1,               HonorShop, Asset::HonorPoint, 200,     Asset::RandomBox,     1,         0,  0,      shop, "chest_random_acessory"},
	{PaidSpeed2X,                      JewelShop, Asset::Jewel,      450,     Asset::Speed,         259200},
	{RandomRuneAS2,                    JewelShop, Asset::Jewel,      2000,    Asset::RandomBox,     1,         0,  0,      shop, "chest_random_rune"},
	{RandomWeaponAS2,                  JewelShop, Asset::Jewel,      2000,    Asset::RandomBox,     1,         0,  0,      shop, "chest_random_weapon"},
	{RandomArmorAS2,                   JewelShop, Asset::Jewel,      1000,    Asset::RandomBox,     1,         0,  0,      shop, "chest_random_armor"},
	{RandomAccessoryAS2,               JewelShop, Asset::Jewel,      1200,    Asset::RandomBox,     1,         0,  0,      shop, "chest_random_acessory"},
	{JewelToGold1,                     JewelShop, Asset::Jewel,      100,     Asset::Gold,          300000,    0,  0,      shop, "shop_gold_2"},
	{JewelToGold2,                     JewelShop, Asset::Jewel,      1000,    Asset::Gold,          3000000,   0,  0,      shop, "shop_gold_3"},
	{JewelToGold3,                     JewelShop, Asset::Jewel,      3000,    Asset::Gold,          9000000,   0,  0,      shop, "shop_gold_4"},
	{JewelToGold4,                     JewelShop, Asset::Jewel,      50000,   Asset::Gold,          150000000, 0,  0,      shop, "shop_gold_5"},
	{AdvertisementSpeed3X,             FreeShop,  Asset::Jewel,      0,       Asset::Speed,         depends,   0,  1200},
	{HonorSpeed3x1,                    HonorShop, Asset::HonorPoint, 100,     Asset::Speed,         3600,      0,  0,      ui,   "speed2x_icon"},
	{HonorResetTicket,                 HonorShop, Asset::HonorPoint, 300,     Asset::ResetTicket,   1,         10, 0,      ui,   "reset_ticket"},
	{JewelResetTicket,                 JewelShop, Asset::Jewel,      500,     Asset::ResetTicket,   1,         0,  0,      ui,   "reset_ticket"},
	{RandomJewel1,                     FreeShop,  Asset::Jewel,      0,       Asset::RandomBox,     1,         0,  172800, shop, "chest_random_jewel_free"},
	{RandomJewel2,                     HonorShop, Asset::HonorPoint, 200,     Asset::RandomBox,     1,         0,  0,      shop, "chest_random_jewel"},
	{RandomJewel3,                     JewelShop, Asset::Jewel,      1000,    Asset::RandomBox,     1,         0,  0,      shop, "chest_random_jewel"},
	{IslandTicket,                     JewelShop, Asset::Jewel,      2000,    Asset::IslandTicket,  3,         0,  0,      shop, "island_ticket"},
	{IslandParticipantCancelTicket,    JewelShop, Asset::Jewel,      1000,    Asset::IslandParticipantCancelTicket, 2, 0, 0, shop, "island_ticket_x"},
	{RandomMaterialBoxA,               FreeShop,  Asset::Jewel,      0,       Asset::Package,       1,         0,  86400,  shop, "chest_random_transparency"},
	{AdvertisementGoldBuff,            FreeShop,  Asset::Jewel,      0,       Asset::GoldBuff,      600,       0,  1800},
	{JewelReinforceTicket,             JewelShop, Asset::Jewel,      500,     Asset::Item,          1,         0,  0,      shop, "reinforce_ticket", 4187},
	{AdvertisementJewel,               FreeShop,  Asset::Jewel,      0,       Asset::Jewel,         depends,   0,  1500,   shop, "shop_gem_1"},
	{GoldBuff,                         JewelShop, Asset::Jewel,      300,     Asset::GoldBuff,      86400},
	{Speed3x,                          JewelShop, Asset::Jewel,      200,     Asset::Speed,         86400},
	{IslandShieldJewel,                JewelShop, Asset::Jewel,      500,     Asset::IslandShield,  24,        0,  0,      shop, "shield_time"},
	{ReturnTicketJewel,                JewelShop, Asset::Jewel,      1000,    Asset::Item,          1,         0,  0,      shop, "return_ticket", 4188},
};

// Each product that gives a RandomBox needs a row here, because GetRandomItem throws without one.
struct BoxRow {
	eStoreItemID id;
	const char* name;
	ItemInfo (*draw)(Random& random, eItemQuality quality);
	std::optional<eItemQuality> quality{}; // else S or A
};
constexpr BoxRow boxes[] = {
	{RandomRuneB,        "룬 B 등급",        &ItemData::GetRandomRune,      eItemQuality::B},
	{RandomWeaponB,      "무기 B 등급",      &ItemData::GetRandomWeapon,    eItemQuality::B},
	{RandomArmorB,       "방어구 B 등급",    &ItemData::GetRandomArmor,     eItemQuality::B},
	{RandomAccessoryB,   "장신구 B 등급",    &ItemData::GetRandomAccessory, eItemQuality::B},
	{RandomRuneAS1,      "룬 A~S 등급",      &ItemData::GetRandomRune},
	{RandomWeaponAS1,    "무기 A~S 등급",    &ItemData::GetRandomWeapon},
	{RandomArmorAS1,     "방어구 A~S 등급",  &ItemData::GetRandomArmor},
	{RandomAccessoryAS1, "장신구 A~S 등급",  &ItemData::GetRandomAccessory},
	{RandomRuneAS2,      "룬 A~S 등급",      &ItemData::GetRandomRune},
	{RandomWeaponAS2,    "무기 A~S 등급",    &ItemData::GetRandomWeapon},
	{RandomArmorAS2,     "방어구 A~S 등급",  &ItemData::GetRandomArmor},
	{RandomAccessoryAS2, "장신구 A~S 등급",  &ItemData::GetRandomAccessory},
	{RandomJewel1,       "보석 A 등급",      &ItemData::GetRandomJewel,     eItemQuality::A},
	{RandomJewel2,       "보석 A~S 등급",    &ItemData::GetRandomJewel},
	{RandomJewel3,       "보석 A~S 등급",    &ItemData::GetRandomJewel},
};
// clang-format on

constexpr eStoreItemID freeTab[] = {AdvertisementSpeed3X, AdvertisementGoldBuff, AdvertisementJewel, FreeCoin,
                                    RandomJewel1,         RandomRuneB,           RandomWeaponB,      RandomArmorB,
                                    RandomAccessoryB};
// The order here is the order in which GetItemList returns the products. A product with a row in
// the table but no place in a tab, such as StageJump100B, is still in the catalogue and is saved,
// but is not listed.
constexpr eStoreItemID honorTab[] = {IncreaseMaxCountForDungeonTicket,
                                     IncreaseMaxCountForPvPTicket,
                                     RandomJewel2,
                                     RandomRuneAS1,
                                     RandomWeaponAS1,
                                     RandomArmorAS1,
                                     RandomAccessoryAS1};
constexpr eStoreItemID jewelTab[] = {GoldBuff,           Speed3x,         RandomJewel3,
                                     RandomRuneAS2,      RandomWeaponAS2, RandomArmorAS2,
                                     RandomAccessoryAS2, JewelToGold1,    JewelToGold2};

const ProductRow& RowOf(eStoreItemID id) {
	// An id without a row gets these defaults, so that callers always have a valid reference. It
	// is static because the reference outlives the call.
	static constexpr ProductRow none;
	const auto* const row = std::ranges::find(rows, id, &ProductRow::id);
	return row == std::end(rows) ? none : *row;
}

float GetResearch(const UserData& player, eMasterResearchType type) {
	// Without guild research the effect is 0, which leaves the callers' base amounts as they are.
	const GuildResearch* const guild = player.Find<GuildResearch>();
	return guild ? guild->GetMasterEffectValue(type) : 0;
}

// -- what depends on the player; before the game runs it is the least

int32_t GetFreeGold(const UserData& player) {
	constexpr int32_t least = 5000;
	if (!GameState::Current().inited)
		return least;
	const GuildGains* const guild = player.Find<GuildGains>();
	const float gain = (guild ? guild->GetFreeShopGoldGain() : 0) +
	                   GetResearch(player, eMasterResearchType::StoreFreeGoldAmountIncrease);
	// The stage counts in whole hundreds. Stage 250 gives 2 * 2000 + 5000 = 9000, and a gain of
	// 0.5 raises that to 13500.
	const auto base = float(player.GetRealMaxStage(eStageMode::Forest) / 100 * 2000 + least);
	return Util::ToWhole<int32_t>(std::ceil(gain * base + base));
}

int32_t GetAdvertisedSpeed(const UserData& player) {
	constexpr int32_t least = 1200;
	if (!GameState::Current().inited)
		return least;
	const float research = GetResearch(player, eMasterResearchType::Game3xSpeedDurationIncrease);
	// The research adds a share of the 1200 seconds, rounded up: 0.25 makes 1500.
	return least + Util::ToWhole<int32_t>(std::ceil(float(least) * research));
}

int32_t GetAdvertisedJewels(const UserData& player) {
	constexpr int32_t least = 70;
	// One jewel more for each full hundred stages, ten at most: stage 350 gives 73, and from stage
	// 1000 on it stays at 80.
	return GameState::Current().inited ? least + std::clamp(player.GetRealMaxStage(eStageMode::Forest) / 100, 0, 10)
	                                   : least;
}

std::string GetUnits(int64_t first, const char* firstUnit, int64_t second, const char* secondUnit) {
	std::string text = std::to_string(first) + Locale::Text(firstUnit);
	// A second part of 0 is left out, which GetRemainTime also uses to show a single unit.
	if (second > 0)
		text += " " + std::to_string(second) + Locale::Text(secondUnit);
	return text;
}

} // namespace

StoreSettings& StoreSettings::Current() {
	return Game::Current().Slot<StoreSettings>();
}

// -- a product

StoreInfo::StoreInfo(UserData& owner, eStoreItemID storeItemID) : storeItemID(storeItemID), owner(owner) {
	// Fills the cached price and amount, so that a product is usable before UpdateStoreData has
	// run.
	UpdateInfo();
}

eStoreType StoreInfo::GetStoreType() const {
	return RowOf(storeItemID).tab;
}

bool StoreInfo::IsAdvertised() const {
	// These products go through Store::PayAdvert; Store::Claim refuses them.
	return storeItemID == AdvertisementSpeed3X || storeItemID == AdvertisementGoldBuff ||
	       storeItemID == AdvertisementJewel;
}

void StoreInfo::UpdateInfo() {
	const ProductRow& row = RowOf(storeItemID);
	// The price grows with the purchases that are counted: 100 at none, 300 at two. The sum is
	// made in 64 bits, since a large count times 100 would overflow 32.
	needAmount = row.price == depends ? 100 + 100 * int64_t(purchaseCount) : row.price;
	switch (storeItemID) {
	case FreeCoin:
		returnAmount = GetFreeGold(owner);
		break;
	case AdvertisementSpeed3X:
		returnAmount = GetAdvertisedSpeed(owner);
		break;
	case AdvertisementJewel:
		returnAmount = GetAdvertisedJewels(owner);
		break;
	default:
		returnAmount = row.amount;
	}
}

eAssetType StoreInfo::GetNeedAsset() const {
	return RowOf(storeItemID).needs;
}

eAssetType StoreInfo::GetReturnAsset() const {
	return RowOf(storeItemID).gives;
}

AssetInfoClass StoreInfo::GetReturnAssetInfo() const {
	// Takes the cached amount, not the one in the table, which may be the marker for a value that
	// depends on the player.
	AssetInfoClass reward{.assetType = GetReturnAsset(), .amount = returnAmount};
	if (const int32_t itemID = RowOf(storeItemID).itemID) {
		reward.itemID = itemID;
		reward.itemQuility = int32_t(eItemQuality::S);
	}
	return reward;
}

// -- the cool-down

int64_t StoreInfo::GetRemainSec() {
	const int64_t elapsed = Util::GetDiffSec(Util::Now(), useTime);
	// A use in the future: the clock was ahead. The cool-down begins anew, instead of lasting until then.
	if (elapsed < 0)
		useTime = Util::Now();
	// With a cool-down of 1200, a use 300 seconds ago leaves 900. The result goes below 0 once the
	// time is over, and callers rely on that sign.
	return RowOf(storeItemID).coolDown - std::max<int64_t>(elapsed, 0);
}

bool StoreInfo::CanUse() {
	const std::vector<std::string>& exempt = StoreSettings::Current().usersWithoutCoolDown;
	// An empty time has to be tested first, as GetRemainSec calculates with it. Exactly 0 seconds
	// left still counts as waiting: a cool-down of 1200 ends when 1201 seconds have passed.
	return useTime.empty() || std::ranges::find(exempt, Util::GetUserID()) != exempt.end() || GetRemainSec() < 0;
}

void StoreInfo::DoUse(bool useADMob) {
	useTime = Util::Now();
	// After an advert, Store::PayAdvert adds the boost itself. Going on here would give it twice.
	if (useADMob && IsAdvertised())
		return;
	BuffManager& boosts = owner.Get<BuffManager>();
	if (GetReturnAsset() == Asset::GoldBuff)
		boosts.AddBuff(eBuffMenuType::StageGold2x, returnAmount);
	else if (GetReturnAsset() == Asset::Speed)
		boosts.AddBuff(eBuffMenuType::Speed, returnAmount);
}

std::string StoreInfo::GetRemainTime() {
	const std::string ready = Locale::Text(IsAdvertised() ? "광고" : "무료");
	if (useTime.empty()) {
		// These are ready from the beginning. For other products an empty time starts the
		// cool-down at this very call, so RandomArmorB first shows 12 hours. Asking for the text
		// can therefore change what CanUse answers.
		if (IsAdvertised() || storeItemID == FreeSpeed2X || storeItemID == FreeCoin)
			return ready;
		useTime = Util::Now();
	}
	const int64_t seconds = GetRemainSec();
	if (seconds < 0)
		return ready;
	const RemainTimeInfo left = Util::GetRemainTimeInfo(seconds);
	// Shows the two largest units from an hour upwards: 90000 seconds become one day and one hour.
	// Below an hour it is minutes alone, and below a minute seconds.
	if (left.day > 0)
		return GetUnits(left.day, "일", left.hour, "시");
	if (left.hour > 0)
		return GetUnits(left.hour, "시", left.min, "분");
	return left.min > 0 ? GetUnits(left.min, "분", 0, "") : GetUnits(left.sec, "초", 0, "");
}

// -- the limit

int32_t StoreInfo::GetMaxPurchaseCount() const {
	return RowOf(storeItemID).limit;
}

void StoreInfo::DoPurchase() {
	UpdateInfo();
	// The sum is made in double, where the largest 32-bit count plus one does not overflow, and is
	// then brought back to an integer.
	purchaseCount = Util::ToWhole<int32_t>(double(purchaseCount) + 1);
	totalPurchaseCount = Util::ToWhole<int32_t>(double(totalPurchaseCount) + 1);
	const UserSaveData& player = owner.userSaveData;
	// This is where a ticket product takes effect: the player's maximum rises by one. HandOver
	// gives nothing further for it.
	if (GetReturnAsset() == Asset::DungeonTicket)
		owner.SetMaxDungeonTicket(player.maxDungeonTicketCount + 1);
	else if (GetReturnAsset() == Asset::PvPTicket)
		owner.SetMaxPvPTicket(player.maxPvPTicketCount + 1);
}

void StoreInfo::CountToday(int64_t count) {
	if (storeItemID != JewelToGold1)
		return;
	// The stored date is the end of the counted day. Once it has passed, the count starts again at
	// 0: purchases of 2 and 3 on one day make 5, and a purchase of 1 on the next day makes 1.
	if (purchaseEventDate.empty() || Util::GetDiffSec(purchaseEventDate, Util::Now()) < 0) {
		purchaseEventDate = Util::NowOnTime(1);
		purchaseCount = 0;
	}
	purchaseCount = Util::ToWhole<int32_t>(double(purchaseCount) + double(count));
}

// -- texts and pictures

std::string StoreInfo::GetBoxName() const {
	// The name is empty for a product that is no random box.
	const auto* const box = std::ranges::find(boxes, storeItemID, &BoxRow::id);
	return box == std::end(boxes) ? std::string()
	                              : Format("{0}: {1}", Locale::Text("랜덤 상자"), Locale::Text(box->name));
}

std::string StoreInfo::GetItemTitle() const {
	const eAssetType asset = GetReturnAsset();
	const std::string name = Util::GetAssetString(asset);
	switch (asset) {
	case Asset::Speed:
	case Asset::GoldBuff:
		// The amount is in seconds and is cut to whole units: 1200 shows 20 minutes, 3600 shows 60
		// minutes and 259200 shows 3 days.
		return returnAmount < 86400 ? Format("{0} {1}{2}", name, returnAmount / 60, Locale::Text("분"))
		                            : Format("{0} {1}{2}", name, returnAmount / 86400, Locale::Text("일"));
	case Asset::Package:
		return Locale::Text("일반 랜덤 재료 박스");
	case Asset::DungeonTicket:
	case Asset::PvPTicket: {
		// Shows the step that the purchase would make, from the player's present maximum to one
		// more.
		const int32_t most = owner.userSaveData.GetMaxTicketCount(asset);
		return Format("{0}\r\n{1} {2}->{3}", name, Locale::Text("최대 보유량 증가"), most, most + 1);
	}
	case Asset::Item: {
		const std::optional<ItemInfo> item = ItemData::GetItem(eItemID(RowOf(storeItemID).itemID), eItemQuality::S);
		return Format("{0} {1}", item ? Util::GetItemName(*item) : "", Util::GetAssetAmountString(returnAmount, asset));
	}
	case Asset::RandomBox:
		return GetBoxName();
	case Asset::StageJump:
		return Format("+{0} {1}", returnAmount, Locale::Text("스테이지 점프"));
	default:
		return Format("{0} {1}", name, Util::GetAssetAmountString(returnAmount, asset));
	}
}

std::string StoreInfo::GetDetail() const {
	if (GetReturnAsset() != Asset::RandomBox || IsFree())
		return {};
	// These figures repeat the odds in GetRandomItem and have to change together with them. Free
	// boxes have a fixed quality and show no odds.
	return Format("A {0}: 70%\r\nS {0}: 30%\r\n\r\n", Locale::Text("등급 획득 확율"));
}

std::string StoreInfo::GetToolTip() const {
	if (GetReturnAsset() == Asset::Item) {
		const std::optional<ItemInfo> item = ItemData::GetItem(eItemID(RowOf(storeItemID).itemID));
		return item ? item->GetTooltip() : std::string();
	}
	// Products other than items use their title as the tooltip, except IslandShieldJewel, which
	// gets none.
	return storeItemID == IslandShieldJewel ? std::string() : GetItemTitle();
}

std::string StoreInfo::GetAtlasForReturn() const {
	const eAtlasType atlas = RowOf(storeItemID).atlas;
	// A row without an atlas uses the picture of the asset it gives. The sprite falls back in the
	// same way, so a row should set both or neither.
	return atlas == eAtlasType::None ? Util::GetAssetAtlas(GetReturnAsset()) : Util::GetAtlas(atlas);
}

std::string StoreInfo::GetSpriteForReturn() const {
	const std::string sprite = RowOf(storeItemID).sprite;
	return sprite.empty() ? Util::GetAssetSprite(GetReturnAsset()) : sprite;
}

ItemInfo StoreInfo::GetRandomItem() const {
	const auto* const box = std::ranges::find(boxes, storeItemID, &BoxRow::id);
	// Callers have to make sure that the product gives a RandomBox, as Store does before it asks.
	if (box == std::end(boxes))
		throw std::logic_error("this product is no random box");
	Random& random = Game::Current().random;
	if (box->quality)
		return box->draw(random, *box->quality);
	// Paid boxes draw their quality here: 0.12 gives S, while 0.3 and above give A.
	return box->draw(random, random.Range(0.0f, 1.0f) < 0.3f ? eItemQuality::S : eItemQuality::A);
}

// -- the catalogue

StoreData::StoreData(UserData& owner) : SavePart(owner) {
	// Makes a product for each id, in order, even for one without a row. GetStoreInfo and the
	// saved list both rely on the position being the id. The products are held by pointer, so
	// their addresses stay the same while the catalogue lives.
	for (int32_t id = 0; id < int32_t(Max); id++)
		itemList.push_back(std::make_unique<StoreInfo>(owner, eStoreItemID(id)));
}

std::vector<StoreInfo*> StoreData::GetItemList(eStoreType storeType) const {
	std::span<const eStoreItemID> tab = freeTab;
	if (storeType == HonorShop)
		tab = honorTab;
	else if (storeType == JewelShop)
		tab = jewelTab;
	const UserSaveData& player = owner.userSaveData;
	std::vector<StoreInfo*> offered;
	for (const eStoreItemID id : tab) {
		// A ticket increase leaves the tab once the player's maximum has reached the game's own,
		// so that it cannot be bought beyond that.
		const bool isComplete =
		    (id == IncreaseMaxCountForDungeonTicket &&
		     player.maxDungeonTicketCount >= CommonDefinition::MAX_DUNGEON_TICKET_COUNT) ||
		    (id == IncreaseMaxCountForPvPTicket && player.maxPvPTicketCount >= CommonDefinition::MAX_PVP_TICKET_COUNT);
		if (!isComplete)
			offered.push_back(itemList[size_t(id)].get());
	}
	return offered;
}

StoreInfo* StoreData::GetStoreInfo(eStoreItemID storeItemID) const {
	// The cast turns a negative id into a very large one, so a single comparison catches ids on
	// both sides of the range. Callers get null for these.
	return size_t(storeItemID) < itemList.size() ? itemList[size_t(storeItemID)].get() : nullptr;
}

void StoreData::UpdateStoreData() {
	// Needed before amounts are shown or given when the player may have advanced, because the
	// products do not notice it themselves.
	for (const std::unique_ptr<StoreInfo>& product : itemList)
		product->UpdateInfo();
}

std::string StoreData::Write() {
	std::vector<StoreInfoClass> products;
	// Copies just the StoreInfoClass part of each product; the owner and the id are not saved.
	for (const std::unique_ptr<StoreInfo>& product : itemList)
		products.push_back(*product);
	return Whole(products);
}

void StoreData::Read(const std::string& text) {
	// An entry tells its product by its place alone, so that one damaged entry spoils the list.
	const auto stored = Util::Deserialize<std::vector<std::optional<StoreInfoClass>>>(text).value();
	// The lists may differ in length. Products beyond the end of a shorter stored list keep their
	// initial state, and surplus stored entries are ignored.
	for (size_t i = 0; i < std::min(stored.size(), itemList.size()); i++) {
		if (!stored[i])
			continue;
		StoreInfoClass& product = *itemList[i];
		// Assigns through the base type, so the saved fields are replaced while the product keeps
		// its id and owner.
		product = *stored[i];
		// A time that cannot be read is cleared. An empty useTime means not used yet, and an empty
		// purchaseEventDate makes CountToday begin a new day.
		for (std::string* time : {&product.useTime, &product.purchaseEventDate})
			if (!Util::TryDateTimeParse(*time))
				time->clear();
		// A negative count would lower a price that grows with it: -1 would make it 100 - 100 = 0.
		product.purchaseCount = std::max(product.purchaseCount, 0);
		product.totalPurchaseCount = std::max(product.totalPurchaseCount, 0);
	}
	// Runs last, because prices depend on the purchase counts that were just read.
	UpdateStoreData();
}

/*
 * Sells a short list of offers that is rebuilt whenever a day or a four-day week begins. The kept
 * record holds the period dates and what was bought in them; amounts are not kept but drawn again
 * from the dates. Init loads the record and must run first, then CheckDate is repeated by Update
 * and before each purchase. A new period drops its purchases from the record, which makes those
 * offers available again. The free jewels follow a delay of their own instead.
 */
#include "shop/special_shop_manager.h"

#include "data/asset_names.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/rewards.h"
#include "data/wrong_clock.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/seeded_random.h"
#include "foundation/text_hash.h"
#include "foundation/time.h"

#include <algorithm>

using enum eSpecialShopItemID;
using ExtensionMethods::ToNumberFormat;

namespace {

const RegisterPart<SpecialShopManager> part;

constexpr int32_t daysOfWeek = 4; // of this shop
constexpr int32_t beginnerDays = 30;

// The same for the whole period that the date begins.
int32_t Draw(const std::string& date, int32_t least, int32_t end) {
	return Util::GetRandom(TextHash(date), least, end);
}

// Gives multiples of 300,000, which the price in NeedJewelAmount divides without a remainder.
int64_t DrawGold(const std::string& date) {
	return Draw(date, 5, 12) * int64_t(300'000);
}

// The record comes from outside.
void Check(SpecialShopData& stored) {
	// A cleared date has a meaning further on: without a claim date the free jewels are ready at
	// once.
	for (std::string* date : {&stored.dailyStartDate, &stored.weeklyStartDate, &stored.freeJewelClaimedDate})
		if (!Util::TryDateTimeParse(*date))
			date->clear();
}

bool IsGold(const SpecialShopItem& item) {
	return item.returnAssetType == eAssetType::Gold;
}

} // namespace

// -- an offer

int64_t SpecialShopItem::NeedJewelAmount() const {
	if (itemID == DailyFreeJewel)
		return 0;
	// The division comes first and is whole. A base of 1,500,000 gold costs 10 * 100 / 2 = 500
	// jewels, and two raid tickets cost 600. The factor is left out, since the player pays for the
	// base alone.
	return IsGold(*this) ? baseAmount / 150'000 * 100 / 2 : baseAmount * 300;
}

std::string SpecialShopItem::GetPrice() const {
	return itemID == DailyFreeJewel ? Locale::Text("무료") : ToNumberFormat(NeedJewelAmount());
}

std::string SpecialShopItem::GetTitle() const {
	if (IsGold(*this))
		return Format(Locale::Text("{0}배 가치 {1} 골드"), factor, ToNumberFormat(GetTotalAmount()));
	if (itemID == DailyFreeJewel)
		return Format(Locale::Text("무료 보석 {0}개"), GetTotalAmount());
	return Format(Locale::Text("{0} {1}개"), Util::GetAssetString(returnAssetType), GetTotalAmount());
}

std::string SpecialShopItem::GetJustTitle() const {
	if (IsGold(*this))
		return Locale::Text("골드");
	return itemID == DailyFreeJewel ? Locale::Text("무료 보석") : Util::GetAssetString(returnAssetType);
}

std::string SpecialShopItem::GetIcon() const {
	if (IsGold(*this))
		return "shop_gold_4";
	return itemID == DailyFreeJewel ? "shop_gem_1" : "raid_ticket";
}

std::string SpecialShopItem::GetAtlas() const {
	return Util::GetAtlas(itemID == DailyFreeJewel ? eAtlasType::ShopIcon : eAtlasType::UIIcon);
}

// -- periods

void SpecialShopManager::Join(GameFlow& flow) {
	flow.firstStage.Fill("SpecialShopManager", OfPlayer(&SpecialShopManager::Init));
}

static const bool joins = GameFlow::Add("SpecialShopManager", &SpecialShopManager::Join);

void SpecialShopManager::Init() {
	data.Load({Util::NowOnTime(0), Util::NowOnTime(daysOfWeek - 1), {}, {}}, &Check);
	// What was bought before these markers came does not count.
	for (const char* marker : {"ResetedSpecialShopData", "WeeklyRested"}) {
		if (ServerPrefabData::GetInt(marker) != 0)
			continue;
		// The marker is kept with the player, so the purchases are cleared once for each marker
		// and not at every start.
		ServerPrefabData::SetInt(marker, 1);
		data->purchasedItems.clear();
	}
	inited = true;
	// The list is built here because CheckDate returns early when no period has ended, and the
	// list would then stay empty.
	MakeShopItemList();
	CheckDate();
}

void SpecialShopManager::CheckDate() {
	const DateTime today = std::chrono::floor<std::chrono::days>(Util::GetNowDateTime());
	const bool isNewDay = Util::IsLaterDay(data->dailyStartDate);
	// A week that ends later than a new one would was begun by a clock that was ahead.
	const std::optional<DateTime> lastDay = Util::TryDateTimeParse(data->weeklyStartDate);
	// The week holds while its last day is today or up to three days ahead. If today is the 10th,
	// a last day from the 10th to the 13th holds, while the 9th is over and the 14th is too far
	// off.
	const bool isNewWeek = !lastDay || *lastDay < today || *lastDay - today > std::chrono::days(daysOfWeek - 1);
	if (!isNewDay && !isNewWeek)
		return;
	if (isNewDay) {
		// The dates have to change before MakeShopItemList runs, since the amounts are drawn from
		// them.
		data->dailyStartDate = Util::ToTimeText(today);
		Forget(BeginnerDailyGold);
		Forget(DailyRaidTicket);
	}
	if (isNewWeek) {
		data->weeklyStartDate = Util::NowOnTime(daysOfWeek - 1);
		Forget(WeeklyGold);
	}
	MakeShopItemList();
	owner.Save(SaveNeed::High);
}

void SpecialShopManager::Forget(eSpecialShopItemID id) {
	std::erase(data->purchasedItems, id);
}

void SpecialShopManager::MakeShopItemList() {
	using enum eSpecialShopType;
	const std::string& day = data->dailyStartDate;
	// Replaces the whole list, so a pointer from GetItem must not be kept beyond this call.
	specialShopItemList = {
	    {BeginnerDaily, BeginnerDailyGold, eAssetType::Gold, DrawGold(day), 4},
	    {Daily, DailyFreeJewel, eAssetType::Jewel, 50, 1},
	    {Daily, DailyRaidTicket, eAssetType::SingleRaidTicket, Draw(day, 1, 3), 1},
	    {Weekly, WeeklyGold, eAssetType::Gold, DrawGold(data->weeklyStartDate), 2},
	};
	renewed();
}

void SpecialShopManager::Update() {
	// Looking once in 120 frames is enough, as Purchase checks the date itself.
	if (inited && FrameNumber() % 120 == 0)
		CheckDate();
}

int64_t SpecialShopManager::GetDiffSecForFreeJewel() const {
	// Anything above 0 would do: CanClaimed then refuses until the record is loaded.
	if (!inited)
		return 999;
	if (data->freeJewelClaimedDate.empty())
		return 0;
	// A claim 1,800 seconds ago leaves 5,400. A claim in the future makes the rest longer than the
	// delay itself, which counts as ready.
	const int64_t left = FREE_JEWEL_DELAY_SEC - Util::GetDiffSec(Util::Now(), data->freeJewelClaimedDate);
	return left > FREE_JEWEL_DELAY_SEC ? 0 : left; // the clock was ahead
}

int64_t SpecialShopManager::GetDiffSecForDaily() const {
	return Util::GetDiffSec(Util::GetAddDayTime(data->dailyStartDate, 1), Util::Now());
}

int64_t SpecialShopManager::GetDiffSecForWeekly() const {
	// The date is the last day of the week, so one day more is its end.
	return Util::GetDiffSec(Util::GetAddDayTime(data->weeklyStartDate, 1), Util::Now());
}

int64_t SpecialShopManager::GetDiffSecForBeginner() const {
	const std::string& created = owner.userSaveData.createDate;
	// An account without a creation date gets 0, and Purchase then refuses the beginner offer.
	return created.empty() ? 0 : Util::GetDiffSec(Util::GetAddDayTime(created, beginnerDays), Util::Now());
}

// -- purchases

const SpecialShopItem* SpecialShopManager::GetItem(eSpecialShopItemID id) const {
	const auto item = std::ranges::find(specialShopItemList, id, &SpecialShopItem::itemID);
	return item == specialShopItemList.end() ? nullptr : &*item;
}

bool SpecialShopManager::CanClaimed(eSpecialShopItemID id) const {
	if (id == DailyFreeJewel)
		return GetDiffSecForFreeJewel() < 1;
	return std::ranges::find(data->purchasedItems, id) == data->purchasedItems.end();
}

Outcome SpecialShopManager::Purchase(eSpecialShopItemID id) {
	// This has to come before GetItem, because a new period replaces the list that the offer
	// points into.
	if (inited)
		CheckDate(); // the day may have ended while the player looked
	const SpecialShopItem* const offer = GetItem(id);
	if (!offer || (offer->shopType == eSpecialShopType::BeginnerDaily && GetDiffSecForBeginner() <= 0))
		return eOutcome::NotOffered;
	if (!CanClaimed(id))
		return eOutcome::NotNow;
	if (id == DailyRaidTicket && owner.GetRealMaxStage(eStageMode::Forest) < stageForRaidTicket)
		return {eOutcome::StageLocked,
		        Format(Locale::Text("{0} 스테이지를 클리어해야 구매 할 수 있습니다."), stageForRaidTicket)};
	// The payment is the last condition, so that a refusal for another reason costs nothing. For
	// the free jewels it consumes 0.
	if (!owner.ConsumeAsset(eAssetType::Jewel, offer->NeedJewelAmount()))
		return NotEnough(eAssetType::Jewel, offer->NeedJewelAmount());

	if (id == DailyFreeJewel)
		data->freeJewelClaimedDate = Util::Now();
	else
		data->purchasedItems.push_back(id);
	Util::GiveRewards(owner, {{.assetType = offer->returnAssetType, .amount = offer->GetTotalAmount()}},
	                  id == DailyFreeJewel ? "SpecialShopFreeJewel" : "SpecialShopItem");
	owner.Save(SaveNeed::High);
	return eOutcome::Done;
}

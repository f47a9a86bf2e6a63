/*
 * Keeps the daily count of region stones and works out which stone a roll brings. The Util
 * functions read the drop table; StageJewelData holds one count per stone, bounded by a daily
 * limit, and turns itself into stored text and back. StageJewelManager loads that text in Init,
 * starts a new day there or in Update, and fires `changed` after each of these steps. Increases
 * change only memory until SaveData is called.
 */
#include "battle/stage_jewels.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "data/wrong_clock.h"
#include "foundation/bi.h"
#include "foundation/day.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "foundation/record.h"
#include "foundation/time.h"
#include "items/item_data.h"

#include <algorithm>

namespace {

const RegisterPart<StageJewelManager> part;

// This order is shared by the region numbers, the columns of dropRates and the stored counts, so
// moving an entry would give old counts to another stone.
constexpr eItemID jewels[] = {eItemID::EmeraldJewel, eItemID::SolarJewel, eItemID::FrostJewel,
                              eItemID::CrimsonJewel, eItemID::AbyssJewel, eItemID::LightJewel};

// A row for each region, a column for each stone.
constexpr float dropRates[][StageJewelData::kinds] = {
    {0.05f, 0.0007f, 0.0005f, 0.0003f, 0.0002f, 0.0001f}, {0.001f, 0.04f, 0.0005f, 0.0003f, 0.0002f, 0.0001f},
    {0.001f, 0.0007f, 0.03f, 0.0003f, 0.0002f, 0.0001f},  {0.0012f, 0.001f, 0.0008f, 0.025f, 0.0004f, 0.0002f},
    {0.0014f, 0.0012f, 0.001f, 0.0007f, 0.02f, 0.0003f},  {0.0018f, 0.0015f, 0.0012f, 0.0008f, 0.0006f, 0.015f},
};

struct StoredJewels {
	std::string time;
	std::vector<Bi> amount;
	FIELDS(StoredJewels, time, amount)
};

// Cut down to midnight, so two moments of one day compare equal.
DateTime GetToday() {
	return std::chrono::floor<std::chrono::days>(Util::GetNowDateTime());
}

} // namespace

// -- drops

float Util::GetJewelDropRate(eStageMode region, eItemID jewel) {
	const auto* const found = std::ranges::find(jewels, jewel);
	// The cast turns a negative region into a huge number, so one comparison covers both ends.
	// Region 1 with FrostJewel reads row 1, column 2: 0.0005.
	if (size_t(region) >= std::size(dropRates) || found == std::end(jewels))
		return 0;
	return dropRates[size_t(region)][found - std::begin(jewels)];
}

eItemID Util::GetDroppedJewel(eStageMode region, int32_t roll) {
	int32_t total = 0;
	for (const eItemID jewel : jewels) {
		// The weights are stacked, so a roll brings one stone at most. With weights of 500 and 7,
		// a roll of 503 misses the first stone and is below 507, which gives the second.
		total += ToWeight(GetJewelDropRate(region, jewel));
		if (roll < total)
			return jewel;
	}
	return eItemID::None;
}

std::optional<ItemInfo> Util::GetCurrentStageDropJewel() {
	const size_t region = size_t(GameState::Current().stageMode);
	return region < std::size(jewels) ? ItemData::GetItem(jewels[region]) : std::nullopt;
}

// -- the day's counts

size_t StageJewelData::GetJewelIndex(eItemID jewel) {
	const auto* const found = std::ranges::find(jewels, jewel);
	// Items outside the list share slot 0, so callers should pass only the six stones.
	return found == std::end(jewels) ? 0 : size_t(found - std::begin(jewels));
}

bool StageJewelData::CanGetItem(eItemID jewel) const {
	const size_t slot = GetJewelIndex(jewel);
	return counts[slot] < GetMaxJewelCount(slot);
}

void StageJewelData::SetAmount(eItemID jewel, int32_t increase) {
	const size_t slot = GetJewelIndex(jewel);
	// The sum is made in 64 bits so that it can't overflow before clamping. In slot 0, 95 plus 10
	// stops at 100; a negative increase stops at 0.
	counts[slot] = int32_t(std::clamp<int64_t>(int64_t(counts[slot]) + increase, 0, GetMaxJewelCount(slot)));
}

float StageJewelData::GetProgress() const {
	return Util::GetPassedShareOfDay();
}

std::string StageJewelData::GetRemainTime() const {
	return Util::GetRemainTimeInfoTextType2(Util::GetSecToMidnight());
}

std::string StageJewelData::ToJson() const {
	return Util::Serialize(StoredJewels{time, {counts.begin(), counts.end()}});
}

void StageJewelData::Read(const std::string& json) {
	const std::optional<StoredJewels> stored = Util::Deserialize<StoredJewels>(json);
	// Too few amounts leave the present counts and time untouched; surplus ones are ignored.
	if (!stored || stored->amount.size() < kinds)
		return;
	time = stored->time;
	for (size_t slot = 0; slot < kinds; slot++)
		counts[slot] = stored->amount[slot].Clamp(0, GetMaxJewelCount(slot));
}

// -- from day to day

void StageJewelManager::Join(GameFlow& flow) {
	flow.start.Fill("StageJewelManager", OfPlayer(&StageJewelManager::Init));
}

static const bool joins = GameFlow::Add("StageJewelManager", &StageJewelManager::Join);

void StageJewelManager::Init() {
	const std::string stored = ServerPrefabData::GetString("StageJewelData");
	try {
		data.Read(stored);
	} catch (const JsonError& error) {
		Log::Error("The stones of the day cannot be read: " + std::string(error.what()), stored);
		// Keeps StartDay from overwriting the stored text with zeros.
		unreadable = true;
	}
	// Counts from before this marker begin anew once.
	const bool isOld = ServerPrefabData::GetInt("SJR") != 2;
	if (isOld)
		ServerPrefabData::SetInt("SJR", 2);
	day = GetToday();
	// Old counts are dropped even if they are from today. Where text was stored, the reset is
	// saved with high need.
	if (isOld || Util::IsLaterDay(data.time))
		StartDay(!stored.empty());
	inited = true;
	changed();
}

void StageJewelManager::StartDay(bool force) {
	day = GetToday();
	data.time = Util::NowOnTime(0);
	data.DoReset();
	if (!unreadable)
		SaveData(force ? SaveNeed::High : SaveNeed::Usual);
}

void StageJewelManager::SaveData(SaveNeed need) const {
	ServerPrefabData::SetStringWithGoods("StageJewelData", data.ToJson());
	owner.Save(need);
}

void StageJewelManager::Update() {
	// The cheap comparison of days comes before the look at the stored time. A clock set back
	// changes the day but isn't later, so the counts stay. Outside the stages the new day waits.
	if (!inited || !GameState::Current().InStages() || day == GetToday() || !Util::IsLaterDay(data.time))
		return;
	StartDay(true);
	changed();
}

void StageJewelManager::DoIncreaseAmount(eItemID jewel, int32_t increase) {
	data.SetAmount(jewel, increase);
	// From here on there is a real count to store, so saving at a new day is allowed again.
	unreadable = false;
	changed();
}

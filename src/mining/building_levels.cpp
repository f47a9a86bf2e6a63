// The levels of the refinery and the smithy, and what the smithy works with.
#include "data/name_table.h"
#include "data/place_names.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "mining/mining_signals.h"
#include "mining/user_village_data.h"

#include <algorithm>
#include <cmath>

namespace {

// Stands for 100 %, so 1500 is 1.5 %. Each row of `odds` must add up to it, because
// GetRandomItemQuality relies on finding its draw within the row.
constexpr int32_t maxProbability = 100'000;

// By smithy level and `eVillageItemQuality`, from C to M.
constexpr int32_t odds[][6] = {
    {90000, 10000},
    {80000, 15000, 5000},
    {70000, 20000, 8000, 2000},
    {60000, 25000, 10000, 4000, 1000},
    {50000, 30000, 13000, 5000, 1500, 500},
};

// The index is the level to be reached: level 2 needs stage 50, level 6 stage 1000.
constexpr int32_t stagesOfLevels[] = {0, 0, 50, 100, 300, 500, 1000};

// A level outside the table needs no stage.
int32_t GetStageOfLevel(int32_t level) {
	return level > 0 && level < int32_t(std::size(stagesOfLevels)) ? stagesOfLevels[level] : 0;
}

float GetProgress(int32_t exp, int32_t need) {
	return std::clamp(float(exp) / float(need), 0.0f, 1.0f);
}

std::string GetProgressInfo(int32_t level, float progress) {
	return Format("{0} Lv({1}%)", level, ExtensionMethods::ToPercent(progress, 0));
}

// Adds in 64 bits and keeps the result between 0 and `most`. What goes beyond is lost, and a
// negative increase takes away.
int32_t Add(int32_t value, int32_t increase, int32_t most) {
	return int32_t(Util::Clamp(int64_t(value) + increase, 0, most));
}

} // namespace

int32_t Util::GetRequireStageToLevelUpRefinery(int32_t level) {
	return GetStageOfLevel(level);
}

int32_t Util::GetRequireStageToLevelUpSmithy(int32_t level) {
	return GetStageOfLevel(level);
}

// Looks at the stage first, so a player who lacks both is told of the stage. The callers have
// dealt with the highest level before, and the price is left to LevelUp.
Outcome UserVillageData::FindObstacle(int32_t level, int32_t exp, int32_t needExp) const {
	if (const int32_t stage = GetStageOfLevel(level + 1); owner.GetRealMaxStage(eStageMode::Forest) < stage)
		return {eOutcome::StageLocked, Format(Locale::Text("{0} 스테이지({1})를 클리어 해야 합니다."), stage,
		                                      Util::GetStageModeTitle(eStageMode::Forest))};
	if (exp < needExp)
		return {eOutcome::NotEnoughExp, Locale::Text("레벨업에 필요한 경험치가 부족합니다.")};
	return eOutcome::Done;
}

// Works on the fields of either building through the references. Payment comes first, so a refusal
// leaves level and experience as they were. Listeners are told after both have changed, and the
// save holds the new state.
Outcome UserVillageData::LevelUp(int32_t& level, int32_t& exp, int64_t jewels, int64_t gold) {
	if (const Outcome paid = Pay(jewels, gold); !paid)
		return paid;
	level++;
	exp = 0;
	owner.Tell(&MiningSignals::levelChanged);
	owner.Save();
	return eOutcome::Done;
}

// -- the refinery

int32_t UserVillageData::GetNeedRefineryExpForLevelUp(int32_t level) {
	// The fourth power of the next level, times 40: level 1 needs 2 * 2 * 2 * 2 * 40 = 640, level
	// 5 needs 51,840.
	const int32_t square = (level + 1) * (level + 1);
	return square * square * 40;
}

// Stops at what the level needs. More experience is lost until the level goes up, so LevelUp can
// start again from 0 without dropping a surplus.
void UserVillageData::IncreaseRefineryExp(int32_t exp) {
	refineryExp = Add(refineryExp, exp, GetNeedRefineryExpForLevelUp(refineryLevel));
}

float UserVillageData::GetRefineryProgress() const {
	return GetProgress(refineryExp, GetNeedRefineryExpForLevelUp(refineryLevel));
}

std::string UserVillageData::GetRefineryProgressInfo() const {
	return GetProgressInfo(refineryLevel, GetRefineryProgress());
}

int64_t UserVillageData::GetNeedAmountJewelForRefineryLevelUp() const {
	// The price jumps at level 6: 5000 jewels at level 5, then 12,000.
	return int64_t(refineryLevel) * (refineryLevel < 6 ? 1000 : 2000);
}

int64_t UserVillageData::GetNeedAmountGoldForRefineryLevelUp() const {
	// Grows with the square of the level: 7,500,000 at level 5 and, with the higher factor,
	// 18,000,000 at level 6.
	return int64_t(refineryLevel) * refineryLevel * (refineryLevel < 6 ? 300'000 : 500'000);
}

float UserVillageData::GetRefiningRate(int32_t plusLevel) const {
	// Level 1 gives 0.2 and each further level 0.05 more. With `plusLevel` 1, level 3 counts as 4
	// and gives 0.35.
	return float(refineryLevel + plusLevel - 1) * 0.05f + 0.2f;
}

Outcome UserVillageData::FindObstacleToRefineryLevelUp() const {
	if (IsMaxRefineryLevel())
		return {eOutcome::AtMaximum, Locale::Text("정제소가 최대 레벨에 도달해 더 이상 레벨업 할 수 없습니다.")};
	return FindObstacle(refineryLevel, refineryExp, GetNeedRefineryExpForLevelUp(refineryLevel));
}

Outcome UserVillageData::LevelUpRefinery() {
	// Checked here again, so a caller that has not asked beforehand cannot skip a condition.
	if (const Outcome obstacle = FindObstacleToRefineryLevelUp(); !obstacle)
		return obstacle;
	return LevelUp(refineryLevel, refineryExp, GetNeedAmountJewelForRefineryLevelUp(),
	               GetNeedAmountGoldForRefineryLevelUp());
}

// -- the smithy

int32_t UserVillageData::GetNeedSmithyExpForLevelUp(int32_t level) {
	// The third power of the next level, times 80: 640 at level 1, 10,000 at level 4.
	return (level + 1) * (level + 1) * (level + 1) * 80;
}

void UserVillageData::IncreaseSmithyExp(int32_t exp) {
	smithyExp = Add(smithyExp, exp, GetNeedSmithyExpForLevelUp(smithyLevel));
}

float UserVillageData::GetSmithyProgress() const {
	return GetProgress(smithyExp, GetNeedSmithyExpForLevelUp(smithyLevel));
}

std::string UserVillageData::GetSmithyProgressInfo() const {
	return GetProgressInfo(smithyLevel, GetSmithyProgress());
}

int64_t UserVillageData::GetNeedAmountGoldForSmithyLevelUp() const {
	return int64_t(smithyLevel) * smithyLevel * 300'000;
}

Outcome UserVillageData::FindObstacleToSmithyLevelUp() const {
	if (IsMaxSmithyLevel())
		return {eOutcome::AtMaximum, Locale::Text("영혼의 대장간이 최대 레벨에 도달해 더 이상 레벨업 할 수 없습니다.")};
	return FindObstacle(smithyLevel, smithyExp, GetNeedSmithyExpForLevelUp(smithyLevel));
}

Outcome UserVillageData::LevelUpSmithy() {
	if (const Outcome obstacle = FindObstacleToSmithyLevelUp(); !obstacle)
		return obstacle;
	return LevelUp(smithyLevel, smithyExp, GetNeedAmountJewelForSmithyLevelUp(), GetNeedAmountGoldForSmithyLevelUp());
}

void UserVillageData::IncreaseSoulCount(int32_t count) {
	soulCount = Add(soulCount, count, GetMaxSoulCountForStack(0));
}

// Taking more than there is leaves 0 and reports nothing, so whether the souls suffice must be
// known before.
void UserVillageData::ConsumeSoulCount(int32_t count) {
	IncreaseSoulCount(-count);
}

std::string UserVillageData::GetSoulName() {
	return Locale::Text("영혼");
}

// Each level adds a kind of ingot, and the simplest is needed most. At level 2, three items take
// 18, 12 and 6 of the first three ingots. SetCount holds each stack at its maximum, however many
// items are asked for.
std::vector<MineItemInfo> UserVillageData::GetMaterialsForItemProduct(int32_t items) const {
	const int32_t kinds = smithyLevel + 1;
	std::vector<MineItemInfo> materials;
	for (int32_t i = 0; i < kinds; i++) {
		materials.push_back({eMineOreID(int32_t(eMineOreID::RefinedOre1) + i)});
		materials.back().SetCount(int64_t(items) * 2 * (kinds - i));
	}
	return materials;
}

void UserVillageData::IncreaseTotalProductCount(int32_t count) {
	totalProductCount = Add(totalProductCount, count, std::numeric_limits<int32_t>::max());
	owner.Tell(&PlayerSignals::questCounted, eQuestID::VillageProductingItem, count);
}

// Rounds down below 0 as well: with 25 items left and sets of 10 it gives 2, with one item too
// many -1, where a whole-number division would give 0.
int32_t UserVillageData::GetRemainBeginnerModeProductCount(int32_t itemsOfASet) const {
	return Util::ToWhole<int32_t>(
	    std::floor(float(GetNeedCountForBeginnerMode() - totalProductCount) / float(itemsOfASet)));
}

// Takes levels 1 to 5, one for each row. The list has six entries at every level, as the places a
// row leaves out are 0. Its size before each addition is the quality of the entry.
std::vector<ProductProbabilityInfo> UserVillageData::GetProbabilityListForInfo(int32_t level) {
	std::vector<ProductProbabilityInfo> list;
	for (const int32_t probability : odds[level - 1])
		list.push_back({eVillageItemQuality(list.size()), probability});
	return list;
}

std::string ProductProbabilityInfo::GetProbabilityText() const {
	return ExtensionMethods::ToDecimalPointFormat(float(probability) / maxProbability * 100, 1) + "%";
}

// Walks along the row and takes off each share that the draw has passed. At level 2, a draw of
// 92,000 leaves 12,000 after the first 80,000; this is below 15,000, so the quality is 1. The draw
// stays below the sum of the row, which ends the loop in time.
eVillageItemQuality UserVillageData::GetRandomItemQuality() const {
	int32_t draw = Game::Current().random.Range(0, maxProbability);
	int32_t quality = 0;
	while (draw >= odds[smithyLevel - 1][quality])
		draw -= odds[smithyLevel - 1][quality++];
	return eVillageItemQuality(quality);
}

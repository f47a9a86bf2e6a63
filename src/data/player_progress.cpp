// How far the player has come, and what depends on it.
#include "data/common_definition.h"
#include "data/event_record.h"
#include "data/guild_research.h"
#include "data/item_kinds.h"
#include "data/ranks.h"
#include "data/signals.h"
#include "data/stages.h"
#include "data/stats.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/numbers.h"
#include "foundation/time.h"

#include <cmath>

namespace {

// A player without the guild part gets 0, which leaves the drop rates at their base.
float ResearchOf(const UserData& player, eMasterResearchType type) {
	const GuildResearch* const guild = player.Find<GuildResearch>();
	return guild ? guild->GetMasterEffectValue(type) : 0;
}

template<size_t count>
int64_t PriceOfNext(const int64_t (&prices)[count], int32_t bought) {
	// After the last step the price stays: with {100, 200, 400, 600, 800, 1000} the first purchase
	// costs 100, the sixth and all later ones 1000.
	return prices[std::min(size_t(bought), count - 1)];
}

// Now and then others hear of a new record.
void TellOthers(eStageMode region, int32_t stage, int32_t forestRecord) {
	// Whatever the region, the forest record decides: it must be at least 10 and a multiple of
	// `STAGE_DRAGON`, and then chance has its say.
	if (forestRecord < 10 || forestRecord % CommonDefinition::STAGE_DRAGON != 0 ||
	    Game::Current().random.Range(0, 5) != 0)
		return;
	RequestSendEventInfo event;
	event.eventType = eEventType::StageClear;
	event.eventValue = stage;
	event.stageLevel = int32_t(region);
	Util::SendEvent(event);
}

} // namespace

// The cleared stage may go down, the two maxima cannot: clearing 40 with maxima of 100 sets only
// `cs` to 40. A region outside the arrays throws at `at`.
void UserData::SetClearedStageLevel(int32_t stage) {
	const eStageMode region = userSaveData.currentStageMode;
	int32_t& currentMax = userSaveData.ms.at(size_t(region));
	int32_t& realMax = userSaveData.rs.at(size_t(region));
	// Made before the maxima move, so that listeners, and the test for a new record below, see the
	// old ones.
	const StageCleared cleared{region, stage, currentMax, realMax};
	userSaveData.cs.at(size_t(region)) = stage;
	currentMax = std::max(currentMax, stage);
	realMax = std::max(realMax, stage);
	if (!IsMyData())
		return;
	PlayerSignals::Current().stageCleared(cleared);
	if (stage > cleared.oldRealMax)
		TellOthers(region, stage, GetRealMaxStage(eStageMode::Forest));
}

// A factor of 0 stands for that of the current region. The points grow faster than the stage:
// stage 1 with factor 2 gives (1 + 1) * 3 * 2 = 12.
int64_t UserData::GetAmountRebirthPoint(int32_t clearedStage, float factor) const {
	if (clearedStage < 1)
		return 0;
	if (factor == 0)
		factor = Util::GetRebirthPointFactor(userSaveData.currentStageMode);
	const int64_t points = Util::ToWhole(Util::Power(float(clearedStage), 1.3f));
	return Util::ToWhole(factor * float(points + 1) * 3);
}

int64_t UserData::GetAmountJewelForDoubleRebirthPoint() const {
	const int32_t stage = GetCurrentMaxStage(userSaveData.currentStageMode);
	return stage < 100 ? 5 : Util::ToWhole(Util::Power(float(stage) / 20, 1.1f)) + 5;
}

float UserData::GetItemDropRate(eStageMode region) const {
	// Goes by the real maximum of the region: a record of 99 still has 25%, one of 100 has 5%.
	return GetRealMaxStage(region) < 100 ? 0.25f : 0.05f;
}

float UserData::GetMaterialDropRate(int32_t stage) {
	// Rises from 40% to 60% and is full at stage 100; stage 50 gives 50%.
	return std::clamp(float(stage) / 500 + 0.4f, 0.4f, 0.6f);
}

// The rates grow with the binary logarithm of the stage, so doubling it adds one level. Stage 1024
// is level 10 and gives, without research, 0.01% for S, 0.1% for A and 7% for B. Research adds to
// A and B but not to S, and the clamps hold them to 1%, 10% and 30%. Other qualities get 1.
float UserData::GetItemDropQualityRate(eItemQuality quality, int32_t stage) const {
	// Stages below 1 count as 1, since the logarithm of 0 is not finite.
	const float level = float(std::log2(double(std::max(stage, 1))));
	switch (quality) {
	case eItemQuality::S:
		return std::clamp(level * 0.001f * 0.01f, 0.0f, 0.01f);
	case eItemQuality::A:
		return std::clamp(level * 0.01f * 0.01f + ResearchOf(*this, eMasterResearchType::MagicItemChangeA), 0.0f, 0.1f);
	case eItemQuality::B:
		// The 0.03 taken off means that without research B starts only above stage 8, where the
		// level is 3.
		return std::clamp(level * 0.01f - 0.03f + ResearchOf(*this, eMasterResearchType::MagicItemChangeB), 0.0f, 0.3f);
	default:
		return 1;
	}
}

int64_t UserData::GetAmountForExpandInventorySlot() const {
	return PriceOfNext({100, 200, 400, 600, 800, 1000}, userSaveData.expandedInventoryRow);
}

int64_t UserData::GetAmountForExpandRuneSlot() const {
	return PriceOfNext({200, 400, 600, 800, 1000}, userSaveData.expandedRuneInventoryCol);
}

int64_t UserData::GetAmountForExpandArtifactSlot() const {
	return PriceOfNext({100, 200, 400, 600, 800, 1000}, userSaveData.expandedArtifactRow);
}

void UserData::IncreaseAutoLevelUpHour(int32_t hours) {
	// The total stays between 1 and 4 hours, so what goes beyond 4 is lost: 3 plus 2 gives 4.
	userSaveData.autoLevelUpTotalHour = std::clamp(userSaveData.autoLevelUpTotalHour + hours, 1, 4);
}

void UserData::IncreaseAutoExtractHour(int32_t hours) {
	userSaveData.autoExtractTotalHour = std::clamp(userSaveData.autoExtractTotalHour + hours, 1, 4);
}

std::string UserData::GetPortrait() const {
	return Util::GetPortrait(userSaveData.portraitIndex);
}

std::string UserData::GetBadgeIcon() const {
	return Util::GetRankIcon(eRankGrade(userSaveData.badgeLevel));
}

std::string UserData::GetBadgeName() const {
	return Util::GetRankName(eRankGrade(userSaveData.badgeLevel));
}

std::string UserData::GetTotalBattleRecord() const {
	// Multibyte languages write the count and its word together; the others need a space between
	// them.
	const char* const pattern =
	    Locale::IsMultibyteLanguage() ? "{0}: {1}{2}, {3}{4}   {5}: {6}%" : "{0}: {1} {2} {3} {4}   {5}: {6}%";
	const MyPvPInfoClass& record = userSaveData.myPvPInfo;
	return Format(pattern, Locale::Text("총 전적"), record.totalBattleWin, Locale::Text("승"), record.totalBattleLose,
	              Locale::Text("패"), Locale::Text("승률"), userSaveData.GetWinRate());
}

int32_t UserData::GetElapsedCreateDay() const {
	return Util::GetDiffDay(Util::Now(), userSaveData.createDate);
}

// Only `Resist` gains here, by the rank in `WorldStage`; the gain for `Cooltime` comes through
// `GetTopRankerPlusMaxFloatValue`. Other stats get 0 from both.
float UserData::GetTopRankerPlusFloatValue(eStatType stat) const {
	return stat == eStatType::Resist ? Util::GetTopRankerResistBuff(userSaveData.GetRanking(ePvPType::WorldStage)) : 0;
}

float UserData::GetTopRankerPlusMaxFloatValue(eStatType stat) const {
	return stat == eStatType::Cooltime ? Util::GetTopRankerCooltimeBuff(userSaveData.GetRanking(ePvPType::WorldStage))
	                                   : 0;
}

/*
 * Lets silver quests earn for the player: each open quest gathers frame time and pays silver when
 * its cycle is full. The constant row gives cycle and required stage, while level, open state and
 * elapsed time are saved. Prices and pay grow with the position in the table, and artifacts change
 * some of them. Opening and levelling up take silver through Buy before they change the quest, and
 * ResetQuest starts everything over with only the first quest open.
 */
#include "guide/quest_data.h"

#include "data/guide_state.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "items/artifact_data.h"
#include "items/user_artifact_data.h"

#include <algorithm>
#include <cmath>

using Util::Power, Util::ToLong;

namespace {

const RegisterPart<QuestData> part(5);

// The row number is the quest's saved id, and through Grade it also sets prices and pay. Moving a
// row would change what existing saves refer to.
constexpr QuestInfo::Row rows[] = {
    {"낚시 바늘 손질", "s_062", 1, 0},   {"얼음 자르기", "sk_n06", 3, 0},    {"덫 설치하기", "s_031", 5, 0},
    {"무기 손질", "s_004", 7, 0},        {"말벌 쫓아내기", "J_02", 10, 50},  {"멀록 처치", "ff_03", 15, 100},
    {"전투 훈련하기", "rmn09", 20, 200}, {"활 쏘기 연습", "s_143", 25, 300}, {"늑대 사냥", "s_058", 30, 400},
    {"과일 심기", "sk_f_10", 15, 500},   {"열쇠 만들기", "s_142", 10, 600},
};

float AbilityOf(const UserData& player, eArtifactAbilityType ability) {
	// Without artifact data the ability is 0, which leaves the amounts below unchanged.
	const UserArtifactData* const artifacts = player.Find<UserArtifactData>();
	return artifacts ? artifacts->GetAllocatedAbilityValue(ability) : 0;
}

} // namespace

QuestInfo::QuestInfo(QuestData& parent, int32_t number) : row(rows[number]), parent(parent) {
	id = number;
	isOpen = number == 0;
}

// -- amounts. They are 32-bit floats in just this order.

int64_t QuestInfo::GetRewardAmount(int32_t increaseLevel) const {
	// Added in 64 bits, because level plus increaseLevel could overflow an int32_t. The first
	// quest at level 1 comes to 1.2 * 3 * 1 * 1 * 2 = 7.2 before ToLong.
	const float levels = float(int64_t(level) + increaseLevel);
	return ToLong(Power(1.2f, float(Grade())) * 3 * float(row.timeFactor) * levels * 2);
}

int64_t QuestInfo::GetGainAmount() const {
	const float bonus = AbilityOf(parent.owner, eArtifactAbilityType::QuestRewardIncrease);
	return ToLong((1 + bonus) * float(GetRewardAmount()));
}

int64_t QuestInfo::GetQuestOpenAmount() const {
	const int64_t amount = ToLong(Power(2.5f, float(Grade())) * 9 * float(row.timeFactor));
	// The discount is taken from the already whole price. For the second quest that price is 2.5 *
	// 2.5 * 9 * 3 = 168.75 before ToLong.
	return amount - ToLong(AbilityOf(parent.owner, eArtifactAbilityType::QuestOpenCostDecrease) * float(amount));
}

int64_t QuestInfo::GetLevlUpNeedAmount(int32_t increaseLevel, int64_t limit) const {
	const float ofLevel = Power(1.1f, float(Grade())) * 2 * float(row.timeFactor);
	int64_t amount = 0;
	// Adds up the levels from the dearest down, each made whole by itself: two levels for the
	// first quest at level 1 cost 6.6 and 4.4 before ToLong. It stops once the limit is exceeded,
	// which keeps a huge increaseLevel from looping on after the answer is clear.
	for (int64_t more = increaseLevel; more > 0 && amount <= limit; more--)
		amount = Util::SaturatedAdd(amount, ToLong(ofLevel * float(level + more)));
	return amount;
}

// -- buying

bool QuestInfo::IsUnlocked() const {
	return parent.owner.GetRealMaxStage(eStageMode::Forest) >= row.openStageLevel;
}

Outcome QuestInfo::Buy(int64_t silver) {
	if (!parent.owner.ConsumeAsset(eAssetType::Silver, silver))
		return NotEnough(eAssetType::Silver, silver);
	parent.owner.Save();
	return eOutcome::Done;
}

Outcome QuestInfo::DoOpen() {
	// Only the first closed quest whose stage has been cleared may be opened.
	if (parent.GetNextQuest() != this)
		return eOutcome::NotOffered;
	const Outcome result = Buy(GetQuestOpenAmount());
	if (!result)
		return result;
	isOpen = true;
	if (parent.owner.IsMyData()) {
		// Both missions are reported, and MissionData takes only the one that is current.
		for (const eMissionID mission : {eMissionID::QuestOpen, eMissionID::ReQuestOpen})
			GuideState::Current().taskDone(mission);
		if (parent.IsOpenedAllQuest())
			parent.owner.Tell(&PlayerSignals::questCounted, eQuestID::AllSilverQuestOpen, 1);
	}
	return result;
}

Outcome QuestInfo::DoLevelUp(int32_t increaseLevel) {
	// The last test keeps level from overflowing when it is raised below.
	if (!isOpen || increaseLevel < 1 || increaseLevel > INT32_MAX - level)
		return eOutcome::NotOffered;
	const int64_t silver = parent.owner.GetAssetAmount(eAssetType::Silver);
	// The silver at hand serves as the limit: a sum cut short is already above it and so cannot be
	// paid.
	if (!Buy(GetLevlUpNeedAmount(increaseLevel, silver)))
		return eOutcome::NotEnoughAsset;
	level += increaseLevel;
	return eOutcome::Done;
}

// -- time

int32_t QuestInfo::GetRemainTime() const {
	// Rounded up, so 2.6 seconds show as 3. After a long frame it can fall below zero, which
	// GetRemainTimeString cuts off.
	return int32_t(std::ceil(float(row.timeFactor) - sumTime));
}

std::string QuestInfo::GetRemainTimeString() const {
	const RemainTimeInfo info = Util::GetRemainTimeMinInfo(std::max(GetRemainTime(), 0));
	return Format("{0:D2}:{1:D2}", info.min, info.sec);
}

// What the last frame of a cycle took too long is lost.
void QuestInfo::Update(float seconds) {
	if (!isOpen)
		return;
	// The payment comes on the call after the one that filled the cycle, and the time of that
	// paying call is not counted.
	if (sumTime < float(row.timeFactor)) {
		sumTime += seconds;
		return;
	}
	sumTime = 0;
	parent.owner.IncreaseAsset(eAssetType::Silver, GetGainAmount());
}

void QuestInfo::Reset() {
	level = 1;
	isOpen = false;
	sumTime = 0;
}

// -- all of them

QuestData::QuestData(UserData& owner) : SavePart(owner) {
	// GetNextQuest hands out pointers into this list, so it must not grow later.
	questList.reserve(std::size(rows));
	for (int32_t number = 0; number < int32_t(std::size(rows)); number++)
		questList.emplace_back(*this, number);
}

QuestInfo* QuestData::GetNextQuest() {
	const auto next = std::ranges::find_if(questList, [](const QuestInfo& quest) { return !quest.IsOpened(); });
	return next == questList.end() ? nullptr : &*next;
}

int64_t QuestData::GetTotalOfflineSilver(int64_t totalSec) const {
	int64_t total = 0;
	for (const QuestInfo& quest : questList) {
		if (!quest.isOpen)
			continue;
		// While away a cycle takes three times as long, and one that has begun counts in full: 10
		// seconds with a 3-second quest are 10 / 9, hence 2 cycles.
		const float cycles = std::ceil(float(totalSec) / (float(quest.row.timeFactor) * 3));
		const int64_t silver = Util::SaturatedMultiply(quest.GetGainAmount(), Util::ToWhole<int32_t>(cycles));
		total = std::max<int64_t>(Util::SaturatedAdd(total, silver), 0);
	}
	return total;
}

void QuestData::ResetQuest() {
	for (QuestInfo& quest : questList)
		quest.Reset();
	QuestInfo& first = questList.front();
	// Reset closed this one too, and without it no silver would come in.
	first.isOpen = true;
	const float needle = AbilityOf(owner, eArtifactAbilityType::GoldenFishingNeedle);
	// The artifact lets the first quest start higher: 0.125 gives 12.5 and so level 13. Without it
	// the level is 1.
	first.level = std::max(Util::ToWhole<int32_t>(std::ceil(100 * needle)), 1);
}

void QuestData::Update() {
	for (QuestInfo& quest : questList)
		quest.Update(FrameTime());
}

std::string QuestData::Write() {
	return Entries(questList, [](const QuestInfo& quest) { return quest.id; });
}

void QuestData::Read(const std::string& text) {
	// Unlike in MissionData, unreadable text throws here, as does an id outside the table. Quests
	// without a stored entry keep their state.
	TakeEntries<0>(Util::Deserialize<SafeList<QuestInfoClass>>(text).value(), [this](const QuestInfoClass& stored) {
		QuestInfo& quest = questList.at(size_t(stored.id));
		// Stored values are brought back into range: a level of at least 1 and a time within one
		// cycle.
		quest.level = std::max(stored.level, 1);
		quest.isOpen = stored.isOpen;
		quest.sumTime = std::clamp(stored.sumTime, 0.0f, float(quest.row.timeFactor));
		return stored.id;
	});
}

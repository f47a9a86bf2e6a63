/*
 * Keeps the daily and the weekly goals, which share one table of rows and differ in target, pay
 * and length. Counted events arrive through a signal and raise both lists; a goal that fills up
 * can be claimed once until its period ends. A check on loading and on every 60th frame starts a
 * list over when its time is up, which also drops rewards nobody claimed. Saves hold only the
 * progress and the first days, while titles, targets and pay come from the table. Stored goals
 * that the table lacks are carried along and written back.
 */
#include "guide/daily_quest_data.h"

#include "data/place_names.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/time.h"

#include <algorithm>
#include <chrono>

namespace {

const RegisterPart<DailyQuestData> part(11);

// GetTitle recognises the dungeon rows by this very text, so a dungeon row with another title
// would lose its dungeon's name.
constexpr std::string_view dungeonTitle = "{0} 던전 클리어하기";

// clang-format off
constexpr DailyQuestInfo::Row rows[] = {
	{eQuestID::KillEnemy,              "적 처치하기",                        "",                               30,  40, "s_020"},
	{eQuestID::StageClear,             "스테이지 클리어하기",                "",                               5,   80, "sk_n09"},
	{eQuestID::KillDragon,             "드래곤 처치하기",                    "",                               3,   80, "s_064"},
	{eQuestID::PvPNormal,              "일반 PvP 전투하기",                  "",                               1,   40, "y_01"},
	{eQuestID::PvPSeason,              "시즌 PvP 전투하기",                  "",                               1,   60, "y_01"},
	{eQuestID::ClearDungeon1,          dungeonTitle,                         "",                               1,   40, ""},
	{eQuestID::ClearDungeon2,          dungeonTitle,                         "",                               1,   40, ""},
	{eQuestID::ClearDungeon3,          dungeonTitle,                         "",                               1,   40, ""},
	{eQuestID::VillageRefiningOre,     "제련소에서 광석 제련하기",           "",                               3,   60, "s_076"},
	{eQuestID::VillageProductingItem,  "영혼의 대장간에서 아이템 제작하기",  "",                               3,   60, "s_076"},
	{eQuestID::AllSilverQuestOpen,     "모든 실버 퀘스트 오픈하기",          "",                               1,   40, "y_nn03"},
	{eQuestID::HeroSilverLevelUp,      "영웅 실버 레벨업하기",               "",                               200, 40, "icon_64x64_24", "spellIcon1"},
	{eQuestID::HeroSilverLevelUpToMax, "영웅 실버 최대 레벨 달성하기",       "",                               1,   40, "icon_64x64_24", "spellIcon1"},
	{eQuestID::Rebirth,                "환생하기",                           "",                               3,   60, "skill41"},
	{eQuestID::HeroReinforceLevelUp,   "영웅 강화 레벨업하기",               "",                               10,  60, "icon_64x64_67", "spellIcon1"},
	{eQuestID::HeroSkillLevelUp,       "영웅 스킬 레벨업하기",               "",                               1,   80, "icon_64x64_69", "spellIcon1"},
	{eQuestID::SummonHeroCard,         "영웅 카드 소환하기",                 "",                               1,   40, "sk_n08"},
	{eQuestID::PromotionHero,          "영웅 승급하기",                      "또는 영웅 카드 소환 광고 시청",  1,   40, "icon_64x64_56", "spellIcon1"},
	{eQuestID::SummonMinerCard,        "광부 카드 소환하기",                 "",                               1,   40, "sk_n08"},
	{eQuestID::PromotionMiner,         "광부 승급하기",                      "또는 광부 카드 소환 광고 시청",  1,   40, "icon_64x64_56", "spellIcon1"},
	{eQuestID::ArtifactLevelUp,        "유물 아이템 레벨업하기",             "",                               3,   40, "s_102"},
};
// clang-format on

struct DailyQuestDataClass {
	std::string dailyQuestDay;
	std::string weeklyQuestDay;
	SafeList<DailyQuestInfoClass> _dailyQuestList;
	SafeList<DailyQuestInfoClass> _weeklyQuestList;
	FIELDS(DailyQuestDataClass, dailyQuestDay, weeklyQuestDay, _dailyQuestList, _weeklyQuestList)
};

// Works by distance from ClearDungeon1, so the dungeon quests must follow each other in eQuestID
// in the order of eDungeonType. Call it only for those quests; GetIcon does so for each row
// without an icon.
eDungeonType DungeonOf(eQuestID questID) {
	return eDungeonType(int32_t(questID) - int32_t(eQuestID::ClearDungeon1));
}

// The pointer leads into the vector itself and holds only until that vector grows or is replaced.
DailyQuestInfo* Find(std::vector<DailyQuestInfo>& goals, eQuestID questID) {
	const auto found = std::ranges::find(goals, questID, &DailyQuestInfo::questID);
	return found == goals.end() ? nullptr : &*found;
}

// Goals are matched by questID, not by place, so the rows can be reordered without harm to a save.
// A goal that the save lacks keeps the progress it has, and of two entries with the same questID
// the later one wins.
void Take(SafeList<DailyQuestInfoClass>& stored, DailyQuestList& list, std::vector<std::string>& unknown) {
	// This replaces the earlier list, so it has to come before the loop adds the goals that have
	// no row.
	unknown = std::move(stored.unread);
	for (const DailyQuestInfoClass& one : stored) {
		if (DailyQuestInfo* const goal = Find(list.goals, one.questID))
			static_cast<DailyQuestInfoClass&>(*goal) = one;
		else
			unknown.push_back(Util::Serialize(one));
	}
}

// Copies only the stored part of each goal, since the list's elements are the base class; row,
// target and pay stay out of the save.
SafeList<DailyQuestInfoClass> Put(const DailyQuestList& list, const std::vector<std::string>& unknown) {
	SafeList<DailyQuestInfoClass> stored;
	stored.assign(list.goals.begin(), list.goals.end());
	stored.unread = unknown;
	return stored;
}

} // namespace

// -- a goal

DailyQuestInfo::DailyQuestInfo(const Row& row, bool isWeeklyQuest)
    : DailyQuestInfoClass{row.questID}, row(row), maxCount(row.maxCount * (isWeeklyQuest ? 10 : 1)),
      rewardAmount(row.rewardAmount * (isWeeklyQuest ? 6 : 1)) {}

// The sum is made in 64 bits, so a huge increase cannot overflow before it is cut to the target.
// With a target of 30, 28 + 5 becomes 30.
void DailyQuestInfo::IncreaseCount(int32_t increaseCount) {
	count = int32_t(std::clamp<int64_t>(int64_t(count) + increaseCount, 0, maxCount));
}

void DailyQuestInfo::ResetData() {
	count = 0;
	claimed = false;
}

// A goal that is reached but not yet claimed still shows its numbers, such as "30/30".
std::string DailyQuestInfo::GetProgressInfo() const {
	return claimed ? Locale::Text("완료") : Format("{0}/{1}", count, maxCount);
}

std::string DailyQuestInfo::GetTitle() const {
	if (row.title == dungeonTitle)
		return Format(Locale::Text(row.title), Util::GetDungeonName(DungeonOf(questID)));
	return row.hint.empty() ? Locale::Text(row.title)
	                        : Format("{0}({1})", Locale::Text(row.title), Locale::Text(row.hint));
}

std::string DailyQuestInfo::GetIcon() const {
	return row.icon.empty() ? Util::GetDungeonIcon(DungeonOf(questID)) : std::string(row.icon);
}

// -- a period

DailyQuestList::DailyQuestList(bool isWeekly) : isWeekly(isWeekly), firstDay(Util::NowOnTime(0)) {
	goals.reserve(std::size(rows));
	// Each goal keeps a reference to its row, which is valid because the table lives as long as
	// the program. KillEnemy asks for 30 and pays 40 in the daily list, and asks for 300 and pays
	// 240 in the weekly one.
	for (const DailyQuestInfo::Row& row : rows)
		goals.emplace_back(row, isWeekly);
}

bool DailyQuestList::CanClaim() const {
	return std::ranges::any_of(goals, &DailyQuestInfo::CanClaim);
}

// The period ends at midnight, a whole number of days after firstDay. At 18:30:00 on its first day
// the daily list has 19800 seconds left.
std::string DailyQuestList::GetRemainTimeInfo() const {
	return Util::GetRemainTimeInfoTextType3(Util::GetDiffSec(Util::GetAddDayTime(firstDay, GetDays()), Util::Now()));
}

// Since a full goal returns early, `reached` fires only on the call that fills it, not on later
// events. A questID without a row is ignored.
void DailyQuestList::IncreaseCount(eQuestID questID, int32_t increaseCount) {
	DailyQuestInfo* const goal = Find(goals, questID);
	if (!goal || goal->IsMaxCount())
		return;
	goal->IncreaseCount(increaseCount);
	if (goal->CanClaim())
		reached();
}

// A first day that lies ahead comes from a clock that was wrong.
bool DailyQuestList::IsOver() const {
	// The text may come from a save, so it is read with the variant that returns nothing;
	// DateTimeParse would open the popup that ends the game.
	const std::optional<DateTime> first = Util::TryDateTimeParse(firstDay);
	const DateTime now = Util::GetNowDateTime();
	// An unreadable day counts as over, which lets the next Begin repair it. The end itself
	// belongs to the new period: a week is over at the midnight seven days after its first.
	return !first || now < *first || now >= *first + std::chrono::days(GetDays());
}

bool DailyQuestList::Begin() {
	if (!IsOver())
		return false;
	// The new period starts today and not where the old one ended, so a long absence causes one
	// restart, and a week runs from whichever day it began.
	firstDay = Util::NowOnTime(0);
	for (DailyQuestInfo& goal : goals)
		goal.ResetData();
	// Comes last, so that listeners find the new day and the emptied goals.
	begun();
	return true;
}

// -- both

DailyQuestData::DailyQuestData(UserData& owner) : SavePart(owner) {
	PlayerSignals::Current().questCounted.Connect(this, [this](eQuestID questID, int32_t count) {
		// Each instance connects to the same signal, and this keeps the player's events out of the
		// goals of other UserData.
		if (!this->owner.IsMyData())
			return;
		dailyQuestList.IncreaseCount(questID, count);
		weeklyQuestList.IncreaseCount(questID, count);
	});
}

ClaimResult DailyQuestData::Claim(DailyQuestInfo& goal) {
	const Outcome outcome = Util::GetClaimOutcome(owner, goal.CanClaim());
	if (!outcome)
		return {outcome};
	// Marked before the payment, because GiveClaimed ends with the save, which has to hold both
	// the mark and the jewels.
	goal.claimed = true;
	return Util::GiveClaimed(owner, goal.rewardAmount, "DailyQuestReward");
}

// Adds up the pay and gives it in one go, so there is one entry and one save: goals of 40 and 80
// give 120. When nothing can be claimed it returns before any change.
ClaimResult DailyQuestData::ClaimAll(DailyQuestList& list) {
	const Outcome outcome = Util::GetClaimOutcome(owner, list.CanClaim());
	if (!outcome)
		return {outcome};
	int64_t jewels = 0;
	for (DailyQuestInfo& goal : list.goals) {
		if (!goal.CanClaim())
			continue;
		goal.claimed = true;
		jewels += goal.rewardAmount;
	}
	return Util::GiveClaimed(owner, jewels, list.isWeekly ? "WeeklyQuestReward" : "DailyQuestReward");
}

void DailyQuestData::Update() {
	if (FrameNumber() % 60 == 0 && GameState::Current().inited)
		DoUpdate();
}

void DailyQuestData::DoUpdate() {
	// Both calls are made before the test; inside the || a new day would keep the week from being
	// checked.
	const bool newDay = dailyQuestList.Begin();
	const bool newWeek = weeklyQuestList.Begin();
	if (newDay || newWeek)
		owner.Save(SaveNeed::High);
}

std::string DailyQuestData::Write() {
	return Whole(DailyQuestDataClass{dailyQuestList.firstDay, weeklyQuestList.firstDay, Put(dailyQuestList, unknown[0]),
	                                 Put(weeklyQuestList, unknown[1])});
}

void DailyQuestData::Read(const std::string& text) {
	DailyQuestDataClass stored = Util::Deserialize<DailyQuestDataClass>(text).value();
	// The days are taken over unchecked; IsOver deals with bad ones when DoUpdate runs.
	dailyQuestList.firstDay = std::move(stored.dailyQuestDay);
	weeklyQuestList.firstDay = std::move(stored.weeklyQuestDay);
	Take(stored._dailyQuestList, dailyQuestList, unknown[0]);
	Take(stored._weeklyQuestList, weeklyQuestList, unknown[1]);
}

// What the player of --headless does with quests, goals and missions.

#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "guide/archivement_data.h"
#include "guide/daily_quest_data.h"
#include "guide/mission_data.h"
#include "guide/quest_data.h"
#include "guide/repect_mission_manager.h"

#include <ranges>

namespace {

// Claims whatever is ready and counts the claims that were paid. A refusal is no error here, it
// just is not counted.
class ClaimHabit : public Habit {
public:
	void Play(UserData& player) override {
		DailyQuestData& goals = player.Get<DailyQuestData>();
		IsPaid(goals.ClaimAll(goals.dailyQuestList));
		IsPaid(goals.ClaimAll(goals.weeklyQuestList));
		IsPaid(player.Get<RepectMissionManager>().Claim());
		ArchivementData& steps = player.Get<ArchivementData>();
		// Each paid claim moves a ladder on by one step, so the inner loop ends at the first
		// refusal. With nothing claimed and a highest stage of 35, StageClear pays for 10, 20 and
		// 30 and stops at 40, and DragonKill pays for 20.
		for (const EnumNames::Entry& region : NamesOf(eStageMode()).Entries())
			for (const eArchivementLadder ladder : {eArchivementLadder::StageClear, eArchivementLadder::DragonKill})
				while (IsPaid(steps.Claim(ladder, eStageMode(region.value)))) {
				}
	}

	std::string Tell(const UserData&) const override { return Format("claims {0}", claims); }

	std::string Describe(const UserData& player) const override {
		std::string text;
		const DailyQuestData& goals = player.Get<DailyQuestData>();
		for (const DailyQuestList* list : {&goals.dailyQuestList, &goals.weeklyQuestList})
			for (const DailyQuestInfo& goal : list->goals)
				text += Format("{0} {1} {2}\n", EnumName(goal.questID), goal.count, goal.claimed);
		return text;
	}

private:
	// Counts calls and not goals: a ClaimAll that pays for five goals adds 1.
	bool IsPaid(const ClaimResult& result) {
		claims += result.outcome == eOutcome::Done;
		return result.outcome == eOutcome::Done;
	}

	int64_t claims = 0;
};

// Opens new quests first and then levels, so a quest opened in this call can be levelled in it
// too.
class QuestHabit : public Habit {
public:
	// The last ones pay best.
	void Play(UserData& player) override {
		QuestData& quests = player.Get<QuestData>();
		// Ends when no quest is left or when one cannot be opened; without the break the same
		// quest could come back for ever.
		while (QuestInfo* const next = quests.GetNextQuest())
			if (!next->DoOpen())
				break;
		for (QuestInfo& quest : std::views::reverse(quests.questList))
			quest.DoLevelUp(10);
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const QuestInfo& quest : player.Get<QuestData>().questList)
			text += Format("quest {0} {1} {2}\n", quest.id, quest.level, quest.isOpen);
		return text;
	}
};

// A newcomer does the missions; the habits begin after them.
class MissionHabit : public Habit {
public:
	// Play is not overridden here, so this habit adds only its lines to the description.
	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const MissionInfo& mission : player.Get<MissionData>().GetMissionList())
			text += Format("{0} {1} {2}\n", EnumName(mission.missionID), mission.completed, mission.getReward);
		return text;
	}
};

// These constants exist for their initialisers, which register the habits while the program
// starts.
const bool missions = Habit::Add<MissionHabit>("Missions", 5);
const bool claims = Habit::Add<ClaimHabit>("Claims", 10);
const bool quests = Habit::Add<QuestHabit>("Quests", 20);

} // namespace

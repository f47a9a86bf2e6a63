#pragma once

#include "data/save_part.h"
#include "data/signals.h"
#include "guide/claims.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct DailyQuestInfoClass {
	eQuestID questID = eQuestID::KillEnemy;
	int32_t count = 0;
	bool claimed = false;
	FIELDS(DailyQuestInfoClass, questID, count, BoolToInt(claimed))
};

// A goal of the day or of the week, and how far the player is.
class DailyQuestInfo : public DailyQuestInfoClass {
public:
	// The same for both: a week has ten times the target, and pays six times as much.
	struct Row {
		eQuestID questID;
		std::string_view title; // goes through Locale::Text
		std::string_view hint;  // likewise; some titles name another way
		int32_t maxCount;
		int32_t rewardAmount; // jewels
		std::string_view icon;
		std::string_view atlas = "spellIcon2";
	};

	DailyQuestInfo(const Row& row, bool isWeeklyQuest);

	const Row& row;
	const int32_t maxCount;
	const int32_t rewardAmount; // jewels

	bool IsMaxCount() const { return count >= maxCount; }
	bool CanClaim() const { return IsMaxCount() && !claimed; }
	bool IsCompleted() const { return IsMaxCount() && claimed; }
	// Stays between 0 and the target.
	void IncreaseCount(int32_t increaseCount);
	void ResetData();

	float GetProgress() const { return float(count) / float(maxCount); }
	std::string GetProgressInfo() const;
	std::string GetTitle() const;
	std::string GetIcon() const;
};

// The goals of one period. They start over when it ends.
class DailyQuestList : public Object {
public:
	explicit DailyQuestList(bool isWeekly);

	const bool isWeekly;
	std::string firstDay; // its midnight
	std::vector<DailyQuestInfo> goals;

	Signal<> reached; // a goal, so that there is something to claim
	Signal<> begun;   // the next period

	bool CanClaim() const;
	std::string GetRemainTimeInfo() const;

	void IncreaseCount(eQuestID questID, int32_t increaseCount);
	// Starts over when the time has come, and tells whether it did.
	bool Begin();

private:
	int32_t GetDays() const { return isWeekly ? 7 : 1; }
	bool IsOver() const;
};

// What the player does every day and every week. `PlayerSignals::questCounted` counts for both at once.
class DailyQuestData : public SavePart {
public:
	explicit DailyQuestData(UserData& owner);

	DailyQuestList dailyQuestList{false};
	DailyQuestList weeklyQuestList{true};

	ClaimResult Claim(DailyQuestInfo& goal);
	// Everything that is reached.
	ClaimResult ClaimAll(DailyQuestList& list);

	void Update() override;
	void Loaded() override { DoUpdate(); }

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	void DoUpdate();

	std::vector<std::string> unknown[2]; // goals of other versions, which go back into the save
};

#pragma once

#include "data/outcome.h"
#include "data/save_part.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class QuestData;

struct QuestInfoClass {
	int32_t id = 0;
	int32_t level = 1;
	bool isOpen = false;
	float sumTime = 0; // seconds of the running cycle
	FIELDS(QuestInfoClass, AsBi(id), AsBi(level), BoolToInt(isOpen), sumTime)
};

// One of the jobs that bring silver. Once open it pays at the end of each cycle, until a rebirth closes it.
class QuestInfo : public QuestInfoClass {
public:
	struct Row {
		std::string_view title; // goes through Locale::Text
		std::string_view icon;
		int32_t timeFactor;     // seconds of a cycle
		int32_t openStageLevel; // of the first region, which has to be cleared; 0 for none
	};

	QuestInfo(QuestData& parent, int32_t number);

	const Row& row;

	static constexpr std::string_view atlas = "spellIcon2";

	// What a cycle pays at this many levels more, without the artifact's bonus.
	int64_t GetRewardAmount(int32_t increaseLevel = 0) const;
	// What it pays now.
	int64_t GetGainAmount() const;
	int64_t GetQuestOpenAmount() const;
	// Beyond the limit it is no longer exact.
	int64_t GetLevlUpNeedAmount(int32_t increaseLevel, int64_t limit = INT64_MAX) const;

	// Quests open one after the other.
	Outcome DoOpen();
	Outcome DoLevelUp(int32_t increaseLevel);

	// Whether the stage that it asks for was ever cleared.
	bool IsUnlocked() const;
	// Nothing is left to do for the player.
	bool IsOpened() const { return isOpen || !IsUnlocked(); }

	int32_t GetRemainTime() const;
	std::string GetRemainTimeString() const;
	float GetProgress() const { return sumTime / float(row.timeFactor); }

	void Update(float seconds);
	void Reset();

private:
	Outcome Buy(int64_t silver);
	int32_t Grade() const { return id + 1; }

	QuestData& parent;
};

// The silver quests of a player, which pay by themselves while the game runs, and a third of it while the player is
// away.
class QuestData : public SavePart {
public:
	explicit QuestData(UserData& owner);

	std::vector<QuestInfo> questList; // in the order of their ids

	// The one that can be opened now; nothing when all are open or wait for their stage.
	QuestInfo* GetNextQuest();
	bool IsOpenedAllQuest() { return !GetNextQuest(); }

	// What the open quests earn while the player is away.
	int64_t GetTotalOfflineSilver(int64_t totalSec) const;
	// At a rebirth all begin anew.
	void ResetQuest();

	void Update() override;

protected:
	std::string Write() override;
	void Read(const std::string& text) override;
};

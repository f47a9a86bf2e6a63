#pragma once

#include "data/kept_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"

#include <cstdint>
#include <string>

class ItemInfo;

struct RaidLuckyBoxData {
	int32_t point = 0;
	int32_t todayPoint = 0; // gained on the day below
	std::string today;
	FIELDS(RaidLuckyBoxData, KeysFrom(1), AsBi(point), AsBi(todayPoint), today)
};

// Make up for raids that brought no equipment: enough points buy a piece of choice.
class RaidLuckyPoints : public UserPart {
public:
	static constexpr int32_t mostPoints = 300;
	static constexpr int32_t mostPointsOfADay = 200;
	static constexpr int32_t gain = 5;
	static constexpr int32_t loss = 120;

	using UserPart::UserPart;
	~RaidLuckyPoints() override { Leave(); }

	void Init();

	int32_t GetPoint() const { return data->point; }
	int32_t GetTodayPoint() const;

	// For each reward of a raid.
	void OnRaidRewarded(bool equipment);

	static int32_t NeedPointForExchange(const ItemInfo& item);
	// Chance gives the item its values, and it waits in the mailbox.
	Outcome Exchange(ItemInfo& item);

	Signal<> changed;

private:
	KeptRecord<RaidLuckyBoxData> data{"RaidLuckyBoxData"};
};

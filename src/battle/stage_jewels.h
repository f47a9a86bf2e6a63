#pragma once

#include "data/save_part.h"
#include "engine/signal.h"
#include "foundation/game_kinds.h"
#include "foundation/time.h"
#include "items/item_info.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>

enum class SaveNeed;
struct GameFlow;

// The stones of the regions: each of the six is at home in one, but drops in all of them.
namespace Util {

float GetJewelDropRate(eStageMode region, eItemID jewel);
// What a roll from 0 to 9999 brings, `eItemID::None` for nearly all.
eItemID GetDroppedJewel(eStageMode region, int32_t roll);
// The stone that is at home in the running region.
std::optional<ItemInfo> GetCurrentStageDropJewel();

} // namespace Util

// How many stones of each kind the player got today. There is a limit for each.
class StageJewelData {
public:
	static constexpr size_t kinds = 6;

	// The number of its home region.
	static size_t GetJewelIndex(eItemID jewel);
	static int32_t GetMaxJewelCount(size_t slot) { return slot < 3 ? 100 : 80; }

	int32_t GetAmount(eStageMode region) const { return counts.at(size_t(region)); }
	int32_t GetAmount(eItemID jewel) const { return counts[GetJewelIndex(jewel)]; }
	bool CanGetItem(eItemID jewel) const;
	// Stays between 0 and the limit.
	void SetAmount(eItemID jewel, int32_t increase);
	void DoReset() { counts = {}; }

	// The part of the day that is over.
	float GetProgress() const;
	std::string GetRemainTime() const;

	std::string ToJson() const;
	// Takes the counts of a stored day. Throws a JsonError when the text cannot be read.
	void Read(const std::string& json);

	std::string time; // when the day began

private:
	std::array<int32_t, kinds> counts{};
};

// Keeps the day's stones: they survive a restart and begin anew at midnight.
class StageJewelManager : public UserPart {
public:
	using UserPart::UserPart;

	static void Join(GameFlow& flow);

	// Once the player's list of small values is there.
	void Init();
	void Update() override;

	StageJewelData& GetStageJewelData() { return data; }
	void DoIncreaseAmount(eItemID jewel, int32_t increase);
	void SaveData(SaveNeed need) const;
	Signal<> changed;

private:
	void StartDay(bool force);

	StageJewelData data;
	DateTime day;
	bool inited = false;
	bool unreadable = false; // what is stored; it stays until there is something better to store
};

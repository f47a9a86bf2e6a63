/*
 * Holds the fixed tables of ores, ingots and mines, and answers from them for a stack or a mine.
 * The numbers of the ids are places in these tables: an ore has the number of its mine, and its
 * ingot the same number counted from 100. Stacks from outside pass through Check first, because
 * the lookups of a stack expect a known id.
 */
#include "mining/mine_items.h"

#include "data/name_table.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "mining/refinery_boosts.h"

#include <algorithm>

namespace {

struct MineItemRow {
	const char* name;
	const char* icon;
	float refineRate;
	int64_t gold;
};

constexpr int32_t firstIngot = int32_t(eMineOreID::RefinedOre1);

constexpr MineItemRow ores[] = {
    {"동", "ore1", 0.8f, 200},     {"아연", "ore2", 0.75f, 200}, {"철", "ore3", 0.7f, 200},
    {"망간", "ore4", 0.65f, 200},  {"주석", "ore5", 0.6f, 200},  {"창연", "ore6", 0.55f, 200},
    {"휘안석", "ore7", 0.5f, 200},
};
constexpr MineItemRow ingots[] = {
    {"동 주괴", "ingot1", 0.8f, 200},      {"아연 주괴", "ingot2", 0.8f, 600},  {"철 주괴", "ingot3", 0.8f, 1200},
    {"망간 주괴", "ingot4", 0.8f, 2000},   {"주석 주괴", "ingot5", 0.8f, 3000}, {"창연 주괴", "ingot6", 0.8f, 4400},
    {"휘안석 주괴", "ingot7", 0.8f, 6000},
};

struct MineRow {
	float miningRate;
	int32_t stage; // that opens it
};

// In the order of the mines. GetRequireStageToUnlockMine uses the ore's number as the index, so it
// must not be given an ingot.
constexpr MineRow mines[] = {{1.0f, 0}, {0.9f, 10}, {0.8f, 50}, {0.7f, 100}, {0.6f, 300}, {0.5f, 500}, {0.4f, 1000}};

// Id 2 is the third ore and 102 the third ingot. The numbers between the two ranges, such as 50,
// give null.
const MineItemRow* FindRow(int32_t id) {
	if (id >= 0 && id < int32_t(std::size(ores)))
		return &ores[id];
	if (id >= firstIngot && id < firstIngot + int32_t(std::size(ingots)))
		return &ingots[id - firstIngot];
	return nullptr;
}

// Whoever has a stack has taken it from the tables, or checked it where it came in.
const MineItemRow& RowOf(eMineOreID id) {
	return *FindRow(int32_t(id));
}

} // namespace

// 9990 and 20 more become 9999, and taking too many leaves 0. The callers add in 64 bits, so the
// sum arrives here whole.
void MineItemInfo::SetCount(int64_t newCount) {
	count = int32_t(Util::Clamp(newCount, 0, maxCount));
}

// The third ore takes 50 seconds, or 25 with the boost. The times are multiples of ten, so the
// half is exact.
int32_t MineItemInfo::GetNeedSecToRefineBySpeedUp() const {
	return Util::IsEnabledSpeedUpRefinener() ? GetNeedSecToRefine() / 2 : GetNeedSecToRefine();
}

std::string MineItemInfo::GetNeedTimeForRefine() const {
	return Util::GetRemainTimeInfoShortText2(GetNeedSecToRefine(), true);
}

float MineItemInfo::GetRefineRate() const {
	return RowOf(id).refineRate;
}

int64_t MineItemInfo::GetGoldAMountForPurchase() const {
	return RowOf(id).gold;
}

std::string MineItemInfo::GetName() const {
	return Locale::Text(RowOf(id).name);
}

std::string MineItemInfo::GetIcon() const {
	return RowOf(id).icon;
}

std::string MineItemInfo::GetToolTip() const {
	const std::string use =
	    IsRefined()
	        ? Locale::Text("정제된 광석으로 영혼의 아이템 제작 재료로 사용 됩니다.")
	        : Format("{0}({1}: {2}%)", Locale::Text("미정제된 광물로 정제소에서 정제를 해야 사용할 수 있습니다."),
	                 Locale::Text("기본 정제율"), ExtensionMethods::ToPercent(GetRefineRate(), 0));
	return Format("{0}({1})\r\n{2}", GetName(), Format(Locale::Text("{0}개"), count), use);
}

std::optional<MineItemInfo> MineItemData::GetItem(int32_t id) {
	return FindRow(id) ? std::optional(MineItemInfo{eMineOreID(id)}) : std::nullopt;
}

// Only for an ore: an ingot's number would lead past the last ingot.
MineItemInfo MineItemData::GetRefinedItem(eMineOreID ore) {
	return {eMineOreID(firstIngot + int32_t(ore))};
}

// Keeps the order of the known stacks. An unknown one is written back to text and joins those that
// could not be read before.
SafeList<MineItemInfo> MineItemData::Check(SafeList<MineItemInfo> stacks) {
	SafeList<MineItemInfo> known;
	known.unread = std::move(stacks.unread);
	for (MineItemInfo& stack : stacks) {
		if (!FindRow(int32_t(stack.id))) {
			known.unread.push_back(Util::Serialize(stack));
			continue;
		}
		// Not idle: it brings a stored count into range, 12,000 down to 9999 and -5 up to 0.
		stack.SetCount(stack.count);
		known.push_back(stack);
	}
	return known;
}

MineItemInfo Util::GetMineItem(eMineType mine) {
	return {eMineOreID(mine)};
}

float Util::GetDefaultMiningRate(eMineType mine) {
	return mines[size_t(mine)].miningRate;
}

int32_t Util::GetRequireStageToUnlockMine(eMineOreID ore) {
	return mines[size_t(ore)].stage;
}

// The last mine is ruled out first, whatever stage the player has reached.
bool Util::IsMineOpen(const UserData& player, eMineType mine) {
	return mine < eMineType::Mine7 &&
	       player.GetRealMaxStage(eStageMode::Forest) >= GetRequireStageToUnlockMine(GetMineItem(mine).id);
}

/*
 * Turns a stored total of advert points into a level from 1 to 7, and the level into bonus rates
 * and gifts sent by mail. The level itself is not stored: GetVIPLevel works it out from
 * viewedCount at each call, and the rates, the progress and the right to a gift follow from it.
 * Until Init has read a record or SetVIPData has set one, data is empty, the rates are 0 and no
 * gift can be claimed. SetVIPData and ClaimReward write the record back through Store, while
 * UpdateDay changes it in memory.
 */
#include "shop/ad_vip.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/item_kinds.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "data/wrong_clock.h"
#include "engine/log.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"

#include <algorithm>

namespace {

const RegisterPart<ADVIP> part;

constexpr const char* key = "ADVIPData";

// From level 2 to 8, in per cent or tickets.
struct RewardRow {
	// Index 0 belongs to level 2, so level 5 reads index 3.
	int32_t byLevel[7];
	const char* text;
	// True when the amount is a plain number; otherwise GetRewardRate divides it by 100.
	bool counts = false;
};

// clang-format off
constexpr RewardRow rewards[] = {
	{{10, 15, 20, 25, 30, 40, 45}, "스테이지 클리어 시 획득 골드량 {0}% 증가"},
	{{20, 25, 30, 35, 40, 50, 60}, "스테이지 보물 상장에서 골드 획득 시 골드량 {0}% 증가"},
	{{20, 30, 40, 50, 60, 70, 80}, "자원섬 보물 상자에서 획득 골드량 {0}% 증가"},
	{{ 0, 10, 15, 20, 25, 30, 35}, "보석으로 골드 환전 시 골드량 {0}% 증가"},
	{{ 0,  0, 10, 15, 20, 25, 30}, "환생 시 환생 포인트 {0}% 증가"},
	{{ 0,  0,  0,  5,  7,  9, 12}, "월드맵 보스 클리어 시 부적 드랍 확률 {0}% 증가"},
	{{ 0,  0,  0,  0,  1,  2,  3}, "월드맵 던전 최대 티켓 수 +{0} 증가", true},
	{{ 0,  0,  0,  0,  0,  1,  2}, "유물 탐사 최대 열쇠 수 +{0} 증가", true},
	{{ 0,  0,  0,  0,  0,  0,  2}, "레이드 던전 최대 티켓 수 +{0} 증가", true},
};

// The talismans of the levels 2 to 7, and what makes each of them the same for everybody.
constexpr struct { int32_t item, seed; } gifts[] = {{11000, 10}, {11005, 15}, {11010, 20}, {11015, 25}, {11002, 30}, {11004, 40}};
// clang-format on

int32_t AmountOf(eADVIPRewardType type, int32_t level) {
	// A level outside the table gives 0, which also keeps the index within the seven columns.
	return level < 2 || level > 8 ? 0 : rewards[size_t(type)].byLevel[level - 2];
}

} // namespace

// -- points and levels

int32_t ADVIPData::GetNeedPointForLevelUp(int32_t level) {
	// Totals since the beginning, not steps: the entry at a level is the sum at which that level
	// ends.
	constexpr int32_t needed[] = {0, 100, 300, 900, 2200, 5500, 11000, 20000, 35000};
	return level < int32_t(std::size(needed)) ? needed[std::max(level, 0)] : level * 50000;
}

int32_t ADVIPData::GetVIPLevel() const {
	int32_t level = 1;
	// Reaching a total exactly is enough: 300 points pass 100 and 300 but not 900, which makes
	// level 3. Level 7 begins at 11000 and ends the loop.
	while (level < maxLevel && viewedCount >= GetNeedPointForLevelUp(level))
		level++;
	return level;
}

float ADVIPData::GetVIPProgress() const {
	// The total of the level before is where this one began. With 500 points at level 3 that is
	// 300, so the progress is 200 of 600.
	const int32_t level = GetVIPLevel(), from = GetNeedPointForLevelUp(level - 1);
	return IsMaxLevel() ? 1 : float(viewedCount - from) / float(GetNeedPointForLevelUp(level) - from);
}

std::string ADVIPData::GetVIPProgressInfo() const {
	const int32_t level = GetVIPLevel(), from = GetNeedPointForLevelUp(level - 1);
	// The cast cuts the fraction off: 500 points read "200/600(33%)".
	return Format("{0}/{1}({2}%)", viewedCount - from, GetNeedPointForLevelUp(level) - from,
	              int32_t(GetVIPProgress() * 100));
}

AssetInfoClass ADVIPData::GetNextLevelRewardItem() const {
	// The number of gifts taken is also the index of the next one: 0 gives the gift of level 2.
	// The clamp keeps the last gift as the answer once all six are taken.
	const auto& [item, seed] = gifts[size_t(std::clamp<int32_t>(claimedRewardVIPLevel, 0, std::size(gifts) - 1))];
	return {.assetType = eAssetType::Item,
	        .amount = 1,
	        .itemID = item,
	        .itemQuility = int32_t(eItemQuality::S),
	        .randomSeed = seed,
	        .itemSpecialAbility = int32_t(eItemSpecialAbility::AllSkillLevel),
	        .binded = true};
}

// -- the player's

void ADVIP::Join(GameFlow& flow) {
	flow.inited.Connect(&DataManager::Instance(), OfPlayer(&ADVIP::Init));
	flow.stageGold.Fill("Store", [] { return Mine<ADVIP>().GetRewardRate(eADVIPRewardType::StageClearGoldIncrease); });
}

static const bool joins = GameFlow::Add("ADVIP", &ADVIP::Join);

void ADVIP::Init() {
	// If the parsing throws, the assignment does not happen and data stays as it was.
	Log::Guard([&] { data = Util::Deserialize<ADVIPData>(ServerPrefabData::GetString(key)); },
	           [] { return std::string("the loading of ") + key; });
}

void ADVIP::SetVIPData(const ADVIPData& newData) {
	data = newData;
	Store();
}

void ADVIP::Store() {
	// Needs a record, since data is dereferenced; both callers make sure of one first.
	ServerPrefabData::SetStringWithGoods(key, Util::Serialize(*data));
}

void ADVIP::UpdateDay() {
	if (!data || !Util::IsLaterDay(data->today))
		return;
	// The day moves together with the count, so another call on the same day does not clear it
	// again.
	data->today = Util::NowOnTime(0);
	data->todayViewCount = 0;
}

float ADVIP::GetRewardRate(eADVIPRewardType type) const {
	return data ? GetRewardRate(type, data->GetVIPLevel()) : 0;
}

float ADVIP::GetRewardRate(eADVIPRewardType type, int32_t level) {
	return float(AmountOf(type, level)) / (rewards[size_t(type)].counts ? 1.0f : 100.0f);
}

std::vector<eADVIPRewardType> ADVIP::GetRewards(int32_t level) {
	std::vector<eADVIPRewardType> types;
	// Level 2 lists the types 0 to 3 and level 7 all nine; any level outside 2 to 7 lists the
	// first three.
	for (int32_t type = 0; type <= (level < 2 || level > ADVIPData::maxLevel ? 2 : level + 1); type++)
		types.push_back(eADVIPRewardType(type));
	return types;
}

std::string ADVIP::GetRewardInfo(eADVIPRewardType type, int32_t level) {
	return Format(Locale::Text(rewards[size_t(type)].text), AmountOf(type, level));
}

Outcome ADVIP::ClaimReward() {
	if (!data || data->ClaimedAllReward())
		return {eOutcome::AtMaximum, Locale::Text("이미 모든 VIP 보상이 메일로 발송되었습니다.")};
	// With one gift taken the next is that of level 3, so 1 + 1 must be below the level. A player
	// at level 5 who has taken none can claim four times, one gift per call.
	if (!data->CanClaimReward())
		return eOutcome::NotReached;
	// The title and the gift both read the old count, so the mail must go out before it is raised.
	// With none taken the title says 2.
	Util::SendMail(owner, Format(Locale::Text("VIP {0} 레벨 보상"), data->claimedRewardVIPLevel + 2),
	               {data->GetNextLevelRewardItem()});
	data->claimedRewardVIPLevel++;
	Store();
	owner.Save();
	return eOutcome::Done;
}

/*
 * Offers the player one repeating mission after another and pays jewels for it. Init loads the
 * record; from then on missionCounted raises the count of the current mission, Claim pays, and
 * SetNextMission picks what follows from the player's forest record and the clear counts.
 * Finishing EquipmentPromote can start a break, during which nothing is counted or paid. Update
 * looks regularly whether the break is over or the current mission can no longer be done.
 */
#include "guide/repect_mission_manager.h"

#include "data/common_definition.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "heroes/user_character_data.h"

#include <algorithm>
#include <stdexcept>

using enum eRepectMission;

namespace {

const RegisterPart<RepectMissionManager> part;

constexpr int64_t longestBreak = 300; // minutes

// Where the text has places, they take the progress and the target.
struct MissionRow {
	std::string_view title, description;
	// With 0 NeedCountForComplete derives the target from the forest record.
	int32_t target; // 0 where it depends
	int32_t jewels;
};

// clang-format off
constexpr MissionRow rows[] = {
	{"영혼의 장비 제작({0}/{1})", "영혼의 대장간에서 장비를 제작 하세요.({0}/{1})",                           10, 30},
	{"영웅 실버 레벨업({0}/{1})", "영웅 메뉴의 레벨업 탭에서 영웅의 실버 레벨을 레벨업 하세요.({0}/{1})",       0,  20},
	{"영웅 강화 레벨업({0}/{1})", "영웅 메뉴의 강화 탭에서 영웅의 강화 레벨을 레벨업 하세요.({0}/{1})",         10, 30},
	{"장비 강화하기",             "가방 메뉴에서 장비 아이템을 강화해보세요.",                                 1,  30},
	{"환생하기",                  "영웅 강화 시 필요한 강화 포인트를 얻기 위해 환생해 보세요.",                1,  30},
	{"영웅 승급하기",             "영웅 메뉴의 영웅 소환을 통해 영웅을 소환하고 승급해 보세요.",               1,  80},
	{"장비 승급하기",
	 "가방 메뉴에서 최대 강화 레벨({0} 레벨)인 장비 아이템을 다음 장비 등급으로 승급해 보세요.",               1,  50},
};
// clang-format on

const MissionRow& RowOf(eRepectMission mission) {
	return rows[size_t(mission)];
}

// The record comes from outside.
void Check(RepectMissionData& stored) {
	// The cast turns negative values into huge ones, so a single comparison covers both ends.
	// RowOf indexes unchecked and depends on this.
	if (size_t(stored.currentMission) >= std::size(rows))
		throw std::out_of_range("a repeat mission that is none");
	// A time that cannot be parsed is dropped, so the rest of the record can still be used.
	if (!Util::TryDateTimeParse(stored.timeForReset))
		stored.timeForReset.clear();
	for (int64_t* count : {&stored.count, &stored.equipmentReinforceClearCount, &stored.equipmentPromoteClearCount})
		*count = std::max<int64_t>(*count, 0);
}

} // namespace

void RepectMissionManager::Join(GameFlow& flow) {
	flow.start.Fill("RepectMissionManager", OfPlayer(&RepectMissionManager::Init));
}

static const bool joins = GameFlow::Add("RepectMissionManager", &RepectMissionManager::Join);

RepectMissionManager::RepectMissionManager(UserData& owner) : UserPart(owner) {
	PlayerSignals::Current().missionCounted.Connect(this, &RepectMissionManager::IncreaseCount);
}

void RepectMissionManager::Init() {
	data.Load({}, &Check);
	// Comes after loading, since it may shorten or clear the stored break; PassOver then looks at
	// the loaded mission.
	CheckBreak();
	PassOver();
	changed();
}

// -- the mission that is offered

int32_t RepectMissionManager::GetForestRecord() const {
	return owner.GetRealMaxStage(eStageMode::Forest);
}

int64_t RepectMissionManager::NeedCountForComplete() const {
	const int32_t target = RowOf(data->currentMission).target;
	// The whole division makes steps of 50 stages: a record of 49 asks for 20, one of 120 for 2 *
	// 10 + 20 = 40.
	return target != 0 ? target : int64_t(GetForestRecord() / 50) * 10 + 20;
}

int64_t RepectMissionManager::GetAssetAmount() const {
	return RowOf(data->currentMission).jewels;
}

std::string RepectMissionManager::GetTitle() const {
	const int64_t target = NeedCountForComplete();
	// The count goes on rising after the target is reached, so it is capped for display.
	return Format(Locale::Text(RowOf(data->currentMission).title), std::min(data->count, target), target);
}

std::string RepectMissionManager::GetDesc() const {
	const std::string text = Locale::Text(RowOf(data->currentMission).description);
	if (data->currentMission == Rebirth)
		return Format("{0}\r\n\r\n{1}{2}", text, Util::GetNonBreakSpecialChar("*"),
		              Format(Locale::Text("{0} 스테이지 이상을 클리어해야 환생이 가능 합니다."),
		                     CommonDefinition::CAN_REBIRTH_STAGE));
	// Here the place in the text takes the enhancement level an item must have, not the progress.
	if (data->currentMission == EquipmentPromote)
		return Format(text, 10);
	const int64_t target = NeedCountForComplete();
	return Format(text, std::min(data->count, target), target);
}

void RepectMissionManager::IncreaseCount(eRepectMission mission, int32_t count) {
	// Only the player's own progress in the current mission counts; work done ahead for a later
	// one, or during a break, is lost.
	if (!owner.IsMyData() || mission != data->currentMission || IsWaiting())
		return;
	// Remembered so that reached is raised only by the count that crosses the target.
	const bool wasCompleted = IsCompleted();
	data->count = Util::SaturatedAdd(data->count, count);
	changed();
	if (IsCompleted() && !wasCompleted)
		reached();
}

// -- the next one

ClaimResult RepectMissionManager::Claim() {
	const Outcome outcome = Util::GetClaimOutcome(owner, !IsWaiting() && IsCompleted());
	if (!outcome)
		return {outcome};
	// Amount and source text are read before SetNextMission, because both depend on the current
	// mission.
	const int64_t jewels = GetAssetAmount();
	const std::string from = Format("PurchaseAsset: {0}({1})", EnumName(data->currentMission), jewels);
	SetNextMission();
	const ClaimResult result = Util::GiveClaimed(owner, jewels, from);
	changed();
	return result;
}

// Once every hero is at his cap of enhancement, that mission would stay for ever.
void RepectMissionManager::PassOver() {
	const auto canGrow = [](const UserCharacterInfo* hero) {
		return hero->reinforceLevel < hero->GetLimitReinforceMaxLevel();
	};
	// A hero below his cap keeps the mission, and so does a target already reached, whose jewels
	// can still be claimed.
	if (data->currentMission != HeroReinforce || IsCompleted() ||
	    std::ranges::any_of(owner.Get<UserCharacterData>().GetPurchasedCharacterList(), canGrow))
		return;
	SetNextMission();
	changed();
}

void RepectMissionManager::SetNextMission() {
	// Cleared before PassOver runs at the end, which would otherwise judge the new mission by the
	// old count.
	data->count = 0;
	const int32_t record = GetForestRecord();
	switch (data->currentMission) {
	case EquipmentReinforce:
		data->equipmentReinforceClearCount++;
		// Every third completion leads on to Rebirth; the others return to SmithySoulItem and
		// start the round again.
		data->currentMission = data->equipmentReinforceClearCount % 3 == 0 ? Rebirth : SmithySoulItem;
		break;
	case Rebirth:
		// From stage 500 on HeroPromote is left out. Below that it comes first and leads to
		// EquipmentPromote through the default case.
		data->currentMission = record > 499 ? EquipmentPromote : HeroPromote;
		break;
	case EquipmentPromote: {
		data->equipmentPromoteClearCount++;
		// Every sixth completion adds 5 minutes, on top of 60 from stage 500 on. The twelfth gives
		// 70 minutes there and 10 below; the first five below stage 500 give no break.
		const int64_t minutes = (record < 500 ? 0 : 60) + data->equipmentPromoteClearCount / 6 * 5;
		if (minutes > 0)
			data->timeForReset = Util::GetAddMinTime(int32_t(std::min(minutes, longestBreak)));
		data->currentMission = SmithySoulItem;
		break;
	}
	default:
		data->currentMission = eRepectMission(int32_t(data->currentMission) + 1);
	}
	// PassOver may call back into this method, but only while HeroReinforce is current, so the
	// second round ends it.
	PassOver();
}

// -- the break

int64_t RepectMissionManager::GetRemainSec() const {
	return Util::GetDiffSec(data->timeForReset, Util::Now());
}

void RepectMissionManager::CheckBreak() {
	const std::optional<DateTime> end = Util::TryDateTimeParse(data->timeForReset);
	if (!end)
		return;
	const int64_t seconds = Util::GetDiffSec(*end, Util::GetNowDateTime());
	// A clock that was ahead must not stop the missions for ever.
	if (seconds > longestBreak * 60)
		data->timeForReset = Util::GetAddMinTime(int32_t(longestBreak));
	if (seconds >= 1)
		return;
	data->timeForReset.clear();
	changed();
}

void RepectMissionManager::Update() {
	// Every 60th frame is enough for a break counted in minutes.
	if (FrameNumber() % 60 != 0)
		return;
	CheckBreak();
	// Heroes can reach their cap at any time, so this cannot wait for the next claim.
	PassOver();
}

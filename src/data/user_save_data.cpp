/*
 * Keeps the rules of a player's save record: repairs loaded values, lets boosts run out, refills
 * tickets by the clock and words the remaining times. `Read` parses and repairs a separate record
 * before it replaces the current one. Boosts are stored as the moment they end and refills as the
 * moment their period began, so nothing has to count down. `Update` looks at them every few
 * frames, but some queries write as well: they clear an ended boost or begin a ticket period.
 */
#include "data/user_save_data.h"

#include "data/common_definition.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "net/requests.h"

#include <algorithm>

namespace {

struct RequestMyPvPInfo {
	static constexpr auto api = eServerAPIType::GetMyPvPInfo;
	using Reply = MyPvPInfoClass;
};

using CommonDefinition::TIME_TO_CREATE_TICKET;

std::string LongTimeText(int64_t seconds) {
	const RemainTimeInfo info = Util::GetRemainTimeMinInfo(seconds);
	return info.min < 1 ? std::to_string(info.sec) + Locale::Text("초") : std::to_string(info.min) + Locale::Text("분");
}

std::string TimeText(int64_t seconds, bool shortInfo) {
	// A boost that has ended but was not cleared has negative seconds and shows as 0, which takes
	// the long form even when the short one is asked for.
	seconds = std::max<int64_t>(seconds, 0);
	return shortInfo && seconds > 0 ? Util::GetRemainTimeInfoShortText(seconds) : LongTimeText(seconds);
}

// The record comes from outside, also the player's own: a value without sense would break a rule for ever.
void Check(UserSaveDataOrgClass& record) {
	for (std::string* time :
	     {&record.dungeonTicketCrateTime, &record.pvpTicketCrateTime, &record.lastSaveTime, &record.finishSpeedTime,
	      &record.finishAutoLevelUpTime, &record.finishAutoExtractTime, &record.finishGoldBuffTime, &record.createDate})
		if (!Util::TryDateTimeParse(*time))
			time->clear();
	if (EnumName(record.currentStageMode).empty())
		record.currentStageMode = eStageMode::Forest;
	for (eRankGrade& grade : record.myPvPInfo.grade)
		if (EnumName(grade).empty())
			grade = eRankGrade::Bronze2;
	record.newAsset = {};
	for (int64_t& amount : record.asset)
		amount = std::max<int64_t>(amount, 0);
	for (auto* stages : {&record.cs, &record.ms, &record.rs})
		for (int32_t& stage : *stages)
			stage = std::max(stage, 0);

	// `value` is a reference, so the clamping below writes into the record itself, although the
	// loop variable is const. A formation index of 7 becomes 3.
	struct {
		int32_t& value;
		int32_t most;
	} const counts[] = {
	    {record.expandedInventoryRow, CommonDefinition::MAX_INVENTORY_ROW_COUNT},
	    {record.expandedRuneInventoryCol, CommonDefinition::MAX_RUNE_COL_COUNT},
	    {record.expandedArtifactRow, CommonDefinition::MAX_ARTIFACT_ROW_COUNT},
	    {record.maxDungeonTicketCount, CommonDefinition::MAX_DUNGEON_TICKET_COUNT},
	    {record.maxPvPTicketCount, CommonDefinition::MAX_PVP_TICKET_COUNT},
	    {record.teamFormatinoIndex, 3},
	};
	for (const auto& [value, most] : counts)
		value = std::clamp(value, 0, most);
}

} // namespace

std::string UserSaveData::Write() {
	return Util::Serialize<UserSaveDataOrgClass>(*this);
}

void UserSaveData::Read(const std::string& text) {
	UserSaveDataOrgClass record = Util::Deserialize<UserSaveDataOrgClass>(text).value();
	Check(record);
	// Assigns the record's fields alone; what `SavePart` keeps for this object stays as it is.
	static_cast<UserSaveDataOrgClass&>(*this) = std::move(record);
	loadedSaveTime = lastSaveTime;
}

void UserSaveData::Update() {
	const int64_t frame = FrameNumber();
	// At exactly 0 s left the text stays, though `IsRemainSpeedTime` already calls the boost over
	// and clears it.
	if (frame % 30 == 0 && !finishSpeedTime.empty() && GetRemainSecForSpeed() < 0)
		finishSpeedTime.clear();
	if (frame % 60 == 0) {
		UpdateTicket(eAssetType::DungeonTicket);
		UpdateTicket(eAssetType::PvPTicket);
	}
}

void UserSaveData::AddTime(std::string& finishTime, int64_t sec) {
	// A boost that ended 600 s ago and was not cleared has 3000 s left after 3600 are added.
	finishTime = finishTime.empty() ? Util::GetAddTime(sec) : Util::GetAddTime(finishTime, sec);
}

bool UserSaveData::IsRemain(std::string& finishTime, int64_t least) {
	// Needed where `least` is 0: an empty text gives 0 seconds, which would pass as a running
	// boost.
	if (finishTime.empty())
		return false;
	if (GetRemainSec(finishTime) >= least)
		return true;
	// Matters beyond this answer: the next `AddTime` then counts from now and not from the old
	// end.
	finishTime.clear();
	return false;
}

// Negative once the end has passed, but 0 when the text is empty or unreadable, so 0 alone does
// not tell whether a boost was set.
int64_t UserSaveData::GetRemainSec(const std::string& finishTime) {
	const std::optional<DateTime> time = Util::TryDateTimeParse(finishTime);
	return time ? Util::GetDiffSec(*time, Util::GetNowDateTime()) : 0;
}

std::string UserSaveData::GetRemainTimeForSpeed(bool shortInfo) const {
	const int64_t minutes = GetRemainSecForSpeed() / 60;
	// Hours are rounded up: 60 minutes still take the long form of `TimeText`, 61 show as 2 hours
	// and 121 as 3.
	return shortInfo || minutes < 61 ? TimeText(GetRemainSecForSpeed(), shortInfo)
	                                 : std::to_string((minutes + 59) / 60) + Locale::Text("시");
}

std::string UserSaveData::GetRemainTimeForAutoLevelUp(bool shortInfo) const {
	return TimeText(GetRemainSecForAutoLevelUp(), shortInfo);
}

std::string UserSaveData::GetRemainTimeForAutoExtract(bool shortInfo) const {
	return TimeText(GetRemainSecForAutoExtract(), shortInfo);
}

std::string UserSaveData::GetRemainTimeForGoldBuff(bool shortInfo) const {
	return TimeText(GetRemainSecForGoldBuff(), shortInfo);
}

int32_t UserSaveData::GetMaxTicketCount(eAssetType type) const {
	return type == eAssetType::AdSkipTicket ? CommonDefinition::MAX_ACCUMULATE_AD_SKIP_TICKET_COUNT
	       : type == eAssetType::PvPTicket  ? maxPvPTicketCount
	                                        : maxDungeonTicketCount;
}

bool UserSaveData::IsTicketFull(eAssetType type) const {
	return asset[size_t(type)] >= GetMaxTicketCount(type);
}

std::string& UserSaveData::TicketCreateTime(eAssetType type) {
	// Every type but the PvP ticket ends up at the dungeon's time, so ask for these two kinds
	// alone.
	return type == eAssetType::PvPTicket ? pvpTicketCrateTime : dungeonTicketCrateTime;
}

int64_t UserSaveData::TicketPeriod(eAssetType type) {
	std::string& begin = TicketCreateTime(type);
	const std::optional<DateTime> time = Util::TryDateTimeParse(begin);
	// The -1 sends an unset or unreadable time the same way as one in the future: the period
	// begins now, with 0 s passed.
	const int64_t passed = time ? Util::GetDiffSec(Util::GetNowDateTime(), *time) : -1;
	// A period that begins later than now comes from a clock that was wrong.
	if (passed < 0)
		begin = Util::Now();
	return std::max<int64_t>(passed, 0);
}

void UserSaveData::UpdateTicket(eAssetType type) {
	if (!GameState::Current().inited)
		return;
	// While the player is full no period runs. The next one begins when `TicketPeriod` is first
	// asked after a ticket was spent, so time spent full earns nothing.
	if (IsTicketFull(type))
		return ResetTicketCreateTime(type);
	const int64_t passed = TicketPeriod(type);
	// A long absence can hold hundreds of periods, but no more than a full set is asked for.
	const int64_t count = std::min<int64_t>(passed / TIME_TO_CREATE_TICKET, GetMaxTicketCount(type));
	if (count < 1)
		return;
	// Keeps the begun rest: at 1800 s a ticket, 4000 s give 2 tickets and the new period began 400
	// s ago. Moved before the tickets are handed out, so the same time cannot count twice if that
	// leads back here.
	TicketCreateTime(type) = Util::GetAddTime(-(passed % TIME_TO_CREATE_TICKET));
	owner.IncreaseAsset(type, count);
	owner.Save(SaveNeed::Low);
}

float UserSaveData::GetProgressToCreateTicket(eAssetType type) {
	return IsTicketFull(type) ? 1 : std::min(float(TicketPeriod(type)) / TIME_TO_CREATE_TICKET, 1.0f);
}

std::string UserSaveData::GetRemainTimeToCreateTicket(eAssetType type) {
	if (IsTicketFull(type))
		return "Max";
	const int64_t remaining = std::max<int64_t>(TIME_TO_CREATE_TICKET - TicketPeriod(type), 0);
	// Minutes are rounded down, so 119 s show as 1m. A period that is over shows 0s until
	// `UpdateTicket` has given the ticket.
	return remaining < 60 ? std::to_string(remaining) + "s" : std::to_string(remaining / 60) + "m";
}

std::string UserSaveData::GetTimeToCreateTicketTimeInfo() {
	return Util::GetRemainTimeInfoTextType3(TIME_TO_CREATE_TICKET);
}

void UserSaveData::UpdateMyPvPInfo() {
	Requests::Send<RequestMyPvPInfo>(this, {}, [this](const MyPvPInfoClass* reply) {
		// Without a reply the standing known so far stays.
		if (reply)
			myPvPInfo = *reply;
	});
}

int32_t UserSaveData::GetWinRate() const {
	const int64_t wins = myPvPInfo.totalBattleWin, battles = wins + myPvPInfo.totalBattleLose;
	// 3 wins and 1 loss give 75. The tests before it also keep the division from a total of 0.
	return wins == 0 || battles <= 0 ? 0 : Util::ToWhole<int32_t>(float(wins) / float(battles) * 100);
}

/*
 * Keeps the counts of the tickets that refill with time, sells them for jewels and describes them
 * in texts. Init loads the stored list and brings it to one entry per type, which the index access
 * of the other methods relies on. After that Update runs about once every 60 frames, gives the
 * daily advert tickets and turns elapsed time into new tickets. Each entry stores a count and a
 * date, and the refill moves that date forward instead of running a timer, so time away from the
 * game counts as well. Caps and delays are computed at each call, from the table, the bonuses and
 * the artifacts.
 */
#include "modes/ticket_manager.h"

#include "data/asset_names.h"
#include "data/common_definition.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/rewards.h"
#include "data/wrong_clock.h"
#include "engine/game.h"
#include "engine/task.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "items/artifact_data.h"
#include "items/user_artifact_data.h"

#include <algorithm>
#include <cmath>

using enum eTicketType;

namespace {

const RegisterPart<TicketManager> part;

// The table below holds these in the order of eTicketType, because RowOf uses the type as index. A
// new type needs its row at the same place.
struct TicketRow {
	int32_t cap = 5;
	int32_t refillTime = 0; // seconds; 0 for those that do not come back
	int32_t price = 5;
	eArtifactAbilityType shortens = eArtifactAbilityType::None;
	eOptionType alarm = eOptionType::RaidTicketAlarm;
};

// clang-format off
constexpr TicketRow rows[] = {
	{5, 4 * 3600, 200, eArtifactAbilityType::FairyTear},
	{3, 3 * 3600, 200, eArtifactAbilityType::DeepSeaPearl, eOptionType::WorldMapDungeonTicketAlarm},
	{5, 3 * 3600, 200, eArtifactAbilityType::SkullJuice, eOptionType::ExplorationTicketAlarm},
	{},
	{3, 5 * 3600, 500},
};
// clang-format on

const TicketRow& RowOf(eTicketType type) {
	static constexpr TicketRow none;
	// The cast turns a negative type into a huge number, so it gets the default row too. That row
	// has no refill time, which keeps such a type from being sold.
	return size_t(type) < std::size(rows) ? rows[size_t(type)] : none;
}

std::string WithoutPercent(std::string text) {
	std::erase(text, '%');
	return text;
}

// The value is a coloured text with its sign, and so is the pattern: one of the two signs goes.
std::string GetReduction(const std::string& percentage, bool keepColouredSign) {
	const std::string pattern = Locale::Text("{0}% 감소");
	// A value of 20% reads 20% 감소 either way; the choice decides whether the sign is the value's
	// own or the pattern's.
	return keepColouredSign ? Format(WithoutPercent(pattern), percentage) : Format(pattern, WithoutPercent(percentage));
}

// Returns the part that was not taken: the whole amount while the tickets are not loaded,
// otherwise 0.
int64_t Give(UserData& player, const AssetInfoClass& reward) {
	TicketManager& tickets = player.Get<TicketManager>();
	if (!tickets.IsInited())
		return reward.amount;
	tickets.IncreaseTicket(reward.assetType == eAssetType::SingleBossTicket ? PersonalBoss : PersonalRaid,
	                       reward.amount);
	return 0;
}

const RegisterGrant bossTickets(eAssetType::SingleBossTicket, &Give);
const RegisterGrant raidTickets(eAssetType::SingleRaidTicket, &Give);

} // namespace

void TicketManager::Join(GameFlow& flow) {
	flow.start.Fill("TicketManager", OfPlayer(&TicketManager::Init));
}

static const bool joins = GameFlow::Add("TicketManager", &TicketManager::Join);

TicketInfo TicketManager::MakeFull(eTicketType type) const {
	// Dated now, the daily kind would look as if today's gift had been given already.
	return {type, GetMaxTicketCount(type), type == AdSkipTicket ? Util::NowOnTime(-1) : Util::Now()};
}

void TicketManager::Init() {
	// Used for a new record and for a loaded one. It rebuilds the list in type order, so missing
	// types are added, unknown ones dropped, and of duplicates the first is kept.
	const auto complete = [this](TicketData& stored) {
		std::vector<TicketInfo> list;
		for (int32_t type = 0; type < int32_t(Max); type++) {
			const auto found = std::ranges::find(stored.ticketList, eTicketType(type), &TicketInfo::ticketType);
			// A kind that came later starts full.
			TicketInfo& entry =
			    list.emplace_back(found == stored.ticketList.end() ? MakeFull(eTicketType(type)) : *found);
			entry.count = std::max(entry.count, 0);
			// A date that cannot be read would give no start for the refill, so the period begins
			// now.
			if (!Util::TryDateTimeParse(entry.date))
				entry.date = Util::Now();
		}
		stored.ticketList = std::move(list);
	};
	TicketData fresh;
	complete(fresh);
	data.Load(std::move(fresh), complete);
	// Set only after loading, since the list has no entries to index before.
	inited = true;
	Call(this, 3, &TicketManager::CheckNew);
}

// -- how many there are

int32_t TicketManager::GetTicketCount(eTicketType type) const {
	return inited && size_t(type) < size_t(Max) ? Of(type).count : 0;
}

int32_t TicketManager::GetPlusMaxTicket(eTicketType type) const {
	int32_t plus = 0;
	plusMaxTickets.ForEach([&](const auto& bonus) { plus += bonus(type); });
	return plus;
}

// Does not depend on inited, because Init needs the caps to fill new entries.
int32_t TicketManager::GetMaxTicketCount(eTicketType type) const {
	return RowOf(type).cap + GetPlusMaxTicket(type);
}

bool TicketManager::IsMax(eTicketType type) const {
	return inited && GetTicketCount(type) >= GetMaxTicketCount(type);
}

int64_t TicketManager::GetTicketPrice(eTicketType type) {
	return RowOf(type).price;
}

void TicketManager::IncreaseTicket(eTicketType type, int64_t amount) {
	int32_t& count = Of(type).count;
	// Added without overflow and kept between 0 and the largest int32_t. The cap is not applied: 4
	// tickets and 10 more make 14, even with a cap of 5.
	count = int32_t(Util::Clamp(Util::SaturatedAdd(count, amount), 0, std::numeric_limits<int32_t>::max()));
	owner.Save(SaveNeed::High);
}

void TicketManager::ConsumeTicket(eTicketType type, int32_t amount) {
	int32_t& count = Of(type).count;
	// The sign of the amount does not matter, and widening it first gives even the smallest
	// int32_t a positive counterpart. Taking 3 from 1 leaves 0 without an error, so callers check
	// IsEnoughTicket before.
	count = int32_t(std::max<int64_t>(count - std::abs(int64_t(amount)), 0));
}

// -- purchases

Outcome TicketManager::Pay(int64_t price) {
	// Asked before the network, so a player with too few jewels hears of that first.
	if (!owner.IsEnoughAsset(eAssetType::Jewel, price))
		return NotEnough(eAssetType::Jewel, price);
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	return owner.ConsumeAsset(eAssetType::Jewel, price) ? eOutcome::Done : NotEnough(eAssetType::Jewel, price);
}

Outcome TicketManager::Purchase(eTicketType type, int32_t amount) {
	// Types without a refill time, such as AdSkipTicket, are not for sale.
	if (!inited || RowOf(type).refillTime == 0 || amount < 1 || amount > mostAtOnce)
		return eOutcome::NotOffered;
	const Outcome paid = Pay(GetTicketPrice(type) * amount);
	// Tickets come only after the payment succeeded, and the save made by IncreaseTicket then
	// covers both changes.
	if (paid)
		IncreaseTicket(type, amount);
	return paid;
}

int32_t TicketManager::GetRoomForDungeonTicket() const {
	const int64_t room = owner.userSaveData.GetMaxTicketCount(eAssetType::DungeonTicket) -
	                     owner.GetAssetAmount(eAssetType::DungeonTicket);
	// With a cap of 10 and 7 in hand 3 fit; an amount above the cap gives 0 instead of a negative
	// number.
	return int32_t(Util::Clamp(room, 0, mostAtOnce));
}

Outcome TicketManager::PurchaseDungeonTicket(int32_t amount) {
	// When nothing fits, every amount ends here, before any jewels are taken.
	if (amount < 1 || amount > GetRoomForDungeonTicket())
		return eOutcome::AtMaximum;
	const Outcome paid = Pay(dungeonTicketPrice * amount);
	if (paid) {
		owner.IncreaseAsset(eAssetType::DungeonTicket, amount);
		owner.Save(SaveNeed::High);
	}
	return paid;
}

// -- the refill

int32_t TicketManager::GetDelayForRefilledTicket(eTicketType type) const {
	const TicketRow& row = RowOf(type);
	float reduction = 0;
	// The reduction comes from another part of the player's data, so it counts as 0 until all are
	// initialized.
	if (GameState::Current().allInited && row.shortens != eArtifactAbilityType::None)
		reduction = owner.Get<UserArtifactData>().GetAllocatedAbilityValue(row.shortens);
	// A raid ticket takes 14400 seconds; a reduction of 0.25 takes off 3600 and leaves 10800. A
	// reduction of 1 or more gives 0.
	return std::max(row.refillTime - Util::ToWhole<int32_t>(std::floor(reduction * float(row.refillTime))), 0);
}

int64_t TicketManager::GetElapsedSec(eTicketType type) const {
	const DateTime now = Util::GetNowDateTime();
	// Negative when the stored date lies in the future, which Refill handles.
	return inited ? Util::GetDiffSec(now, Util::TryDateTimeParse(Of(type).date).value_or(now)) : 0;
}

void TicketManager::Update() {
	// Waits for all parts, because bonuses and artifacts that were not ready would give wrong caps
	// and delays.
	if (!inited || FrameNumber() % 60 != 0 || !GameState::Current().allInited)
		return;
	GiveDailyTickets();
	for (int32_t type = 0; type < int32_t(Max); type++)
		if (RowOf(eTicketType(type)).refillTime != 0)
			Refill(eTicketType(type));
}

void TicketManager::GiveDailyTickets() {
	if (!Util::IsLaterDay(Of(AdSkipTicket).date))
		return;
	// Moving the date to today limits the gift to one a day; several days away still bring a
	// single gift.
	Of(AdSkipTicket).date = Util::NowOnTime(0);
	owner.IncreaseAsset(eAssetType::AdSkipTicket, CommonDefinition::DAILY_OFFER_AD_SKIP_TICKET_COUNT);
}

void TicketManager::Refill(eTicketType type) {
	if (IsMax(type))
		return;
	TicketInfo& entry = Of(type);
	// At least 1, so that each ticket uses up some time even when the delay is shortened to 0.
	// GetProgressForRefill does the same to avoid dividing by 0.
	const int64_t period = std::max(GetDelayForRefilledTicket(type), 1);
	int64_t elapsed = GetElapsedSec(type);
	// The clock was ahead: the period begins anew, instead of lasting until then.
	if (elapsed < 0)
		entry.date = Util::Now();
	// Makes up for several periods at once: with 30000 seconds elapsed and a period of 14400, two
	// tickets come, and 1200 seconds stay counted towards the next because the date moves by whole
	// periods.
	while (!IsMax(type) && elapsed > period) {
		entry.count++;
		elapsed -= period;
		entry.date = IsMax(type) ? Util::Now() : Util::GetAddTime(entry.date, period);
		ShowAlram(type);
	}
}

float TicketManager::GetProgressForRefill(eTicketType type) const {
	if (!inited || IsMax(type))
		return 1;
	const int32_t period = std::max(GetDelayForRefilledTicket(type), 1);
	return std::clamp(float(GetElapsedSec(type)) / float(period), 0.0f, 1.0f);
}

std::string TicketManager::GetRemainTimeToCreateTicket(eTicketType type) const {
	if (IsMax(type))
		return "MAX";
	const int64_t left = std::max<int64_t>(GetDelayForRefilledTicket(type) - GetElapsedSec(type), 0);
	// Minutes are rounded down and never turned into hours: 59 gives 59s, 150 gives 2m and 14400
	// gives 240m.
	return left < 60 ? std::to_string(left) + "s" : std::to_string(left / 60) + "m";
}

std::string TicketManager::GetDealyInfoForRefilledTicket(eTicketType type) const {
	return Util::GetRemainTimeInfoTextType3(GetDelayForRefilledTicket(type));
}

// -- news

void TicketManager::ShowAlram(eTicketType type) {
	if (GameOption::GetOptionValue(GetOptionType(type)) == 0)
		return;
	// Below these stages the modes are closed.
	const int32_t stage = owner.GetRealMaxStage(eStageMode::Forest);
	// Only these two kinds raise refilled; the others stay silent whatever their option says.
	if ((type == Expolration && stage > 19) || (type == PersonalBoss && stage > 99))
		refilled(type);
}

// Refill returns early for kinds that are already full, so those would otherwise go unannounced
// after a start.
void TicketManager::CheckNew() {
	for (int32_t type = 0; type < int32_t(Max); type++)
		if (IsMax(eTicketType(type)))
			ShowAlram(eTicketType(type));
}

// -- texts

std::string TicketManager::GetTicketName(eTicketType type) {
	switch (type) {
	case Raid:
		return Locale::Text("레이드 티켓");
	case PersonalBoss:
		return Util::GetAssetString(eAssetType::SingleBossTicket);
	case Expolration:
		return Locale::Text("탐색 열쇠");
	case PersonalRaid:
		return Util::GetAssetString(eAssetType::SingleRaidTicket);
	default:
		return {};
	}
}

std::string TicketManager::GetIcon(eTicketType type) {
	switch (type) {
	case Raid:
		return "Raid_ticket";
	case PersonalBoss:
		return Util::GetAssetSprite(eAssetType::SingleBossTicket);
	case Expolration:
		return "Key";
	case PersonalRaid:
		return Util::GetAssetSprite(eAssetType::SingleRaidTicket);
	default:
		return {};
	}
}

eOptionType TicketManager::GetOptionType(eTicketType type) {
	return RowOf(type).alarm;
}

bool TicketManager::IsSpedUp(eTicketType type) const {
	const eArtifactAbilityType ability = RowOf(type).shortens;
	return ability != eArtifactAbilityType::None && owner.Get<UserArtifactData>().GetAllocatedArtifactInfo(ability);
}

std::string TicketManager::GetTicketInfo(eTicketType type) const {
	// The maximum already contains the bonus: 3 tickets with a cap of 5 and a bonus of 2 read
	// 3/7(+2).
	std::string head = Format("[FFEBABFF]{0}[-]\r\n{1}: {2}/{3}", GetTicketName(type), Locale::Text("보유량"),
	                          GetTicketCount(type), GetMaxTicketCount(type));
	if (const int32_t plus = GetPlusMaxTicket(type); plus > 0)
		head += Format("[00FF00](+{0})[-]", plus);
	if (!IsSpedUp(type))
		return head + "\r\n" +
		       Format(Locale::Text("{0} 마다 자동으로 티켓 한 장이 리필 됩니다."), GetDealyInfoForRefilledTicket(type));

	// Can be dereferenced because IsSpedUp has just found this same artifact.
	const UserArtifactInfo& artifact = *owner.Get<UserArtifactData>().GetAllocatedArtifactInfo(RowOf(type).shortens);
	const bool isKey = type == Expolration;
	return Format("{0}\r\n\r\n* {1}({2}, {3})\r\n* {4}: {5}", head,
	              Locale::Text(isKey ? "열쇠 재충전 시간 감소 적용" : "티켓 재충전 시간 감소 적용"),
	              artifact.GetFullName(true), GetReduction(artifact.GetValuePercentage(), isKey),
	              Locale::Text(isKey ? "열쇠 재충전 시간" : "티켓 재충전 시간"),
	              Util::GetRemainTimeInfoTextType2(GetDelayForRefilledTicket(type)));
}

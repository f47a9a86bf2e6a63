// What the player holds, and the log of jewels.
#include "data/common_definition.h"
#include "data/jewel_log.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/preferences.h"
#include "foundation/numbers.h"
#include "foundation/time.h"

namespace {

const RegisterPart<RecordAssetLogData> part(14);

// Guards the index into `userSaveData.asset`: other kinds have no amount there.
bool IsHeld(eAssetType type) {
	return type >= eAssetType::Jewel && type < eAssetType::Max;
}

// Only the three kinds of tickets have a ceiling. For the rest the clamp in `IncreaseAsset` merely
// keeps the amount from falling below 0.
int64_t LimitOf(eAssetType type, const UserSaveData& player) {
	const bool isLimited =
	    type == eAssetType::DungeonTicket || type == eAssetType::PvPTicket || type == eAssetType::AdSkipTicket;
	return isLimited ? player.GetMaxTicketCount(type) : std::numeric_limits<int64_t>::max();
}

// When the last ticket is gone the menu forgets that it showed them, so that new ones are news again.
void ForgetShownTickets(eAssetType type) {
	const char* const key = type == eAssetType::DungeonTicket  ? "DTicket"
	                        : type == eAssetType::PvPTicket    ? "PTicket"
	                        : type == eAssetType::AdSkipTicket ? "ATicket"
	                                                           : nullptr;
	if (key)
		Preferences::SetInt(key, 0);
}

} // namespace

int64_t UserData::GetAssetAmount(eAssetType type) const {
	// Asking for a kind that is not held gives 0, whereas `IncreaseAsset` throws for it.
	return IsHeld(type) ? userSaveData.asset[size_t(type)] : 0;
}

// Also takes negative amounts, which is how `ConsumeAsset` spends. The log and the signal carry
// the amount asked for, not what the limit let through: 9 tickets plus 5 with a limit of 10 leave
// 10, but are told as 9 and 5.
void UserData::IncreaseAsset(eAssetType type, int64_t amount, std::string_view from, int64_t plusAmount) {
	if (!IsHeld(type))
		throw std::logic_error("a player holds no amount of " + std::string(EnumName(type)));
	if (amount == 0)
		return;
	int64_t& held = userSaveData.asset[size_t(type)];
	const int64_t before = held;
	// The saturated sum stops at the ends of the type instead of wrapping, so the clamp gets a
	// number with the right sign.
	held = Util::Clamp(Util::SaturatedAdd(held, amount), 0, LimitOf(type, userSaveData));

	const bool isFromMail = from.find("MailItem") != from.npos;
	// Jewels from mail are logged even when the save's flag is off.
	if (type == eAssetType::Jewel && (userSaveData.recordAssetLog || isFromMail))
		if (RecordAssetLogData* log = Find<RecordAssetLogData>())
			log->AddItem({amount < 0 ? eRecordAssetType::Consume : eRecordAssetType::Increase, std::string(from), type,
			              before, amount, Util::Now()});
	// The marks lie in this device's preferences, so another player's data must not reset them.
	if (held == 0 && IsMyData())
		ForgetShownTickets(type);
	Tell(&PlayerSignals::assetChanged, {type, before, amount, plusAmount});
}

bool UserData::ConsumeAsset(eAssetType type, int64_t amount, std::string_view from) {
	// A negative amount is taken as a price too: -50 costs 50. The lowest 64-bit number has no
	// positive counterpart, so it is raised by one before `abs`.
	const int64_t price = std::abs(std::max(amount, -std::numeric_limits<int64_t>::max()));
	// Has to come first, since `IncreaseAsset` would just stop at 0 and the goods would go for
	// less than their price.
	if (!IsEnoughAsset(type, price))
		return false;
	IncreaseAsset(type, -price, from);
	return true;
}

void UserData::SetMaxDungeonTicket(int32_t count) {
	// Changes only the limit; tickets already held are not touched here.
	userSaveData.maxDungeonTicketCount = std::clamp(count, 0, CommonDefinition::MAX_DUNGEON_TICKET_COUNT);
}

void UserData::SetMaxPvPTicket(int32_t count) {
	userSaveData.maxPvPTicketCount = std::clamp(count, 0, CommonDefinition::MAX_PVP_TICKET_COUNT);
}

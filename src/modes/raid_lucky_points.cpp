/*
 * Keeps the points that raids without equipment bring and trades them for a raid item. `Init`
 * loads the record and must come before the rest. Rewards then move the points up or down, and
 * `Exchange` spends them and sends the item by mail. `changed` fires after each of these moves.
 */
#include "modes/raid_lucky_points.h"

#include "data/mail_data.h"
#include "data/user_data.h"
#include "data/wrong_clock.h"
#include "engine/game.h"
#include "foundation/time.h"
#include "items/item_names.h"
#include "items/item_rewards.h"
#include "items/random_items.h"

#include <algorithm>

static const RegisterPart<RaidLuckyPoints> part;

void RaidLuckyPoints::Init() {
	// Brings stored values back into the ranges that the later sums rely on.
	data.Load({}, [](RaidLuckyBoxData& stored) {
		stored.point = std::clamp(stored.point, 0, mostPoints);
		stored.todayPoint = std::clamp(stored.todayPoint, 0, mostPointsOfADay);
	});
}

int32_t RaidLuckyPoints::GetTodayPoint() const {
	// A count from an earlier day reads as zero; the record itself is only rewritten at the next
	// gain.
	return Util::IsLaterDay(data->today) ? 0 : data->todayPoint;
}

void RaidLuckyPoints::OnRaidRewarded(bool equipment) {
	if (equipment) {
		// Equipment costs points but leaves the day's count alone: 150 become 30, 100 become 0.
		data->point = std::max(data->point - loss, 0);
	} else if (const int32_t today = GetTodayPoint(); today < mostPointsOfADay) {
		// The day is stored with its count. At 5 points each, 40 rewards without equipment reach
		// the 200 of a day.
		data->today = Util::NowOnTime(0);
		data->todayPoint = std::min(today + gain, mostPointsOfADay);
		data->point = std::min(data->point + gain, mostPoints);
	}
	changed();
}

int32_t RaidLuckyPoints::NeedPointForExchange(const ItemInfo& item) {
	return item.IsWeapon() ? 250 : 180;
}

Outcome RaidLuckyPoints::Exchange(ItemInfo& item) {
	if (!item.IsRaidItem())
		return eOutcome::NotOffered;
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	// Worked out before `item` is overwritten. From the full 300 points a weapon leaves 50,
	// another piece 120.
	const int32_t price = NeedPointForExchange(item);
	if (data->point < price)
		return eOutcome::NotEnoughAsset;
	data->point -= price;
	// Same item ID with newly drawn values. The caller's `item` becomes the very piece that is
	// mailed.
	item = ItemData::GetNewRaidItem(Game::Current().random, item.row->itemID);
	Util::SendMail(owner, Util::GetItemName(item), {Util::ToReward(item)});
	owner.Save(SaveNeed::High);
	changed();
	return eOutcome::Done;
}

/*
 * Mails one gift of jewels a day and counts through a cycle of fifteen. Init loads the record, and
 * until then no gift is due. SetCliamed sends the gift and moves the record on, while Update looks
 * for a change of date during play.
 */
#include "shop/attendance_manager.h"

#include "data/game_flow.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "data/wrong_clock.h"
#include "engine/game.h"

#include <stdexcept>

namespace {

const RegisterPart<AttendanceManager> part;

constexpr int32_t jewels[AttendanceManager::days] = {300, 300,  300, 300, 600, 400, 400, 400,
                                                     400, 1000, 600, 600, 600, 600, 1500};

// The record comes from outside.
void Check(AttendanceInfo& stored) {
	// Keeps a loaded day within the table of gifts.
	if (stored.day < 1 || stored.day > AttendanceManager::days)
		throw std::out_of_range("a day without a gift");
}

} // namespace

void AttendanceManager::Join(GameFlow& flow) {
	flow.firstStage.Fill("AttendanceManager", OfPlayer(&AttendanceManager::Init));
}

static const bool joins = GameFlow::Add("AttendanceManager", &AttendanceManager::Join);

void AttendanceManager::Init() {
	// A new player starts with an earlier claim date, so the first gift is due at once.
	attendance.Load({1, Util::NowOnTime(-1)}, &Check);
	inited = true;
	startDay = std::chrono::floor<std::chrono::days>(Util::GetNowDateTime());
	if (IsGiftDue())
		giftDue();
}

AssetInfoClass AttendanceManager::GetReward(int32_t day) {
	return {.assetType = eAssetType::Jewel, .amount = day >= 1 && day <= days ? jewels[day - 1] : 0};
}

bool AttendanceManager::IsGiftDue() const {
	return inited && Util::IsLaterDay(attendance->claimedOnTime);
}

bool AttendanceManager::SetCliamed() {
	if (!IsGiftDue())
		return false;
	// Must come before the day moves on, or tomorrow's gift would be sent.
	Util::SendMail(owner, "출석 선물", {GetReward(attendance->day)});
	attendance->claimedOnTime = Util::NowOnTime(0);
	// Day 14 leads to 15, and 15 back to 1.
	attendance->day = attendance->day % days + 1;
	owner.Save(SaveNeed::High);
	claimed();
	return true;
}

void AttendanceManager::Update() {
	if (!inited || toldAgain || FrameNumber() % 120 != 0)
		return;
	if (startDay == std::chrono::floor<std::chrono::days>(Util::GetNowDateTime()))
		return;
	// Set even when no gift is due, so this check succeeds once per run.
	toldAgain = true;
	if (IsGiftDue())
		giftDue();
}

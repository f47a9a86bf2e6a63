/*
 * Claims daily gifts under a clock set by hand and counts how often a due gift is told. Each claim
 * moves the round of fifteen days on by one and sends its jewels by mail.
 */
#include "shop/attendance_manager.h"

#include "data/mail_data.h"
#include "tests/data/test_player.h"

namespace {

struct AttendanceTest : PlayerTest {
	AttendanceTest() {
		// Connected before Init, which already tells of the first gift.
		attendance.giftDue.Connect(&player, [this] { told++; });
		attendance.Init();
	}
	void SetDay(int day) { SetTime("2030-01-" + std::to_string(10 + day) + " 12:00:00"); }

	AttendanceManager& attendance = player.Get<AttendanceManager>();
	int told = 0;
};

} // namespace

TEST_F(AttendanceTest, OneGiftADayArrivesByMail) {
	EXPECT_EQ(told, 1);
	int64_t jewels = 0;
	// The sixteenth day begins the round again: 15 % 15 + 1 is 1. So the sum is a full round of
	// 8,300 and the first 300 once more.
	for (int day = 0; day < 16; day++) {
		SetDay(day);
		EXPECT_EQ(attendance.GetAttendanceInfo().day, day % 15 + 1);
		EXPECT_TRUE(attendance.SetCliamed());
		EXPECT_FALSE(attendance.SetCliamed());
	}
	for (const MailInfo* mail : player.Get<MailData>().GetSortedMailList())
		jewels += mail->assetList.at(0).amount;
	EXPECT_EQ(jewels, 8'300 + 300);
	SetDay(19);
	EXPECT_EQ(attendance.GetAttendanceInfo().day, 2) << "missed days cost nothing";
	EXPECT_TRUE(attendance.IsGiftDue());
}

TEST_F(AttendanceTest, ANewDayIsToldOnce) {
	attendance.SetCliamed();
	Run(2.1f);
	EXPECT_EQ(told, 1);
	SetDay(1);
	Run(4.1f);
	EXPECT_EQ(told, 2);
	// The gift of the day before is still unclaimed, so nothing new is told.
	SetDay(2);
	Run(4.1f);
	EXPECT_EQ(told, 2);
}

TEST_F(AttendanceTest, ADamagedRecordStartsAnew) {
	Log::SetPrinting(false);
	// One text breaks off, the others hold 16 and 0, just outside the round.
	for (const char* text : {"{", R"({"0":{"o":"16"},"1":""})", R"({"0":{"o":"0"},"1":""})"}) {
		ServerPrefabData::SetString("AttendanceInfo", text, false);
		attendance.Init();
		EXPECT_EQ(attendance.GetAttendanceInfo().day, 1) << text;
		EXPECT_TRUE(attendance.IsGiftDue());
	}
	Log::SetPrinting(true);
}

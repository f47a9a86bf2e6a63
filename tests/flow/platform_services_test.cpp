/*
 * Puts a counting fake in place of the device and checks how often the game bothers the player
 * with ratings, consent forms and vibration, and the server with error reports. The fake answers
 * its callbacks at once, so only the touch and report tests need game time to pass.
 */
#include "flow/platform_services.h"

#include "engine/device.h"
#include "engine/preferences.h"
#include "flow/error_reports.h"
#include "foundation/game_option.h"
#include "foundation/time.h"
#include "tests/flow/start_test.h"
#include "tests/running_game.h"
#include "ui/sound_manager.h"
#include "ui/vibration_manager.h"

namespace {

// Counts what the game asks of it.
struct FakeDevice : DeviceServices {
	void Vibrate(int32_t) override { vibrations++; }
	void RequestReview(Answer answer) override { answer(true); }
	void LaunchReview() override { reviews++; }
	void UpdateConsent(Answer answer) override { answer(true); }
	bool HasConsentForm() override { return true; }
	// Consent stays required until the form has been shown twice, so one Init has to ask again
	// after the first answer.
	bool IsConsentRequired() override { return questions < 2; }
	void LoadConsentForm(Answer answer) override { answer(true); }
	void ShowConsentForm(Answer answer) override {
		questions++;
		answer(true);
	}

	int vibrations = 0;
	int reviews = 0;
	int questions = 0;
};

} // namespace

class PlatformServicesTest : public StartTest {
protected:
	PlatformServicesTest() {
		auto made = std::make_unique<FakeDevice>();
		// The pointer is taken before ownership moves away, and holds until another device is put
		// to use.
		device = made.get();
		DeviceServices::Use(std::move(made));
	}

	FakeDevice* device;
};

TEST_F(PlatformServicesTest, TheStoreAsksForARatingEveryFifteenDays) {
	ServerClock& clock = ServerClock::Current();
	const DateTime start = *Util::TryDateTimeParse("2030-01-01 12:00:00");
	Preferences::SetText("OpenReviewDate", "2029-12-31 12:00:00");
	StoreReviewManager& review = StoreReviewManager::Instance();
	review.Init();
	const struct {
		int day;
		// Expected total so far, not the number for that day. The opening on day 0 blocks day 14
		// and allows day 15, and that one in turn blocks until day 30.
		int reviews;
	} cases[] = {{0, 1}, {14, 1}, {15, 2}, {16, 2}, {30, 3}};
	for (const auto& [day, reviews] : cases) {
		clock.Set(start + std::chrono::days(day));
		review.Init();
		review.Open();
		EXPECT_EQ(device->reviews, reviews) << "day " << day;
	}
}

TEST_F(PlatformServicesTest, ConsentIsAskedForUntilItIsGiven) {
	UMPManager::Instance().Init();
	EXPECT_EQ(device->questions, 2);
}

TEST_F(PlatformServicesTest, QuickTouchesAreFeltOnce) {
	VibrationManager& vibration = VibrationManager::Instance();
	vibration.Vibrate();
	// The option is still off here, so the call must not reach the device.
	EXPECT_EQ(device->vibrations, 0);
	GameOption::SetOptionValue(eOptionType::Vibration, 1);
	SoundManager::PlayButtonClick();
	// The button click just before has already vibrated in this same moment, so both together
	// count as one. A tenth of a second later the next touch is felt again.
	vibration.Vibrate();
	EXPECT_EQ(device->vibrations, 1);
	game.Run(0.1f);
	vibration.Vibrate();
	EXPECT_EQ(device->vibrations, 2);
}

TEST_F(PlatformServicesTest, AnErrorIsReportedOnceAndItsReportNever) {
	// If a failed report were itself reported as an error, the count below would rise above one.
	next[RequestSendError] = {Broken(), Broken()};
	ErrorReports::Instance().Listen();
	// Listening twice must not make each error arrive twice.
	ErrorReports::Instance().Listen();
	for (int i = 0; i < 3; i++) {
		Log::Error("broken");
		game.Run(1);
	}
	SetGameRunning();
	Log::Error("broken");
	game.Run(1);
	EXPECT_EQ(Count(RequestSendError), 1);
	EXPECT_NE(sent.at(0).text.find("StartManager HandleLog: Error: broken"), std::string::npos);
}

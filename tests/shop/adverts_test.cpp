/*
 * Follows an advert from the request to the gift, by each way it can go: our own page, a ticket, a
 * service of the device, or no screen at all. Ask requests an advert for the gift and lets the
 * game run briefly, then the test closes, clicks or waits and looks at how often the gift was
 * given. The waiting time between adverts is checked along the way.
 */
#include "data/ad_delays.h"
#include "engine/camera.h"
#include "engine/device.h"
#include "shop/screens/ad_mob_manager.h"
#include "shop/screens/advert_page.h"
#include "tests/data/test_player.h"
#include "ui/toast.h"

namespace {

constexpr const char* key = "RebirthAD";

struct Gift : Object, iShowAD {
	std::string GetADKey() const override { return key; }
	void DoRewardForAD() override { given++; }

	int given = 0;
};

// Does what the test says.
struct TestAdverts : AdvertService {
	void Start(const std::vector<std::string>&) override {}
	// Answers within the call, so next has to be set before Ask.
	void Load(const std::string& newUnit, const std::string&, std::function<void(const Answer&)> answer) override {
		unit = newUnit;
		answer(next);
	}
	// Nothing is earned by showing. The test calls earned itself when the advert counts as
	// watched.
	void Show(std::function<void()> whenEarned) override { earned = std::move(whenEarned); }

	Answer next{.loaded = true};
	std::string unit;
	std::function<void()> earned;
};

struct TestDevice : DeviceServices {
	explicit TestDevice(AdvertService& adverts) : adverts(adverts) {}
	AdvertService* Adverts() override { return &adverts; }

	AdvertService& adverts;
};

struct AdvertsTest : PlayerTest {
	AdvertsTest() {
		// The page and the message boxes are reached through Instance(), so their nodes are set up
		// before a test asks for an advert.
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
	}
	// Takes away the device a test may have put in, or the next test would meet it.
	~AdvertsTest() override { DeviceServices::Use(nullptr); }

	void Ask() {
		ADMobManager::Instance().ShowAD(&gift);
		game.Run(0.1f);
	}
	MessageBoxManager& windows() { return MessageBoxManager::Instance(); }

	Gift gift;
	int64_t& tickets = Asset(eAssetType::AdSkipTicket);
};

} // namespace

// A device without adverts has a page of our own.
TEST_F(AdvertsTest, PayWhoWatchesToTheEnd) {
	tickets = 0;
	Ask();
	game.Run(3);
	EXPECT_TRUE(AdvertPage::Instance().IsShow());
	AdvertPage::Instance().OnClick_Close();
	// Long enough for a whole advert, as the second try shows. Closing early gives no gift, but
	// starts no wait either.
	game.Run(6);
	EXPECT_EQ(gift.given, 0) << "closed early";
	EXPECT_TRUE(Util::CanShowAD());
	EXPECT_TRUE(Util::CanShowAD(key));

	Ask();
	game.Run(6);
	EXPECT_FALSE(AdvertPage::Instance().IsShow());
	EXPECT_EQ(gift.given, 1);
	EXPECT_FALSE(Util::CanShowAD(key));
	Ask();
	EXPECT_FALSE(AdvertPage::Instance().IsShow()) << "too soon";
	Wait(Util::secondsAfterAD);
	Ask();
	EXPECT_TRUE(AdvertPage::Instance().IsShow());
}

TEST_F(AdvertsTest, ATicketPaysAtOnce) {
	tickets = 1;
	// Starts the wait first: a ticket must still open the box and pay, while the button for
	// watching is off.
	Util::SetADDelay();
	Ask();
	ASSERT_TRUE(windows().IsShowMessageBox(eMessageBoxType::ADSkipConfirm));
	windows().OnClick_Close();
	game.Run(1);
	EXPECT_EQ(gift.given, 0);
	Ask();
	Node& window = *windows().GetCurrentMessageBoxObject();
	EXPECT_FALSE(window.FindBelow("showADButton")->Get<Button>()->IsEnabled()) << "the last one was just now";
	window.FindBelow("skip")->Get<Button>()->Click();
	game.Run(1);
	EXPECT_EQ(gift.given, 1);
	EXPECT_EQ(tickets, 0);
	// A gift paid by ticket makes its own key wait as well.
	EXPECT_FALSE(Util::CanShowAD(key));

	// He may also keep it and watch.
	tickets = 1;
	Wait(Util::secondsAfterAD);
	Ask();
	// Cancel turns down the ticket, not the advert.
	windows().OnClick_Cancel();
	game.Run(6);
	EXPECT_EQ(gift.given, 2);
	EXPECT_EQ(tickets, 1);
}

TEST_F(AdvertsTest, AServiceMayFail) {
	TestAdverts adverts;
	DeviceServices::Use(std::make_unique<TestDevice>(adverts));
	AdvertSettings::Current().unit = "unit";
	tickets = 0;
	Log::SetPrinting(false);
	adverts.next = {.error = 3};
	Ask();
	EXPECT_TRUE(windows().IsShowMessageBox(eMessageBoxType::SimpleOK));
	// The failed load has started no wait, so the next Ask can follow at once.
	windows().CloseAll();
	EXPECT_TRUE(Util::CanShowAD());

	adverts.next = {.loaded = true};
	Ask();
	EXPECT_EQ(adverts.unit, "unit");
	game.Run(60);
	EXPECT_EQ(gift.given, 0);
	adverts.earned();
	game.Run(1);
	EXPECT_EQ(gift.given, 1);
	EXPECT_FALSE(Util::CanShowAD());
}

// For those who play without a screen.
TEST_F(AdvertsTest, TakeATicketOrTheWait) {
	tickets = 1;
	// The ticket goes first and starts no wait. The second call uses the free advert and starts
	// one, which stops the third.
	EXPECT_TRUE(Util::WatchAD(player));
	EXPECT_EQ(tickets, 0);
	EXPECT_TRUE(Util::WatchAD(player));
	EXPECT_FALSE(Util::WatchAD(player));
	Wait(60);
	// 60 of 180 seconds are a third. The 120 that follow complete the wait.
	EXPECT_NEAR(Util::GetADDelayProgress(), 1.0f / 3, 0.001f);
	Wait(120);
	EXPECT_TRUE(Util::WatchAD(player));
}

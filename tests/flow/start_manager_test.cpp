/*
 * Walks the way from the title screen into the game, with scripted server replies and sign-in
 * services in place of real ones. A test loads the title through Open, taps nodes or calls
 * handlers, lets game time pass, then reads the preferences, the recorded requests, the open popup
 * or the visible nodes. Replies in "next" are used up one by one and "always" answers afterwards,
 * so a test can let a step fail first and succeed on a later try. Tests with sign-in services
 * install them before Open, because the title decides there which buttons to show and whether a
 * player is known.
 */
#include "flow/start_manager.h"

#include "data/data_manager.h"
#include "engine/device.h"
#include "flow/sign_in.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "tests/flow/start_test.h"

namespace {

// A service that answers as the test wants, when it wants.
class FakeSignIn : public SignInService {
public:
	// Keeps the callback instead of calling it, so the test decides when the sign-in ends. A
	// second SignIn replaces the callback of the first.
	void SignIn(std::function<void(const Answer&)> newAnswer) override { answer = std::move(newAnswer); }
	void SignOut() override { userID.clear(); }
	std::string UserID() const override { return userID; }
	std::string EMail() const override { return userID.empty() ? "" : "mail"; }

	std::function<void(const Answer&)> answer;
	std::string userID;
};

struct FakeServices : DeviceServices {
	SignInService* Google() override { return &google; }
	SignInService* Apple() override { return &apple; }

	FakeSignIn google;
	FakeSignIn apple;
};

} // namespace

class StartManagerTest : public StartTest {
protected:
	using Outcome = SignInService::Outcome;

	// Expects the preferences, replies and services to be in place already, since the title reads
	// them from here on. The popup manager comes first, so that it exists when the title reports
	// something.
	void Open() {
		SystemPopupManager::Instance();
		Layouts::Load("StartManager", screen);
		Title().Init();
		Title().ShowSignInType();
		game.Run(1.5f);
	}
	StartManager& Title() { return StartManager::Instance(); }
	FakeServices& Services() {
		auto services = std::make_unique<FakeServices>();
		// The reference is taken before the move, which leaves the pointer empty. The object
		// itself stays where it is on the heap.
		FakeServices& result = *services;
		DeviceServices::Use(std::move(services));
		return result;
	}
	// The remembered type is not reset when a popup closes, so the flag in the game state decides
	// whether it still counts.
	eSystemPopupType Popup() { return GameState::Current().systemPopupShown ? popup : eSystemPopupType::None; }
	std::string Status() { return screen->FindBelow("loadingStatusLabel")->Get<Label>()->Text(); }

	void ListenToPopups() {
		LinkSignals::Current().popupShown.Connect(&listener,
		                                          [this](const SystemPopupInfo& info) { popup = info.popup; });
	}

	StartManagerTest() { ListenToPopups(); }

	Object listener;
	eSystemPopupType popup = eSystemPopupType::None;
};

TEST_F(StartManagerTest, AGuestIsInTheGameAfterTwoTaps) {
	Open();
	EXPECT_FALSE(Shows("googleSignContainer"));
	Tap("guest");
	game.Run(1);
	EXPECT_EQ(Preferences::GetInt("MainServer"), 22);
	EXPECT_FALSE(Shows("accountContainer"));
	Tap("touchToStartContainer");
	// A second start on top of the tap. The count below stays at 1, so the player is not loaded
	// twice.
	Title().TouchToStart();
	game.Run(10);
	EXPECT_TRUE(Title().isFinishedLoding);
	EXPECT_EQ(Count(LoadUserData), 1);
	EXPECT_EQ(Preferences::GetText("ConnectedMainServerList"), "[22]");

	std::vector<eServerAPIType> order;
	for (const Request& request : sent)
		order.push_back(KindOf(request));
	// Compares the whole list, so an extra, missing or swapped request fails too.
	EXPECT_EQ(order, (std::vector{GetServerList, GetMainServerURL, CheckConnect, GetServerAccountList, LoadUserData,
	                              RequestGuildInfo, GetServerPrefabData}));
}

TEST_F(StartManagerTest, OnlyTheFirstStartWipesThePreferences) {
	Preferences::SetInt("Old", 1);
	// This mark is set and "Old" is still wiped, so the mark alone does not hold the wipe back. It
	// has to be there again afterwards.
	Preferences::SetInt("AddressableResetV30", 1);
	Open();
	EXPECT_FALSE(Preferences::Has("Old"));
	EXPECT_EQ(Preferences::GetInt("AddressableResetV30"), 1);
	Preferences::SetInt("Old", 1);
	// The first title has to be gone, which takes a moment of game time, before a second one is
	// loaded as the next start.
	Destroy(Title().GetNode());
	game.Run(0.1f);
	Layouts::Load("StartManager", screen);
	EXPECT_TRUE(Preferences::Has("Old"));
}

TEST_F(StartManagerTest, ADamagedListOfServersCountsAsEmpty) {
	// Makes this a later start, as the wipe of a first one would take the damaged list away before
	// it is read.
	Preferences::SetInt("InitedPrefab", 1);
	Preferences::SetText("ConnectedMainServerList", "[22,");
	Open();
	Tap("guest");
	game.Run(1);
	Tap("touchToStartContainer");
	EXPECT_EQ(Preferences::GetText("ConnectedMainServerList"), "[22]");
}

TEST_F(StartManagerTest, TheAddressIsAskedForUntilItIsGoodAndSafe) {
	Open();
	// Three questions are asked in all. The first fails and is repeated by hand, the second brings
	// an address without https, which is refused before any CheckConnect, and the third gets the
	// standing https address once the popup has retried by itself.
	next[GetMainServerURL] = {Broken(), Good("http://somebody/s22")};
	Tap("guest");
	game.Run(1);
	EXPECT_EQ(Popup(), eSystemPopupType::RetryConnectToServer);
	Title().RetryToConnect();
	game.Run(1);
	EXPECT_EQ(Count(GetMainServerURL), 2);
	EXPECT_EQ(Count(CheckConnect), 0);
	EXPECT_EQ(Popup(), eSystemPopupType::RetryConnectToServer);
	game.Run(5);
	EXPECT_EQ(Count(GetMainServerURL), 3);
	EXPECT_EQ(Popup(), eSystemPopupType::None);
	EXPECT_TRUE(Shows("selectAccountContainer"));
}

TEST_F(StartManagerTest, AServerThatIsGoneIsReplacedByItsSuccessor) {
	Preferences::SetInt("InitedPrefab", 1);
	Preferences::SetInt("MainServer", 7);
	Open();
	// Just the first question, for server 7, is refused. The next one gets the standing address,
	// so the start goes on with server 1 and without a popup.
	next[GetMainServerURL] = {Refused(404)};
	Tap("guest");
	game.Run(1);
	EXPECT_EQ(Preferences::GetInt("MainServer"), 1);
	EXPECT_EQ(Popup(), eSystemPopupType::None);
	EXPECT_TRUE(Shows("selectAccountContainer"));
}

TEST_F(StartManagerTest, ListsThatCannotBeReadEndTheGame) {
	for (const eServerAPIType kind : {GetServerList, GetServerAccountList}) {
		SCOPED_TRACE(EnumName(kind));
		// Puts an unreadable reply in place and keeps the good one. It has to be put back at the
		// end of the round, or the next kind would fail at the wrong request.
		const std::string good = std::exchange(always[kind], "?");
		Open();
		Tap("guest");
		game.Run(1);
		EXPECT_EQ(Popup(), eSystemPopupType::CriticalError);
		EXPECT_FALSE(Shows("selectAccountContainer"));
		always[kind] = good;
		// The next round opens a new title, so the popup and the old title must be gone or the
		// checks would find what the last round left.
		SystemPopupManager::Instance().Close();
		Destroy(Title().GetNode());
		game.Run(0.1f);
	}
}

TEST_F(StartManagerTest, ThePlayerIsLoadedAgainAfterAFailure) {
	Open();
	Tap("guest");
	game.Run(1);
	// A reply that arrives well but holds no player counts as a failure like the broken one. The
	// third try gets the standing reply, so the counts go from 2 to 3.
	next[LoadUserData] = {Broken(), Good("no player")};
	Tap("touchToStartContainer");
	game.Run(1);
	EXPECT_EQ(Popup(), eSystemPopupType::ErrorConnectToServer);
	EXPECT_FALSE(Title().isFinishedLoding);
	game.Run(5);
	EXPECT_EQ(Count(LoadUserData), 2);
	game.Run(10);
	EXPECT_EQ(Count(LoadUserData), 3);
	EXPECT_EQ(Popup(), eSystemPopupType::None);
	EXPECT_TRUE(Title().isFinishedLoding);
}

TEST_F(StartManagerTest, AnAccountCanBeChosenAndIsKept) {
	// Two accounts on server 22. Field 5 comes out as the user number, 7 and 8, and field 1 as the
	// slot, 0 and 1. The first one is preselected, so the preferences hold 7 before any choice.
	always[GetServerAccountList] =
	    R"({"0":[{"0":22,"1":0,"2":"[b]One","5":7,"6":12},{"0":22,"1":1,"2":"Two","5":8,"6":3}]})";
	Open();
	Tap("guest");
	game.Run(1);
	EXPECT_TRUE(Shows("accountContainer"));
	EXPECT_EQ(Preferences::GetInt(Util::GetUserNoKey()), 7);
	EXPECT_EQ(screen->FindBelow("accountNickName")->Get<Label>()->Text(), "[b]One");
	// With markup off, a player's name is shown letter by letter and "[b]" cannot change the look
	// of the label.
	EXPECT_FALSE(screen->FindBelow("accountNickName")->Get<Label>()->Block().markup);

	// The second visit shows that opening the list again does not add rows to the old ones, and
	// that choosing the chosen account again is harmless.
	for (int visit = 0; visit < 2; visit++) {
		Tap("accountContainer");
		const auto rows = screen->FindBelow("serverAccountList")->GetAllInChildren<ServerAccountItem>();
		ASSERT_EQ(rows.size(), 2u);
		rows[1]->OnClick_Select();
		game.Run(0.5f); // else the next tap means what was there before
		EXPECT_EQ(screen->FindBelow("accountNickName")->Get<Label>()->Text(), "Two");
	}
	EXPECT_EQ(Preferences::GetInt(Util::GetUserNoKey()), 8);
	EXPECT_EQ(Preferences::GetInt(Util::GetSlotKey()), 1);
}

TEST_F(StartManagerTest, AFailedSignInIsToldAndTheNextOneCounts) {
	FakeServices& services = Services();
	Open();
	EXPECT_TRUE(Shows("googleSignContainer"));
	Tap("appleSignContainer");
	services.apple.answer({Outcome::Canceled});
	game.Run(0.1f);
	EXPECT_EQ(Status(), "애플 로그인 취소");
	Tap("googleSignContainer");
	services.google.answer({Outcome::Failed, "no account"});
	game.Run(0.1f);
	EXPECT_EQ(Status(), "구글 로그인에 실패 했습니다.\r\nno account");
	EXPECT_TRUE(Shows("signinContainer"));

	Tap("googleSignContainer");
	// The answer for Google carries no ID here, so the service must know it before the answer is
	// given.
	services.google.userID = "google-7";
	services.google.answer({Outcome::Done});
	game.Run(1);
	// The very first request already has the ID, so the canceled and the failed attempt have sent
	// nothing.
	EXPECT_EQ(sent.at(0).envelope.at("UserSID"), "google-7");
	EXPECT_TRUE(Shows("selectAccountContainer"));
}

// The player takes a guest's way while the sign-in is still open elsewhere.
TEST_F(StartManagerTest, ALateSignInFetchesItsOwnServers) {
	FakeServices& services = Services();
	Open();
	Title().OnClick_GoogleSignin();
	Title().OnClick_Guest();
	game.Run(1);
	EXPECT_TRUE(Shows("selectAccountContainer"));
	services.google.userID = "google-7";
	services.google.answer({Outcome::Done});
	game.Run(1);
	// One list was fetched for the guest and one for the late answer, the latter under the new ID.
	EXPECT_EQ(Count(GetServerList), 2);
	EXPECT_EQ(sent.back().envelope.at("UserSID"), "google-7");
	EXPECT_EQ(Preferences::GetInt("MainServer"), 22);
	EXPECT_TRUE(Shows("selectAccountContainer"));

	// This time the answer comes after the start has begun, and it must not change the chosen
	// server or stop the loading.
	Title().OnClick_GoogleSignin();
	Title().TouchToStart();
	services.google.answer({Outcome::Done});
	game.Run(10);
	EXPECT_EQ(Preferences::GetInt("MainServer"), 22) << "that player plays already";
	EXPECT_TRUE(Title().isFinishedLoding);
}

TEST_F(StartManagerTest, GoogleKnowsThePlayerAtTheNextStart) {
	Services().google.userID = "google-7";
	// No tap follows, as a known ID is enough to get past the sign-in.
	Open();
	game.Run(1);
	EXPECT_TRUE(Shows("selectAccountContainer"));
}

TEST_F(StartManagerTest, SigningOutForgetsTheAccountAndAsksAnew) {
	FakeServices& services = Services();
	services.google.userID = "google-7";
	// Server 22, slot 2 and user 7 are all different from 0, so the zeros after signing out cannot
	// be leftovers.
	always[GetServerAccountList] = R"({"0":[{"0":22,"1":2,"2":"One","5":7}]})";
	Open();
	game.Run(1);
	const std::string keys[] = {Util::GetServerKey(), Util::GetSlotKey(), Util::GetUserNoKey()};
	for (const std::string& key : keys)
		EXPECT_NE(Preferences::GetInt(key), 0);
	SignInManager::Instance().OnSignOut(false);
	game.Run(1.5f);
	for (const std::string& key : keys)
		EXPECT_EQ(Preferences::GetInt(key, -1), 0);
	EXPECT_EQ(Preferences::GetInt("MainServer"), -1);
	EXPECT_EQ(LinkState::Current().userSID, "");
	EXPECT_TRUE(Shows("signinContainer"));
}

TEST_F(StartManagerTest, TheSettingsLinkTheAccount) {
	FakeServices& services = Services();
	Preferences::SetInt("MainServer", 22);
	SignInManager& signIn = SignInManager::Instance();
	// No title is opened, so the request comes from the sign-in alone. Unlike at the title, the
	// answer links the account and leaves the main server as it is.
	signIn.OnSignIn(eSignInType::Apple, eWhereToRequestLogin::Settings);
	services.apple.answer({Outcome::Done, "", "apple-1", "mail"});
	game.Run(1);
	ASSERT_EQ(Count(LinkedThisAccount), 1);
	EXPECT_EQ(sent[0].envelope.at("Data"), R"({"0":"apple-1"})");
	EXPECT_EQ(sent[0].envelope.at("UserEMail"), "mail");
	EXPECT_EQ(Preferences::GetInt("MainServer"), 22);
}

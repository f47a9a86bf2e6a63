/*
 * Opens the settings and some related windows in a small UI, works them as a player would and
 * checks what reaches the options, the device and the server. Handlers are called by their layout
 * names through Press. Where a TestLink exists, requests wait in it until the test answers them or
 * loses them, so the state before, after and without an answer can be checked. Windows are reused,
 * so a reference from the first Show serves for later ones too.
 */
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "engine/camera.h"
#include "engine/device.h"
#include "engine/preferences.h"
#include "flow/setting_options.h"
#include "flow/sign_in.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "social/screens/contact_form.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/social.h"
#include "ui/macro_confirm.h"

#include <algorithm>

using enum eOptionType;
using Type = eMessageBoxType;
using Fate = TestLink::Fate;

namespace {

struct SettingsTest : PlayerTest {
	SettingsTest() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
		// The tests count on the starting values, such as 0 for UseIdleAbb and 2 for
		// HibernationDelay and GameFPS.
		GameOption::Init();
	}
	// A TestDevice refers to a sign-in that is local to a test, so the device must not stay in use
	// for the next one.
	~SettingsTest() override { DeviceServices::Use(nullptr); }

	Node& Show(Type window) {
		windows().Show(nullptr, window);
		return *windows().GetCurrentMessageBoxObject();
	}
	MessageBoxManager& windows() { return MessageBoxManager::Instance(); }
	// The button of this choice, from 0.
	static void Choose(Node& window, eOptionType option, int32_t choice) {
		// An option that the window lacks is passed over silently, whereas a choice beyond its
		// buttons throws.
		for (OptionChoice* item : window.GetAllInChildren<OptionChoice>())
			if (item->Option() == option)
				item->GetNode()->GetAllInChildren<OptionButton>().at(size_t(choice))->OnClick_Select();
	}
	static void Press(Node& window, std::string_view handler) { window.Get<Window>()->FindHandler(handler)(); }
};

// Somebody who knows the player by an account with him.
struct TestSignIn : SignInService {
	// Never answers, as the tests begin with somebody already signed in. An empty user stands for
	// signed out.
	void SignIn(std::function<void(const Answer&)>) override {}
	void SignOut() override { user.clear(); }
	std::string UserID() const override { return user; }
	std::string EMail() const override { return {}; }

	std::string user = "somebody";
};

struct TestDevice : DeviceServices {
	explicit TestDevice(SignInService& google) : google(google) {}
	SignInService* Google() override { return &google; }

	SignInService& google;
};

} // namespace

TEST_F(SettingsTest, ChangeNothingBeforeTheyAreApplied) {
	Node& window = Show(Type::SettingGame);
	Choose(window, UseIdleAbb, 1);
	Choose(window, HibernationDelay, 0);
	for (OptionToggle* toggle : window.GetAllInChildren<OptionToggle>())
		if (toggle->Option() == ShowAssetLog)
			toggle->GetNode()->GetInChildren<Toggle>()->Click();
	// Choices live in the window until they are applied, so the option still has its old value.
	EXPECT_EQ(GameOption::GetOptionValue(UseIdleAbb), 0);
	windows().OnClick_Cancel();
	EXPECT_EQ(GameOption::GetOptionValue(ShowAssetLog), 1);

	Show(Type::SettingGame);
	// Only this choice is made anew. HibernationDelay was set to 0 before the cancel and must not
	// slip in with this Apply.
	Choose(window, UseIdleAbb, 1);
	Press(window, "OnClick_Apply");
	EXPECT_EQ(GameOption::GetOptionValue(UseIdleAbb), 1);
	EXPECT_EQ(GameOption::GetOptionValue(HibernationDelay), 2) << "a cancelled choice is forgotten";
	EXPECT_FALSE(windows().IsActiveMessageBox());
}

TEST_F(SettingsTest, AskBeforeTheyGiveUpAllEffects) {
	Node& window = Show(Type::SettingPerformance);
	Choose(window, GameGraphics, 0);
	Choose(window, GameFPS, 1);
	Press(window, "OnClick_Apply");
	ASSERT_TRUE(windows().IsShowMessageBox(Type::SimpleConfirm));
	// Cancelling the question applies nothing, not even the harmless frame rate, but the window
	// keeps its choices. The second Apply therefore asks again without new clicks.
	windows().OnClick_Cancel();
	EXPECT_EQ(GameOption::GetOptionValue(GameFPS), 2);
	Press(window, "OnClick_Apply");
	windows().OnClick_Confirm();
	EXPECT_EQ(GameOption::GetOptionValue(GameGraphics), 0);
	EXPECT_EQ(game.framesPerSecond, 30);
}

TEST_F(SettingsTest, ChangeTheLanguageAtOnce) {
	Node& window = Show(Type::SettingLanguage);
	// Choices count from 0, so this is the seventh button.
	Choose(window, GameLanguage, 6);
	Press(window, "OnClick_Apply");
	game.Run(0.5f);
	EXPECT_EQ(Locale::GetCurrentSupportLanguage(), eSupportLanguage::German);
	// The window has to be there after the change of language, although Apply closes the game
	// settings.
	EXPECT_TRUE(windows().IsShowMessageBox(Type::SettingLanguage));
}

TEST_F(SettingsTest, OfferAnotherDeviceWhereAccountsCanBeLinked) {
	const Node& window = Show(Type::SettingAccount);
	const Node& row = *window.FindBelow("deviceChange");
	EXPECT_FALSE(row.ActiveSelf());
	TestSignIn google;
	DeviceServices::Use(std::make_unique<TestDevice>(google));
	// The row was found before the device changed, so showing the window again has to refresh that
	// same node.
	Show(Type::SettingAccount);
	EXPECT_TRUE(row.ActiveSelf());
}

TEST_F(SettingsTest, HelpNamesASignInOnlyWhereThereIsOne) {
	Locale::SetLanguage("en");
	// Collects the whole help as one string: each question's label and then all labels of the
	// window that its click opens. That window is closed before the next question, so the help is
	// current again.
	const auto read = [&] {
		Node& window = Show(Type::SettingHelp);
		std::string text;
		for (Button* question : window.FindBelow("grid")->GetAllInChildren<Button>()) {
			text += question->GetNode()->FindBelow("label")->Get<Label>()->Text();
			question->Click();
			for (const Label* answer : windows().GetCurrentMessageBoxObject()->GetAllInChildren<Label>())
				text += answer->Text();
			windows().Close();
		}
		EXPECT_NE(text.find("Contact Us"), std::string::npos);
		return text;
	};
	const std::string without = read();
	EXPECT_EQ(without.find("Google"), std::string::npos);
	EXPECT_NE(without.find("then 'Choose Server'"), std::string::npos);
	TestSignIn google;
	DeviceServices::Use(std::make_unique<TestDevice>(google));
	// The two pieces of advice exclude each other: with a sign-in the one about choosing a server
	// disappears.
	const std::string with = read();
	EXPECT_NE(with.find("Sign in with Google"), std::string::npos);
	EXPECT_EQ(with.find("Choose Server"), std::string::npos);
}

// The server has to know whose account it is, so the sign-in ends last.
TEST_F(SettingsTest, DeleteALinkedAccountBeforeItsSignInEnds) {
	TestSignIn google;
	DeviceServices::Use(std::make_unique<TestDevice>(google));
	TestLink link;
	link.replies[eServerAPIType::DeleteAccount] = "";
	eSystemPopupType popup = eSystemPopupType::None;
	Util::SystemPopupNeeded().Connect(&player, [&](const SystemPopupInfo& info) { popup = info.popup; });
	Node& window = Show(Type::SettingAccount);
	// The first request is lost and the second answered. The checks before the second answer thus
	// also prove that a lost one neither signed the player out nor raised a popup, and that he can
	// simply try again.
	for (const Fate fate : {Fate::Lost, Fate::Answered}) {
		Press(window, "OnClick_DeleteAccount");
		windows().OnClick_Confirm();
		ASSERT_EQ(link.waiting.size(), 1u);
		EXPECT_EQ(google.user, "somebody");
		EXPECT_EQ(popup, eSystemPopupType::None);
		link.Answer(fate);
	}
	EXPECT_EQ(google.user, "");
	EXPECT_EQ(popup, eSystemPopupType::NeedToReLogin);
}

TEST_F(SettingsTest, ALetterClosesOnlyTheWindowInWhichItWasWritten) {
	TestLink link;
	link.replies[eServerAPIType::SendContact] = "";
	// Leaves one letter waiting in the link, so that each case below can change the windows before
	// the answer comes.
	const auto send = [&] {
		const Node& window = Show(Type::SettingContact);
		window.FindBelow("email")->Get<TextField>()->SetText("me@home");
		window.FindBelow("text")->Get<TextField>()->SetText("hello");
		window.GetInChildren<ContactForm>()->OnClick_Send();
		ASSERT_EQ(link.waiting.size(), 1u);
	};
	send();
	windows().Close();
	Open::SimpleConfirm(nullptr, "delete the account?");
	link.Answer();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::SimpleConfirm));
	windows().Close();

	send();
	windows().Close();
	// The window has the same type as the one the letter came from, so comparing types is not
	// enough to decide whether to close it.
	Show(Type::SettingContact);
	link.Answer();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::SettingContact)) << "for another letter";

	send();
	link.Answer();
	EXPECT_FALSE(windows().IsActiveMessageBox());
}

// He goes on only after the server has heard that he agrees.
TEST_F(SettingsTest, WhoConnectsTooOftenHasToAgree) {
	GameFlow& flow = GameFlow::Current();
	// Has to come first, so that the greeting is registered when it is looked up by name.
	flow.LetAllJoin();
	const auto greets = std::ranges::find(flow.greetings.All(), "RapidAccessAlert", &Places<Task<>()>::Place::name);
	// Without the alert the greeting ends at once and shows nothing.
	EXPECT_TRUE(greets->call().Done());
	player.userSaveData.rapidAccessAlert = true;
	TestLink link;
	link.replies[eServerAPIType::SetRapidAccessAlertAggreed] = "";
	// The window opens during this call, before any frame runs. The task is kept to see when the
	// greeting ends.
	const Task<> greeting = greets->call();
	for (const Fate fate : {Fate::Lost, Fate::Answered}) {
		ASSERT_TRUE(windows().IsShowMessageBox(Type::RapidAccessAlert));
		EXPECT_FALSE(greeting.Done());
		Press(*windows().GetCurrentMessageBoxObject(), "OnClick_OK");
		// After the lost answer the window must be up again for the second round, with the
		// greeting still waiting.
		link.Answer(fate);
		game.Run(1);
	}
	EXPECT_TRUE(greeting.Done());
	EXPECT_FALSE(player.userSaveData.rapidAccessAlert);
}

// -- the challenge

TEST_F(SettingsTest, TheRightNumberPays) {
	// A reference, so the comparisons below read the current amount.
	int64_t& jewels = Asset(eAssetType::Jewel);
	const int64_t before = jewels;
	Open::MacroConfirm(nullptr, eMacroConfirmType::Rebirth);
	Node& window = *windows().GetCurrentMessageBoxObject();
	const size_t right = window.Get<MacroConfirm>()->GetSelectedIndex();
	// The index counts from 0 and the handlers from 1, so index 1 presses OnClick_Button2.
	Press(window, std::array{"OnClick_Button1", "OnClick_Button2", "OnClick_Button3"}[right]);
	game.Run(1);
	EXPECT_EQ(jewels, before + 30);
	EXPECT_FALSE(windows().IsActiveMessageBox());

	TestLink link;
	Open::MacroConfirm(nullptr, eMacroConfirmType::Rebirth);
	// The next index round the three is always a wrong one: 0 becomes 1 and 2 becomes 0.
	const size_t wrong = (window.Get<MacroConfirm>()->GetSelectedIndex() + 1) % 3;
	Press(window, std::array{"OnClick_Button1", "OnClick_Button2", "OnClick_Button3"}[wrong]);
	link.AnswerAll();
	// A wrong number pays nothing, tells the player and is counted.
	EXPECT_EQ(jewels, before + 30);
	EXPECT_TRUE(windows().IsShowMessageBox(Type::SimpleOK));
	EXPECT_EQ(ServerPrefabData::GetInt("MacroMismatchCount"), 1);
}

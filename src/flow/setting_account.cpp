/*
 * Links the player's account to a sign-in service, deletes it on request, and reminds guests of
 * the link with a banner. The parts share SignInManager: IsLogon tells whether the account is
 * linked, and the signal `linked` renews the button in the window and hides the banner. A deletion
 * goes from the confirmation through a request to TakeDeletion, which ends the local sign-in. The
 * banner joins the first stage of the flow, and a tap on it leads by way of an explanation to the
 * account window.
 */
#include "flow/setting_account.h"

#include "data/guide_state.h"
#include "engine/device.h"
#include "engine/game.h"
#include "engine/input.h"
#include "flow/sign_in.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "ui/doors/dialogs.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

static const auto account = WindowOf<SettingAccount>(eMessageBoxType::SettingAccount);
static const auto deviceChange = WindowOf<SettingDeviceChange>(eMessageBoxType::SettingDeviceChange);
static const bool pictured = Motifs::Add("AccountLinkedUI", [](int) { AccountLinkedUI::Instance().Show(); });

namespace {

struct RequestDeleteAccount {
	static constexpr auto api = eServerAPIType::DeleteAccount;
	using Reply = ReplyUnread;
};

} // namespace

// What is asked for the same account on every device.
static std::string GetServiceName() {
	// Any type other than Apple gets the name of Google, also one that is not offered here.
	// Callers that need to know that ask IsLinkOffered.
	return SignInManager::Instance().GetSignType() == eSignInType::Apple ? "Sign in with Apple" : "Sign in with Google";
}

static bool IsLinkOffered() {
	return SignInManager::IsOffered(SignInManager::Instance().GetSignType());
}

// -- the account

void SettingAccount::Show() {
	// The installation's own id is a guest's only key to his account, so it never shows.
	accountID->SetText(Format("{0}-{1}", Util::GetMainServerNo(), Util::GetUserNo()));
	// Only a linked account finds its way to another device.
	for (const Ref<Node>& row : {link, deviceChange})
		row->SetActive(IsLinkOffered());
	SignInManager& signInManager = SignInManager::Instance();
	// Show may run many times on the same window. Without this each run would add a connection,
	// and one link would renew the button several times.
	signInManager.linked.Disconnect(this, &SettingAccount::UpdateSignInButtons);
	signInManager.linked.Connect(this, &SettingAccount::UpdateSignInButtons);
	UpdateSignInButtons();
}

void SettingAccount::UpdateSignInButtons() {
	signIn->SetText(SignInManager::Instance().IsLogon() ? Locale::Text("계정 연동 완료") : GetServiceName());
}

void SettingAccount::OnClick_SignIn() {
	SignInManager& signInManager = SignInManager::Instance();
	// The button stays in place after linking, with another text, so a tap on it must do nothing
	// then.
	if (!signInManager.IsLogon())
		signInManager.OnSignIn(signInManager.GetSignType(), eWhereToRequestLogin::Settings);
}

// To the platform's achievements and rankings.
void SettingAccount::OnClick_Login() {
	UIManager::Instance().SetDontPause(GPGSManager::awayFor);
	GPGSManager::Instance().DoLogin();
}

void SettingAccount::OnClick_CopyUserID() {
	Device::CopyToClipboard(accountID->Text());
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("텍스트가 복사 되었습니다."));
}

void SettingAccount::OnClick_DeviceChange() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::SettingDeviceChange);
}

void SettingAccount::OnClick_DeleteAccount() {
	Open::SimpleConfirm(
	    this, Locale::Text("계정을 삭제하면 현재 계정은 더 이상 복구할 수 없습니다.\r\n\r\n정말 삭제할까요?"));
	Game::Current().input.Opens(1); // nothing brings it back
}

void SettingAccount::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// Whatever else this window opens can report here as well, so the type is checked too. A
	// second question asked with SimpleConfirm would also end in the deletion and would have to be
	// told apart first.
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		DoDeleteAccount();
}

void SettingAccount::DoDeleteAccount() {
	LoadingIndicatorManager::Instance().SetShow(true);
	// When nothing could be sent, the null reply takes the path of a failure, which hides the
	// indicator and shows the error.
	if (!Requests::Send(this, RequestDeleteAccount(), &SettingAccount::TakeDeletion))
		TakeDeletion(nullptr);
}

// The sign-in ends only now: without it the server would not know whose account to delete.
void SettingAccount::TakeDeletion(const ReplyUnread* reply) {
	LoadingIndicatorManager::Instance().SetShow(false);
	// A failure ends here with nickname and sign-in untouched, so the player can go on and try
	// again.
	if (!reply)
		return Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
	Util::SaveAccountNickname("");
	// A guest has no sign-in to end, but the popup below sends him back to the login as well.
	if (SignInManager::Instance().IsLogon())
		SignInManager::Instance().OnSignOut(true);
	Util::SystemPopupNeeded()({eSystemPopupType::NeedToReLogin});
}

// -- another device

void SettingDeviceChange::Show() {
	// The inner Format puts the service into the translated sentence; the outer one sets the note
	// about the platforms below it.
	info->SetText(Format("{0}\r\n\r\n*{1}",
	                     Format(Locale::Text("계정 연동 이후 다른 디바이스에서 동일한 '{0}' 계정으로 로그인 하세요."),
	                            "Sign in with Google"),
	                     Locale::Text("현재 안드로이드와 iOS 간의 디바이스 변경은 지원하고 있지않습니다.")));
}

// -- the banner

void AccountLinkedUI::Join(GameFlow& flow) {
	// Makes the instance even if the banner is never due, so that Made registers it. The next step
	// decides whether it shows.
	flow.firstStage.Fill("AccountLinkedUI", [] { Instance(); });
	flow.firstStage.Fill("AccountLinkedInfo", [] {
		// Four things must hold: a link is offered, the account has none yet, all missions of the
		// guide are done, and no system popup is up. A player still in the guide is thus not
		// disturbed.
		if (IsLinkOffered() && !SignInManager::Instance().IsLogon() && GuideState::Current().completedAllMission &&
		    !GameState::Current().systemPopupShown)
			Instance().Show();
	});
}

// Runs while the program's statics are set up, so the join is already known when the game scene
// lets all features join.
static const bool joins = GameFlow::Add("AccountLinkedUI", &AccountLinkedUI::Join);

void AccountLinkedUI::Made() {
	main->SetActive(false);
	MessageManager::Instance().Add(eBanner::AccountLinked, *main);
	// The link may also be made in the settings window; the signal takes the banner away there
	// too.
	SignInManager::Instance().linked.Connect(this, &AccountLinkedUI::Hide);
}

void AccountLinkedUI::Show() {
	main->SetActive(true);
	// The banners share their space, so their places are worked out anew after each change of what
	// is visible, here and in Hide.
	MessageManager::Instance().UpdatePos();
}

void AccountLinkedUI::Hide() {
	main->SetActive(false);
	MessageManager::Instance().UpdatePos();
}

void AccountLinkedUI::OnClick_Item() {
	// The banner goes at the first tap, whether or not the player links his account afterwards.
	// Only another Show brings it back.
	Hide();
	Open::SimpleOK(
	    this, Format("{0}\r\n\r\n{1}\r\n\r\n[b]{2}[/b]",
	                 Locale::Text("계정 연동을 하지 않을 경우 계정 분실될 수 있으며, 복구가 불가능합니다."),
	                 Format(Locale::Text("지금 '{0}'을 통해 계정 연동을 완료 하시길 바랍니다."), GetServiceName()),
	                 Locale::Text("이메일 주소 등 개인 정보는 연동 과정 중 요청되지 않아 알수 없으며 또한 서버에도 "
	                              "저장되지 않습니다.(게임의 연동 키 값만 보관되고 사용됩니다.)")));
}

void AccountLinkedUI::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	// The result is not looked at: however the explanation is closed, the account window with the
	// link button follows.
	if (type == eMessageBoxType::SimpleOK)
		MessageBoxManager::Instance().Show(this, eMessageBoxType::SettingAccount);
}

/*
 * Signs the player in and out through the device's Google or Apple service and reports the outcome
 * by signals. OnSignIn starts a request and TakeAnswer receives it; a success either emits
 * signedIn for the title or has the server link the present account and then emits linked.
 * Sign-out clears what is stored about the account and finishes after a delay. LinkState gets a
 * copy of the user's id and mail whenever these may have changed. Two small managers keep flags
 * for the loading of Google's service and for the platform's player.
 */
#include "flow/sign_in.h"

#include "engine/preferences.h"
#include "engine/task.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "net/account_records.h"
#include "ui/busy_indicator.h"
#include "ui/toast.h"

namespace {

constexpr float secondsToLoadGoogle = 1;
constexpr float secondsToSignOut = 1;

constexpr std::string_view appleUser = "AppleUserId";
constexpr std::string_view appleMail = "AppleUserEMail";

// Null where the device lacks the service, which is what IsOffered tests; callers have to check.
SignInService* ServiceOf(eSignInType type) {
	DeviceServices& device = DeviceServices::Current();
	return type == eSignInType::Google ? device.Google() : device.Apple();
}

void ShowIndicator(bool show) {
	LoadingIndicatorManager::Instance().SetShow(show);
}

} // namespace

void SignInManager::Init() {
	signInType = eSignInType::Google;
	TellLink();
}

bool SignInManager::IsOffered(eSignInType type) {
	return ServiceOf(type) != nullptr;
}

// Apple names the user at the sign-in only, so the game remembers.
std::string SignInManager::UserID() const {
	if (signInType == eSignInType::Apple)
		return Preferences::GetText(appleUser);
	const SignInService* google = ServiceOf(eSignInType::Google);
	return google ? google->UserID() : "";
}

std::string SignInManager::GetEMail() const {
	if (signInType == eSignInType::Apple)
		return Preferences::GetText(appleMail);
	const SignInService* google = ServiceOf(eSignInType::Google);
	return google ? google->EMail() : "";
}

void SignInManager::TellLink() const {
	LinkState& link = LinkState::Current();
	link.userSID = GetUserSID();
	link.eMail = GetEMail();
}

void SignInManager::OnSignIn(eSignInType type, eWhereToRequestLogin where) {
	SignInService* service = ServiceOf(type);
	if (!service)
		return;
	// This and isWaiting are set before the service is called, since handling the answer depends
	// on both.
	whereToRequestLogin = where;
	isWaiting = true;
	ShowIndicator(true);
	service->SignIn([this, type](const SignInService::Answer& answer) { TakeAnswer(type, answer); });
}

void SignInManager::TakeAnswer(eSignInType type, const SignInService::Answer& answer) {
	ShowIndicator(false);
	// After ForgetSignIn the flag is down and the answer is dropped, though the indicator is
	// hidden in any case. The exchange also lets one request be answered only once.
	if (!std::exchange(isWaiting, false))
		return;
	if (answer.outcome != SignInService::Outcome::Done)
		return SignInFailed(type, answer.reason);
	// Stored before SignInSuccessful, which reads the Apple id back from the preferences through
	// GetUserSID.
	if (type == eSignInType::Apple) {
		Preferences::SetText(appleUser, answer.userID);
		Preferences::SetText(appleMail, answer.eMail);
	}
	SignInSuccessful(type);
}

void SignInManager::SignInSuccessful(eSignInType type) {
	// Set before TellLink, because the id and mail are looked up by this type.
	signInType = type;
	TellLink();
	if (whereToRequestLogin == eWhereToRequestLogin::Start) {
		Preferences::SetInt("MainServer", -1);
		return signedIn();
	}
	// Linking needs an id. Without one it counts as failed with no reason, which the player reads
	// as a cancelled sign-in.
	if (GetUserSID().empty())
		return SignInFailed(type, {});
	ShowIndicator(true);
	Requests::Send(this, RequestLinkedThisAccount{{GetUserSID()}}, &SignInManager::TakeLinkReply);
}

void SignInManager::TakeLinkReply(const ReplyUnread* reply) {
	ShowIndicator(false);
	// Without a reply neither the signal nor the message follows, so the account does not appear
	// as linked.
	if (!reply)
		return;
	linked();
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("정상적으로 계정이 연동 되었습니다."));
}

void SignInManager::SignInFailed(eSignInType type, const std::string& reason) {
	if (type == eSignInType::Apple)
		failed(Locale::Text("애플 로그인 취소"));
	else if (reason.empty())
		failed(Locale::Text("구글 로그인 취소"));
	else
		failed(Locale::Text("구글 로그인에 실패 했습니다.") + "\r\n" + reason);
}

void SignInManager::OnSignOut(bool justSignOut) {
	if (SignInService* service = ServiceOf(signInType))
		service->SignOut();
	if (signInType == eSignInType::Apple) {
		Preferences::Delete(appleUser);
		Preferences::Delete(appleMail);
	} else {
		// Older clients left these.
		for (const char* key : {"LoggedIn", "UserID", "UserName", "UserEmail"})
			Preferences::Delete(key);
	}
	// Told again only now, so that LinkState no longer holds the Apple id deleted above.
	TellLink();
	ShowIndicator(true);
	// The keys of the account name its server, so that is remembered before it goes.
	if (const int32_t server = Util::GetMainServerNo(); server >= 0)
		serverLeft = server;
	Preferences::SetInt("MainServer", -1);
	Preferences::Save();
	// Both ways clear the keys of the server after the delay, but only DoSignOut emits signedOut.
	Call(this, secondsToSignOut, justSignOut ? &SignInManager::DoJustSignOut : &SignInManager::DoSignOut);
}

// Works with serverLeft because the main server is already set to -1 by now. The keys are set to
// 0, not deleted.
void SignInManager::DoJustSignOut() {
	for (const std::string& key :
	     {Util::GetServerKey({}, serverLeft), Util::GetSlotKey(serverLeft), Util::GetUserNoKey(serverLeft)})
		Preferences::SetInt(key, 0);
}

void SignInManager::DoSignOut() {
	DoJustSignOut();
	ShowIndicator(false);
	signedOut();
}

void GoogleSignInManager::Init() {
	// Only the first call does anything; later ones neither wait again nor reset finishedLoading.
	if (std::exchange(inited, true))
		return;
	// Where Google is not offered there is nothing to wait for, so loading counts as finished at
	// once.
	if (SignInManager::IsOffered(eSignInType::Google))
		Call(this, secondsToLoadGoogle, &GoogleSignInManager::SetFinishedLoading);
	else
		SetFinishedLoading();
}

void GPGSManager::DoLogin() {
	DeviceServices& device = DeviceServices::Current();
	if (device.IsPlayerKnown()) {
		finishLogin = true;
		return;
	}
	ShowIndicator(true);
	// The flag takes the result as it is, so a refusal also clears a finishLogin that was set
	// before.
	device.IntroducePlayer([this](bool success) {
		finishLogin = success;
		ShowIndicator(false);
	});
}

void GPGSManager::DoLogout() {
	if (!DeviceServices::Current().IsPlayerKnown())
		return;
	Toast::Instance().Show(eToastType::NormalMessage, Locale::Text("구글 플레이에 로그아웃 됐습니다."));
	finishLogin = false;
}

void GPGSManager::ShowArchivement() {
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("구글 플레이 로그인이 필요합니다."));
}

void GPGSManager::ShowLeaderBoard() {
	ShowArchivement();
}

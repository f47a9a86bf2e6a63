#pragma once

#include "engine/device.h"
#include "foundation/enum.h"
#include "foundation/singleton.h"

#include <string>

struct ReplyUnread;

ENUM(eSignInType, Google, Apple)
ENUM(eWhereToRequestLogin, Start, Settings)

// Knows by which account of another service the player is signed in, if any: a guest is known by the installation
// alone. The title asks for a sign-in, the settings link the present account to one.
class SignInManager : public Singleton<SignInManager> {
public:
	void Init();

	static bool IsOffered(eSignInType type);
	bool IsLogon() const { return !UserID().empty(); }
	// Empty for a guest.
	std::string GetUserSID() const { return UserID(); }
	std::string GetEMail() const;
	eSignInType GetSignType() const { return signInType; }

	void OnSignIn(eSignInType type, eWhereToRequestLogin where);
	// An answer that is still to come is too late.
	void ForgetSignIn() { isWaiting = false; }
	// The title begins anew afterwards, unless just the account is to be left.
	void OnSignOut(bool justSignOut);

	Signal<> signedIn; // from the title
	Signal<> linked;   // from the settings
	Signal<> signedOut;
	Signal<const std::string&> failed; // what to tell the player

private:
	std::string UserID() const;
	void TakeAnswer(eSignInType type, const SignInService::Answer& answer);
	void SignInSuccessful(eSignInType type);
	void SignInFailed(eSignInType type, const std::string& reason);
	void TakeLinkReply(const ReplyUnread* reply);
	void DoJustSignOut();
	void DoSignOut();
	void TellLink() const;

	eSignInType signInType = eSignInType::Google;
	eWhereToRequestLogin whereToRequestLogin = eWhereToRequestLogin::Start;
	bool isWaiting = false;
	int32_t serverLeft = 0; // whose account the sign-out forgets
};

// Google's service needs a moment before it tells whether it still knows the player.
class GoogleSignInManager : public Singleton<GoogleSignInManager> {
public:
	void Init();
	bool finishedLoading = false;

private:
	void SetFinishedLoading() { finishedLoading = true; }
	bool inited = false;
};

// The platform's achievements and rankings. Nobody is ever signed in there: the game keeps its own.
class GPGSManager : public Singleton<GPGSManager> {
public:
	// The platform's own screens take the focus, which is no reason to pause.
	static constexpr float awayFor = 320;

	void Init() { finishLogin = true; }
	bool finishLogin = false;

	void DoLogin();
	void DoLogout();
	void ShowArchivement();
	void ShowLeaderBoard();
};

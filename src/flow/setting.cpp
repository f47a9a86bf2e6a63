/*
 * Fills the settings window and carries out its buttons, which lead to other windows, to links or
 * to the platform's own screens. Show settles what does not depend on the language and leaves the
 * rest to DoUpdateLocale, which can run again when the language changes.
 */
#include "flow/setting.h"

#include "engine/device.h"
#include "flow/sign_in.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/version.h"
#include "net/server_address.h"
#include "ui/doors/social.h"
#include "ui/ui_manager.h"

static const auto setting = WindowOf<Setting>(eMessageBoxType::Setting);

void Setting::Show() {
	LocaleManager::Instance().Add(this);
	review->SetActive(!Global::APP_STORE_URL().empty());
	for (const Ref<Node>& button : platform)
		button->SetActive(SignInManager::IsOffered(eSignInType::Google));
	// Has to come last, because it reads whether the buttons set above are active.
	DoUpdateLocale();
}

void Setting::DoUpdateLocale() {
	flag->SetName(Util::GetFlag(Locale::GetCurrentSupportLanguageFlag()));
	terms->SetActive(Locale::GetCurrentSupportLanguage() == eSupportLanguage::Korean &&
	                 !ServerAddress::Current().TERMS_URL.empty());
	// The first entry speaks for the whole list, since Show switches all of them alike. An empty
	// list would throw here.
	more->SetActive(review->ActiveSelf() || terms->ActiveSelf() || platform.at(0)->ActiveSelf());
}

void Setting::OpenWindow(eMessageBoxType window) {
	MessageBoxManager::Instance().Show(this, window);
}

void Setting::OnClick_Notice() {
	Open::Notice(this, ServerAddress::Current().GetPatchInfoURL());
}

void Setting::OnClick_Review() {
	Device::OpenLink(Global::APP_STORE_URL());
}

void Setting::OnClick_Terms() {
	Device::OpenLink(ServerAddress::Current().TERMS_URL);
}

void Setting::OnClick_Archivement() {
	UIManager::Instance().SetDontPause(GPGSManager::awayFor);
	GPGSManager::Instance().ShowArchivement();
}

void Setting::OnClick_Ranking() {
	UIManager::Instance().SetDontPause(GPGSManager::awayFor);
	GPGSManager::Instance().ShowLeaderBoard();
}

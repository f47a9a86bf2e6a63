/*
 * Fills the plain message and question windows and registers each with a sample for its opener.
 * Show sets the texts and makes the OK button usable; a tap disables it and goes on to
 * OnClick_Confirm. Questions call Remember in between, which the variants with a check box use to
 * store the answer.
 */
#include "ui/simple_dialogs.h"

#include "engine/device.h"
#include "engine/preferences.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "net/server_address.h"
#include "ui/doors/dialogs.h"
#include "ui/window_entry.h"

static const auto simpleOK = WindowOf<SimpleOK>(Open::SimpleOK).Manners({.hidesAssets = true}).Sample([] {
	Open::SimpleOK(nullptr, Locale::Text("게임을 저장 했습니다."));
});
static const auto simpleLongOK = WindowOf<SimpleLongOK>(Open::SimpleLongOK).Sample([] {
	std::string text;
	for (int i = 0; i < 20; i++)
		text += Locale::Text("게임을 저장하지 못했습니다.\r\n인터넷 연결을 확인하세요.") + "\n\n";
	Open::SimpleLongOK(nullptr, text);
});
static const auto simpleConfirm =
    WindowOf<SimpleConfirm>(Open::SimpleConfirm).Manners({.backKey = BackKey::Leaves}).Sample([] {
	    Open::SimpleConfirm(nullptr, Locale::Text("게임을 종료할까요?"));
    });
static const auto simpleConfirmOnce = WindowOf<SimpleConfirmOnce>(Open::SimpleConfirmOnce).Sample([] {
	Open::SimpleConfirmOnce(nullptr, Locale::Text("게임을 종료할까요?"), "", "Sample");
});
static const auto simpleConfirmToday = WindowOf<SimpleConfirmToday>(Open::SimpleConfirmToday).Sample([] {
	Open::SimpleConfirmToday(nullptr, Locale::Text("게임을 종료할까요?"), "", "Sample");
});

void SimpleOK::Show(std::string text) {
	message->SetText(std::move(text));
	ok->SetText(Locale::Text("확인"));
	buttonOK->SetInteractable(true);
}

void SimpleOK::OnClick_OK() {
	// Disabled before the window confirms, so that a second tap cannot confirm again. Show enables
	// it anew.
	buttonOK->SetInteractable(false);
	OnClick_Confirm();
}

void SimpleLongOK::Show(std::string text) {
	SimpleOK::Show(std::move(text));
	scrollView->ToStart();
	// The button is shown only when there is a link for it to open.
	buttonDiscord->SetActive(!ServerAddress::Current().DISCORD_URL.empty());
}

void SimpleLongOK::OnClick_Discord() {
	Device::OpenLink(ServerAddress::Current().DISCORD_URL);
}

void SimpleConfirm::Show(std::string text, std::string buttonOkText, std::string buttonCancelText,
                         bool recommendsCancel) {
	message->SetText(std::move(text));
	ok->SetText(buttonOkText.empty() ? Locale::Text("확인") : std::move(buttonOkText));
	cancel->SetText(buttonCancelText.empty() ? Locale::Text("취소") : std::move(buttonCancelText));
	// The recommended answer gets the "primary" style and the other "plain"; by default that is
	// OK.
	buttonCancel->style = recommendsCancel ? "primary" : "plain";
	buttonOK->style = recommendsCancel ? "plain" : "primary";
	buttonOK->SetInteractable(true);
}

void SimpleConfirm::OnClick_OK() {
	buttonOK->SetInteractable(false);
	// Only OK comes through here, so a ticked box is not stored when the question is cancelled.
	Remember();
	OnClick_Confirm();
}

void SimpleConfirmOnce::Show(std::string text, std::string buttonText, std::string storedUnder) {
	SimpleConfirm::Show(std::move(text), std::move(buttonText));
	ID = std::move(storedUnder);
	// Each showing starts unticked, whatever was left from the one before.
	toggle->Set(false);
}

void SimpleConfirmOnce::Remember() {
	if (toggle->IsOn())
		Store(Util::GetServerUniqueKey(ID));
}

void SimpleConfirmOnce::Store(const std::string& key) {
	// Store is virtual: this class leaves a plain 1 that does not run out, while
	// SimpleConfirmToday leaves a time under the same kind of key.
	Preferences::SetInt(key, 1);
}

void SimpleConfirmToday::Store(const std::string& key) {
	// The time itself is stored, so whoever asks has to compare its day with the current one.
	Preferences::SetText(key, Util::Now());
}

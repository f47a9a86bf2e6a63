/*
 * Checks a letter, sends it and tells how that went. The send button is locked while a letter is
 * under way, and its state also tells Take whether the form was opened anew meanwhile.
 */
#include "social/screens/contact_form.h"

#include "engine/preferences.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "net/shared_requests.h"
#include "ui/toast.h"

static constexpr const char* addressKey = "EMail";

static void Tell(std::string_view korean) {
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text(korean));
}

void ContactForm::Show(std::string newHeading) {
	heading = std::move(newHeading);
	email->SetText(Preferences::GetText(addressKey));
	text->SetText({});
	sendButton->SetInteractable(true);
}

void ContactForm::OnClick_Send() {
	// Asks for no more than an @, so "a@" passes.
	if (email->Text().find('@') == std::string::npos)
		return Tell("이메일 주소를 입력해주세요.");
	if (text->Text().empty())
		return Tell(missing);
	// Stored before sending, so the address is remembered even if the letter fails.
	Preferences::SetText(addressKey, email->Text());
	const RequestContactClass letter{Util::GetUserID(), email->Text(), heading + text->Text()};
	sendButton->SetInteractable(false);
	// A request that does not start is handled like a failed one, which unlocks the button.
	if (!Requests::Send(this, letter, &ContactForm::Take))
		Take(nullptr);
}

void ContactForm::Take(const ReplyUnread* reply) {
	// Must be read before the next line enables the button. If Show has already done so, sent
	// stays silent, and its listeners do not take the new letter for the one that arrived.
	const bool isNew = sendButton->IsEnabled(); // the form, opened again for another letter
	sendButton->SetInteractable(true);
	if (!reply) {
		Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ErrorWhenConnectToServer);
		return;
	}
	Tell(thanks);
	if (!isNew)
		sent();
}

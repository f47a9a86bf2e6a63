/*
 * Asks whether to report a player, showing his picture and name, and gives the contact form an
 * opening text that names him. When the form signals that it was sent, the window confirms itself.
 */
#include "data/data_manager.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "social/screens/contact_form.h"
#include "ui/doors/social.h"
#include "ui/window_entry.h"

// Tells those who run the game what another player has done.
class ReportUser : public Window {
public:
	void Made() override {
		form->sent.Connect(this, [this] { OnClick_Confirm(); });
	}

	void Show(const Ref<UserData>& reported) {
		const UserSaveData& player = reported->userSaveData;
		portrait->SetName(reported->GetPortrait());
		question->SetText(Format(Locale::Text("{0} 유저 신고"), player.nickName));
		// Nickname Kim on server 2 with number 15 gives "유저 신고: Kim(2-15), 내용: ", untranslated,
		// unlike the question above.
		form->Show(Format("유저 신고: {0}({1}-{2}), 내용: ", player.nickName, player.server, player.no)); // as is
	}

private:
	Ref<Sprite> portrait;
	Ref<Label> question;
	Ref<ContactForm> form;
	BIND(ReportUser, portrait, question, form)
};

static const auto reportUser = WindowOf<ReportUser>(Open::ReportUser).Sample([] {
	Open::ReportUser(nullptr, DataManager::Instance().userData.get());
});

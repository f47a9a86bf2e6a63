/*
 * Offers two ways to write to the support: a form in the window, or a mail that the device's own
 * program sends. Show sets all texts anew and starts on the form, while the tabs only switch which
 * content is active. The mail address comes from the current server addresses, and both the tabs
 * and the link depend on it.
 */
#include "engine/controls.h"
#include "engine/device.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/plain_text.h"
#include "net/server_address.h"
#include "social/screens/contact_form.h"
#include "ui/tabs.h"
#include "ui/window_entry.h"

#include <vector>

// A request to the support: written here, or by the device's mail program.
class SettingContact : public Window {
public:
	void Made() override;
	void Show();
	void OnClick_Tab1() { ShowTab(0); }
	void OnClick_Tab2() { ShowTab(1); }
	void OnClick_SendEmail();

private:
	void ShowTab(size_t index);

	Ref<Node> tabs;
	std::vector<Ref<TabItem>> tabButton;
	std::vector<Ref<Node>> tabContent;
	Ref<ContactForm> form;
	Ref<Label> emailText;
	BIND(SettingContact, tabs, tabButton, tabContent, form, emailText)
	HANDLERS(SettingContact, OnClick_Tab1, OnClick_Tab2, OnClick_SendEmail)
};

static const auto settingContact = WindowOf<SettingContact>(eMessageBoxType::SettingContact);

void SettingContact::Made() {
	form->sent.Connect(this, [this] { OnClick_Confirm(); });
}

void SettingContact::Show() {
	const std::string& support = ServerAddress::Current().SUPPORT_MAIL;
	// Without an address the mail tab cannot be reached, which leaves the form.
	tabs->SetActive(!support.empty());
	tabButton.at(0)->Init(Locale::Text("문의 작성"));
	tabButton.at(1)->Init(Locale::Text("이메일 발송"));
	emailText->SetText(
	    Format("{0}\r\n\r\n{1}",
	           Locale::Text("이메일 전송은 모바일 환경에서 문의 작성이 어려우실 경우 이용하시길 바라며, 아래의 메일 "
	                        "주소로 보내주시거나, 이메일 작성 버튼을 클릭하셔서 문의 내용을 작성해주시기 바랍니다."),
	           Format(Locale::Text("메일 주소: {0}"), support)));
	form->Show({});
	ShowTab(0);
}

void SettingContact::ShowTab(size_t index) {
	// Button and content with the same index belong together, so tabContent needs at least as many
	// entries as tabButton.
	for (size_t i = 0; i < tabButton.size(); i++) {
		tabButton[i]->SetSelect(i == index);
		tabContent[i]->SetActive(i == index);
	}
}

void SettingContact::OnClick_SendEmail() {
	// The subject holds a space and translated text, so it is encoded before it goes into the
	// link.
	Device::OpenLink("mailto:" + ServerAddress::Current().SUPPORT_MAIL + "?subject=" +
	                 Util::ToWebParameter(Format("{0} {1}", Locale::Text("Tamberlo"), Locale::Text("문의"))));
}

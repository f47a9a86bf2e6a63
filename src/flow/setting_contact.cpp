#include "engine/controls.h"
#include "engine/device.h"
#include "engine/preferences.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/plain_text.h"
#include "foundation/preference_keys.h"
#include "net/requests.h"
#include "net/server_address.h"
#include "net/shared_requests.h"
#include "ui/tabs.h"
#include "ui/toast.h"

#include <vector>

// A request to the support: written here, or by the device's mail program.
class SettingContact : public Window {
public:
	void Show();
	void OnClick_Tab1() { ShowTab(0); }
	void OnClick_Tab2() { ShowTab(1); }
	void OnClick_Send();
	void OnClick_SendEmail();

private:
	void ShowTab(size_t index);
	void TakeReply(const ReplyUnread* reply);

	Ref<Node> tabs;
	std::vector<Ref<TabItem>> tabButton;
	std::vector<Ref<Node>> tabContent;
	Ref<TextField> email;
	Ref<TextField> contact;
	Ref<Button> send;
	Ref<Label> emailText;
	BIND(SettingContact, tabs, tabButton, tabContent, email, contact, send, emailText)
	HANDLERS(SettingContact, OnClick_Tab1, OnClick_Tab2, OnClick_Send, OnClick_SendEmail)
};

static const auto settingContact = WindowOf<SettingContact>(eMessageBoxType::SettingContact);

static constexpr const char* lastAddress = "EMail";

void SettingContact::Show() {
	const std::string& support = ServerAddress::Current().SUPPORT_MAIL;
	tabs->SetActive(!support.empty());
	tabButton.at(0)->Init(Locale::Text("문의 작성"));
	tabButton.at(1)->Init(Locale::Text("이메일 발송"));
	emailText->SetText(
	    Format("{0}\r\n\r\n{1}",
	           Locale::Text("이메일 전송은 모바일 환경에서 문의 작성이 어려우실 경우 이용하시길 바라며, 아래의 메일 "
	                        "주소로 보내주시거나, 이메일 작성 버튼을 클릭하셔서 문의 내용을 작성해주시기 바랍니다."),
	           Format(Locale::Text("메일 주소: {0}"), support)));
	email->SetText(Preferences::GetText(lastAddress));
	contact->SetText("");
	send->SetInteractable(true);
	ShowTab(0);
}

void SettingContact::ShowTab(size_t index) {
	for (size_t i = 0; i < tabButton.size(); i++) {
		tabButton[i]->SetSelect(i == index);
		tabContent[i]->SetActive(i == index);
	}
}

void SettingContact::OnClick_Send() {
	const RequestContactClass request{Util::GetUserID(), email->Text(), contact->Text()};
	const char* const missing = request.email.find('@') == request.email.npos ? "이메일 주소를 입력해주세요."
	                            : request.contact.empty()                     ? "문의 내용을 작성해주세요."
	                                                                          : nullptr;
	if (missing)
		return Toast::Instance().Show(eToastType::CenterMessage, Locale::Text(missing));
	Preferences::SetText(lastAddress, request.email);
	send->SetInteractable(false);
	if (!Requests::Send(this, request, &SettingContact::TakeReply))
		TakeReply(nullptr);
}

// After a failure the texts are still there.
void SettingContact::TakeReply(const ReplyUnread* reply) {
	send->SetInteractable(true);
	if (!reply)
		return Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ErrorWhenConnectToServer);
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("문의가 발송되었습니다."));
	OnClick_Confirm();
}

void SettingContact::OnClick_SendEmail() {
	Device::OpenLink("mailto:" + ServerAddress::Current().SUPPORT_MAIL + "?subject=" +
	                 Util::ToWebParameter(Format("{0} {1}", Locale::Text("Tamberlo"), Locale::Text("문의"))));
}

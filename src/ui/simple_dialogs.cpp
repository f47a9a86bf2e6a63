#include "ui/simple_dialogs.h"

#include "engine/device.h"
#include "engine/preferences.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "net/server_address.h"
#include "ui/message_box_manager.h"

static MessageBoxManager& Windows() {
	return MessageBoxManager::Instance();
}

static const auto simpleOK = WindowOf<SimpleOK>(eMessageBoxType::SimpleOK).Takes<std::string>().Sample([] {
	Windows().Show(nullptr, eMessageBoxType::SimpleOK, Locale::Text("게임을 저장 했습니다."));
});
static const auto simpleLongOK = WindowOf<SimpleLongOK>(eMessageBoxType::SimpleLongOK).Takes<std::string>().Sample([] {
	std::string text;
	for (int i = 0; i < 20; i++)
		text += Locale::Text("게임을 저장하지 못했습니다.\r\n인터넷 연결을 확인하세요.") + "\n\n";
	Windows().Show(nullptr, eMessageBoxType::SimpleLongOK, text);
});
static const auto simpleConfirm =
    WindowOf<SimpleConfirm>(eMessageBoxType::SimpleConfirm)
        .Takes<std::string>()
        .Takes<std::string, std::string>()
        .Takes<std::string, std::string, std::string>()
        .Sample([] { Windows().Show(nullptr, eMessageBoxType::SimpleConfirm, Locale::Text("게임을 종료할까요?")); });
static const auto simpleConfirmOnce = WindowOf<SimpleConfirmOnce>(eMessageBoxType::SimpleConfirmOnce)
                                          .Takes<std::string, std::string, std::string>()
                                          .Sample([] {
	                                          Windows().Show(nullptr, eMessageBoxType::SimpleConfirmOnce,
	                                                         Locale::Text("게임을 종료할까요?"), "", "Sample");
                                          });
static const auto simpleConfirmToday = WindowOf<SimpleConfirmToday>(eMessageBoxType::SimpleConfirmToday)
                                           .Takes<std::string, std::string, std::string>()
                                           .Sample([] {
	                                           Windows().Show(nullptr, eMessageBoxType::SimpleConfirmToday,
	                                                          Locale::Text("게임을 종료할까요?"), "", "Sample");
                                           });

void SimpleOK::Show(std::string text) {
	message->SetText(std::move(text));
	ok->SetText(Locale::Text("확인"));
	buttonOK->SetInteractable(true);
}

void SimpleOK::OnClick_OK() {
	buttonOK->SetInteractable(false);
	Windows().OnClick_Confirm();
}

void SimpleLongOK::Show(std::string text) {
	SimpleOK::Show(std::move(text));
	scrollView->ToStart();
	buttonDiscord->SetActive(!ServerAddress::Current().DISCORD_URL.empty());
}

void SimpleLongOK::OnClick_Discord() {
	Windows().clicked();
	Device::OpenLink(ServerAddress::Current().DISCORD_URL);
}

void SimpleConfirm::Show(std::string text, std::string buttonOkText, std::string buttonCancelText) {
	message->SetText(std::move(text));
	ok->SetText(buttonOkText.empty() ? Locale::Text("확인") : std::move(buttonOkText));
	cancel->SetText(buttonCancelText.empty() ? Locale::Text("취소") : std::move(buttonCancelText));
	buttonOK->SetInteractable(true);
}

void SimpleConfirm::OnClick_OK() {
	buttonOK->SetInteractable(false);
	Remember();
	Windows().OnClick_Confirm();
}

void SimpleConfirmOnce::Show(std::string text, std::string buttonText, std::string storedUnder) {
	SimpleConfirm::Show(std::move(text), std::move(buttonText));
	ID = std::move(storedUnder);
	toggle->Set(false);
}

void SimpleConfirmOnce::Remember() {
	if (toggle->IsOn())
		Store(Util::GetServerUniqueKey(ID));
}

void SimpleConfirmOnce::Store(const std::string& key) {
	Preferences::SetInt(key, 1);
}

void SimpleConfirmToday::Store(const std::string& key) {
	Preferences::SetText(key, Util::Now());
}

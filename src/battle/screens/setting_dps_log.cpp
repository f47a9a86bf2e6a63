/*
 * Turns the log's bit mask into toggles when the window opens, and back into a mask on OK. Nothing
 * is stored before OK, so closing the window otherwise changes no setting.
 */
#include "battle/dps_log_manager.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "ui/window_entry.h"

static std::string KeepKey() {
	return Util::GetServerKey("UseDPSLogDisplaySetting");
}

// Asks which kinds of events the logs of the battle show.
class SettingDPSLog : public Window {
public:
	void Show();
	void OnClick_Ok();

private:
	std::vector<Ref<Toggle>> toggles; // in the order of the bits of `eDamageInfoType`
	Ref<Toggle> useSetting;
	BIND(SettingDPSLog, toggles, useSetting)
	HANDLERS(SettingDPSLog, OnClick_Ok)
};

static const auto entry = WindowOf<SettingDPSLog>(eMessageBoxType::SettingDPSLog);

void SettingDPSLog::Show() {
	const int32_t options = DPSLogManager::Instance().GetOptions();
	// Toggle i stands for bit i: options 5 (binary 101) switch on the first and the third.
	for (size_t i = 0; i < toggles.size(); i++)
		toggles[i]->Set((options >> i & 1) != 0);
	useSetting->Set(Preferences::GetInt(KeepKey()) != 0);
}

void SettingDPSLog::OnClick_Ok() {
	// The mask is built from zero, so a bit without a toggle is lost here.
	int32_t options = 0;
	for (size_t i = 0; i < toggles.size(); i++)
		options |= int32_t(toggles[i]->IsOn()) << i;
	DPSLogManager::Instance().SetOptions(options);
	Preferences::SetInt(KeepKey(), useSetting->IsOn() ? 1 : 0);
	OnClick_Confirm();
}

/*
 * Runs the option windows for the game, sound, performance and language. An option window shows
 * its items, and Apply stores them and then calls Follow, a virtual in which a window brings the
 * running game in line with the stored values. Windows that must compare old and new, or ask
 * first, override OnClick_Apply and look at the stored values before they are overwritten. The
 * language window also listens for locale updates, so it refreshes itself while open.
 */
#include "flow/setting_options.h"

#include "data/my_player.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/text_table.h"
#include "items/inventory_manager.h"
#include "items/item_filters.h"
#include "social/chat_languages.h"
#include "ui/asset_ui.h"
#include "ui/device_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/power_saving.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"

using enum eOptionType;

static const auto game = WindowOf<SettingGame>(eMessageBoxType::SettingGame);
static const auto sound = WindowOf<SettingSound>(eMessageBoxType::SettingSound);
static const auto performance = WindowOf<SettingPerformance>(eMessageBoxType::SettingPerformance);
static const auto language = WindowOf<SettingLanguage>(eMessageBoxType::SettingLanguage);

void OptionWindow::Show() {
	for (const Ref<OptionItem>& item : option)
		item->Show();
}

void OptionWindow::Apply() {
	for (const Ref<OptionItem>& item : option)
		item->Apply();
	// Comes after all items are stored, since Follow reads the options back from GameOption and
	// must see the new values together.
	Follow();
}

void OptionWindow::OnClick_Apply() {
	Apply();
	OnClick_Confirm();
}

// -- the game

void SettingGame::OnClick_Apply() {
	// Both old values are read before Apply overwrites them; afterwards a difference tells what
	// has to be done again.
	const int32_t before = GameOption::GetOptionValue(ShowJewelRating);
	const int32_t formBefore = GameOption::GetOptionValue(UseIdleAbb);
	Apply();
	// A new number format goes out as a locale update, so listeners that renew their texts for a
	// language do the same for their numbers.
	if (GameOption::GetOptionValue(UseIdleAbb) != formBefore)
		LocaleManager::Instance().UpdateLocale();
	if (GameOption::GetOptionValue(ShowJewelRating) != before)
		Mine<InventoryManager>().Sort(Util::GetItemSortOption());
	OnClick_Confirm();
}

void SettingGame::Follow() {
	// A message that is already on the screen goes away as soon as the option is off.
	if (GameOption::GetOptionValue(ShowUserEventMessage) == 0)
		Toast::Instance().HideEvent();
	SystemUtil::Instance().SetShowPowerSavingProgress();
	AssetUI::Instance().bar->UpdateAsset();
	TopAssetUI::Instance().bar->UpdateAsset();
}

void SettingGame::OnClick_HelpAbb() {
	// Each format is forced by its flag, so both examples look the same whichever option is stored
	// at the moment.
	const auto example = [](const AbbFormat& how) {
		return Format("\r\n2,000 -> {0}\r\n9,569,000,000 -> {1}", ExtensionMethods::ToAbbFormat(int64_t(2000), how),
		              ExtensionMethods::ToAbbFormat(int64_t(9'569'000'000), how));
	};
	Open::SimpleOK(this,
	               Format("{0}\r\n\r\n[b]{1}[/b] {2}\r\n\r\n[b]{3}[/b] {4}",
	                      Locale::Text("게임 내 숫자 단위를 축약 표시하는 방법을 선택할 수 있습니다."),
	                      Locale::Text("일반 숫자 단위 축약 예시"), example({.forceUseNaturalFormat = true}),
	                      Locale::Text("방치형 게임 숫자 단위 축약 예시"), example({.forceUseIdleAbbFormat = true})));
}

// -- sound

void SettingSound::Show() {
	OptionWindow::Show();
	// The cast picks out the sliders; the other items, such as the switch for the music, take
	// effect only through Follow.
	for (const Ref<OptionItem>& item : option)
		if (const auto* const volume = dynamic_cast<OptionSlider*>(item.Get())) {
			Signal<float>& changed = volume->GetSlider().changed;
			// The same slider comes by at each Show. Without the disconnect, every opening would
			// add one more handler.
			changed.Disconnect(this);
			// Any slider that is not the one for the music sets the effect volume, so a third
			// slider would need a case of its own.
			changed.Connect(this, [isMusic = item->Option() == BackgroundSoundVolume](float value) {
				if (isMusic)
					SoundManager::Instance().SetBGMVolume(value);
				else
					SoundManager::Instance().SetEffectVolume(value);
			});
		}
}

void SettingSound::Hidden() {
	if (!SoundManager::Exists())
		return; // the game ends
	// Called without a value, the setters return to the stored volume. After Apply that is the new
	// one, otherwise the one from before the slider was moved.
	SoundManager::Instance().SetBGMVolume();
	SoundManager::Instance().SetEffectVolume();
}

void SettingSound::Follow() {
	SoundManager& sounds = SoundManager::Instance();
	sounds.SetBGMVolume();
	sounds.SetEffectVolume();
	if (GameOption::GetOptionValue(BackgroundSoundOnOff) == 1)
		sounds.PlayBGM();
	else
		sounds.StopBGM();
}

// -- performance

// Whoever gives up the effects of all skills is asked first.
void SettingPerformance::OnClick_Apply() {
	// Compares the choice on the screen with the stored one, which is still the old. Stored 2 and
	// chosen 0 asks first; stored 0 and chosen 0 is applied without a question, as nothing more is
	// given up.
	bool givesUp = false;
	for (const Ref<OptionItem>& item : option)
		if (const auto* const choice = dynamic_cast<OptionChoice*>(item.Get());
		    choice && choice->Option() == GameGraphics)
			givesUp = choice->GetSelectedIndex() == 0 && GameOption::GetOptionValue(GameGraphics) != 0;
	if (givesUp)
		Open::SimpleConfirm(this, Format("{0}\r\n\r\n{1}",
		                                 Locale::Text("그래픽 효과를 낮음으로 설정하면 모든 스킬 이펙트가 표시되지 "
		                                              "않습니다."),
		                                 Locale::Text("그래도 설정을 변경할까요?")));
	else
		OptionWindow::OnClick_Apply();
}

void SettingPerformance::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// The help opens a box for this window too, so the type is checked as well as the result.
	// Confirming resumes the apply that OnClick_Apply put off; any other answer stores nothing.
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		OptionWindow::OnClick_Apply();
}

void SettingPerformance::Follow() {
	DeviceManager::Instance().InitOption();
}

void SettingPerformance::OnClick_Help() {
	Open::SimpleOK(
	    this, Locale::Text("FPS(frames per second)는 초당 프레임 수를 의미하며, 설정값이 높을수록 게임 화면이 더욱 "
	                       "부드럽게 표현되며, 최대 공격 속도등의 문제가 개선될 수 있지만 배터리량의 소모 및 기기의 "
	                       "발열도 가장 큽니다. 그리고 기기의 성능이 낮을수록 설정된 FPS를 보장하지 않습니다."));
}

// -- language

// In the order of the option; the first takes the device's.
static constexpr struct {
	// Row i belongs to button i + 1, because button 0 stands for the device's language: Korean in
	// row 0 is button 1. A new row needs a new button and option value at the same place.
	eSupportLanguage language;
	const char* country;
} languages[] = {
    {eSupportLanguage::Korean, "KR"},
    {eSupportLanguage::English, "EN"},
    {eSupportLanguage::Japanese, "JP"},
    {eSupportLanguage::ChineseSimplified, "CN"},
    {eSupportLanguage::ChineseTraditional, "TW"},
    {eSupportLanguage::German, "DE"},
    {eSupportLanguage::Russian, "RU"},
    {eSupportLanguage::Portuguese, "PT"},
    {eSupportLanguage::Polish, "PL"},
    {eSupportLanguage::Spanish, "ES"},
    {eSupportLanguage::French, "FR"},
    {eSupportLanguage::Italian, "IT"},
    {eSupportLanguage::Indonesian, "ID"},
    {eSupportLanguage::Thai, "TH"},
    {eSupportLanguage::Danish, "DK"},
    {eSupportLanguage::Swedish, "SE"},
    {eSupportLanguage::Norwegian, "NO"},
    {eSupportLanguage::Dutch, "NL"},
    {eSupportLanguage::Vietnamese, "VN"},
    {eSupportLanguage::Turkish, "TR"},
};

// One that is still being translated would show English texts, so it is not offered.
static bool IsOffered(eSupportLanguage language) {
	// Korean is what the texts in the code are written in, and English is what unfinished
	// languages fall back to, so neither depends on the check.
	return language == eSupportLanguage::Korean || language == eSupportLanguage::English ||
	       Translation::IsFinished(language);
}

void SettingLanguage::Show() {
	// Through this, UpdateLocale in OnClick_Apply reaches DoUpdateLocale of the open window.
	LocaleManager::Instance().Add(this);
	// Buttons are matched by their order among the children. The 20 rows need 21 buttons; with
	// fewer, at() throws.
	const std::vector<LanguageOption*> buttons = GetNode()->GetAllInChildren<LanguageOption>();
	buttons.at(0)->SetFlag("", "gear");
	for (size_t i = 0; i < std::size(languages); i++)
		buttons.at(i + 1)->SetFlag("flags", Util::GetFlag(languages[i].country));
	DoUpdateLocale();
}

void SettingLanguage::DoUpdateLocale() {
	// The items are shown first and the languages that are not offered are hidden after that. The
	// flags stay as Show set them, since they do not depend on the language.
	OptionWindow::Show();
	const std::vector<LanguageOption*> buttons = GetNode()->GetAllInChildren<LanguageOption>();
	for (size_t i = 0; i < std::size(languages); i++)
		buttons.at(i + 1)->SetActive(IsOffered(languages[i].language));
}

void SettingLanguage::OnClick_Apply() {
	// The order matters: the option is stored, then Locale takes it over, and only then are the
	// listeners told to renew their texts. Unlike in the base class, no OnClick_Confirm follows.
	Apply();
	Locale::FollowOption();
	ChatLanguages::Instance().AddLanguage();
	LocaleManager::Instance().UpdateLocale();
}

/*
 * Links the controls for the options to the stored values. Each control finds its option by the
 * name from the layout; Show reads the stored value into the control, and Apply writes it back. A
 * choice stores the index of its button, so the order of the titles in GetTitles gives the saved
 * number its meaning.
 */
#include "flow/option_item.h"

#include "foundation/format.h"
#include "foundation/locale.h"

#include <stdexcept>

eOptionType OptionItem::Option() const {
	if (const std::optional<eOptionType> named = EnumValue<eOptionType>(option))
		return *named;
	throw std::logic_error("there is no option " + option);
}

// -- a few choices

static std::vector<std::string> GetTitles(eOptionType option) {
	const auto all = [](std::initializer_list<const char*> korean) {
		std::vector<std::string> titles;
		for (const char* const text : korean)
			titles.push_back(Locale::Text(text));
		return titles;
	};
	const auto frames = [](int32_t count) { return Format("{0} {1}", count, Locale::Text("프레임")); };
	switch (option) {
	case eOptionType::AutoSaveDelay:
	case eOptionType::HibernationDelay:
		return {"30" + Locale::Text("초"), "1" + Locale::Text("분"), "3" + Locale::Text("분")};
	case eOptionType::CombatShowText:
		return all({"모두", "내 공격만", "적 공격만"});
	case eOptionType::CombatTextSize:
		return all({"보통", "작게"});
	case eOptionType::UseIdleAbb:
		return all({"일반 형식", "방치형 형식"});
	case eOptionType::EffectSoundOnOff:
	case eOptionType::BackgroundSoundOnOff:
		return all({"끄기", "켜기"});
	case eOptionType::GameGraphics:
		return all({"낮음", "보통", "높음"});
	case eOptionType::GameFPS:
		// A saved 2 shows as 60 frames; a title put in front of the others would make it show as
		// 30.
		return {frames(20), frames(30), frames(60)};
	case eOptionType::ShowFPS:
		return all({"끄기", "표시"});
	case eOptionType::GameLanguage:
		// The index is what gets saved: 0 is automatic, 1 Korean, 2 English, and so on up to 20.
		return all({"자동",     "한국어",     "영어",     "일본어",     "중국어(간체)", "중국어(번체)", "독일어",
		            "러시아어", "포르투갈어", "폴란드어", "스페인어",   "프랑스어",     "이탈리아어",   "인도네시아어",
		            "태국어",   "덴마크어",   "스웨덴어", "노르웨이어", "네덜란드어",   "베트남어",     "터키어"});
	default:
		throw std::logic_error("the option has no choices: " + std::string(EnumName(option)));
	}
}

void OptionChoice::Show() {
	// A negative value selects the first button; without the max it would turn into a huge size_t.
	buttons->Init(GetTitles(Option()), size_t(std::max(GameOption::GetOptionValue(Option()), 0)));
}

void OptionChoice::Apply() const {
	GameOption::SetOptionValue(Option(), GetSelectedIndex());
}

// -- a volume or a brightness

void OptionSlider::Show() {
	slider->SetValue(GameOption::GetOptionSliderValue(Option()));
}

void OptionSlider::Apply() const {
	GameOption::SetOptionValue(Option(), slider->Value());
}

// -- on or off

void OptionToggle::Show() {
	// Any value but 0 counts as on, while Apply writes only 1 or 0.
	toggle->Set(GameOption::GetOptionValue(Option()) != 0);
}

void OptionToggle::Apply() const {
	GameOption::SetOptionValue(Option(), toggle->IsOn() ? 1 : 0);
}

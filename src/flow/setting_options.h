#pragma once

#include "engine/window.h"
#include "flow/option_item.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

#include <vector>

// Options in a window. Nothing is stored before the player applies them; then the running game follows at once.
class OptionWindow : public Window, public iMessageBox {
public:
	void Show();
	virtual void OnClick_Apply();

protected:
	void Apply();
	// What shows or sounds otherwise from now on.
	virtual void Follow() {}

	std::vector<Ref<OptionItem>> option;

private:
	BIND(OptionWindow, option)
	HANDLERS(OptionWindow, OnClick_Apply)
};

class SettingGame : public OptionWindow {
public:
	void OnClick_Apply() override;
	void OnClick_HelpAbb();

private:
	void Follow() override;
	BIND(SettingGame)
	HANDLERS(SettingGame, OnClick_HelpAbb)
};

// Volumes are heard while they change. Who leaves without applying them hears the old ones again.
class SettingSound : public OptionWindow {
public:
	void Show();
	void Hidden() override;

private:
	void Follow() override;
	BIND(SettingSound)
};

class SettingPerformance : public OptionWindow {
public:
	void OnClick_Apply() override;
	void OnClick_Help();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void Follow() override;
	BIND(SettingPerformance)
	HANDLERS(SettingPerformance, OnClick_Help)
};

// A language with its flag.
class LanguageOption : public OptionButton {
public:
	void SetFlag(std::string atlas, std::string name) { flag->Set(std::move(atlas), std::move(name)); }

private:
	Ref<Sprite> flag;
	BIND(LanguageOption, flag)
};

// Stays open and shows itself in the new language.
class SettingLanguage : public OptionWindow, public iLocaleUpdate {
public:
	void Show();
	void DoUpdateLocale() override;
	void OnClick_Apply() override;

private:
	BIND(SettingLanguage)
};

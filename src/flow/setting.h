/*
 * Declares the settings window, most of whose buttons only open a further window through
 * OpenWindow, while the rest have bodies of their own.
 */
#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

// The way to everything that the player can set.
class Setting : public Window, public iMessageBox, public iLocaleUpdate {
public:
	void Show();
	// Show calls it too, so the first filling and a later change of language take the same way.
	void DoUpdateLocale() override;

	void OnClick_Notice();
	void OnClick_Performance() { OpenWindow(eMessageBoxType::SettingPerformance); }
	void OnClick_SettingGame() { OpenWindow(eMessageBoxType::SettingGame); }
	void OnClick_Sound() { OpenWindow(eMessageBoxType::SettingSound); }
	void OnClick_Contact() { OpenWindow(eMessageBoxType::SettingContact); }
	void OnClick_Account() { OpenWindow(eMessageBoxType::SettingAccount); }
	void OnClick_Language() { OpenWindow(eMessageBoxType::SettingLanguage); }
	void OnClick_Help() { OpenWindow(eMessageBoxType::SettingHelp); }
	void OnClick_Credit() { OpenWindow(eMessageBoxType::Credit); }
	void OnClick_Review();
	void OnClick_Terms();
	void OnClick_Archivement();
	void OnClick_Ranking();

private:
	void OpenWindow(eMessageBoxType window);

	Ref<Sprite> flag;
	Ref<Node> review;
	// Depends on the language as well as on a link, unlike the two beside it.
	Ref<Node> terms;
	// Needs at least one node, as the first is read to decide about `more`.
	std::vector<Ref<Node>> platform; // what the platform knows of the player
	Ref<Node> more;                  // these three
	// A new button needs its method in the list of handlers below, where each OnClick method above
	// is named.
	BIND(Setting, flag, review, terms, platform, more)
	HANDLERS(Setting, OnClick_Notice, OnClick_Performance, OnClick_SettingGame, OnClick_Sound, OnClick_Contact,
	         OnClick_Account, OnClick_Language, OnClick_Help, OnClick_Credit, OnClick_Review, OnClick_Terms,
	         OnClick_Archivement, OnClick_Ranking)
};

/*
 * Lists the countries that ChatLanguages offers for one preference key and lets the player mark
 * one. A tap moves the mark and changes nothing stored; the button hands key and code to
 * ChatLanguages and then closes the window.
 */
#include "engine/preferences.h"
#include "engine/window.h"
#include "social/chat_languages.h"
#include "ui/cell_list.h"
#include "ui/doors/social.h"
#include "ui/flag_icon_item.h"
#include "ui/window_entry.h"

// Puts a country's channel into a place beside the chat, or empties the place.
class SelectLanguage : public Window {
public:
	void Show(const std::string& place) {
		key = place;
		languages.Show(grid.Get(), ChatLanguages::Instance().GetChoices(key),
		               [this](FlagIconItem& item, const std::string& code) {
			               item.Forget();
			               item.Init(code);
			               item.selected.Connect(this, &SelectLanguage::SetSelectedLang);
		               });
		// Comes after the list is filled, because marking goes through the cells that exist by
		// then.
		SetSelectedLang(Preferences::GetText(key));
		scrollView->ToStart();
	}
	void OnClick_SettingLanguage() {
		ChatLanguages::Instance().Choose(key, selectedLang);
		OnClick_Confirm();
	}

private:
	// A country can stand in the list twice.
	void SetSelectedLang(const std::string& code) {
		selectedLang = code;
		for (size_t i = 0; i < languages.size(); i++)
			languages[i].SetSelect(languages[i].GetLang() == code);
		// The button wakes when the mark differs from the stored code, so it is off right after
		// Show.
		button->SetInteractable(code != Preferences::GetText(key));
	}

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Button> button;
	BIND(SelectLanguage, scrollView, grid, button)
	HANDLERS(SelectLanguage, OnClick_SettingLanguage)

	CellList<FlagIconItem> languages{"FlagIconItem"};
	std::string key;
	std::string selectedLang;
};

static const auto entry =
    WindowOf<SelectLanguage>(Open::SelectLanguage).Sample([] { Open::SelectLanguage(nullptr, "OtherLang1"); });

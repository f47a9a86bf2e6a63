/*
 * Three windows change the player's nickname, portrait or flag through PlayerIdentity. The two
 * that send a nickname pass WaitForAnswer along and stay open until a good answer comes, while the
 * one for portrait and flag closes at once. PortraitWindow holds the portrait grid for the two
 * windows that need it, and these read the chosen number from it when the player presses OK.
 */
#include "data/my_player.h"
#include "engine/panel.h"
#include "engine/tween.h"
#include "foundation/names.h"
#include "social/country_converter.h"
#include "social/player_identity.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/flag_icon_item.h"
#include "ui/message_box_manager.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

#include <algorithm>
#include <numeric>

// The windows in which the player chooses how others see him.

namespace {

// Steps forward into the light.
void ShowBust(Sprite& bust, int32_t portrait) {
	const std::string name = Util::GetPortrait(portrait);
	// A second tap on the same portrait stops here, so the picture doesn't grow again.
	if (bust.Name() == name)
		return;
	bust.SetName(name);
	Tween::Run(*bust.GetNode(), Tween::What::Scale, {0.85f, 0.85f, 1}, {1, 1, 1}, 0.2f, Curve::Out());
}

// Lets the player wait for the server after a press that has begun. A good answer closes the window.
PlayerIdentity::Answer WaitForAnswer(Window& window) {
	// The answer can come after the window has been closed or is gone, hence both checks. The
	// indicator is hidden before them, or it would stay on the screen when there is no window left
	// to close.
	return [window = Ref(&window)](const Outcome& outcome) {
		LoadingIndicatorManager::Instance().SetShow(false);
		if (window && window->Active() && Util::TellOutcome(outcome, nullptr))
			window->OnClick_Confirm();
	};
}

void AskFor(const Outcome& begun, iMessageBox* caller) {
	// A request that didn't begin shows no indicator, since hiding it is left to the function from
	// WaitForAnswer.
	if (Util::TellOutcome(begun, caller))
		LoadingIndicatorManager::Instance().SetShow(true);
}

} // namespace

class UserIconItem : public Component {
public:
	void Init(int32_t newNumber) {
		number = newNumber;
		icon->SetName(Util::GetPortrait(number));
	}
	// Compares instead of taking a yes or no, so one pass over the icons clears the old frame and
	// sets the new one.
	void SetSelect(int32_t chosen) { selectFrame->SetActive(number == chosen); }

	void OnClick_Select() { clicked(number); }
	Signal<int32_t> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<Sprite> icon;
	Ref<Node> selectFrame;
	BIND(UserIconItem, icon, selectFrame)
	HANDLERS(UserIconItem, OnClick_Select)

	int32_t number = 0;
};

// All portraits, and the chosen one large above them.
class PortraitWindow : public Window {
protected:
	void ShowPortraits() {
		std::vector<int32_t> numbers(PlayerIdentity::portraitCount);
		// Portraits are numbered from 1: a count of 3 gives 1, 2, 3.
		std::iota(numbers.begin(), numbers.end(), 1);
		icons.Show(iconGrid->GetNode(), numbers, [this](UserIconItem& item, int32_t number) {
			item.Init(number);
			item.clicked.Connect(this, &PortraitWindow::Choose);
		});
		// A stored index outside the range is pulled to its nearest end, so 0 becomes 1. The icons
		// must be there already, because Choose marks them.
		Choose(std::clamp(MyPlayer().userSaveData.portraitIndex, 1, PlayerIdentity::portraitCount));
		// The row counts from 0 and the portrait from 1. With 5 icons per line, portrait 7 lies in
		// row (7 - 1) / 5 = 1, the second one.
		iconPanel->ToRow((portrait - 1) / iconGrid->perLine);
	}

	// Number of the marked portrait, counted from 1; the derived windows send it when OK is
	// pressed.
	int32_t portrait = 1;

private:
	void Choose(int32_t number) {
		portrait = number;
		for (size_t i = 0; i < icons.size(); i++)
			icons[i].SetSelect(portrait);
		ShowBust(*selectedIcon, portrait);
	}

	Ref<Sprite> selectedIcon;
	Ref<ScrollView> iconPanel;
	Ref<Grid> iconGrid;
	BIND(PortraitWindow, selectedIcon, iconPanel, iconGrid)

	CellList<UserIconItem> icons{"UserIconItem"};
};

// Who the player is, before others see him for the first time.
class SettingUserInfo : public PortraitWindow {
public:
	void Show() {
		nicknameInput->SetText({});
		ShowPortraits();
	}
	void OnClick_Ok() {
		std::string name = nicknameInput->Text();
		const Outcome begun = Mine<PlayerIdentity>().Introduce(name, portrait, WaitForAnswer(*this));
		// The field is written again from name after the call, so a change that Introduce makes to
		// it becomes visible to the player.
		nicknameInput->SetText(name);
		AskFor(begun, nullptr);
	}

private:
	Ref<TextField> nicknameInput;
	BIND(SettingUserInfo, nicknameInput)
	HANDLERS(SettingUserInfo, OnClick_Ok)
};

// Another nickname, for jewels.
class SettingNicknamePay : public Window {
public:
	void Show() {
		nicknameInput->SetText({});
		amount->SetText(std::to_string(PlayerIdentity::renamePrice));
		// Shows the present portrait for recognition; this window changes the name alone.
		ShowBust(*selectedIcon, MyPlayer().userSaveData.portraitIndex);
	}
	void OnClick_Ok() {
		std::string name = nicknameInput->Text();
		const Outcome begun = Mine<PlayerIdentity>().Rename(name, WaitForAnswer(*this));
		nicknameInput->SetText(name);
		AskFor(begun, nullptr);
	}

private:
	Ref<Sprite> selectedIcon;
	Ref<TextField> nicknameInput;
	Ref<Label> amount;
	BIND(SettingNicknamePay, selectedIcon, nicknameInput, amount)
	HANDLERS(SettingNicknamePay, OnClick_Ok)
};

// Another portrait and flag.
class SettingUserIcon : public PortraitWindow {
public:
	void Show() {
		ShowPortraits();
		flags.Show(flagGrid->GetNode(), CountryConverter::GetFlags(),
		           [this](FlagIconItem& item, std::string_view code) {
			           item.Init(std::string(code));
			           item.selected.Connect(this, &SettingUserIcon::SetSelectedLang);
		           });
		// Marking compares codes letter by letter, so a location stored as "de" has to become "DE"
		// first to match a flag in capitals.
		SetSelectedLang(CountryConverter::ToCapitals(MyPlayer().userSaveData.location));
		flagPanel->ToStart();
	}
	void OnClick_Ok() {
		// Nothing is waited for here: the looks are handed over and the window closes.
		Mine<PlayerIdentity>().SetLooks(portrait, flag);
		Toast::Instance().DoHide();
		OnClick_Confirm();
	}

private:
	// A country can stand in the list twice.
	void SetSelectedLang(const std::string& code) {
		flag = code;
		for (size_t i = 0; i < flags.size(); i++)
			flags[i].SetSelect(flags[i].GetLang() == flag);
		// Without a flag the slot is hidden, whatever picture the next line gives it.
		flagSlot->SetActive(!flag.empty());
		selectedFlag->SetName(Util::GetFlag(flag));
	}

	Ref<Node> flagSlot;
	Ref<Sprite> selectedFlag;
	Ref<ScrollView> flagPanel;
	Ref<Box> flagGrid;
	BIND(SettingUserIcon, flagSlot, selectedFlag, flagPanel, flagGrid)
	HANDLERS(SettingUserIcon, OnClick_Ok)

	CellList<FlagIconItem> flags{"FlagIconItem"};
	// Code of the marked flag; stays empty if the player has no location and taps no flag.
	std::string flag;
};

static const auto settingUserInfo =
    WindowOf<SettingUserInfo>(eMessageBoxType::SettingUserInfo).Manners({.undisturbed = true});
static const auto settingNicknamePay =
    WindowOf<SettingNicknamePay>(eMessageBoxType::SettingNicknamePay).Manners({.undisturbed = true});
static const auto settingUserIcon =
    WindowOf<SettingUserIcon>(eMessageBoxType::SettingUserIcon).Manners({.undisturbed = true});

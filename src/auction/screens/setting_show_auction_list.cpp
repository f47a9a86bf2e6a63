/*
 * Keeps the player's choice of which items the market lists, and offers the window that changes
 * it. The choice and the wish to keep it are two stored preferences: AuctionFilter reads them, and
 * the window writes them on confirmation. Until then a choice lives only in selected and the
 * toggles, so closing without confirming changes nothing stored.
 */
#include "auction/screens/auction_filter.h"
#include "engine/controls.h"
#include "engine/preferences.h"
#include "engine/window.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "items/talisman_slots.h"
#include "ui/window_entry.h"

#include <algorithm>

// Reads and writes have to go through this same key, or a saved setting would not be found again.
static std::string KeyOf(std::string_view name) {
	return Util::GetServerUniqueKey(name);
}

eShowAuctionListType AuctionFilter::Get() {
	// Max stands one past the last kind. Clamping keeps a stored number valid as an enum value and
	// as a toggle index: -1 becomes 0, and a number at or above Max becomes Max - 1.
	const int32_t last = int32_t(eShowAuctionListType::Max) - 1;
	return eShowAuctionListType(std::clamp(Preferences::GetInt(KeyOf("AuctionDisplayType")), 0, last));
}

void AuctionFilter::Begin() {
	// Without the wish to keep it, a choice lasts only until the next Begin, which puts the filter
	// back to All.
	if (Preferences::GetInt(KeyOf("UseAuctionDisplaySetting")) == 0)
		Preferences::SetInt(KeyOf("AuctionDisplayType"), int32_t(eShowAuctionListType::All));
}

// Which kinds of items the market shows.
class SettingShowAuctionList : public Window {
public:
	void Made() override {
		for (size_t i = 0; i < toggles.size(); i++)
			toggles[i]->changed.Connect(this, [this, i](bool) { Select(i); });
	}

	void Show() {
		Select(size_t(AuctionFilter::Get()));
		keepSetting->Set(Preferences::GetInt(KeyOf("UseAuctionDisplaySetting")) != 0);
	}

	void OnClick_Confirm() override {
		// Stored before the base class confirms, so whoever reacts to the confirmation already
		// reads the new filter.
		Preferences::SetInt(KeyOf("AuctionDisplayType"), int32_t(selected));
		Preferences::SetInt(KeyOf("UseAuctionDisplaySetting"), keepSetting->IsOn());
		Window::OnClick_Confirm();
	}

private:
	void Select(size_t chosen) {
		selected = chosen;
		// Sets the whole row, so exactly the chosen toggle is on. Tapping the one that is already
		// on also turns it back on instead of leaving none.
		for (size_t i = 0; i < toggles.size(); i++)
			toggles[i]->Set(i == chosen);
	}

	std::vector<Ref<Toggle>> toggles; // as in `eShowAuctionListType`
	Ref<Toggle> keepSetting;
	BIND(SettingShowAuctionList, toggles, keepSetting)

	size_t selected = 0;
};

static const auto entry = WindowOf<SettingShowAuctionList>(eMessageBoxType::SettingShowAuctionList);

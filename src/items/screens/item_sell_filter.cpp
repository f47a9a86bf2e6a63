/*
 * Edits the choice of item kinds and grades that dismantling goes by. Show loads working copies,
 * the toggles change only those, and OnClick_Save writes them back, so closing the window in
 * another way drops the changes. Two things are stored at once instead: whether the simple or the
 * advanced setting is in use, and which kind is shown. Each change of these ends in UpdateSetting,
 * which reads them back and redraws the window. One row of grade toggles serves both settings,
 * with GetShownQualities deciding which grades it stands for.
 */
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "items/item_filters.h"
#include "ui/message_box_manager.h"
#include "ui/tabs.h"
#include "ui/window_entry.h"

#include <algorithm>

// Which items dismantling takes: the kinds, and their grades. The simple setting has one choice of grades for all
// kinds, the advanced one has a choice for each.
class ItemSellFilter : public Window, public iMessageBox {
public:
	void Made() override {
		for (const Ref<Button>& name : option)
			name->neverDims = true;
		// The index of a toggle is also the index of its kind in options, so the layout and the
		// stored choice must keep the same order.
		for (size_t kind = 0; kind < optionToggle.size(); kind++)
			optionToggle[kind]->changed.Connect(this, [this, kind](bool on) { options[kind] = on; });
		// The target is looked up at the time of the change and not here, so the same toggles can
		// edit the simple grades or those of any kind.
		for (size_t quality = 0; quality < optionQualityToggle.size(); quality++)
			optionQualityToggle[quality]->changed.Connect(
			    this, [this, quality](bool on) { GetShownQualities()[quality] = on; });
	}

	void Show() {
		settingsToggle[0]->Init(Locale::Text("간단 설정 사용"));
		settingsToggle[1]->Init(Locale::Text("고급 설정 사용"));
		options = Util::GetItemSellOption();
		simpleQualityOptions = Util::GetItemSellSimpleQualityOption();
		qualityOptions = Util::GetItemSellQualityOption();
		// The copies are loaded first, so a toggle that reports its new state writes back the
		// value it was just given.
		for (size_t kind = 0; kind < optionToggle.size(); kind++)
			optionToggle[kind]->Set(options[kind]);
		UpdateSetting();
	}

	void OnClick_Simple() { SetUseSetting(true); }
	void OnClick_Advanced() { SetUseSetting(false); }
	void OnClick_Option1() { SetSelectedItemType(0); }
	void OnClick_Option2() { SetSelectedItemType(1); }
	void OnClick_Option3() { SetSelectedItemType(2); }
	void OnClick_Option4() { SetSelectedItemType(3); }
	void OnClick_Option5() { SetSelectedItemType(4); }
	void OnClick_Option6() { SetSelectedItemType(5); }

	void OnClick_ExcludeItemSetting() { MessageBoxManager::Instance().Show(this, eMessageBoxType::ExcludeItemSetting); }

	// The grades of the other setting stay as they were.
	void OnClick_Save() {
		// The kinds belong to both settings and are saved either way.
		Util::SaveItemSellOption(options);
		if (Util::IsUseSimpleItemSellSettings())
			Util::SaveItemSellSimpleQualityOption(simpleQualityOptions);
		else
			Util::SaveItemSellQualityOption(qualityOptions);
		OnClick_Confirm();
	}

private:
	static std::string ShownKindKey() { return Util::GetServerKey("ItemSellFilter"); }

	// Returns a reference into the working copies, so that a toggle can write through it. In the
	// advanced setting it depends on selectItemTypeIndex being up to date.
	Util::ItemSellQualityOption& GetShownQualities() {
		return Util::IsUseSimpleItemSellSettings() ? simpleQualityOptions : qualityOptions[selectItemTypeIndex];
	}

	void SetUseSetting(bool simple) {
		// Stored before the redraw, because UpdateSetting and GetShownQualities read the setting
		// from there.
		Util::SaveUseSimpleItemSellSettings(simple);
		UpdateSetting();
	}

	void SetSelectedItemType(int32_t kind) {
		Preferences::SetInt(ShownKindKey(), kind);
		UpdateSetting();
	}

	void UpdateSetting() {
		const bool simple = Util::IsUseSimpleItemSellSettings();
		// The stored number is brought into range before it serves as an index: with six kinds, 9
		// becomes 5 and -1 becomes 0. This has to happen before the grades are shown at the end,
		// or the toggles would stand for the kind shown before.
		selectItemTypeIndex = size_t(std::clamp(Preferences::GetInt(ShownKindKey()), 0, int32_t(options.size()) - 1));
		settingsToggle[0]->SetSelect(simple);
		settingsToggle[1]->SetSelect(!simple);
		for (size_t kind = 0; kind < option.size(); kind++) {
			// In the simple setting no kind is marked and the kinds cannot be picked, since one
			// choice of grades covers them all.
			const bool chosen = !simple && kind == selectItemTypeIndex;
			option[kind]->SetInteractable(!simple);
			optionFrame[kind]->SetActive(chosen);
			optionLabel[kind]->SetColor(Color::FromHex(chosen ? "C8FF9A" : "FFEBAB"));
		}
		// The advanced setting adds the name of the shown kind in brackets, taken from the text of
		// its own label.
		itemQualityLabel->SetText(
		    simple ? Locale::Text("아이템 품질")
		           : Format("{0}({1})", Locale::Text("아이템 품질"), optionLabel[selectItemTypeIndex]->ShownText()));
		// Setting a toggle may call its handler, which then writes the same value back to the same
		// place.
		for (size_t quality = 0; quality < optionQualityToggle.size(); quality++)
			optionQualityToggle[quality]->Set(GetShownQualities()[quality]);
	}

	std::vector<Ref<TabItem>> settingsToggle;
	std::vector<Ref<Toggle>> optionToggle; // by kind
	std::vector<Ref<Button>> option;
	std::vector<Ref<Label>> optionLabel;
	std::vector<Ref<Node>> optionFrame;
	Ref<Label> itemQualityLabel;
	std::vector<Ref<Toggle>> optionQualityToggle; // by grade
	BIND(ItemSellFilter, settingsToggle, optionToggle, option, optionLabel, optionFrame, itemQualityLabel,
	     optionQualityToggle)
	HANDLERS(ItemSellFilter, OnClick_Simple, OnClick_Advanced, OnClick_Option1, OnClick_Option2, OnClick_Option3,
	         OnClick_Option4, OnClick_Option5, OnClick_Option6, OnClick_ExcludeItemSetting, OnClick_Save)

	Util::ItemSellOption options{};
	Util::ItemSellQualityOption simpleQualityOptions{};
	std::array<Util::ItemSellQualityOption, 6> qualityOptions{};
	size_t selectItemTypeIndex = 0; // the kind whose grades show
};

// Ties the window to its message box type, under which other windows open it.
static const auto entry = WindowOf<ItemSellFilter>(eMessageBoxType::ItemSellFilter);

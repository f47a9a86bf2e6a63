#include "data/my_player.h"
#include "items/inventory_manager.h"
#include "ui/window_entry.h"

// How the player wants his bag sorted: from which end, and by what.
class ItemSortOption : public Window {
public:
	void Made() override {
		for (size_t i = 0; i < optionToggle.size(); i++)
			optionToggle[i]->changed.Connect(this, [this, i](bool) { Choose(i); });
	}

	void Show() {
		options = Util::GetItemSortOption();
		UpdateToggles();
	}

	void OnClick_Save() {
		Util::SaveItemSortOption(options);
		Mine<InventoryManager>().Sort(options);
		OnClick_Close();
	}

private:
	// A tap on either direction turns it round. Of the others one holds.
	void Choose(size_t chosen) {
		if (chosen < 2) {
			options[0] = !options[0];
			options[1] = !options[1];
		} else {
			for (size_t i = 2; i < options.size(); i++)
				options[i] = i == chosen;
		}
		UpdateToggles();
	}

	void UpdateToggles() {
		for (size_t i = 0; i < optionToggle.size(); i++)
			optionToggle[i]->Set(options[i]);
	}

	std::vector<Ref<Toggle>> optionToggle; // as in `Util::ItemSortOption`
	BIND(ItemSortOption, optionToggle)
	HANDLERS(ItemSortOption, OnClick_Save)

	Util::ItemSortOption options{};
};

static const auto entry = WindowOf<ItemSortOption>(eMessageBoxType::ItemSortOption);

/*
 * Two windows of toggles that store a setting as soon as it is flipped, with no button to save.
 * Show reads the stored values back into the toggles. The second window runs the first one's Made
 * and Show and adds toggles of its own, which are stored in ServerPrefabData instead of
 * GameOption.
 */
#include "data/server_prefab_data.h"
#include "foundation/game_option.h"
#include "items/screens/inventory_ui.h"
#include "ui/window_entry.h"

namespace {

// Matched to the alarm toggles by index, so the layout must have them in this order and no more
// than these two.
constexpr eOptionType alarms[] = {eOptionType::AutoEquipEquipmentAlarm, eOptionType::AutoEquipTalismanAlarm};
// Matched by index in the same way, three at most. The texts are also the keys of the stored
// values, so a renamed one no longer finds what was saved.
constexpr const char* settings[] = {"ShowHeroInventoryWhenOpenBag", "ShowHeroInventory", "ShowUnplacedHero"};

} // namespace

// Whether marks tell of better equipment and talismans.
class HeroInventorySetting : public Window {
public:
	void Made() override {
		// The index is captured by value, because the loop is long over when a toggle changes.
		for (size_t i = 0; i < alarm.size(); i++)
			alarm[i]->changed.Connect(this, [i](bool on) { GameOption::SetOptionValue(alarms[i], int32_t(on)); });
	}

	void Show() {
		for (size_t i = 0; i < alarm.size(); i++)
			alarm[i]->Set(GameOption::GetOptionValue(alarms[i]) != 0);
	}

private:
	std::vector<Ref<Toggle>> alarm;
	BIND(HeroInventorySetting, alarm)
};

// The same, and when the heroes show themselves beside the bag.
class SettingHeroInventory : public HeroInventorySetting {
public:
	void Made() override {
		HeroInventorySetting::Made();
		for (size_t i = 0; i < toggles.size(); i++)
			toggles[i]->changed.Connect(this, [i](bool on) { ServerPrefabData::SetInt(settings[i], on); });
	}

	void Show() {
		HeroInventorySetting::Show();
		for (size_t i = 0; i < toggles.size(); i++)
			toggles[i]->Set(ServerPrefabData::GetInt(settings[i]) != 0);
	}

private:
	std::vector<Ref<Toggle>> toggles;
	BIND(SettingHeroInventory, toggles)
};

static const auto ofHeroes = WindowOf<HeroInventorySetting>(eMessageBoxType::HeroInventorySetting);
static const auto ofBag = WindowOf<SettingHeroInventory>(eMessageBoxType::SettingHeroInventory).Sample([] {
	InventoryUI::Instance().OnClick_HeroInventoryOption();
});

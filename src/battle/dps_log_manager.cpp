/*
 * Keeps the open logs and the player's saved choice of kinds, and passes a record on if its kind
 * is chosen.
 */
#include "battle/dps_log_manager.h"

#include "battle/damage_info.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"

#include <algorithm>

// Hits, heals and what was evaded.
constexpr int32_t firstOptions =
    int32_t(eDamageInfoType::Damaged) | int32_t(eDamageInfoType::Evaded) | int32_t(eDamageInfoType::Healed);

static std::string OptionsKey() {
	return Util::GetServerKey("DPSLogDisplayType");
}

void DPSLogManager::Made() {
	options = Preferences::GetInt(OptionsKey(), firstOptions);
}

void DPSLogManager::SetOptions(int32_t kinds) {
	options = kinds;
	Preferences::SetInt(OptionsKey(), kinds);
}

void DPSLogManager::Open(Ref<DamageLogView> view) {
	// Takes the view out first, so opening it twice doesn't list it twice.
	Close(view.Get());
	views.push_back(std::move(view));
}

void DPSLogManager::Close(const DamageLogView* view) {
	std::erase_if(views, [&](const Ref<DamageLogView>& each) { return !each || each == view; });
}

void DPSLogManager::AddLog(std::shared_ptr<DamageInfo> record) {
	if (!NeedToAddLog(record->damageInfoType))
		return;
	// Goes through a copy, so a view may open or close logs while it takes the record.
	for (const Ref<DamageLogView>& view : std::vector(views))
		if (view && view->CanAddLog())
			view->AddItem(record);
}

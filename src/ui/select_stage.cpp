/*
 * Shows one region as a selectable picture, keeps the selected region in the preferences under a
 * key for the server, and leaves it to the listener of `chosen` to act on a tap.
 */
#include "ui/select_stage.h"

#include "data/place_names.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "ui/tool_tip.h"

static std::string Key() {
	return Util::GetServerKey("StageMode");
}

eStageMode SelectStage::GetLast() {
	const auto region = eStageMode(Preferences::GetInt(Key()));
	// A stored number that names no region falls back to Forest.
	return EnumName(region).empty() ? eStageMode::Forest : region;
}

void SelectStage::Init(eStageMode shown) {
	region = shown;
	icon->Set("uiIcon", "region" + std::string(EnumName(region)));
	// Deselecting returns before the preference is written, so Init keeps the remembered choice.
	SetSelected(false, false);
}

void SelectStage::SetSelected(bool isSelected, bool showTooltip) {
	selected->SetActive(isSelected);
	if (!isSelected)
		return;
	Preferences::SetInt(Key(), int32_t(region));
	if (showTooltip)
		ToolTip::Instance().Show(icon->GetNode(), Util::GetStageModeTitle(region));
}

void SelectStage::SetEnable(bool enable) {
	Get<Button>()->SetInteractable(enable);
}

void SelectStage::OnClick_Select() {
	chosen(*this);
}

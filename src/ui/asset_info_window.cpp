/*
 * Shows one currency with its icon, name, amount and description; Show picks the type, and later
 * changes of that type rewrite only the amount.
 */
#include "ui/asset_info_window.h"

#include "data/asset_names.h"
#include "data/data_manager.h"
#include "data/signals.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "ui/doors/dialogs.h"
#include "ui/icons.h"

static const auto assetInfoWindow =
    WindowOf<AssetInfoWindow>(Open::AssetInfoWindow).Sample([] { Open::AssetInfoWindow(nullptr, eAssetType::Gold); });

// What is bought from here is there when the shop has closed.
void AssetInfoWindow::Made() {
	PlayerSignals::Current().assetChanged.Connect(this, [this](const AssetChange& change) {
		if (change.type == assetType)
			ShowAmount();
	});
}

void AssetInfoWindow::Show(eAssetType type) {
	// Stored first, since ShowAmount and the signal handler both read it.
	assetType = type;
	Util::SetAssetIcon(type, *icon);
	title->SetText(Util::GetAssetString(type));
	ShowAmount();
	desc->SetText(Util::GetAssetDescString(type));
	// Nobody sells jewels here.
	buttonPurchase->SetActive(type == eAssetType::Gold);
}

void AssetInfoWindow::ShowAmount() {
	const UserData* player = DataManager::Instance().userData.get();
	const int64_t held = player ? player->GetAssetAmount(assetType) : 0;
	const std::string whole = ExtensionMethods::ToNumberFormat(held);
	// Above 10000 the short form follows in brackets; exactly 10000 is still written in full only.
	// Without a player the amount is 0.
	amount->SetText(held > 10000 ? Format("{0}({1})", whole, ExtensionMethods::ToAbbFormat(held)) : whole);
}

void AssetInfoWindow::OnClick_Purchase() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::GoldShop);
}

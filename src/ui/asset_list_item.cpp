/*
 * Fills one row with a currency's icon, name and amount, and writes it again whenever the signal
 * reports a change of that currency.
 */
#include "ui/asset_list_item.h"

#include "data/asset_names.h"
#include "data/data_manager.h"
#include "data/signals.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "ui/doors/dialogs.h"
#include "ui/icons.h"

#include <algorithm>

void AssetListItem::Made() {
	PlayerSignals::Current().assetChanged.Connect(this, [this](const AssetChange& change) {
		if (change.type == asset)
			UpdateInfo();
	});
}

void AssetListItem::Init(eAssetType type) {
	asset = type;
	UpdateInfo();
}

void AssetListItem::UpdateInfo() {
	Util::SetAssetIcon(asset, *icon);
	title->SetText(Util::GetAssetString(asset));
	const UserData* const player = DataManager::Instance().userData.get();
	const int64_t held = player ? player->GetAssetAmount(asset) : 0;
	// Tickets show the same text in both labels, as held of most, and the held part is kept within
	// the limit: 7 of 5 reads 5/5.
	if (player && (asset == eAssetType::DungeonTicket || asset == eAssetType::PvPTicket)) {
		const int64_t most = player->userSaveData.GetMaxTicketCount(asset);
		const std::string text = Format("{0}/{1}", std::clamp<int64_t>(held, 0, most), most);
		abbAmount->SetText(text);
		realAmount->SetText(text);
		return;
	}
	abbAmount->SetText(ExtensionMethods::ToAbbFormat(held));
	realAmount->SetText(ExtensionMethods::ToNumberFormat(held));
}

// Gold leads to its shop, jewels do nothing, and the rest get a box with their tooltip text.
void AssetListItem::OnClick_Plus() {
	if (asset == eAssetType::Gold)
		MessageBoxManager::Instance().Show(this, eMessageBoxType::GoldShop);
	else if (asset != eAssetType::Jewel)
		Open::SimpleOK(this, Util::GetAssetToolTipString(asset));
}

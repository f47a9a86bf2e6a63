#include "items/screens/item_sell_item.h"

#include "data/asset_names.h"
#include "data/reward_look.h"
#include "engine/curve.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/item_names.h"
#include "items/item_rewards.h"
#include "items/item_upgrades.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

using ExtensionMethods::ToNumberFormat;

void ItemSellItem::Init(ItemInfo& shown) {
	itemSlot->SetItem(shown);
	asset = Util::GetAssetForSell(shown);
	const RewardLook look = Util::GetRewardLook(asset);
	assetIcon->Set(look.atlas, look.icon);
	assetAmount->SetText(ToNumberFormat(asset.amount));
}

void ItemSellItem::OnClick_AssetInfo() {
	const std::string when = Locale::Text("아이템 분해 시"), amount = ToNumberFormat(asset.amount);
	const std::optional<ItemInfo> essence = asset.assetType == eAssetType::Item ? Util::ToItem(asset) : std::nullopt;
	ToolTip::Instance().Show(
	    assetIcon->GetNode(),
	    essence ? Format("{0}: {1} {2}", when, Util::GetItemNameBBCode(*essence), Format(Locale::Text("{0}개"), amount))
	            : Format("{0}: {1} {2}", when, amount, Util::GetAssetString(asset.assetType)));
}

std::string ItemSellItem::GetNotice(std::span<const AssetInfoClass> yields) {
	const std::string done = Locale::Text("아이템을 분해 했습니다.");
	for (const AssetInfoClass& yield : yields)
		if (yield.assetType == eAssetType::Gold)
			return Format("{0} {1}: {2}", done, Util::GetAssetString(eAssetType::Gold), ToNumberFormat(yield.amount));
	return done;
}

void ItemSellItem::BreakApart(float delay) {
	if (!shards) {
		shards = Effects::Current().Make("ItemBreaks", GetNode());
		shards->GetNode()->SetScale(effectScale);
	}
	breaking = Burst(delay);
}

Task<> ItemSellItem::Burst(float delay) {
	constexpr float length = 0.12f;
	co_await Seconds(delay);
	shards->Restart();
	for (float time = 0; time < length; time += FrameTime()) {
		itemContainer->SetScale(1 - Curve::Out().At(time / length));
		co_await NextFrame();
	}
	itemContainer->SetScale(0);
}

void ItemSellItem::Hidden() {
	breaking.Stop();
	itemContainer->SetScale(1);
}

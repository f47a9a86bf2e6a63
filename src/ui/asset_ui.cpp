/*
 * Keeps the amounts on show in two bars, one on the main screen and one above open windows. Both
 * are rows of the same cells, which read the held amount from the player's data whenever they
 * update. Change signals supply the amount before, from which a cell counts to the present one,
 * and start the floating effect. The upper bar looks at the topmost window in each frame to decide
 * whether it shows, and makes the main one transparent meanwhile.
 */
#include "ui/asset_ui.h"

#include "data/asset_names.h"
#include "data/data_manager.h"
#include "data/reward_look.h"
#include "data/signals.h"
#include "data/user_save_data.h"
#include "engine/camera.h"
#include "engine/layouts.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"
#include "foundation/templates.h"
#include "items/item_rewards.h"
#include "ui/asset_effects.h"
#include "ui/doors/dialogs.h"
#include "ui/sound_manager.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

// Null while there is no player data, so callers test it.
static UserData* Player() {
	return DataManager::Instance().userData.get();
}

static bool IsTicket(eAssetType type) {
	return type == eAssetType::DungeonTicket || type == eAssetType::PvPTicket;
}

// -- cells

void AssetItem::Init(eAssetType type) {
	// Clears an item id and quality left from an earlier use, which Shows would otherwise compare.
	asset = {};
	asset.assetType = type;
	const bool newIcon = type == eAssetType::RebirthPoint;
	icon->Set(Util::GetAssetAtlas(type, newIcon), Util::GetAssetSprite(type, newIcon));
	JustUpdate();
}

void AssetItem::Init(const AssetInfoClass& shown) {
	asset = shown;
	const RewardLook look = Util::GetRewardLook(shown);
	icon->Set(look.atlas, look.icon);
	JustUpdate();
}

bool AssetItem::Shows(const AssetInfoClass& reward) const {
	return asset.assetType == reward.assetType && asset.itemID == reward.itemID &&
	       asset.itemQuility == reward.itemQuility;
}

int64_t AssetItem::GetAmount() const {
	const UserData* const player = Player();
	return player ? Util::GetHeldAmount(*player, asset) : 0;
}

// Tickets read as held of most, such as 3/5, and are not cut at the limit. The exact flag matters
// for them alone: it writes plain digits instead of the short form used while counting.
void AssetItem::ShowAmount(int64_t shown, bool exact) {
	const std::string text = ExtensionMethods::ToAbbFormat(shown);
	if (!IsTicket(asset.assetType) || !Player()) {
		amount->SetText(text);
		return;
	}
	const int32_t most = Player()->userSaveData.GetMaxTicketCount(asset.assetType);
	amount->SetText(Format("{0}/{1}", exact ? std::to_string(shown) : text, most));
}

void AssetItem::JustUpdate() {
	// A count still running would overwrite the amount in the next frame.
	counting.Stop();
	ShowAmount(GetAmount(), true);
}

void AssetItem::UpdateAssetAmount(int64_t before) {
	// Stops an older count and writes the final amount, so that a cell which is not active is
	// right without counting.
	JustUpdate();
	if (GetNode()->Active())
		counting = CountUp(before);
}

// Works in both directions: from 100 to 300 a share of 0.5 shows 200, and so does the way back.
Task<> AssetItem::CountUp(int64_t before) {
	constexpr float length = 0.5f;
	const int64_t now = GetAmount();
	for (float time = 0; time < length; time += FrameTime()) {
		const float share = Curve::Out().At(time / length);
		ShowAmount(before + Util::ToWhole(share * float(now - before)), false);
		co_await NextFrame();
	}
	// Read again rather than taken from the sum: a float cannot hold every whole number above
	// 16777216, and the amount may have changed meanwhile.
	ShowAmount(GetAmount(), true);
}

// The order of the cases matters. Items and tickets are explained even while the character
// inventory is open; other currencies then ignore the tap. Jewels and gold open their own window,
// and what remains gets a tooltip with the full amount.
void AssetItem::OnClick_Info() {
	const eAssetType type = asset.assetType;
	std::string text;
	if (type == eAssetType::Item) {
		text = Util::GetRewardLook(asset).tooltip;
	} else if (!IsTicket(type) && UIManager::Instance().characterInventoryShown) {
		return;
	} else if (type == eAssetType::Jewel || type == eAssetType::Gold) {
		Open::AssetInfoWindow(this, type);
		return;
	} else if (IsTicket(type)) {
		// Takes the label's text, which already holds both the amount and the limit.
		text = Format("[FFEBABFF]{0}[-]\r\n[sub]{1}[/sub]", Util::GetAssetString(type), amount->Text());
	} else {
		const std::string about = Util::GetAssetDescString(type);
		text = Format("[FFEBABFF]{0}[-]\r\n[sub]{1}[/sub]{2}", Util::GetAssetString(type),
		              ExtensionMethods::ToNumberFormat(GetAmount()), about.empty() ? "" : "\r\n\r\n" + about);
	}
	ToolTip::Instance().Show(icon->GetNode(), text);
}

// -- bars

void AssetBar::Made() {
	LocaleManager::Instance().Add(this);
	// Fills the cells from the default ones, so it has to come before they are used below.
	ClearAddedAsset();
	if (cells.size() >= 2) {
		cells[0]->Init(eAssetType::Jewel);
		cells[1]->Init(eAssetType::Gold);
	}
}

void AssetBar::ClearAddedAsset() {
	DestroyChildren(grid->GetNode());
	// Back to the default length, which lets AddAsset and AddItems work again.
	cells = defaultAsset;
}

AssetItem* AssetBar::AddCell() {
	Node* cell = Layouts::Load("AssetItem", grid->GetNode());
	// The new cell takes the layer of its bar, which may be that of the windows.
	Util::SetLayer(cell, eLayerType(GetNode()->layer));
	return cells.emplace_back(cell->Get<AssetItem>()).Get();
}

void AssetBar::AddAsset(const std::vector<eAssetType>& types) {
	// Anything beyond the default cells means that the bar has been filled, and further calls do
	// nothing until ClearAddedAsset. The test stands before the loop, so one call can add several;
	// types already in the bar are skipped.
	if (cells.size() > defaultAsset.size())
		return;
	for (const eAssetType type : types)
		if (!GetAssetItem(type))
			AddCell()->Init(type);
}

void AssetBar::AddItems(const std::vector<AssetInfoClass>& items) {
	// The same lock as in AddAsset, so types and items cannot be added one after the other.
	if (cells.size() > defaultAsset.size())
		return;
	for (const AssetInfoClass& item : items)
		AddCell()->Init(item);
}

// Finds the first cell of the type. Items all share one type, so a particular one needs the other
// overload.
AssetItem* AssetBar::GetAssetItem(eAssetType type) const {
	for (const Ref<AssetItem>& cell : cells)
		if (cell && cell->GetAssetType() == type)
			return cell.Get();
	return nullptr;
}

AssetItem* AssetBar::GetAssetItem(const AssetInfoClass& item) const {
	for (const Ref<AssetItem>& cell : cells)
		if (cell && cell->Shows(item))
			return cell.Get();
	return nullptr;
}

void AssetBar::UpdateAsset() {
	for (const Ref<AssetItem>& cell : cells)
		if (cell)
			cell->JustUpdate();
}

void AssetBar::OnClick_Item() {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	const UIManager& ui = UIManager::Instance();
	if (windows.IsShowMessageBox(eMessageBoxType::WorldMapDungeon) || ui.characterInventoryShown ||
	    ui.teamManagementShown)
		return;
	SoundManager::PlayButtonClick();
	windows.Show(this, eMessageBoxType::MyAssetList);
}

// -- the bar of the main screen

void AssetUI::Made() {
	PlayerSignals::Current().assetChanged.Connect(this, &AssetUI::OnAssetChanged);
	PlayerSignals::Current().itemAmountChanged.Connect(this, &AssetUI::OnItemAmountChanged);
}

void AssetUI::OnAssetChanged(const AssetChange& change) {
	AssetItem* cell = bar->GetAssetItem(change.type);
	if (!cell)
		return;
	// While the upper bar shows, it starts the effect itself; this cell still counts.
	if (!TopAssetUI::Instance().IsShow())
		AssetUpdateEffectManager::Instance().Show(cell->GetNode()->WorldPosition(), cell->GetAsset(), change.change);
	cell->UpdateAssetAmount(change.before);
}

void AssetUI::OnItemAmountChanged(const ItemAmountChange& change) {
	// Only the three fields that Shows compares are filled in.
	AssetItem* cell = bar->GetAssetItem(
	    {.assetType = eAssetType::Item, .itemID = int32_t(change.itemID), .itemQuility = int32_t(change.quality)});
	if (!cell)
		return;
	AssetUpdateEffectManager::Instance().Show(cell->GetNode()->WorldPosition(), cell->GetAsset(), change.change);
	cell->UpdateAssetAmount(change.before);
}

Vector3 AssetUI::GetAssetWorldPos(eAssetType type) const {
	const AssetItem* cell = bar->GetAssetItem(type);
	if (!cell)
		return {};
	// The interface and the battlefield have separate cameras, so the place goes through screen
	// coordinates from one to the other. Without a cell the result is the zero vector.
	const Vector2 point = Camera::Of(int(eLayerType::UI)).ToScreen(cell->GetNode()->WorldPosition());
	return Camera::Of(int(eLayerType::Unit)).ToWorld(point);
}

// -- the bar above windows

void TopAssetUI::Made() {
	PlayerSignals::Current().assetChanged.Connect(this, &TopAssetUI::OnAssetChanged);
	UIManager& ui = UIManager::Instance();
	ui.topMenuMoved.Connect(this, &TopAssetUI::StayBelowNotch);
	// The signal only tells of later moves, so the present offset is applied once by hand.
	StayBelowNotch(ui.topMenuOffset);
	SetShow(false);
}

void TopAssetUI::StayBelowNotch(float offset) {
	constexpr float height = 72, above = 12;
	Box& box = *container->Get<Box>();
	// A negative offset makes the bar taller: -30 gives a height of 102 and a padding of 42. Both
	// grow alike, so 60 remain below the padding.
	box.layout.height = height - offset;
	box.padding.top = above - offset;
	box.Invalidate();
}

void TopAssetUI::SetShow(bool show) {
	container->SetActive(show);
	// Only made transparent, not switched off, so its node stays active and its cells go on
	// counting.
	AssetUI::Instance().GetNode()->Get<Widget>()->color.a = show ? 0.0f : 1.0f; // else it would shine through
	if (!show)
		return;
	Util::SetLayer(container.Get(), eLayerType::MessageBox);
	bar->AddAsset({eAssetType::Silver, eAssetType::RebirthPoint, eAssetType::HonorPoint}); // only at the first time
	bar->UpdateAsset();
}

// The window on top decides, also when another one above it has closed.
void TopAssetUI::Step() {
	const GameState& state = GameState::Current();
	const MessageBoxManager& windows = MessageBoxManager::Instance();
	// The window's type is only asked for when one is open.
	const bool show = windows.IsActiveMessageBox() && state.inited && !state.systemPopupShown &&
	                  !WindowEntry::MannersOf(windows.GetCurrentMessageBoxType()).hidesAssets;
	// SetShow sets layers and rewrites the cells, so it runs only when the state changes.
	if (show != IsShow())
		SetShow(show);
}

void TopAssetUI::OnAssetChanged(const AssetChange& change) {
	AssetItem* cell = bar->GetAssetItem(change.type);
	if (!cell)
		return;
	if (!IsShow()) {
		cell->JustUpdate();
		return;
	}
	// At the lowest frame rate option silver gets no effect, but its cell still counts.
	if (change.type != eAssetType::Silver || GameOption::GetOptionValue(eOptionType::GameFPS) != 0)
		AssetUpdateEffectManager::Instance().Show(cell->GetNode()->WorldPosition(), cell->GetAsset(), change.change);
	cell->UpdateAssetAmount(change.before);
}

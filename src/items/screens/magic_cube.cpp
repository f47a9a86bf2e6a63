#include "items/screens/magic_cube.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/screens/cube_item_select.h"
#include "ui/doors/items.h"
#include "ui/icons.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <cmath>

namespace {

MagicCube& Show(int recipe) {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, eMessageBoxType::MagicCube);
	MagicCube& cube = *windows.GetCurrentMessageBoxObject()->Get<MagicCube>();
	cube.SetSelected(GetMagicCubeList()[size_t(recipe)]);
	return cube;
}

void ShowEmpty(int recipe) {
	Show(recipe);
}

void ShowFilled(int recipe) {
	Show(recipe).OnClick_AutoSelectMaterial();
}

const auto window = WindowOf<MagicCube>(eMessageBoxType::MagicCube).Manners({.hidesNews = true});
const bool ofTransfer = Motifs::Add("MagicCubeTransfer", &ShowFilled, 3);
const bool ofRaidItems = Motifs::Add("MagicCubeRaidItems", &ShowEmpty, 4);

void HoldBattle() {
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(true);
}

} // namespace

// -- a recipe

void MagicCubeProductItem::Init(const MagicCubeInfo& shown) {
	info = &shown;
	icon->Set("itemIcon2", info->productSprite);
	title->SetText(info->GetTitle());
}

// -- a place

void MagicCubeProductMaterialItem::Made() {
	item->removed.Connect(this, [this](Item&) { removed(*this); });
}

void MagicCubeProductMaterialItem::SetItem(ItemInfo* shown, bool canRemove) {
	SetWay(0, {});
	plus->SetActive(!shown);
	item->SetActive(shown);
	if (!shown)
		return;
	item->SetItem(*shown);
	item->SetShowRemoveIcon(canRemove);
}

void MagicCubeProductMaterialItem::SetResult(std::optional<ItemInfo> result) {
	plus->SetActive(false);
	item->SetActive(bool(result));
	if (result)
		item->SetItem(std::move(*result));
}

void MagicCubeProductMaterialItem::SetWay(float share, Vector3 cube) {
	const Vector3 way = GetNode()->ToLocal(cube);
	flying->SetPosition({way.x * share, way.y * share});
	flying->SetScale(std::lerp(1.0f, 0.15f, share));
}

// -- the window

void MagicCube::Made() {
	for (size_t place = 0; place + 1 < fixedSlots.size(); place++)
		Watch(*fixedSlots[place], place);
}

void MagicCube::Hidden() {
	spinning.Stop();
	SetBusy(false);
}

void MagicCube::Watch(MagicCubeProductMaterialItem& slot, size_t place) {
	slot.Forget();
	slot.clicked.Connect(this, [this, place](MagicCubeProductMaterialItem&) { OnClick_Place(place); });
	slot.removed.Connect(this, [this, place](MagicCubeProductMaterialItem&) { SetItem(place, nullptr); });
}

void MagicCube::Show() {
	HoldBattle();
	flash->SetActive(false);
	productList.Show(grid.Get(), GetMagicCubeList(), [this](MagicCubeProductItem& cell, const MagicCubeInfo& info) {
		cell.Forget();
		cell.Init(info);
		cell.clicked.Connect(this, [this](MagicCubeProductItem& tapped) {
			if (!isBusy)
				SetSelected(tapped.GetInfo());
		});
	});
	scrollView->ToStart();
	SetSelected(GetMagicCubeList()[0]);
}

// Other things may let the battle go on.
void MagicCube::FixedStep() {
	if (FrameNumber() % 60 == 0)
		HoldBattle();
}

void MagicCube::ClipStep() {
	constexpr float secondsOfTurn = 20;
	circle->SetAngles({0, 0, circle->Angles().z + 360 * FrameTime() / secondsOfTurn});
}

void MagicCube::SetSelected(const MagicCubeInfo& recipe) {
	run = CubeRun(recipe);
	for (size_t i = 0; i < productList.size(); i++)
		productList[i].SetSelect(&productList[i].GetInfo() == &recipe);
	for (const Ref<Label>& title : productTitle)
		title->SetText(recipe.GetTitle());
	for (const Ref<Label>& text : productDescript)
		text->SetText(recipe.GetDescript());
	Util::SetAssetIcon(recipe.productAsset, *assetIcon);
	RestCube();
	productUI.at(0)->SetActive(IsDraw());
	productUI.at(1)->SetActive(!IsDraw());
	if (IsDraw()) {
		size_t place = 0;
		materialList.Show(materialGrid.Get(), run.items,
		                  [&](MagicCubeProductMaterialItem& slot, const Ref<ItemInfo>&) { Watch(slot, place++); });
	} else {
		const bool transfer = run.IsTransfer();
		firstSign->SetName(transfer ? "arrow_right" : "plus");
		const std::string raidItem = Locale::Text("아이템 {0}");
		slotTitle.at(0)->SetText(transfer ? Locale::Text("이전할 아이템") : Format(raidItem, "A"));
		slotTitle.at(1)->SetText(transfer ? Locale::Text("대상 아이템") : Format(raidItem, "B"));
		slotTitle.at(2)->SetText(transfer ? "" : Format(raidItem, "A"));
	}
	UpdateInfo();
}

MagicCubeProductMaterialItem& MagicCube::GetSlot(size_t place) const {
	return IsDraw() ? materialList[place] : *fixedSlots.at(place);
}

void MagicCube::UpdateInfo() {
	for (size_t place = 0; place < run.items.size(); place++)
		GetSlot(place).SetItem(run.items[place].Get(), !isBusy);
	if (!IsDraw())
		fixedSlots.back()->SetResult(run.IsFull() ? run.GetPreview() : std::nullopt);
	const int64_t price = run.IsTransfer() && !run.items[CubeRun::Source] ? 0 : run.GetNeedAmount();
	assetAmount->SetText(price == 0 ? "-" : ExtensionMethods::ToNumberFormat(price));
}

// Where items stay, they have its place until it turns.
void MagicCube::RestCube() {
	cube->SetActive(IsDraw());
	cube->SetScale(1);
	cube->SetAngles({});
}

void MagicCube::SetBusy(bool busy) {
	isBusy = busy;
	runButton->SetInteractable(!busy);
	autoSelect->SetInteractable(!busy);
}

// -- what goes in

// What the second place can take depends on the first.
void MagicCube::SetItem(size_t place, ItemInfo* item) {
	if (isBusy)
		return;
	run.items.at(place) = item;
	if (!IsDraw() && place == 0)
		run.items[1] = nullptr;
	UpdateInfo();
}

void MagicCube::OnClick_Place(size_t place) {
	if (isBusy)
		return;
	if (!IsDraw() && place > 0 && !run.items[0]) {
		Toast::Instance().Show(
		    eToastType::CenterMessage,
		    Locale::Text(run.IsTransfer() ? "이전할 아이템을 선택해 주세요." : "아이템 A를 먼저 선택해 주세요."));
		return;
	}
	chosenPlace = place;
	Open::CubeItemSelect(this, run, place);
}

void MagicCube::OnResult(eMessageBoxType type, eMessageBoxResult answered, Node* picker) {
	if (type == eMessageBoxType::CubeItemSelect && answered == eMessageBoxResult::Confirm)
		SetItem(chosenPlace, picker->Get<CubeItemSelect>()->GetSelectedItem());
}

void MagicCube::OnClick_AutoSelectMaterial() {
	std::ranges::fill(run.items, nullptr);
	for (size_t place = 0; place < run.items.size(); place++)
		if (const InventoryManager::ItemList found = run.GetCandidates(MyPlayer(), place); !found.empty())
			run.items[place] = found[0];
	if (!run.items[0])
		Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("아이템이 인벤토리에 없습니다."));
	UpdateInfo();
}

void MagicCube::OnClick_ProductDesc() {
	ToolTip::Instance().Show(productDescript.at(IsDraw() ? 0 : 1)->GetNode(), run.recipe->GetDescript());
}

// -- the turn

void MagicCube::OnClick_Run() {
	HoldBattle();
	answer.reset();
	const auto take = [window = Ref(this)](const Outcome& outcome, const ItemInfo* item) {
		if (window)
			window->TakeResult(outcome, item);
	};
	const Outcome asked = run.Start(MyPlayer(), take);
	if (asked) {
		SetBusy(true);
		UpdateInfo();
		spinning = Spin();
	} else if (asked == eOutcome::NotEnoughAsset) {
		Util::TellOutcome(asked, this);
	} else {
		Util::TellOutcome(asked, eToastType::CenterMessage);
	}
}

// The player has what came out, also when he no longer looks.
void MagicCube::TakeResult(const Outcome& outcome, const ItemInfo* item) {
	answer = outcome;
	result = item ? std::optional(*item) : std::nullopt;
	if (spinning.Done() && item)
		Open::RandomBoxOpen(nullptr, *item, false);
}

// The materials fly into the cube, which trembles until it flashes.
Task<> MagicCube::Spin() {
	constexpr float flight = 0.4f, trembling = 0.5f;
	const size_t places = IsDraw() ? run.items.size() : size_t(2);
	cube->SetActive(true);
	for (float time = 0; time < flight; time += FrameTime()) {
		if (!IsDraw())
			cube->SetScale(Curve::Pop().At(time / flight));
		for (size_t place = 0; place < places; place++)
			GetSlot(place).SetWay(Curve::Ease().At(time / flight), cube->WorldPosition());
		co_await NextFrame();
	}
	for (size_t place = 0; place < places; place++)
		GetSlot(place).SetWay(1, cube->WorldPosition());
	cube->SetScale(1);
	for (float time = 0; time < trembling || !answer; time += FrameTime()) {
		cube->SetAngles({0, 0, 6 * std::sin(time * 60)});
		co_await NextFrame();
	}
	RestCube();
	SetBusy(false);
	if (*answer) {
		flash->SetActive(true);
		co_await Seconds(0.1f);
		flash->SetActive(false);
		std::ranges::fill(run.items, nullptr);
		Open::RandomBoxOpen(this, *result, false);
	} else {
		Util::TellOutcome(*answer, eToastType::CenterMessage);
	}
	UpdateInfo();
}

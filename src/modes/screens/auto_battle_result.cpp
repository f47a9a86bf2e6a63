/*
 * Shows what an absence has earned and lets the player claim, drop or make room for it.
 * OfflineBattleManager holds the rewards; the window keeps no tally of its own and reads them
 * again after a change. Show fills the amounts, the chest and the bag, and runs again when
 * rewardAdded fires while the window is open. Claims act at once, whereas dropping items and
 * buying places first open a question whose answer arrives in OnResult.
 */
#include "modes/screens/auto_battle_result.h"

#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "engine/panel.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/item_data.h"
#include "items/random_items.h"
#include "modes/offline_battle_manager.h"
#include "ui/doors/dialogs.h"
#include "ui/getting_asset.h"
#include "ui/one_by_one.h"
#include "ui/outcomes.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <algorithm>
#include <ranges>

static const auto autoBattleResult = WindowOf<AutoBattleResult>(eMessageBoxType::AutoBattleResult).Sample([] {
	// A fixed seed, so the sample draws from the same random sequence each time. It yields six
	// pieces of gear and three materials.
	Random random(11);
	SafeList<ItemInfoClass> items;
	for (const eItemQuality quality : {eItemQuality::C, eItemQuality::B, eItemQuality::A}) {
		items.push_back(ItemData::GetRandomWeapon(random, quality).ToRecord());
		items.push_back(ItemData::GetRandomArmor(random, quality).ToRecord());
	}
	for (const eItemID material : {eItemID::Essence, eItemID::Metal, eItemID::Fabric}) {
		ItemInfo item(material);
		item.itemCount = random.Range(50, 900);
		items.push_back(item.ToRecord());
	}
	OfflineRewardInfo waiting;
	waiting.lastOfflineMinutes = 504;
	waiting.items = Util::Serialize(items);
	waiting.assets = {252, 1'840'000, 640, 96'200};
	// The record has to be stored before Init, which is there to take it up, and both before the
	// window opens.
	ServerPrefabData::SetString("OfflineRewardInfo", Util::Serialize(waiting), false);
	Mine<OfflineBattleManager>().Init();
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::AutoBattleResult);
});

void AutoBattleResult::Made() {
	// Without user data there is no manager to listen to, so the window is left unconnected.
	if (UserData* const player = DataManager::Instance().userData.get())
		player->Get<OfflineBattleManager>().rewardAdded.Connect(this, [this](int32_t) {
			// A closed window need not follow along, as Show reads everything afresh.
			if (Active())
				Show();
		});
}

void AutoBattleResult::Show() {
	constexpr float between = 0.12f;
	const OfflineRewardInfo& waiting = Mine<OfflineBattleManager>().GetOfflineRewardInfo();
	// Widgets, asset kinds and waiting amounts share one index, so there must be no more widgets
	// than entries in the other two. The last argument grows by 0.12 each time: 0.12, 0.24, 0.36
	// and so on.
	for (size_t i = 0; i < amounts.size(); i++)
		amounts[i]->CountUp(OfflineBattleManager::assets[i], waiting.assets[i], between * float(i + 1));
	lastOfflineInfo->SetText(Format("{0}: {1}", Locale::Text("마지막 오프라인 시간"),
	                                OfflineBattleManager::GetTimeText(waiting.lastOfflineMinutes)));
	expanSlotLabel->SetText(Format("{0}(+5)", Locale::Text("슬롯 추가")));
	ShowChest();
	UpdateItems();
	scrollView->ToStart();
	// Gathered after UpdateItems, which is what fills the cells. This entrance belongs to Show
	// alone; claiming or dropping redraws the bag without it.
	std::vector<Ref<Node>> things;
	for (size_t i = 0; i < cells.size(); i++)
		things.emplace_back(cells[i].GetNode());
	OneByOne::Play(*grid->GetNode(), std::move(things));
}

// Stands apart from Show so that a claim can switch the chest without counting the amounts up
// again. Closed to clicks and without rays when nothing waits.
void AutoBattleResult::ShowChest() {
	const bool full = !Mine<OfflineBattleManager>().IsEmptyRewardAssets();
	claimAssetButton->SetInteractable(full);
	rays->SetActive(full);
	fullChest->SetActive(full);
	emptyChest->SetActive(!full);
}

void AutoBattleResult::UpdateItems() {
	const OfflineBattleManager& rewards = Mine<OfflineBattleManager>();
	std::vector<ItemInfo> items = rewards.GetItemList();
	const size_t places = size_t(rewards.GetMaxStackItemCount());
	// Finds beyond the bag's size still get a cell: 20 places and 23 items make 23 cells and the
	// label 23/20, while 20 places and 8 items leave 12 empty cells.
	cells.Show(grid->GetNode(), std::views::iota(size_t(0), std::max(places, items.size())),
	           [&](Item& cell, size_t place) {
		           if (place < items.size())
			           cell.SetItem(std::move(items[place]));
		           else
			           cell.SetEmpty();
	           });
	dropItemsButton->SetInteractable(!items.empty());
	claimItemButton->SetInteractable(!items.empty());
	expandSlot->SetInteractable(rewards.CanExpand());
	slotInfoLabel->SetText(Format("{0}/{1}", items.size(), places));
}

// -- the amounts

void AutoBattleResult::OnClick_ClaimAssets() {
	OfflineBattleManager::ClaimedAssets claimed = Mine<OfflineBattleManager>().ClaimAssets();
	// TellOutcome returning false ends the handler here, with the chest and the amounts as they
	// were.
	if (!Util::TellOutcome(claimed.outcome))
		return;
	// Set straight to zero, without the counting of Show.
	for (size_t i = 0; i < amounts.size(); i++)
		amounts[i]->Show(OfflineBattleManager::assets[i], 0);
	ShowChest();
	// Turned round before they are handed over, so the display receives the last amount first.
	std::ranges::reverse(claimed.amounts);
	GettingAsset::Instance().Show("MailItem", false, std::move(claimed.amounts));
}

// -- the items

void AutoBattleResult::OnClick_ClaimItems() {
	const Outcome outcome = Mine<OfflineBattleManager>().ClaimItems();
	if (!Util::TellOutcome(outcome))
		return;
	SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
	Toast::Instance().Show(eToastType::CenterMessage, outcome.notice);
	UpdateItems();
	scrollView->ToStart();
}

// Merely asks. The items go in OnResult, once the player has confirmed.
void AutoBattleResult::OnClick_DropItems() {
	Open::SimpleConfirm(this, Locale::Text("모든 아이템을 버릴까요?"), Locale::Text("버리기"));
}

void AutoBattleResult::OnClick_ExpandSlot() {
	// The price is read when the question opens; the purchase itself is made by AddRow in
	// OnResult.
	Open::NeedAssetQuestion(this, eAssetType::Jewel, Mine<OfflineBattleManager>().GetExpandPrice(),
	                        Locale::Text("슬롯 구입"), Locale::Text("슬롯을 구입 할까요?"), Locale::Text("취소"),
	                        Locale::Text("구입"));
}

// Questions are told apart by window type alone. Another SimpleConfirm opened with this window as
// its owner would also land in DropItems, so a new question needs a type of its own or a further
// mark.
void AutoBattleResult::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (result != eMessageBoxResult::Confirm)
		return;
	if (type == eMessageBoxType::SimpleConfirm)
		Mine<OfflineBattleManager>().DropItems();
	else if (type == eMessageBoxType::NeedAssetQuestion)
		Mine<OfflineBattleManager>().AddRow();
	else
		return;
	UpdateItems();
}

// -- more to know

void AutoBattleResult::OnClick_Help() {
	// Passes nullptr instead of this window, as there is no answer to act on. The longest time in
	// the text comes from the constant; the ten minutes are written into the sentence.
	Open::SimpleOK(nullptr,
	               Format("{0}\r\n\r\n{1}\r\n\r\n{2}",
	                      Format(Locale::Text("오프라인 시간은 최소 10분에서 최대 {0}시간까지 계산됩니다."),
	                             CommonDefinition::MAX_OFFLINE_HOURS),
	                      Locale::Text("받지않은 오프라인 보상들은 저장되고, 다음 오프라인 보상과 누적 됩니다."),
	                      Locale::Text("게임 스피드 버프, 골드 버프들의 활성 시간이 남아있으면 더 많은 보상을 받을 수 "
	                                   "있습니다.")));
}

void AutoBattleResult::OnClick_Calc() {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::AutoBattleRewardCalc);
}

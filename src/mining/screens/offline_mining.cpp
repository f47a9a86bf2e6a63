/*
 * Shows the ore gathered while the player was away and lets him claim it. Show fills the places
 * from OfflineBattleManager, puts the heap back into the chest and brings the parts in one by one.
 * A claim reads the list again, since some ore may stay behind, and the heap flies off when none
 * is left. EmptyChest notes where the heap lay, and FillChest needs these places to restore it at
 * the next showing.
 */
#include "mining/screens/offline_mining.h"

#include "data/my_player.h"
#include "data/outcome.h"
#include "data/server_prefab_data.h"
#include "data/user_data.h"
#include "engine/tween.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "modes/offline_battle_manager.h"
#include "ui/message_box_manager.h"
#include "ui/one_by_one.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"
#include "ui/window_entry.h"

static const auto offlineMining = WindowOf<OfflineMining>(eMessageBoxType::OfflineMining).Sample([] {
	using enum eMineOreID;
	OfflineRewardInfo waiting;
	waiting.lastOfflineMinutes = 580;
	waiting.mineItems = Util::Serialize(
	    SafeList<MineItemInfo>{{Ore1, 9999}, {Ore2, 4280}, {Ore3, 1740}, {Ore4, 935}, {Ore5, 410}, {Ore6, 96}});
	// The made-up reward is stored before Init, and the window opens last. Its 580 minutes are 9
	// hours and 40 minutes.
	ServerPrefabData::SetString("OfflineRewardInfo", Util::Serialize(waiting), false);
	Mine<OfflineBattleManager>().Init();
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::OfflineMining);
});

void OfflineMiningItem::SetItem(std::optional<MineItemInfo> item) {
	// Kept before the early return, so that a place emptied now no longer answers a tap with the
	// tool tip of its former ore.
	mineItem = item;
	itemContainer->SetActive(item.has_value());
	if (!item)
		return;
	icon->Set(item->GetAtlas(), item->GetIcon());
	count->SetText(Format("x{0}", item->count));
}

void OfflineMiningItem::OnClick_Item() {
	if (mineItem)
		ToolTip::Instance().Show(icon->GetNode(), mineItem->GetToolTip());
}

void OfflineMining::Show() {
	stage->SetName("stage_g");
	rays->SetName("beams_g");
	glow->SetName("glow_g");
	lastOfflineInfo->SetText(Format(
	    "{0}: {1}", Locale::Text("마지막 오프라인 시간"),
	    OfflineBattleManager::GetTimeText(Mine<OfflineBattleManager>().GetOfflineRewardInfo().lastOfflineMinutes)));
	UpdateItemList();
	// Ore that flew off after an earlier claim must be back before the chest makes its entrance.
	FillChest();
	std::vector<Ref<Node>> things{chest};
	for (const Ref<OfflineMiningItem>& item : offlineMiningItems)
		things.emplace_back(item->GetNode());
	OneByOne::Play(*GetNode(), std::move(things));
}

void OfflineMining::UpdateItemList() {
	const std::vector<MineItemInfo> ores = Mine<OfflineBattleManager>().GetMineItemList();
	// With four kinds of ore and six places, the last two are emptied. Kinds beyond the number of
	// places are not shown.
	for (size_t i = 0; i < offlineMiningItems.size(); i++)
		offlineMiningItems[i]->SetItem(i < ores.size() ? std::optional(ores[i]) : std::nullopt);
	claimButton->SetInteractable(!ores.empty());
}

void OfflineMining::OnClick_Claim() {
	const Outcome outcome = Mine<OfflineBattleManager>().ClaimOres();
	if (outcome) {
		SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
		UIEffectManager::Instance().ShowEffect(*chest->Get<Widget>(), "RewardBurst", 1.5f);
	}
	// The notice is shown for success and failure alike; sound and burst belong to success.
	Toast::Instance().Show(eToastType::CenterMessage, outcome.notice);
	UpdateItemList();
	if (outcome && Mine<OfflineBattleManager>().GetMineItemList().empty())
		EmptyChest();
}

void OfflineMining::FillChest() {
	for (size_t i = 0; i < heapPlaces.size(); i++) {
		// The flight is ended first, or it could go on moving the ore after it has been put back.
		// Before the first EmptyChest there are no places, so the loop does not touch a heap
		// without flights.
		heap[i]->Get<Tween>()->Finish();
		heap[i]->GetNode()->SetPosition(heapPlaces[i]);
	}
}

// Piece by piece the ore flies off to the village.
void OfflineMining::EmptyChest() {
	constexpr float height = 900, firstSeconds = 0.45f, between = 0.07f;
	heapPlaces.clear();
	for (const Ref<Sprite>& ore : heap) {
		const Vector3 place = ore->GetNode()->Position();
		// All pieces start together and later ones take longer: the first 0.45 seconds, the fourth
		// 0.45 + 3 * 0.07 = 0.66. The count of places serves as the number of the piece, so the
		// place is added afterwards.
		Tween::Run(*ore->GetNode(), Tween::What::Place, place, place + Vector3(0, height),
		           firstSeconds + between * float(heapPlaces.size()));
		heapPlaces.push_back(place);
	}
}

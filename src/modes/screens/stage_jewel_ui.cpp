/*
 * Keeps a sign on the battlefield with the day's count of the jewel the current stage drops, and
 * explains it in a dialog on a tap. UpdateInfo draws from StageJewelManager without keeping a
 * copy; it runs when the jewels change, when a stage starts and at intervals from Step.
 */
#include "modes/screens/stage_jewel_ui.h"

#include "battle/stage_jewels.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "items/item_names.h"
#include "ui/doors/dialogs.h"
#include "ui/ui_manager.h"

void StageJewelUI::Join(GameFlow& flow) {
	flow.signs.Fill("StageJewelUI", [] { Instance().Init(); });
}

static const bool joins = GameFlow::Add("StageJewelUI", &StageJewelUI::Join);

void StageJewelUI::Init() {
	GetNode()->SetParentAndReset(UIManager::Instance().stageSigns.Get());
	Mine<StageJewelManager>().changed.Connect(this, &StageJewelUI::UpdateInfo);
	GameFlow::Current().stageStarted.Connect(this, [this](int32_t) { UpdateInfo(); });
	// Made hid the sign; it appears once it hangs under its parent and listens.
	SetActive(true);
	UpdateInfo();
}

void StageJewelUI::UpdateInfo() {
	const std::optional<ItemInfo> jewel = Util::GetCurrentStageDropJewel();
	// A stage without a jewel leaves the previous picture and count standing.
	if (!jewel)
		return;
	const StageJewelData& today = Mine<StageJewelManager>().GetStageJewelData();
	const eItemID kind = jewel->row->itemID;
	for (const Ref<Sprite>& picture : icon)
		picture->Set(Util::GetAtlas(*jewel), Util::GetSprite(*jewel));
	// The pictures share one sprite, and the last alone is cut: a progress of 0.25 leaves it three
	// quarters full.
	icon.back()->fill = 1 - today.GetProgress();
	amount->SetText(Format("{0}/{1}", today.GetAmount(kind), today.GetMaxJewelCount(today.GetJewelIndex(kind))));
}

void StageJewelUI::Step() {
	// The progress moves with time and not just with a new jewel, so it is polled too, about every
	// ten seconds at 60 frames a second.
	if (FrameNumber() % 600 == 0)
		UpdateInfo();
}

void StageJewelUI::OnClick_Item() {
	const std::optional<ItemInfo> jewel = Util::GetCurrentStageDropJewel();
	if (!jewel)
		return;
	const StageJewelData& today = Mine<StageJewelManager>().GetStageJewelData();
	const eItemID kind = jewel->row->itemID;
	Open::SimpleOK(nullptr, Format("[00FF00]{0}[-]\r\n\r\n{1}\r\n\r\n{2}", Util::GetItemName(*jewel),
	                               Format(Locale::Text("오늘 {0}개 획득(하루 최대 획득량 {1}개)"),
	                                      today.GetAmount(kind), today.GetMaxJewelCount(today.GetJewelIndex(kind))),
	                               Format(Locale::Text("리셋까지 남은 시간: {0}"), today.GetRemainTime())));
}

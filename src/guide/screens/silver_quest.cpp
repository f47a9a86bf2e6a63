/*
 * Fills the rows of the silver quests when their tab is shown, refreshes them once in 60 frames
 * and finds the button that a beginner's mission points at. SetShow ties each row to the quest of
 * the same index and listens to its purchases, which OnBought then passes on to the other rows.
 */
#include "guide/screens/silver_quest.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "ui/asset_ui.h"

void SilverQuest::SetShow(bool show) {
	SetActive(show);
	if (!show)
		return;
	AssetUI::Instance().bar->ClearAddedAsset();
	AssetUI::Instance().bar->AddAsset({eAssetType::Silver});
	QuestData& quests = Mine<QuestData>();
	for (size_t i = 0; i < questItemList.size(); i++) {
		questItemList[i]->Init(quests, i);
		// Drops the connection of an earlier showing, so that one purchase calls OnBought once,
		// however often the tab was opened.
		questItemList[i]->bought.DisconnectAll();
		questItemList[i]->bought.Connect(this, &SilverQuest::OnBought);
	}
}

// The others have less to spend now, and only one row at a time offers larger steps.
void SilverQuest::OnBought(QuestItem& buyer) {
	for (const Ref<QuestItem>& row : questItemList)
		if (row.Get() != &buyer) {
			row->HideOtherButton();
			row->UpdateButton();
		}
}

void SilverQuest::Step() {
	if (FrameNumber() % 60 == 0)
		for (const Ref<QuestItem>& row : questItemList)
			row->UpdateInfo();
}

Node* SilverQuest::GetTask() const {
	const eMissionID mission = GuideState::Current().currentMission;
	if (mission != eMissionID::QuestOpen && mission != eMissionID::ReQuestOpen)
		return nullptr;
	for (const Ref<QuestItem>& row : questItemList)
		if (!row->GetQuestInfo().isOpen)
			return row->GetButton();
	return nullptr;
}

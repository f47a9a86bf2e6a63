#pragma once

#include "guide/screens/quest_item.h"

// The tab of the silver quests.
class SilverQuest : public Component {
public:
	void SetShow(bool show);
	void Step() override;
	// The first quest that is not open; nothing while the beginner's missions ask for something else.
	Node* GetTask() const;

private:
	void OnBought(QuestItem& buyer);

	std::vector<Ref<QuestItem>> questItemList; // in the order of the quests
	BIND(SilverQuest, questItemList)
};

#pragma once

#include "social/screens/ranking_item.h"
#include "ui/cell_list.h"
#include "ui/paged_window.h"

// A ladder page by page: the three best on their blocks, the player in gold, then all others.
class LadderWindow : public PagedWindow {
protected:
	size_t Fill(const RankingDataClass& reply, const LadderLook& look);
	// For pictures, which know no server.
	void ShowSamplePage(const LadderLook& look);

private:
	void ShowPodium(const std::vector<RankingInfoClass>& list, const LadderLook& look);
	Task<> RaisePodium();

	Ref<Node> podium;
	std::vector<Ref<RankingTopItem>> best; // the first, second and third
	Ref<RankingItem> myRanking;
	BIND(LadderWindow, podium, best, myRanking)

	CellList<RankingItem> rows{"RankingItem"};
	Task<> raising;
};

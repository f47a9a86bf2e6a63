/*
 * Shows how likely each card tier is at a summon level and lets the player leaf through the
 * levels. Show starts at the level the player has; ShowLevel redraws label, buttons and pictures
 * at once, while the coroutine CountTo blends the list from the chances of the level before to the
 * new ones. All of them read curLevel, so ShowLevel has to fetch the old chances before it changes
 * it.
 */
#include "data/my_player.h"
#include "data/qualities.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/task.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/card_data.h"
#include "heroes/screens/show_recall_level_info_item.h"
#include "ui/cell_list.h"
#include "ui/doors/heroes.h"
#include "ui/motifs.h"
#include "ui/window_entry.h"

#include <algorithm>

// The chance of each tier at one summon level. The player can look through all levels.
class ShowRecallLevelInfo : public Window {
public:
	void Show(eCardType type);
	void OnClick_Prev() { ShowLevel(curLevel - 1); }
	void OnClick_Next() { ShowLevel(curLevel + 1); }

private:
	void ShowLevel(int32_t level);
	void ShowChances(const std::vector<RecallProbabilityInfo>& from, float share);
	Task<> CountTo(std::vector<RecallProbabilityInfo> from);
	void ShowBestCards();

	std::vector<Ref<Sprite>> ground; // of the best tiers, the best one last
	std::vector<Ref<Sprite>> figure;
	Ref<Label> levelInfo;
	Ref<Button> prevButton;
	Ref<Button> nextButton;
	Ref<Node> list;
	BIND(ShowRecallLevelInfo, ground, figure, levelInfo, prevButton, nextButton, list)
	HANDLERS(ShowRecallLevelInfo, OnClick_Prev, OnClick_Next)

	const CardData* cards = nullptr;
	int32_t curLevel = 1;
	CellList<ShowRecallLevelInfoItem> itemList{"ShowRecallLevelInfoItem"};
	Task<> counting;
};

namespace {

void ShowSample(int type) {
	Open::ShowRecallLevelInfo(nullptr, eCardType(type));
}

const auto showRecallLevelInfo =
    WindowOf<ShowRecallLevelInfo>(Open::ShowRecallLevelInfo).Sample([] { ShowSample(int(eCardType::Hero)); });
const bool ofMiners = Motifs::Add("ShowRecallLevelInfoOfMiners", &ShowSample, int(eCardType::Miner));

} // namespace

void ShowRecallLevelInfo::Show(eCardType type) {
	cards = &CardData::Of(MyPlayer(), type);
	curLevel = cards->GetLevel();
	ShowLevel(curLevel);
}

void ShowRecallLevelInfo::ShowLevel(int32_t level) {
	const std::vector<RecallProbabilityInfo> before = cards->GetProbabilityListForInfo(curLevel);
	curLevel = level;
	levelInfo->SetText(Format(Locale::Text("{0} 레벨"), curLevel));
	// OnClick_Prev and OnClick_Next check nothing themselves; these two lines keep the level
	// between 1 and the limit.
	prevButton->SetInteractable(curLevel > 1);
	nextButton->SetInteractable(curLevel < cards->GetLimitLevel());
	ShowBestCards();
	// A quick second tap would otherwise leave two counts writing to the same list.
	counting.Stop();
	counting = CountTo(before);
}

// Takes its list by value, because it runs on after ShowLevel has returned and its local list is
// gone.
Task<> ShowRecallLevelInfo::CountTo(std::vector<RecallProbabilityInfo> from) {
	constexpr float length = 0.3f;
	for (float time = 0; time < length; time += FrameTime()) {
		ShowChances(from, time / length);
		co_await NextFrame();
	}
	ShowChances(from, 1);
}

void ShowRecallLevelInfo::ShowChances(const std::vector<RecallProbabilityInfo>& from, float share) {
	std::vector<RecallProbabilityInfo> chances = cards->GetProbabilityListForInfo(curLevel);
	// Pairs the lists by index, so both need the same tiers in the same order. Going from 100 to
	// 200, a share of 0.5 shows 150. At share 1 the true chances stay untouched by rounding.
	for (size_t i = 0; i < chances.size(); i++)
		if (share < 1)
			chances[i].probability = int32_t(Lerp(float(from[i].probability), float(chances[i].probability), share));
	itemList.Show(list.Get(), chances,
	              [](ShowRecallLevelInfoItem& item, const RecallProbabilityInfo& info) { item.Init(info); });
}

// One card of each of the best tiers that can come at this level.
void ShowRecallLevelInfo::ShowBestCards() {
	const std::vector<RecallProbabilityInfo> tiers = cards->GetProbabilityListForInfo(curLevel);
	const auto possible = std::ranges::count_if(tiers, [](const auto& tier) { return tier.probability > 0; });
	for (size_t i = 0; i < figure.size(); i++) {
		// Takes the possible tiers to be the lowest ones without a gap. With three figures, 5
		// possible tiers give 2, 3 and 4, while 2 possible ones give 0, 0 and 1.
		const auto tier = eCardQuality(std::max<int64_t>(0, possible - int64_t(figure.size() - i)));
		// Picks card number i of the tier, counted from 0, so figures that share a tier show
		// different cards. The tier has to hold at least i + 1 cards.
		const auto card = std::ranges::find_if(cards->cardList, [&, left = i](const auto& one) mutable {
			return one->GetQuality() == tier && left-- == 0;
		});
		figure[i]->Set((*card)->GetAtlas(), (*card)->GetPortrait());
		ground[i]->SetName(Util::GetQualityPicture("quality", tier));
	}
}

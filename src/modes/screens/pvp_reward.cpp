#include "data/asset_names.h"
#include "data/ranks.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "modes/common_data.h"
#include "ui/cell_list.h"
#include "ui/icons.h"
#include "ui/one_by_one.h"
#include "ui/select_ui.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

// What the places of a tier get.
class PvPRewardItem : public Component {
public:
	void Init(const PvPRewardAsset& reward) {
		static constexpr const char* colors[] = {"row_g", "row_m", "row_l", "row_s", "row_s",
		                                         "row_a", "row_a", "row_b", "row_b", "row_c"};
		static constexpr const char* medals[] = {"ranking_medal_gold", "ranking_medal_silver", "ranking_medal_bronze"};
		const auto tier = size_t(std::clamp(reward.tier, 1, 10)) - 1;
		frame->SetName(colors[tier]);
		medal->SetActive(tier < std::size(medals));
		if (tier < std::size(medals))
			medal->SetName(medals[tier]);
		ranking->SetText(Util::GetPvPRewardTierString(reward.tier));
		for (size_t i = 0; i < icon.size(); i++) {
			Util::SetAssetIcon(reward.asset[i], *icon[i]);
			title[i]->SetText(Format("{0} {1}", Util::GetAssetString(reward.asset[i]),
			                         Util::GetAssetAmountString(reward.amount[i], reward.asset[i])));
		}
	}

private:
	Ref<Sprite> frame;
	Ref<Sprite> medal;
	Ref<Label> ranking;
	std::vector<Ref<Sprite>> icon;
	std::vector<Ref<Label>> title;
	BIND(PvPRewardItem, frame, medal, ranking, icon, title)
};

// What each place of a ladder earns when its season ends.
class PvPReward : public Window {
public:
	void Made() override {
		using enum ePvPType;
		selectPvPType->Init(360);
		for (const ePvPType type : {WorldSeasonPvP, WorldBeginnerDaily, Season, BeginnerDaily, IntermediateDaily,
		                            ExpertDaily, MasterDaily, ProDaily})
			selectPvPType->AddItem(int(type), Util::GetPvPName(type));
		selectPvPType->chosen.Connect(
		    this, [this](const SelectUIItem& item) { ShowPvPRewardData(ePvPType(item.GetIndex())); });
	}

	void Show() {
		selectPvPType->SetSelect(0);
		ShowPvPRewardData(ePvPType::WorldSeasonPvP);
	}

	void OnClick_SelectPvP() { selectPvPType->Show(); }

private:
	void ShowPvPRewardData(ePvPType type) {
		currentPvPReward->SetText(Util::GetPvPName(type));
		const std::vector<PvPRewardAsset>& tiers = CommonData::Instance().pvpRewardInfo.GetRankingList(type).rewardItem;
		rows.Show(grid.Get(), tiers, [](PvPRewardItem& row, const PvPRewardAsset& reward) { row.Init(reward); });
		scrollView->ToStart();
		if (tiers.empty()) {
			Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("OccurError"));
			Call(this, 0, &PvPReward::OnClick_Close);
			return;
		}
		std::vector<Ref<Node>> shown;
		for (size_t i = 0; i < rows.size(); i++)
			shown.push_back(rows[i].GetNode());
		OneByOne::Play(*grid, std::move(shown), 0.04f);
	}

	Ref<SelectUI> selectPvPType;
	Ref<Label> currentPvPReward;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(PvPReward, selectPvPType, currentPvPReward, scrollView, grid)
	HANDLERS(PvPReward, OnClick_SelectPvP)

	CellList<PvPRewardItem> rows{"PvPRewardItem"};
};

// The pictures know no server.
static void ShowSample() {
	std::vector<PvPRewardRanking>& ladders = CommonData::Instance().pvpRewardInfo.rankingList;
	ladders.assign(12, {});
	for (PvPRewardRanking& ladder : ladders)
		for (int32_t tier = 1; tier <= 10; tier++)
			ladder.rewardItem.push_back({tier, {eAssetType::Jewel, eAssetType::HonorPoint}, {1000 / tier, 400 / tier}});
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::PvPReward);
}

static const auto entry = WindowOf<PvPReward>(eMessageBoxType::PvPReward).Sample(&ShowSample);

/*
 * Shows what each tier of a ladder earns, in one window for matches between players and, through
 * three overrides, one for guild battles. A choice in the list goes to ShowPvPRewardData, which
 * has the virtual ShowTiersOf fetch the tiers from CommonData and ShowTiers turn them into rows.
 * Each row picks the Init that fits its kind of reward. Two samples fill the same shared data, so
 * the windows can be pictured without a server.
 */
#include "data/asset_names.h"
#include "data/place_names.h"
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
		ShowTier(reward.tier, Util::GetPvPRewardTierString(reward.tier));
		// The number of bound icons sets how many rewards are read, so each tier must bring at
		// least that many assets and amounts.
		for (size_t i = 0; i < icon.size(); i++)
			ShowAsset(i, reward.asset[i], reward.amount[i]);
	}
	// First what the guild gets, then each member.
	void Init(const GuildBattleRewardAsset& reward) {
		ShowTier(reward.tier, Util::GetGuildBattleRewardTierString(reward.tier));
		// The first slot always holds guild points, which are no asset and so get their icon and
		// text here instead of through ShowAsset.
		icon[0]->SetName("hub_guild");
		title[0]->SetText(
		    Format("{0} {1}{2}", Locale::Text("길드 포인트"), reward.guildPointAmount, Locale::Text("점")));
		// Both lists are tested before their first entry is read. A tier without an asset, or with
		// the kind Item, hides the second slot and shows the points alone.
		const bool hasAsset = !reward.asset.empty() && !reward.amount.empty() && reward.asset[0] != eAssetType::Item;
		icon[1]->SetActive(hasAsset);
		title[1]->SetActive(hasAsset);
		if (hasAsset)
			ShowAsset(1, reward.asset[0], reward.amount[0]);
	}

private:
	void ShowTier(int32_t number, std::string places) {
		static constexpr const char* colors[] = {"row_g", "row_m", "row_l", "row_s", "row_s",
		                                         "row_a", "row_a", "row_b", "row_b", "row_c"};
		static constexpr const char* medals[] = {"ranking_medal_gold", "ranking_medal_silver", "ranking_medal_bronze"};
		// Numbers outside 1 to 10 take the nearest style: 0 looks like tier 1 and 15 like tier 10.
		// Tier 4 becomes index 3, which has the frame row_s and no medal, since only the first
		// three have one.
		const auto tier = size_t(std::clamp(number, 1, 10)) - 1;
		frame->SetName(colors[tier]);
		medal->SetActive(tier < std::size(medals));
		if (tier < std::size(medals))
			medal->SetName(medals[tier]);
		ranking->SetText(std::move(places));
	}

	void ShowAsset(size_t place, eAssetType asset, int32_t amount) {
		Util::SetAssetIcon(asset, *icon[place]);
		title[place]->SetText(
		    Format("{0} {1}", Util::GetAssetString(asset), Util::GetAssetAmountString(amount, asset)));
	}

	Ref<Sprite> frame;
	Ref<Sprite> medal;
	Ref<Label> ranking;
	std::vector<Ref<Sprite>> icon;
	std::vector<Ref<Label>> title;
	BIND(PvPRewardItem, frame, medal, ranking, icon, title)
};

// What each place of a ladder earns when its season ends. The player chooses the ladder.
class PvPReward : public Window {
public:
	void Made() override {
		selectPvPType->Init(360);
		// The enum value goes in as the item's index, because the handler below reads GetIndex
		// back as the type. GetTypes and GetName are virtual, so the guild window fills its own
		// list here.
		for (const int type : GetTypes())
			selectPvPType->AddItem(type, GetName(type));
		selectPvPType->chosen.Connect(this, [this](const SelectUIItem& item) { ShowPvPRewardData(item.GetIndex()); });
	}

	void Show() {
		selectPvPType->SetSelect(0);
		// The first type is drawn directly, so the window has content before the player chooses
		// anything.
		ShowPvPRewardData(GetTypes().front());
	}

	void OnClick_SelectPvP() { selectPvPType->Show(); }

protected:
	// The order here is the order in the list, and the first entry is the ladder the window opens
	// with.
	virtual std::vector<int> GetTypes() const {
		using enum ePvPType;
		return {int(WorldSeasonPvP),    int(WorldBeginnerDaily), int(Season),      int(BeginnerDaily),
		        int(IntermediateDaily), int(ExpertDaily),        int(MasterDaily), int(ProDaily)};
	}
	virtual std::string GetName(int type) const { return Util::GetPvPName(ePvPType(type)); }
	virtual void ShowTiersOf(int type) {
		ShowTiers(CommonData::Instance().pvpRewardInfo.GetRankingList(ePvPType(type)).rewardItem);
	}

	template<class Tier>
	void ShowTiers(const std::vector<Tier>& tiers) {
		// Works for both kinds of tier, as the overload of Init is chosen by the element's type.
		rows.Show(grid.Get(), tiers, [](PvPRewardItem& row, const Tier& reward) { row.Init(reward); });
	}

private:
	void ShowPvPRewardData(int type) {
		currentPvPReward->SetText(GetName(type));
		ShowTiersOf(type);
		scrollView->ToStart();
		// No rows means that CommonData holds no tiers for this ladder, so the player gets an
		// error message and the window closes.
		if (rows.size() == 0) {
			Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
			// Closing goes through Call with no delay instead of happening here, in the middle of
			// Show or of the list's own signal.
			Call(this, 0, &PvPReward::OnClick_Close);
			return;
		}
		// Collected anew each time, because ladders can differ in their number of tiers; the nodes
		// then appear 0.04 apart.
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

// The same for the battles of guilds.
class GuildBattleReward : public PvPReward {
protected:
	// The values must be those of eGuildBattleType, since both overrides below cast them back to
	// it.
	std::vector<int> GetTypes() const override {
		return {int(eGuildBattleType::RepresentativeHero), int(eGuildBattleType::GuildExperience)};
	}
	std::string GetName(int type) const override { return Util::GetGuildBattleName(eGuildBattleType(type)); }
	void ShowTiersOf(int type) override {
		ShowTiers(CommonData::Instance().guildBattleRewardInfo.GetRankingList(eGuildBattleType(type)).rewardItem);
	}
	BIND(GuildBattleReward)
};

// The pictures know no server.
static void ShowSample() {
	std::vector<PvPRewardRanking>& ladders = CommonData::Instance().pvpRewardInfo.rankingList;
	// Replaces whatever ladders were there, before the window reads them. The division drops
	// fractions: tier 3 gets 333 and 133.
	ladders.assign(12, {});
	for (PvPRewardRanking& ladder : ladders)
		for (int32_t tier = 1; tier <= 10; tier++)
			ladder.rewardItem.push_back({tier, {eAssetType::Jewel, eAssetType::HonorPoint}, {1000 / tier, 400 / tier}});
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::PvPReward);
}

static const auto entry = WindowOf<PvPReward>(eMessageBoxType::PvPReward).Sample(&ShowSample);

static void ShowGuildSample() {
	std::vector<GuildBattleRewardRanking>& ladders = CommonData::Instance().guildBattleRewardInfo.rankingList;
	// One ladder for each of the two guild battles. Tier 3 shows 1666 guild points and 333 of the
	// asset.
	ladders.assign(2, {});
	for (GuildBattleRewardRanking& ladder : ladders)
		for (int32_t tier = 1; tier <= 10; tier++)
			ladder.rewardItem.push_back({tier, 5000 / tier, {eAssetType::Jewel}, {1000 / tier}});
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildBattleReward);
}

static const auto ofGuilds = WindowOf<GuildBattleReward>(eMessageBoxType::GuildBattleReward).Sample(&ShowGuildSample);

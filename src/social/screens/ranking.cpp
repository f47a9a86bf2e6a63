#include "data/data_manager.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "net/link.h"
#include "social/ladder_choice.h"
#include "social/screens/ladder_window.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/select_ui.h"

// The ladders of the own server and of the world.
class Ranking : public LadderWindow {
public:
	void Made() override {
		selectPvP->chosen.Connect(this, [this](const SelectUIItem& item) { ShowLadder(size_t(item.GetIndex())); });
		selectSeason->chosen.Connect(this, [this](const SelectUIItem& item) { ShowSeason(item.GetValue()); });
	}

	// Begins with the ladder that was chosen last.
	void Show() {
		ladders = LadderChoice::GetAll();
		selectPvP->Init(listWidth, true);
		selectPvP->Clear();
		for (size_t i = 0; i < ladders.size(); i++)
			selectPvP->AddItem(int(i), ladders[i].GetName());
		selectPvP->SetStored();
		selectPvP->SetActive(false);
		selectSeason->Init(seasonWidth);
		ShowLadder(size_t(selectPvP->GetSelectedIndex()));
	}

	void OnClick_SelecePvPType() { Toggle(*selectPvP, *selectSeason); }
	void OnClick_SelecePvPSeason() { Toggle(*selectSeason, *selectPvP); }

	static void ShowSample() {
		MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::Ranking);
		Ranking& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<Ranking>();
		window.ShowSamplePage({.crowns = true, .thousands = true});
	}

private:
	static constexpr float listWidth = 420, seasonWidth = 246;

	void ShowLadder(size_t place) {
		ladder = ladders.at(place);
		pvpTypeLabel->SetText(ladder.GetName());
		const std::vector<int32_t> seasons = ladder.GetSeasons();
		selectSeason->Clear();
		for (size_t i = 0; i < seasons.size(); i++)
			selectSeason->AddItem(int(i), GetSeasonName(seasons[i]), seasons[i]);
		selectSeason->SetActive(false);
		seasonButton->SetInteractable(!seasons.empty());
		ShowSeason(ladder.GetCurrentSeason());
	}

	void ShowSeason(int32_t season) {
		pvpSeasonLabel->SetText(GetSeasonName(season));
		if (ladder.type == ePvPType::Max)
			Ask(RequestStageRanking(), season);
		else
			Ask(RequestLadder(), season);
	}

	std::string GetSeasonName(int32_t season) const {
		return season == ladder.GetCurrentSeason() ? Locale::Text("현재 시즌")
		                                           : Format("{0} {1}", Locale::Text("시즌"), season);
	}

	template<class Request>
	void Ask(Request request, int32_t season) {
		request.userID = Util::GetUserID();
		if (ladder.type != ePvPType::Max)
			request.pvpType = ladder.type;
		request.seasonCount = season;
		request.serverGroup = ladder.serverGroup;
		const bool isCurrent = season == ladder.GetCurrentSeason();
		ShowPages(std::move(request), [this, isCurrent](const RankingDataClass& reply) {
			if (isCurrent && reply.myRanking)
				ladder.KeepStanding(DataManager::Instance().userData->userSaveData, *reply.myRanking);
			return Fill(reply, {ladder.type == ePvPType::WorldStage, ladder.type == ePvPType::Max});
		});
	}

	static void Toggle(SelectUI& list, SelectUI& other) {
		if (!Util::IsNetworkReachable(true))
			return;
		other.SetActive(false);
		list.Show();
	}

	Ref<Label> pvpTypeLabel;
	Ref<Label> pvpSeasonLabel;
	Ref<Button> seasonButton;
	Ref<SelectUI> selectPvP;
	Ref<SelectUI> selectSeason;
	BIND(Ranking, pvpTypeLabel, pvpSeasonLabel, seasonButton, selectPvP, selectSeason)
	HANDLERS(Ranking, OnClick_SelecePvPType, OnClick_SelecePvPSeason)

	std::vector<LadderChoice> ladders;
	LadderChoice ladder;
};

// Who won the most gold from a goblin.
class RankingLog : public LadderWindow {
public:
	void Show(eRankingLogType type) {
		RequestGoldRanking request;
		request.userID = Util::GetUserID();
		request.rankingLogType = type;
		ShowPages(std::move(request), [this](const RankingDataClass& reply) { return Fill(reply, look); });
	}

	static void ShowSample() {
		Open::RankingLog(nullptr, eRankingLogType::GoblinDungeon);
		MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<RankingLog>()->ShowSamplePage(look);
	}

private:
	static constexpr LadderLook look{.thousands = true, .gold = true};
	BIND(RankingLog)
};

static const auto ranking = WindowOf<Ranking>(eMessageBoxType::Ranking).Sample(&Ranking::ShowSample);
static const auto rankingLog = WindowOf<RankingLog>(Open::RankingLog).Sample(&RankingLog::ShowSample);

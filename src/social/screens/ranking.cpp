/*
 * Asks for the ladders of players, of guilds and of gold winners, and shows them in windows that
 * share one way of filling pages. LadderChoiceWindow keeps a list of ladders, each with its
 * seasons and a function that sends the request. Choosing a ladder refills the season list and
 * asks for the current season, while choosing a season asks again for the same ladder. Ranking and
 * GuildRanking supply these functions, and RankingLog has no choice and asks directly. Replies end
 * in Fill, for which guild replies are first turned into places like those of players.
 */
#include "data/my_player.h"
#include "data/place_names.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_data.h"
#include "modes/common_data.h"
#include "net/link.h"
#include "social/ladder_choice.h"
#include "social/screens/ladder_window.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/select_ui.h"

namespace {

struct Ladder {
	std::string name;
	int32_t currentSeason = 0;
	std::vector<int32_t> seasons{}; // the newest first; nothing where there is no choice
	// Called with the chosen season each time a ladder or a season is picked. It runs long after
	// the window's Show has returned, so it must own what it captures.
	std::function<void(int32_t season)> ask{};
};

} // namespace

// Ladders among which the player chooses, most of them with seasons.
class LadderChoiceWindow : public LadderWindow {
public:
	void Made() override {
		// A ladder is known by its index in the list, a season by the value stored with its item,
		// as the index says nothing about the season's number.
		selectPvP->chosen.Connect(this, [this](const SelectUIItem& item) { ShowLadder(size_t(item.GetIndex())); });
		selectSeason->chosen.Connect(this, [this](const SelectUIItem& item) { ShowSeason(item.GetValue()); });
	}

	void OnClick_SelecePvPType() { Toggle(*selectPvP, *selectSeason); }
	void OnClick_SelecePvPSeason() { Toggle(*selectSeason, *selectPvP); }

protected:
	// Begins with this one, or with the one that was chosen last.
	void ShowLadders(std::vector<Ladder> newLadders, std::optional<int> first = {}) {
		constexpr float listWidth = 420, seasonWidth = 246;
		// The ladders are stored before any selection is made, because ShowLadder and ShowSeason
		// look them up by place.
		ladders = std::move(newLadders);
		selectPvP->Init(listWidth, !first);
		selectPvP->Clear();
		for (size_t i = 0; i < ladders.size(); i++)
			selectPvP->AddItem(int(i), ladders[i].name);
		// A given start wins. Otherwise the list restores its own stored choice.
		if (first)
			selectPvP->SetSelect(*first);
		else
			selectPvP->SetStored();
		selectPvP->SetActive(false);
		// The season list is set up before ShowLadder fills it.
		selectSeason->Init(seasonWidth);
		ShowLadder(size_t(selectPvP->GetSelectedIndex()));
	}

private:
	void ShowLadder(size_t place) {
		// Set first, since GetSeasonName and ShowSeason below both read the ladder at this place.
		// A place outside the list throws in at().
		shown = place;
		const Ladder& ladder = ladders.at(shown);
		pvpTypeLabel->SetText(ladder.name);
		selectSeason->Clear();
		for (size_t i = 0; i < ladder.seasons.size(); i++)
			selectSeason->AddItem(int(i), GetSeasonName(ladder.seasons[i]), ladder.seasons[i]);
		selectSeason->SetActive(false);
		// A ladder without seasons still asks for its current one, but offers nothing to choose.
		seasonButton->SetInteractable(!ladder.seasons.empty());
		ShowSeason(ladder.currentSeason);
	}

	void ShowSeason(int32_t season) {
		pvpSeasonLabel->SetText(GetSeasonName(season));
		ladders.at(shown).ask(season);
	}

	std::string GetSeasonName(int32_t season) const {
		// With 12 as the current season, 12 is shown as the current one and 11 by its number.
		return season == ladders.at(shown).currentSeason ? Locale::Text("현재 시즌")
		                                                 : Format("{0} {1}", Locale::Text("시즌"), season);
	}

	static void Toggle(SelectUI& list, SelectUI& other) {
		if (!Util::IsNetworkReachable(true))
			return;
		// The other list is closed first, so the two are never opened over each other from here.
		other.SetActive(false);
		list.Show();
	}

	Ref<Label> pvpTypeLabel;
	Ref<Label> pvpSeasonLabel;
	Ref<Button> seasonButton;
	Ref<SelectUI> selectPvP;
	Ref<SelectUI> selectSeason;
	BIND(LadderChoiceWindow, pvpTypeLabel, pvpSeasonLabel, seasonButton, selectPvP, selectSeason)
	HANDLERS(LadderChoiceWindow, OnClick_SelecePvPType, OnClick_SelecePvPSeason)

	std::vector<Ladder> ladders;
	size_t shown = 0;
};

// The ladders of the own server and of the world.
class Ranking : public LadderChoiceWindow {
public:
	void Show() {
		std::vector<Ladder> ladders;
		// The function takes a copy of the ladder, because the loop's reference ends before a
		// season is chosen.
		for (const LadderChoice& ladder : LadderChoice::GetAll())
			ladders.push_back(
			    {ladder.GetName(), ladder.GetCurrentSeason(), ladder.GetSeasons(), [this, ladder](int32_t season) {
				     // The type Max stands for the stage ladder, which has a request of its own.
				     // The others share one and tell their type in it.
				     if (ladder.type == ePvPType::Max)
					     Ask(RequestStageRanking(), ladder, season);
				     else
					     Ask(RequestLadder(), ladder, season);
			     }});
		ShowLadders(std::move(ladders));
	}

	static void ShowSample() {
		MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::Ranking);
		Ranking& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<Ranking>();
		window.ShowSamplePage({.crowns = true, .thousands = true});
	}

private:
	template<class Request>
	void Ask(Request request, const LadderChoice& ladder, int32_t season) {
		request.userID = Util::GetUserID();
		// This is an ordinary condition in a template, so both kinds of request need the field,
		// although the stage request leaves it at its default.
		if (ladder.type != ePvPType::Max)
			request.pvpType = ladder.type;
		request.seasonCount = season;
		request.serverGroup = ladder.serverGroup;
		const bool isCurrent = season == ladder.GetCurrentSeason();
		ShowPages(std::move(request), [this, ladder, isCurrent](const RankingDataClass& reply) {
			// Only the current season may update the kept standing. Looking at an older one would
			// otherwise overwrite it with a past rank.
			if (isCurrent && reply.myRanking)
				ladder.KeepStanding(MyPlayer().userSaveData, *reply.myRanking);
			return Fill(reply, {ladder.type == ePvPType::WorldStage, ladder.type == ePvPType::Max});
		});
	}
	BIND(Ranking)
};

// The ladders of guilds. A tap leads to the guild's page.
class GuildRanking : public LadderChoiceWindow {
public:
	void Show() {
		std::vector<Ladder> ladders;
		for (const EnumNames::Entry& entry : NamesOf(eGuildBattleType()).Entries()) {
			const auto type = eGuildBattleType(entry.value);
			const int32_t season = CommonData::Instance().guildBattleInfo.GetCurrentSeasonCount(type);
			ladders.push_back({Util::GetGuildBattleName(type), season, LadderChoice::GetSeasonsUntil(season),
			                   [this, type](int32_t chosen) { Ask(type, chosen); }});
		}
		// The stored type is used as a place in the list, so the values of the enum must run from
		// 0 in the order of its entries.
		ShowLadders(std::move(ladders), Preferences::GetInt(lastLadder));
	}

	static void ShowSample() {
		MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildRanking);
		MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<GuildRanking>()->ShowSamplePage(look);
	}

private:
	static constexpr const char* lastLadder = "GuildRankingPvPType";
	static constexpr LadderLook look{.thousands = true, .guilds = true};

	void Ask(eGuildBattleType type, int32_t season) {
		// Stored with every request, so choosing another season writes the same type again.
		Preferences::SetInt(lastLadder, int32_t(type));
		const RequestGuildRankingClass request{Mine<UserGuildData>().guildInfo.guildNo, type, 0, season};
		ShowPages(request, [this](const GuildRankingDataClass& reply) {
			RankingDataClass places;
			places.paging = reply.paging;
			if (reply.myGuildRanking) {
				places.myRanking = ToPlace(*reply.myGuildRanking);
				// The own guild's number, name and mark come from the local data. Fill compares
				// this number with those in the list to keep the own guild from appearing twice.
				places.myRanking->userNo = Mine<UserGuildData>().guildInfo.guildNo;
				places.myRanking->nickName = Mine<UserGuildData>().guildInfo.guildName;
				places.myRanking->portraitIndex = Mine<UserGuildData>().guildInfo.guildMark;
			}
			for (const GuildRankingInfoClass& guild : reply.rankingList)
				places.rankingList.push_back(ToPlace(guild));
			// The loop copies only the entries, so this number beside them has to be carried over
			// by hand.
			places.rankingList.unread = reply.rankingList.unread;
			return Fill(places, look);
		});
	}

	static RankingInfoClass ToPlace(const GuildRankingInfoClass& guild) {
		RankingInfoClass place;
		// The guild's number travels as the user number. A tap reads it back from there and opens
		// the guild, because the look says that places are guilds.
		place.userNo = guild.guildNo;
		place.nickName = guild.guildName;
		place.portraitIndex = guild.guildMark;
		place.ranking = guild.ranking;
		place.rating = guild.rating;
		place.rankGrade = guild.rankGrade;
		return place;
	}
	BIND(GuildRanking)
};

// Who won the most gold from a goblin.
class RankingLog : public LadderWindow {
public:
	void Show(eRankingLogType type) {
		RequestGoldRanking request;
		request.userID = Util::GetUserID();
		request.rankingLogType = type;
		// The look is a static constant, so the function needs no copy of it, and the sample page
		// is drawn the same way.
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
static const auto guildRanking =
    WindowOf<GuildRanking>(eMessageBoxType::GuildRanking).Sample(&GuildRanking::ShowSample);
// Opened through its own function, because Show needs to know which log is meant.
static const auto rankingLog = WindowOf<RankingLog>(Open::RankingLog).Sample(&RankingLog::ShowSample);

/*
 * Fills the guild battle tab of the hub: one item for the fought battle, one for the kind that is
 * only scored, a ticket counter, and a list of prediction pairs that can take their place. Made
 * connects the signals, Shown redraws the tab at each visit, and Step keeps places, remaining
 * times and tickets current. A press on an item's refresh button goes through refreshAsked to the
 * menu, which asks GuildBattleManager and redraws the items in OnRefreshed. The items themselves
 * only read the standing that the manager holds.
 */
#include "modes/screens/guild_battle_menu.h"

#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/place_names.h"
#include "data/ranks.h"
#include "data/unit_names.h"
#include "engine/clip.h"
#include "engine/game.h"
#include "foundation/day.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/time.h"
#include "guild/guild_battle_manager.h"
#include "guild/user_guild_data.h"
#include "modes/common_data.h"
#include "modes/screens/pvp_ui.h"
#include "net/link.h"
#include "net/signals.h"
#include "ui/doors/dialogs.h"
#include "ui/hub_tabs.h"
#include "ui/icons.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <algorithm>

using namespace CommonDefinition;
using enum eGuildBattleType;

static const bool offered = HubTabs::Offer(ePvPMenu::GuildBattle, "GuildBattleMenu");

// The pictures know no server.
static void ShowSamplePairs(int) {
	MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
	PvPUI::Instance().ShowTab(ePvPMenu::GuildBattle);
	std::vector<VictoryPredictions::Pair> pairs;
	for (int32_t i = 0; i < 5; i++) {
		// Pairs 1 and 2 get the results 1 and 2, the other three get 0, so one picture holds all
		// three values.
		const int32_t result = i == 1 || i == 2 ? i : 0;
		pairs.push_back({{0, i, "NorthWolves", 3 + i * 4, result}, {0, i + 5, "SilverFlame", 5 + i * 7, result}});
	}
	SelectPvPVictoryPrediction& list =
	    PvPUI::Instance().GetNode()->FindBelow("GuildBattleMenu")->Get<GuildBattleMenu>()->ShowPredictions(true);
	list.ShowPairs(pairs);
	list.GetRow(0).SetLeftSelected();
}
static const bool pictured = Motifs::Add("SelectGuildBattleVictoryPrediction", &ShowSamplePairs);

// -- a kind of battle

void GuildBattleItem::Init(eGuildBattleType shown) {
	type = shown;
	// Only RepresentativeHero has opponents. The other kind hides its fighters and both buttons,
	// and takes other pictures and a plain title.
	const bool isFought = type == RepresentativeHero;
	fighters->SetActive(isFought);
	searchButton->SetActive(isFought);
	refreshButton->SetActive(isFought);
	land->SetName(isFought ? "view_guildCamp" : "view_guildWork");
	icon->SetName(isFought ? Util::GetGuildIcon(Mine<UserGuildData>().guildInfo.guildMark) : "hub_log");
	const std::string name = Util::GetGuildBattleName(type);
	// The one count fills {1} on both sides of "vs": a limit of 30 would read "30 vs 30".
	title->SetText(isFought ? Format("{0} {1} vs {1}", name, MAXIMUM_GUILD_MEMBER_COUNT) : name);
	// Init runs again at each visit and each change of language, and leaves the button usable
	// whatever an earlier refresh did to it.
	SetRefreshButtonEnable(true);
	if (isFought)
		ShowFighters();
	UpdateInfo();
}

// The heroes of the first members, and who may come against them.
void GuildBattleItem::ShowFighters() {
	constexpr eUnitID foes[] = {eUnitID::NewBerserk5, eUnitID::NewTanker5, eUnitID::NewAssasin5, eUnitID::NewPaladin5};
	const auto play = [](ClipSprite& figure, eUnitID hero) {
		// ShowFighters runs at each Init, so the clip player is added once and then reused.
		// Otherwise each visit would add another one to the same node.
		if (!figure.player)
			figure.player = figure.GetNode()->Add<ClipPlayer>();
		figure.player->Play(Util::GetAniName(hero, eCardQuality::Max) + "Idle");
	};
	const auto& members = Mine<UserGuildData>().guildInfo.guildMemerList;
	for (size_t i = 0; i < ally.size(); i++) {
		// Slots beyond the last member are hidden: with 2 members, slots 0 and 1 play and the rest
		// stay dark.
		ally[i]->SetActive(i < members.size());
		if (i < members.size())
			play(*ally[i], eUnitID(members[i].representationHeroID));
	}
	for (size_t i = 0; i < foe.size(); i++) {
		foe[i]->team = Color::FromHex("C81E1E");
		// The four foes repeat when there are more slots: slot 4 shows the same hero as slot 0.
		play(*foe[i], foes[i % std::size(foes)]);
	}
}

void GuildBattleItem::UpdateInfo() {
	const std::optional<GuildCurrentBattleInfoClass>& standing = Mine<GuildBattleManager>().GetCurrentBattleInfo();
	// A missing standing counts as notRanked, so it reads the same as place 0: the guild takes no
	// part.
	const int32_t place = standing ? standing->rankRanking.at(size_t(type)) : MyPvPInfoClass::notRanked;
	const std::string ranking = place > 0 && place != MyPvPInfoClass::notRanked
	                                ? std::to_string(place) + Util::GetRankInfoName(place)
	                                : Locale::Text("미참여");
	info->SetText(Format("{0}: {1}\r\n{2}: {3}", Locale::Text("현재 길드 순위"), ranking, Locale::Text("남은 시간"),
	                     CommonData::Instance().guildBattleInfo.GetRemainTime(type)));
}

void GuildBattleItem::OnClick_Help() {
	Open::SimpleOK(this, Locale::Text(type == RepresentativeHero
	                                      ? "길드 대표 영웅전은 각 길드원이 설정한 대표 캐릭터들로 전투가 진행되며 "
	                                        "시즌당 3일간 진행됩니다."
	                                      : "7일간 길드 연구와 출석이 자동으로 점수화됩니다."));
}

void GuildBattleItem::OnClick_Search() {
	// The search window opens only when CanSearch has a good outcome. A refusal is left to
	// TellOutcome, which gets the kind of toast to use.
	if (Util::TellOutcome(Mine<GuildBattleManager>().CanSearch(), eToastType::BottomMessage))
		MessageBoxManager::Instance().Show(this, eMessageBoxType::SearchGuildBattleProgress);
}

// -- the tab

void GuildBattleMenu::Made() {
	// Shown and Step return by the same test, so what they and the lines below read through Mine
	// is reached only once user data exists.
	if (!DataManager::Instance().userData)
		return;
	LocaleManager::Instance().Add(this);
	// Stored before the first UpdateTicketInfo, which would otherwise compare with an empty text,
	// see a new day and renew the tickets.
	today = Util::NowOnTime(0);
	Util::SetAssetIcon(eAssetType::PvPTicket, *ticketIcon);
	Util::SetAssetIcon(eAssetType::PvPTicket, *assetProgress);
	for (const Ref<GuildBattleItem>& item : battleItem)
		item->refreshAsked.Connect(this, &GuildBattleMenu::Refresh);
	Mine<GuildBattleManager>().refreshed.Connect(this, &GuildBattleMenu::OnRefreshed);
	// The master may remove the player while he looks.
	Mine<UserGuildData>().changed.Connect(this, [this] {
		for (const Ref<GuildBattleItem>& item : battleItem)
			item->SetActive(Mine<UserGuildData>().IsJoinedGuild());
	});
	// While the device slept, other guilds have fought on.
	LinkSignals::Current().synchronised.Connect(this, [this] {
		// isAsked stays false here, so a failure of this request brings no toast. A hidden tab
		// asks nothing, as Shown makes its own request.
		if (Active() && Mine<UserGuildData>().IsJoinedGuild())
			Mine<GuildBattleManager>().RefreshCurrentBattleInfo();
	});
	guildBattleVictoryPrediction->Init(PredictionLook::guilds);
	selectPrediction->Init(PredictionLook::guilds);
	// The list has to be active in place of the battles before its own Show runs. Closing it
	// brings the battles back.
	guildBattleVictoryPrediction->entered.Connect(this, [this] { ShowPredictions(true).Show(); });
	selectPrediction->closed.Connect(this, [this] { ShowPredictions(false); });
}

// The battles and the pairs are never active together, and the top of the hub goes with the
// battles. The list is returned so that the caller can fill or show it at once.
SelectPvPVictoryPrediction& GuildBattleMenu::ShowPredictions(bool show) {
	list->SetActive(!show);
	selectPrediction->SetActive(show);
	PvPUI::Instance().SetShowTop(!show);
	return *selectPrediction;
}

void GuildBattleMenu::ShowBattles() {
	// Items take their kind by position, so the layout may bind at most as many items as there are
	// entries here.
	constexpr eGuildBattleType types[] = {RepresentativeHero, GuildExperience};
	for (size_t i = 0; i < battleItem.size(); i++) {
		battleItem[i]->SetActive(Mine<UserGuildData>().IsJoinedGuild());
		battleItem[i]->Init(types[i]);
	}
}

void GuildBattleMenu::Shown() {
	constexpr double period = 60;
	if (!DataManager::Instance().userData)
		return;
	// A visit starts with the battles, even if the pairs were open when the player left.
	ShowPredictions(false);
	ShowBattles();
	UpdateTicketInfo();
	panel->ToStart();
	// At most one request a minute comes from visits: one at second 100 asks and sets 160, one at
	// 130 shows the held standing. A player without a guild doesn't use up the minute.
	if (const double now = Game::Current().Time(); Mine<UserGuildData>().IsJoinedGuild() && now >= nextStanding) {
		nextStanding = now + period;
		Mine<GuildBattleManager>().RefreshCurrentBattleInfo();
	}
}

void GuildBattleMenu::Step() {
	if (FrameNumber() % 60 != 0 || !DataManager::Instance().userData)
		return;
	UpdateTicketInfo();
	for (const Ref<GuildBattleItem>& item : battleItem)
		item->UpdateInfo();
}

void GuildBattleMenu::Refresh() {
	// The network is tested before the buttons are locked, because they are unlocked by way of
	// OnRefreshed, which needs a request to have been made.
	if (!Util::TellOutcome(MyPlayer().HasNetwork() ? eOutcome::Done : eOutcome::NoNetwork, eToastType::BottomMessage))
		return;
	for (const Ref<GuildBattleItem>& item : battleItem)
		item->SetRefreshButtonEnable(false);
	isAsked = true;
	Mine<GuildBattleManager>().RefreshCurrentBattleInfo();
}

void GuildBattleMenu::OnRefreshed(bool done) {
	constexpr float pause = 5;
	// The flag is cleared whatever the answer is, and only a failure the player asked for is
	// reported. Requests from Shown or after a sleep fail silently.
	if (std::exchange(isAsked, false) && !done)
		Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
	for (const Ref<GuildBattleItem>& item : battleItem)
		item->UpdateInfo();
	// The buttons stay locked for five more seconds after an answer, good or bad, which spaces out
	// the player's requests.
	Call(this, pause, &GuildBattleMenu::EnableRefreshButtons);
}

void GuildBattleMenu::EnableRefreshButtons() {
	for (const Ref<GuildBattleItem>& item : battleItem)
		item->SetRefreshButtonEnable(true);
}

// Each member has new ones at midnight.
void GuildBattleMenu::UpdateTicketInfo() {
	// exchange stores the new text and returns the old one, so the tickets are renewed once when
	// the day changes and not at each later call. It comes before the count is read below, so the
	// label shows the renewed number.
	if (const std::string now = Util::NowOnTime(0); std::exchange(today, now) != now)
		Mine<UserGuildData>().RenewBattleTickets();
	assetProgress->fill = Util::GetPassedShareOfDay();
	assetRemain->SetText(Util::GetRemainTimeInfoShortText2(Util::GetSecToMidnight(), true));
	// The count is held within the daily limit: with a limit of 3, a stored 5 reads "3/3" and a
	// stored -1 reads "0/3".
	ticketCount->SetText(
	    Format("{0}/{1}", std::clamp(Mine<UserGuildData>().guildInfo.battleTicketCount, 0, GUILD_BATTLE_COUNT_PER_DAY),
	           GUILD_BATTLE_COUNT_PER_DAY));
}

void GuildBattleMenu::OnClick_Ticket() {
	const std::string gold = Format(Locale::Text("{0} 골드"), GUILD_BATTLE_REWARD_GOLD);
	Toast::Instance().Show(
	    eToastType::BottomMessage,
	    Format(Locale::Text("티켓은 매일 모든 길드원들에게 {0}장씩 생성되며, 전투 시마다 {1}가 우편으로 발송됩니다."),
	           GUILD_BATTLE_COUNT_PER_DAY, gold));
}

void GuildBattleMenu::Open(eMessageBoxType window, bool online) {
	// Windows marked as online need the network first; the others open without a connection.
	if (!online || Util::IsNetworkReachable(true))
		MessageBoxManager::Instance().Show(this, window);
}

/*
 * Shows the guild's research in three windows: the research itself on two tabs, the members ranked
 * by research time, and those who work on one research. The rows are filled from UserGuildData,
 * and presses go to GuildResearchManager, whose good answer fills the shown tab again. The main
 * window also refreshes by itself at intervals, so filling a row must bear being repeated.
 */
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "engine/tween.h"
#include "engine/window.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/time.h"
#include "guild/guild_research_manager.h"
#include "guild/screens/guild_person.h"
#include "guild/screens/guild_press.h"
#include "guild/user_guild_data.h"
#include "ui/cell_list.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/guild.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/tabs.h"
#include "ui/toast.h"

#include <algorithm>

// What the guild learns, and who works on it.

// One research with its level and its button.
class GuildResearchItem : public Component {
public:
	void OnClick_Icon() {
		Toast::Instance().Show(eToastType::CenterMessage, Format("[b]{0}[/b]\r\n{1}", title->Text(), info->Text()));
	}
	void OnClick_Research() { pressed(); }
	Signal<> pressed;
	void Forget() { pressed.DisconnectAll(); }

protected:
	// `kind` is the ending of the pictures that tell the master's from the members'. The one that runs is gold.
	void ShowResearch(const std::string& picture, const std::string& name, const std::string& text, const char* kind,
	                  bool open, bool runs = false) {
		icon->SetName(picture);
		title->SetText(name);
		info->SetText(text);
		// Being closed outweighs running here: the row gets its gold ground only if it is open
		// too.
		ground->SetName(!open ? "level_off" : runs ? "rank_own" : Format("row_{0}", kind));
		quality->SetName(runs ? "item_a" : Format("item_{0}", kind));
		icon->color.a = open ? 1 : 0.4f;
		quality->color.a = open ? 1 : 0.5f;
	}
	// The icon pops only when a level rises before the player's eyes. A first showing at level 3
	// stays still because shownLevel is -1, a later 3 to 4 pops, and a fall from 4 to 0 does not.
	void ShowLevel(int32_t reached) {
		if (reached > shownLevel && shownLevel >= 0)
			Tween::Run(*icon->GetNode(), Tween::What::Scale, {1.35f, 1.35f, 1}, {1, 1, 1}, 0.35f, Curve::Pop());
		shownLevel = reached;
		level->SetText(reached == 0 ? "" : Format("Lv. {0}", reached));
	}
	void ShowButton(const std::string& text, bool works) {
		buttonLabel->SetText(text);
		button->SetInteractable(works);
	}

	Ref<Button> button;
	int32_t shownLevel = -1; // none yet

private:
	Ref<Sprite> ground;
	Ref<Sprite> quality;
	Ref<Sprite> icon;
	Ref<Label> level;
	Ref<Label> title;
	Ref<Label> info;
	Ref<Label> buttonLabel;
	BIND(GuildResearchItem, button, ground, quality, icon, level, title, info, buttonLabel)
	HANDLERS(GuildResearchItem, OnClick_Icon, OnClick_Research)
};

// Of the master, for guild points.
class GuildResearchMasterItem : public GuildResearchItem {
public:
	void Init(const UserGuildMasterResearchInfo& research) {
		const Outcome can = Mine<GuildResearchManager>().CanRaise(research.researchType);
		ShowResearch(research.GetIcon(), research.GetTitle(), research.GetResearchInfo(), "s",
		             research.level > 0 || research.CanOpen());
		ShowLevel(research.level);
		const char* const press = research.level == 0 ? "오픈" : "레벨업";
		// The button also works when nothing but the asset is short. The press then goes to Raise,
		// and BeginGuildPress tells the outcome it returns.
		ShowButton(research.CanLevelUp() ? Locale::Text(press) : "Max", can || can == eOutcome::NotEnoughAsset);
		amount->SetText(research.CanLevelUp() ? ExtensionMethods::ToNumberFormat(research.GetAmountForLevelUp()) : "-");
	}

private:
	Ref<Label> amount;
	BIND(GuildResearchMasterItem, amount)
};

// Of every member, by hours.
class GuildResearchUserItem : public GuildResearchItem {
public:
	void Init(UserGuildUserResearchInfo& research) {
		// Kept for OnClick_ResearchingCount, which looks the research up again when tapped.
		type = research.researchType;
		const bool open = research.CanResearch();
		const bool runs = research.IsResearchingNow();
		ShowResearch(research.GetIcon(), research.GetTitle(), research.GetResearchInfo(), "b", open, runs);
		ShowLevel(research.GetLevel());
		button->style = runs ? "plain" : "primary";
		ShowButton(Locale::Text(!open ? "연구 대기" : runs ? "연구 중단" : "연구 시작"), open);
		// While the research is closed, bar and percentage show 0 and the count of researchers is
		// hidden.
		progress->SetValue(open ? research.GetProgress() : 0);
		percentage->SetText(Format("{0}%", open ? research.GetProgressPercentage() : 0));
		researchCountContainer->SetActive(open);
		researchingCount->SetText(std::to_string(research.GetResearchingUserCount()));
	}

	void OnClick_ResearchingCount() {
		// With nobody at work the tap does nothing, so no log is opened. The type is the index in
		// the list, and at() throws if it lies outside.
		if (Mine<UserGuildData>().userResearchList.at(size_t(type))->GetResearchingUserCount() > 0)
			Open::UserResearchLog(nullptr, type);
	}

private:
	Ref<ProgressBar> progress;
	Ref<Label> percentage;
	Ref<Node> researchCountContainer;
	Ref<Label> researchingCount;
	BIND(GuildResearchUserItem, progress, percentage, researchCountContainer, researchingCount)
	HANDLERS(GuildResearchUserItem, OnClick_ResearchingCount)

	eUserResearchType type{};
};

class GuildResearchWindow : public Window, public iTabControl, public iMessageBox {
public:
	// The values are the indices of the tab labels and of menu, and they are also saved in the
	// preferences. Another order would make a saved choice open the wrong tab.
	enum Tab { Master, Members };

	void Made() override {
		tabControl->Init(this, 0);
		tabControl->SetLabel(Master, Locale::Text("길드 마스터 연구"));
		tabControl->SetLabel(Members, Locale::Text("길드원 연구"));
	}
	void Show() {
		// The tab shown last wins. With nothing saved the result is -1, which is no tab, so the
		// role decides: Master for the guild's master, Members for the others. A saved 1 opens
		// Members even for the master.
		const int32_t last = Preferences::GetInt(GuildResearchManager::GetTabKey(), -1);
		ShowTab(last == Master || last == Members ? Tab(last) : Mine<UserGuildData>().IsImMaster() ? Master : Members);
	}
	void ShowTab(Tab tab) {
		tabControl->SetActiveTab(tab);
		OnChangedTab(0, tab);
	}
	void OnChangedTab(int, int tab) override {
		Preferences::SetInt(GuildResearchManager::GetTabKey(), tab);
		// Refresh picks the list to fill by this, so it has to be set first.
		shown = Tab(tab);
		for (size_t i = 0; i < menu.size(); i++)
			menu[i]->SetActive(i == size_t(tab));
		Refresh();
	}

	// What is complete counts, and the guild's other members spend and earn.
	void Step() override {
		// Every 60th frame is about once a second at 60 frames a second. If the player is no
		// longer in a guild by then, the window closes instead of showing old research.
		if (FrameNumber() % 60 != 0)
			return;
		if (Mine<UserGuildData>().IsJoinedGuild())
			Refresh();
		else
			MessageBoxManager::Instance().Close(eMessageBoxType::GuildResearch);
	}

	void OnClick_GuildPointInfo() {
		Open::SimpleOK(
		    nullptr, Format("[b]{0}[/b]\r\n{1}", Locale::Text("길드 포인트"),
		                    Locale::Text("길드 마스터가 길드 마스터 전용 연구에 사용하며, 길드전 보상 등으로 획득할 수 "
		                                 "있습니다.")));
	}
	void OnClick_Ranking() { MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildResearchRanking); }
	void OnClick_Help() {
		// The figure only goes into the text; no gold is paid here.
		constexpr int goldOfHour = 100'000;
		Open::SimpleOK(nullptr, Format(Locale::Text("연구를 완료하면 알림 메시지가 표시되며, 연구 시간 당 {0}가 "
		                                            "합산되어 우편으로 발송 됩니다."),
		                               Format(Locale::Text("{0} 골드"), goldOfHour)));
	}

	// The player really wants to stop what runs.
	void OnResult(eMessageBoxType, eMessageBoxResult result, Node*) override {
		// Press has put the research into asked before it opened the question. With another result
		// than Confirm the research goes on.
		if (result == eMessageBoxResult::Confirm)
			Util::BeginGuildPress(Mine<GuildResearchManager>().Stop(asked, Wait()));
	}

private:
	// Makes a new answer for each request, tied to this window, so a good end refreshes the list
	// only while the window is there.
	GuildResearchManager::Answer Wait() {
		return Util::WaitForGuild(*this, [this] { Refresh(); });
	}

	void Refresh() {
		const UserGuildData& guild = Mine<UserGuildData>();
		guildIcon->SetName(Util::GetGuildIcon(guild.guildInfo.guildMark));
		guildPointAmount->SetText(ExtensionMethods::ToNumberFormat(guild.guildInfo.guildPoint));
		// Only the shown tab is filled. The other one catches up in OnChangedTab, when the player
		// turns to it.
		if (shown == Master)
			masterList.Show(masterGrid.Get(), guild.masterResearchList,
			                [this](GuildResearchMasterItem& item, const auto& research) {
				                // Refresh runs again and again, and each run connects anew.
				                // Without this, a row kept through three refreshes would send
				                // three requests for one press.
				                item.Forget();
				                item.Init(*research);
				                item.pressed.Connect(this, [this, type = research->researchType] {
					                Util::BeginGuildPress(Mine<GuildResearchManager>().Raise(type, Wait()));
				                });
			                });
		else
			userList.Show(userGrid.Get(), guild.userResearchList,
			              [this](GuildResearchUserItem& item, const auto& research) {
				              item.Forget();
				              item.Init(*research);
				              // The press refers to the research itself and not to a copy, so
				              // Press sees whether it runs at that moment and not when the row was
				              // filled. The object has to live as long as this connection.
				              item.pressed.Connect(this, [this, &research = *research] { Press(research); });
			              });
	}

	// Starting goes to the manager at once, while stopping first asks the player and goes on in
	// OnResult. The type is stored in asked for both, as the question outlasts this call.
	void Press(UserGuildUserResearchInfo& research) {
		asked = research.researchType;
		if (research.IsResearchingNow())
			Open::SimpleConfirm(this, Locale::Text("연구를 중단할까요?"));
		else
			Util::BeginGuildPress(Mine<GuildResearchManager>().Start(asked, Wait()));
	}

	Ref<TabControl> tabControl;
	std::vector<Ref<Node>> menu; // by tab
	Ref<Sprite> guildIcon;
	Ref<Label> guildPointAmount;
	Ref<Node> masterGrid;
	Ref<Node> userGrid;
	BIND(GuildResearchWindow, tabControl, menu, guildIcon, guildPointAmount, masterGrid, userGrid)
	HANDLERS(GuildResearchWindow, OnClick_GuildPointInfo, OnClick_Ranking, OnClick_Help)

	CellList<GuildResearchMasterItem> masterList{"GuildResearchMasterItem"};
	CellList<GuildResearchUserItem> userList{"GuildResearchUserItem"};
	eUserResearchType asked{};
	Tab shown = Master; // the bar marks it only afterwards
};

// Who has researched longest this month.
class GuildResearchRanking : public Window {
public:
	void Show() {
		// A list of its own, so that sorting leaves the order of the guild's members as it is.
		SafeList<GuildUserInfo> members = Mine<UserGuildData>().guildInfo.guildMemerList;
		std::ranges::sort(members, {}, [](const GuildUserInfo& member) {
			// The negative time puts the longest first, and the index settles ties. Times 30, 50
			// and 50 with indices 2, 7 and 4 give the order 4, 7, 2.
			// UserGuildData::GetMyResarchRanking compares by the same pair, and both have to
			// change together, or the player's place would differ between them.
			return std::pair(-int64_t(member.totalResearchTime), member.index);
		});
		size_t place = 0;
		items.Show(grid.Get(), members, [&](GuildPersonItem& item, const GuildUserInfo& member) {
			item.Init(member, Locale::Text("연구 점수"), std::to_string(member.totalResearchTime));
			// Places follow the order in which the rows are filled, so members with equal times
			// still get different ones.
			item.SetRank(++place);
		});
		panel->ToStart();
	}
	void OnClick_Help() {
		Open::SimpleOK(nullptr, Locale::Text("연구 랭킹이 높을수록 각종 길드 보상을 더 많이 받을 수 있으며, 연구 "
		                                     "포인트는 매 달 1일에 초기화 됩니다."));
	}

private:
	Ref<ScrollView> panel;
	Ref<Node> grid;
	BIND(GuildResearchRanking, panel, grid)
	HANDLERS(GuildResearchRanking, OnClick_Help)

	CellList<GuildPersonItem> items{"GuildPersonItem"};
};

// Who works on one research now.
class UserResearchLog : public Window {
public:
	void Show(eUserResearchType type) {
		const auto& logs = Mine<UserGuildData>().userResearchList.at(size_t(type))->logList;
		items.Show(grid.Get(), logs, [](GuildPersonItem& item, const UserGuildResearchUserLogInfoClass& log) {
			// Less than a second left counts as complete, as does a finish time already past.
			const bool over = Util::GetDiffSec(log.finishResearchTime, Util::Now()) < 1;
			const GuildUserInfo* const known =
			    Mine<UserGuildData>().guildInfo.GetMemberInfo(log.userServer, log.userNo);
			// The log may name somebody who is not in the member list. Such a row starts from an
			// empty record, and what the log knows is written over either one, so that the row's
			// key and name come from the log. The flag can only come from a known member.
			GuildUserInfo member = known ? *known : GuildUserInfo();
			member.userServer = log.userServer;
			member.userNo = log.userNo;
			member.userNickName = log.nickname;
			member.portraitIndex = log.portraitIndex;
			item.Init(member, over ? Locale::Text("연구 완료(접속 필요)")
			                       : Format(Locale::Text("연구 중(연구 완료 남은 시간: {0})"),
			                                Util::GetResearchRemainTime(log.finishResearchTime)));
		});
		panel->ToStart();
	}

private:
	Ref<ScrollView> panel;
	Ref<Node> grid;
	BIND(UserResearchLog, panel, grid)

	CellList<GuildPersonItem> items{"GuildPersonItem"};
};

static void ShowSample(int tab) {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildResearch);
	// Runs after Show has picked a tab by the saved choice or the role, and replaces it. The
	// window just opened has to be the current one, as it is fetched from there. ShowTab also
	// saves this tab as the last one.
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<GuildResearchWindow>()->ShowTab(
	    GuildResearchWindow::Tab(tab));
}

static const auto research = WindowOf<GuildResearchWindow>(eMessageBoxType::GuildResearch).Sample([] {
	ShowSample(GuildResearchWindow::Master);
});
static const bool members = Motifs::Add("GuildResearchMembers", &ShowSample, GuildResearchWindow::Members);
static const auto ranking = WindowOf<GuildResearchRanking>(eMessageBoxType::GuildResearchRanking);
static const auto researchLog = WindowOf<UserResearchLog>(Open::UserResearchLog).Sample([] {
	Open::UserResearchLog(nullptr, eUserResearchType::StageMDefence);
});

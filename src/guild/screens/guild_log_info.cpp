/*
 * Shows the guild's battles, attendance and experience log in tabs, and the log once more in a
 * window of its own. GuildLogInfo empties its views in Show and asks for a tab's data when that
 * tab is first looked at; the type of the reply picks the matching Take. Openings are counted, so
 * an answer to an earlier one is dropped. The busy sign goes up before a request and comes down in
 * its callback, which is also called by hand when nothing could be sent. Samples go through the
 * same Take methods with made-up data.
 */
#include "data/my_player.h"
#include "engine/panel.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "guild/guild_battle_records.h"
#include "guild/guild_log.h"
#include "guild/guild_requests.h"
#include "guild/screens/guild_person.h"
#include "guild/user_guild_data.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/current_pvp_info.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/tabs.h"
#include "ui/toast.h"

#include <algorithm>

// What the own guild has done lately.

// Its battles, who was here today, and what brought it experience. Each is asked for when it is first looked at.
class GuildLogInfo : public Window, public iTabControl {
public:
	// These values index both menu and loaded, so their order has to match the bound pages, and
	// loaded needs a place for each.
	enum Tab { Battles, Attendance, Log };

	void Made() override {
		tabControl->Init(this, 0);
		tabControl->SetLabel(Battles, Locale::Text("전투 정보"));
		tabControl->SetLabel(Attendance, Locale::Text("출석 정보"));
		tabControl->SetLabel(Log, Locale::Text("경험치 로그"));
	}
	void Show() {
		// Raised before ShowTab asks for anything, so the questions of this opening carry the new
		// number.
		opening++;
		// Each tab is asked for afresh in every opening.
		loaded = {};
		// Placeholder ratings by battle type. The index also runs over the bound cells, so there
		// must be no more cells than numbers here.
		constexpr int32_t scores[] = {0, 1'000, 0};
		for (size_t i = 0; i < currentBattleInfo.size(); i++)
			currentBattleInfo[i]->Init({}, Util::GetGuildBattleName(eGuildBattleType(i)), scores[i],
			                           MyPvPInfoClass::notRanked);
		battleRecord->SetText({});
		attendances.Clear();
		logInfo->SetText({});
		noLogInfo->SetActive(false);
		ShowTab(Battles);
	}
	void ShowTab(Tab tab) {
		tabControl->SetActiveTab(tab);
		// Called directly, so the page is shown and asked for whether or not the control reports a
		// tab set by code. A second call would find the tab marked and ask nothing.
		OnChangedTab(0, tab);
	}
	void ShowSample(Tab tab);

	void OnChangedTab(int, int tab) override {
		for (size_t i = 0; i < menu.size(); i++)
			menu[i]->SetActive(i == size_t(tab));
		// The tab is marked before its answer arrives, so going back and forth while waiting
		// doesn't send the question twice. An index past the array throws.
		if (std::exchange(loaded.at(size_t(tab)), true))
			return;
		if (tab == Battles) {
			RequestGuildCurrentBattleInfo request;
			request.guildNo = Mine<UserGuildData>().guildInfo.guildNo;
			Ask(request, Battles);
		} else if (tab == Attendance) {
			Ask(RequestGuildAttendanceInfo(), Attendance);
		} else {
			Ask(RequestGuildExperienceLogClass{Mine<UserGuildData>().guildInfo.guildNo}, Log);
		}
	}

private:
	// What fails is asked for again when the player comes back to its tab.
	template<class Request>
	void Ask(const Request& request, Tab tab) {
		// The number of the opening is copied in. If the window is opened a second time before the
		// answer, the copy holds 1 and the member 2, and the data is not used.
		const auto take = [this, tab, asked = opening](const typename Request::Reply* reply) {
			// Comes before the comparison, because a dropped answer must also take down the sign
			// raised for it.
			LoadingIndicatorManager::Instance().SetShow(false);
			if (asked != opening)
				return;
			// The pointer becomes a bool: null takes back the mark that OnChangedTab set before
			// asking.
			loaded[tab] = reply;
			if (reply)
				Take(*reply);
			else if (Active())
				Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
		};
		LoadingIndicatorManager::Instance().SetShow(true);
		// A question that couldn't be sent ends like a failed one, so the busy sign doesn't stay
		// up.
		if (!Requests::Send<Request>(this, request, take))
			take(nullptr);
	}

	void Take(const GuildCurrentBattleInfoClass& info) {
		battleRecord->SetText(Util::GetBattleRecordText(info));
		// The index is the battle type as well as the place in the reply's arrays, so the bound
		// cells must stand in the order of eGuildBattleType.
		for (size_t i = 0; i < currentBattleInfo.size(); i++)
			currentBattleInfo[i]->Init(info.rankGrade[i], Util::GetGuildBattleName(eGuildBattleType(i)),
			                           info.rankRating[i], info.rankRanking[i]);
	}

	void Take(const GuildAttendanceInfoClass& info) {
		const UserGuildInfo& guild = Mine<UserGuildData>().guildInfo;
		// Rows come from the guild's member list and not from the reply. A member the reply
		// doesn't mention still gets a row, only without the check.
		attendances.Show(grid.Get(), guild.guildMemerList, [&](GuildPersonItem& item, const GuildUserInfo& member) {
			const PlayerKey key{member.userServer, member.userNo};
			const std::string role = guild.GetRole(key);
			// The player's own row shows just the role; a last visit would say nothing about
			// someone who is here now.
			item.Init(member, Util::IsMe(key) ? role
			                                  : Format("{0}  |  {1}: {2}", role, Locale::Text("최근 접속"),
			                                           Util::GetRecentlyConnectTime(member.lastSaveTime)));
			item.SetCheck(std::ranges::any_of(info.attendance, [&](const GuildMemberAttendanceInfoClass& one) {
				return one.isAttendance && PlayerKey{one.userServer, one.userNo} == key;
			}));
		});
	}

	void Take(const GuildExperienceLogDataClass& data) {
		std::string text;
		// Entries that give no text are skipped, so a log made up of nothing else shows the note
		// for an empty one.
		for (const GuildExperienceLogClass& log : data.logList)
			if (const std::string line = Util::GetGuildLogLine(log); !line.empty())
				text += line + "\r\n";
		// Has to come before the text is moved into the label.
		noLogInfo->SetActive(text.empty());
		logInfo->SetText(std::move(text));
	}

	Ref<TabControl> tabControl;
	std::vector<Ref<Node>> menu; // by tab
	Ref<Label> battleRecord;
	std::vector<Ref<CurrentPvPInfo>> currentBattleInfo;
	Ref<Node> grid;
	Ref<Label> logInfo;
	Ref<Node> noLogInfo;
	BIND(GuildLogInfo, tabControl, menu, battleRecord, currentBattleInfo, grid, logInfo, noLogInfo)

	CellList<GuildPersonItem> attendances{"GuildPersonItem"};
	std::array<bool, 3> loaded{};
	int opening = 0; // only answers to the present one count
};

// A line of the log. Who was here, or won, can be looked at.
class GuildExpLogItem : public Component {
public:
	void Init(const GuildExperienceLogClass& shown) { ShowLine(shown, Util::GetGuildLogLine(shown)); }

	void OnClick_Log() {
		// Other kinds of entry don't react to a press.
		if (log.guildExpLogType == eGuildExperienceLogType::MemberAttendance ||
		    log.guildExpLogType == eGuildExperienceLogType::MemberGuildBattleWin)
			Open::ShowUserInfo(nullptr, log.userNo, log.userServer, eUserInfoType::Normal);
	}

protected:
	// Keeps a copy of the whole entry, from which OnClick_Log later takes its kind and the player.
	void ShowLine(const GuildExperienceLogClass& shown, std::string line) {
		log = shown;
		content->SetText(std::move(line));
	}

private:
	Ref<Label> content;
	BIND(GuildExpLogItem, content)
	HANDLERS(GuildExpLogItem, OnClick_Log)

	GuildExperienceLogClass log;
};

// The same as the server keeps it: with the moment itself, and with what each thing brings by the table.
class GuildRewardLogItem : public GuildExpLogItem {
public:
	// Hides the base's Init and doesn't override it: called through a GuildExpLogItem, the plain
	// line without moment and amount is shown.
	void Init(const GuildExperienceLogClass& shown) {
		ShowLine(shown, Util::GetGuildLogLine(shown, shown.logTime,
		                                      CommonDefinition::GetGuildIncreaseExpAmount(shown.guildExpLogType)));
	}

private:
	BIND(GuildRewardLogItem)
};

// The log of experience by itself.
class GuildExpLog : public Window {
public:
	void Show() {
		// Failure isn't told apart here: null becomes an empty log, and the note appears.
		const auto take = [this](const GuildExperienceLogDataClass* reply) {
			LoadingIndicatorManager::Instance().SetShow(false);
			Take(reply ? *reply : GuildExperienceLogDataClass());
		};
		// Entries from an earlier showing are gone while the new ones are on their way.
		items.Clear();
		info->SetActive(false);
		LoadingIndicatorManager::Instance().SetShow(true);
		if (!Requests::Send<RequestGuildExperienceLogClass>(this, {Mine<UserGuildData>().guildInfo.guildNo}, take))
			take(nullptr);
	}
	void Take(const GuildExperienceLogDataClass& data) {
		items.Show(grid.Get(), data.logList,
		           [](GuildExpLogItem& item, const GuildExperienceLogClass& log) { item.Init(log); });
		info->SetActive(data.logList.empty());
		panel->ToStart();
	}

private:
	Ref<ScrollView> panel;
	Ref<Node> grid;
	Ref<Node> info;
	BIND(GuildExpLog, panel, grid, info)

	CellList<GuildExpLogItem> items{"GuildExpLogItem"};
};

// -- as they look

static GuildExperienceLogDataClass MakeLog() {
	GuildExperienceLogDataClass data;
	// One entry for each member. Multiplying the index by 5 and taking the rest by 6 spreads the
	// kinds: index 1 gives 5, 2 gives 4 and 6 gives 0. A higher index also lies further back in
	// time.
	for (const GuildUserInfo& member : Mine<UserGuildData>().guildInfo.guildMemerList)
		data.logList.push_back({member.userServer, member.userNo, member.userNickName,
		                        eGuildExperienceLogType(member.index * 5 % 6),
		                        Util::GetAddTime(-1'700 * int64_t(member.index)), 24});
	return data;
}

void GuildLogInfo::ShowSample(Tab tab) {
	// Set before ShowTab, so that switching sends no question; the calls of Take below fill the
	// pages.
	loaded = {true, true, true};
	ShowTab(tab);
	Take(GuildCurrentBattleInfoClass{
	    128, 46, {eRankGrade::Gold1, eRankGrade::Silver1, eRankGrade::Gold2}, {36'000, 1'482, 2'140}, {12, 48, 7}});
	GuildAttendanceInfoClass present;
	// Every fourth member is absent: those with index 3, 7, 11 and so on.
	for (const GuildUserInfo& member : Mine<UserGuildData>().guildInfo.guildMemerList)
		present.attendance.push_back({member.userServer, member.userNo, member.index % 4 != 3});
	Take(present);
	Take(MakeLog());
}

static void ShowSample(int tab) {
	OpenWindow(nullptr, eMessageBoxType::GuildLogInfo,
	           [tab](Window& window) { static_cast<GuildLogInfo&>(window).ShowSample(GuildLogInfo::Tab(tab)); });
}

static const auto guildLogInfo = WindowOf<GuildLogInfo>(eMessageBoxType::GuildLogInfo).Sample([] { ShowSample(0); });
static const bool attendance = Motifs::Add("GuildLogInfoAttendance", &ShowSample, GuildLogInfo::Attendance);
static const bool experience = Motifs::Add("GuildLogInfoExperience", &ShowSample, GuildLogInfo::Log);
static const auto guildExpLog = WindowOf<GuildExpLog>(eMessageBoxType::GuildExpLog).Sample([] {
	OpenWindow(nullptr, eMessageBoxType::GuildExpLog,
	           [](Window& window) { static_cast<GuildExpLog&>(window).Take(MakeLog()); });
});

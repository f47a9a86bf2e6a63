/*
 * Fills two guild windows, the log of battles and the list of tickets that members have left. The
 * first is a BattleLogPage whose row type supplies the layout, the request and the drawing of an
 * entry. The second sends its own request: Show asks about the current members, and ShowList
 * matches the reply against the guild's member list. The samples at the end skip the requests and
 * hand made-up entries straight to ShowList.
 */
#include "modes/screens/battle_log_page.h"

#include "data/my_player.h"
#include "data/place_names.h"
#include "foundation/names.h"
#include "guild/guild_battle_records.h"
#include "guild/user_guild_data.h"
#include "ui/doors/guild.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/window_entry.h"

// -- the battles

// A battle that a member began, or one of others against the guild.
class GuildBattleLogItem : public BattleLogRow {
public:
	using Log = GuildBattleLogInfoClass;
	// These and Ask are static, so they can be used through the row type before any row exists.
	static constexpr const char *layout = "GuildBattleLogItem", *emptyText = "길드전 전투 로그가 없습니다.";
	static RequestGuildBattleLogClass Ask(eBattleLogType type) {
		return {Mine<UserGuildData>().guildInfo.guildNo, int32_t(type)};
	}

	void Init(const Log& shown, eBattleLogType type) {
		// Kept as a copy, because the click handlers need the guild and the attacker long after
		// this call.
		log = shown;
		mark->SetName(Util::GetGuildIcon(log.guildMark));
		guildName->SetText(log.guildName);
		attacker->SetText(Format("{0}: {1}", Locale::Text("공격자"), log.attacker.nickname));
		// Only a result of 1 counts as true here; any other value is passed on as false.
		ShowResult(log.result == 1, type, Util::GetGuildBattleName(log.battleType), log.date);
	}
	void OnClick_GuildInfo() { Open::GuildDetailInfo(nullptr, log.guildNo); }
	void OnClick_Attacker() {
		Open::ShowUserInfo(nullptr, log.attacker.userNo, log.attacker.userServer, eUserInfoType::Normal);
	}

private:
	Ref<Sprite> mark;
	Ref<Label> guildName;
	Ref<Label> attacker;
	BIND(GuildBattleLogItem, mark, guildName, attacker)
	HANDLERS(GuildBattleLogItem, OnClick_GuildInfo, OnClick_Attacker)

	Log log;
};

class GuildBattleLog : public BattleLogPage<GuildBattleLogItem> {
	// The four names are not declared here, they come from the base page.
	BIND(GuildBattleLog, tabControl, scrollView, grid, info)
};

// -- who still has tickets

// A member, and how many tickets he has left.
class GuildBattleActivityLogItem : public Component {
public:
	void Init(const GuildUserInfo& shown, int32_t tickets) {
		// Stored before GetRole below, which looks the member up by this pair, and kept for the
		// clicks.
		server = shown.userServer;
		number = shown.userNo;
		icon->SetName(Util::GetPortrait(shown.portraitIndex));
		nickname->SetText(shown.userNickName);
		ticket->SetText(std::to_string(tickets));
		info->SetText(Mine<UserGuildData>().guildInfo.GetRole({server, number}));
	}
	void OnClick_Item() { Open::ShowUserInfo(nullptr, number, server, eUserInfoType::Normal); }
	void OnClick_Formation() { Open::GuildMemberBattleFormation(nullptr, number); }

private:
	Ref<Sprite> icon;
	Ref<Label> nickname;
	Ref<Label> info;
	Ref<Label> ticket;
	BIND(GuildBattleActivityLogItem, icon, nickname, info, ticket)
	HANDLERS(GuildBattleActivityLogItem, OnClick_Item, OnClick_Formation)

	int32_t server = 0;
	int32_t number = 0;
};

class GuildBattleActivityLog : public Window {
public:
	void Show() {
		// Cleared before asking, so rows from an earlier showing don't stand there while the reply
		// is awaited. If the reply is null, the list stays empty.
		rows.Clear();
		RequestGuildBattleActivityLogClass request{Mine<UserGuildData>().guildInfo.guildNo, {}};
		// A member is named by server and number together, the same pair by which ShowList finds
		// him again.
		for (const GuildUserInfo& member : Mine<UserGuildData>().guildInfo.guildMemerList)
			request.guildMember.push_back({member.userServer, member.userNo});
		Requests::Send(this, request, [this](const GuildBattleActivityLogDataClass* reply) {
			if (reply)
				ShowList(reply->logList);
		});
	}

	// Who has left the guild meanwhile is not shown.
	void ShowList(const SafeList<GuildBattleActivityLogInfoClass>& list) {
		// Holds pointers into the guild's data instead of copies. Init copies what a row needs, so
		// the rows themselves keep no pointer to a member.
		std::vector<std::pair<const GuildUserInfo*, int32_t>> members;
		for (const GuildBattleActivityLogInfoClass& log : list)
			if (const GuildUserInfo* const member =
			        Mine<UserGuildData>().guildInfo.GetMemberInfo(log.userServer, log.userNo))
				members.emplace_back(member, log.ticket);
		rows.Show(grid.Get(), members,
		          [](GuildBattleActivityLogItem& row, const auto& member) { row.Init(*member.first, member.second); });
		scrollView->ToStart();
	}

private:
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(GuildBattleActivityLog, scrollView, grid)

	CellList<GuildBattleActivityLogItem> rows{"GuildBattleActivityLogItem"};
};

// -- the pictures know no server

template<class W>
static W& Opened(eMessageBoxType type) {
	// Relies on Show making the new window the current one at once. W has to be the class
	// registered for this type, since the result is dereferenced unchecked.
	MessageBoxManager::Instance().Show(nullptr, type);
	return *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<W>();
}

static void ShowBattles() {
	SafeList<GuildBattleLogInfoClass> list;
	// The remainders mix the rows: every third has the other guild name, and wins and losses
	// alternate unevenly. The day is 1 + i % 9, so it stays a single digit behind the fixed 0; row
	// 9 starts again at 1.
	for (int32_t i = 0; i < 12; i++)
		list.push_back({eGuildBattleType::RepresentativeHero,
		                i,
		                i % 3 == 0 ? "SilverFlame" : "Wolves",
		                1 + i * 4,
		                i % 3 == 1 ? 0 : 1,
		                "2024-05-0" + std::to_string(1 + i % 9) + " 18:30:00",
		                {1, i, "Wanderer" + std::to_string(i)}});
	Opened<GuildBattleLog>(eMessageBoxType::GuildBattleLog).ShowList(list, eBattleLogType::Attack);
}

static void ShowTickets() {
	SafeList<GuildBattleActivityLogInfoClass> list;
	// The entries use the guild's real members, as ShowList drops anyone it can't find. The size
	// is read before the entry is added, so the tickets run 0, 1, 2, 3 and then 0 again.
	for (const GuildUserInfo& member : Mine<UserGuildData>().guildInfo.guildMemerList)
		list.push_back({member.userServer, member.userNo, int32_t(list.size()) % 4});
	Opened<GuildBattleActivityLog>(eMessageBoxType::GuildBattleActivityLog).ShowList(list);
}

// Both constants register their window during static initialization, each with its sample.
static const auto battles = WindowOf<GuildBattleLog>(eMessageBoxType::GuildBattleLog).Sample(&ShowBattles);
static const auto tickets =
    WindowOf<GuildBattleActivityLog>(eMessageBoxType::GuildBattleActivityLog).Sample(&ShowTickets);

/*
 * Lets the master pick the guild's elite squad and lets members look at it. The first window lists
 * the others with toggles, sends the chosen numbers with the master's in front, and stores them
 * locally once the server has answered. The second filters the member list by that stored squad,
 * so it shows nobody until one is set.
 */
#include "data/my_player.h"
#include "engine/panel.h"
#include "engine/window.h"
#include "foundation/locale.h"
#include "guild/guild_requests.h"
#include "guild/screens/guild_choice.h"
#include "guild/user_guild_data.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"
#include "ui/toast.h"

#include <algorithm>

// The three who fight beside the master for one season. Nothing opens these windows yet.

struct RequestSetGuildBattleEliteSquad {
	static constexpr auto api = eServerAPIType::RequestSetGuildBattleEliteSquad;
	using Reply = ReplyUnread;

	int32_t guildNo = 0;
	std::vector<int32_t> squad;
	FIELDS(RequestSetGuildBattleEliteSquad, guildNo, squad)
};

// The master chooses them.
class GuildEliteBattleSelectMember : public Window {
public:
	void Show() {
		SafeList<GuildUserInfo> members = Mine<UserGuildData>().guildInfo.guildMemerList;
		// The master is not offered, because OnClick_Setting puts him into the squad by itself;
		// chosen here, he would be in it twice.
		std::erase_if(members, [](const GuildUserInfo& member) {
			return Mine<UserGuildData>().guildInfo.IsMaster({member.userServer, member.userNo});
		});
		// Highest stage first; members with equal stages keep the order of the guild's list.
		std::ranges::stable_sort(members, std::greater(), &GuildUserInfo::realMaxClearStage);
		memberList.Show(grid.Get(), members, [](GuildChoiceItem& item, const GuildUserInfo& member) {
			item.Forget();
			item.Init(member, false);
			item.ShowStage();
		});
		panel->ToStart();
	}

	void OnClick_Setting() {
		// Counts the master too. Three chosen members make 4 and pass; two make 3, and the toast
		// asks for three.
		constexpr size_t places = 4;
		std::vector<int32_t> squad{Mine<UserGuildData>().guildInfo.guildMasterNo};
		for (size_t i = 0; i < memberList.size(); i++)
			if (memberList[i].IsOn())
				squad.push_back(memberList[i].GetKey().no);
		if (squad.size() != places)
			return Toast::Instance().Show(eToastType::CenterMessage,
			                              Locale::Text("길드 정예전 멤버 3명을 선택해주세요."));
		// The squad is copied into the handler, as the local list is gone by the time a reply
		// comes.
		const auto take = [this, squad](const ReplyUnread* reply) {
			LoadingIndicatorManager::Instance().SetShow(false);
			if (!reply)
				return Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("에러가 발생했습니다."));
			Mine<UserGuildData>().SetEliteSquad(squad);
			OnClick_Confirm();
		};
		LoadingIndicatorManager::Instance().SetShow(true);
		// When the sending fails, the handler is called by hand, so that the indicator goes away
		// and the error is told.
		if (!Requests::Send<RequestSetGuildBattleEliteSquad>(this, {Mine<UserGuildData>().guildInfo.guildNo, squad},
		                                                     take))
			take(nullptr);
	}

private:
	Ref<ScrollView> panel;
	Ref<Node> grid;
	BIND(GuildEliteBattleSelectMember, panel, grid)
	HANDLERS(GuildEliteBattleSelectMember, OnClick_Setting)

	GuildChoices memberList{"GuildChoiceItem"};
};

// Everybody can see who they are.
class GuildEliteBattleSquad : public Window {
public:
	void Show() {
		SafeList<GuildUserInfo> squad = Mine<UserGuildData>().guildInfo.guildMemerList;
		// Walks through the members, not the squad: the order is that of the guild's list, and a
		// squad number without a member shows nothing.
		std::erase_if(squad, [](const GuildUserInfo& member) {
			return std::ranges::find(Mine<UserGuildData>().guildInfo.eliteSquad, member.userNo) ==
			       Mine<UserGuildData>().guildInfo.eliteSquad.end();
		});
		info2->SetActive(Mine<UserGuildData>().guildInfo.eliteSquad.empty());
		items.Show(grid.Get(), squad,
		           [](GuildPersonItem& item, const GuildUserInfo& member) { item.InitWithStage(member); });
	}

private:
	Ref<Node> info2;
	Ref<Node> grid;
	BIND(GuildEliteBattleSquad, info2, grid)

	CellList<GuildPersonItem> items{"GuildPersonItem"};
};

static const auto choice = WindowOf<GuildEliteBattleSelectMember>(eMessageBoxType::GuildEliteBattleSelectMember);
static const auto squad = WindowOf<GuildEliteBattleSquad>(eMessageBoxType::GuildEliteBattleSquad);

/*
 * Runs the guild's settings, its member list and the list of applicants in three tabs. Rows send
 * signals with a player's key, and GuildManage turns them into calls on the guild membership,
 * whose outcome goes to BeginGuildPress. Leaving, removing and handing over pass through Ask
 * first, which holds the act until the player confirms. When the guild data changes, Refresh
 * redraws an open member list or closes the window if the guild is gone. Applicants are asked from
 * the server and kept here, so one can be taken out without asking again.
 */
#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "engine/fonts.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/panel.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "guild/guild_requests.h"
#include "guild/screens/guild_marks.h"
#include "guild/screens/guild_person.h"
#include "guild/screens/guild_press.h"
#include "guild/user_guild_data.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/tabs.h"

// The guild's affairs: its settings, its members, and who wants to become one.

// A member. The player's own row is gold.
class GuildMemberItem : public GuildPerson {
public:
	void Init(const GuildUserInfo& member) {
		// Comes first, as the lines below already work with the row's key.
		GuildPerson::Init(member);
		const bool isMe = Util::IsMe(GetKey());
		const std::string role = Mine<UserGuildData>().guildInfo.GetRole(GetKey());
		ground->SetName(isMe ? "rank_own" : "rank_other");
		state->SetText(isMe ? role : Format("{0}  |  {1}\n{2}", role, GetLastTime(), GetStage()));
		// The master can hand the role to any other member, but not to themselves.
		buttonSetGuildMasterFrame->SetInteractable(Mine<UserGuildData>().IsImMaster() && !isMe);
		// One button serves two purposes: in the player's own row it leaves the guild, in the
		// others the master removes that member. AskToLeave tells the cases apart by the key.
		buttonFrame->SetInteractable(Mine<UserGuildData>().IsImMaster() || isMe);
		buttonFrame->style = isMe ? "danger" : "plain";
		buttonLabel->SetText(Locale::Text(isMe ? "탈퇴" : "추방"));
	}

	void OnClick_Button() { leaving(GetKey()); }
	void OnClick_SetGuildMasterButton() { raised(GetKey()); }

	Signal<const PlayerKey&> leaving;
	Signal<const PlayerKey&> raised;
	// A row filled again while still connected would report one press several times.
	void Forget() { leaving.DisconnectAll(), raised.DisconnectAll(); }

private:
	Ref<Sprite> ground;
	Ref<Label> state;
	Ref<Button> buttonSetGuildMasterFrame;
	Ref<Button> buttonFrame;
	Ref<Label> buttonLabel;
	BIND(GuildMemberItem, ground, state, buttonSetGuildMasterFrame, buttonFrame, buttonLabel)
	HANDLERS(GuildMemberItem, OnClick_Button, OnClick_SetGuildMasterButton)
};

// Somebody who wants to join.
class GuildMemberJoinItem : public GuildPerson {
public:
	void Init(const GuildUserInfo& applicant) {
		GuildPerson::Init(applicant);
		stage->SetText(GetStage());
		lastTime->SetText(GetLastTime());
		// Applicants are shown to other members too, but only the master can decide.
		for (const Ref<Button>& button : {buttonAccept, buttonDenial})
			button->SetInteractable(Mine<UserGuildData>().IsImMaster());
	}

	void OnClick_Accept() { decided(GetKey(), true); }
	void OnClick_Denial() { decided(GetKey(), false); }

	Signal<const PlayerKey&, bool> decided;
	void Forget() { decided.DisconnectAll(); }

private:
	Ref<Label> stage;
	Ref<Label> lastTime;
	Ref<Button> buttonAccept;
	Ref<Button> buttonDenial;
	BIND(GuildMemberJoinItem, stage, lastTime, buttonAccept, buttonDenial)
	HANDLERS(GuildMemberJoinItem, OnClick_Accept, OnClick_Denial)
};

class GuildManage : public Window, public iTabControl, public iMessageBox {
public:
	// The order is shared with the bound pages in menu and with the names in Made.
	enum Tab { Settings, Members, Applicants };

	void Made() override {
		tabControl->Init(this, 0);
		guildWelcomeInput->fits = &GuildMembership::HasRoomFor;
		const char* const names[] = {"길드 관리", "길드원 관리", "가입 관리"};
		for (int tab = 0; tab < 3; tab++)
			tabControl->SetLabel(tab, Locale::Text(names[tab]));
		if (UserData* const player = DataManager::Instance().userData.get())
			player->Get<UserGuildData>().changed.Connect(this, [this] {
				// A window that isn't active needs no update, since Show reads the settings
				// afresh.
				if (Active())
					Refresh();
			});
	}
	void Show() { ShowTab(Settings); }
	// Fills the page on each visit: coming back to the settings replaces text that wasn't sent
	// with the guild's own, and the applicants are asked for again.
	void ShowTab(Tab tab) {
		tabControl->SetActiveTab(tab);
		for (size_t i = 0; i < menu.size(); i++)
			menu[i]->SetActive(i == size_t(tab));
		if (tab == Settings)
			ShowSettings();
		else if (tab == Members)
			ShowMembers();
		else
			AskForRequests();
	}
	void ShowSampleOfRequests() {
		ShowTab(Applicants);
		GuildRequestJoinListClass sample;
		// Members with an index from 6 to 11 play the applicants.
		for (const GuildUserInfo& member : Mine<UserGuildData>().guildInfo.guildMemerList)
			if (member.index > 5 && member.index < 12)
				sample.userList.push_back(member);
		TakeRequests(&sample);
	}
	void OnChangedTab(int, int tabIndex) override { ShowTab(Tab(tabIndex)); }

	void OnClick_Change() {
		RequestChangeGuildClass wanted;
		wanted.guildWelcome = guildWelcomeInput->Text();
		wanted.guildMessage = guildMessageInput->Text();
		wanted.guildMark = marks->GetSelected();
		// The two toggles stand for one choice, so reading the manual one is enough.
		wanted.joinManual = toggleManual->IsOn();
		Util::BeginGuildPress(Mine<GuildMembership>().Change(wanted, Util::WaitForGuild(*this, {})));
	}

	// The player has thought about it.
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) override {
		// The stored act is taken out whatever the answer is. It can run once at most, and one
		// that was refused can't be set off by a later confirmation.
		if (const auto act = std::exchange(asked, nullptr);
		    act && type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
			Util::BeginGuildPress(act());
	}

private:
	// Meanwhile the player may have written something: the settings stay as they are.
	void Refresh() {
		// Checked first, because a player who has left or was removed has no members to be shown.
		if (!Mine<UserGuildData>().IsJoinedGuild())
			MessageBoxManager::Instance().Close(eMessageBoxType::GuildManage);
		else if (tabControl->GetActivedIndex() == Members)
			ShowMembers();
		// Done for whichever tab is open, since the role of master may have changed hands.
		guildChangeFrame->SetInteractable(Mine<UserGuildData>().IsImMaster());
	}

	void ShowSettings() {
		const UserGuildInfo& guild = Mine<UserGuildData>().guildInfo;
		guildWelcomeInput->SetText(guild.guildWelcome);
		guildMessageInput->SetText(guild.guildMessage);
		toggleAuto->Set(!guild.guildManualJoin);
		toggleManual->Set(guild.guildManualJoin);
		marks->Show(guild.guildMark);
		guildChangeFrame->SetInteractable(Mine<UserGuildData>().IsImMaster());
	}

	void ShowMembers() {
		members.Show(memberGrid.Get(), Mine<UserGuildData>().guildInfo.guildMemerList,
		             [this](GuildMemberItem& item, const GuildUserInfo& member) {
			             item.Forget();
			             item.Init(member);
			             item.leaving.Connect(this, &GuildManage::AskToLeave);
			             item.raised.Connect(this, &GuildManage::AskToHandOver);
		             });
	}

	void AskToLeave(const PlayerKey& member) {
		// The lambda below keeps this reference until the player answers, so the object must live
		// as long as the question is open.
		GuildMembership& membership = Mine<GuildMembership>();
		if (Util::IsMe(member)) {
			Ask(Format("{0}\r\n\r\n{1}",
			           Format(Locale::Text("길드를 탈퇴하면 {0}시간 동안 길드 개설 및 가입이 불가능합니다."),
			                  CommonDefinition::GUILD_REJOIN_DELAY_HOUR),
			           Locale::Text("그래도 길드를 탈퇴할까요?")),
			    [this, &membership] { return membership.Leave(Util::WaitForGuild(*this, {})); });
		} else {
			// The key is captured by value, as the signal's reference needn't last until the
			// player answers. The same holds in AskToHandOver.
			Ask(About(member, "해당 길드원을 추방할까요?"),
			    [this, &membership, member] { return membership.Remove(member, Util::WaitForGuild(*this, {})); });
		}
	}

	void AskToHandOver(const PlayerKey& member) {
		Ask(About(member, "해당 길드원에게 길드 마스터 권한을 위임할까요?"),
		    [this, member] { return Mine<GuildMembership>().HandOver(member, Util::WaitForGuild(*this, {})); });
	}

	// A finger easily takes the wrong one of twenty.
	static std::string About(const PlayerKey& member, const char* question) {
		// The member may no longer be in the list; the question then appears without a name.
		const GuildUserInfo* const info = Mine<UserGuildData>().guildInfo.GetMemberInfo(member.server, member.no);
		// Escaping makes brackets in a nickname appear as they are, and not act as markup such as
		// [b].
		return Format("{0}\r\n\r\n{1}", Markup::Escape(info ? info->userNickName : ""), Locale::Text(question));
	}

	void Ask(std::string question, std::function<Outcome()> act) {
		// Stored before the question opens, so OnResult finds it however soon the answer comes. A
		// new question replaces an act still waiting.
		asked = std::move(act);
		Open::SimpleConfirm(this, std::move(question));
		Game::Current().input.Opens(1); // nothing brings it back
	}

	// -- who wants to join

	void AskForRequests() {
		// Earlier rows go at once, and the note stays hidden, as it isn't known yet whether
		// anybody has applied.
		requests.Clear();
		infoNoRequestJoinList->SetActive(false);
		const bool sent =
		    Requests::Send(this, RequestGuildRequestJoinListClass{Mine<UserGuildData>().guildInfo.guildNo},
		                   &GuildManage::TakeRequests);
		waiting->SetActive(sent);
		// Without a request there will be no reply, so the empty list is shown right away and the
		// waiting sign taken down.
		if (!sent)
			TakeRequests(nullptr);
	}

	void TakeRequests(const GuildRequestJoinListClass* reply) {
		waiting->SetActive(false);
		// The window keeps its own list, which Decide shortens and shows again. Null gives an
		// empty one.
		applicants = reply ? reply->userList : SafeList<GuildUserInfo>();
		ShowRequests();
	}

	void ShowRequests() {
		infoNoRequestJoinList->SetActive(applicants.empty());
		requests.Show(requestGrid.Get(), applicants, [this](GuildMemberJoinItem& item, const GuildUserInfo& applicant) {
			item.Forget();
			item.Init(applicant);
			item.decided.Connect(this, &GuildManage::Decide);
		});
	}

	void Decide(const PlayerKey& applicant, bool accept) {
		// The applicant's key is copied, because the row that sent it is filled anew by
		// ShowRequests and this runs after the signal.
		const auto forget = [this, applicant] {
			// Looks for the key and not for a position, as the list may have been replaced
			// meanwhile. If the applicant is no longer in it, nothing is erased.
			std::erase_if(applicants, [&](const GuildUserInfo& info) {
				return PlayerKey{info.userServer, info.userNo} == applicant;
			});
			ShowRequests();
			Game::Current().input.Opens();
		};
		Util::BeginGuildPress(Mine<GuildMembership>().Decide(applicant, accept, Util::WaitForGuild(*this, forget)));
	}

	Ref<TabControl> tabControl;
	std::vector<Ref<Node>> menu; // by tab
	Ref<TextField> guildWelcomeInput;
	Ref<TextField> guildMessageInput;
	Ref<Toggle> toggleAuto;
	Ref<Toggle> toggleManual;
	Ref<GuildMarks> marks;
	Ref<Button> guildChangeFrame;
	Ref<Node> memberGrid;
	Ref<Node> requestGrid;
	Ref<Node> waiting;
	Ref<Node> infoNoRequestJoinList;
	BIND(GuildManage, tabControl, menu, guildWelcomeInput, guildMessageInput, toggleAuto, toggleManual, marks,
	     guildChangeFrame, memberGrid, requestGrid, waiting, infoNoRequestJoinList)
	HANDLERS(GuildManage, OnClick_Change)

	CellList<GuildMemberItem> members{"GuildMemberItem"};
	CellList<GuildMemberJoinItem> requests{"GuildMemberJoinItem"};
	SafeList<GuildUserInfo> applicants;
	std::function<Outcome()> asked; // waits for the player's yes
};

static const auto window = WindowOf<GuildManage>(eMessageBoxType::GuildManage);

static GuildManage& OpenSample() {
	// Showing makes the window the current one, which the next line depends on.
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildManage);
	return *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<GuildManage>();
}
static const bool members = Motifs::Add("GuildManageMembers", [](int) { OpenSample().ShowTab(GuildManage::Members); });
static const bool requests = Motifs::Add("GuildManageRequests", [](int) { OpenSample().ShowSampleOfRequests(); });

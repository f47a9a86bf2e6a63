/*
 * Lets a player look for a guild, join one or found one. GuildList sends a question, and Take
 * builds the cells from the reply and connects their signals to the window, which opens the
 * details or asks to join. The windows for searching and founding report back through OnResult,
 * which asks for a new list or confirms the list itself. A change of the guild data updates the
 * buttons without a new list, since each cell remembers whether its guild has room.
 */
#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "engine/panel.h"
#include "engine/tween.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "guild/guild_requests.h"
#include "guild/screens/guild_marks.h"
#include "guild/screens/guild_press.h"
#include "guild/user_guild_data.h"
#include "ui/doors/guild.h"
#include "ui/message_box_manager.h"
#include "ui/one_by_one.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

#include <algorithm>

// How a player finds a guild, or founds one.

// A guild: its mark, its master, what it says of itself, and whether there is room.
class GuildListItem : public Component {
public:
	void Init(const GuildListInfoClass& guild) {
		number = guild.no;
		// Kept because UpdateButton runs again later without the guild's record at hand. The
		// comparison is strict: with a maximum of 20, a guild of 19 has room and one of 20 has
		// none. It must be set before UpdateButton is called below.
		hasRoom = guild.guildMemberCount < CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT;
		icon->SetName(Util::GetGuildIcon(guild.guildMark));
		title->SetText(Format("{0} Lv.{1}", guild.guildName, Util::GetGuildLevel(guild.guildExp)));
		master->SetText(Format("{0}: {1}", Locale::Text("마스터"), guild.guildMasterNickName));
		welcome->SetText(guild.welcomeText);
		memberCount->SetText(Format("{0}/{1}", guild.guildMemberCount, CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT));
		buttonLabel->SetText(Locale::Text(guild.guildManualJoin ? "가입 신청" : "즉시 가입"));
		button->style = guild.guildManualJoin ? "secondary" : "primary";
		UpdateButton();
	}
	void UpdateButton() { button->SetInteractable(hasRoom && !Mine<UserGuildData>().IsJoinedGuild()); }

	void OnClick_Guild() { opened(number); }
	void OnClick_Join() { joined(number); }

	Signal<int32_t> opened;
	Signal<int32_t> joined;
	// Called before a cell is connected again, since a listener left over would make one press act
	// twice.
	void Forget() { opened.DisconnectAll(), joined.DisconnectAll(); }

private:
	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<Label> master;
	Ref<Label> welcome;
	Ref<Label> memberCount;
	Ref<Button> button;
	Ref<Label> buttonLabel;
	BIND(GuildListItem, icon, title, master, welcome, memberCount, button, buttonLabel)
	HANDLERS(GuildListItem, OnClick_Guild, OnClick_Join)

	int32_t number = 0;
	bool hasRoom = false;
};

// A guild is looked for by its name.
class SearchGuild : public Window {
public:
	void Show() { searchInput->SetText({}); }
	void OnClick_Ok() {
		text = searchInput->Text();
		const Outcome checked = GuildMembership::CheckSearchedName(text);
		// Written back after the check, so the field shows the same text that GetSearchText
		// returns.
		searchInput->SetText(text);
		// Only a name that passes confirms the window. GuildList then fetches the text in
		// OnResult.
		if (Util::TellOutcome(checked, eToastType::CenterMessage))
			OnClick_Confirm();
	}
	const std::string& GetSearchText() const { return text; }

private:
	Ref<TextField> searchInput;
	BIND(SearchGuild, searchInput)
	HANDLERS(SearchGuild, OnClick_Ok)

	std::string text;
};

// All guilds that one can join.
class GuildList : public Window, public iMessageBox {
public:
	// Connecting here and not in Show keeps repeated showing from adding listeners. The player's
	// data may be null, and then there is nothing to listen to.
	void Made() override {
		if (UserData* const player = DataManager::Instance().userData.get())
			player->Get<UserGuildData>().changed.Connect(this, &GuildList::UpdateButtons);
	}

	// A master may have taken the player in meanwhile.
	void Show() {
		// A rest left from an earlier opening is dropped, as the list is asked for below in any
		// case.
		restTime = 0;
		if (!Mine<UserGuildData>().IsJoinedGuild())
			Mine<UserGuildData>().RequestGuildInfo(true);
		UpdateButtons();
		GetGuildList({});
	}
	void ShowSample();
	void Step() override {
		// The time stops at exactly 0, which is what the comparison below relies on.
		restTime = std::max(restTime - FrameTime(), 0.0f);
		reloadButton->SetInteractable(restTime == 0);
	}
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override {
		if (result != eMessageBoxResult::Confirm)
			return;
		// A confirmed search asks with the typed name. A founded guild confirms this window in
		// turn, as there is nothing left to look for. Any other confirmed window leads to a new
		// list without a search.
		if (type == eMessageBoxType::SearchGuild)
			GetGuildList(window->Get<SearchGuild>()->GetSearchText());
		else if (type == eMessageBoxType::CreateGuild)
			OnClick_Confirm();
		else
			GetGuildList({});
	}

	void OnClick_Search() { MessageBoxManager::Instance().Show(this, eMessageBoxType::SearchGuild); }
	void OnClick_Create() {
		// The order matters: a player without a nickname is stopped first, and MayJoin isn't asked
		// at all.
		if (Util::HasNickname() && Util::TellOutcome(Mine<GuildMembership>().MayJoin(), eToastType::CenterMessage))
			MessageBoxManager::Instance().Show(this, eMessageBoxType::CreateGuild);
	}
	void OnClick_Reload() {
		constexpr float rest = 3; // seconds
		// Step counts this down by the frame time and enables the button again at 0.
		restTime = rest;
		GetGuildList({});
	}

private:
	// Only the answer to the last question counts.
	void GetGuildList(std::string search) {
		// Old rows and the note stay hidden until Take, so what is on screen doesn't belong to an
		// earlier question.
		grid->SetActive(false);
		info->SetActive(false);
		// The lambda keeps the number its question was given. After two quick questions the first
		// holds 1 and the second 2 while the member stands at 2, so a late answer to the first is
		// dropped.
		const auto take = [this, question = ++questions](const GuildListDataClass* reply) {
			if (question == questions)
				Take(reply);
		};
		const bool asked =
		    Requests::Send<RequestGuildListClass>(this, {std::move(search), Locale::GetCurrentSupportLanguage()}, take);
		waiting->SetActive(asked);
		// If nothing was sent, Take gets null here, which removes the waiting sign and ends with
		// an empty list.
		if (!asked)
			Take(nullptr);
	}

	void Take(const GuildListDataClass* reply) {
		waiting->SetActive(false);
		// A failed question counts as an empty list, so it shows the same note as a search that
		// finds nothing.
		const SafeList<GuildListInfoClass> guilds = reply ? reply->guildList : SafeList<GuildListInfoClass>();
		grid->SetActive(true);
		info->SetActive(guilds.empty());
		std::vector<Ref<Node>> rows;
		guildList.Show(grid.Get(), guilds, [&](GuildListItem& item, const GuildListInfoClass& guild) {
			item.Forget();
			item.Init(guild);
			item.opened.Connect(this, [this](int32_t number) { Open::GuildDetailInfo(this, number); });
			item.joined.Connect(this, &GuildList::JoinGuild);
			rows.emplace_back(item.GetNode());
		});
		// The place scrolled to belonged to the previous list.
		panel->ToStart();
		OneByOne::Play(*grid, rows, 0.04f);
	}

	void JoinGuild(int32_t number) {
		if (!Util::HasNickname())
			return;
		// Who was taken in at once has nothing left to look for.
		const auto leave = [this] {
			// The window may have been closed before this runs, hence the check of Active. A
			// player who has only applied isn't in a guild yet, so the list stays open for them.
			if (Mine<UserGuildData>().IsJoinedGuild() && Active())
				MessageBoxManager::Instance().Close(eMessageBoxType::GuildList);
		};
		Util::BeginGuildPress(Mine<GuildMembership>().Join(number, Util::WaitForGuild(*this, leave)));
	}

	void UpdateButtons() {
		crateButtonContainer->SetActive(!Mine<UserGuildData>().IsJoinedGuild());
		// Each cell combines its stored room with the player's present state, so nothing has to be
		// asked from the server.
		for (size_t i = 0; i < guildList.size(); i++)
			guildList[i].UpdateButton();
	}

	Ref<Node> crateButtonContainer;
	Ref<Button> reloadButton;
	Ref<ScrollView> panel;
	Ref<Node> grid;
	Ref<Node> info;
	Ref<Node> waiting;
	BIND(GuildList, crateButtonContainer, reloadButton, panel, grid, info, waiting)
	HANDLERS(GuildList, OnClick_Search, OnClick_Create, OnClick_Reload)

	CellList<GuildListItem> guildList{"GuildListItem"};
	int questions = 0;
	float restTime = 0; // until the list can be asked for again
};

// Founding a guild. The chosen mark stands over its land, as everybody will see it.
class CreateGuild : public Window, public iMessageBox {
public:
	void Made() override {
		marks->chosen.Connect(this, &CreateGuild::ShowMark);
		// The settings of an existing guild use the same rule for their welcome text, so both
		// windows agree on what fits.
		guildWelcomeInput->fits = &GuildMembership::HasRoomFor;
	}
	void Show() {
		guildNameInput->SetText({});
		guildWelcomeInput->SetText({});
		toggleAuto->Set(true);
		toggleManual->Set(false);
		// Stays hidden until ShowMark turns it on for a chosen mark.
		selectedMark->SetActive(false);
		marks->Show(0);
	}
	void ShowSample() {
		guildNameInput->SetText("Ironwood");
		guildWelcomeInput->SetText("Daily raids, friendly chat.");
		marks->Show(9);
		ShowMark(9);
	}

	void OnClick_Create() {
		RequestCreateGuildClass wanted;
		wanted.guildName = guildNameInput->Text();
		wanted.guildWelcome = guildWelcomeInput->Text();
		wanted.guildMark = marks->GetSelected();
		wanted.joinManual = toggleManual->IsOn();
		const Outcome begun =
		    Mine<GuildMembership>().Found(wanted, Util::WaitForGuild(*this, [this] { OnClick_Confirm(); }));
		// The name comes back from the request after Found, so the field shows what the request
		// now holds.
		guildNameInput->SetText(wanted.guildName);
		Util::BeginGuildPress(begun, this);
	}

private:
	// It flies up into the light.
	void ShowMark(int32_t mark) {
		selectedMark->SetActive(true);
		selectedMark->SetName(Util::GetGuildIcon(mark));
		// Runs again for each chosen mark, growing it from 0.4 to full size in a quarter of a
		// second.
		Tween::Run(*selectedMark->GetNode(), Tween::What::Scale, {0.4f, 0.4f, 1}, {1, 1, 1}, 0.25f, Curve::Pop());
	}

	Ref<Sprite> selectedMark;
	Ref<TextField> guildNameInput;
	Ref<TextField> guildWelcomeInput;
	Ref<Toggle> toggleAuto;
	Ref<Toggle> toggleManual;
	Ref<GuildMarks> marks;
	BIND(CreateGuild, selectedMark, guildNameInput, guildWelcomeInput, toggleAuto, toggleManual, marks)
	HANDLERS(CreateGuild, OnClick_Create)
};

// -- as they look

static void ShowSampleOfList() {
	// The window has to be shown first, since the next step takes whichever one is current.
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildList);
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<GuildList>()->ShowSample();
}

static const auto guildList = WindowOf<GuildList>(eMessageBoxType::GuildList).Sample(&ShowSampleOfList);
static const auto searchGuild = WindowOf<SearchGuild>(eMessageBoxType::SearchGuild);
static const auto createGuild = WindowOf<CreateGuild>(eMessageBoxType::CreateGuild).Sample([] {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::CreateGuild);
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<CreateGuild>()->ShowSample();
});

void GuildList::ShowSample() {
	// As who has no guild yet sees it. The next pictures need the guild again.
	const int32_t own = std::exchange(Mine<UserGuildData>().guildInfo.guildNo, 0);
	GuildListDataClass sample;
	const auto add = [&](const char* name, int32_t mark, const char* master, const char* welcome, int32_t members,
	                     bool manual) {
		// The size is read before the entry is added, so numbers start at 1. The value worked out
		// from it falls from 87'000 for the first guild to 9'000 for the seventh.
		const int32_t number = int32_t(sample.guildList.size()) + 1;
		sample.guildList.push_back(
		    {number, name, mark, 0, master, welcome, 100'000 - 13'000 * number, members, manual, 1, 100 + number});
	};
	add("Ironwood", 25, "Theodric", "Daily raids, friendly chat. New heroes welcome!", 18, false);
	add("Nightfall", 10, "Selene", "We play for the weekly guild ladder.", 19, true);
	add("Dragon Oath", 23, "Drakhar", "Active every day, research first.", 20, false);
	add("Silver Stags", 13, "Elowen", "Calm guild for players with little time", 14, false);
	add("Tafelrunder", 47, "Wanderfalke",
	    "Wir suchen Mitspieler, die jeden Abend gemeinsam forschen und kämpfen und dabei [b]nie[/b] den Mut verlieren.",
	    17, true);
	add("은빛늑대", 33, "용감한기사", "매일 접속하시는 분 환영합니다.", 9, false); // as is
	add("Sunward", 5, "Ysolde", "gg", 3, false);
	Take(&sample);
	// Must run while the number is still 0, or the buttons would follow the player's real guild.
	UpdateButtons();
	Mine<UserGuildData>().guildInfo.guildNo = own;
}

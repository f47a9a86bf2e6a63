/*
 * Shows and edits the places on which a guild's members stand in battle. Three windows build on
 * one another: the first displays a formation, the second lets the player rearrange it, and the
 * third does the same before an attack with other stored positions, another order and another last
 * step. They share heroes and places, where a place holds an index into heroes, so the two have to
 * be replaced together, as ShowPlaces does. Rearranging touches places alone; OnClick_Setting
 * turns the indices back into servers and numbers for Apply.
 */
#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/unit_kinds.h"
#include "engine/window.h"
#include "foundation/locale.h"
#include "guild/guild_battle_manager.h"
#include "guild/user_guild_data.h"
#include "heroes/user_character_data.h"
#include "ui/cell_list.h"
#include "ui/doors/guild.h"
#include "ui/hero_face.h"
#include "ui/outcomes.h"
#include "ui/star_row.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <algorithm>
#include <optional>
#include <vector>

using Heroes = std::vector<GuildBattleHeroInfo>;
using Positions = GuildBattleManager::Positions;

// -- a member's hero

// In the list, or on his place of the formation, which can be free.
class GuildBattleHeroItem : public Component {
public:
	// Null stands for a free place. It hides the content but leaves the frames and the border,
	// which have their own setters.
	void Show(const GuildBattleHeroInfo* shown) {
		content->SetActive(shown);
		if (!shown)
			return;
		face->Show(*shown->hero);
		stars->SetGrade(shown->hero->grade);
		heroName->SetText(shown->nickname);
		Util::ShowLevels(*shown->hero, *level, *reinforce);
	}
	// In the list: whether he stands on a place, and whether he is the chosen one.
	void SetLight(bool isLit) { activeFrame->SetActive(isLit); }
	void SetSelect(bool isSelected) { selectFrame->SetActive(isSelected); }
	// A place that waits for the chosen hero.
	void SetWaiting(bool waits) { activeBorder->SetActive(waits); }

	void OnClick_Item() { tapped(*this); }
	// Hands over the cell itself, so one handler can serve all cells and find the position by
	// comparing addresses.
	Signal<GuildBattleHeroItem&> tapped;
	void Forget() { tapped.DisconnectAll(); }

private:
	Ref<Node> content;
	Ref<HeroFace> face;
	Ref<StarRow> stars;
	Ref<Label> heroName;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<Node> activeFrame;
	Ref<Node> selectFrame;
	Ref<Node> activeBorder;
	BIND(GuildBattleHeroItem, content, face, stars, heroName, level, reinforce, activeFrame, selectFrame, activeBorder)
	HANDLERS(GuildBattleHeroItem, OnClick_Item)
};

// -- the formations

// Where the members of the guild stand.
class GuildMemberBattleFormation : public Window {
public:
	// That of one member, as the server knows it.
	void Show(int32_t userNo) {
		// Empties the places first, so that the formation of an earlier member does not stand
		// there while the answer is on its way.
		ShowPlaces({}, {});
		// Each question carries its number. If a second member is asked for before the first
		// answer comes, that answer holds 1 while questions is 2, and it is dropped.
		Requests::Send<RequestGuildMemberFormationInfoClass>(
		    this, {userNo}, [this, question = ++questions](const GuildMemberFormationInfoClass* reply) {
			    if (reply && question == questions)
				    ShowPlaces(Mine<GuildBattleManager>().GetAllyHeroList(), reply->position.positionList);
		    });
	}

	void ShowPlaces(Heroes members, const Positions& positions) {
		heroes = std::move(members);
		// There are as many places as the window has cells, all free at first. Surplus positions
		// are ignored, missing ones leave their places free, and so does a position whose member
		// is not among the heroes.
		places.assign(positionList.size(), {});
		for (size_t i = 0; i < std::min(places.size(), positions.size()); i++)
			for (size_t hero = 0; hero < heroes.size(); hero++)
				if (positions[i] && heroes[hero].member == PlayerKey{positions[i]->userServer, positions[i]->userNo})
					places[i] = hero;
		UpdatePlaces();
	}

protected:
	void UpdatePlaces() {
		for (size_t i = 0; i < places.size(); i++) {
			positionList[i]->Show(places[i] ? &heroes[*places[i]] : nullptr);
			positionList[i]->SetWaiting(false);
		}
	}

	std::vector<Ref<GuildBattleHeroItem>> positionList;
	BIND(GuildMemberBattleFormation, positionList)

protected:
	Heroes heroes;
	std::vector<std::optional<size_t>> places; // which hero stands there

private:
	int questions = 0; // only the answer to the last one counts
};

// The master places the members against whoever attacks the guild.
class GuildBattleFormation : public GuildMemberBattleFormation {
public:
	void Made() override {
		// The places are fixed parts of the window and are connected once, here. The cells of the
		// list are connected at each Show.
		for (const Ref<GuildBattleHeroItem>& place : positionList)
			place->tapped.Connect(this, &GuildBattleFormation::OnPlaceTapped);
		if (DataManager::Instance().userData)
			Mine<GuildBattleManager>().armyChanged.Connect(this, [this] {
				if (Active())
					Show();
			});
	}

	void Show() { Show(Mine<GuildBattleManager>().GetAllyHeroList()); }
	void Show(Heroes members) {
		ShowPlaces(std::move(members), GetStored());
		// The choice is an index into the former heroes and could mean somebody else in the new
		// list.
		selected.reset();
		heroList.Show(grid.Get(), heroes, [this](GuildBattleHeroItem& item, const GuildBattleHeroInfo& hero) {
			item.Forget();
			item.Show(&hero);
			item.tapped.Connect(this, &GuildBattleFormation::OnHeroTapped);
		});
		scrollView->ToStart();
		UpdateLights();
	}

	// Those in front first.
	void OnClick_Auto() {
		// Goes through the jobs in order and gives each matching hero the next place, until heroes
		// or places run out. Heroes of the same job keep their order. With an archer, a tank and a
		// paladin as heroes 0, 1 and 2, the places become 1, 2, 0.
		size_t place = 0;
		places.assign(places.size(), {});
		for (const eUnitJob job : GetOrder())
			for (size_t hero = 0; hero < heroes.size() && place < places.size(); hero++)
				if (heroes[hero].hero->GetJob() == job)
					places[place++] = hero;
		selected.reset();
		UpdatePlaces();
		UpdateLights();
	}

	void OnClick_Setting() {
		Positions positions;
		for (const std::optional<size_t>& place : places) {
			// A free place adds an empty entry too, so that the position in the list stays the
			// number of the place, which ShowPlaces relies on.
			positions.emplace_back();
			if (place)
				positions.back() = {heroes[*place].member.server, heroes[*place].member.no};
		}
		// The window is confirmed if Apply succeeds; otherwise it stays open with the places as
		// they are, and the player reads why.
		if (Util::TellOutcome(Apply(std::move(positions)), eToastType::CenterMessage))
			OnClick_Confirm();
	}

protected:
	// This and the next two methods are what GuildBattleSearch replaces; the handling of taps,
	// places and lights is common to both windows.
	virtual const Positions& GetStored() const { return Mine<GuildBattleManager>().GetDefaultDefencePosition(); }
	virtual std::vector<eUnitJob> GetOrder() const {
		using enum eUnitJob;
		return {Tank, Paladin, Berserker, Assassin, Buffer, Bard, Healer, DarkMage, WhiteMage, Archer, Gunner};
	}
	virtual Outcome Apply(Positions positions) {
		return Mine<GuildBattleManager>().SetDefaultDefencePosition(std::move(positions));
	}

private:
	// The list shows the heroes in their own order, so the position of the tapped cell is also the
	// index of its hero.
	void OnHeroTapped(GuildBattleHeroItem& item) {
		for (size_t i = 0; i < heroList.size(); i++)
			if (&heroList[i] == &item)
				selected = i;
		UpdateLights();
	}

	// The chosen hero takes the place, whoever stood there; without one it becomes free.
	void OnPlaceTapped(GuildBattleHeroItem& item) {
		const auto place =
		    size_t(std::ranges::find(positionList, &item, &Ref<GuildBattleHeroItem>::Get) - positionList.begin());
		// The chosen hero leaves his old place first, or he would stand on two. If hero 2 stands
		// on place 0 and place 5 is tapped, place 0 becomes free and place 5 gets 2; whoever was
		// on 5 is back in the list alone.
		if (selected)
			std::ranges::replace(places, selected, std::optional<size_t>());
		// The exchange also ends the choice, so the next tap on a place clears it unless another
		// hero is chosen before.
		places.at(place) = std::exchange(selected, {});
		UpdatePlaces();
		UpdateLights();
	}

	void UpdateLights() {
		for (const Ref<GuildBattleHeroItem>& place : positionList)
			place->SetWaiting(selected.has_value());
		for (size_t i = 0; i < heroList.size(); i++) {
			heroList[i].SetLight(std::ranges::find(places, std::optional(i)) != places.end());
			// An empty choice equals no index, so no cell is framed then.
			heroList[i].SetSelect(selected == i);
		}
	}

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(GuildBattleFormation, scrollView, grid)
	HANDLERS(GuildBattleFormation, OnClick_Auto, OnClick_Setting)

	CellList<GuildBattleHeroItem> heroList{"GuildBattleHeroItem"};
	std::optional<size_t> selected; // to be placed
};

// The same before an attack. Whoever opened it fights then.
class GuildBattleSearch : public GuildBattleFormation {
public:
	void Show(eGuildBattleSearchType type) {
		const bool isDungeon = type == eGuildBattleSearchType::MaterialDungeon;
		title->SetText(Locale::Text(isDungeon ? "진형 설정" : "길드전 진형 설정"));
		buttonLabel->SetText(Locale::Text(isDungeon ? "전투 시작" : "검색"));
		// The class name is needed: the Show declared here hides the inherited ones. The inherited
		// one still reads the positions through the overridden GetStored.
		GuildBattleFormation::Show();
	}

protected:
	const Positions& GetStored() const override { return Mine<GuildBattleManager>().GetAllyPosition(); }
	std::vector<eUnitJob> GetOrder() const override {
		std::vector<eUnitJob> order = GuildBattleFormation::GetOrder();
		// Goes in at index 1, so that the order begins with Tank, Knight, Paladin.
		order.insert(order.begin() + 1, eUnitJob::Knight);
		return order;
	}
	Outcome Apply(Positions positions) override { return GuildBattleManager::CheckPosition(positions); }

private:
	Ref<Label> title;
	Ref<Label> buttonLabel;
	BIND(GuildBattleSearch, title, buttonLabel)
};

// -- as they look

// The pictures know no server, and so no heroes of others.
static Heroes MakeHeroes() {
	UserData& player = MyPlayer();
	Heroes heroes;
	// The heroes are looked up among the player's own, and members whose hero is not found there
	// are left out. The entries only point to them; the player's data keep the heroes.
	for (const GuildUserInfo& member : player.Get<UserGuildData>().guildInfo.guildMemerList)
		if (UserCharacterInfo* hero = player.Get<UserCharacterData>().GetHero(eUnitID(member.representationHeroID)))
			heroes.push_back({{member.userServer, member.userNo}, member.userNickName, hero});
	return heroes;
}

// Serves both editing windows, since a GuildBattleSearch is a GuildBattleFormation too. The window
// must be the current one already.
static void PlaceAll() {
	auto& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<GuildBattleFormation>();
	window.GuildBattleFormation::Show(MakeHeroes());
	window.OnClick_Auto();
}

static const auto ofMember = WindowOf<GuildMemberBattleFormation>(Open::GuildMemberBattleFormation).Sample([] {
	Open::GuildMemberBattleFormation(nullptr, 1);
	const Heroes heroes = MakeHeroes();
	Positions positions(20);
	// Spreads the heroes out: 0 goes to place 1, 1 to 4, 6 to 19, and 7 wraps round to 2. As 3 and
	// 20 have no common divisor, the first twenty do not meet on a place.
	for (size_t i = 0; i < heroes.size(); i++)
		positions[(i * 3 + 1) % positions.size()] = {heroes[i].member.server, heroes[i].member.no};
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<GuildMemberBattleFormation>()->ShowPlaces(
	    heroes, positions);
});
static const auto defence = WindowOf<GuildBattleFormation>(eMessageBoxType::GuildBattleFormation).Sample([] {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildBattleFormation);
	PlaceAll();
});
static const auto attack = WindowOf<GuildBattleSearch>(Open::GuildBattleSearch).Sample([] {
	Open::GuildBattleSearch(nullptr, eGuildBattleSearchType::GuildBattle);
	PlaceAll();
});

#include "data/data_manager.h"
#include "data/unit_kinds.h"
#include "engine/window.h"
#include "guild/guild_battle_manager.h"
#include "heroes/user_character_info.h"
#include "ui/cell_list.h"
#include "ui/doors/guild.h"
#include "ui/hero_face.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <algorithm>
#include <optional>
#include <vector>

using Heroes = std::vector<GuildBattleHeroInfo>;
using Positions = GuildBattleManager::Positions;

static GuildBattleManager& Battles() {
	return DataManager::Instance().userData->Get<GuildBattleManager>();
}

// -- a member's hero

// In the list, or on his place of the formation, which can be free.
class GuildBattleHeroItem : public Component {
public:
	void Show(const GuildBattleHeroInfo* shown) {
		content->SetActive(shown);
		if (!shown)
			return;
		face->Show(*shown->hero);
		heroName->SetText(shown->nickname);
		Util::ShowLevels(*shown->hero, *level, *reinforce);
	}
	// In the list it stands already; on a place it waits for the chosen hero.
	void SetLight(bool isLit) { activeFrame->SetActive(isLit); }
	void SetSelect(bool isSelected) { selectFrame->SetActive(isSelected); }

	void OnClick_Item() { tapped(*this); }
	Signal<GuildBattleHeroItem&> tapped;
	void Forget() { tapped.DisconnectAll(); }

private:
	Ref<Node> content;
	Ref<HeroFace> face;
	Ref<Label> heroName;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<Node> activeFrame;
	Ref<Node> selectFrame;
	BIND(GuildBattleHeroItem, content, face, heroName, level, reinforce, activeFrame, selectFrame)
	HANDLERS(GuildBattleHeroItem, OnClick_Item)
};

// -- the formations

// Where the members of the guild stand.
class GuildMemberBattleFormation : public Window {
public:
	// That of one member, as the server knows it.
	void Show(int32_t userNo) {
		ShowPlaces({});
		Requests::Send<RequestGuildMemberFormationInfoClass>(this, {userNo},
		                                                     [this](const GuildMemberFormationInfoClass* reply) {
			                                                     if (reply)
				                                                     ShowPlaces(reply->position.positionList);
		                                                     });
	}

protected:
	void ShowPlaces(const Positions& positions) {
		heroes = Battles().GetAllyHeroList();
		places.assign(positionList.size(), {});
		for (size_t i = 0; i < std::min(places.size(), positions.size()); i++)
			for (size_t hero = 0; hero < heroes.size(); hero++)
				if (positions[i] && heroes[hero].member == PlayerKey{positions[i]->userServer, positions[i]->userNo})
					places[i] = hero;
		UpdatePlaces();
	}

	void UpdatePlaces() {
		for (size_t i = 0; i < places.size(); i++) {
			positionList[i]->Show(places[i] ? &heroes[*places[i]] : nullptr);
			positionList[i]->SetLight(false);
			positionList[i]->SetSelect(false);
		}
	}

	std::vector<Ref<GuildBattleHeroItem>> positionList;
	BIND(GuildMemberBattleFormation, positionList)

protected:
	Heroes heroes;
	std::vector<std::optional<size_t>> places; // which hero stands there
};

// The master places the members against whoever attacks the guild.
class GuildBattleFormation : public GuildMemberBattleFormation {
public:
	void Made() override {
		for (const Ref<GuildBattleHeroItem>& place : positionList)
			place->tapped.Connect(this, &GuildBattleFormation::OnPlaceTapped);
	}

	void Show() {
		ShowPlaces(GetStored());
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
			positions.emplace_back();
			if (place)
				positions.back() = {heroes[*place].member.server, heroes[*place].member.no};
		}
		if (Util::TellOutcome(Apply(std::move(positions)), eToastType::CenterMessage))
			OnClick_Confirm();
	}

protected:
	virtual const Positions& GetStored() const { return Battles().GetDefaultDefencePosition(); }
	virtual std::vector<eUnitJob> GetOrder() const {
		using enum eUnitJob;
		return {Tank, Paladin, Berserker, Assassin, Buffer, Bard, Healer, DarkMage, WhiteMage, Archer, Gunner};
	}
	virtual Outcome Apply(Positions positions) { return Battles().SetDefaultDefencePosition(std::move(positions)); }

private:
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
		if (selected)
			std::ranges::replace(places, selected, std::optional<size_t>());
		places.at(place) = std::exchange(selected, {});
		UpdatePlaces();
		UpdateLights();
	}

	void UpdateLights() {
		for (const Ref<GuildBattleHeroItem>& place : positionList)
			place->SetLight(selected.has_value());
		for (size_t i = 0; i < heroList.size(); i++) {
			heroList[i].SetLight(std::ranges::find(places, std::optional(i)) != places.end());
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

// The same before an attack. Whoever opened it searches then.
class GuildBattleSearch : public GuildBattleFormation {
protected:
	const Positions& GetStored() const override { return Battles().GetAllyPosition(); }
	std::vector<eUnitJob> GetOrder() const override {
		std::vector<eUnitJob> order = GuildBattleFormation::GetOrder();
		order.insert(order.begin() + 1, eUnitJob::Knight);
		return order;
	}
	Outcome Apply(Positions positions) override { return GuildBattleManager::CheckPosition(positions); }
	BIND(GuildBattleSearch)
};

static void ShowPlaced(eMessageBoxType type) {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, type);
	windows.GetCurrentMessageBoxObject()->Get<GuildBattleFormation>()->OnClick_Auto();
}

static const auto ofMember = WindowOf<GuildMemberBattleFormation>(Open::GuildMemberBattleFormation).Sample([] {
	Open::GuildMemberBattleFormation(nullptr, 1);
});
static const auto defence = WindowOf<GuildBattleFormation>(eMessageBoxType::GuildBattleFormation).Sample([] {
	ShowPlaced(eMessageBoxType::GuildBattleFormation);
});
static const auto attack = WindowOf<GuildBattleSearch>(eMessageBoxType::GuildBattleSearch).Sample([] {
	ShowPlaced(eMessageBoxType::GuildBattleSearch);
});

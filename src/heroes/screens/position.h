#pragma once

#include "data/unit_kinds.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/tween.h"
#include "heroes/team_formation.h"
#include "ui/hero_face.h"

#include <optional>

// A place of the formation, and who stands there.
class PositionItem : public Component {
public:
	void Made() override;
	void SetHero(const UserCharacterInfo* newHero);
	void SetShowActiveEffect(bool show) { activeBorder->SetActive(show); }
	void SetPale(bool pale) { heroContainer->color.a = pale ? 0.4f : 1; }

	void OnClick_Item() { clicked(*this); }
	Signal<PositionItem&> clicked;

private:
	Ref<Widget> heroContainer;
	Ref<HeroFace> face;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<Node> activeBorder;
	BIND(PositionItem, heroContainer, face, level, reinforce, activeBorder)
	HANDLERS(PositionItem, OnClick_Item)

	Ref<const UserCharacterInfo> hero;
	Ref<Tween> landing;
};

// The nine places, as the heroes stand in battle. One hero after the other can be dragged to another place.
class Position : public Component {
public:
	void SetTeam(TeamFormation& shown);
	void UpdateHeroes();
	// All places wait for the hero who was chosen.
	void SetShowActiveEffect(bool show);

	void Made() override;
	void Hidden() override { StopDrag(); }

	Signal<eUnitPosition> clicked;
	Signal<> dragStarted;

private:
	static eUnitPosition PositionOf(size_t place) { return eUnitPosition(int(eUnitPosition::A) + int(place)); }

	void StartDrag(size_t place);
	void Drag();
	void Drop();
	void StopDrag();

	std::vector<Ref<PositionItem>> positionItem;
	Ref<PositionItem> dragItem;
	BIND(Position, positionItem, dragItem)

	Ref<TeamFormation> team;
	std::optional<size_t> start;  // where the drag began
	std::optional<size_t> target; // the place that it is near
};

/*
 * Shows a team on its places and lets heroes be dragged between them. Touch signals lead from
 * StartDrag through Drag to Drop, with `start` and `target` as the shared state, both empty
 * between drags. The TeamFormation decides who stands where: Drop exchanges two places there and
 * then redraws them all. SetTeam has to come first, since the other steps read `team`.
 */
#include "heroes/screens/position.h"

// -- a place

void PositionItem::Made() {
	landing = heroContainer->GetNode()->GetOrAdd<Tween>();
	landing->what = Tween::What::Scale;
	landing->from = {1.12f, 1.12f, 1};
	landing->to = {1, 1, 1};
	landing->seconds = 0.15f;
}

void PositionItem::SetHero(const UserCharacterInfo* newHero) {
	// Worked out before `hero` is overwritten, so a redraw with the same hero plays no landing.
	const bool lands = newHero && hero != newHero;
	hero = newHero;
	heroContainer->SetActive(newHero != nullptr);
	if (!hero)
		return;
	face->Show(*hero);
	Util::ShowLevels(*hero, *level, *reinforce);
	if (lands)
		landing->Play();
}

// -- all nine

void Position::Made() {
	for (size_t place = 0; place < positionItem.size(); place++) {
		PositionItem& item = *positionItem[place];
		item.SetShowActiveEffect(false);
		item.clicked.Connect(this, [this, place](PositionItem&) { clicked(PositionOf(place)); });
		TouchArea& touch = *item.GetNode()->GetOrAdd<TouchArea>();
		touch.keepsDrag = true;
		touch.dragStarted.Connect(this, [this, place] { StartDrag(place); });
		touch.dragged.Connect(this, [this](Vector2) { Drag(); });
		touch.dragEnded.Connect(this, &Position::Drop);
	}
	dragItem->SetActive(false);
}

void Position::SetTeam(TeamFormation& shown) {
	team = &shown;
	StopDrag();
	UpdateHeroes();
}

void Position::UpdateHeroes() {
	for (size_t place = 0; place < positionItem.size(); place++)
		positionItem[place]->SetHero(team->GetHero(PositionOf(place)));
}

void Position::SetShowActiveEffect(bool show) {
	for (const Ref<PositionItem>& item : positionItem)
		item->SetShowActiveEffect(show);
}

// -- dragging

void Position::StartDrag(size_t place) {
	const UserCharacterInfo* const hero = team->GetHero(PositionOf(place));
	// An empty place leaves `start` empty, which makes the Drag and Drop that follow do nothing.
	if (!hero)
		return;
	dragStarted();
	start = place;
	positionItem[place]->SetPale(true);
	dragItem->SetActive(true);
	dragItem->SetHero(hero);
	// Puts the copy under the finger at once instead of at the next movement.
	Drag();
}

void Position::Drag() {
	if (!start)
		return;
	constexpr float reach = 96; // px
	const Node& from = *positionItem[*start]->GetNode();
	const Vector2 finger = positionItem[*start]->Get<Button>()->Touch()->Point();
	const Vector3 place = from.Position() + Vector3{finger.x, finger.y};
	dragItem->GetNode()->SetPosition(place);

	// Searched anew on each move. With places at 80 and 60 px the one at 60 wins; one at exactly
	// 96 is out of reach.
	target.reset();
	float nearest = reach;
	for (size_t i = 0; i < positionItem.size(); i++) {
		const float distance = Length(Flat(positionItem[i]->GetNode()->Position() - place));
		if (i != *start && distance < nearest) {
			nearest = distance;
			target = i;
		}
	}
	// An empty `target` equals no index, so all borders go out when no place is near.
	for (size_t i = 0; i < positionItem.size(); i++)
		positionItem[i]->SetShowActiveEffect(i == target);
}

void Position::Drop() {
	if (start && target) {
		team->Exchange(PositionOf(*start), PositionOf(*target));
		UpdateHeroes();
	}
	StopDrag();
}

void Position::StopDrag() {
	// SetTeam and Hidden call this without a drag, too, so there may be no place to restore.
	if (start)
		positionItem[*start]->SetPale(false);
	start.reset();
	target.reset();
	dragItem->SetActive(false);
	SetShowActiveEffect(false);
}

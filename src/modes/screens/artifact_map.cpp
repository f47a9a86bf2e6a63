/*
 * Draws the artifact map: lands that open one after another, the spots on them, and drifting
 * clouds. Show lays out the window, calls UpdateMap, and then starts two tasks, one that scrolls
 * to the next spot and one that fades a hint in and out. UpdateMap compares the open areas with
 * those shown last time, so that a newly opened land can brighten, and remembers the last open
 * spot as nextSpot. That has to happen before GoToNext reads it. A click on a spot travels through
 * its signal to the map, which opens the exploration window for it.
 */
#include "modes/screens/artifact_map.h"

#include "data/my_player.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "items/artifact_data.h"
#include "modes/artifact_explorations.h"
#include "ui/doors/modes.h"
#include "ui/fitting.h"
#include "ui/ui_manager.h"
#include "ui/window_entry.h"

#include <algorithm>
#include <utility>

// The sample clears the spots of areas below 4 and those of area 4 below level 3 before it opens
// the window, so that found, open and shut spots can be seen together.
static const auto artifactMap =
    WindowOf<ArtifactMap>(eMessageBoxType::ArtifactMap).Manners({.hidesAssets = true}).Sample([] {
	    for (UserArtifactMapInfo& spot : Mine<UserArtifactMapData>().list)
		    if (spot.area < 4 || (spot.area == 4 && spot.level < 3))
			    spot.clearedCount = spot.GetMaximumClearedCount();
	    MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::ArtifactMap);
    });

// -- a spot

void ArtifactMapSpot::Show(Ref<UserArtifactMapInfo> info, bool open) {
	constexpr float height = 8, seconds = 0.8f;
	// Kept for the click, which passes this same record on; so Show has to come before
	// OnClick_Spot.
	mapData = info;
	Get<Button>()->SetInteractable(open);
	// The artifact shows from the first clear on, while the bobbing below goes on until IsCleared.
	// A spot can therefore show its artifact and still bob.
	const bool found = open && info->clearedCount > 0;
	icon->SetName(!open ? "Map_spot1" : found ? "Map_spot3" : "Map_spot2");
	next->SetActive(open && !found);
	itemIcon->SetActive(found);
	if (found) {
		const ArtifactRow& artifact = info->GetArtifact();
		itemIcon->Set(std::string(artifact.atlas), std::string(artifact.icon));
	}
	// Made once, because from must be the resting place. Reading the position again at a later
	// Show could catch the spot in mid-air and shift it for good.
	if (!bobbing) {
		bobbing = position->Add<Tween>();
		bobbing->what = Tween::What::Place;
		bobbing->from = position->Position();
		bobbing->to = bobbing->from + Vector3(0, height);
		bobbing->seconds = seconds;
		bobbing->toAndFro = true;
	}
	if (open && !info->IsCleared()) {
		if (!bobbing->Playing())
			bobbing->Play();
	} else if (bobbing->Playing()) {
		// Ending the tween need not leave the spot where it began, so it is put back by hand.
		bobbing->Finish();
		position->SetPosition(bobbing->from);
	}
}

void ArtifactMapSpot::OnClick_Spot() {
	clicked(*mapData);
}

// -- a cloud

// Large ones are near, and quicker.
void ArtifactMapCloudItem::Step() {
	constexpr float widthsOfASecond = 0.02f;
	const float width = Get<Widget>()->Width();
	// Half of both widths together: in a parent 1000 wide, a cloud 200 wide turns at 600, where it
	// is wholly out of sight. It comes in again from the same distance on the other side.
	const float edge = (GetNode()->Parent()->Get<Widget>()->Width() + width) / 2;
	Vector3 place = GetNode()->Position();
	// Speed grows with width: a cloud 200 wide moves 4 units a second, one 400 wide moves 8.
	place.x -= width * widthsOfASecond * FrameTime();
	if (place.x < -edge)
		place.x = edge;
	GetNode()->SetPosition(place);
}

// -- the map

void ArtifactMap::Made() {
	for (const Ref<ArtifactMapSpot>& one : spot)
		one->clicked.Connect(this, [this](UserArtifactMapInfo& info) { Open::ArtifactExplore(this, &info); });
}

// The hint comes with the first three openings in a run of the game.
void ArtifactMap::Show() {
	constexpr int32_t hints = 3;
	room->layout.bottom = scrollView->layout.bottom = UIManager::Instance().bottomUIOffsetY;
	scrollView->Invalidate();
	Util::StayBelowNotch(*room, 0);
	ticket->UpdateTicketInfo();
	UpdateMap();
	going.Stop();
	going = GoToNext();
	info->SetActive(false);
	const std::string key = Util::GetServerKey("ArtifactMapInfo");
	// The first Show of this window sets the count back to 1. The openings then read 1, 2 and 3
	// and leave 4, so the fourth finds 4 > 3 and returns without a hint.
	if (!std::exchange(hinted, true))
		Preferences::SetInt(key, 1);
	const int32_t opened = Preferences::GetInt(key);
	if (opened > hints)
		return;
	Preferences::SetInt(key, opened + 1);
	hinting.Stop();
	hinting = ShowHint();
}

void ArtifactMap::UpdateMap() {
	const ArtifactExplorations& explorations = Mine<ArtifactExplorations>();
	// Swaps in the new count and keeps the old one. At the first update the old count is 0 and no
	// land is treated as new; going from 2 to 3 makes land 3 new.
	const int32_t before = std::exchange(openAreas, explorations.GetOpenAreaCount());
	for (size_t area = 1; area <= land.size(); area++)
		ShowLand(area, before > 0 && int32_t(area) > before);
	std::deque<UserArtifactMapInfo>& map = Mine<UserArtifactMapData>().list;
	// Stops at the shorter of the two, so neither surplus widgets nor surplus records are touched.
	// Widget and record belong together by index.
	for (size_t i = 0; i < std::min(spot.size(), map.size()); i++) {
		const bool open = explorations.IsOpen(map[i]);
		spot[i]->GetNode()->SetActive(map[i].area <= openAreas);
		spot[i]->Show(&map[i], open);
		// Overwritten by each open spot, so the last open one in list order remains.
		if (open)
			nextSpot = spot[i]->GetNode();
	}
}

// What is shut lies in the dark.
void ArtifactMap::ShowLand(size_t area, bool isNew) {
	constexpr Color dark{0, 0, 0, 188.0f / 255};
	constexpr float seconds = 1.5f;
	// Areas count from 1 and the farthest land comes first, so the index runs backwards: of five
	// lands, area 1 is at 4 and area 5 at 0. The paths run forwards.
	Sprite& ground = *land[land.size() - area];
	const bool open = int32_t(area) <= openAreas;
	painted[land.size() - area]->SetActive(!open || isNew);
	ground.color = open ? Color() : dark;
	path[area - 1]->SetActive(open);
	if (!open || !isNew)
		return;
	Tween& dawn = *ground.GetNode()->GetOrAdd<Tween>();
	dawn.what = Tween::What::Color;
	dawn.fromColor = dark;
	dawn.toColor = Color();
	dawn.seconds = seconds;
	dawn.Play();
}

// In the upper third: the way that led there lies below it.
Task<> ArtifactMap::GoToNext() {
	// Show has just invalidated the scroll view, so the place is read a frame later.
	co_await NextFrame();
	if (!nextSpot)
		co_return;
	const Vector2 place = Flat(scrollView->GetNode()->ToLocal(nextSpot->WorldPosition()));
	// A third of the height down from the top is a sixth above the middle: 100 in a view 600 high.
	scrollView->Scroll(Vector2{0, scrollView->Height() / 6} - place);
}

Task<> ArtifactMap::ShowHint() {
	constexpr float fadeIn = 1.5f, stay = 2, fadeOut = 1;
	const auto fade = [this](float alpha) {
		Color color = info->color;
		color.a = alpha;
		info->SetColor(color);
	};
	fade(0);
	info->SetActive(true);
	for (float time = 0; time < fadeIn; time += FrameTime()) {
		fade(time / fadeIn);
		co_await NextFrame();
	}
	// The loop ends before it draws the full value, so the end is set outright.
	fade(1);
	co_await Seconds(stay);
	for (float time = 0; time < fadeOut; time += FrameTime()) {
		fade(1 - time / fadeOut);
		co_await NextFrame();
	}
	info->SetActive(false);
}

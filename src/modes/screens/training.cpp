/*
 * Lets the player place dummies, choose their level and start a practice fight. Show fills the
 * window from TrainingGround, the places tell the window when they change so it can lock or free
 * the start button, and Start hands level and places back to TrainingGround. The road registered
 * here prepares and ends the battle.
 */
#include "modes/screens/training.h"

#include "battle/battle_state.h"
#include "battle/screens/give_up.h"
#include "battle/screens/mode_road.h"
#include "data/my_player.h"
#include "data/place_names.h"
#include "engine/clip.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <charconv>
#include <cmath>

static const auto training = WindowOf<Training>(eMessageBoxType::Training);

// A practice has no end and no result: who has seen enough leaves.
static const bool road = ModeRoad::Add({.type = eGameType::Training,
                                        .prepare = [] { Mine<TrainingGround>().SetUpBattle(); },
                                        .leaveAsked = &GiveUp::Ask,
                                        .left = [] { Mine<TrainingGround>().End(); }});

static void Animate(ClipSprite& figure, const std::string& name) {
	// The player is added once and then reused, as Show may animate the same figure again. "Dummy"
	// plays "DummyIdle".
	if (!figure.player)
		figure.player = figure.GetNode()->Add<ClipPlayer>();
	figure.player->Play(name + "Idle");
}

// -- a place

void TrainingPositionItem::Init(Training& window, bool dummy) {
	// Must come before SetPosition, which calls back into the window through `parent`.
	parent = &window;
	icon->team = Color::FromHex("C81E1E");
	Animate(*icon, "Dummy");
	SetPosition(dummy);
}

void TrainingPositionItem::SetPosition(bool dummy) {
	// Compared with the old state before it is overwritten: a place that already had its dummy
	// does not drop it again.
	const bool isNew = dummy && !isSet;
	isSet = dummy;
	removeButton->SetActive(isSet);
	addButton->SetActive(!isSet);
	// After `isSet` has changed, because the window counts the places anew.
	parent->UpdateStartButton();
	if (isNew)
		dropping = DropIn();
}

// It swings twice after the fall.
Task<> TrainingPositionItem::DropIn() {
	constexpr float length = 0.6f, height = 60, turn = 14, swings = 2;
	Node& dummy = *icon->GetNode();
	const Vector3 ground = dummy.Position();
	for (float time = 0; time < length; time += FrameTime()) {
		const float share = time / length;
		// The fall takes the first quarter, 0.15 s: at a share of 0.125 the dummy hangs 30 high,
		// from 0.25 on it stands. The swing runs through two full sine waves, from up to 14
		// degrees fading to none.
		dummy.SetPosition(ground + Vector3(0, height * std::max(1 - share * 4, 0.0f)));
		dummy.SetAngles({0, 0, turn * (1 - share) * std::sin(share * swings * 6.2832f)});
		co_await NextFrame();
	}
	// The loop ends short of or past the full length, so place and angle are set exactly here.
	dummy.SetPosition(ground);
	dummy.SetAngles({});
}

// -- the window

void Training::Show() {
	const TrainingPositionInfo places = Mine<TrainingGround>().GetPositions();
	region->SetText(Util::GetStageModeTitle(eStageMode::Forest));
	stage->SetText(Format("{0}:", Locale::Text("스테이지")));
	start->SetText(Locale::Text("훈련 시작"));
	stageInput->SetText(std::to_string(Mine<TrainingGround>().GetLevel()));
	// The layout's order is that of `places.position`, which needs an entry for each item. Start
	// writes them back in the same order.
	for (size_t i = 0; i < positionItems.size(); i++)
		positionItems[i]->Init(*this, places.position[i]);
	ShowTeam();
}

void Training::ShowTeam() {
	UserData& player = MyPlayer();
	const auto heroes =
	    player.Get<UserCharacterData>().GetAllocatedCharacterList(player.userSaveData.teamFormatinoIndex);
	for (size_t i = 0; i < ally.size(); i++) {
		// Figures without a hero are hidden, and the same test guards the access to `heroes`
		// below.
		ally[i]->GetNode()->SetActive(i < heroes.size());
		if (i < heroes.size())
			Animate(*ally[i], heroes[i]->GetAniName());
	}
}

// One dummy is enough to start; with none the button is locked.
void Training::UpdateStartButton() {
	bool any = false;
	for (const Ref<TrainingPositionItem>& item : positionItems)
		any |= item->IsSet();
	startButton->SetInteractable(any);
}

int32_t Training::GetLevel() const {
	const std::string& text = stageInput->Text();
	int32_t typed = 0;
	// Empty text, text without a leading number or a number too large leaves 0, and "12a" gives
	// 12. GetLevelOf then turns it into the level used.
	std::from_chars(text.data(), text.data() + text.size(), typed);
	return Mine<TrainingGround>().GetLevelOf(typed);
}

// Nobody types any more: the field tells how strong the dummies will be.
void Training::Step() {
	// A focused field is left alone, or half-typed numbers would be replaced under the player's
	// fingers.
	if (const std::string level = std::to_string(GetLevel()); !stageInput->Focused() && stageInput->Text() != level)
		stageInput->SetText(level);
}

void Training::OnClick_Start() {
	Start();
}

Task<> Training::Start() {
	TrainingPositionInfo places;
	// The places are copied before the wait, so later taps do not alter what was asked for.
	for (size_t i = 0; i < positionItems.size(); i++)
		places.position[i] = positionItems[i]->IsSet();
	const bool in = co_await Mine<TrainingGround>().Fight(GetLevel(), places);
	if (!in)
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
}

/*
 * Runs the mine page over the floors that `Mines` owns. Each frame while the page is active,
 * UIUpdate lets the floors work, then takes what lies under the finger, then draws the taken
 * pieces on their way to the purse; slower things are refreshed every sixtieth frame. Between
 * frames the mining signals bring in blows, deliveries and taken pieces, and the handlers pick the
 * floor by the number of its mine. `mineList` and `mines.floors` are walked with one index, so
 * they must keep the same order, and there must be no more list items than floors.
 */
#include "mining/screens/mine_menu.h"

#include "data/data_manager.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/camera.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "heroes/card_data.h"
#include "mining/mine_items.h"
#include "mining/mining_signals.h"
#include "modes/offline_battle_manager.h"
#include "ui/alarms.h"
#include "ui/asset_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/heroes.h"
#include "ui/getting_items.h"
#include "ui/outcomes.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/vibration_manager.h"

#include <algorithm>
#include <cmath>
#include <numbers>

static const bool offered = DefaultUIMenu::Offer(eDefaultUIMenu::Mine, "MineMenu");

static const bool alarmOfAll = ToDoAlarmManager::Offer(
    eAlarmType::MineDropAssetAll, {[] { return Mine<Mines>().IsFullDroppedAssetAllFloor(); }, nullptr});
static const bool alarmOfEach = ToDoAlarmManager::Offer(
    eAlarmType::MineDropAssetEach, {[] { return Mine<Mines>().IsFullDroppedAssetSigleFloor(); }, nullptr});

// The position in `mineList` becomes the mine of the item. OnStruck and OnDelivered rely on it
// when they turn a mine back into an index.
void MineMenu::Init(DefaultUIMenu& menu) {
	parent = &menu;
	LocaleManager::Instance().Add(this);
	for (size_t i = 0; i < mineList.size(); i++)
		mineList[i]->Init(eMineType(i));
	Util::SetLayer(droppedAssetEffectContainer.Get(), eLayerType::UI2);
	MiningSignals& signals = MiningSignals::Current();
	signals.minerPlaced.Connect(this, [this](eMineType) { UpdateInfo(); });
	signals.minerStruck.Connect(this, &MineMenu::OnStruck);
	signals.loadDelivered.Connect(this, &MineMenu::OnDelivered);
	signals.pieceTaken.Connect(this, &MineMenu::OnPieceTaken);
	GuideState::Current().changed.Connect(this, [this] { ShowGuideArrow(); });
	// Without user data there is nothing to listen to; the chest icon then follows SetShow and the
	// closing of the offline window.
	if (UserData* const player = DataManager::Instance().userData.get())
		player->Get<OfflineBattleManager>().rewardAdded.Connect(this, [this](int32_t) { UpdateOfflineIcon(); });
}

// The active state is set first because ShowGuideArrow gives up on an inactive page. Flying cells
// are dropped both on showing and on hiding, so no coin of an earlier visit hangs in the air;
// pieces still in flight get cells again from ShowFlights in the next frame.
void MineMenu::SetShow(bool show) {
	SetActive(show);
	flyingCells.Clear();
	if (!show) {
		for (const Ref<MineListItem>& floor : mineList)
			floor->ClearChips();
		return;
	}
	UpdateInfo();
	UpdateOfflineIcon();
	UpdateSweepingButton();
	ShowGuideArrow();
}

void MineMenu::UpdateInfo() {
	for (const Ref<MineListItem>& floor : mineList)
		floor->UpdateInfo();
}

void MineMenu::UpdateOfflineIcon() {
	const bool full = !Mine<OfflineBattleManager>().GetMineItemList().empty();
	offlineRewardIcon->SetName(full ? "stage_chast_3" : "stage_chast_1");
}

void MineMenu::UpdateSweepingButton() {
	// The button needs both a finished delay and something to sweep. As the delay runs out
	// unnoticed between two refreshes, the button can come back up to sixty frames late.
	sweepingAssetsButton->SetInteractable(delayForCheckSweeping <= 0 && Mine<Mines>().HasPieces());
}

void MineMenu::UIUpdate() {
	if (!Active())
		return;
	// The delay counts down during a pause too, while the floors get zero seconds and stand still.
	delayForCheckSweeping = std::max(delayForCheckSweeping - FrameTime(), 0.0f);
	const float seconds = GameState::Current().IsPause() ? 0 : FrameTime();
	Mines& mines = Mine<Mines>();
	for (size_t i = 0; i < mineList.size(); i++) {
		MineListItem& floor = *mineList[i];
		const Widget& place = *floor.Get<Widget>();
		const float height = scrollView->GetNode()->ToLocal(floor.GetNode()->WorldPosition()).y;
		// Centres are compared: a floor 200 high in a view of 1000 counts as seen while it is less
		// than 600 from the middle, that is until its last edge has left. Out of view only its
		// ground is switched off; UpdateWork still runs.
		floor.SetInView(std::abs(height) < (scrollView->Height() + place.Height()) / 2);
		floor.UpdateWork(*mines.floors[i], seconds);
	}
	// The finger has its turn before the flights are gathered, so a piece it takes can already fly
	// in this frame.
	CollectUnderFinger();
	ShowFlights();
	if (FrameNumber() % 60 == 0) {
		for (const Ref<MineListItem>& floor : mineList)
			floor->UpdateProgress();
		UpdateSweepingButton();
		ShowGuideArrow();
	}
}

// -- pieces

bool MineMenu::TakesSwipes() const {
	return Active() && Mine<Mines>().HasPieces();
}

// Also what the finger has passed since the last frame.
void MineMenu::CollectUnderFinger() {
	constexpr float reach = 38; // px
	const Input& input = Game::Current().input;
	const TouchArea* const touched = input.Touched();
	// A finger held on something outside the list, such as a button of the page, collects nothing.
	if (!input.Held() || !touched || !touched->GetNode()->IsBelow(scrollView->GetNode()))
		return;
	const Projection view = Camera::Of(int(eLayerType::UI));
	// The way of the finger in this frame runs from its last point to its present one. Testing the
	// present point alone would miss pieces that a fast swipe jumps over.
	const Vector2 to = view.ToWorld(input.Point()), from = view.ToWorld(input.Point() - input.Delta());
	Mines& mines = Mine<Mines>();
	for (size_t i = 0; i < mineList.size(); i++) {
		// Pieces count their places from the ground of their floor, so the way is converted for
		// each floor. `end` is where the finger is now, and `way` points from there back to where
		// it was.
		const Vector2 end = Flat(mineList[i]->GetGround()->ToLocal(to));
		const Vector2 way = Flat(mineList[i]->GetGround()->ToLocal(from)) - end;
		const float length = way.x * way.x + way.y * way.y;
		MineFloor& floor = *mines.floors[i];
		for (size_t piece = 0; piece < floor.GetPieces().size(); piece++) {
			const Vector2 place = floor.GetPieces()[piece].GetPlace() - end;
			// Finds the point of the way nearest to the piece; the clamp keeps it between the two
			// ends. With a way of (100, 0) and a piece at (40, 30) the share is 4000 / 10000 =
			// 0.4, the nearest point (40, 0) and the distance 30, which is within reach. A finger
			// at rest has length 0 and is measured from its own point, without a division by zero.
			const float share = length > 0 ? std::clamp((place.x * way.x + place.y * way.y) / length, 0.0f, 1.0f) : 0;
			if (Length(place - way * share) < reach && floor.TakePiece(piece))
				VibrationManager::Instance().Vibrate();
		}
	}
}

// The list is rebuilt from the mines each frame because it holds plain pointers into their pieces.
// They serve for the call below and must not be used after the pieces have changed.
void MineMenu::ShowFlights() {
	flights.clear();
	const Mines& mines = Mine<Mines>();
	for (size_t i = 0; i < mineList.size(); i++)
		for (const MinePiece& piece : mines.floors[i]->GetPieces())
			if (piece.IsTaken())
				flights.push_back({&piece, mineList[i].Get()});
	flyingCells.Show(droppedAssetEffectContainer.Get(), flights,
	                 [this](AssetFragment& cell, const Flight& flight) { Fly(cell, flight); });
}

// To the cell of its currency, in a curve, larger on the way.
void MineMenu::Fly(AssetFragment& cell, const Flight& flight) const {
	const MinePiece& piece = *flight.piece;
	cell.Show(piece);
	// When the bar has no cell for this currency, the goal becomes the start, and the piece flies
	// a loop back to where it lay.
	const AssetItem* const purse = AssetUI::Instance().bar->GetAssetItem(piece.type);
	const Node& sky = *droppedAssetEffectContainer;
	// Worked out anew each frame, so the start of the curve moves along when the list is scrolled.
	const Vector2 from = Flat(sky.ToLocal(flight.floor->GetGround()->ToWorld(piece.GetPlace())));
	const Vector2 to = purse ? Flat(sky.ToLocal(purse->GetIconPos())) : from;
	const float share = std::min(piece.flown / piece.flight, 1.0f), eased = Curve::Ease().At(share);
	// Derived from the resting place, not from chance, so the curve stays the same from frame to
	// frame. For x = 10.1 the remainder of 70.7 is 0.7, which gives 252 - 360 = -108.
	const float aside = std::fmod(piece.rest.x * 7, 2.0f) * 360 - 360; // px, another one for each piece
	const Vector2 between = (from + to) * 0.5f + Vector2{aside, 160};
	// A quadratic curve with `between` as its control point. Halfway the weights are 0.25, 0.5 and
	// 0.25, so the piece passes 80 above the middle of the straight line, not 160.
	const Vector2 place =
	    from * ((1 - eased) * (1 - eased)) + between * (2 * eased * (1 - eased)) + to * (eased * eased);
	cell.GetNode()->SetPosition(place);
	// The size goes from 1 to 2 at half the time and back to 1. It follows the plain share, not
	// the eased one.
	cell.GetNode()->SetScale(1 + std::sin(share * std::numbers::pi_v<float>));
}

// -- what the miners do

void MineMenu::OnStruck(eMineType mine) {
	if (!Active() || !DefaultUIManager::Instance().IsShow())
		return;
	mineList[size_t(mine)]->OnStruck();
	// An open message box silences the blow, but the floor still shows it.
	if (!MessageBoxManager::Instance().IsActiveMessageBox())
		SoundManager::Play("Fantasy_Game_Crafting_Inventory_Material_Stone_Touch_3");
}

// What rises is drawn over everything: it shows only where the list is free, above the page's buttons.
void MineMenu::OnDelivered(eMineType mine, const MineItemInfo& load) {
	constexpr float halfIcon = 42, buttons = 84; // px
	MineListItem& floor = *mineList[size_t(mine)];
	floor.OnDelivered();
	const Vector3 place = floor.GetShowGettingItemPos();
	const float height = scrollView->GetNode()->ToLocal(place).y, half = scrollView->Height() / 2;
	// The icon must fit whole, and at the bottom clear of the buttons too. In a view 1000 high the
	// place has to lie between -374 and 458. Elsewhere no container is passed on, though the floor
	// has been told of the delivery all the same.
	const bool isInView = height > halfIcon + buttons - half && height < half - halfIcon;
	GettingItemEffectManager::Instance().Show(eDefaultUIMenu::Mine, isInView ? gettingOreContainer.Get() : nullptr,
	                                          Flat(place), load.GetAtlas(), load.GetIcon(), load.count);
}

void MineMenu::OnPieceTaken(eMineType) {
	SoundManager::Play("gold");
}

// -- presses

void MineMenu::OnClick_Recall() {
	// The comparison relies on the missions being numbered in the order they are played.
	if (GuideState::Current().currentMissionInAll > eMissionID::ProductSoulItem1)
		Open::ShowCards(this, eCardType::Miner);
	else
		Util::TellOutcome(eOutcome::MissionsFirst, eToastType::CenterMessage);
}

void MineMenu::OnClick_SweepingAssets() {
	// Set before the button is refreshed, so that it goes dead at once, even if pieces are left.
	delayForCheckSweeping = 2;
	Mine<Mines>().SweepPieces();
	UpdateSweepingButton();
}

void MineMenu::OnClick_OfflineReward() {
	if (GuideState::Current().completedAllMission)
		MessageBoxManager::Instance().Show(this, eMessageBoxType::OfflineMining);
	else
		Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::CenterMessage);
}

void MineMenu::OnClick_Back() {
	parent->ShowMenu(eDefaultUIMenu::Village);
}

void MineMenu::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	if (type == eMessageBoxType::OfflineMining)
		UpdateOfflineIcon();
	// Under an open box ShowGuideArrow asks for nothing, so it is tried again when one reports its
	// result.
	ShowGuideArrow();
}

void MineMenu::ShowGuideArrow() const {
	if (!Active() || MessageBoxManager::Instance().IsActiveMessageBox())
		return;
	GuideState& guide = GuideState::Current();
	switch (guide.currentMission) {
	case eMissionID::SummoningMiner:
		guide.arrowAsked(summonMinerIcon.Get());
		break;
	case eMissionID::PlacingMiner:
		// Once the first floor has a miner, the arrow is no longer asked for, even if the mission
		// still stands.
		if (!Mine<Mines>().floors[0]->GetMiner())
			guide.arrowAsked(mineList[0]->GetSettingIcon());
		break;
	case eMissionID::ProductSoulItem1:
	case eMissionID::RefiningOre:
	case eMissionID::ProductSoulItem2:
		// These missions are not done on this page, so the arrow leads out of it.
		guide.arrowAsked(exitIcon.Get());
		break;
	default:
		break;
	}
}

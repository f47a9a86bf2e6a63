/*
 * Flies a chest across the battlefield while StageTreasure has one to give, and judges the taps
 * around it. A flight begins with `sent`, Step moves it, and DoTouch either adds a waiting time or
 * leads through AskToOpen to DoOpen and ShowReward. `opened` halts both flight and taps from the
 * question or the catch onward; a refused question or a new flight clears it.
 */
#include "modes/screens/stage_treasure_box.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/macro_check.h"
#include "data/my_player.h"
#include "engine/camera.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "modes/screens/stage_info_ui.h"
#include "modes/stage_treasure.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/social.h"
#include "ui/getting_asset.h"
#include "ui/motifs.h"
#include "ui/sound_manager.h"
#include "ui/ui_effects.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float aniTime = 10; // seconds of a flight
constexpr float height = 250; // px above the middle of the screen
constexpr float reach = 80;   // px around the chest that mean it
constexpr float lean = 4;     // degrees
constexpr float openSeconds = 0.5f;
// The three zones lie inside one another: the circle of `reach` (80), then this box, then `near`.
// A tap at (100, 0) misses the chest for free, one at (150, 0) costs a second, and one at (230, 0)
// is ignored.
constexpr Vector2 safe{130, 120}; // half of a box: beside the chest, but in it, costs nothing
constexpr Vector2 near{220, 200}; // further away nobody wanted the chest

bool IsWithin(Vector2 place, Vector2 half) {
	return std::abs(place.x) <= half.x && std::abs(place.y) <= half.y;
}

// The number completes the sprite name in DoOpen: jewels give "stage_chast_4". The closed chest is
// number 1.
int32_t GetPicture(eAssetType asset) {
	switch (asset) {
	case eAssetType::Jewel:
		return 4;
	case eAssetType::Gold:
		return 3;
	default:
		return 5;
	}
}

const bool pictured = Motifs::Add(
    "StageTreasureBox", [](int) { StageTreasureBox::Instance().StartAni(2); }, 0,
    [] { StageTreasureBox::Instance().Hide(); });

} // namespace

static bool IsCovered() {
	return StageInfoUI::Exists() && StageInfoUI::Instance().IsShow();
}

void StageTreasureBox::Join(GameFlow& flow) {
	flow.inited.Connect(&DataManager::Instance(), [] { Instance().Init(); });
	// With the advice panel open this is true before the chest is asked, so such a touch neither
	// opens it nor costs time.
	flow.fieldTouch.Fill("StageTreasureBox", [](Vector2) { return IsCovered() || (Exists() && Instance().DoTouch()); });
}

static const bool joins = GameFlow::Add("StageTreasureBox", &StageTreasureBox::Join);

// Where it flies over a button, the finger means the chest.
void StageTreasureBox::Made() {
	TouchArea& touch = *chest->GetOrAdd<TouchArea>();
	// The same radius as `meant` in DoTouch, so the touch area and the field agree on what hits
	// the chest.
	touch.radius = reach;
	touch.pressed.Connect(this, [this] { DoTouch(); });
	Hide();
}

void StageTreasureBox::Init() {
	Mine<StageTreasure>().sent.Connect(this, [this] { StartAni(); });
	Mine<StageTreasure>().left.Connect(this, &StageTreasureBox::Hide);
}

// Each flight draws its own path: start 460 to 560 px right of the middle, frequency 3 to 7
// radians a second, amplitude close to 40 px.
void StageTreasureBox::StartAni(float begin) {
	Random& random = Game::Current().random;
	opened = false;
	sumTime = begin;
	startX = random.Range(460.0f, 560.0f);
	frequency = 5 - random.Range(-2.0f, 2.0f);
	amplitude = 40 - random.Range(-0.1f, 0.1f);
	sprite->SetName("stage_chast_1");
	light->SetActive(true);
	cloud->SetActive(true);
	chest->SetActive(true);
	// Flights repeat with the same nodes, so the trail is made once and kept; otherwise particles
	// would pile up.
	if (glitter->ChildCount() == 0)
		if (Particles* const trail = Effects::Current().Make("GoldGlitter", glitter.Get())) {
			trail->GetNode()->SetScale(effectScale);
			Util::SetLayer(trail->GetNode(), eLayerType(Layers::Of(*glitter)));
			trail->Play();
		}
	Place();
}

void StageTreasureBox::Hide() {
	// Drops a ShowReward still waiting, so it cannot fire after the chest was taken away.
	CancelAll(this);
	chest->SetActive(false);
}

void StageTreasureBox::Step() {
	// Stands before the early return: the waiting time also runs down while the chest is hidden or
	// open.
	sumTimeForPreventTouch = std::max(sumTimeForPreventTouch - FrameTime(), 0.0f);
	if (!IsShow() || opened)
		return;
	sumTime += FrameTime();
	if (sumTime >= aniTime)
		StartAni();
	else
		Place();
}

// From the right to the left, up and down.
void StageTreasureBox::Place() {
	const float wave = sumTime * frequency;
	const float lift = DefaultUIManager::Exists() ? DefaultUIManager::Instance().chestOffset : 0;
	// The factor falls from 1 to -1 in ten seconds, so x passes from startX through 0 at five
	// seconds to -startX. The tilt follows the cosine and is strongest where the chest crosses its
	// middle height.
	chest->SetPosition({startX * (1 - 2 * sumTime / aniTime), height + lift + amplitude * std::sin(wave)});
	chest->SetAngles({0, 0, lean * std::cos(wave)});
}

bool StageTreasureBox::DoTouch() {
	const UIManager& screen = UIManager::Instance();
	if (!IsShow() || opened || IsCovered())
		return false;
	const Vector2 finger = Camera::Of(int(eLayerType::UI)).ToWorld(Game::Current().input.Point());
	// Measured in the chest's own space, so the zones move and tilt along with it.
	const Vector2 place = Flat(chest->ToLocal(finger));
	if (!IsWithin(place, near))
		return false;
	const bool meant = Length(place) <= reach;
	// While a wait runs, even a good tap adds a second: with 0.6 s left it becomes 1.6 s. A tap
	// outside `safe` starts such a wait.
	if (sumTimeForPreventTouch > 0 || !IsWithin(place, safe))
		sumTimeForPreventTouch += 1;
	else if (meant && !screen.characterInventoryShown && !screen.teamManagementShown)
		AskToOpen();
	// True even if the tap was refused, so a finger on the chest is not taken for a touch of the
	// field.
	return meant;
}

// Now and then the player first has to show that he is there. The chest waits.
void StageTreasureBox::AskToOpen() {
	// Set while the question is open, which stops the chest in Step and turns further taps away.
	opened = Util::IsMacroCheckNeeded(MyPlayer());
	if (opened)
		Open::MacroConfirm(this, eMacroConfirmType::StageChest);
	else
		DoOpen();
}

void StageTreasureBox::OnResult(eMessageBoxType, eMessageBoxResult result, Node*) {
	// Answers other than Confirm let the chest fly on from where it stopped.
	opened = false;
	if (result == eMessageBoxResult::Confirm)
		DoOpen();
}

void StageTreasureBox::DoOpen() {
	const StageTreasure::Caught caught = Mine<StageTreasure>().Catch();
	// Without an outcome there is nothing to show, so the chest leaves with no sound or burst.
	if (!caught.outcome)
		return Hide();
	SoundManager::PlayButtonClick();
	opened = true;
	reward = caught.reward;
	sprite->SetName(Format("stage_chast_{0}", GetPicture(reward.assetType)));
	cloud->SetActive(false);
	UIEffectManager::Instance().ShowEffect(*sprite, "RewardBurst", 1.5f);
	// The open chest stays for half a second before the reward window replaces it.
	Call(this, openSeconds, &StageTreasureBox::ShowReward);
}

void StageTreasureBox::ShowReward() {
	Hide();
	GettingAsset::Instance().Show("MailItem", false, {reward});
}

/*
 * Places the battle cameras, picks the props that fit the region, and scrolls or swaps the land
 * behind the fight. In Scenery the first camera is the master for size and place, and
 * SetSyncCamera copies both to the others. BGLayerManager keeps its layers in two lists, one for
 * the stages and one for the other battles; LoadBG loads a layer, SetBg shows it and SetPosition
 * moves it. coChangeBG ties the two classes together: it moves the land while the heroes walk, and
 * finishedChangeBG tells when the scroll is over.
 */
#include "flow/scenery.h"

#include "battle/battle_state.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/game_mode.h"
#include "engine/assets.h"
#include "engine/camera.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "ui/battle_view.h"
#include "ui/fitting.h"
#include "ui/texture_loading.h"

#include <cmath>

static constexpr float screenWidth = 720; // px of the interface
static constexpr float landHeight = 312;  // px from the middle of the screen to that of the land
static constexpr float usualSize = 6.7f;  // half of the field's height in units
static constexpr float wideSize = 8;      // where crowds fight

// -- cameras

void Scenery::Join(GameFlow& flow) {
	flow.second.Fill("Cameras", [] { Instance().SetSyncCamera(); });
}

static const bool joins = GameFlow::Add("Scenery", &Scenery::Join);

void Scenery::Made() {
	Node* const container = Game::Current().Root()->AddChild("Battle Cameras");
	container->SetPosition({0, 0.783f});
	BattleView& view = BattleView::Current();
	view.cameras = container;
	view.resized.Connect(this, &Scenery::ChangeCameraSize);
	// The order matters: front() becomes the camera of the units, which the others follow, and
	// back() the one for skill effects.
	for (const uint32_t layers :
	     {1u << int(eLayerType::Default) | 1u << int(eLayerType::Unit), 1u << int(eLayerType::SkillEffect)}) {
		Camera* const camera = container->AddChild("Camera")->Add<Camera>();
		camera->layers = layers;
		mainCamera.emplace_back(camera);
		view.toHideCameras.emplace_back(camera);
	}
	view.skillEffects = mainCamera.back();
	ChangeCameraSize();
}

void Scenery::SetSyncCamera() {
	const Camera& first = *mainCamera.front();
	const Vector3 place = first.GetNode()->Position();
	for (const Ref<Camera>& camera : mainCamera) {
		camera->size = first.size;
		// Each camera keeps its own z; only x and y follow the first.
		camera->GetNode()->SetPosition({place.x, place.y, camera->GetNode()->Position().z});
	}
}

void Scenery::SetMainCameraSize(float size) {
	mainCamera.front()->size = float(Util::GetExtraHeight()) * 0.008265306f + size;
	SetSyncCamera();
}

void Scenery::ResetEnvironment() {
	// Depends on the current mode, so the game type has to be set first; ModeFlow calls this only
	// after the type has changed.
	SetMainCameraSize(GameMode::Current().wideField ? wideSize : usualSize);
	mainCamera.front()->GetNode()->SetPosition({0, -battleCameraOffsetY});
	SetSyncCamera();
}

void Scenery::ChangeCameraSize() {
	// The land reaches up to the edge of taller screens.
	const float above = Game::Current().screen.ActiveHeight() - 952;
	// At a height of 1407 above is 455 and the scale 1; at 1862 it is 910 and the scale 2. Smaller
	// heights stay at 1.
	if (const Ref<Node>& land = BattleView::Current().land)
		land->SetScale(std::max(above / 455, 1.0f));
	// Has to be set before ResetEnvironment, which places the cameras by it.
	battleCameraOffsetY = float(Util::GetExtraHeight()) * 0.0040816325f;
	ResetEnvironment();
}

Camera* Scenery::GetUnitCamera() const {
	return mainCamera.front().Get();
}

// -- the air of the region

eBGTheme Scenery::GetTheme() const {
	switch (GameMode::Current().land) {
	case eLand::Region:
		switch (GameState::Current().stageMode) {
		case eStageMode::Desert:
		case eStageMode::Heaven:
			return eBGTheme::Desert;
		case eStageMode::IceKingdom:
			return eBGTheme::Winter;
		case eStageMode::Hellfire:
		case eStageMode::Dark:
			return eBGTheme::RockArea;
		default:
			return eBGTheme::Forest;
		}
	case eLand::Arena:
		return eBGTheme::Arena;
	case eLand::Dungeon:
		switch (BattleState::Current().dungeonID) {
		case 1:
		case 2:
			return eBGTheme::Desert;
		case 4:
			return eBGTheme::RockArea;
		default:
			return eBGTheme::Forest;
		}
	default:
		return eBGTheme::Forest;
	}
}

const std::vector<Ref<Node>>* Scenery::GetEnvList(eBGTheme theme) const {
	switch (theme) {
	case eBGTheme::Forest:
		return &envForestList;
	case eBGTheme::Desert:
		return &envDesertList;
	case eBGTheme::Winter:
		return &envWinterList;
	case eBGTheme::Swamp:
		return &envSwampList;
	case eBGTheme::RockArea:
		return &envRockAreaList;
	case eBGTheme::Island:
		return &envIslandList;
	// The arena ends here: it has no list of props, so ActiveRandomEnv shows none.
	default:
		return nullptr;
	}
}

void Scenery::AllEnvDeactive() {
	for (const auto* list :
	     {&envForestList, &envDesertList, &envSwampList, &envWinterList, &envRockAreaList, &envIslandList})
		for (const Ref<Node>& prop : *list)
			prop->SetActive(false);
}

void Scenery::ActiveRandomEnv() {
	AllEnvDeactive();
	// Value 0 is the lowest choice of graphics in the options. The old props are hidden before
	// this check, so none stay behind.
	if (GameOption::GetOptionValue(eOptionType::GameGraphics) == 0 || GameState::Current().powerSaving)
		return;
	if (const std::vector<Ref<Node>>* const list = GetEnvList(GetTheme()); list && !list->empty())
		(*list)[size_t(Game::Current().random.Range(0, int(list->size())))]->SetActive(true);
}

// -- from stage to stage

Task<> Scenery::coChangeBG(int32_t, bool next) {
	finishedChangeBG = false;
	const GameState& state = GameState::Current();
	const BattleState& battle = BattleState::Current();
	UnitManager& units = UnitManager::Instance();
	BGLayerManager& land = BGLayerManager::Instance();
	co_await Until([&] { return units.IsAllReadyToBattle(); });
	// Only moving on within the stages waits for readyToNextBattle; a step back and the other
	// modes do not.
	co_await Until([&] { return !next || !state.InStages() || readyToNextBattle; });
	// A copy, because allyList may change during the waits below.
	const std::vector<Ref<Unit>> heroes = units.allyList;
	for (const Ref<Unit>& hero : heroes)
		hero->PlayAni(eUnitState::MOVE);
	co_await NextFrame();

	const float start = land.GetCurPosX();
	// One step is one screen width: going on from -720 ends at -1440, going back from -720 ends at
	// 0.
	const float goal = next ? -screenWidth : screenWidth;
	// At position 0 there is no way back. The flag is set all the same, so that whoever waits for
	// it goes on.
	if (!next && start == 0) {
		finishedChangeBG = true;
		co_return;
	}
	// At game speed 2 the duration is 1, at speed 1 it is 2.
	const float duration = 2 / battle.GetGameSpeed();
	for (float elapsed = 0; elapsed < duration;) {
		// The cap makes the last step end exactly on the goal, whatever the frame time.
		elapsed = std::min(elapsed + battle.GetDeltaTime(), duration);
		land.SetPosition(start + goal * elapsed / duration);
		co_await NextFrame();
	}
	// With a count of 3, reaching -2160 starts again from 0, while -1440 stays as it is.
	if (std::abs(land.GetCurPosX()) >= std::abs(goal * float(land.GetBGCount())))
		land.SetPosition(0);
	finishedChangeBG = true;
	if (!next)
		co_return;

	ActiveRandomEnv();
	for (const Ref<Unit>& hero : heroes) {
		// A hero can have gone since the list was copied.
		if (!hero)
			continue;
		hero->SetCurState(eUnitState::IDLE);
		hero->PlayAni(eUnitState::IDLE, true);
	}
	// The fights of the stages begin when their enemies stand, which can be later.
	if (state.InStages())
		co_return;
	co_await Seconds(0.5f / battle.GetGameSpeed());
	GameState::Current().stopBattle = false;
}

// -- the land

void BGLayerManager::Made() {
	Camera* const camera = Game::Current().Root()->AddChild("Background Camera")->Add<Camera>();
	camera->layers = 1u << int(eLayerType::BG);
	BattleView::Current().toHideCameras.emplace_back(camera);
	GetNode()->SetPosition({0, landHeight});
	BattleView::Current().land = GetNode();
	SetBg(eBGMode::StageBattle, -1);
}

void BGLayerManager::Init() {
	coInit();
}

Task<> BGLayerManager::coInit() {
	co_await LoadRegion();
	SetBg(eBGMode::StageBattle, -1);
	finishedLoading = true;
}

Task<> BGLayerManager::LoadRegion() {
	const GameState& state = GameState::Current();
	const std::shared_ptr<const AssetLoad> load =
	    Util::LoadAllAssetsByLabel(Util::GetAddressableLabel(state.gameType, 0));
	co_await Until([&load] { return load->done; });
	bool loaded = false;
	co_await LoadBG(state.gameType, 0, [&loaded](bool result) { loaded = result; });
	// The game can be played before a neutral picture too.
	if (!loaded)
		Log::Error("The background of the region cannot be loaded");
}

Task<> BGLayerManager::LoadBG(eGameType gameType, int32_t bgType, std::function<void(bool)> onComplete) {
	const GameMode& mode = GameMode::Of(gameType);
	const bool region = mode.land == eLand::Region;
	const std::vector<Ref<BGLayer>>& layers = region ? stageBattleBgLayers : otherBattleBgLayer;
	int32_t index = region ? int32_t(GameState::Current().stageMode) : mode.background;
	// A mode either names its own background or leaves it to the caller, who then gives it in
	// bgType.
	if (index == GameMode::askedBackground)
		index = bgType;
	bool result = true;
	// An index outside the list loads nothing and still reports true.
	if (index >= 0 && index < int32_t(layers.size()))
		co_await layers[size_t(index)]->InitAsync([&result](bool loaded) { result = loaded; });
	if (onComplete)
		onComplete(result);
}

const std::vector<Ref<BGLayer>>& BGLayerManager::GetBGLayers() const {
	// Goes by the game state and not by currentBGMode, so the game type must already fit the mode
	// given to SetBg, or SetPosition would move a layer of the other list.
	return GameState::Current().InStages() ? stageBattleBgLayers : otherBattleBgLayer;
}

int32_t BGLayerManager::GetCurrentIndex() const {
	// Needs at least one layer: an empty list would give clamp an upper bound of -1, below its
	// lower one.
	return std::clamp(currentIndex, 0, int32_t(GetBGLayers().size()) - 1);
}

BGLayer& BGLayerManager::GetCurrent() const {
	return *GetBGLayers()[size_t(GetCurrentIndex())];
}

void BGLayerManager::SetBg(eBGMode bgMode, int32_t index) {
	const bool stages = bgMode == eBGMode::StageBattle;
	// -1 asks for a choice: the region of the current stage, or a random land in the other
	// battles.
	if (index == -1)
		index = stages ? int32_t(GameState::Current().stageMode) : Game::Current().random.Range(0, 3);
	currentBGMode = bgMode;
	currentIndex = index;
	xPos = 0;
	stageBattleBGContainer->SetActive(stages);
	dungeonBattleBGContainer->SetActive(!stages);
	const std::vector<Ref<BGLayer>>& layers = stages ? stageBattleBgLayers : otherBattleBgLayer;
	for (size_t i = 0; i < layers.size(); i++) {
		// currentIndex keeps the number as it was asked for, so the clamp is repeated here: with 4
		// layers, index 6 shows layer 3.
		layers[i]->SetShow(i == size_t(std::clamp(index, 0, int32_t(layers.size()) - 1)));
		layers[i]->SetPosition(0);
	}
}

void BGLayerManager::SetPosition(float pos) {
	xPos = pos;
	GetCurrent().SetPosition(pos);
}

Vector2 BGLayerManager::GetCurPos() const {
	return GetCurrent().GetCurPos();
}

std::string BGLayerManager::GetCurTextureName() const {
	return GetCurrent().GetCurTextureName();
}

int32_t BGLayerManager::GetBGCount() const {
	return GetCurrent().GetBGCount();
}

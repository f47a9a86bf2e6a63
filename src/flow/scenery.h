#pragma once

#include "battle/screens/bg_layer.h"
#include "data/game_flow.h"
#include "engine/binding.h"
#include "foundation/enum.h"
#include "foundation/game_kinds.h"
#include "foundation/singleton.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class Camera;

ENUM(eBGTheme, None, Forest, Desert, Winter, Arena, Swamp, RockArea, Island)

// The land behind the fights: one background for each region, others for the modes. Only one shows at a time.
class BGLayerManager : public SingletonMono_Destroyable<BGLayerManager> {
public:
	// Loads and shows the land of the first region.
	void Init();
	bool finishedLoading = false;

	// Loads the land of the region that is played.
	Task<> LoadRegion();
	// Loads what a mode is about to show. `bgType` chooses among the backgrounds of dungeons, explorations and raids.
	Task<> LoadBG(eGameType gameType, int32_t bgType, std::function<void(bool)> onComplete);
	// Index -1 takes that of the region, or any of the first three in other modes.
	void SetBg(eBGMode bgMode, int32_t index);

	// In pixels of the interface; a screen is 720 wide.
	void SetPosition(float pos);
	float GetCurPosX() const { return xPos; }
	Vector2 GetCurPos() const;
	std::string GetCurTextureName() const;
	// The screens after which the land begins anew.
	int32_t GetBGCount() const;

	const std::vector<Ref<BGLayer>>& GetBGLayers() const;
	int32_t GetCurrentIndex() const;

	void Made() override;

private:
	Task<> coInit();
	BGLayer& GetCurrent() const;

	Ref<Node> stageBattleBGContainer;
	Ref<Node> dungeonBattleBGContainer;
	std::vector<Ref<BGLayer>> stageBattleBgLayers;
	std::vector<Ref<BGLayer>> otherBattleBgLayer;
	BIND(BGLayerManager, stageBattleBGContainer, dungeonBattleBGContainer, stageBattleBgLayers, otherBattleBgLayer)

	int32_t currentIndex = 0;
	float xPos = 0;
	eBGMode currentBGMode = eBGMode::StageBattle;
};

// What surrounds a fight: the cameras that fit it to the screen, the air of the region, and the way from one stage to
// the next.
class Scenery : public SingletonMono_Destroyable<Scenery> {
public:
	static void Join(GameFlow& flow);
	void Made() override;

	// The other battle cameras follow the first.
	void SetSyncCamera();
	void SetMainCameraSize(float size);
	void ResetEnvironment();
	// After a change of the screen's shape.
	void ChangeCameraSize();
	Camera* GetUnitCamera() const;
	float GetBattleCameraOffsetY() const { return battleCameraOffsetY; }

	eBGTheme GetTheme() const;
	void AllEnvDeactive();
	void ActiveRandomEnv();

	// The heroes walk on by a screen, or fall back by one. The index plays no part.
	Task<> coChangeBG(int32_t curBgIndex, bool next);
	bool finishedChangeBG = true;
	bool readyToNextBattle = false; // a walk to the next stage waits for it

private:
	const std::vector<Ref<Node>>* GetEnvList(eBGTheme theme) const;

	std::vector<Ref<Camera>> mainCamera;
	float battleCameraOffsetY = 0;

	std::vector<Ref<Node>> envForestList;
	std::vector<Ref<Node>> envWinterList;
	std::vector<Ref<Node>> envDesertList;
	std::vector<Ref<Node>> envSwampList;
	std::vector<Ref<Node>> envRockAreaList;
	std::vector<Ref<Node>> envIslandList;
	BIND(Scenery, envForestList, envWinterList, envDesertList, envSwampList, envRockAreaList, envIslandList)
};

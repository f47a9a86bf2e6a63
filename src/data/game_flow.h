#pragma once

#include "engine/math.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "foundation/game_kinds.h"
#include "foundation/places.h"

#include <cstdint>
#include <functional>

ENUM(eBGMode, StageBattle, OtherBattle)

// What features ask of the game's course, which lies above them. All of it may be called at any moment of a battle.
class StageControl {
public:
	virtual void RestartStage(bool changeTheme) = 0;
	virtual void StopStartCoroutine() = 0;
	// Ends the stage without a result. It stands still until `RestartStage`.
	virtual void StopStage() = 0;
	virtual void SetCurrentStageMode(eStageMode region, bool changeBackground) = 0;
	// Loads the land of the region. Without its picture the game goes on before a neutral one.
	virtual Task<> LoadBG() = 0;
	// The land behind a mode's fight. `bgType` chooses among those of dungeons, explorations and raids.
	virtual void LoadBG(eGameType gameType, int32_t bgType, std::function<void(bool)> onComplete) = 0;
	// Index -1 takes that of the region, or any of the first three in other modes.
	virtual void SetBg(eBGMode bgMode, int32_t index) = 0;
	virtual void ActiveRandomEnv() = 0;
	virtual void SetPause(bool pause) = 0;
	virtual void ForceSave() = 0;
	virtual void Quit() = 0;

protected:
	~StageControl() = default;
};

// The road from the stages into the fight of another mode, and back.
class ModeControl {
public:
	// Loads the land as `StageControl::LoadBG` does, and only then lets `begin` pay and set the fight up. When the land
	// is missing or `begin` refuses, nothing was paid, the stages go on, and the answer is false.
	virtual Task<bool> Enter(eGameType mode, int32_t bgType, std::function<bool()> begin) = 0;
	// Back to the stages. A fight that still goes on ends here, and no result of it counts.
	virtual void Leave() = 0;
	// The player wants to leave, and is asked first. After the last blow the result leads out.
	virtual void AskToLeave() = 0;

protected:
	~ModeControl() = default;
};

// The game's course, as the features below it take part: each has one function that takes its places here, and hears
// what happens around a stage.
struct GameFlow {
	static GameFlow& Current();

	// A line beside the feature's code lets it take part from the beginning of each game:
	//
	//     static const bool joins = GameFlow::Add("ShoesManager", &ShoesManager::Join);
	static bool Add(std::string_view feature, void (*join)(GameFlow&));
	void LetAllJoin(); // in the order of their names

	StageControl* control = nullptr; // while the game's scene is there
	ModeControl* modes = nullptr;    // as long as there is a road into them

	// From the title to the first stage. Each step ends before the next one starts.
	Places<Task<>()> start{"Network",
	                       "SignIn",
	                       "ServerTime",
	                       "Player",
	                       "UnitManager",
	                       "BuffManager",
	                       "MissionManager",
	                       "StoreReviewManager",
	                       "StageJewelManager",
	                       "Region",
	                       "Progress",
	                       "FrameRate",
	                       "PowerSaving",
	                       "ChatManager",
	                       "Backgrounds",
	                       "UIManager",
	                       "TicketManager",
	                       "ShoesManager",
	                       "RebirthGodManager",
	                       "DefaultUIManager",
	                       "BlackSmithManager",
	                       "WorldBossManager",
	                       "PersonalRaidManager",
	                       "ToDoAlarmManager",
	                       "GuildBattleUI",
	                       "RepectMissionManager",
	                       "Inited",
	                       "ADMobManager",
	                       "Save",
	                       "CameraSize",
	                       "DeviceOptions",
	                       "PrefabOptions",
	                       "DefaultUI"};
	Places<Task<>()> firstStage{"MainMenu",
	                            "AccountLinkedUI",
	                            "Units",
	                            "Curtain",
	                            "Title",
	                            "CheckMailManager",
	                            "BottomMenu",
	                            "StageInfoUI",
	                            "AttendanceManager",
	                            "Signs",
	                            "CurtainOpened",
	                            "SpecialShopManager",
	                            "StoreData",
	                            "BeginnerTeam",
	                            "OfflineBattleManager",
	                            "GuideManager",
	                            "MissionInfo",
	                            "JewelEvent",
	                            "AccountLinkedInfo",
	                            "ReturnSkillCost",
	                            "Music"};

	// What tells of the stages beside them, from the left.
	Places<void()> signs{"AssetLogManager", "StageJewelUI", "RebirthUI", "TopRankerBuff", "OfflineRewardIcon"};

	// What the player is shown once all is ready, and answers before the next one comes.
	Places<Task<>()> greetings{"AttendanceReward", "RapidAccessAlert", "Guide"};

	// The steps of a frame once the game runs: the first also while it is paused, the second while the battle goes on,
	// the third also while that stands still.
	Places<void()> frame{"DataManager", "CommonData", "MineBag"};
	Places<void()> battle{"UIManager", "HeroUI", "ChatManager"};
	Places<void()> screen{"Mines"};
	Places<void()> second{"Cameras", "AttackBuff"}; // each 60th frame

	// Who answers the back key, from the front to the back: the first that says so closes what it shows. The first
	// group lies over all windows. Of the second, which ends with the fight and the way back to the main screen, an
	// open window leaves only the bag and its item.
	Places<bool()> backKeyFirst{"Advert", "PowerSaving", "GettingAsset", "Title"};
	Places<bool()> backKey{"Chat",       "PvPInfoUI", "DungeonInfoUI", "StageInfoUI",        "TeamManagement",
	                       "HeroDamage", "HeroInfo",  "ItemDetail",    "CharacterInventory", "Fight",
	                       "DefaultUI"};

	// Who takes a tap on the battlefield: the first that says so.
	Places<bool(Vector2)> fieldTouch{"DungeonInfoUI", "StageTreasureBox", "UnitManager"};

	// What multiplies the gold of a stage, and what then adds to it, as fractions.
	Places<float()> stageGoldFactor{"BuffManager"};
	Places<float()> stageGold{"TopRankerBuff", "Guild", "GuildMaster", "Store"};
	// By how many more stages a win leads on.
	Places<int32_t()> skippedStages{"ShoesManager"};

	Signal<> inited; // the managers of battle and main screen are ready
	Signal<> allInited;
	Signal<int32_t> stageStarted;
	Signal<int32_t> stageWon; // not yet the next one
	Signal<int32_t> stageLost;
	Signal<eGameType> gameTypeChanged;

	void ShowSigns() const;
	// What is played from now on.
	void SetCurrentGameType(eGameType type);
};

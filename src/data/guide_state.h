#pragma once

#include "engine/game.h"
#include "engine/signal.h"
#include "foundation/enum.h"

class Node;

// The beginner's missions, in their order.
ENUM(eMissionID, ProductSoulItem1, SummoningMiner, PlacingMiner, RefiningOre, ProductSoulItem2, StageClear1, QuestOpen,
     HeroLevelUp, AutoEquipItem, RuneEquip, ItemExtract, ItemReinforce, StageClear2, Rebirth, HeroReinforce,
     SummoningHero, PlacingHero, HeroSkillLevelUp, ReQuestOpen, HeroAutoLevelUp, DungeonClear, ArtifactPurchase,
     ArtifactAllocate, BeginnerPvP, None)

// What the screens ask about the beginner's missions. The guide writes it; without one the missions count as finished.
struct GuideState {
	static GuideState& Current() { return Game::Current().Slot<GuideState>(); }

	bool completedAllMission = true;
	eMissionID currentMission = eMissionID::None;      // none also when its task is done, until the reward is taken
	eMissionID currentMissionInAll = eMissionID::None; // whether its task is done or not
	// Raised where the player does what a mission asks for. It counts while that mission is the current one.
	Signal<eMissionID> taskDone;
	Signal<> changed;         // another mission is current, or its task is done
	Signal<Node*> arrowAsked; // for the control that the guide's arrow belongs to; nothing hides it
};

/*
 * Gives callers typed ways to open the windows about heroes, their skills and their cards. The
 * doors fix the argument types here, and the window's class has to be known only where LeadTo ties
 * it to its door.
 */
#pragma once

#include "engine/ref.h"
#include "ui/doors/door.h"

// The fixed underlying type makes these enums complete, so they can be passed by value without the
// header that lists their values.
enum class eCardType : int32_t;
enum class eOblivion : int32_t;
enum class eUserInfoType : int32_t;
class iCardInfo;
class SkillData;
class UserCharacterInfo;
struct CardPromoteInfo;
struct RecallResult;

// Any hero of any player.
DOOR(ShowHeroInfo, void(Ref<UserCharacterInfo>))
DOOR(HeroInfo, void(Ref<UserCharacterInfo>))
DOOR(ShowApplyEffectForHero, void(Ref<UserCharacterInfo>, eUserInfoType))

// Own heroes.
DOOR(HeroPromotionInfo, void(Ref<UserCharacterInfo>))
DOOR(HeroMaxStat, void(Ref<UserCharacterInfo>))
DOOR(HeroReset, void(Ref<UserCharacterInfo>))
DOOR(SelectTransferTargetHero, void(Ref<UserCharacterInfo>, eOblivion))
DOOR(MaxSilverLevelUp, void(Ref<UserCharacterInfo>))
DOOR(MaxReinforceLevelUp, void(Ref<UserCharacterInfo>))

DOOR(SkillInfo, void(Ref<SkillData>, bool isMine))

DOOR(ShowCards, void(eCardType))
DOOR(ShowHeroStatInfo, void(Ref<iCardInfo>))
DOOR(RecallCards, void(eCardType))
DOOR(ShowRecallLevelInfo, void(eCardType))
// What has been done already.
DOOR(RecallCardsResult, void(eCardType, const RecallResult&))
DOOR(CardPromotionAllResult, void(eCardType, const std::vector<CardPromoteInfo>&))

/*
 * Runs the chain of beginner missions: it finds the current one, notices when its task is done,
 * pays its reward and moves on. Signals and UpdateInfo both end in CompleteIf, which acts only on
 * the current mission; Claim or PassUntil then marks the reward as given, and that alone lets the
 * next mission become current. TellState copies the position into the shared GuideState after such
 * changes, but only once Begin has run. The chain itself is nothing but two flags per mission, and
 * the current one is worked out from them each time.
 */
#include "guide/mission_data.h"

#include "data/boosts.h"
#include "data/game_flow.h"
#include "data/item_kinds.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "data/rewards.h"
#include "data/signals.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "guide/quest_data.h"
#include "heroes/user_character_data.h"
#include "items/inventory_manager.h"
#include "items/user_artifact_data.h"
#include "mining/user_miner_data.h"

#include <algorithm>

namespace {

const RegisterPart<MissionData> part(10);

using enum eAssetType;

constexpr int32_t lastStageOfBeginners = 299; // of the first region
constexpr int32_t lastStageOfBeginnerPvP = 100;
constexpr auto firstRune = eItemID(2001), secondRune = eItemID(2002);
constexpr eMissionID lastOfVillage = eMissionID::ProductSoulItem2;

// Either an amount or pieces of an item.
struct Reward {
	eAssetType type{};
	int32_t amount = 0;
	eItemID item{};
	eItemQuality quality{};
};

constexpr Reward Items(eItemID item, eItemQuality quality = eItemQuality::C, int32_t amount = 1) {
	return {Item, amount, item, quality};
}

struct Mission {
	const char* title;
	// Filled from the front, since GetReward stops at the first entry whose amount is 0.
	Reward rewards[3];
	int32_t stage = 0; // to clear
};

// The row number is the mission ID and also the position in the save, so the order must follow
// eMissionID. The assertion checks only the number of rows.
constexpr Mission missions[] = {
    {"영혼의 장비 제작하기", {{Gold, 1000}}},
    {"광부 소환하기", {{Gold, 1000}}},
    {"광부 배치하기", {{Gold, 1000}}},
    {"광물 정제하기", {{Gold, 1000}}},
    {"영혼의 장비 제작하기", {{Gold, 1000}}},
    {"{0} 스테이지 클리어하기", {{Gold, 1000}}, 5},
    {"퀘스트 오픈하기", {{Silver, 500000}}},
    {"영웅 레벨업하기", {Items(eItemID::ClothArmor), Items(eItemID::LeatherArmor), Items(eItemID::ChainArmor)}},
    {"장비 자동 착용하기", {Items(firstRune, eItemQuality::B), Items(secondRune, eItemQuality::B)}},
    {"룬 장착하기", {Items(eItemID::Bow), Items(eItemID::Staff)}},
    {"장비 아이템 분해하기",
     {Items(eItemID::Essence, eItemQuality::C, 128), Items(eItemID::Metal, eItemQuality::C, 32),
      Items(eItemID::Sword)}},
    {"장비 아이템 강화하기", {{Gold, 100}}},
    {"{0} 스테이지 클리어하기", {{Gold, 2000}}, 10},
    {"환생하기", {{Gold, 2000}}},
    {"영웅 강화하기", {{Gold, 1000}}},
    {"영웅 소환하기", {{Gold, 1000}}},
    {"새 영웅 배치하기", {{Gold, 1000}}},
    {"영웅 스킬 레벨업하기", {{Gold, 1000}}},
    {"리셋된 퀘스트 다시 오픈하기", {{Silver, 500000}}},
    {"영웅 레벨업 자동화 하기", {{Gold, 1000}}},
    {"던전 클리어하기", {{Gold, 1000}}},
    {"유물 구입하기", {{Gold, 1000}}},
    {"유물 배치하기", {{Gold, 1000}}},
    {"초보자 PvP 검색하기", {{Jewel, 30}}},
};
static_assert(std::size(missions) == size_t(eMissionID::None));

const Mission& RowOf(eMissionID mission) {
	return missions[size_t(mission)];
}

} // namespace

std::string MissionInfo::GetTitle() const {
	return Format(Locale::Text(RowOf(missionID).title), RowOf(missionID).stage);
}

std::vector<AssetInfoClass> MissionInfo::GetReward() const {
	std::vector<AssetInfoClass> rewards;
	for (const Reward& reward : RowOf(missionID).rewards) {
		if (reward.amount == 0)
			break;
		AssetInfoClass& asset = rewards.emplace_back();
		asset.assetType = reward.type;
		asset.amount = reward.amount;
		asset.itemID = int32_t(reward.item);
		asset.itemQuility = int32_t(reward.quality);
	}
	return rewards;
}

MissionData::MissionData(UserData& owner) : SavePart(owner) {
	// Position and ID agree from here on. PassUntil and Read rely on that, so the list must not be
	// sorted or shortened.
	for (size_t i = 0; i < std::size(missions); i++)
		missionList.emplace_back(eMissionID(i));
}

void MissionData::Join(GameFlow& flow) {
	flow.start.Fill("MissionManager", OfPlayer(&MissionData::Begin));
	flow.firstStage.Fill("MissionInfo", OfPlayer(&MissionData::UpdateInfo));
}

static const bool joins = GameFlow::Add("MissionData", &MissionData::Join);

void MissionData::Begin() {
	// Has to come before TellState, which does nothing while this is false.
	inForce = true;
	PlayerSignals::Current().stageCleared.Connect(this, &MissionData::OnStageCleared);
	GuideState::Current().taskDone.Connect(this, [this](eMissionID mission) { CompleteIf(mission, true, true); });
	TellState();
}

// -- the chain

const MissionInfo* MissionData::GetCurrentMission() const {
	if (owner.GetRealMaxStage(eStageMode::Forest) > lastStageOfBeginners)
		return nullptr;
	// A completed mission stays current until its reward is taken, so the chain never runs ahead
	// of an unclaimed reward.
	const auto current = std::ranges::find_if_not(missionList, &MissionInfo::IsOver);
	return current == missionList.end() ? nullptr : &*current;
}

MissionInfo* MissionData::FindCurrent() {
	return const_cast<MissionInfo*>(GetCurrentMission());
}

void MissionData::TellState() {
	if (!inForce)
		return;
	const MissionInfo* const current = GetCurrentMission();
	GuideState& guide = GuideState::Current();
	const eMissionID inAll = current ? current->missionID : eMissionID::None;
	// The two IDs differ while a reward waits: currentMissionInAll still names the mission,
	// whereas currentMission is already None because there is no task left.
	const eMissionID open = current && !current->completed ? inAll : eMissionID::None;
	// TellState is called freely, even when nothing may have moved, so listeners are only woken
	// when one of the three values differs.
	if (guide.completedAllMission == !current && guide.currentMissionInAll == inAll && guide.currentMission == open)
		return;
	guide.completedAllMission = !current;
	guide.currentMissionInAll = inAll;
	guide.currentMission = open;
	guide.changed();
}

void MissionData::SetCompleteCurrentMission(bool showToolTip) {
	MissionInfo* const current = FindCurrent();
	// A mission that is already completed is left alone, so missionCompleted is raised once for
	// it, however often its task is reported.
	if (!current || current->completed)
		return;
	current->completed = true;
	// GuideState is brought up to date first, so that whoever hears missionCompleted finds the new
	// position there.
	TellState();
	missionCompleted(*current, showToolTip);
}

void MissionData::CompleteIf(eMissionID mission, bool done, bool showToolTip) {
	const MissionInfo* const current = GetCurrentMission();
	// A task reported before its mission is current is dropped here. UpdateInfo makes up for it
	// where the result can still be read from the player's data.
	if (done && current && current->missionID == mission)
		SetCompleteCurrentMission(showToolTip);
}

void MissionData::OnStageCleared(const StageCleared& cleared) {
	for (const eMissionID mission : {eMissionID::StageClear1, eMissionID::StageClear2})
		CompleteIf(mission, cleared.stage >= RowOf(mission).stage, true);
	// Needed even if neither mission was completed, because a record above lastStageOfBeginners
	// ends the chain.
	TellState();
}

// Compares the tasks that leave a lasting trace with the player's data. At most one of these calls
// can take effect, since completing a mission does not make the next one current; Claim therefore
// runs this again after each reward.
void MissionData::UpdateInfo() {
	if (const UserArtifactData* const artifacts = owner.Find<UserArtifactData>()) {
		CompleteIf(eMissionID::ArtifactPurchase, artifacts->IsPurchasedMissionItem(), false);
		CompleteIf(eMissionID::ArtifactAllocate, artifacts->IsAllocatedMissionItem(), false);
	}
	const UserMinerData* const miners = owner.Find<UserMinerData>();
	CompleteIf(eMissionID::PlacingMiner, miners && miners->GetAllocatedMiner(eMineType::Mine1), true);
	// After the first rebirth its points can be gone before the mission asks for them.
	CompleteIf(eMissionID::HeroReinforce,
	           std::ranges::any_of(owner.Get<UserCharacterData>().characterList,
	                               [](const UserCharacterInfo& hero) { return hero.reinforceLevel > 0; }),
	           true);
	UserCharacterData& heroes = owner.Get<UserCharacterData>();
	const UserCharacterData::HeroList team = heroes.GetAllocatedCharacterList(-1);
	// Only the first hero of the team counts, and he must have reached his silver level limit. An
	// empty team leaves the mission open.
	CompleteIf(eMissionID::HeroLevelUp, !team.empty() && team[0]->silverLevel >= team[0]->GetLimitSilverMaxLevel(),
	           true);
	// Quests still waiting for their stage do not hinder this, as IsOpenedAllQuest asks only
	// whether one could be opened now.
	for (const eMissionID mission : {eMissionID::QuestOpen, eMissionID::ReQuestOpen})
		CompleteIf(mission, owner.Get<QuestData>().IsOpenedAllQuest(), true);
	const Boosts* const boosts = owner.Find<Boosts>();
	CompleteIf(eMissionID::HeroAutoLevelUp, boosts && boosts->IsAutoLevelingUp(), true);
	// From there on the search for beginners is closed.
	const int32_t stage = owner.GetRealMaxStage(eStageMode::Forest);
	CompleteIf(eMissionID::BeginnerPvP, stage >= lastStageOfBeginnerPvP, true);
	for (const eMissionID mission : {eMissionID::StageClear1, eMissionID::StageClear2})
		CompleteIf(mission, stage >= RowOf(mission).stage, true);
	// After a claim the next mission is current although nothing above may have completed it, so
	// the position has to be told in any case.
	TellState();
}

// -- rewards

MissionClaim MissionData::Claim() {
	MissionInfo* const current = FindCurrent();
	if (!current || !current->completed)
		return {eOutcome::NotReached, {}};
	const std::vector<AssetInfoClass> rewards = current->GetReward();
	// Checked for all rewards together and before anything changes, so a refused claim can be
	// repeated once there is room.
	if (!owner.Get<InventoryManager>().HasRoomFor(rewards))
		return {eOutcome::NoRoom, {}};
	current->getReward = true;
	// Handed over one by one, so that each gets its own source text, such as "MissionItem:
	// StageClear2(2000)".
	for (const AssetInfoClass& reward : rewards)
		Util::GiveRewards(owner, {reward},
		                  Format("MissionItem: {0}({1})", EnumName(current->missionID), reward.amount));
	UpdateInfo();
	owner.Save();
	return {eOutcome::Done, rewards};
}

bool MissionData::Pass() {
	const MissionInfo* const current = GetCurrentMission();
	// With the chain ended or the current mission beyond ProductSoulItem2, everything left is
	// skipped.
	if (!current || current->missionID > lastOfVillage) {
		PassAllMission();
		return false;
	}
	// StageClear1 is skipped along with the village, so the player goes on with QuestOpen.
	PassUntil(eMissionID::StageClear1);
	return true;
}

void MissionData::PassAllMission() {
	PassUntil(missionList.back().missionID);
}

void MissionData::PassUntil(eMissionID last) {
	for (MissionInfo& mission : missionList) {
		if (mission.missionID > last)
			break;
		mission.completed = true;
		// Mails the reward only where the flag was still unset. A mission completed but not
		// claimed is thus paid, and one already claimed is not paid twice.
		if (!std::exchange(mission.getReward, true))
			Util::SendMail(owner, mission.GetTitle(), mission.GetReward());
	}
	TellState();
	owner.Save();
}

// -- saving

std::string MissionData::Write() {
	// Only the two flags are kept, without the ID; a state is matched to its mission by position
	// alone.
	return Whole(std::vector<MissionInfoClass>(missionList.begin(), missionList.end()));
}

void MissionData::Read(const std::string& text) {
	// Text that cannot be read counts as an empty list and leaves the missions as they are.
	const auto states =
	    Util::Deserialize<std::vector<MissionInfoClass>>(text).value_or(std::vector<MissionInfoClass>());
	// A save with fewer entries leaves the later missions untouched, and surplus entries are
	// ignored.
	for (size_t i = 0; i < std::min(states.size(), missionList.size()); i++)
		static_cast<MissionInfoClass&>(missionList[i]) = states[i];
}

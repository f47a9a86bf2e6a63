/*
 * Keeps the on and off state of four timed boosts, whose remaining time lies in the player's save
 * record. AddBuff, the asset signal, the change of game mode and the regular check in Update all
 * end in SetEnable, which decides whether a boost may be on and tells the listeners. BuyHours adds
 * payment in front of AddBuff. Init must first correct the stored end times, because SetEnable
 * relies on them.
 */
#include "shop/buff_manager.h"

#include "battle/battle_state.h"
#include "data/game_flow.h"
#include "data/game_mode.h"
#include "data/guide_state.h"
#include "data/guild_research.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "heroes/auto_leveling.h"
#include "items/artifact_data.h"
#include "items/inventory_manager.h"
#include "items/user_artifact_data.h"
#include "mining/refinery_boosts.h"

#include <algorithm>
#include <cmath>

using enum eBuffMenuType;

namespace {

const RegisterPart<BuffManager> part;

constexpr eBuffMenuType boosts[] = {Speed, AutoLevelUp, AutoExtract, StageGold2x};

// One row for each value of eBuffMenuType, in the same order, since RowOf uses the value as index.
// The pointers name the save record's functions for that boost; a null one marks a cell without
// time.
struct BoostRow {
	const char* name = "";
	const char* on = "";
	const char* off = "";
	void (UserSaveData::*add)(int64_t) = nullptr;
	bool (UserSaveData::*isRunning)() = nullptr;
	std::string (UserSaveData::*timeLeft)(bool) const = nullptr;
};

// clang-format off
constexpr BoostRow rows[] = {
	{}, // the screen tells of the pause itself
	{"게임속도 2배속", "게임 속도 2배속이 활성화 되었습니다.", "게임 속도 2배속이 비활성화 되었습니다.",
	 &UserSaveData::AddSpeedTime, &UserSaveData::IsRemainSpeedTime, &UserSaveData::GetRemainTimeForSpeed},
	{"자동 레벨업", "자동 레벨업이 활성화 되었습니다.", "자동 레벨업이 일시정지 되었습니다.",
	 &UserSaveData::AddAutoLevelUpTime, &UserSaveData::IsRemainAutoLevelUpTime, &UserSaveData::GetRemainTimeForAutoLevelUp},
	{"자동 아이템 판매", "자동 아이템 분해가 활성화 되었습니다.", "자동 아이템 분해가 일시정지 되었습니다.",
	 &UserSaveData::AddAutoExtractTime, &UserSaveData::IsRemainAutoExtractTime, &UserSaveData::GetRemainTimeForAutoExtract},
	{"스테이지 골드 획득 2배 버프", "스테이지 클리어 골드 획득 2배 버프가 활성화 되었습니다.",
	 "스테이지 클리어 골드 획득 2배 버프가 일시정지 되었습니다.",
	 &UserSaveData::AddGoldBuffTime, &UserSaveData::IsRemainGoldBuffTime, &UserSaveData::GetRemainTimeForGoldBuff},
};
// clang-format on

// What is sold by the hour.
struct HoursRow {
	eBuffMenuType type = Pause;
	int32_t most = 0;
	eAssetType asset = eAssetType::Jewel;
	int64_t (*price)(int32_t hours) = nullptr;
	eMasterResearchType discount{};
	void (*count)(UserData& player, int32_t hours) = nullptr;
};

constexpr HoursRow hoursForSale[] = {
    {AutoLevelUp, 24, eAssetType::Jewel, &UserData::GetJewelAmountForAutoLevelUp,
     eMasterResearchType::AutoLevelUpNeedJewelDecrease,
     [](UserData& player, int32_t hours) { player.IncreaseAutoLevelUpHour(hours); }},
    {AutoExtract, 168, eAssetType::Gold, &UserData::GetGoldAmountForAutoExtract,
     eMasterResearchType::AutoExtractNeedGoldDecrease,
     [](UserData& player, int32_t hours) { player.IncreaseAutoExtractHour(hours); }},
};

// Meant for the two types that have a row, AutoLevelUp and AutoExtract; unlike RowOf it has no
// empty row to fall back on.
const HoursRow& HoursOf(eBuffMenuType type) {
	return *std::ranges::find(hoursForSale, type, &HoursRow::type);
}

// A beginner's mission asks for an hour, which costs nothing.
bool IsMission(eBuffMenuType type) {
	return type == AutoLevelUp && GuideState::Current().currentMission == eMissionID::HeroAutoLevelUp;
}

// What was left when the game was played last is left now, also when the clock was ahead then.
void BringBackBoosts(UserSaveData& save) {
	// Positive when the save was made later than the present clock says. Saved at 12:00 with an
	// end at 12:30 and loaded at 11:00, this is 3600 seconds, and the end moves to 11:30: half an
	// hour is left, as before.
	const int64_t ahead = Util::GetDiffSec(save.loadedSaveTime, Util::Now());
	if (ahead <= 0)
		return;
	for (std::string* const end :
	     {&save.finishSpeedTime, &save.finishAutoLevelUpTime, &save.finishAutoExtractTime, &save.finishGoldBuffTime})
		if (!end->empty())
			*end = Util::GetAddTime(*end, -ahead);
	Util::BringBackRefineryBoosts(ahead);
	// Brings the save time back to the present as well, so that another call does not shift the
	// ends twice.
	save.loadedSaveTime = Util::Now();
}

const BoostRow& RowOf(eBuffMenuType type) {
	// A type outside the table gets empty texts and null pointers, so callers test the member they
	// need and not the range.
	static constexpr BoostRow none;
	return size_t(type) < std::size(rows) ? rows[size_t(type)] : none;
}

} // namespace

void BuffManager::Join(GameFlow& flow) {
	flow.start.Fill("BuffManager", OfPlayer(&BuffManager::Init));
	flow.stageGoldFactor.Fill("BuffManager", [] { return Mine<BuffManager>().GetStageGoldFactor(); });
}

static const bool joins = GameFlow::Add("BuffManager", &BuffManager::Join);

BuffManager::BuffManager(UserData& owner) : UserPart(owner) {
	// Rewards bring time too.
	PlayerSignals::Current().assetChanged.Connect(this, [this](const AssetChange& change) {
		// The member has to be named through this, because plain owner would mean the
		// constructor's parameter, which the lambda does not capture. The handler adds no time; it
		// switches the boost on.
		if (this->owner.IsMyData() && change.type == eAssetType::Speed)
			SetEnable(Speed, true);
		else if (this->owner.IsMyData() && change.type == eAssetType::GoldBuff)
			SetEnable(StageGold2x, true);
	});
}

void BuffManager::Init() {
	// Comes before SetAll, which asks each boost whether time is left.
	BringBackBoosts(owner.userSaveData);
	GameFlow::Current().gameTypeChanged.Connect(this, &BuffManager::OnGameType);
	SetAll(true);
}

bool BuffManager::AddBuff(eBuffMenuType type, int64_t durationSec) {
	const BoostRow& row = RowOf(type);
	if (!row.add)
		return false;
	UserSaveData& save = owner.userSaveData;
	(save.*row.add)(durationSec);
	// The time must be there first, or SetEnable would leave the boost off. While boosts are
	// hidden the time is still added, but the boost stays off.
	SetEnable(type, true);
	return true;
}

int32_t BuffManager::GetMaxHours(eBuffMenuType type) {
	return IsMission(type) ? 1 : HoursOf(type).most;
}

int64_t BuffManager::GetPrice(eBuffMenuType type, int32_t hours) const {
	if (IsMission(type))
		return 0;
	const int64_t price = HoursOf(type).price(hours);
	const GuildResearch* const guild = owner.Find<GuildResearch>();
	if (!guild)
		return price;
	// 5 % in 32 bits is a little less than that, and the price would be one too high.
	const int64_t percent = Util::ToWhole(std::round(guild->GetMasterEffectValue(HoursOf(type).discount) * 100));
	// The discount is rounded down, so the price is rounded in favour of the higher one: 5 % of
	// 150 is 7, which leaves 143. Dividing before multiplying would lose up to 99 units of the
	// price.
	return price - price * percent / 100;
}

Outcome BuffManager::BuyHours(eBuffMenuType type, int32_t hours) {
	if (hours < 1 || hours > GetMaxHours(type))
		return eOutcome::NotOffered;
	const HoursRow& row = HoursOf(type);
	// Taken once, so that the amount asked for and the amount named in a refusal are the same.
	const int64_t price = GetPrice(type, hours);
	if (!owner.ConsumeAsset(row.asset, price))
		return NotEnough(row.asset, price);
	if (type == AutoLevelUp)
		owner.Get<AutoLeveling>().Reset();
	// Widened before multiplying; 168 hours make 604800 seconds.
	AddBuff(type, int64_t(hours) * 3600);
	row.count(owner, hours);
	// Reported after the limit and the price were settled, because both depend on the mission
	// still being current.
	if (IsMission(type))
		GuideState::Current().taskDone(eMissionID::HeroAutoLevelUp);
	owner.Save();
	return eOutcome::Done;
}

bool BuffManager::SetEnable(eBuffMenuType type, bool enable) {
	// The wish alone is not enough: the mode must allow boosts and time must be left. Switching
	// off always works.
	const bool on = enable && !hidden && IsRemainTime(type);
	enabled.at(size_t(type)) = on;
	// The boosted speed is twice the usual 1.5.
	if (type == Speed && owner.IsMyData())
		BattleState::Current().userSpeed = on ? 3.0f : 1.5f;
	// Not before the start is over: the list of what must never be taken apart comes late.
	if (type == AutoExtract && on && owner.IsMyData() && GameState::Current().inited)
		owner.Get<InventoryManager>().AutoSell(DismantleFilter::OfPlayer());
	// Sent even when the state is the same as before, since more time for a running boost matters
	// to listeners too.
	changed(type, on);
	return on;
}

void BuffManager::SetAll(bool enable) {
	for (const eBuffMenuType type : boosts)
		SetEnable(type, enable);
}

bool BuffManager::IsRemainTime(eBuffMenuType type) const {
	const BoostRow& row = RowOf(type);
	// The null test comes first, so Pause answers false without a call.
	return row.isRunning && (owner.userSaveData.*row.isRunning)();
}

std::string BuffManager::GetRemainTime(eBuffMenuType type, bool shortInfo) const {
	const BoostRow& row = RowOf(type);
	return row.timeLeft ? (owner.userSaveData.*row.timeLeft)(shortInfo) : std::string();
}

float BuffManager::GetStageGoldFactor() const {
	// IsEnable also looks at the time, so the factor falls to 1 at the end of the boost, even
	// before Update has switched it off.
	return IsEnable(StageGold2x) ? GetStageGoldMultiplier() : 1;
}

float BuffManager::GetStageGoldMultiplier() const {
	// The artifact's value is added to the 2 and does not multiply it: a value of 0.5 gives 2.5.
	return 2 + owner.Get<UserArtifactData>().GetAllocatedAbilityValue(eArtifactAbilityType::EternalGoldenGrail);
}

std::string BuffManager::GetBuffName(eBuffMenuType type) {
	const std::string_view name = RowOf(type).name;
	return name.empty() ? std::string() : Locale::Text(name);
}

std::string BuffManager::GetNotice(eBuffMenuType type, bool enabled) {
	const std::string_view notice = enabled ? RowOf(type).on : RowOf(type).off;
	return notice.empty() ? std::string() : Locale::Text(notice);
}

void BuffManager::Update() {
	if (FrameNumber() % 120 != 0 || !GameState::Current().inited)
		return;
	// Looks at boosts that are still marked as on, so the end of each is told once and not at
	// every check.
	for (const eBuffMenuType type : boosts)
		if (enabled[size_t(type)] && !IsRemainTime(type))
			SetEnable(type, false);
}

void BuffManager::OnGameType(eGameType type) {
	const bool hide = !GameMode::Of(type).boosts;
	// The new value must be stored before SetAll, because SetEnable reads it. Moving between two
	// modes with the same rule changes nothing; coming back switches on each boost with time left,
	// also one the player had paused.
	if (std::exchange(hidden, hide) != hide)
		SetAll(!hide);
}

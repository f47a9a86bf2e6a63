/*
 * Works out what miners can dig and learn, assigns them to mines, and loads and saves their
 * records. UserMinerData owns the miners and keeps the rule of one miner to a mine; UserMinerInfo
 * derives speeds, loads and prices from kind, quality, grade and mine level. While a miner works,
 * DeliverLoad puts ore into the village bag and adds experience, and LevelUpMine later turns
 * experience, cards and gold into a level. The calculations rely on levels of at least 1, which
 * Read enforces for loaded records.
 */
#include "mining/user_miner_data.h"

#include "data/guide_state.h"
#include "data/name_table.h"
#include "data/qualities.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "heroes/card_data.h"
#include "mining/mining_signals.h"
#include "mining/user_village_data.h"

#include <algorithm>
#include <cmath>

namespace {

const RegisterPart<UserMinerData> part(16);

struct MinerRow {
	const char* name;
	const char* info;
	float speed, amount, walking, exp;
};

// Indexed by minerType, so the rows must stay in the order of that enum. Walking is a base speed;
// the other three numbers are factors around 1.
constexpr MinerRow kinds[] = {
    {"토르간", "다른 광부에 비해 채광 속도가 빠르지만 채광중인 광산에 대한 채광 경험치 획득량이 적습니다.", 1.1f, 1.0f,
     0.5f, 0.8f},
    {"도린", "다른 광부에 비해 채광을 더 많이하지만 이동 속도가 느립니다.", 1.0f, 1.2f, 0.3f, 1.0f},
    {"케른", "다른 광부에 비해 이동 속도가 빠르지만 채광 속도가 느립니다.", 0.9f, 1.0f, 0.70000005f, 1.0f},
    {"그로드", "다른 광부에 비해 채광중인 광산에 대한 채광 경험치를 더 많이 획득하지만 채광량이 적습니다.", 1.0f, 0.8f,
     0.5f, 1.2f},
};

constexpr int32_t idsOfAKind = 30; // the first three of them are its tiers
constexpr float highestSpeed = 10;

// Rounding up keeps a small positive amount from becoming nothing.
int32_t RoundUp(float value) {
	return Util::ToWhole<int32_t>(std::ceil(value));
}

float Power(int32_t base, double exponent) {
	return float(std::pow(double(base), exponent));
}

} // namespace

MiningSignals& MiningSignals::Current() {
	return Game::Current().Slot<MiningSignals>();
}

// -- one miner

UserMinerInfo::UserMinerInfo(UserData& owner, eMinerID minerID)
    : owner(owner), quality(int32_t(minerID) % idsOfAKind), minerType(eMinerType(int32_t(minerID) / idsOfAKind)) {
	// The id has been split above: 31 is quality 1 of kind 1, and 62 is quality 2 of kind 2. Ids
	// must stay below 120 to find a row among the four kinds.
	id = minerID;
}

iCardInfo* UserMinerInfo::GetCard() const {
	const MinerCardData* const cards = owner.Find<MinerCardData>();
	return cards ? cards->GetCard(int32_t(id)) : nullptr;
}

int32_t UserMinerInfo::GetHaveCardCount() const {
	const iCardInfo* const card = GetCard();
	return card ? card->GetCount() : 0;
}

std::string UserMinerInfo::GetMinerName() const {
	return Locale::Text(kinds[size_t(minerType)].name);
}

std::string UserMinerInfo::GetMinerInfo() const {
	return Locale::Text(kinds[size_t(minerType)].info);
}

std::string UserMinerInfo::GetStarPrefab() const {
	return Util::GetStarPrefab(grade);
}

int32_t UserMinerInfo::GetStarCount() const {
	return Util::GetStarCount(grade);
}

std::optional<eMineType> UserMinerInfo::GetAllocatedMineType() const {
	return IsAllocated() ? std::optional(eMineType(mineID)) : std::nullopt;
}

void UserMinerInfo::SetAllocated(eMineType mine) {
	// The mine and the start time belong together: SetUnAllocated clears both. Whoever holds the
	// mine already is not looked for here, which is the task of PlaceMiner.
	mineID = int32_t(mine);
	lastGetExpTime = Util::Now();
}

void UserMinerInfo::SetUnAllocated() {
	mineID = noMine;
	lastGetExpTime.clear();
}

float UserMinerInfo::GetMiningSpeed() const {
	// The bonuses multiply: the first kind at quality 2 and grade 1 gets 1.1 * 1.6 * 1.2, about
	// 2.11.
	const float speed = kinds[size_t(minerType)].speed * (1 + 0.3f * float(quality)) * (1 + 0.2f * float(grade));
	return std::clamp(speed, 0.0f, highestSpeed);
}

float UserMinerInfo::GetMoveSpeed() const {
	const float speed = kinds[size_t(minerType)].walking * (1 + 0.2f * float(quality)) * (1 + 0.15f * float(grade));
	return std::clamp(speed, 0.0f, highestSpeed);
}

int32_t UserMinerInfo::GetMiningAmount() const {
	// The second kind at quality 1 and grade 2 gives 1.2 * 1.6 * 1.6 = 3.072, so 4.
	return RoundUp(kinds[size_t(minerType)].amount * (1 + 0.6f * float(quality)) * (1 + 0.3f * float(grade)));
}

int32_t UserMinerInfo::GetMiningAmount(eMineType mine) const {
	// Starts from the amount that is already rounded up, then rounds again. With a base of 4,
	// level 5 makes 1.5 * 4 = 6 before the mine's own rate.
	return RoundUp((1 + 0.1f * float(GetMineLevel(mine))) * float(GetMiningAmount()) *
	               Util::GetDefaultMiningRate(mine));
}

int32_t UserMinerInfo::GetOfflineMiningAmount(eMineType mine, int32_t minutes) const {
	// Counts a fifth of a load for each minute, whatever the miner's speeds: 60 minutes at 6 a
	// load bring 72. The product is made in 64 bits, and only the total is rounded.
	return RoundUp(0.2f * float(int64_t(minutes) * GetMiningAmount(mine)));
}

int32_t UserMinerInfo::GetIncreaseExpAmount() const {
	// The second kind at quality 1 and grade 2 learns 1.3 * 1.5 * 10 = 19.5, so 20 for each load.
	return RoundUp(kinds[size_t(minerType)].exp * (1 + 0.3f * float(quality)) * (1 + float(grade) / 4) * 10);
}

float UserMinerInfo::GetMiningRateForLevel(eMineType mine, int32_t plusLevel) const {
	return float(GetMineLevel(mine) + plusLevel) * 0.1f;
}

void UserMinerInfo::SetExp(eMineType mine, int64_t exp) {
	// The limit depends on the present level, so the level must be set before the experience.
	mineExp[size_t(mine)] = Util::Clamp(exp, 0, GetNeedMineExpForLevelUp(mine, GetMineLevel(mine)));
}

void UserMinerInfo::IncreaseExp(eMineType mine) {
	SetExp(mine, Util::SaturatedAdd(GetExp(mine), GetIncreaseExpAmount()));
}

void UserMinerInfo::IncreaseLevel(eMineType mine, int32_t levels) {
	// Experience starts again from zero at each level, and what went beyond the need is dropped.
	mineLevel[size_t(mine)] += levels;
	mineExp[size_t(mine)] = 0;
}

int64_t UserMinerInfo::GetNeedMineExpForLevelUp(eMineType mine, int32_t level) {
	// Grows with the fourth power of the level: the first mine gives 200 at level 1 and 3,200 at
	// level 2. The second mine needs twice as much.
	return Util::ToWhole(std::ceil(Power(level, 4) * 200 * float(int32_t(mine) + 1)));
}

int64_t UserMinerInfo::GetNeedExp(eMineType mine) const {
	const int32_t level = GetMineLevel(mine);
	// Level 2 of the first mine needs 3,200 - 200 = 3,000, while SetExp lets the experience run on
	// to 3,200. A level below 1 would make this zero or negative.
	return GetNeedMineExpForLevelUp(mine, level) - GetNeedMineExpForLevelUp(mine, level - 1);
}

float UserMinerInfo::GetMineProgress(eMineType mine) const {
	// The clamp matters because stored experience can exceed the need of this level.
	return std::clamp(float(GetExp(mine)) / float(GetNeedExp(mine)), 0.0f, 1.0f);
}

std::string UserMinerInfo::GetMineProgressInfo(eMineType mine) const {
	return Format("{0}/{1}({2}%)", ExtensionMethods::ToAbbFormat(GetExp(mine)),
	              ExtensionMethods::ToAbbFormat(GetNeedExp(mine)),
	              ExtensionMethods::ToPercent(GetMineProgress(mine), 0));
}

int32_t UserMinerInfo::GetNeedCardCountForMineLevelUp(eMineType mine) const {
	// Multiplied in 64 bits and then limited, since levels have no upper end. Level 3 asks for 15
	// cards.
	return int32_t(Util::Clamp(int64_t(GetMineLevel(mine)) * 5, 0, std::numeric_limits<int32_t>::max()));
}

int64_t UserMinerInfo::GetNeedGoldAmountForMineLevelUp(eMineType mine) const {
	// The power is rounded before the multiplication, so prices go in steps of 50,000: level 2
	// gives 2.83, then 3, then 150,000 gold.
	return Util::SaturatedMultiply(Util::ToWhole(std::ceil(Power(GetMineLevel(mine), 1.5))), 50'000);
}

// -- all miners

UserMinerData::UserMinerData(UserData& owner) : SavePart(owner) {
	// Max is a member of the enum but no miner. Each miner lives in its own allocation, so
	// pointers handed out by the searches do not depend on where the list keeps its elements.
	for (const EnumNames::Entry& miner : NamesOf(eMinerID{}).Entries())
		if (eMinerID(miner.value) != eMinerID::Max)
			minerList.push_back(std::make_unique<UserMinerInfo>(owner, eMinerID(miner.value)));
}

UserMinerInfo* UserMinerData::GetMiner(eMinerID id) const {
	const auto found = std::ranges::find(minerList, id, [](const auto& miner) { return miner->id; });
	return found == minerList.end() ? nullptr : found->get();
}

std::vector<UserMinerInfo*> UserMinerData::GetAllocatableMiners() const {
	std::vector<UserMinerInfo*> miners;
	for (const std::unique_ptr<UserMinerInfo>& miner : minerList)
		if (miner->IsPurchased() && !miner->IsAllocated())
			miners.push_back(miner.get());
	return miners;
}

std::vector<UserMinerInfo*> UserMinerData::GetAllocatableMiners(eMineType mine) const {
	std::vector<UserMinerInfo*> miners = GetAllocatableMiners();
	// Equal loads are common after rounding, so quality, grade and mine level decide next. A
	// stable sort leaves full ties in the order of the list.
	std::ranges::stable_sort(miners, std::greater(), [mine](const UserMinerInfo* miner) {
		return std::tuple(miner->GetMiningAmount(mine), miner->quality, miner->grade, miner->GetMineLevel(mine));
	});
	return miners;
}

UserMinerInfo* UserMinerData::GetAllocatedMiner(eMineType mine) const {
	// Free miners hold -1, which matches no mine. The first match is enough because PlaceMiner and
	// Read free the former holder.
	const auto found = std::ranges::find(minerList, int32_t(mine), [](const auto& miner) { return miner->mineID; });
	return found == minerList.end() ? nullptr : found->get();
}

std::vector<MineItemInfo> UserMinerData::GetOfflineMineItemList(int32_t minutes) const {
	std::vector<MineItemInfo> ores;
	for (const EnumNames::Entry& entry : NamesOf(eMineType{}).Entries()) {
		const eMineType mine = eMineType(entry.value);
		const UserMinerInfo* const miner = GetAllocatedMiner(mine);
		// A mine that is closed or has nobody in it gets no entry at all, rather than a stack of
		// zero.
		if (!miner || !Util::IsMineOpen(owner, mine))
			continue;
		ores.push_back(Util::GetMineItem(mine));
		ores.back().SetCount(miner->GetOfflineMiningAmount(mine, minutes));
	}
	return ores;
}

MineItemInfo UserMinerData::DeliverLoad(eMineType mine) {
	MineItemInfo load = Util::GetMineItem(mine);
	// Without a miner the bag stays as it is and the plain item of the mine is returned. Nothing
	// here calls Save, unlike the presses of the player.
	if (UserMinerInfo* const miner = GetAllocatedMiner(mine)) {
		load.SetCount(miner->GetMiningAmount(mine));
		miner->IncreaseExp(mine);
		owner.Get<UserVillageData>().AddItem(load.id, load.count);
	}
	return load;
}

Outcome UserMinerData::PlaceMiner(UserMinerInfo& miner, eMineType mine) {
	if (!Util::IsMineOpen(owner, mine))
		return eOutcome::StageLocked;
	// A miner who works anywhere, even in this mine, must be freed before it can be placed.
	if (!miner.IsPurchased() || miner.IsAllocated())
		return eOutcome::NotOffered;
	// The former miner has to be found before the new one is set: with two holders the search
	// would return whichever comes first in the list.
	if (UserMinerInfo* const before = GetAllocatedMiner(mine))
		before->SetUnAllocated();
	miner.SetAllocated(mine);
	owner.Tell(&MiningSignals::minerPlaced, mine);
	if (owner.IsMyData())
		GuideState::Current().taskDone(eMissionID::PlacingMiner);
	owner.Save();
	return eOutcome::Done;
}

Outcome UserMinerData::LevelUpMine(UserMinerInfo& miner, eMineType mine) {
	if (!miner.CanMineLevelUp(mine))
		return eOutcome::NotEnoughExp;
	const int32_t cards = miner.GetNeedCardCountForMineLevelUp(mine);
	// The cards are only counted here, and gold is taken last, so a lack of cards costs no gold.
	if (miner.GetHaveCardCount() < cards ||
	    !owner.ConsumeAsset(eAssetType::Gold, miner.GetNeedGoldAmountForMineLevelUp(mine)))
		return eOutcome::NotEnoughMaterial;
	// The card exists: at least 5 were needed and counted, and GetHaveCardCount gives 0 without a
	// card.
	miner.GetCard()->ConsumeCount(cards);
	miner.IncreaseLevel(mine, 1);
	owner.Save();
	return eOutcome::Done;
}

// -- the save

std::string UserMinerData::Write() {
	std::string text;
	for (const std::unique_ptr<UserMinerInfo>& miner : minerList) {
		const UserMinerInfoClass& record = *miner;
		// Only records whose hash has changed are written, so the text is a partial list such as
		// [a,b]. It stays empty when nothing changed.
		if (Changed(int64_t(miner->id), Util::GetHashCode(record)))
			text.append(text.empty() ? "[" : ",").append(Util::Serialize(record));
	}
	return text.empty() ? text : text + ']';
}

void UserMinerData::Read(const std::string& text) {
	TakeEntries<0>(Util::Deserialize<SafeList<UserMinerInfoClass>>(text).value(), [this](UserMinerInfoClass record) {
		UserMinerInfo* const miner = GetMiner(record.id);
		if (!miner)
			return record.id;
		if (record.mineID < 0 || record.mineID >= int32_t(record.mineLevel.size()))
			record.mineID = UserMinerInfo::noMine;
		record.grade = std::max(record.grade, 1);
		// At level 0 the first mine would need 0 - 200 = -200 experience, and any miner could
		// level up.
		for (int32_t& level : record.mineLevel)
			level = std::max(level, 1);
		// Looked up before the record is copied in, since afterwards the miner itself could be the
		// one found.
		UserMinerInfo* const before =
		    record.mineID == UserMinerInfo::noMine ? nullptr : GetAllocatedMiner(eMineType(record.mineID));
		static_cast<UserMinerInfoClass&>(*miner) = std::move(record);
		// Runs the loaded experience through SetExp again, now that the loaded levels set its
		// limits.
		for (size_t mine = 0; mine < miner->mineExp.size(); mine++)
			miner->SetExp(eMineType(mine), miner->mineExp[mine]);
		// If two records claim one mine, the later one keeps it. The freed miner is marked as
		// changed so that its new state is saved too.
		if (before && before != miner) {
			before->SetUnAllocated();
			SetChanged(int64_t(before->id));
		}
		return miner->id;
	});
}

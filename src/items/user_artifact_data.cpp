/*
 * Keeps the artifacts of a player: which are owned, which are placed, what the placed ones add and
 * how this is saved. The constructor makes one entry for each row of the artifact table, in the
 * same order, and the lists hold pointers to those entries, picked by `Where` and ordered by
 * `Sorted`. The `allocated` flags decide what is placed; `allocatedList` is drawn from them, and
 * the effects read that list. So a change of a flag needs `UpdateAllocatedList` before anyone
 * reads the list or is told.
 */
#include "items/user_artifact_data.h"

#include "data/common_definition.h"
#include "data/signals.h"
#include "data/stages.h"
#include "data/user_data.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"

#include <algorithm>
#include <tuple>

using enum eArtifactAbilityType;

namespace {

const RegisterPart<UserArtifactData> part(4, PartOwners::Everybody);

// One artifact, as the save holds it.
struct UserArtifactInfoClass {
	int32_t grade = 1;
	int32_t level = 1; // older saves had the level here
	bool purchased = false;
	bool allocated = false;
	int64_t count = 0;
	int32_t id = 0;
	int32_t l = 1;
	FIELDS(UserArtifactInfoClass, grade, level, BoolToInt(purchased), BoolToInt(allocated), AsBi(count), AsBi(id),
	       AsBi(l))
};

// Many of the lists below leave these out, but `GetNormalArtifactList` and
// `HasExplorationArtifact` do not ask.
bool IsForKnights(const UserArtifactInfo& artifact) {
	return artifact.row->needJob == eUnitJob::Knight;
}

// Looks at the current stage on each call, so a sum from `GetFloatStatValue` holds for that stage
// and should not be kept beyond it.
bool AppliesNow(eArtifactApplyType type) {
	return type == eArtifactApplyType::All ||
	       (type == eArtifactApplyType::StageDragonBoss && Util::IsDragonBossStage(GameState::Current().stage));
}

// Of an ability there can be one placed for each job.
bool ExcludeEachOther(const UserArtifactInfo& a, const UserArtifactInfo& b) {
	// Also true of an artifact and itself, which `SetUnallocated` relies on.
	return a.row->abilityType == b.row->abilityType && a.row->needJob == b.row->needJob;
}

// Those that are sold stand before the others, the cheap ones first.
auto OwnedFirst(const UserArtifactInfo& artifact) {
	// `false` sorts before `true`, so the negation puts the purchased ones in front.
	return std::tuple(!artifact.IsPurchased(), artifact.row->artifactItemType, artifact.row->purchaseAmount);
}

template<class Key>
UserArtifactData::ArtifactList Sorted(UserArtifactData::ArtifactList list, Key key) {
	// Stable, so entries with equal keys keep the order they came in, which for a list from
	// `Where` is that of the table.
	std::ranges::stable_sort(list, {}, [&](const UserArtifactInfo* artifact) { return key(*artifact); });
	return list;
}

} // namespace

UserArtifactData::UserArtifactData(UserData& owner) : SavePart(owner) {
	for (const ArtifactRow& row : ArtifactData::GetList()) {
		UserArtifactInfo& artifact = artifactList.emplace_back(row, owner);
		// More stars come first.
		if (row.itemQuality == eItemQuality::A || row.itemQuality == eItemQuality::B)
			artifact.nextArtifactForPromote = &artifactList[artifactList.size() - 2];
	}
}

// -- effects

float UserArtifactData::GetAllocatedAbilityValue(eArtifactAbilityType ability) const {
	// Names no job: if the ability is placed for several, the value is that of the first in table
	// order, not a sum.
	const UserArtifactInfo* const artifact = GetAllocatedArtifactInfo(ability);
	return artifact ? artifact->GetValue() : 0;
}

const UserArtifactInfo* UserArtifactData::GetAllocatedArtifactInfo(eArtifactAbilityType ability,
                                                                   std::optional<eUnitJob> job) const {
	// `allocatedList` is in table order, not in the order of placing. Without a `job` the first
	// artifact with the ability is the answer.
	for (const UserArtifactInfo* artifact : allocatedList)
		if (artifact->row->abilityType == ability && (!job || artifact->row->needJob == job))
			return artifact;
	return nullptr;
}

float UserArtifactData::GetFloatStatValue(eStatType stat, eUnitJob job) const {
	float sum = 0;
	for (const UserArtifactInfo* artifact : allocatedList)
		if (artifact->row->statType == stat && artifact->row->needJob == job &&
		    AppliesNow(artifact->row->artifactApplyType))
			sum += artifact->GetValue();
	return sum;
}

// -- slots

int32_t UserArtifactData::GetTotalSlot() const {
	constexpr int32_t fromTheStart = 6;
	// Two expansions make 6 + 2 = 8 slots, as far as the maximum allows. The cap also holds for a
	// saved number that is too high.
	return std::min(fromTheStart + owner.userSaveData.expandedArtifactRow, CommonDefinition::MAX_ARTIFACT_ROW_COUNT);
}

bool UserArtifactData::CanExpand() const {
	return GetTotalSlot() < CommonDefinition::MAX_ARTIFACT_ROW_COUNT;
}

void UserArtifactData::AddSlot() {
	// With all slots open this does nothing and sends no signal.
	if (!CanExpand())
		return;
	owner.userSaveData.expandedArtifactRow++;
	owner.Tell(&PlayerSignals::artifactsChanged);
}

bool UserArtifactData::SetAllocated(UserArtifactInfo& artifact) {
	if (artifact.allocated)
		return true;
	// An artifact of the same ability and job makes way for the new one, so such a swap works even
	// when `CanAllocateArtifact` says no.
	const bool replaces =
	    std::ranges::any_of(allocatedList, [&](const auto* other) { return ExcludeEachOther(*other, artifact); });
	if (!artifact.purchased || (!replaces && !CanAllocateArtifact()))
		return false;
	// `Clear` has to walk the old list: after the update the new artifact would be in it and lose
	// its own flag. The signal goes out last, so that listeners find the finished list.
	Clear(artifact);
	artifact.allocated = true;
	UpdateAllocatedList();
	artifact.TellChange();
	return true;
}

void UserArtifactData::SetUnallocated(UserArtifactInfo& artifact) {
	// Takes out whatever is placed for this ability and job, which is the artifact itself if it is
	// placed.
	Clear(artifact);
	UpdateAllocatedList();
	artifact.TellChange();
}

void UserArtifactData::Clear(const UserArtifactInfo& artifact) {
	// Changes the flags and leaves `allocatedList` as it was; both callers update it right after.
	for (UserArtifactInfo* other : allocatedList)
		if (ExcludeEachOther(*other, artifact))
			other->allocated = false;
}

void UserArtifactData::UpdateAllocatedList() {
	allocatedList = Where([](const UserArtifactInfo& artifact) { return artifact.allocated; });
}

// -- lists

template<class Test>
UserArtifactData::ArtifactList UserArtifactData::Where(Test test) {
	ArtifactList list;
	for (UserArtifactInfo& artifact : artifactList)
		if (test(artifact))
			list.push_back(&artifact);
	return list;
}

UserArtifactInfo* UserArtifactData::GetArtifactInfo(eArtifactType artifactType) {
	const ArtifactRow* const row = ArtifactData::FindRow(artifactType);
	// The position in the table is also the position in `artifactList`, because the constructor
	// adds one entry for each row and skips none. An unknown type gives null.
	return row ? &artifactList[size_t(row - ArtifactData::GetList().data())] : nullptr;
}

UserArtifactInfo* UserArtifactData::GetArtifactInfo(eArtifactAbilityType ability, eItemQuality quality) {
	// Several jobs can have the ability at this quality; the first in table order is taken, and
	// none gives null.
	const ArtifactList list = GetArtifactList(ability, quality);
	return list.empty() ? nullptr : list[0];
}

UserArtifactData::ArtifactList UserArtifactData::GetAllArtifactList() {
	// Exploration artifacts come in several qualities and jobs, so one entry stands for them:
	// quality B, for `Tank` or for `Max`. All the others are listed one by one.
	const auto isFirst = [](const ArtifactRow& row) {
		return !row.IsExploration() ||
		       (row.itemQuality == eItemQuality::B && (row.needJob == eUnitJob::Tank || row.needJob == eUnitJob::Max));
	};
	return Sorted(Where([&](const UserArtifactInfo& artifact) { return isFirst(*artifact.row); }), OwnedFirst);
}

UserArtifactData::ArtifactList UserArtifactData::GetNormalArtifactList() {
	return Sorted(Where([](const UserArtifactInfo& artifact) { return !artifact.row->IsExploration(); }), OwnedFirst);
}

UserArtifactData::ArtifactList UserArtifactData::GetExplorationArtifactList(eArtifactAbilityType ability) {
	return Sorted(Where([&](const UserArtifactInfo& artifact) {
		              return artifact.row->IsExploration() && artifact.row->abilityType == ability &&
		                     !IsForKnights(artifact);
	              }),
	              [](const UserArtifactInfo& artifact) {
		              // Owned ones come first, then they go by job and by quality.
		              return std::tuple(!artifact.purchased, artifact.row->needJob, artifact.row->itemQuality);
	              });
}

UserArtifactData::ArtifactList UserArtifactData::GetExplorationArtifactList(eArtifactAbilityType ability,
                                                                            eUnitJob job) {
	ArtifactList list = GetExplorationArtifactList(ability);
	std::erase_if(list, [&](const UserArtifactInfo* artifact) { return artifact->row->needJob != job; });
	// Quality now leads. As the sort is stable, owned ones still stand before the others within
	// one quality.
	return Sorted(std::move(list), [](const UserArtifactInfo& artifact) { return artifact.row->itemQuality; });
}

UserArtifactData::ArtifactList UserArtifactData::GetArtifactList(eArtifactAbilityType ability, eItemQuality quality) {
	return Where([&](const UserArtifactInfo& artifact) {
		return artifact.row->abilityType == ability && artifact.row->itemQuality == quality && !IsForKnights(artifact);
	});
}

UserArtifactData::ArtifactList UserArtifactData::GetArtifactList(const UserArtifactInfo& baseArtifact) {
	// Gives the counterparts of an artifact, with the same ability and quality. Abilities that
	// `IsRandomClassItem` refuses have none, and the list is empty.
	if (!Util::IsRandomClassItem(baseArtifact.row->abilityType))
		return {};
	ArtifactList list = GetArtifactList(baseArtifact.row->abilityType, baseArtifact.row->itemQuality);
	// Compares addresses, so `baseArtifact` has to be an entry of this object and not a copy.
	std::erase(list, &baseArtifact);
	return Sorted(std::move(list), OwnedFirst);
}

UserArtifactData::ArtifactList UserArtifactData::GetHaveAllArtifactList() {
	return Sorted(GetPurchasedArtifactList(), [](const UserArtifactInfo& artifact) {
		const ArtifactRow& row = *artifact.row;
		// Placed ones come first. The minus sign turns the order of the abilities round, so the
		// highest enum value leads.
		return std::tuple(!artifact.allocated, -int32_t(row.abilityType), row.needJob, row.itemQuality);
	});
}

UserArtifactData::ArtifactList UserArtifactData::GetPurchasedArtifactList() {
	return Where([](const UserArtifactInfo& artifact) { return artifact.purchased && !IsForKnights(artifact); });
}

UserArtifactData::ArtifactList UserArtifactData::GetPurchasedArtifactList(eArtifactAbilityType ability, eUnitJob job) {
	ArtifactList list = GetExplorationArtifactList(ability, job);
	// Erasing keeps the order, so the result is still sorted by quality.
	std::erase_if(list, [](const UserArtifactInfo* artifact) { return !artifact->purchased; });
	return list;
}

UserArtifactData::ArtifactList UserArtifactData::GetUnPurchasedArtifactList() {
	return Where([](const UserArtifactInfo& artifact) { return !artifact.purchased && !IsForKnights(artifact); });
}

bool UserArtifactData::HasExplorationArtifact(eArtifactAbilityType ability) const {
	return std::ranges::any_of(artifactList, [&](const UserArtifactInfo& artifact) {
		return artifact.purchased && artifact.row->IsExploration() && artifact.row->abilityType == ability;
	});
}

UserArtifactData::ArtifactList UserArtifactData::GetAllocatedArtifactList() {
	// Works on a copy, because the effects still need the knights' artifacts in `allocatedList`.
	ArtifactList list = allocatedList;
	std::erase_if(list, [](const UserArtifactInfo* artifact) { return IsForKnights(*artifact); });
	return list;
}

UserArtifactData::ArtifactList UserArtifactData::GetAllocatedArtifactListForEffectList() {
	// These abilities stay out of the effect list, as does each artifact that is bound to a job.
	constexpr eArtifactAbilityType elsewhere[] = {PhoenixFeather, WolfColdHeart,           EternalGoldenGrail,
	                                              AbundanceRing,  GoldenThreadSpiderQueen, WingsBurningSoul,
	                                              FruitGreed};
	ArtifactList list = allocatedList;
	std::erase_if(list, [&](const UserArtifactInfo* artifact) {
		return artifact->row->needJob != eUnitJob::Max ||
		       std::ranges::find(elsewhere, artifact->row->abilityType) != std::end(elsewhere);
	});
	return list;
}

bool UserArtifactData::IsExplorationArtifactAllocated(eArtifactAbilityType ability) {
	// Knights' artifacts do not count here, since `GetExplorationArtifactList` leaves them out.
	return std::ranges::any_of(GetExplorationArtifactList(ability), &UserArtifactInfo::IsAllocated);
}

// -- saving

std::string UserArtifactData::Write() {
	// An artifact that is not purchased gets no record. The level goes into `l`, while `level`
	// keeps its default of 1, by which `Read` tells the two forms apart.
	std::vector<UserArtifactInfoClass> owned;
	for (const UserArtifactInfo& artifact : artifactList)
		if (artifact.purchased)
			owned.push_back({.purchased = true,
			                 .allocated = artifact.allocated,
			                 .count = artifact.count,
			                 .id = int32_t(artifact.row->artifactType),
			                 .l = artifact.level});
	return Entries(owned, [](const UserArtifactInfoClass& record) { return record.id; });
}

void UserArtifactData::Read(const std::string& text) {
	TakeEntries<5>(
	    Util::Deserialize<SafeList<UserArtifactInfoClass>>(text).value(), [this](const UserArtifactInfoClass& record) {
		    // An id that the table lacks throws instead of being skipped.
		    UserArtifactInfo* const artifact = GetArtifactInfo(eArtifactType(record.id));
		    if (!artifact)
			    throw std::runtime_error("there is no artifact " + std::to_string(record.id));
		    artifact->purchased = record.purchased;
		    // An artifact that is not owned cannot be placed, whatever the record says.
		    artifact->allocated = record.purchased && record.allocated;
		    artifact->count = std::max<int64_t>(record.count, 0);
		    // A `level` above 1 marks an older save and wins over `l`. With a maximum of 10, a
		    // `level` of 7 gives 7, and a `level` of 1 with an `l` of 12 gives 10.
		    artifact->level = std::clamp(record.level > 1 ? record.level : record.l, 1, artifact->row->maxLevel);
		    return record.id;
	    });
	// The records set flags alone, so the list of placed artifacts is drawn up once all are in.
	UpdateAllocatedList();
}

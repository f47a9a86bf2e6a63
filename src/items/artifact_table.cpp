/*
 * Builds the list of all artifact rows from two compact constant tables and finds rows in it by
 * number. A sold artifact becomes one row, while an ability from exploration is spread over star
 * counts and, unless it is exclusive, over jobs. `MakeRows` does this once, on the first call of
 * `GetList`, and gives out the numbers by counting up from the first one of each block. The rows
 * are never sorted, so both tables have to stay in ascending order of numbers for the binary
 * search in `FindRow` to work.
 */
#include "items/artifact_data.h"
#include "items/item_upgrades.h"

#include "foundation/numbers.h"

#include <algorithm>
#include <cmath>
#include <vector>

using enum eArtifactAbilityType;
using enum eArtifactApplyType;

namespace {

using Stat = eStatType;
using Item = eItemID;
constexpr eItemQuality B = eItemQuality::B, A = eItemQuality::A, S = eItemQuality::S;

using Materials = std::array<ArtifactRow::Material, 3>;
constexpr Materials ofMonsters = {{{Item::StrangeEgg, B}, {Item::DragonTeeth, B}, {Item::EvilEssence, B}}};
constexpr Materials ofRareMonsters = {{{Item::MagicFlower, A}, {Item::DragonWing, A}, {Item::BlackBlood, A}}};

// The third slot keeps its default, `eItemID::None`, so such an artifact needs two materials and
// not three.
constexpr Materials EssenceAnd(Item item) {
	return {{{Item::Essence, B}, {item, B}}};
}

// One artifact that is sold for jewels. Unlike those from exploration, it states its last value
// and its highest level outright, and nothing is derived from them.
struct SoldArtifact {
	eArtifactType type;
	eArtifactAbilityType ability;
	eArtifactApplyType applyType;
	float baseFactor, increaseFactor, lastValue;
	int32_t maxLevel;
	int32_t needFactor;
	Materials materials;
	int32_t jewels;
	std::string_view icon, atlas;
};

// All artifacts of one ability that exploration gives.
struct FoundArtifact {
	eArtifactAbilityType ability;
	// The number of the three-star artifact for the first job. A block takes three numbers when it
	// is for any job, otherwise three for each job, and must end before the next one begins. The
	// tightest block with jobs is that of `TigerBadge`: from 21 to the next block at 81 there are
	// 60 numbers, enough for 20 jobs.
	int32_t firstNumber;
	int32_t area, spot;
	eArtifactApplyType applyType; // an exclusive one is for any job
	eStatType stat;
	float baseFactor, increaseFactor;
	// The index is the star count minus one, so the values rise from left to right. The numbers of
	// the artifacts run the other way, with three stars first.
	std::array<float, 3> maxValue;     // with one star, two and three
	std::array<int32_t, 3> needFactor; // the same
	eItemID material;                  // `None` when it depends on the job
	eItemQuality materialQuality;
};

// clang-format off
constexpr SoldArtifact sold[] = {
	{eArtifactType::AncientScroll, HPRecoveryWhenStageClear,         Stage, 0.1f,  0.002f, 0, 100, 10, ofMonsters,     100, "y_nn03",       "spellIcon2"},
	{eArtifactType::ReviveBook,    DeadHeroHPRecoveryWhenStageClear, Stage, 0.03f, 0.02f,  0, 20,  1,  ofRareMonsters, 100, "book_cl_b_01", "itemIcon"},
	{eArtifactType::PiggyBank,  QuestRewardIncrease,    Exclusive, 0.02f, 0.01f, 1, 100, 10, EssenceAnd(Item::StrangeEgg),  100, "pig_b_01",   "itemIcon"},
	{eArtifactType::RuneScroll, QuestOpenCostDecrease,  Exclusive, 0.03f, 0.01f, 0, 50,  10, EssenceAnd(Item::DragonTeeth), 100, "rc_b_02",    "itemIcon"},
	{eArtifactType::SilverDrop, SilverDropRateIncrease, Stage,     0.3f,  0.01f, 0, 100, 15, EssenceAnd(Item::EvilEssence), 100, "0062_bag_64", "itemIcon"},
	{eArtifactType::GoldenFishingNeedle, GoldenFishingNeedle, Exclusive, 1, 0.5f, 100, 100, 40, ofMonsters, 1000, "golden_fishing_needle", "spellIcon2"},
};

// The order is that of the first numbers, and a new entry has to keep it. Since the numbers stand
// in saves, an existing first number must not change. Each entry has a spot of its own, and area
// and spot count from 1, as in `Util::GetArtifactMapSpotName`.
constexpr FoundArtifact found[] = {
	{TigerBadge,                  21,   1, 1, All,             Stat::Haste,             0.005f, 0.005f, {0.05f, 0.1f, 0.2f},  {2, 4, 6},    Item::None,         S},
	{GoldenPickaxe,               81,   1, 2, Exclusive,       Stat::Max,               0.005f, 0.005f, {0.1f, 0.3f, 0.7f},   {2, 4, 6},    Item::MagicFlower,  A},
	{DragonScale,                 84,   1, 3, StageDragonBoss, Stat::DamageReduce,      0.005f, 0.005f, {0.1f, 0.2f, 0.35f},  {2, 4, 6},    Item::None,         S},
	{SkullJuice,                  151,  1, 4, Exclusive,       Stat::Max,               0.005f, 0.005f, {0.05f, 0.1f, 0.25f}, {2, 4, 6},    Item::DragonWing,   A},
	{DeepSeaPearl,                154,  3, 4, Exclusive,       Stat::Max,               0.005f, 0.005f, {0.05f, 0.1f, 0.2f},  {2, 4, 6},    Item::DragonsEye,   S},
	{PoseidonNet,                 157,  1, 6, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.5f, 1, 2.5f},      {15, 30, 70}, Item::Fabric,       S},
	{WizardBag,                   160,  2, 1, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.1f, 0.25f, 0.5f},  {2, 4, 6},    Item::Fabric,       S},
	{AncientVinegar,              163,  2, 2, Exclusive,       Stat::Max,               0.002f, 0.002f, {0.05f, 0.1f, 0.2f},  {3, 5, 8},    Item::Essence,      S},
	{GiantSword,                  166,  2, 3, StageDragonBoss, Stat::Attack,            0.005f, 0.005f, {0.2f, 0.4f, 0.8f},   {2, 4, 6},    Item::Metal,        S},
	{VoodooMask,                  251,  2, 4, All,             Stat::Tough,             0.005f, 0.005f, {0.1f, 0.2f, 0.3f},   {3, 5, 8},    Item::Powder,       S},
	{HeroArrowhead,               351,  1, 5, All,             Stat::Hit,               0.005f, 0.005f, {0.07f, 0.15f, 0.3f}, {2, 4, 6},    Item::DragonsEye,   S},
	{BoneFlute,                   451,  2, 6, All,             Stat::Resist,            0.005f, 0.005f, {0.1f, 0.2f, 0.3f},   {2, 4, 6},    Item::JewelPiece,   S},
	{PhoenixFeather,              551,  3, 1, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.1f, 0.2f, 0.3f},   {4, 8, 12},   Item::JewelPiece,   S},
	{GuardianShield,              554,  3, 2, All,             Stat::Defence,           0.005f, 0.005f, {0.2f, 0.4f, 0.7f},   {1, 3, 6},    Item::Panel,        S},
	{GhostMushroom,               651,  3, 3, All,             Stat::Cooltime,          0.005f, 0.005f, {0.1f, 0.2f, 0.3f},   {2, 4, 6},    Item::SpritDead,    S},
	{HeroStew,                    751,  2, 5, All,             Stat::Stamina,           0.005f, 0.005f, {0.2f, 0.4f, 0.7f},   {2, 4, 6},    Item::DragonHeart,  S},
	{DeadOrb,                     851,  7, 3, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.1f, 0.3f, 0.7f},   {2, 4, 6},    Item::SpritDead,    S},
	{FairyTear,                   854,  6, 5, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.05f, 0.1f, 0.2f},  {2, 4, 6},    Item::AncientStone, S},
	{EmeraldSpiritAmulet,         857,  4, 1, All,             Stat::MagicDefence,      0.01f,  0.005f, {0.2f, 0.4f, 0.7f},   {2, 4, 6},    Item::Fabric,       S},
	{WolfColdHeart,               951,  6, 2, Exclusive,       Stat::Max,               0.002f, 0.001f, {0.03f, 0.06f, 0.1f}, {2, 4, 6},    Item::SpritDead,    S},
	{AdventurerBurningMeat,       954,  6, 4, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.2f, 0.4f, 0.7f},   {2, 4, 6},    Item::DragonHeart,  S},
	{LavaCrystalFortune,          957,  4, 2, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.3f, 0.6f, 1},      {1, 2, 4},    Item::DragonHeart,  S},
	{StormOrb,                    960,  4, 3, All,             Stat::CriticalDamage,    0.005f, 0.005f, {0.3f, 0.7f, 1.5f},   {2, 3, 6},    Item::AncientStone, S},
	{EternalGoldenGrail,          1051, 4, 5, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.3f, 0.6f, 1},      {2, 4, 6},    Item::JewelPiece,   S},
	{AbundanceRing,               1054, 3, 5, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.1f, 0.25f, 0.6f},  {4, 8, 12},   Item::Powder,       S},
	{TreasureHunterCompass,       1057, 4, 4, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.3f, 0.6f, 1},      {2, 4, 6},    Item::SpritDead,    S},
	{DesertPhantomCloak,          1060, 5, 5, All,             Stat::Evade,             0.005f, 0.005f, {0.1f, 0.2f, 0.4f},   {3, 5, 8},    Item::DragonHeart,  S},
	{HeavenlyFlavoredGrilledFish, 1151, 5, 1, All,             Stat::DamageReduce,      0.005f, 0.005f, {0.1f, 0.2f, 0.4f},   {4, 8, 12},   Item::BlackBlood,   A},
	{GodsTreasureChest,           1251, 6, 3, Exclusive,       Stat::Max,               0.02f,  0.01f,  {0.2f, 0.4f, 0.7f},   {2, 4, 6},    Item::JewelPiece,   S},
	{FortuneRoastedChicken,       1254, 6, 1, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.1f, 0.2f, 0.3f},   {3, 5, 8},    Item::DragonHeart,  S},
	{GoldenThreadSpiderQueen,     1257, 7, 4, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.05f, 0.1f, 0.2f},  {2, 4, 6},    Item::Fabric,       S},
	{WingsBurningSoul,            1260, 7, 1, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.3f, 0.6f, 1},      {2, 4, 6},    Item::Essence,      S},
	{DemonOrnament,               1263, 5, 4, All,             Stat::Critical,          0.005f, 0.005f, {0.1f, 0.2f, 0.4f},   {3, 5, 8},    Item::GhostBead,    S},
	{DestinyHammer,               1351, 7, 2, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.1f, 0.2f, 0.3f},   {2, 4, 6},    Item::AncientStone, S},
	{AbyssAnchor,                 1354, 5, 2, All,             Stat::MagicDamageReduce, 0.005f, 0.005f, {0.1f, 0.2f, 0.4f},   {3, 5, 8},    Item::Fabric,       S},
	{CelestialBracelet,           1451, 5, 3, All,             Stat::Attack,            0.005f, 0.005f, {0.2f, 0.5f, 1},      {3, 5, 8},    Item::SpritDead,    S},
	{SealstoneBlackMagic,         1551, 5, 6, All,             Stat::Max,               0.005f, 0.005f, {0.2f, 0.5f, 1},      {3, 5, 8},    Item::AncientStone, S},
	{FruitGreed,                  1651, 7, 5, Exclusive,       Stat::Max,               0.01f,  0.005f, {0.15f, 0.25f, 0.5f}, {3, 5, 8},    Item::MagicFlower,  A},
};
// clang-format on

bool IsForAnyJob(const FoundArtifact& kind) {
	// The apply type also decides about jobs. It sets how many rows `MakeRows` creates for the
	// ability and what `IsRandomClassItem` answers, so changing it in the table would also change
	// which numbers exist.
	return kind.applyType == Exclusive;
}

// Most abilities take the material from the table. `DragonScale` and `TigerBadge` have `None`
// there, because theirs depends on the job: the first goes by the armor type of the job, the
// second by the groups below. Another entry with `None` would need its own case here, or its rows
// would name no material.
eItemID MaterialOf(const FoundArtifact& kind, eUnitJob job) {
	if (kind.ability == DragonScale)
		return Util::GetMaterialByArmorType(Util::GetArmorType(job));
	if (kind.ability != TigerBadge)
		return kind.material;
	switch (job) {
	case eUnitJob::Assassin:
	case eUnitJob::Archer:
	case eUnitJob::Bard:
		return Item::AncientStone;
	case eUnitJob::WhiteMage:
	case eUnitJob::DarkMage:
	case eUnitJob::Healer:
	case eUnitJob::Buffer:
		return Item::SpritDead;
	// Every job that is not named above ends up here, and so would a newly added one.
	default:
		return Item::DragonHeart;
	}
}

// Fields that are not named keep the defaults of `ArtifactRow`: the artifact is a normal one, with
// no job, no stat, no place and the lowest quality, `C`. Designated initialisers have to follow
// the order in which the fields are declared.
ArtifactRow RowOf(const SoldArtifact& kind) {
	return {.artifactType = kind.type,
	        .abilityType = kind.ability,
	        .artifactApplyType = kind.applyType,
	        .purchaseAmount = kind.jewels,
	        .baseFactor = kind.baseFactor,
	        .increaseFactor = kind.increaseFactor,
	        .lastValue = kind.lastValue,
	        .maxLevel = kind.maxLevel,
	        .increaseNeedAmountForUpgradeFactor = kind.needFactor,
	        .itemForUpgrade = kind.materials,
	        .icon = kind.icon,
	        .atlas = kind.atlas};
}

// Makes the row for one job and a star count from 1 to 3; any other count would index outside the
// arrays. The highest level follows from the table: `PoseidonNet` with one star has a highest
// value of 0.5 and gains 0.005 a level, which gives 0.5 / 0.005 = 100 levels and a last value of
// 0.505. A fraction of a level counts as a whole one.
ArtifactRow RowOf(const FoundArtifact& kind, int32_t number, eUnitJob job, int32_t stars) {
	const float maxValue = kind.maxValue[size_t(stars - 1)];
	// The star count is cast straight to the quality, and `GetStarCount` casts it back, so the
	// qualities from `B` to `S` must keep the values 1 to 3. The icon is the name of the ability's
	// enumerator, so renaming that asks for another picture. Only the first of the three material
	// slots is filled.
	return {.artifactType = eArtifactType(number),
	        .abilityType = kind.ability,
	        .artifactItemType = eArtifactItemType::Exploration,
	        .artifactApplyType = kind.applyType,
	        .itemQuality = eItemQuality(stars),
	        .needJob = job,
	        .statType = kind.stat,
	        .areaLevel = kind.area,
	        .spotLevel = kind.spot,
	        .baseFactor = kind.baseFactor,
	        .increaseFactor = kind.increaseFactor,
	        .lastValue = maxValue + kind.increaseFactor,
	        .maxLevel = Util::ToWhole<int32_t>(std::ceil(maxValue / kind.increaseFactor)),
	        .increaseNeedAmountForUpgradeFactor = kind.needFactor[size_t(stars - 1)],
	        .itemForUpgrade = {{{MaterialOf(kind, job), kind.materialQuality}}},
	        .icon = EnumName(kind.ability),
	        .atlas = "itemIcon2"};
}

// The sold artifacts come first because their numbers all lie below `LagacyMax`, and those from
// exploration start at 21. Appending in this order is what keeps the list sorted.
std::vector<ArtifactRow> MakeRows() {
	std::vector<ArtifactRow> rows;
	for (const SoldArtifact& kind : sold)
		rows.push_back(RowOf(kind));
	for (const FoundArtifact& kind : found) {
		int32_t number = kind.firstNumber;
		// The lambda holds `number` by reference, so the count runs on from job to job. For
		// `GiantSword`, which starts at 166, the first job gets 166, 167 and 168 for three, two
		// and one stars, and the second job goes on at 169. A job inserted before others would
		// therefore shift the numbers of all jobs behind it, while one added at the end leaves
		// them alone.
		const auto addJob = [&](eUnitJob job) {
			for (const int32_t stars : {3, 2, 1})
				rows.push_back(RowOf(kind, number++, job, stars));
		};
		// An ability for any job gets a single group of three rows, with `Max` as its job. The
		// loop in the other branch stops before `Max`.
		if (IsForAnyJob(kind))
			addJob(eUnitJob::Max);
		else
			for (int32_t job = 0; job < int32_t(eUnitJob::Max); job++)
				addJob(eUnitJob(job));
	}
	return rows;
}

} // namespace

std::span<const ArtifactRow> ArtifactData::GetList() {
	// Built on the first call, which C++ makes thread-safe for a local static, so code that runs
	// during static initialisation can use it too. The vector is constant afterwards, so spans and
	// row pointers stay valid until it is destroyed at exit.
	static const std::vector<ArtifactRow> rows = MakeRows();
	return rows;
}

const ArtifactRow* ArtifactData::FindRow(eArtifactType artifactType) {
	const std::span<const ArtifactRow> rows = GetList();
	// The search gives the first row whose number is not below the wanted one, which may be a
	// different artifact. `StageJump`, for example, has no row, so the search stops at
	// `GoldenFishingNeedle`, and the comparison below turns that into null. A number beyond the
	// last row gives the end of the list.
	const auto row = std::ranges::lower_bound(rows, artifactType, {}, &ArtifactRow::artifactType);
	return row != rows.end() && row->artifactType == artifactType ? &*row : nullptr;
}

// Looks only through the abilities from exploration. A sold one is not found there, so the answer
// for it is false.
bool Util::IsRandomClassItem(eArtifactAbilityType ability) {
	const auto kind = std::ranges::find(found, ability, &FoundArtifact::ability);
	return kind != std::end(found) && !IsForAnyJob(*kind);
}

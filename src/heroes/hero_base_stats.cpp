// What the default stats of each job are made of.
#include "data/stats.h"
#include "data/user_data.h"
#include "heroes/user_character_data.h"

namespace {

// A stat grows by one point with each tier, or with every second one.
struct Points {
	int32_t plus;
	bool half;

	// Whole division makes a half stat rise at odd grades: grades 1 to 5 add 0, 0, 1, 1, 2. At
	// grade 5, Full(2) gives 7 and Half(2) gives 4.
	int32_t At(int32_t grade) const { return (half ? (grade - 1) / 2 : grade) + plus; }
};

constexpr Points Full(int32_t plus) {
	return {plus, false};
}
constexpr Points Half(int32_t plus) {
	return {plus, true};
}

// Names the columns of `rows`. GetBaseStat pairs the two by place, so a change of order here must
// be made in every row as well.
constexpr eStatType stats[] = {eStatType::Attack,   eStatType::Stamina, eStatType::Defence,  eStatType::MagicDefence,
                               eStatType::Critical, eStatType::Haste,   eStatType::Cooltime, eStatType::Tough};

// clang-format off
constexpr Points rows[][8] = {
	// Attack   Stamina  Defence  MagicDefence Critical Haste Cooltime Tough
	{Full(0), Full(4), Full(4), Full(1), Half(2), Half(2), Half(1), Full(1)}, // Tank
	{Full(2), Full(2), Full(3), Full(0), Full(1), Half(2), Half(1), Half(2)}, // Knight
	{Full(2), Full(2), Full(2), Full(1), Full(1), Full(1), Half(1), Half(1)}, // Berserker
	{Full(3), Full(1), Full(1), Full(0), Full(1), Half(2), Half(1), Half(1)}, // Assassin
	{Full(3), Full(1), Full(0), Full(0), Half(2), Full(1), Half(1), Half(1)}, // Archer
	{Full(3), Full(0), Full(0), Full(3), Half(2), Half(1), Full(1), Half(1)}, // WhiteMage
	{Full(4), Full(1), Full(0), Full(3), Full(1), Half(1), Full(1), Half(1)}, // DarkMage
	{Full(3), Full(2), Full(1), Full(3), Half(2), Half(2), Full(2), Half(1)}, // Healer
	{Full(3), Full(1), Full(1), Full(2), Half(2), Half(2), Full(1), Half(1)}, // Buffer
	{Full(2), Full(1), Full(1), Full(2), Full(1), Half(2), Full(1), Half(1)}, // Bard
	{Full(1), Full(2), Full(3), Full(3), Half(2), Half(2), Full(0), Full(1)}, // Paladin
	{Full(3), Full(1), Full(1), Full(0), Full(1), Half(2), Half(1), Half(1)}, // Gunner
};
// clang-format on

} // namespace

// The job's number picks the row, so the rows must follow the order of eUnitJob, and a new job
// before Max needs a row of its own. A job outside the range gets 0 everywhere, and so do stats
// that have no column.
std::array<int32_t, 14> UserCharacterData::GetBaseStat(eUnitJob unitJob, int32_t grade) {
	std::array<int32_t, 14> points{};
	if (unitJob >= eUnitJob::Tank && unitJob < eUnitJob::Max)
		for (size_t i = 0; i < std::size(stats); i++)
			points[size_t(stats[i])] = rows[size_t(unitJob)][i].At(grade);
	return points;
}

std::array<float, 14> UserCharacterData::GetDefaultStat(const std::array<int32_t, 14>& baseStat) {
	// These weights belong to the first four places of the stat array, and count per five points:
	// 7 points in the first give 15 * 7 / 5 = 21. Each later stat takes a hundredth per point, so
	// 4 points give 0.04.
	constexpr float ofPoint[] = {15, 50, 10, 10};
	std::array<float, 14> stat{};
	for (size_t i = 0; i < stat.size(); i++)
		stat[i] = i < std::size(ofPoint) ? ofPoint[i] * float(baseStat[i]) / 5 : float(baseStat[i]) * 0.01f;
	return stat;
}

// Sets the points and the stats derived from them together. Writing baseStatGrade alone would
// leave defaultStat behind.
void UserCharacterInfo::SetBaseStatGrade(const std::array<int32_t, 14>& grades) {
	baseStatGrade = grades;
	defaultStat = UserCharacterData::GetDefaultStat(grades);
}

// Compares with the points for the present GetQualityGrade, so a hero who had them all lacks some
// once that grade rises. All 14 must be equal; a higher one doesn't count as full either.
bool UserCharacterInfo::HasMaxStat() const {
	return baseStatGrade == UserCharacterData::GetBaseStat(unitJob, GetQualityGrade());
}

Outcome UserCharacterInfo::BuyMaxStat() {
	// Asked before the payment, so that a hero with full stats costs no jewels. The stats change
	// only after ConsumeAsset has succeeded.
	if (HasMaxStat())
		return eOutcome::AtMaximum;
	if (!userData->ConsumeAsset(eAssetType::Jewel, GetAmountForMaxStat()))
		return NotEnough(eAssetType::Jewel, GetAmountForMaxStat());
	SetBaseStatGrade(UserCharacterData::GetBaseStat(unitJob, GetQualityGrade()));
	return eOutcome::Done;
}

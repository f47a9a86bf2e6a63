/*
 * Turns the levels and experience of the guild's researches into costs, effects and texts, with
 * the help of two constant tables. The master's researches store a level, while a member's store
 * experience, from which the level is counted. Both kinds form chains, in which a research looks
 * at the level of the one before it to tell whether it may be used. A member's run is a log among
 * those of the whole guild: starting adds it, and once its end has passed, DeleteCompletedResearch
 * removes it and adds experience. IsResearchingNow does this too, so merely asking can raise a
 * level.
 */
#include "guild/guild_research_info.h"

#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "guild/level_curve.h"

#include <cmath>
#include <limits>

namespace {

// Rates are in per cent, costs in guild points.
struct MasterResearch {
	const char* icon;
	int32_t maxLevel;
	int32_t needAmountForOpen;
	float baseValue;
	// Added for each level above the first, so level 1 brings just baseValue.
	float increaseValue;
	// Added to the cost of opening for each level already reached.
	int32_t increaseNeedAmount;
	int32_t parentLevelForResearch;
	// Digits after the point in the effect's text. An effect that grows in steps of 0.0001 needs
	// 4, or its levels would look alike.
	int decimals;
	const char* title;
	const char* number; // tells apart those with the same title
	const char* effect;
};

// clang-format off
constexpr MasterResearch masterResearches[] = {
	{"guild_master1", 100,  200, 3,       2,        100, 0, 1, "골드 창고 확장", "",   "상점 무료 골드 획득량 {0}% 증가"},
	{"guild_master2",  50,  200, 3,       1,        100, 3, 1, "자동화 연구",    " A", "자동 아이템 분해 필요 골드량 {0}% 감소"},
	{"guild_master3",  50,  300, 3,       1,        200, 3, 1, "자동화 연구",    " B", "자동 레벨업 필요 보석량 {0}% 감소"},
	{"guild_master4", 100,  500, 1,       0.2f,     500, 3, 1, "황금 저금통",    "",   "스테이지 골드 획득 {0}% 증가"},
	{"guild_master5",  50,  500, 1,       0.3f,     500, 3, 1, "타임 머신",      "",   "게임속도 2배속 20분 광고 사용 시 지속 시간 {0}% 증가"},
	{"guild_master6", 100,  500, 0.01f,   0.01f,    500, 3, 2, "매직 찬스",      " A", "B급 아이템 획득 확률 {0}% 증가"},
	{"guild_master7", 100, 1000, 0.0001f, 0.0001f, 1000, 3, 4, "매직 찬스",      " B", "A급 아이템 획득 확률 {0}% 증가"},
};
// clang-format on

struct UserResearch {
	const char* icon;
	int32_t baseValue; // in per cent for each level
	// Has to stay above 0, since GuildResearchManager::Ask takes a request without hours for the
	// master's.
	int32_t baseResearchHour;
	int32_t parentLevelForResearch;
	const char* title;
	const char* effectTitle;
};

// The rows stand in the order of the enum's values, because RowOf uses the value as the index. A
// row put in between without a matching value would shift all that follow.
constexpr UserResearch userResearches[] = {
    {"world1", 1, 5, 0, "스테이지 방패 강화 A", "스테이지 전투 시 팀 물리 방어력"},
    {"world2", 1, 5, 5, "스테이지 방패 강화 B", "스테이지 전투 시 팀 마법 방어력"},
    {"world3", 2, 8, 10, "스테이지 체력 강화", "스테이지 전투 시 팀 체력"},
    {"world4", 1, 12, 15, "스테이지 공격력 강화", "스테이지 전투 시 팀 공격력"},
    {"stage1", 1, 10, 20, "모든 던전 방패 강화 A", "모든 던전 전투 시 팀 물리 방어력"},
    {"stage2", 1, 10, 25, "모든 던전 방패 강화 B", "모든 던전 전투 시 팀 마법 방어력"},
    {"stage3", 2, 15, 30, "모든 던전 체력 강화", "모든 던전 전투 시 팀 체력"},
    {"stage4", 1, 24, 35, "모든 던전 공격력 강화", "모든 던전 전투 시 팀 공격력"},
};

// The range is not checked, so the type has to be one that has a row.
const MasterResearch& RowOf(eMasterResearchType type) {
	return masterResearches[size_t(type)];
}

const UserResearch& RowOf(eUserResearchType type) {
	return userResearches[size_t(type)];
}

// Binds the type, so that the functions of LevelCurve can ask for a need by the level alone.
auto NeedOf(eUserResearchType type) {
	return [type](int32_t level) { return Util::GetNeedExpForResearchLevelUp(type, level); };
}

std::string NeedsParent(const std::string& title, int32_t level) {
	return Format("{0}: {1} Lv.{2}", Locale::Text("선행 연구 필요"), title, level);
}

// Each but the first follows the one before it.
template<class Type, class Info>
std::vector<std::unique_ptr<Info>> MakeResearches() {
	std::vector<std::unique_ptr<Info>> list;
	// The raw pointer to the one before stays valid while the list grows, because the vector moves
	// only the owning pointers and not the objects. The names' entries have to come in the order
	// of the chain.
	for (const EnumNames::Entry& entry : NamesOf(Type()).Entries())
		list.push_back(std::make_unique<Info>(Type(entry.value), list.empty() ? nullptr : list.back().get()));
	return list;
}

bool IsMine(const UserGuildResearchUserLogInfoClass& log) {
	return Util::IsMe(log.userServer, log.userNo);
}

// The difference is the end minus now, so a research that ends in this very second is already
// over.
bool IsOver(const UserGuildResearchUserLogInfoClass& log) {
	return Util::GetDiffSec(log.finishResearchTime, Util::Now()) <= 0;
}

} // namespace

int32_t Util::GetNeedExpForResearchLevelUp(eUserResearchType type, int32_t level) {
	const bool isEasy = type <= eUserResearchType::StageMDefence;
	// For an easy type, level 1 needs 100 * 1 + 10 = 110 and level 2 needs 100 * 2.639 + 10,
	// rounded up to 274. For the others the type's value is added to the level before the power,
	// so a later type needs more at the same level.
	const float need = isEasy ? 100 * Power(float(level), 1.4f) + 10 : 100 * Power(float(int(type) + level), 1.8f) + 20;
	return ToWhole<int32_t>(std::ceil(need));
}

// An easy type with an experience of 120 has paid the 110 of level 1, cannot pay the 274 of level
// 2, and so stands at level 2. No experience at all is level 1.
int32_t Util::GetResearchLevel(eUserResearchType type, int32_t experience) {
	return LevelCurve::LevelOf(float(experience), std::numeric_limits<int32_t>::max(), NeedOf(type));
}

float Util::GetResearchCurrentExp(eUserResearchType type, int32_t experience) {
	return LevelCurve::Within(float(experience), GetResearchLevel(type, experience), NeedOf(type));
}

int32_t Util::GetResearchNeedExpNextLevel(eUserResearchType type, int32_t experience) {
	return GetNeedExpForResearchLevelUp(type, GetResearchLevel(type, experience));
}

// The need includes a constant of 10 or 20, so the divisor is not zero.
float Util::GetResearchExpProgress(eUserResearchType type, int32_t experience) {
	return GetResearchCurrentExp(type, experience) / float(GetResearchNeedExpNextLevel(type, experience));
}

std::string Util::GetResearchRemainTime(std::string_view finishResearchTime) {
	const int64_t left = std::max<int64_t>(GetDiffSec(finishResearchTime, Now()), 0);
	// The hours go on past a day.
	const std::pair<int64_t, const char*> units[] = {{left / 3600, "시"}, {left / 60 % 60, "분"}, {left % 60, "초"}};
	// Starts with the largest unit that applies and adds at most the next one: 18,180 seconds give
	// 5 hours and 3 minutes, while 3,605 give 1 hour alone, since the minutes are 0 and the
	// seconds are left out.
	const size_t first = left >= 3600 ? 0 : left >= 60 ? 1 : 2;
	std::string text = Format("{0}{1}", units[first].first, Locale::Text(units[first].second));
	if (first < 2 && units[first + 1].first > 0)
		text += Format(" {0}{1}", units[first + 1].first, Locale::Text(units[first + 1].second));
	return text;
}

// -- of the master

UserGuildMasterResearchInfo::UserGuildMasterResearchInfo(eMasterResearchType type,
                                                         const UserGuildMasterResearchInfo* parent)
    : researchType(type), parent(parent) {
	index = int32_t(type);
}

bool UserGuildMasterResearchInfo::IsParentReady() const {
	return !parent || parent->level >= RowOf(researchType).parentLevelForResearch;
}

// The first research answers true even at its maximum, so a caller has to ask CanLevelUp as well.
bool UserGuildMasterResearchInfo::CanOpen() const {
	return !parent || (IsParentReady() && CanLevelUp());
}

bool UserGuildMasterResearchInfo::CanLevelUp() const {
	return level < RowOf(researchType).maxLevel;
}

int32_t UserGuildMasterResearchInfo::GetAmountForLevelUp() const {
	// The first research at level 3 costs 200 + 3 * 100 = 500 for level 4.
	return RowOf(researchType).needAmountForOpen + level * RowOf(researchType).increaseNeedAmount;
}

// Only the range is enforced here. Whether the one before is far enough is up to the caller.
void UserGuildMasterResearchInfo::SetLevel(int32_t newLevel) {
	level = std::clamp(newLevel, 0, RowOf(researchType).maxLevel);
}

float UserGuildMasterResearchInfo::GetEffectValue() const {
	// The percentage is already above 0 at level 0, as a preview, so the missing effect has to be
	// told apart here.
	return level == 0 ? 0 : GetEffectValuePercentage() * 0.01f;
}

float UserGuildMasterResearchInfo::GetEffectValuePercentage() const {
	const MasterResearch& row = RowOf(researchType);
	// Levels 0 and 1 both give baseValue. The first research at level 3 gives 3 + 2 * 2 = 7 per
	// cent.
	return row.baseValue + row.increaseValue * float(std::max(level, 1) - 1);
}

std::string UserGuildMasterResearchInfo::GetTitle() const {
	return Locale::Text(RowOf(researchType).title) + RowOf(researchType).number;
}

std::string UserGuildMasterResearchInfo::GetIcon() const {
	return RowOf(researchType).icon;
}

std::string UserGuildMasterResearchInfo::GetInfo() const {
	return level > 0 ? GetBasicInfo() : GetTitle();
}

std::string UserGuildMasterResearchInfo::GetBasicInfo() const {
	const MasterResearch& row = RowOf(researchType);
	return Format(Locale::Text(row.effect),
	              ExtensionMethods::ToDecimalPointFormat(GetEffectValuePercentage(), row.decimals));
}

std::string UserGuildMasterResearchInfo::GetResearchInfo() const {
	// The parent can be used without a check, because IsParentReady is false only where there is
	// one.
	return IsParentReady() ? GetBasicInfo()
	                       : NeedsParent(parent->GetTitle(), RowOf(researchType).parentLevelForResearch);
}

// -- of a member

UserGuildUserResearchInfo::UserGuildUserResearchInfo(eUserResearchType type, const UserGuildUserResearchInfo* parent)
    : researchType(type), parent(parent) {
	index = int32_t(type);
}

bool UserGuildUserResearchInfo::CanResearch() const {
	return !parent || parent->GetLevel() >= RowOf(researchType).parentLevelForResearch;
}

// While the one before is too low this is 0, whatever the experience. That one's level is asked in
// the same way, so a gap early in the chain closes all that follow.
int32_t UserGuildUserResearchInfo::GetLevel() const {
	if (!CanResearch())
		return 0;
	// The exchange stores the new experience and gives back the old, so the curve is walked only
	// after a change. The starting pair, experience 0 and level 1, already fits together.
	if (std::exchange(countedExp, exp) != exp)
		countedLevel = Util::GetResearchLevel(researchType, exp);
	return countedLevel;
}

int32_t UserGuildUserResearchInfo::GetValue() const {
	return GetLevel() * RowOf(researchType).baseValue;
}

// Follows the experience alone, so it can be above 0 where GetLevel gives 0.
float UserGuildUserResearchInfo::GetProgress() const {
	return Util::GetResearchExpProgress(researchType, exp);
}

int32_t UserGuildUserResearchInfo::GetProgressPercentage() const {
	// Rounded down: 10 of 274 shows as 3.
	return Util::ToWhole<int32_t>(std::floor(GetProgress() * 100));
}

int32_t UserGuildUserResearchInfo::GetBaseResearchHour() const {
	return RowOf(researchType).baseResearchHour;
}

// Takes over the experience and the logs; the index stays as the constructor set it. The counted
// level needs no reset, since GetLevel notices the changed experience.
void UserGuildUserResearchInfo::Set(UserGuildResearchUserInfoClass info) {
	exp = std::max(info.exp, 0);
	logList = std::move(info.logList);
	// What has no end could never be finished.
	std::erase_if(logList, [](const auto& log) { return !Util::TryDateTimeParse(log.finishResearchTime); });
}

// The result points into logList, so it must not be kept across a change of the list. It is null
// if the player has no log here.
const UserGuildResearchUserLogInfoClass* UserGuildUserResearchInfo::GetMyLog() const {
	const auto mine = std::ranges::find_if(logList, IsMine);
	return mine == logList.end() ? nullptr : &*mine;
}

bool UserGuildUserResearchInfo::IsResearchingNow() {
	if (GetMyLog() && !IsFinished())
		return true;
	// Does nothing without a log of the player. Otherwise the run is over, and its experience is
	// added now.
	DeleteCompletedResearch();
	return false;
}

bool UserGuildUserResearchInfo::IsFinished() const {
	const UserGuildResearchUserLogInfoClass* const mine = GetMyLog();
	return mine && IsOver(*mine);
}

void UserGuildUserResearchInfo::SetStartResearch(const UserData& player, std::string startTime) {
	UserGuildResearchUserLogInfoClass& log = logList.emplace_back();
	log.userServer = Util::GetMainServerNo();
	log.userNo = Util::GetUserNo();
	log.nickname = player.userSaveData.nickName;
	log.portraitIndex = player.userSaveData.portraitIndex;
	log.researchIndex = index;
	log.startResearchTime = std::move(startTime);
	// The end is reckoned from the research's hours, not from startTime.
	log.finishResearchTime = Util::GetAddTime(int64_t(GetBaseResearchHour()) * 3600);
}

void UserGuildUserResearchInfo::SetAbortResearch() {
	if (const auto mine = std::ranges::find_if(logList, IsMine); mine != logList.end())
		logList.erase(mine);
}

// The log stays in the list. With its end at now it passes IsOver, so the next
// DeleteCompletedResearch turns it into experience.
void UserGuildUserResearchInfo::SetCompletedNow() {
	for (UserGuildResearchUserLogInfoClass& log : logList)
		if (IsMine(log))
			log.finishResearchTime = Util::Now();
}

// The log goes away together with the gain, so a run counts only once however often this is
// called.
void UserGuildUserResearchInfo::DeleteCompletedResearch() {
	const auto done = std::ranges::find_if(logList, [](const auto& log) { return IsMine(log) && IsOver(log); });
	if (done == logList.end())
		return;
	logList.erase(done);
	// Adds in 64 bits and then clamps, so an experience near the maximum stops there instead of
	// overflowing.
	exp = int32_t(Util::Clamp(int64_t(exp) + expOfOne, 0, std::numeric_limits<int32_t>::max()));
}

std::string UserGuildUserResearchInfo::GetRemainTime() const {
	const UserGuildResearchUserLogInfoClass* const mine = GetMyLog();
	return mine ? Util::GetResearchRemainTime(mine->finishResearchTime) : "-";
}

std::string UserGuildUserResearchInfo::GetTitle() const {
	return Locale::Text(RowOf(researchType).title);
}

std::string UserGuildUserResearchInfo::GetEffectTitle() const {
	return Locale::Text(RowOf(researchType).effectTitle);
}

std::string UserGuildUserResearchInfo::GetIcon() const {
	return RowOf(researchType).icon;
}

std::string UserGuildUserResearchInfo::GetInfo() const {
	return GetLevel() == 0 ? GetTitle() : Format("{0} +{1}%", GetEffectTitle(), GetValue());
}

std::string UserGuildUserResearchInfo::GetResearchInfo() {
	if (!CanResearch())
		return NeedsParent(parent->GetTitle(), RowOf(researchType).parentLevelForResearch);
	// Has to be asked before the value is read, as it may count a finished run and so raise the
	// level shown below.
	if (IsResearchingNow())
		return Format("{0}: {1}, {2} +{3}%", Locale::Text("연구 완료 남은 시간"), GetRemainTime(), GetEffectTitle(),
		              GetValue());
	return Format("{0} +{1}%, {2}: {3}{4}", GetEffectTitle(), GetValue(), Locale::Text("연구 시간"),
	              GetBaseResearchHour(), Locale::Text("시"));
}

// -- all of them

std::vector<std::unique_ptr<UserGuildMasterResearchInfo>> MakeMasterResearches() {
	return MakeResearches<eMasterResearchType, UserGuildMasterResearchInfo>();
}

std::vector<std::unique_ptr<UserGuildUserResearchInfo>> MakeUserResearches() {
	return MakeResearches<eUserResearchType, UserGuildUserResearchInfo>();
}

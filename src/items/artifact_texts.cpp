/*
 * Puts together the names and descriptions that players read about artifacts. Nearly all of it
 * starts from one table of Korean patterns, indexed by ability; the pattern goes through
 * `Locale::Text` and then gets its values from the row and the current level. The short pieces,
 * such as name, level, effect and range of use, are joined by the longer methods into full names,
 * descriptions and tooltips. The `Util` functions at the end do the same for an ability, a job or
 * a map spot when there is no artifact at hand.
 */
#include "data/job_names.h"
#include "data/name_table.h"
#include "data/place_names.h"
#include "data/qualities.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_kinds.h"
#include "foundation/numbers.h"
#include "items/user_artifact_info.h"

#include <cmath>

using namespace ExtensionMethods;
using enum eArtifactAbilityType;

namespace {

// The texts of one ability. The table below has an entry for each enumerator in the order of
// `eArtifactAbilityType`, with empty ones for `None` and `StageJump`. An ability inserted in the
// enum needs its entry at the same place, or all later ones get the wrong texts.
struct AbilityTexts {
	const char* name = "";
	const char* info = ""; // of those from exploration
	// The effect: its value, and of those from exploration the highest one. With three places the first is for whom or
	// where.
	const char* effect = "";
	// Unlike in `effect`, the percent sign of this pattern is kept, because a bare number is
	// filled in.
	const char* gain = ""; // with a level
};

// clang-format off
constexpr AbilityTexts texts[] = {
	{},
	{"고대 문서", "", "스테이지 클리어 시 체력 {0}% 회복", "체력 회복 +{0}% 증가"},
	{"부활의 서", "", "스테이지 클리어 후 사망 영웅 부활 시 체력 {0}% 회복", "체력 회복 +{0}% 증가"},
	{"돼지 저금통", "", "퀘스트로 얻는 실버 획득량 {0}% 증가", "실버 획득량 +{0}% 증가"},
	{"룬이 새겨진 양피지", "", "퀘스트 오픈 비용 {0}% 감소", "필요 비용 +{0}% 감소"},
	{"거대 가방", "", "몬스터 처치 시 획득 실버 {0}% 증가", "획득 실버 +{0}% 증가"},
	{},
	{"황금 낚시 바늘", "", "환생 시 낚시 바늘 손질 퀘스트 {0} 레벨로 설정", "+{0} 레벨 증가"},
	{"호랑이 뱃지", "직업별 공격 속도 증가", "{0}의 공격 속도 {1}% 증가(최대 {2}%)", "공격 속도 +{0}% 증가"},
	{"황금 곡괭이", "오프라인 보상 중 골드 획득량 증가", "오프라인 보상 중 골드 획득량 {0}% 증가(최대 {1}%)", "골드 획득량 +{0}% 증가"},
	{"고대 용 비늘", "직업별 스테이지 드래곤에 받는 데미지 감소", "{0}의 스테이지 드래곤에 받는 데미지 {1}% 감소(최대 {2}%)", "데미지 +{0}% 감소"},
	{"해골 쥬스", "유물 탐색 키 재충전 시간 감소", "유물 탐색 키 재충전 시간 {0}% 감소(최대 {1}%)", "재충전 시간 +{0}% 감소"},
	{"심해 진주", "보스 던전 티켓 재충전 시간 감소", "보스 던전 티켓 재충전 시간 {0}% 감소(최대 {1}%)", "재충전 시간 +{0}% 감소"},
	{"포세이돈의 그물", "오프라인 보상 중 환생 포인트 획득량 증가", "오프라인 보상 중 환생 포인트 획득량 {0}% 증가(최대 {1}%)", "환생 포인트 +{0}% 증가"},
	{"마법사 가방", "오프라인 보상 중 골드 최대 획득량 증가", "오프라인 보상 중 골드 최대 획득량 {0}% 증가(최대 {1}%)", "골드 최대 획득량 +{0}% 증가"},
	{"고대 식초", "보스전 클리어 시 부적 아이템 드랍율 증가", "보스전 클리어 시 부적 아이템 드랍율 {0}% 증가(최대 {1}%)", "부적 아이템 드랍율 +{0}% 증가"},
	{"거인의 검", "직업별 스테이지 드래곤에 대한 공격력 증가", "{0}의 스테이지 드래곤과 전투 시 영웅의 공격력 {1}% 증가(최대 {2}%, 증가된 공격력은 드래곤과 전투 시 영웅 상세 능력치 정보에서 확인 가능)", "공격력 +{0}% 증가"},
	{"부두 가면", "직업별 강인함 증가(상대의 크리티컬 공격 확률을 차감)", "{0}의 강인함 {1}% 증가(상대의 크리티컬 공격 확률을 차감, 최대 {2}%)", "강인함 +{0}% 증가"},
	{"영웅의 화살촉", "직업별 공격 적중률 증가", "{0}의 공격 적중률 {1}% 증가(최대 {2}%)", "적중률 +{0}% 증가"},
	{"뼈 피리", "직업별 상태 이상 저항력 증가(기절, 독 등의 상태 이상에 대한 지속 시간이 감소)", "{0}의 상태 이상 저항력 {1}% 증가(기절, 독 등의 상태 이상에 대한 지속 시간이 감소, 최대 {2}%)", "상태 이상 저항력 +{0}% 증가"},
	{"불사조의 깃털", "{0}에서 환생 시 환생 포인트 증가", "{0}에서 환생 시 환생 포인트 +{1}% 증가(최대 {2}%)", "환생 포인트 +{0}% 증가"},
	{"수호자의 방패", "직업별 물리 방어력 증가", "{0}의 물리 방어력 {1}% 증가(최대 {2}%)", "물리 방어력 +{0}% 증가"},
	{"유령 버섯", "직업별 쿨타임(스킬 재사용 대기 시간) 감소", "{0}의 쿨타임 {1}% 감소(스킬 재사용 대기 시간이 감소, 최대 {2}%)", "쿨타임 +{0}% 감소"},
	{"용사의 스튜", "직업별 체력 증가", "{0}의 체력 {1}% 증가(최대 {2}%)", "체력 +{0}% 증가"},
	{"망자의 구슬", "스테이지 드래곤 등과 전투 시 최대 전투 시간 증가", "스테이지 드래곤 등과 전투 시 최대 전투 시간 {0}% 증가(최대 {1}%)", "최대 전투 시간 +{0}% 증가"},
	{"요정의 눈물", "레이드 티켓 채충전 시간 감소", "레이드 티켓 재충전 시간 {0}% 감소(최대 {1}%)", "재충전 시간 +{0}% 감소"},
	{"에메랄드 정령의 부적", "직업별 마법 방어력 증가", "직업별 마법 방어력 {0}% 증가(최대 {1}%)", "마법 방어력 +{0}% 증가"},
	{"늑대의 차가운 심장", "얼음 왕국에서 환생 시 환생 포인트 증가", "매직 큐브를 통한 강화 레벨 이전 시 이전 강화 레벨 +{0}% 증가(최대 +{1}%)", "이전할 강화 레벨 +{0}% 증가"},
	{"모험가의 불타는 고기", "방어구 장비 강화 성공 확률 증가", "황금 고블린 던전에서 획득할 수 있는 최대 제한 골드량 {0}% 증가(최대 {1}%)", "최대 제한 골드량 +{0}% 증가"},
	{"행운의 용암 결정", "유물 탐사 성공 시 획득 보석, 골드량 증가", "유물 탐사 성공 시 획득 보석, 골드량 {0}% 증가(최대 {1}%)", "보석, 골드량 +{0}% 증가"},
	{"폭풍의 구슬", "직업별 크리티컬 데미지 증가", "{0}의 크리티컬 데미지 {1}% 증가(최대 {2}%)", "크리티컬 데미지 +{0}% 증가"},
	{"영원한 황금 성배", "골드 버프 사용 시 골드 획득량 증가", "골드 버프 사용 시 골드 획득량 {0}% 증가(최대 {1}%)", "골드 획득량 +{0}% 증가"},
	{"풍요의 반지", "보석 상점에서 골드 구매 시 골드 획득량 증가", "보석 상점에서 골드 구매 시 골드 획득량 {0}% 증가(최대 {1}%)", "보석 상점에서 골드 구매 시 골드 획득량 +{0}% 증가"},
	{"보물 사냥꾼의 나침반", "유물 탐사 성공 시 유물 획득량 증가", "유물 탐사 성공 시 유물 획득량 {0}% 증가(최대 {1}%)", "유물 획득량 +{0}% 증가"},
	{"사막의 유령 망토", "직업별 공격 회피율 증가", "{0}의 회피율 {1}% 증가(최대 {2}%)", "회피율 +{0}% 증가"},
	{"천상의 맛 생선구이", "직업별 물리 데미지 감소", "{0}의 물리 데미지 {1}% 감소(최대 {2}%)", "물리 데미지 +{0}% 감소"},
	{"신들의 보물함", "월드맵 던전 클리어 시 축복의 보석 드랍 확률 증가", "오프라인 보상 중 보석 획득량 {0}% 증가(최대 {1}%)", "보석 획득량 +{0}% 증가"},
	{"행운의 통닭구이", "영웅의 최대 강화 레벨 업그레이드 시 필요 골드 감소", "영웅의 최대 강화 레벨 업그레이드 시 필요 골드 {0}% 감소(최대 {1}%)", "필요 골드 +{0}% 감소"},
	{"거미 여왕의 황금 실", "얼음 왕국에서 스테이지 클리어 시 골드 획득량 증가", "얼음 왕국에서 스테이지 클리어 시 골드 획득량 {0}% 증가(최대 {1}%)", "골드 획득량 +{0}% 증가"},
	{"불타는 영혼의 날개", "지옥에서 환생 시 환생 포인트 증가", "얼음 왕국에서 스테이지 클리어 시 골드 획득량 {0}% 증가(최대 {1}%)", "환생 포인트 +{0}% 증가"},
	{"악마의 장신구", "직업별 크리티컬 확률 증가", "{0}의 크리티컬 확률 {1}% 증가(최대 {2}%)", "크리티컬 확률 +{0}% 증가"},
	{"운명의 망치", "무기 강화 성공 확률 증가", "룬 강화 시 필요 골드 {0}% 감소(최대 {1}%)", "필요 골드 +{0}% 감소"},
	{"심연의 닻", "직업별 마법 데미지 감소", "{0}의 마법 데미지 {1}% 감소(최대 {2}%)", "마법 데미지 +{0}% 감소"},
	{"천상의 팔찌", "직업별 공격력/주문력 증가", "{0}의 공격력 {1}% 증가(최대 {2}%)", "공격력 +{0}% 증가"},
	{"검은 마력의 봉인석", "직업별 스킬 피해 데미지 증가", "{0}의 스킬 피해 데미지 {1}% 증가(최대 {2}%)", "스킬 데미지 +{0}% 증가"},
	{"탐욕의 열매", "지옥에서 스테이지 클리어 시 골드 획득량 증가", "지옥에서 스테이지 클리어 시 골드 획득량 {0}% 증가(최대 {1}%)", "골드 획득량 +{0}% 증가"},
};
// clang-format on

constexpr const char* spellPower = "{0}의 주문력 {1}% 증가(최대 {2}%)";
// Jobs whose attack is not physical read of spell power instead of attack in the texts of
// `CelestialBracelet`. This pattern and the one above stand in for `gain` and `effect`.
constexpr const char* spellPowerGain = "주문력 +{0}% 증가";

// The ability has to be tested first. `needJob` is empty for sold artifacts and may be read only
// once it is known that the row comes from exploration.
bool IsSpellPower(const ArtifactRow& row) {
	return row.abilityType == CelestialBracelet && !Util::IsPhysicsAttackType(*row.needJob);
}

// The values that go in have a sign of their own.
std::string WithoutPercent(std::string text) {
	// This removes every percent sign, wherever a translation puts it: "{0}% 증가" becomes "{0} 증가",
	// and a value such as 5% brings the sign back.
	std::erase(text, '%');
	return text;
}

std::string ColorOf(const ArtifactRow& row) {
	return Util::GetItemQualityColorCode(row.itemQuality);
}

std::string Stars(const ArtifactRow& row) {
	return Format(Locale::Text("{0} 성"), row.GetStarCount());
}

// The gain is a fraction in the row and is shown times 100, so 0.005 reads as 0.5. The ability's
// own pattern is filled first and then set into the outer one, between the tags for green.
std::string LevelUpString(const ArtifactRow& row) {
	const char* const pattern = IsSpellPower(row) ? spellPowerGain : texts[size_t(row.abilityType)].gain;
	const float gain = row.increaseFactor * 100;
	return Format("- {0}: [00FF00]{1}[-]", Locale::Text("레벨업 시"), Format(Locale::Text(pattern), gain));
}

// The names follow the order of `eArtifactApplyType`. `Exclusive` has an empty one, which
// `GetFullDescript` takes as a sign to add nothing.
std::string ApplyTypeString(eArtifactApplyType type) {
	static constexpr const char* names[] = {"", "모든 전투 적용", "스테이지 전투 전용", "PvP 전투 전용",
	                                        "스테이지 드래곤 보스 전투 전용"};
	return NameIn(names, type);
}

} // namespace

std::string UserArtifactInfo::GetName() const {
	return Locale::Text(texts[size_t(row->abilityType)].name);
}

// Only artifacts from exploration have stars and a color. The color tag is closed before the
// stars, so these keep the color of the text around them.
std::string UserArtifactInfo::GetFullName(bool withColor) const {
	if (!row->IsExploration())
		return GetName();
	return (withColor ? ColorOf(*row) + GetName() + "[-]" : GetName()) + ' ' + Stars(*row);
}

std::string UserArtifactInfo::GetLevelString() const {
	return level >= row->maxLevel ? "MAX" : Format("{0} Lv", level);
}

// Gives the level in place of the stars, so artifacts of one ability differ here only by color and
// level.
std::string UserArtifactInfo::GetFullNameWithLevel(bool withColor) const {
	const bool colors = withColor && row->IsExploration();
	return Format("{0}({1})", colors ? ColorOf(*row) + GetName() + "[-]" : GetName(), GetLevelString());
}

// Sold artifacts leave at the first test, so `needJob` has a value wherever it is read below.
std::string UserArtifactInfo::GetFullNameWithJob() const {
	if (!row->IsExploration() || row->needJob == eUnitJob::Max)
		return GetFullName(false);
	return Format("{0}({1}) {2}", GetName(), Format(Locale::Text("{0} 전용"), Util::GetJobName(*row->needJob)),
	              Stars(*row));
}

std::string UserArtifactInfo::GetValuePercentage() const {
	return ToJustPercentageFormat(GetValue(), row->abilityType == GoldenFishingNeedle ? 0 : 1);
}

// Picks one of three ways to fill the pattern: a plain number for the fishing needle, value and
// highest value for patterns with up to two places, and a subject in front of them for patterns
// with three. The Korean pattern is also the key for the translation.
std::string UserArtifactInfo::GetDescript() const {
	const std::string_view korean = IsSpellPower(*row) ? spellPower : texts[size_t(row->abilityType)].effect;
	const std::string pattern = WithoutPercent(Locale::Text(korean));
	// This effect is a quest level and no percentage. The value is multiplied by 100 and rounded
	// up, so 1.5 is shown as 150.
	if (row->abilityType == GoldenFishingNeedle)
		return Format(pattern, ToNumberFormat(Util::ToWhole(std::ceil(GetValue() * 100))));
	const std::string highest = ToJustPercentage(row->lastValue, 1);
	// The places are looked for in the Korean pattern and not in the translation, so the language
	// cannot change which values go in. The row's job does not decide either:
	// `EmeraldSpiritAmulet` has jobs, but its pattern has only two places.
	if (korean.find("{2}") == korean.npos)
		return Format(pattern, GetValuePercentage(), highest);
	// `PhoenixFeather` is the only ability whose first place names a stage mode. It is for any
	// job, so there would be no job to name. The other patterns with three places belong to
	// abilities with a job in each row.
	const std::string subject = row->abilityType == PhoenixFeather ? Util::GetStageModeTitle(eStageMode::Forest)
	                                                               : Util::GetJobName(*row->needJob);
	return Format(pattern, subject, GetValuePercentage(), highest);
}

// The range of use follows the effect after a comma, and the gain of a level goes on a line of its
// own when asked for.
std::string UserArtifactInfo::GetFullDescript(bool withLevelUp) const {
	const std::string where = ApplyTypeString(row->artifactApplyType);
	const std::string text = where.empty() ? GetDescript() : GetDescript() + ", " + where;
	return withLevelUp ? text + "\r\n" + LevelUpString(*row) : text;
}

std::string UserArtifactInfo::GetFullDescriptWithName() const {
	return GetFullNameWithLevel(true) + ": " + GetFullDescript(false);
}

// For a sold artifact the tooltip leaves out the range of use, which the tooltip of a reward does
// tell through `GetFullDescriptWithName`.
std::string UserArtifactInfo::GetTooltip() const {
	return GetFullName(true) + "\r\n" + (row->IsExploration() ? GetFullDescript(false) : GetDescript());
}

ArtifactItemInfo Util::GetArtifactItemInfo(eArtifactAbilityType ability) {
	// Only abilities from exploration have an `info` text. The test also keeps `Max` from reading
	// past the end of the table.
	if (ability < TigerBadge || ability >= Max)
		return {};
	const AbilityTexts& text = texts[size_t(ability)];
	// The stage mode is passed for every ability, but only the text of `PhoenixFeather` has a
	// place for it.
	return {Locale::Text(text.name), Format(Locale::Text(text.info), GetStageModeTitle(eStageMode::Forest))};
}

std::string Util::GetArtifactJobInfo(eUnitJob job) {
	return Format(Locale::Text("{0}에게만 효과가 적용되는 유물 아이템"), GetJobName(job));
}

std::string Util::GetArtifactMapSpotName(int32_t area, int32_t spot) {
	static constexpr const char* names[][6] = {
	    {"미스터리 고대석", "비밀의 버섯 숲", "바위심장 굴", "강철 바위산", "수목의 고원", "환영의 섬"},
	    {"고요한 폐허", "비밀의 산자락", "검의 안식처", "운명의 절벽", "조각난 바위터", "하늘나무 숲"},
	    {"신비한 바위굴", "신록의 왕릉", "마법 버섯 숲", "거암의 고요한 틈", "망자의 통로", ""},
	    {"숲의 은밀한 틈", "에메랄드 바위굴", "룬문자 바위 틈", "불의 동굴", "화산의 균열", ""},
	    {"메마른 산굴", "모래바람 동굴", "황금산 동굴", "황량한 은신처", "모래의 신전", "불멸의 등대섬"},
	    {"포자 왕국", "잊혀진 돌의 폐허", "신비한 룬 균열", "불타는 동굴", "악마의 동굴", ""},
	    {"바람의 동굴", "바다 바위굴", "거암 협곡", "죽음의 문턱", "고대의 틈", ""},
	};
	// Area and spot count from 1. An area of 0 wraps around to a huge unsigned number, so the one
	// comparison rejects values below and above the table, and the result is empty. Areas with
	// five spots have an empty sixth name.
	return size_t(area - 1) < std::size(names) ? NameIn(names[area - 1], spot - 1) : "";
}

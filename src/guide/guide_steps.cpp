/*
 * Chooses what the guide says for a beginner mission and fills in the wording. GetGuideStep turns
 * the state of a mission into a first step, GetNextGuideStep leads from there through the steps
 * that belong together, and GetGuideText gives the translated text of a step. They share two
 * constant tables, one indexed by step and one by mission ID, and keep no state, so the caller has
 * to remember which step is showing.
 */
#include "guide/guide_steps.h"

#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "guide/mission_data.h"

using enum eGuideStep;

namespace {

// A row belongs to the step of the same number. The assertion below the table compares only the
// counts, so a new step has to go to the same place in the enum and here.
struct StepRow {
	const char* text;
	// Whether the next row is said straight after this one. The last row must leave it false, or
	// GetNextGuideStep would give Max, which has no row.
	bool goesOn = false;
	const char* stage = "";
};

// clang-format off
constexpr StepRow rows[] = {
	{"[5D3429FF][E17643FF]모험가님[-] 게임 접속을 환영해요. 이제부터 게임을 진행을 쉽게 하실 수 있도록 도와드릴께요.[-]", true},
	{"[5D3429FF]먼저 [E17643FF]화살표[-]를 따라서 [E17643FF]영혼 대장간[-]에서 [E17643FF]영혼의 장비[-]를 제작해 보세요.[-]"},
	{"[5D3429FF]잘 하셨어요. 이제부터는 [E17643FF]영혼의 장비[-]를 제작하기 위한 재료인 [E17643FF]광물[-]을 모으고, [E17643FF]광석[-]을 [E17643FF]정제[-]하는 방법을 알려드릴께요.[-]", true},
	{"[5D3429FF]그럼 [E17643FF]화살표[-]가 가르키고 있는 곳을 터치해 [E17643FF]퀘스트 완료 보상[-]을 받고 다음 [E17643FF]퀘스트[-]를 진행해 볼까요?[-]"},
	{"[5D3429FF]이번에는 [E17643FF]화살표[-]를 따라서 [E17643FF]광부[-]를 소환해 주세요.[-]"},
	{"[5D3429FF]좋아요~! 그럼 이 번 [E17643FF]퀘스트도 완료했으니 보상을 받고[-], [E17643FF]다음 퀘스트도 진행[-]해 볼까요?[-]"},
	{"[5D3429FF]이번 [E17643FF]퀘스트[-]는 소환한 [E17643FF]광부[-]를 [E17643FF]광산[-]에 [E17643FF]배치[-]하는 거예요.", true},
	{"[5D3429FF]배치 된 [E17643FF]광부의 능력치[-]에 따라 [E17643FF]광석을 자동으로 채굴[-]할 수 있어요.[-]", true},
	{"[5D3429FF]그럼 [E17643FF]화살표[-]를 따라서 빈 [E17643FF]광산[-]에 [E17643FF]광부[-]를 [E17643FF]배치[-]해 주세요.[-]"},
	{"[5D3429FF]좋아요~ 이제는 퀘스트를 완료하고, 자동으로 채굴된 [E17643FF]광물[-]을 [E17643FF]광석[-]으로 제련해 볼까요?[-]"},
	{"[5D3429FF][E17643FF]화살표[-]가 가르키고 있는 [E17643FF]광물[-]을 터치해 [E17643FF]정제[-]를 시작해 보세요.[-]"},
	{"[5D3429FF]정말 능숙하시네요. [E17643FF]아직 정제가 되지 않은 광물[-]을 이렇게 터치하면 [E17643FF]정제 작업[-]을 시작할 수 있어요. 이제 [E17643FF]정제[-]가 완료때까지 기다려볼까요?[-]"},
	{"[5D3429FF]드디어 정제가 완료되어 [E17643FF]정제된 광석[-]이 만들어졌어요. 그럼 퀘스트를 완료하고, 한 번 더 [E17643FF]영혼의 장비[-]를 제작해 볼까요?[-]"},
	{"[5D3429FF]이번에는 [E17643FF]화살표가 가르키는 영웅[-]을 선택 한 후 [E17643FF]영혼의 장비[-]를 만들어 봐요.[-]"},
	{"[5D3429FF]잘 하셨어요~ 이번 [E17643FF]퀘스트도 완료해 보상을 받고[-] 계속해서 [E17643FF]다음 퀘스트도 시작[-]해봐요.[-]"},
	{"[5D3429FF][E17643FF]영혼의 장비를 계속 제작[-]하고 [E17643FF]더 좋은 장비를 착용[-]해서 [E17643FF]{0} 스테이지를 클리어[-] 해보세요.[-]", false, "5"},
	{"[5D3429FF][E17643FF]{0}스테이지를 클리어[-]로 이번 퀘스트도 완료하신 것을 축하해요~! 그럼 [E17643FF]다음 퀘스트도 진행[-]해볼까요?[-]", false, "5"},
	{"[5D3429FF]이번 퀘스트는 [E17643FF]영웅 레벨업[-]에 사용하는 [E17643FF]실버[-]를 자동으로 얻을 수 있는 [E17643FF]실버 퀘스트[-]에 대한 내용을 알려드리겠습니다. 우선 [E17643FF]실버 퀘스트[-]를 [E17643FF]오픈[-]해 해볼까요?", true},
	{"[5D3429FF]게임 화면 하단의 [E17643FF]화살표[-]를 따라 [E17643FF]퀘스트 메뉴[-]를 선택하고 [E17643FF]퀘스트를 오픈[-]해 보세요.[-]"},
	{"[5D3429FF]잘하셨어요~ 그럼 퀘스트 완료 보상을 받고 다음 [E17643FF]초보자 퀘스트[-]도 진행해 볼까요?[-]"},
	{"[5D3429FF]이번 퀘스트는 [E17643FF]영웅 레벨업[-] 입니다. 자동으로 획득하는 [E17643FF]실버[-]를 이용해 [E17643FF]영웅들의 레벨[-]을 업그레이드 할 수 있어요.[-]", true},
	{"[5D3429FF]숙련자가 되기까지는 [E17643FF]실버 퀘스트 레벨업[-]과 [E17643FF]영웅들 레벨업[-]을 잘 관리하면 [E17643FF]더 높은 스테이지를 클리어[-]할 수 있어요.[-]", true},
	{"[5D3429FF]그럼 이번에도 [E17643FF]화살표[-]를 잘보고 [E17643FF]영웅들을 레벨업[-]해 보세요.[-]"},
	{"[5D3429FF]좋아요~ [E17643FF]실버 레벨업[-]을 하면 [E17643FF]영웅의 능력치가 상승[-]해 더 강한적도 처치할 수 있어요. 이제는 게임을 어떻게해야할 지 감이 잡히시나요?[-]", true},
	{"[5D3429FF]혹시라도 설명이 더 필요하시면 언제든지 [E17643FF]초보자 미션[-]의 [E17643FF]느낌표[-] 아이콘을 눌러보세요. 그럼 자세하게 설명해 드릴께요.[-]", true},
	{"[5D3429FF]그럼 편안하고 즐거운 시간 되길 바래요~[-]"},
	{"[5D3429FF][E17643FF]{0} 스테이지[-]까지 클리어해야 돼요.[-]", false, "10"},
};
// clang-format on
static_assert(std::size(rows) == size_t(Max));

struct MissionSteps {
	// The row number is the mission ID. An end of Max means that nothing is said on completion.
	eGuideStep begin;
	eGuideStep end;
};

// Of the missions up to the first level of a hero, which ends without words.
constexpr MissionSteps missions[] = {
    {ProductSoulItem1, ProductSoulItem1Complete1},
    {SummoningMiner, SummoningMinerComplete},
    {PlacingMiner1, PlacingMinerComplete},
    {RefiningOre1, RefiningOreComplete},
    {ProductSoulItem2, ProductSoulItem2Complete},
    {StageClear1, StageClear1Complete},
    {QuestOpen1, QuestOpenComplete},
    {HeroLevelUp1, Max},
};

} // namespace

std::optional<eGuideStep> Util::GetGuideStep(const MissionInfo& mission, bool callByTouch) {
	// Later missions, and None, have IDs past the table and get no step.
	if (size_t(mission.missionID) >= std::size(missions))
		return std::nullopt;
	// Welcome goes on to ProductSoulItem1 by itself, so a touch only leaves out the greeting and
	// starts one step later.
	if (mission.missionID == eMissionID::ProductSoulItem1 && !mission.completed && !callByTouch)
		return Welcome;
	const MissionSteps& steps = missions[size_t(mission.missionID)];
	const eGuideStep step = mission.completed ? steps.end : steps.begin;
	return step == Max ? std::nullopt : std::optional(step);
}

// PlacingMiner1, for example, leads to PlacingMiner2 and then PlacingMiner3, where the sequence
// stops. The step must be below Max, since its row is read unchecked.
std::optional<eGuideStep> Util::GetNextGuideStep(eGuideStep step) {
	return rows[size_t(step)].goesOn ? std::optional(eGuideStep(int32_t(step) + 1)) : std::nullopt;
}

std::string Util::GetGuideText(eGuideStep step) {
	const StepRow& row = rows[size_t(step)];
	// There the number brings the blank before its word, which all other languages have in the text.
	const bool bringsBlank =
	    step == StageClear1Complete && Locale::GetCurrentSupportLanguage() == eSupportLanguage::Korean;
	return Format(Locale::Text(row.text), bringsBlank ? GetNonBreakSpecialChar(row.stage) : row.stage);
}

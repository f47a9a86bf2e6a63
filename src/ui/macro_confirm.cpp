/*
 * Asks the player to pick one of three numbers, and reports suspicious touches. Show pauses the
 * game and draws the numbers; a tap goes through Choose to SetRight, which pays and confirms, or
 * to SetWrong, which reports the mistake and opens a warning. That warning has this window as its
 * caller, so closing it leads to OnResult, which quits the stage control. The detector works apart
 * from the window: its Step compares each press with a short history of earlier ones.
 */
#include "ui/macro_confirm.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/macro_check.h"
#include "data/my_player.h"
#include "data/rewards.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/version.h"
#include "net/link.h"
#include "net/shared_requests.h"
#include "ui/busy_indicator.h"
#include "ui/doors/dialogs.h"
#include "ui/ui_effects.h"

#include <algorithm>

static const auto entry = WindowOf<MacroConfirm>(Open::MacroConfirm).Manners({.backKey = BackKey::Waits}).Sample([] {
	Open::MacroConfirm(nullptr, eMacroConfirmType::Rebirth);
});

static constexpr int32_t rewardAmount = 30; // jewels

static void HoldGame() {
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(true);
}

// The right one mostly has some other colour: a program that looks for green, or for one that differs, learns nothing.
static std::string Disguise(Random& random, int32_t number, bool right) {
	constexpr const char* colors[] = {"00FF00", "000000", "FFC300", "00FFE4", "B800FF", "FF3D00", "F5FF00"};
	// The wrong numbers keep the plain colour in every case. The right one keeps it when the draw
	// from 0 to 3 gives 0, and otherwise takes one of the seven colours.
	const bool plain = !right || random.Range(0, 4) == 0;
	return Format("[b][{0}]{1}[-][/b]", plain ? "FFEBAB" : colors[random.Range(0, int32_t(std::size(colors)))], number);
}

void MacroConfirm::Show(eMacroConfirmType type) {
	macroConfirmType = type;
	HoldGame();
	rewardLabel->SetText(
	    Format("{0}\r\n{1}", Locale::Text("정답 보상"), Format(Locale::Text("보석 {0}개"), rewardAmount)));
	Random& random = Game::Current().random;
	std::array<int32_t, 3> numbers{};
	// Draws again while the number equals an earlier one. With duplicates, two buttons would show
	// the right number and only one of them would count.
	for (size_t i = 0; i < numbers.size(); i++)
		do
			numbers[i] = random.Range(10, 99);
		while (std::find(numbers.begin(), numbers.begin() + ptrdiff_t(i), numbers[i]) !=
		       numbers.begin() + ptrdiff_t(i));
	selectedIndex = size_t(random.Range(0, int32_t(numbers.size())));
	for (size_t i = 0; i < numbers.size(); i++)
		buttonsLabel[i]->SetText(Disguise(random, numbers[i], i == selectedIndex));
	// Its two digits stand apart.
	const int32_t right = numbers[selectedIndex];
	// Between 3 and 14 filler signs separate the digits: 47 with three of them reads 4@@@7.
	const std::string between(size_t(random.Range(3, 15)), random.Range(0, 3) == 0 ? '#' : '@');
	info->SetText(
	    Format("{0}\r\n\r\n{1}",
	           Locale::Text("게임을 계속 진행하기 위해 다음과 같은 [00FF00]녹색 숫자[-]가 포함된 버튼을 선택해주세요."),
	           Format("[b][00FF00]{0}[-][/b]{1}[b][00FF00]{2}[-][/b]", right / 10, between, right % 10)));
}

void MacroConfirm::Choose(size_t index) {
	// While the reward of a right answer is still running, further taps do nothing, so it can't be
	// paid twice.
	if (!answering.Done() || !Util::IsNetworkReachable(true))
		return;
	if (index == selectedIndex)
		answering = SetRight();
	else
		SetWrong();
}

// The reward is given and saved before the wait, so it doesn't depend on the effect being seen to
// its end. Confirming comes last because it closes the window.
Task<> MacroConfirm::SetRight() {
	Util::TakeRightMacroAnswer();
	UserData& player = MyPlayer();
	Util::GiveRewards(player, {{.assetType = eAssetType::Jewel, .amount = rewardAmount}}, "MacroConfirm");
	player.Save();
	UIEffectManager::Instance().ShowEffect(*buttonsLabel[selectedIndex], "RewardBurst", 1.5f);
	co_await Seconds(0.4f);
	OnClick_Confirm();
}

void MacroConfirm::SetWrong() {
	HoldGame();
	Util::TakeWrongMacroAnswer();
	LoadingIndicatorManager::Instance().SetShow(true);
	// The reply may come after the window is gone, hence the Ref. The indicator is hidden in
	// either case, but the warning needs a living window as its caller.
	const auto tell = [me = Ref<MacroConfirm>(this)](const WWWResult&) {
		LoadingIndicatorManager::Instance().SetShow(false);
		if (me)
			Open::SimpleOK(me.Get(), Locale::Text("지속적인 오답 선택 시 후순위 접속 대기열에 포함될 수 있습니다."));
	};
	const RequestSendErrorClass report{Format("Macro Error: {0}", EnumName(macroConfirmType)),
	                                   Global::CLIENT_VERSION.ToVersion()};
	// When nothing could be sent, the same steps run at once, or the loading indicator would stay
	// up and the warning would not appear.
	if (!Link::Send(report.api, Util::Serialize(report), tell))
		tell({});
}

void MacroConfirm::OnClick_Help() {
	// No caller is given, so closing the help doesn't reach OnResult and end the game as the
	// warning does.
	Open::SimpleLongOK(
	    nullptr,
	    Format("{0}\r\n\r\n{1}",
	           Locale::Text(
	               "매크로 방지 기능은 공정한 게임 플레이 환경을 위해 매크로 프로그램을 이용한 자동 환생 혹은 보물 "
	               "상자를 자동으로 얻는 행위 등을 방지하기 위한 기능입니다."),
	           Locale::Text("녹색으로 표시된 숫자가 포함된 버튼을 누루면 정답 처리되어 보석 보상이 지급되고 게임을 "
	                        "정상적으로 플레이할 수 있지만 오답을 선택할 경우 앱이 종료처리 될 뿐 반복적인 오답 선택이 "
	                        "아니라면 별도의 다른 제재는 없습니다.")));
}

void MacroConfirm::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	if (StageControl* const control = GameFlow::Current().control; control && type == eMessageBoxType::SimpleOK)
		control->Quit();
}

// -- the detector

void MacroDetectManager::Join(GameFlow& flow) {
	flow.inited.Connect(&DataManager::Instance(), [] { Instance(); });
}

static const bool joins = GameFlow::Add("MacroDetectManager", &MacroDetectManager::Join);

void MacroDetectManager::Step() {
	constexpr size_t most = 20;
	constexpr double fastest = 0.1, untilNext = 60;
	const Game& game = Game::Current();
	if (!game.input.Pressed())
		return;
	const Touch touch{game.input.Point(), game.Time()};
	// Looks for exactly the same point among the touches kept so far. The new touch is added only
	// after both checks, or it would match itself.
	const bool same = std::ranges::find(touches, touch.place, &Touch::place) != touches.end();
	const bool fast = !touches.empty() && touch.time - touches.back().time < fastest;
	if ((same || fast) && touch.time >= nextReport) {
		// A report at 100 s silences the next ones until 160 s. Touches in between still go into
		// the history, so the checks stay up to date.
		nextReport = touch.time + untilNext;
		Util::SendError(Format("{0}: Touch, Pos: ({1:F2}, {2:F2})", same ? "Duplicate" : "FastRepetition",
		                       touch.place.x, touch.place.y));
	}
	touches.push_back(touch);
	if (touches.size() > most)
		touches.erase(touches.begin());
}

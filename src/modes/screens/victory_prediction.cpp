/*
 * Runs the prediction game for players and for guilds with the same three widgets, which take
 * their texts, pictures and data source from a PredictionLook. The entry panel shows today's count
 * and raises entered; the list then loads the pairs and builds a row for each. Choosing a side and
 * pressing start sends the row to OnStarted, which asks the data part for the teams, and their
 * arrival starts the fight. Replies come back through signals, and a busy flag keeps a second
 * fight or a close from cutting in between.
 */
#include "modes/screens/victory_prediction.h"

#include "data/common_definition.h"
#include "data/my_player.h"
#include "foundation/day.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/time.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/guild.h"
#include "ui/doors/social.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

using namespace CommonDefinition;

// The data part is reached through a function that runs at each use, so building these tables
// during static initialization touches no player data.
const PredictionLook PredictionLook::players = {
    []() -> VictoryPredictions& { return Mine<PvPPredictions>(); },
    "PvP 승자 예측",
    "최상위 유저들간의 전투 결과를 맞춰 보세요.",
    {"PvP 승자를 예측 해보세요.", "매일 {0}건을 예측할 수 있습니다.", "모든 영웅의 실버 레벨은 적용 되지 않습니다."},
    "PvP 승자 예측 리셋까지 남은 시간",
    "PvP 승자 예상",
    "먼저, 승리할 것 같은 유저를 선택해 주세요.",
    "승자 예측 성공",
    "승자 예측 실패",
    &Util::GetPortrait,
    [](const VictoryPredictions::Player& player) {
	    Open::ShowUserInfo(nullptr, player.userNo, player.userServer, eUserInfoType{});
    },
};
// Guilds travel in the same Player record: here userNo holds the guild's number, which opens its
// details.
const PredictionLook PredictionLook::guilds = {
    []() -> VictoryPredictions& { return Mine<GuildPredictions>(); },
    "길드 전투 승리팀 예측",
    "최상위 길드간의 전투 결과를 맞춰 보세요.",
    {"길드 전투 승리 팀을 예측 해보세요.", "매일 {0}건을 예측할 수 있습니다.",
     "상위 10개의 길드 선정은 지난 길드 대표 영웅 전투의 랜덤 시즌을 기준으로 선정 됩니다.",
     "모든 영웅의 실버 레벨은 적용 되지 않습니다."},
    "길드 전투 승리팀 예측 리셋까지 남은 시간",
    "길드 전투 승리팀 예측",
    "먼저, 승리할 것 같은 길드를 선택해 주세요.",
    "승리팀 예측 성공",
    "승리팀 예측 실패",
    &Util::GetGuildIcon,
    [](const VictoryPredictions::Player& guild) { Open::GuildDetailInfo(nullptr, guild.userNo); },
};

// -- the way in

void PvPVictoryPrediction::Init(const PredictionLook& shown) {
	// The look must be set first, because DoUpdateLocale reads its texts through this pointer.
	look = &shown;
	LocaleManager::Instance().Add(this);
	DoUpdateLocale();
}

void PvPVictoryPrediction::DoUpdateLocale() {
	desc->SetText(Locale::Text(look->invitation));
	buttonLabel->SetText(Locale::Text("참여"));
	UpdateInfo();
}

void PvPVictoryPrediction::Step() {
	// The countdown and the count are refreshed once every 60 frames, not in each one.
	if (FrameNumber() % 60 == 0)
		UpdateInfo();
}

void PvPVictoryPrediction::UpdateInfo() {
	// Shown and Step may run before Init has set a look.
	if (!look)
		return;
	VictoryPredictions& predictions = look->get();
	// Comes before the count is read, so that a change of day is taken into account first.
	predictions.BeginDay();
	remainTime->SetText(Util::GetRemainTimeInfoShortText2(Util::GetSecToMidnight(), true));
	remainProgress->fill = Util::GetPassedShareOfDay();
	title->SetText(
	    Format("{0}({1}/{2})", Locale::Text(look->title), predictions.GetCount(), MAX_PVP_VICTORY_PREDICTION_TICKET));
}

void PvPVictoryPrediction::OnClick_Help() {
	std::string text;
	// The line break goes before each line except the first, so the text neither begins nor ends
	// with one.
	for (const char* line : look->help)
		text += (text.empty() ? "" : "\r\n") + Format(Locale::Text(line), MAX_PVP_VICTORY_PREDICTION_TICKET);
	Open::SimpleOK(this, text);
}

void PvPVictoryPrediction::OnClick_RemainTime() {
	Toast::Instance().Show(eToastType::BottomMessage,
	                       Format("{0}: {1}", Locale::Text(look->untilReset),
	                              Util::GetRemainTimeInfoShortText2(Util::GetSecToMidnight(), true)));
}

void PvPVictoryPrediction::OnClick_Enter() {
	if (Util::TellOutcome(look->get().CanEnter()))
		entered();
}

// -- a player

void SelectPvPVictoryPredictionUserItem::Init(const VictoryPredictions::Player& shown, const PredictionLook& newLook) {
	// A copy, so the item keeps its player even when the list of pairs is replaced.
	user = shown;
	look = &newLook;
	portrait->SetName(look->picture(user.portrait));
	nickname->SetText(user.nickName);
	SetSelected(false);
}

void SelectPvPVictoryPredictionUserItem::SetSelected(bool select) {
	selected = select;
	frame->SetActive(selected);
	checkIcon->SetActive(selected);
}

void SelectPvPVictoryPredictionUserItem::OnClick_UserInfo() {
	look->showInfo(user);
}

// -- a pair

void SelectPvPVictoryPredictionItem::Made() {
	// Connected here and not in Init, which runs again whenever the list is shown anew and would
	// connect once more.
	leftUserItem->chosen.Connect(this, &SelectPvPVictoryPredictionItem::SetSelect);
	rightUserItem->chosen.Connect(this, &SelectPvPVictoryPredictionItem::SetSelect);
}

void SelectPvPVictoryPredictionItem::Init(const VictoryPredictions::Pair& pair, const PredictionLook& newLook) {
	look = &newLook;
	leftUserItem->Init(pair.left, *look);
	rightUserItem->Init(pair.right, *look);
	buttonLabel->SetText(Locale::Text("전투 시작"));
	// The start button and the completed mark exclude each other, and SetSelect reads the mark to
	// know that the pair is over.
	button->SetActive(!pair.IsPlayed());
	button->SetInteractable(true);
	completedContainer->SetActive(pair.IsPlayed());
	completedInfo->SetText(Locale::Text(pair.IsRight() ? look->right : look->wrong));
	completedInfo->SetColor(Color::FromHex(pair.IsRight() ? "A8F08A" : "C8BCD8"));
}

void SelectPvPVictoryPredictionItem::SetSelect(SelectPvPVictoryPredictionUserItem& item) {
	if (completedContainer->Active())
		return;
	// Comparing addresses selects exactly one side and clears the other, also when the same side
	// is pressed twice.
	leftUserItem->SetSelected(&item == leftUserItem.Get());
	rightUserItem->SetSelected(&item == rightUserItem.Get());
}

// With no side chosen this gives the right player and GetOther the left one, so it means something
// only after a choice. OnClick_Start raises started only then.
const VictoryPredictions::Player& SelectPvPVictoryPredictionItem::GetSelected() const {
	return (leftUserItem->IsSelected() ? leftUserItem : rightUserItem)->GetUserData();
}

const VictoryPredictions::Player& SelectPvPVictoryPredictionItem::GetOther() const {
	return (leftUserItem->IsSelected() ? rightUserItem : leftUserItem)->GetUserData();
}

void SelectPvPVictoryPredictionItem::OnClick_Start() {
	if (leftUserItem->IsSelected() || rightUserItem->IsSelected())
		started(*this);
	else
		Toast::Instance().Show(eToastType::BottomMessage, Locale::Text(look->chooseFirst));
}

// -- the pairs of the day

void SelectPvPVictoryPrediction::Init(const PredictionLook& shown) {
	look = &shown;
	LocaleManager::Instance().Add(this);
	DoUpdateLocale();
	look->get().loaded.Connect(this, &SelectPvPVictoryPrediction::OnLoaded);
	look->get().teamsLoaded.Connect(this, &SelectPvPVictoryPrediction::OnTeamsLoaded);
}

void SelectPvPVictoryPrediction::DoUpdateLocale() {
	title->SetText(Locale::Text(look->listTitle));
	rewardInfo->SetText(Format(Locale::Text("보상: 승자 예측 성공 시 보석 {0}개, 실패 시 보석 {1}개"),
	                           TOP_PLAYERS_PVP_WIN_JEWEL_AMOUNT, TOP_PLAYERS_PVP_LOSE_JEWEL_AMOUNT));
	// Before the first Show there are no rows to translate. Rebuilding them runs Init on each,
	// which drops a choice already made, and scrolls back to the start.
	if (itemList.size() > 0)
		ShowPairs(look->get().GetPairs());
}

void SelectPvPVictoryPrediction::Show() {
	SetActive(true);
	itemList.Clear();
	// Turned on before the request, because OnLoaded turns it off: in the other order an immediate
	// reply would leave it showing.
	LoadingIndicatorManager::Instance().SetShow(true);
	look->get().LoadPlayers();
}

void SelectPvPVictoryPrediction::OnLoaded(bool done) {
	LoadingIndicatorManager::Instance().SetShow(false);
	if (done)
		ShowPairs(look->get().GetPairs());
	else
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
}

void SelectPvPVictoryPrediction::ShowPairs(const std::vector<VictoryPredictions::Pair>& pairs) {
	itemList.Show(grid.Get(), pairs, [this](SelectPvPVictoryPredictionItem& row, const VictoryPredictions::Pair& pair) {
		// A row may be filled again, and without this one press could reach OnStarted several
		// times.
		row.Forget();
		row.Init(pair, *look);
		row.started.Connect(this, &SelectPvPVictoryPrediction::OnStarted);
	});
	scrollView->ToStart();
}

// One fight at a time.
void SelectPvPVictoryPrediction::OnStarted(SelectPvPVictoryPredictionItem& item) {
	// A new day can leave the list without pairs. The old choice is then dropped and the list
	// reloaded, before busy is taken, so nothing stays locked.
	look->get().BeginDay();
	if (look->get().GetPairs().empty()) // others fight since midnight
		return Show();
	// Sets the flag and tests its old value in one step. From here each path has to clear it, in
	// Fight or Fail, or neither a new fight nor closing would be possible.
	if (std::exchange(busy, true))
		return;
	LoadingIndicatorManager::Instance().SetShow(true);
	// A refused choice takes the same way as a failed load, which hides the indicator and clears
	// busy.
	if (!look->get().Choose(item.GetSelected(), item.GetOther()))
		OnTeamsLoaded(false);
}

void SelectPvPVictoryPrediction::OnTeamsLoaded(bool done) {
	LoadingIndicatorManager::Instance().SetShow(false);
	// If the screen was hidden while the teams loaded, no fight begins, but Fail still releases
	// busy.
	if (done && Active())
		Fight();
	else
		Fail();
}

Task<> SelectPvPVictoryPrediction::Fight() {
	// Busy stays set while this waits, so presses of start or close during the wait do nothing.
	const bool entered = co_await look->get().Fight();
	busy = false;
	if (!entered)
		Fail();
}

void SelectPvPVictoryPrediction::Fail() {
	busy = false;
	// The flag is released in either case; only the message depends on the screen being visible.
	if (Active())
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
}

void SelectPvPVictoryPrediction::OnClick_Close() {
	if (busy)
		return;
	SetActive(false);
	closed();
}

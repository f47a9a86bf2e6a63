/*
 * Runs the quest page with its three tabs, and the signs that tell of goals to claim. The news
 * live in a slot of the current game instead of in the page, so they can be set while no page
 * exists; Join connects the goal lists to them, and ShowNews draws them later. ShowTab is where
 * every change of tab ends: it clears that tab's news, fills its contents and asks for the guide's
 * arrow. The rest registers the page with the main menu and prepares sample pictures.
 */
#include "guide/screens/quest_ui.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/sample_player.h"
#include "engine/tween.h"
#include "foundation/locale.h"
#include "ui/default_ui_manager.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <array>

using enum eQuestTab;

namespace {

const bool joins = GameFlow::Add("QuestUI", &QuestUI::Join);
const bool offered = MainMenu::Offer(eMainManu::Quest, []() -> iMenu& { return QuestUI::Instance(); });

// Which tabs have news.
struct QuestNews {
	std::array<bool, 3> shown{};
};

// While the guide keeps a tab closed, nobody could follow its sign. The news wait for the guide's end.
bool HasNews(eQuestTab tab) {
	// The stored flag stays set while the guide holds the tab back, so the sign appears by itself
	// once the missions are completed and the icons are refreshed.
	return Game::Current().Slot<QuestNews>().shown[size_t(tab)] &&
	       (tab == Silver || GuideState::Current().completedAllMission);
}

// The player of the pictures has come half way.
const bool known = SamplePlayer::Add("Quests", [](UserData& player) {
	int32_t level = 1240;
	for (QuestInfo& quest : player.Get<QuestData>().questList) {
		quest.isOpen = quest.id < 4;
		quest.level = quest.isOpen ? level : 1;
		quest.sumTime = quest.isOpen ? float(quest.row.timeFactor) * 0.6f : 0;
		// Each quest in the list gets two thirds of the level before it, rounded down: 1240, 826,
		// 550 and so on. Closed ones stay at 1.
		level = level * 2 / 3;
	}
	DailyQuestData& goals = player.Get<DailyQuestData>();
	for (DailyQuestList* const list : {&goals.dailyQuestList, &goals.weeklyQuestList})
		for (size_t i = 0; i < list->goals.size(); i++)
			list->goals[i].IncreaseCount(i % 4 == 2 ? 0 : list->goals[i].maxCount / (i % 4 == 3 ? 2 : 1));
});

void ShowSample(int tab) {
	MainMenu::Instance().ShowMenu(eMainManu::Quest, true, false);
	QuestUI::Instance().ShowTab(eQuestTab(tab));
	// Taps the second row, so that the picture catches the effects of a purchase.
	if (eQuestTab(tab) == Silver)
		QuestUI::Instance().GetNode()->GetAllInChildren<QuestItem>().at(1)->OnClick_LevelUp1();
}
const bool levelUp = Motifs::Add("QuestLevelUp", &ShowSample, int(Silver));
const bool daily = Motifs::Add("QuestDaily", &ShowSample, int(Daily));
const bool weekly = Motifs::Add("QuestWeekly", &ShowSample, int(Weekly));

} // namespace

void QuestUI::Join(GameFlow& flow) {
	flow.inited.Connect(Game::Current().Root(), [] {
		MainMenu& menu = MainMenu::Instance();
		// Asks HasNews instead of trusting the signal, since a goal may be reached while the guide
		// still bars the tabs. It therefore also runs whenever the guide's state changes, which
		// brings up the sign that was held back.
		const auto tell = [&menu] {
			if (HasNews(Daily) || HasNews(Weekly))
				menu.SetShowNew(eMainManu::Quest, true);
		};
		GuideState::Current().changed.Connect(&menu, tell);
		for (const auto& [list, tab] : {std::pair(&Mine<DailyQuestData>().dailyQuestList, Daily),
		                                {&Mine<DailyQuestData>().weeklyQuestList, Weekly}})
			list->reached.Connect(&menu, [tell, tab = tab] {
				// Stores the news before `tell` reads them. If the player is looking at that very
				// tab, nothing is stored and this goal adds no sign to the menu.
				SetShowNew(tab, true);
				tell();
			});
	});
}

void QuestUI::Made() {
	LocaleManager::Instance().Add(this);
	GuideState::Current().changed.Connect(this, [this] {
		ShowNews();
		ShowQuestArrow();
	});
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &QuestUI::UpdatePanelSize);
	Hide();
	DoUpdateLocale();
}

void QuestUI::Show(bool) {
	SetActive(true);
	UpdatePanelSize();
	ShowTab(curTabIndex);
}

void QuestUI::DoUpdateLocale() {
	constexpr const char* labels[] = {"실버 퀘스트", "일일 퀘스트", "주간 퀘스트"};
	for (size_t i = 0; i < tabButton.size(); i++)
		tabButton[i]->Init(Locale::Text(labels[i]));
	if (Active())
		ShowTab(curTabIndex);
}

// It ends where the bottom bar begins, which stands higher on some phones.
void QuestUI::UpdatePanelSize() {
	main->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	main->Invalidate();
}

// -- the tabs

void QuestUI::OnClick_Goals(eQuestTab tab) {
	// Only taps are checked here. ShowTab itself lets any tab through, which the sample pictures
	// rely on.
	if (Util::TellOutcome(GuideState::Current().completedAllMission ? eOutcome::Done : eOutcome::AllMissionsFirst,
	                      eToastType::CenterMessage))
		ShowTab(tab);
}

void QuestUI::ShowTab(eQuestTab tab) {
	// Must be worked out before `curTabIndex` is overwritten. From Silver to Weekly the contents
	// slide in from 120 to the right, on the way back from 120 to the left.
	const float side = tab < curTabIndex ? -1 : 1;
	const bool changes = tab != curTabIndex;
	curTabIndex = tab;
	SetShowNew(tab, false);
	for (size_t i = 0; i < tabButton.size(); i++)
		tabButton[i]->SetSelect(i == size_t(tab));
	ShowNews();
	silverQuest->SetShow(tab == Silver);
	dailyQuest->SetActive(false);
	weeklyQuest->SetActive(false);
	if (tab == Daily)
		dailyQuest->Show(Mine<DailyQuestData>().dailyQuestList);
	else if (tab == Weekly)
		weeklyQuest->Show(Mine<DailyQuestData>().weeklyQuestList);
	Node* const contents[] = {silverQuest->GetNode(), dailyQuest->GetNode(), weeklyQuest->GetNode()};
	if (changes)
		Tween::Run(*contents[size_t(tab)], Tween::What::Place, {side * 120, 0, 0}, {}, 0.15f, Curve::Out());
	ShowQuestArrow();
}

void QuestUI::ShowNews() {
	for (size_t i = 0; i < newIcon.size(); i++)
		newIcon[i]->SetActive(HasNews(eQuestTab(i)));
}

void QuestUI::SetShowNew(eQuestTab tab, bool show) {
	const bool open = Exists() && Instance().Active();
	// News about the tab in view are dropped, as the player already sees it. Clearing always goes
	// on, which ShowTab needs for the tab it has just made current.
	if (show && open && tab == Instance().curTabIndex)
		return;
	Game::Current().Slot<QuestNews>().shown[size_t(tab)] = show;
	if (!Exists())
		return;
	Node* const icon = Instance().newIcon.at(size_t(tab)).Get();
	icon->SetActive(HasNews(tab));
	// The icon can stay hidden even with `show` set, while the guide bars the tab. Only one that
	// really appears pops up.
	if (icon->ActiveSelf())
		Tween::Run(*icon, Tween::What::Scale, {0.2f, 0.2f, 1}, {1, 1, 1}, 0.3f, Curve::Pop());
}

// The arrow can only reach the row that the mission needs when the silver tab is open; from
// another tab it points at the silver tab's button first. With the page hidden or no task it asks
// for nothing, which leaves an arrow set by another screen alone.
bool QuestUI::ShowQuestArrow() {
	Node* target = Active() ? silverQuest->GetTask() : nullptr;
	if (!target)
		return false;
	if (curTabIndex != Silver)
		target = tabButton[size_t(Silver)]->GetNode();
	GuideState::Current().arrowAsked(target);
	return true;
}

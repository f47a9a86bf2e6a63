/*
 * Fills the book of heroes in three steps that lead into each other. Show makes the job buttons
 * and opens the tab of all, ShowTab fills the grid with the heroes of a job, and SetSelect marks
 * one cell and shows its hero large. Taps enter the same chain at the tab or at the cell.
 */
#include "heroes/screens/all_hero_list.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

static const auto allHeroList = WindowOf<AllHeroList>(eMessageBoxType::AllHeroList).Manners({.hidesNews = true});

// -- a hero

void AllHeroItem::Init(UserCharacterInfo& shown) {
	// Leaves the selection frame as it was; SetSelect of the list sets it on every cell once the
	// grid is filled.
	hero = &shown;
	face->Show(shown);
	heroName->SetText(shown.GetHeroName());
	purchasedFrame->SetActive(shown.IsPurchased());
	lockContainer->SetActive(!shown.IsPurchased());
}

// -- the book

void AllHeroList::Made() {
	statGraph->SetCompact();
}

void AllHeroList::Show() {
	GuideState::Current().arrowAsked(nullptr);
	// Max is no job here but the first tab, which shows everyone.
	std::vector<eUnitJob> jobs{eUnitJob::Max};
	const std::span<const eUnitJob> known = UserCharacterData::GetJobList();
	jobs.insert(jobs.end(), known.begin(), known.end());
	heroJobButtonList.Show(heroJobScrollView->GetNode(), jobs, [this](HeroJobButtonItem& button, eUnitJob job) {
		// Buttons may be used again, so old listeners go before the new one is connected;
		// otherwise one tap could be answered twice.
		button.Forget();
		button.clicked.Connect(this, [this](HeroJobButtonItem& tapped) { ShowTab(tapped.GetUnitJob()); });
		button.Init(job);
	});
	heroJobScrollView->ToStart();
	// Forces SetSelect to fill the large view anew, even if the same hero comes first as when the
	// book was last open.
	selectedHero = nullptr;
	ShowTab(eUnitJob::Max);
}

void AllHeroList::ShowTab(eUnitJob job) {
	for (size_t i = 0; i < heroJobButtonList.size(); i++)
		heroJobButtonList[i].SetSelect(heroJobButtonList[i].GetUnitJob() == job);
	UserCharacterData::HeroList heroes = Mine<UserCharacterData>().GetAllHeroList();
	// Narrows only the local list.
	std::erase_if(heroes,
	              [job](const UserCharacterInfo* hero) { return job != eUnitJob::Max && hero->GetJob() != job; });
	allHeroList.Show(grid.Get(), heroes, [this](AllHeroItem& cell, UserCharacterInfo* hero) {
		cell.Forget();
		cell.clicked.Connect(this, &AllHeroList::SetSelect);
		cell.Init(*hero);
	});
	heroListScrollView->ToStart();
	// Each tab opens with its first hero chosen, so there has to be at least one for every job.
	SetSelect(allHeroList[0]);
}

void AllHeroList::SetSelect(AllHeroItem& chosen) {
	// The marks are set before the early return, because a new tab refills the cells even when its
	// first hero is the one already shown.
	for (size_t i = 0; i < allHeroList.size(); i++)
		allHeroList[i].SetSelect(&allHeroList[i] == &chosen);
	if (selectedHero.Get() == chosen.GetHero())
		return;
	selectedHero = chosen.GetHero();
	heroSummary->Show(*selectedHero);
	statGraph->ShowHero(*selectedHero);
	const int64_t price = selectedHero->GetAmountForPurchase();
	// A price of 0 hides the currency icon and shows the word for free in place of a number.
	purchaseIcon->SetActive(price > 0);
	purchaseAmount->SetText(price > 0 ? std::to_string(price) : Locale::Text("무료"));
}

void AllHeroList::OnClick_StatInfo() {
	Toast::Instance().Show(eToastType::CenterMessage,
	                       Locale::Text("공격력, 체력, 방어력의 기본 스텟이 높을수록 장비 착용 등으로 인한 스텟 상승 "
	                                    "효과가 크게 증가합니다."));
}

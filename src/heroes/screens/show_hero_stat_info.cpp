/*
 * Fills a window about one hero card: promotion progress, skills, stat graph and the cards of the
 * same job whose souls it can absorb. Show sets up what stays the same and ends in UpdateInfo,
 * which redraws what a promotion changes. OnClick_Promote promotes, saves and then runs UpdateInfo
 * and ShowAbsorbCards again. The skill rows hold no grade of their own: each reads it from the
 * hero behind its skill, so they follow a promotion once they are told to update.
 */
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/guide_state.h"
#include "data/job_names.h"
#include "data/my_player.h"
#include "data/qualities.h"
#include "engine/window.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/card_data.h"
#include "heroes/screens/card_item.h"
#include "heroes/screens/job_gear.h"
#include "heroes/screens/skill_item.h"
#include "heroes/screens/stat_graph.h"
#include "heroes/skill_data.h"
#include "heroes/skill_grades.h"
#include "heroes/user_character_data.h"
#include "ui/cell_list.h"
#include "ui/doors/heroes.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/text_effect.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

#include <algorithm>

// A skill of a card; dark until the promotion grade opens it.
class ShowHeroStatInfoSkillItem : public Component {
public:
	// `neededGrade` is 0 for the passive of the job, which is always open.
	void Init(SkillData& shown, int32_t neededGrade);
	// After a promotion.
	void UpdateInfo();

private:
	void OnClicked(SkillItem& item);

	Ref<SkillItem> skillItem;
	Ref<Node> lock;
	BIND(ShowHeroStatInfoSkillItem, skillItem, lock)

	int32_t needed = 0;
};

// All about one hero card: its promotion, skills and stats, and the souls of lower cards of its job.
class ShowHeroStatInfo : public Window, public iMessageBox {
public:
	void Show(const Ref<iCardInfo>& card);
	void UpdateInfo();

	void OnClick_Promote();
	void OnClick_PromotionInfo() { Open::HeroPromotionInfo(this, hero); }
	void OnClick_AbsorbInfo();

private:
	void ShowAbsorbCards();
	void OnAbsorbCard(CardItem& tapped);
	// Strictly lower tiers only: the shown card itself and others of its tier do not count.
	bool CanAbsorb(const iCardInfo& card) const { return card.GetQuality() < cardInfo->GetQuality(); }

	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<CardItem> cardItem;
	Ref<Label> heroName;
	Ref<JobGear> jobGear;
	Ref<Node> promoteContainer;
	Ref<Node> maxLabel;
	Ref<ProgressBar> promoteCountBar;
	Ref<Label> promoteCountInfoLabel;
	Ref<Button> promoteButton;
	Ref<Label> promoteStatInfo;
	Ref<Node> skillListGrid;
	Ref<StatGraph> statGraph;
	Ref<Label> absorbTitle;
	std::vector<Ref<CardItem>> absorbCards; // by tier
	std::vector<Ref<Label>> absorbValues;
	BIND(ShowHeroStatInfo, stage, rays, glow, cardItem, heroName, jobGear, promoteContainer, maxLabel, promoteCountBar,
	     promoteCountInfoLabel, promoteButton, promoteStatInfo, skillListGrid, statGraph, absorbTitle, absorbCards,
	     absorbValues)
	HANDLERS(ShowHeroStatInfo, OnClick_Promote, OnClick_PromotionInfo, OnClick_AbsorbInfo)

	Ref<iCardInfo> cardInfo;
	// Taken from cardInfo in Show; the two must belong together, as promotion goes through the
	// card and the texts through the hero.
	Ref<UserCharacterInfo> hero;
	CellList<ShowHeroStatInfoSkillItem> skillList{"ShowHeroStatInfoSkillItem"};
};

namespace {

// Changes the player's own data: the count grows by what the promotion needs plus 7, so a need of
// 10 on a count of 0 gives 17.
void ShowSample(int grade) {
	const UserData& player = MyPlayer();
	UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetHero(eUnitJob::Assassin, eCardQuality::E);
	hero.grade = grade;
	iCardInfo& card = *CardData::Of(player, eCardType::Hero).GetCard(int32_t(hero.unitID));
	card.IncreaseCount(card.GetCountForPromote() + 7);
	Open::ShowHeroStatInfo(nullptr, &card);
}

const auto showHeroStatInfo = WindowOf<ShowHeroStatInfo>(Open::ShowHeroStatInfo).Sample([] { ShowSample(5); });
const bool allStars = Motifs::Add("ShowHeroStatInfoAllStars", &ShowSample, 35);

} // namespace

// -- a skill

void ShowHeroStatInfoSkillItem::Init(SkillData& shown, int32_t neededGrade) {
	needed = neededGrade;
	skillItem->Init(shown);
	// Rows are shown again for other cards, and a connection left from an earlier Init would
	// answer the same tap as well.
	skillItem->Forget();
	skillItem->clicked.Connect(this, &ShowHeroStatInfoSkillItem::OnClicked);
	// Hidden before the first update, or a row that was locked for another card would play the
	// opening effect at once.
	lock->SetActive(false);
	UpdateInfo();
}

void ShowHeroStatInfoSkillItem::UpdateInfo() {
	constexpr float dark = 0.4f;
	const bool open = skillItem->GetSkill()->hero->grade >= needed;
	// The effect needs a lock that is still visible from the last update. With 5 needed, going
	// from grade 4 to 5 plays it, and going from 5 to 6 does not.
	if (open && lock->ActiveSelf() && GetNode()->Active())
		UIEffectManager::Instance().ShowEffect(*Get<Widget>());
	lock->SetActive(!open);
	skillItem->Get<Widget>()->color.a = open ? 1 : dark;
}

void ShowHeroStatInfoSkillItem::OnClicked(SkillItem& item) {
	// The lock decides, not the grade, so the answer to a tap matches what the row shows since its
	// last update.
	if (lock->ActiveSelf())
		Toast::Instance().Show(eToastType::CenterMessage,
		                       Format(Locale::Text("스킬을 활성화 하려면 {0}성으로 승급이 필요합니다."), needed), 5);
	else
		item.Explain();
}

// -- the window

void ShowHeroStatInfo::Show(const Ref<iCardInfo>& card) {
	cardInfo = card;
	hero = card->GetHero();
	GuideState::Current().arrowAsked(nullptr);
	stage->SetName(Util::GetQualityPicture("stage", hero->quality));
	rays->SetName(Util::GetQualityPicture("beams", hero->quality));
	glow->SetName(Util::GetQualityPicture("glow", hero->quality));
	jobGear->Show(hero->GetJob());
	statGraph->ShowPoints(hero->GetJob(), hero->quality, 0.45f);

	std::string absorbed = Locale::Text("하위 카드 영혼 흡수");
	// Without any absorbed share the title stays a single line.
	if (hero->totalAbsorbRate > 0)
		absorbed += "\n" + ExtensionMethods::ToPlusPercentageFormat(hero->totalAbsorbRate, 0);
	absorbTitle->SetText(std::move(absorbed));
	ShowAbsorbCards();

	// Counts only the skills that are not passive, across all rows. A list of passive, A, B gives
	// needs of 0, gradesOfSkills[0] and gradesOfSkills[1], so the order of the list matters.
	int32_t place = 0;
	skillList.Show(skillListGrid.Get(), hero->GetDisplaySkillList(true),
	               [&place](ShowHeroStatInfoSkillItem& item, SkillData* skill) {
		               item.Init(*skill, skill->isHeroPassive ? 0 : gradesOfSkills[place++]);
	               });
	// Has to come before UpdateInfo, which refreshes this item and expects it to have its card.
	cardItem->Init(*cardInfo);
	cardItem->SetHidePromoteContainer();
	cardItem->Get<Button>()->SetInteractable(false);
	UpdateInfo();
}

void ShowHeroStatInfo::UpdateInfo() {
	cardItem->UpdateInfo();
	heroName->SetText(Format("{0} - {1}({2})", hero->GetHeroName(), Util::GetJobName(hero->GetJob()),
	                         Format(Locale::Text("{0} 성"), hero->grade)));
	// The container and the label exclude each other: a card with all stars has nothing left to
	// count.
	promoteContainer->SetActive(!cardInfo->HasAllStars());
	maxLabel->SetActive(cardInfo->HasAllStars());
	promoteCountBar->SetValue(cardInfo->GetProgressForPromote());
	promoteCountInfoLabel->SetText(Format("{0}/{1}", cardInfo->GetCount(), cardInfo->GetCountForPromote()));
	promoteButton->SetInteractable(cardInfo->CanPromote());
	promoteStatInfo->SetText(hero->GetPromotionStatInfo(hero->grade));
	for (size_t i = 0; i < skillList.size(); i++)
		skillList[i].UpdateInfo();
}

void ShowHeroStatInfo::OnClick_Promote() {
	// Zero means that nothing was promoted, so there is nothing to save, redraw or celebrate.
	if (cardInfo->DoPromote() == 0)
		return;
	cardInfo->parent.owner.Save(SaveNeed::High);
	// A hero without a unit has none to refresh; one with a unit gets its skills updated for the
	// new grade.
	if (Unit* const unit = UnitManager::Instance().GetHero(hero.Get()))
		unit->UpdateHeroSkill();
	UpdateInfo();
	ShowAbsorbCards(); // the card stands among them, too
	ParticleEffectManager::Instance().ShowEffect(eParticleEffectType::LevelUpEffect);
	UIEffectManager::Instance().ShowEffect(*cardItem->Get<Widget>(), "PromoteBurst");
}

// -- souls

void ShowHeroStatInfo::ShowAbsorbCards() {
	for (const std::unique_ptr<iCardInfo>& card : cardInfo->parent.cardList) {
		const auto tier = size_t(card->GetQuality());
		// Cards of other jobs are passed over, and so are tiers that the layout has no cell for.
		// The tier is the index into absorbCards, so this check also guards the access below.
		if (card->GetHero()->GetJob() != hero->GetJob() || tier >= absorbCards.size())
			continue;
		CardItem& item = *absorbCards[tier];
		item.Init(*card);
		item.SetHidePromoteContainer();
		item.SetLock(!CanAbsorb(*card));
		// This method runs again after every promotion, so the old connection has to go first.
		item.Forget();
		item.clicked.Connect(this, &ShowHeroStatInfo::OnAbsorbCard);
		// Rounded rather than cut, since a rate such as 0.07 times 100 may miss the whole number
		// by a hair. Locked cards show 0%. There must be a label for each card cell, as at()
		// throws otherwise.
		absorbValues.at(tier)->SetText(
		    Format("{0}%", CanAbsorb(*card) ? std::lround(Util::GetCardSoulAbsorbRate(card->GetQuality()) * 100) : 0));
	}
}

void ShowHeroStatInfo::OnAbsorbCard(CardItem& tapped) {
	const iCardInfo& card = *tapped.GetCardInfo();
	// A lower card explains what it gives to a hero of this tier. For the others the toast depends
	// on whether the player has that hero.
	if (CanAbsorb(card))
		ToolTip::Instance().Show(tapped.GetNode(), card.GetHero()->GetAbsorbIncreaseStatInfo(hero->quality));
	else
		Toast::Instance().Show(eToastType::CenterMessage,
		                       Locale::Text(card.GetHero()->IsPurchased()
		                                        ? "동일한 등급 혹은 높은 등급의 카드는 흡수할 수 없습니다."
		                                        : "해당 카드를 보유하고 있지 않습니다."));
}

void ShowHeroStatInfo::OnClick_AbsorbInfo() {
	ToolTip::Instance().Show(absorbTitle->GetNode(),
	                         Locale::Text("하위 카드들의 영혼을 흡수해 카드들이 지닌 승급 추가 능력치의 일정 비율을 "
	                                      "보너스로 얻습니다."));
}

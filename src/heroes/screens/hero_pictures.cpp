/*
 * Fills a board with sample cells of the hero screens, over a spread of grades, levels and counts.
 * Each function first calls Show on the board; those that need data take the player it returns and
 * set up his cards or heroes before the cells read them. The constants at the end register these
 * functions by name while statics are initialized, and `sample` registers a change to the sample
 * player in the same way.
 */
#include "data/sample_player.h"
#include "heroes/card_data.h"
#include "heroes/screens/card_item.h"
#include "heroes/screens/hero_card_item.h"
#include "heroes/screens/hero_job_button_item.h"
#include "heroes/screens/hero_position_item.h"
#include "heroes/screens/job_gear.h"
#include "heroes/screens/show_recall_level_info_item.h"
#include "heroes/screens/skill_item.h"
#include "heroes/screens/stat_graph.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"
#include "ui/cell_board.h"
#include "ui/motifs.h"

namespace {

// Never held, with few copies, ready for the next promotion, and with more copies than fit.
void ShowCards(int) {
	CellBoard& board = CellBoard::Instance();
	UserData& player = board.Show(114, 160);
	int32_t number = 0;
	for (const eCardType type : {eCardType::Miner, eCardType::Hero})
		for (const std::unique_ptr<iCardInfo>& card : CardData::Of(player, type).cardList) {
			int32_t& grade = card->GetHero() ? card->GetHero()->grade : card->GetMiner()->grade;
			// The multiplication comes first: number 12 gives 36 % 35 = 1, so grade 2. As 3 and 35
			// share no factor, 35 cards get 35 different grades, from 1 to 35.
			grade = 1 + number * 3 % 35;
			// Read after the grade is set, since the copies needed are those for the promotion
			// from that grade.
			const int32_t needed = card->GetCountForPromote();
			const int32_t counts[] = {needed / 3, needed, 0, needed - 1, 1'234'567};
			// The number moves on only here, so the grade and the count of a card come from the
			// same one. A count of 0 adds nothing.
			if (const int32_t count = counts[number++ % 5])
				card->IncreaseCount(count);
			board.Add<CardItem>("CardItem").Init(*card);
			if (number == 35)
				return;
		}
}

void ShowHeroes(int) {
	CellBoard& board = CellBoard::Instance();
	UserData& player = board.Show(104, 132);
	int32_t number = 0;
	for (UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList) {
		hero.grade = 1 + number;
		// Both levels grow with the square of the number: the last of 35 heroes, number 34, has
		// silver level 13873 and reinforce level 46240.
		hero.silverLevel = 1 + number * number * 12;
		hero.reinforceLevel = number * number * 40;
		HeroCardItem& cell = board.Add<HeroCardItem>("HeroCardItem");
		cell.Init(hero);
		cell.SetShowSelectedEffect(number == 3);
		if (++number == 35)
			return;
	}
}

void ShowPlaces(int) {
	CellBoard& board = CellBoard::Instance();
	UserData& player = board.Show(150, 190);
	for (UserCharacterInfo* const hero : player.Get<UserCharacterData>().GetAllocatedCharacterList(0)) {
		HeroPositionItem& cell = board.Add<HeroPositionItem>("HeroPositionItem");
		cell.Init(*hero);
		cell.SetShowActiveEffect(hero->position[0] == eUnitPosition::F);
	}
}

void ShowSkills(int) {
	CellBoard& board = CellBoard::Instance();
	UserData& player = board.Show(80, 80);
	for (const eUnitJob job : UserCharacterData::GetJobList())
		for (SkillData* const skill :
		     player.Get<UserCharacterData>().GetHero(job, eCardQuality::C)->GetDisplaySkillList(true))
			board.Add<SkillItem>("SkillItem").Init(*skill);
}

void ShowChances(int) {
	CellBoard& board = CellBoard::Instance();
	UserData& player = board.Show(620, 92);
	for (const RecallProbabilityInfo& info : CardData::Of(player, eCardType::Hero).GetProbabilityListForInfo(9))
		board.Add<ShowRecallLevelInfoItem>("ShowRecallLevelInfoItem").Init(info);
	// These two rows get a fixed text instead of a probability from the list.
	for (const eVillageItemQuality quality : {eVillageItemQuality::M, eVillageItemQuality::G})
		board.Add<ShowRecallLevelInfoItem>("ShowRecallLevelInfoItem").Init(quality, "0.001%");
}

// Of a card, and of a hero with levels.
void ShowStats(int) {
	CellBoard& board = CellBoard::Instance();
	UserCharacterInfo& hero = *board.Show(640, 260).Get<UserCharacterData>().GetHero(eUnitJob::Healer, eCardQuality::E);
	hero.silverLevel = 5000;
	// This graph is given only job and quality, so the silver level set above matters just for the
	// compact one.
	board.Add<StatGraph>("parts/StatGraph").ShowPoints(hero.GetJob(), hero.quality);
	StatGraph& compact = board.Add<StatGraph>("parts/StatGraph");
	compact.SetCompact();
	compact.ShowHero(hero);
	for (const eUnitJob job : {eUnitJob::Tank, eUnitJob::Bard})
		board.Add<JobGear>("parts/JobGear").Show(job);
}

void ShowJobs(int) {
	CellBoard& board = CellBoard::Instance();
	board.Show(200, 68);
	// The loop includes Max, for which the item shows its button for all jobs.
	for (int32_t job = 0; job <= int32_t(eUnitJob::Max); job++) {
		HeroJobButtonItem& cell = board.Add<HeroJobButtonItem>("HeroJobButtonItem");
		cell.Init(eUnitJob(job));
		// Has to follow Init, which clears the selection.
		cell.SetSelect(job == 3);
	}
}

// Besides the team he has others, and nobody is on the island.
static const bool sample = SamplePlayer::Add("Heroes", [](UserData& player) {
	int32_t number = 0;
	for (UserCharacterInfo* const hero : player.Get<UserCharacterData>().GetAllHeroList()) {
		// Stands before the skip, so that it reaches the heroes already purchased too.
		hero->position[int(eFormation::Island)] = eUnitPosition::None;
		// The counter moves only for heroes not yet purchased, as || stops at a true left side.
		// One in three of them passes, with the number already raised: the first gets silver level
		// 45 and grade 2, the second 60 and 5, the third 75 and 8.
		if (hero->IsPurchased() || number++ % 3 != 0)
			continue;
		hero->SetPurchased(true);
		hero->silverLevel = 40 + number * 5;
		hero->grade = 1 + number % 9;
	}
});

static const bool cards = Motifs::Add("CardItem", &ShowCards);
static const bool heroes = Motifs::Add("HeroCardItem", &ShowHeroes);
static const bool places = Motifs::Add("HeroPositionItem", &ShowPlaces);
static const bool skills = Motifs::Add("SkillItem", &ShowSkills);
static const bool stats = Motifs::Add("StatGraph", &ShowStats);
static const bool jobs = Motifs::Add("HeroJobButtonItem", &ShowJobs);
static const bool chances = Motifs::Add("ShowRecallLevelInfoItem", &ShowChances);

} // namespace

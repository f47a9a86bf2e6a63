/*
 * Fills two rows of pooled cells for the selected hero: the skills he has, and those queued on his
 * unit. A new selection or a change of grade goes through SetHero, which rebuilds both rows; a
 * change of the queue rebuilds just the second. Cells taken from the pool are kept in two lists,
 * and each rebuild first returns what its list holds. Step moves the queue's row even during a
 * pause, but the skill buttons rest until it ends.
 */
#include "battle/screens/hero_skill_ui.h"

#include "battle/battle_signals.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/message_bar.h"
#include "engine/camera.h"
#include "engine/panel.h"
#include "foundation/game_state.h"
#include "heroes/selected_hero.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_info.h"

// The icon of a skill that waits for its turn.
class HeroSkillReadyItem : public Component {
public:
	void Init(const SkillData& skill) { icon->Set(skill.GetAtlas(), skill.GetIcon()); }

private:
	Ref<Sprite> icon;
	BIND(HeroSkillReadyItem, icon)
};

void HeroSkillUI::Made() {
	BattleSignals::Current().readySkillsChanged.Connect(this, &HeroSkillUI::OnReadySkillsChanged);
	SelectedHero::Current().changed.Connect(this, &HeroSkillUI::OnHeroSelected);
}

// Those that wait stand above the message bar.
void HeroSkillUI::PlaceReadySkills() {
	constexpr float aboveHeroes = 214, messageBar = 36;
	// 214 px, or 250 px while the message bar is shown; the layout is invalidated only when this
	// changes.
	const float bottom = aboveHeroes + (MessageBar::Current().shown ? messageBar : 0);
	if (readySkills->layout.bottom == bottom)
		return;
	readySkills->layout.bottom = bottom;
	readySkills->Invalidate();
}

void HeroSkillUI::Step() {
	PlaceReadySkills();
	if (!GameState::Current().IsPause())
		BattleUpdate();
}

void HeroSkillUI::OnHeroSelected() {
	SetHero(SelectedHero::Current().hero.Get());
}

void HeroSkillUI::SetHero(UserCharacterInfo* newHero) {
	// Has to run while `hero` is still the old one: what he had queued is dropped when the player
	// turns to another.
	if (hero)
		if (Unit* const unit = UnitManager::Instance().GetHero(hero.Get()))
			unit->ClearReadySkill();
	hero = newHero;
	// Remembered here, so that BattleUpdate rebuilds the rows once for each change of grade and
	// not at every step.
	prevGrade = hero ? hero->grade : 0;
	AddHaveSkillList();
	UpdateReadySkillList(UnitManager::Instance().GetHero(hero.Get()));
}

static Node* Take(std::string_view name, Box& box, std::vector<Ref<PoolingObjectInfo>>& taken) {
	PoolingObjectInfo* const pooled = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, name);
	// The pool may have nothing to give; the callers then leave out that cell and go on.
	if (!pooled)
		return nullptr;
	pooled->Init(box.GetNode());
	Util::SetLayer(pooled->go.Get(), eLayerType(Layers::Of(*box.GetNode())));
	// What is not noted here would never get back to the pool through ReturnAll.
	taken.emplace_back(pooled);
	return pooled->go.Get();
}

static void ReturnAll(std::vector<Ref<PoolingObjectInfo>>& taken) {
	for (const Ref<PoolingObjectInfo>& pooled : taken)
		pooled->DoReturn();
	taken.clear();
}

void HeroSkillUI::ResetUI() {
	// Before the cells go back, they must let go of their skills, or a cell lying in the pool
	// would still answer a ready event.
	for (const Ref<PoolingObjectInfo>& pooled : haveSkillPoolingList)
		pooled->go->Get<HeroSkillItem>()->ReleaseEvent();
	ReturnAll(haveSkillPoolingList);
	ReturnAll(readySkillPoolingList);
}

void HeroSkillUI::AddHaveSkillList() {
	ResetUI();
	if (!hero)
		return;
	for (SkillData* const skill : hero->GetDisplaySkillList(false))
		if (Node* const cell = Take("HeroSkillItem", *haveSkills, haveSkillPoolingList))
			cell->Get<HeroSkillItem>()->Init(*skill, *hero);
	haveSkillScrollView->ToStart();
}

void HeroSkillUI::OnReadySkillsChanged(Unit& unit) {
	// The signal comes for other units as well; their queues do not belong in this row.
	if (hero && unit.characterInfo == hero)
		UpdateReadySkillList(&unit);
}

void HeroSkillUI::UpdateReadySkillList(const Unit* unit) {
	ReturnAll(readySkillPoolingList);
	if (!unit)
		return;
	for (const Ref<SkillData>& skill : unit->readySkillList)
		if (Node* const cell = Take("HeroSkillReadyItem", *readySkills, readySkillPoolingList))
			cell->Get<HeroSkillReadyItem>()->Init(*skill);
}

void HeroSkillUI::BattleUpdate() {
	// A promotion opens another skill.
	if (hero && hero->grade != prevGrade)
		SetHero(hero.Get());
	for (const Ref<PoolingObjectInfo>& pooled : haveSkillPoolingList)
		pooled->go->Get<HeroSkillItem>()->BattleUpdate();
}

/*
 * Declares the panel that shows the selected hero's skills and his queue, and that owns the
 * bookkeeping of the pooled cells in both rows.
 */
#pragma once

#include "battle/screens/hero_skill_item.h"
#include "data/pooling_manager.h"

// The skills of the selected hero, and above them those that wait for their turn.
class HeroSkillUI : public Component {
public:
	void Made() override;
	void SetShow(bool show) { content->SetActive(show); }
	void SetHero(UserCharacterInfo* newHero);
	void Step() override;
	void BattleUpdate();
	void ResetUI();

private:
	void PlaceReadySkills();
	void OnHeroSelected();
	void OnReadySkillsChanged(Unit& unit);
	void UpdateReadySkillList(const Unit* unit);
	void AddHaveSkillList();

	Ref<Node> content;
	Ref<Box> readySkills;
	Ref<Box> haveSkills;
	Ref<ScrollView> haveSkillScrollView;
	BIND(HeroSkillUI, content, readySkills, haveSkills, haveSkillScrollView)

	Ref<UserCharacterInfo> hero;
	// The grade for which the rows were last built.
	int32_t prevGrade = 0;
	// Cells on loan from the pool; they go back through DoReturn before the list is cleared.
	std::vector<Ref<PoolingObjectInfo>> readySkillPoolingList;
	std::vector<Ref<PoolingObjectInfo>> haveSkillPoolingList;
};

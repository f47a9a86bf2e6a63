/*
 * Declares the page for one own hero, with tabs for skills, reinforcement and stats. Clicks, tab
 * changes, results of windows and frame steps come in through the public methods and work on the
 * hero that Show stored last. The base classes provide the one instance and let windows, tabs and
 * the locale manager call back.
 */
#pragma once

#include "data/stats.h"
#include "engine/binding.h"
#include "engine/panel.h"
#include "foundation/singleton.h"
#include "heroes/screens/hero_info_ability.h"
#include "heroes/screens/hero_info_item.h"
#include "heroes/screens/hero_info_skill_list.h"
#include "heroes/screens/hero_item_ex.h"
#include "ui/busy_indicator.h"
#include "ui/hero_stage.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"
#include "ui/tabs.h"

struct GameFlow;

// One own hero in full, with all others in a strip above. The hero page opens it, and gets the screen back afterwards.
class HeroInfoUI : public SingletonMono_Destroyable<HeroInfoUI>,
                   public iMessageBox,
                   public iTabControl,
                   public iLocaleUpdate {
public:
	// Works without an instance: the handler that it gives to the back key asks Exists first.
	static void Join(GameFlow& flow);

	// `focus` moves the strip to the hero as well.
	void Show(UserCharacterInfo* shown, bool focus);
	// Keeps the hero, so what still runs while the page is hidden has one to read.
	void Hide() { SetActive(false); }
	bool IsShow() const { return GetNode()->Active(); }

	void Made() override;
	void Step() override;
	void DoUpdateLocale() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnChangedTab(int, int tab) override { ShowTab(tab); }

	void OnClick_Promotion();
	void OnClick_MaxStat();
	void OnClick_Reset();
	void OnClick_HideToolTip();
	void OnClick_HeroInfo();
	void OnClick_HelpAttack() { Explain(eStatType::Attack); }
	void OnClick_HelpStamina() { Explain(eStatType::Stamina); }
	void OnClick_HelpDefence() { Explain(eStatType::Defence); }
	void OnClick_HelpMDefence() { Explain(eStatType::MagicDefence); }
	void OnClick_JobInfo();
	void OnClick_Close();

	Ref<TabControl> tabControl;

private:
	void UpdatePanelSize();
	void UpdateHeroList();
	// Needs a hero. It can also start the celebration, as it compares the grade with the last one.
	void UpdateInfo();
	// 0 is skills, 1 reinforcement, 2 stats. Just the chosen tab is filled, so a hidden one may
	// hold an earlier hero until it is opened.
	void ShowTab(int index);
	void Explain(eStatType stat);
	void ShowQuestArrow();

	Ref<Widget> frame;
	Ref<ScrollView> grid;
	Ref<HeroStage> heroStage;
	Ref<Sprite> jobIcon;
	Ref<Label> heroName;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<Label> gradeLabel;
	Ref<StarRow> stars;
	Ref<Sprite> attackIcon;
	// In the order of eStatType from 0: the position is used as the number of the stat, both for
	// the values and for the tool tips.
	std::vector<Ref<Label>> statValue;
	Ref<Node> tooltipContainer;
	Ref<HeroInfoSkillList> skillList;
	Ref<HeroItemEx> heroItem;
	Ref<HeroInfoAbility> ability;
	BIND(HeroInfoUI, frame, grid, heroStage, jobIcon, heroName, level, reinforce, gradeLabel, stars, attackIcon,
	     statValue, tooltipContainer, tabControl, skillList, heroItem, ability)
	HANDLERS(HeroInfoUI, OnClick_Promotion, OnClick_MaxStat, OnClick_Reset, OnClick_HideToolTip, OnClick_HeroInfo,
	         OnClick_HelpAttack, OnClick_HelpStamina, OnClick_HelpDefence, OnClick_HelpMDefence, OnClick_JobInfo,
	         OnClick_Close)

	CellList<HeroInfoItem> heroList{"HeroInfoItem"};
	// Null until the first Show with a hero, which is why Step, OnResult and DoUpdateLocale test
	// it.
	Ref<UserCharacterInfo> hero;
	// The grade at the last refresh.
	int32_t shownGrade = 0;
};

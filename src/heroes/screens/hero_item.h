#pragma once

#include "data/stats.h"
#include "engine/task.h"
#include "ui/hero_face.h"
#include "ui/larger_steps.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"

#include <array>

// What the rows of the hero page sell: levels that stay, or those that a rebirth takes away.
ENUM(eHeroUILevelUpType, RebirthPointReinforce, SilverLevelUp)

// A hero of the team, with his levels to buy: 1, 10 or 100 at once, and on and on while the button is held. The larger
// ones show for a while after each purchase. At the cap the button leads to the next one.
class HeroItem : public Component, public iMessageBox {
public:
	void Init(UserCharacterInfo& newHero, eHeroUILevelUpType levelUpType);
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	void UpdateText();
	void UpdateInfo();
	// What can be paid now.
	void UpdateButton();
	void SetSelect(bool select);
	void ShowOtherButton(bool show) { otherButton->GetOrAdd<LargerSteps>()->SetShow(show); }

	void Made() override;
	void Hidden() override { ShowOtherButton(false); }
	// In each frame of the battle in which the page is open.
	void BattleUpdate();
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateInfo(); }

	void OnClick_Item() { clicked(*this); }
	void OnClick_Button1() { Buy(2); }
	void OnClick_Button2() { Buy(1); }
	void OnClick_Button3() { Buy(0); }
	void OnClick_HideOtherButton();
	void OnClick_HeroInfo();
	void OnClick_HelpAttack() { Explain(eStatType::Attack); }
	void OnClick_HelpStamina() { Explain(eStatType::Stamina); }
	void OnClick_HelpDefence() { Explain(eStatType::Defence); }
	void OnClick_HelpMDefence() { Explain(eStatType::MagicDefence); }

	Signal<HeroItem&> clicked;
	Signal<HeroItem&> bought;
	// Back in its pool nobody hears from it.
	void Forget() {
		clicked.DisconnectAll();
		bought.DisconnectAll();
	}

	// For the guide's arrow.
	Node* GetFace() const { return selectFrame->GetNode(); }
	Node* GetButton() const { return button.back()->GetNode(); }

private:
	bool SellsSilverLevels() const { return type == eHeroUILevelUpType::SilverLevelUp; }
	std::array<int32_t, 3> GetLevels() const;
	int32_t GetLevelsLeft() const;
	void Buy(size_t which);
	void Explain(eStatType stat);
	void ShowHealth();
	void ReleaseAutoPress();
	Task<> Jump(Ref<Node> number);

	Ref<Sprite> ground;
	Ref<Node> selectBorder;
	Ref<Widget> selectFrame;
	Ref<HeroFace> face;
	Ref<Node> deadContainer;
	Ref<ProgressBar> hpBar;
	Ref<Label> title;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<StarRow> stars;
	Ref<Sprite> attackIcon;
	std::vector<Ref<Label>> statLabel;
	Ref<Node> otherButton;
	std::vector<Ref<Button>> button; // the largest step first
	std::vector<Ref<Label>> buttonLabel;
	std::vector<Ref<Sprite>> assetIcons;
	std::vector<Ref<Label>> amount;
	Ref<Node> normalContainer;
	Ref<Node> maxLevelContainer;
	Ref<Label> maxLevelLabel1;
	Ref<Label> maxLevelLabel2;
	BIND(HeroItem, ground, selectBorder, selectFrame, face, deadContainer, hpBar, title, level, reinforce, stars,
	     attackIcon, statLabel, otherButton, button, buttonLabel, assetIcons, amount, normalContainer,
	     maxLevelContainer, maxLevelLabel1, maxLevelLabel2)
	HANDLERS(HeroItem, OnClick_Item, OnClick_Button1, OnClick_Button2, OnClick_Button3, OnClick_HideOtherButton,
	         OnClick_HeroInfo, OnClick_HelpAttack, OnClick_HelpStamina, OnClick_HelpDefence, OnClick_HelpMDefence)

	Ref<UserCharacterInfo> hero;
	eHeroUILevelUpType type = eHeroUILevelUpType::SilverLevelUp;
	std::array<int64_t, 3> prices{};
	std::array<int32_t, 3> shown{}; // levels and grade
	Task<> jumping;
};

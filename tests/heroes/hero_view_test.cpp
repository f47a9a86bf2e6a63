/*
 * Opens the hero windows and panels on a small UI tree and reads what they show: button states,
 * label texts and visible parts. The fixture first builds the screen root and the message box
 * manager, which the Open functions rely on. Panels that are no message boxes are loaded from
 * their layout through Make. Tests set levels and assets on the hero, show the view again, and
 * then click or hold its buttons, so a view's texts are checked along with what it changes in the
 * model.
 */
#include "engine/layouts.h"
#include "heroes/screens/hero_info_ability.h"
#include "heroes/screens/hero_info_skill_list.h"
#include "heroes/screens/hero_item_ex.h"
#include "heroes/skill_data.h"
#include "tests/heroes/test_heroes.h"
#include "ui/doors/heroes.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

using enum eUnitID;

namespace {

struct HeroViewTest : HeroTest {
	HeroViewTest() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
	}

	template<class View>
	View& Make(std::string_view layout) {
		return *Layouts::Load(layout, game.Root())->Get<View>();
	}
	// Requires an open message box, as the result is dereferenced unchecked.
	static Node& Top() { return *MessageBoxManager::Instance().GetCurrentMessageBoxObject(); }
	static bool Shows(std::string_view name) { return Top().FindBelow(name)->Active(); }
	// Hidden labels are left out, so the size of the result tells how many rows the player sees.
	static std::vector<std::string> Texts(const Component& view, std::string_view name) {
		std::vector<std::string> texts;
		for (const Label* const label : view.GetNode()->GetAllInChildren<Label>())
			if (label->GetNode()->name == name && label->Active())
				texts.push_back(label->Text());
		return texts;
	}
	// As a finger would that rests on the button.
	void Hold(Button& button, float seconds) {
		button.Touch()->pressed();
		game.Run(seconds);
		// Unlike a click, the press and its end are separate, and time passes between them.
		button.Touch()->released();
	}
};

} // namespace

TEST_F(HeroViewTest, ASkillOffersWhatThePlayerCanPay) {
	SkillData& skill = *Hero(NewTanker1).skillDataList[0];
	// One gold short of ten levels: the larger step must be disabled while a single level can
	// still be bought.
	Asset(eAssetType::Gold) = skill.GetLevelUpCost(10) - 1;
	Open::SkillInfo(nullptr, &skill, true);
	const std::vector<Button*> buttons = Top().FindBelow("buttonContainer")->GetAllInChildren<Button>();
	ASSERT_EQ(buttons.size(), 2u);
	EXPECT_FALSE(buttons[0]->IsEnabled());
	EXPECT_TRUE(buttons[1]->IsEnabled());
	buttons[1]->Click();
	EXPECT_EQ(skill.GetCurrentSkillLevel(), 2);

	// The last argument decides whether levels are for sale; without it the window shows its info
	// button instead.
	Open::SkillInfo(nullptr, &skill, false);
	EXPECT_FALSE(Shows("buttonContainer"));
	EXPECT_FALSE(Shows("autoSkillContainer"));
	EXPECT_TRUE(Shows("levelUpInfoButton"));
	// The first skill on display is the passive one, which has no levels to buy and so neither
	// part.
	Open::SkillInfo(nullptr, Hero(NewTanker1).GetDisplaySkillList(false).front(), true);
	EXPECT_FALSE(Shows("buttonContainer"));
	EXPECT_FALSE(Shows("levelUpInfoButton"));
}

TEST_F(HeroViewTest, AHeldButtonRaisesASkillUntilTheGoldIsGone) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	HeroInfoSkillList& list = Make<HeroInfoSkillList>("HeroInfoSkillList");
	list.Show(hero);
	EXPECT_EQ(Texts(list, "skillName").size(), 3u) << "the passive and two skills";
	EXPECT_EQ(Texts(list, "assetAmount").size(), 2u);

	SkillData& skill = *hero.skillDataList[0];
	// Enough for levels 2 to 6, with one gold left to show that the hold ends by itself.
	Asset(eAssetType::Gold) = skill.GetLevelUpCost(5) + 1;
	list.Show(hero);
	// Item 0 is the passive, so item 1 belongs to the first entry of skillDataList.
	Button& button = *list.GetNode()->GetAllInChildren<HeroInfoSkillItem>()[1]->GetLevelUpButton()->Get<Button>();
	Hold(button, 5);
	EXPECT_EQ(skill.GetCurrentSkillLevel(), 6);
	EXPECT_EQ(Asset(eAssetType::Gold), 1);
	EXPECT_FALSE(button.IsEnabled());

	// A higher grade brings further skills into the list: six names where there were three.
	hero.grade = 8;
	list.Show(hero);
	EXPECT_EQ(Texts(list, "skillName").size(), 6u);
}

TEST_F(HeroViewTest, ReinforcingLeadsToTheNextCap) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	Asset(eAssetType::RebirthPoint) = 1'000'000;
	// Ten below the cap of 50. The step of ten needs more than that, so the single button has to
	// do the work.
	hero.reinforceLevel = 40;
	HeroItemEx& panel = Make<HeroItemEx>("HeroItemEx");
	panel.Init(hero);
	const std::vector<Button*> buttons = panel.GetNode()->GetAllInChildren<Button>();
	EXPECT_FALSE(buttons.at(1)->IsEnabled()) << "exactly ten levels are left";
	Hold(*buttons[0], 10);
	EXPECT_EQ(hero.reinforceLevel, 50);
	// It stays enabled at the cap although no price is shown, since a new press leads on to the
	// next cap.
	EXPECT_TRUE(buttons[0]->IsEnabled());
	EXPECT_EQ(Texts(panel, "amount"), (std::vector<std::string>{"-", "-", "-"}));
	const int64_t left = Asset(eAssetType::RebirthPoint);
	panel.OnClick_Button1();
	// That press must not cost anything yet.
	EXPECT_EQ(Asset(eAssetType::RebirthPoint), left);
}

// Also of another player, whose model has neither cards nor boosts.
TEST_F(HeroViewTest, AllStatsOfAnyHero) {
	UserData other;
	UserCharacterInfo& hero = *other.Get<UserCharacterData>().GetHero(NewTanker1);
	HeroInfoAbility& ability = Make<HeroInfoAbility>("HeroInfoAbility");
	ability.Show(hero);
	const std::vector<std::string> values = Texts(ability, "realValue"), caps = Texts(ability, "maxValue");
	// One value for each stat, in the order of eStatType, which the indices below depend on.
	ASSERT_EQ(values.size(), 16u);
	EXPECT_EQ(values[size_t(eStatType::Resist)], "0%");
	// With the base of 200 included, which GetTotalStatFloatValuePercent leaves out.
	EXPECT_EQ(values[size_t(eStatType::CriticalDamage)], "200%");
	EXPECT_EQ(caps[size_t(eStatType::CriticalDamage)], "700%");
	EXPECT_EQ(caps[size_t(eStatType::Attack)], "-");

	Open::ShowApplyEffectForHero(nullptr, &hero, eUserInfoType::Normal);
	EXPECT_GE(Top().GetAllInChildren<Label>().size(), 8u);
	Open::HeroPromotionInfo(nullptr, &hero);
	// One line for each grade up to 35, the last that has a power.
	EXPECT_EQ(Texts(*Top().Get<Window>(), "content").size(), 35u);
}

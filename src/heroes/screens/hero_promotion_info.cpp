#include "data/my_player.h"
#include "engine/panel.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"
#include "ui/doors/heroes.h"
#include "ui/hero_stage.h"
#include "ui/message_box_manager.h"
#include "ui/one_by_one.h"
#include "ui/star_row.h"
#include "ui/toast.h"

// What the promotion to one grade adds.
class HeroPromotionTextItem : public Component {
public:
	virtual void Init(const UserCharacterInfo& hero, int32_t grade) {
		stars->SetGrade(grade);
		content->SetText(hero.GetPromotionStatInfo(grade));
	}
	// A long text is small in its row.
	void OnClick_Item() { Toast::Instance().Show(eToastType::CenterMessage, content->Text()); }

private:
	Ref<StarRow> stars;
	Ref<Label> content;
	BIND(HeroPromotionTextItem, stars, content)
	HANDLERS(HeroPromotionTextItem, OnClick_Item)
};

// Three grades open a skill as well.
class HeroPromotionSkillItem : public HeroPromotionTextItem {
public:
	void Init(const UserCharacterInfo& hero, int32_t grade) override {
		HeroPromotionTextItem::Init(hero, grade);
		skill = hero.skillDataList.at(grade == 3 ? 2 : grade == 5 ? 3 : 4).get();
		icon->Set(skill->GetAtlas(), skill->GetIcon());
	}
	void OnClick_Skill() { Open::SkillInfo(nullptr, skill, false); }

private:
	Ref<Sprite> icon;
	BIND(HeroPromotionSkillItem, icon)
	HANDLERS(HeroPromotionSkillItem, OnClick_Skill)

	Ref<SkillData> skill;
};

// What each promotion of a hero brings. The layout has a row for every grade.
class HeroPromotionInfo : public Window {
public:
	void Show(const Ref<UserCharacterInfo>& hero) {
		heroStage->Show(*hero);
		for (size_t i = 0; i < promotion.size(); i++)
			promotion[i]->Init(*hero, int32_t(i) + 1);
		scrollView->ToStart();
		std::vector<Ref<Node>> stars;
		for (const Ref<Sprite>& star : kind)
			stars.emplace_back(star->GetNode());
		OneByOne::Play(*heroStage->GetNode(), std::move(stars));
	}

private:
	Ref<HeroStage> heroStage;
	std::vector<Ref<Sprite>> kind; // of the stars, which light up one after the other
	Ref<ScrollView> scrollView;
	std::vector<Ref<HeroPromotionTextItem>> promotion;
	BIND(HeroPromotionInfo, heroStage, kind, scrollView, promotion)
};

static const auto entry = WindowOf<HeroPromotionInfo>(Open::HeroPromotionInfo).Sample([] {
	UserData& player = MyPlayer();
	Open::HeroPromotionInfo(nullptr, player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0));
});

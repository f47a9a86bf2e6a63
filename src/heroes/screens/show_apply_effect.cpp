/*
 * Shows where a hero's numbers come from, as a list in which a tap on an entry opens its details,
 * and holds a second window for the player as a whole. ShowApplyEffectForHero::Show gathers the
 * entries in two passes, drops those without a title and hands the rest to the list. Each
 * ShowApplyEffectItem keeps its own entry, so the details are asked for only when it is tapped.
 * Both windows share one help toast.
 */
#include "data/data_manager.h"
#include "engine/panel.h"
#include "foundation/amount_text.h"
#include "foundation/locale.h"
#include "heroes/stat_texts.h"
#include "heroes/user_character_data.h"
#include "ui/cell_list.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/heroes.h"
#include "ui/doors/social.h"
#include "ui/hero_stage.h"
#include "ui/message_box_manager.h"
#include "ui/toast.h"

namespace {

void ShowHelp() {
	Toast::Instance().Show(
	    eToastType::CenterMessage,
	    Locale::Text("내 정보외 다른 유저의 능력치 정보에서는 보통 길드 추가 효과 등이 반영되지 않습니다."));
}

} // namespace

// A number of a hero. A tap tells what it is made of.
class ShowApplyEffectItem : public Component {
public:
	void Init(const EffectValueInfo& shown) {
		// A copy, since the `infos` of Show are gone by the time of a tap.
		info = shown;
		title->SetText(info.title);
		ground->frame = info.isStat ? "row" : "rowBright";
	}
	void OnClick_Item() { Open::SimpleLongOK(nullptr, info.GetDetails()); }

private:
	Ref<Widget> ground;
	Ref<Label> title;
	BIND(ShowApplyEffectItem, ground, title)
	HANDLERS(ShowApplyEffectItem, OnClick_Item)

	EffectValueInfo info;
};

// Where the numbers of a hero come from: first what he can do besides them, then his stats.
class ShowApplyEffectForHero : public Window {
public:
	void Show(const Ref<UserCharacterInfo>& hero, eUserInfoType userInfoType);
	void OnClick_Help() { ShowHelp(); }

private:
	Ref<HeroStage> heroStage;
	Ref<Label> heroName;
	Ref<Label> battlePowerValue;
	Ref<ScrollView> scrollView;
	BIND(ShowApplyEffectForHero, heroStage, heroName, battlePowerValue, scrollView)
	HANDLERS(ShowApplyEffectForHero, OnClick_Help)

	CellList<ShowApplyEffectItem> itemList{"ShowApplyEffectItem"};
};

// What else works on all heroes of a player. So far there is nothing.
class ShowApplyEffect : public Window {
public:
	// The player is not read, so the window looks the same for everybody.
	void Show(const Ref<UserData>&) {}
	void OnClick_Help() { ShowHelp(); }

private:
	BIND(ShowApplyEffect)
	HANDLERS(ShowApplyEffect, OnClick_Help)
};

// Takes the first hero of the list, so the sample needs a player who has at least one.
static const auto forHero = WindowOf<ShowApplyEffectForHero>(Open::ShowApplyEffectForHero).Sample([] {
	UserData& player = *DataManager::Instance().userData;
	Open::ShowApplyEffectForHero(nullptr, player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0),
	                             eUserInfoType::Normal);
});
static const auto forPlayer = WindowOf<ShowApplyEffect>(Open::ShowApplyEffect).Sample([] {
	Open::ShowApplyEffect(nullptr, DataManager::Instance().userData.get());
});

void ShowApplyEffectForHero::Show(const Ref<UserCharacterInfo>& hero, eUserInfoType userInfoType) {
	heroStage->Show(*hero);
	heroName->SetText(hero->GetHeroName());
	battlePowerValue->SetText(ExtensionMethods::ToAbbFormat(hero->GetTotalBattlePower()));

	std::vector<EffectValueInfo> infos;
	// The order of the two loops is the order on the screen.
	for (const EnumNames::Entry& type : NamesOf(eApplyEffectTypeForHero()).Entries())
		infos.push_back(Util::GetEffectInfo(*hero, eApplyEffectTypeForHero(type.value)));
	// Runs up to but not including Max. The last argument is true only for the Island view, so the
	// same hero can yield other entries there.
	for (int32_t stat = 0; stat < int32_t(eStatType::Max); stat++)
		infos.push_back(Util::GetStatEffectInfo(*hero, eStatType(stat), userInfoType == eUserInfoType::Island));
	// An empty title marks an entry that has nothing to show. Of 12 entries with 5 untitled, 7
	// rows remain; without this step the list would have blank rows.
	std::erase_if(infos, [](const EffectValueInfo& info) { return info.title.empty(); });
	itemList.Show(scrollView->GetNode(), infos,
	              [](ShowApplyEffectItem& item, const EffectValueInfo& info) { item.Init(info); });
	scrollView->ToStart();
}

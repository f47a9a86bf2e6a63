/*
 * Fills the window that explains a hero's numbers: Show hands the hero, his name and battle power
 * to the base class, gathers first the effects and then the stats, and gives the base class the
 * list to show.
 */
#include "data/my_player.h"
#include "heroes/screens/apply_effect_window.h"
#include "heroes/user_character_data.h"
#include "ui/doors/heroes.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"

// Where the numbers of a hero come from: first what he can do besides them, then his stats.
class ShowApplyEffectForHero : public ApplyEffectWindow {
public:
	void Show(const Ref<UserCharacterInfo>& hero, eUserInfoType userInfoType);

private:
	BIND(ShowApplyEffectForHero)
};

static const auto window = WindowOf<ShowApplyEffectForHero>(Open::ShowApplyEffectForHero).Sample([] {
	UserData& player = MyPlayer();
	Open::ShowApplyEffectForHero(nullptr, player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0),
	                             eUserInfoType::Normal);
});

void ShowApplyEffectForHero::Show(const Ref<UserCharacterInfo>& hero, eUserInfoType userInfoType) {
	ShowHero(*hero, hero->GetHeroName(), hero->GetTotalBattlePower());
	std::vector<EffectValueInfo> infos;
	for (const EnumNames::Entry& type : NamesOf(eApplyEffectTypeForHero()).Entries())
		infos.push_back(Util::GetEffectInfo(*hero, eApplyEffectTypeForHero(type.value)));
	// Stops before Max; the last argument is true only for the Island view.
	for (int32_t stat = 0; stat < int32_t(eStatType::Max); stat++)
		infos.push_back(Util::GetStatEffectInfo(*hero, eStatType(stat), userInfoType == eUserInfoType::Island));
	// Has to come before ShowEffects, or entries without a title would get rows too.
	std::erase_if(infos, [](const EffectValueInfo& info) { return info.title.empty(); });
	ShowEffects(infos);
}

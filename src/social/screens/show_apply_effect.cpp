/*
 * Fills the effects window for the player it is given, local or not: first his head hero with
 * nickname and total battle power, then the effects gathered from the same data.
 */
#include "data/data_manager.h"
#include "heroes/screens/apply_effect_window.h"
#include "heroes/user_character_data.h"
#include "social/applied_effects.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"

// What works on all heroes of a player.
class ShowApplyEffect : public ApplyEffectWindow {
public:
	void Show(const Ref<UserData>& player) {
		UserCharacterData& heroes = player->Get<UserCharacterData>();
		// The player needs a head hero, because the pointer is dereferenced here.
		ShowHero(*heroes.GetHeadHero(), player->userSaveData.nickName, heroes.GetTotalBattlePower(-1));
		ShowEffects(Util::GetAppliedEffects(*player));
	}

private:
	BIND(ShowApplyEffect)
};

static const auto window = WindowOf<ShowApplyEffect>(Open::ShowApplyEffect).Sample([] {
	Open::ShowApplyEffect(nullptr, DataManager::Instance().userData.get());
});

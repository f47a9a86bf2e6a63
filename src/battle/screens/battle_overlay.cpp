/*
 * Ties the signals of the battle to what is drawn and heard above the field. Made installs the
 * maker of health bars and connects names, combat texts, sounds and taps on heroes to their
 * handlers. Take serves the managers of balloons and numbers, which put pooled objects into one of
 * the containers here. LateStep drops name plates that are gone and has the others arranged.
 */
#include "battle/screens/battle_overlay.h"

#include "battle/attack_sounds.h"
#include "battle/battle_signals.h"
#include "battle/screens/combat_text.h"
#include "battle/screens/hero_nickname.h"
#include "battle/screens/hp_bar.h"
#include "battle/unit.h"
#include "engine/layouts.h"
#include "heroes/selected_hero.h"
#include "ui/doors/heroes.h"
#include "ui/sound_manager.h"

void BattleOverlay::Made() {
	UnitBar::make = &HPBar2::Make;
	BattleSignals& signals = BattleSignals::Current();
	signals.guildHeroCreated.Connect(this, &BattleOverlay::ShowNickname);
	signals.combatText.Connect(this, [](eCombatTextType text, eDamageType damage, Unit& unit, int64_t amount) {
		CombatTextManager::Instance().Show(text, damage, unit, amount);
	});
	signals.attackSound.Connect(
	    this, [](Unit& unit, int32_t) { SoundManager::Play(GetAttackSound(unit.unitID, unit.GetJob())); });
	signals.sound.Connect(this, [](const std::string& name) { SoundManager::Play(name); });
	signals.heroPicked.Connect(this, &BattleOverlay::Select);
	signals.heroInfoWanted.Connect(this, [](UserCharacterInfo& hero) { Open::ShowHeroInfo(nullptr, &hero); });
}

void BattleOverlay::Destroyed() {
	// The maker is not a part of this object and would stay set after it.
	UnitBar::make = nullptr;
}

PoolingObjectInfo* BattleOverlay::Take(std::string_view name, Node& container) {
	PoolingObjectInfo* const pooled = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, name);
	if (pooled) {
		pooled->Init(&container);
		Util::SetLayer(pooled->go.Get(), eLayerType::UI);
	}
	// Null when the pool gave nothing; callers have to check.
	return pooled;
}

void BattleOverlay::ShowNickname(Unit& unit) {
	HeroNickname* const plate = Layouts::Load("HeroNickname", battleUI_UnitContainer.Get())->Get<HeroNickname>();
	// The unit must have its characterInfo by now, as it is read without a check.
	plate->Init(unit, unit.characterInfo->userNickname);
	unit.nickname = plate;
	nicknames.emplace(unit.IsMine() ? nicknames.begin() : nicknames.end(), plate);
}

void BattleOverlay::LateStep() {
	// Has to come before Arrange, which is to get only plates that still exist.
	std::erase_if(nicknames, [](const Ref<HeroNickname>& plate) { return !plate; });
	HeroNickname::Arrange(nicknames);
}

void BattleOverlay::Select(UserCharacterInfo& hero) {
	SoundManager::PlayButtonClick();
	// A tap on any hero clicks, but only one of the player's own becomes the selected hero.
	if (hero.IsMine())
		SelectedHero::Current().Select(&hero);
}

/*
 * Registers two sample pictures, the damage cards and the effect icons, each filled with made-up
 * values. The registrations run as the static variables at the end of each part are initialised,
 * and pass on the functions that draw. ShowMeter sends its numbers through the real damage meter,
 * so the cards come in the order the meter gives.
 */
#include "battle/bullet_info.h"
#include "battle/dps_manager.h"
#include "battle/screens/buff_icon.h"
#include "battle/screens/guild_battle_dps_item.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "foundation/game_kinds.h"
#include "heroes/user_character_data.h"
#include "ui/cell_board.h"
#include "ui/motifs.h"

// The heroes of the battle, then some who fell, of players with long names.
static void ShowMeter(int) {
	CellBoard& board = CellBoard::Instance();
	UserData& player = board.Show(146, 234, 24);
	std::vector<UserCharacterInfo*> heroes;
	for (const Ref<Unit>& unit : UnitManager::Instance().allyList)
		heroes.push_back(unit->characterInfo.Get());
	for (UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList) {
		// The roster fills up only to 12 heroes, those on the field included.
		if (heroes.size() >= 12)
			break;
		hero.silverLevel = 12'345;
		hero.reinforceLevel = 870;
		hero.userNickname = heroes.size() % 2 == 0 ? "Theodoricus" : "떠도는용사"; // as is
		heroes.push_back(&hero);
	}

	constexpr eGameType mode = eGameType::GuildRepBattle;
	DPSManager& meter = DPSManager::Instance();
	// Clears what the meter held before, or older damage would mix with the samples.
	meter.DoResetGuildData();
	int64_t damage = 48'980'000'000;
	for (UserCharacterInfo* const hero : heroes) {
		meter.AddHero(*hero);
		meter.AddDamage(mode, hero, eDamageType::PhysicsDamage, damage);
		meter.AddDamage(mode, hero, eDamageType::MagicDamage, damage / 3);
		// Each hero deals a third less than the one before, 48,980,000,000 and then
		// 32,653,333,333, so no two of the first cards tie.
		damage = damage * 2 / 3;
	}
	int32_t place = 0;
	for (const DPSInfo& info : meter.SetUpdate(mode)) {
		GuildBattleDPSItem& cell = board.Add<GuildBattleDPSItem>("GuildBattleDPSItem");
		cell.Init(*info.hero, mode, ++place);
		// The card in the last place keeps what Init gave it, so a card without figures can be
		// seen too.
		if (place < int32_t(heroes.size()))
			cell.UpdateInfo(*info.hero, mode, place, &info);
	}
}

static const bool meter = Motifs::Add("GuildBattleDPSItem", &ShowMeter);

// Some that help, and some that harm.
static void ShowEffects(int) {
	using enum eEffectType;
	CellBoard& board = CellBoard::Instance();
	board.Show(64, 84);
	float seconds = 2;
	for (const eEffectType type : {HymnOfValorAlly, MysticalMelodyAlly, WillpowerIncrease, SongOfFortune, StunEffect,
	                               Electricity, FearEffect, InterruptSkillCasting}) {
		BulletInfo effect;
		effect.effectType = type;
		// The ends are 3 s apart, from 5 for the first effect to 26 for the eighth, so each icon
		// has another time.
		effect.finishTime = seconds += 3;
		// The icon gets a shared copy, as `effect` itself ends with this turn of the loop.
		board.Add<DPSBuffIcon>("DPSBuffIcon").Init(std::make_shared<BulletInfo>(effect));
	}
}

static const bool effects = Motifs::Add("DPSBuffIcon", &ShowEffects);

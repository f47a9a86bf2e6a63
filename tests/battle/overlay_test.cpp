/*
 * Tests what is drawn over the battlefield, such as names, damage numbers, HP bars, balloons,
 * coins and effect icons, and the windows that describe a hero. Two units stand in a paused
 * battle, and a test changes them or calls the overlay's managers directly. Things that fade or
 * move need game.Run to pass the time. Where they have to move while the units stay idle, a test
 * lifts the pause and sets stopBattle instead.
 */
#include "battle/battle_timer.h"
#include "battle/bullet_info.h"
#include "battle/screens/balloon.h"
#include "battle/screens/battle_overlay.h"
#include "battle/screens/buff_icon.h"
#include "battle/screens/combat_text.h"
#include "battle/screens/gold_drop_effect.h"
#include "battle/screens/hero_nickname.h"
#include "battle/screens/show_hero_info.h"
#include "battle/screens/timer_ui.h"
#include "battle/unit_bar.h"
#include "engine/camera.h"
#include "engine/widget.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/scene_helpers.h"
#include "heroes/selected_hero.h"
#include "tests/battle/test_battle.h"
#include "ui/doors/heroes.h"

namespace {

struct OverlayTest : BattleTest {
	// The screen root and the options are there before the overlay is made.
	OverlayTest() {
		game.Root()->AddChild("UI Root")->Add<ScreenRoot>();
		GameOption::Init();
		BattleOverlay::Instance();
		GameState::Current().pause = true; // nobody strikes on his own
		hero = Stand(eUnitTeam::Ally);
		monster = Stand(eUnitTeam::Enemy);
	}

	Unit* Stand(eUnitTeam team) {
		Unit* const unit = units.CreateUnit(team, eUnitID::ForestMon1, eUnitPosition::A, nullptr,
		                                    eUnitLevelType::Normal, eUnitJob::Tank);
		// With 1000 HP, a curHP of 690 reads as 69%.
		unit->SetHP(1000);
		return unit;
	}

	Unit* hero;
	Unit* monster;
};

} // namespace

TEST_F(OverlayTest, TheNamesOfTwoGuildsCanBeRead) {
	GameState::Current().gameType = eGameType::GuildRepBattle;
	UserData opponent;
	player.userSaveData.nickName = opponent.userSaveData.nickName = "Theodric";
	units.CreateTeams(std::vector(20, &player), std::vector(20, &opponent));
	game.Run(1);
	std::vector<std::pair<Vector3, float>> names; // where, and how wide
	// The container holds other things besides names, and those are skipped.
	for (const auto& child : BattleOverlay::Instance().battleUI_UnitContainer->Children())
		if (const Label* const name = child->Get<HeroNickname>() ? child->GetInChildren<Label>() : nullptr) {
			EXPECT_EQ(name->color.a, 1);
			names.emplace_back(child->Position(), name->Width());
		}
	EXPECT_EQ(names.size(), 40u);
	for (size_t i = 0; i < names.size(); i++)
		for (size_t j = 0; j < i; j++) {
			const Vector3 way = names[i].first - names[j].first;
			// Two names may share a height if they are at least a name's width apart. They all
			// have the same text, so one width serves for both.
			EXPECT_TRUE(std::abs(way.y) > 20 || std::abs(way.x) >= names[i].second) << i << " covers " << j;
		}
}

TEST_F(OverlayTest, NumbersObeyThePlayersOptions) {
	using enum eDamageType;
	CombatTextManager& texts = CombatTextManager::Instance();
	const auto shown = [&](eDamageType type, Unit& unit, int64_t amount = 5) {
		// Old numbers are removed first, so the list is empty unless this call has added one.
		texts.DestroyAll();
		texts.Show(eCombatTextType::NormalDamage, type, unit, amount);
		return !texts.list.empty();
	};
	EXPECT_TRUE(shown(PhysicsDamage, *hero));
	EXPECT_FALSE(shown(PhysicsDamage, *hero, 0));
	// Setting 1 shows what the player's side achieves: damage to monsters and heals of heroes.
	// Damage to his own heroes is hidden.
	GameOption::SetOptionValue(eOptionType::CombatShowText, 1);
	EXPECT_FALSE(shown(MagicDamage, *hero));
	EXPECT_TRUE(shown(MagicDamage, *monster));
	EXPECT_TRUE(shown(Heal, *hero));
	EXPECT_FALSE(shown(Heal, *monster));
	// Setting 2 brings back the damage that heroes take and hides their heals.
	GameOption::SetOptionValue(eOptionType::CombatShowText, 2);
	EXPECT_TRUE(shown(MagicDamage, *hero));
	EXPECT_FALSE(shown(Heal, *hero));
	// This switch overrules the setting above and hides the numbers altogether.
	GameOption::SetOptionValue(eOptionType::ShowCombatText, 0);
	EXPECT_FALSE(shown(MagicDamage, *hero));
}

TEST_F(OverlayTest, NumbersStackAndGo) {
	using enum eCombatTextType;
	CombatTextManager& texts = CombatTextManager::Instance();
	for (int i = 0; i < 12; i++)
		texts.Show(NormalDamage, eDamageType::PhysicsDamage, *hero, 1);
	// Each new number pushes the older ones up, but by 10 steps at most: the oldest of twelve
	// would otherwise stand higher.
	EXPECT_EQ(texts.GetOffset(*texts.list.front()), 10);
	EXPECT_EQ(texts.GetOffset(*texts.list.back()), 1);
	texts.Show(CriticalDamage, eDamageType::PhysicsDamage, *hero, 1);
	texts.Show(CriticalDamage, eDamageType::PhysicsDamage, *hero, 2);
	// Twelve normal numbers and one critical: the second critical number takes the place of the
	// first.
	EXPECT_EQ(texts.list.size(), 13u);
	game.Run(2);
	EXPECT_EQ(texts.list.size(), 13u) << "a paused battle keeps its numbers";
	GameState::Current().pause = false;
	// Lets time pass for the numbers without letting the units fight.
	GameState::Current().stopBattle = true;
	game.Run(2);
	EXPECT_TRUE(texts.list.empty());
}

TEST_F(OverlayTest, TheNumberOfTheLastBlowStandsAtTheUnitToo) {
	CombatTextManager& texts = CombatTextManager::Instance();
	const auto show = [&] {
		texts.Show(eCombatTextType::NormalDamage, eDamageType::PhysicsDamage, *hero, 1);
		return texts.list.back()->GetNode()->WorldPosition();
	};
	const Vector3 place = show();
	// The blow that kills has already taken the HP when its number is shown, so the place must not
	// depend on the unit being alive.
	hero->curHP = 0;
	EXPECT_EQ(show(), place);
}

TEST_F(OverlayTest, BarsHideWhenTheUnitIsWell) {
	EXPECT_FALSE(hero->hpBar->IsShow());
	const auto hurt = [&](int64_t hp) {
		hero->curHP = hp;
		hero->UpdateHPBar(true);
		hero->hpBar->ShowHPBar(true, false);
		game.Run(1.5f);
		// After a hit the bar can be seen for a while whatever the HP. A second later it hides at
		// 80% but stays at 69%.
		EXPECT_TRUE(hero->hpBar->IsShow());
		game.Run(1);
	};
	hurt(800);
	EXPECT_FALSE(hero->hpBar->IsShow());
	hurt(690);
	EXPECT_TRUE(hero->hpBar->IsShow());
}

TEST_F(OverlayTest, ABarStandsOverItsUnitFromItsFirstFrameOn) {
	for (const Vector2 place : {Vector2{1, 0.5f}, Vector2{-1, 0}}) {
		hero->SetCurPos(place);
		hero->curHP = 500;
		hero->hpBar->ShowHPBar(true, false);
		// A single frame has to be enough, or the bar would be seen jumping to its unit.
		game.Run(1.0f / 60);
		const Vector2 head = ExtensionMethods::ToUIPosFromWorldPos(Flat(hero->hpBarPos->WorldPosition()));
		EXPECT_LT(Length(Flat(hero->hpBar->GetNode()->WorldPosition()) - head), 0.001f);
	}
}

TEST_F(OverlayTest, ABattleWithoutTimeLeftIsLostOnce) {
	GameState::Current().pause = false;
	GameState::Current().stopBattle = true; // only the timer steps
	GameState::Current().gameType = eGameType::PersonalRaid;
	game.Run(0.1f);
	BattleTimer& timer = BattleTimer::Current();
	TimerUI::Instance().SetShow(true);
	EXPECT_EQ(timer.GetRemainTime(), 300);
	// Far more updates than the 300 seconds need, so that a second defeat would show up in the
	// results.
	for (int i = 0; i < 10000; i++)
		timer.BattleUpdate();
	EXPECT_EQ(results, std::vector{eBattleResult::Lose});

	results.clear();
	TimerUI::Instance().SetShow(true);
	// Once the battle is decided, the time running out must not add a defeat.
	battle.finishedBattle = true; // as after a victory
	for (int i = 0; i < 10000; i++)
		timer.BattleUpdate();
	EXPECT_TRUE(results.empty());
}

TEST_F(OverlayTest, EffectsExplainThemselves) {
	BulletInfo effect;
	effect.buffType = eBuffType::BuffAndDebuff;
	effect.attacker = effect.target = hero;
	effect.effectType = eEffectType::DissonanceAllyShield;
	effect.skillName = "Song";
	effect.skillEffectDesc = "\r\n- first\r\n- second";
	effect.finishTime = 8;
	effect.sumTime = 5.9f;
	effect.shieldStart = 900;
	effect.shieldAmount = 0;
	// The line breaks and dashes of the description are cut out, which joins the two words. The
	// remaining time is 8 - 5.9 = 2.1 seconds. The shield is described by its starting 900,
	// although nothing is left of it.
	EXPECT_EQ(BuffIcon::GetDescription(effect), "[b]Song[/b]\n[00FF00]버프 적용[-]\n\nfirstsecond\n\n"
	                                            "적용 효과: 8.0초 동안 마법 데미지 900 흡수\n\n효과 남은 시간: 2.1s");
	EXPECT_NE(DPSBuffIcon::GetDescription(effect).find("기본 효과 지속 시간: 8.0s\n효과 남은 시간: 2.1s"),
	          std::string::npos);
	// An effect that is both buff and debuff is named by who cast it: it was a buff from the hero
	// himself and is a debuff from a monster.
	effect.attacker = monster;
	effect.effectType = eEffectType::Electricity;
	effect.skillEffectValue = 0.5f;
	EXPECT_NE(BuffIcon::GetDescription(effect).find("피해량 50% 증가"), std::string::npos);
	EXPECT_NE(BuffIcon::GetDescription(effect).find("디버프 적용"), std::string::npos);
}

TEST_F(OverlayTest, AUnitSaysOneThingAtATime) {
	BalloonManager& balloons = BalloonManager::Instance();
	const Node& container = *BattleOverlay::Instance().uiEffectContainer;
	const auto count = [&] { return container.GetAllInChildren<Balloon>().size(); };
	GameState::Current().pause = false;
	GameState::Current().stopBattle = true;
	// Without a unit there is nothing to stand over, so no balloon appears.
	balloons.Show("nobody", nullptr);
	EXPECT_EQ(count(), 0u);
	balloons.Show("hello", hero, 1);
	game.Run(0.8f);
	// Replaces the hero's first balloon and starts its time anew. It ends 1.8 seconds after the
	// start, so it is still there at 1.6 and gone at 2.0.
	balloons.Show("again", hero, 1);
	balloons.Show("ouch", monster, 5);
	EXPECT_EQ(count(), 2u);
	game.Run(0.8f);
	EXPECT_EQ(count(), 2u) << "the new text has its full time";
	game.Run(0.4f);
	EXPECT_EQ(count(), 1u);
	// The hero's balloon has already gone, and asking again must not take the monster's.
	balloons.DoDestroy(hero);
	EXPECT_EQ(count(), 1u);
	balloons.DoDestroy(monster);
	balloons.Show("bye", hero);
	balloons.Clear();
	EXPECT_EQ(count(), 0u);
}

TEST_F(OverlayTest, CriticalBlowsDropTwiceTheCoins) {
	GoldDropEffectManager& coins = GoldDropEffectManager::Instance();
	const auto drop = [&](bool isCritical) {
		// The coins of the last drop have to go at once, as the children are counted right after
		// the new drop.
		coins.DoDestory();
		coins.DoDrop({1, 2}, isCritical);
		return coins.GetNode()->ChildCount();
	};
	coins.SetShow(true);
	for (int i = 0; i < 20; i++) {
		const int normal = drop(false), critical = drop(true);
		// The number of coins is drawn at random, hence the range and the twenty rounds. A
		// critical blow doubles the draw, so its count is even and lies between 10 and 28.
		EXPECT_TRUE(normal >= 5 && normal <= 14) << normal;
		EXPECT_TRUE(critical >= 10 && critical <= 28 && critical % 2 == 0) << critical;
	}
	game.Run(3.2f);
	EXPECT_EQ(coins.GetNode()->ChildCount(), 0);
}

TEST_F(OverlayTest, ATapOnTheFieldFindsAHero) {
	const Ref<UserCharacterInfo>& selected = SelectedHero::Current().hero;
	units.CreateTeams();
	const Unit& first = *units.allyList[0];
	const Unit& second = *units.allyList[1];
	const Vector2 place = first.GetHitPos();
	// A tap slightly beside the hero still finds him.
	units.PickUnit({place.x + 0.1f, place.y});
	EXPECT_EQ(selected, first.characterInfo);
	units.PickUnit(second.GetHitPos());
	EXPECT_EQ(selected, first.characterInfo) << "a single tap counts once";
	// Taps that follow too quickly are ignored, so the test waits before each one that should
	// count.
	game.Run(0.3f);
	units.PickUnit({0, -3});
	EXPECT_EQ(selected, first.characterInfo) << "nobody stands there";
	game.Run(0.3f);

	int32_t asked = 0;
	MessageBoxManager::Instance().opening.Connect(
	    &units, [&](eMessageBoxType type) { asked += type == eMessageBoxType::ShowHeroInfo; });
	units.PickUnit(second.GetHitPos());
	EXPECT_EQ(selected, second.characterInfo);
	// In a stage a tap just selects the hero. In PvP, below, it also opens his window.
	EXPECT_EQ(asked, 0);
	GameState::Current().gameType = eGameType::PvP;
	game.Run(0.3f);
	units.PickUnit(second.GetHitPos());
	EXPECT_EQ(asked, 1);
}

TEST_F(OverlayTest, AnotherPlayersHeroIsOnlyShown) {
	UserCharacterInfoClass record = heroes.GetHero(eUnitID::NewTanker5)->ToRecord();
	record.purchased = 1;
	record.position[0] = eUnitPosition::E;
	SaveDataClass bundle;
	// The first part holds the player's save data and the second his heroes, as UserData reads
	// them.
	bundle.parts[0] = Util::Serialize(UserSaveDataOrgClass{});
	bundle.parts[1] = Util::Serialize(std::vector{record});
	UserData other(bundle);
	UserCharacterInfo* const stranger = other.Get<UserCharacterData>().GetHeadHero();

	const MessageBoxManager& windows = MessageBoxManager::Instance();
	const auto text = [&](const char* name) {
		const Node& label = *windows.GetCurrentMessageBoxObject()->FindBelow(name);
		// A hidden label counts as empty, so the checks see what the player sees.
		return label.Active() ? label.Get<Label>()->Text() : "";
	};
	Open::ShowHeroInfo(nullptr, stranger);
	EXPECT_TRUE(text("heroName").starts_with(stranger->GetHeroName()));
	// The reinforce level is hidden for a hero of another player.
	EXPECT_EQ(text("reinforceLevel"), "");
	EXPECT_EQ(text("infoLabel"), "적용 중인 효과가 없습니다.");
	EXPECT_EQ(text("emptyInfo"), "착용 중인 영혼의 장비가 없습니다.");
	auto& window = *windows.GetCurrentMessageBoxObject()->Get<ShowHeroInfo>();
	window.OnChangedTab(0, 1);
	EXPECT_EQ(text("emptyInfo"), "장착된 부적이 없습니다.");
	// The choice stays for the next hero.
	Open::ShowHeroInfo(nullptr, heroes.GetHeadHero());
	EXPECT_EQ(text("emptyInfo"), "장착된 부적이 없습니다.");
}

TEST_F(OverlayTest, AHerosWindowTellsWhatWorksOnHim) {
	units.CreateTeams();
	Unit& unit = *units.allyList[0];
	const auto add = [&](eBuffType type, float seconds) {
		BulletInfo effect;
		effect.buffType = type;
		effect.finishTime = seconds;
		effect.target = &unit;
		unit.bulletList.push_back(std::make_shared<BulletInfo>(effect));
	};
	// Removes the effects the unit started with, so that only the four below can get icons.
	unit.bulletList.clear();
	add(eBuffType::Debuff, 20);
	add(eBuffType::None, 20);
	add(eBuffType::Buff, 10);
	add(eBuffType::Buff, 0);
	Open::ShowHeroInfo(nullptr, unit.characterInfo);
	std::vector<std::string> times;
	for (const BuffIcon* const icon :
	     MessageBoxManager::Instance().GetCurrentMessageBoxObject()->GetAllInChildren<BuffIcon>())
		times.push_back(icon->GetNode()->FindBelow("remainTime")->Get<Label>()->Text());
	// Two of the four effects get an icon. The buff with 10 seconds comes first, although the
	// debuff was added before it.
	ASSERT_EQ(times.size(), 2u);
	EXPECT_EQ(times[0], "10s");
}

/*
 * Drives clips, effects, tweens and trails in a Game that moves only when told to. The components
 * hang on one node below the root; a test lets game time pass and then compares what they reported
 * through their signals, or what they hold, with numbers worked out by hand. Run cuts its time
 * into frames, while Step makes a single frame of the given length, which is how one large jump is
 * tested. Effects come from XML texts inside the tests, except where the names used in battle are
 * looked up in Effects::Current().
 */
#include "engine/attributes.h"
#include "engine/clip.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "engine/tween.h"
#include "engine/widget.h"

#include <gtest/gtest.h>

namespace {

class MotionTest : public testing::Test {
protected:
	// Must stay above node, whose initial value asks it for the root: members are set up in the
	// order of their declaration.
	Game game;
	Node* node = game.Root()->AddChild("node");
};

} // namespace

// The blow has to fall between 0.38 s and 0.42 s of the clip, and the end no later than 0.92 s.
// Changing the clip's rate or the frame of its event moves it out of this window.
TEST_F(MotionTest, ABlowLandsInItsTimeAndBeforeTheEnd) {
	ClipPlayer* player = node->Add<ClipPlayer>();
	std::string story;
	player->event.Connect(player, [&](const std::string& text) { story += text + ";"; });
	player->finished.Connect(player, [&] { story += "end;"; });

	player->Play("ArcherAttackSE");
	// Play alone reports nothing; events come from time passing.
	EXPECT_EQ(story, "");
	game.Run(0.38f);
	EXPECT_EQ(story, "");
	game.Run(0.04f);
	EXPECT_EQ(story, "attack;");
	game.Run(0.5f);
	EXPECT_EQ(story, "attack;end;");
	// A clip that has ended keeps the frame it reached and does not fall back to 0.
	EXPECT_EQ(player->Frame(), 11);

	// A step over the whole clip leaves nothing out.
	story.clear();
	player->Play("MageHit");
	// Comes after Play because Play brings the clip's own rate with it. At 600 frames a second one
	// step of 0.05 s covers 30 frames, so the blow and the end can fall into the same step and
	// must still be told in order.
	player->SetFramesPerSecond(600);
	game.Step(0.05f);
	game.Step(0.05f);
	EXPECT_EQ(story, "attack;end;");

	// Who plays another clip from a handler hears nothing more of the old one.
	story.clear();
	// This handler joins the first one and does not replace it: story still gets its "attack;" and
	// then the new clip starts. The missing "end;" shows that the old clip's finish is dropped,
	// although the step was about to run past it.
	player->event.Connect(player, [&](const std::string&) { player->Play("MageIdle"); });
	player->Play("MageSkill1");
	player->SetFramesPerSecond(600);
	game.Run(2);
	EXPECT_EQ(story, "attack;");
	// 8 is the rate of MageIdle; the 600 set for the old clip is gone.
	EXPECT_EQ(player->FramesPerSecond(), 8);
	EXPECT_TRUE(player->Playing());
}

// With byHand the game's frames leave the clip alone, so a whole second brings no strike. Advance
// moves it instead, and does so even while the node is inactive.
TEST_F(MotionTest, FiguresOfTheirOwnTimeMoveByHand) {
	ClipPlayer* miner = node->Add<ClipPlayer>();
	miner->byHand = true;
	int strikes = 0;
	miner->event.Connect(miner, [&](const std::string&) { strikes++; });
	miner->PlayLooped("attack");
	miner->rate = 2;
	game.Run(1);
	EXPECT_EQ(strikes, 0);
	node->SetActive(false);
	// 80 calls of 0.01 s make 0.8 s, which rate 2 turns into 1.6 s of the looped clip: time for
	// the blows of two rounds.
	for (int i = 0; i < 80; i++)
		miner->Advance(0.01f);
	EXPECT_EQ(strikes, 2);
}

TEST_F(MotionTest, EffectsEndWithoutAScreenAndRuleOverTheirParts) {
	Effects effects;
	effects.LoadText(R"(<Effects>
		<Palette name="fire" colors="FFFFFF FF000000"/>
		<Family name="burst" duration="0.5"><Part picture="light" burst="3" life="0.2"/><Part rate="100"/></Family>
		<Effect name="Boom" family="burst" picture="spark" colors="fire" size="2"/>
	</Effects>)",
	                 "effects.xml");
	// An unknown name gives null and throws nothing, so whoever calls Make has to check the
	// result.
	EXPECT_EQ(effects.Make("None", node), nullptr);
	Particles* boom = effects.Make("Boom", node);
	int ended = 0;
	boom->finished.Connect(boom, [&] { ended++; });
	// The parts sit on nodes of their own below the effect, so the particles have to be summed
	// over the whole tree under node.
	const auto count = [&] {
		size_t all = 0;
		node->ForEach<Particles>([&](Particles& part) { all += part.All().size(); });
		return all;
	};
	boom->Play();
	game.Run(0.1f);
	// The burst gives 3 and the second part about 100 * 0.1 = 10, together some 13. The bound of 8
	// leaves room for how the frames round.
	EXPECT_GT(count(), 8u);
	boom->Pause();
	// A second is twice the duration of 0.5 s. That finished stays silent shows that paused time
	// does not count.
	game.Run(1);
	EXPECT_EQ(ended, 0);
	boom->Resume();
	// 0.1 s from before the pause and 0.5 s now pass the duration, and finished comes exactly
	// once.
	game.Run(0.5f);
	EXPECT_EQ(ended, 1);
	// The end of the duration does not promise an empty screen: the particles still alive need
	// this time to die out.
	game.Run(0.6f);
	EXPECT_EQ(count(), 0u);

	// With its old duration of 0.5 s the effect would be over after the second that follows; still
	// playing means that Restart uses the new one.
	boom->SetDuration(2);
	boom->Restart();
	game.Run(1);
	EXPECT_TRUE(boom->Playing());
	// The second part names no picture, so it takes "spark" from the effect, and its node carries
	// that name.
	const Particles& sparks = *boom->GetNode()->Child("spark")->Get<Particles>();
	EXPECT_EQ(sparks.GetEmitter().size, 0.6f);
	// The second colour of the palette ends in 00, its alpha. A value below 0.2 means that this
	// particle has come most of the way from the opaque first colour to the clear one.
	EXPECT_LT(sparks.ColorOf(sparks.All().front()).a, 0.2f);
	// The turn is set after the particles were born, and they follow it without another frame.
	node->SetAngles({0, 0, 90});
	EXPECT_NEAR(sparks.TurnOf(sparks.All().front()), 90, 0.01f);
	// With true the particles go at once; no frame runs before they are counted.
	boom->Stop(true);
	EXPECT_EQ(count(), 0u);
}

// Pools keep thousands of effects all day.
TEST_F(MotionTest, AnEffectKeepsRoomForItsOwnParticlesOnly) {
	Effects effects;
	effects.LoadText(R"(<Effects>
		<Effect name="Hit"><Part picture="light" burst="3" life="0.2"/></Effect>
		<Effect name="Stream"><Part picture="light" rate="40" life="0.3" lifeSpread="0.1" duration="2"/></Effect>
		<Effect name="Glow" loops="true"><Part picture="light" burst="2" rate="5" life="1.5" duration="1"/></Effect>
	</Effects>)",
	                 "effects.xml");
	// The bounds follow from how many particles can live together. Hit has its 3. Stream has 40 a
	// second for at most 0.3 + 0.1 s, so 16. Glow lives 1.5 s in rounds of 1 s, so two bursts of 2
	// overlap with 5 * 1.5 = 7.5 from the rate, about 12.
	for (const auto& [name, most] : {std::pair("Hit", 4u), {"Stream", 20u}, {"Glow", 20u}}) {
		Particles* const effect = effects.Make(name, node);
		// Effects of earlier rounds stay below node, so the last entry is the part of the effect
		// just made.
		const Particles& part = *node->GetAllInChildren<Particles>().back();
		effect->Play();
		// Read after Play, by which time the room must be reserved. An equal capacity 4 s later
		// means that no particle made the list grow; those 4 s cover the 2 s of Stream and four
		// rounds of Glow.
		const size_t room = part.All().capacity();
		EXPECT_LE(room, most) << name;
		game.Run(4);
		EXPECT_EQ(part.All().capacity(), room) << name << " grew while it played";
	}
}

TEST_F(MotionTest, FaultsInTheEffectsAreRefusedWithTheirLine) {
	Effects effects;
	// Puts the given text on the third line, behind the root and a family, hence the "e.xml:3" in
	// the messages. An empty result means that the text was accepted.
	const auto fault = [&](const std::string& line) -> std::string {
		try {
			effects.LoadText("<Effects>\n<Family name=\"a\"><Part picture=\"\"/></Family>\n" + line + "</Effects>",
			                 "e.xml");
		} catch (const FileError& error) {
			return error.what();
		}
		return {};
	};
	EXPECT_EQ(fault(R"(<Effect name="x" family="b"/>)"), "e.xml:3: expected one of the families a, not \"b\"");
	// An empty picture in a family is allowed by itself; the fault lies with the effect that does
	// not fill it, so its line is the one named.
	EXPECT_EQ(fault(R"(<Effect name="x" family="a"/>)"),
	          "e.xml:3: expected a picture: the family leaves it to its effects");
	EXPECT_EQ(fault(R"(<Effect name="x"/>)"), "e.xml:3: expected a family or a Part");
	EXPECT_NE(fault(R"(<Effect name="x" family="a" picture="p" colour="FF0000"/>)").find("knows no colour"),
	          std::string::npos);
	EXPECT_EQ(fault(R"(<Effect name="x" family="a" picture="p"/>)"), "");
}

TEST_F(MotionTest, EveryEffectOfTheBattleHasALook) {
	static constexpr std::string_view names =
	    "ArcaneFlash2 FireballFlash GreenfireFlash GreenFireExplosion HitEffect3 IceExplosion ElectricExplosion "
	    "SleepyEffect DarkExplosion DeathExplosion LightningBolt HolyDefense RedSparkleShield BlueSparkleShield "
	    "CFX3_Hit_SmokePuff FX_Gore RageOfBlood Gigantic GroundImpact GroundRockHit PoisonCloud "
	    "CFX_SpikyAura_Character "
	    "StunEffect Electricity HitEffect1 FireRain VisionBuff MagicArrow BlackHole BlackHoleExplosion Blind "
	    "HealEffectReduce WillpowerIncrease LightExplosionHitRateReduce FireBreath CFX3_IceBall_A CFX3_LightBall_A "
	    "HolyFlash RainbowExplosion FireballExplosion ArcaneFlash ArcaneFlashExplosion Lightning MegaFire "
	    "BombExplosion2 "
	    "LightningBall Howl LightningFlashExplosion HealEffect1 RegenBuff ArrowFX_Fire Arrow1 Spear BlueLaserObj "
	    "BloodEffect1Flash WaterMissle WaterMissleExplosion PoisonMissile PoisonExplosion DissonanceAllyBullet "
	    "DissonanceAllyHit DissonanceAllyShield DissonanceEnemyBullet DissonanceEnemyHit MysticalMelodyAllyBullet "
	    "MysticalMelodyAllyHit MysticalMelodyAllyShield SongOfFortune SongOfFortuneAllyBullet SongOfFortuneAllyHit "
	    "RadiantTune Slash01 Slash02 Slash03 Slash04 Slash05 Slash06 Slash07 Slash08 Slash09 Slash10 Slash11 Slash12 "
	    "CFX4_PlasmaBall Bomb Bolt ElvenArrow BombExplosion MagicMissile ConfusionEffect MajorHealEffect "
	    "CaptivateEffect "
	    "RainbowBall BigFireBall BigFireBallExplosion ProvocationEffect SkillPointEffect MegaDarkExplosion Meteo "
	    "MeteoExplosion FireRock FireRockExplosion FireArea MagicRing DarkBoltExplosion DarkSoulMissile "
	    "DarkSoulExplosion "
	    "EarthFissure FireHorseMassive WaterHorseMassive BloodExplosion IceHammer FireGroundExplosion GodShield "
	    "GodShieldLow GodShieldMid Clean DotHeal BloodLust DarkSoul Smoke SkullMissile SkullMissileExplosion "
	    "DarknessArrow DarknessArrowExplosion Blessing LevelUpEffect LevelUpEffect2 LevelUpEffect3 HitCritical "
	    "StarEffect "
	    "FearEffect InterruptSkillCasting HellGate BloodArea MelodyOfFocus MysticalMelodyAlly SongOfFortuneEnemy "
	    "HymnOfValorAlly HymnOfValorEnemy WordofGloryBuff WordofGloryBuffShieldEffect HeavenlyPunishment "
	    "HeavenlyPunishmentHit HeavenlyPunishmentGround GunnerBullet GunnerBullet2 GunnerBulletHit GunnerBulletHit2 "
	    "BulletBarrage BindingEffect GrenadeThrow CFX2_Soul_Red CFX2_Soul_Red2 CFX2_Soul_Red3 CFX2_Soul_White "
	    "CFX2_Soul_Green CFX2_Soul CFX2_SoulsEscape CFX2_SoulsEscape_Rainbow CFX2_SoulsEscape_Orange";
	const Effects& effects = Effects::Current();
	std::istringstream words{std::string(names)};
	int count = 0;
	// EXPECT lets the loop go on after a failure, so one run lists all the names that have no
	// look.
	for (std::string name; words >> name; count++)
		EXPECT_TRUE(effects.Find(name)) << name;
	// Catches slips in the list itself: two names that merge because a piece of the literal lacks
	// its closing space, or a name that got lost.
	EXPECT_EQ(count, 161);
}

TEST_F(MotionTest, TweensMoveOnceOrToAndFro) {
	Tween* move = node->Add<Tween>();
	move->what = Tween::What::Place;
	move->to = {10, 0};
	// This curve shoots past its goal and comes back, so x is above 10 at 0.2 s. The end then sets
	// the goal itself, which is why an exact comparison holds at 0.4 s.
	move->curve = Curve::Pop();
	int ended = 0;
	move->finished.Connect(move, [&] { ended++; });
	move->Play();
	game.Run(0.2f);
	EXPECT_GT(node->Position().x, 10);
	game.Run(0.2f);
	EXPECT_EQ(node->Position().x, 10);
	EXPECT_EQ(ended, 1);

	Widget* widget = node->Add<Widget>();
	Tween* blink = node->Add<Tween>();
	// The kind of tween is left at its default, which works on the colour of the widget on the
	// same node. Alpha goes from 0 to 1 in 0.5 s and back in the next 0.5 s, so it is 1, 0 and 1
	// at 0.5, 1 and 1.5 s.
	blink->fromColor.a = 0;
	blink->seconds = 0.5f;
	blink->toAndFro = true;
	blink->Play();
	game.Run(0.5f);
	EXPECT_NEAR(widget->color.a, 1, 0.01f);
	game.Run(0.5f);
	EXPECT_NEAR(widget->color.a, 0, 0.01f);
	game.Run(0.5f);
	EXPECT_NEAR(widget->color.a, 1, 0.01f);
	// Finish takes a tween that runs to and fro to where a full round ends, its starting colour,
	// and not to the far end.
	blink->Finish();
	EXPECT_EQ(widget->color.a, 0);
}

TEST_F(MotionTest, TrailsFollowAndFade) {
	Trail* trail = node->Add<Trail>();
	// One frame for each place gives one point for each. The oldest is about 0.15 s old after ten
	// frames and still there; 0.2 s of standing still is enough for some to fade.
	for (int i = 0; i < 10; i++) {
		node->SetPosition({float(i), 0});
		game.Run(1.0f / 60);
	}
	EXPECT_EQ(trail->Points().size(), 10u);
	game.Run(0.2f);
	EXPECT_LT(trail->Points().size(), 10u);
	trail->Clear();
	EXPECT_TRUE(trail->Points().empty());
}

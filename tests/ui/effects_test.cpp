/*
 * Lets the screen's visual effects play in simulated time and checks when they start, report, pay
 * out and end. The fixture sets up a screen root, the window manager and a running game. Each test
 * then triggers an effect through its manager or component, advances the game by fractions of a
 * second and looks at colours, child nodes or labels. Several tests also open or close a window,
 * since windows cut some effects short.
 */
#include "data/data_manager.h"
#include "data/my_player.h"
#include "engine/camera.h"
#include "engine/particles.h"
#include "tests/running_game.h"
#include "ui/asset_ui.h"
#include "ui/behaviours.h"
#include "ui/doors/dialogs.h"
#include "ui/fade_in_out.h"
#include "ui/fps_display.h"
#include "ui/getting_items.h"
#include "ui/open_box_effect.h"
#include "ui/text_effect.h"
#include "ui/ui_effects.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace {

class EffectsTest : public testing::Test {
protected:
	EffectsTest() {
		root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
		SetGameRunning();
		game.Run(0.05f);
	}

	Game game;
	// Belongs to the tree of game and is valid as long as that is.
	Node* root;
};

// Appends a word for each report, so a missing, repeated or early one changes the text.
struct Caller : public Object, public iFadeInOut {
	void OnComplete(eFadeType type, eFadeEffectType) override { report += type == eFadeType::FadeOut ? "out" : "in"; }
	std::string report;
};

} // namespace

TEST_F(EffectsTest, AFadeReportsWellAfterTheScreenIsCovered) {
	FadeInOut& fade = FadeInOut::Instance();
	const Widget& cover = *fade.GetNode()->FindBelow("screen")->Get<Widget>();
	Caller caller;
	fade.DoFadeOut(&caller, false, 0.4f);
	game.Run(0.2f);
	// 0.2 s of a 0.4 s fade have passed, hence half the opacity.
	EXPECT_NEAR(cover.color.a, 0.5f, 0.1f);
	game.Run(0.3f);
	EXPECT_EQ(cover.color.a, 1);
	// At 0.5 s the screen is fully covered but the caller has not been told; the report arrives
	// within the next half second.
	EXPECT_EQ(caller.report, "");
	game.Run(0.5f);
	EXPECT_EQ(caller.report, "out");

	fade.InitFade(eFadeType::FadeIn, eFadeEffectType::Mesh);
	// The Mesh type sets its own cover colour already in InitFade, before the fade begins.
	EXPECT_FLOAT_EQ(cover.color.r, 39 / 255.0f);
	fade.DoFadeIn(&caller, false, 0.4f);
	game.Run(0.2f);
	// Stopping freezes the cover where it is, near 0.5, and drops the report: two seconds later
	// there is still no "in".
	fade.Stop();
	game.Run(2);
	EXPECT_NEAR(cover.color.a, 0.5f, 0.1f);
	EXPECT_EQ(caller.report, "out");
	// A duration of 0 still ends in a report.
	fade.DoFadeIn(&caller, true, 0);
	game.Run(0.2f);
	EXPECT_EQ(caller.report, "outin");
	EXPECT_FALSE(root->Child("FadeInOut"));
}

TEST_F(EffectsTest, ManyLevelsAtOnceShowOneBurst) {
	UIEffectManager& effects = UIEffectManager::Instance();
	const auto count = [&] { return effects.GetNode()->ChildCount(); };
	effects.ShowEffect(Vector2{0.5f, 0.2f});
	game.Run(0.1f);
	// Comes 0.1 s after the first burst and is swallowed. The call at 0.25 s is far enough away to
	// add a second one.
	effects.ShowEffect(Vector2{0.5f, 0.2f});
	EXPECT_EQ(count(), 1);
	EXPECT_NEAR(effects.GetNode()->Child(size_t(0))->WorldPosition().x, 0.5f, 1e-4f);
	game.Run(0.15f);
	effects.ShowEffect(Vector2{0.5f, 0.2f});
	EXPECT_EQ(count(), 2);
	game.Run(0.3f);
	// The first burst is 0.55 s old and gone; the second, 0.3 s old, is still there.
	EXPECT_EQ(count(), 1);
	// Clearing by a name that does not match the burst leaves it alone; without a name everything
	// goes.
	effects.ClearAll("StarEffect");
	EXPECT_EQ(count(), 1);
	effects.ClearAll();
	EXPECT_EQ(count(), 0);
}

TEST_F(EffectsTest, AWindowEndsTheLevelUpOnly) {
	ParticleEffectManager& effects = ParticleEffectManager::Instance();
	// The order of the nodes matters: index 0 is the reinforcement, 1 the promotion and 2 the
	// level-up, as the joined text below confirms.
	const std::vector<TextEffect*> words = effects.GetNode()->GetAllInChildren<TextEffect>();
	const auto text = [&](size_t index) {
		return words[index]->GetNode()->FindBelow("textLabel")->Get<Label>()->Text();
	};
	effects.ShowEffect(eParticleEffectType::ReinforceEffect, "+7");
	effects.ShowEffect(eParticleEffectType::PromoteEffect);
	effects.ShowEffect(eParticleEffectType::LevelUpEffect);
	game.Run(0.1f);
	EXPECT_EQ(text(0) + text(1) + text(2), "+7승급!레벨업!");
	Open::SimpleOK(nullptr, "window");
	EXPECT_TRUE(words[0]->IsShow() && words[1]->IsShow());
	EXPECT_FALSE(words[2]->IsShow());
	game.Run(0.6f);
	EXPECT_FALSE(words[0]->IsShow());
}

TEST_F(EffectsTest, TheLightOfABoxEndsByItselfAndWithEveryWindow) {
	OpenBoxEffect& effect = OpenBoxEffect::Instance();
	// A part that no longer plays still counts as lit while particles of it are alive.
	const auto isLit = [&] {
		return std::ranges::any_of(effect.GetNode()->GetAllInChildren<Particles>(),
		                           [](const Particles* part) { return part->Playing() || !part->All().empty(); });
	};
	EXPECT_FALSE(isLit());
	effect.ShowEffect(eOpenBoxEffectType::Effect2);
	// Still lit at 4.5 s and dark at 5.1 s without anyone ending it.
	game.Run(4.5f);
	EXPECT_TRUE(isLit());
	game.Run(0.6f);
	EXPECT_FALSE(isLit());
	effect.ShowEffect(eOpenBoxEffectType::Effect1);
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::Credit);
	EXPECT_FALSE(isLit());
	effect.ShowEffect(eOpenBoxEffectType::Effect1);
	// Closing a window puts the light out just as opening one does.
	MessageBoxManager::Instance().CloseMessageBox();
	EXPECT_FALSE(isLit());
}

TEST_F(EffectsTest, FlyingCoinsAreGivenWhateverTheBarShows) {
	DataManager::Instance().userData = std::make_unique<UserData>();
	const UserData& player = MyPlayer();
	for (const eAssetType type : {eAssetType::Gold, eAssetType::PvPTicket}) {
		const int64_t before = player.GetAssetAmount(type);
		// The effect is borrowed from the pool and returns by itself: waiting is true again once
		// it has finished.
		PoolingObjectInfo* const pooled =
		    PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "GettingAssetEffect");
		pooled->Init(root);
		pooled->go->Get<GettingAssetEffect>()->StartAni(*pooled, type, 2);
		game.Run(0.3f);
		// The amount is credited when the coins have flown, not at the start: nothing at 0.3 s,
		// both units by 1.5 s.
		EXPECT_EQ(player.GetAssetAmount(type), before);
		game.Run(1.2f);
		EXPECT_EQ(player.GetAssetAmount(type), before + 2);
		EXPECT_TRUE(pooled->waiting);
	}
}

TEST_F(EffectsTest, TheFrameRateIsShownOnRequest) {
	FPSDisplay& display = FPSDisplay::Instance();
	const Label& text = *display.GetNode()->FindBelow("text")->Get<Label>();
	game.Run(1);
	EXPECT_EQ(text.Text(), "");
	display.SetShow(true);
	for (int i = 0; i < 200; i++)
		game.Step(0.2f);
	EXPECT_EQ(text.Text(), "Cur: 5, Avg: 10 fps");
}

TEST_F(EffectsTest, LightBreathesWithoutAJumpAndKeepsToItsStrength) {
	Node* const node = root->AddChild("rays");
	Widget& light = *node->Add<Sprite>();
	// Set before Breath is added, because Breath takes the opacity it finds as the peak it returns
	// to.
	light.color.a = 0.5f;
	node->Add<Breath>();
	game.Run(0.05f);
	float least = light.color.a, most = least, greatestStep = 0;
	// Samples 400 times at 0.02 s, 8 s in all, and keeps the largest change between neighbours, so
	// a jump anywhere in that time would show.
	for (int frame = 0; frame < 400; frame++) {
		const float before = light.color.a;
		game.Run(0.02f);
		greatestStep = std::max(greatestStep, std::abs(light.color.a - before));
		least = std::min(least, light.color.a);
		most = std::max(most, light.color.a);
	}
	EXPECT_NEAR(most, 0.5f, 0.01f);
	EXPECT_LT(least, 0.4f) << "one sees it";
	EXPECT_LT(greatestStep, 0.02f);
}

/*
 * Checks how singletons are found, made and dropped. Instance first looks for an existing
 * component and makes one on a new node if there is none. A Menu ends with its scene, a Mail lives
 * on through scene changes, and a Table without a node is also new in each Game.
 */
#include "foundation/singleton.h"

#include <gtest/gtest.h>

namespace {

class Menu : public SingletonMono_Destroyable<Menu> {
public:
	int opened = 0;
};

class Mail : public SingletonMono<Mail> {
public:
	int count = 0;
};

class Table : public Singleton<Table> {
public:
	int rows = 3;
};

} // namespace

TEST(Singletons, AreFoundOrMadeAndNewInEachGame) {
	// The second round would find opened at 2 and rows at 4 if anything outlived its Game.
	for (int run = 0; run < 2; run++) {
		Game game;
		EXPECT_FALSE(Menu::Exists());
		EXPECT_EQ(Menu::Instance().opened++, 0);
		EXPECT_EQ(Menu::Instance().opened, 1);
		EXPECT_EQ(Table::Instance().rows++, 3);
		EXPECT_NE(Menu::Instance().GetNode()->name.find("(singleton) "), std::string::npos);
	}
}

TEST(Singletons, HiddenOnesAreFoundAndActiveOnesGoFirst) {
	Game game;
	Node* hidden = game.Root()->AddChild("hidden");
	hidden->SetActive(false);
	Menu* first = hidden->Add<Menu>();
	EXPECT_EQ(&Menu::Instance(), first);

	Destroy(hidden);
	game.Step(0.01f);
	Node* other = game.Root()->AddChild("hidden");
	other->SetActive(false);
	other->Add<Menu>();
	// The hidden Menu was added first, yet the active one is chosen.
	Menu* active = game.Root()->AddChild("active")->Add<Menu>();
	EXPECT_EQ(&Menu::Instance(), active);
}

TEST(Singletons, ChangeWithTheirScene) {
	Game game;
	game.AddScene("Start", [] {});
	// This scene brings its own Menu, so the 7 shows that the one made in Start, with 1, is gone.
	game.AddScene("Game", [&] { game.Root()->AddChild("menu")->Add<Menu>()->opened = 7; });
	game.LoadScene("Start");
	game.Run(0.1f);
	Menu::Instance().opened = 1;
	Mail::Instance().count = 1;
	game.LoadScene("Game");
	game.Run(0.1f);
	EXPECT_EQ(Menu::Instance().opened, 7);
	EXPECT_EQ(Mail::Instance().count, 1);
}

TEST(Singletons, MoreThanOneIsReported) {
	Game game;
	game.Root()->AddChild("one")->Add<Menu>();
	game.Root()->AddChild("two")->Add<Menu>();
	Log::SetPrinting(false);
	std::string text;
	const int listener = Log::Listen([&](const Log::Line& line) { text = line.text; });
	// With two in the scene the first one added is used, and the call also logs the report checked
	// next.
	EXPECT_EQ(Menu::Instance().GetNode()->name, "one");
	EXPECT_TRUE(text.starts_with("[Singleton] Something went really wrong"));
	// The listener refers to the local text, so it has to be removed before the test returns.
	Log::Unlisten(listener);
	Log::SetPrinting(true);
}

/*
 * Runs several games in one process and checks that they keep their counts, random numbers, tasks
 * and preferences apart. Game::Current() is the game that code works on when it names none; a
 * Game::Turn makes another one current until its scope ends, and a game's frames run with that
 * game as current. Walker counts through Game::Current(), so a wrong current game shows as a wrong
 * sum.
 */
#include "engine/game.h"

#include "engine/preferences.h"

#include <gtest/gtest.h>

#include <optional>

namespace {

struct Counter {
	int count = 0;
};

int& Count() {
	return Game::Current().Slot<Counter>().count;
}

// Counts in the game whose frame it is.
class Walker : public Component {
public:
	void Made() override { Walk(); }
	void Step() override { Count()++; }

	bool walked = false;

private:
	Task<> Walk() {
		co_await Seconds(0.5f);
		walked = true;
		Count() += 1000;
	}
};

Walker* AddWalker() {
	return Game::Current().Root()->AddChild("Walker")->Add<Walker>();
}

} // namespace

TEST(GameTest, TwoLiveSideBySide) {
	std::optional<Game> first(std::in_place), second(std::in_place);
	EXPECT_EQ(&Game::Current(), &*first);
	first->random.Seed(1);
	second->random.Seed(1);
	AddWalker();
	{
		const Game::Turn turn(*second);
		AddWalker();
	}
	EXPECT_EQ(first->random.Range(0, 1 << 30), second->random.Range(0, 1 << 30));
	first->Run(0.1f);
	second->Run(1);
	// 0.1 s are 6 frames, too short for the 0.5 s that Walk waits.
	EXPECT_EQ(Count(), 6);
	EXPECT_LT(first->Time(), 0.2);
	{
		const Game::Turn turn(*second);
		// 60 frames in one second and 1000 from Walk.
		EXPECT_EQ(Count(), 1060);
	}
	// Whichever ends first.
	first.reset();
	EXPECT_EQ(&Game::Current(), &*second);
	EXPECT_EQ(Count(), 1060);
	// A new game does not take over while another one is current.
	first.emplace();
	EXPECT_EQ(&Game::Current(), &*second);
	second.reset();
	EXPECT_EQ(&Game::Current(), &*first);
}

TEST(GameTest, OneLivesInsideAFrameOfAnother) {
	class Host : public Component {
	public:
		void Step() override {
			Game inner;
			{
				const Game::Turn turn(inner);
				walker = AddWalker();
			}
			inner.Run(1);
			walked = walker->walked;
			Count() += 10;
		}

		Ref<Walker> walker;
		bool walked = false;
	};
	Game outer;
	const Host& host = *outer.Root()->AddChild("Host")->Add<Host>();
	AddWalker();
	outer.Step(0.1f);
	outer.Step(0.1f);
	EXPECT_TRUE(host.walked);
	// The walker ended with inner, which emptied the Ref.
	EXPECT_FALSE(host.walker);
	// Two frames with 10 from Host and 1 from the outer walker; what the inner walker counted
	// stayed in inner.
	EXPECT_EQ(Count(), 22);
}

// Its task would go on without it.
TEST(GameTest, AnObjectTakesItsTasksAlongInWhicheverGame) {
	struct Worker : Object {
		explicit Worker(int& steps) : steps(steps) { Work(); }
		Task<> Work() {
			for (;;) {
				co_await NextFrame();
				steps++;
			}
		}
		int& steps;
	};
	Game first, second;
	int steps = 0;
	std::optional<Worker> worker;
	{
		const Game::Turn turn(second);
		worker.emplace(steps);
	}
	second.Step(0.1f);
	// Here first is current again, yet the task that waits in second has to end.
	worker.reset();
	second.Step(0.1f);
	EXPECT_EQ(steps, 1);
}

TEST(GameTest, PreferencesOfTheDeviceBelongToTheFirst) {
	Game first;
	Preferences::SetInt("Volume", 5);
	{
		Game second;
		const Game::Turn turn(second);
		EXPECT_EQ(Preferences::GetInt("Volume"), 0);
		Preferences::SetInt("Volume", 7);
		second.Run(2);
	}
	EXPECT_EQ(Preferences::GetInt("Volume"), 5);
}

/*
 * Checks tasks, the coroutines of components, and calls made after a delay. A task runs at once up
 * to its first wait and goes on in later frames, so the tests start one, step the game and read
 * the letters that Worker has added to its log. They also cover how tasks hand on results and
 * errors, and how they end with their object or on request.
 */
#include "engine/game.h"
#include "engine/log.h"

#include <gtest/gtest.h>

namespace {

// Writes down what happens to it.
class Worker : public Component {
public:
	Task<> Count() {
		log += "a";
		co_await NextFrame();
		log += "b";
		co_await Seconds(0.5f);
		log += "c";
	}

	// note is taken by value because the coroutine keeps its own copy across the wait. The long
	// text in Nested puts the string on the heap, where a copy gone too early would show.
	Task<int> Double(int value, std::string note) {
		co_await NextFrame();
		log += note;
		co_return value * 2;
	}

	Task<int> AtOnce(int value) { co_return value + 1; }

	Task<> Nested() {
		// AtOnce(1) gives 2 without waiting for a frame; the two calls of Double make 4 and then
		// 8, at one frame each.
		const int first = co_await AtOnce(1);
		const int second = co_await Double(first, "a text that is too long to be kept inside the string");
		const int third = co_await Double(second, "!");
		result = third;
	}

	Task<> WaitForFlag() {
		Ref<Node> kept = GetNode();
		co_await Until([&] { return flag && kept; });
		log += "ready";
	}

	Task<> StopsItself() {
		co_await NextFrame();
		// Stopping from within does not cut the running code short: the task goes on to its next
		// wait, so "x" is written, and ends there.
		StopAllTasks(this);
		log += "x";
		co_await NextFrame();
		log += "never";
	}

	Task<> Fails() {
		co_await NextFrame();
		throw std::runtime_error("broken");
	}

	Task<> Survives() {
		try {
			co_await Fails();
		} catch (const std::exception& error) {
			log += error.what();
		}
	}

	void Note(std::string text) { log += text; }
	void Again() {
		log += "r";
		// A call with a delay of 0 made during a call waits for the next frame; otherwise this
		// would go round forever within one.
		Call(this, 0, &Worker::Again);
	}

	std::string log;
	int result = 0;
	bool flag = false;
};

class TaskTest : public testing::Test {
protected:
	Game game;
	Worker& worker = *game.Root()->AddChild("worker")->Add<Worker>();
};

} // namespace

TEST_F(TaskTest, RunsAtOnceAndGoesOnLater) {
	worker.Count();
	EXPECT_EQ(worker.log, "a");
	game.Step(0.1f);
	EXPECT_EQ(worker.log, "ab");
	// Tasks of an inactive component go on waiting. 0.4 s is short of the 0.5 s, and 0.2 s more
	// completes it.
	worker.SetActive(false);
	game.Step(0.4f);
	EXPECT_EQ(worker.log, "ab");
	game.Step(0.2f);
	EXPECT_EQ(worker.log, "abc");
}

TEST_F(TaskTest, HandsResultsToTheWaitingTask) {
	worker.Nested();
	game.Step(0.1f);
	game.Step(0.1f);
	EXPECT_EQ(worker.result, 8);
}

TEST_F(TaskTest, WaitsForACondition) {
	worker.WaitForFlag();
	game.Step(0.1f);
	EXPECT_EQ(worker.log, "");
	worker.flag = true;
	game.Step(0.1f);
	EXPECT_EQ(worker.log, "ready");
}

TEST_F(TaskTest, EndsWithItsObjectAndOnRequest) {
	Task<> one = worker.Count();
	// The first Stop ends the task at its wait, so "b" never comes; the second finds nothing left
	// to do.
	one.Stop();
	one.Stop();
	worker.StopsItself();
	// Started after StopsItself and therefore stopped by it in the next frame, before Double can
	// write its note.
	worker.Nested();
	Call(&worker, 0.3f, &Worker::Note, std::string("late"));
	game.Step(0.1f);
	EXPECT_EQ(worker.log, "ax");
	Ref<Worker> ref = &worker;
	worker.WaitForFlag();
	Destroy(worker.GetNode());
	// The worker lives until the end of the frame, and the Ref turns empty with it. The long step
	// at the end shows that neither the waiting task nor the call for 0.3 s touches the object
	// that is gone.
	EXPECT_TRUE(ref);
	game.Step(0.1f);
	EXPECT_FALSE(ref);
	game.Step(1);
}

TEST_F(TaskTest, ErrorsEndOnlyTheirTask) {
	Log::SetPrinting(false);
	int errors = 0;
	const int listener = Log::Listen([&](const Log::Line&) { errors++; });
	worker.Fails();
	// The error of Fails reaches the task that waits for it and is caught there. Only the bare
	// call above has nobody to take it, so one error is logged and not two.
	worker.Survives();
	game.Step(0.1f);
	game.Step(0.1f);
	EXPECT_EQ(worker.log, "broken");
	EXPECT_EQ(errors, 1);
	Log::Unlisten(listener);
	Log::SetPrinting(true);
}

TEST_F(TaskTest, DelayedCallsRunOnceAndByName) {
	Call(&worker, 0.2f, &Worker::Note, std::string("2"));
	Call(&worker, 0.1f, &Worker::Note, std::string("1"));
	EXPECT_TRUE(IsCalling(&worker, &Worker::Note));
	// Both calls are due within this one step; they run by their time, 0.1 s before 0.2 s, and not
	// in the order they were made.
	game.Step(0.5f);
	EXPECT_EQ(worker.log, "12");
	EXPECT_FALSE(IsCalling(&worker, &Worker::Note));

	Call(&worker, 0.1f, &Worker::Note, std::string("3"));
	Cancel(&worker, &Worker::Note);
	// Called directly once and then once in each of the two steps, hence "rrr". The cancelled "3"
	// is missing.
	worker.Again();
	game.Step(0.5f);
	game.Step(0.5f);
	EXPECT_EQ(worker.log, "12rrr");
}
